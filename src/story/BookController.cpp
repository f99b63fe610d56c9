/*
 * Runs the page on which the party talks with somebody or reads a book. OpenBook clears what the
 * last visit left, sets the dialogue to its starting node and goes on to OpenPages or OpenTalk;
 * DialogueButtonSetup then leads keys and pads to the buttons. The place in the talk is
 * currentDialogue->current, which Answer reads and ResetPosition and CloseBook set back to the
 * start. CloseBook returns the interface to the player, completes the phases of a talk that was
 * cut short and looks at the achievements. The first few methods are tools for laying out the
 * texts.
 */
#include "story/BookController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "economy/TradeWindow.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/DismissController.h"
#include "input/InteractionJoystick.h"
#include "input/Navigation.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "platform/Widgets.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "story/Topics.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(BookController, CloseBook, ManualRenameHero, PopulateTopics, FollowTopic, ReturnToTopTopic, SetAkerButton, FlipPageForward, FlipPageBack,
         FlipChapterForward, FlipChapterBack, AddQuest, GiveQuestItem, GiveItemsToPlayer, InviteToParty, SplitTextIntoChunks, PrintPos);

// ---- For writers, who lay out a chapter on the pages of a scene

void BookController::TranscribeBook() {
    if (!bookToTranscribe) return;
    // This is the node's own list and not a copy, so clearing and adding change the dialogue
    // itself.
    const List<std::string>& lines = bookToTranscribe->current->whatIHaveToSay;
    lines.Clear();
    for (const Handle<TextGraphic>& page : bookSetupPages) {
        // The first empty page ends the book: of the pages "a", "b", "" and "d" only two are
        // taken.
        if (page->text.empty()) return;
        lines.Add(page->text);
    }
}

void BookController::TranscribeBookReverse() {
    if (!bookToTranscribe) return;
    const List<std::string>& lines = bookToTranscribe->current->whatIHaveToSay;
    // Pages beyond the last line are emptied, so that TranscribeBook stops at the right place
    // afterwards. There must be at least as many pages as lines for the two to match.
    for (int i = 0; i < bookSetupPages.Count(); ++i) bookSetupPages[i]->text = i < lines.Count() ? lines[i] : "";
}

void BookController::SplitTextIntoChunks(Handle<TextGraphic> textToCheck) {
    constexpr int page = 999;
    bookBreakdown.Clear();
    std::string chunk;
    int width = 0;
    for (const char32_t letter : Unicode::Characters(textToCheck->text)) {
        width += Scene().CalculateLengthOfMessage(*textToCheck, textToCheck->font, int(textToCheck->fontSize), letter);
        Unicode::Append(chunk, letter);
        // The letter that crosses the limit still belongs to the chunk. With letters 10 wide, 99
        // of them make 990 and stay; the hundredth makes 1000 and closes a chunk of 100.
        if (width <= page) continue;
        // Hands the chunk over and leaves an empty one to go on with.
        bookBreakdown.Add(std::exchange(chunk, ""));
        width = 0;
    }
    Log::Line("TOTAL LENGTH OF TEXT: ", width);
}

void BookController::PrintPos(int charIndex) {
    if (charIndex < 0 || charIndex >= Unicode::Count(displayText->text)) return;
    // The centre of the letter is added to the upper left corner of the text's box, then turned
    // into a place in the world, where a mark with the number of the letter is put.
    const Vec2 letter = displayText->Layout().LetterBox(charIndex).Centre(), corner{displayText->Get<Element>()->LocalBox().low.x, displayText->Get<Element>()->LocalBox().high.y};
    const Vec3 place = displayText->object.ToWorld(Vec3(corner + letter));
    Log::Line("Test Point: ", place);
    const Handle<Object> mark = topicButtonShort->Copy(place, displayText->object);
    mark->GetInChildren<TextGraphic>()->text = std::to_string(charIndex);
    mark->SetActive(true);
}

// Only valid once OpenBook has set the dialogue and its current node, as neither is tested here.
DialogueNode& BookController::Answer() const { return *currentDialogue->current; }

