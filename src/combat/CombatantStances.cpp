/*
 * Chooses how a fighter holds weapon and shield, and sets the animator flags that show it.
 * `GripOn` turns a weapon into a grip, and `DetermineStance` turns the grip into offsets and one
 * stance flag. That step only raises a flag and does not lower the other one, so a change of grip
 * needs `ToggleStanceOff` or `TurnOffAllAnimations` first. Casting goes the opposite way: it puts
 * the magic offsets in place and drops the stance of whoever has the turn.
 */
#include "combat/CombatController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// Large creatures swing with one paw what others need both hands for.
CombatController::Grip CombatController::GripOn(const Ref<ItemBase>& weapon) const {
    using Weapon = ItemBase::WeaponType;
    if (!weapon || weapon->m_WeaponType == Weapon::None) return Grip::None;
    if (weapon->m_WeaponType == Weapon::Ranged) return Grip::Bow;
    // `usingTwoHanded` on the weapon wins over the wielder's `useTwoHandedAsOne`: with both set
    // the answer is still two hands.
    const bool needsBoth = weapon->usingTwoHanded || (weapon->m_WeaponType == Weapon::TwoHanded && !entityStats->useTwoHandedAsOne);
    return needsBoth ? Grip::TwoHands : Grip::OneHand;
}

void CombatController::DetermineStance() {
    const Grip grip = GripOn(weaponIB);
    // Bare hands change nothing: offsets and flags stay as the last weapon left them.
    if (grip == Grip::None) return;
    weaponOffsetHolder = grip == Grip::OneHand ? weaponOffsetOneHanded : grip == Grip::TwoHands ? weaponOffsetTwoHanded : weaponOffsetRanged;
    if (grip == Grip::OneHand) shieldOffsetHolder = shieldOffsetOneHanded;
    // A bow has offsets of its own but shares the flag of the two-handed stance.
    anim->SetBool(grip == Grip::OneHand ? ParameterIds::combatStance_OneHanded : ParameterIds::combatStance_TwoHanded, true);
}

void CombatController::ToggleStanceOn() {
    if (!combatCycler) return;
    anim->SetBool(ParameterIds::castSpell, false);
    if (combatCycler->actionLight) combatCycler->actionLight->object.SetActive(false);
    DetermineStance();
    ResetShieldImage();
    ActivateConstantIdling();
}

void CombatController::ToggleStanceOff() {
    if (!combatCycler || !combatCycler->currentEntityController) return;
    Animator& acting = *combatCycler->currentEntityController->anim;
    for (const int flag : {ParameterIds::combatStance_OneHanded, ParameterIds::combatStance_TwoHanded, ParameterIds::constantlyIdling}) acting.SetBool(flag, false);
}

void CombatController::TurnOffAllAnimations() {
    for (const int flag : {ParameterIds::combatStance_OneHanded, ParameterIds::combatStance_TwoHanded, ParameterIds::taunt, ParameterIds::constantlyIdling}) anim->SetBool(flag, false);
}

void CombatController::ActivateConstantIdling() {
    // During an attack neither the idle flag nor the ready pose is touched.
    if (isAttacking) return;
    if (entityStats->alwaysIdling) anim->SetBool(ParameterIds::constantlyIdling, true);
    ShowReadyPose();
}

void CombatController::ResetWeaponOffset() {
    if (!combatCycler) return;
    Log::Line("Determining Stance for: ", object.name);
    DetermineStance();
    // `checkedIn` lets the collider be switched on once. Later calls renew the stance and stop
    // here, and after the round is over nobody checks in any more.
    if (combatCycler->roundOver || checkedIn) return;
    checkedIn = true;
    if (entityController->myCollider) entityController->myCollider->SetEnabled(true);
}

void CombatController::ShowTurnMark(bool isShown) const {
    const Handle<Object> mark = combatCycler->turnCycleHighlighter;
    if (const Handle<SpriteRenderer> look = mark ? mark->Get<SpriteRenderer>() : nullptr) look->SetEnabled(isShown);
}

void CombatController::InitiateMagicAnimation() {
    const UIState& shown = Shown();
    // The caster's flag and the place of the light belong to whoever has the turn. The colour of
    // the light and the two offsets are those of this object.
    CombatController& acting = *combatCycler->currentEntityController;
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    if (myFakeLightingRenderer) myFakeLightingRenderer->SetEnabled(false);
    Show(shown.InBattle().skipTurnButton, false);
    if (!IsOn(Tracker::ST->GMTutorialHolder)) Show(shown.InBattle().delayTurnButton, false);
    if (const Handle<PointLight> light = combatCycler->actionLight) {
        light->object.SetPosition(acting.object.Position());
        light->color = entityStats->magicColor;
        light->object.SetActive(true);
    }
    Log::Line("Initiating magic animation");
    acting.positionIteration = 1;
    acting.anim->SetBool(ParameterIds::castSpell, true);
    weaponOffsetHolder = weaponOffsetMagic;
    shieldOffsetHolder = shieldOffsetMagic;
    // This lowers the stance and idle flags but not `castSpell`, so the casting pose raised above
    // stays.
    ToggleStanceOff();
    ShowTurnMark(false);
    FlipOutliners();
    CombatAbilities& abilities = *combatCycler->combatAbilities;
    Run(abilities.CheckFlipIE(*this));
}

bool CombatController::PlaysItself() const { return combatCycler->combatAbilities->IsAutomated(*this) || heroSummoned; }
