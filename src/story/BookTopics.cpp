/*
 * Builds the list of words a speaker can be asked about, and runs what follows when one is asked.
 * PopulateTopics matches what the speaker offers with what the party may ask, and makes a button
 * for each match. The button's object is named after the word, and later steps find and colour it
 * by that name. A click goes through FollowTopic to Ask, which moves the dialogue to the answer
 * and then deals with the tally, quests, items and finished phases. The guide is an exception: its
 * words come from its own subjects and not from what the party knows.
 */
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Label.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "story/BookController.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/Topics.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

static constexpr const char* greeting = "greet";

// ---- The words that can be asked about

// Accepted quests give their givers something more to talk about.
void BookController::CheckForAdditionalQuestWords() {
    // Words added through this reference go into the speaker's own list and stay there after the
    // talk. The Contains check keeps later visits from adding them again.
    const List<std::string>& words = thisSpeakerHeroBase->additionalQuestWords;
    for (const Ref<QuestBase>& quest : Saved()._myQuests) {
        const std::string& word = quest->wordToGiveQuestGiver;
        if (quest->questGiver == thisSpeaker->name && !word.empty() && !words.Contains(word)) words.Add(word);
    }
}

List<std::string> BookController::Offered() const {
    List<std::string> offered(newList);
    // The quest tab offers the words of the entity and those earned through accepted quests. The
    // talk tab offers the topics of the keywords node that belong in the main area and are on
    // offer now; without that node it stays empty.
    if (showQuests) {
        offered.AddAll(entityController->questWords);
        offered.AddAll(thisSpeakerHeroBase->additionalQuestWords);
    } else if (currentDialogue->keywordsNode)
        for (const Ref<DialogueOption>& topic : currentDialogue->keywordsNode->options) if (topic->showInMainTopicArea && topic->IsOffered()) offered.Add(topic->text);
    return offered;
}

// The guide answers whatever it knows about, subject by subject. With everybody else, the party must have heard of a word.
bool BookController::IsGuide(const Object& speaker) { return speaker.name == "cat_3-2"; }

List<std::string> BookController::Askable() const {
    if (!IsGuide(*thisSpeaker)) return Saved()._knownTopicWords;
    List<std::string> words(newList);
    for (const std::string& word : subject_) words.Add(word);
    // With no subject open, the guide's top level lists the topics that are not marked as
    // belonging below another.
    if (subject_.empty())
        for (const Ref<DialogueOption>& topic : currentDialogue->keywordsNode->options) if (!topic->subInfoWord) words.Add(topic->text);
    return words;
}

void BookController::OpenSubject() {
    const DialogueNode& answer = Answer();
    // An answer with words of its own opens a subject: they replace the list, and the heading
    // shows the word that led here. An answer without them leaves the open subject alone, so the
    // player can go on through its list.
    if (!answer.subInfoWords.IsEmpty()) {
        subject_.clear();
        for (const std::string& word : answer.subInfoWords) subject_.push_back(word);
        returnToMasterTopic->text = LocalizationHelper::GetKeyword(currentWord, "Keyword_Main");
        // subject_ must be filled by now, because Askable reads it while the buttons are made.
        PopulateTopics("showConversation");
    }
    returnButton->SetActive(!subject_.empty());
}

void BookController::ReturnToTopTopic() {
    subject_.clear();
    returnButton->SetActive(false);
    PopulateTopics("showConversation");
}

// In the order in which the party has learned them. The second column begins after thirteen.
void BookController::PopulateTopics(const std::string& whatToShow) {
    // Empty means that the open tab stays. Otherwise "showQuests" opens the quests, and whatever
    // else is passed opens the talk tab.
    if (!whatToShow.empty()) showQuests = whatToShow == "showQuests";
    // The old buttons have to go at once, because DarkenSelected and ButtonOf walk the same
    // children soon afterwards.
    for (const Handle<Object>& old : buttonHolder->Children()) old->DestroyNow();
    for (const auto& [tab, isOpen] : {std::pair{talkButton, !showQuests}, {questButton, showQuests}}) {
        tab->sprite = isOpen ? upTab : downTab;
        tab->color = GF::ChoiceColor(isOpen);
    }

    const Object& pattern = showQuests ? *topicButtonLong : *topicButtonShort;
    const Vec2 size = pattern.Get<Element>()->Size(), start = pattern.Get<Element>()->anchoredPosition;
    const List<std::string> offered = Offered(), shown(newList);
    for (const std::string& known : Askable()) {
        std::string word;
        // A known word fits an offered one if it is the same or a variant of it. The button takes
        // the offered spelling, since the dialogue options are compared with that. If several fit,
        // the last one wins.
        for (const std::string& other : offered) if (known == other || Topics::CheckWordForVariants(known, other) == other) word = other;
        // Two known words can lead to the same offered one, which still gets a single button.
        if (word.empty() || shown.Contains(word)) continue;
        const Handle<Object> button = pattern.Copy(buttonHolder);
        button->name = word;
        // Counted from 0, button 15 lands in column 15 / 13 = 1 and row 15 % 13 = 2.
        const int row = shown.Count() % 13, column = shown.Count() / 13;
        button->Get<Element>()->anchoredPosition = start + Vec2{size.x * 1.1f * float(column), -size.y * 1.15f * float(row)};
        const Ref<HeroBase> hero = Parser::GetHeroBase(Saved()._heroBaseCollection, word);
        // Only the label is a shown or translated name. The object's name keeps the word itself
        // for later lookups.
        button->GetInChildren<TextGraphic>()->text = hero ? hero->ShownName() : LocalizationHelper::GetKeyword(word, "Keyword_Main");
        button->SetActive(true);
        shown.Add(word);
    }
    DarkenSelected();
    // A rebuild in the middle of an answer ends here, so that newly learned words do not take away
    // a quest that is just being offered.
    if (whatToShow.empty()) return;
    acceptQuestButton->SetActive(false);                        // it was about a word of the other tab
    DialogueButtonSetup(true);
}

