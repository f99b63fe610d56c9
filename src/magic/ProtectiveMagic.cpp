/*
 * Lays lasting protections on heroes and enchantments on their weapons. The many spell methods
 * only lend their names: the Conditions steps offer heroes who stand, or who stand and are armed,
 * and the others all run Protect or Enchant. Those two find what to do by comparing the spell's
 * skillName with the rows of a table. A further spell of this kind therefore needs its pair of
 * methods, both names in DESCRIBE, and a row with the matching name.
 */
#include "abilities/StartEffect.h"
#include "combat/GFLevels.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "magic/FieldMagic.h"
#include "presentation/FadeToNothing.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/Protections.h"
#include "world/EntityController.h"

// What keeps harm away for a while, also in the next battle
class ProtectiveMagic : public FieldMagic {
    DESCRIBED(ProtectiveMagic, FieldMagic)
    void ElementalShieldConditions() { OfferLiving(); }     void ElementalShield() { Protect(); }
    void ResistEarthConditions() { OfferLiving(); }         void ResistEarth() { Protect(); }
    void ResistFireConditions() { OfferLiving(); }          void ResistFire() { Protect(); }
    void ResistIceConditions() { OfferLiving(); }           void ResistIce() { Protect(); }
    void ResistShockConditions() { OfferLiving(); }         void ResistShock() { Protect(); }
    void RepelCorrosionConditions() { OfferLiving(); }      void RepelCorrosion() { Protect(); }
    void MaintainFormConditions() { OfferLiving(); }        void MaintainForm() { Protect(); }
    void StoneSkinConditions() { OfferLiving(); }           void StoneSkin() { Protect(); }

    // On weapons
    void BlessWeaponConditions() { OfferArmed(); }          void BlessWeapon() { Enchant(); }
    void ElectrifyConditions() { OfferArmed(); }            void Electrify() { Enchant(); }
    void SearingBrandConditions() { OfferArmed(); }         void SearingBrand() { Enchant(); }
    void VenemousTouchConditions() { OfferArmed(); }        void VenemousTouch() { Enchant(); }

private:
    // Empty for bare hands and also for an item that has no WeaponController; OfferArmed and
    // Enchant both rely on that.
    static Handle<WeaponController> WeaponOf(const EntityStats& hero) { return hero._ItemWeapon ? hero._ItemWeapon->Get<WeaponController>() : Handle<WeaponController>(); }
    void OfferLiving() const { Offer([](const EntityStats& hero) { return hero.Stands(); }); }
    void OfferArmed() const { Offer([](const EntityStats& hero) { return hero.Stands() && WeaponOf(hero); }); }
    int Level() const { return int(Growth()) + 1; }
    float Turns(int least) const { return float(GF::GetLevelingCurve(1.25f, Level(), least, 9999)) + Caster().modTransmutationMagic; }
    void Protect() const;
    void Enchant() const;
    float Amount(const Protection& kind) const;
};
DESCRIBE(ProtectiveMagic, ElementalShieldConditions, ElementalShield, ResistEarthConditions, ResistEarth, ResistFireConditions, ResistFire, ResistIceConditions, ResistIce,
         ResistShockConditions, ResistShock, RepelCorrosionConditions, RepelCorrosion, MaintainFormConditions, MaintainForm, StoneSkinConditions, StoneSkin,
         BlessWeaponConditions, BlessWeapon, ElectrifyConditions, Electrify, SearingBrandConditions, SearingBrand, VenemousTouchConditions, VenemousTouch);

float ProtectiveMagic::Amount(const Protection& kind) const {
    const SpellBase& spell = Spell();
    const float spirit = Caster().totalSPI / 10;
    // Takes its numbers from the spell instead of the row: earthDmg 10, earthMult 1, Growth 2 and
    // 15 SPI give (10 + 2) * 1.5 = 18.
    if (spell.skillName == "StoneSkin") return std::ceil((spell.earthDmg + Growth() * spell.earthMult) * spirit);
    // The row names the field of the spell that holds its growth. With base 10, growth 0.5, Growth
    // 2 and 15 SPI it is 1.5 * (10 + 10) = 30.
    if (kind.growth) return std::ceil(spirit * (Growth() * spell.*kind.growth * kind.base + kind.base));
    // Without a growth field, a base above 1 gains 2 percent per level and is scaled by spirit:
    // base 10, Growth 5 and 15 SPI give 11 * 1.5 = 16.5, rounded up to 17. A base of 1 or less is
    // multiplied by the level alone, and spirit plays no part.
    return kind.base > 1 ? std::ceil((Growth() * 0.02f * kind.base + kind.base) * spirit) : std::ceil(Growth() * kind.base + kind.base);
}

