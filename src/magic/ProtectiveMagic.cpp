#include "abilities/StartEffect.h"
#include "combat/CombatController.h"
#include "combat/GFLevels.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "magic/FieldMagic.h"
#include "presentation/FadeToNothing.h"
#include "platform/SpriteRenderer.h"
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

private:
    void OfferLiving() const { Offer([](const EntityStats& hero) { return !hero.entityController->combatController->isDead; }); }
    void Protect() const;
    float Amount(const Protection& kind) const;
};
DESCRIBE(ProtectiveMagic, ElementalShieldConditions, ElementalShield, ResistEarthConditions, ResistEarth, ResistFireConditions, ResistFire, ResistIceConditions, ResistIce,
         ResistShockConditions, ResistShock, RepelCorrosionConditions, RepelCorrosion, MaintainFormConditions, MaintainForm, StoneSkinConditions, StoneSkin);

float ProtectiveMagic::Amount(const Protection& kind) const {
    const SpellBase& spell = Spell();
    const float spirit = Caster().totalSPI / 10;
    if (spell.skillName == "StoneSkin") return std::ceil((spell.earthDmg + Growth() * spell.earthMult) * spirit);
    if (kind.growth) return std::ceil(spirit * (Growth() * spell.*kind.growth * kind.base + kind.base));
    return kind.base > 1 ? std::ceil((Growth() * 0.02f * kind.base + kind.base) * spirit) : std::ceil(Growth() * kind.base + kind.base);
}

// It is drawn again after loading.
static void Outline(StatChange& shield, const EntityStats& hero, Color color) {
    shield.outliner = Variables().CreateEntityOutliner(hero.entityController->combatController, color, true);
    StatChangeBase& numbers = *shield.SB;
    numbers.hasOutliner = true;
    numbers.outlinerR = color.r;
    numbers.outlinerG = color.g;
    numbers.outlinerB = color.b;
    numbers.outlinerA = color.a;
}

void ProtectiveMagic::Protect() const {
    const SpellBase& spell = Spell();
    const bool isStone = spell.skillName == "StoneSkin";
    const int level = int(Growth()) + 1;
    const auto curve = [level](int least) { return float(GF::GetLevelingCurve(1.25f, level, least, 9999)); };
    const float turns = (isStone ? Clamp(curve(1), 3.f, 6.f) : curve(2) + 3) + Caster().modTransmutationMagic;
    for (const Handle<EntityStats>& hero : Chosen()) {
        Works(isStone ? 6 : 11);
        for (const Protection& kind : protections) {
            if (kind.name != spell.skillName) continue;
            const float amount = HalfEven(SchoolBonus() + Amount(kind));
            const CombatAbilities::NewEffect effect{.level = level, .title = kind.title, .icon = kind.icon, .field = kind.field, .amount = amount, .low = 1, .high = 9999,
                                                    .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true};
            StatChange& shield = GF::StartEffect(hero->object, effect, Caster().object, turns);
            const Handle<FadeToNothing> fading = shield.icons.IsEmpty() ? nullptr : shield.icons.Last()->Get<FadeToNothing>();
            if (fading) fading->SetEnabled(false);
            if (kind.color.a > 0) Outline(shield, *hero, kind.color);
            if (!hero->object.IsActiveInScene()) shield.Start();    // the leader's figure walks in its place
        }
        if (hero == Party().allCharacterStats[0]) Party().MatchOutlinersToPlayer();
    }
}
