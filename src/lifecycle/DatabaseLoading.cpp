/*
 * Puts a saved game in the place of the one in play. A file is chosen and read first; then Play
 * ends the running game, copies the records into the Database's own fields, matches them with the
 * present definitions and builds party, clock, level, screen and leader from them.
 * DistributeTransferData does that last part from the fields alone, so SkipIntro can use it
 * without a file. The order matters: effects of the old game are undone before its records are
 * replaced, and what is worked out from the party comes after the party.
 */
#include "lifecycle/Database.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SavedRecords.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/CopyField.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/FollowBobController.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"
#include "rules/Attributes.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "story/Invoker.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/BattleControls.h"
#include "ui/FreshScreen.h"
#include "ui/UIState.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

template <class T> static void Supply(List<T>& list) { if (!list) list = newList; }

// ---- The file

bool Database::LoadSlot(int slot) {
    // The game in play goes on if the slot cannot be read, and no other slot is tried, unlike in
    // LoadNearest.
    std::string whyNot;
    const Ref<TransferData> game = ReadSlot(slot, whyNot);
    // The autosave, 11, and the slots below it continue a game; a later slot other than beginning
    // starts a second one, which sets newGamePlus.
    if (game) Play(*game, slot, slot > autosave && slot != beginning);
    else TellOfGame("LoadFailed", "This game could not be loaded", whyNot);
    return bool(game);
}

void Database::LoadData() { LoadNearest(_savedIndex); }
void Database::LoadLastSave() {
    FinishSaving();                                     // the last one may still be on its way
    LoadNearest(Progress().lastSaveIndex);
}

// Gives -1 when no slot from first to last has a file. Files are found through GetLoadPath, so a
// save that is only in the old folder competes by its time as well.
int Database::LatestSlot(int first, int last) const {
    int latest = -1;
    for (int slot = first; slot <= last; ++slot) {
        const Files::Path file = GetLoadPath(slot);
        if (Files::Exists(file) && (latest < 0 || Files::IsNewer(file, GetLoadPath(latest)))) latest = slot;
    }
    return latest;
}

void Database::LoadLatest() {
    FinishSaving();
    if (const int slot = LatestSlot(); slot >= 0) LoadNearest(slot);
}

// There must be a way on: the save before it, another game of the player's, or a new one. But nobody who has just begun is sent into
// an older game.
void Database::LoadNearest(int slot) {
    FinishSaving();
    struct Place { int slot; Files::Path file; };
    // Loading slot 5 tries 5, the backup of 5, then 11, 10 and so on down to 0 without 5. For
    // beginning only its own file and backup are tried.
    std::vector<Place> places{{slot, GetLoadPath(slot)}, {slot, BackupPath(slot)}};
    if (slot != beginning) for (int other = autosave; other >= 0; --other) if (other != slot) places.push_back({other, GetLoadPath(other)});
    std::string whyNotFirst;
    for (const Place& place : places) {
        std::string whyNot;
        // A missing file leaves whyNot empty, so only a file that exists and cannot be read counts
        // as a fault to tell of.
        const Ref<TransferData> game = Files::Exists(place.file) ? ReadGame(place.file, whyNot) : nullptr;
        if (game) Play(*game, place.slot);
        if (whyNotFirst.empty()) whyNotFirst = whyNot;
        if (!game) continue;
        // With the file of slot 3 damaged and its backup whole, the backup is played as slot 3 and
        // the player is told why the first file failed.
        if (!whyNotFirst.empty()) Run(TellOfOther(whyNotFirst));
        return;
    }
    Run(BeginAnew());
}

// Once the place is seen.
Routine Database::TellOfOther(std::string whyNotFirst) {
    // The text is a parameter by value because this runs on after LoadNearest and its strings are
    // gone.
    co_await RealSeconds(0.5f);
    TellOfGame("LoadedOther", "Another saved game was loaded", whyNotFirst);
}

// Not in the middle of what the scene does now.
Routine Database::BeginAnew() {
    co_await NextFrame;
    // NewGame ends the old game itself only in the menu, so it is done here for a game in play.
    EndGameInPlay();
    NewGame();
    Shown().InBattle().FinishUnload();
    Shown().SetButtonLineup(true);
}

