#pragma once
#include "ui/HeroNumbers.h"

// The character sheet, opened by a hero's portrait: what the hero wears on its figure, beside the shared inventory. Whoever waits
// for a hero to be chosen takes the portrait's press instead.
//
// A place on the figure is a frame with two children: the picture of the thing, "BodyItemHead_Slot-2", and the mark of its quality.
// The picture's own child has the shape that shows while the place is free.
class HeroSheet : public HeroNumbers {
    DESCRIBED(HeroSheet, HeroNumbers)
    FIELD(Handle<Image>, characterFigure);                  // the hero itself, behind its things
    FIELD(Handle<Object>, abilityButtonHighlighter);        // to be copied: there are new spells
    FIELD(Handle<Object>, currentPlayerSlot);               // the portrait pressed last
    FIELD(std::string, previousCharacterName);
    FIELD(bool, switchingCharacter);                        // the last press led to another hero

    void ToggleInventory();                                 // a portrait, or what closes the sheet
    void GetPlayerName();                                   // the hero of the selected portrait comes on show
    void PopulatePersonalInventory();                       // draws what the hero wears anew, after every change of it
    void SetInventoryOnlyState(bool populateInv);           // leaves the other pages of the sheet
    void ToggleEquip();                                     // puts the item chosen last on, or takes it off
    void RefreshIcons();

private:
    bool AnswersBattle() const;
    bool AnswersWindow();
    bool MayOpen() const;
    void ClearScreen();
    void ChooseForOption();
    void OpenOrClose();
    void ShowSheet(bool wasOpen);
    void HandleItemsInBattle() const;

    void TakeUpArms() const;
    void DrawPlace(int place) const;
    void DrawSecondHand() const;
    void LendSpells() const;
};
