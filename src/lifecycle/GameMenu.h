#pragma once
#include "platform/World.h"

class Label;

// The buttons behind the gear that belong to no other service.
class GameMenu : public Component {
    DESCRIBED(GameMenu)
    FIELD(Handle<Label>, quitText);
    FIELD(Handle<Object>, savedGame);               // name, picture and date of the last save

    void ShowPreferences();
    void OpenURL(const std::string& thisURL);       // a mail takes along what has gone wrong so far
    void Quit();                                    // the first press asks, the second ends the game

    void Enabled() override;                        // nobody has been asked yet
    void Disabled() override;                       // what was changed is kept

private:
    void Say(const char* english) const;
    void ShowSavedGame() const;
    bool isAsking_ = false;
};
