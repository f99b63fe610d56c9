/*
 * Runs an ability from the press of its name to the end of the turn. callAbilityFunction performs
 * one step and then reads from the battle's flags whether it has begun, waits for a target or was
 * refused. ResetButton clears those flags and offers the hero's moves again; EndSpellCasting and
 * ResetButtonOnDelay do their part after a wait. `choices_` and `turnNumber` tell these late ones
 * whether the situation they started in still holds, so a new choice has to raise the first.
 */
#include "abilities/CombatAbilities.h"
#include "abilities/AbilityFamily.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/Families.h"
#include "core/ParserRecords.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "input/BinaryChoiceController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CircleProjector.h"
#include "rules/EntityStats.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

using Flag = bool CombatCycler::*;
static void Lower(CombatCycler& battle, std::initializer_list<Flag> flags) { for (const Flag flag : flags) battle.*flag = false; }
static void AllowLore(bool isAllowed) { if (const Handle<Dropdown> lore = Shown().loreDropdown) lore->interactable = isAllowed; }
static void HideRing(const Handle<CircleProjector>& ring) { if (ring) ring->object.SetActive(false); }

// ---- Steps

void CombatAbilities::callAbilityFunction(const std::string& abilityName, EntityStats& callerEntityStats) {
    CombatCycler& battle = *combatCycler;
    battle.StandOnTiles();
    ResetMods();
    // `hasSpoken_` starts afresh with each call; once it is set, AskAgain adds no word of its own.
    combatCalculator->wardDamage = hasSpoken_ = false;
    // Pressing the active ability again calls it off.
    if (abilityName == battle.activeAbilityName) return ResetButton(true);
    // A name without an underscore is a first step. Of `X_Y` only `X` is handed to the test of the
    // target.
    const std::size_t step = abilityName.find('_');
    const bool isFirstStep = step == std::string::npos;
    // True from TestTargetValidity means that the target will not do. For a player the active name
    // stays, so somebody else can be pressed.
    if (!isFirstStep && AwaitsSomebody() && TestTargetValidity(abilityName.substr(0, step), true)) {        // only who was offered
        if (battle.currentEntityController->PlaysItself()) ResetButton(false);          // the next attempt begins anew
        else AskAgain();
        return;
    }
    if (isFirstStep && !battle.activeAbilityName.empty()) {         // it is given up, with its reach and all that it promised
        TakeWeaponRange(*battle.currentEntityController);
        ForgetAim();
    }
    // Set before the step runs, since ChosenSkill looks the skill up by it, and a refusal is told
    // by its change.
    battle.activeAbilityName = abilityName;
    thisEntityStats = callerEntityStats;
    // If this is false after the step, a player who would have to answer gets "No Targets" instead
    // of the cancel button.
    isAnybodyMeant_ = true;
    if (isFirstStep) {                                              // later ones find those who were pressed
        // Makes routines that still wait on the former choice leave the new one alone.
        ++choices_;
        battle.currentEntityController->showMovePositions.Stop();   // its marks would take the place of the ability's own
        combatCalculator->defenders.Clear();
        combatCalculator->attackers.Clear();
    }
    const GameVariables& game = Variables();
    HideRing(game.rangeRing);
    HideRing(game.rangeRingInner);
    Show(Shown().InBattle().autoTurnButton, false);
    Show(Shown().InBattle().fleeButton, false);
    // A hero whom a name without a step kept waiting could do nothing else.
    if (!Call(abilityName) && !AbilityFamily::Perform(object, abilityName, true) && isFirstStep && battle.heroesList.Contains(battle.currentEntity)) return AbortAbility("nobody knows how to do " + abilityName);
    // The name was set to this step above, so another name here means that an earlier one was put
    // back: the press was refused. An empty one means that the ability has been reset.
    const bool isRefused = !isFirstStep && !HasBegun() && !battle.activeAbilityName.empty() && battle.activeAbilityName != abilityName;
    if (isRefused && !battle.currentEntityController->PlaysItself()) AskAgain();
    if (HasBegun()) Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    else if (WaitsForAnswer() && !battle.currentEntityController->PlaysItself()) isAnybodyMeant_ ? AllowCancel() : GiveUp("No Targets");
    if (battle.heroesList.Contains(battle.currentEntity)) AllowLore(true);
}