void ProtectiveMagic::Protect() const {
    const SpellBase& spell = Spell();
    const bool isStone = spell.skillName == "StoneSkin";
    // For stone the school's bonus is taken out, the bare curve held between 3 and 6, and the
    // bonus put back: a curve of 9 with a bonus of 2 gives 6 + 2 = 8 turns. Clamping the sum would
    // swallow the bonus.
    const float school = Caster().modTransmutationMagic, turns = isStone ? Clamp(Turns(1) - school, 3.f, 6.f) + school : Turns(2) + 3;
    for (const Handle<EntityStats>& hero : Chosen()) {
        Works(isStone ? &Cues::heals : &Cues::guardRises);
        // The search goes on after a match, so a spell with several rows starts one effect for
        // each of them.
        for (const Protection& kind : protections) {
            if (kind.name != spell.skillName) continue;
            const float amount = HalfEven(SchoolBonus() + Amount(kind));
            const CombatAbilities::NewEffect effect{.level = Level(), .title = kind.title, .icon = kind.icon, .field = kind.field, .amount = amount, .low = 1, .high = 9999,
                                                    .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true};
            StatChange& shield = GF::StartEffect(hero->object, effect, Caster().object, turns);
            // An effect may have no icon, hence the empty handle; otherwise the last one is kept
            // from fading away.
            const Handle<FadeToNothing> fading = shield.icons.IsEmpty() ? nullptr : shield.icons.Last()->Get<FadeToNothing>();
            if (fading) fading->SetEnabled(false);
            // A row whose colour has no alpha asks for no outline.
            if (kind.color.a > 0) GF::OutlineEffect(shield, *hero->entityController->combatController, kind.color);
        }
        // Waits until all rows are done, so that outlines made for this hero just now are matched,
        // too.
        if (hero == Party().allCharacterStats[0]) Party().MatchOutlinersToPlayer();
    }
}

// It goes with the weapon, whoever carries that, and grows with the spirit of its bearer.
void ProtectiveMagic::Enchant() const {
    const SpellBase& spell = Spell();
    for (const Enchantment& kind : enchantments) {
        if (kind.name != spell.skillName) continue;
        for (const Handle<EntityStats>& hero : Chosen()) {
            const Handle<WeaponController> weapon = WeaponOf(*hero);
            // A hero without a weapon is passed over before Works, so nothing is heard or
            // practised for him.
            if (!weapon) continue;
            Works(&Cues::guardRises);
            Sounds().Play(Cues::shieldRises);
            // Spirit is the bearer's here, while Protect uses the caster's: damage 4, growth 0.5,
            // Growth 2 and 15 SPI give (4 + 4) * 1.5 = 12 before the school's bonus.
            const float own = spell.*kind.damage, bonus = SchoolBonus() + std::ceil((own + own * spell.*kind.growth * Growth()) * hero->totalSPI / 10);
            // The effect brings the name and the duration; the gain for the weapon is in the
            // modifier added to its SB below.
            const CombatAbilities::NewEffect effect{.level = Level(), .title = kind.name, .icon = "buff_null", .field = "nullNum", .amount = bonus, .low = -100, .high = 100,
                                                    .type = "debuff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true};
            StatChange& glow = GF::StartEffect(weapon->object, effect, Caster().object, Turns(1) + 2);
            // The row decides through kind.bonus which field of the modifier receives the amount.
            const Ref<ItemAttributeModifier> more = New<ItemAttributeModifier>();
            (*more).*kind.bonus = bonus;
            glow.SB->itemAttributeModifiers.Add(more);
            const Color color = Variables().damageColor[kind.color];
            glow.outliner = CombatAbilities::CreateWeaponOutliner(*weapon, color);         // seen in battles
            Glow(*hero, color);
        }
    }
}
