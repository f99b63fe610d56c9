/*
 * Brings newcomers into a battle that is already running, and turns or poses the one whose turn it
 * is. A creature is copied from a template, levelled, entered in the cycler's lists and given a
 * life bar. A summoned hero instead takes over the list places, the wards and the turn of the hero
 * who calls it. That exchange leans on the current* fields: they must name the old hero until the
 * lists are rewritten, and only then pass to the new one.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/EntityShadow.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SpawnEntites.h"

// ---- Creatures

Handle<Slider> CombatCycler::GiveSlider(CombatController& fighter, Vec3 size) {
    // Without a slider template it returns an empty handle before any list is touched, so the
    // lists of bars never grow by halves.
    UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (!controls.combatStatSlider) return {};
    statSliderCC.Add(fighter);
    const Handle<Object> bar = controls.combatStatSlider->Copy(controls.combatStatSlidersGroup);
    bar->name = fighter.object.name;
    bar->SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(fighter.object.Position()));
    bar->SetLocalScale(size);
    bar->SetActive(false);
    fighter.mySlider = bar->Get<Slider>();
    // The ID is the fighter's index in statSliderCC, which is why the fighter is added there
    // first. With three fighters already listed the count becomes 4 and the newcomer's ID is 3.
    controls.allEntitiesID.Add(statSliderCC.Count() - 1);
    controls.combatStatSliders.Add(fighter.mySlider);
    const Handle<TextGraphic> numbers = bar->Child(3)->Get<TextGraphic>();
    const EntityStats& stats = *fighter.entityStats;
    // Life may stand above the maximum, and then the larger number is shown twice: 30 of 25 reads
    // "30 / 30".
    numbers->text = NumberText(stats.totalHitPoints) + " / " + NumberText(std::max(stats.totalHitPoints, stats.totalMaxHP));
    shown.sliderHPIndicators.Add(numbers);
    return fighter.mySlider;
}

static Handle<Object> TemplateFor(const std::string& name, bool isEnemy) {
    // Only the party's side looks among the characters first, and it falls back to the monsters
    // when no such template exists. An enemy comes from the monsters even if a character has the
    // same name.
    const std::string hero = "Prefabs/Characters/" + name;
    return Content::Template(!isEnemy && Content::HasTemplate(hero) ? hero : "Prefabs/Monsters/" + name);
}

Handle<Object> CombatCycler::AddEntity(const std::string& entityName, Vec3 addLocations, Vec3, const std::string& heroOrEnemy, int startLayer, float summoningBonus) {
    const bool isEnemy = heroOrEnemy == "enemy";
    const Handle<Object> origin = TemplateFor(entityName, isEnemy);
    if (!origin) { Log::Warning("There is no \"", entityName, "\" to join the battle."); return {}; }
    // The flag is up only during the copy, so just what runs inside Copy can see it.
    combatAbilities->activelySummoning = true;
    Object& arrival = *origin->Copy(addLocations);
    combatAbilities->activelySummoning = false;
    CombatController& fighter = *arrival.Get<CombatController>();
    EntityController& body = *fighter.entityController;
    EntityStats& stats = *fighter.entityStats;
    EntityState& state = *body.entityState;

    // The bonus has to be in LVL before LevelMonster runs, or the creature would be levelled
    // without it.
    stats.LVL += summoningBonus;
    fighter.heroSummoned = !isEnemy;
    fighter.summoned = true;
    fighter.dropItems = !isEnemy;
    stats.LevelMonster();
    GiveTraits(fighter);
    state.sleepingAtCombat = false;
    fighter.disableAfterRun = true;
    if (state.sleeping) {
        // Only a sleeper is moved: x and y go through HalfEven while z stays as given. Its stored
        // pos is then brought in line with the object.
        arrival.SetPosition({HalfEven(Vec2(addLocations)), addLocations.z});
        fighter.pos = arrival.Position();
    }
    fighter.combatCycler = *this;
    NameAfter(arrival, entityName);
    RollInitiative(stats);
    TakePlace(fighter, 60);
    if (isEnemy) TakeEnemySide(fighter);
    else heroesList.Add(arrival);
    // The name must be filled before the life bar is handled, because the monster's record is
    // looked up by it.
    if (fighter.featController->myPrefabName.empty()) fighter.featController->myPrefabName = origin->name;
    BeginTraits(fighter);
    // The bar is made in any case but stays hidden, and out of activeSliders, unless the record
    // says that this monster's life is known.
    if (const Handle<Slider> life = GiveSlider(fighter, {0.9f, 0.15f, 1}); life && Parser::GetMonsterBase(fighter.featController->myPrefabName)->knowHP) {
        life->object.SetActive(true);
        activeSliders.Add(life);
    }
    // ReplaceInLists uses one index for both of these lists, so they have to grow together and in
    // the same order.
    allCombatController.Add(fighter);
    allEntityStats.Add(stats);

    body.FeelGround(arrival.Position());
    if (body.waterFading) fighter.Run(fighter.FadeWater());
    fighter.SetMainLayers(float(startLayer));
    // The layer is set at once and asked for again through a delayed call. That call names the
    // method in a string, so a rename must reach it too.
    Run(FramDelayFunction(fighter, "SetMainLayers", startLayer));
    fighter.combatStartPosition = arrival.Position();
    if (state.sleeping) fighter.Run(fighter.InitiateStaticEntry());
    AddHiddenFrame(fighter);
    return arrival;
}

// ---- A hero for a hero

template <class T> static void PutAt(const List<T>& list, int place, const T& newcomer) { if (place >= 0 && place < list.Count()) list[place] = newcomer; }

void CombatCycler::ReplaceInLists(CombatController& hero) {
    PartyController& party = *partyController;
    const Handle<Object> newcomer = hero.object, old = currentEntity;
    // All three places are looked up before anything is overwritten, since the old hero can't be
    // found in a list once the newcomer stands there. PutAt skips a place below 0 or past the end,
    // so a list of four accepts 0 to 3. The member's place stays in swappedIndex for the equipping
    // and the portrait.
    const int member = swappedIndex = party.partyMembers.IndexOf(old), fighter = party.allCharacterCC.IndexOf(currentEntityController), turn = allEntitiesList.IndexOf(old);
    PutAt(party.partyMembers, member, newcomer);
    PutAt(database->_heroBase, member, hero.entityStats->heroBase);
    PutAt(party.allCharacterCC, fighter, {hero});
    PutAt(party.allCharacterControllers, fighter, hero.entityController);
    PutAt(party.allCharacterStats, fighter, hero.entityStats);
    PutAt(allEntitiesList, turn, newcomer);
    PutAt(allCombatController, turn, {hero});
    PutAt(allEntityStats, turn, hero.entityStats);
    PutAt(allLivingEntitiesList, allLivingEntitiesList.IndexOf(old), newcomer);
    PutAt(heroesList, heroesList.IndexOf(old), newcomer);
    // currentEC still belongs to the old hero here; TakeOverTurn changes it later.
    currentEC->SetEnabled(false);
}

// Relies on swappedIndex, so ReplaceInLists must have run before.
void CombatCycler::EquipSummoned(CombatController& hero, const std::string& heroName) {
    PartyController& party = *partyController;
    EntityStats& stats = *hero.entityStats;
    party.characterStats = stats;
    database->CopyHeroValues(*Parser::GetHeroBase(database->_heroBaseCollection, heroName), stats);
    party.TeachBeginnings(swappedIndex);
    party.GeneratePlayerItems(hero.object, swappedIndex);
    for (const Handle<Object>& thing : stats.equipmentHolder->Children()) thing->SetActive(false);
    party.MakeSpellsAvailable(hero.object);
    party.AssignTrueNames();
    party.AssessMaxDrainStats();
    stats.AssignWearableItems();
    party.MakeReady(stats);
    // Weapon and shield are taken from the holder last, after the items have been generated and
    // assigned.
    hero.myWeapon = stats.equipmentHolder->Child(EntityStats::Place::Weapon);
    hero.myShield = stats.equipmentHolder->Child(EntityStats::Place::Shield);
}

void CombatCycler::TakeOverTurn(CombatController& hero) {
    // These four fields describe one combatant and must change together.
    currentEntity = hero.object;
    currentEntityController = hero;
    currentEntityStats = hero.entityStats;
    currentEC = hero.entityController;
    const List<Ref<Sprite>>& pictures = hero.entityController->mySprites;
    if (swappedIndex < Shown().ui_SlotImages.Count() && !pictures.IsEmpty()) Shown().ui_SlotImages[swappedIndex]->sprite = pictures[0];
    // The old hero's turn is broken off first: its end check is stopped and both flags are
    // cleared, so that StartTurnCycle begins afresh for the newcomer.
    turnEndAssesser.Stop();
    turnInProgress = turnAffectingActionInProgress = false;
    Log::Line("cyclTurn at 11");
    StartTurnCycle();
}

void CombatCycler::SummonHero(const std::string& heroName) {
    Log::Line("Summoning Hero");
    // Checked before anything changes, so an unknown name leaves the battle and summoningHero as
    // they were.
    if (!Parser::GetHeroBase(database->_heroBaseCollection, heroName)) { Log::Warning("There is no hero \"", heroName, "\" to be called into the battle."); return; }
    summoningHero = true;
    const Vec3 place = currentEntity->Position();
    if (const Handle<Object> flash = Content::Template("Prefabs/Effects/summon_hero_1-1")) flash->Copy({Vec2(place), 10});
    Sounds().Play(Cues::creatureArrives);
    // Kept in a local because currentEntity will name the newcomer after TakeOverTurn, while the
    // old hero still has to be set aside.
    const Handle<Object> old = originalSwap = currentEntity;
    DropTorch(*currentEntityController);
    Run(GF::ChangeSizeOverTime(old, 15, 0, 0.25f, false));
    RemoveAllAurasFromEntity(*old);
    LeaveSpellsToBearers(*old);

    const Handle<Object> newcomer = swappedCharacter = Get<SpawnEntites>()->SpawnCharacter(heroName, {});
    CombatController& hero = *newcomer->Get<CombatController>();
    const Handle<CombatController> former = currentEntityController;
    // Wards outlive the exchange, and the newcomer counts as their caster from now on.
    for (const Handle<WardController>& ward : Wards().wardControllers) if (ward && ward->caster == old) ward->caster = newcomer;
    ReplaceInLists(hero);
    hero.combatCycler = *this;
    hero.disableAfterRun = true;
    hero.entityController->mySpriteRenderer->sortingOrder = 60;
    EquipSummoned(hero, heroName);
    ReadyHero(hero);
    hero.combatStartPosition = hero.defaultStartPosition;
    if (hero.entityController->entityShadows) hero.entityController->entityShadows->playerLight = combatTorchImage;
    RollInitiative(*hero.entityStats);
    JoinAgain(hero);
    // The newcomer was spawned without a place of its own; object and pos both get the old hero's,
    // noted before the exchange.
    newcomer->SetPosition(place);
    hero.pos = place;
    BeginHeroTraits(hero);
    newcomer->SetLocalScale({0.1f, 0.1f, 1});
    Run(GF::ChangeSizeOverTime(newcomer, 15, 1, 0.25f, false));
    TakeOverTurn(hero);

    if (const Handle<Object> button = Shown().InBattle().combatSummonButton) button->Get<Button>()->interactable = false;
    // The old hero is moved away and its controller disabled, but it isn't destroyed here, and
    // originalSwap still refers to it.
    old->SetPosition({100, 100, -1});
    former->SetEnabled(false);
    if (hero.entityController->myCollider) hero.entityController->myCollider->SetEnabled(true);
    hero.entityController->anim->speed = 1;
    AddHiddenFrame(hero);
    CheckForAuras(hero, false, {});
    summoningHero = false;
}

// ---- Poses

void CombatCycler::InitiateTaunt() {
    CombatController& fighter = *currentEntityController;
    // The stance is ended before the taunt is switched on, and the offsets of weapon and shield
    // change with it so that both follow the pose.
    fighter.ToggleStanceOff();
    fighter.anim->SetBool(ParameterIds::taunt, true);
    fighter.weaponOffsetHolder = fighter.weaponOffsetTaunt;
    fighter.shieldOffsetHolder = fighter.shieldOffsetTaunt;
    fighter.positionIteration = 1;
    fighter.anim->SetEnabled(true);
    currentEC->mySpriteRenderer->SetEnabled(true);
    if (currentEC->myShadowSpriteRenderer) currentEC->myShadowSpriteRenderer->SetEnabled(true);
}

void CombatCycler::FlipCharacter() {
    // Nobody turns in the middle of an ability, while an answer is awaited, or when rooted or
    // stunned.
    if (abilityInProgress || waitingForResponse || currentEntityStats->rooted || currentEntityStats->stunned) return;
    EntityController& body = *currentEC;
    body.mySpriteRenderer->flipX = !body.mySpriteRenderer->flipX;
    // The shadow reverses its own flip, while the outline copies the body's. A shadow that starts
    // opposite to the body therefore stays opposite.
    if (body.myShadowSpriteRenderer) body.myShadowSpriteRenderer->flipX = !body.myShadowSpriteRenderer->flipX;
    if (body.outlinerSpriteRenderer) body.outlinerSpriteRenderer->flipX = body.mySpriteRenderer->flipX;
    currentEntityController->FlipOutliners();
    currentEntityController->FlipWeapon();
}
