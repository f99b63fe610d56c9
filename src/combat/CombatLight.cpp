/*
 * Gives a battle its first light, then moves the torch and the heroes' gear as hands and bags
 * change. In a camp combatTorchImage carries the fire and a hidden copy becomes the torch, so the
 * later steps ask Torch() which of the two to handle. Picking up and dropping mirror each other:
 * sprite, wards and the entry in listOfLights change over together. Opening the inventory puts
 * weapons and shields back below the equipment holder and drops a held torch.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatPropController.h"
#include "combat/ShieldController.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// Case matters, and the word may stand anywhere in the name: "old_torch_2" counts, "Torch" does
// not.
static bool IsTorch(const Handle<Object>& thing) { return thing && thing->name.find("torch") != std::string::npos; }

// ---- At the beginning

Handle<WardController> CombatCycler::MakeLightWard(const std::string& type, int stepsOutwards, float dimensions, const std::string& name) {
    // The name has a use later: GiveTorchWards looks for the word Torch in it, so
    // TorchFireLightWard_3x3 goes with the bearer and CampFireLightWard_3x3 is left alone.
    const Handle<WardController> ward = Wards().CreateWard(combatTorchImage, type, stepsOutwards, dimensions, {}, true, {}, {}, {});
    if (ward) ward->object.name = name;
    return ward;
}

static void PutOnTile(const Handle<WardController>& ward, Vec3 place) { if (ward) ward->object.SetLocalPosition(HalfEven(Vec2(place))); }

// The order counts: LightTorch reads torchIsBeingHeld and scales the colour, so both must be set
// before the light is chosen. A torch worn by a hero who does not stand is not counted as held.
void CombatCycler::DetermineLightType() {
    torchIsBeingHeld = false;
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) if (hero->Stands() && IsTorch(hero->_ItemWeapon)) torchIsBeingHeld = true;
    Log::Line("Camping: ", Camps());
    Log::Line("TorchStatus: ", toggleLight->torchStatus);
    Log::Line("TorchHeld: ", torchIsBeingHeld);
    combatLight->color = SceneController::sceneController->torchColor;
    Camps() ? LightCampFire() : LightTorch();
    listOfLights.Add(combatLight);
}

// On a place in the formation that nobody takes. Whoever is surprised wakes up around it.
void CombatCycler::LightCampFire() {
    Log::Line("------------------ LIGHT TYPE 2 -------------------------");
    Log::Line("CREATING CAMPFIRE!!!!!!!!!!!!!");
    const GameVariables& game = Variables();
    // Copied while the torch is still whole, as the original loses its sprites further down. The
    // copy stays inactive until it is first picked up, and PickUpTorch relies on that.
    combatTorchDup = combatTorchImage->Copy();
    combatTorchDup->SetActive(false);
    campFire = toggleLight->campFire = Content::Template("Prefabs/Effects/campfire_1-1")->Copy(combatTorchImage);
    const Handle<SpriteRenderer> flames = campFire->Child(3)->Get<SpriteRenderer>();
    flames->SetEnabled(true);
    flames->sortingLayer = "Fences";
    flames->sortingOrder = 21;
    flames->object.SetLocalPosition({0, 0.2f, 1});
    if (flames->object.ChildCount() > 0) if (const Handle<PointLight> glow = flames->object.Child(0)->Get<PointLight>()) glow->SetEnabled(true);
    const List<std::string>& formation = game.myVariables->formationNames;
    // The first empty name decides: with "A", "", "B", "" it is slot 1, and the torch image goes
    // to formationPositions[1]. In an ambush the loop does not run, and without an empty name
    // nothing moves, so the image stays where it was.
    for (int slot = 0; !game.ambushed && slot < formation.Count(); ++slot) {
        if (!formation[slot].empty()) continue;
        const Cell tile = game.formationPositions[slot];
        combatTorchImage->SetPosition({float(tile.x), float(tile.y) + 0.1f, -0.01f});
        break;
    }
    for (const Handle<Object>& part : {combatTorchImage, combatTorchImage->Child(1)}) part->Get<SpriteRenderer>()->SetEnabled(false);     // no torch in the fire
    mainLightWard = {};
    if (const Handle<WardController> ward = MakeLightWard("Light", 1, 3, "CampFireLightWard_3x3")) {
        PutOnTile(ward, campFire->Position());
        mainLightWard = ward->object;
    }
    MakeLightWard("Fire", 0, 1, "CampFireWard_1x1");
    thePlayer->SetPosition(campFire->Position());
    if (const Handle<CombatPropController> prop = campFire->Get<CombatPropController>()) {
        prop->applyOffset = 100;
        prop->Start();
    }
}

void CombatCycler::LightTorch() {
    Log::Line("------------------ LIGHT TYPE 1 -------------------------");
    if (!toggleLight->torchStatus) toggleLight->SetTorch(true, false);
    const DayNightController& clock = Clock();
    // Outdoors the sun scales the colour: a sunRotation of 0.25 gives a factor of 0.75, and 0.5
    // leaves it unchanged. It multiplies, so it needs the fresh colour set by the caller.
    if (clock.m_locationState == DayNightController::LocationState::Outdoor) combatLight->color = combatLight->color * (clock.sunRotation + 0.5f);
    if (!torchIsBeingHeld) combatTorchImage->SetPosition({Variables().ambushed ? 0.f : -3.f, 0, -0.01f});
    Log::Line("COMBAT LIGHT POSITION!!!!!!!!!!!!!!!!!!!!! ", combatTorchImage->Position());
    mainLightWard = {};
    if (const Handle<WardController> ward = MakeLightWard("Light", 1, 3, "TorchFireLightWard_3x3")) {
        PutOnTile(ward, combatTorchImage->Position());
        mainLightWard = ward->object;
    }
    thePlayer->SetPosition(combatTorchImage->Position());
}

void CombatCycler::FindCampPlacement() {
    const List<Vec3>& camp = partyController->campPlacement;
    camp.AddAll(surroundingTiles);
    camp.RemoveIf([&](Vec3 tile) { return bool(Physics::At(tile, blockMask)); });
}

// ---- The torch changes hands

Object& CombatCycler::Torch() const { return combatTorchDup ? *combatTorchDup : *combatTorchImage; }

// Replaces the torch's own light in listOfLights with a copy below attachTo. The copy is listed
// although it is inactive, and dummyLightObj remembers it so that the next call or DropTorch can
// destroy it.
void CombatCycler::CreateDummyLight(Handle<Object> attachTo) {
    const Handle<PointLight> light = Torch().Child(0)->Get<PointLight>();
    listOfLights.Remove(light);
    if (dummyLightObj) dummyLightObj->Destroy();
    const Handle<Object> copy = light->object.Copy(attachTo);
    copy->SetActive(false);
    copy->SetLocalPosition({});
    listOfLights.Add(copy->Get<PointLight>());
    dummyLightObj = copy;
}

// allWards and wardCarrier run in parallel, one index meaning the same ward in both. Positions are
// updated once, after the last carrier is set.
void CombatCycler::GiveTorchWards(Handle<Object> carrier) {
    WardMasterController& wards = Wards();
    for (int i = 0; i < wards.allWards.Count(); ++i) if (wards.allWards[i] && wards.allWards[i]->object.name.find("Torch") != std::string::npos) wards.wardCarrier[i] = carrier;
    wards.UpdateWardPositions();
}

void CombatCycler::DropTorch(CombatController& bearer) {
    const Handle<WeaponController> held = bearer.weaponController;
    if (!held || !held->torchFlame) return;
    Log::Line("Dropping Torch");
    Object& torch = Torch();
    held->torchFlame = held->torchStack = {};
    // Taken off the weapon before anything else happens to it: PutAwayWeapon hides or destroys
    // that weapon next, and the torch would go with it.
    torch.SetParent({});
    // A little below the middle of the tile: a bearer at (2.1, 0.9) stands on tile (2, 1), and the
    // torch lies at (2, 0.78).
    torch.SetPosition({HalfEven(Vec2(bearer.object.Position())) - Vec2{0, 0.22f}, -0.01f});
    torch.Child(1)->SetLocalPosition({});
    torch.Get<SpriteRenderer>()->SetEnabled(true);
    if (dummyLightObj) dummyLightObj->Destroy();
    listOfLights.Add(torch.Child(0)->Get<PointLight>());
    GiveTorchWards(torch);
}

// torchHolder is the weapon and must have a WeaponController. The torch hangs from that weapon,
// while the wards and the copied light go to whoever wields it.
void CombatCycler::PickUpTorch(Handle<Object> torchHolder) {
    Log::Line("Picking up Torch");
    Object& torch = Torch();
    const Handle<Object> bearer = torchHolder->Get<WeaponController>()->myWeilder;
    PointLight& light = *torch.Child(0)->Get<PointLight>();
    light.range = 20;
    if (combatTorchDup) {                               // the fire gives most of the light
        light.range = 5;
        light.intensity = 1;
        // A copy that is still inactive has not been taken up before, so its ward is made now and
        // not again later. This must come before SetActive, which ends that state, and before
        // GiveTorchWards, which gives the new ward its carrier.
        if (!torch.IsActive()) MakeLightWard("Light", 1, 3, "TorchFireLightWard_3x3");
    }
    torch.SetActive(true);
    torch.Get<SpriteRenderer>()->SetEnabled(false);
    torch.SetParent(torchHolder, false);
    torch.SetLocalPosition({});
    GiveTorchWards(bearer);
    CreateDummyLight(bearer);
}

// ---- The inventory opens and closes

void CombatCycler::TakeUpWeapon(CombatController& hero) {
    hero.myWeapon = hero.entityStats->_ItemWeapon;
    hero.CreateMyWeapon();
    if (!hero.isDead) {
        if (hero.weaponController) hero.weaponController->SetSprites();
        hero.DetermineStance();
        hero.positionIteration = 0;
        hero.CycleWeaponImage();
    }
    if (!hero.weaponController || !hero.weaponController->torchFlame) return;
    toggleLight->torchStatus = true;
    if (const Handle<ShadowController> shadows = Tracker::ST->shadowController) shadows->playerLight = Tracker::ST->combatTorch;
}

// The index matters, because things below equipmentHolder are found by their place among its
// children, as with Child(Place::Weapon).
static void PutBelow(const Handle<Object>& thing, Object& holder, int place) {
    thing->SetParent(holder);
    thing->SetSiblingIndex(place);
    thing->SetActive(false);
}

// Whoever still wears the torch when the bags close takes it up again. Otherwise it burns on where it fell.
void CombatCycler::PutAwayWeapon(CombatController& hero) {
    DropTorch(hero);
    EntityStats& stats = *hero.entityStats;
    const bool isNatural = hero.weaponIB && hero.weaponIB->tempWeapon;
    // Teeth come into a place that was free until now.
    const Handle<Object> present = stats.equipmentHolder->Child(EntityStats::Place::Weapon);
    // A full count of children means that the weapon's place is still filled. A blank there is
    // destroyed at once, so that it no longer counts when PutBelow sets the index.
    if (stats.equipmentHolder->ChildCount() == EntityStats::Place::count && Things::IsBlank(present)) present->DestroyNow();
    if (isNatural && hero.myWeapon) hero.myWeapon->Destroy();
    PutBelow(isNatural ? stats._ItemWeapon : hero.myWeapon, *stats.equipmentHolder, EntityStats::Place::Weapon);
}

// A quiver in the place of the shield is not held.
void CombatCycler::HandleShield(CombatController& hero, bool activate) {
    EntityStats& stats = *hero.entityStats;
    const bool hasShield = stats._ItemShield && !Things::IsBlank(stats._ItemShield) && stats.myWornEquipmentIB[EntityStats::Place::Shield]->m_ItemType != ItemBase::ItemType::Arrow;
    // Cleared whether the bags open or close, so that no handle to an earlier shield is left.
    if (!hasShield) {
        hero.myShield = {};
        hero.shieldController = {};
        hero.myShieldFakeLightingRenderer = {};
        hero.myShieldRimMaskRenderer = {};
    } else if (activate) {
        hero.myShield = stats._ItemShield;
        hero.GenerateMyShield();
        if (!hero.shieldController) return;
        ShieldController& shield = *hero.shieldController;
        shield.SetSprites();
        const Ref<Sprite> held = hero.positionCut < shield.thisWeaponSprite.Count() ? shield.thisWeaponSprite[hero.positionCut] : nullptr;
        hero.SetShieldNames(0, held, shield.mySpriteRenderer->sprite);
        hero.SetShieldLayers();
    } else if (hero.myShield) PutBelow(hero.myShield, *stats.equipmentHolder, EntityStats::Place::Shield);
}

// An aura ends with the thing that spreads it.
void CombatCycler::DropLostAuras(CombatController& hero) {
    const List<Handle<WardController>>& wards = Wards().wardControllers;
    // Backwards, so that a ward taken out of the list does not shift those still to be looked at.
    for (int i = wards.Count() - 1; i >= 0; --i) {
        Log::Line(i);
        const Handle<WardController> ward = wards[i];
        if (ward && ward->isAura && ward->caster == hero.object && !hero.entityStats->myWornEquipmentIB.Contains(ward->auraItem)) RemoveAuraFromEntity(hero.object, *ward);
    }
}

// One index serves partyMembers and allCharacterCC, so both must keep the same order. Heroes in
// heoroesStartedDead are passed over. When the bags close, the current fighter's ranges and attack
// options are worked out again, since its weapon may have changed.
void CombatCycler::PutItemsBackIntoPlace(bool activate) {
    Log::Line("Swapping Items back and forth");
    Show(Shown().InBattle().combatSummonButton, activate && currentEntityController && !moved && !HasActed() && Progress().combatTeleportation);
    if (!activate) {
        combatAbilities->ResetMods();
        combatAbilities->ResetButton(true);
    }
    PopulateQuickBarIcons();
    for (int i = 0; i < partyController->partyMembers.Count(); ++i) {
        if (heoroesStartedDead.Contains(partyController->partyMembers[i])) continue;
        CombatController& hero = *partyController->allCharacterCC[i];
        activate ? TakeUpWeapon(hero) : PutAwayWeapon(hero);
        HandleShield(hero, activate);
        hero.SetMainLayers(9999);
        DropLostAuras(hero);
        CheckForAuras(hero, false, {});
    }
    PopulateQuickBarIcons();
    if (!activate || !currentEntityController) return;              // whoever fell in its own turn may be gone
    if (currentEntityController->isDead && IsTurnOpen()) return ForceEndTurn();         // by the needle of a satchel
    // Read after the loop, because TakeUpWeapon sets up the weapon again and its ranges may differ
    // from before.
    tempMaxRange = currentEntityController->weaponController->weaponMaxRange;
    tempMinRange = currentEntityController->weaponController->weaponMinRange;
    combatAbilities->ShowAttackOptions(currentEntity->Position(), currentEntityController, false, false, false, "");
    Tracker::ST->buttonHighlighter->object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(controllerPosXY));
}
