#pragma once
#include "platform/Component.h"

class Button;
class Clip;
class DialogueGraph;
class DialogueNode;
class EntityController;
class HeroBase;
class Image;
class ItemBase;
class QuestBase;
class QuestListener;
class QuestPhaseBase;
class Sprite;
class TextGraphic;

// The book in which conversations are held and books are read. The party asks about words: one of its members at a time, whose
// tab stands out. Two facing pages show a book. The world stands still behind it.
class BookController : public Component {
    DESCRIBED(BookController)

    // ---- BookController.cpp
    // Opening and closing.
    NEEDED(Handle<TextGraphic>, displayText);       // the answer
    NEEDED(Handle<TextGraphic>, displayTextAlt);    // the left page
    NEEDED(Handle<TextGraphic>, displayText2);      // and the right one
    NEEDED(Handle<TextGraphic>, characterNameBox);  // the speaker, or the title
    NEEDED(Handle<Image>, characterImage);
    NEEDED(Handle<Object>, portraitFrame);
    NEEDED(Handle<Object>, topicArea);              // what only a conversation has: words and their tabs
    FIELD(Handle<Object>, thisSpeaker);
    FIELD(Handle<EntityController>, entityController);
    FIELD(Ref<HeroBase>, thisSpeakerHeroBase);
    FIELD(Ref<DialogueGraph>, currentDialogue);
    FIELD(bool, isABook);
    FIELD(Ref<ItemBase>, itemBase);
    FIELD(Handle<Object>, inviteButton);            // what else one may ask of a hero
    FIELD(Handle<Object>, renameButton);
    FIELD(Handle<Object>, dismissButton);
    FIELD(Handle<Object>, tradeButton);             // of keepers
    FIELD(Handle<class TradeWindow>, tradeWindow);

    FIELD(Ref<Clip>, opens);
    FIELD(Ref<Clip>, closes);
    FIELD(Ref<Clip>, asks);
    FIELD(Ref<Clip>, learns);
    FIELD(Ref<Clip>, turnsOn);
    FIELD(Ref<Clip>, turnsBack);

    void OpenBook(Handle<Object> speaker, const Ref<DialogueGraph>& dialogue, const Ref<Sprite>& speakerImage, bool isBook);
    void CloseBook();
    void ResetPosition();                           // back to how the speaker greets whoever asks
    void DialogueButtonSetup(bool changeTarget);    // keys and pads reach its buttons
    void ManualRenameHero();
    FIELD(Ref<DialogueGraph>, bookToTranscribe);    // what its writers work on
    FIELD(List<Handle<TextGraphic>>, bookSetupPages, newList);
    void TranscribeBook();                          // for writers: the editor's pages into the book
    void TranscribeBookReverse();                   // and back
    FIELD(List<std::string>, bookBreakdown, newList);
    void SplitTextIntoChunks(Handle<TextGraphic> textToCheck);      // into pieces a page wide; the log tells how much is left over
    void PrintPos(int charIndex);                   // marks a letter of the answer, and logs its place

    // ---- BookTopics.cpp
    // What can be asked, and by whom.
    NEEDED(Handle<Object>, buttonHolder);           // of the words
    NEEDED(Handle<Object>, topicButtonShort);       // to be copied: one word of a conversation, or a quest
    NEEDED(Handle<Object>, topicButtonLong);
    NEEDED(Handle<Image>, talkButton);              // the tabs: words and quests
    NEEDED(Handle<Image>, questButton);
    NEEDED(List<Handle<Image>>, askerTabs, newList);
    FIELD(Ref<Sprite>, upTab);
    FIELD(Ref<Sprite>, downTab);
    FIELD(Color, normalColor, Color{1, 1, 1, 1});
    FIELD(Color, fadeColor, Color{0.6f, 0.6f, 0.6f, 1});
    FIELD(Handle<Object>, lastWordClicked);         // the topic asked about last
    FIELD(std::string, currentWord);                // in English; "greet" is how talks begin
    FIELD(int, currentAskerNum);                    // the place in the party
    FIELD(bool, showQuests);
    NEEDED(Handle<Object>, returnButton);           // from a part of a subject to all subjects, with the guide
    NEEDED(Handle<TextGraphic>, returnToMasterTopic);

    void PopulateTopics(const std::string& whatToShow);     // "showConversation" or "showQuests"; empty: the same as before
    void FollowTopic(Handle<TextGraphic> topicToFollow);
    void SetAkerButton(int buttonNum);
    void CheckForAdditionalQuestWords();
    void DarkenSelected();
    void ReturnToTopTopic();