// ---- Opening

void BookController::OpenBook(Handle<Object> speaker, const Ref<DialogueGraph>& dialogue, const Ref<Sprite>& speakerImage, bool isBook) {
    // Refused before anything is touched, so the controls and an earlier talk stay as they were.
    if (!dialogue || !dialogue->startingNode) return Log::Warning(speaker->name, " has nothing to say.");
    UIState& shown = Shown();
    Show(shown.tooltipButton, false);
    Tracker::ST->overTopText->object.SetActive(false);      // the next task: it would run through the page
    Tracker::ST->spellDetails->CancelSpellsCasting();
    Leader().StopPlayerMovement(false, false);
    if (opens) Sounds().Play(opens);
    shown.ToggleJoystick(false);
    shown.DisableButtons();
    shown.talking = true;

    thisSpeaker = speaker;
    thisQuest = nullptr;
    thisQuestListener = {};
    isABook = isBook;
    currentDialogue = dialogue;
    // Needed before OpenTalk, since ShowTalkButtons asks the current answer whether to offer an
    // invitation.
    currentDialogue->current = dialogue->startingNode;
    characterImage->sprite = speakerImage;
    bookPageNumber1 = 0;
    subject_.clear();
    currentWord.clear();                                    // a game may have been loaded over an open talk
    for (const Handle<Object>& part : {inviteButton, renameButton, dismissButton, tradeButton, acceptQuestButton, giveItemButton, takeItemButton}) Show(part, false);
    portraitFrame->SetActive(true);
    // Topics belong to talks, the second page of text to books.
    topicArea->SetActive(!isBook);
    returnButton->SetActive(false);
    displayText2->object.SetActive(isBook);
    for (const Handle<TextGraphic>& text : {displayText, displayText2, displayTextAlt}) text->text.clear();

    // Switched on before the rest is filled in: DialogueButtonSetup turns back while the page is
    // not active in the scene.
    object.SetActive(true);
    if (isBook) OpenPages();
    else OpenTalk();
    if (shown.interactionJoystick) shown.interactionJoystick->CleanseInteraction();
    shown.SetWorldSpeed();
    DialogueButtonSetup(true);
    // A keeper who does not talk goes straight to trade. isBook has to be asked first, because
    // OpenPages leaves entityController empty.
    if (!isBook && entityController->noTalking && thisSpeaker->Get<ShopController>()) tradeWindow->Open();
}

void BookController::OpenPages() {
    // Emptied so that nobody from the last talk is taken for the speaker of a book.
    entityController = {};
    thisSpeakerHeroBase = nullptr;
    itemBase = thisSpeaker->Get<ItemHolder>()->itemBase;
    Topics::LearnAll(itemBase->keyword);
    characterNameBox->text = LocalizationHelper::GetItemInfo(itemBase->unidentifiedName, "ItemInfo_Main");
    LearnLore();
    ResetPosition();
}

// Some books tell of a kind of creature. Once is enough.
void BookController::LearnLore() {
    if (itemBase->used || itemBase->invokeOnGenerate != "SelectLowestLoreType" || itemBase->itemAttributeModifiers.IsEmpty()) return;
    // The book counts as used only if a lore was found; without one it can be tried again at the
    // next reading.
    if (!itemBase->itemAttributeModifiers[0]->SelectLowestLoreType(*itemBase)) return;
    itemBase->used = true;
    const std::string lore = LocalizationHelper::GetSkillsInfo(itemBase->setName, "Skills_Main");
    Variables().ShowOverTopText(LocalizationHelper::GetPopUpMessage("LearnedLore", "Learned {0} Lore!", {lore}), {0, 0.45f, 1, 1}, 1);
    MessageQueuer& log = *Tracker::ST->messageQueuer;
    log.messageQueue.Add(log.GetMessage(MessageQueuer::MessageType::LearnedLore, Shown().characterStats->displayName, lore, "", ""));
}

