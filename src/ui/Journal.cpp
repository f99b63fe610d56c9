#include "ui/Journal.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "economy/RecipeList.h"
#include "story/QuestBase.h"
#include "text/LocalizationHelper.h"
#include "ui/SpriteCollections.h"
#include "ui/UIController.h"

DESCRIBE(QuestPage);
DESCRIBE(RecipePage);
DESCRIBE(BestiaryPage);
DESCRIBE(LoreMenu, Open);

// ---- Quests

static std::string Steps(const Ref<QuestBase>& quest) {
    std::string text = LocalizationHelper::GetQuestInfo(quest, LocalizationHelper::QuestTextType::Description, "Quests_Main") + "\n";
    for (const Ref<QuestPhaseBase>& step : quest->phases) {
        if (step->hidden) continue;
        text += "\n" + std::string(step->completed ? "<color=#9a9080>" : "") + "- " + LocalizationHelper::GetQuestPhaseInfo(quest, step, LocalizationHelper::QuestPhaseTextType::Description, "Quests_Main");
        if (step->known && step->numberNeeded > 0 && step->numberNeeded != 9999 && step->solveMethod != "Give" && step->solveMethod != "Confirm")
            text += " ... " + NumberText(Clamp(step->numberNeeded - step->remainingNumber, 0, step->numberNeeded)) + "/" + NumberText(step->numberNeeded);
        if (step->completed) text += "</color>";
    }
    return text;
}

static Ref<Sprite> PictureOf(const std::string& path) {
    const Handle<Object> model = Content::Template(path);
    const Handle<SpriteRenderer> look = model ? model->Get<SpriteRenderer>() : nullptr;
    return look ? look->sprite : nullptr;
}

// Those still open come first.
void QuestPage::Gather() {
    for (const bool isDone : {false, true})
        for (const Ref<QuestBase>& quest : Variables().myQuests) {
            if (quest->completed != isDone || quest->hidden) continue;
            const std::string& giver = quest->questGiver;
            Add({.name = quest->questName, .title = LocalizationHelper::GetQuestInfo(quest, LocalizationHelper::QuestTextType::Name, "Quests_Main"),
                 .level = quest->seen ? "" : "!", .state = isDone ? Say("Done") : quest->mainQuest ? Say("The long way home") : "", .text = Steps(quest),
                 .icon = giver.empty() ? nullptr : PictureOf((giver.find('-') != std::string::npos ? "Prefabs/Townsfolk/" : "Prefabs/Characters/") + giver), .isBright = !isDone});
        }
}

void QuestPage::Chosen(const Entry& card) {
    for (const Ref<QuestBase>& quest : Variables().myQuests) if (quest->questName == card.name) quest->seen = true;
    Shown().CheckQuestAlerts();
}

// ---- Recipes

void RecipePage::Gather() {
    for (const Ref<RecipeList>& recipe : Variables().myRecipes) {
        std::string text;
        for (const std::string& part : {recipe->firstIngredient, recipe->secondIngredient, recipe->thirdIngredient}) {
            if (part.empty()) continue;
            const std::size_t from = part.find('/');
            std::string name = from == std::string::npos ? part : part.substr(from + 1);
            name = name == "*" ? Say("Any") + " " + part.substr(0, from) : name.substr(0, name.find("_1-1"));
            std::replace(name.begin(), name.end(), '_', ' ');
            text += "- " + LocalizationHelper::GetEntityNames(name, "ItemInfo_Main") + "\n";
        }
        Add({.name = recipe->recipeName, .title = recipe->recipeName, .text = text,
             .icon = PictureOf("Prefabs/Items/" + recipe->category + "/" + recipe->craftResult), .isBright = true});
    }
}

// ---- Monsters

void BestiaryPage::Gather() {
    for (const Ref<MonsterBase>& monster : Tracker::ST->database->_knownMonsters) {
        const Handle<Object> model = Content::Template("Prefabs/Monsters/" + monster->monsterName);
        const Handle<EntityStats> stats = model ? model->Get<EntityStats>() : nullptr;
        std::string kinds, text;
        for (const std::string& kind : monster->monsterType) kinds += (kinds.empty() ? "" : ", ") + kind;
        const auto tell = [&](const char* what, bool isKnown, float amount) { text += Say(what) + ": " + (isKnown && stats ? NumberText(HalfEven(amount)) : std::string("?")) + "\n"; };
        tell("Life", monster->knowHP, stats ? stats->hitPointBase : 0);
        tell("Mana", monster->knowMP, stats ? stats->magicPointBase : 0);
        if (monster->monsterTraits)
            for (const Ref<TraitBase>& trait : monster->monsterTraits)
                text += "\n" + (trait->amountKnown >= 1 ? LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::DisplayName, "Skills_Main") + ": " +
                                                              LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::Info, "Skills_Main")
                                                        : std::string("???"));
        const std::string name = stats && !stats->displayName.empty() ? stats->displayName : monster->monsterName;
        Add({.name = monster->monsterName, .title = LocalizationHelper::GetEntityNames(name, "EntityNames_Main"), .level = NumberText(monster->kills),
             .state = Say("Level") + " " + NumberText(monster->monsterLvl) + (kinds.empty() ? "" : ", " + kinds), .text = text, .icon = Tracker::ST->spriteCollections->OfMonster(monster->monsterName), .isBright = true});
    }
}

// ---- The book

void LoreMenu::Open() {
    Dropdown& menu = *Get<Dropdown>();
    const int page = menu.value;
    menu.SetValueQuietly(menu.options.Count() + 1);         // closed again, and the same page may be chosen next
    if (page == 0) Shown().ToggleMonsterStatistics();
    if (page == 1) Shown().ToggleQuests();
    if (page == 2) Shown().ShowTeleportOptions();
    if (page == 3) Shown().ToggleRecipes();
}