    // ---- BookPages.cpp
    // Texts, and the turning of pages. A part of the talk is a chapter.
    FIELD(int, pageNumber);
    FIELD(int, bookPageNumber1);                    // chapters behind the reader
    NEEDED(Handle<Object>, pageButtonForward);
    NEEDED(Handle<Object>, pageButtonBack);
    NEEDED(Handle<Object>, chapterButtonForward);
    NEEDED(Handle<Object>, chapterButtonBack);
    void FlipPageForward();
    void FlipPageBack();
    void FlipChapterForward();
    void FlipChapterBack();
    void CheckPageFlip();
    void FillBookPages(int startPage);
    std::string GetLocalizedDialogue(int textIndex) const;
    // Names and magic words stand in the place of their marks. Topics are coloured, and known from now on.
    std::string CheckforHighlightWords(const std::string& dialogueText, const List<std::string>& highlightText);
    std::string CheckForCharacterNames(const std::string& dialogueText) const;
    std::string CheckForMagicWords(const std::string& dialogueText) const;

    // ---- BookOutcomes.cpp
    // What comes of an answer: quests, things, deeds, a new companion.
    NEEDED(Handle<Object>, acceptQuestButton);
    NEEDED(Handle<Object>, giveItemButton);         // the party hands something over, or tells of a deed
    NEEDED(Handle<Object>, takeItemButton);
    NEEDED(Handle<Image>, givenImage);
    NEEDED(Handle<Image>, takenImage);
    FIELD(Ref<QuestBase>, thisQuest);
    FIELD(Handle<QuestListener>, thisQuestListener);
    void CheckForQuestToAdd();
    void AddQuest();
    void GiveQuestItem();
    bool DoIStillHaveQuestItem() const;
    void CheckForItemsToGive();
    void GiveItemsToPlayer();
    void CheckForInvoke();
    void CheckForBoolsCompleted();
    void InviteToParty();

private:
    // ---- BookController.cpp
    DialogueNode& Answer() const;                   // where the talk stands
    void OpenTalk();
    bool MayAsk(int member) const;          // whoever stands, and does not ask itself
    int WhoGreets() const;                  // the first of them; whoever is alone talks to itself
    void OpenPages();
    void LearnLore();
    void MeetWords();
    void Count();
    void CheckFeats() const;
    void ShowTalkButtons();
    std::string NameShown() const;

    // ---- BookTopics.cpp
    void Ask(const std::string& word);
    bool TellAgain(const std::string& word);        // false: it was not asked about last, or is told to the end
    void Tally();
    bool FindAnswer(const std::string& word);
    void ShowTabs();
    List<std::string> Offered() const;
    List<std::string> Askable() const;
    void OpenSubject();
    static bool IsGuide(const Object& speaker);
    std::vector<std::string> subject_;              // what the guide can tell about it; empty: all subjects
    Handle<Object> ButtonOf(const std::string& word) const;
    void LeadOn() const;

    // ---- BookPages.cpp
    std::string Page(int line);
    void ShowLine(int line);
    void ShowPages();
    void TeachWords();                              // of all lines of the answer, read or not
    void Turn(int pages, const Ref<Clip>& sound);
    void TurnChapter(bool isForward);

    // ---- BookOutcomes.cpp
    bool CompletePhases(const DialogueNode& answer);        // true: one of them, and there may be more
    bool IsSaid() const;                            // to the last page; what an answer brings about waits for that
    void HearOut();                                 // or until the party goes on
    bool CompletePhase(const QuestBase& quest, int place) const;
    static bool SolvesStep(const DialogueNode& answer);     // one that is open, and waits for nothing else
    void TellProgress();
    void OfferToGive(QuestListener& watcher);
    void Follow(int option);                        // and show the first line there
    // An answer is passed over for another one after "joined" (the speaker has travelled with the party), "beaten rat_1-1", "lamp 4", "all lamps", a flag of
    // the game's progress, a quest that was accepted, a step that is done, a counter that has begun, or a word that the speaker was asked about.
    bool HasHappened(const std::string& what) const;
    void PassOver();
    Ref<DialogueNode> heard_;
    void StepIfGiftIsGone();
    struct Gift { Handle<Object> thing; int amount; };
    std::vector<Gift> gifts_;
};
