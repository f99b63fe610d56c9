/*
 * Shows the name of a place letter by letter and takes care of what has to wait until the scene
 * has run for a moment. AnimateSceneName() splits the translated title, measures its letters and
 * sets them out around the middle, using AddLetter() and RemoveTitle(). WithinFirstSecond() lowers
 * the flags for the first moments one after another and in between checks achievements, whose
 * tallies are counted afresh from the visited scenes and the creatures present. Both are routines
 * that pause, so other code runs between their steps.
 */
#include "world/SceneController.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Unicode.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// ---- The scene's name

Handle<TextGraphic> SceneController::AddLetter(const std::string& letter) const {
    // The template and its holder must exist; AnimateSceneName() makes sure of that. The copy is
    // shown once its text is set.
    const Handle<Object> made = Shown().titleLetterFade->Copy(Shown().titlePopUpHolder);
    const Handle<TextGraphic> text = made->GetInChildren<TextGraphic>();
    text->text = letter;
    made->SetActive(true);
    return text;
}

void SceneController::RemoveTitle() const {
    if (Shown().titlePopUpHolder) Shown().titlePopUpHolder->DestroyChildren();
}

// The name is taken by value because the routine goes on after its caller has returned.
Routine SceneController::AnimateSceneName(std::string strComplete) {
    if (!Shown().titleLetterFade || !Shown().titlePopUpHolder) co_return;
    const std::string title = LocalizationHelper::GetPopUp(strComplete, "PopUps_Main");
    co_await Seconds(1.25f);
    std::vector<std::string> letters;
    // Cuts by character, not by byte, since Next() moves "at" past a whole one. In UTF-8, "Né"
    // gives bytes 0 to 1 and then 1 to 3.
    for (std::size_t at = 0, start = 0; at < title.size(); start = at) {
        Unicode::Next(title, at);
        letters.push_back(title.substr(start, at - start));
    }
    std::vector<float> widths;
    // One spare letter serves as a ruler for all the others. It is destroyed at once, with no
    // pause in between, so it does not appear on the screen.
    const Handle<TextGraphic> measure = AddLetter("");
    float whole = 0;
    for (const std::string& letter : letters) {
        measure->text = letter;
        widths.push_back(measure->PreferredWidth());
        whole += widths.back();
    }
    measure->object.DestroyNow();

    // Half the total width lies to each side of the middle. Widths of 10, 6 and 8 make 24, so the
    // title starts at -12 and the letters are centred at -7, 1 and 8.
    float left = -whole / 2;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        Object& letter = AddLetter(letters[i])->object;
        letter.SetLocalPosition({left + widths[i] / 2, 48});
        letter.SetLocalScale({1, 1, 1});
        left += widths[i];
        co_await Seconds(0.025f);
    }
    co_await Seconds(5);
    RemoveTitle();
}

void SceneController::AnimateSceneFromHere(const std::string& inputName) { Run(AnimateSceneName(inputName)); }

int SceneController::CalculateLengthOfMessage(const TextGraphic& thisTextBox, const Ref<Font>& thisFont, int thisFontSize, char32_t letter) const {
    TextSettings settings = thisTextBox.SettingsFor({});
    settings.font = thisFont;
    settings.size = float(thisFontSize);
    // Wrapping, fitting and tags are off so that the letter is measured at the given size and a
    // "<" counts as itself. The width loses its fraction: 7.9 becomes 7.
    settings.wraps = settings.bestFit = settings.hasTags = false;
    std::string text;
    Unicode::Append(text, letter);
    TextLayout line;
    line.LayOut(text, settings);
    return int(line.LetterBox(0).Size().x);
}

// ---- The first second

static Ref<AchievementBase> Achievement(const char* name) { return Parser::GetAchievementBase(Progress().allAchievements, name); }

static void Count(const char* name, int tally) {
    const Ref<AchievementBase> achievement = Achievement(name);
    if (!achievement) return;
    // The tally is replaced, not added to, so counting again on the next visit does no harm.
    achievement->tallyRecieved = float(tally);
    achievement->CheckTally();
}

void SceneController::CountDoors() const {
    int doors = 0;
    // The comparison counts as 0 or 1. FindRecord() lists a scene once, so repeated visits do not
    // raise the sum.
    for (const Ref<SceneBase>& visited : database->_lookupScene) doors += visited->sceneName.ends_with("_door1");
    Count("ACH_VISIT_ALL_MOONS", doors);
}

void SceneController::CountThePetrified() const {
    if (sceneTitle != "Bleak Halls") return;
    int petrified = 0;
    // Entries whose creature is gone add nothing. With 5 still petrified the tally is 7 - 5 = 2.
    for (const Handle<EntityController>& creature : allEntities) petrified += creature && creature->entityState->petrified;
    Count("ACH_DECALCIFY_ALL_BLEAK_HALLS", 7 - petrified);
}

// The flags fall after two frames, then after another half second, then after a further half. The
// checks in between take frames of their own, so the last one falls somewhat later than a second.
Routine SceneController::WithinFirstSecond() {
    co_await EndOfFrame;
    co_await EndOfFrame;
    withinFirstFrames = false;
    co_await Seconds(0.5f);
    withinFirstHalfSecond = false;
    if (!inMenu) {
        // Spread over the frames: some count through everything there is.
        for (const char* name : {"ACH_FLEE_50_TIMES", "ACH_TAKE_50000_DAMAGE", "ACH_DEAL_200000_DAMAGE", "ACH_LEARN_ALL_TRAITS", "ACH_LEARN_ALL_CHARACTERISTICS",
                                 "ACH_MEMORIZE_ALL_SPELLBOOK_SPELLS"}) {
            if (const Ref<AchievementBase> achievement = Achievement(name)) achievement->CheckTally();
            co_await EndOfFrame;
        }
        CountDoors();
        co_await EndOfFrame;
        CountThePetrified();
        co_await EndOfFrame;
    }
    // A battle starts without the messages still showing from before; inactive lines are left in
    // the holder.
    if (inCombat && Tracker::ST->messageQueuer && Tracker::ST->messageQueuer->messageHolder)
        for (const Handle<Object>& line : Tracker::ST->messageQueuer->messageHolder->Children()) if (line->IsActive()) line->Destroy();
    co_await Seconds(0.5f);
    withinFirstSecond = false;
    if (playerController && thePlayer) playerController->Run(playerController->DetectFog(5, 0.25f, 0, {9999, 9999, 9999}));
}
