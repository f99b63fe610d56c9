/*
 * Keeps a member's worn things in step in three places: the children of its equipment holder,
 * where the index is the place, the handles and lists in EntityStats, and the fighter's weapon and
 * shield. RegenerateEquipSetup fills each place, with a blank item where nothing is worn, and
 * SetEmptyWeapon turns a blank weapon into the natural one. The rest hangs buff holders on the
 * members or the leader and copies the first member's outlines and effect pictures onto the
 * leader. Those copies are listed in extraOutliners, which the next matching empties before it
 * copies again.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WeaponController.h"
#include "core/ParameterIds.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EffectController.h"
#include "presentation/ImageMatcher.h"
#include "presentation/LayerPositionMatcher.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/Things.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// Both a prefab name and a mark: a worn weapon with this name counts as empty hands, so whoever
// makes a blank item has to leave it this exact name.
static constexpr const char* blankName = "blank_item";
using Place = EntityStats::Place;

static Handle<CombatController> FighterOf(const EntityStats& stats) { return stats.entityController ? stats.entityController->combatController : nullptr; }

void PartyController::Created() {
    // FindSeats casts its lines with this mask. It is set before the early return, so it is filled
    // even where a party manager exists already.
    ignoreMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "Gates", "Holding", "ExitLayers", "HeroBlocker"});
    if (partyManagerExists) return;
    partyManagerExists = true;
    database = Tracker::ST->database;
}

// ---- Things worn

void PartyController::AssignWearableItems(EntityStats& stats) {
    const SceneController& scene = **SceneController::sceneController;
    if (scene.inCombat && !scene.combatCycler->handlingInventory) return;
    // A place is known by its child index. With one child missing, those behind it would each be
    // taken for the place before.
    if (stats.equipmentHolder->ChildCount() < EntityStats::Place::count) return;      // the weapon is still in the hand that fought
    stats.AssignWearableItems();
    // A natural weapon bears its own prefab name, so fists count as a weapon here once
    // SetEmptyWeapon has run.
    if (const Handle<CombatController> fighter = FighterOf(stats)) fighter->hasWeapon = stats._ItemWeapon->name != blankName;
    for (const Handle<Object>& worn : stats.equipmentHolder->Children()) worn->SetActive(false);
    // A dog wears such teeth around its neck.
    if (const Ref<ItemBase> onHead = Things::RecordOf(stats._ItemHead); stats.object.name == "Zezu" && onHead->prefabName == "ashkins_fangs_1-1") onHead->SetBodyType("Neck");
}

// Rebuilds the order of the holder's children from the handles in the stats, then deals with the
// children left over.
void PartyController::RegenerateEquipSetup(EntityStats& stats) {
    const Handle<CombatController> fighter = FighterOf(stats);
    Object& holder = *stats.equipmentHolder;
    const List<Handle<Object>>& worn = stats.myWornEquipment;
    worn.Resize(Place::count);
    stats.myWornEquipmentIB.Resize(Place::count);
    // Runs from the last place down because each thing is put in front of the others: 2, then 1,
    // then 0 ends as 0, 1, 2. Whatever belongs to no place is pushed behind them, to index
    // Place::count and beyond.
    for (int place = Place::count - 1; place >= 0; --place) {
        worn[place] = stats.Worn(place);
        // A blank goes into the stats as well as the list. Only where the stats hold something
        // does the fighter's own shield or weapon take its place in the list, since that object
        // may hang in a hand instead of the holder.
        if (!worn[place]) worn[place] = stats.Worn(place) = GenerateItem(blankName, "Items/Blank");
        else if (place == Place::Shield && fighter && fighter->myShield) worn[place] = fighter->myShield;
        else if (place == Place::Weapon && fighter && fighter->myWeapon) worn[place] = fighter->myWeapon;
        worn[place]->SetParent(holder);
        worn[place]->SetSiblingIndex(0);
        stats.myWornEquipmentIB[place] = Things::RecordOf(worn[place]);
    }

    // What is left belongs into the shared inventory, if that misses it.
    for (int i = holder.ChildCount() - 1; i >= Place::count; --i) {
        const Handle<Object> stray = holder.Child(i);
        const int slot = inventoryItems.IndexOf(Things::RecordOf(stray));
        // A stray is kept only if its record is in the inventory and an object is missing there.
        // With five records and five objects it would be a sixth, so it is destroyed. A kept one
        // goes to its record's index, so that objects and records stay in the same order.
        if (slot < 0 || inventoryHolder->ChildCount() >= inventoryItems.Count()) { stray->Destroy(); continue; }
        stray->SetParent(inventoryHolder);
        stray->SetSiblingIndex(slot);
    }
}

void PartyController::CalculateAllEquipmentBonuses() { for (const Handle<EntityStats>& stats : allCharacterStats) stats->CalculateEquipmentBonuses(); }

Handle<Object> PartyController::GenerateItem(const std::string& itemName, const std::string& itemType) {
    const std::string path = "Prefabs/" + itemType + "/" + itemName;
    const Handle<Object> item = Content::Template(Content::HasTemplate(path) ? path : "Prefabs/Items/Blank/blank_item")->Copy(Vec3());
    // The copy is named as asked even when the blank template stood in for a missing one. The name
    // therefore tells what was wanted, not what was found.
    item->name = itemName;
    return item;
}

bool PartyController::SetEmptyWeapon(EntityStats& stats) {
    if (!stats._ItemWeapon || stats._ItemWeapon->name != blankName) return false;
    // Looked up before the blank is destroyed: without a natural weapon the member keeps the blank
    // and its place stays filled.
    const Handle<Object> origin = Content::Template("Prefabs/Items/Weapon/" + stats.naturalWeapon);
    if (!origin) { Log::Warning(stats.object.name, " has no natural weapon \"", stats.naturalWeapon, "\"."); return false; }
    // Destroyed at once, so that its child index is free when the new weapon is put at
    // Place::Weapon.
    stats._ItemWeapon->DestroyNow();
    const Handle<Object> weapon = origin->Copy(Vec3());
    weapon->SetActive(false);
    weapon->SetParent(stats.equipmentHolder);
    weapon->SetSiblingIndex(Place::Weapon);
    const Ref<ItemBase> record = Things::RecordOf(weapon);
    // No longer blank_item, so a second call returns false and leaves this weapon alone.
    weapon->name = record->prefabName;
    record->charNaturalWeapon = true;
    record->tempWeapon = false;
    stats._ItemWeapon = weapon;
    // The lists may not have been sized by RegenerateEquipSetup yet; then the handle in the stats
    // is enough.
    if (stats.myWornEquipment.Count() > Place::Weapon) stats.myWornEquipment[Place::Weapon] = weapon;
    if (stats.myWornEquipmentIB.Count() > Place::Weapon) stats.myWornEquipmentIB[Place::Weapon] = record;

    // The member needs an entity controller with a combat controller from here on.
    CombatController& fighter = *stats.entityController->combatController;
    stats.myWeaponController = weapon->Get<WeaponController>();
    if (stats.myWeaponController) {
        WeaponController& held = *stats.myWeaponController;
        held.BelongTo(fighter);
        // Damage and range come from the member, not the prefab, so one set of claws can serve
        // animals of different strength.
        held.minDamage = stats.minDamage;
        held.maxDamage = stats.maxDamage;
        held.weaponMaxRange = stats.naturalRange;
    }
    fighter.myWeapon = weapon;
    fighter.weaponController = stats.myWeaponController;
    fighter.weaponIB = record;
    // Those of stone strike with stone.
    if (const auto made = fighter.featController->m_BodyType; made != FeatController::BodyType::Basic) record->SetMaterialType(NameOf(made));
    return true;
}

// ---- What works on the members

void PartyController::SetCharacterBuffPositions(bool onPlayer) {
    // Scale and position are local, so they are reset after the change of parent.
    const auto give = [](const Handle<Object>& holder, Object& owner) {
        if (!holder) return;
        holder->SetParent(owner);
        holder->SetLocalScale({1, 1, 1});
        holder->SetLocalPosition({});
    };
    // Has to come before the clean-up of the leader: holders of the first member that hung there
    // return to the member, and the check on the parent then spares them.
    for (int i = 0; i < partyMembers.Count(); ++i)
        for (const Handle<Object>& holder : {allCharacterCC[i]->buffHolder, allCharacterCC[i]->buffLocationHolder}) give(holder, *partyMembers[i]);
    if (!onPlayer || partyMembers.IsEmpty()) return;
    PlayerController& leader = Leader();
    // What still hangs there belonged to a hero of another game.
    for (const Handle<Object>& old : {leader.buffHolder, leader.buffLocationHolder}) if (old && old->Parent() == Handle<Object>(leader.object)) old->Destroy();
    leader.buffHolder = allCharacterCC[0]->buffHolder;
    leader.buffLocationHolder = allCharacterCC[0]->buffLocationHolder;
    for (const Handle<Object>& holder : {leader.buffHolder, leader.buffLocationHolder}) give(holder, leader.object);
    MatchOutlinersToPlayer();
}

static Handle<Object> CopyOntoLeader(const Object& shown, StatChange& effect) {
    PlayerController& leader = Leader();
    const Handle<Object> copy = shown.Copy(leader.object.Position(), leader.object);
    // An effect with both outline and picture ends with the picture here, as that is copied last;
    // toDestroy holds both.
    effect.playerSub = copy;
    // Each new matching destroys the former copies, so their dead handles are dropped before the
    // list grows.
    effect.toDestroy.RemoveIf([](const Handle<Object>& gone) { return !gone; });
    effect.toDestroy.Add(copy);                     // there may be two of them
    leader.myEntityController->extraOutliners.Add(copy->Get<SpriteRenderer>());
    return copy;
}

static void CopyOutline(StatChange& effect, EntityController& body) {
    const Handle<ImageMatcher> matcher = CopyOntoLeader(*effect.outliner, effect)->Get<ImageMatcher>();
    if (!matcher) return;
    // The copy follows the leader's body from now on, not the member it was copied from.
    matcher->entityController = body;
    matcher->mySpriteRenderer = matcher->Get<SpriteRenderer>();
    matcher->copiedSpriteRenderer = body.outlinerSpriteRenderer;
    Material& look = effect.outliner->Get<SpriteRenderer>()->OwnMaterial();          // copies begin without it
    GF::SetOutline(*matcher->mySpriteRenderer, look.GetColor(ParameterIds::outlineFade_OutlineColor), look.GetFloat(ParameterIds::outlineFade_OutlineSize),
                   look.GetFloat(ParameterIds::outlineFade_OutlineAlpha));
}

static void CopyPicture(StatChange& effect, const PlayerController& leader) {
    const Handle<EffectController> shown = CopyOntoLeader(*effect.effect, effect)->Get<EffectController>();
    if (!shown) return;
    shown->onPlayer = true;
    shown->statChange = effect;
    const Handle<LayerPositionMatcher> matcher = shown->layerPositionMatcher;
    if (!matcher) return;
    matcher->onPlayer = true;
    matcher->myHost = leader.object;
    matcher->myHostSpriteRenderer = leader.myShadowSpriteRenderer;
    matcher->mySpriteRenderer = matcher->Get<SpriteRenderer>();
    matcher->mySpriteRenderer->sprite = leader.myShadowSpriteRenderer->sprite;
}

void PartyController::MatchOutlinersToPlayer() {
    const PlayerController& leader = Leader();
    EntityController& body = *leader.myEntityController;
    for (const Handle<SpriteRenderer>& outline : body.extraOutliners) if (outline) outline->object.Destroy();
    body.extraOutliners.Clear();
    // Comes after the clearing, so that in camp or without members the leader loses its old copies
    // and gets no new ones.
    if (Camps() || allCharacterStats.IsEmpty()) return;
    for (const Handle<StatChange>& effect : allCharacterStats[0]->statChange.Copy()) {
        // What is attached to the leader itself is shown there already and would appear twice.
        if (!effect || effect->attachedTo == Handle<Object>(leader.object)) continue;
        if (effect->outliner) CopyOutline(*effect, body);
        if (effect->effect) CopyPicture(*effect, leader);
    }
}
