/*
 * Takes the party out of a battle and back into the area that waits behind it. UnloadCombat may
 * first ask about loot; once it goes ahead it marks the battle as left, tidies up, undoes a swap
 * of heroes and starts FinishUnloadComabt. That routine unloads the battle, lets the waiting scene
 * begin and then calls FinishUnload, with frames in between. The order matters: TakeBackSwapped
 * still reads the battle, while FinishUnload works on the party, the interface and the light.
 */
#include "ui/BattleControls.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLocationManager.h"
#include "input/FixedJoystick.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/FlyingButton.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"

// ---- The player has seen enough

bool BattleControls::IsLootLeft() const {
    // Without a battle there is no stash to look into, so the answer is no. Otherwise one item or
    // a single coin is enough for a yes.
    if (!SceneController::sceneController->combatCycler) return false;
    const StashBase& loot = *Battle().combatStash;
    return !loot.myItems.IsEmpty() || loot.goldCoins >= 1;
}

void BattleControls::AskForLoot() const {
    const std::string question = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Leave_Loot", "Are you sure you want to leave loot behind?");
    // This does not wait for the answer. UnloadCombat returns right after it with the battle still
    // untouched, and the party leaves only when UnloadCombat is called again.
    Tracker::ST->binaryChoiceController->Ask(question, "UnloadCombat");
}

void BattleControls::UnloadCombat(bool askFirst) {
    const Tracker& all = **Tracker::ST;
    BinaryChoiceController& choice = *all.binaryChoiceController;
    const bool isAsked = choice.object.IsActiveInScene();
    // Once partyLeaves is set, further calls end here, so the way out runs once for a battle.
    // While a choice is on the screen, a call with askFirst is dropped, so that a second press
    // does not ask twice. A call without askFirst closes the choice below and leaves without
    // another question.
    if (!SceneController::sceneController->combatCycler || Battle().partyLeaves || (isAsked && askFirst)) return;
    if (isAsked) {
        SceneController::sceneController->disableAllClicking = false;
        choice.object.SetActive(false);
        all.gameVariables->FinishBinaryChoice();
    } else if (askFirst && all.settingsController->askLoot && IsLootLeft()) return AskForLoot();
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    Battle().partyLeaves = true;
    FlyingButton::ArriveAll();
    // Has to come before the Run at the end: FinishUnloadComabt runs on this same controller and
    // would be stopped with the rest.
    shown.StopAll();
    all.cameraController->ResetCameraToOriginalSize();
    all.gameVariables->passThroughScene = true;
    all.cameraController->cameraMoveSpeed = 10;
    // Both get the same 4, and only after a flight; otherwise they keep what they had.
    if (all.gameVariables->justFled) all.playerController->combatSafety = all.playerController->closeRanks = 4;
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    all.buttonHighlighter->object.SetActive(false);
    // The word may stand anywhere in the name, but with a capital C. With another item selected,
    // or none, the highlighter stays.
    if (bags.currentlySelectedItem && bags.currentlySelectedItem->name.find("Combat") != std::string::npos && bags.itemHighlighter) bags.itemHighlighter->Destroy();
    // Counts down and stops before 0, because the first child is the frame and not a portrait.
    // With five children, those at 4, 3, 2 and 1 go.
    if (turnOrderHolder) for (int i = turnOrderHolder->ChildCount() - 1; i > 0; --i) turnOrderHolder->Child(i)->Destroy();
    TakeBackSwapped();
    all.database->autoSave = all.database->autoSaving = all.database->forceAutoSave;
    shown.Run(FinishUnloadComabt());
}

// Who was called in during the battle goes, and the one who made room comes back.
void BattleControls::TakeBackSwapped() {
    const CombatCycler& battle = Battle();
    if (!battle.swappedCharacter) return;
    PartyController& party = Party();
    UIController& shown = UI();
    shown.currentTalker = battle.swappedCharacter;
    EntityStats& helper = *battle.swappedCharacter->Get<EntityStats>();
    // A helper who fell is given life before the mark of death is taken off, so that the two
    // agree.
    if (helper.totalHitPoints <= 0) GF::GainLifeAndMana(helper, 1, 0, true, true);
    helper.entityController->SetDead(false);                // of stone, too: it can be freed where it stands
    party.PutBack(battle.swappedIndex, *battle.originalSwap->Get<EntityStats>());
    party.DismissCharacter();
    // The party has just changed, so the pictures are set anew by place, up to the end of the
    // shorter list: with four members and three slots, the fourth member is passed over. A member
    // without sprites leaves the slot's picture as it was.
    for (int i = 0; i < std::min(party.partyMembers.Count(), shown.ui_SlotImages.Count()); ++i)
        if (const List<Ref<Sprite>>& pictures = party.allCharacterControllers[i]->mySprites; !pictures.IsEmpty()) shown.ui_SlotImages[i]->sprite = pictures[0];
    shown.UpdateStatSlider();
}

// Each step has a frame of its own.
Routine BattleControls::FinishUnloadComabt() {
    SceneController::sceneController->loadNewArea->UnloadCombat(Variables().justFled);
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame;
    ActivateNewScene();
    // ActivateNewScene only gives leave. The scene has this frame to begin before FinishUnload
    // sets up the interface and the light.
    co_await NextFrame;
    FinishUnload();
}

void BattleControls::ActivateNewScene() {
    const std::shared_ptr<Scenes::Loading> area = SceneController::sceneController->loadNewArea->async;
    if (!area) return;
    // Set before mayActivate, so that it is in place however soon the scene is done.
    area->onDone = [] { Log::Line("New scene loaded and activated."); };
    area->mayActivate = true;
}