Handle<Object> BookController::ButtonOf(const std::string& word) const {
    // The handle stays empty if the word has no button in the open tab.
    for (const Handle<Object>& button : buttonHolder->Children()) if (button->name == word) return button;
    return {};
}

void BookController::DarkenSelected() {
    constexpr Color asked{0.2f, 0.2f, 0.2f, 1}, fresh{0, 0.4f, 1, 1}, askedQuest{1, 0.375f, 0.08f, 1}, freshQuest{0, 0.3f, 0.6f, 1};
    const auto isAboutQuest = [this](const std::string& word) {
        // Without a keywords node, or for a word that is not in it, the button is coloured as
        // plain talk.
        if (currentDialogue->keywordsNode)
            for (const Ref<DialogueOption>& topic : currentDialogue->keywordsNode->options) if (topic->text == word && topic->hasQuest) return true;
        return false;
    };
    for (const Handle<Object>& button : buttonHolder->Children()) {
        const std::string& word = button->name;
        const bool wasAsked = thisSpeakerHeroBase->beenAskedTheseWords.Contains(word), isChosen = word == currentWord;
        button->Get<Image>()->color = isChosen ? Color{0.7f, 0.7f, 0.7f, 1} : Color{1, 1, 1, 1};
        // The chosen word comes first, then quest topics, then plain ones. A quest topic nobody
        // has asked about is dark blue; once asked, and with another word chosen, it turns orange.
        const Color ink = isChosen ? asked : isAboutQuest(word) ? (wasAsked ? askedQuest : freshQuest) : wasAsked ? asked : fresh;
        button->GetInChildren<TextGraphic>()->color = ink;
    }
}

// ---- Asking

void BookController::FollowTopic(Handle<TextGraphic> topicToFollow) {
    // A topic button is recognized by its parent, and its word is read from the object's name,
    // because its label may be translated. Other texts that can be clicked must hold the word
    // itself.
    const Handle<Object> button = topicToFollow->object.Parent();
    const std::string word = button && button->Parent() == buttonHolder ? button->name : topicToFollow->text;
    if (!TellAgain(word)) Ask(word);
}

// What was not heard out begins anew. Asked like any other word, it would count as told, and be answered in fewer words.
bool BookController::TellAgain(const std::string& word) {
    if (word.empty() || word != currentWord || word == greeting || IsSaid()) return false;
    // Turning by the negative page number leads back to page 0: from page 2, 2 - 2 = 0.
    Turn(-pageNumber, asks);
    return true;
}

// Each speaker counts each word once, but a greeting from every member of the party.
void BookController::Tally() {
    // This must run before Ask adds the word to beenAskedTheseWords. Afterwards each word would
    // look as if it had been asked before, and nothing would be counted.
    const HeroBase& speaker = *thisSpeakerHeroBase;
    const std::string& asker = Party().partyMembers[currentAskerNum]->name;
    if (currentWord == greeting) {
        // This stands before the check for earlier greetings, so it also takes effect for a member
        // who has greeted this speaker already.
        if (asker == "Zezu" && thisSpeaker->Get<EntityStats>()->displayName == "Rurora")
            if (const Ref<AchievementBase> dogs = Parser::GetAchievementBase(Progress().allAchievements, "ACH_TALK_TO_RURORA")) dogs->prepToComplete = true;
        if (speaker.whoHasBeenGreeted.Contains(asker)) return;
        speaker.whoHasBeenGreeted.Add(asker);
    } else if (speaker.beenAskedTheseWords.Contains(currentWord)) return;
    ++Progress().statTracker->uniqueConversations;
    Tracker::ST->achievementController->TestAchivement("ACH_HEAR_ALL_CONVERSATIONS");
}

