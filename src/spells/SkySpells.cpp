/*
 * Runs three spells over the whole field, each a coroutine started by a one-line method and spread
 * over timed waits. Each empties the shared defenders, gets its SpellBase from Cast, fills
 * defenders itself, lets Strike do the harm and finishes with End. A strength changed for one cast
 * is written into the SpellBase and put back after the last Strike.
 */
#include "combat/GFPools.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Material.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/SoundNames.h"
#include "spells/FieldSpells.h"
#include "world/SceneController.h"

// What comes over the whole field: shadow, rain, and the sun itself.
class SkySpells : public FieldSpells {
    DESCRIBED(SkySpells, FieldSpells)
    void TideOfShadow() { Run(TideOfShadow_Phase2()); }         Routine TideOfShadow_Phase2();
    void HeavenlyRain() { Run(HeavenlyRain_Phase2()); }         Routine HeavenlyRain_Phase2();
    void SunNova() { Run(SunNova_Phase2()); }                   Routine SunNova_Phase2();
};
DESCRIBE(SkySpells, TideOfShadow, HeavenlyRain, SunNova);

// The farther from the light, the harder: friend or foe.
Routine SkySpells::TideOfShadow_Phase2() {
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("TideOfShadow");
    Sounds().Play(Cues::windRises, 1.5f);
    Run(Sweep(Leave("shadow_tide", {-14, 0, -1}), {8, 0, -1}, 25));
    // Every target gets its own magicDmg just before its Strike; without this copy the last
    // target's harm would stay in the spell.
    const float usual = spell->magicDmg;
    for (const Handle<CombatController>& one : Battle().Present()) {
        if (!one || !one->IsPresent()) continue;        // another's death may have been its own
        // At distance 4 and level 5 this is 3 * 4 + 2 = 14. UmbralEmbrace makes it 28, and the 1
        // added afterwards is not doubled: 29.
        float harm = 3 * Abilities().DistanceFromTorch(one->object) + Down(Level(*spell) * 0.5f);
        if (one->usedAgainstMe.Contains("UmbralEmbrace")) harm *= 2;
        spell->magicDmg = harm + 1;
        Glow(*one, {1, 1, 1, 1});
        Hits().defenders = {one->object};
        Strike(spell, "", 1, 0, false);
    }
    spell->magicDmg = usual;
    Practise("TideOfShadow");
    PayForSpell("TideOfShadow");
    co_await Seconds(0.2f);
    End(1.25f);
}

// Heals all who can bear it, and burns the others.
Routine SkySpells::HeavenlyRain_Phase2() {
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("HeavenlyRain");
    PayForSpell("HeavenlyRain");
    Sounds().Play(Cues::skyWindRises);
    // With holyDmg 4, level 3 and totalSPI 15: (8 + 8) * 15 / 10 = 24. A fraction left by the
    // division is cut off at the gain below.
    const float life = HalfEven(2 * spell->holyDmg + spell->holyDmg * (Level(*spell) - 1)) * CasterStats().totalSPI / 10;
    const bool rains = Clock().isRaining && Scene().canRain && !Scene().rainSoundOnly;
    if (rains) Abilities().addDamageMod += 10;
    // Read after the rain has added its 10, so that the healing gets them too.
    const float more = Abilities().addDamageMod;
    const List<Handle<Object>> burnt(newList);
    for (const Handle<CombatController>& one : Battle().Present()) {
        co_await Seconds(0.1f);
        // Asked after the wait, as somebody may have gone during it.
        if (!one || !one->IsPresent()) continue;
        Appear("holy_light", one->object.Position());
        // Party members are healed whatever they are made of. Others are healed only if they are
        // neither undead, fire nor lava and their resistHoly is at least 100.
        const bool suffers = !Party().partyMembers.Contains(one->object) &&
                             (IsUndead(*one) || IsMadeOf(*one, FeatController::BodyType::Fire) || IsMadeOf(*one, FeatController::BodyType::Lava) || one->entityStats->resistHoly < 100);
        Glow(*one, suffers ? Color{1, 1, 1, 1} : Color{0, 1, 1, 1});
        if (suffers) {
            burnt.Add(one->object);
            continue;
        }
        const float gain = one->entityStats->isMonster ? 2 : TowardZero(life);
        GF::GainLifeAndMana(*one->entityStats, HalfEven(more + gain), 0, true, true);
        Abilities().ShowLife(one->object, gain, {0, 1, 0.75f, 1});
    }
    Hits().defenders = burnt;
    if (!burnt.IsEmpty()) Strike(spell);
    Practise("HeavenlyRain");
    End(1);
}

// The light is as strong as before again, whatever becomes of the battle.
struct Glare {
    // Must stay declared before usual, whose first value is read through it.
    Ref<Material> light = Tracker::ST->cameraController->lightRenderMaterial;
    float usual = Now();
    ~Glare() { Set(usual); }
    float Now() const { return light->GetFloat("_Multiplier"); }
    void Set(float strength) { light->SetFloat("_Multiplier", strength); }
};

Routine SkySpells::SunNova_Phase2() {
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("SunNova");
    const float usual = spell->fireDmg;
    // With the first dial risen, skill 4 and 1 bonus level add (4 + 1 - 1) * 0.5 = 2.
    if (const auto& dials = Clock().rotationControllers; !dials.IsEmpty() && dials[0] && dials[0]->risen)
        spell->fireDmg += (spell->skill_Lvl + float(spell->bonusLevels) - 1) * 0.5f;
    Sounds().Play(Cues::skyThunders);
    Appear("nova", Caster().object.Position());
    {
        Glare glare;
        for (; glare.Now() < 5; glare.Set(glare.Now() + 0.15f)) co_await Seconds(0.01f);
        co_await Seconds(0.25f);
        // Taken only now, when the glare is at its height, and as a copy: clearing defenders later
        // must not empty the battle's own list.
        Hits().defenders = Battle().enemiesList.Copy();
        if (!Hits().defenders.IsEmpty()) Strike(spell, "Fire");
        co_await Seconds(0.25f);
        // Steps of 0.1 may end a little below the old strength; leaving the block sets it exactly.
        for (; glare.Now() > glare.usual; glare.Set(glare.Now() - 0.1f)) co_await Seconds(0.01f);
    }
    spell->fireDmg = usual;
    PayForSpell("SunNova");
    End(0.25f);
}
