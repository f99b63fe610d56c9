#pragma once
#include "exploration/PartyHealing.h"

// Who belongs to the party, and who leads it.
class PartyMembers : public PartyHealing {
    DESCRIBED(PartyMembers, PartyHealing)
    // Somebody the party has met joins it as its last member, with the party's experience if it is the first time. `subName`
    // changes nothing.
    void AddNewMemberToParty(const std::string& memberToAdd, bool popUp, const std::string& subName, bool renameOnJoin);

    // The interface's talker leaves, unless it is the last member, and walks back to its place in this scene, if it has one.
    void DismissCharacter();
    void DismissPopUp();                            // asks first; the party never stays without anybody who stands
    void SetDismissButtons();                       // for keys and pads
    void SetDisarmButtons();
    void ShowDismissButtons(bool showThem);         // on the portrait of the hero on show
    void SendToWaitPos(Object& hero);               // on foot, or at once where there is no way
    bool AllButOneDead(Handle<Object> currentChar) const;           // nobody else stands

    void SetVisibleCharButtons();                   // one portrait for each member
    void CheckForPartyDeath();
    void PromoteLeader();                           // the first who stands takes the place of a leader who fell
    void ProduceComment(const std::string& actionTaken, const std::string& inReferenceTo);      // "Leader", "Rear": somebody remarks on it, once

private:
    void GrowIntoParty(EntityStats& stats, int levelToStopSkillsAt);
    void BeginWithGear(EntityStats& stats);
    void Announce(const HeroBase& hero) const;
    void LeaveCampDuties(int slot);
    void ForgetBelongings(EntityStats& stats) const;
    void RemoveMember(int slot);
    void ReturnToPlace(const std::string& hero);
    void ShowNextHero(int slot);
};
