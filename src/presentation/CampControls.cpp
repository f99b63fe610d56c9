/*
 * Runs the camp's visible side: the fire's look and sounds, the days to stay at an inn, who holds
 * which duty, and which buttons are shown or offered first. The methods don't call one another but
 * meet in shared state. ChangeCampfireState writes the fire's state to Progress(), while
 * SetCampValues and SetCampingButtons read duties and unlocked features from there and carry them
 * over to UI(). ChooseDays keeps daysToCamp, which SetCampingHighlightButtons reads to pick a
 * button.
 */
#include "presentation/ToggleLight.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/Navigation.h"
#include "lifecycle/SettingsController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Material.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "ui/CampRoles.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- The fire

void ToggleLight::ChangeCampfireState(int campfireState) {
    SoundController& sounds = Sounds();
    struct Kind { float hue; const Ref<Clip> sound; };
    const Kind kinds[] = {{0, sounds.ClipOf(Cues::heals)}, {9, sounds.ClipOf(Cues::burns)}};
    // The state is stored before the range check, so a value other than 0 or 1 is still remembered
    // but changes neither flames nor sound.
    Progress().campfireState = campfireState;
    if (campfireState < 0 || campfireState > 1) return;
    const Kind& kind = kinds[campfireState];
    // The flames are the fourth child; a fire with fewer children keeps its look and the method
    // goes on.
    if (const Handle<SpriteRenderer> flames = campFire && campFire->ChildCount() > 3 ? campFire->Child(3)->Get<SpriteRenderer>() : nullptr) {
        Material& look = flames->OwnMaterial();
        look.SetFloat("_HueShift", kind.hue);
        look.SetFloat("_Saturation", 1);
        look.SetFloat("_Brightness", 0);
    }
    if (!campPopUp) return;
    const List<Ref<Sprite>> bottles = SpritesOf("Items/item_potions_sheet_atlas1");
    const Handle<CombatTextRiser> sign = Variables().popUpGameObject;
    // Child 3 is the picture style of CombatTextRiser. The state doubles as index into the sheet,
    // so state 1 takes the second sprite, and a sheet that is too short leaves the old picture.
    if (const Handle<Image> picture = sign ? sign->object.Child(3)->GetInChildren<Image>() : nullptr; picture && campfireState < bottles.Count()) picture->sprite = bottles[campfireState];
    sounds.Play(kind.sound);
    if (const Ref<Clip> chime = sounds.ClipOf(Cues::skillIsLearned)) Run(sounds.PlayDelayedOneShot(chime, 0.5f * Tracker::ST->settingsController->masterSoundVolume, 0.1f));
    PopUp{.over = Tracker::ST->player, .offset = {0, 0.75f, -1}, .scale = 1.5f, .kind = PopUp::Picture}.Show();
}

// ---- Days at an inn

void ToggleLight::ChooseDays(int more) {
    // A negative number takes days away: 2 with -5 ends at 0, not at -3.
    daysToCamp = Clamp(daysToCamp + more, 0, 9999);
    if (campDaysNumberDisplay) campDaysNumberDisplay->text = std::to_string(daysToCamp);
}

// ---- Duties

void ToggleLight::SetCampValues() {
    UIController& shown = UI();
    const VariableBase& progress = Progress();
    const List<Handle<Object>>& members = Party().partyMembers;
    struct Duty { const char* bearer; int place; Handle<Object>& hero; bool EntityState::*flag; };
    for (const Duty& duty : {Duty{"Tender", progress.firstAidIndex, shown.firstAider, &EntityState::tending}, Duty{"Watcher", progress.watchIndex, shown.keepWatcher, &EntityState::watching},
                             Duty{"MusicPlayer", progress.musicIndex, shown.musicPlayer, &EntityState::playingMusic}}) {
        // hero is a reference into the UIController, so this assignment changes the UI itself. A
        // place past the end of the party means that nobody has the duty.
        if (duty.place < members.Count()) duty.hero = members[duty.place];
        else CampRoles::RemoveCampActor(duty.bearer);
        // Every member's flag is written, so the previous holder loses the duty. With four members
        // and place 4, no index matches and all four flags become false. Both lists must keep the
        // same order.
        for (int i = 0; i < members.Count(); ++i) (*Party().allCharacterControllers[i]->entityState).*duty.flag = i == duty.place;
    }
}

// ---- Buttons

void ToggleLight::SetCampingButtons() {
    UIController& shown = UI();
    shown.DisableButtons();
    shown.DisableLineupButtons();
    const VariableBase& has = Progress();
    // Everything was disabled above, so these three come back only as far as progress has unlocked
    // them.
    for (const auto& [place, isGiven] : {std::pair{FieldRow::Camp, has.campEnabled}, std::pair{FieldRow::Action, has.handEnabled}, std::pair{FieldRow::Map, has.mapEnabled}})
        if (place < shown.buttonLineUp.Count()) Show(shown.buttonLineUp[place], isGiven);
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || has.loreEnabled);
}

void ToggleLight::SetCampingHighlightButtons() {
    const UIController& shown = UI();
    if (shown.campingUIElements.IsEmpty() || !shown.campingUIElements[0]->IsActive()) return;
    const List<Handle<Object>>& buttons = shown.campingButtonLineUp;
    const bool isInn = Scene().thisScene->m_CampStatus == SceneBase::CampStatus::Inn;
    const int first = isInn ? CampRow::Stay : CampRow::UntilHealed;
    // The handle stays empty if the line-up is too short, which also rules out the inn's special
    // case below.
    const Handle<Object> button = first < buttons.Count() ? buttons[first] : Handle<Object>();
    // Nobody has said yet for how many days.
    const bool isUndecided = isInn && button && daysToCamp == 0;
    Navigation::Offer(buttons.Copy(), isUndecided ? button->Parent()->Child("More Days") : button);
}
