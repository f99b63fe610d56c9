/*
 * Builds the list of quests that pass the filters, and the card of the chosen one with its steps
 * and reward. Gather makes the entries; Chosen finds the quest again by the name its entry carries
 * and fills the card through Describe and DescribeReward. The chosen quest is remembered outside
 * the page, in Shown().questNum, so that opening the page can return to it. Both the list and the
 * card change the seen flags and then have the quest alerts checked again.
 */
#include "core/GameVariables.h"
#include "core/ParserQuests.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "story/QuestBase.h"
#include "text/LocalizationHelper.h"
#include "ui/Journal.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

DESCRIBE(QuestPage, SetQuestSortType);

using Words = LocalizationHelper::QuestTextType;
using StepWords = LocalizationHelper::QuestPhaseTextType;

// ---- The list

bool QuestPage::IsShown(const QuestBase& quest) const {
    using Type = QuestBase::QuestType;
    const bool isOfKind = showAllQuests->isOn || (quest.m_QuestType == Type::Fetch && showFetchQuests->isOn) || (quest.m_QuestType == Type::Kill && showKillQuests->isOn) ||
                          (quest.m_QuestType == Type::Lead && showLeadQuests->isOn);
    if (!quest.completed) return isOfKind;
    // Done quests need their own filter. With that one alone, done quests of every kind are shown;
    // with showKillQuests on as well, only the done ones of that kind.
    const bool isAnyKind = showAllQuests->isOn || showFetchQuests->isOn || showKillQuests->isOn || showLeadQuests->isOn;
    return showDoneQuests->isOn && (isOfKind || !isAnyKind);
}

static Handle<Object> GiverOf(const QuestBase& quest) {
    const std::string& name = quest.questGiver;
    // A hyphen in the name leads to the townsfolk, any other name to the characters.
    return name.empty() ? nullptr : Content::Template((name.find('-') != name.npos ? "Prefabs/Townsfolk/" : "Prefabs/Characters/") + name);
}

static std::string NoteOn(const QuestBase& quest, const std::string& mainQuest, const std::string& done) {
    return quest.completed ? done : quest.mainQuest ? mainQuest : "";
}

void QuestPage::Gather() {
    const List<Ref<QuestBase>>& quests = Variables().myQuests;
    for (int i = 0; i < quests.Count(); ++i) {
        QuestBase& quest = *quests[i];
        if (!IsShown(quest)) {
            quest.seen |= quest.completed;          // nobody has to look for what is done
            continue;
        }
        // The first step alone decides whether a quest has begun; one without steps never has.
        // Being done is asked first below, so a finished quest doesn't get the colour of a begun
        // one.
        const bool hasBegun = !quest.phases.IsEmpty() && quest.phases[0]->completed;
        const char* color = quest.completed ? "#FFDF40" : hasBegun ? "#00BFFF" : "#FFFFFF";
        const Handle<Object> giver = GiverOf(quest);
        Add({.name = quest.questName, .title = "<color=" + std::string(color) + ">" + LocalizationHelper::GetQuestInfo(quests[i], Words::Name, "Quests_Main") + "</color>",
             .level = quest.seen ? "" : "!", .text = LocalizationHelper::GetQuestInfo(quests[i], Words::Description, "Quests_Main"),
             .icon = giver ? giver->Get<SpriteRenderer>()->sprite : nullptr, .isBright = true, .note = NoteOn(quest, Say("Main Quest"), Say("Done"))});
    }
    Journal::CheckQuestAlerts();
    // Only an opening goes back to the remembered quest. The exchange uses the flag up, so that a
    // later filling leaves chosen_ as it is.
    if (!std::exchange(opens_, false)) return;
    // questNum counts in the whole list, entries_ holds only what is shown. With three quests and
    // the second filtered out, questNum 2 chooses entry 1.
    for (std::size_t i = 0; i < entries_.size(); ++i) if (Parser::GetQuestNum(quests, entries_[i].name) == Shown().questNum) chosen_ = int(i);
}

void QuestPage::FillQuestBoxes() {
    opens_ = true;
    Fill();
}

void QuestPage::Enabled() {
    // Set first, so that a filling begun by the base class already finds it.
    opens_ = true;
    ListPage::Enabled();
}

void QuestPage::Forget() {
    // Leaves showAllQuests as the only filter on. With showDoneQuests off, completed quests are
    // hidden again.
    for (const Handle<Toggle>& filter : {showAllQuests, showFetchQuests, showKillQuests, showLeadQuests, showDoneQuests}) filter->SetOnQuietly(filter == showAllQuests);
    ListPage::Forget();
}

// ---- The card

