/*
 * Works out what a spell leaves on its victim and hangs it there as a StatChange.
 * AttachSpellEffectIE waits a moment, turns the spell's numbers and the caster's spirit into an
 * Affliction, and hands it to AttachSpellEffect, which fills the new change and starts it. Five
 * kinds share one formula and take their fields from the burdens table; Constrict and Root have
 * formulas of their own and go through bind. Portraits are tinted along the way for poison and
 * ice.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GFStatusIcons.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "core/TraitBase.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include <cctype>

// What spells leave on those whom they hit.

// The portrait of a hero shows what ails it.
static void TintPortrait(const CombatCycler& battle, const CombatController& hero, Color tint) {
    const PartyController& party = Party();
    // The place in the party is also the index of the portrait slot, so it must be checked against
    // both ends before the slot is read. Summoned fighters and those outside the battle's
    // heroesList are left out.
    const int place = party.partyMembers.IndexOf(hero.object);
    if (place < 0 || hero.heroSummoned || hero.summoned || !battle.heroesList.Contains(hero.object) || place >= Shown().ui_playerSlots.Count()) return;
    if (const Handle<Image> portrait = Shown().ui_playerSlots[place]->Get<Image>()) portrait->color = tint;
}

static void Chill(CombatController& who, StatChange& chill, const SpellBase& spell) {
    const EntityStats& stats = *who.entityStats;
    const std::string body = NameOf(who.featController->m_BodyType);
    // Leaves without slowing anybody, but the caller still finishes and starts the change, with
    // its timer and damage.
    if (stats.cannotBeChilled || body == "Fire" || body == "Lava") return;
    // This cold sets the slowing, not the damage, and spirit has no part in it. With iceDmg 4,
    // iceMult 2 and level 3 it is 10: movement drops by 3 and dodge by 10.
    const float level = spell.CountingLevel(), cold = spell.iceDmg + spell.iceMult * level;
    chill.clearAtEndOfCombat = true;
    chill.SB->modMovementRate -= HalfEven(cold / 3);
    chill.SB->modDodge -= HalfEven(cold);
    who.speedModifier = 0.5f;
    who.anim->speed *= 0.5f;
    who.chilled = true;
    // Freezing comes on top of the chill, so someone who can't be frozen is still slowed if the
    // change gets this far.
    if (!spell.freeze || stats.cannotBeFrozen) return;
    chill.SB->frozen += HalfEven(cold);
    if (stats.hitPoints > 0) who.anim->speed = 0;
    // Goes through a copy, because ending a change may alter the list. Freezing puts out the fires
    // that burn on the victim.
    for (const Handle<StatChange>& other : stats.statChange.Copy()) if (other && other->SB->damageType == "Fire") other->ReturnStatsToNormal();
}

// Without a spellBase a chill is attached but slows nobody. The change that comes back has been
// started already; bind still adds to its difficulty.
StatChange& CombatAbilities::AttachSpellEffect(const Ref<SpellBase>& spellBase, CombatController& defenderController, const Affliction& affliction) {
    Log::Line("Attaching spell effect");
    StatChange& change = *defenderController.object.Add<StatChange>();
    change.attachedTo = defenderController.object;
    change.buffController = combatCycler->buffController;
    change.icons.Add(GF::GenerateBuffDebuff("buff_null", defenderController));

    StatChangeBase& harm = *change.SB;
    const std::string& effect = affliction.effect;
    // The bonus comes from whoever combatCycler holds as current: 2 there and 3 turns in the
    // affliction make 5.
    harm.statTimer = combatCycler->currentEntityStats->modTransmutationMagic + affliction.turns;
    harm.effectName = effect;
    harm.visibleEffect = effect != "constricted_1-1" && effect != "silenced_1-1" && effect != "rooted_1-1";
    if (affliction.isOngoing) {
        harm.ongoingEffect = true;
        harm.ongoingDamage = affliction.hurts;
        // Mana fire writes its range to the mana fields, the others to the damage fields. An
        // affliction that isn't ongoing leaves its range unused.
        const bool burnsMana = effect == "mana_fire_1-1";
        (burnsMana ? harm.minManaDamagePerTurn : harm.minDamagePerTurn) = affliction.least;
        (burnsMana ? harm.maxManaDamagePerTurn : harm.maxDamagePerTurn) = affliction.most;
        harm.vulnerabilityToDmg = affliction.vulnerability;
    }

    if (effect == "chilled_1-1" && spellBase) {
        change.spellBase = spellBase;
        Chill(defenderController, change, *spellBase);
    } else if (effect == "poisoned_1-1") {
        harm.cycleEveryTurn = defenderController.poisoned = true;
        TintPortrait(*combatCycler, defenderController, Party().poisonedTint);
    } else if (effect == "on_fire_1-1" || effect == "mana_fire_1-1") change.clearAtEndOfCombat = true;
    else if (effect == "constricted_1-1" || effect == "silenced_1-1") {
        // Keeps hold of the effect that was last shown, so lastEffect must still be the one of
        // this spell when the change is attached.
        change.effect = lastEffect;
        change.clearAtEndOfCombat = true;
        (effect == "silenced_1-1" ? harm.silenced : harm.rooted) += 1;
    }
    if (effect == "constricted_1-1") {
        // The bond of someone who can't be rooted is still attached and started, but with no turns
        // and no hold.
        if (defenderController.entityStats->cannotBeRooted) harm.statTimer = harm.rooted = 0;
        // Must follow the assignment of the range above, which would overwrite the extra. Over a
        // crevice 4 to 12 becomes 9 to 17.
        if (CheckForCrevice(defenderController.object.Position())) harm.minDamagePerTurn += 5, harm.maxDamagePerTurn += 5;
    }
    harm.difficultyToBreak += affliction.difficulty;
    harm.statChangeTitle = affliction.title;
    harm.damageType = affliction.damageType;
    harm.statModType = "debuff_spell_1-1";
    // Started once title, type and amounts are all in place.
    change.Initiate();
    return change;
}

// ---- By the kind of effect

namespace {

// Those whose damage grows in one way.
struct Burden {
    std::string_view type;
    const char *effect, *title, *damageType;
    // Pointers to members let one loop read a different pair of spell fields, and a different
    // defence, for each row.
    float AbilityBase::*damage;
    float AbilityBase::*growth;
    float EntityStats::*resistance;
    // With 0.5 a highest damage of 40 gives 20 to 40; poison has 1, so its damage doesn't vary.
    float least;                        // part of the highest damage
};
constexpr Burden burdens[] = {
    // type       effect             title       damage     of the spell                                       against                       least
    {"Fire",     "on_fire_1-1",     "OnFire",   "Fire",   &AbilityBase::fireDmg,   &AbilityBase::fireMult,   &EntityStats::resistFire,   0.5f},
    {"Ice",      "chilled_1-1",     "Chilled",  "Ice",    &AbilityBase::iceDmg,    &AbilityBase::iceMult,    &EntityStats::resistIce,    0.5f},
    {"Poison",   "poisoned_1-1",    "Poisoned", "Poison", &AbilityBase::poisonDmg, &AbilityBase::poisonMult, &EntityStats::resistPoison, 1},
    {"Silence",  "silenced_1-1",    "Silence",  "Magic",  &AbilityBase::magicDmg,  &AbilityBase::magicMult,  &EntityStats::willpower,    0.5f},
    {"ManaFire", "mana_fire_1-1",   "ManaFire", "Magic",  &AbilityBase::magicDmg,  &AbilityBase::magicMult,  &EntityStats::resistMagic,  0.5f},
};

} // namespace

// Either protection against cold turns away the whole Ice effect here, though Chill by itself
// would still slow someone who merely can't be frozen. Types other than Fire and Ice find no
// immunity.
bool CombatAbilities::IsImmune(const EntityStats& stats, std::string_view type) {
    return (type == "Fire" && stats.cannotBeEngulfed) || (type == "Ice" && (stats.cannotBeFrozen || stats.cannotBeChilled));
}

Routine CombatAbilities::AttachSpellEffectIE(Ref<SpellBase> spellBase, EntityStats& attackerStats, Handle<Object> spellDefender, std::string effectType, float spellDifficultyMult) {
    Log::Line("Attaching Spell Effect");
    // A handle can be asked after the wait whether the caster is still there; the reference could
    // not. The other arguments are taken by value for the same reason: they must outlast the call.
    const Handle<EntityStats> caster = attackerStats;
    co_await Seconds(0.1f);
    if (!spellDefender || !caster) co_return;
    CombatController& victim = *spellDefender->Get<CombatController>();
    const EntityStats& stats = *victim.entityStats;
    if (effectType == "Fire" && !stats.isFlying && victim.entityController->inWater) co_return;            // the water puts it out

    const SpellBase& spell = *spellBase;
    // Growth counts from the second level on, so at level 1 the spell's mult fields add nothing.
    const float level = spell.CountingLevel(), more = level - 1, spirit = caster->totalSPI / 10;
    Affliction harm{.turns = level * spell.breakEffectMod, .isOngoing = spell.onGoingEffect, .hurts = spell.onGoingDamage};
    for (const Burden& burden : burdens) {
        if (burden.type != effectType || IsImmune(stats, effectType)) continue;
        // Damage 10, growth 0.5, level 3 and 20 spirit give (2 * 0.5 + 1) * 2 * 10 = 40.
        const float most = (more * spell.*burden.growth + 1) * spirit * spell.*burden.damage;
        harm.effect = burden.effect;
        harm.title = burden.title;
        harm.damageType = burden.damageType;
        harm.vulnerability = stats.*burden.resistance;
        harm.difficulty = spellDifficultyMult;
        harm.least = HalfEven(most * burden.least);
        harm.most = HalfEven(most);
        AttachSpellEffect(spellBase, victim, harm);
    }
    // Poison is tinted inside AttachSpellEffect, ice here, so a chill attached by another way
    // leaves the portrait alone.
    if (effectType == "Ice" && !IsImmune(stats, "Ice")) TintPortrait(*combatCycler, victim, Party().frostTint);

    // Bonds are as hard to break as the spell is strong only once they hold.
    const auto bind = [&](const std::string& effect, const char* title, const std::string& kind, float most) {
        // The same harm is filled anew for each bond; its turns and ongoing flags carry over from
        // above.
        harm.effect = effect;
        harm.title = title;
        harm.damageType = kind;
        harm.vulnerability = stats.resistPhysical;
        harm.least = HalfEven(most / 3);
        harm.most = HalfEven(most);
        AttachSpellEffect(spellBase, victim, harm).SB->difficultyToBreak += spellDifficultyMult;
    };
    if (effectType == "Constrict")
        for (const std::string& kind : constrictTypes) {
            // The kind becomes the start of a field name: "Slashing" leads to slashingDmg and
            // slashingMult. A field that isn't found counts as 0, and the bond is attached all the
            // same.
            std::string field = kind;
            field[0] = char(std::tolower(field[0]));
            // Spirit strengthens just the growth here: damage 10, growth 0.5, level 3 and 20
            // spirit give 10 * (1 + 2 * 2 * 0.5) = 30, and at level 1 spirit makes no difference.
            const float damage = GetNumber(spell, field + "Dmg").value_or(0), growth = GetNumber(spell, field + "Mult").value_or(0);
            bind("constricted_1-1", "Constricted", kind, damage * (1 + spirit * more * growth));
        }
    if (effectType == "Root") {
        // Damages are added up but growths averaged, so a spell with one kind of growth gets a
        // third of it.
        const float damage = spell.piercingDmg + spell.slashingDmg + spell.bluntDmg, growth = (spell.piercingMult + spell.slashingMult + spell.bluntMult) / 3;
        // The name decides more than the look: rooted_1-1 is among the effects marked as not
        // visible, the embrace isn't.
        const bool isEmbrace = lastEffect && lastEffect->name == "rooted_embrace_1-1";
        bind(isEmbrace ? "rooted_embrace_1-1" : "rooted_1-1", "Rooted", "Earth", damage * (more * growth + 1) * spirit);
    }
    // Comes after the burning is attached, and also for those immune to it, but not for those whom
    // the water saved.
    if (effectType == "Fire")
        for (const Ref<TraitBase>& trait : stats.skillsHolder->myTraits) if (trait->actualName == "PainfulCraze") victim.featController->RunTraits("postAttack", "SendMessage");
}
