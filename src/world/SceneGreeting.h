#pragma once
#include "world/SceneAtmosphere.h"

class Font;
class TextGraphic;

// The first moments in a scene: its name over the picture, and what has to wait until everything stands.
class SceneGreeting : public SceneAtmosphere {
    DESCRIBED(SceneGreeting, SceneAtmosphere)
    Routine AnimateSceneName(std::string strComplete);              // writes it letter by letter, and takes it away again
    void AnimateSceneFromHere(const std::string& inputName);
    Routine WithinFirstSecond();

    // How far a letter reaches in that text, from its beginning to the next.
    int CalculateLengthOfMessage(const TextGraphic& thisTextBox, const Ref<Font>& thisFont, int thisFontSize, char32_t letter) const;

protected:
    void RemoveTitle() const;
private:
    Handle<TextGraphic> AddLetter(const std::string& letter) const;
    void CountDoors() const;
    void CountThePetrified() const;
};