// Both lists are read with the same index, so they must keep the same order. The speaker may be a
// party member and does not ask himself.
bool BookController::MayAsk(int member) const { return Party().partyMembers[member] != thisSpeaker && Party().allCharacterStats[member]->Stands(); }

int BookController::WhoGreets() const {
    for (int i = 0; i < Party().partyMembers.Count(); ++i) if (MayAsk(i)) return i;
    // If nobody may ask, the speaker's own place is taken, or 0 for one who is not in the party.
    return std::max(0, Party().partyMembers.IndexOf(thisSpeaker));
}

void BookController::OpenTalk() {
    entityController = thisSpeaker->Get<EntityController>();
    if (Scene().musicController) Scene().musicController->BeginTheme(thisSpeaker->name);
    const EntityStats& stats = *thisSpeaker->Get<EntityStats>();
    // The saved record under the original name goes before the one in the stats; only without it
    // is the latter used.
    const Ref<HeroBase> hero = Named::Last(Saved()._heroBase, &HeroBase::originalName, thisSpeaker->name);
    thisSpeakerHeroBase = hero ? hero : stats.heroBase;
    using Words = List<std::string> HeroBase::*;
    // A record may come without some of these lists. They are created here, so that the methods
    // after this can ask and fill them without a test.
    for (const Words words : {&HeroBase::beenAskedTheseWords, &HeroBase::whoHasBeenGreeted, &HeroBase::additionalQuestWords, &HeroBase::unmetKeywords})
        if (!((*thisSpeakerHeroBase).*words)) (*thisSpeakerHeroBase).*words = newList;

    characterNameBox->text = NameShown();
    currentAskerNum = 0;
    // New words are gathered before PopulateTopics, so that they can already stand among the
    // topics of this talk.
    MeetWords();
    CheckForAdditionalQuestWords();
    PopulateTopics("showConversation");
    ShowTalkButtons();
    SetAkerButton(WhoGreets());
    Count();
    // CloseBook switches them on again, for talks only; books never come through here.
    Party().TogglePartyColliders(false);
}

// Some words are known as soon as one sees who they are about.
void BookController::MeetWords() {
    // The saved list itself, so whatever is added is known from now on. A word found in both lists
    // is added once.
    const List<std::string>& known = Saved()._knownTopicWords;
    bool isAnyNew = false;
    for (const List<std::string>& words : {entityController->wordsToAdd, entityController->questWords})
        for (const std::string& word : words) if (!known.Contains(word)) { known.Add(word); isAnyNew = true; }
    // With nothing new the achievement is not tested and the topics are not asked again.
    if (!isAnyNew) return;
    Tracker::ST->achievementController->TestAchivement("ACH_LEARN_ALL_TOPIC_WORDS");
    Topics::AskAgain();
}

std::string BookController::NameShown() const {
    const HeroBase& record = *thisSpeakerHeroBase;
    // A new name that equals the original counts as none, and the translated name from the stats
    // is shown.
    const bool isNamed = !record.renamedName.empty() && record.renamedName != record.originalName;
    return isNamed ? record.ShownName() : LocalizationHelper::GetEntityNames(thisSpeaker->Get<EntityStats>()->displayName, "EntityNames_Main");
}

void BookController::Count() {
    StatTracker& counted = *Progress().statTracker;
    // Each name is entered once, however often one talks to its owner.
    const auto add = [&](const List<std::string>& people, const std::string& name) { if (!people.Contains(name)) people.Add(name); };
    add(counted.peopleTalkedTo, thisSpeaker->name);
    const auto tally = [&](bool isLocal, const List<std::string>& people, const char* achievement) {
        if (!isLocal) return;
        add(people, thisSpeaker->name);
        const Ref<AchievementBase> all = Parser::GetAchievementBase(Progress().allAchievements, achievement);
        // Set to the length of the list and not raised by one: after three different people it is
        // 3, and a second talk with one of them leaves it there. CheckFeats has it checked when
        // the page closes.
        if (all) all->tallyRecieved = float(people.Count());
    };
    tally(entityController->zizavevareLocal, counted.zizavevareTalkedTo, "ACH_TALK_TO_ALL_ZIZAVEVARE");
    tally(entityController->dizaruzLocal, counted.dizaruzTalkedTo, "ACH_TALK_TO_ALL_DIZARUZ");
}

