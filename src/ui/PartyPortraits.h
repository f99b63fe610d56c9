#pragma once
#include "ui/ButtonRows.h"
#include <vector>

class Image;

// The party beside the field: a portrait for each member, with its life and its mana. Whoever drops one portrait on another has
// the two heroes change places; the first of them leads.
class PartyPortraits : public ButtonRows {
    DESCRIBED(PartyPortraits, ButtonRows)
    FIELD(Handle<Object>, statSlider);                              // to be copied: a frame that holds the two bars
    FIELD(Handle<Object>, createdStatSliders);
    FIELD(Ref<class Sprite>, specialWaiting);                       // on the talent's button until it is ready again
    FIELD(List<Handle<Object>>, ui_skillIndicators, newList);       // there are new points to spend: one mark for each portrait
    FIELD(List<Handle<Object>>, ui_abilityIndicators, newList);
    FIELD(List<Handle<Object>>, ui_traitIndicators, newList);
    FIELD(Handle<Object>, highlightHolder);
    FIELD(std::string, currentCharacterName);

    // A drag: what is moved, and what lies under the pointer
    FIELD(Handle<Object>, itemToSwap1);
    FIELD(Handle<Object>, itemToSwap2);

    void CreateStatSliders();                   // after members came or went
    void UpdateStatSlider();                    // after any change of life or mana: who falls leads no longer
    void UpdateSliders();
    void UpdateIconColors();                    // who is dead, poisoned, frozen or of stone; and who gets up follows again

    void PerformCharacterSwap();                // of the two portraits above, unless a round of a battle is going on
    void PlaceCharacterHighlighter();           // around the hero on show
    void HighLightAllCharacters(const List<Handle<class EntityStats>>& confirmedCharacters);     // until the next call

    void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);
    Routine FlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);     // in real time

protected:
    void EndFlashes();
    void ShowNewPoints() const;                 // marks on the portraits

private:
    struct Flash { Handle<Image> icon; Color rest; int number; };       // and what it looks like afterwards
    std::vector<Flash>::iterator FlashOf(const Handle<Image>& icon);
    void Tint(const Handle<Image>& icon, Color color);
    int SlotOf(const Handle<Object>& portrait) const;
    bool MaySwap(int source, int target) const;
    void Exchange(int source, int target) const;
    void RestTalent();
    void RejoinLeader(int slot) const;
    void WalkOn() const;
    void KeepShowing(int slot);
    void Remark(int source, int target) const;
    Handle<Object> Frame(int slot) const;
    std::vector<Flash> flashes_;
    int flashNumber_ = 0;
};
