#pragma once
#include "platform/Component.h"

class Element;
class Image;
class Label;

// What the game opens with: the stars, which sink until the hills of the vale are seen, and then the menu. It covers the stage on
// which nothing has begun yet, and goes as soon as a game is played.
class TitleMenu : public Component {
    DESCRIBED(TitleMenu)
    NEEDED(Handle<Image>, introImage);              // higher than the screen: it rests with its lower edge on the screen's
    NEEDED(Handle<Element>, introLogo);
    NEEDED(List<Handle<Object>>, introButtons, newList);       // the menu and what stands in the corners
    NEEDED(Handle<Object>, newGameButton);
    NEEDED(Handle<Object>, continueButton);         // only while there is something to go on with
    NEEDED(Handle<Object>, loadButton);             // only while the list of saved games has any
    NEEDED(Handle<Object>, newGamePlusButton);      // only once the story has been told
    NEEDED(Handle<Label>, versionNumber);
    NEEDED(Handle<Object>, changeLogDsisplay);
    NEEDED(Handle<Object>, changesButton);          // not beside another window, behind which they would open

    void ShowCredits();
    void ToggleChangeLog();
    void ToggleNGPlusOptions();                     // two more buttons beside that one
    void QuitGame();

    void Start() override;
    void Update() override;

private:
    Routine BeginIntroScrolling();
    Routine DropLogo();
    void SkipIntroAnimation();
    void FitPicture() const;
    void ShowMenu();
    void ShowButtons() const;
    bool IsBehind(const Handle<Object>& thing) const;
    Routine scrollIntro_;
    float risen_ = 0;                               // how much of the way is still to go, 1 at first
    bool readyToSkipAnimation_ = false, wasListOpen_ = false;
};
