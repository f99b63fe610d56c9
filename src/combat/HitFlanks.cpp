/*
 * Judges by where fighters stand whether a defender is flanked or can be stabbed in the back.
 * Flanking is tried with a physical line through the defender and noted on the defender's
 * controller. Backstabbing is worked out from angle, damage types and facing, and the answer is
 * both returned and kept in canBackstab. A trait of the defender can rule out either.
 */
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/Named.h"
#include "core/TileGeometry.h"
#include "core/TraitBase.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"

static bool HasTrait(const CombatController& fighter, std::string_view name) {
    const List<Ref<TraitBase>>& traits = fighter.featController->allTraits;
    return traits && Named::Has(traits, &TraitBase::actualName, name);
}

// The defender's blocker, made small, has to lie on the line from the attacker to a friend near by.
void CombatCalculator::CheckForFlanking() {
    Log::Line("Checking Flanking");
    if (HasTrait(*defenderController, "CannotBeFlanked")) return;
    const CombatCycler& battle = *combatCycler;
    const Vec2 from = attacker->Position();
    const Layers mask = attackMask | Layers::Named({"TransparentFX"});
    Object& blocker = *defenderEntityStats->myBuffer;
    // Read before the blocker shrinks, so that its own size can be put back at the end.
    const Vec3 size = blocker.LocalScale();
    blocker.SetLocalScale({0.25f, 0.25f, 0.25f});
    blocker.SetActive(true);
    for (const Handle<Object>& friendly : battle.enemiesList.Contains(attacker) ? battle.enemiesList : battle.heroesList) {
        if (!friendly || friendly->name == attacker->name || battle.deadHeroesList.Contains(friendly)) continue;
        const Vec2 to = friendly->Position();
        // A friend two units away along both axes is at 2.83 and still counts; one three units
        // straight ahead does not.
        if (Distance(from, to) >= 2.9f) continue;
        // The line has to report the blocker itself. If it reports something else in the mask,
        // this friend does not flank.
        const std::optional<Physics::Hit> met = Physics::Line(from, to, mask);
        if (met && &met->Thing() == &blocker) defenderController->isFlanked = true;
    }
    blocker.SetActive(false);
    blocker.SetLocalScale(size);
    Log::Line("Defender flanked is: ", defenderController->isFlanked);
}

// From beside, while both look the same way, with an edge or a point.
bool CombatCalculator::CheckForBackstabbing(Object& thisDefender, const CombatController& defController, Object& thisAttacker, const CombatController& attController,
                                     const ItemBase& weaponIB) {
    // Cleared first, so that each early return leaves the field in step with the answer.
    canBackstab = false;
    if (HasTrait(defController, "CannotBeBackstabbed")) return false;
    const float angle = GF::GetAngleBetweenPoints(thisDefender.Position(), thisAttacker.Position());
    if (!(angle >= 45 && angle <= 135) && !(angle >= 225 && angle <= 315)) return false;
    const auto isSharp = [](std::string_view kind) { return kind == "Slashing" || kind == "Piercing"; };
    if (!isSharp(NameOf(weaponIB.m_DamageType)) && !isSharp(NameOf(weaponIB.m_OtherDamageType))) return false;
    // Arrows are worn in the shield's place. A blunt one spoils the stab even if the weapon itself
    // counts as sharp.
    const Ref<ItemBase> arrow = attController.entityStats->myWornEquipmentIB[EntityStats::Place::Shield];
    if (arrow && arrow->m_ItemType == ItemBase::ItemType::Arrow && arrow->m_DamageType == ItemBase::DamageType::Blunt) return false;
    return canBackstab = defController.mySpriteRenderer->flipX == attController.mySpriteRenderer->flipX;
}
