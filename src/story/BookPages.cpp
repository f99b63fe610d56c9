/*
 * Turns the current answer of a dialogue or a book into the text on screen. Each line goes from
 * the localized table through names, magic words and topic highlighting. That last step also
 * teaches the party the words it finds, so building a page can change the saved game. A dialogue
 * shows one line at a time and a book two facing ones. Turning limits the page number, draws, and
 * then sets the arrows. At the ends of a chapter a book can step to a neighbouring node instead.
 */
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Clip.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "presentation/SoundController.h"
#include "rules/ItemBase.h"
#include "story/BookController.h"
#include "story/DialogueGraph.h"
#include "story/MagicWordGenerator.h"
#include "story/Topics.h"
#include "text/KeywordAliasHighlighter.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

// ---- Texts

std::string BookController::GetLocalizedDialogue(int textIndex) const {
    const char* table = isABook ? "Books_Main" : "Dialogue_Main";
    return LocalizationHelper::GetDialogueLine(currentDialogue, currentDialogue->current, textIndex, table, "");
}

// Each '#' becomes one name: that of the hero the answer refers to or, if it names nobody or
// nobody is found, the speaker's original name. With neither, the marks simply vanish.
std::string BookController::CheckForCharacterNames(const std::string& dialogueText) const {
    const std::string& meant = Answer().referencedCharacterName;
    const Ref<HeroBase> hero = meant.empty() ? nullptr : Parser::GetHeroBase(Saved()._heroBaseCollection, meant);
    const std::string name = hero ? hero->ShownName() : thisSpeakerHeroBase ? thisSpeakerHeroBase->originalName : "";
    std::string text;
    for (const char letter : dialogueText) if (letter == '#') text += name; else text += letter;
    return text;
}

// "@3 is the word@" names the magic word of that number, and what else stands between the marks.
std::string BookController::CheckForMagicWords(const std::string& dialogueText) const {
    // Splitting puts the marked parts at the odd indices. In "Say @3 is the word@ now" part 1 is
    // "3 is the word": its digit picks word 3, and " is the word" follows in plain colour. A
    // marked part that does not begin with a digit is copied as it is, without its marks.
    const std::vector<std::string_view> parts = Parts(dialogueText, '@');
    std::string text(parts[0]);
    for (std::size_t i = 1; i < parts.size(); ++i) {
        const int number = i % 2 && !parts[i].empty() ? parts[i][0] - '0' : -1;
        if (number < 0 || number > 9) { text += parts[i]; continue; }
        Saved().Get<MagicWordGenerator>()->AddNewMagicWord(number);
        text += "<color=#416493>" + LocalizationHelper::GetMagicWord(Progress().magicWords[number]) + "</color>";
        text += parts[i].substr(1);
    }
    return text;
}

std::string BookController::CheckforHighlightWords(const std::string& dialogueText, const List<std::string>& highlightText) {
    // Names and magic words go in first, so that topics are sought in the text the player will
    // really read.
    const std::string text = CheckForMagicWords(CheckForCharacterNames(dialogueText));
    std::vector<std::string> topics;
    for (std::string word : highlightText) {
        if (Unicode::Trimmed(word).empty() || Unicode::AreSame(word, "greet")) continue;
        // This changes the loop's own copy, not the answer's list. It comes before the duplicate
        // check, so "Goblin" and "Goblins" together give one topic.
        if (Unicode::AreSame(word, "Goblin")) word = "Goblins";
        if (std::find(topics.begin(), topics.end(), word) == topics.end()) topics.push_back(word);
    }
    if (topics.empty()) return text;
    const auto keyword = [](const std::string& word) { return LocalizationHelper::GetKeyword(word, "Keyword_Main"); };
    const auto aliases = [](const std::string& word) {
        const std::string key = "Keyword_" + LocalizationHelper::SanitizeKeyPart(word);
        return LocalizationHelper::GetLocalizedStringOrFallback("KeywordAliases_Main", key, "");
    };
    const bool isOnlyTold = !isABook && thisSpeaker && IsGuide(*thisSpeaker);           // the guide explains, and puts no words into the party's mouth
    std::set<std::string> found;
    const std::string coloured = KeywordAliasHighlighter::Highlight(text, topics, keyword, aliases, Locales::Selected().code, found);
    bool isAnyNew = false;
    for (const std::string& word : topics)
        if (!isOnlyTold && found.contains(word) && !Saved()._knownTopicWords.Contains(word)) { Topics::Learn(word); isAnyNew = true; }
    // The empty argument keeps the open tab and only rebuilds its buttons, so that the new words
    // appear at once.
    if (isAnyNew && !isABook) PopulateTopics("");
    return coloured;
}

