/*
 * Two spells of heaven, each with a show that runs first and a blow that falls near its end.
 * Judgement rains swords around a tile, then sorts those near it: monsters stay in
 * Hits().defenders and are struck, the others are healed and taken out. Minister of Wrath sends a
 * picture past one opponent and strikes him as it flies on. Both add their bonuses to
 * Abilities().addDamageMod before Strike.
 */
#include "abilities/ProjectileController.h"
#include "abilities/Reach.h"
#include "combat/FeatController.h"
#include "core/GFText.h"
#include "core/Services.h"
#include "platform/Random.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"

// Heaven strikes.
class HolyBlows : public AimedSpells {
    DESCRIBED(HolyBlows, AimedSpells)
    void Judgement();           void Judgement_Phase2();            // swords rain on monsters; everybody else is healed
    void MinisterOfWrath();     void MinisterOfWrath_Phase2();      // somebody with wings charges through the field

private:
    Routine Judgement_Phase3(Vec3 goal);
    void DropSword(const Ref<SpellBase>& spell, Vec3 goal) const;
    void Judgement_Phase4(const Ref<SpellBase>& spell, Vec3 goal);
    Routine MinisterOfWrath_Phase3();
};
DESCRIBE(HolyBlows, Judgement, Judgement_Phase2, MinisterOfWrath, MinisterOfWrath_Phase2);

// ---- Judgement

void HolyBlows::Judgement() { AskForTile("Judgement"); }

void HolyBlows::Judgement_Phase2() {
    const Vec3 goal = ChosenPlace();
    Begin("Judgement", goal);
    Sounds().Play(Cues::holyLightStrikes);
    Run(Judgement_Phase3(goal));
}

Routine HolyBlows::Judgement_Phase3(Vec3 goal) {
    const Ref<SpellBase> spell = Spell("Judgement");
    // Growth is cut to a whole number before the 11 is added: 3.7 makes 3 + 11 = 14 swords.
    const int swords = int(GrowthBySpirit(Level(*spell), CasterStats(), 9)) + 11;
    for (int i = 0; i < swords; ++i) {
        Sounds().Play(Sounds().spellSounds, Random::Whole(8, 11), 0.1f);
        DropSword(spell, goal + Vec3{Random::Real(-2, 2), Random::Real(-2, 2)});
        // With 14 swords the pause is 2 / 13, about 0.15 seconds, so the rain takes about two
        // seconds however many fall. There must be more than one sword for this division.
        co_await Seconds(2 / float(swords - 1));
    }
    co_await Seconds(0.5f);
    Judgement_Phase4(spell, goal);
    End(1);
}

void HolyBlows::DropSword(const Ref<SpellBase>& spell, Vec3 goal) const {
    // The sword starts seven to the left of its goal and seven above it, and so falls aslant.
    ProjectileController& sword = Throw("Prefabs/Spells/judgement_1-1", spell, goal + Vec3{-7, 7}, goal);
    sword.myTarget = {};
    sword.destination = goal;
}

// Monsters are judged by what they are, not by whose side they are on.
void HolyBlows::Judgement_Phase4(const Ref<SpellBase>& spell, Vec3 goal) {
    // With holyDmg 20, level 3 and 20 spirit: (5 + 2) * 20 / 10 = 14 life.
    const float mercy = HalfEven((spell->holyDmg * 0.25f + Level(*spell) - 1) * CasterStats().totalSPI / 10);
    Hits().defenders.Clear();
    Abilities().GetNearbyEntities(Caster(), true, goal, 32, true, true, true, true, Battle().surroundingTilesTwoLayers);
    TakeWhoStandsOn(goal);
    // This test also heals, so it must run just once for each entry; somebody listed twice would
    // be healed twice.
    const auto isSpared = [&](const Handle<Object>& one) {
        EntityStats& stats = *one->Get<EntityStats>();
        if (!stats.isMonster) Restore(stats, mercy);
        return !stats.isMonster;
    };
    Hits().defenders.RemoveIf(isSpared);
    // The school bonus goes to the harm alone; mercy was reckoned without it.
    Abilities().addDamageMod += SchoolBonus(*spell);
    Strike(spell);
}

// ---- Minister of Wrath

// No opponent is too far away, nor behind a wall.
void HolyBlows::MinisterOfWrath() {
    AimAt(*Spell("MinisterOfWrath"));
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, true, false, "");
    Await(false);
    AnswerByItself();
}

void HolyBlows::MinisterOfWrath_Phase2() {
    Begin("MinisterOfWrath", Victim()->object.Position());
    Sounds().Play(Cues::holyThunderRolls);
    Sounds().Play(Cues::forceRises);
    CameraShake::Shake(0.15f, 0.25f);
    Run(MinisterOfWrath_Phase3());
}

// It comes from above, waits beside its victim for a moment, and is gone behind it. Sentinels that opened their wings make it stronger.
Routine HolyBlows::MinisterOfWrath_Phase3() {
    // The place is kept from the start, so the flight can go on even if the victim is gone by
    // then.
    const Vec3 goal = Victim()->object.Position(), beside = goal + Vec3{-1, 0.5f};
    const Handle<Object> minister = Picture("Prefabs/Spells/minister_1-1", beside + Vec3{-8, 5}, 1.9f, 1.2f);
    Abilities().Run(Send(minister, beside, 12));
    co_await Seconds(0.9f);
    Sounds().Play(Cues::arcaneShieldRings);
    co_await Seconds(0.5f);
    // The flight is not awaited: the blow falls a tenth of a second after it sets off.
    Abilities().Run(Send(minister, goal + Vec3{14, -7}, 40));
    co_await Seconds(0.1f);
    // The victim is asked for again after the waits. Without one there is no blow, but End still
    // runs.
    if (const Handle<CombatController> victim = Victim()) {
        const Ref<SpellBase> spell = Spell("MinisterOfWrath");
        // Each counted Sentinel adds 3, so two of them add 6; a body of type Void then takes the
        // blow twice as hard.
        Abilities().addDamageMod += SchoolBonus(*spell) + 3 * GF::GetNumberCounter("SentinelWingsOpen");
        Strike(spell, "", victim->featController->m_BodyType == FeatController::BodyType::Void ? 2 : 1);
    }
    End(1);
}
