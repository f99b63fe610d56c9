/*
 * Carries out what the wheel and the quick keys do to the interface, and slides the sign of a shop
 * in and out. The wheel's direction is left in gameVariables for others to read and turns the
 * pages of an open bag. CheckQuickKeys weighs what is open or under way before it saves or loads;
 * a refusal goes through Refuse, which shows the player a short text instead.
 */
#include "exploration/PlayerController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/EnchantController.h"
#include "exploration/PartyController.h"
#include "input/HandsWatch.h"
#include "input/KeyMapperController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/PopupExampleTester.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// ---- The wheel

void PlayerController::SetScrollWheelNumbers() {
    const float wheel = Input::Axis("Mouse ScrollWheel");
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    const Handle<EnchantController> enchanting = Tracker::ST->enchantController;
    // Over the enchanting panel, right of about 853 on a screen 1920 wide, the wheel is not
    // handled here, and mouseWheelTicks stays as it was.
    if (Input::Pointer().x > float(Screen::width) / 2.25f && enchanting && IsOn(enchanting->displayGroup)) return;
    // Only the direction counts, not the strength. Zero is written too, so a tick does not linger
    // once the wheel rests.
    gameVariables->mouseWheelTicks = wheel > 0 ? 1 : wheel < 0 ? -1 : 0;
    if (wheel == 0) return;
    const bool areBagsSeen = !IsOn(shown.dialogueBook) && shown.inventoryToggle && shown.displayInventory;
    if (!areBagsSeen) return;
    const int pages = wheel > 0 ? -1 : 1;
    if (bags.rightSideScroll) bags.ChangeInventoryRange(pages);
    else if (bags.leftSideScroll) bags.ChangeDupInventoryRange(pages);
}

void PlayerController::RemoveExtraBlockers() {
    const Handle<Object> canvas = Shown().object.Child(0);
    const int count = canvas->ChildCount();
    for (int i = std::max(0, count - 4); i < count; ++i)
        if (canvas->Child(i)->name == "Blocker") { canvas->Child(count - 1)->Destroy(); return; }
}

// ---- The sign of a shop comes down from the upper edge, and goes up again.

void PlayerController::MoveShopTab() {
    UIState& shown = Shown();
    if (!shown.shopTabMover) return;
    Vec2& place = Element::Of(*shown.shopTabMover)->anchoredPosition;
    const Vec2 down{place.x, -shopTabDistanceToDrop}, up{place.x, shown.shopTabStart.y};
    // Coming down it slows towards its goal; going up it moves evenly, 525 units a second, and
    // lands exactly on the start, which the comparison below depends on. Both use real time, so
    // the sign moves in a paused game too.
    place = shown.shopTabActive ? Blend(place, down, Time::realFrame * 8.5f) : MoveTowards(place, up, Time::realFrame * 525);
    const bool isOut = place.y != up.y;
    if (shown.shopTabSubImage) shown.shopTabSubImage->SetEnabled(isOut);
    // Switched off only once it is fully back up, so that its way out can be seen.
    if (!isOut && shown.shopTab) shown.shopTab->SetActive(false);
}

// ---- Quick keys

void PlayerController::CheckQuickKeys() {
    const bool saves = Input::WasPressed(KeyCode::F5), loads = Input::WasPressed(KeyCode::F9) && !PopupExampleTester::isOpen;
    if ((!saves && !loads) || Keys().assigningKeyboardKey) return;
    const UIState& shown = Shown();
    const SceneController& scene = **SceneController::sceneController;
    // An open dialogue forbids saving and loading unless its scroll allows the settings.
    const bool maySet = shown.scrollController && shown.scrollController->allowSettings;
    const bool isTyping = IsOn(shown.inputScroll);
    const bool isTold = (scene.dialogueOpen && !maySet) || isTyping || scene.cutsceneWithCombat || IsOn(shown.dialogueScroll);
    // Loading goes first: with both keys pressed at once, nothing is saved. It also has fewer
    // conditions than saving, since the present state is given up anyway.
    if (loads) {
        if (isTold && !HandsWatch::LetsOut()) Refuse("CannotLoadNow", "The game cannot be loaded now");
        else QuickLoad();
        return;
    }
    const bool hasMenu = !shown.upperLeftButtons.IsEmpty() && IsOn(shown.upperLeftButtons[CornerRow::Menu]) && !shown.AreSettingsOpen();
    // Whoever has taken a way stands in the next place already, and the game still in the last one.
    if (isTold || !hasMenu || IsOn(shown.disarmController) || !scene.AreHandsFree() || partyController->spreading || scene.playerIsReady)
        return Refuse("CannotSaveNow", "The game cannot be saved now");
    // Stands after the checks, so a save refused by them leaves the choice of a target alone.
    Tracker::ST->spellDetails->CancelSpellsCasting();
    if (Shown().Bags().CloseStash()) return Refuse("CannotSaveNow", "The game cannot be saved now");
    QuickSave();
}

// The English words are the fallback for a key without a translation.
void PlayerController::Refuse(const char* key, const char* english) const {
    gameVariables->ShowSaveText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english), {1, 0.4f, 0.3f, 1}, 1);
}

// Both quick keys share one slot, so each quick save replaces the one before.
void PlayerController::QuickSave() { database->SaveSlot(Database::quickSave); }

// Whatever is open ends with the game that is left.
void PlayerController::QuickLoad() { database->LoadSlot(Database::quickSave); }
