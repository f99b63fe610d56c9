#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/WeaponController.h"
#include "core/SpellBase.h"
#include "platform/NotBuilt.h"
#include "rules/EntityStats.h"

DESCRIBE(CombatAbilities);

void CombatAbilities::ResetMods() {
    addToHitMod = addDamageMod = backstabMod = 0;
    multDamageMod = 1;
    nonMagicalDamage = false;
    numberOfProjectiles = 1;
}

void CombatAbilities::EmptyHighlightHolder() { notBuilt("CombatAbilities::EmptyHighlightHolder"); }

Routine CombatAbilities::DelayMagicAttack(Ref<SpellBase>, float, std::string, bool, bool, float) {
    notBuilt("CombatAbilities::DelayMagicAttack");
    co_return;
}

Routine CombatAbilities::PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize) {
    while (iconToPop && iconToPop->LocalScale().x != 0.25f) {
        iconToPop->SetLocalScale(MoveTowards(iconToPop->LocalScale(), destinationSize, speed * Time::frame));
        co_await Seconds(0.01f);
    }
}

void CombatAbilities::callAbilityFunction(const std::string&, EntityStats&) { notBuilt("CombatAbilities::callAbilityFunction"); }
Routine CombatAbilities::EndSpellCasting(float, bool) { notBuilt("CombatAbilities::EndSpellCasting"); co_return; }
List<Handle<Object>> CombatAbilities::GetNearbyEntities(CombatController&, bool, Vec3, int, bool, bool, bool, bool, const List<Vec3>&) {
    notBuilt("CombatAbilities::GetNearbyEntities");
    return newList;
}
void CombatAbilities::ToggleEntityVisibility(CombatController&, bool) { notBuilt("CombatAbilities::ToggleEntityVisibility"); }
void CombatAbilities::GenericKnockback(Object&, Vec3, Vec3, bool) { notBuilt("CombatAbilities::GenericKnockback"); }
void CombatAbilities::ExtremeKnockback(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::ExtremeKnockback"); }
void CombatAbilities::GenericRoot(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::GenericRoot"); }
Routine CombatAbilities::CollateralRift(Vec3, float) { notBuilt("CombatAbilities::CollateralRift"); co_return; }
void CombatAbilities::AttachWeaponEffect(Handle<WeaponController>, Object&, CombatController&, float, float, const std::string&, bool, const std::string&, const std::string&,
                                         float, float, const std::string&) {
    notBuilt("CombatAbilities::AttachWeaponEffect");
}
Routine CombatAbilities::AttachSpellEffectIE(Ref<SpellBase>, EntityStats&, Handle<Object>, std::string, float) { notBuilt("CombatAbilities::AttachSpellEffectIE"); co_return; }
