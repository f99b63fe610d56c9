/*
 * Builds the travel window anew each time it opens. ShowFound lists stones and ShowAll lists
 * scenes; both ask MayTravel, call Open, and then call Add for each place. Open has to come before
 * Add, because it removes the old buttons and resets count_, from which Add works out the
 * position. The journey itself is left to the LoadNewArea on each button, which Add fills with
 * scene and tile.
 */
#include "magic/Waystones.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "ui/Asked.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(Waystones, ShowFound, ShowAll);

// CloseStash stands last on purpose of order: it is called when nothing else forbids travel, and
// if it returns true the window stays shut for this time.
static bool MayTravel() { return !Scene().inCombat && !Camps() && MayOpen(false, {Asked::Chest, Asked::Target}) && !Shown().Bags().CloseStash(); }

void Waystones::ShowFound() {
    if (!MayTravel()) return;
    if (Progress().teleportDisabled || !Progress().bookTeleportOption)
        return PopUp{.text = LocalizationHelper::GetPopUp("Not Working", "PopUps_Main"), .over = Tracker::ST->player, .size = 2, .scale = 0.75f, .color = {1, 0, 0, 1}, .kind = PopUp::Word}.Show();
    Open();
    for (const Ref<StoneBase>& stone : Scene().GetAllStones(true))
        if (!stone->keyStone) Add(LocalizationHelper::GetPopUp(stone->stoneName, "PopUps_Main"), stone->sceneName, {stone->stoneX, stone->stoneY});
    Sounds().Play(Cues::listCloses, 0.5f);
}

// "underground_Zezivarod_Caverns_lvl1" reads "ZezivarodCavernslvl1".
void Waystones::ShowAll() {
    if (!MayTravel()) return;
    Open();
    Variables().cheatTeleporting = true;
    for (const std::string& scene : GF::GetAllSceneNames()) {
        std::string caption;
        const std::vector<std::string_view> words = Parts(scene, '_');
        for (std::size_t i = 1; i < words.size(); ++i) caption += words[i];
        // A scene name brings no spot with it, so the button carries 0, 0.
        Add(caption, scene, {});
    }
}

void Waystones::Open() {
    UIState& shown = Shown();
    Tracker::ST->spellDetails->CancelSpellsCasting();               // nobody travels while one waits
    // Each flag is reached through a member pointer; a new panel that should close here has to be
    // added to this list.
    for (bool UIState::*panel : {&UIState::inventoryToggle, &UIState::displayInventory, &UIState::campingToggle, &UIState::formationToggle, &UIState::creditsToggle,
                                      &UIState::settingsToggle, &UIState::combatResolutionToggle, &UIState::monsterStatisticsToggle, &UIState::questsToggle,
                                      &UIState::recipesToggle}) shown.*panel = false;
    shown.ToggleAllTabs();
    // Children 0 to 2 stay. DestroyNow takes effect at once, so counting down keeps the remaining
    // indexes right: of five children, 4 and then 3 go.
    for (int i = object.ChildCount() - 1; i >= 3; --i) object.Child(i)->DestroyNow();
    count_ = 0;
    Scene().disableAllClicking = Scene().clickingDeactivated = true;
    object.Child(2)->SetActive(true);
    object.SetActive(true);
    shown.SetWorldSpeed();
}

// Three in a row
void Waystones::Add(const std::string& caption, const std::string& scene, Vec2 place) {
    const Handle<Object> button = object.Child(0)->Copy(object);
    Element& area = *button->Get<Element>();
    // The copy starts where the model is, hence the addition. With a size of 100 by 40, the fifth
    // button (count_ 4) is in column 1 of row 1 and moves by 116 and -56.
    area.anchoredPosition += Vec2{float(count_ % 3) * (area.sizeDelta.x + 16), float(count_ / 3) * -(area.sizeDelta.y + 16)};
    ++count_;
    button->Child(0)->Get<TextGraphic>()->text = caption;
    button->SetActive(true);
    LoadNewArea& way = *button->Get<LoadNewArea>();
    way.levelName = scene;
    // The cast drops the fraction: 12.7 becomes 12.
    way.playerNewLocX = int(place.x);
    way.playerNewLocY = int(place.y);
}

// ---- As others open it

void UIController::ShowTeleportOptions() { if (locationSelectMenu) locationSelectMenu->Get<Waystones>()->ShowFound(); }
// Without a menu nothing happens; with one, it must carry a Waystones component, since the result
// of Get is used unchecked.
void UIController::ShowAllTeleportOptions() { if (locationSelectMenu) locationSelectMenu->Get<Waystones>()->ShowAll(); }
