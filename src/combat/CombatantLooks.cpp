/*
 * Works out the sorting orders and mirroring of a combatant's sprites and switches its pictures on
 * and off. SetMainLayers picks one base order, keeps it in myLayerOrder and hands it to
 * SetWeaponLayers, so body, weapon and masks shift as one block. Turning starts with TurnBody;
 * weapon and outlines then copy flipX from a renderer, so they have to be turned after the body.
 * Optional parts such as shadow, masks and icons are skipped when absent.
 */
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/FakeRimLighting.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// ---- What lies above what

static void Cut(const Handle<SpriteMask>& mask, int back, int front) {
    if (!mask) return;
    mask->backOrder = back;
    mask->frontOrder = front;
}

void CombatController::SetMainLayers(float overrideNum) {
    int order = int(overrideNum);
    // A hundred orders per unit of height, negated so that a lower place is drawn later. Alive at
    // y = 1.5 with list index 2 gives -150 + 60 + 2 = -88; one unit lower gives 12. The dead get
    // 10 instead of 60, and the index separates those at the same height.
    if (overrideNum == byPlace) order = int(HalfEven(object.Position().y * -100)) + (isDead ? 10 : 60) + (combatCycler ? combatCycler->allEntitiesList.IndexOf(object) : 0);
    myLayerOrder = float(order);
    mySpriteRenderer->sortingOrder = order;
    if (myFakeLightingRenderer) myFakeLightingRenderer->sortingOrder = order;
    Cut(myRimMaskRenderer, order, order + 2);
    // Has to follow the line that gave the light the body's order: with a weapon and its rim mask
    // present, the same light is raised above the weapon here.
    SetWeaponLayers(order);
    for (const Handle<SpriteRenderer>& icon : buffs) if (icon) icon->sortingOrder = order + 1;
}

// The weapon lies over the body, and the shape of arm and fist cuts it.
void CombatController::SetWeaponLayers(int order) {
    if (!myWeaponSpriteRenderer) return;
    // With order 100 and handOffset 0 the weapon gets 125, its light 126, its rim mask 126 to 127,
    // the arm's mask 125 to 127 and the extension 130.
    const int weapon = order + 25 + handOffset, rimFront = weapon + 2;
    myWeaponSpriteRenderer->sortingOrder = weapon;
    if (myFakeLightingRenderer && myWeaponRimMaskRenderer) myFakeLightingRenderer->sortingOrder = weapon + 1;
    Cut(myWeaponRimMaskRenderer, weapon + 1, rimFront);
    Cut(myWeaponMaskRenderer, rimFront + handOffset - 2, rimFront + handOffset);
    if (!weaponController || !weaponController->extensionPiece1Renderer) return;
    weaponController->extensionPiece1Renderer->sortingOrder = weapon + handOffset + 5;
    if (const Handle<FakeRimLighting> rim = weaponController->extensionFakeRimLighting) Cut(rim->rimMaskRenderer, order + 30 + handOffset, order + 32 + handOffset);
}

// ---- Which way it looks

static void Turn(const Handle<SpriteRenderer>& picture, bool left) { if (picture) picture->flipX = left; }

void CombatController::FlipOutliners() {
    for (const Handle<SpriteRenderer>& outline : entityController->extraOutliners) Turn(outline, entityController->mySpriteRenderer->flipX);
}

void CombatController::TurnBody(bool left) {
    for (const Handle<SpriteRenderer>& picture : {mySpriteRenderer, myShadowSpriteRenderer, entityController->outlinerSpriteRenderer}) Turn(picture, left);
}

void CombatController::TurnWeapon() {
    if (!hasWeapon || !weaponController) return;
    Turn(myWeaponSpriteRenderer, mySpriteRenderer->flipX);
    // The weapon's shadow copies the body's shadow, not the body, and keeps its side when the body
    // has none.
    if (myShadowSpriteRenderer) Turn(myWeaponShadowSpriteRenderer, myShadowSpriteRenderer->flipX);
    Turn(weaponController->extensionPiece1Renderer, mySpriteRenderer->flipX);
}

void CombatController::TurnTo(float x) {
    if (x == object.Position().x) return;
    TurnBody(x < object.Position().x);
    FlipOutliners();
    TurnWeapon();
}

void CombatController::FlipWeapon() {
    if (combatCycler && combatCycler->currentEntityController) combatCycler->currentEntityController->TurnWeapon();
}

void CombatController::CheckFlipWWeapon(CombatController& attackerController, Object& defender) {
    CombatController& attacker = attackerController;
    const float from = attacker.object.Position().x, to = defender.Position().x;
    Log::Line("Checking Flip on Attack for ", attacker.object.name, "from ", attacker.object.Position(), " on: ", defender.name, " at: ", defender.Position());
    if (from != to) attacker.TurnBody(to < from);
    else if (const Handle<SpriteRenderer> weapon = combatCycler->currentEntityController->myWeaponSpriteRenderer; weapon && weapon->flipX == attacker.mySpriteRenderer->flipX) return;
    // In the same column this is reached only if the weapon is absent or faces another way than
    // the body; the body itself then stays as it is.
    for (const Handle<SpriteRenderer>& outline : entityController->extraOutliners) Turn(outline, attacker.mySpriteRenderer->flipX);
    FlipWeapon();
}

// ---- Whether it is seen

void CombatController::ShowBody() {
    for (const Handle<SpriteRenderer>& picture : {mySpriteRenderer, myShadowSpriteRenderer}) if (picture) picture->SetEnabled(true);
}

void CombatController::ToggleMyIcons(bool toggleState) {
    for (const Handle<SpriteRenderer>& icon : buffs) if (icon) icon->SetEnabled(toggleState);
}

void CombatController::ToggleMyOutlines(bool toggleState) {
    for (const Handle<StatChange>& effect : entityStats->statChange) if (effect) Show(effect->effect, toggleState);
}

void CombatController::ToggleMyHealthBar(bool toggleState) {
    // Bars are matched by object name, so combatants that share a name have their bars switched
    // together.
    for (const Handle<Slider>& bar : Shown().InBattle().combatStatSliders) if (bar && bar->object.name == object.name) bar->object.SetActive(toggleState);
}
