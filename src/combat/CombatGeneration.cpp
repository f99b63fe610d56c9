/*
 * Brings party, allies and enemies onto the field, gives them their traits and starting places,
 * and sorts them into the order of turns. Each generator fills the shared entity lists as it goes,
 * and DetermineInitiativeOrder then sorts them by rolledInitiative, so it has to run after the
 * generators. Names, places and traits depend on one another, which fixes the order of steps for
 * each fighter. The last part enlarges brutes for drawing and shrinks them again before the next
 * frame's work.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/FollowBobController.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// ---- What everybody goes through

void CombatCycler::RollInitiative(EntityStats& stats) const { RollInitiative(stats, stats.initiative); }
// Five to either side: an initiative of 12 rolls between 7 and 17. The result replaces any earlier
// roll, so bonuses must be added afterwards.
void CombatCycler::RollInitiative(EntityStats& stats, float around) const { stats.rolledInitiative = Random::Real(around - 5, around + 5); }

void CombatCycler::GiveTraits(CombatController& fighter) {
    // The link to the battle is set before traits are assigned, so that it is there if a trait
    // asks for it.
    fighter.featController->combatCycler = *this;
    fighter.entityStats->AssignTraits();
    fighter.entityStats->LevelExtra();
}

void CombatCycler::BeginTraits(CombatController& fighter) {
    FeatController& traits = *fighter.featController;
    traits.RunTraits("oneTime");
    if (traits.baseStatChange) traits.baseStatChange->Initiate();
    fighter.lastSpecialUsed = {""};
    // Lore is worked out once per kind. Name and value go into two lists at the same index, so
    // they must be added to together.
    if (!loreBoostName.Contains(traits.myPrefabName)) {
        loreBoostName.Add(traits.myPrefabName);
        loreBoostValue.Add(generateMonsterRoster->GetLoreBonus(traits.myPrefabName, NameOf(traits.m_CreatureType), NameOf(traits.m_CreatureTypeSecondary), NameOf(traits.m_BodyType)));
    }
    // Takes over the object's name, so NameAfter must have been called before.
    fighter.entityStats->myBuffer->name = "entityBuffer_" + fighter.object.name;
}

// The number follows the kind directly: "rat_1-1" with the counter at 7 becomes "rat_1-17". The
// counter is shared by allies and monsters.
void CombatCycler::NameAfter(Object& fighter, std::string_view kind) { fighter.name = std::string(kind) + std::to_string(numberIterator++); }

void CombatCycler::AddHiddenFrame(CombatController& fighter) {
    // A fighter who already has a frame keeps it, as heroes may from an earlier battle. It is
    // still added to hiddenOutliners, which needs it in each battle.
    if (!fighter.behindSomethingSR) {
        const Handle<Object> frame = combatAbilities->CreateHiddenOutliner(fighter);
        frame->name = "hiddenFrame";
        fighter.behindSomethingSR = frame->Get<SpriteRenderer>();
    }
    hiddenOutliners.Add(fighter.behindSomethingSR);
    fighter.behindSomethingSR->object.SetActive(false);
}

void CombatCycler::Appear(CombatController& fighter, Color flash) {
    if (!noNewMonsters) return;
    fighter.object.SetPosition(fighter.combatStartPosition);
    // Set along with the object's place. If the two differed, the fighter would count as walking.
    fighter.pos = fighter.combatStartPosition;
    OutlineFlash{.fighter = fighter, .outline = fighter.entityController->outlinerSpriteRenderer, .color = flash, .seconds = 3}.Start();
}

void CombatCycler::HideQuickSlots() {
    if (quickSlots) quickSlots->SetActive(false);
    Shown().quickSlotStatus = false;
}

void CombatCycler::TakePlace(CombatController& fighter, int sortingOrder) {
    EntityController& body = *fighter.entityController;
    // The body is enabled and its collider then switched off, while the fighter joins both the
    // full list and that of the living.
    body.SetEnabled(true);
    fighter.SetEnabled(true);
    if (body.myCollider) body.myCollider->SetEnabled(false);
    body.mySpriteRenderer->sortingOrder = sortingOrder;
    allEntitiesList.Add(fighter.object);
    allLivingEntitiesList.Add(fighter.object);
}

// Enemies are kept as objects and as controllers, in allEnemies lists and in enemies lists. All
// four are filled here together, in the same order.
void CombatCycler::TakeEnemySide(CombatController& fighter) {
    allEnemiesList.Add(fighter.object);
    allEnemiesCC.Add(fighter);
    enemiesList.Add(fighter.object);
    enemiesCControllers.Add(fighter);
}

// ---- The party

// A hero leaves the ways of the road behind.
void CombatCycler::ReadyHero(CombatController& hero) {
    EntityController& body = *hero.entityController;
    hero.SetEnabled(true);
    hero.fled = hero.hasMoved = false;
    hero.positionIteration = 0;
    body.anim->SetBool("PlayingMusic", false);
    body.anim->SetBool("Sleeping", false);
    body.entityState->sleeping = false;
    if (const Handle<Object> blocker = hero.entityStats->myBuffer) blocker->SetLocalScale({1, 1, 1});       // whom it made room for is gone
    // Started by hand and then disabled: the body is set up anew, but its own updates from the
    // road do not go on during battle.
    body.Start();
    body.SetEnabled(false);
    body.inCombat = true;
    hero.featController->combatCycler = *this;
}

void CombatCycler::JoinAgain(CombatController& hero) {
    // Someone who has never been in a battle has nothing to enable again and is left alone.
    if (!hero.iveBeenActivatedAlready) return;
    if (hero.entityController->entityShadows) hero.entityController->entityShadows->Created();
    hero.ReEnable();
}

void CombatCycler::BeginHeroTraits(CombatController& hero) {
    Log::Line("Running Traits from Hero Setup for: ", hero.object.name);
    hero.featController->RunTraits("oneTime");
    hero.entityStats->myBuffer->name = "entityBuffer_" + hero.object.name;
    hero.lastSpecialUsed = {""};
    // Comes last, when traits are in place. If noNewMonsters is not set, Appear does nothing and
    // the hero stays where PlaceHero put it.
    Appear(hero, {0, 1, 1, 0.3f});
}

// Woken up in camp it stands where it slept; on the way it comes in from the left.
void CombatCycler::PlaceHero(CombatController& hero, int member) {
    // The party's chosen camp places come first; without any, the tiles around serve instead.
    const List<Vec3>& camp = partyController->campPlacement.IsEmpty() ? surroundingTiles : partyController->campPlacement;
    // A member beyond the number of camp places falls back to the formation. With 4 places, member
    // 4, the fifth, comes in that way even after an ambush.
    if (!Variables().ambushed || member >= camp.Count()) entityStartPosition = GatherFormationInfo(hero);
    else {
        entityStartPosition = hero.combatStartPosition = {Vec2(camp[member]), -1};
        hero.movementList = {entityStartPosition};
        // Keeps props off the tile, provided that the field is dressed after the party has been
        // placed.
        preservedTiles.Add(entityStartPosition);
    }
    hero.object.SetPosition(entityStartPosition);
}

// Those in front of the formation are quicker to move.
void CombatCycler::AddFormationBonus(EntityStats& stats, const std::string& name) const {
    static constexpr float bonusOfColumn[] = {-3, -1, 1, 3};
    const List<std::string>& formation = Progress().formationNames;
    // The formation has four columns, and a slot's remainder picks the bonus: slot 3 gives 3, and
    // slot 6 is column 2 and gives 1.
    for (int slot = 0; slot < formation.Count(); ++slot) if (formation[slot] == name) stats.rolledInitiative += bonusOfColumn[slot % 4];
}

void CombatCycler::GeneratePartyAssets() {
    Log::Line("Generating Party Assets");
    if (!partyController->allCharacterControllers.IsEmpty()) partyController->allCharacterControllers[0]->mySpriteRenderer->SetEnabled(true);
    for (int i = 0; i < partyController->partyMembers.Count(); ++i) {
        // Members, stats and controllers are parallel lists, and i must fit all of them. Skipping
        // the fallen therefore does not shift it.
        Object& member = *partyController->partyMembers[i];
        EntityStats& stats = *partyController->allCharacterStats[i];
        CombatController& hero = *partyController->allCharacterCC[i];
        EntityController& body = *partyController->allCharacterControllers[i];
        // Whoever cannot stand is only noted down, and joins neither the lists nor the order of
        // turns.
        if (!stats.Stands()) { heoroesStartedDead.Add(member); continue; }
        ++heroesAtStart;
        member.SetActive(true);
        ReadyHero(hero);
        body.anim->SetFloat(ParameterIds::moveX, 0);
        body.anim->SetFloat(ParameterIds::moveY, 0);
        if (body.actionAlert) body.actionAlert->Destroy();
        if (stats._ItemWeapon && !Things::IsBlank(stats._ItemWeapon)) stats._ItemWeapon->SetActive(true);
        if (body.entityShadows) {
            if (const Handle<FakeRimLighting> rim = body.entityShadows->fakeRimLighting; rim && rim->object.Parent()) rim->object.Parent()->SetActive(true);
            body.entityShadows->playerLight = combatTorchImage;
        }
        PlaceHero(hero, i);
        // The roll must come before the formation bonus, which it would otherwise overwrite.
        RollInitiative(stats);
        AddFormationBonus(stats, member.name);
        for (const List<Handle<Object>>& list : {allEntitiesList, allLivingEntitiesList, heroesList}) list.Add(member);
        JoinAgain(hero);
        BeginHeroTraits(hero);
        AddHiddenFrame(hero);
        // Followers are moved once their hero has its final place, or they would stay behind on
        // the road.
        for (const Handle<FollowBobController>& follower : body.followers) if (follower) follower->object.Parent()->SetPosition(member.Position());
    }
}

// ---- Those who came along, and those who wait for them

void CombatCycler::GenerateAlliedAssets() {
    // Rises with each ally, so that no two of them share a drawing order and flicker where they
    // overlap.
    int sortingOrder = 60;
    for (const std::string& kind : generateMonsterRoster->allyRoster) {
        Log::Line("{}{}{}{}{}{} Generating Ally: ", kind, " {}{}{}{}{}{}");
        const Handle<Object> origin = Content::Template("Prefabs/Monsters/" + kind);
        // An unknown kind costs only that one ally; the rest of the roster is still made.
        if (!origin) { Log::Warning("{}{}{}{}{}{} Could not find ally: ", kind, " {}{}{}{}{}{}"); continue; }
        Object& ally = *origin->Copy(origin->Get<CombatController>()->combatStartPosition);
        CombatController& fighter = *ally.Get<CombatController>();
        EntityController& body = *fighter.entityController;
        heroesList.Add(ally);
        alliesList.Add(ally);
        // Must be filled in before BeginTraits, which looks up the lore bonus by this name.
        if (fighter.featController->myPrefabName.empty()) fighter.featController->myPrefabName = kind;
        const Vec3 entry = GatherFormationInfo(fighter);
        // Without a free spot an ally is still let in, from a fixed place to the left. A monster
        // in the same case is removed.
        entityStartPosition = entry == noSpot ? Vec3{-10, 0, -1} : entry;           // it comes in like the party then
        fighter.combatStartPosition = {-1, 0, -1};
        takenSpaces.Add(fighter.combatStartPosition);
        GiveTraits(fighter);
        // A sleeper lies at its goal from the start; the others begin at the entry point and come
        // in.
        ally.SetPosition(body.entityState->sleeping ? fighter.combatStartPosition : entityStartPosition);
        fighter.pos = ally.Position();
        fighter.fullAuto = true;
        NameAfter(ally, kind);
        TakePlace(fighter, sortingOrder++);
        RollInitiative(*fighter.entityStats);
        BeginTraits(fighter);
        body.CheckFlip(0, ally.Position().x);
        AddHiddenFrame(fighter);
    }
    HideQuickSlots();
}

// "rat_1-1" is a rat, "rat_1-1/Brute/0.5" one that is half as large again.
void CombatCycler::GenerateEnemiesAssets() {
    int sortingOrder = 60;
    for (const std::string& entry : generateMonsterRoster->monsterRoster) {
        const std::vector<std::string_view> parts = Parts(entry);
        const std::string kind(parts[0]);
        const Handle<Object> origin = Content::Template("Prefabs/Monsters/" + kind);
        if (!origin) { Log::Warning("{}{}{}{}{}{} Could not find monster: ", kind, " {}{}{}{}{}{}"); continue; }
        Object& monster = *origin->Copy(origin->Get<CombatController>()->combatStartPosition);
        CombatController& fighter = *monster.Get<CombatController>();
        EntityController& body = *fighter.entityController;
        // The third part is what is added to the normal size: "0.5" gives 1.5. It is set before
        // the traits, so that they can already see a brute.
        if (parts.size() > 2) fighter.brute = GF::FixParse(parts[2]) + 1;
        GiveTraits(fighter);
        NameAfter(monster, kind);
        const Vec3 start = entityStartPosition = GatherFormationInfo(fighter);
        // Tested before the monster joins any list of fighters, so destroying it here leaves no
        // dead entries behind.
        if (start == noSpot) {
            Log::Line("DESTROYED: ", monster.name, " !!!!!!!!!!!!!!!!!!!!!!!");
            monster.Destroy();
            continue;
        }
        Log::Line("Started: ", monster.name, " at: ", start);
        Log::Line("Sending to: ", monster.name, " at: ", fighter.combatStartPosition);
        monster.SetPosition(body.entityState->sleeping ? fighter.combatStartPosition : start);
        TakePlace(fighter, sortingOrder++);
        TakeEnemySide(fighter);
        // Names starting with "weak" roll around -100, between -105 and -95, and so act after
        // everybody with an ordinary initiative.
        RollInitiative(*fighter.entityStats, kind.starts_with("weak") ? -100 : fighter.entityStats->initiative);
        if (fighter.featController->myPrefabName.empty()) fighter.featController->myPrefabName = kind;
        BeginTraits(fighter);
        Appear(fighter, {1, 0, 0, 0.3f});
        body.CheckFlip(0, object.Position().x);
        AddHiddenFrame(fighter);
    }
    HideQuickSlots();
}

// ---- Who moves when

void CombatCycler::DetermineInitiativeOrder() {
    const List<Handle<EntityStats>> order(newList);
    for (const Handle<Object>& one : allEntitiesList) order.Add(one->Get<EntityStats>());
    // The roll spans 10, so 11 more lifts a monster clear of heroes with the same initiative: at
    // 10 it gets 16 to 26, they 5 to 15 before the formation bonus.
    if (Variables().ambushed) for (const Handle<EntityStats>& stats : order) if (stats->isMonster) stats->rolledInitiative += 11;
    order.Sort([](const Handle<EntityStats>& a, const Handle<EntityStats>& b) { return a->rolledInitiative > b->rolledInitiative; });
    // These two lists are emptied and refilled in the new order. The stats and controller lists
    // below are only added to, so they must be empty when this is called.
    allEntitiesList.Clear();
    allLivingEntitiesList.Clear();
    for (const Handle<EntityStats>& stats : order) {
        allEntitiesList.Add(stats->object);
        allLivingEntitiesList.Add(stats->object);
        allEntityStats.Add(stats);
        allCombatController.Add(stats->entityController->combatController);
    }
}

// ---- Brutes

static void Resize(CombatController& brute, float size, float lift) {
    // Used in both directions: size and lift for growing, then 1 and the negative lift for going
    // back.
    EntityController& body = *brute.entityController;
    brute.object.SetLocalScale({size, size, 1});
    brute.object.SetPosition(brute.object.Position() + Vec3(0, lift));
    if (body.waterOverlay) body.waterOverlay->object.SetLocalScale({1, size, 1});
    // Remembers whether the brute is raised at present. Both callers test this, so the lift is
    // neither added nor taken away twice.
    brute.wasOffsetThisFrame = size != 1;
}

void CombatCycler::MakeBrutesBig() {
    for (const Handle<CombatController>& one : allCombatController) {
        if (!one || one->brute <= 1 || one->wasOffsetThisFrame) continue;
        // Scaling goes out from the middle, so the brute is raised by half of what it gained: 1.5
        // lifts it by 0.25 and its feet stay put.
        Resize(*one, one->brute, (one->brute - 1) * 0.5f);
        // The rim light has to follow the new size at once, or it would be drawn for the small
        // figure.
        if (const Handle<EntityShadow> shadow = one->entityController->entityShadows; shadow && shadow->fakeRimLighting) shadow->fakeRimLighting->AfterUpdate();
    }
}

void CombatCycler::MakeBrutesSmall() {
    // Takes off exactly the lift that was added. The brute value must therefore not change between
    // the two calls.
    for (const Handle<CombatController>& one : allCombatController)
        if (one && one->brute > 1 && one->wasOffsetThisFrame) Resize(*one, 1, (one->brute - 1) * -0.5f);
}

void CombatCycler::StandOnTiles() {
    // Shrinks only after AfterUpdate has set the stage to 2. Calling this again in the same frame
    // does nothing.
    if (bruteStage == 2) MakeBrutesSmall();
    bruteStage = 1;
}
