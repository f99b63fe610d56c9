/*
 * Lets the player aim a chosen ability and release it. SpellAbilityHoldPattern runs once a frame
 * and moves the highlighter made by ShowArea to the place that AimPoint gives, until a release or
 * a cancel ends it. On release Deliver passes the press on to a fighter; on cancel TakeBack drops
 * the aim. `waitingToReleasePhase2` is true while the player aims, `activatingReleasePhase2` while
 * the press is being delivered, and both are false once either way is done.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "core/GFText.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/KeyMapperController.h"
#include "platform/Camera.h"
#include "platform/Collider.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/FadeToNothing.h"
#include "rules/EntityStats.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

Routine CombatCycler::SpellAbilityHoldPattern(std::string messageToSend) {
    if (currentEntityController->isMoving) co_return;
    waitingToReleasePhase2 = true;
    const bool atTile = messageToSend == "SubForMouseButtonDown";
    ShowArea();
    // The wait stands in the last part of the loop, so the first pass runs at once, and a release
    // that is already waiting is taken without delay.
    for (;; co_await EndOfFrame) {
        const KeyMapperController& keys = Keys();
        // The exchange resets the flag, so one release counts once. It is tested before the
        // cancel, so the release wins when both fall in one frame.
        if (std::exchange(mouseGoingUp, false)) {
            selectionActive = false;
            Deliver(atTile, AimPoint(releasedWithController, atTile));
            DestroySpellHighlighter();
            co_return;
        }
        const Vec3 tile = AimPoint(keys.gpadSouth[1] || Input::IsHeld(KeyCode::Return), atTile);
        object.SetPosition(tile);
        if (areaOfEffectHighlighter) areaOfEffectHighlighter->SetPosition(tile);
        if (Input::IsHeld(KeyCode::Mouse1) || keys.gpadEast[1] || keys.gpadWest[1]) {
            TakeBack();
            co_return;
        }
    }
}

Vec3 CombatCycler::AimPoint(bool byPad, bool atTile) const {
    const Vec3 point = byPad ? Tracker::ST->buttonHighlighter->object.Position() : Vec3(Input::Pointer());
    // An ability for a tile takes the bare tile; any other snaps to the tile of the fighter
    // pointed at, even when only his body is touched.
    const Handle<CombatController> target = atTile ? nullptr : FighterAt(point);
    return target ? Vec3(target->Tile()) : GF::GetScreenPos(point);
}

Handle<CombatController> CombatCycler::FighterAt(Vec3 screenPoint) const {
    const Vec2 tile = GF::GetScreenPos(screenPoint), point = Tracker::ST->cameraController->thisCamera->ScreenToWorld(screenPoint);
    // Two passes: whoever stands on the tile comes first, and only if there is nobody, whoever's
    // body covers the point. In a single pass a neighbour whose body reaches over the tile could
    // win by standing earlier in the list. The dead count only while their collider is enabled.
    const auto first = [&](const auto& isMeant) -> Handle<CombatController> {
        for (const Handle<CombatController>& fighter : allCombatController)
            if (const Handle<BoxCollider> body = fighter && !fighter->fled && !fighter->hidden ? fighter->entityController->myCollider : nullptr)
                if ((!fighter->isDead || body->IsEnabled()) && isMeant(*fighter, *body)) return fighter;
        return {};
    };
    const Handle<CombatController> onTile = first([&](const CombatController& fighter, const BoxCollider&) { return fighter.Tile() == tile; });
    return onTile ? onTile : first([&](const CombatController&, const BoxCollider& body) { return body.Contains(point); });
}

// The area that it will reach, or a dot.
void CombatCycler::ShowArea() {
    const Ref<AbilityBase> chosen = combatAbilities->ChosenSkill();
    const bool hasArea = chosen && chosen->hasAOEHighlight;
    constexpr float hasSides = 999999;
    Vec3 size{0.3f, 0.3f, 1};
    Color color{0, 0.5f, 1, 0.5f};
    if (hasArea) {
        // An `AOEspread` of 999999 marks a box, measured by `AOEx` and `AOEy`; otherwise the
        // spread serves for both sides. A spread of 5 gives a scale of 1.
        const bool isBox = chosen->AOEspread == hasSides;
        size = {(isBox ? chosen->AOEx : chosen->AOEspread) * 0.2f, (isBox ? chosen->AOEy : chosen->AOEspread) * 0.2f, 1};
        const std::vector<std::string_view> parts = Parts(chosen->AOEColor);
        if (parts.size() > 2) color = {GF::FixParse(parts[0]), GF::FixParse(parts[1]), GF::FixParse(parts[2]), 1};
    }
    if (areaOfEffectHighlighter) areaOfEffectHighlighter->Destroy();
    const Handle<Object> look = hasArea && chosen->AOEspread > 1.5f ? areaOfEffectHighlighter1 : areaOfEffectHighlighter2;
    areaOfEffectHighlighter = look ? look->Copy(mousePosXY) : nullptr;
    if (!areaOfEffectHighlighter) return;
    areaOfEffectHighlighter->SetActive(true);
    areaOfEffectHighlighter->SetLocalScale(size);
    areaOfEffectHighlighter->Get<SpriteRenderer>()->color = areaOfEffectHighlighter->Get<FadeToNothing>()->objectAlpha = color;
}

// Nothing is destroyed here: the highlighter only gets a speed for its fading, and the next
// ShowArea destroys one that is still there.
void CombatCycler::DestroySpellHighlighter() const { if (areaOfEffectHighlighter) areaOfEffectHighlighter->Get<FadeToNothing>()->fadeSpeed = 2; }

void CombatCycler::Deliver(bool atTile, Vec3 tile) {
    const Handle<CombatController> target = atTile ? currentEntityController : combatAbilities->GetEntityAtLocation(tile);
    waitingToReleasePhase2 = false;
    // A hidden fighter counts as none; then nothing is pressed and the flee button is left as it
    // was.
    activatingReleasePhase2 = target && !target->hidden;
    if (!activatingReleasePhase2) { Log::Line("Did not find target at: ", tile); return; }
    Log::Line("Dropping position: ", tile);
    Show(Shown().InBattle().fleeButton, false);
    releasedPos = tile;
    if (atTile) target->SubForMouseButtonDown();
    else target->OnMouseDown();
    activatingReleasePhase2 = false;                    // though it may have taken no press
}

void CombatCycler::TakeBack() {
    Log::Line("Cancelled click");
    waitingToReleasePhase2 = activatingReleasePhase2 = releasedWithController = false;
    DestroySpellHighlighter();
    for (const Handle<CombatController>& fighter : allCombatController) if (fighter) fighter->downTarget = {};
}
