#pragma once
#include "exploration/ChoiceGrid.h"
#include "exploration/PartyInns.h"

// The panel on which the player chooses a hero, while the world stands still: who trains, who comes into a battle, who makes room
// for somebody new. Its first three children are the models of its buttons: for heroes, spells and monsters; in the fourth stands
// what is said about the choice; the buttons follow.
class PartyChoices : public PartyInns {
    DESCRIBED(PartyChoices, PartyInns)
    void PopulateCharacterChocies(const std::string& kioskUser);    // for a training post, or for a battle; `kioskUser` trains there now
    void PopulateSwapChocies();                                     // who leaves for `tempInvited`
    void ReplaceCharacter(Handle<Object> picture);
    void CloseCharacterSelect();                                    // also the list of places
    Routine DisableActiveChoice();
    void SetCharacterButtons();                                     // for keys and pads

    void LeaveTraining(const std::string& hero) const;              // wherever it does; here with what it has learned
    void RemoveCharacterFromScene(const std::string& hero) const;   // whoever waits or trains here comes along or goes elsewhere

    // Questions of dialogues: the answer is in conversationBool
    void CheckBool(const std::string& invokeString);
    void IsThereRoomInParty() { conversationBool = partyMembers.Count() < 6; }
    int GetJoinableCharactersNUm() const;
    Handle<EntityStats> GetHeroFromPartyOrHeroContainer(const std::string& hero) const;     // none: it is not here
    void PreventUpClick() const;                                    // the press that is ending does not send the leader off

protected:
    Object& Panel() const;
    void OpenPanel(bool pauses = true);
    void ClosePanel();
    void ClearChoices() const;
    void Say(const std::string& title = "", const std::string& text = "") const;            // nothing: hides the words
    void ReturnToField() const;                                     // keys and pads, in a battle

private:
    Ref<Sprite> FaceOf(const std::string& hero) const;
    bool IsDown(const HeroBase& hero) const;
    ChoiceGrid HeroGrid() const;
};
