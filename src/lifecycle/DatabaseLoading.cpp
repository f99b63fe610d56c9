#include "lifecycle/Database.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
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
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/CopyField.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/FollowBobController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/Invoker.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/SceneController.h"

static constexpr int autosave = 11;

static Database& Whole(Database& it) { return static_cast<Database&>(it); }
template <class T> static void Supply(List<T>& list) { if (!list) list = newList; }

// ---- The file

int Database::FindSlot() const {
    const Database& game = static_cast<const Database&>(*this);
    const auto has = [&](int slot) { return Files::Exists(game.GetLoadPath(slot)); };
    if (has(game._savedIndex)) return game._savedIndex;
    int slot = autosave;
    while (slot > 0 && !has(slot)) --slot;
    return slot;
}

void Database::LoadData() {
    Database& game = Whole(*this);
    const int slot = FindSlot();
    std::string fault;
    const Ref<TransferData> file = game.ReadSlot(slot, fault);
    game._savingOrLoading.clear();
    game.autoSaving = false;
    if (!file) {
        Log::Warning("The game in slot ", slot, " was not loaded. ", fault);
        Variables().ShowAlertText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "LoadFailed", "This game could not be loaded"), {1, 0.4f, 0.3f, 1}, 3);
        return;
    }
    game._savedIndex = slot;
    game.nowLoading = true;
    EndGameInPlay();
    TakeRecords(*file);
    DistributeTransferData();
    MatchDefinitions();
    game.nowLoading = game.autoSave = false;
}

void Database::TakeRecords(const TransferData& file) {
    Database& game = Whole(*this);
    static constexpr const char* kept[] = {
        "numberIterator", "sceneName", "inventoryItems", "inventoryItemsSB", "knownMonsterTypes", "knownMonsterBodies", "knownMonsters", "heroBase", "heroBaseCollection",
        "lookupScene", "myQuests", "myRecipes", "myVariables", "questNum", "knownCharacters", "knownTopicWords"};
    for (const char* field : kept) CopyField(file, field, game, "_" + std::string(field));
    for (List<std::string>* words : {&game._knownCharacters, &game._knownTopicWords}) Supply(*words);
    for (const char* word : {"exit", "treasure", "arcane"}) if (!game._knownTopicWords.Contains(word)) game._knownTopicWords.Add(word);
    Supply(game._myRecipes);
    Variables().myQuests = game._myQuests;
    Variables().myRecipes = game._myRecipes;
    Variables().myVariables = game._myVariables;
    VariableBase& progress = *game._myVariables;
    if (!game.onAndroid) progress.joystickUse = true;
    if (!GF::CheckVersionMatch(progress.versionNumber, "0.7.9.5")) Supply(progress.allKiosks);
    if (progress._playTime < 1) {
        progress._playerLocationX = file.playerLocationX;
        progress._playerLocationY = file.playerLocationY;
        progress._playerLocationZ = file.playerLocationZ;
    }
    if (progress._globalTime == INFINITY) progress._globalTime = progress._playTime / 1000;
}

// What the game says about skills, abilities, spells and quests may have changed since.
void Database::MatchDefinitions() {
    Database& game = Whole(*this);
    for (const Ref<HeroBase>& hero : game._heroBase) {
        for (const Ref<SpellBase>& spell : hero->mySpells)
            if (const Ref<SpellBase> authored = Named::Last(game.defaultSkillsHolder->mySpells, &SpellBase::skillName, spell->skillName)) game.MatchSpell(*spell, *authored);
        for (const Ref<SkillBase>& skill : hero->mySkills) game.MatchSkill(*skill);
        for (const Ref<AbilityBase>& ability : hero->myAbilities) game.MatchAbility(*ability);
    }
    if (game.defaultQuestHolder)
        for (const Ref<QuestBase>& quest : game._myQuests)
            if (const Ref<QuestBase> authored = Named::Last(game.defaultQuestHolder->myQuests, &QuestBase::questName, quest->questName)) game.MatchQuests(*quest, *authored);
    for (const Handle<EntityStats>& stats : Tracker::ST->partyController->allCharacterStats) Tracker::ST->leveler->ReassessLocks(stats, stats->skillsHolder->mySpells);
}

// ---- The end of the game that was played until now

void Database::EndGameInPlay() {
    GameVariables& game = Variables();
    game.UndoDeath();
    game.musicOverride = game.savingDisabled = false;
    for (const Handle<FollowBobController>& marker : game.allFollowers) if (marker && marker->object.Parent()) marker->object.Parent()->Destroy();
    game.allFollowers.Clear();
    game.tutorialObject = {};
    ClearSpellData();
    for (const Handle<StatChange>& effect : game.globalStatChangesList.Copy()) if (effect) effect->ReturnStatsToNormal();
    game.globalStatChangesList.Clear();
    Tracker::ST->buffController->statList.Clear();
    Tracker::ST->dayNightController->waitingShops.Clear();

    PlayerController& leader = *Tracker::ST->playerController;
    leader.spotTicker = leader.rapidTicker = leader.manualSearchTicker = 0;
    leader.combatSafety = 2;
    leader.abilityTicker = 9.5f;
    leader.hiddenBeforeCombat = false;
    leader.SetEnabled(true);
    UIController& shown = *Tracker::ST->uiController;
    shown.lastSpellImage = nullptr;
    shown.currentStashC = {};
    if (shown.charSelectMenu) shown.charSelectMenu->SetActive(false);
    if (shown.dialogueScroll) shown.dialogueScroll->SetActive(false);
}