void QuestPage::Chosen(const Entry& card) {
    const List<Ref<QuestBase>>& quests = Variables().myQuests;
    const int place = Parser::GetQuestNum(quests, card.name);
    // Counts among the shown entries, not among all quests: chosen_ 2 of five entries gives "3 /
    // 5".
    count->text = place < 0 ? "" : NumberText(chosen_ + 1) + " / " + NumberText(int(entries_.size()));
    if (place < 0) {
        // Begins as false for an empty list, so that a party without quests isn't told that
        // everything is done.
        bool isAllDone = !quests.IsEmpty();
        for (const Ref<QuestBase>& quest : quests) isAllDone &= quest->completed;
        if (isAllDone) nameText->text = Say("Everything is done");
        return;
    }
    Shown().questNum = place;
    const Ref<QuestBase> quest = quests[place];
    const Handle<Object> giver = GiverOf(*quest);
    if (giver && giver->Get<EntityStats>()) stateText->text = LocalizationHelper::GetEntityNames(giver->Get<EntityStats>()->displayName, "EntityNames_Main");
    Describe(quest);
    DescribeReward(*quest);
    // The row may still bear the "!" that Gather gave an unseen quest, so it is emptied together
    // with the flag.
    quest->seen = true;
    card.row->Child("Level")->Get<TextGraphic>()->text.clear();
    Journal::CheckQuestAlerts();
}

// How much of it is done, where that can be counted
std::string QuestPage::ProgressOf(const QuestPhaseBase& step) {
    constexpr int oneOfEach = 9999;
    if (!step.known || step.numberNeeded == 0 || step.numberNeeded == oneOfEach || step.solveMethod == "Give" || step.solveMethod == "Confirm") return "";
    // remainingNumber counts down: 5 needed and 2 remaining make 3, shown as "3/5". The clamp
    // keeps the figure between 0 and 5 even if the remainder falls below zero or exceeds the need.
    const int done = Clamp(step.numberNeeded - step.remainingNumber, 0, step.numberNeeded);
    if (step.solveMethod == "ClearArea") return " ... " + Say("AmountLeftFormat", "{0} Left", {done});
    return " ... " + NumberText(done) + "/" + NumberText(step.numberNeeded);
}

void QuestPage::Describe(const Ref<QuestBase>& quest) {
    const Ref<Sprite> open = Content::Load<Sprite>("Interface/toggle_0"), done = Content::Load<Sprite>("Interface/toggle_1");
    for (const Ref<QuestPhaseBase>& step : quest->phases) {
        // A hidden step is left out altogether. One that is merely not known keeps its
        // description, but gets neither progress nor details.
        if (step->hidden) continue;
        std::string text = LocalizationHelper::GetQuestPhaseInfo(quest, step, StepWords::Description, "Quests_Main") + ProgressOf(*step);
        if (step->completed) text = "<color=#9a9080>" + text + "</color>";
        const std::string details = step->known ? LocalizationHelper::GetQuestPhaseInfo(quest, step, StepWords::Details, "Quests_Main") : "";
        if (!details.empty()) text += "\n<size=19><color=#9a9080>" + details + "</color></size>";
        AddLine(text, step->completed ? done : open);
    }
}

// "Weapon/torch_1-1", then perhaps its material, and how many
void QuestPage::DescribeReward(const QuestBase& quest) {
    // Without experience or items there is no heading either. The list itself may be absent, so
    // that is asked before whether it is empty.
    if (quest.expReward == 0 && (!quest.itemRewards || quest.itemRewards.IsEmpty())) return;
    AddLine("<color=#e0a458>" + Say("Reward") + "</color>");
    if (quest.itemRewards)
        for (const std::string& reward : quest.itemRewards) {
            const std::vector<std::string_view> parts = Parts(reward, '/');
            // "Weapon/torch_1-1/Iron/3" loads "Prefabs/Items/Weapon/torch_1-1" and puts "3 "
            // before the name; the third part is not read here. A reward of fewer than two parts,
            // or without a prefab, is passed over.
            const Handle<Object> thing = parts.size() < 2 ? nullptr : Content::Template("Prefabs/Items/" + std::string(parts[0]) + "/" + std::string(parts[1]));
            if (!thing) continue;
            const std::string many = parts.size() > 3 ? std::string(parts[3]) + " " : "";
            AddLine(many + LocalizationHelper::GetComplexItemName(Things::RecordOf(thing)->unidentifiedName, "ItemInfo_Main"), Things::PictureOf(*thing));
        }
    if (quest.expReward > 0) AddLine(Say("Experience") + ": " + NumberText(quest.expReward));
}
