/*
 * Holds what blows have in common: adding a skill's level and damage to the attack, lunging at the
 * victim, and stunning. Stuns only decides, and Stun then applies the change.
 */
#include "abilities/BlowFamily.h"
#include "core/AbilityBase.h"
#include "platform/Clip.h"

DESCRIBE(BlowFamily);

void BlowFamily::AddSkill(const AbilityBase& ability, float extraDamage) const {
    Abilities().addToHitMod += Abilities().EffectiveLevel(ability);
    Abilities().addDamageMod += Abilities().DmgModCalc(ability) + extraDamage;
}

void BlowFamily::Lunge(float delay, float hang, Ref<Clip> sound) const {
    Object& own = Caster().object;
    // Goes 45 hundredths of the way: towards a victim 2 tiles off, the figure moves 0.9 and comes
    // back.
    const Vec3 from = own.Position(), to = from + 0.45f * (Victim()->object.Position() - from);
    Abilities().Run(Abilities().MoveToAndBack(Caster(), own, from, to, sound, delay, hang));
}

void BlowFamily::SayResisted(CombatController& who) const { Abilities().ShowWord(who.object, "Resisted", {1, 1, 1, 1}, 0.375f); }

bool BlowFamily::Stuns(const std::string& ability) const {
    // Must come first, because the victim is read without a further check below.
    if (!HasHitLiving()) return false;
    const EntityStats& stats = *Victim()->entityStats;
    if (stats.cannotBeStunned) SayResisted(*Victim());
    return !stats.cannotBeStunned && Overcomes(ability, stats.resistPhysical, CasterStats().toHit);
}

void BlowFamily::Stun(float level) const {
    Abilities().CalculateStatChanges(Victim()->object, {.level = int(level), .title = "Stunned", .icon = "debuff_stun", .field = "stunned",
                                                        .amount = level, .low = 1, .high = 10});
}
