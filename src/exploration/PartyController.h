#pragma once
#include "exploration/PartyHealing.h"

// The party and what it does together. Each family of its operations has a header of its own.
class PartyController : public PartyHealing {
    DESCRIBED(PartyController, PartyHealing)
    void SetVisibleCharButtons();                   // one portrait for each member
    void CheckForPartyDeath();

    void AddNewMemberToParty(const std::string& memberToAdd, bool popUp, const std::string& subName, bool renameOnJoin);
    void DismissCharacter();
    void SetPartyHealth(float healPercentage, bool magicToo, bool effectsToo, bool flash);
};
