#pragma once
#include "platform/Component.h"

class TraitBase;

// Runs the traits of an entity at their moments. What they do stands in families: see combat/TraitFamily.h.
class FeatController : public Component {
    DESCRIBED(FeatController)
    std::string Problem(const Object* bearer) const override;
    FIELD(std::string, myPrefabName);       // of its template: the bestiary knows it by this name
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
    FIELD(List<Ref<TraitBase>>, allTraits, newList);
    FIELD(Handle<class CombatCycler>, combatCycler);        // in battles only
    FIELD(Handle<Object>, myTarget);                        // whom it attacks in each turn, if it keeps to one
    FIELD(float, spawnRate, 1);             // how often its kind comes again as the days pass, beside others
    // How many it brings along into a battle
    FIELD(int, defaultSpawnNumber, 3);              // of its own kind; beyond them companions come
    FIELD(int, minSpawnNumber, 1);
    FIELD(int, maxSpawnNumber, 1);
    FIELD(int, requireMinionsPerMain);
    FIELD(List<std::string>, monsterCompanions, newList);       // templates

    FIELD(Handle<class StatChange>, baseStatChange);        // what its traits do to its numbers for good

    // The trait at work, for the operation that it runs
    FIELD(Ref<TraitBase>, activeTrait);
    FIELD(float, amountX);
    FIELD(std::string, effectStringX);
    FIELD(std::string, secondaryStringX);
    FIELD(std::string, tertiaryStringX);
    FIELD(bool, clearEachScene);
    FIELD(bool, clearAtDayNightChange);
    FIELD(bool, runningNonCalcTrait);               // at any moment but "afterStatCalc"

    // Runs all traits of a moment, such as "turnStart", in their order. Numbers that are counted anew while a trait runs do not
    // run those of "afterStatCalc" once more. The second argument changes nothing.
    void RunTraits(std::string_view timingCondition, std::string_view whatToDo = {});
    void CatchUp();                                 // all that begins or ends with what has been learned or put on, the hour, the moons and the place
    void Created() override;
    void AssignAbilitiesSpells();                   // a monster's own, from the catalogue: "Slam" at its level, "Slam/3" at 3
    void UpdateKnownInfo();                         // the bestiary takes up those of its kind, its body and its species
    List<std::string> CreateTypeList() const;       // names of all kinds of bodies, then of all kinds of creatures

private:
    void Perform(const Ref<TraitBase>& trait, const std::string& operation, bool afterStatCalc);
    void RunMoment(std::string_view moment, bool afterStatCalc);

    bool mustCountAgain_ = false;                   // numbers were counted while traits could not have the last word
};