bool CombatAbilities::HasStep(const std::string& step) { return StaticInfo().FindOperation(step) || Families::Has(AbilityFamily::StaticInfo(), step); }
bool CombatAbilities::MessageSender(const std::string& messageToSend) { return Call(messageToSend) || AbilityFamily::Perform(object, messageToSend); }

bool CombatAbilities::WaitsForAnswer() const {
    const CombatCycler& battle = *combatCycler;
    return battle.waitingForResponse || battle.attackAbility || battle.moveAbility || battle.selectTilePosition;
}

// A tile is looked at by the step itself, and whoever was struck with the weapon was within its reach.
bool CombatAbilities::AwaitsSomebody() const {
    const CombatCycler& battle = *combatCycler;
    return battle.waitingForResponse && !battle.selectTilePosition && !battle.moveAbility && !battle.attackAbilityResponse;
}

bool CombatAbilities::HasBegun() const {
    const Handle<CombatController> caster = combatCycler->currentEntityController;
    return executingAbilityOrSpell || (caster && caster->isAttacking);
}

// The press will not do. The player sees that, if not why.
void CombatAbilities::AskAgain() {
    CombatCycler& battle = *combatCycler;
    // Raised again, as the step may have lowered it, and AwaitsSomebody has the next press tested
    // only while it is up.
    battle.waitingForResponse = true;
    if (hasSpoken_) return;
    const Handle<CombatController> pressed = battle.selectTilePosition ? nullptr : GetEntityAtLocation(battle.releasedPos);
    if (pressed) ShowWord(pressed->object, "Not this one", {1, 1, 1, 1});
    else SayThere(battle.releasedPos, "Not there");
}

void CombatAbilities::SayThere(Vec3 tile, const char* english) {
    // A word needs an object to hang on; where nobody stands, the cycler's own object is moved
    // there to bear it.
    combatCycler->object.SetPosition(tile);
    ShowWord(combatCycler->object, english, {1, 1, 1, 1});
}

Ref<AbilityBase> CombatAbilities::ChosenSkill() const {
    const SkillsHolder& known = *combatCycler->currentEntityStats->skillsHolder;
    // A spell goes before an ability of the same name.
    const Ref<AbilityBase> spell = Parser::GetSpellBase(known.mySpells, combatCycler->activeAbilityName);
    return spell ? spell : Parser::GetAbilityBase(known.myAbilities, combatCycler->activeAbilityName);
}

void CombatAbilities::AllowCancel() {
    const UIState& shown = Shown();
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    AllowLore(false);
    Show(combatCycler->quickSlots, false);
    if (!shown.campingUIElements.IsEmpty() && shown.campingUIElements[0]->ChildCount() > 0) shown.campingUIElements[0]->Child(0)->SetActive(false);
    Show(cancel, true);
    for (int i = 0; cancel && i < std::min(2, cancel->ChildCount()); ++i) cancel->Child(i)->SetActive(false);
}

// ---- Ends

void CombatAbilities::ResetButton(bool showAttackOptions) {
    CombatCycler& battle = *combatCycler;
    // Endings and delayed resets from before now see another choice and keep off the flags.
    ++choices_;
    EmptyHighlightHolder();
    EmptySecondaryHighlightHolder();
    executingAbilityOrSpell = doNotEndFromAttack = false;
    battle.activeAbilityName.clear();
    battle.useAttackTypeAnim = true;
    using B = CombatCycler;
    Lower(battle, {&B::actionInProgress, &B::performAbCheckInCalc, &B::selectionActive, &B::waitingToReleasePhase2, &B::activatingReleasePhase2,
                   &B::abilityInProgress, &B::attackAbility, &B::attackAbilityResponse, &B::moveAbility, &B::castingSpell, &B::waitingForResponse, &B::targetAllied,
                   &B::selectTilePosition});
    summonName.clear();
    ForgetAim();
    if (const Handle<QuickSlotButton> slots = Tracker::ST->quickSlotButton) slots->buttonIsPressed = false;
    battle.CheckButtonAvailability();
    for (const Handle<CombatController>& fighter : battle.allCombatController)
        if (fighter && fighter->isDead && fighter->entityController->myCollider) fighter->entityController->myCollider->SetEnabled(false);
    HideRing(Variables().rangeRingInner);

    const Handle<CombatController> caster = battle.currentEntityController;
    // From here on it is about what a hero may do next. For enemies, the dead and nobody, clearing
    // up is enough.
    if (!caster || caster->isDead || battle.enemiesList.Contains(battle.currentEntity)) return;
    battle.showAvailableMoves = true;
    // Stopped first, or two runs would lay their marks at once.
    caster->showMovePositions.Stop();
    caster->showMovePositions = Run(caster->ShowMovePositions(0.1f, 0));
    DisableOutliners(true);
    if (!showAttackOptions) return;
    OfferAutomaticTurn();
    TakeWeaponRange(*caster);
    ShowAttackOptions(caster->object.Position(), caster, false, false, false, "");
    if (!caster->PlaysItself() && battle.IsTurnOpen()) GiveHandsBack();
}