void Database::Play(const TransferData& file, int slot, bool isSecondGame) {
    nowLoading = true;
    // Must come before TakeRecords: running effects are taken back from the heroes they were laid
    // on, not from the loaded ones.
    EndGameInPlay();
    TakeRecords(file);
    _myVariables->lastSaveIndex = slot;                     // the ends of chapters move on from slot to slot
    if (isSecondGame) _myVariables->newGamePlus = true;
    const auto [first, last] = OwnSlots();
    // A loaded slot that may not be in use leaves _savedIndex alone if that one still may be.
    // Otherwise the newest of the own slots is taken, or the first of them when none has a file,
    // as LatestSlot then gives -1.
    if (MayBeInUse(slot)) _savedIndex = slot;
    else if (!MayBeInUse(_savedIndex)) _savedIndex = std::max(LatestSlot(first, last), first);
    // own_ holds the slots of the game in play. A slot outside it belongs to another game, so the
    // set starts again with that slot alone.
    if (!own_.contains(slot)) own_ = {slot};
    // Read before LeaveIntro, which clears the flag. LeaveIntro changes the records before the
    // world is made from them, while JoinFriends needs the party that DistributeTransferData
    // makes.
    const bool isOnTheRoad = _myVariables->firstIntro;
    if (isOnTheRoad) LeaveIntro();
    MatchDefinitions();
    DistributeTransferData();
    if (isOnTheRoad) JoinFriends();
    nowLoading = autoSave = autoSaving = hasJustBegun_ = false;
    _savingOrLoading.clear();
}

void Database::TakeRecords(const TransferData& file) {
    // A field of the file goes to the field here that has an underscore before the same name. A
    // new field is loaded this way only if savedFields names it.
    for (const char* field : savedFields) CopyField(file, field, *this, "_" + std::string(field));
    for (List<std::string>* words : {&_knownCharacters, &_knownTopicWords}) Supply(*words);
    for (const char* word : {"exit", "treasure", "arcane"}) if (!_knownTopicWords.Contains(word)) _knownTopicWords.Add(word);
    Variables().myQuests = _myQuests;
    Variables().myRecipes = _myRecipes;
    Variables().myVariables = _myVariables;
    VariableBase& progress = *_myVariables;
    if (!onAndroid) progress.joystickUse = true;
    // A game with less than 1 of play time takes the leader's place from the file's own fields
    // instead of the progress record.
    if (progress._playTime < 1) {
        progress._playerLocationX = file.playerLocationX;
        progress._playerLocationY = file.playerLocationY;
        progress._playerLocationZ = file.playerLocationZ;
    }
}

// What the game says about skills, abilities, spells and quests may have changed since.
void Database::MatchDefinitions() {
    for (const Ref<HeroBase>& hero : _heroBase) {
        // Spells are looked up here because MatchSpell wants the authored one handed to it;
        // MatchSkill and MatchAbility look up their own. A name the catalogue does not have leaves
        // the saved spell as it is.
        for (const Ref<SpellBase>& spell : hero->mySpells)
            if (const Ref<SpellBase> authored = Named::Last(defaultSkillsHolder->mySpells, &SpellBase::skillName, spell->skillName))
                MatchSpell(*spell, *authored);
        for (const Ref<SkillBase>& skill : hero->mySkills) MatchSkill(*skill);
        for (const Ref<AbilityBase>& ability : hero->myAbilities) MatchAbility(*ability);
    }
    if (defaultQuestHolder)
        for (const Ref<QuestBase>& quest : _myQuests)
            if (const Ref<QuestBase> authored = Named::Last(defaultQuestHolder->myQuests, &QuestBase::questName, quest->questName))
                MatchQuests(*quest, *authored);
}

// ---- The end of the game that was played until now

// Whatever was open, running or fighting is over, wherever the player was: the field is as at the beginning of the program.
void Database::EndGameInPlay() {
    GameVariables& game = Variables();
    const Tracker& all = **Tracker::ST;
    SceneController& scene = **SceneController::sceneController;
    runningIntro = false;
    all.spellDetails->CancelSpellsCasting();
    scene.inCombat = scene.dialogueOpen = scene.cutsceneWithCombat = false;
    scene.disableUIClicking = false;
    scene.disableAllClicking.Drop();
    scene.clickingDeactivated.Drop();
    scene.builtUpTriggers.Clear();
    all.toggleLight->ForgetCamp();
    CloseEverything();
    ForgetChoices();

    game.UndoDeath();
    game.allDied = game.justFled = game.exitingCombat = game.combatTraining = game.ambushed = game.musicOverride = game.savingDisabled = false;
    for (const Handle<FollowBobController>& marker : game.allFollowers)
        if (marker && marker->object.Parent()) marker->object.Parent()->Destroy();
    game.allFollowers.Clear();
    Party().imagesToDisplay.Clear();                        // gifts that no message has shown yet
    all.tutorialManager->Forget();
    ClearSpellData();
    all.abilityDetails->StopAll();                          // whoever digs or flies, here and now
    all.abilityDetails->zoomLightRangeBonus = 2;
    // Walks a copy, so an effect may take itself off the list while it is being undone.
    for (const Handle<StatChange>& effect : game.globalStatChangesList.Copy()) if (effect) effect->ReturnStatsToNormal();
    game.globalStatChangesList.Clear();
    all.buffController->statList.Clear();
    all.dayNightController->waitingShops.Clear();
    all.dayNightController->secondsInDay = 450;             // it stands still in battles
    StopLeader();
}

