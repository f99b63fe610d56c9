/*
 * Types a party member's remark into the tutorial panel beside that member's portrait, lets it
 * stand for a while and then closes the panel. StartChatter stops a remark still under way, blanks
 * the panel and leaves the rest to the AnimateText routine, whose handle is kept in chatIE so that
 * StopChatter and EndChatter can break it off. The routine asks ShowPanel before it types a letter
 * and while it counts down, which is how an open menu holds up both.
 */
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "platform/Time.h"
#include "platform/Unicode.h"
#include "presentation/SoundController.h"
#include "tutorial/TutorialManager.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

static TutorialManager& Panel() { return *Tracker::ST->tutorialManager; }

// False while a menu covers the panel, and while it would lie over what is offered to those who rest.
static bool ShowPanel() {
    const UIState& shown = Shown();
    const bool isShown = !shown.aMenuIsOpen() && !shown.aFloatingMenuIsOpen && !Camps();
    Panel().speakerImage->SetEnabled(isShown);
    Panel().displayText->SetEnabled(isShown);
    Panel().remarkBackdrop->SetEnabled(isShown);
    if (isShown) TooltipController::MakeRoomForRemark();
    return isShown;
}

void GameVariables::StartChatter(int charIndex, const std::string& chatText, float delay) {
    const EntityController& speaker = *Party().allCharacterControllers[charIndex];
    StopChatter();                                  // one remark at a time
    static_cast<GameVariables&>(*this).chatIE = Run(AnimateText(chatText, speaker.mySprites[0], speaker.dialogueSoundIndex, delay));
    for (const Handle<Image>& image : {Panel().uiCircle, Panel().uiPointer, Panel().speakerImage, Panel().remarkBackdrop}) image->SetEnabled(false);
    Panel().displayText->text.clear();
    Panel().object.SetActive(true);
}

// Whoever writes there next must not be cut off where the typing stopped.
void GameVariables::StopChatter() {
    // The handle is emptied after the stop, so that EndChatter finds nothing running and a second
    // stop has nothing left to do.
    Routine& remark = static_cast<GameVariables&>(*this).chatIE;
    remark.Stop();
    remark = {};
    static_cast<GameVariables&>(*this).chatSpot = {};
    const Handle<TutorialManager> panel = Tracker::ST->tutorialManager;
    if (panel && panel->displayText) panel->displayText->shownLetters = -1;
}

void GameVariables::EndChatter() {
    // With no remark running the panel may be showing something else, so it is left open.
    if (!static_cast<GameVariables&>(*this).chatIE.IsRunning()) return;
    StopChatter();
    Shown().SetTutorialState(false);
    Panel().object.SetActive(false);
}

// The text comes by value because the routine outlives the call that started it.
Routine GameVariables::AnimateText(std::string strComplete, Ref<Sprite> characterSprite, int soundIndex, float delay) {
    co_await Seconds(delay);
    Log::Line("Animating Text:", strComplete);
    Panel().speakerImage->SetEnabled(true);
    Panel().speakerImage->sprite = characterSprite;
    TextGraphic& text = *Panel().displayText;
    text.SetEnabled(true);
    text.text = strComplete;                        // laid out whole from the start, so that no word jumps to the next line
    text.shownLetters = 0;
    Log::Line("Initiating type progression loop GV");

    const std::u32string letters = Unicode::Characters(strComplete);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        while (!ShowPanel()) co_await EndOfFrame;
        co_await RealSeconds(0.0125f);
        text.shownLetters = int(i) + 1;
        SoundController& sounds = Sounds();
        // Full stops and exclamation marks bring a pause instead of a sound, and other characters
        // sound at even places: in "Hi. Go!" the H and the G are heard, and the pauses follow the
        // stop and the mark.
        if (letters[i] == U'.' || letters[i] == U'!') co_await RealSeconds(0.25f);
        else if (i % 2 == 0) sounds.Play(sounds.dialogueSounds, soundIndex, 0.1f);
    }

    // Frames spent behind a menu are waited out without being taken off the five seconds.
    for (float timer = 5;; co_await EndOfFrame) {
        if (!ShowPanel()) continue;
        timer -= Time::frame;
        if (timer <= 0) break;
    }
    Log::Line("BOOOOM!");
    text.shownLetters = -1;
    Shown().SetTutorialState(false);
    Panel().object.SetActive(false);
}
