#include "abilities/CombatAbilities.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatAbilities);

void CombatAbilities::EmptyHighlightHolder() { notBuilt("CombatAbilities::EmptyHighlightHolder"); }

Routine CombatAbilities::PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize) {
    while (iconToPop && iconToPop->LocalScale().x != 0.25f) {
        iconToPop->SetLocalScale(MoveTowards(iconToPop->LocalScale(), destinationSize, speed * Time::frame));
        co_await Seconds(0.01f);
    }
}
