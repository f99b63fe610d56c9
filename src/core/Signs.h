#pragma once
#include "platform/References.h"
#include "platform/Routine.h"
#include "platform/Values.h"

class CombatController;
class EntityStats;
class Object;
class SpriteRenderer;

// A text or picture that rises over somebody and fades. Name what differs from the first values:
//
//     PopUp{.text = NumberText(damage), .over = hero, .color = red}.Show();
struct PopUp {
    enum Kind { Number, Word, News, Picture };          // the last has its picture from the template, and no text

    std::string text;                                   // in the player's language
    Handle<Object> over;
    Vec3 offset;
    float size = 1;                                     // of the letters and their frame
    float scale = 1;                                    // of the whole
    Color color{1, 1, 1, 1};
    Color outline{0, 0, 0, 1};
    bool moves = true;
    bool isOverInterface = false;                       // `over` is an element of the interface, not a thing of the world
    float delay = 0;
    bool isAboveMenus = true;                           // and goes on while the world stands
    Kind kind = Number;

    void Show() const;                                  // appears in any case
    Routine Rise() const;                               // for whoever may be gone before the delay is over: then nothing appears
};

// Beside a member's portrait, as that stands at the edge of the screen. In the player's language.
void SayBesidePortrait(const EntityStats& member, const std::string& text);

// The outline of a combatant or of something thrown lights up.
struct OutlineFlash {
    Handle<CombatController> fighter;                   // none for what is thrown
    Handle<SpriteRenderer> outline;
    Color color;
    float size = 1;
    float alpha = 1;
    float seconds = 1;
    bool ends = true;                                   // false: it stays, or fades
    float fadeSpeed = 0, fadeFrom = 0, fadeTo = 0;      // 0: it does not fade
    float delay = 0;

    void Start() const;
};
