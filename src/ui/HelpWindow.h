#pragma once
#include "platform/Component.h"

// What the alert window offers besides its message, when the player has asked for help: pages of the story, cards about the game,
// and hints, one at a time.
class HelpWindow : public Component {
    DESCRIBED(HelpWindow)
    NEEDED(Handle<class InfoController>, pages);
    NEEDED(Handle<Object>, guide);
    NEEDED(Handle<Object>, hints);
    NEEDED(Handle<Object>, pagesTab);               // each is there while something stands behind it
    NEEDED(Handle<Object>, guideTab);
    NEEDED(Handle<Object>, hintsTab);

    void Open();                                    // hints if there are any, or else the cards; in a battle it offers a tutorial
    void LoadInfoBoxes();
    void ToggleDetailedUIInfo();
    void ToggleNormalInfoOnly();
    void ShowPages();                               // for the story: the page that it has just made
    void ShowCard(int number);                      // for options: the card that explains them

private:
    void ShowOnly(const Handle<Object>& view) const;
};
