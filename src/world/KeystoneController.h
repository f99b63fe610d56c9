#pragma once
#include "platform/Component.h"

// The nine lamps of the old road
namespace Keystones {

constexpr int count = 9;
void Wake(int number);                                      // any other number is none of them
bool IsAwake(int number);
int AwakeNow();                                             // how many
void Tell();                                                // that, to the player

} // namespace Keystones

// What a scene shows of the nine keystones, and what happens when all of them are awake.
class KeystoneController : public Component {
    DESCRIBED(KeystoneController)
    FIELD(List<Handle<Object>>, keyStones, newList);        // one for each, in their order
    FIELD(List<Handle<Object>>, onToggle, newList);         // appear with the last of them
    FIELD(List<Handle<Object>>, offToggle, newList);        // and vanish

    void Start() override;
    void Update() override;
};
