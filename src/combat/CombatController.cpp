#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "platform/Animator.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "world/EntityController.h"
#include "combat/WeaponController.h"
#include "rules/ItemBase.h"

DESCRIBE(CombatController);

void CombatController::ToggleMyHealthBar(bool) { notBuilt("CombatController::ToggleMyHealthBar"); }
void CombatController::DetermineBrute() { notBuilt("CombatController::DetermineBrute"); }

void CombatController::PlayDamageSound(const std::string&) { notBuilt("CombatController::PlayDamageSound"); }

void CombatController::FlipOutliners() {
    for (const Handle<SpriteRenderer>& outline : entityController->extraOutliners) if (outline) outline->flipX = entityController->mySpriteRenderer->flipX;
}

void CombatController::ReEnable() { notBuilt("CombatController::ReEnable"); }
Routine CombatController::InitiateStaticEntry() { notBuilt("CombatController::InitiateStaticEntry"); return {}; }
void CombatController::Afraid(Handle<Object>) { notBuilt("CombatController::Afraid"); }
void CombatController::EndAfraid() { notBuilt("CombatController::EndAfraid"); }
void CombatController::EndAttackAnimation(CombatController&) { notBuilt("CombatController::EndAttackAnimation"); }
void CombatController::DetermineStance() { notBuilt("CombatController::DetermineStance"); }
void CombatController::ToggleStanceOn() { notBuilt("CombatController::ToggleStanceOn"); }
void CombatController::ToggleStanceOff() { notBuilt("CombatController::ToggleStanceOff"); }
Routine CombatController::FadeWater() { notBuilt("CombatController::FadeWater"); return {}; }
void CombatController::SetMainLayers(float) { notBuilt("CombatController::SetMainLayers"); }
void CombatController::SetShieldLayers() { notBuilt("CombatController::SetShieldLayers"); }
void CombatController::SetShieldNames(int, Ref<Sprite>, Ref<Sprite>) { notBuilt("CombatController::SetShieldNames"); }
void CombatController::CycleWeaponImage() { notBuilt("CombatController::CycleWeaponImage"); }
void CombatController::FlipWeapon() { notBuilt("CombatController::FlipWeapon"); }
void CombatController::CreateMyWeapon() { notBuilt("CombatController::CreateMyWeapon"); }
void CombatController::GenerateMyShield() { notBuilt("CombatController::GenerateMyShield"); }

Routine CombatController::EnterFieldDelayer() {
    notBuilt("CombatController::EnterFieldDelayer");
    co_await NextFrame;
    pos = combatStartPosition;
    object.SetPosition(pos);
    checkedIn = true;
}
