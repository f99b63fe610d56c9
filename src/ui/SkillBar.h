#pragma once
#include "platform/Component.h"

class AbilityBase;
class Image;

// The quick bar of battles, as the sheet shows it for the hero on show. A place is a button named "Place_0" with an Icon.
class SkillBar : public Component {
    DESCRIBED(SkillBar)
    NEEDED(List<Handle<Object>>, places, newList);
    NEEDED(Handle<Image>, carried);                     // follows the pointer during a drag

    void Press();                                       // the selected place: its card, or room for what the card shows
    bool CanThisBeDragged(const std::string& skill) const;      // an ability or a spell that the hero may use in battles now
    bool Holds(const std::string& skill) const;
    void PlaceSkillInQuickBar(const std::string& skill, int place);     // if it stood elsewhere, the two change places
    void AddOrRemove(const std::string& skill);         // onto the first free place, or off the bar
    void SwapQuickBarSlots(int one, int other);
    void Clear(int place);
    void CheckQuickSlotStatus();                        // draws it; spells that cannot be cast are red or pale
    int PlaceAt(Handle<Object> element) const;          // -1: no place of the bar
    static bool IsLocked(const AbilityBase& ability, const List<Ref<AbilityBase>>& known);      // until another one is mastered

    void Enabled() override { CheckQuickSlotStatus(); }
    void Update() override;

private:
    const List<std::string>& Choices() const;
    void Changed();
    Handle<class EntityStats> shown_;
};

// The picture of an ability or a spell: it can be dragged onto the bar, from place to place, and off it.
class SkillPiece : public Component {
    DESCRIBED(SkillPiece)
    NEEDED(Handle<SkillBar>, bar);
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void Disabled() override;

private:
    std::string skill_;                                 // being dragged
};
