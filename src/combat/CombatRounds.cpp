/*
 * Takes the battle through its beginning and out of it: it opens the first round, pictures the
 * fallen and clears everything away for a quick load. BeginFirstRound does nothing until each
 * fighter has checked in; then it makes the first hero current and starts the turn cycle.
 * QuickLoad first makes sure that loading is allowed and that the slot can be read, and only then
 * takes down wards, spells, routines, screen and party. The current fighter, its stats and its
 * body are shared state that must be set together.
 */
#include "combat/CombatCycler.h"
#include "combat/AutomaticTurns.h"
#include "combat/BattleEnd.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/WardMasterController.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/HandsWatch.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/EffectController.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialManager.h"
#include "ui/BattleControls.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- The first round

void CombatCycler::BeginFirstRound() {
    // Can be called while fighters are still arriving: one who has not checked in ends the call
    // before anything is changed. roundBegun is not tested, so it must not be called again once
    // the round runs.
    for (const Handle<CombatController>& fighter : allCombatController) if (!fighter->checkedIn) return;
    if (heroesList.IsEmpty()) return;
    toggleLight->GoOnTo(ToggleLight::Rest::None);
    roundBegun = true;
    ShowKnownSliders();
    if (!database->usingController) Input::isCursorVisible = true;
    for (const Handle<CombatController>& fighter : allCombatController) {
        fighter->SetEnabled(false);
        fighter->anim->SetBool(ParameterIds::taunt, false);
        fighter->isMoving = false;
        fighter->numberOfActionsLeft = fighter->entityStats->numberOfActions;
    }
    turnInProgress = false;
    UsePlayersSpeed();
    // All three must belong to the same fighter and be set before StartTurnCycle, which begins
    // with the first hero in the list.
    currentEntityController = heroesList[0]->Get<CombatController>();
    currentEntityStats = currentEntityController->entityStats;
    currentEC = currentEntityController->entityController;
    Log::Line("cyclTurn at 0");
    StartTurnCycle();
    // The frame starts where the world's origin lies on the screen.
    if (database->usingController) Tracker::ST->buttonHighlighter->object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen({}));
    Show(arenaBarrier, true);
    if (SceneController::sceneController->sceneName.find("intro") != std::string::npos) OfferTutorial();
}

// The party sees how well those are whom it knows.
void CombatCycler::ShowKnownSliders() {
    for (int i = 0; i < statSliderCC.Count(); ++i) {
        CombatController& enemy = *statSliderCC[i];
        // Bars stay hidden for monsters whose hit points are not known yet. Each enemy that has a
        // slider needs a monster record under its myPrefabName.
        if (!enemy.mySlider || !Parser::GetMonsterBase(enemy.featController->myPrefabName)->knowHP) continue;
        // The values are brought up to date before the bar is shown.
        UpdateMonsterSlider(*enemy.entityStats);
        Object& bar = enemy.mySlider->object;
        bar.SetLocalScale({0.9f, 0.3f, 1});
        bar.Child(3)->SetActive(Tracker::ST->settingsController->displayHPAlways);
        bar.SetActive(true);
    }
}

void CombatCycler::OfferTutorial() const {
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    // A new game plus is not asked at all; the answer no is given for the player.
    if (Progress().newGamePlus) return choice.NoButton();
    TriggerController& trigger = *Tracker::ST->floatingTrigger;
    // The trigger is shared, so it is filled in for this one question and its name is emptied once
    // the question is open.
    trigger.inputInt = 2;
    trigger.inputName = "OpenATutorialTutorial";
    choice.questionText->text = LocalizationHelper::GetLocalizedStringOrFallback("Tutorial_Main", "Tutorial_Query", "Tutorial?");
    trigger.ActivateBinaryChoice();
    trigger.inputName.clear();
    GameVariables& game = Variables();
    game.arrivedAtDestination = game.attacked = game.delayed = game.skipped = false;
    Log::Line("Setting Binary Choice Buttons 3 ++++++++++++++++++++++++");

    // Whoever has asked for lessons before, and reads on by pressing, is not to refuse these.
    Navigation::Offer(Tracker::ST->buttonLists->binaryChoiceButtons, TutorialManager::IsWanted() ? choice.yesButton : choice.noButton);
}

