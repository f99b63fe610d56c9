#pragma once
#include "platform/Component.h"

class Image;

// Texts and pictures that rise over somebody and fade, and other small movements that catch the eye.
class GameVariablesPopUps : public virtual Component {
    DESCRIBED(GameVariablesPopUps)

    // Over a thing of the world, or with `screenSpace` over an element of the interface; kinds 0 to 2 show the text, 3 the picture
    // that their template has. With `unscaled` it is above menus and moves while the world stands. Whoever runs it may be gone
    // before the delay is over: then nothing appears. The last two say nothing.
    Routine CreatePopUpText(std::string text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor, Color outlineColor,
                            bool fade, bool screenSpace, float delayTime, bool unscaled, int popupIndex, bool textNotImage, bool localize);
    // Runs it here, so that it appears in any case.
    void TriggerPopUp(const std::string& text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor, Color outlineColor,
                      bool fade, bool screenSpace, float delayTime, bool unscaled, int fontIndex, bool localize);
    // Over the leader, in the player's language: why something cannot be done.
    void WarnParty(const std::string& english);

    // Four texts with a place of their own on the screen
    void ShowSaveText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowAlertText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowOverTopText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowEndingText(const std::string& textToShow, Color colorToShow, float fadeDelay);

    Routine PopObject(Handle<Object> popIt, float destinationSize, float speed);            // a copy of it grows and fades
    Routine SlowDropUIOBject(Handle<Image> itemToDrop, float dropDistance, Vec2 destination, float speed);
    void ChangeSizeOverTime(Handle<Object> objectToChange, float speed, float targetSize);
};
