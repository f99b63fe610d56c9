/*
 * Turns a press on the combat quick bar, or in the full list of abilities, into an ability at
 * work. invokeAbility clears what the last choice left in the combat cycler, reads the selected
 * button, finds its ability or spell, and starts it or gives it up; invokeFromFullList puts the
 * bar back and then goes the same way. The last press is kept in buttonNum, buttonIsPressed and
 * buttonImage, by which a second press is known. For those who play by buttons, the frame then
 * goes to a target on the field.
 */
#include "ui/QuickSlotButton.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(QuickSlotButton, invokeAbility, invokeFromFullList);

constexpr int fromFullList = 9;

void QuickSlotButton::Created() {
    sceneController = SceneController::sceneController;
    // The press methods use combatCycler without asking, so they count on this having found a
    // battle.
    if (!sceneController || !sceneController->IsBattlefield() || !sceneController->combatCycler) return;
    combatCycler = sceneController->combatCycler;
    combatCalculator = combatCycler->combatCalculator;
    combatAbilities = combatCycler->combatAbilities;
}

// ---- The frame of keys and pads

static void PutFrameOnField(Vec3 place) {
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    frame.object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(place));
    pad.SetHighlighterCombatSize();
    if (Saved().usingController || pad.usedWASD) frame.object.SetActive(true);
}

// The tiles, or else the fighters for whom the choice is meant; the other side only if nobody else is offered, and never where fire is thrown:
// a second press would burn the hero. Of enemies out of reach the game says so.
static std::vector<Vec2> Offered(const CombatCycler& battle) {
    std::vector<Vec2> places;
    if (!battle.combatAbilities->WaitsForAnswer()) return places;
    if (battle.selectTilePosition || battle.moveAbility) for (const Vec3& tile : battle.combatAbilities->GetHighlightedPositions()) places.push_back(tile);
    const auto add = [&](const List<Handle<Object>>& fighters, bool areEnemies) {
        // Asked once for each group, so a group is taken whole or not at all, and the order of the
        // calls below is the order of preference.
        if (!places.empty()) return;
        for (const Handle<Object>& one : fighters)
            if (one && battle.enemiesList.Contains(one) == areEnemies && !one->Get<CombatController>()->hidden) places.push_back(one->Position());
    };
    const bool helps = battle.combatAbilities->HelpsFriends(), isThrown = battle.selectTilePosition && battle.combatAbilities->OffersFighters();
    // An ability that helps tries the highlighted friends first, then the highlighted enemies. An
    // attack does the reverse, and if it picks no tile and nobody is highlighted, it falls back on
    // all enemies that aren't hidden.
    add(battle.highlightedOpponents, !helps);
    if (!isThrown) add(battle.highlightedOpponents, helps);
    if (isThrown || (!battle.selectTilePosition && !helps)) add(battle.enemiesList, true);
    return places;
}

static void PutFrameOnOffered(const CombatCycler& battle) {
    if (!Tracker::ST->uiJoystickController->IsPlayedByButtons()) return;
    const std::vector<Vec2> offered = Offered(battle);
    if (offered.empty()) return;
    const Vec2 here = GF::GetScreenPos(Tracker::ST->buttonHighlighter->object.Position());
    // The nearest to where the frame stands now. min_element must not be read for an empty list,
    // hence the return above.
    const Vec2 place = *std::ranges::min_element(offered, {}, [&](Vec2 one) { return Distance(one, here); });
    Tracker::ST->uiJoystickController->oldComabtPos = place;           // where it comes back from the buttons
    PutFrameOnField(place);
}

void QuickSlotButton::LeaveTurnOrder() const {
    // Does nothing in other states, so it may be called twice, as happens on a press from the full
    // list.
    if (Tracker::ST->buttonLists->combatState != 1) return;
    Tracker::ST->buttonLists->combatState = 0;
    Shown().ResetTurnOutliners();
    Tracker::ST->buttonHighlighter->myTarget = {};
    PutFrameOnField(Tracker::ST->uiJoystickController->oldComabtPos);
}

// ---- A press

static void TellOfLesson() {
    Variables().ShowAlertText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "LessonComesToIt", "Not yet: the lesson comes to this soon."), {1, 1, 1, 1}, 1);
}

void QuickSlotButton::invokeAbility() {
    CombatCycler& battle = *combatCycler;
    if (sceneController->inTutorial) return TellOfLesson();
    if (combatAbilities->executingAbilityOrSpell) {         // the press counts for what was chosen, not for nothing
        // Only the latest press waits. The button is handed over, since the selection may have
        // moved on before the wait ends.
        later_.Stop();
        later_ = combatAbilities->Run(PressAgain(Interface::Selected()));
        return;
    }
    if (sceneController->disableAllClicking) return;
    LeaveTurnOrder();
    battle.deferredMagicLossMove = battle.deferredMagicLossAttack = 0;
    if (battle.currentEntityController->isMoving) return;
    // Lowered before the button is read, so that even a press without a name ends the waiting of
    // the last choice.
    battle.actionInProgress = battle.attackAbility = battle.moveAbility = battle.castingSpell = battle.waitingForResponse = battle.selectTilePosition = false;
    battle.quickPressDelay = true;
    battle.RemoveQuickPressDelay();

    const std::string name = ReadPressed();
    if (name.empty()) return;
    battle.selectionActive = true;
    const Ref<AbilityBase> skill = Find(name);
    // An ability spent this turn, or pressed while it is the active one, is given up before Press
    // runs, so buttonIsPressed isn't flipped for it.
    const bool isUsed = skill && skill->usedThisTurn && battle.usedAbilities.Contains(name);
    if (isUsed || name == battle.activeAbilityName) return GiveUp();
    Press();

    // Slots count from 1. With three quick choices slot 4 is out of place, though ReadPressed
    // answered it with the third name. The full list isn't bound by that count.
    const bool isInPlace = abilityNum >= fromFullList || abilityNum <= entityStats->myQuickChoices.Count();
    // Press has just flipped buttonIsPressed: if it is false here, the same button was pressed
    // again. The type advantage is reset too, so that no multiplier outlives the choice.
    if (!skill || !isInPlace || !buttonIsPressed || skill->skill_Cost > entityStats->totalManaPoints) {
        combatCalculator->attackerTypeAdvantage.clear();
        combatCalculator->attackerTypeAdvantageDmgMult = 1;
        return GiveUp();                                // an empty place must not keep the hero from acting
    }
    // Entered only when every test is passed, so that a refused press doesn't use the ability up.
    // The name alone doesn't bar it later: usedThisTurn must be set as well.
    if (skill->usableOncePerTurn) battle.usedAbilities.Add(name);
    battle.accurateAbilityName = LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    battle.abilityActionText = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Select_a_Target", "Select a Target");
    combatAbilities->callAbilityFunction(name, *entityStats);
    // Must follow the call above, since it reads the tiles and fighters that the ability offers.
    PutFrameOnOffered(battle);
}