// Behind the greeting stand the topics; some words only belong to the greeting itself.
bool BookController::FindAnswer(const std::string& word) {
    // The word may be the new name of a renamed hero. The second search needs the original name
    // for it, as that is what the topics are written with.
    const Ref<HeroBase> hero = [&] {
        for (const Ref<HeroBase>& known : Saved()._heroBaseCollection) if (known->renamedName == word) return known;
        return Ref<HeroBase>();
    }();
    const auto follow = [this](const std::string& text) {
        const List<Ref<DialogueOption>>& options = Answer().options;
        for (int i = 0; i < options.Count(); ++i) if (options[i]->text == text) { Follow(i); return true; }
        return false;
    };
    // The options behind the greeting are tried first, then those of the starting node. If neither
    // has the word, the dialogue is left at the starting node and the result is false.
    Answer().Step(DialogueNode::wayOn);
    if (follow(word)) return true;
    currentDialogue->current = currentDialogue->startingNode;
    return follow(hero ? hero->originalName : word);
}

void BookController::Ask(const std::string& word) {
    // An answer the player leaves early is settled first, while currentWord and the position in
    // the dialogue still belong to it.
    if (!IsSaid()) HearOut();
    Party().imagesToDisplay.Clear();
    currentWord = word.empty() ? greeting : word;
    Tally();
    // FindAnswer steps on from where the dialogue stands, so each question has to begin from the
    // same place.
    ResetPosition();
    if (currentWord != greeting && FindAnswer(currentWord)) TeachWords();
    CheckPageFlip();
    CheckForQuestToAdd();

    const HeroBase& speaker = *thisSpeakerHeroBase;
    if (speaker.unmetKeywords.Contains(currentWord)) {
        speaker.unmetKeywords.RemoveIf([this](const std::string& word) { return word == currentWord; });
        // The sign on the entity goes only when the last unmet word has been asked about.
        if (entityController->actionAlert && speaker.unmetKeywords.IsEmpty()) entityController->actionAlert->Destroy();
    }
    if (!speaker.beenAskedTheseWords.Contains(currentWord)) speaker.beenAskedTheseWords.Add(currentWord);
    DarkenSelected();
    if (asks) Sounds().Play(asks, 0.5f);

    CheckForItemsToGive();
    if (IsSaid() && CompletePhases(Answer())) {
        // The node whose phases were just completed is remembered while the same word is asked a
        // second time. The inner call does all the remaining steps itself, so this one has to
        // return, or they would run twice.
        heard_ = currentDialogue->current;
        Ask(currentWord);                                   // the answer may be another one now
        heard_ = nullptr;
        return;
    }
    ShowTalkButtons();
    if (Answer().attachedInvokeNode) CheckForInvoke();
    CheckForBoolsCompleted();
    if (IsGuide(*thisSpeaker)) OpenSubject();
    // Looked up only now, because OpenSubject may have replaced all the buttons.
    lastWordClicked = ButtonOf(currentWord);
    DialogueButtonSetup(false);
}

// ---- Who asks

void BookController::SetAkerButton(int buttonNum) {
    // The member who greets is let through even if MayAsk refuses it.
    if (buttonNum >= Party().partyMembers.Count() || (!MayAsk(buttonNum) && buttonNum != WhoGreets())) return;
    currentAskerNum = buttonNum;
    ShowTabs();
    // The word stays and only the asker changes. An answer that was cut short starts over;
    // otherwise the word is asked anew by the new member.
    if (!TellAgain(currentWord)) Ask(currentWord);
}

// The tab of whoever asks lies on top, the others in their order below it.
void BookController::ShowTabs() {
    const PartyController& party = Party();
    // Each tab is moved to the end of its siblings, and later siblings are drawn on top. With four
    // tabs and member 2 asking, the loop leaves the order 3, 2, 1, 0, and the last line makes it
    // 3, 1, 0, 2.
    for (int i = askerTabs.Count() - 1; i >= 0; --i) {
        Image& tab = *askerTabs[i];
        const bool asks = i == currentAskerNum;
        tab.object.SetActive(i < party.partyMembers.Count());
        if (i >= party.partyMembers.Count()) continue;
        tab.sprite = asks ? upTab : downTab;
        tab.color = asks ? normalColor : fadeColor;
        // Whoever may not ask is fainter still than the other tabs in the back.
        if (!asks && !MayAsk(i)) tab.color.a *= 0.4f;
        Image& face = *tab.object.Child("Face")->Get<Image>();
        const List<Ref<Sprite>>& looks = party.allCharacterControllers[i]->mySprites;
        if (!looks.IsEmpty()) face.sprite = looks[0];
        face.color = tab.color;
        const float size = party.allCharacterStats[i]->iconSize;
        // The negative width mirrors the face.
        face.object.SetLocalScale({-size, size, 1});
        tab.object.SetSiblingIndex(99);
    }
    askerTabs[currentAskerNum]->object.SetSiblingIndex(99);
}
