/*
 * Keeps a held weapon in step with its holder after each update: position, pivot shift, mirroring,
 * the mask that lets the body lie over it, and a torch's flame. AfterUpdate drives this in a fixed
 * order, since the pivot shift builds on the position and the mask and extension read the
 * mirroring sign. TorchCheck takes over the battle's flame, and CarryFlame then moves it.
 * WeaponShadow reads myOffset to place the shadow.
 */
#include "combat/WeaponController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponShadow.h"
#include "core/Parts.h"
#include "core/Tracker.h"
#include "platform/Clip.h"
#include "platform/NumberText.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FakeRimLighting.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(WeaponController);

// Sums from zero, so another call replaces the former bonuses. A single block with honed 1, fine 3
// and exquisite 2 and nothing else gives 3 for the minimum and 5 for the maximum.
void WeaponController::CalculateWeaponDamage(const ItemBase& item) {
    modMinDamage = modMaxDamage = 0;
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) {
        modMinDamage += block->modMinDamage + block->modHoned + block->modExquisite;
        modMaxDamage += block->modMaxDamage + block->modFine + block->modExquisite;
    }
}

// ---- In the hand

void WeaponController::Start() {
    HeldThing::Start();
    if (!myWeilderController) return;
    const List<std::string>& poses = myWeilderController->weaponOffsetHolder;
    // The part of the first pose before the underscore is the picture's number: "12_3" shows 12.
    // An empty list or an unreadable number shows 0.
    ShowPicture(poses.IsEmpty() ? 0 : ReadWhole(Parts(poses[0], '_')[0]).value_or(0));
}

void WeaponController::ShowExtension(int number) {
    if (extensionPiece1Renderer && number >= 0 && number < thisWeaponSprite.Count()) extensionPiece1Renderer->sprite = thisWeaponSprite[number];
}

void WeaponController::Hide() {
    if (mySpriteRenderer) mySpriteRenderer->SetEnabled(false);
    if (myShadowSpriteRenderer) myShadowSpriteRenderer->object.SetActive(false);
}

void WeaponController::AfterUpdate() {
    if (!IsHeld() || !mySpriteRenderer) return;
    CalculateWeaponPosition(0);
    if (const Handle<SpriteRenderer> outline = entityController->outlinerSpriteRenderer) outline->object.SetLocalPosition(weilderOffset);
    myOffset = {};
    // Adds to the local position it finds, so it has to follow CalculateWeaponPosition.
    if (permanentPivot) CalculatePermanentPivot();
    negativeScaler = mySpriteRenderer->flipX ? -1 : 1;
    CoverWithBody();
    if (extensionPiece1) {                          // on the side to which its holder looks
        const Vec3 place = extensionPiece1->LocalPosition();
        // Taking the absolute value first keeps this repeatable: 0.4 becomes -0.4 when mirrored
        // and stays there next frame instead of swinging back.
        extensionPiece1->SetLocalPosition({std::abs(place.x) * float(negativeScaler), place.y, place.z});
    }
    if (extensionPiece1Renderer && extensionShadow) extensionShadow->object.Get<SpriteRenderer>()->sprite = extensionPiece1Renderer->sprite;
}

// Arm, fist and whatever else of its holder is nearer to the viewer lie over it.
void WeaponController::CoverWithBody() {
    if (!mySpriteMask) return;
    const int frame = animationNumber + framesToMask;
    // A frame beyond the list clears the mask's sprite, so the last one does not linger.
    mySpriteMask->sprite = frame < newMaskSprite.Count() ? newMaskSprite[frame] : nullptr;
    mySpriteMask->object.SetPosition(myWeilder->Position());
    mySpriteMask->object.SetLocalScale({float(negativeScaler), 1, 1});
}

void WeaponController::CalculatePermanentPivot() {
    const bool isMirrored = myWeilderSpriteRenderer->flipX;
    const Vec2 pivot = mySpriteRenderer->sprite->pivot;
    // From pixels to units off the middle: three quarters of pixelsPerUnit gives 0.25. Below half
    // a pixel the sign turns, so 0 gives 0.5, not -0.5.
    const auto offset = [](float pixels) { return (pixels / pixelsPerUnit - 0.5f) * (pixels < 0.5f ? -1 : 1); };
    myOffset = {offset(pivot.x) * (isMirrored ? -1 : 1), offset(pivot.y), -1};
    object.SetLocalPosition(object.LocalPosition() + Vec3(myOffset.x + (isMirrored ? -pPivot.x : pPivot.x), myOffset.y + pPivot.y, -1));
    if (torchFlame) CarryFlame();
}

// ---- Torches

void WeaponController::CarryFlame() {
    // Reached only through CalculatePermanentPivot, after the shift, so the flame sits at the
    // weapon's final place.
    torchFlame->SetPosition(object.Position());
    Tracker::ST->player->SetPosition(torchFlame->Position() + playerLightOffset);
    if (!mySpriteMask) return;
    if (torchSpriteRenderer) torchSpriteRenderer->sortingOrder = mySpriteMask->frontOrder;
    if (particleRenderer) particleRenderer->sortingOrder = mySpriteMask->frontOrder;
}

bool WeaponController::TorchCheck() {
    const SceneController& scene = **SceneController::sceneController;
    const Handle<CombatCycler> battle = scene.combatCycler;
    if (!torchWeapon || !scene.inCombat || torchFlame || !battle || !myWeilderController->IsPresent()) return false;
    // The battle has one torch to share; a parent with a WeaponController means it is taken.
    if (const Handle<Object> holder = battle->Torch().Parent(); holder && holder->Get<WeaponController>()) return false;         // another has the flame
    torchStack = battle->Torch();
    torchFlame = torchStack->Child(1);
    torchSpriteRenderer = torchFlame->Get<SpriteRenderer>();
    battle->combatLight->color = scene.torchColor;
    battle->PickUpTorch(object);
    return true;
}

void WeaponController::DestroyTorch() {
    if (!torchWeapon) return;
    // The tracker is pointed at the torch image before the stack is destroyed.
    Tracker::ST->combatTorch = Tracker::ST->torchImage->object;
    if (torchStack) torchStack->Destroy();
}
