/*
 * Takes a battle from a freshly made arena to fighters walking onto the field, in three steps that
 * depend on their order. Created decides whether this scene is a battle and makes the cycler
 * known, Enabled dresses the arena and musters the fighters, and Start sends them in and uncovers
 * the screen. Two flags carry the decision along: isBattle_ lets Enabled work, while hasBegun_
 * stops it from working twice and lets Start work. The fighter lists made while mustering are what
 * Start walks through, trims and finally measures against the party.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/InteractionJoystick.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/MapController.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- As the arena is made

// Everything else of the arena looks for the battle in its own first steps.
void CombatCycler::Created() {
    Log::Line("Combat");
    const Tracker& all = **Tracker::ST;
    SceneController& scene = **SceneController::sceneController;
    // A scene that is only passed through, has no tooltip button or has a name beginning with
    // "menu" is no battle. The flag then stays false and the later steps return at once, which
    // matters because the services they use are not taken either.
    isBattle_ = !all.gameVariables->passThroughScene && Shown().tooltipButton && !scene.sceneName.starts_with("menu");
    if (!isBattle_) return;
    TakeServices();
    scene.inCombat = true;
    scene.combatCycler = Shown().combatCycler = *this;
    scene.combatCalculator = combatCalculator;
}

// Walls and water can be felt now.
void CombatCycler::Enabled() {
    if (!isBattle_ || hasBegun_) return;
    hasBegun_ = true;
    Log::Line("Combat not passthrough");
    LookAtArena();
    PrepareMarkers();
    PrepareScreen();
    PlayBattleMusic();
    Log::Line("6");
    DisablePlayer();
    ChooseWater();
    Muster();
    FindExits();
    // Emptied for Start, which enters the party's starting places before it tests anybody's way
    // in.
    takenSpaces.Clear();
    Log::Line("20");
}

void CombatCycler::TakeServices() {
    const Tracker& all = **Tracker::ST;
    database = all.database;
    partyController = all.partyController;
    partyManager = all.partyManager;
    gameManager = all.gameManager;
    buffController = all.buffController;
    toggleLight = all.toggleLight;
    leveler = all.leveler;
    messageQueuer = all.messageQueuer;
    quickSlotButton = all.quickSlotButton;
    generateMonsterRoster = all.generateMonsterRoster;
    uiController = all.uiController;
    testPather = all.testPather;
}

// Grows with the distance of sunRotation from 0.75, in a straight line without wrapping round:
// 0.75 gives 0, 0.5 gives 0.125 and 0.25 gives 0.25. Callers must clamp it to the range they can
// use.
static float Darkness() { return std::abs(0.75f - Clock().sunRotation) * 0.5f; }

void CombatCycler::LookAtArena() {
    GameVariables& game = Variables();
    SceneController& scene = **SceneController::sceneController;
    const DayNightController& clock = Clock();
    // One index serves both lists, so allCharacterCC must follow the order of partyMembers and be
    // at least as long. Scale and position are set after the new parent, because both are local to
    // it.
    for (int i = 0; i < partyController->partyMembers.Count(); ++i)
        for (const Handle<Object>& holder : {partyController->allCharacterCC[i]->buffHolder, partyController->allCharacterCC[i]->buffLocationHolder}) {
            if (!holder) continue;
            holder->SetParent(partyController->partyMembers[i], false);
            holder->SetLocalScale({1, 1, 1});
            holder->SetLocalPosition({});
        }
    Shown().InBattle().gridObject = combatGrid;
    // By night and underground the grid keeps its own colours; by day it is tinted blue.
    if (const Handle<Tilemap> grid = combatGrid ? combatGrid->Get<Tilemap>() : nullptr)
        grid->color = clock.nightTime || clock.underGround ? Color{1, 1, 1, 1} : Color{0.275f, 0.45f, 1, 1};
    Show(combatGrid, game.myVariables->combatGridStatus);
    torchStatusStStart = toggleLight->torchStatus;
    game.monstersKilled.Clear();
    testPather->timeOutLimit = 40;
    scene.disableAllClicking = scene.clickingDeactivated = true;
    Tracker::ST->combatTorch = combatTorchImage;
    // What blocks a path or a placement includes minor obstructions and transparent effects; the
    // second mask leaves these two out.
    placementMask = blockMask = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "TransparentFX"});
    minorBlockMask = Layers::Named({"Obstructions", "Ceiling"});
    messageQueuer->messageQueue.Clear();
    if (!generateMonsterRoster->overrideLevel.empty()) database->_sceneName = generateMonsterRoster->overrideLevel;
    partyController->spreading = false;
    loreAtStart = partyController->GetSharedSkill({}, "MonsterLore", false, false);
    for (const Handle<Tilemap>& area : {allSpotsTile, frontLineSpotsTile, midLineSpotsTile, rearLineSpotsTile, ambushedLineSpotsTile}) if (area) area->object.SetActive(false);
    // Notes where the first child of each strip rests, before PanTileStrips runs. Positions
    // already noted are kept, and each strip must have a child.
    if (TileHolder && tileMapPositions.IsEmpty()) for (const Handle<Object>& strip : TileHolder->Children()) tileMapPositions.Add(strip->Child(0)->LocalPosition());
    PanTileStrips();
}

void CombatCycler::PrepareMarkers() {
    pathHighlighter = Content::Template("Prefabs/Highlighters/movement_highlighter");
    if (pathHighlighter) {
        // Underground the sun does not count and the faintest value is used. Elsewhere a
        // sunRotation of 0.5 gives 0.125, while 0.25 would give 0.25 and is held at 0.18.
        const float alpha = SceneController::sceneController->underGround ? 0.1f : Clamp(Darkness(), 0.1f, 0.18f);
        pathHighlighter->Get<SpriteRenderer>()->color = Color{1, 1, 1, alpha};          // all that are copied from it
    }
    const Handle<Object> marker = Content::Template("Prefabs/Highlighters/turn_cycle_highlighter");
    if (!marker) return;
    // The marker waits far off the field, hidden twice over: its renderer is off and the object is
    // inactive. Whoever shows it must switch on both.
    turnCycleHighlighter = marker->Copy(Vec3(100, 100, -1));
    turnCycleHighlighter->Get<SpriteRenderer>()->SetEnabled(false);
    turnCycleHighlighter->SetActive(false);
}

void CombatCycler::PrepareScreen() {
    UIController& shown = UI();
    Show(database->skipButton, false);
    shown.ShowHintButton();
    Input::isCursorVisible = false;
    shown.aFloatingMenuIsOpen = false;
    Show(shown.loadingScreen, true);
    quickSlots = shown.quickSlotLineUp.IsEmpty() ? nullptr : shown.quickSlotLineUp[0];
    if (quickSlotButton) quickSlotButton->Created();
    Show(quickSlots, false);
    shown.quickSlotStatus = false;
    // Emptied before it is filled, so that no button from an earlier battle stays in the list.
    shown.InBattle().combatQuickButtons.Clear();
    if (quickSlots) shown.InBattle().combatQuickButtons.AddAll(quickSlots->Children());
}

void CombatCycler::PlayBattleMusic() {
    const SoundController& sounds = Sounds();
    // Without a selected battle track the music is left as it is. The clip is set before the
    // position, since the position is a time within that clip.
    if (!musicController || !sounds.selectedCombatMusic) return;
    musicController->dayMusicClip = musicController->source1->clip = sounds.selectedCombatMusic;
    musicController->source1->SetPosition(sounds.selectedCombatTime);
}

void CombatCycler::DisablePlayer() {
    thePlayer = Tracker::ST->player;
    thePlayer->SetPosition({0, 0, -1});
    thePlayer->SetActive(false);
    theCamera = Tracker::ST->camera;
    // The camera is moved to the middle of the arena, where the field is laid out around the
    // origin; the light below follows in x and y and keeps its own depth.
    theCamera->SetPosition({0, 0.125f, -25});
    Tracker::ST->cameraController->inCombat = true;
    if (const Handle<Object> light = Tracker::ST->shadowingLightObj) light->SetLocalPosition({0, 0, light->LocalPosition().z});
}

// A battle at the shore is fought in water. What burns wants none; what lives in it brings it along.
void CombatCycler::ChooseWater() {
    constexpr Vec3 outOfSight{0, 30, 0};
    if (!waterPresence) return;
    waterPresence->SetActive(true);
    // With a leader who stands in water, the water stays where the arena has it; otherwise it is
    // moved 30 units up, still active.
    if (!Leader().myEntityController->inWater) waterPresence->SetPosition(outOfSight);
    if (generateMonsterRoster->monsterRoster.Contains("embergit_1-1")) {
        waterPresence->SetActive(false);
        waterPresence->SetPosition(outOfSight);
    }
    // Tested last, so it brings the water back to the middle even when the leader came over dry
    // land. It does not switch the water on again: with both monsters in the roster, the water
    // stays inactive.
    if (generateMonsterRoster->monsterRoster.Contains("cave_feeder_1-1")) waterPresence->SetPosition({});
}

// The order matters. Allies cancel the ambush before camp places are looked for, the camp places
// are kept until party and allies have been made, and the initiative is settled when the enemies
// exist as well.
void CombatCycler::Muster() {
    GameVariables& game = Variables();
    if (!generateMonsterRoster->allyRoster.IsEmpty()) game.ambushed = false;            // somebody was awake
    DetermineLightType();
    if (game.ambushed) FindCampPlacement();
    Log::Line("12");
    GeneratePartyAssets();
    Shown().UpdateIconColors();
    GenerateAlliedAssets();
    partyController->campPlacement.Clear();
    GenerateEnemiesAssets();
    DetermineInitiativeOrder();
    // Walks a copy, so that a trait run here may change the list of fighters without upsetting the
    // loop.
    for (const Handle<CombatController>& fighter : allCombatController.Copy()) {
        allSpawnPositions.Add(fighter->combatStartPosition);
        if (const Handle<AudioSource> voice = fighter->entityController->myAudioSource) partyController->SetSoundBlend(*voice, 0);
        fighter->featController->RunTraits("preCombatStart");
    }
    turnEndAssesser = TurnEndAssesser();
    Log::Line("17");
}

// Goes through the box around the exit tiles, whose far edges are not part of it, and skips the
// empty cells. Each position is one unit up and to the right of its cell: cell (3, -2) becomes (4,
// -1, -1). The list is added to, not emptied, and relies on Enabled doing its work once.
void CombatCycler::FindExits() {
    const Tilemap::CellBox cells = fleeTiles->Cells();
    for (int y = cells.origin.y; y < cells.origin.y + cells.height; ++y)
        for (int x = cells.origin.x; x < cells.origin.x + cells.width; ++x) if (fleeTiles->HasTile({x, y})) fleePositions.Add({float(x + 1), float(y + 1), -1});
}

// Destroys nothing: after a hundredth of a second it hides the loading screen.
Routine CombatCycler::DestroyViewBlocker() {
    co_await Seconds(0.01f);
    Show(Shown().loadingScreen, false);
}

// ---- Before its first frame

static List<Vec3> Rings(int count) {
    const List<Vec3> tiles(newList);
    for (const Vec2 tile : GF::GetSpiralNum(count, 0, 0, 0, true, false)) tiles.Add(tile);
    return tiles;
}

void CombatCycler::Start() {
    if (!hasBegun_) return;
    GameVariables& game = Variables();
    SceneController& scene = **SceneController::sceneController;
    // A battle begun at any other difficulty ends the uninterrupted run for good, as nothing here
    // sets the flag again.
    if (Tracker::ST->settingsController->directDifficultyScale != 3) game.myVariables->nightmareUninterrupted = false;
    ResetInterface();
    ++game.myVariables->statTracker->battlesFought;
    scene.cutsceneWithCombat = scene.disableCharClicking = false;
    surroundingTilesTwoLayers = Rings(2);
    surroundingTilesThreeLayers = Rings(3);
    if (!Camps()) partyController->partySpread = false;

    SendEverybodyIn();
    RandomizeProps();
    if (!game.myVariables->gotClarityBook) RegenerateParty();
    if (game.ambushed) AnnounceAmbush();
    scene.FinishedLoading();
    scene.loadNewArea->PreUnloadCombat();
    game.exitingCombat = true;
    RunStartTriggers();
    ShowBattle();
    // Comes after SendEverybodyIn, so that monsters dismissed for lack of a place do not count
    // towards the enemy's strength.
    SetTirednessValues();
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
}

void CombatCycler::ResetInterface() {
    UIController& shown = UI();
    const auto parentOf = [](const Handle<Object>& thing) { return thing ? thing->Parent() : nullptr; };
    if (const Handle<Object> camp = parentOf(shown.campCenter); camp && camp->ChildCount() > 1) camp->Child(1)->SetActive(false);
    if (const Handle<Label> tired = toggleLight->tiredText) Show(tired->object.Parent(), false);
    Tracker::ST->buttonLists->combatState = 0;
    shown.ResetTurnOutliners();
    Tracker::ST->buttonHighlighter->myTarget = {};
    if (const Handle<Object> mark = Tracker::ST->toolTipItemHighlighter) mark->Destroy();
    Show(Tracker::ST->floatingToolTip, false);
    Show(Tracker::ST->floatingToolTip2, false);
    if (shown.loreDropdown) shown.loreDropdown->interactable = false;
    Tracker::ST->mapController->CancelMaker();
    Show(shown.joyStick, false);
    Show(shown.iaJoyStick, false);
    if (const Handle<InteractionJoystick> disc = shown.interactionJoystick) {
        Show(disc->buttonDisc, false);
        disc->failedAndStillPressed = false;
    }
    Show(shown.musicParticles, false);
    Show(shown.InBattle().gridButton, true);
    Show(shown.upperLeftButtons.IsEmpty() ? nullptr : shown.upperLeftButtons[CornerRow::Menu], false);
    if (const Handle<Object> summon = shown.InBattle().combatSummonButton) if (const Handle<Button> button = summon->Get<Button>()) button->interactable = true;
}

// The last in the order first: whoever finds no way in is taken out on the way.
void CombatCycler::SendEverybodyIn() {
    const float size = Shown().windowAdjustment;
    // Done in a loop of its own, so that the places of the whole party are entered before the
    // first newcomer is tested.
    for (const Handle<CombatController>& fighter : allCombatController) if (partyController->partyMembers.Contains(fighter->object)) takenSpaces.Add(fighter->combatStartPosition);
    // Counting down keeps the index right when Dismiss takes out the current fighter: with number
    // 4 gone, number 5 moves into its place, but that one has had its turn already.
    for (int i = allCombatController.Count() - 1; i >= 0; --i) {
        CombatController& fighter = *allCombatController[i];
        const Handle<Object> buffer = fighter.entityStats->myBuffer;
        Show(buffer, false);
        if (enemiesList.Contains(fighter.object) || IsAlly(fighter)) {
            const bool hasPlace = TestDestination(fighter, *fighter.entityController);
            // Only a monster is dismissed for want of a place. Others stay in the battle and still
            // set out below, though without a life slider.
            if (!hasPlace && fighter.isMonster) { Dismiss(fighter); continue; }
            entityColliders.Add(buffer);
            // Allies on the heroes' side get no slider here. The size follows the window: an
            // adjustment of 2 gives 1.8 by 0.3, with a depth of 2.
            if (hasPlace && fighter.isMonster && !heroesList.Contains(fighter.object))
                if (const Handle<Slider> life = GiveSlider(fighter, {0.9f * size, 0.15f * size, size})) activeSliders.Add(life);
        }
        fighter.Run(fighter.EnterFieldDelayer());
    }
}

// Strikes the monster from the lists first and destroys it last, so that none of them holds on to
// a destroyed object. A new list of fighters that is filled before Start must be added here too.
// The caller may not use its reference afterwards.
void CombatCycler::Dismiss(CombatController& monster) {
    // The braces copy the List objects, so this relies on copies sharing their elements with the
    // original.
    for (const List<Handle<Object>>& list : {enemiesList, allEnemiesList, allEntitiesList, allLivingEntitiesList}) list.Remove(monster.object);
    for (const List<Handle<CombatController>>& list : {allEnemiesCC, enemiesCControllers, allCombatController}) list.Remove(monster);
    allEntityStats.Remove(monster.entityStats);
    hiddenOutliners.Remove(monster.behindSomethingSR);
    monster.object.Destroy();
}

void CombatCycler::RegenerateParty() {
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) {
        Log::Line("DOING FOR: ", hero->object.name);
        hero->CalculateEquipmentBonuses();
        // Equipment is worked out anew for the fallen as well, but only those with hit points left
        // regain life and mana; nobody is revived.
        if (hero->hitPoints > 0) GF::GainLifeAndMana(*hero, hero->modHealthRegen, hero->modManaRegen, false, false);
    }
}

void CombatCycler::AnnounceAmbush() {
    // Negative, so the words start below this object: a dpiValue of 2 and a canvasScale of 0.5
    // give -1.
    const float below = -Tracker::ST->settingsController->dpiValue * Shown().canvasScale;
    Run(PopUp{.text = LocalizationHelper::GetPopUp("Ambush!", "PopUps_Main"), .over = object, .offset = {0, below}, .size = 3,
        .color = {1, 0, 0, 1}, .outline = {0, 0, 0, 0.95f}, .delay = 0.375f, .isAboveMenus = false, .kind = PopUp::News}.Rise());
}

// Looks at direct children that are active and marked for the start of combat. Each is disabled
// straight after it was set off, so that it cannot fire again during the battle.
void CombatCycler::RunStartTriggers() {
    if (!activateTriggers) return;
    for (const Handle<Object>& thing : activateTriggers->Children()) {
        const Handle<TriggerController> trigger = thing->IsActive() ? thing->Get<TriggerController>() : nullptr;
        if (!trigger || !trigger->combatStart) continue;
        trigger->TriggerInitiate();
        trigger->DisableTrigger();
    }
}

void CombatCycler::ShowBattle() {
    UIController& shown = UI();
    BattleControls& controls = shown.InBattle();
    const Camera& camera = *Tracker::ST->cameraController->thisCamera;
    Log::Line("IB Count: ", partyController->inventoryItems.Count(), " SB Count: ", partyController->inventoryItemsSB.Count(), " Item Count: ",
              partyController->inventoryHolder ? partyController->inventoryHolder->ChildCount() : 0);
    Log::Line("2048 / ", 2048 / camera.Aspect());
    shown.Run(controls.SplitLoadingScreen());
    shown.SetWorldSpeed();
    Show(controls.combatSummonButton, Progress().combatTeleportation);
    // Read after the dismissals, so it names an enemy who is really on the field. With no enemies
    // left, the old value stays.
    if (!enemiesList.IsEmpty()) controls.firstEnemy = enemiesList[0];
    if (campFire) {
        if (campFire->ChildCount() > 2) campFire->Child(2)->SetActive(true);
        else Log::Line("Campfire missing");
    }
    Leader().enteringBattle = false;
    UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    pad.SetHighlighterCombatSize();
    // The highlighter goes to the point on the screen where the world's origin is seen, unless an
    // open choice is using it.
    if (!Tracker::ST->binaryChoiceController->choiceActive) Tracker::ST->buttonHighlighter->object.SetPosition(camera.WorldToScreen({}));
    pad.selectButtonDown = pad.showingKeys = false;
    pad.ShowKeys(false, false);
    if (shown.Bags().combatItemsHolder) shown.Bags().combatItemsHolder->DestroyChildren();
}

// Sets the summed levels of the enemies, each made a whole number first, against the level of the
// party. The modifier grows by 0.005 for each step above -10: an even match takes 10 steps and
// adds 0.05, a lead of 4 adds 0.07, and -10 or less adds nothing. It is added to what lvlDiffMod
// already holds, so a second call would count twice.
void CombatCycler::SetTirednessValues() {
    int enemies = 0;
    for (const Handle<CombatController>& enemy : allEnemiesCC) enemies += int(HalfEven(enemy->entityStats->LVL));
    lvlDifference = enemies - partyController->AssessPartyCombatLevel(false);
    for (int i = -10; i < lvlDifference; ++i) lvlDiffMod += 0.005f;
}
