/*
 * Runs the window in which the player types a hero's name, an item's name, a magic word, a number
 * or free text. OpenInput sets the purpose, empties the results and shows the window; the same
 * purpose later decides in ApplyInputField where the text goes. Update watches the Return key and,
 * for numbers, checks the amount in the field. Confirming and cancelling both end in
 * CloseInputWindow. For a magic word both pass through FinishSpeaking first, because OpenInput
 * took a hold on clicking that has to be given back.
 */
#include "story/InputController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "lifecycle/Database.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Unicode.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(InputController, ApplyInputField, CancelNativeTextInput, ApplyStringToInput);

static InputController::Purpose PurposeOf(std::string_view word) {
    using enum InputController::Purpose;
    return word == "character" ? Character : word == "item" ? Item : word == "speak" ? Speak : word == "makeInt" ? Number : Text;
}

// A hero or an item has to come with `named`, since its suggestion and picture are read from that
// object. The other purposes do not look at it.
void InputController::OpenInput(const std::string& inputText, bool displayImage, Handle<Object> named, std::string_view whatAmIDoing, int, bool displayAlert) {
    Log::Line("Opening Input");
    SceneController::sceneController->disableUIClicking = true;
    purpose = PurposeOf(whatAmIDoing);
    displayAlertMessage = displayAlert;
    named_ = named;
    inputEntry.clear();
    inputNum = 0;                                   // whoever closes the window answers nothing
    // An earlier number may have left the text red and the button locked. Update checks nothing
    // but numbers, so the other purposes rely on this reset.
    Allow(true);
    inputField->validation = purpose == Purpose::Number ? InputField::Validation::Integer : InputField::Validation::None;
    inputField->SetText("");
    if (purpose == Purpose::Number) inputField->placeholder->text = "0";
    // SuggestName scales the picture by the hero's iconSize; without this reset an item named next
    // would be drawn at that size.
    itemImage->object.SetLocalScale({1, 1, 1});
    if (purpose == Purpose::Character) SuggestName(*named);
    if (purpose == Purpose::Item) {
        inputField->placeholder->text = LocalizationHelper::GetItemInfo(named->Get<ItemHolder>()->itemBase->unidentifiedName, "ItemInfo_Main");
        itemImage->sprite = named->Get<SpriteRenderer>()->sprite;
    }
    if (purpose == Purpose::Speak) {
        inputField->placeholder->text = LocalizationHelper::Say("whisper");
        // Clicking stays held back until FinishSpeaking drops hands_, so each way out of speaking
        // has to pass there.
        hands_ = Scene().disableAllClicking.Hold();
    }

    itemImage->object.SetActive(displayImage);
    itemBackground->SetActive(displayImage);
    displayText->text = inputText;
    object.SetActive(true);
    inputOpen = true;
    Shown().SetWorldSpeed();
    if (purpose == Purpose::Speak) return;          // magic words have their own buttons
    Interface::Select(inputField->object);
    inputField->Activate();
}

void InputController::SuggestName(const Object& hero) {
    Log::Line("Naming Character: ", hero.name);
    const Database& saved = Saved();
    const bool isMember = Parser::IsHeroInParty(saved._heroBase, hero.name);
    // characterInt is a place in whichever list is chosen here; the same number means another
    // entry in the other list. Below 0 there is no entry, and the suggestion is the translated
    // name.
    const List<Ref<HeroBase>>& heroes = isMember ? saved._heroBase : saved._heroBaseCollection;
    nameCharacter = true;
    originalName = hero.name;
    characterInt = Parser::GetHeroNum(heroes, hero.name);

    // The first hero comes as a man or as a woman.
    const bool isLanna = hero.name == "Reziri" && saved._heroBaseCollection[0]->myTextureIndex == 2;
    const std::string present = characterInt >= 0 ? heroes[characterInt]->renamedName : "";
    // A stored name equal to the object's name counts as not renamed: "Reziri" stored for Reziri
    // suggests the translated name, "Tom" suggests ShownName(). In a new game plus a stored
    // "Reziri" counts as well. Since `present` is not empty here, characterInt is at least 0 where
    // it serves as an index below.
    const bool hasOwnName = !present.empty() && (present != hero.name || Progress().newGamePlus);
    const std::string first = LocalizationHelper::GetEntityNames(isLanna ? "Lanna" : hero.name, "EntityNames_Main");
    inputField->placeholder->text = hasOwnName ? heroes[characterInt]->ShownName() : first;

    if (const List<Ref<Sprite>>& pictures = hero.Get<EntityController>()->mySprites; !pictures.IsEmpty()) itemImage->sprite = pictures[0];
    const float size = hero.Get<EntityStats>()->iconSize;
    itemImage->object.SetLocalScale({size, size, 1});
}

