/*
 * Keeps the battle's buttons, action text, life bars and field markings in step with whoever has
 * the turn. Nearly everything hangs on currentEntity and its controller and stats, which are read
 * here but set elsewhere, so they must be in place before the buttons or the pad's frame are
 * touched. Searches for moves and paths switch the entity buffers on, search, and switch them off
 * again. The bars find their fighters through statSliderCC, and the pad's frame shares
 * controllerPosXY with the pointer code that runs each frame.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// Places in the world become places on the screen here, since bars and the pad's frame are laid
// out in screen coordinates.
static Vec3 OnScreen(Vec3 place) { return Tracker::ST->cameraController->thisCamera->WorldToScreen(place); }

// ---- Buttons

void CombatCycler::ToggleButtons(bool enable) {
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    // Three conditions stack up: the turn belongs to somebody in heroesList, nothing was used yet,
    // and no step was taken. HasActed() reads currentEntityStats, and the && keeps it from being
    // asked for when the buttons are to be hidden anyway.
    const bool isShown = enable && heroesList.Contains(currentEntity), isFresh = isShown && !HasActed() && !moved;
    for (const Handle<Object>& button : {controls.skipTurnButton, controls.autoTurnButton, controls.movementDisplay}) Show(button, isShown);
    // Delaying also needs the full number of actions. With 2 actions per turn and 1 left the
    // button is gone, even if no ability or spell is marked as used.
    Show(controls.delayTurnButton, isFresh && currentEntityController->numberOfActionsLeft == currentEntityStats->numberOfActions);
    Show(controls.combatSummonButton, isFresh && Progress().combatTeleportation);
}

// Looks at the usedThisTurn marks of abilities and spells, not at the number of actions left; the
// delay button tests that separately.
bool CombatCycler::HasActed() const {
    const SkillsHolder& skills = *currentEntityStats->skillsHolder;
    for (const Ref<AbilityBase>& ability : skills.myAbilities) if (ability->usedThisTurn) return true;
    for (const Ref<SpellBase>& spell : skills.mySpells) if (spell->usedThisTurn) return true;
    return false;
}

void CombatCycler::SetCombatButtons() {
    BattleControls& controls = Shown().InBattle();
    Log::Line("Setting Combat Buttons");
    constexpr int flee = 14;
    const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->combatButtons;
    // The portraits are added to a copy. Otherwise they would pile up in the button list that
    // buttonLists keeps, with more of them after each call.
    const List<Handle<Object>> all = buttons.Copy();
    if (controls.turnOrderHolder) all.AddAll(controls.turnOrderHolder->Children());
    const auto isPressable = [](const Handle<Object>& thing) { const Handle<Button> button = thing ? thing->Get<Button>() : nullptr; return button && button->interactable; };
    // The selection starts on the flee button at index 14 if that is showing, else on button 0 if
    // it can be pressed, else on button 1.
    const int first = IsOn(controls.fleeButton) ? flee : !buttons.IsEmpty() && isPressable(buttons[0]) ? 0 : 1;
    // A list too short for the chosen index offers no starting button instead of reading past its
    // end.
    Navigation::Offer(all, first < buttons.Count() ? buttons[first] : nullptr);
}

// ---- Texts

// What the next press will do.
void CombatCycler::CheckForActionText() {
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (!controls.actionPanel || !SettingsController::IsOn("CombatText")) return;
    // Hidden first and shown again only at the very end, so each early return below leaves no
    // stale text on the screen. With the setting off, the return above leaves the panel as it was.
    Show(controls.actionPanel, false);
    if (!currentEntity || !heroesList.Contains(currentEntity) || currentEntityController->heroSummoned) return;
    const Animator& anim = *currentEntityController->anim;
    // An ability waiting for its target goes before the movement hint. Once the attack or cast is
    // playing, the text no longer applies and the panel stays hidden.
    if (waitingForResponse && !anim.GetBool(ParameterIds::attacking) && !anim.GetBool(ParameterIds::castSpell))
        controls.actionPanelText->text = "<color=#FFE017>" + accurateAbilityName + ":     </color>" + abilityActionText;
    else if (animated_movement_highlighter && !anim.GetBool(ParameterIds::isMoving)) controls.actionPanelText->text = LocalizationHelper::GetPopUp("Move", "PopUps_Main");
    else return;
    Show(controls.actionPanel, true);
}

void CombatCycler::RunTutorialChecks() {
    // Runs on real time, so a slowed or halted game clock does not hold the timer up. It counts
    // down only during turns of party characters.
    if (currentEntityController && partyController->allCharacterCC.Contains(currentEntityController)) Variables().preventionTimer -= Time::realFrame;
}

// ---- Bars of life

void CombatCycler::UpdateMonsterSlider(EntityStats& stats) {
    // The fighter's index in statSliderCC is also the index of its bar and of its number text, so
    // these lists must keep the same order. Whoever has no bar yields -1 and is passed over.
    const int place = stats.entityController ? statSliderCC.IndexOf(stats.entityController->combatController) : -1;
    if (place < 0) return;
    Slider& life = *Shown().InBattle().combatStatSliders[place];
    life.SetValue(stats.totalHitPoints / stats.totalMaxHP);
    // The larger of the two is shown as the maximum: 120 points with a maximum of 100 read "120 /
    // 120", not "120 / 100".
    Shown().sliderHPIndicators[place]->text = NumberText(stats.totalHitPoints) + " / " + NumberText(std::max(stats.totalHitPoints, stats.totalMaxHP));
    // An emptied bar is switched off, and nothing in this method switches it on again if the
    // points rise later.
    if (life.value <= 0) life.object.SetActive(false);
}

void CombatCycler::UpdateSliderPositions() {
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    // The smaller count wins, so neither a bar without an id nor an id without a bar is touched.
    // No group means no work.
    const int count = controls.combatStatSlidersGroup ? std::min(controls.combatStatSlidersGroup->ChildCount(), controls.allEntitiesID.Count()) : 0;
    for (int i = 0; i < count; ++i)
        if (const Handle<CombatController> fighter = statSliderCC[controls.allEntitiesID[i]]; fighter && fighter->healthBarLoc)
            controls.combatStatSlidersGroup->Child(i)->SetPosition(OnScreen(fighter->healthBarLoc->Position()));
}

// ---- On the field

// Others stand in the way of all these, but whoever hides is not given away by a gap.
void CombatCycler::AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset) {
    // A call for somebody whose turn it is not is dropped, so a late caller cannot replace the
    // moves on show.
    if (!cC || cC != currentEntityController) return;
    Log::Line("FROM 2: ", cC->object.name);
    showAvailableMoves = true;
    // Buffers must be on before the search, or tiles taken by others would count as reachable.
    // They go off again once the tiles are marked.
    combatAbilities->EnableEntityBuffers(true, true, true);
    availableMoves = combatAbilities->FindAccessable(*cC->entityStats, cC->entityController->moveMask, cC->moveLimit, HalfEven(Vec2(cC->object.Position())));
    Run(combatAbilities->ShowAvailableMoves(cC, moveCountOffset));
    combatAbilities->DisableAllEntityBuffers(false);
}

void CombatCycler::MakeHighlightPath(Vec2 positionToDrop) {
    // A hero already under way still needs its path, and the movement list below is cleared and
    // refilled.
    if (currentEntityController->isMoving || selectionActive) return;
    PlayerController& leader = Leader();
    leader.movementList.Clear();
    combatAbilities->EnableEntityBuffers(true, true, true);
    leader.findPaths->FindPath(false, leader.myEntityController->entityStats, currentEntity->Position(), HalfEven(positionToDrop), {}, {}, false, 0, false, true);
    // Copied, so the leader's list does not change when the path finder uses its closedList for
    // the next search.
    leader.movementList = leader.findPaths->closedList.Copy();
    const Color yellow{1, 235 / 255.f, 4 / 255.f, 1};
    // Starts at 1 because each line joins a tile to the one before it. A path of 4 tiles gets 3
    // lines; one of a single tile gets none.
    for (int i = 1; i < leader.movementList.Count(); ++i)
        GF::DrawLine(leader.movementList[i - 1], leader.movementList[i], yellow, 0.1f, false, GF::forever)->SetParent(secondaryHighlighterHolder);
    combatAbilities->DisableAllEntityBuffers(false);
}

// By this hero, else by the party. Where none of them can be struck again, the nearest enemy counts; and with none in sight it comes home:
// a press would lead to the tile where somebody fell or dived.
void CombatCycler::PlaceHighlighterOntoLastAttacked() {
    // Being remembered is not enough: the fighter must still exist, be seen and stand in
    // enemiesList.
    const auto canBeStruck = [&](const Handle<CombatController>& fighter) { return fighter && fighter->IsSeen() && enemiesList.Contains(fighter->object); };
    Handle<Object> target;
    if (canBeStruck(currentEntityController->lastAttacked)) target = currentEntityController->lastAttacked->object;
    for (const Handle<CombatController>& fighter : lastAttackedByHero) if (!target && canBeStruck(fighter)) target = fighter->object;
    const auto far = [&](const Object& one) { return Distance(Vec2(one.Position()), Vec2(currentEntity->Position())); };
    // Distance matters only in this last search among enemies. The two before it take the first
    // match.
    if (!target) for (const Handle<CombatController>& enemy : enemiesCControllers) if (canBeStruck(enemy) && (!target || far(enemy->object) < far(*target))) target = enemy->object;
    if (!target) target = currentEntity;
    // Both are set together: the tile that a press refers to, and the frame that shows it.
    controllerPosXY = HalfEven(Vec2(target->Position()));
    Tracker::ST->buttonHighlighter->object.SetPosition(OnScreen(controllerPosXY));
}

void CombatCycler::LeadFrameOn() {
    const Handle<Object> button = Tracker::ST->buttonHighlighter->myTarget;
    // A frame without a target, or with one that is no interface element, counts as being on the
    // field. A frame resting on a button is left there.
    const bool isOnField = !button || !Element::Of(*button);
    // Moves only for party members, and only if the tile under the frame seems free; a frame
    // already on somebody stays put.
    if (isOnField && partyController->partyMembers.Contains(currentEntity) && combatAbilities->SeemsFree(controllerPosXY)) PlaceHighlighterOntoLastAttacked();
}
