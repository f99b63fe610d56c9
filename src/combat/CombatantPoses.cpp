/*
 * Picks the sprites of weapon and shield that fit the body's pose, out of text entries in
 * weaponOffsetHolder and shieldOffsetHolder. An entry is cut into parts and the parts are read as
 * picture numbers. positionIteration is the row shared by both tables: MoveWeaponPosition advances
 * it, CycleWeaponImage leaves it. The last cut of a shield entry stays in positionCutter and
 * positionCut, which later calls read, so their order matters.
 */
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"

using WeaponType = ItemBase::WeaponType;

static List<std::string> Cut(const std::string& entry, char separator) {
    const List<std::string> parts(newList);
    for (const std::string_view part : Parts(entry, separator)) parts.Add(std::string(part));
    return parts;
}
// A missing or unreadable part becomes -1: "12_3" gives 12 and 3, while "12" gives 12 and -1.
static int Number(const List<std::string>& parts, int place) { return place < parts.Count() ? ReadWhole(parts[place]).value_or(-1) : -1; }
static bool Has(const List<std::string>& table, int place) { return place >= 0 && place < table.Count(); }

bool CombatController::IsFighting() const { return combatCycler && !combatCycler->roundOver; }
bool CombatController::IsArmed() const { return hasWeapon && weaponController && weaponIB && !weaponIB->charNaturalWeapon; }
// Reads weaponIB unchecked, so callers must first make sure that there is a weapon.
bool CombatController::UsesBothHands() const { return weaponIB->usingTwoHanded || (weaponIB->m_WeaponType == WeaponType::TwoHanded && !entityStats->useTwoHandedAsOne); }

// ---- The weapon

void CombatController::ShowWeapon(const std::string& entry) {
    weaponCutter = Cut(entry, '_');
    weaponController->ShowPicture(Number(weaponCutter, 0));
    weaponController->ShowExtension(Number(weaponCutter, 1));
}

std::string CombatController::WalkingEntry() const {
    // This entry is a single number, so ShowWeapon passes -1 on to ShowExtension.
    if (weaponIB->m_WeaponType == WeaponType::Ranged) return std::to_string(weaponMoveRangedSprite);
    return UsesBothHands() ? weaponMoveTwoHandedSprite : weaponMoveOneHandedSprite;
}

void CombatController::ShowWalkingPose() {
    if (IsArmed()) ShowWeapon(WalkingEntry());
    // Sets a picture that the next line replaces; in the other order shieldMoveSprite would be
    // lost.
    FollowWithShield(0);
    SetShieldImage(shieldMoveSprite);
}

// The eight pictures of a swing stand in a row, those of the body as those of weapon and shield.
void CombatController::CarryWeapon() {
    if (!IsFighting()) return;
    // Body frame 19 is step 3, since 19 % 8 = 3; with a walking entry of "40_2" the weapon then
    // shows picture 43. A body without a sprite counts as step 0.
    const int step = mySpriteRenderer->sprite ? mySpriteRenderer->sprite->frame % 8 : 0;
    if (IsArmed()) weaponController->ShowPicture(Number(Cut(WalkingEntry(), '_'), 0) + step);
    SetShieldImage(shieldMoveSprite + step);
}

void CombatController::ShowIdlePose() {
    // The weapon rests like this outside a battle too; the shield does not, because SetShieldImage
    // asks IsFighting itself.
    if (weaponController && weaponIB && weaponIB->m_WeaponClass != ItemBase::WeaponClass::Natural) {
        const bool isBow = weaponIB->m_WeaponType == WeaponType::Ranged;
        weaponController->ShowPicture(isBow ? weaponIdleSpriteRanged : Number(Cut(UsesBothHands() ? weaponIdleSpriteTwoHanded : weaponIdleSpriteOneHanded, '_'), 0));
    }
    SetShieldImage(shieldIdleSprite);
}

void CombatController::ShowReadyPose() {
    if (!combatCycler) return;
    if (weaponController && Has(weaponOffsetHolder, 0)) {
        ShowWeapon(weaponOffsetHolder[0]);
        // For a bow the entry decides only the extension, as its main picture is replaced at once
        // by the idle one.
        if (weaponIB->m_WeaponType == WeaponType::Ranged) weaponController->ShowPicture(weaponIdleSpriteRanged);
    }
    FollowWithShield(0);
    // Comes after FollowWithShield, which in battle refills positionCutter; the second part of
    // that cut decides the layer.
    SetShieldLayers();
}

