#include "combat/WeaponController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponShadow.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Clip.h"
#include "platform/NumberText.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(WeaponController);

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
    if (permanentPivot) CalculatePermanentPivot();
    negativeScaler = mySpriteRenderer->flipX ? -1 : 1;
    CoverWithBody();
    if (extensionPiece1) {                          // on the side to which its holder looks
        const Vec3 place = extensionPiece1->LocalPosition();
        extensionPiece1->SetLocalPosition({std::abs(place.x) * float(negativeScaler), place.y, place.z});
    }
    if (extensionPiece1Renderer && extensionShadow) extensionShadow->object.Get<SpriteRenderer>()->sprite = extensionPiece1Renderer->sprite;
}

// Arm, fist and whatever else of its holder is nearer to the viewer lie over it.
void WeaponController::CoverWithBody() {
    if (!mySpriteMask) return;
    const int frame = animationNumber + framesToMask;
    mySpriteMask->sprite = frame < newMaskSprite.Count() ? newMaskSprite[frame] : nullptr;
    mySpriteMask->object.SetPosition(myWeilder->Position());
    mySpriteMask->object.SetLocalScale({float(negativeScaler), 1, 1});
}

void WeaponController::CalculatePermanentPivot() {
    const bool isMirrored = myWeilderSpriteRenderer->flipX;
    const Vec2 pivot = mySpriteRenderer->sprite->pivot;
    const auto offset = [](float pixels) { return (pixels / pixelsPerUnit - 0.5f) * (pixels < 0.5f ? -1 : 1); };
    myOffset = {offset(pivot.x) * (isMirrored ? -1 : 1), offset(pivot.y), -1};
    object.SetLocalPosition(object.LocalPosition() + Vec3(myOffset.x + (isMirrored ? -pPivot.x : pPivot.x), myOffset.y + pPivot.y, -1));
    if (torchFlame) CarryFlame();
}

// ---- Torches

void WeaponController::CarryFlame() {
    torchFlame->SetPosition(object.Position());
    Tracker::ST->player->SetPosition(torchFlame->Position() + playerLightOffset);
    if (!mySpriteMask) return;
    if (torchSpriteRenderer) torchSpriteRenderer->sortingOrder = mySpriteMask->frontOrder;
    if (particleRenderer) particleRenderer->sortingOrder = mySpriteMask->frontOrder;
}

bool WeaponController::TorchCheck() {
    const SceneController& scene = **SceneController::sceneController;
    const Handle<CombatCycler> battle = scene.combatCycler;
    if (!torchWeapon || !scene.inCombat || torchFlame || !battle) return false;
    const bool isCamping = Tracker::ST->toggleLight->camping;
    torchStack = battle->combatTorchImage;
    Handle<Object> campFire;
    if (isCamping) {
        torchStack = battle->combatTorchDup;
        campFire = LeaveCampFire(*battle);
    }
    torchStack->SetActive(true);
    if (const Handle<SpriteRenderer> stuckInGround = torchStack->Get<SpriteRenderer>()) stuckInGround->SetEnabled(false);
    torchStack->SetParent(object, false);
    torchStack->SetLocalPosition({});
    const Handle<PointLight> light = torchStack->Child(0)->Get<PointLight>();
    light->range = 20;
    torchFlame = torchStack->Child(1);
    torchSpriteRenderer = torchFlame->Get<SpriteRenderer>();
    battle->combatLight->color = scene.torchColor;
    if (isCamping) {
        light->SetEnabled(true);
        light->range = 5;
        light->intensity = 1;
        if (light->object.ChildCount() > 0) if (const Handle<PointLight> glow = light->object.Child(0)->Get<PointLight>()) glow->SetEnabled(false);
    }
    HandOverWards(campFire);
    battle->CreateDummyLight(myWeilder);
    return true;
}

// The camp's fire burns on where the torch was lit at it.
Handle<Object> WeaponController::LeaveCampFire(CombatCycler& battle) {
    const Handle<Object> fire = torchStack->Copy();
    if (const Handle<WardController> ward = Wards().CreateWard(torchStack, "Light", 1, 3, {}, true, {}, {}, {})) {
        ward->object.SetLocalPosition(HalfEven(Vec2(torchStack->Position())));
        ward->object.name = "TorchFireLightWard_3x3";
        battle.mainLightWard = ward->object;
    }
    battle.campFire = fire;
    for (const int part : {1, 0}) fire->Child(part)->Destroy();
    return fire;
}

void WeaponController::HandOverWards(Handle<Object> campFire) {
    const WardMasterController& wards = Wards();
    for (int i = 0; i < wards.allWards.Count(); ++i) {
        if (!wards.allWards[i]) continue;
        const std::string& name = wards.allWards[i]->object.name;
        if (name == "TorchFireLightWard_3x3") wards.wardCarrier[i] = myWeilder;
        else if (name == "CampFireLightWard_3x3" || name == "CampFireWard_1x1") wards.wardCarrier[i] = campFire;
    }
}

void WeaponController::DestroyTorch() {
    if (!torchWeapon) return;
    Tracker::ST->combatTorch = Tracker::ST->torchImage->object;
    if (torchStack) torchStack->Destroy();
}
