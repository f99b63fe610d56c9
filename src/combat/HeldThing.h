#pragma once
#include "platform/Component.h"

class CombatController;
class Sprite;
class SpriteRenderer;

// Something in a combatant's hand, as it is seen. Its sheet fits the frames of whoever holds it; which of its pictures shows, the
// poses of its holder say.
class HeldThing : public Component {
    DESCRIBED(HeldThing)
    static constexpr int framesToMask = 8;                          // from a frame of the holder to the shape that covers what it holds
    FIELD(Ref<Sprite>, myDefaultIcon);                              // as it lies in a bag
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<class SpriteMask>, mySpriteMask);
    FIELD(Handle<class WeaponShadow>, weaponShadow);

    // Who holds it
    FIELD(Handle<CombatController>, myWeilderController);
    FIELD(Handle<Object>, myWeilder);
    FIELD(Handle<SpriteRenderer>, myWeilderSpriteRenderer);
    FIELD(Handle<class EntityController>, entityController);
    FIELD(List<Ref<Sprite>>, newMaskSprite, newList);               // its frames: their pivots mark the hand
    FIELD(int, animationNumber);                                    // the one now shown

    FIELD(List<Ref<Sprite>>, thisWeaponSprite, newList);            // its own sheet
    FIELD(bool, iveBeenActivatedBefore);                            // whoever takes it up again calls Start
    FIELD(Vec3, myOffset);                                          // from the hand to the middle of its picture
    FIELD(Vec3, weilderOffset);                                     // from the holder's middle to the hand

    void BelongTo(CombatController& fighter);
    void SetSprites();                                              // finds its sheet by its name, unless it has one
    void ShowPicture(int number);                                   // and the shadow's with it; one that the sheet does not have changes nothing

    void Start() override;
    void Disabled() override;

protected:
    struct Sheets { std::string_view folder, usual; };              // and the thing shown for all that have no sheet
    virtual Sheets WhereSheetsAre() const = 0;
    bool IsHeld() const;
    void CalculateWeaponPosition(int framesAhead);
};
