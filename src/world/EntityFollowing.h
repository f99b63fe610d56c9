#pragma once
#include "world/EntitySenses.h"

// What a creature is to the party: a member on the leader's trail, a pet, somebody to talk to.
class EntityFollowing : public EntitySenses {
    DESCRIBED(EntityFollowing, EntitySenses)
    void ActivateFollow();                          // one frame on the trail
    void MakePet();
    void SendMessageMe(const std::string& message); // runs its own operation of that name
    void ClearDeadCampRoles();

    void OnMouseDown() override;                    // talks or trades, when it is near
    void OnMouseUp() override;                      // or lets the leader walk there
    void ActivateMenu();

    // What it has to say and to ask
    bool CheckForTakenQuests() const;
    int GetQuestNum() const;
    void ShowQuestMarker();
    void GenerateInterest();
    void CheckForNewWords();

private:
    bool TakesPresses() const;
    bool HasTalk() const;
    void OpenExchange();
    void StepAlongTrail(int place);
    void MoveFollowers();
};