// ---- The end of it

// Names stand in the midst of other texts, where these signs mean something else.
static bool IsMark(char letter) { return std::string_view("@#<>").find(letter) != std::string_view::npos; }

void InputController::ApplyInputField() {
    if (!okButton->interactable) return;            // a key confirms no more than the button
    Log::Line("Applying Input");
    std::string typed = inputField->text;
    // A name typed as "#Bo<b>" becomes "Bob"; magic words and free text keep these signs.
    if (purpose == Purpose::Character || purpose == Purpose::Item) std::erase_if(typed, IsMark);
    // A hero's name of nothing but spaces, or of nothing but marks, leaves inputEntry as empty as
    // OpenInput made it, and the placeholder is taken below.
    if (purpose != Purpose::Character || typed.find_first_not_of(' ') != typed.npos) inputEntry = typed;
    switch (purpose) {
        case Purpose::Character:
            if (inputEntry.empty()) inputEntry = inputField->placeholder->text;
            Party().ApplyInputName();
            break;
        // There is no falling back on the placeholder as with heroes: an empty entry makes
        // engravedName empty.
        case Purpose::Item: named_->Get<ItemHolder>()->itemBase->engravedName = inputEntry; break;
        case Purpose::Speak:
            inputEntry = Unicode::ToLower(inputEntry);
            Sounds().Play(Sounds().dialogueSounds, Random::Whole(21, 24), 0.35f);
            FinishSpeaking();
            // The leader runs the wait, as CloseInputWindow switches this window's own object off
            // right afterwards.
            Leader().Run(AwaitAnswer());
            break;
        case Purpose::Number: inputNum = float(ReadWhole(inputEntry).value_or(0)); break;
        case Purpose::Text: break;
    }
    CloseInputWindow();
}

void InputController::CancelNativeTextInput() {
    // Buttons and clicking come back here too, but AwaitAnswer is not started, so a word left
    // unspoken brings no "Nothing answers".
    if (purpose == Purpose::Speak) FinishSpeaking();
    CloseInputWindow();
}

void InputController::CloseInputWindow() {
    SceneController::sceneController->disableUIClicking = false;
    inputOpen = false;
    object.SetActive(false);
    Leader().upClickDamper = 2;
    if (const Handle<Object> words = Shown().locationSelectMenu) {
        words->SetActive(false);
        // The first three children stay. The rest go from the last one backwards, so that a
        // removal cannot shift an index still to come: of 5 children, 4 goes and then 3.
        for (int i = words->ChildCount() - 1; i >= 3; --i) words->Child(i)->Destroy();
    }
    Shown().SetWorldSpeed();
}

// Places listen a few times in a second.
Routine InputController::AwaitAnswer() {
    // An empty word counts as heard and brings no warning. After any other, whatever answers has
    // one second to set isHeard.
    isHeard = inputEntry.empty();
    co_await Seconds(1);
    if (!isHeard) Variables().WarnParty("Nothing answers");
}

void InputController::FinishSpeaking() {
    UIState& shown = Shown();
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i)
        if (i != CornerRow::Lore || Progress().loreEnabled) shown.upperLeftButtons[i]->SetActive(true);
    shown.ToggleButtonLineup();
    hands_.reset();
}

void InputController::ApplyStringToInput() {
    Log::Line("APPLYING INPUT STRING");
    // The name of the selected object is the key to its magic word. With nothing selected the text
    // stays as it is, and the selection still moves on to the OK button.
    if (const Handle<Object> word = Interface::Selected()) inputField->SetText(LocalizationHelper::GetMagicWord(word->name));
    Navigation::GoOnAt(okButton->object);
}

void InputController::Enabled() {
    openedIn_ = Time::frameNumber;
    isAnswered_ = false;
}

void InputController::Update() {
    // The press that opened the question does not answer it.
    if (Input::WasPressed(KeyCode::Return) && Time::frameNumber > openedIn_ + 1) isAnswered_ = true;
    // The answer is given when the key is let go, and the exchange clears the mark so that one
    // press confirms once. Letting go after a press that came too early finds no mark. Returning
    // here also keeps the gold check from running after the window has closed.
    if (Input::WasReleased(KeyCode::Return) && std::exchange(isAnswered_, false)) return ApplyInputField();
    if (purpose == Purpose::Number) Allow(Party().CheckGoldAmount(ReadWhole(inputField->text).value_or(0)));
}

// Locking the button locks the Return key as well, because ApplyInputField asks the button first.
void InputController::Allow(bool isAllowed) const {
    typedText->color = isAllowed ? Color{0.1960784f, 0.1960784f, 0.1960784f, 1} : Color{1, 0, 0, 1};
    okButton->interactable = isAllowed;
}
