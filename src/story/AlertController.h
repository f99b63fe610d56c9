#pragma once
#include "platform/Component.h"

class Button;
class Image;
class PlaqueController;
class Sprite;
class TextGraphic;

// The one window for messages that the player has to answer or to close. The world stands still behind it, except in battles.
// There is no queue: a new message takes the place of the one on show.
class AlertController : public Component {
    DESCRIBED(AlertController)

    // Three layouts: plain, with a title, and large for long texts
    FIELD(Handle<TextGraphic>, displayText);                // those in use
    FIELD(Handle<TextGraphic>, displayTitleText);
    FIELD(Handle<TextGraphic>, displayTextNormal);
    FIELD(Handle<Object>, titleDarkeningPanel);
    FIELD(Handle<TextGraphic>, displayTitleText1);
    FIELD(Handle<TextGraphic>, displayTextAlternate);
    FIELD(Handle<Object>, largeParchment);
    FIELD(Handle<TextGraphic>, displayTitleText2);
    FIELD(Handle<TextGraphic>, displayTextAlternate2);
    FIELD(Handle<Image>, parchment);
    FIELD(Handle<Object>, alertRect);

    // Notes about the interface have a parchment of their own
    FIELD(Handle<Object>, longParchment);
    FIELD(Handle<TextGraphic>, displayLongTitleText1);
    FIELD(Handle<TextGraphic>, displayLongText1);
    FIELD(Vec3, longStartPos);
    FIELD(Handle<Object>, upperPos);
    FIELD(Handle<Object>, lowerPos);

    // Pictures of what it tells of: one is copied for each
    FIELD(Handle<Object>, itemInstance);
    FIELD(Handle<Object>, itemInstanceHolder);
    FIELD(Handle<Image>, itemImageInstance);
    FIELD(Handle<Image>, itemImage);                        // one of these two is seen
    FIELD(Handle<Image>, spellImage);

    FIELD(Handle<Button>, yesButton);
    FIELD(Handle<Button>, noButton);
    FIELD(std::string, yesInvoker);                         // what the template invoker does after a yes
    FIELD(Handle<Object>, continueButton);
    FIELD(Handle<Object>, continueButton2);
    FIELD(Handle<Button>, smallCloseButton);
    FIELD(Handle<Button>, largeCloseButton);
    FIELD(Handle<Object>, CycleButtons);                    // through the notes about the interface
    FIELD(Handle<TextGraphic>, tooltipNumbers);             // "2 / 5"

    FIELD(bool, alertOpen);                                 // also while it waits to appear
    FIELD(bool, buttonsActive);                             // the layout has buttons of its own
    FIELD(bool, plaqueOpen);                                // it shows what is written on a plaque
    FIELD(Handle<PlaqueController>, currentPlaque);
    FIELD(Vec3, alertPosition);                             // where it will appear

    // An empty title and no alternative give the plain layout. Only those that allow it grow large for more than 59 characters.
    void OpenAlert(const std::string& alertText, float delay, bool showSideButtons, const std::string& titleText, bool showAlternative, bool showContinue,
                   bool yesNoButtons, const Ref<Sprite>& spriteImage, bool allowExpansion);
    void ClickCycle();                                      // closes it
    void YesButton();                                       // closes it and does what was asked
    void SetAlertButtons();                                 // keys and pads reach its buttons
    void InitiateDialogueProgression() {}

    void Update() override;

private:
    Routine OpenAlertDelay(std::string alertText, float delay, std::string titleText);
    void EndDelay();
    void ShowPictures(const Ref<Sprite>& spell) const;
    void RemovePictures() const;
    void ChooseLayout(bool isTitled, bool isLarge);
    void ShowContinue(bool showContinue, bool isShort);
    void ShowCycleButtons(bool areShown);
    void Appear(const std::string& alertText, const std::string& titleText) const;
    void Empty();
    void GiveBackButtons() const;
    Routine opening_;
};