// Behind a menu the buttons wait until it closes.
void CombatAbilities::GiveHandsBack() const {
    CombatCycler& battle = *combatCycler;
    UIState& shown = Shown();
    AllowLore(true);
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    // What stands above is done behind a menu too; the rest would show buttons while it is open.
    if (shown.screenIsCoveredByMenu || shown.inventoryToggle) return;
    if (!Tracker::ST->binaryChoiceController->choiceActive) SceneController::sceneController->disableAllClicking = false;
    if (!battle.currentEntityController->summoned) Show(battle.quickSlots, true);
    battle.ToggleButtons(true);
    battle.CheckFleePosition();
}

void CombatAbilities::GiveUp(const char* why, float delay) {
    ResetButton(true);
    ResetMods();
    ShowWord(combatCycler->currentEntityController->object, why, {1, 0, 0.9f, 1}, delay);
}

// What an aimed blow lent its bearer before it fell.
void CombatAbilities::ForgetAim() {
    combatCycler->resistKnockbackTemp = false;
    combatCalculator->attackerTypeAdvantage.clear();
    combatCalculator->attackerTypeAdvantageDmgMult = 1;
}

// Its button is gone while something is chosen. Behind a menu it waits with the others.
void CombatAbilities::OfferAutomaticTurn() const {
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (!combatCycler->IsTurnOpen() || combatCycler->currentEntityController->PlaysItself()) return;
    // An empty list means that no menu holds buttons back. Otherwise the button joins the list,
    // but only once.
    if (controls.buttonMenuToggles.IsEmpty()) Show(controls.autoTurnButton, true);
    else if (controls.autoTurnButton && !controls.buttonMenuToggles.Contains(controls.autoTurnButton)) controls.buttonMenuToggles.Add(controls.autoTurnButton);
}

void CombatAbilities::TakeWeaponRange(const CombatController& caster) {
    CombatCycler& battle = *combatCycler;
    const Handle<WeaponController> weapon = caster.weaponController;
    if (!weapon) return;
    // The lasting and the temporary range are set together, so nothing of an ability's reach is
    // left. Without a weapon both stay as they are.
    battle.maxRange = battle.tempMaxRange = weapon->weaponMaxRange;
    battle.minRange = battle.tempMinRange = weapon->weaponMinRange;
}

namespace {
// Counts one running ending for as long as it lives. As a local of a routine it lets go at every
// `co_return`, and also when the routine is destroyed halfway, so IsAtWork does not hang on a lost
// ending. Don't copy it: a copy would count down without having counted up.
struct Ending {
    explicit Ending(int& all) : all(all) { ++all; }
    ~Ending() { --all; }
    int& all;
};
}

bool CombatAbilities::IsAtWork() const { return executingAbilityOrSpell || endings_ > 0; }

