#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "presentation/ImageMatcher.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(CombatAbilities);

void CombatAbilities::ResetMods() {
    addToHitMod = addDamageMod = backstabMod = 0;
    multDamageMod = 1;
    nonMagicalDamage = false;
    numberOfProjectiles = 1;
}

void CombatAbilities::EmptyHighlightHolder() { notBuilt("CombatAbilities::EmptyHighlightHolder"); }

Routine CombatAbilities::DelayMagicAttack(Ref<SpellBase>, float, std::string, bool, bool, float) {
    notBuilt("CombatAbilities::DelayMagicAttack");
    co_return;
}

Routine CombatAbilities::PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize) {
    while (iconToPop && iconToPop->LocalScale().x != 0.25f) {
        iconToPop->SetLocalScale(MoveTowards(iconToPop->LocalScale(), destinationSize, speed * Time::frame));
        co_await Seconds(0.01f);
    }
}

void CombatAbilities::callAbilityFunction(const std::string&, EntityStats&) { notBuilt("CombatAbilities::callAbilityFunction"); }
Routine CombatAbilities::EndSpellCasting(float, bool) { notBuilt("CombatAbilities::EndSpellCasting"); co_return; }
List<Handle<Object>> CombatAbilities::GetNearbyEntities(CombatController&, bool, Vec3, int, bool, bool, bool, bool, const List<Vec3>&) {
    notBuilt("CombatAbilities::GetNearbyEntities");
    return newList;
}
void CombatAbilities::ToggleEntityVisibility(CombatController&, bool) { notBuilt("CombatAbilities::ToggleEntityVisibility"); }
void CombatAbilities::GenericKnockback(Object&, Vec3, Vec3, bool) { notBuilt("CombatAbilities::GenericKnockback"); }
void CombatAbilities::ExtremeKnockback(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::ExtremeKnockback"); }
void CombatAbilities::GenericRoot(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::GenericRoot"); }
Routine CombatAbilities::CollateralRift(Vec3, float) { notBuilt("CombatAbilities::CollateralRift"); co_return; }
void CombatAbilities::AttachWeaponEffect(Handle<WeaponController>, Object&, CombatController&, float, float, const std::string&, bool, const std::string&, const std::string&,
                                         float, float, const std::string&) {
    notBuilt("CombatAbilities::AttachWeaponEffect");
}
Routine CombatAbilities::AttachSpellEffectIE(Ref<SpellBase>, EntityStats&, Handle<Object>, std::string, float) { notBuilt("CombatAbilities::AttachSpellEffectIE"); co_return; }

void CombatAbilities::EmptySecondaryHighlightHolder() { notBuilt("CombatAbilities::EmptySecondaryHighlightHolder"); }
void CombatAbilities::DisableOutliners(bool) { notBuilt("CombatAbilities::DisableOutliners"); }
void CombatAbilities::ResetButton(bool) { notBuilt("CombatAbilities::ResetButton"); }
void CombatAbilities::ShowAttackOptions(Vec3, Handle<CombatController>, bool, bool, bool, const std::string&) { notBuilt("CombatAbilities::ShowAttackOptions"); }

// ---- Who stands where

Handle<CombatController> CombatAbilities::GetEntityAtLocation(Vec3 getPosition) {
    CombatCycler& battle = *SceneController::sceneController->combatCycler;
    if (battle.usingPortrait) getPosition = Tracker::ST->buttonHighlighter->object.Position();
    battle.usingPortrait = false;
    const bool areEnlarged = battle.bruteStage == 2;
    if (areEnlarged) battle.MakeBrutesSmall();
    const Vec2 place{HalfEven(getPosition.x * 100) / 100, HalfEven(getPosition.y * 100) / 100};
    for (const Handle<CombatController>& fighter : battle.allCombatController) {
        if (!fighter || fighter->fled || Vec2(fighter->object.Position()) != place) continue;
        const Handle<BoxCollider> body = fighter->entityController->myCollider;
        if (!fighter->isDead || (body && body->IsEnabled())) return fighter;        // brutes stay small until the next frame
    }
    if (areEnlarged) battle.MakeBrutesBig();
    return {};
}

Handle<Object> CombatAbilities::CreateHiddenOutliner(CombatController& cC) {
    const Handle<Object> frame = Object::Make("hiddenFrame", cC.object);
    frame->SetActive(false);
    frame->SetLocalPosition({});
    frame->SetLayer("Fog");
    SpriteRenderer& look = *frame->Add<SpriteRenderer>();
    look.sprite = cC.mySpriteRenderer->sprite;
    look.color = Color{1, 1, 1, 0.5f};
    look.sortingLayer = "Foreground";
    ImageMatcher& matcher = *frame->Add<ImageMatcher>();
    matcher.mySpriteRenderer = look;
    matcher.copiedSpriteRenderer = cC.mySpriteRenderer;
    matcher.entityController = cC.entityController;
    return frame;
}
