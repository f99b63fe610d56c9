/*
 * Moves creatures by jumping and settles what the landing does. Each jump begins by showing tiles
 * or targets and leaving the battle waiting; the second phase takes the choice, and in Hop and
 * Leap it can fall back on Await if the choice does not fit. Jump then starts the movement and
 * raises isMoving, which the third phases of Hop and BellyFlop watch to learn of the landing. Leap
 * has no third phase, since its strike is set off together with the jump. FindLandings decides
 * whom Leap and BellyFlop may aim at.
 */
#include "abilities/BlowFamily.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "presentation/SoundNames.h"
#include "world/EntityController.h"

// Creatures jump: to a free tile, at somebody, or on top of somebody.
class CreatureLeaps : public BlowFamily {
    DESCRIBED(CreatureLeaps, BlowFamily)
    void Hop();         void Hop_Phase2();          Routine Hop_Phase3(Vec3 goal);
    void Leap();        void Leap_Phase2();
    void BellyFlop();   void BellyFlop_Phase2();    Routine BellyFlop_Phase3(Handle<CombatController> target, List<Handle<CombatController>> others, Vec3 landing);

private:
    // Level 4 gives 2 + 2 = 4 tiles. Hop rounds the value before it looks for tiles; Hop_Phase2
    // compares with it unrounded.
    float HopReach() const { return 2 + 0.5f * Level("Hop"); }
    void Offer(const List<Handle<Object>>& targets, float reach) const;
    List<Vec3> FindLandings(const CombatController& target) const;          // beside it, in sight of it
    void Jump(const char* name, Vec3 goal, float speed, bool endsTaunt) const;
    void Await(const char* name) const;
    Ref<AbilityBase> Hopping() const;                                       // none: it cannot hop
};
DESCRIBE(CreatureLeaps, Hop, Hop_Phase2, Leap, Leap_Phase2, BellyFlop, BellyFlop_Phase2);

static constexpr Color faintGreen{0, 1, 0, 0.149f};
static Vec3 TileOf(const Object& who) { return {HalfEven(Vec2(who.Position())), who.Position().z}; }

// ---- What they share

void CreatureLeaps::Offer(const List<Handle<Object>>& targets, float reach) const {
    Battle().tempMaxRange = Battle().maxRange = reach;
    Abilities().ShowAttackOptionsWTargets(Caster().object.Position(), Caster(), true, true, false, "", targets);
    Abilities().PlaceRangeRing(Caster().object.Position(), reach, faintGreen);
}

// Sight is tested from the landing tile to the target, not from where the caster stands now, so
// something between the two does not by itself rule out the jump. An empty list means there is
// nowhere to land.
List<Vec3> CreatureLeaps::FindLandings(const CombatController& target) const {
    const Vec3 middle = TileOf(target.object);
    const List<Vec3> tiles = Hits().GetFreeTiles(middle, target.entityController, Caster().entityController->moveMask, true);
    tiles.RemoveIf([&](const Vec3& tile) { return !Battle().DoIHaveLineOfSight(Caster().object, tile, target.object, middle, false); });
    return tiles;
}

// Raises isMoving before the mover starts; otherwise a routine that waits for the landing could
// find it false and go on at once.
void CreatureLeaps::Jump(const char* name, Vec3 goal, float speed, bool endsTaunt) const {
    Caster().pos = {Vec2(goal), -1};                        // whoever moves and has nowhere to go has arrived
    Caster().isMoving = true;
    Battle().actionInProgress = true;
    Abilities().Run(Abilities().Independant_Mover(Caster().object, name, 0, speed, true, true, goal, false, {}, endsTaunt));
}

// Turns a failed second phase back into an open question: the ability's name is made active again,
// so that the next choice can lead to it. Both callers come here before Pay.
void CreatureLeaps::Await(const char* name) const {
    Hits().defenders.Clear();
    Battle().activeAbilityName = name;
    Battle().waitingForResponse = true;
    Abilities().executingAbilityOrSpell = false;
}

Ref<AbilityBase> CreatureLeaps::Hopping() const {
    const Ref<AbilityBase> row = Row("Hop");
    return row && row->skillName == "Hop" ? row : nullptr;
}

// ---- Hop: away, and on with the turn

