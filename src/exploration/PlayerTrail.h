#pragma once
#include "exploration/PlayerWalk.h"

// What the leader leaves behind: a trail for the others, its way counted, its place in the picture; and the fog lifted around it.
class PlayerTrail : public PlayerWalk {
    DESCRIBED(PlayerTrail, PlayerWalk)
    void CompressTrail();                           // at each arrival the others close up a little
    void SetCharacterLayer();
    void SetScrollWheelNumbers();
    void SetLastSpellSprite();
    void RemoveExtraBlockers();

    // Fog lifts where the leader looks: lines go out to a ring of tiles, and the first bit of fog that each one meets is gone. Three
    // rings, one pass after the other, `checkInterval` real seconds apart; 9999 waits for the end of the frame. A centre of 9999
    // is the leader's own tile.
    Routine DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom);
    void InstantFogDetection(bool fadeOut, Cell whereToCheckFrom);

protected:
    void CountTheWay();
    void LeaveTrail();
    void MatchPictures();                           // torch, mask and outline to the present frame
    void GrowBrutes();
    void ShrinkBrutes();
    void CheckQuickKeys();
};
