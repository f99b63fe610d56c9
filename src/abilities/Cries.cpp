/*
 * Lets a creature cry out and decides, hearer by hearer, who gives way. Howl and Growl go to the
 * whole enemy list in routines that wait a second before they roll. Croak and Shriek share
 * CryAtNeighbours, which leaves the hearers in the defenders list for its caller to go through.
 * Their rolls are made by Takes, with the hearer's resistance as the difficulty. Shaddup asks for
 * one target and settles it in a second phase, where immunity counts and resistance does not.
 */
#include "abilities/AbilityFamily.h"
#include "abilities/StartEffect.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundNames.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

// Cries that weaken, frighten, stun or silence whoever hears them and does not resist.
class Cries : public AbilityFamily {
    DESCRIBED(Cries, AbilityFamily)
    void Howl();        Routine Howl_Phase2();
    void Growl();       Routine Growl_Phase2();
    void Croak();
    void Shriek();
    void Shaddup();     void Shaddup_Phase2();

private:
    bool Takes(const std::string& cry, float difficulty, float bonus, bool teaches) const;
    void CryAtNeighbours(const std::string& cry, int count);
    void Startle(CombatController& who, const List<Vec3>& taken);
    void SayResisted(CombatController& who) const { Abilities().ShowWord(who.object, "Resisted", {1, 1, 1, 1}, 0.375f); }
};
DESCRIBE(Cries, Howl, Growl, Croak, Shriek, Shaddup, Shaddup_Phase2);

bool Cries::Takes(const std::string& cry, float difficulty, float bonus, bool teaches) const {
    return Tracker::ST->leveler->AbilityCheck(Battle().currentEntity, difficulty, cry, bonus, 1, teaches);
}

// No list or an empty one means silence; otherwise the first clip is played.
static void Hear(const List<Ref<Clip>>& sounds) { if (sounds && !sounds.IsEmpty()) Sounds().Play(sounds[0]); }

// ---- Howl: all monsters stand less firm

void Cries::Howl() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = true;
    Run(Howl_Phase2());
}

Routine Cries::Howl_Phase2() {
    const float level = Level("Howl");
    Pay("Howl");
    Caster().InitiateMagicAnimation();
    // Copied before the wait; whoever vanishes during that second is caught by the null test in
    // the loop.
    const List<Handle<Object>> hearers = Battle().enemiesList.Copy();
    Sounds().Play(Cues::warCry);
    co_await Seconds(1);
    for (const Handle<Object>& hearer : hearers) {
        if (!hearer || !Takes("Howl", hearer->Get<EntityStats>()->resistFear, 0, true)) continue;
        StatChange& weakness = Hits().Attach(*hearer->Get<CombatController>(), "debuff_defense", "Howl", float(Turns(level)));
        weakness.caster = Caster().object;
        weakness.cycleOnCaster = true;
        weakness.SB->modDefense = -level;
        weakness.Initiate();
    }
    End(0.25f);
}

// ---- Growl: they shrink back a step

void Cries::Growl() {
    ClearMarks();
    Run(Growl_Phase2());
    Abilities().executingAbilityOrSpell = true;
}

// To the free tile farthest from the caster; whoever has none stays.
void Cries::Startle(CombatController& who, const List<Vec3>& taken) {
    CombatCycler& battle = Battle();
    const Vec3 from = who.object.Position();
    const Handle<EntityController> body = who.entityController;
    // Candidates and choice live in fields of the battle, so hearers have to be startled one after
    // the other. Tiles promised to earlier ones are then taken out.
    battle.potentialTiles = Hits().GetFreeTiles(from, body, body->moveMask, true).Copy();
    battle.potentialTiles.RemoveIf([&](const Vec3& tile) { return taken.Contains(tile); });
    battle.chosenTile = FarthestOf(battle.potentialTiles, who);
    // Nothing about the hearer has been changed up to here, so one without a tile just stays.
    if (battle.chosenTile == CombatCalculator::noTile) return;
    who.SetEnabled(true);
    who.moveLimit = 1;
    Abilities().EnableEntityBuffers(false, true, false);
    who.entityStats->myBuffer->SetActive(false);
    who.EnterField(battle.chosenTile.x, battle.chosenTile.y);
    // The list is shared through its handle, so this entry reaches the caller despite the const
    // and keeps the next hearer off the tile.
    taken.Add(battle.chosenTile);
    battle.waitingForResponse = battle.actionInProgress = battle.abilityInProgress = false;
    Abilities().DisableAllEntityBuffers(false);
    Caster().positionIteration = 0;
    Abilities().Run(Abilities().DisableAfterMove(who));
}

