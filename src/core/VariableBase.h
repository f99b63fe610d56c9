#pragma once
#include "platform/Describe.h"

class AchievementBase;
class InfoBase;
class ItemAttributeModifier;
class KioskBase;
class StatTracker;

// How far one game has come: everything that belongs to no hero, scene or quest. Dialogues, triggers and scripts read and
// set its flags by name.
class VariableBase : public Record {
    DESCRIBED(VariableBase)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };

    FIELD(int, inventoryItemCount, 240);    // places in the party's inventory
    FIELD(std::string, versionNumber);      // of the game that saved it, "1.0.4.2"
    FIELD(bool, newGamePlus);

    // The story so far
    FIELD(bool, firstIntro);            // the opening battle is still to come
    FIELD(bool, gotClarityBook);
    FIELD(bool, gotCodex);
    FIELD(bool, castArcaneSight);
    FIELD(bool, firstCamping);
    FIELD(bool, bookTeleportOption);
    FIELD(bool, combatTeleportation);   // offered out of a battle
    FIELD(bool, kazimarFlicker, true);
    FIELD(bool, divazaPetrified, true);
    FIELD(bool, teleportDisabled);
    FIELD(bool, baumonusRiftDisabled);
    FIELD(bool, canTrainWeapons);       // where training needs leave
    FIELD(bool, canTrainSpells);
    FIELD(bool, canTrainBrew);
    FIELD(bool, foundFairy);
    FIELD(bool, foundVarur);
    FIELD(bool, completedChapter1);

    // What the player has been given the use of
    FIELD(bool, mapEnabled);
    FIELD(bool, stealthEnabled);
    FIELD(bool, searchEnabled);
    FIELD(bool, handEnabled);
    FIELD(bool, campEnabled);
    FIELD(bool, talentEnabled);
    FIELD(bool, whisperEnabled);
    FIELD(bool, loreEnabled);
    FIELD(bool, secondaryTutorialsEnabled);

    FIELD(bool, dozedevudiFire);
    FIELD(int, campfireState);
    FIELD(int, lastSaveIndex);          // slot
    FIELD(int, firstAidIndex, 9999);    // party members with a duty in camp; 9999: nobody
    FIELD(int, musicIndex, 9999);
    FIELD(int, watchIndex, 9999);
    FIELD(bool, savedInCamp);

    FIELD(List<Ref<AchievementBase>>, allAchievements, newList);
    FIELD(bool, nightmareUninterrupted);
    FIELD(bool, usedRespecc);
    FIELD(List<bool>, markKnowledge, newList);              // 8 marks, none known at first
    FIELD(List<bool>, runeKnowledge, newList);              // 7 runes, likewise
    FIELD(List<float>, sittingIndexX, newList);             // seats around the camp fire
    FIELD(List<float>, sittingIndexY, newList);
    FIELD(List<std::string>, boundRunes, newList);
    FIELD(List<std::string>, plotBoundRunes, newList); // saved, and read by nobody
    FIELD(List<bool>, keyStones, newList);                  // which of them are awake
    FIELD(List<std::string>, uniquesObtained, newList);     // unique items are never made twice
    FIELD(int, moonstoneCount);
    FIELD(List<std::string>, traitsUnlocked, newList);
    FIELD(int, goldCoins);
    FIELD(List<std::string>, formationNames, newList);
    FIELD(List<std::string>, skillNames, newList);          // for each skill of the catalogue the hero who uses it for the party
    FIELD(List<Ref<KioskBase>>, allKiosks, newList);
    FIELD(Ref<StatTracker>, statTracker);                   // a new game has one

    FIELD(bool, cheatMode);
    FIELD(bool, combatGridStatus);
    FIELD(bool, joystickUse);
    FIELD(bool, joyStickVisible);
    FIELD(bool, hidden);                                    // the leader was sneaking
    FIELD(List<std::string>, tooltipAlerts, newList);       // still to be shown
    FIELD(List<std::string>, tooltipPointers, newList);
    FIELD(List<int>, invokerActivationCounts, newList);     // of the script actions that serve the whole game, in order

    FIELD(float, _playerLocationX);
    FIELD(float, _playerLocationY);
    FIELD(float, _playerLocationZ);
    FIELD(bool, _flipX);                    // faces left
    FIELD(bool, _torchStatus);              // lit
    FIELD(int, _inventoryExpandSize, 15);   // places on a page: 15 or 40
    FIELD(bool, _hasPickAxe);               // saved, and read by nobody
    FIELD(std::string, petName);
    FIELD(bool, hasPet);

    // The clock
    FIELD(float, _currentTimeOfDay);    // 0 to 1; saved, and read by nobody
    FIELD(float, _globalTime);          // in days
    FIELD(float, _acceleratedTime);     // of these, skipped: nothing grows or spoils in them
    FIELD(float, _playTime);            // in real seconds
    FIELD(float, _daysPassed);              // saved, and read by nobody
    FIELD(bool, _dayTime);                  // saved, and read by nobody
    FIELD(bool, _nightTime);                // saved, and read by nobody
    FIELD(bool, _insideStructure);      // where the leader is; saved, and read by nobody
    FIELD(bool, _outside);                  // saved, and read by nobody
    FIELD(bool, _overWorld);                // saved, and read by nobody
    FIELD(bool, _underGround);              // saved, and read by nobody
    FIELD(bool, previousRainState);         // saved, and read by nobody
    FIELD(float, rainTime);             // seconds left

    // Help pages: the one on show, and the furthest ever seen
    FIELD(int, tooltipNum);
    FIELD(int, infoTipNum);
    FIELD(int, detailedInfoTipNum);         // saved, and read by nobody
    FIELD(int, furthestSeenTooltipNum, -1);
    FIELD(int, furthestSeenInfoTipNum, -1); // saved, and read by nobody
    FIELD(int, furthestSeenDetailedInfoTipNum, -1); // saved, and read by nobody

    FIELD(LocationState, m_locationState);
    FIELD(std::string, _dayNightLog, "Day"); // saved, and read by nobody
    FIELD(float, tiredness, 1);
    FIELD(List<std::string>, numberCounters, newList);                      // "name/count"
    FIELD(List<std::string>, usedPrefix, newList);                          // of magic words, so that none comes twice
    FIELD(List<std::string>, usedSuffix, newList);
    FIELD(List<std::string>, magicWords, newList);
    FIELD(List<Ref<ItemAttributeModifier>>, strippedEnchants, newList);     // taken off items, kept to be put on others
    FIELD(List<Ref<InfoBase>>, infoBases, newList);
    FIELD(int, monsterLoreIndex);                                           // the page at which the bestiary lies open

    VariableBase();

    // "Outdoor", "Indoor", "Underground" or "OverWorld".
    void SetSceneType(const std::string& sceneState);
};
