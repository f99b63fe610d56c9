/*
 * Fires volleys of homing missiles whose number grows with spirit and casting level. Both spells
 * run through MagicMissile_Phase3, which gathers targets from Hits().defenders, waits for the
 * gesture and calls FireAll. FireAll pays and picks FireAtOne for a single target or Spread for
 * several. One missile of a volley has invokeAbility set and so brings on the harm for the whole
 * of it: by a multiplier with one target, by repeated defenders and dividedDamages with several.
 * Those values lie in shared state from launch to arrival.
 */
#include "abilities/ProjectileController.h"
#include "core/Services.h"
#include "spells/Protections.h"
#include "spells/SpellFamily.h"
#include "combat/GFLevels.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/Leveler.h"

// Volleys that find their way: all at one opponent, or spread over everybody. They hurt once, when the last but one of them arrives, but
// so many times as hard.
class MagicMissiles : public SpellFamily {
    DESCRIBED(MagicMissiles, SpellFamily)
    void MagicMissile();        void MagicMissile_Phase2();     Routine MagicMissile_Phase3(std::string spellName);     void MagicMissile_Phase4();
    void SeekingMissile();      void SeekingMissile_Phase4();   void SeekingMissileSingle_Phase4();

private:
    using Targets = List<Handle<Object>>;
    static constexpr const char *one = "MagicMissile", *seeking = "SeekingMissile";
    Ref<SpellBase> Known(const std::string& name) const;
    void FireAll(const std::string& name, const Targets& targets);
    void FireAtOne(const std::string& name, const Ref<SpellBase>& spell, Object& target, int count, int bonus);
    void Spread(const Ref<SpellBase>& spell, const Targets& targets, int count, int bonus);
    ProjectileController& Launch(const Ref<SpellBase>& spell, Object& target) const;
    void ResolveSingleMissile(const std::string& spellName);
};
// Missiles carry the names of the arrival methods as text, so whoever renames one must change it
// here and in FireAtOne or Spread too.
DESCRIBE(MagicMissiles, MagicMissile, MagicMissile_Phase2, MagicMissile_Phase4, SeekingMissile, SeekingMissile_Phase4, SeekingMissileSingle_Phase4);

// Whoever knows only one of the two casts both with it.
Ref<SpellBase> MagicMissiles::Known(const std::string& name) const {
    const Ref<SpellBase> spell = Spell(name);
    // Still null if the caster knows neither; the methods that run on arrival test for that.
    return spell ? spell : Spell(one);
}

// ---- Whom

void MagicMissiles::MagicMissile() {
    AimAt(*Known(one));
    OfferOpponents();
    Await(false);
    AnswerByItself();
}

void MagicMissiles::MagicMissile_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Run(MagicMissile_Phase3(one));
}

void MagicMissiles::SeekingMissile() {
    const bool isHero = Battle().heroesList.Contains(Battle().currentEntity) && !Caster().heroSummoned;
    // A hero of the party who knows neither spell is taught the plain one here, so that
    // Known(seeking) finds something for AimAt. Summoned creatures and enemies are not taught.
    if (!Known(seeking) && isHero) {
        PartyController& party = Party();
        party.AddSpellsToHero(party.partyMembers.IndexOf(Battle().currentEntity), {one}, false);
    }
    AimAt(*Known(seeking));
    OfferOpponents();
    // The copy matters: MagicMissile_Phase3 clears Hits().defenders, and that must not empty the
    // battle's own list.
    Hits().defenders = (Battle().enemiesList.Contains(Battle().currentEntity) ? Battle().heroesList : Battle().enemiesList).Copy();
    Run(MagicMissile_Phase3(seeking));
}

// ---- The volley

Routine MagicMissiles::MagicMissile_Phase3(std::string spellName) {
    const Targets defenders = Hits().defenders;
    // This way out comes before Take and PayForSpell, so a cast that ends here costs nothing.
    if (defenders.IsEmpty() || (spellName == seeking && defenders.Count() == 1 && Abilities().TestTargetValidity(seeking, true))) {
        if (PlaysItself()) TryAgain(spellName);
        else Abilities().AbortAbility("nobody to seek");            // it takes no press that could mend it
        co_return;
    }
    const Targets targets(newList);
    // The targets move to a list of their own before defenders is cleared below. They are taken
    // from last to first, so Spread serves the last defender first.
    for (int i = defenders.Count() - 1; i >= 0; --i) if (defenders[i] && defenders[i]->Get<EntityStats>()) targets.Add(defenders[i]);
    Take();
    Hits().defenders.Clear();
    Hits().attackers = {Caster().object};
    // The caster turns toward a single target; several may stand on both sides of him.
    if (targets.Count() == 1) Abilities().CheckFlip(Caster().object.Position().x, targets[0]->Position().x);
    Caster().InitiateMagicAnimation();
    Battle().castingSpell = true;
    co_await Seconds(0.3f);
    if (IsLate()) co_return;
    // Whoever vanished or died during the gesture gets no missile.
    targets.RemoveIf([](const Handle<Object>& target) { return !target || target->Get<CombatController>()->isDead; });
    FireAll(spellName, targets);
}