Routine QuickSlotButton::PressAgain(Handle<Object> pressed) {
    // If the turn changes during the wait, the press lapses; the next combatant must not act by
    // it.
    const int turn = combatCycler->turnNumber;
    while (combatCycler && turn == combatCycler->turnNumber && combatAbilities->executingAbilityOrSpell) co_await NextFrame;
    if (!combatCycler || !pressed || turn != combatCycler->turnNumber || !combatCycler->IsTurnOpen()) co_return;
    // invokeAbility takes its button from the selection, so that is put back first.
    Interface::Select(pressed);
    invokeAbility();
}

void QuickSlotButton::GiveUp() const {
    combatAbilities->ResetMods();
    combatAbilities->ResetButton(true);
}

// The name of its ability or spell; none: there is nothing to press.
std::string QuickSlotButton::ReadPressed() {
    const Handle<Object> pressed = Interface::Selected();
    if (!pressed) { Log::Line("Failed to find a pressed gameobject"); return {}; }
    const std::vector<std::string_view> parts = Parts(pressed->name, '_');
    // "Slot_3" is split into "Slot" and "3" and gives 3. Without an underscore, or a whole number
    // after it, the press ends here.
    const std::optional<int> number = parts.size() > 1 ? ReadWhole(parts[1]) : std::nullopt;
    if (!number) { Log::Line("Invalid Parse"); return {}; }
    abilityNum = *number;
    combatController = combatCycler->currentEntityController;
    entityStats = combatCycler->currentEntityStats;
    // On another button the old pressed state doesn't count, and Press will switch the new one on.
    // On the same button the state stays, and Press switches it off.
    if (abilityNum != buttonNum) {
        buttonIsPressed = combatCycler->abilityInProgress = false;
        combatAbilities->ResetMods();
    }
    buttonImage = pressed->Get<Image>();
    // In the full list the picture tells which ability it is, so its sprite must bear the
    // ability's name.
    if (abilityNum >= fromFullList) return buttonImage->sprite->name;
    const List<std::string>& choices = entityStats->myQuickChoices;
    return choices && !choices.IsEmpty() ? choices[std::min(std::clamp(abilityNum - 1, 0, 7), choices.Count() - 1)] : "";
}

Ref<AbilityBase> QuickSlotButton::Find(const std::string& name) const {
    const SkillsHolder& skills = *entityStats->skillsHolder;
    // Abilities come before spells: if both have the name, the ability is taken.
    if (const Ref<AbilityBase> ability = Parser::GetAbilityBase(skills.myAbilities, name)) return ability;
    return Parser::GetSpellBase(skills.mySpells, name);
}

// A pressed button is dark.
void QuickSlotButton::Press() {
    buttonNum = abilityNum;
    buttonIsPressed = !buttonIsPressed;
    combatCycler->abilityInProgress = !combatCycler->abilityInProgress;
    // A channel of 0.8 goes to 0.4 when pressed and back to 0.8 when released. The cap keeps a
    // colour that was never halved from passing 1.
    const auto light = [&](float part) { return std::min(part * (buttonIsPressed ? 0.5f : 2), 1.f); };
    const Color color = buttonImage->color;
    buttonImage->color = {light(color.r), light(color.g), light(color.b), color.a};
    if (!buttonIsPressed) combatAbilities->EmptyHighlightHolder();
}

void QuickSlotButton::invokeFromFullList() {
    if (sceneController->inTutorial) return TellOfLesson();
    const UIState& shown = Shown();
    PutFrameOnField(combatCycler->controllerPosXY);
    LeaveTurnOrder();
    // Lifted before the call below, which would otherwise return without doing anything.
    sceneController->disableAllClicking = false;
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    Show(shown.InBattle().autoTurnButton, false);
    // ReadPressed forgets the old state only when the number changes. Two entries of the list with
    // the same number would otherwise pass for one button pressed twice.
    buttonIsPressed = false;
    if (buttonImage) buttonImage->color = Color{1, 1, 1, 1};
    if (!combatCycler->currentEntityController->summoned) Show(combatCycler->quickSlots, true);
    invokeAbility();
    // Comes last, as invokeAbility still reads the name and picture of the selected button, which
    // may be one of these children.
    if (shown.skillAbilitySpellButtonHolder) shown.skillAbilitySpellButtonHolder->DestroyChildren();
}
