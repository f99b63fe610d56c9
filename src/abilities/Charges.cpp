/*
 * Sends a hero across the field in a dash that strikes whoever is in its way, either up to a tile
 * beside an opponent or out to a tile and back. The first step raises the battle controller's
 * flags and offers targets or tiles. The next one checks what was pressed, and either names the
 * ability as active again or commits to the charge. The path is searched for enemies before Rush
 * starts blow and movement, and the cost is paid last. The movement is a routine of its own, so
 * code after Rush runs while the hero is still under way.
 */
#include "abilities/AbilityFamily.h"
#include "abilities/Reach.h"
#include "core/AbilityBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

// Heroes who charge farther than they can walk, and strike every monster on their way.
class Charges : public AbilityFamily {
    DESCRIBED(Charges, AbilityFamily)

    // At an opponent, up to a free tile beside it
    void Strike();
    void Strike_Phase2();

    // To a free tile in a straight line, and back
    void Clash();
    void Clash_Phase2();
    Routine Clash_Phase3();

private:
    float Reach(const std::string& ability) const { return ReachOf(*Row(ability), CasterStats()); }
    List<Vec3> FreeTilesAround(Vec3 place) const;
    void Rush(const std::string& ability, Vec3 to, float turnsTo, bool endsTurn) const;
};
DESCRIBE(Charges, Strike, Strike_Phase2, Clash, Clash_Phase2, Clash_Phase3);

// Everybody whose blocker is on takes a tile.
List<Vec3> Charges::FreeTilesAround(Vec3 place) const {
    // The answer holds only for the blockers of that moment, so callers switch them on first and
    // off afterwards. Start and end of each test are the same point: it asks about one tile, not a
    // line.
    const List<Vec3> free(newList);
    for (const Vec3& offset : Battle().surroundingTiles) if (!Physics::IsBlocked(place + offset, place + offset, CombatAbilities::KnockMask())) free.Add(place + offset);
    return free;
}

// `turnsTo` is the x to look toward and may differ from that of `to`: Strike faces the opponent
// but lands beside it. `endsTurn` goes to the blow, so a charge of two runs must pass true only
// for the last.
void Charges::Rush(const std::string& ability, Vec3 to, float turnsTo, bool endsTurn) const {
    CombatController& caster = Caster();
    StrikeWith(Row(ability), endsTurn);
    caster.attackPosition = {1000, 1000, -1};                   // no blow is seen at a single tile
    caster.InitiateAttackAnimation();
    Abilities().CheckSpriteFlip(caster, turnsTo);
    Battle().actionInProgress = true;
    caster.moveLimit = 0;
    Abilities().Run(Abilities().Independant_Mover(caster.object, ability, 0.5f, 50, false, false, to, false, {}, false));
    if (const Ref<Clip> sound = Sounds().ClipOf(Cues::charges)) Abilities().Run(GF::PlayDelayedSound(sound, 0.5f, 0.25f));
}

// ---- Strike

void Charges::Strike() {
    ClearMarks();
    if (RefuseRooted()) return;
    CombatCycler& battle = Battle();
    battle.moveAbility = battle.waitingForResponse = battle.performAbCheckInCalc = true;
    battle.minRange = battle.tempMinRange = 1;
    battle.maxRange = battle.tempMaxRange = Reach("Strike");
    // Hidden combatants and the hero itself take room here too; only the dead are skipped. An
    // opponent without a free tile beside it is not offered, because the charge could not end
    // anywhere.
    Abilities().EnableEntityBuffers(false, true, false);
    const List<Handle<Object>> reachable(newList);
    for (int i = battle.targetList.Count() - 1; i >= 0; --i)
        if (const Handle<Object> one = battle.targetList[i]; one && !FreeTilesAround(one->Position()).IsEmpty()) reachable.Add(one);
    Abilities().ShowAttackOptionsWTargets(Caster().object.Position(), Caster(), true, false, false, "", reachable);
    Abilities().DisableAllEntityBuffers(false);
}

