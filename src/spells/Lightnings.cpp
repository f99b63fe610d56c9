/*
 * Three shocks that hit without a projectile. Each asks for an opponent, begins the spell and
 * leaves the blow to a routine that waits a moment first. Rain strengthens Lightning and Shock,
 * nearness and water strengthen Shock and Leech. The routines put these into addDamageMod,
 * multDamageMod or the factor given to Strike, so they have to be set before it. Leech then reads
 * from Hits() what the blow did and feeds its caster.
 */
#include "combat/GFPools.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/NumberText.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"
#include "world/EntityController.h"

// What strikes where somebody stands. The nearer, the harder; and water carries it.
class Lightnings : public AimedSpells {
    DESCRIBED(Lightnings, AimedSpells)
    void Lightning();       void Lightning_Phase2();
    void Shock();           void Shock_Phase2();
    void Leech();           void Leech_Phase2();

private:
    Routine Lightning_Phase4();
    Routine Shock_Phase4();
    Routine Leech_Phase4();
    float DistanceOfVictim() const;
    // There must be a victim; both callers make sure of it after their wait.
    bool IsVictimInWater() const { return Victim()->entityStats->entityController->inWater; }
    void Drain();
};
DESCRIBE(Lightnings, Lightning, Lightning_Phase2, Shock, Shock_Phase2, Leech, Leech_Phase2);

// Measured on the flat field: Vec2 leaves the third coordinate out.
float Lightnings::DistanceOfVictim() const { return Distance(Vec2(Caster().object.Position()), Vec2(Victim()->object.Position())); }

// ---- Lightning

void Lightnings::Lightning() { AskForOpponent("Lightning"); }

void Lightnings::Lightning_Phase2() {
    const Vec3 goal = Victim()->object.Position();
    Begin("Lightning", goal);
    Sounds().Play(Cues::groundOpens, 0.5f);
    Picture("Prefabs/Spells/bolt_1-1", goal, 0.35f);
    Run(Lightning_Phase4());
}

// It comes from the sky: rain helps it, a roof keeps half of it off.
Routine Lightnings::Lightning_Phase4() {
    co_await Seconds(0.15f);
    const Ref<SpellBase> spell = Spell("Lightning");
    // Whatever is not Outdoor counts as under a roof and halves the blow.
    const bool isOutdoors = Clock().m_locationState == DayNightController::LocationState::Outdoor;
    Run(GF::ScreenFlash({1, 1, 1, 1}));
    CameraShake::Shake(0.1f, 0.45f);
    Abilities().addDamageMod += SchoolBonus(*spell) + (IsRainingHere() ? 10.f : 0.f);
    Strike(spell, "", isOutdoors ? 1 : 0.5f);
    End(1);
}

// ---- Shock

void Lightnings::Shock() { AskForOpponent("Shock"); }

void Lightnings::Shock_Phase2() {
    Begin("Shock", Victim()->object.Position());
    Run(Shock_Phase4());
}

Routine Lightnings::Shock_Phase4() {
    co_await Seconds(0.3f);
    // The victim may be gone after the wait; then the spell closes without a blow.
    if (!Victim()) co_return End(0);
    const Ref<SpellBase> spell = Spell("Shock");
    Sounds().Play(Cues::flameBursts);
    Picture("Prefabs/Spells/shock_1-1", Victim()->object.Position(), 0.2f);
    Abilities().addDamageMod += SchoolBonus(*spell) + (IsRainingHere() ? 10.f : 0.f);
    if (IsVictimInWater()) Abilities().multDamageMod += 2;
    // Distance is cut to whole steps, each costing a quarter: below 1 the factor is 1.25, at 1.4
    // it is 1, at 3.2 it is 0.5, and from 4 on it stays at 0.25.
    Strike(spell, "", std::max(1.25f - 0.25f * Down(DistanceOfVictim()), 0.25f));
    End(1);
}

// ---- Leech

void Lightnings::Leech() { AskForOpponent("Leech"); }

void Lightnings::Leech_Phase2() {
    Begin("Leech", Victim()->object.Position());
    Run(Leech_Phase4());
}

Routine Lightnings::Leech_Phase4() {
    co_await Seconds(0.3f);
    if (!Victim()) co_return End(0);
    const Ref<SpellBase> spell = Spell("Leech");
    Sounds().Play(Cues::flameBursts);
    const Handle<Object> stream = Picture("Prefabs/Spells/leech_1-1", Victim()->object.Position() + Vec3{0, 0.4f}, 0.7f, 0.8f);
    // The stream starts at the victim and flows to the caster, against the way of the blow.
    Abilities().Run(Send(stream, Caster().object.Position() + Vec3{0, 0.4f}, 5));
    const float closeness = std::max(float(spell->maxRange) - DistanceOfVictim(), 0.f);
    // With a range of 6, a distance of 2, skill_Lvl 3 and 2 bonus levels: (4 * 3 + 2) * 0.5 = 7.
    // Beyond the range closeness stays at 0 and takes nothing away.
    Abilities().addDamageMod += SchoolBonus(*spell) + HalfEven((closeness * spell->skill_Lvl + float(spell->bonusLevels)) * 0.5f);
    if (IsVictimInWater()) Abilities().multDamageMod = 2;
    Strike(spell);
    // Drain reads lastDamageDealt and addDamageMod, so it must come after Strike and before
    // another blow changes them.
    Drain();
    End(1);
}

// More than half of the harm becomes the caster's life, a quarter of it mana.
void Lightnings::Drain() {
    const float harm = Hits().lastDamageDealt, more = TowardZero(Abilities().addDamageMod);
    // Harm of 40 with an addDamageMod of 7.5 gives 22 + 7 = 29 life and 10 + 7 = 17 mana. The 7 is
    // added in full to both.
    const float life = HalfEven(0.55f * harm) + more, mana = HalfEven(0.25f * harm) + more;
    GF::GainLifeAndMana(CasterStats(), life, mana, false, true);
    if (Hits().splashDamage) Abilities().ApplySplash(CasterStats(), Abilities().splashMod, true, true);
    PopUp{.text = NumberText(life), .over = Caster().object, .offset = {-0.35f, 0}, .color = {1, 0.8f, 0, 1}}.Show();
    PopUp{.text = NumberText(mana), .over = Caster().object, .offset = {0.35f, 0}, .color = {0, 0.65f, 1, 1}}.Show();
}