std::string BookController::Page(int line) {
    // Past the last line the page is empty, which leaves the right page blank in a book with an
    // odd number of lines.
    return line < Answer().whatIHaveToSay.Count() ? CheckforHighlightWords(GetLocalizedDialogue(line), Answer().highlightWords) : "";
}

// The texts are thrown away. The pages are built for the words they teach, so that an answer
// teaches them all at once and not page by page.
void BookController::TeachWords() { for (int i = 0; i < Answer().whatIHaveToSay.Count(); ++i) Page(i); }

void BookController::ShowLine(int line) {
    pageNumber = line;
    displayText->text = Page(line);
    Shown().FixCJKWrapping(displayText);
    CheckPageFlip();
}

// ---- Two facing pages. The title stands above the first of all.

void BookController::ShowPages() {
    // bookPageNumber1 counts chapters turned, not pages, so both numbers are zero only at the very
    // beginning.
    const bool isBehindTitle = bookPageNumber1 > 0 || pageNumber > 0;
    portraitFrame->SetActive(!isBehindTitle);
    characterNameBox->text = isBehindTitle ? "" : LocalizationHelper::GetItemInfo(itemBase->unidentifiedName, "ItemInfo_Main");
    displayTextAlt->text = Page(pageNumber);
    displayText2->text = Page(pageNumber + 1);
    for (const Handle<TextGraphic>& text : {displayTextAlt, displayText2}) Shown().FixCJKWrapping(text);
    CheckPageFlip();
}

void BookController::FillBookPages(int startPage) {
    // The start may be negative: going back to a chapter of one line asks for 1 - 2 = -1 and gets
    // page 0.
    pageNumber = std::max(startPage, 0);
    if (isABook) ShowPages();
}

void BookController::CheckPageFlip() {
    const int lines = Answer().whatIHaveToSay.Count(), shown = isABook ? 2 : 1;
    const bool isLast = pageNumber + shown >= lines;
    pageButtonForward->SetActive(!isLast);
    pageButtonBack->SetActive(pageNumber > 0);
    chapterButtonForward->SetActive(isABook && isLast && Answer().IsConnected("exit"));
    chapterButtonBack->SetActive(isABook && pageNumber == 0 && Answer().IsConnected("enter"));
}

void BookController::Turn(int pages, const Ref<Clip>& sound) {
    if (sound) Sounds().Play(sound, 0.75f);
    const int last = std::max(Answer().whatIHaveToSay.Count() - 1, 0);
    // In a book of five lines, a turn from page 4 asks for 6 and stays at 4. An answer without
    // lines gives page 0.
    const int page = std::clamp(pageNumber + pages * (isABook ? 2 : 1), 0, last);
    if (isABook) FillBookPages(page);
    else {
        ShowLine(page);
        if (IsSaid()) HearOut();
    }
    DialogueButtonSetup(false);
}

void BookController::FlipPageForward() { Turn(1, turnsOn); }
void BookController::FlipPageBack() { Turn(-1, turnsBack); }

void BookController::TurnChapter(bool isForward) {
    const Ref<DialogueNode> left = currentDialogue->current;
    left->Step(isForward ? DialogueNode::nextChapter : DialogueNode::wayBack);
    // If the step led nowhere, nothing may be counted, drawn or played.
    if (currentDialogue->current == left) return;
    bookPageNumber1 += isForward ? 1 : -1;
    FillBookPages(isForward ? 0 : Answer().whatIHaveToSay.Count() - 2);
    const Ref<Clip>& sound = isForward ? turnsOn : turnsBack;
    if (sound) Sounds().Play(sound, 0.75f);
    DialogueButtonSetup(false);
}

void BookController::FlipChapterForward() { if (isABook) TurnChapter(true); }
void BookController::FlipChapterBack() { if (isABook) TurnChapter(false); }
