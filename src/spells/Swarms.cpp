/*
 * Sends many small animals from the caster towards a goal and strikes once they are under way.
 * Gather puts the possible victims into the shared defenders or refuses; BatSwarm then keeps one
 * of them, RatSwarm all. Both hand over to Loose, which casts, pays, lets the packs run and
 * strikes once for the whole swarm.
 */
#include "core/Services.h"
#include "combat/AutomaticTurns.h"
#include "exploration/PartyController.h"
#include "platform/Random.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/FieldSpells.h"

// Small animals, very many of them.
class Swarms : public FieldSpells {
    DESCRIBED(Swarms, FieldSpells)
    void BatSwarm();        // at anybody
    void RatSwarm();        // at all of them

private:
    Routine Loose(const char* name, const char* look, const char* effect, Vec3 goal);
    bool Gather(bool findsHidden);          // false: there is nobody
};
DESCRIBE(Swarms, BatSwarm, RatSwarm);

bool Swarms::Gather(bool findsHidden) {
    ClearMarks();
    Battle().Get<AutomaticTurns>()->SetUpFillingTargets();
    Hits().defenders = Battle().potentialTargets.Copy();
    // Only asked for when nobody is found the usual way.
    if (Hits().defenders.IsEmpty() && findsHidden) Hits().defenders = Battle().targetList.Copy();
    if (Hits().defenders.IsEmpty()) Refuse("No Targets");
    return !Hits().defenders.IsEmpty();
}

// Bats need no eyes to find whoever has dived.
void Swarms::BatSwarm() {
    if (!Gather(true)) return;
    const Handle<Object> victim = Hits().defenders[Random::Whole(0, Hits().defenders.Count())];
    Hits().defenders = {victim};
    Run(Loose("BatSwarm", "swarm_bats", "", victim->Position()));
}

void Swarms::RatSwarm() {
    if (!Gather(false)) return;
    const bool isHeros = Party().partyMembers.Contains(Caster().object);
    // The rats cross to the far side: x = 7 for the party's, -7 for the others'.
    Run(Loose("RatSwarm", "swarm_rats", "Poison", {isHeros ? 7.f : -7.f, 0, -1}));
}

Routine Swarms::Loose(const char* name, const char* look, const char* effect, Vec3 goal) {
    // The waits below give others time to change defenders, so the victims are copied here and put
    // back before the Strike.
    const List<Handle<Object>> victims = Hits().defenders.Copy();
    const Ref<SpellBase> spell = Cast(name);
    PayForSpell(name);
    co_await Seconds(0.3f);
    Sounds().Play(Cues::swarmComes);
    const auto somewhere = [](float far) { return Vec3{Random::Real(-far, far), Random::Real(-far, far)}; };
    // Three packs for each level of skill, from 1 up to the cap, without bonus levels: skill 4
    // sends 12.
    const int count = int(3 * Clamp(spell->skill_Lvl, 1.f, float(spell->cappedLevel)));
    for (int i = 0; i < count; ++i) {
        const Handle<Object> pack = Leave(look, Caster().object.Position() + somewhere(1));
        if (pack && goal.x < pack->Position().x) pack->SetLocalScale({-1, 1, 1});
        // Not awaited, so the packs overlap on their way.
        Run(Sweep(pack, goal + somewhere(0.5f), 6 + Random::Real(0, 6)));
        // All packs together take 0.6 seconds to set out, however many: 12 leave 0.05 apart.
        co_await Seconds(0.6f / float(count));
    }
    co_await Seconds(0.5f);
    CameraShake::Shake(0.3f, 0.04f);
    Hits().defenders = victims;
    Hits().attackers = {Caster().object};
    Strike(spell, effect);
    End(0.75f);
}
