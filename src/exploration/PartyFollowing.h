#pragma once
#include "exploration/PartyRecords.h"

class AudioSource;

// The party on the way and at rest: it follows its leader, sits down around it, and sets out again.
class PartyFollowing : public PartyRecords {
    DESCRIBED(PartyFollowing, PartyRecords)
    void PartyFollow();                             // everybody behind the leader
    void PartyStop();
    void SingleFollow(Handle<Object> member);

    // Everybody takes a seat within one tile of the leader, or nobody does; if they sit already, they gather again. A place made
    // for resting draws them from afar. Direction 0 looks at the leader, 1 to the left, 2 to the right, others as they come. The
    // stance is a flag of the animation: "Sitting", "Sleeping"; or "Blank". xToFace changes nothing.
    void SpreadParty(int direction, const std::string& stance, int xToFace, bool leavePlayerActive);
    Routine RestOnceInPlace(Vec3 restPosition, int direction, std::string stance, int xToFace, bool leavePlayerActive);
    Routine SpreadToRest(int direction, std::string stance, bool leavePlayerActive);
    Routine ReformGroup();

    void GenerateInterest();                        // a sign over those who have something to say
    void DeleteInterest();
    void SwapPlayerSprites();                       // the leader's object looks like the first member
    void TogglePartyColliders(bool value);
    void SetSoundBlend(AudioSource& source, int blendNum);          // 0 everywhere, 1 from where it is

protected:
    static void ShowLeader(bool isShown);           // hidden, it lets the first member be seen itself

private:
    Handle<Object> FindRestSpot() const;
    std::vector<Vec3> FindSeats() const;
    bool SitDown(int direction, const std::string& stance, bool leavePlayerActive);         // false: there is no room
    void GetUp();
};
