/*
 * Hangs a ring of motes on a chosen fighter and lets them strike him one by one. The first two
 * phases ask for the target and turn down one who still has motes; the third hangs up the ring and
 * lights its motes in turn. Crown gives the motes what they need later, because
 * PrismaticHalo_Phase4 finds its mote, caster and host through Abilities().lastProjectile alone.
 * That blow borrows the attackers and defenders of Hits() and puts them back.
 */
#include "abilities/ProjectileController.h"
#include "combat/FollowerController.h"
#include "combat/PreparedBlow.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"
#include <algorithm>

// Four motes circle somebody. In each of its next turns one of them strikes, nobody knows which.
class Halos : public AimedSpells {
    DESCRIBED(Halos, AimedSpells)
    void PrismaticHalo();       void PrismaticHalo_Phase2();        void PrismaticHalo_Phase4();

private:
    static constexpr const char* halo = "prismatic_halo_1-1";
    Routine PrismaticHalo_Phase3(Handle<Object> host);
    Handle<Object> Crown(const Ref<SpellBase>& spell, Object& host) const;
    Routine PrismaticHalo_Phase5(Handle<Object> struck);
};
DESCRIBE(Halos, PrismaticHalo, PrismaticHalo_Phase2, PrismaticHalo_Phase4);

void Halos::PrismaticHalo() { AskForOpponent("PrismaticHalo"); }

void Halos::PrismaticHalo_Phase2() {
    Object& host = Victim()->object;
    if (const Handle<Object> ring = host.Child(halo)) {
        if (ring->ChildCount() > 0) return TryAgain("PrismaticHalo");       // one is enough for anybody
        // The empty ring has to go first, or the host would carry two children of the same name
        // and Child(halo) could find the spent one.
        ring->DestroyNow();                                                 // all its motes have struck
    }
    Begin("PrismaticHalo", host.Position());
    Run(PrismaticHalo_Phase3(host));
}

Handle<Object> Halos::Crown(const Ref<SpellBase>& spell, Object& host) const {
    const Handle<Object> ring = Content::Template(std::string("Prefabs/Spells/") + halo)->Copy(host.Position() + Vec3{0, 0.5f}, host);
    ring->name = halo;
    // The four turns are shuffled and dealt out, so no two motes share an activationTimer. The
    // prefab may hold at most four motes, for turns has no fifth entry.
    std::vector<int> turns{1, 2, 3, 4};
    for (int i = 3; i > 0; --i) std::swap(turns[std::size_t(i)], turns[std::size_t(Random::Whole(0, i + 1))]);
    for (int i = 0; i < ring->ChildCount(); ++i) {
        const Handle<Object> mote = ring->Child(i);
        ProjectileController& flight = *mote->Get<ProjectileController>();
        FollowerController& orbit = *mote->Get<FollowerController>();
        flight.startPosition = mote->Position();
        flight.destination = host.Position();
        flight.combatAbilities = Abilities();
        flight.thisSpell = spell;
        orbit.combatController = host.Get<CombatController>();
        orbit.myParent = host;
        orbit.myCaster = Caster().object;
        orbit.activationTimer = turns[std::size_t(i)];
    }
    return ring;
}

Routine Halos::PrismaticHalo_Phase3(Handle<Object> host) {
    co_await Seconds(0.3f);
    // The host may vanish during the wait; End(0) still closes the spell.
    if (!host) co_return End(0);
    const Handle<Object> ring = Crown(Spell("PrismaticHalo"), *host);
    // The ring is tested again in each round, since it may be gone after a wait.
    for (int i = 0; ring && i < ring->ChildCount(); ++i) {
        ring->Child(i)->SetActive(true);
        Sounds().Play(Cues::haloShines);
        co_await Seconds(0.33f);
    }
    Practise("PrismaticHalo");
    End(1);
}

// The mote strikes with its own element, and no armour helps. It is the caster's skill that counts, whoever's turn it is.
void Halos::PrismaticHalo_Phase4() {
    const ProjectileController& mote = *Abilities().lastProjectile;
    const Handle<Object> caster = mote.followController->myCaster, host = mote.followController->myParent;
    if (!caster || !host) return;
    const PreparedBlow waiting(Battle());
    const auto attackers = Hits().attackers, defenders = Hits().defenders;
    // The motes share one spell, so this one alters a deep copy; otherwise its changes would reach
    // the motes that strike later.
    const Ref<SpellBase> spell = DeepCopy(mote.thisSpell);
    // With an effect type named Fire, field is "fire", and the next two lines write fireDmg and
    // fireMult.
    const std::string element = NameOf(mote.followController->m_EffectType), field = char(std::tolower(element[0])) + element.substr(1);
    SetNumber(*spell, field + "Dmg", spell->magicDmg);
    SetNumber(*spell, field + "Mult", spell->magicMult);
    // The damage now stands in the element's field; left here too, it would count twice.
    spell->magicDmg = 0;
    spell->ignoresArmor = true;
    Abilities().addDamageMod += GetNumber(*caster->Get<EntityStats>(), "mod" + NameOf(spell->m_MagicType) + "Magic").value_or(0);
    Hits().attackers = {caster};
    Hits().defenders = {host};
    Hits().AttemptMagic({spell}, false, element, true, 1, false, false, 0, 1, false);
    Hits().attackers = attackers;
    Hits().defenders = defenders;
    Run(PrismaticHalo_Phase5(host));
}

// Whom it kills as a turn begins has no turn.
Routine Halos::PrismaticHalo_Phase5(Handle<Object> struck) {
    const int turn = Battle().turnNumber;
    co_await Seconds(1);
    // After the second everything is checked anew. Without the comparison of turnNumber, somebody
    // else's turn could be skipped.
    if (struck && turn == Battle().turnNumber && struck == Battle().currentEntity && Battle().currentEntityStats->totalHitPoints <= 0) Battle().SkipTurn();
}
