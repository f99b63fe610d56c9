#pragma once
#include "abilities/CombatAbilities.h"

namespace GF {

// Changes one number of somebody or of a weapon for so many turns, in battles and elsewhere. It has begun. Without a caster nobody is
// named in its tooltip.
StatChange& StartEffect(Object& reciever, const CombatAbilities::NewEffect& effect, Handle<Object> caster, float turns,
                        bool endsWithScene = false);

// It shines as long as it lasts, also in a game that is loaded meanwhile. One that has lost against a stronger one gets no outline.
void OutlineEffect(StatChange& effect, CombatController& bearer, Color color);

} // namespace GF
