#pragma once
#include "platform/Component.h"

class TraitBase;

// The traits that monsters have by what they are.
class TraitHolder : public Component {
    DESCRIBED(TraitHolder)
    FIELD(List<Ref<TraitBase>>, typeTraits, newList);
    FIELD(List<Ref<TraitBase>>, bodyTraits, newList);
    FIELD(List<Ref<TraitBase>>, speciesTraits, newList);
};
