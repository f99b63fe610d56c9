#pragma once
#include "platform/Component.h"

// A sign or board that can be read, by whoever stands near it. Its texts are found by the scene's name and its own, such as
// "outdoor_Zezivarod_Vale_Signpost"; of several, each has its number behind that: "_0", "_1".
class PlaqueController : public Component {
    DESCRIBED(PlaqueController)
    FIELD(bool, multipleMessages);                  // one after the other, each time that it is read
    FIELD(List<std::string>, plaqueMessages, newList);      // for writers; only how many there are counts
    FIELD(float, viewRange, 1.65f);
    FIELD(int, readIndex);
    FIELD(bool, isMessageBoard);                    // it tells what the party has done
    FIELD(std::string, townsfolkName);              // who stands guard there; empty: nobody
    FIELD(std::string, giveKeyword);                // a topic learned from it
    FIELD(int, markIndex, none);                    // what the party knows afterwards
    FIELD(int, runeIndex, none);
    static constexpr int none = 999999;

    void OnMouseDown() override;
    void OnMouseUp() override;                      // from afar the leader walks there first
    void Start() override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void CheckAchievements() const;                 // counts the talk

private:
    float Reach() const;
    bool IsReadable() const;
    std::string NextKey();
};