void Database::ClearSpellData() {
    SpellDetails& magic = *Tracker::ST->spellDetails;
    magic.StopAll();
    for (const Routine& spell : magic.environmentConditionSpells) spell.Stop();
    magic.environmentConditionSpells.Clear();
    for (const Handle<Object>& child : Tracker::ST->player->Children()) if (child->name == "LightSpell") child->Destroy();
    Tracker::ST->toggleLight->alternateLightStatus = false;
    magic.etherwalkTimer = magic.longstrideTimer = 1;
    magic.longstrideSpeed = magic.telekinesisRange = 0;
    for (const Handle<Object>& spell : magic.objectSpells) if (spell) spell->Destroy();
    magic.objectSpells.Clear();
}

// ---- The saved one

void Database::DistributeTransferData() {
    FillGaps();
    BringBackParty();
    BringBackClock();
    Database& game = Whole(*this);
    Tracker::ST->partyController->goldCoins = game._myVariables->goldCoins;
    SceneController::sceneController->loadNewArea->LoadSavedLevel();
    BringBackLeader();
    WatchQuests();
    ShowGame();
    game._myVariables->versionNumber = game.currentVersion;
    if (game._savedIndex > autosave) game._myVariables->newGamePlus = true;
    Tracker::ST->uiController->SetWorldSpeed();
    Log::Line("FINISHED LOAD");
}

template <class T> static void PadTo(List<T>& list, int count, const T& filling) {
    Supply(list);
    while (list.Count() < count) list.Add(filling);
}

// Lists that games of earlier versions did not have
void Database::FillGaps() {
    Database& game = Whole(*this);
    VariableBase& progress = *game._myVariables;
    for (const Ref<SceneBase>& scene : game._lookupScene)
        if (!scene->_lookup_entityFlipX) PadTo(scene->_lookup_entityFlipX, scene->_lookup_heroNames.Count(), false);
    for (const Ref<HeroBase>& hero : game._heroBase) {
        Supply(hero->myRevisedStartingAbilities);
        Supply(hero->myTraits);
        for (const Ref<ItemBase>& item : hero->myStandardItems) Supply(item->statChangeBase);
    }
    for (const Ref<MonsterBase>& monster : game._knownMonsters) Supply(monster->monsterTraits);
    Supply(game._inventoryItemsSB);
    Supply(progress.tooltipAlerts);
    PadTo<std::string>(progress.tooltipPointers, progress.tooltipAlerts.Count(), "0-0-0");
    PadTo<std::string>(progress.formationNames, 12, "");
    PadTo<std::string>(progress.magicWords, 100, "unlearned");
    PadTo<std::string>(progress.skillNames, game.defaultSkillsHolder->mySkills.Count(), "Reziri");
    Supply(progress.strippedEnchants);
    Supply(progress.infoBases);
    Supply(progress.uniquesObtained);
    if (progress.inventoryItemCount == 0) progress.inventoryItemCount = 240;
    if (progress._inventoryExpandSize == 0) progress._inventoryExpandSize = 15;
    if (!progress.statTracker) progress.statTracker = New<StatTracker>();
    StatTracker& counted = *progress.statTracker;
    for (List<std::string>* names : {&counted.oresGotten, &counted.moonsVisited, &counted.potionsBrewed, &counted.obelisksFound, &counted.guardsTalkedTo,
                                     &counted.dizaruzTalkedTo, &counted.zizavevareTalkedTo}) Supply(*names);

    MessageQueuer& log = *Tracker::ST->messageQueuer;
    log.tooltipAlerts = progress.tooltipAlerts;
    log.tooltipPointers = progress.tooltipPointers;
    if (const Handle<Object> scripts = Tracker::ST->universalInvoker)
        for (int i = 0; i < progress.invokerActivationCounts.Count() && i < scripts->ChildCount(); ++i)
            scripts->Child(i)->Get<Invoker>()->activationCount = progress.invokerActivationCounts[i];
}

