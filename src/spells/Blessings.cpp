/*
 * Puts timed blessings on a friend's weapon or body. Offer marks the friends, and each Phase2 just
 * names a row: Enchant takes an index into enchantments, Protect a name to look for in
 * protections. Both tables hold pointers to members, so one method serves spells that differ in
 * their fields. BlessingTurns finds the duration by asking which table knows the spell's name.
 * Weapon spells let the caster go on and mark one another as used; body spells call End.
 */
#include "abilities/StartEffect.h"
#include "combat/GFLevels.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "presentation/SoundNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"
#include "spells/Protections.h"

// What friends carry for a while: fire on a blade, stone on the skin.
class Blessings : public FieldSpells {
    DESCRIBED(Blessings, FieldSpells)
    void Offer();
    void OfferAndAnswer() { Offer(); AnswerByItself(); }

    // On a weapon: one in a turn, and the caster acts again
    void BlessWeapon() { Offer(); }             void BlessWeapon_Phase2() { Enchant(0); }
    void Electrify() { Offer(); }               void Electrify_Phase2() { Enchant(1); }
    void SearingBrand() { Offer(); }            void SearingBrand_Phase2() { Enchant(2); }
    void VenemousTouch() { Offer(); }           void VenemousTouch_Phase2() { Enchant(3); }

    // On somebody
    void ResistShock() { OfferAndAnswer(); }    void ResistShock_Phase2() { Protect("ResistShock"); }
    void ResistFire() { OfferAndAnswer(); }     void ResistFire_Phase2() { Protect("ResistFire"); }
    void ResistEarth() { OfferAndAnswer(); }    void ResistEarth_Phase2() { Protect("ResistEarth"); }
    void ResistIce() { OfferAndAnswer(); }      void ResistIce_Phase2() { Protect("ResistIce"); }
    void ElementalShield() { OfferAndAnswer(); }        void ElementalShield_Phase2() { Protect("ElementalShield"); }
    void RepelCorrosion() { OfferAndAnswer(); } void RepelCorrosion_Phase2() { Protect("RepelCorrosion"); }
    void MaintainForm() { OfferAndAnswer(); }   void MaintainForm_Phase2() { Protect("MaintainForm"); }
    void StoneSkin() { OfferAndAnswer(); }      void StoneSkin_Phase2() { Protect("StoneSkin"); }

private:
    // An index, so the order of enchantments has to match the numbers 0 to 3 passed above.
    void Enchant(int number);
    void Protect(const char* name);
};
DESCRIBE(Blessings, BlessWeapon, BlessWeapon_Phase2, Electrify, Electrify_Phase2, SearingBrand, SearingBrand_Phase2, VenemousTouch, VenemousTouch_Phase2, ResistShock,
         ResistShock_Phase2, ResistFire, ResistFire_Phase2, ResistEarth, ResistEarth_Phase2, ResistIce, ResistIce_Phase2, ElementalShield, ElementalShield_Phase2,
         RepelCorrosion, RepelCorrosion_Phase2, MaintainForm, MaintainForm_Phase2, StoneSkin, StoneSkin_Phase2);

float BlessingTurns(const SpellBase& spell, const EntityStats& caster) {
    const auto is = [&](const auto& kind) { return kind.name == spell.skillName; };
    const int level = int(spell.CountingLevel()), curve = GF::GetLevelingCurve(1.25f, level, 1, 9999);
    const float school = caster.modTransmutationMagic;
    // Turns before the school is added, for a curve of 1: three for a weapon, three for StoneSkin,
    // which stays within 3 to 6, and five for other protections, whose curve counts as at least 2.
    // A spell in neither table gets 0, without the school.
    if (std::any_of(std::begin(enchantments), std::end(enchantments), is)) return float(curve + 2) + school;
    if (!std::any_of(std::begin(protections), std::end(protections), is)) return 0;
    return school + (spell.skillName == "StoneSkin" ? Clamp(float(curve + 1), 3.f, 6.f) : float(std::max(curve, 2) + 3));
}

void Blessings::Offer() {
    ClearMarks();
    Battle().castingSpell = true;
    Abilities().ShowAlliedEntities(Caster().object.Position(), Caster(), true, true, true);
    Await(true);
}