// ---- The results

void CombatCycler::ShowFallen() const {
    const auto isFrozen = [](const EntityStats& stats) { return stats.frozen || stats.permanentFreeze; };
    // The shadow takes the picture the body shows now, so the two match. The frozen are passed
    // over here and handled below.
    for (const Handle<CombatController>& enemy : allEnemiesCC) {
        if (!enemy || isFrozen(*enemy->entityStats)) continue;
        const EntityController& body = *enemy->entityController;
        if (body.myShadowSpriteRenderer && body.currentAnimationNum < body.mySprites.Count()) body.myShadowSpriteRenderer->sprite = body.mySprites[body.currentAnimationNum];
    }
    const Handle<Object> cascade = Shown().InBattle().cascadingEnemiesHolder;
    // The picture at a place belongs to the dead enemy at the same place in deadEnemiesList. The
    // smaller count is the limit, so neither list is read past its end.
    for (int i = 0; cascade && i < std::min(deadEnemiesList.Count(), cascade->ChildCount()); ++i)
        if (const Handle<Object> enemy = deadEnemiesList[i]; enemy && isFrozen(*enemy->Get<EntityStats>())) ShowFrozen(*enemy->Get<CombatController>(), *cascade->Child(i));
}

// Its picture as a block of ice, and that once more, blue and thin, with frost over it.
void CombatCycler::ShowFrozen(const CombatController& fallen, Object& picture) const {
    // Draws the layers from the bottom up: the ice picture, a pale copy of it as its child, then
    // the frost effect. The number is an index into mySprites, so a fighter with fewer than 240
    // sprites gets an empty picture.
    constexpr int turnedToIce = 239;
    const EntityController& body = *fallen.entityController;
    const Ref<Sprite> ice = turnedToIce < body.mySprites.Count() ? body.mySprites[turnedToIce] : nullptr;
    picture.Get<Image>()->sprite = ice;
    // Children mean that shine and frost were added before, so a further call renews only the
    // picture and does not stack them.
    if (picture.ChildCount() > 0) return;
    const Handle<Object> shine = picture.Copy(picture);
    shine->SetLocalScale({1, 1, 1});
    shine->SetPosition(picture.Position());
    shine->Get<Image>()->sprite = ice;
    shine->Get<Image>()->color = Color{0, 1, 1, 0.25f};
    const Handle<Object> origin = Content::Template("Prefabs/Effects/chilled_1-1");
    if (!origin) return;
    const Handle<Object> frost = origin->Copy(picture.Position());
    EffectController& effect = *frost->Get<EffectController>();
    if (const Handle<LayerPositionMatcher> matcher = effect.layerPositionMatcher) {
        matcher->SetEnabled(false);
        matcher->myHost = picture;
        matcher->myHostSpriteRenderer = fallen.mySpriteRenderer;
    }
    // The parent comes first, so that the zero position below is the picture's own origin and not
    // that of the world.
    frost->SetParent(picture);
    frost->SetLocalPosition({});
    effect.SetEffectType("Ice");
    if (!effect.entityOutlineRenderer) return;
    SpriteRenderer& outline = *effect.entityOutlineRenderer;
    outline.sprite = ice;
    // Turned the same way as the fallen fighter's sprite, or the outline would be mirrored against
    // it.
    outline.flipX = fallen.mySpriteRenderer->flipX;
    outline.OwnMaterial().SetColor(ParameterIds::outlineFade_OutlineColor, effect.effectColor);
    outline.OwnMaterial().SetFloat(ParameterIds::outlineFade_OutlineSize, fallen.entityStats->outlineFillAmount);
}

// ---- Out of the battle, into another game

