#pragma once
#include "platform/Component.h"

class SkillBase;
class AbilityBase;
class SpellBase;
class TraitBase;
class AuraBase;
class StatChangeBase;

// All that one character can do. The catalogue of everything there is to learn is one too.
class SkillsHolder : public Component {
    DESCRIBED(SkillsHolder)
    FIELD(List<Ref<SkillBase>>, mySkills, newList);
    FIELD(List<Ref<AbilityBase>>, myAbilities, newList);
    FIELD(List<Ref<SpellBase>>, mySpells, newList);
    FIELD(List<Ref<TraitBase>>, myTraits, newList);
    FIELD(List<Ref<AuraBase>>, myAuras, newList);
    FIELD(Ref<StatChangeBase>, statChangeBase);         // a new one of its own

    SkillsHolder();

    // Nobody asks for these.
    FIELD(std::string, characterName);
};
