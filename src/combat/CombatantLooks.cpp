#include "combat/CombatantLooks.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

DESCRIBE(CombatantLooks);

void CombatantLooks::FlipOutliners() {
    for (const Handle<SpriteRenderer>& outline : entityController->extraOutliners) if (outline) outline->flipX = entityController->mySpriteRenderer->flipX;
}

Routine CombatantLooks::EnterFieldDelayer() {
    notBuilt("CombatController::EnterFieldDelayer");
    co_await NextFrame;
    pos = combatStartPosition;
    object.SetPosition(pos);
    checkedIn = true;
}

void CombatantLooks::DetermineBrute() { notBuilt("CombatController::DetermineBrute"); }
Routine CombatantLooks::InitiateStaticEntry() { notBuilt("CombatController::InitiateStaticEntry"); return {}; }
void CombatantLooks::Afraid(Handle<Object>) { notBuilt("CombatController::Afraid"); }
void CombatantLooks::EndAfraid() { notBuilt("CombatController::EndAfraid"); }
void CombatantLooks::SetMainLayers(float) { notBuilt("CombatController::SetMainLayers"); }
void CombatantLooks::SetShieldLayers() { notBuilt("CombatController::SetShieldLayers"); }
void CombatantLooks::SetShieldNames(int, Ref<Sprite>, Ref<Sprite>) { notBuilt("CombatController::SetShieldNames"); }
void CombatantLooks::CycleWeaponImage() { notBuilt("CombatController::CycleWeaponImage"); }
void CombatantLooks::FlipWeapon() { notBuilt("CombatController::FlipWeapon"); }
void CombatantLooks::CreateMyWeapon() { notBuilt("CombatController::CreateMyWeapon"); }
void CombatantLooks::GenerateMyShield() { notBuilt("CombatController::GenerateMyShield"); }
void CombatantLooks::PlayDamageSound(const std::string&) { notBuilt("CombatController::PlayDamageSound"); }
Handle<Object> CombatantLooks::ChooseRandomItem(List<std::string>) { notBuilt("CombatController::ChooseRandomItem"); return {}; }
void CombatantLooks::MakeRandomArmor() { notBuilt("CombatController::MakeRandomArmor"); }
void CombatantLooks::InitialTaunt() { notBuilt("CombatController::InitialTaunt"); }
void CombatantLooks::CheckFlipWWeapon(CombatController&, Object&) { notBuilt("CombatController::CheckFlipWWeapon"); }
void CombatantLooks::ResetShieldImage() { notBuilt("CombatController::ResetShieldImage"); }
void CombatantLooks::ToggleMyHealthBar(bool) { notBuilt("CombatController::ToggleMyHealthBar"); }
void CombatantLooks::ShowWalkingPose() { notBuilt("CombatController::ShowWalkingPose"); }
void CombatantLooks::ShowIdlePose() { notBuilt("CombatController::ShowIdlePose"); }
void CombatantLooks::ShowReadyPose() { notBuilt("CombatController::ShowReadyPose"); }
