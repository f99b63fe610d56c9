/*
 * Puts marks on tiles and reads them back. The marks are children of two holders in the battle
 * cycler, and their positions are the record of what was offered: CheckIfHighlightedTile and the
 * position getters look at the holders, not at a separate list. Marks can therefore be made
 * invisible for combatants that the player doesn't steer and still be there. The functions that
 * show tiles add to what a holder contains, so old marks have to be emptied beforehand. The hero's
 * steps are drawn from `availableMoves`, and the way it will take has marks of its own.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "presentation/CameraController.h"
#include "rules/EntityStats.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"

// The marks on single tiles: what an ability can reach, and where the hero can go.

static Handle<Object> Mark(const Handle<Object>& look, Vec2 tile, const Handle<Object>& holder, bool isSeen = true) {
    // Without a template there is no mark, and callers get an empty handle.
    if (!look) return {};
    const Handle<Object> mark = look->Copy(tile, holder);
    mark->SetActive(isSeen);
    return mark;
}

static List<Vec3> TilesOf(const Handle<Object>& holder) {
    const List<Vec3> tiles(newList);
    // Doesn't ask whether a mark is visible, so hidden ones count as well. A missing holder gives
    // an empty list.
    if (holder) for (const Handle<Object>& mark : holder->Children()) tiles.Add({Vec2(mark->Position()), -1});
    return tiles;
}

void CombatAbilities::ShowEnemyPositions(bool enemies, bool allies, bool inRange) {
    const CombatCycler& battle = *combatCycler;
    const Vec2 own = HalfEven(Vec2(battle.currentEntity->Position()));
    // On the turn of an enemy or of a summoned hero the marks are made, but stay invisible.
    const bool isSeen = !battle.enemiesList.Contains(battle.currentEntity) && !battle.currentEntityController->heroSummoned;
    const List<Handle<Object>> candidates(newList);
    if (enemies) candidates.AddAll(battle.enemiesList);
    if (allies) candidates.AddAll(battle.heroesList);
    for (const Handle<Object>& one : candidates) {
        if (one == battle.currentEntity || !one->Get<CombatController>()->IsSeen()) continue;
        const Vec2 tile = HalfEven(Vec2(one->Position()));
        // A natural range of 1 becomes 1.425, which takes in the diagonal neighbour at about 1.414
        // but not a tile 2 away.
        if (inRange && Distance(own, tile) > battle.currentEntityStats->naturalRange * 1.425f) continue;
        Mark(Content::Template("Prefabs/Highlighters/path_highlighter"), tile, battle.highlighterHolder, isSeen);
        // Offered even if its mark is invisible, and in addition to whoever was offered before.
        battle.highlightedOpponents.Add(one);
    }
}

List<Vec2> CombatAbilities::ShowAvailablePositions(const Object& entity, const List<Vec3>& positions, float distanceLimit, bool entitiesBlock, bool throughEnemies,
                                                 bool linearPath, bool ignoreMinor) {
    Layers walls = Layers::Named({"Obstructions", "Ceiling", "Gates", "Holding", "TransparentFX"});
    if (!ignoreMinor) walls = walls | Layers::Named({"MinorObstructions"});
    const Vec3 from = entity.Position();
    // A copy, so that the caller's list keeps the tiles that are sorted out here.
    const List<Vec3> reached = positions.Copy();
    if (entitiesBlock) EnableEntityBuffers(true, true, true);
    else DisableAllEntityBuffers(false);
    // With `linearPath` the whole line from the entity must be free. Otherwise the line begins and
    // ends on the tile, so only the tile itself is tested.
    reached.RemoveIf([&](const Vec3& tile) {
        return (distanceLimit < 99 && Distance(tile, from) > distanceLimit) || Physics::IsBlocked(linearPath ? Vec2(from) : Vec2(tile), tile, walls);
    });
    // The second pass has the buffers on whatever `entitiesBlock` said, and looks at the tile
    // alone. So combatants may be crossed on the way, yet a tile that one of them occupies drops
    // out.
    if (throughEnemies) {
        EnableEntityBuffers(true, true, true);
        reached.RemoveIf([&](const Vec3& tile) { return Physics::IsBlocked(tile, tile, KnockMask()); });
    }
    DisableAllEntityBuffers(false);

    const List<Vec2> tiles(newList);
    for (const Vec3& tile : reached) {
        Mark(combatCycler->pathHighlighter, tile, combatCycler->highlighterHolder);
        tiles.Add(tile);
    }
    LetPadBegin();
    return tiles;
}

// Pads move from mark to mark.
void CombatAbilities::LetPadBegin() const {
    // Without marks `middleTile` stays as it was.
    if (const Handle<Object>& marks = combatCycler->highlighterHolder; marks && marks->ChildCount() > 0) Shown().InBattle().middleTile = marks->Child(0);
}

List<Vec3> CombatAbilities::GetHighlightedPositions() const { return TilesOf(combatCycler->highlighterHolder); }
List<Vec3> CombatAbilities::GetHighlightedPositions2() const { return TilesOf(combatCycler->secondaryHighlighterHolder); }

bool CombatAbilities::CheckIfHighlightedTile(Vec2 toCheck) const {
    for (const Vec3& tile : GetHighlightedPositions()) if (SamePlace(Vec2(tile), toCheck)) return true;
    return false;
}

// ---- The hero's steps

Routine CombatAbilities::ShowAvailableMoves(Handle<CombatController> cC, int) {
    CombatCycler& battle = *combatCycler;
    // Nothing is shown if the turn has passed on or somebody else is now acting.
    if (battle.turnCycleStarted || !cC || cC != battle.currentEntityController) co_return;
    if (battle.lateCycle) FramePadTile(*cC);
    // The holder is hidden while it is filled and shown at the end, so the marks appear together.
    Show(battle.highlighterHolder, false);
    Show(cC->entityStats->myBuffer, false);
    for (const Handle<Object>& one : battle.allLivingEntitiesList) {
        if (!one || battle.fledHeroesList.Contains(one) || one->Get<CombatController>()->hidden) continue;         // who has dived is not given away
        const Vec2 taken = one->Position();
        // Changes the battle's own list, so the tiles of others are no longer available moves
        // after this, not merely unmarked.
        battle.availableMoves.RemoveIf([&](const Vec2& tile) { return tile == taken; });
    }
    // Runs from the end, so in an empty holder the last move becomes the first child, which is
    // where LetPadBegin starts the pad.
    for (int i = battle.availableMoves.Count() - 1; i >= 0; --i) {
        ++battle.showAvailableMovesNum;
        // On automatic the marks exist too, but can't be seen.
        Mark(battle.pathHighlighter, battle.availableMoves[i], battle.highlighterHolder, !cC->onAuto);
    }
    Show(battle.highlighterHolder, true);
    LetPadBegin();
}

void CombatAbilities::FramePadTile(const CombatController& fighter) const {
    const Tracker& all = **Tracker::ST;
    const UIState& shown = Shown();
    const bool isListOpen = shown.skillAbilitySpellButtonHolder && shown.skillAbilitySpellButtonHolder->ChildCount() > 0;
    // The frame is the one that also highlights buttons, so it is left alone while a list, the
    // inventory or a choice is open.
    if (isListOpen || shown.inventoryToggle || all.binaryChoiceController->choiceActive) return;
    Object& frame = all.buttonHighlighter->object;
    frame.SetPosition(all.cameraController->thisCamera->WorldToScreen(combatCycler->controllerPosXY));
    all.uiJoystickController->SetHighlighterCombatSize();
    // Place and size are set in any case; the frame is only switched on here, not off, if neither
    // pad nor keys are in use or the fighter is attacking.
    if ((all.database->usingController || all.uiJoystickController->usedWASD) && !fighter.isAttacking) frame.SetActive(true);
}

void CombatAbilities::DropMovementHighlighter(Vec2 fromThisPosition) {
    // Lies in the secondary holder, so EmptySecondaryHighlightHolder removes it together with the
    // marks of targets.
    const Handle<Object> mark = Mark(Content::Template("Prefabs/Effects/potential_movement_highlighter_1-1"), fromThisPosition, combatCycler->secondaryHighlighterHolder);
    if (const Handle<Animator> anim = mark ? mark->Get<Animator>() : nullptr) anim->speed = 1;
    combatCycler->animated_movement_highlighter = mark;
}

void CombatAbilities::DropFinalMovementHighlighter(Vec2 fromThisPosition) {
    // Returns before the old marks are removed, so these stay while a skip is being prepared.
    if (combatCycler->preparingToSkip) return;
    for (const Handle<Object>& mark : {combatCycler->animated_movement_highlighter, combatCycler->final_animated_movement_highlighter}) if (mark) mark->Destroy();
    // Has no holder, so emptying the holders doesn't take it away while the hero walks; the next
    // call removes it through the handle kept here.
    combatCycler->final_animated_movement_highlighter = Mark(Content::Template("Prefabs/Effects/movement_highlighter_1-1"), fromThisPosition, {});
}
