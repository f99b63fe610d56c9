#pragma once
#include "platform/Describe.h"

// What the party has done in one game, in numbers and names.
class StatTracker : public Record {
    DESCRIBED(StatTracker)
    FIELD(int, battlesFought);
    FIELD(int, totalMonstersDefeated);
    FIELD(float, tilesTraversed);                   // by the leader
    FIELD(int, creaturesSummoned);
    FIELD(int, damageTaken);                        // by members of the party
    FIELD(int, damageDealt);
    FIELD(int, resuscitations);
    FIELD(int, deaths);                             // of heroes
    FIELD(int, timesFled);
    FIELD(List<std::string>, peopleTalkedTo, newList);
    FIELD(int, uniqueConversations);
    FIELD(int, oreFound);                           // veins
    FIELD(int, oreMined);                           // strokes
    FIELD(int, gemsMined);
    FIELD(List<std::string>, oresGotten, newList);  // kinds of gems
    FIELD(List<std::string>, moonsVisited, newList);
    FIELD(List<std::string>, potionsBrewed, newList);
    FIELD(List<std::string>, obelisksFound, newList);
    FIELD(List<std::string>, guardsTalkedTo, newList);
    FIELD(List<std::string>, zizavevareTalkedTo, newList);
    FIELD(List<std::string>, dizaruzTalkedTo, newList);
    FIELD(int, ingredientsPicked);
    FIELD(int, secretsFound);
};
