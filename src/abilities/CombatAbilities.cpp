#include "abilities/CombatAbilities.h"
#include "core/SpellBase.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatAbilities);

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