void Database::StopLeader() const {
    PlayerController& leader = Leader();
    leader.object.SetActive(true);
    leader.SetEnabled(true);
    PartyController::ShowLeader(true);                      // a battle may have come to the camp, where others sit in his place
    // Comes before the fields below are set, so that nothing still running on the leader sets them
    // again.
    leader.StopAll();                                       // also on the way into a battle
    leader.StopPlayerMovement(false, false);
    leader.anim->speed = 1;
    leader.anim->SetBool("Working", false);
    leader.enteringBattle = leader.actionWalkLock = leader.hiddenBeforeCombat = false;
    leader.spotTicker = leader.rapidTicker = leader.manualSearchTicker = 0;
    leader.combatSafety = leader.closeRanks = 2;
    leader.abilityTicker = 9.5f;
    CameraController& camera = *Tracker::ST->cameraController;
    camera.inCombat = false;
    camera.followTarget = leader.object;
    camera.cameraMoveSpeed = 10;
    camera.ResetCameraToOriginalSize();
}

void Database::ClearSpellData() {
    SpellDetails& magic = *Tracker::ST->spellDetails;
    magic.StopAll();
    if (magic.usingArcaneSight) magic.EndArcaneSight();
    // A timer at 1 is idle, so one lower value is enough: with etherwalk at 0.4 and longstride at
    // 1 the smaller is 0.4 and EndEtherwalk runs. The timers are set back to 1 further down, after
    // this test, or it would find nothing to end.
    if (std::min(magic.etherwalkTimer, magic.longstrideTimer) < 1) magic.EndEtherwalk();        // nobody comes back as a shade
    for (const Routine& spell : magic.environmentConditionSpells) spell.Stop();
    magic.environmentConditionSpells.Clear();
    for (const Handle<Object>& child : Tracker::ST->player->Children()) if (child->name == "LightSpell") child->Destroy();
    Tracker::ST->toggleLight->alternateLightStatus = false;
    magic.etherwalkTimer = magic.longstrideTimer = magic.lightTimer = magic.humidityTimer = 1;
    magic.humidityRunning = magic.usingArcaneSight = false;
    magic.longstrideSpeed = magic.telekinesisRange = 0;
    for (const Handle<Object>& spell : magic.objectSpells) if (spell) spell->Destroy();
    magic.objectSpells.Clear();
}

// ---- The saved one

void Database::DistributeTransferData() {
    FillGaps();
    BringBackClock();                                       // some traits go by it
    BringBackParty();
    // Looks at the version the game was saved with, so it must come before versionNumber is
    // overwritten below.
    if (!GF::ParseVersionNumber(_myVariables->versionNumber)) TestBackwardsCompatibility();
    BringBackMana();
    Party().goldCoins = _myVariables->goldCoins;
    SceneController::sceneController->loadNewArea->LoadSavedLevel();
    ShowGame();
    BringBackLeader();
    WatchQuests();
    _myVariables->versionNumber = currentVersion;
    Shown().SetWorldSpeed();
    Log::Line("FINISHED LOAD");
}

// Only lengthens: a list of 3 padded to 5 gets two fillings, one of 7 stays as it is. A null list
// becomes an empty one first, so that it can be counted and added to.
template <class T> static void PadTo(List<T>& list, int count, const T& filling) {
    Supply(list);
    while (list.Count() < count) list.Add(filling);
}

// Lists that were shorter in earlier versions of the game
void Database::FillGaps() {
    VariableBase& progress = *_myVariables;
    for (const Ref<SceneBase>& scene : _lookupScene) PadTo(scene->_lookup_entityFlipX, scene->_lookup_heroNames.Count(), false);
    PadTo<std::string>(progress.tooltipPointers, progress.tooltipAlerts.Count(), "0-0-0");
    PadTo<std::string>(progress.formationNames, 12, "");
    PadTo<std::string>(progress.magicWords, 100, "unlearned");
    PadTo<std::string>(progress.skillNames, defaultSkillsHolder->mySkills.Count(), "Reziri");
    if (progress._inventoryExpandSize == 0) progress._inventoryExpandSize = 15;

    MessageQueuer& log = *Tracker::ST->messageQueuer;
    log.tooltipAlerts = progress.tooltipAlerts;
    log.tooltipPointers = progress.tooltipPointers;
    // Counts belong to the children by position, so the order of the children under
    // universalInvoker must stay. Counts beyond the last child are passed over, and a child beyond
    // the last count keeps its own.
    if (const Handle<Object> scripts = Tracker::ST->universalInvoker)
        for (int i = 0; i < progress.invokerActivationCounts.Count() && i < scripts->ChildCount(); ++i)
            scripts->Child(i)->Get<Invoker>()->activationCount = progress.invokerActivationCounts[i];
}

