/*
 * Two spells of the earth, each asking for a target, beginning in Phase2 and doing its damage in a
 * Phase3 routine that waits for the picture. Collapse strikes one opponent and may stun whoever
 * survives. Erupt uses the crack on the chosen tile or opens one, then strikes at every crack that
 * has spat in this battle. The cracks are kept in the battle's list, and what is known of each
 * lies in a VentCrack on the crack itself, so it carries over from one eruption to the next.
 */
#include "core/Services.h"
#include "platform/Content.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/AimedSpells.h"
#include "spells/VentCrack.h"

// What the earth does: rocks fall, and the ground tears open.
class Vents : public AimedSpells {
    DESCRIBED(Vents, AimedSpells)
    void Collapse();        void Collapse_Phase2();         // a rock on somebody's head
    void Erupt();           void Erupt_Phase2();            // fire out of a crack, and of all that have spat before

private:
    Routine Collapse_Phase3(Handle<Object> rock);
    void StunBy(const SpellBase& spell);
    Routine Erupt_Phase3(Vec3 goal);
    Handle<Object> OpenCrack(const SpellBase& spell, Vec3 goal) const;
    List<Handle<Object>> Spitting() const;
};
DESCRIBE(Vents, Collapse, Collapse_Phase2, Erupt, Erupt_Phase2);
DESCRIBE(VentCrack);

// Asking is enough to give a crack its record: the first call adds it, later ones find the same
// one.
VentCrack& VentCrack::Of(Object& crack) {
    const Handle<VentCrack> known = crack.Get<VentCrack>();
    return known ? *known : *crack.Add<VentCrack>();
}

// ---- Collapse

void Vents::Collapse() { AskForOpponent("Collapse"); }

void Vents::Collapse_Phase2() {
    const Vec3 goal = Victim()->object.Position();
    Begin("Collapse", goal);
    Sounds().Play(Cues::groundOpens);
    CameraShake::Shake(0.5f, 0.1f);
    // It starts 5 above the victim and is sent to 0.2 above, a fall of 4.8. Phase3 strikes after
    // 0.4 seconds, so a change to the fall needs one to that wait.
    const Handle<Object> rock = Picture("Prefabs/Spells/rocks_1-1", goal + Vec3{0, 5}, 0.8f, 1.2f);
    Abilities().Run(Send(rock, goal + Vec3{0, 0.2f}, 12));
    Run(Collapse_Phase3(rock));
}

// Under the open sky there is less that could fall.
Routine Vents::Collapse_Phase3(Handle<Object> rock) {
    co_await Seconds(0.4f);
    const Ref<SpellBase> spell = Spell("Collapse");
    // The rock may be gone by now; only this shake depends on it, the strike does not.
    if (rock) CameraShake::Shake(0.15f, 0.25f);
    Sounds().Play(Cues::earthStrikes);
    Abilities().addDamageMod += SchoolBonus(*spell);
    // Assigned, so outdoors it is 0.5 whatever stood there before; Erupt takes 0.5 away instead.
    if (Clock().m_locationState == DayNightController::LocationState::Outdoor) Abilities().multDamageMod = 0.5f;
    Strike(spell);
    // After the strike, as StunBy looks at the hit points that are left: the dead are not stunned.
    StunBy(*spell);
    End(1);
}

void Vents::StunBy(const SpellBase& spell) {
    if (!Victim()) return;
    const EntityStats& stats = *Victim()->entityStats;
    if (stats.hitPoints <= 0 || stats.cannotBeStunned || !Overcomes("Collapse", stats.resistPhysical, 0)) return;
    // The caster's modifier is added to the turns for the level: 0.5 and 2 make 2.5.
    const float turns = CasterStats().modTransmutationMagic + float(Turns(Level(spell)));
    StatChange& stun = Hits().Attach(*Victim(), "debuff_stun", "Stunned", turns);
    stun.SB->stunned = Level(spell);
    stun.SB->effectName = "stunned";
    stun.clearAtEndOfCombat = true;
    // Last, when the level, the name and the end of the effect are already filled in.
    stun.Initiate();
}

// ---- Erupt. A crack that has once spat fire does so again with every eruption of the battle.

void Vents::Erupt() {
    AskForTile("Erupt");
    Abilities().PointOutCracks();
}

void Vents::Erupt_Phase2() {
    const Vec3 goal = ChosenPlace();
    Begin("Erupt", goal);
    Sounds().Play(Cues::groundOpens, 0.5f);
    Run(Erupt_Phase3(goal));
}

Handle<Object> Vents::OpenCrack(const SpellBase& spell, Vec3 goal) const {
    // Level 1 opens a crack at 0.6 of its size, level 2 and above at full size.
    const float size = Level(spell) < 2 ? 0.6f : 1;
    const Handle<Object> crack = Content::Template("Prefabs/Spells/crevice_1-1")->Copy(goal);
    crack->name = "crevice_1-1";
    crack->SetLocalScale({size, size, 1});
    // Spitting finds cracks by this list alone, so one left out would never erupt again.
    Battle().ventCracks.Add(crack);
    return crack;
}

List<Handle<Object>> Vents::Spitting() const {
    // A copy, because RemoveIf works on the list itself and would strike quiet cracks off the
    // battle's own.
    const List<Handle<Object>> cracks = Battle().ventCracks.Copy();
    cracks.RemoveIf([](const Handle<Object>& crack) { return !crack || !VentCrack::Of(*crack).hasSpat; });
    return cracks;
}

Routine Vents::Erupt_Phase3(Vec3 goal) {
    const Ref<SpellBase> spell = Spell("Erupt");
    Handle<Object> crack = Abilities().CheckForCrevice(Vec2(goal));
    if (crack) Abilities().addDamageMod += float(VentCrack::Of(*crack).riftLevel);
    else {
        crack = OpenCrack(*spell, goal);
        Abilities().multDamageMod -= 0.5f;                          // the ground is still closing around it
        co_await Seconds(0.25f);
    }
    // Before Spitting is asked, or a fresh crack would be missing from its own eruption. It is
    // tested again since it may have vanished during the wait.
    if (crack) VentCrack::Of(*crack).hasSpat = true;
    CameraShake::Shake(0.25f, 0.45f);
    Sounds().Play(Cues::burns);
    Hits().defenders.Clear();
    const List<Handle<Object>> cracks = Spitting();
    for (const Handle<Object>& one : cracks) {
        Picture("Prefabs/Spells/vent_1-1", one->Position(), 0.8f);
        TakeWhoStandsOn(one->Position());
    }
    Abilities().addDamageMod += SchoolBonus(*spell);
    // Those standing on any of the cracks are gathered first and struck together, once.
    Strike(spell, "Fire");
    for (const Handle<Object>& one : cracks) {
        Hits().defenders.Clear();
        TakeThoseAround(one->Position());
        // One strike for each crack: somebody beside two of them is struck twice at 0.2.
        Strike(spell, "", 0.2f, 0, false);
    }
    Practise("Erupt");
    End(1.75f);
}