void CreatureLeaps::Hop() {
    ClearMarks();
    if (RefuseRooted()) return;
    CombatCycler& battle = Battle();
    battle.moveAbility = battle.selectTilePosition = battle.waitingForResponse = true;
    const float reach = HalfEven(HopReach());
    const List<Vec3> ground = Abilities().GetFreeTilesInRange(Caster().object, Caster(), 1, int(reach), Caster().entityController->moveMask);
    // Nothing has been paid yet, so without a tile to show, the button is simply given back.
    if (Abilities().ShowAvailablePositions(Caster().object, Abilities().ReduceOccupiedPositions(ground), reach + 1, false, true, true, true).IsEmpty())
        return Abilities().ResetButton(true);
    Abilities().PlaceRangeRing(Caster().object.Position(), reach + 0.89f, faintGreen);
}

void CreatureLeaps::Hop_Phase2() {
    const Vec3 goal{HalfEven(Vec2(Battle().releasedPos)), -1};
    // The 0.89 lets in tiles off the straight line: at reach 4, a tile four across and two up is
    // 4.47 away and still within 4.89.
    const bool isFar = Distance(Vec2(Caster().object.Position()), Vec2(goal)) > HopReach() + 0.89f;
    if (isFar || !Abilities().GetHighlightedPositions().Contains(goal) || !Abilities().SeemsFree(goal)) return Await("Hop");
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Run(Hop_Phase3(goal));
}

Routine CreatureLeaps::Hop_Phase3(Vec3 goal) {
    CombatCycler& battle = Battle();
    // Held in a local handle, so that after the waits the routine can tell whether its creature
    // still exists.
    const Handle<CombatController> caster = Caster();
    const Ref<AbilityBase> row = Row("Hop");
    Abilities().CheckFlip(caster->object.Position().x, goal.x);
    Show(battle.turnCycleHighlighter, false);
    Sounds().Play(Cues::hops);
    ClearMarks();
    Hits().defenders.Clear();
    caster->ToggleStanceOff();
    caster->anim->SetBool("Taunt", true);
    Jump("Hop", goal, 2.89f, true);
    Practise("Hop");
    Pay("Hop");
    while (caster && caster->isMoving) co_await NextFrame;
    co_await Seconds(0.25f);
    if (!caster) co_return;
    caster->anim->SetBool("Taunt", false);
    if (battle.currentEC) battle.CheckForWardInteraction(*battle.currentEC);
    GoOnLater(*row, 0.05f);
    battle.CheckFleePosition();
}

// ---- Leap: at somebody who is not near

void CreatureLeaps::Leap() {
    ClearMarks();
    CombatCycler& battle = Battle();
    if (RefuseRooted()) return;
    battle.castingSpell = battle.waitingForResponse = battle.performAbCheckInCalc = true;
    // More than the distance to a diagonal neighbour, about 1.41, and less than two tiles, so
    // those right next to the caster are not offered.
    constexpr float least = 1.89f;
    // A movementRate of 9 at level 4 reaches 3 + 1 + 1.49 = 5.49.
    const float reach = CasterStats().movementRate / 3 + 0.25f * Level("Leap") + 1.49f;
    battle.tempMinRange = least;
    const List<Handle<Object>> targets(newList);
    const List<Vec3> taken(newList);
    for (const Handle<Object>& one : battle.targetList) {
        if (!one || one == battle.currentEntity) continue;
        const float far = Distance(HalfEven(Vec2(one->Position())), Vec2(Caster().object.Position()));
        if (far <= least || far > reach) continue;
        bool hasRoom = false;
        for (const Vec3& tile : FindLandings(*one->Get<CombatController>())) {
            // Tiles are counted once over all targets: one whose landings have all been brought in
            // by earlier targets is not offered.
            if (taken.Contains(tile)) continue;
            taken.Add(tile);
            hasRoom = true;
        }
        if (hasRoom) targets.Add(one);
    }
    Offer(targets, reach);
    Abilities().PlaceInnerRangeRing(Caster().object.Position(), least, {0, 1, 0, 0.11f});
}

void CreatureLeaps::Leap_Phase2() {
    const Handle<CombatController> target = Victim();
    // Looked up afresh, since the offer did not keep which tiles belong to whom. If there are
    // none, the question is opened again and nothing has been paid.
    const List<Vec3> landings = FindLandings(*target);
    if (landings.IsEmpty()) {
        Await("Leap");
        return Abilities().ShowWord(Caster().object, "Cannot Land", {1, 0, 0.9f, 1});
    }
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    ClearMarks();
    Pay("Leap");
    const Ref<AbilityBase> row = Row("Leap");
    Abilities().addDamageMod += Abilities().DmgModCalc(*row);
    StrikeWith(row);
    Caster().InitiateAttackAnimation();
    Abilities().CheckSpriteFlip(Caster(), target->object.Position().x);
    Caster().moveLimit = 0;
    Jump("Leap", Hits().GetClosestTile(Caster().object.Position(), landings), 2, false);
}

