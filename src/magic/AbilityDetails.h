#pragma once
#include "platform/Component.h"

class StashController;

// The talents of the leader, each an operation "Talent" with the hero's name; and what others ask of them.
class AbilityDetails : public Component {
    DESCRIBED(AbilityDetails)
    FIELD(float, oreBoostTimer);                    // while it runs, ore yields more
    FIELD(float, zoomLightRangeBonus, 2);           // lights are seen from so much farther away

    // ---- AbilityDetails.cpp
    void ChooseTalent();                            // the leader's own, once in ten seconds
    void ResetTalents();                            // another hero leads now
    void TalentReziri();                            // looks from farther away, and back again
    void TalentVarur();                             // ore
    void TalentDuvivizir();                         // frightens
    void TalentOldDuvivizir();                      // wakes the back row
    void TalentVoduraze();                          // sees in the dark, until she looks away
    void TalentZudero();                            // plays sleepers deeper into sleep, and his friends fresh
    void TalentRezuzov();                           // draws every eye
    void TalentDivaza();                            // knows where runes are

    // An arrow toward the thing, as wide as `spellWidth`; it senses no farther than `senseCap`. The place is added to the list.
    void GenerateDirectionalPointer(const List<Vec3>& exitPositions, Handle<Object> exit, Vec3 spellWidth, float senseCap);

    // ---- Digging.cpp
    void TalentZezu();                              // digs for what is buried around him
    bool CheckForBuriedStash();                     // digs up what lies under the leader; false: there is nothing
    bool CheckForBuriedToggle();
    Routine CheckForStashDelayed();                 // the same, once a new one is there
    Handle<StashController> CreateBuriedStash(Vec3 createHere, const std::string& stashName);
    std::string GenerateBuriedStashName() const;

    // ---- Tracks.cpp
    void TalentVeriviv();                           // the ways out of here
    void TalentVevura();                            // tracks: of which kind, the player chooses
    void TalentVevuraPhase2(Handle<Object> buttonName);

    // ---- Jumps.cpp
    // To a place, along a curve, or straight and ever slower. The name and the attack change nothing.
    void TriggerJump(Handle<Object> entity, const std::string& abilityName, float waitTime, float flySpeed, bool doJump, bool initiateAttack, Vec3 newPos,
                     bool playSoundOnLand, Ref<class Clip> soundToPlay);

private:
    // ---- AbilityDetails.cpp
    void UseUp();                                   // the talent takes ten seconds to be ready again
    void SpreadMist(float humidity) const;
    Routine TalentOldDuvivizirIE();
    Routine TalenRezuzovDelay();

    // ---- Digging.cpp
    struct Buried;
    Buried FindBuried() const;
    Routine TalentZezuCycle();
    Routine Dig(float seconds);
    Routine WalkTo(Vec3 place);
    Vec3 StepAside();
    void TurnUp(Buried found);

    // ---- Tracks.cpp
    Routine TalentVerivivIE();
    Routine TalentVevuraIE(std::string monsterName);

    // ---- Jumps.cpp
    Routine Fly(Handle<Object> entity, float waitTime, float flySpeed, bool doJump, Vec3 goal, Ref<Clip> landing);
};
