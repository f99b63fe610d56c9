#pragma once
#include "platform/Component.h"

// Runs the traits of an entity at their moments.
class FeatController : public Component {
    DESCRIBED(FeatController)
    enum class CreatureType {
        Vermin, Undead, Goblinoid, Fae, Slime, Arthropod, Animal, Pet, Humanoid, Human, Bird, Livestock, Amphibian, Mollusk,
        Aberration, Construct, Wyrm, Elemental, Giant
    };
    enum class CreatureTypeSecondary {
        None = -1, Vermin, Undead, Goblinoid, Fae, Slime, Arthropod, Animal, Pet, Humanoid, Human, Bird, Livestock, Amphibian, Mollusk,
        Aberration, Construct, Wyrm, Elemental, Giant
    };
    enum class BodyType { Basic, Incorporeal, Elemental, Amorphous, Earth, Stone, Fire, Lava, Water, Ice, Shock, Air, Acid, Wood, Void };

    FIELD(CreatureType, m_CreatureType);
    FIELD(CreatureTypeSecondary, m_CreatureTypeSecondary, CreatureTypeSecondary::None);
    FIELD(BodyType, m_BodyType);

    List<std::string> CreateTypeList() const;       // names of all kinds of bodies, then of all kinds of creatures
};
