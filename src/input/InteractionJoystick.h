#pragma once
#include "platform/Component.h"
#include <functional>

class Sprite;

// The disc that offers whatever is near to be dealt with. A finger presses it, slides to one of the pictures that fan out, and lets
// go. With a pad the left trigger holds it open, with keys the space bar; a quick press of "interact" takes the nearest thing in the
// direction in which the leader was last sent.
class InteractionJoystick : public Component {
    DESCRIBED(InteractionJoystick)
    NEEDED(Handle<Object>, selectionHighlighter);   // around the thing that is meant
    FIELD(Handle<Object>, selectionHighlighterRect);
    FIELD(Handle<Object>, buttonDisc);              // its picture
    FIELD(Handle<Object>, proxyTest);               // to be copied: the picture of one thing
    FIELD(Handle<Object>, proxyHolder);
    FIELD(float, rangeToReach, 1.65f);              // of creatures and traps; the others have their own
    FIELD(List<Handle<Object>>, interactionMenus, newList);         // buttons to be copied: more that can be done with the thing that is meant
    FIELD(bool, interactionJoystickInUse);          // open
    FIELD(bool, failedAndStillPressed);             // nothing was near: meanwhile the leader may walk

    bool HoldsHands() const { return interactionJoystickInUse && !failedAndStillPressed; }
    void CleanseInteraction();                      // means nothing any more
    void CloseDisc();
    void SecondaryRing();                           // fans them out behind its picture; each calls LinkItem
    void EmptyCharacterOptions();
    void LinkItem(const std::string& actionType);   // "TalkToggle", "ShopToggle" or "EnterToggle"

    void Update() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    enum class Kind { Other, Door, WayThrough, Trapped };       // a way through stands right behind its door
    struct Option {
        Handle<Object> thing;
        Ref<Sprite> picture;
        std::function<void()> press;
        Kind kind = Kind::Other;
        Handle<Object> proxy;
    };
    void GatherInteractions();
    void Offer(const Handle<Object>& thing, float reach, const Ref<Sprite>& picture, std::function<void()> press, Kind kind = Kind::Other);
    void GatherDoors();
    void GatherCreatures();
    void GatherSilent();                            // what only has a word to say
    void GatherCompanions();                        // around the fire
    void SimulatePointerDown();
    void PrimaryCircle();
    void Select(int option);
    void Activate(int option);
    int Nearest();                                  // in the aim, or beside it; -1: none
    bool LeadsThrough(int option) const;
    bool IsElsewhere() const;
    Vec2 Around(float angle, float radius) const;
    std::vector<Option> options_;
    std::vector<Handle<Object>> menus_;
    int selected_ = -1;
    Vec2 aim_;
    bool isHidden_ = false;                         // behind a window
    bool isHeldOpen_ = false;                       // by a trigger or key
    bool isTouched_ = false;                        // by a finger, which waits for something to come near
    bool wasTilted_ = false;                        // the right stick
    bool isSpent_ = false;                          // what holds it was pressed for something else
    bool wasElsewhere_ = false;
};