Routine Cries::Growl_Phase2() {
    CombatCycler& battle = Battle();
    const Handle<CombatController> caster = Caster();
    const Ref<AbilityBase> row = Row("Growl");
    const float level = Level("Growl");
    // Asked now, before anybody moves, and used at the very end.
    const bool wasAimed = !Abilities().SeemsFree(battle.controllerPosXY);
    Pay("Growl");
    caster->attackPosition = {1000, 1000, -1};                      // at nobody
    Abilities().doNotEndFromAttack = true;                          // the turn goes on when its animation is over
    caster->InitiateAttackAnimation();
    Sounds().Play(Cues::waveRolls);
    co_await Seconds(1);
    caster->EndAttackAnimation(*caster);
    const List<Handle<Object>> hearers = battle.enemiesList.Copy();
    const List<Vec3> taken(newList);
    Hits().attackers = {caster->object};
    Hits().defenders.Clear();
    battle.performAbCheckInCalc = true;
    for (const Handle<Object>& hearer : hearers) {
        if (!hearer) continue;
        const EntityStats& stats = *hearer->Get<EntityStats>();
        // A resistance above 100 counts as 25, so 150 becomes 25 while 100 stays 100. The caster's
        // willpower is the bonus.
        if (!Takes("Growl", stats.resistFear > 100 ? 25 : stats.resistFear, CasterStats().willpower, false)) continue;
        CombatController& who = *hearer->Get<CombatController>();
        // Whoever is bound still becomes a defender for AttemptAbility; it just does not move.
        Hits().defenders.Add(hearer);
        if (!who.IsBound()) Startle(who, taken);
    }
    // One attempt for all who gave way, made after the loop has collected them.
    Hits().AttemptAbility({row}, false, false, level, true);
    caster->anim->SetBool("Taunt", false);
    Hits().defenders.Clear();
    // A few frames for the movers to get going, before the loop below asks whether somebody is
    // moving.
    for (int i = 0; i < 3; ++i) co_await EndOfFrame;
    const auto movesAnybody = [&] {
        for (const Handle<CombatController>& one : battle.allCombatController) if (one && one->isMoving) return true;
        return false;
    };
    while (movesAnybody()) co_await Seconds(0.01f);
    // Goes through all hearers, not just those who gave way. Deaths wait until here, when nobody
    // is moving any more.
    for (const Handle<Object>& hearer : hearers) {
        if (!hearer) continue;
        EntityStats& stats = *hearer->Get<EntityStats>();
        if (stats.hitPoints <= 0) Hits().Run(Hits().InitiateDeath(hearer));
        else battle.UpdateMonsterSlider(stats);
    }
    co_await Seconds(0.1f);
    if (wasAimed) battle.LeadFrameOn();
    GoOn(*row);
}

// ---- Those that only neighbours hear

void Cries::CryAtNeighbours(const std::string& cry, int count) {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().performAbCheckInCalc = true;
    const List<Handle<Object>> hearers =
        Abilities().GetNearbyEntities(Caster(), false, Caster().object.Position(), count, false, true, false, true, Battle().surroundingTiles);
    // The copy stays in place after the return: Croak and Shriek walk through it.
    Hits().defenders = hearers.Copy();
    Hits().attackers = {Caster().object};
    Caster().InitiateMagicAnimation();
    Pay(cry);
    // End is called before the caller has rolled for anybody, so Croak and Shriek do their part at
    // once, without a wait.
    End(1);
}