// Members can be sent away, others invited, and whoever may join has a name to be changed. Keepers trade.
void BookController::ShowTalkButtons() {
    HeroBase& record = *thisSpeakerHeroBase;
    const bool isMember = Party().partyMembers.Contains(thisSpeaker);
    if (!isMember && Answer().showInviteButton) record.canJoinParty = true;         // and remembers it
    // Shown and usable are separate. A member who can join sees the invitation but cannot press
    // it, while dismissal can be pressed by members alone.
    const auto offer = [](const Handle<Object>& button, bool isShown, bool isUsable) {
        Show(button, isShown);
        if (const Handle<Button> pressed = button ? button->Get<Button>() : nullptr) pressed->interactable = isUsable;
    };
    offer(inviteButton, record.canJoinParty, !isMember);
    offer(renameButton, record.canJoinParty, true);
    offer(dismissButton, record.canBeDismissed, isMember);
    const Handle<ShopController> shop = thisSpeaker->Get<ShopController>();
    offer(tradeButton, shop && (shop->TradesNow() || shop->offersServices), true);
    const bool hasQuests = !entityController->questWords.IsEmpty() || !record.additionalQuestWords.IsEmpty();
    // This button is not hidden, only made unusable, when neither the speaker nor the record has
    // quest words.
    questButton->Get<Button>()->interactable = hasQuests;
}

void BookController::ResetPosition() {
    pageNumber = 0;
    currentDialogue->current = currentDialogue->startingNode;
    if (isABook) return FillBookPages(0);
    const std::string& asker = Party().partyMembers[currentAskerNum]->name;
    const List<Ref<class DialogueOption>>& askers = Answer().options;
    // The options of the starting node are compared with the name of whoever asks, and the first
    // that matches is followed. If none does, the talk stays at its start.
    for (int i = 0; i < askers.Count(); ++i) if (askers[i]->text == asker) return Follow(i);
}

void BookController::ManualRenameHero() { Party().SetGlobalHeroName(thisSpeaker->name); }

// ---- Keys and pads

// From the last words the way leads to what the talk goes on with: the faces above are for something else.
void BookController::LeadOn() const {
    Handle<Object> next;
    for (const Handle<Object>& button : {acceptQuestButton, giveItemButton, takeItemButton, pageButtonForward, tradeButton}) if (!next && IsOn(button)) next = button;
    const int count = buttonHolder->ChildCount();
    // The last 13 words at most get this way to the right: of 20 they are those from 7 to 19, of 5
    // all of them.
    for (int i = std::max(0, count - 13); i < count; ++i) buttonHolder->Child(i)->Get<Button>()->right = next;
    // Among themselves they are one row, and trade its end.
    Handle<Button> later;
    // Walked from the right end to the left, so each button finds its right neighbour in later.
    // With trade, give and page forward on show, the row reads page forward, give, trade.
    for (const Handle<Object>& button : {tradeButton, acceptQuestButton, giveItemButton, takeItemButton, pageButtonForward}) {
        if (!IsOn(button)) continue;
        const Handle<Button> one = button->Get<Button>();
        // Old links go first, as a neighbour from the last time may be hidden by now.
        one->left = {};
        one->right = later ? later->object : Handle<Object>();
        if (later) later->left = button;
        later = one;
    }
}

void BookController::DialogueButtonSetup(bool changeTarget) {
    if (Shown().alertController->alertOpen || !object.IsActiveInScene()) return;
    LeadOn();
    List<Handle<Object>> buttons(newList);
    for (const Handle<Button>& button : object.GetAll<Button>(true)) if (button->object.IsActiveInScene()) buttons.Add(button->object);
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    const Handle<Object> before = frame ? frame->myTarget : nullptr;
    // The frame stays only if the caller allows it and its button is still among those on show.
    const bool stays = !changeTarget && before && buttons.Contains(before);
    // In a talk the current word comes first, then the first word in the holder. Books have
    // neither and begin with the first active button.
    const Handle<Object> asked = ButtonOf(currentWord), first = isABook ? nullptr : asked ? asked : buttonHolder->ChildCount() > 0 ? buttonHolder->Child(0) : Handle<Object>();
    Navigation::Offer(buttons, stays ? before : first ? first : buttons.IsEmpty() ? Handle<Object>() : buttons[0]);
}

