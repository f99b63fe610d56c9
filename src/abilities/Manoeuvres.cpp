/*
 * Moves people about the field: pushes them, trades places with them, or carries the caster past
 * or away from them. The first phase offers a choice, the second accepts or rejects it, and the
 * longer moves run as coroutines. Buffers on the figures decide which tiles count as taken, so
 * they are switched on just before a test and off after it. Coroutines look at their handles again
 * after a wait, since a fighter can be gone by then. Where caster->pos is written, it holds the
 * goal before the figure gets there.
 */
#include "abilities/BlowFamily.h"
#include "combat/GFPools.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Meanwhile.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

// Who stands where counts as much as a blow: pushing, changing places, slipping past and away.
class Manoeuvres : public BlowFamily {
    DESCRIBED(Manoeuvres, BlowFamily)
    void Knockback();   void Knockback_Phase2();    Routine Knockback_Phase3();
    void Press();       void Press_Phase2();                                        // pushes a neighbour and follows
    void Dust();        void Dust_Phase2();                                         // blinds it and walks on
    void Ebb();         void Ebb_Phase2();          Routine Ebb_Phase3(Vec3 goal);      // strikes and jumps away
    void Swap();        void Swap_Phase2();         Routine Swap_Phase3();          // both change places
    void LetsDance();   void LetsDance_Phase2();    Routine LetsDance_Phase3();     // to the other side of somebody

private:
    void OfferNeighbours() const;
    bool Take(const std::string& ability, bool mustBeLoose);                        // false: it waits for another choice
    List<Vec2> FindRetreats() const;
    void WeakenDefence(const char* title, Object& who, float amount, bool isBuff) const;
};
DESCRIBE(Manoeuvres, Knockback, Knockback_Phase2, Knockback_Phase3, Press, Press_Phase2, Dust, Dust_Phase2, Ebb, Ebb_Phase2,
         Swap, Swap_Phase2, Swap_Phase3, LetsDance, LetsDance_Phase2, LetsDance_Phase3);

// ---- What they share

void Manoeuvres::OfferNeighbours() const {
    ClearMarks();
    CombatCycler& battle = Battle();
    AwaitSomebody();
    battle.tempMinRange = 0;
    battle.tempMaxRange = 1;
    // Friends may be chosen too. The copy matters, because Remove would otherwise take the caster
    // out of the battle's own list.
    const List<Handle<Object>> others = battle.allLivingEntitiesList.Copy();
    others.Remove(Caster().object);
    Abilities().ShowAttackOptionsWTargets(Caster().object.Position(), Caster(), true, false, false, "", others);
}

// The common gate of the second phases for neighbours. A caller must stop on false, since the
// flags haven't been raised then.
bool Manoeuvres::Take(const std::string& ability, bool mustBeLoose) {
    const Handle<CombatController> target = Victim();
    if (mustBeLoose && target && (target->entityStats->rooted || CasterStats().rooted)) {
        // The refused choice is forgotten and the ability named again, so that another neighbour
        // can be picked.
        Hits().defenders.Clear();
        Battle().activeAbilityName = ability;
        return false;
    }
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    Hits().attackers = {Caster().object};
    return true;
}

// isBuff picks only the icon and the effect, not the sign: the caller has to pass a negative
// amount along with false.
void Manoeuvres::WeakenDefence(const char* title, Object& who, float amount, bool isBuff) const {
    Abilities().CalculateStatChanges(who, {.title = title, .icon = isBuff ? "buff_defense" : "debuff_defense", .field = "modDefense", .amount = amount, .low = -100, .high = 100,
                                           .type = isBuff ? "buff_effect_1-1" : "debuff_effect_1-1", .countsCastersTurns = true});
}

// ---- Knockback: the weapon's blow, and a push

void Manoeuvres::Knockback() {
    ClearMarks();
    CombatCycler& battle = Battle();
    battle.attackAbility = battle.attackAbilityResponse = battle.waitingForResponse = battle.performAbCheckInCalc = true;
    AddSkill(*Row("Knockback"));
    OfferOpponents();
    AnswerByItself();
}

// The blow has already fallen when this runs, unlike in the other manoeuvres, and only a hit leads
// on to the push.
void Manoeuvres::Knockback_Phase2() {
    Battle().waitingForResponse = false;
    if (Hits().didAnythingGetHit) {
        Abilities().executingAbilityOrSpell = true;
        Run(Knockback_Phase3());
    }
}