// ---- On the way again

template <class Held> static void LayInBag(const Handle<Object>& thing, const Handle<Held>& look) {
    // Gives a weapon or a shield the picture it has in the bag. It is a template because the two
    // controllers are different types, and all it needs of them is myDefaultIcon. Blank things,
    // and those without an icon or a renderer, are left as they are.
    if (!thing || !look || !look->myDefaultIcon || Things::IsBlank(thing)) return;
    if (const Handle<SpriteRenderer> picture = thing->Get<SpriteRenderer>()) picture->sprite = look->myDefaultIcon;
}

// The same number picks the hero from all three lists, so they must be in the same order and
// member must be a valid place in each.
void BattleControls::EndFight(int member) const {
    const PartyController& party = Party();
    EntityStats& hero = *party.allCharacterStats[member];
    EntityController& body = *party.allCharacterControllers[member];
    party.allCharacterCC[member]->SetEnabled(false);
    if (hero._ItemWeapon && !Things::IsBlank(hero._ItemWeapon)) {
        LayInBag(hero._ItemWeapon, hero.myWeaponController);
        if (hero.myWeaponController) hero.myWeaponController->DestroyTorch();
    }
    if (hero._ItemShield) LayInBag(hero._ItemShield, hero._ItemShield->Get<ShieldController>());
    Show(hero.myBuffer, false);
    // Only the opacity of waterAlpha becomes 0, its colour stays. The overlay changes when the
    // value is assigned to it on the next line.
    body.fadeDestination = body.waterAlpha.a = 0;
    if (body.waterOverlay) body.waterOverlay->color = body.waterAlpha;
    if (body.entityShadows && Tracker::ST->torchImage) body.entityShadows->playerLight = Tracker::ST->torchImage->object;
    if (body.outlinerSpriteRenderer) body.outlinerSpriteRenderer->object.SetLocalPosition({});
}

void BattleControls::ShowField() const {
    const Tracker& all = **Tracker::ST;
    const VariableBase& progress = *all.gameVariables->myVariables;
    UIController& shown = UI();
    if (shown.buttonLineUp.Count() > FieldRow::ActionOutside) shown.buttonLineUp[FieldRow::Action]->SetPosition(shown.buttonLineUp[FieldRow::ActionOutside]->Position());
    shown.UpdateStatSlider();
    if (shown.fixedJoystick) shown.fixedJoystick->ResetJoystick();
    shown.ToggleJoystick(progress.joystickUse);
    Show(shown.Bags().charStatsDisplay, true);
    shown.ShowHintButton();
    shown.toolTipActive = false;
    // All of these buttons come back except the one for lore, which waits until loreEnabled is
    // set.
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || progress.loreEnabled);
    if (const Handle<Object> camp = shown.campCenter ? shown.campCenter->Parent() : nullptr; camp && camp->ChildCount() > 1) camp->Child(1)->SetActive(all.settingsController->tiredValue > 0);
}

void BattleControls::RestoreLight() const {
    ToggleLight& light = *Tracker::ST->toggleLight;
    light.SetTorch(light.lightStatusBeforeCamp, false);
}

void BattleControls::FinishUnload() {
    const Tracker& all = **Tracker::ST;
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    PlayerController& leader = *all.playerController;
    PartyController& party = *all.partyController;
    // The call flips the state, so it is made only while the results are open; without the test it
    // could open them.
    if (shown.combatResolutionToggle) shown.ToggleCombatResolution();
    if (bags.stashGoldText) Show(bags.stashGoldText->object.Parent(), false);
    if (bags.combatItemsHolder) bags.combatItemsHolder->DestroyChildren();
    // Runs over the party as TakeBackSwapped left it, so a hero who has come back is treated like
    // the others.
    for (int i = 0; i < party.partyMembers.Count(); ++i) EndFight(i);
    if (leader.myRimLighting && all.torchImage) leader.myRimLighting->playerLight = all.torchImage->object;
    leader.actionWalkLock = false;
    if (all.torchImage) all.torchImage->SetEnabled(false);
    leader.anim->SetBool("TorchOn", all.toggleLight->torchStatus);
    ShowField();
    all.cameraController->RepopulateCameraSizes({});
    party.SwapPlayerSprites();
    Show(leader.tempLight, true);
    party.SetCharacterBuffPositions(true);
    if (const Handle<InteractionJoystick> disc = shown.interactionJoystick; disc && disc->interactionJoystickInUse) {
        disc->CleanseInteraction();
        disc->CloseDisc();
    }
    all.gameVariables->SetDropDownsInteractable(true);
    RestoreLight();
    // A leader who was hidden when the battle began goes on half transparent.
    if (leader.hiddenBeforeCombat) {
        leader.StealthBypass(false);
        leader.mySpriteRenderer->OwnMaterial().SetFloat(ParameterIds::fade_ShaderAlpha, 0.5f);
    }
    all.database->ResetHighlightButtons();
    shown.JoyStickButton(true);
    leader.startedOverUI = false;
    if (all.buttonLocManager && all.buttonLocManager->useDynamicThumbstick) shown.JoystickToggleAlpha(0);
    // Comes after RepopulateCameraSizes, so that the player's own zoom is applied to the sizes
    // filled in there. At 1 there is nothing to change.
    if (const float zoom = all.settingsController->trueZoomValue; zoom != 1) all.cameraController->ZoomToNewPositionInstant(zoom);
}
