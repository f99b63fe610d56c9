/*
 * Shows combatants and what happens to them: outlines, rising numbers and words, visibility,
 * icons, and the blockers that mark tiles as occupied. Outlines take two paths. Flash and Outline
 * work on the renderer that the combatant already has, and DisableOutliners switches it off again;
 * the Create methods hand back separate objects for their caller to keep. Flashes and pop-ups are
 * routines given to Run, so these calls return without waiting for them to finish.
 */
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "presentation/ImageMatcher.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

// ---- Outlines

void CombatAbilities::Flash(CombatController& cC, Color color, float size, float duration, bool turnOffAtEnd, float fadeSpeed, float fadeStart, float fadeEnd) {
    // The flag before fadeSpeed is derived from it: the default of 0 means no fading.
    Run(GF::ActivateOutlineFlash(0, cC, cC.entityController->outlinerSpriteRenderer, color, size, 1, duration, turnOffAtEnd, fadeSpeed > 0, fadeSpeed, fadeStart, fadeEnd));
}

// The flash lasts 0.01 but is not turned off at its end, so the colour stays until
// DisableOutliners.
void CombatAbilities::Outline(CombatController& cC, Color color) { Flash(cC, color, 1, 0.01f, false); }

void CombatAbilities::DisableOutliners(bool disableAll) {
    if (!disableAll) return;
    for (const Handle<EntityStats>& stats : combatCycler->allEntityStats)
        if (stats && stats->entityController->outlinerSpriteRenderer) stats->entityController->outlinerSpriteRenderer->object.SetActive(false);
    // A crack's outline hangs on its ProjectileController, not on an entity controller, so cracks
    // need a round of their own.
    for (const Handle<Object>& crack : combatCycler->ventCracks)
        if (const Handle<ProjectileController> rift = crack ? crack->Get<ProjectileController>() : nullptr) Show(rift->outliner, false);
}

Handle<Object> CombatAbilities::CreateEntityOutliner(CombatController& cC, Color newColor) {
    return cC.entityController->outlinerSpriteRenderer ? Variables().CreateEntityOutliner(cC, newColor, false) : nullptr;
}

Handle<Object> CombatAbilities::CreateWeaponOutliner(const WeaponController& wC, Color newColor) {
    if (!wC.outlinerRenderer) return {};
    // The copy goes under the original's parent, and a local position of zero centres it there. It
    // is switched on by itself, since the original may be off at the time.
    const Handle<Object> copy = wC.outlinerRenderer->object.Copy(wC.outlinerRenderer->object.Parent());
    copy->SetLocalPosition({});
    copy->SetActive(true);
    GF::SetOutline(*copy->Get<SpriteRenderer>(), newColor.WithAlpha(0.6f), 2, 0.75f);
    return copy;
}

Handle<Object> CombatAbilities::CreateHiddenOutliner(CombatController& cC) {
    const Handle<Object> frame = Object::Make("hiddenFrame", cC.object);
    // Switched off before it gets its components, and handed back that way. The sprite it starts
    // with is the one the combatant shows at this moment.
    frame->SetActive(false);
    frame->SetLocalPosition({});
    frame->SetLayer("Fog");
    SpriteRenderer& look = *frame->Add<SpriteRenderer>();
    look.sprite = cC.mySpriteRenderer->sprite;
    look.color = Color{1, 1, 1, 0.5f};
    look.sortingLayer = "Foreground";
    ImageMatcher& matcher = *frame->Add<ImageMatcher>();
    matcher.mySpriteRenderer = look;
    matcher.entityController = cC.entityController;
    return frame;
}

// ---- Blockers

// Whoever is of stone keeps its tile.
void CombatAbilities::EnableEntityBuffers(bool skipMine, bool skipDead, bool skipHidden) {
    // An incapacitated hero counts as dead but not as gone, so its blocker goes up even with
    // skipDead.
    const auto isGone = [&](const CombatController& fighter) { return fighter.isDead && !combatCycler->incapacitatedHeroesList.Contains(fighter.object); };
    for (const Handle<CombatController>& fighter : combatCycler->allCombatController)
        if (fighter && fighter->entityStats && !(skipDead && isGone(*fighter)) && !(skipHidden && fighter->hidden)) Show(fighter->entityStats->myBuffer, true);
    // Has to come after the loop, which may just have turned this blocker on with the others.
    if (skipMine && combatCycler->currentEntityStats) Show(combatCycler->currentEntityStats->myBuffer, false);
}

void CombatAbilities::DisableAllEntityBuffers(bool skipMine) { combatCalculator->DisableAllEntityBuffers(skipMine); }

// ---- What is seen of them

static constexpr Color red{1, 0, 0, 1};

void CombatAbilities::ShowHarm(Object& over, float amount, float delay) {
    Run(PopUp{.text = NumberText(amount), .over = over, .color = red, .delay = delay}.Rise());
}

void CombatAbilities::ShowLife(Object& over, float amount, Color color) {
    Run(PopUp{.text = NumberText(amount), .over = over, .color = color}.Rise());
}

void CombatAbilities::ShowWord(Object& over, const std::string& english, Color color, float delay) {
    // Set at once, even when the delay holds the word back.
    hasSpoken_ = true;
    const std::string text = LocalizationHelper::GetPopUp(english, "PopUps_Main");
    constexpr Vec3 aboveNumbers{0, 0.5f, 0};
    Run(PopUp{.text = text, .over = over, .offset = aboveNumbers, .color = color, .delay = delay, .isAboveMenus = false, .kind = PopUp::Word}.Rise());
}

void CombatAbilities::ToggleEntityVisibility(CombatController& cC, bool makeVisible) {
    cC.hidden = !makeVisible;
    // The renderers are switched off, not the objects they belong to. Pictures that a combatant
    // lacks are passed over.
    for (const Handle<SpriteRenderer>& look : {cC.mySpriteRenderer, cC.myShadowSpriteRenderer, cC.myFakeLightingRenderer, cC.entityController->waterOverlay})
        if (look) look->SetEnabled(makeVisible);
}

void CombatAbilities::ToggleIconsAndOutliners(CombatController& cC, bool toggleOn) {
    if (cC.buffHolder) for (const Handle<Object>& icon : cC.buffHolder->Children()) icon->SetActive(toggleOn);
    for (const Handle<StatChange>& effect : cC.entityStats->statChange) if (effect) Show(effect->effect, toggleOn);
}

Routine CombatAbilities::PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize) {
    // The handle is tested again after each wait, since the icon may be gone by then. MoveTowards
    // does not overshoot, so the scale lands exactly on destinationSize.
    while (iconToPop && iconToPop->LocalScale().x != 0.25f) {
        iconToPop->SetLocalScale(MoveTowards(iconToPop->LocalScale(), destinationSize, speed * Time::frame));
        co_await Seconds(0.01f);
    }
}
