#pragma once
#include "exploration/PartyHealing.h"

// The party and what it does together. Each family of its operations has a header of its own.
class PartyController : public PartyHealing {
    DESCRIBED(PartyController, PartyHealing)
    void SetVisibleCharButtons();                   // one portrait for each member
    void CheckForPartyDeath();
    void PromoteLeader();                           // the first who stands takes the place of a leader who fell
    void ProduceComment(const std::string& actionTaken, const std::string& inReferenceTo);      // "Leader", "Rear": somebody remarks on it, once
    void ShowDismissButtons(bool showThem);         // on the portrait of the hero on show

    void AddNewMemberToParty(const std::string& memberToAdd, bool popUp, const std::string& subName, bool renameOnJoin);
    void DismissCharacter();
};