// ---- Belly flop: on top of somebody. Whoever stands around is thrown back.

void CreatureLeaps::BellyFlop() {
    if (RefuseRooted()) return;
    ClearMarks();
    CombatCycler& battle = Battle();
    battle.castingSpell = battle.waitingForResponse = true;
    // A movementRate of 6 at level 4 reaches 3 + 2 + 0.89 = 5.89. Unlike Leap there is no least
    // distance, so neighbours qualify as well.
    const float reach = CasterStats().movementRate * 0.5f + 0.5f * Level("BellyFlop") + 0.89f;
    const List<Handle<Object>> targets(newList);
    for (const Handle<Object>& one : battle.targetList) {
        if (!one || one == battle.currentEntity || Distance(TileOf(*one), TileOf(Caster().object)) > reach) continue;
        // The caster will land on the target's own tile, yet a free one beside it is asked for,
        // because the target has to be moved off.
        if (!FindLandings(*one->Get<CombatController>()).IsEmpty()) targets.Add(one);
    }
    Offer(targets, reach);
}

void CreatureLeaps::BellyFlop_Phase2() {
    const Handle<CombatController> target = Victim();
    const Vec3 landing = TileOf(target->object);
    Sounds().Play(Cues::hops);
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    const List<Handle<CombatController>> others(newList);
    // Gathers the bystanders while they still stand around the target: as defenders for the
    // strike, and in a separate list for the third phase, which does not depend on the shared one.
    for (const Vec3& offset : Battle().surroundingTiles) {
        const Handle<CombatController> one = Abilities().GetEntityAtLocation(landing + offset);
        if (!one || one == Battle().currentEntityController || !Battle().targetList.Contains(one->object)) continue;
        Hits().defenders.Add(one->object);
        others.Add(one);
    }
    ClearMarks();
    Hits().attackers = {Caster().object};
    Pay("BellyFlop");
    Abilities().CheckSpriteFlip(Caster(), landing.x);
    Caster().moveLimit = 0;
    Practise("BellyFlop");
    Caster().ToggleStanceOff();
    Caster().anim->SetBool("Taunt", true);
    Jump("BellyFlop", landing, 2.89f, true);
    Run(BellyFlop_Phase3(target, others, landing));
}

Routine CreatureLeaps::BellyFlop_Phase3(Handle<CombatController> target, List<Handle<CombatController>> others, Vec3 landing) {
    CombatCycler& battle = Battle();
    CombatAbilities& abilities = Abilities();
    const Handle<CombatController> caster = Caster();
    const Ref<AbilityBase> row = Row("BellyFlop");
    while (caster && caster->isMoving) co_await NextFrame;
    if (!caster) co_return;
    caster->anim->SetBool("Taunt", false);
    Show(CasterStats().myBuffer, false);
    abilities.EnableEntityBuffers(true, true, false);                   // nobody is thrown onto somebody else
    for (const Handle<CombatController>& one : others) if (one) Show(one->entityStats->myBuffer, false);
    for (const Handle<CombatController>& one : others) if (one) abilities.GenericKnockback(one->object, landing, one->object.Position(), false);
    // The knockback of the bystanders gets the rest of this frame before free tiles are looked up
    // for the target. If there is none, the target stays where it is.
    co_await EndOfFrame;
    if (target) {
        const List<Vec3> room = Hits().GetFreeTiles(landing, target->entityController, caster->entityController->moveMask, true);
        if (!room.IsEmpty()) {
            abilities.DisableAllEntityBuffers(false);
            target->isMoving = true;
            abilities.MoveTargetToLocation(target->object, {Vec2(room[0]), -1}, abilities.KnockDirection(Vec2(room[0] - landing)), 7, 0, true);
        }
    }
    Hits().AttemptAbility({row}, true, false, 0, true);
    const auto movesAnybody = [&] {
        for (const Handle<CombatController>& one : battle.allCombatController) if (one && one->isMoving) return true;
        return false;
    };
    // About 400 waits of 0.01 seconds, so roughly four seconds or somewhat more; then the turn
    // goes on even if somebody still counts as moving.
    for (float patience = 4; patience > 0 && movesAnybody(); patience -= 0.01f) co_await Seconds(0.01f);
    // Whoever has hopped already is done.
    const Ref<AbilityBase> hopping = Hopping();
    // A flop uses up the hop of this turn: if that is still unused, it is marked as used and GoOn
    // follows; if it was used before, End does. A creature that cannot hop goes straight to GoOn.
    if (hopping && hopping->usedThisTurn) {
        End(0.25f);
        co_return;
    }
    if (hopping) hopping->usedThisTurn = true;
    GoOn(*row);
}
