/*
 * Decides what wards do to the fighters in them, lets wards run out, and turns worn items into
 * auras. Wards are held in two lists with matching indices, allWards for the tiles and
 * wardControllers for the behaviour, and an entry of the latter may be empty.
 * CheckForWardInteraction first ends effects tied to wards the fighter has left, then enacts those
 * it stands in and resolves the gathered hits together. Countdowns walk copies of the list, since
 * a ward can vanish when it runs out.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/AuraBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Tilemap.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "world/EntityController.h"

using WardType = WardController::WardType;

// ---- Whoever stands in a ward

// These act on everybody; the others only on those who shun them.
static bool ActsOnAll(WardType type) {
    for (const WardType one : {WardType::Poison, WardType::Fire, WardType::ArmorRating, WardType::ResistMagic, WardType::Slow, WardType::Aura}) if (type == one) return true;
    return false;
}

static void EndEffectsOf(const Object& ward, const EntityStats& stats) {
    for (const Handle<StatChange>& change : stats.statChange.Copy())
        if (change && change->requiresWard.OrNull() == &ward) change->ReturnStatsToNormal();
}

bool CombatCycler::CheckForWardInteraction(EntityController& entityC) {
    WardMasterController& wards = Wards();
    EntityStats& stats = *entityC.entityStats;
    // The result tells whether the fighter has no hit points left, here as at the end, so a caller
    // learns of a death without asking again.
    if (!entityC.combatController->IsPresent()) return stats.totalHitPoints <= 0;
    // The lists are shared between calls. Anything left from the previous fighter would otherwise
    // be counted among this one's hits.
    combatCalculator->attackers.Clear();
    wards.abilityAttackers.Clear();
    wards.spellAttackers.Clear();
    wards.stackedWardSpells.Clear();
    wards.stackedWardAbilities.Clear();
    const auto isWithin = [&](int ward) { return wards.Covers(ward, entityC.object.Position()); };
    for (int i = 0; i < wards.allWards.Count(); ++i) if (wards.wardControllers[i] && !isWithin(i)) EndEffectsOf(wards.wardControllers[i]->object, stats);
    for (int i = 0; i < wards.allWards.Count(); ++i) {              // what one has just ended may begin anew in another
        const Handle<WardController> ward = wards.wardControllers[i];
        if (!ward || !isWithin(i)) continue;
        // Fire reaches whoever stands in it, while a type outside that list needs its name among
        // the fighter's avoidanceTypes.
        if (!ActsOnAll(ward->m_WardType) && !entityC.avoidanceTypes.Contains(NameOf(ward->m_WardType))) continue;
        if (initializing) wards.startingWards.Add(wards.allWards[i]);
        ward->EnactEffect(*entityC.combatController);
    }
    // Enacting may only have stacked spells or abilities, so their hits are tried once, after the
    // last ward has been looked at.
    if (!wards.stackedWardSpells.IsEmpty() || !wards.stackedWardAbilities.IsEmpty()) {
        Log::Line("Initiating Ward Hits");
        wards.AttemptToHit(*entityC.combatController);
    }
    return stats.totalHitPoints <= 0;
}

void CombatCycler::CheckWardimers() {
    Log::Line("Checking Ward Timers");
    const List<Handle<WardController>> all = Wards().wardControllers.Copy();
    // Wards count by their caster's turns, so this must run while currentEntity is still that
    // caster. PassOver calls it before moving on for this reason.
    for (int i = all.Count() - 1; i >= 0; --i) if (all[i] && all[i]->caster && all[i]->caster == currentEntity) all[i]->CycleDown();
}

void CombatCycler::AddWardTypeToMyAvoidanceTilemaps(EntityController& myEC) {
    Log::Line("Checking for missing wards in my avoidance list");
    const WardMasterController& wards = Wards();
    for (int i = 0; i < wards.allWards.Count(); ++i) {
        const Handle<Tilemap> tiles = wards.allWards[i];
        // Fighters shun types, but CheckForProhibitedTerrain looks through tilemaps. This carries
        // new wards over into that list, each one once.
        if (wards.wardControllers[i] && myEC.avoidanceTypes.Contains(NameOf(wards.wardControllers[i]->m_WardType)) && !myEC.avoidanceTilemaps.Contains(tiles))
            myEC.avoidanceTilemaps.Add(tiles);
    }
}

// ---- Auras of worn things

void CombatCycler::CheckForAuras(CombatController& thisCC, bool doOnHit, Handle<EntityStats> defenderStats) {
    if (!thisCC.IsPresent()) return;
    for (const Ref<ItemBase>& item : thisCC.entityStats->myWornEquipmentIB.Copy()) {
        if (!item || item->auraName.empty()) continue;
        const Ref<AuraBase> aura = Parser::GetAuraBase(database->defaultSkillsHolder->myAuras, item->auraName);
        if (!aura) { Log::Error("There is no aura \"", item->auraName, "\" for ", item->prefabName, "."); continue; }
        bool isPresent = false;
        // The same item is looked for among the standing wards, so an aura is not laid twice
        // unless it allows multiples. One that deploys on a hit also waits for a call with
        // doOnHit.
        for (const Handle<WardController>& ward : Wards().wardControllers) isPresent |= ward && ward->auraItem == item;
        if ((isPresent && !aura->allowMultiples) || (aura->deployOnHit && !doOnHit)) continue;
        combatAbilities->ApplyItemAura(*thisCC.entityStats, defenderStats, item, aura);
    }
}

void CombatCycler::RemoveAuraFromEntity(Object& toRemoveFrom, WardController& toRemove) {
    if (toRemove.caster.OrNull() != &toRemoveFrom || !toRemove.auraLink || toRemove.auraLink->skillName.empty()) return;
    // With no time left, the ward is ended by its own countdown instead of being removed here
    // directly.
    toRemove.timeLimit = 0;
    toRemove.CycleDown();
}

void CombatCycler::RemoveAllAurasFromEntity(Object& toRemoveFrom) {
    const List<Handle<WardController>> all = Wards().wardControllers.Copy();
    for (int i = all.Count() - 1; i >= 0; --i) if (all[i]) RemoveAuraFromEntity(toRemoveFrom, *all[i]);
}

// ---- Ground that somebody refuses. Places of the set-up count from 1.

bool CombatCycler::CheckForProhibitedTerrain(const Object& prohibitedEntity, Vec3 placementLocation) const {
    const EntityController& body = *prohibitedEntity.Get<EntityController>();
    for (const Handle<Tilemap>& map : body.avoidanceTilemaps) {
        if (!map) continue;
        const Handle<Object> parent = map->object.Parent();
        const int offset = parent ? int(parent->LocalPosition().x) : 0;
        // The position is turned into a cell of the map. For a place at (5, 7) and a parent
        // shifted by 2, the cell is (5 - 1 - 2, 7 - 1) = (2, 6). Only a shift along x is allowed
        // for.
        const Ref<Tile> tile = map->TileAt({int(placementLocation.x) - 1 - offset, int(placementLocation.y) - 1, 0});
        // Lying on a shunned map is not enough: the tile's name must be among the avoidanceTiles
        // too.
        if (tile && body.avoidanceTiles.Contains(tile->name)) return true;
    }
    return false;
}
