/*
 * Ends a combatant's turn early by skipping, delaying or fleeing, and ends the battle once one
 * side is gone. The three ways out clear highlights, write to the log book, drop turnInProgress
 * and hand over to StartTurnCycle. They differ in the order of turns: skipping and fleeing call
 * IncreaseCycleNum, while delaying leaves entityCycleNum alone and brings somebody else to that
 * place. DetectBattleEnd and KillAll both finish by running BattleEnd with its CombatResolution.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/BattleEnd.h"
#include "combat/Battlefield.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "presentation/CameraController.h"
#include "presentation/CircleProjector.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

using MessageType = MessageQueuer::MessageType;

static void HideRings() {
    const GameVariables& game = Variables();
    for (const Handle<CircleProjector>& ring : {game.rangeRing, game.rangeRingInner}) if (ring) ring->object.SetActive(false);
}

// Sets combatState to 0, so whoever needs its old value has to read it first, as Flee does.
void CombatCycler::HideTurnMarks() const {
    Tracker::ST->buttonLists->combatState = 0;
    Shown().ResetTurnOutliners();
    HideRings();
}

void CombatCycler::Stand() {
    currentEntityController->anim->SetFloat(ParameterIds::combatMoveX, 0);
    currentEntityController->anim->SetFloat(ParameterIds::combatMoveY, 0);
    currentEntityController->ToggleStanceOn();
}

// Party members go by displayName as it stands; for others it is the key into the table of entity
// names.
std::string CombatCycler::NameOfCurrent() const {
    const std::string& name = currentEntityStats->displayName;
    return partyController->partyMembers.Contains(currentEntity) ? name : LocalizationHelper::GetEntityNames(name, "EntityNames_Main");
}

// ---- Not now

void CombatCycler::SkipTurn() {
    BattleControls& controls = Shown().InBattle();
    HideTurnMarks();
    for (const Handle<Object>& button : {controls.skipTurnButton, controls.delayTurnButton, controls.autoTurnButton}) Show(button, false);
    Log::Line("Skipping Turn");
    Stand();
    currentEntityController->numberOfActionsLeft = 1;           // and with it all others are gone
    IncreaseCycleNum();
    combatCalculator->ResetValues();
    if (currentEntityController->IsPresent()) messageQueuer->logBook.Add(messageQueuer->GetMessage(MessageType::SkippedTurn, NameOfCurrent(), "", "", ""));
    combatAbilities->EmptyHighlightHolder();
    combatAbilities->EmptySecondaryHighlightHolder();
    turnInProgress = false;
    Tracker::ST->spellDetails->CancelSpellsCasting();
    currentEntityController->numberOfActionsLeft = 0;
    Log::Line("cyclTurn at 6");
    StartTurnCycle();
    Variables().skipped = true;
    const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager;
    if (tutorials && tutorials->activeTutorial && tutorials->activeTutorial->thisTutorialName == "CombatTutorial") DetectBattleEnd();
}

void CombatCycler::DelayTurn(int) {
    HideTurnMarks();
    Log::Line("Delaying Turn");
    Stand();
    currentEntityController->delayed = true;
    // entityCycleNum stays as it is: the exchange puts another combatant at this place, and
    // StartTurnCycle goes on from there. Counting on as SkipTurn does would pass that one over.
    ChangeEntityNum(allEntitiesList[entityCycleNum], 1);
    combatCalculator->ResetValues();
    messageQueuer->logBook.Add(messageQueuer->GetMessage(MessageType::DelayedTurn, NameOfCurrent(), "", "", ""));
    combatAbilities->EmptyHighlightHolder();
    combatAbilities->EmptySecondaryHighlightHolder();
    turnInProgress = false;
    Log::Line("cyclTurn at 7");
    Variables().delayed = true;
    StartTurnCycle();
}

// The three lists run in parallel: one index means the same combatant in each. Taking out and
// putting in must touch all three, or somebody would be paired with another's numbers.
CombatCycler::Place CombatCycler::TakeFromOrder(int place) const {
    const Place who{allEntitiesList[place], allCombatController[place], allEntityStats[place]};
    allEntitiesList.RemoveAt(place);
    allCombatController.RemoveAt(place);
    allEntityStats.RemoveAt(place);
    return who;
}

void CombatCycler::PutIntoOrder(int place, const Place& who) const {
    allEntitiesList.Insert(place, who.entity);
    allCombatController.Insert(place, who.fighter);
    allEntityStats.Insert(place, who.stats);
}

// Passes over the absent and the one whose turn it is, and gives -1 if nobody is left. It doesn't
// wrap round; ChangeEntityNum asks again from 0 for that.
int CombatCycler::FirstLiving(int from) const {
    for (int i = from; i < allCombatController.Count(); ++i) if (allCombatController[i]->IsPresent() && allCombatController[i] != currentEntityController) return i;
    return -1;
}

// The two change places. At the end of the order the delayer comes to its front, and who stood there takes the turn in its place.
void CombatCycler::ChangeEntityNum(Handle<Object> entityToMove, int) {
    const int own = entityCycleNum;
    delayTurnList.Add(entityToMove->Get<CombatController>());
    int next = FirstLiving(own);
    if (next < 0) next = FirstLiving(0);
    Log::Line("Place Index: ", next, " Current Cycle Num: ", own);
    // The order then stays as it is, though the delayer is already on delayTurnList.
    if (next < 0) return;                               // nobody else is left
    // In A B C D with B delaying, own is 1 and next is 2. Without B it is A C D, and putting B in
    // at 2 gives A C B D. The removal has moved C up to place 1, the current one.
    const Place delayer = TakeFromOrder(own);
    Place displaced;
    // With D delaying at the end of A B C D, next is 0. D and A are taken out, D goes in front and
    // A to the back: D B C A. Place 3, still the current one, now belongs to A.
    if (next < own) displaced = TakeFromOrder(FirstLiving(0));
    PutIntoOrder(next, delayer);
    Log::Line("New Place Index: ", next);
    if (displaced.entity) {
        PutIntoOrder(allEntitiesList.Count(), displaced);
        Log::Line("Old Zero Character: ", displaced.entity->name);
    }
    Log::Line("Current Character: ", currentEntity->name, " Current List Character: ", allEntitiesList[entityCycleNum]->name);
}

void CombatCycler::RemoveFromDelayList() { delayTurnList.Remove(currentEntityController); }

// ---- Away from here

void CombatCycler::CheckFleePosition() {
    if (generateMonsterRoster->cannotFlee || currentEntityController->isMonster) return;
    const Vec3 place = currentEntity->Position();
    const auto& [low, high] = Battlefield::ground;
    // Positions are compared exactly, so one has to stand right on the border, not merely near it.
    // For y only the upper bound is read: if it is 4, both 4 and -4 count.
    if (place.x != low.x && place.x != high.x && std::abs(place.y) != high.y) return;
    Show(Shown().InBattle().fleeButton, true);
    Log::Line(currentEntity->name, " is able to FLEE");
}

void CombatCycler::Flee() {
    HideRings();
    DropTorch(*currentEntityController);                // the others still have to see
    RemoveAllAurasFromEntity(*currentEntity);
    currentEntity->SetActive(false);
    currentEntityController->fled = true;
    // Whoever fled leaves heroesList but stays in allEntitiesList, because DetectBattleEnd goes
    // through that one to count who is on fledHeroesList.
    fledHeroesList.Add(currentEntity);
    heroesList.Remove(currentEntity);
    combatAbilities->EmptyHighlightHolder();
    combatAbilities->EmptySecondaryHighlightHolder();
    IncreaseCycleNum();
    combatCalculator->ResetValues();
    const std::string message = messageQueuer->GetMessage(MessageType::Fled, currentEntityStats->displayName, "", "", "");
    messageQueuer->logBook.Add(message);
    GF::AddMessage(message);
    messageQueuer->messageQueue.Add(message);
    turnInProgress = false;
    Log::Line("cyclTurn at 8");
    // Has to be asked before HideTurnMarks resets combatState, so only the rings are hidden at the
    // top.
    if (Tracker::ST->buttonLists->combatState == 1) {
        ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
        UIJoystickController& pad = *Tracker::ST->uiJoystickController;
        HideTurnMarks();
        frame.myTarget = {};
        frame.object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(pad.oldComabtPos));
        pad.SetHighlighterCombatSize();
        frame.object.SetActive(database->usingController || pad.usedWASD);
    }
    StartTurnCycle();
}

// ---- Is it over?

void CombatCycler::DetectBattleEnd() {
    if (roundOverPreEmpt) return;
    Log::Line("Detecting End of Combat *********************[][[]][[]][][[][][]");
    GameVariables& game = Variables();
    int accounted = 0;
    bool hasFled = false;
    for (const Handle<Object>& one : allEntitiesList) {
        if (!partyController->partyMembers.Contains(one)) continue;
        const bool fled = fledHeroesList.Contains(one);
        // Adds 0 or 1 for the whole condition, so a hero on several of these lists counts once.
        accounted += fled || deadHeroesList.Contains(one) || incapacitatedHeroesList.Contains(one);
        hasFled = hasFled || fled;
    }
    Log::Line("Heroes Accounted For: ", accounted);
    // Asked before the enemies: if both sides are gone, the heroes' fate decides.
    if (accounted == heroesAtStart) {
        Log::Line("All heroes at start accounted for");
        // One who got away makes it an escape. With four at the start, two fled, one dead and one
        // incapacitated, accounted is 4, justFled is set and no defeat is logged.
        game.justFled = hasFled;
        if (!hasFled) {
            Log::Line("All heroes have been defeated!");
            messageQueuer->logBook.Add(messageQueuer->GetMessage(MessageType::AllHeroesDefeated, "", "", "", ""));
            game.allDied = true;
        }
    } else if (enemiesList.IsEmpty()) Log::Line("Battle is OVER!!!!");
    else return;
    BattleEnd& end = *Get<BattleEnd>();
    end.Run(end.CombatResolution());
}

void CombatCycler::KillAll() {
    turnEndAssesser.Stop();
    for (const Handle<Object>& enemy : enemiesList) {
        CombatController& fighter = *enemy->Get<CombatController>();
        fighter.entityStats->hitPoints = 0;
        for (const int flag : {ParameterIds::combatStance_OneHanded, ParameterIds::combatStance_TwoHanded, ParameterIds::constantlyIdling}) fighter.anim->SetBool(flag, false);
        fighter.entityController->Die();
        fighter.positionIteration = 1;
        fighter.weaponOffsetHolder = fighter.weaponOffsetDeath;
        fighter.shieldOffsetHolder = fighter.shieldOffsetDeath;
        deadEnemiesList.Add(enemy);
        enemy->SetPosition(enemy->Position() + Vec3(0, 0, 0.1f));
        // Read back after the shift by 0.1 in z, so that pos agrees with where the body lies.
        fighter.pos = enemy->Position();
    }
    BattleEnd& end = *Get<BattleEnd>();
    end.Run(end.CombatResolution());
}