Routine Manoeuvres::Knockback_Phase3() {
    CombatAbilities& abilities = Abilities();
    Pay("Knockback");
    const Handle<CombatController> victim = Victim();
    // Taken before the wait below, during which damageDealt may change. 10 damage makes a crush of
    // 5.
    const float crush = HalfEven(0.5f * Hits().damageDealt);        // for whoever cannot give way
    const Vec2 way = abilities.KnockDirection(victim->object.Position() - Caster().object.Position());
    // A ranged blow gets 0.75 seconds before the push, and the victim may be gone after them.
    if (Caster().weaponIB->m_WeaponType == ItemBase::WeaponType::Ranged) co_await Seconds(0.75f);
    if (!victim) co_return;
    const Vec3 from = victim->object.Position(), to = Vec3(HalfEven(Vec2(from) + way), -1);
    abilities.EnableEntityBuffers(false, true, false);
    // The victim's own buffer would block the test from the tile it stands on. The others stay up,
    // so a tile with somebody on it counts as blocked.
    Show(victim->entityStats->myBuffer, false);
    const bool isBlocked = Physics::IsBlocked(from, to, abilities.blockMask);
    abilities.DisableAllEntityBuffers(false);
    // Resistance comes first: whoever resists isn't crushed either, even with a wall behind. A
    // crush of 0 is not shown.
    if (victim->entityStats->resistKnockback) SayResisted(*victim);
    else if (isBlocked || victim->entityStats->rooted) {
        GF::CalcualteHPLoss(*victim->entityStats, int(crush));
        if (crush > 0) abilities.ShowHarm(victim->object, crush, 0.515f);
    } else abilities.MoveTargetToLocation(victim->object, to, way, way.x != 0 && way.y != 0 ? 8 : 6, 0.515f, true);
    Battle().waitingForResponse = false;
}

// ---- Press

void Manoeuvres::Press() {
    if (!RefuseRooted()) OfferNeighbours();
}

void Manoeuvres::Press_Phase2() {
    if (!Take("Press", true)) return;
    CombatAbilities& abilities = Abilities();
    Object& victim = Victim()->object;
    const Ref<AbilityBase> row = Row("Press");
    // Both places are noted before anybody moves, because the second push still needs the old
    // ones.
    const Vec3 own = Caster().object.Position(), other = victim.Position();
    // The caster follows only if the neighbour gave way. The weakened defence and the payment come
    // in both cases.
    if (abilities.GenericKnockback(victim, own, other, true)) {
        abilities.DisableAllEntityBuffers(false);
        const Vec2 back = abilities.KnockDirection(own - other);
        // The caster is pushed from a point behind itself. From (2, 2) against (3, 2), back is
        // (-1, 0), so the push comes from (1, 2) and leads to the tile that was just left.
        abilities.GenericKnockback(Caster().object, own + Vec3(back), own, false);
    }
    WeakenDefence("PressDefense", victim, -Level("Press"), false);
    Sounds().Play(Cues::rushes);
    Pay("Press");
    Practise("Press");
    GoOnLater(*row, 0.8f);
    // The caster may stand elsewhere now, so this is asked again.
    Battle().CheckFleePosition();
    Show(Battle().turnCycleHighlighter, true);
}

// ---- Dust

void Manoeuvres::Dust() { OfferNeighbours(); }

void Manoeuvres::Dust_Phase2() {
    // A rooted neighbour can be blinded as well, and a rooted caster merely gets no extra steps
    // below.
    if (!Take("Dust", false)) return;
    const Ref<AbilityBase> row = Row("Dust");
    const float level = Level("Dust");
    Abilities().CalculateStatChanges(Victim()->object, {.title = "DustBlind", .icon = "debuff_blind", .field = "blind", .amount = level, .low = -100, .high = 100, .countsCastersTurns = true});
    CombatController& caster = Caster();
    if (!CasterStats().rooted) {
        // The chill cuts the limit before the bonus is added, so a high level still wins steps
        // back.
        if (CasterStats().AssessChilled()) caster.moveLimit = 1;
        // Levels 1 and 2 add nothing, level 3 adds one step and level 5 two, up to the caster's
        // movement rate.
        caster.moveLimit = Clamp(caster.moveLimit + int(Down(0.5f * (level - 1))), 0, int(CasterStats().movementRate));
    }
    Sounds().Play(Cues::rushes);
    Pay("Dust");
    Practise("Dust");
    GoOn(*row);
}

