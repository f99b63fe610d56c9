/*
 * Three spells against one opponent: a blow of ice, the driving out of undead, and arms of shadow
 * that may root. Each offers its targets first, and its Phase2 then calls Cast, which already puts
 * the school's bonus into addDamageMod, before it pays and strikes. Exorcise and Umbral Embrace
 * wait in between and test their victim again afterwards. Umbral Embrace hands its number of arms
 * to UmbralEmbrace_Phase4, where it multiplies the blow.
 */
#include "abilities/StartEffect.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"
#include "spells/VentCrack.h"
#include "combat/GFLevels.h"

// Cold, and what waits in the dark.
class GraveSpells : public FieldSpells {
    DESCRIBED(GraveSpells, FieldSpells)
    void IcyGrip();             void IcyGrip_Phase2();
    void Exorcise();            Routine Exorcise_Phase2();              // the undead leave, or are at least afraid
    void UmbralEmbrace();       Routine UmbralEmbrace_Phase2();         // arms of shadow hold somebody
private:
    void UmbralEmbrace_Phase4(const Ref<SpellBase>& spell, int arms) const;
};
DESCRIBE(GraveSpells, IcyGrip, IcyGrip_Phase2, Exorcise, Exorcise_Phase2, UmbralEmbrace, UmbralEmbrace_Phase2);

// ---- Icy Grip

void GraveSpells::IcyGrip() {
    OfferThoseInSight("IcyGrip");
    AnswerByItself();
}

void GraveSpells::IcyGrip_Phase2() {
    const Ref<SpellBase> spell = Cast("IcyGrip");
    const DayNightController& sky = Clock();
    // Rain helps only above ground, and has to be added before Strike.
    if (sky.isRaining && !sky.underGround) Abilities().addDamageMod += 15;
    PayForSpell("IcyGrip");
    Sounds().Play(Cues::iceStrikes);
    const Handle<Object> victim = Victim()->object;
    Appear("spikes", victim->Position());
    Strike(spell);
    // The attached effect gets its own strength, apart from the blow: a school bonus of 4 and
    // level 6 make 10.
    Abilities().Run(Abilities().AttachSpellEffectIE(spell, CasterStats(), victim, "Ice", SchoolBonus(*spell) + Level(*spell)));
    End(1.25f);
}

// ---- Exorcise

void GraveSpells::Exorcise() {
    OfferEverybody("Exorcise", "Undead");
    AnswerByItself();
}

Routine GraveSpells::Exorcise_Phase2() {
    const Ref<SpellBase> spell = Cast("Exorcise");
    const Handle<CombatController> victim = Victim();
    EntityStats& stats = *victim->entityStats;
    Sounds().Play(Cues::graveOpens);
    PayForSpell("Exorcise");
    ++spell->usedThisCombat;
    ++spell->usedThisDay;
    victim->anim->SetBool("InPain", true);
    const Vec2 way(victim->object.Position() - Caster().object.Position());
    const List<Handle<Object>> spirit = Abilities().ProjectSprite(*victim, 1.5f, way / std::max(Length(way), 0.01f));
    co_await Seconds(0.65f);
    if (!victim) co_return;
    const float school = SchoolBonus(*spell), level = Level(*spell);
    // Each level counts ten, beginning three levels below the caster. A victim of level 8 against
    // a caster of level 6 gives (2 + 3) * 10 = 50; with willpower 20 and a school bonus of 5 the
    // difficulty is 65. Much weaker victims count zero for their level, never less.
    const float difficulty = std::max(float(stats.LVL - CasterStats().LVL) + 3, 0.f) * 10 + stats.willpower - school;
    // A boss resists whatever Overcomes says.
    if (!Overcomes("Exorcise", difficulty, 0) || stats.isBoss) SayResisted(*victim);
    else Hits().AttemptMagic({spell}, false, "", false, 1, false, true, 0, 1, true);
    // Whoever still has hit points becomes afraid, also after resisting, and so does a boss.
    if (stats.totalHitPoints > 0) {
        // Level 2 gives 1, level 10 gives 3, and from level 18 on it stays at 6. The amount below
        // grows with spirit as well: level 8 and totalSPI 30 make 12.
        const int strength = Clamp(int(level) / 3, 1, 6);
        Abilities().CalculateStatChanges(victim->object, {.level = strength, .title = "Shriek", .icon = "debuff_fear", .field = "afraid",
                                                          .amount = HalfEven(level * CasterStats().totalSPI / 10 * 0.5f), .low = 1, .high = 6, .isOngoing = true});
    }
    End(0.6f);
    co_await Seconds(0.25f);
    // The images may have gone by themselves during the waits, so each is tested.
    for (const Handle<Object>& image : spirit) if (image) image->Destroy();
    if (victim) victim->anim->SetBool("InPain", false);
}