// The field's own buttons come back.
void CombatCycler::ClearScreen() const {
    UIController& shown = UI();
    BattleControls& controls = shown.InBattle();
    // Asked first, because toggling a closed window would open it.
    if (shown.combatResolutionToggle) shown.ToggleCombatResolution();
    const bool knowsLore = Progress().loreEnabled;
    // The buttons in the corner return, the lore button only if lore is enabled in this game.
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || knowsLore);
    HideTurnMarks();
    for (const Handle<Object>& part : {quickSlots, Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2, controls.movementDisplay, controls.skipTurnButton,
                                       controls.delayTurnButton, controls.autoTurnButton, controls.fleeButton, shown.loadingScreen, controls.gridButton}) Show(part, false);
    if (const Handle<Object> mark = Tracker::ST->toolTipItemHighlighter) mark->Destroy();
    if (controls.combatStatSlidersGroup) controls.combatStatSlidersGroup->DestroyChildren();
    // These lists refer to the sliders just removed, so they are emptied along with them.
    controls.allEntitiesID.Clear();
    controls.combatStatSliders.Clear();
    shown.sliderHPIndicators.Clear();
    if (!controls.turnOrderHolder) return;
    const List<Handle<Object>> portraits = controls.turnOrderHolder->Children();
    for (int i = 0; i < portraits.Count(); ++i) {
        Log::Line("Emptying turn order holder");
        // The first child of the holder stays, as it does in BattleEnd::StopFight.
        if (i > 0) portraits[i]->Destroy();
    }
}

// The saved game brings its own.
void CombatCycler::DisbandParty() const {
    // Walks a copy, so the list may change while fighters are destroyed.
    for (const Handle<CombatController>& fighter : allCombatController.Copy()) {
        if (!fighter) continue;
        // The torch has to be noticed before its bearer is gone: toggleLight and the shadows are
        // told of it here.
        if (fighter->myWeapon && fighter->myWeapon->name.find("torch") != std::string::npos) {
            toggleLight->torchStatus = true;
            if (const Handle<ShadowController> shadows = Tracker::ST->shadowController) shadows->playerLight = Tracker::ST->combatTorch;
        }
        fighter->object.Destroy();
    }
}

void CombatCycler::QuickLoad() {
    SceneController& scene = **SceneController::sceneController;
    const UIController& shown = UI();
    const bool isAsked = Tracker::ST->binaryChoiceController->choiceActive || IsOn(shown.inputScroll) || IsOn(shown.dialogueScroll);
    // Refused before the first round, during a question or dialogue, while clicks are disabled,
    // and while the party spreads out or leaves. HandsWatch::LetsOut overrides all of these.
    if ((!roundBegun || isAsked || scene.disableAllClicking || partyController->spreading || partyLeaves) && !HandsWatch::LetsOut()) {
        const std::string notNow = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "CannotLoadNow", "The game cannot be loaded now");
        return Variables().ShowAlertText(notNow, {1, 0.4f, 0.3f, 1}, 1);
    }
    std::string whyNot;                                 // then the battle goes on
    // The slot is read before anything is taken down, so a game that cannot be read leaves the
    // battle untouched.
    if (!database->ReadSlot(Database::quickSave, whyNot)) return database->TellOfGame("LoadFailed", "This game could not be loaded", whyNot);
    Log::Line("Quick loading");
    PutItemsBackIntoPlace(false);                       // that offers the next action once more
    Wards().RemoveCombatWards();
    Tracker::ST->spellDetails->CancelSpellsCasting();
    // Comes after PutItemsBackIntoPlace, so that what it has set going is stopped as well.
    for (Component* part : std::initializer_list<Component*>{this, &*Get<AutomaticTurns>(), &*Get<BattleEnd>()}) part->StopAll();
    ClearScreen();
    // An area that is already loading is held back, so it cannot take over while the saved game
    // comes in.
    if (const Handle<LoadNewArea> ways = scene.loadNewArea; ways && ways->async) ways->async->mayActivate = false;
    scene.inCombat = Tracker::ST->cameraController->inCombat = false;
    PlayerController& leader = Leader();
    leader.enteringBattle = leader.actionWalkLock = false;
    scene.sceneName = "menu_start";
    DisbandParty();
    // The player's object is switched on before LoadSlot runs, after the fighters are gone.
    Tracker::ST->player->SetActive(true);
    database->LoadSlot(Database::quickSave);
    SetEnabled(false);
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    if (frame.myImage && !frame.mySprites.IsEmpty()) frame.myImage->sprite = frame.mySprites[0];
}