// ---- Ebb

List<Vec2> Manoeuvres::FindRetreats() const {
    CombatAbilities& abilities = Abilities();
    // Two rings up to level 4, three from level 5 on.
    const int rings = int(Down(0.25f * (Level("Ebb") - 1))) + 2;
    const Vec2 own = Caster().pos;
    const List<Vec2> tiles = GF::GetSpiralNum(rings, own.x, own.y, 0, false, false);
    abilities.EnableEntityBuffers(false, true, true);
    // Two tests with different buffers. With them up, tiles where somebody stands drop out. With
    // them down, the way from the caster's tile is tested, so people in between don't hinder the
    // jump but walls do.
    tiles.RemoveIf([&](const Vec2& tile) { return Physics::IsBlocked(tile, tile, CombatAbilities::KnockMask()); });
    abilities.DisableAllEntityBuffers(false);
    tiles.RemoveIf([&](const Vec2& tile) { return Physics::IsBlocked(own, tile, abilities.blockMask); });
    return tiles;
}

void Manoeuvres::Ebb() {
    ClearMarks();
    if (RefuseRooted()) return;
    OfferOpponents();
    const Handle<Object> mark = Content::Template("Prefabs/Highlighters/path_highlighter");
    // These marks are more than decoration, as Ebb_Phase3 accepts only a goal among the
    // highlighted positions.
    for (const Vec2& tile : FindRetreats()) if (mark) mark->Copy(Vec3(tile), Battle().secondaryHighlighterHolder);
    Battle().waitingForResponse = Battle().selectTilePosition = true;
    Battle().abilityActionText = LocalizationHelper::GetPopUp("Select a Location To Retreat To", "PopUps_Main");
}

void Manoeuvres::Ebb_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    // The released point gets a depth of -1, as the goals of the other moves do.
    Run(Ebb_Phase3(Vec3(Vec2(Battle().releasedPos), -1)));
}

Routine Manoeuvres::Ebb_Phase3(Vec3 goal) {
    CombatAbilities& abilities = Abilities();
    CombatCycler& battle = Battle();
    Hits().defenders.Clear();
    bool mayGo = abilities.GetHighlightedPositions2().Contains(goal) && abilities.SeemsFree(goal);
    // A free tile isn't enough: somebody has to be within reach of the blow as well.
    if (mayGo) mayGo = !abilities.GetNearbyEntities(Caster(), false, Caster().object.Position(), 2, false, true, false, true, battle.surroundingTiles).IsEmpty();
    if (!mayGo) {
        battle.activeAbilityName = "Ebb";
        // Takes back what Ebb_Phase2 raised, so that another tile can be chosen. Nothing has been
        // paid yet.
        abilities.executingAbilityOrSpell = false;
        co_return;
    }
    battle.waitingForResponse = false;
    // Not earlier, because the test above reads the highlighted tiles.
    ClearMarks();
    Handle<Object> kept;                                    // nobody else takes the tile
    if (const Handle<Object> blocker = Content::Template("Prefabs/Highlighters/path_blocker1")) kept = blocker->Copy(goal);
    const Ref<AbilityBase> row = Row("Ebb");
    abilities.addToHitMod += Level("Ebb");
    StrikeWith(row, false);
    Practise("Ebb");
    // The strike may leave no defenders, and then the jump follows without the attack and its
    // wait.
    if (!Hits().defenders.IsEmpty()) {
        // Lives until this block closes, and so covers both the wait and the end of the attack
        // animation.
        const Meanwhile goesOn(abilities, &CombatAbilities::doNotEndFromAttack);
        Caster().attackPosition = Hits().defenders[0]->Position();
        Caster().InitiateAttackAnimation();
        co_await Seconds(1);
        Caster().EndAttackAnimation(Caster());
    }
    Sounds().Play(Cues::shieldStrikes);
    // The jump runs beside this coroutine and isn't waited for. The second below gives it time
    // before the blocker leaves the tile.
    abilities.Run(abilities.Independant_Mover(Caster().object, "Ebb", 0, 2, true, true, goal, false, {}, false));
    Pay("Ebb");
    co_await Seconds(1);
    if (kept) kept->Destroy();
    co_await Seconds(0.1f);
    // Asked last, when the caster has had time to land, as wards may lie at the new place.
    if (battle.currentEC) battle.CheckForWardInteraction(*battle.currentEC);
    End(0);
}