// ---- Closing

void BookController::CloseBook() {
    UIState& shown = Shown();
    // The page may be closed when it is not open; the sound, the phases and the bags are then left
    // out.
    const bool wasOpen = object.IsActiveInScene();
    if (closes && wasOpen) Sounds().Play(closes);
    for (const Handle<Object>& part : {inviteButton, renameButton, dismissButton, tradeButton, shown.inputScroll}) Show(part, false);
    if (shown.dismissController) shown.dismissController->object.SetActive(false);
    for (const Handle<Object>& word : buttonHolder->Children()) word->Destroy();
    object.SetActive(false);
    if (!isABook) Party().TogglePartyColliders(true);
    if (Scene().musicController) Scene().musicController->EndTheme();
    // Taken before the next line sets the dialogue back, or it would be the starting node instead
    // of the one that was broken off.
    const Ref<DialogueNode> cutShort = wasOpen && !isABook && !IsSaid() ? currentDialogue->current : nullptr;
    if (currentDialogue) currentDialogue->current = currentDialogue->startingNode;
    currentWord.clear();
    // Lowered before SetWorldSpeed and the buttons are asked, so that they find the talk over.
    shown.talking = false;
    Party().imagesToDisplay.Clear();
    Leader().upClickDamper = 2;                             // this very click leads nobody anywhere

    // An alert, a menu or a floating menu over the page keeps the joystick away until it closes as
    // well.
    if (!IsOn(shown.alertScroll) && !shown.screenIsCoveredByMenu && !shown.aFloatingMenuIsOpen) shown.ToggleJoystick(Progress().joystickUse);
    shown.SetWorldSpeed();
    if (!shown.inventoryToggle) shown.ToggleButtonLineup();
    // All corner buttons come back except the one for lore, which waits until lore is enabled.
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || Progress().loreEnabled);
    Show(shown.tooltipButton, true);
    if (!isABook && entityController) {
        entityController->CheckForNewWords();
        entityController->wordsChecked = false;
    }
    if (wasOpen && shown.displayInventory) shown.Bags().SetUpInventoryButtons();
    // Repeated until CompletePhases has nothing more to do, so leaving early does not lose the
    // rest. It comes after the page is closed, and what a phase sets off meets the restored
    // interface.
    while (cutShort && CompletePhases(*cutShort)) {}
    CheckFeats();
}

void BookController::CheckFeats() const {
    const auto feat = [](const char* name) { return Parser::GetAchievementBase(Progress().allAchievements, name); };
    for (const char* all : {"ACH_TALK_TO_ALL_ZIZAVEVARE", "ACH_TALK_TO_ALL_DIZARUZ"}) if (const Ref<AchievementBase> one = feat(all)) one->CheckTally();
    if (const Ref<AchievementBase> dogs = feat("ACH_TALK_TO_RURORA"); dogs && dogs->prepToComplete) dogs->CompleteAchievement();
    // The speaker may be missing, if no page was ever opened or its object is gone; the stats are
    // read only after this test.
    const bool wasTalk = !isABook && thisSpeaker;
    if (wasTalk && thisSpeaker->Get<EntityStats>()->displayName == "Yssandra")
        if (const Ref<AchievementBase> well = feat("ACH_TALK_TO_YSSANDRA")) well->CompleteAchievement();
    // Not bound to talks: closing a book reaches it too.
    if (Variables().checkForBooksAndNotes) Tracker::ST->achievementController->TestAchivement("ACH_GATHER_ALL_BOOKS_NOTES");
}