// Level 10 gives 3, level 2 is raised from 0 to 1, and level 30 is held at 6.
static int Third(float level) { return Clamp(int(level) / 3, 1, 6); }

void Cries::Croak() {
    if (const List<Ref<Clip>>& own = Caster().specialSound; own && !own.IsEmpty()) Caster().entityController->audioClip = own[0];
    // At level 8, up to four neighbours hear it.
    CryAtNeighbours("Croak", int(HalfEven(0.5f * float(Abilities().thisEntityStats->LVL))));
    for (const Handle<Object>& hearer : Hits().defenders) {
        const EntityStats& stats = *hearer->Get<EntityStats>();
        // Immunity is announced without a roll; whoever resists by the roll goes without a word.
        if (stats.cannotBeStunned) SayResisted(*hearer->Get<CombatController>());
        else if (Takes("Croak", stats.resistPhysical, 0, true))
            Abilities().CalculateStatChanges(*hearer, {.level = Third(Level("Croak")), .title = "Stunned", .icon = "debuff_stun", .field = "stunned", .amount = 1, .low = 1, .high = 1});
    }
    Hear(Caster().tauntSound);
}

void Cries::Shriek() {
    CryAtNeighbours("Shriek", int(HalfEven(float(Abilities().thisEntityStats->LVL) / 3)));
    // Level 4 with a totalSPI of 20 gives 4 * 2 * 0.5 = 4. It is worked out once, so all who give
    // way get the same fear.
    const float fear = HalfEven(Level("Shriek") * (CasterStats().totalSPI / 10) * 0.5f);
    for (const Handle<Object>& hearer : Hits().defenders)
        if (Takes("Shriek", hearer->Get<EntityStats>()->resistFear, 0, true))
            Abilities().CalculateStatChanges(*hearer, {.level = Third(Level("Shriek")), .title = "Shriek", .icon = "debuff_fear", .field = "afraid", .amount = fear, .low = 1, .high = 6,
                                                       .isOngoing = true});
    Hear(Caster().specialSound);
}

// ---- Shaddup: one of them loses its voice

void Cries::Shaddup() {
    ClearMarks();
    Battle().castingSpell = true;
    OfferOpponents();
    Battle().waitingForResponse = Battle().targetAllied = true;
}

void Cries::Shaddup_Phase2() {
    ClearMarks();
    Abilities().DisableOutliners(true);
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    CombatController& target = *Victim();
    Caster().InitiateMagicAnimation();
    Sounds().Play(Cues::heals);
    End(1.25f);
    // Immunity is the one thing that stops the silence: Takes is called after it has been
    // attached, and its result is dropped.
    if (target.entityStats->cannotBeSilenced) SayResisted(target);
    else {
        const float level = Level("Shaddup");
        StatChange& silence = Abilities().CalculateStatChanges(target.object, {.level = int(level), .title = "Shaddup", .icon = "debuff_silenced", .field = "silenced", .amount = level,
                                                                               .low = 1, .high = 9999, .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true});
        // However long the timer came out, it is held between 0 and 6: 8 becomes 6.
        silence.SB->statTimer = Clamp(silence.SB->statTimer, 0.f, 6.f);
        // Keeps the newest icon from fading away. There may be no icon, or one without that
        // component, so both are tested.
        if (!silence.icons.IsEmpty() && silence.icons.Last()) if (const Handle<FadeToNothing> fade = silence.icons.Last()->Get<FadeToNothing>()) fade->SetEnabled(false);
        GF::OutlineEffect(silence, target, {0.55f, 0.45f, 0.85f, 1});
        Takes("Shaddup", 0, CasterStats().toHit, true);
    }
    // Due in both cases, also when the target was immune.
    Pay("Shaddup");
}