// ---- Swap

void Manoeuvres::Swap() { OfferNeighbours(); }
void Manoeuvres::Swap_Phase2() { if (Take("Swap", true)) Run(Swap_Phase3()); }

Routine Manoeuvres::Swap_Phase3() {
    CombatCycler& battle = Battle();
    const Handle<CombatController> target = Victim(), caster = Caster();
    const Ref<AbilityBase> row = Row("Swap");
    Show(battle.turnCycleHighlighter, false);
    Practise("Swap");
    row->usedThisTurn = true;
    // Both goals are fixed before the first step, since each is the place that the other one
    // leaves.
    const Vec3 there{Vec2(target->object.Position()), -1}, here{Vec2(caster->object.Position()), -1};
    // The positions used by the rules change at once, and the figures follow in the loop.
    caster->pos = there;
    target->pos = here;
    Sounds().Play(Cues::rushes);
    // The comparison is exact, so the loop relies on MoveTowards ending on the goal itself.
    while (target && caster && (caster->object.Position() != there || target->object.Position() != here)) {
        // The two move at different speeds: over one tile the caster needs a third of a second and
        // the other a fifth. The loop goes on until both have arrived.
        caster->object.SetPosition(MoveTowards(caster->object.Position(), there, 3 * Time::frame));
        target->object.SetPosition(MoveTowards(target->object.Position(), here, 5 * Time::frame));
        co_await Seconds(0.01f);
    }
    if (!target || !caster) co_return;
    // Two heroes are friends, and so are two who are both missing from that list. A friend's
    // defence rises by the level, a foe's falls by it.
    const bool isFriend = battle.heroesList.Contains(target->object) == battle.heroesList.Contains(caster->object);
    WeakenDefence("SwapDefense", target->object, isFriend ? Level("Swap") : -Level("Swap"), isFriend);
    Pay("Swap");
    UseUpSteps();
    GoOnLater(*row, 0.8f);
    battle.CheckFleePosition();
    Show(battle.turnCycleHighlighter, true);
}

// ---- Let's Dance

void Manoeuvres::LetsDance() { OfferNeighbours(); }
void Manoeuvres::LetsDance_Phase2() { if (Take("LetsDance", true)) Run(LetsDance_Phase3()); }

Routine Manoeuvres::LetsDance_Phase3() {
    CombatCycler& battle = Battle();
    CombatAbilities& abilities = Abilities();
    const Handle<CombatController> target = Victim(), caster = Caster();
    const Ref<AbilityBase> row = Row("LetsDance");
    Practise("LetsDance");
    row->usedThisTurn = true;
    Sounds().Play(Cues::rushes);
    const Vec3 middle = target->object.Position();
    const List<Vec3> around(newList);
    // The offsets are laid around the neighbour and not around the caster, as the goal lies on the
    // neighbour's far side.
    for (const Vec3& offset : battle.surroundingTiles) around.Add(middle + offset);
    abilities.EnableEntityBuffers(false, true, false);
    const Vec3 goal = Hits().GetOppositeTile(caster->object.Position(), middle, around, CombatAbilities::KnockMask());
    abilities.DisableAllEntityBuffers(false);
    // Without a free tile opposite, the choice is dropped before any position has changed.
    if (goal == CombatCalculator::noTile) {
        Hits().defenders.Clear();
        Refuse("No Room!");
        co_return;
    }
    // Set before the walk begins, so the new tile already counts as the caster's while the figure
    // is on its way.
    battle.chosenTile = caster->pos = goal;
    abilities.Run(abilities.Independant_Mover(caster->object, "LetsDance", 0, 3, true, false, goal, false, {}, false));
    bool hasTurned = false;
    // At 0.01 a round, patience allows about 400 rounds. A walk that gets stuck can't hold the
    // turn for good.
    for (float patience = 4; patience > 0 && caster && Distance(Vec2(caster->object.Position()), Vec2(goal)) > 0.01f; patience -= 0.01f) {
        // The caster turns to face the neighbour once, within half a tile of the goal, when it has
        // passed by.
        if (!hasTurned && target && Distance(Vec2(caster->object.Position()), Vec2(goal)) <= 0.5f) {
            hasTurned = true;
            caster->CheckFlipWWeapon(*caster, target->object);
        }
        co_await Seconds(0.01f);
    }
    Pay("LetsDance");
    co_await EndOfFrame;
    UseUpSteps();
    GoOn(*row);
}