// ---- Weapons

static bool IsEnchanted(const Object& weapon, std::string_view title) {
    // Effects of a weapon hang on the weapon object, not in the bearer's stats, so they are sought
    // there, by the title that Enchant gives them.
    for (const Handle<StatChange>& effect : weapon.GetAll<StatChange>()) if (effect->SB->statChangeTitle == title) return true;
    return false;
}

void Blessings::Enchant(int number) {
    const Enchantment& kind = enchantments[number];
    const Ref<SpellBase> spell = Cast(kind.name);
    CombatController& bearer = *Victim();
    Sounds().Play(kind.sound);
    Appear("enchanted", bearer.object.Position());
    if (const Handle<Object> weapon = bearer.myWeapon) {
        const float level = Level(*spell), own = (*spell).*kind.damage;
        // An own damage of 4 at level 3 with growth 0.2 makes 5.6; totalSPI 15 turns that into
        // 8.4, rounded up to 9. The school bonus is added after the rounding.
        const float bonus = SchoolBonus(*spell) + std::ceil((own + own * (level - 1) * (*spell).*kind.growth) * CasterStats().totalSPI / 10);
        // Has to be asked before CalculateStatChanges puts the new effect on the weapon, or that
        // one would be found and even the first time would teach nothing.
        if (!IsEnchanted(*weapon, kind.name)) Practise(kind.name);         // the same once more teaches nothing
        StatChange& glow = Abilities().CalculateStatChanges(*weapon, {.level = int(level), .title = kind.name, .icon = "buff_null", .field = "nullNum", .amount = bonus, .low = -100, .high = 100, .countsCastersTurns = true,
                                                                                    .turns = BlessingTurns(*spell, CasterStats())});
        const Ref<ItemAttributeModifier> more = New<ItemAttributeModifier>();
        (*more).*kind.bonus = bonus;
        glow.SB->itemAttributeModifiers.Add(more);
        if (const Handle<WeaponController> look = weapon->Get<WeaponController>(); look && !glow.HasEnded()) glow.outliner = Abilities().CreateWeaponOutliner(*look, Variables().damageColor[kind.color]);
    }
    // Uses up the whole set for this turn, the one just cast included; names for which Spell finds
    // no row are passed over.
    for (const Enchantment& other : enchantments) if (const Ref<SpellBase> row = Spell(other.name)) row->usedThisTurn = true;
    PayForSpell(kind.name);
    GoOn(*spell);
}

// ---- Bodies

void Blessings::Protect(const char* name) {
    const Ref<SpellBase> spell = Cast(name);
    CombatController& bearer = *Victim();
    const float level = Level(*spell), spirit = CasterStats().totalSPI / 10, school = SchoolBonus(*spell);
    const bool isStone = std::string_view(name) == "StoneSkin";
    Sounds().Play(isStone ? Cues::heals : Cues::guardRises);
    Appear("enchanted", bearer.object.Position());
    // Goes on after a match, so a spell with several rows gets a shield from each of them.
    for (const Protection& kind : protections) {
        if (std::string_view(kind.name) != name) continue;
        const float base = isStone ? spell->earthDmg : kind.base;
        // Without a growth of its own, a base above 1 gains 2 percent a level and a smaller one
        // its full value: at level 6 a base of 50 becomes 55, a base of 1 becomes 6. Spirit
        // multiplies that before it is rounded up.
        const float growth = kind.growth ? (*spell).*kind.growth : kind.base > 1 ? 0.02f : 1;
        const float amount = HalfEven(std::ceil((base + (level - 1) * growth * base) * spirit) + school);
        StatChange& shield = Abilities().CalculateStatChanges(bearer.object, {.level = int(level), .title = kind.title, .icon = kind.icon, .field = kind.field, .amount = amount, .low = 1, .high = 9999,
                                                                              .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true, .turns = BlessingTurns(*spell, CasterStats())});
        if (kind.color.a > 0) GF::OutlineEffect(shield, bearer, kind.color);
    }
    Practise(name, CasterStats().toHit);
    PayForSpell(name);
    End(1.25f);
}
