/*
 * Offers combatants as targets and draws the rings that show the range. Each Show function
 * describes its case as an Offer and picks the candidates; Present then withdraws the former
 * offer, filters the candidates, and records them. Two results come out of it:
 * `highlightedOpponents` holds those who can be reached, `meant_` also those who fit but are too
 * far away or out of sight. Outlines and rings are for the player's eyes, and the record is kept
 * without them too. The rings belong to the current combatant of the battle, whoever was passed
 * in.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "presentation/CircleProjector.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

static constexpr Color enemyRed{1, 0, 0, 1}, friendlyCyan{0, 1, 1, 1}, outerRing{0, 1, 0, 0.149f}, innerRing{0, 1, 0, 0.1097f};

// Destroyed at once, because the children of a holder are read back as the offered tiles, and old
// marks would be counted among the new.
static void Clear(const Handle<Object>& holder) { if (holder) for (const Handle<Object>& mark : holder->Children()) mark->DestroyNow(); }

void CombatAbilities::EmptyHighlightHolder() { Clear(combatCycler->highlighterHolder); }

void CombatAbilities::EmptySecondaryHighlightHolder() {
    Clear(combatCycler->secondaryHighlighterHolder);
    // The marks and the list of whom they offered go together; EmptyHighlightHolder leaves this
    // list alone.
    combatCycler->highlightedOpponents.Clear();
}

// ---- Whom

// What the kinds of offers differ in.
struct CombatAbilities::Offer {
    Vec2 from;
    bool hasMarker, ignoresSight;
    bool isForAll;                      // wherever they stand
    Color color = friendlyCyan;
    std::string kind;                   // of creature; empty: any
    bool summonedFit = false;           // count as the kind "Summoned"
    bool hasRing = false, hasInnerRing = false;
    bool isForFallen = false;           // and for those of stone
};

static bool IsOfKind(const CombatController& fighter, const std::string& kind, bool summonedFit) {
    // "Summoned" is a special word only with `summonedFit`; without it, it is compared with the
    // names of the two creature types like any other.
    if (kind.empty() || (summonedFit && kind == "Summoned" && fighter.summoned)) return true;
    const FeatController& feats = *fighter.featController;
    return kind == NameOf(feats.m_CreatureType) || kind == NameOf(feats.m_CreatureTypeSecondary);
}

// The range is asked for in any case: the ring follows from it.
bool CombatAbilities::IsReached(const Offer& offer, Object& candidate) const {
    const Vec3 tile{HalfEven(offer.from), -1};
    const bool isInRange = combatCycler->IsMyTargetInRange(tile, candidate);
    if (offer.isForAll) return true;
    return isInRange && combatCycler->DoIHaveLineOfSight(combatCycler->currentEntity, tile, candidate, candidate.Position(), offer.ignoresSight);
}

void CombatAbilities::Present(const Offer& offer, const List<Handle<Object>>& candidates) {
    CombatCycler& battle = *combatCycler;
    Clear(Variables().pieSliceHolder);
    DisableOutliners(true);
    // Must come before the marker is placed, which goes into the same holder and would be
    // destroyed again.
    EmptySecondaryHighlightHolder();
    if (offer.hasMarker)
        if (const Handle<Object> marker = Content::Template("Prefabs/Highlighters/attack_options_highlighter")) marker->Copy(offer.from, battle.secondaryHighlighterHolder);
    if (offer.hasRing) PlaceRangeRing(offer.from, battle.maxRange, outerRing);
    // A minimum of 3 draws a ring of 3. With a minimum of 1 the temporary one is taken instead,
    // and if that isn't above 1 either, there is no inner ring.
    if (const float inner = battle.minRange > 1 ? battle.minRange : battle.tempMinRange; offer.hasInnerRing && inner > 1) PlaceInnerRangeRing(offer.from, inner, innerRing);

    helpsFriends_ = offer.color != enemyRed;
    meant_.clear();
    offer_ = choices_;
    // Help is outlined on any side's turn. Targets of an attack are outlined only for a hero who
    // wasn't summoned, though they are offered to the others just the same.
    const bool isSeen = offer.color != enemyRed || (battle.heroesList.Contains(battle.currentEntity) && !battle.currentEntityController->heroSummoned);
    // A copy, since callers pass the battle's own lists, and these may change while the loop runs.
    for (const Handle<Object>& candidate : candidates.Copy()) {
        const Handle<CombatController> fighter = candidate ? candidate->Get<CombatController>() : nullptr;
        // `isDead` has to match the offer: the living drop out of an offer for the fallen, and the
        // fallen out of the others. Hidden combatants are in neither.
        if (!fighter || fighter->hidden || fighter->isDead != offer.isForFallen || !IsOfKind(*fighter, offer.kind, offer.summonedFit)) continue;
        // Noted before the range is tested. Of three fitting foes with one in reach, `meant_` gets
        // three and `highlightedOpponents` one, which tells "nobody to aim at" from "nobody near
        // enough".
        meant_.push_back(candidate);
        if (!IsReached(offer, *candidate)) continue;
        if (isSeen) Outline(*fighter, offer.color);
        battle.highlightedOpponents.Add(candidate);
    }
    isAnybodyMeant_ = !meant_.empty();
    // Drawn a second time because testing the candidates may have changed the range since the
    // first.
    if (offer.hasRing) PlaceRangeRing(offer.from, battle.maxRange, outerRing);
    // Comes last, so that the inner ring placed above ends up switched off while a spell is being
    // cast.
    if (const Handle<CircleProjector> ring = Variables().rangeRingInner; ring && offer.hasInnerRing && battle.castingSpell) ring->object.SetActive(false);
}

// Decides only about the marker on the starting tile; on automatic, targets are offered without
// it.
static bool IsSteered(const Handle<CombatController>& cC) { return cC && !cC->onAuto; }

void CombatAbilities::ShowAttackOptions(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving,
                                       const std::string& creatureType) {
    // Leaves before Present, so an earlier offer stays as it was.
    if (combatCycler->turnCycleStarted) return;
    // `highlightAllLiving` alone widens the candidates to everybody, but range and sight still
    // count. They are waived only together with `ignoreLOS`.
    Present({.from = fromThisPosition, .hasMarker = showHighlighters && IsSteered(cC), .ignoresSight = ignoreLOS, .isForAll = highlightAllLiving && ignoreLOS, .color = enemyRed,
             .kind = creatureType, .summonedFit = true, .hasRing = true, .hasInnerRing = true},
            highlightAllLiving ? combatCycler->allLivingEntitiesList : combatCycler->targetList);
}

void CombatAbilities::ShowAttackOptionsWTargets(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving,
                                               const std::string& creatureType, const List<Handle<Object>>& myTargets) {
    // Neither an inner ring nor the special meaning of "Summoned" applies here.
    Present({.from = fromThisPosition, .hasMarker = showHighlighters && IsSteered(cC), .ignoresSight = ignoreLOS, .isForAll = highlightAllLiving && ignoreLOS, .color = enemyRed,
             .kind = creatureType, .hasRing = true}, highlightAllLiving ? combatCycler->allLivingEntitiesList : myTargets);
    isAnybodyMeant_ = true;                             // the others stand too far away
    // Added unfiltered and after Present, which empties `meant_`. Somebody who is also in
    // `myTargets` may then be in it twice.
    for (const Handle<Object>& one : combatCycler->targetList) meant_.push_back(one);
}

List<Handle<Object>> CombatAbilities::OwnSide(const List<Handle<Object>>& ofEnemies, const List<Handle<Object>>& ofHeroes) const {
    if (combatCycler->enemiesList.Contains(combatCycler->currentEntity)) return ofEnemies;
    // If the current combatant is on neither list, the result is empty and so nobody gets offered.
    return combatCycler->heroesList.Contains(combatCycler->currentEntity) ? ofHeroes : newList;
}

void CombatAbilities::ShowAlliedEntities(Vec2 fromThisPosition, Handle<CombatController>, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving) {
    // Present doesn't leave out the one whose turn it is, so it is a candidate for its own help.
    // Here the last flag is enough to waive range and sight.
    Present({.from = fromThisPosition, .hasMarker = showHighlighters, .ignoresSight = ignoreLOS, .isForAll = highlightAllLiving},
            OwnSide(combatCycler->enemiesList, combatCycler->heroesList));
}

void CombatAbilities::ShowDeadEntities(Vec2 fromThisPosition, Handle<CombatController>, bool showHighlighters, bool ignoreLOS, bool highlightAllDead) {
    Present({.from = fromThisPosition, .hasMarker = showHighlighters, .ignoresSight = ignoreLOS, .isForAll = highlightAllDead, .isForFallen = true},
            OwnSide(combatCycler->deadEnemiesList, combatCycler->deadHeroesList));
}

void CombatAbilities::ShowPetrifiedEntities(Vec2 fromThisPosition, Handle<CombatController>, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving) {
    const List<Handle<Object>> stones(newList);
    for (const List<Handle<Object>>& side : {combatCycler->deadEnemiesList, combatCycler->heroesList})
        for (const Handle<Object>& one : side) {
            const Ref<EntityState> state = one ? one->Get<EntityController>()->entityState : nullptr;
            // A combatant without a state is passed over. Being of stone isn't enough by itself:
            // `isForFallen` below makes Present ask for `isDead` too.
            if (state && state->petrified) stones.Add(one);
        }
    Present({.from = fromThisPosition, .hasMarker = showHighlighters, .ignoresSight = ignoreLOS, .isForAll = highlightAllLiving, .isForFallen = true}, stones);
}

// ---- Range

void CombatAbilities::PlaceRing(Handle<CircleProjector> ring, Vec3 place, float range, Color color) const {
    const CombatController& caster = *combatCycler->currentEntityController;
    // Whoever isn't led by the player leaves the ring untouched: it is neither moved nor switched
    // off.
    if (!ring || caster.fled || caster.heroSummoned || caster.fullAuto || combatCycler->enemiesList.Contains(combatCycler->currentEntity)) return;
    // While the caster walks, both rings go off, whichever was asked for, since they would stay
    // behind at the old place.
    if (caster.isMoving) {
        const GameVariables& game = Variables();
        for (const Handle<CircleProjector>& one : {game.rangeRing, game.rangeRingInner}) if (one) one->object.SetActive(false);
        return;
    }
    ring->object.SetPosition(place);
    ring->thisColor = color;
    ring->radius = range;
    // Place, colour and radius are set before this, so that the circle is drawn with the new
    // values and shown only then.
    ring->DoRenderer();
    ring->object.SetActive(true);
}

void CombatAbilities::PlaceRangeRing(Vec3 ringLoc, float range, Color newColor) {
    // The bonus applies to spells alone: a range of 6 with a `modSpellRange` of 2 is drawn as 8
    // while casting and as 6 for a weapon. The inner ring gets no such bonus.
    PlaceRing(Variables().rangeRing, ringLoc, range + (combatCycler->castingSpell ? combatCycler->currentEntityStats->modSpellRange : 0), newColor);
}

void CombatAbilities::PlaceInnerRangeRing(Vec3 ringLoc, float range, Color newColor) { PlaceRing(Variables().rangeRingInner, ringLoc, range, newColor); }