// What worked on a hero or on a thing it wears works on, with the time that was left.
static void BringBackEffects(PartyController& party, EntityStats& stats) {
    const List<Ref<StatChangeBase>> onHero = stats.heroBase->statChangeBase;
    stats.statChangeBase = newList;
    if (onHero) for (const Ref<StatChangeBase>& effect : onHero) party.RegenerateStatChanges(stats, {}, effect);
    for (int place = 0; place < EntityStats::Place::count; ++place) {
        const Handle<ItemHolder> thing = stats.equipmentHolder->Child(place)->Get<ItemHolder>();
        if (!thing || thing->itemBase->prefabName == "blank_item_1-1" || !thing->itemBase->statChangeBase) continue;
        for (const Ref<StatChangeBase>& effect : thing->itemBase->statChangeBase.Copy()) party.RegenerateStatChanges({}, thing, effect);
    }
}

void Database::BringBackParty() {
    PartyController& party = *Tracker::ST->partyController;
    party.GenerateParty();
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        EntityStats& stats = *party.allCharacterStats[i];
        EntityController& body = *party.allCharacterControllers[i];
        if (stats.heroBase->entityState) body.entityState = stats.heroBase->entityState;
        party.allCharacterCC[i]->isDead = body.entityState->dead = stats.hitPoints <= 0;
        PadTo<std::string>(stats.myQuickChoices, 8, "Blank");
        stats.heroBase->myQuickChoices = stats.myQuickChoices;
        FeatController& traits = *body.combatController->featController;
        traits.allTraits = stats.skillsHolder->myTraits;
        stats.AssignTraits();
        BringBackEffects(party, stats);
        for (const char* moment : {"oneTime", "dayNightChange", "onItemChange", "moonRiseFall"}) traits.RunTraits(moment);
        stats.CalculateEquipmentBonuses();
        party.SetEmptyWeapon(stats);
    }
    party.SwapPlayerSprites();
    party.SetCharacterBuffPositions(true);
}

void Database::BringBackClock() {
    const VariableBase& progress = *Whole(*this)._myVariables;
    DayNightController& clock = *Tracker::ST->dayNightController;
    for (const char* field : {"currentTimeOfDay", "daysPassed", "dayTime", "nightTime", "dayNightLog"}) CopyField(progress, "_" + std::string(field), clock, field);
    clock.globalTime = clock.lastGlobalTime = progress._globalTime;
    clock.playTime = progress._playTime;
    clock.SetSceneType(NameOf(progress.m_locationState));
    clock.currentTimeTracker = clock.previousTimeTracker = int(HalfEven(clock.currentTimeOfDay * float(clock.cyclerPerDay)));
}

void Database::BringBackLeader() {
    const VariableBase& progress = *Whole(*this)._myVariables;
    PlayerController& leader = *Tracker::ST->playerController;
    leader.mySpriteRenderer->flipX = progress._flipX;
    ToggleLight& torch = *Tracker::ST->toggleLight;
    torch.avoidConditions = true;
    torch.torchStatus = !progress._torchStatus;     // so that lighting it, or putting it out, has all its effects
    torch.ToggleTorch(false);
    torch.avoidConditions = false;
    EntityState& state = *leader.myEntityController->entityState;
    state.hidden = !progress.hidden;                // likewise
    leader.ToggleStealth(false);
}

void Database::WatchQuests() {
    GameVariables& game = Variables();
    for (const Handle<QuestListener>& watcher : game.questListeners) if (watcher) watcher->Destroy();
    game.questListeners.Clear();
    for (int q = 0; q < game.myQuests.Count(); ++q) {
        const QuestBase& quest = *game.myQuests[q];
        for (int p = 0; p < quest.phases.Count(); ++p) {
            const Ref<QuestPhaseBase> phase = quest.phases[p];
            if (!phase->needsListener || phase->completed) continue;
            QuestListener& watcher = *Tracker::ST->gameManager->Add<QuestListener>();
            watcher.remainingNumTrigger = phase->numberNeeded;
            watcher.questLink = quest.questName;
            watcher.questNum = q;
            watcher.phaseNum = p;
            watcher.thisPhase = phase;
            game.questListeners.Add(watcher);
        }
    }
}

void Database::ShowGame() {
    UIController& shown = *Tracker::ST->uiController;
    const PartyController& party = *Tracker::ST->partyController;
    shown.questNum = Whole(*this)._questNum;
    shown.tooltipNum = Whole(*this)._myVariables->tooltipNum;
    shown.currentCharacter = party.partyMembers[0];
    shown.characterStats = party.allCharacterStats[0];
    if (shown.AreSettingsOpen()) shown.ToggleSettings();
    shown.aMenuIsOpen = shown.screenIsCoveredByMenu = shown.aFloatingMenuIsOpen = shown.talking = false;
    SceneController& scene = **SceneController::sceneController;
    scene.disableAllClicking = scene.clickingDeactivated = scene.dialogueOpen = false;
    Variables().SetDropDownsInteractable(true);
    if (shown.allInventorySlots && shown.advanceBy != Whole(*this)._myVariables->_inventoryExpandSize) shown.ToggleSlotSizes();
    shown.UpdateStatSlider();
}