int MissilesOf(const SpellBase& spell, const EntityStats& caster) {
    // Other spells are no volleys and count as one missile.
    if (spell.skillName != "MagicMissile" && spell.skillName != "SeekingMissile") return 1;
    // With 20 spirit and a casting level of 5: 2 * 5 / 2.5 = 4, plus 1 makes 5 missiles. The
    // result is at least 1, and Spread relies on that when it divides by it.
    return int(Down(Clamp(caster.totalSPI / 10 * float(GF::ReturnMaxCastingLevel(spell, caster)) / 2.5f, 0.f, 999999.f))) + 1;
}

void MagicMissiles::FireAll(const std::string& name, const Targets& targets) {
    const Ref<SpellBase> spell = Known(name);
    const int count = MissilesOf(*spell, CasterStats()), bonus = int(std::ceil(SchoolBonus(*spell)));
    // Emptied before the launch, because Spread builds it up by index from nothing.
    Hits().dividedDamages.Clear();
    // Whoever knows MagicMissile pays for that one, even when seeking; practice below goes to it
    // as well.
    PayForSpell(Spell(one) ? one : name);
    Sounds().Play(Cues::missileFlies);
    if (targets.Count() == 1) FireAtOne(name, spell, *targets[0], count, bonus);
    else if (!targets.IsEmpty()) Spread(spell, targets, count, bonus);
    End(1.3f);
    Tracker::ST->leveler->AbilityCheck(Battle().currentEntity, 0, one, 0, 1, true);
}

void MagicMissiles::FireAtOne(const std::string& name, const Ref<SpellBase>& spell, Object& target, int count, int bonus) {
    Hits().defenders = {target};
    for (int i = 0; i < count; ++i) {
        ProjectileController& missile = Launch(spell, target);
        if (name == seeking) missile.abilityToInvoke = "SeekingMissileSingle_Phase4";
        // The last but one sets off the harm: of 5 missiles the one with index 3. With one or two
        // missiles it is the first.
        if (i == std::max(count - 2, 0)) missile.invokeAbility = true;
    }
    // One blow stands for the whole volley: its strength is multiplied by the count, while the
    // bonus is added once.
    Abilities().multDamageMod = float(count);
    Abilities().addDamageMod += float(bonus);
}

// Everybody in turn, until all are on their way; the bonus is shared out with them.
void MagicMissiles::Spread(const Ref<SpellBase>& spell, const Targets& targets, int count, int bonus) {
    // A bonus of 12 over 5 missiles gives a share of 2 and a rest of 2. The first missile takes
    // both and carries 4, the others 2 each, which makes 12 again.
    const int share = bonus / count;
    int rest = bonus - share * count;
    for (int i = 0; i < count; ++i) {
        const int place = i % targets.Count(), more = std::min(rest, share);
        rest -= more;
        // The first round opens a sum for each target it reaches, so the index in the next line
        // exists. Three targets and 5 missiles go 0, 1, 2, 0, 1: dividedDamages ends with 3
        // entries, defenders with 5, one for each missile.
        if (i < targets.Count()) Hits().dividedDamages.Add(0);
        Hits().dividedDamages[place] += float(share + more);
        Hits().defenders.Add(targets[place]);
        ProjectileController& missile = Launch(spell, *targets[place]);
        missile.abilityToInvoke = "SeekingMissile_Phase4";
        // Here the very last missile sets off the harm, not the last but one as in FireAtOne.
        if (i == count - 1) missile.invokeAbility = true;
    }
}

ProjectileController& MagicMissiles::Launch(const Ref<SpellBase>& spell, Object& target) const {
    constexpr float swerve = 6;
    const Vec3 from = Caster().object.Position(), goal = target.Position();
    ProjectileController& missile = *Content::Template("Prefabs/Spells/magic_missile_1-1")->Copy(from)->Get<ProjectileController>();
    missile.startPosition = from;
    // Each missile swings through its own random point, up to 6 away from the target in both
    // directions, so that they do not fly in one line.
    missile.curveTarget = {goal.x + Random::Real(-swerve, swerve), goal.y + Random::Real(-swerve, swerve), -1};
    missile.speed = 1;
    missile.curveSpeed = 20;
    missile.myTarget = target;
    missile.combatAbilities = Abilities();
    missile.thisSpell = spell;
    // Drawn above the target it flies to.
    if (missile.myRenderer) missile.myRenderer->sortingOrder = target.Get<SpriteRenderer>()->sortingOrder + 5;
    Abilities().lastProjectile = missile;
    return missile;
}

// ---- It arrives

void MagicMissiles::ResolveSingleMissile(const std::string& spellName) {
    // A single target has no shares; sums left from an earlier volley must not count here.
    Hits().dividedDamages.Clear();
    const Ref<SpellBase> spell = Known(spellName);
    if (!spell) return Log::Line("Missing missile spell: ", spellName);
    Hits().AttemptMagic({spell}, false, "", false, 1, false, false, 0, 1, false);
}

void MagicMissiles::MagicMissile_Phase4() { ResolveSingleMissile(one); }
void MagicMissiles::SeekingMissileSingle_Phase4() { ResolveSingleMissile(seeking); }

void MagicMissiles::SeekingMissile_Phase4() {
    const Ref<SpellBase> spell = Known(seeking);
    if (!spell) return Log::Line("Missing Seeking Missile spell.");
    Hits().alreadyCheckForSpellIncrease = Hits().multipleCheck = true;
    Hits().AttemptMagic({spell}, false, "", false, 1, false, false, 0, 1, false);
    // The flag holds for this one blow, and the sums go with it, so that the next spell starts
    // without them.
    Hits().multipleCheck = false;
    Hits().dividedDamages.Clear();
}
