/*
 * Keeps a held thing drawn in the hand of its holder. BelongTo links it to a fighter and has to
 * come before Start, which does nothing without a holder. Start finds the sheet and hangs the
 * object under the holder. From then on CalculateWeaponPosition moves it with the holder's current
 * frame, and ShowPicture changes the picture of the thing and its shadow together.
 */
#include "combat/HeldThing.h"
#include "combat/CombatController.h"
#include "combat/WeaponShadow.h"
#include "core/ScreenHelpers.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

DESCRIBE(HeldThing);

void HeldThing::BelongTo(CombatController& fighter) {
    myWeilderController = fighter;
    myWeilder = fighter.object;
    myWeilderSpriteRenderer = fighter.entityController->mySpriteRenderer;
    entityController = fighter.entityController;
    if (weaponShadow) weaponShadow->entityController = entityController;
}

// One of a kind may have no pictures of its own: it is held as what it looks like in the bag.
void HeldThing::SetSprites() {
    if (!myDefaultIcon && mySpriteRenderer) myDefaultIcon = mySpriteRenderer->sprite;           // before anything else is drawn there
    if (!thisWeaponSprite.IsEmpty()) return;
    const auto [folder, usual] = WhereSheetsAre();
    const std::string inBag = myDefaultIcon ? myDefaultIcon->name : "";
    // Tried in this order until a sheet has pictures: the object's name up to the dash
    // ("sword_1-2" looks for "sword_1"), the name of its picture in the bag, then the usual one.
    for (const std::string& name : {object.name.substr(0, object.name.find('-')), inBag, std::string(usual)})
        if (thisWeaponSprite.IsEmpty()) thisWeaponSprite = SpritesOf(std::string(folder) + name + "_atlas_1");
}

void HeldThing::ShowPicture(int number) {
    if (number < 0 || number >= thisWeaponSprite.Count()) return;
    for (const Handle<SpriteRenderer>& drawn : {mySpriteRenderer, myShadowSpriteRenderer}) if (drawn) drawn->sprite = thisWeaponSprite[number];
}

void HeldThing::Start() {
    if (!myWeilder) return;
    SetSprites();
    object.SetParent(myWeilder, false);
    // The flag is still false the first time, so the shadow is started from here only when the
    // thing is taken up again.
    if (iveBeenActivatedBefore && weaponShadow) weaponShadow->Start();
    iveBeenActivatedBefore = true;
}

// Put away it is a thing like others, and looks like one.
void HeldThing::Disabled() { if (!object.IsActive() && myDefaultIcon && mySpriteRenderer) mySpriteRenderer->sprite = myDefaultIcon; }

// CalculateWeaponPosition reads the holder's sprite without asking, so this has to be true before
// it is called.
bool HeldThing::IsHeld() const { return myWeilder && myWeilderSpriteRenderer && myWeilderSpriteRenderer->sprite && !newMaskSprite.IsEmpty(); }

void HeldThing::CalculateWeaponPosition(int framesAhead) {
    animationNumber = myWeilderSpriteRenderer->sprite->frame;
    // At frame 10, looking 8 ahead, the list needs at least 19 entries. If it is shorter, the last
    // offset stays in use and the thing does not jump.
    if (animationNumber + framesAhead < newMaskSprite.Count())
        weilderOffset = GF::CalculateSpritePosition(*myWeilderController->entityStats, *myWeilderSpriteRenderer, newMaskSprite, framesAhead);
    object.SetLocalPosition(weilderOffset);
    mySpriteRenderer->flipX = myWeilderSpriteRenderer->flipX;
}
