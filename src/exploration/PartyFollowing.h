#pragma once
#include "exploration/PartyGeneration.h"

class AudioSource;

// The party on the way and at rest: it follows its leader, sits down around it, and sets out again.
class PartyFollowing : public PartyGeneration {
    DESCRIBED(PartyFollowing, PartyGeneration)
    void PartyFollow();                             // everybody behind the leader
    void PartyStop();
    void SingleFollow(Handle<Object> member);

    // Everybody finds a seat within one tile of the leader, or nobody sits down; sitting, it sets out again. Direction 0 looks at
    // the leader, 1 to the left, 2 to the right; the stance is the animation's: "Sitting", "Sleeping", or "Blank".
    void SpreadParty(int direction, std::string stance, int xToFace, bool leavePlayerActive);
    Routine RestOnceInPlace(Vec3 restPosition, int direction, std::string stance, int xToFace, bool leavePlayerActive);
    Routine SpreadToRest(int direction, std::string stance, bool leavePlayerActive);
    Routine ReformGroup();

    void GenerateInterest();                        // a sign over those who have something to say
    void DeleteInterest();
    void SwapPlayerSprites();                       // the leader's object looks like the first member
    void TogglePartyColliders(bool value);
    void SetSoundBlend(AudioSource& source, int blendNum);

private:
    std::vector<Vec2> FindSeats() const;
    bool WalkToRestSpot(int direction, const std::string& stance, int xToFace, bool leavePlayerActive);
};
