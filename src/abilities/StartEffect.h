#pragma once
#include "abilities/CombatAbilities.h"

namespace GF {

// Changes one number of somebody or of a weapon for so many turns, in battles and elsewhere. It has begun. Without a caster nobody is
// named in its tooltip.
StatChange& StartEffect(Object& reciever, const CombatAbilities::NewEffect& effect, Handle<Object> caster, float turns,
                        bool endsWithScene = false);

} // namespace GF
