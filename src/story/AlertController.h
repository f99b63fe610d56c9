#pragma once
#include "input/Claim.h"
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
    NEEDED(Handle<Object>, titleDarkeningPanel);
    FIELD(Handle<TextGraphic>, displayTitleText1);
    NEEDED(Handle<TextGraphic>, displayTextAlternate);
    NEEDED(Handle<Object>, largeParchment);
    FIELD(Handle<TextGraphic>, displayTitleText2);
    FIELD(Handle<TextGraphic>, displayTextAlternate2);
    FIELD(Handle<Image>, parchment);
    FIELD(Handle<Object>, alertRect);
    FIELD(Handle<Object>, cover);                   // keeps presses from the window behind it, if there is one

    // Notes about the interface have a parchment of their own
    NEEDED(Handle<Object>, longParchment);
    NEEDED(Handle<TextGraphic>, displayLongTitleText1);
    NEEDED(Handle<TextGraphic>, displayLongText1);
    NEEDED(Handle<Object>, upperPos);
    FIELD(Handle<Object>, lowerPos);

    // Pictures of what it tells of: one is copied for each
    NEEDED(Handle<Object>, itemInstance);
    NEEDED(Handle<Object>, itemInstanceHolder);
    NEEDED(Handle<Image>, itemImageInstance);
    NEEDED(Handle<Image>, itemImage);                       // one of these two is seen
    NEEDED(Handle<Image>, spellImage);

    NEEDED(Handle<Button>, yesButton);
    FIELD(Handle<Button>, noButton);
    FIELD(std::string, yesInvoker);                         // what the template invoker does after a yes
    NEEDED(Handle<Object>, continueButton);
    NEEDED(Handle<Object>, continueButton2);
    NEEDED(Handle<Button>, smallCloseButton);
    NEEDED(Handle<Button>, largeCloseButton);
    NEEDED(Handle<Object>, CycleButtons);                   // through the notes about the interface
    NEEDED(Handle<TextGraphic>, tooltipNumbers);            // "2 / 5"

    FIELD(bool, alertOpen);                                 // also while it waits to appear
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

    // Nobody asks for these.
    FIELD(Vec3, longStartPos);
    FIELD(bool, buttonsActive);                             // the layout has buttons of its own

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
    Held hands_;                                            // takes no presses while it is open
};