// Only some frames bend a bow; in the others it stays as it is.
static bool MayShow(const ItemBase& weapon, int approved) {
    return weapon.m_WeaponType != WeaponType::Ranged || Variables().approvedBowImages.Contains(approved);
}

void CombatController::MoveWeaponPosition() {
    constexpr int lastPosition = 8;
    if (!IsFighting() || !IsArmed() || !myWeaponSpriteRenderer || !Has(weaponOffsetHolder, positionIteration)) return;
    weaponCutter = Cut(weaponOffsetHolder[positionIteration], '_');
    if (MayShow(*weaponIB, Number(weaponCutter, 0))) weaponController->ShowPicture(Number(weaponCutter, 0));
    weaponController->ShowExtension(Number(weaponCutter, 1));
    FollowWithShield(positionIteration);
    // Rows 0 to 8 are walked through once, then row 8 is repeated however often a clip calls. A
    // shorter table stops earlier, at the Has check above.
    if (positionIteration < lastPosition) ++positionIteration;
}

void CombatController::CycleWeaponImage() {
    if (!IsFighting() || !IsArmed() || !Has(weaponOffsetHolder, positionIteration)) return;
    weaponCutter = Cut(weaponOffsetHolder[positionIteration], '_');
    if (MayShow(*weaponIB, Number(weaponCutter, 1))) weaponController->ShowPicture(Number(weaponCutter, 0));
    weaponController->ShowExtension(Number(weaponCutter, 1));
    // Where the shield's table has no such row, the weapon has changed already and the shield
    // keeps its picture.
    if (!shieldController || !Has(shieldOffsetHolder, positionIteration)) return;
    positionCutter = Cut(shieldOffsetHolder[positionIteration], '-');
    positionCut = Number(positionCutter, 0);
    shieldController->ShowPicture(positionCut);
}

// ---- The shield

static Ref<Sprite> PictureOf(const HeldThing& thing, int number) {
    // A number outside the sheet, such as the -1 of an unreadable entry, keeps the sprite that is
    // showing.
    return number >= 0 && number < thing.thisWeaponSprite.Count() ? thing.thisWeaponSprite[number] : thing.mySpriteRenderer->sprite;
}

void CombatController::FollowWithShield(int position) {
    if (shieldController) SetShieldNames(position, PictureOf(*shieldController, positionCut), shieldController->mySpriteRenderer->sprite);
}

void CombatController::SetShieldNames(int position1, Ref<Sprite> shieldSprite, Ref<Sprite> shieldShadowSprite) {
    // Leaving here keeps the previous cut in positionCutter and positionCut, and SetShieldLayers
    // then works with that.
    if (!shieldController || !IsFighting() || !Has(shieldOffsetHolder, position1)) return;
    positionCutter = Cut(shieldOffsetHolder[position1], '-');
    positionCut = Number(positionCutter, 0);
    shieldController->mySpriteRenderer->sprite = shieldSprite;
    if (shieldController->myShadowSpriteRenderer) shieldController->myShadowSpriteRenderer->sprite = shieldShadowSprite;
}

void CombatController::SetShieldImage(int imageIndex) {
    if (shieldController && myShield && IsFighting()) shieldController->mySpriteRenderer->sprite = PictureOf(*shieldController, imageIndex);
}

void CombatController::ResetShieldImage() {
    if (!shieldController || !combatCycler || combatCycler->roundBegun || !Has(shieldOffsetHolder, 0)) return;
    // Refreshes positionCut alone; positionCutter, and with it the layer, stays as it was.
    positionCut = Number(Cut(shieldOffsetHolder[0], '-'), 0);
    shieldController->mySpriteRenderer->sprite = PictureOf(*shieldController, positionCut);
}

// Just behind the body, unless its pose holds it in front.
void CombatController::SetShieldLayers() {
    if (!shieldController) return;
    // A missing second part counts as 0. With myLayerOrder at 100, "7" puts the shield at 92,
    // behind the body, and "7-20" puts it at 112, its light at 113 and its rim mask from 113 to
    // 114. SetMainLayers must have set myLayerOrder before.
    layerMod = std::max(Number(positionCutter, 1), 0);
    const int order = int(myLayerOrder) + layerMod;
    shieldController->mySpriteRenderer->sortingOrder = order - 8;
    if (myShieldFakeLightingRenderer) myShieldFakeLightingRenderer->sortingOrder = order - 7;
    if (!myShieldRimMaskRenderer) return;
    myShieldRimMaskRenderer->frontOrder = order - 6;
    myShieldRimMaskRenderer->backOrder = order - 7;
}