// Where the battle was over before, nobody's turn is left to be ended; and where the blow itself has ended the turn meanwhile, the next
// one must not lose theirs, be it the same combatant's.
Routine CombatAbilities::EndSpellCasting(float timeToExecute, bool endTurn) {
    const Ending present(endings_);
    CombatCycler& battle = *combatCycler;
    const int turn = battle.turnNumber, choice = choices_;
    // Turn and choice are held from before the wait. If ResetButton has raised `choices_` from 4
    // to 5 meanwhile, the flags belong to a newer choice and are left alone.
    const auto isPresent = [&] { return turn == battle.turnNumber && choice == choices_; };
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    const Handle<CombatController> caster = battle.currentEntityController;
    if (!caster && battle.roundOverPreEmpt) co_await NextFrame;
    co_await Seconds(timeToExecute);
    if (isPresent()) executingAbilityOrSpell = false;
    // Taken before the wait, so it is whoever cast and not whoever acts by now; it may be gone
    // since.
    if (!caster) co_return;
    caster->ToggleStanceOn();
    caster->ResetWeaponOffset();
    caster->positionIteration = 0;
    if (isPresent()) Lower(battle, {&CombatCycler::abilityInProgress, &CombatCycler::castingSpell, &CombatCycler::waitingForResponse});
    // PrepSpell stops the animation at speed 0; here it runs again, whatever has been chosen
    // since.
    caster->anim->speed = caster->animSpeed;
    caster->CycleWeaponImage();
    if (caster->myFakeLightingRenderer) caster->myFakeLightingRenderer->SetEnabled(true);
    CombatCycler::ShowIdleBow(*caster);
    // The choice does not count here, only the turn: a reset during the wait does not save the
    // caster from the turn's end. `turnCycleStarted` keeps a cycle already under way from being
    // started twice.
    if (!endTurn || turn != battle.turnNumber || caster != battle.currentEntityController || battle.turnCycleStarted) co_return;
    battle.IncreaseCycleNum();
    battle.turnInProgress = false;
    battle.StartTurnCycle();
}

Routine CombatAbilities::ResetButtonOnDelay(float delayTime) {
    const Ending present(endings_);
    const int turn = combatCycler->turnNumber, choice = choices_;
    co_await Seconds(delayTime);
    // Right after a stance the player may have chosen something else, opened the list, or sent the hero to walk or strike.
    const Handle<CombatController> caster = combatCycler->currentEntityController;
    // Walking or striking counts only outside an ability, since an ability may do either by itself
    // and is to be reset all the same.
    const bool doesMore = !executingAbilityOrSpell && caster && (caster->isAttacking || caster->isMoving);
    if (turn != combatCycler->turnNumber || choice != choices_ || doesMore) co_return;
    ResetButton(true);
    ResetMods();
}

void CombatAbilities::RebootActions() {
    CombatCycler& battle = *combatCycler;
    if (!battle.currentEntityController->PlaysItself()) return;
    // Counted before the new start, so that AutoTurnPhase1 finds the raised number.
    ++battle.attemptNum;
    battle.Get<AutomaticTurns>()->AutoTurnPhase1();
}

void CombatAbilities::AbortAbility(const std::string& reason) {
    Log::Line("Ability aborted: ", reason);
    ResetButton(true);
}

// ---- Small ones

bool CombatAbilities::IsAutomated(const CombatController& entityToTest) const {
    // The cast only serves the lookup; nothing is changed through it.
    return entityToTest.onAuto || entityToTest.fullAuto || combatCycler->enemiesList.Contains(const_cast<Object&>(entityToTest.object));
}

void CombatAbilities::PrepSpell(CombatController& combatController) {
    combatController.InitiateMagicAnimation();
    // Holds the casting pose until the speed is set again, as EndSpellCasting does.
    combatController.anim->speed = 0;
}

Routine CombatAbilities::DeactivateSelection() {
    // What still runs in this frame finds `selectionActive` as it was.
    co_await EndOfFrame;
    combatCycler->selectionActive = false;
}

// A lesser ResetButton: `choices_` stays, so endings that wait remain valid, and
// `selectionActive`, `targetAllied` and `selectTilePosition` keep their values. Nothing is offered
// to the hero either.
void CombatAbilities::Blank() {
    CombatCycler& battle = *combatCycler;
    using B = CombatCycler;
    battle.activeAbilityName.clear();
    Lower(battle, {&B::actionInProgress, &B::performAbCheckInCalc, &B::abilityInProgress, &B::attackAbility, &B::attackAbilityResponse, &B::moveAbility, &B::castingSpell,
                   &B::waitingForResponse});
    const Handle<QuickSlotButton> slots = Tracker::ST->quickSlotButton;
    if (slots) slots->buttonIsPressed = false;
    battle.CheckButtonAvailability();
    if (slots) slots->buttonNum = slots->abilityNum = -1;
}
