#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class SpriteRenderer;
class StoneBase;

// A summoning stone, between which the party travels once it is awake. A key stone cannot be seen before; it also wakes one of
// the nine keystones.
class StoneController : public Component {
    DESCRIBED(StoneController)
    FIELD(std::string, stoneName);
    FIELD(Ref<StoneBase>, thisStone);                               // what is saved of it
    FIELD(Vec2, teleportLoc);                                       // where its travellers arrive
    FIELD(Handle<Object>, runes);                                   // glow on it while it is awake
    FIELD(bool, canTouch, true);
    FIELD(bool, activateOnLoad);
    FIELD(int, keyIndex, 999);                                      // of its keystone; 999: none
    FIELD(List<Handle<SpriteRenderer>>, spriteRenderers, newList);  // of a key stone

    StoneController();
    void Created() override;
    void OnMouseDown() override;                                    // from any distance
    void ActivateKeyStone();
    Routine ActivateKeyStoneIE();
};