void Charges::Strike_Phase2() {
    CombatCycler& battle = Battle();
    CombatAbilities& abilities = Abilities();
    Hits().defenders.Clear();
    if (const Handle<CombatController> pressed = abilities.GetEntityAtLocation(battle.releasedPos)) {
        Hits().defenders.Add(pressed->object);
        battle.activeAbilityName = "Strike";
    }
    // True means that the target will not do. Leaving here comes before anything is paid or marked
    // as being carried out.
    if (abilities.TestTargetValidity("Strike", true)) return;
    const Vec3 goal{Vec2(battle.releasedPos), -1}, from = Caster().pos;
    Hits().canUseKnockback = battle.waitingForResponse = false;
    abilities.executingAbilityOrSpell = true;
    abilities.DisableOutliners(true);
    abilities.EnableEntityBuffers(false, true, false);
    // With the hero at (0, 0), the opponent at (5, 0) and free tiles all around it, this is (4,
    // 0). The path is still searched up to (5, 0), so that it includes the opponent.
    battle.chosenTile = Hits().GetClosestTile(Caster().object.Position(), FreeTilesAround(Victim()->object.Position()));
    abilities.DisableAllEntityBuffers(false);
    if (!Hits().CheckForClearPath(from, goal, battle.currentEC, battle.currentEC->attackMask)) {
        battle.activeAbilityName = "Strike";
        // Raised above, and presses wait while it is up, so it has to come down before leaving.
        // Pay is not reached: a blocked charge costs nothing.
        abilities.executingAbilityOrSpell = false;
        return;
    }
    abilities.EnableEntityBuffers(true, true, false);
    Hits().CheckForEnemiesInPath(from, goal);
    Rush("Strike", battle.chosenTile, goal.x, true);
    Pay("Strike");
}

// ---- Clash

void Charges::Clash() {
    ClearMarks();
    if (RefuseRooted()) return;
    CombatCycler& battle = Battle();
    battle.moveAbility = battle.waitingForResponse = battle.selectTilePosition = true;
    const Vec2 own = Caster().object.Position();
    const List<Vec3> tiles(newList);
    // Rounds the reach up to whole tiles: 2.5 and 3 both give distances 1 to 3, thus 12 tiles, and
    // a reach of 0 gives none.
    for (float far = 1; far - 1 < Reach("Clash"); ++far) for (const Vec2 way : {Vec2{far, 0}, Vec2{-far, 0}, Vec2{0, far}, Vec2{0, -far}}) tiles.Add(own + way);
    Abilities().ShowAvailablePositions(Caster().object, tiles, 99, false, true, true, false);
    battle.abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void Charges::Clash_Phase2() {
    CombatCycler& battle = Battle();
    // The tile must be both free and among those offered. A refused press leaves
    // `waitingForResponse` as it was, and the next one is tested anew.
    const bool isFree = Abilities().SeemsFree(battle.releasedPos) && Abilities().CheckIfHighlightedTile(battle.releasedPos);
    Abilities().executingAbilityOrSpell = isFree;
    if (!isFree) { battle.activeAbilityName = "Clash"; return; }
    battle.waitingForResponse = false;
    Run(Clash_Phase3());
}

Routine Charges::Clash_Phase3() {
    CombatCycler& battle = Battle();
    CombatAbilities& abilities = Abilities();
    const Vec3 goal{Vec2(battle.releasedPos), -1}, start = Caster().pos;
    Hits().canUseKnockback = battle.waitingForResponse = false;
    abilities.DisableOutliners(true);
    if (!Hits().CheckForClearPath(start, goal, battle.currentEC, battle.currentEC->attackMask)) {
        battle.activeAbilityName = "Clash";
        abilities.executingAbilityOrSpell = false;
        co_return;
    }
    // Nobody else takes the place to which the hero will come back.
    Handle<Object> kept;
    if (const Handle<Object> blocker = Content::Template("Prefabs/Highlighters/movement_blocker2")) kept = blocker->Copy(start);
    if (kept) kept->name = "TempBlocker";
    // Each run is a blow of its own, with its multiplier set and its path searched again, so the
    // way back also looks for whoever stands between.
    const auto sweep = [&](Vec3 from, Vec3 to, bool endsTurn) {
        abilities.multDamageMod = abilities.DmgModCalc(*Row("Clash"));
        Hits().CheckForEnemiesInPath(from, to);
        Rush("Clash", to, to.x, endsTurn);
    };
    sweep(start, goal, false);
    // The dash itself waits 0.5 seconds before it starts, which leaves 0.15 for the flight before
    // the pose ends and the hero turns back.
    co_await Seconds(0.65f);
    Caster().EndAttackAnimation(Caster());
    co_await Seconds(0.1f);
    sweep(goal, start, true);
    if (kept) kept->Destroy();
    // A charge that met nobody teaches nothing, but is paid for all the same.
    if (!Hits().defenders.IsEmpty()) Practise("Clash");
    Pay("Clash");
}