// ---- Umbral Embrace: out of a crack in the ground it is stronger

void GraveSpells::UmbralEmbrace() {
    OfferThoseInSight("UmbralEmbrace");
    AnswerByItself();
    Abilities().PointOutCracks();
}

Routine GraveSpells::UmbralEmbrace_Phase2() {
    const Ref<SpellBase> spell = Cast("UmbralEmbrace");
    const Handle<CombatController> victim = Victim();
    const Vec3 place = victim->object.Position();
    // Cleared first, so that the 2 from an earlier cast out of a crack does not count for this
    // one.
    spell->fireDmg = 0;
    if (const Handle<Object> crack = Abilities().CheckForCrevice(Vec2(place))) {
        spell->fireDmg = 2;
        // GroundSpells writes riftLevel when an Unstable Rift is laid on a crack.
        Abilities().addDamageMod += float(VentCrack::Of(*crack).riftLevel);
    }
    PayForSpell("UmbralEmbrace");
    Sounds().Play(Cues::swarmComes);
    // With totalSPI 40 and a casting level of 5 this is (4 * 5 - 3) * 0.5 = 8.5, rounded down to
    // 8, so 10 arms. Weak casters still get 2.
    const int arms = 2 + int(std::max(Down((CasterStats().totalSPI / 10 * float(GF::ReturnMaxCastingLevel(*spell, CasterStats())) - 3) * 0.5f), 0.f));
    constexpr int mostSeen = 12;
    // At most 12 arms are drawn, each pair 0.1 higher than the last, but the blow counts them all.
    for (int arm = 0; arm < std::min(arms, mostSeen); ++arm) {
        Appear("embrace", place + Vec3{arm % 2 ? 0.25f : -0.25f, 0.1f * float(arm / 2)});
        co_await Seconds(0.1f);
    }
    co_await Seconds(0.3f);
    if (victim) UmbralEmbrace_Phase4(spell, arms);
    End(1);
}

void GraveSpells::UmbralEmbrace_Phase4(const Ref<SpellBase>& spell, int arms) const {
    CombatController& victim = *Victim();
    EntityStats& stats = *victim.entityStats;
    int before = 0;
    // Counted before this blow is struck. Each earlier use adds a tenth: 10 arms after two uses
    // strike with a factor of 12.
    for (const std::string& used : victim.usedAgainstMe) before += used == "UmbralEmbrace";
    Strike(spell, "", float(arms) * (1 + 0.1f * float(before)));
    if (stats.totalHitPoints <= 0) return;
    const float school = SchoolBonus(*spell), more = Level(*spell) - 1, spirit = CasterStats().totalSPI / 10;
    const bool isGhost = IsMadeOf(victim, FeatController::BodyType::Incorporeal), isVoid = IsMadeOf(victim, FeatController::BodyType::Void);
    // Ghosts and creatures of void can be held even if they cannot be rooted otherwise; a boss
    // cannot be held at all.
    if (stats.isBoss || (stats.cannotBeRooted && !isGhost && !isVoid) || !Overcomes("UmbralEmbrace", stats.reflex - school, CasterStats().toHit)) return SayResisted(victim);
    const int level = int(Level(*spell));
    StatChange& hold = Abilities().CalculateStatChanges(victim.object, {.level = level, .title = "UmbralEmbrace", .icon = "buff_null", .field = "rooted", .amount = float(level), .low = 1, .high = 9999,
                                                                        .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true});
    StatChangeBase& numbers = *hold.SB;
    // The limit of 6 applies before the caster's own modifier is added, so the final time may be
    // longer.
    numbers.statTimer = Clamp(numbers.statTimer, 0.f, 6.f) + CasterStats().modTransmutationMagic;
    numbers.modResistPhysicalDamage = isGhost ? -90.f : isVoid ? -25.f : 0.f;           // what has no body has one now
    // With reflex 30, level 3 and totalSPI 20 this adds 30 - (1 + 3 * 2) * 2 = 16. A higher level
    // or more spirit lowers it.
    numbers.vulnerabilityToDmg += stats.reflex - (1 + 3 * more) * spirit;
    numbers.difficultyToBreak = Level(*spell) * spell->breakEffectMod;
    GF::OutlineEffect(hold, victim, {0, 0.12f, 0.25f, 1});
    Abilities().Run(Abilities().AttachSpellEffectIE(spell, CasterStats(), victim.object, "Root", school + (1 + 4 * more) * spirit));
}