void Database::BringBackParty() {
    PartyController& party = Party();
    party.GenerateParty();
    // partyMembers, allCharacterStats and allCharacterControllers run side by side: the same index
    // means the same hero in each.
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        EntityStats& stats = *party.allCharacterStats[i];
        EntityController& body = *party.allCharacterControllers[i];
        if (stats.heroBase->entityState) body.entityState = stats.heroBase->entityState;
        body.inCombat = false;                      // even if the last game ends in the middle of a battle
        body.SetDead(!stats.Stands());
        PadTo<std::string>(stats.myQuickChoices, 8, "Blank");
        stats.heroBase->myQuickChoices = stats.myQuickChoices;
        FeatController& traits = *body.combatController->featController;
        traits.allTraits = stats.skillsHolder->myTraits;
        stats.AssignTraits();
        party.MakeReady(stats);
        Tracker::ST->leveler->ReassessLocks(stats, stats.skillsHolder->mySpells);
    }
    party.SwapPlayerSprites();
    party.SetCharacterBuffPositions(true);
    Shown().CreateStatSliders();                    // there may be more heroes than before
}

// How much a hero can hold is known only when everything is back, and the moons stand where they stood.
void Database::BringBackMana() {
    Clock().MoveDials();
    // Updated by hand, so the dials stand right before the bonuses below are worked out and not a
    // frame later.
    for (const Handle<RotationController>& dial : Clock().rotationControllers) if (dial) dial->Update();
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) {
        hero->manaPoints = float(hero->heroBase->manaPoints);
        hero->CalculateEquipmentBonuses();
    }
}

void Database::BringBackClock() {
    const VariableBase& progress = *_myVariables;
    DayNightController& clock = Clock();
    for (const char* field : {"currentTimeOfDay", "daysPassed", "dayTime", "nightTime", "dayNightLog"})
        CopyField(progress, "_" + std::string(field), clock, field);
    clock.globalTime = clock.lastGlobalTime = progress._globalTime;
    clock.playTime = progress._playTime;
    clock.SetSceneType(NameOf(progress.m_locationState));
    // Were cyclerPerDay 25, a time of 0.5 would give 12.5, which half-even rounding makes 12. Both
    // trackers get the same value, so loading leaves no step between them.
    clock.currentTimeTracker = clock.previousTimeTracker = int(HalfEven(clock.currentTimeOfDay * float(clock.cyclerPerDay)));
}

void Database::BringBackLeader() {
    const VariableBase& progress = *_myVariables;
    PlayerController& leader = Leader();
    leader.mySpriteRenderer->flipX = progress._flipX;
    Tracker::ST->toggleLight->SetTorch(progress._torchStatus, false);
    EntityState& state = *leader.myEntityController->entityState;
    // A game saved while hiding sets false here, and StealthBypass then turns it to true.
    // BringBackParty may have given the body another state, so this has to run after it.
    state.hidden = !progress.hidden;                // so that hiding, or coming out, has all its effects
    leader.StealthBypass(false);
}

void Database::WatchQuests() {
    GameVariables& game = Variables();
    // The old watchers go first, or quests would be watched by those of the last game as well.
    // Each new one is given its quest's position in myQuests.
    for (const Handle<QuestListener>& watcher : game.questListeners) if (watcher) watcher->Destroy();
    game.questListeners.Clear();
    for (int i = 0; i < game.myQuests.Count(); ++i) Quests::Watch(*game.myQuests[i], i);
}

void Database::ShowGame() {
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    const PartyController& party = Party();
    shown.questNum = _questNum;
    shown.tooltipNum = _myVariables->tooltipNum;
    shown.currentCharacter = party.partyMembers[0];
    shown.characterStats = party.allCharacterStats[0];
    // Toggles only if the bags differ from the saved size, which FillGaps has made 15 where it was
    // 0.
    if (bags.allInventorySlots && bags.advanceBy != _myVariables->_inventoryExpandSize) bags.ToggleSlotSizes();
    shown.InBattle().FinishUnload();
    shown.SetButtonLineup(true);
}
