/*
 * Runs a battle's change of turns as one coroutine, CycleTurn, which StartTurnCycle launches. It
 * first closes the old turn while the current-entity fields still name its owner: it carries back
 * the teleported, settles fighters on tiles, deals lasting damage and resets the shared turn
 * state. TakeNext then points those fields at the slot in entityCycleNum. Wards, death, fear and
 * stun come next, and each can end the turn before HandOver opens it to the player or to the
 * automatic play. The index has to be advanced before StartTurnCycle, because the routine takes
 * whatever index it finds.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/FollowerController.h"
#include "combat/GFPools.h"
#include "combat/ObjectTimer.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/EntityShadow.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- The order

void CombatCycler::StartTurnCycle() {
    ++turnNumber;
    combatCycler.Stop();                                // there is one change at a time
    combatCycler = Run(CycleTurn());
}

// This can be true before HandOver, because StopEverybody clears turnCycleStarted and ForgetTurn
// sets turnInProgress while CycleTurn is still preparing the turn. The later point is marked by
// isHandedOver.
bool CombatCycler::IsTurnOpen() const { return currentEntityController && turnInProgress && !turnCycleStarted && !turnInProcessOfEnding && !roundOverPreEmpt; }

void CombatCycler::IncreaseCycleNum() {
    Log::Line("*** Increasing Cycle Number ****");
    previousCycleNum = entityCycleNum;
    // One action is spent, and one more for each chilled effect unless the fighter is a boss. With
    // 2 actions and one such effect, 2 - 2 = 0 and the order moves on. While actions remain, the
    // index stays equal to previousCycleNum, and HookScripts takes that as the sign not to refill
    // them.
    if (currentEntityController) {
        int spent = 1;
        if (!currentEntityStats->isBoss)                // the chilled are slow
            for (const Handle<StatChange>& effect : currentEntityStats->statChange) if (effect && effect->SB->effectName.find("chilled") != std::string::npos) ++spent;
        currentEntityController->numberOfActionsLeft -= spent;
        if (currentEntityController->numberOfActionsLeft > 0) return;
    }
    // With 4 fighters, index 3 goes back to 0 and a round is counted. The >= also catches an index
    // that lies beyond a list that has shrunk.
    entityCycleNum = entityCycleNum >= allEntitiesList.Count() - 1 ? 0 : entityCycleNum + 1;
    if (entityCycleNum == 0) ++roundsPassed;
}

void CombatCycler::ForceEndTurn() {
    if (!currentEntityController) return;
    // The flags of a running action are dropped and the assesser is stopped, so that it cannot end
    // this same turn a second time. Clearing turnInProgress below lets the first wait in CycleTurn
    // go on without using up its five seconds on that flag.
    waitingForResponse = actionInProgress = abilityInProgress = false;
    combatAbilities->ResetButton(false);
    turnEndAssesser.Stop();
    combatCycler.Stop();
    turnInProgress = false;
    IncreaseCycleNum();
    StartTurnCycle();
}

// ---- One change of turn

static constexpr double longestWait = 5;                // seconds. Nobody is waited for in vain.

// The last turn ends, the next one is taken, and whoever has it suffers what comes first. All waits stand here: stopping this stops everything.
// A turn that was delayed has begun before: nothing heals, hurts or runs out a second time.
Routine CombatCycler::CycleTurn() {
    actionStartTime = 0;
    // The current fields still name the fighter whose turn ends, so these are its own effects. A
    // handle may have become empty by the time its place in the list comes up, as carrying back
    // deals damage and can end effects.
    for (const Handle<StatChange>& teleport : FindTeleports()) {        // some are carried back to where they stood
        if (!teleport) continue;
        const Routine way = CarryBack(*teleport);
        co_await way;
    }
    ReleaseHands();
    // The walker's path is cut before the wait in ComeToRest, which then lasts for one tile at
    // most instead of the whole path.
    HoldWalker();
    AdvancePattern();
    // After five seconds the turn changes anyway. The flag is then cleared by force, so that the
    // later waits on it answer only to actions begun since.
    double end = Time::game + longestWait;
    while ((turnInProgress || turnAffectingActionInProgress) && Time::game < end) co_await Seconds(0.05f);
    turnAffectingActionInProgress = false;
    buttonDelayer = 0.15f;
    const Routine rest = ComeToRest();
    co_await rest;
    // Deaths still under way get about five seconds. The list is emptied afterwards, so that an
    // entry left over cannot hold up the next change as well.
    for (float patience = 5; patience > 0 && !combatCalculator->entitiesToDie.IsEmpty(); patience -= Time::frame) {
        Log::Line("waiting for someone to die");
        co_await Seconds(0.01f);
    }
    combatCalculator->entitiesToDie.Clear();
    Shown().UpdateStatSlider();
    // Unlike the other waits, the one for an open question has no deadline: it lasts until the
    // choice is closed.
    co_await Seconds(0.05f);
    while (Tracker::ST->binaryChoiceController->choiceActive) co_await EndOfFrame;     // nobody strikes from behind a question
    StopEverybody();
    // This and ForgetTurn read the fighter whose turn ends, so both must come before TakeNext
    // replaces it.
    DealLastingDamage();
    ForgetTurn();

    TakeNext();
    // Without enemies no turn is opened: the running action may finish, then the end of the battle
    // is looked for and the routine stops here.
    if (enemiesList.IsEmpty()) {
        end = Time::game + longestWait;
        while (turnAffectingActionInProgress && Time::game < end) co_await Seconds(0.05f);
        DetectBattleEnd();
        co_return;
    }
    beforeAfriadOver = true;
    // Once patience has run out, the check is called with mustStop. It then ends the flights
    // itself and returns false, which also ends this loop.
    for (float patience = 5; IsSomebodyAfraid(patience <= 0); patience -= Time::frame) co_await Seconds(0.01f);
    beforeAfriadOver = false;
    WatchForEnd();

    MeetWards();
    // Both ward waits share this one deadline, so together they take five seconds at most. The
    // hits are waited for first, and wardDamage is cleared only after them.
    end = Time::game + longestWait;
    while (Wards().usingWardHits && Time::game < end) co_await EndOfFrame;
    combatCalculator->wardDamage = false;
    while (Wards().usingWard && Time::game < end) co_await EndOfFrame;
    ListActions();
    BuryStragglers();
    end = Time::game + longestWait;
    while (turnAffectingActionInProgress && Time::game < end) co_await Seconds(0.05f);      // the dead may burst, and others with them
    // Wards, lasting damage or a burst may have killed the fighter before it could act. If its
    // death has not been dealt with yet, that is started here. When roundOverPreEmpt is set, no
    // further turn is started.
    if (currentEntityStats->totalHitPoints <= 0) {
        co_await Seconds(0.2f);
        Log::Line("I have died. Do not continue my turn.");
        if (roundOverPreEmpt) co_return;
        if (!currentEntityController->isDead) {
            combatCalculator->Run(combatCalculator->InitiateDeath(currentEntity));
            co_await Seconds(0.3f);
        }
        // LoseTurn starts a new change from inside this one, so the routine has to return at once.
        // Otherwise two of them would work on the same shared fields.
        LoseTurn();
        co_return;
    }
    if (currentEntityController->fled) { SkipTurn(); co_return; }
    OfferFlight();
    const Routine flight = ComeToRest();                // from what it fears
    co_await flight;
    // The mark is set before the check for stun and frost, so a turn that is about to be skipped
    // still shows whose it was.
    MarkTurn();
    if (IsHeldBack()) { SkipTurn(); co_return; }
    DetectBattleEnd();
    if (Variables().justFled || Variables().allDied) co_return;
    RunTurnTraits();
    // The steps are set before the options are shown, and HandOver later displays the same
    // moveLimit.
    GiveSteps();
    if (!roundOverPreEmpt) ShowOptions();
    co_await Seconds(0.1f);
    HandOver();
}

// ---- The turn that ends

List<Handle<StatChange>> CombatCycler::FindTeleports() const {
    const List<Handle<StatChange>> due(newList);
    if (!currentEntityStats || currentEntityController->delayed) return due;         // its turn is still to come
    Log::Line(currentEntityStats->object.name);
    const List<Handle<StatChange>>& effects = currentEntityStats->statChange;
    // The effects are gathered in a list of their own, because CarryBack can end effects and so
    // change the fighter's list while it is being walked.
    for (int i = effects.Count() - 1; i >= 0; --i) if (effects[i] && effects[i]->cycleOnNewTurn && effects[i]->SB->teleporting > 0) due.Add(effects[i]);
    return due;
}

Routine CombatCycler::CarryBack(StatChange& teleport) {
    const Vec3 from = currentEntity->Position(), to = teleport.storedPosition;
    // If the stored place is occupied or does not seem free, the fighter stays where it is and
    // only takes the damage. The timer is not counted down on this path.
    if (combatAbilities->GetEntityAtLocation(to) || !combatAbilities->SeemsFree(to)) { teleport.DealDamage(); co_return; }
    const Handle<EntityShadow> shadow = currentEC->entityShadows;
    Run(GF::ChangeSizeOverTime(currentEntity, 15, 0.01f, 0.25f, true));
    if (shadow) shadow->makeShadow = false;
    co_await Seconds(0.25f);
    if (const Handle<Object> ripple = Content::Template("Prefabs/Spells/ripple_pulse_1-1")) for (const Vec3 place : {from, to}) ripple->Copy(place);
    StatChangeBase& harm = *teleport.SB;
    Sounds().Play(Cues::groundGivesWay);
    // Both ends of the range get the same value, so nothing is left to chance: teleporting 3 gives
    // a range of 4 to 4.
    harm.minDamagePerTurn = harm.maxDamagePerTurn = harm.teleporting + 1;
    teleport.DealDamage();
    co_await Seconds(0.1f);
    if (shadow) shadow->makeShadow = true;
    currentEntity->SetPosition(to);
    // The fighter's pos moves along with the object, since HoldWalker and FindRest take it for the
    // tile the fighter is heading for.
    currentEntityController->pos = to;
    // The damage may already have ended the effect, hence the check. The timer is counted here
    // because CountDownItsEffects leaves teleporting effects alone. A timer of 2 becomes 1 and the
    // effect stays; a timer of 1 becomes 0 and it ends.
    if (!teleport.IsGone() && --harm.statTimer <= 0) teleport.ReturnStatsToNormal();
    // Being carried counts as walking for the mired: from (0, 0) to (3, 4) adds 5 to lastMoved.
    // The list is copied because CycleDown may take effects out of it.
    for (const Handle<StatChange>& effect : currentEntityStats->statChange.Copy()) {
        if (!effect || effect->SB->mired <= 0) continue;
        const int distance = int(Down(Distance(from, to)));
        currentEntityController->lastMoved += distance;
        Log::Line("Distance Moved: ", distance);
        effect->CycleDown();
    }
}

void CombatCycler::ReleaseHands() {
    Log::Line("================================CYCLING TURN!!!!========================================");
    // This counts changes of turn, not rounds: a fighter that uses two actions one after the other
    // adds two.
    if (currentEntityController) ++currentEntityController->turnsTaken;
    UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    combatAbilities->protectedEntities.Clear();
    pad.selectButtonDown = pad.showingKeys = false;
    pad.ShowKeys(false, false);
    combatCalculator->splashDamage = combatCalculator->preventAlliedDamage = false;
    lateCycle = releasedWithController = false;
    // An open question keeps its highlighter, because CycleTurn still waits for the answer further
    // on.
    if (!Tracker::ST->binaryChoiceController->choiceActive) Tracker::ST->buttonHighlighter->object.SetActive(false);
    if (Shown().loreDropdown) Shown().loreDropdown->interactable = false;
    // From here IsTurnOpen is false until StopEverybody clears the flag. Clicking stays locked
    // longer, normally until HandOver allows it again.
    turnCycleStarted = true;
    isHandedOver = false;
    for (const Handle<Object>& mark : {areaOfEffectHighlighter, final_animated_movement_highlighter}) if (mark) mark->Destroy();
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    SceneController::sceneController->disableAllClicking = true;
}

// Some monsters do one thing after the other. Attacks are never repeated.
void CombatCycler::AdvancePattern() {
    if (!roundBegun || myFirstTurn || !currentEntityStats || currentEntityStats->patternActions.IsEmpty()) return;
    EntityStats& stats = *currentEntityStats;
    const int count = stats.patternActions.Count();
    // The base index is not wrapped when it grows, so it is reduced here. Adding count keeps a
    // base of -1 valid: with 3 actions, (-1 + 3) % 3 = 2.
    const bool hasAttacked = stats.patternActions[(stats.patternIndexBase + count) % count].find("Attack") != std::string::npos;
    // The base moves on if the turn got no farther than one entry past it, or if its entry is an
    // attack. Base 2 and index 3 give base 3. Base 2 and index 5 without an attack keep base 2,
    // and the next turn starts from that entry again.
    if (stats.patternIndex <= stats.patternIndexBase + 1 || hasAttacked) ++stats.patternIndexBase;
    stats.patternIndex = stats.patternIndexBase;
}

// Whose turn is over goes no farther than the tile that it is about to reach.
void CombatCycler::HoldWalker() {
    // The -1 set below is also the sign that the path has been cut already, so a second call
    // changes nothing.
    if (!currentEntityController || !currentEntityController->isMoving || currentEntityController->walkCounter < 0) return;
    CombatController& walker = *currentEntityController;
    walker.walkCounter = -1;
    walker.movementList = {Vec2(walker.pos)};
}

static Vec2 PlaceOf(const CombatController& fighter) { return fighter.object.Position(); }
// Standing on a tile means that rounding the position leaves it as it is. A fighter at (2.4, 3) is
// still between tiles.
static bool IsOnTile(const CombatController& fighter) { return SamePlace(PlaceOf(fighter), HalfEven(PlaceOf(fighter))); }

bool CombatCycler::IsSomebodyOnTheWay() {
    // This is more than a question: each poll first lets StandOnTiles do its work, and then looks
    // for someone still moving or between tiles.
    StandOnTiles();
    for (const Handle<CombatController>& fighter : Present()) if (fighter->isMoving || !IsOnTile(*fighter)) return true;
    return false;
}

// Whoever was held up between two tiles goes on to the one that it was heading for, or to a free one beside it.
Vec2 CombatCycler::FindRest(const CombatController& fighter, const std::vector<Vec2>& taken) const {
    const auto isFree = [&](Vec2 tile) { return std::ranges::none_of(taken, [&](Vec2 other) { return SamePlace(other, tile); }); };
    const Vec2 nearest = HalfEven(PlaceOf(fighter));
    if (IsOnTile(fighter) && isFree(nearest)) return nearest;
    // The limit of 2 admits the eight neighbours, the diagonal ones being 1.41 away, but not a
    // tile two steps off. A fighter is thus never moved along a longer stretch of its path.
    if (const Vec2 goal = HalfEven(Vec2(fighter.pos)); Distance(goal, nearest) < 2 && isFree(goal)) return goal;
    if (isFree(nearest)) return nearest;
    // The tiles tried so far were only compared with those already taken in this pass. These
    // neighbours must also pass TestTileEmpty, whose second argument is false for those that fly.
    for (const Vec3 offset : surroundingTilesTwoLayers)
        if (const Vec2 tile = nearest + Vec2(offset); isFree(tile) && TestTileEmpty(tile, !fighter.entityStats->isFlying)) return tile;
    // With no free tile around, sharing the nearest one is preferred to being left between two.
    return nearest;
}

// Nobody is waited for in vain.
Routine CombatCycler::ComeToRest() {
    // If somebody is still on the way after the wait, SnapToTiles puts them on a tile regardless.
    for (float patience = 5; patience > 0 && IsSomebodyOnTheWay(); patience -= Time::frame) co_await Seconds(0.01f);
    SnapToTiles();
}

void CombatCycler::SnapToTiles() {
    StandOnTiles();
    // Tiles are claimed in the order of the visits. If two visible fighters stand on the same
    // tile, the first keeps it, and the second finds it taken and gets another from FindRest.
    std::vector<Vec2> taken;
    for (const bool isHalfWay : {false, true})          // those who stand on their tiles stay there
        for (const Handle<CombatController>& fighter : Present()) {
            // A hidden fighter on its tile is skipped in both rounds: it is not moved, and its
            // tile is not entered as taken. One between two tiles is placed in the second round
            // like the others.
            const bool isBelow = fighter->hidden && !isHalfWay;         // it leaves room for whoever stands over it
            if (isBelow || IsOnTile(*fighter) == isHalfWay) continue;
            // Fighters stand at depth -1, the same value that SetUpScriptConnections gives to pos.
            // As the whole position is compared, a wrong depth alone is corrected too.
            const Vec3 tile{FindRest(*fighter, taken), -1};
            if (fighter->object.Position() != tile) Log::Line("MOVED POS TO ROUNDED POSITION FOR: ", fighter->object.name);
            fighter->object.SetPosition(tile);
            fighter->pos = tile;
            taken.push_back(tile);
        }
}

void CombatCycler::StopEverybody() {
    SceneController::sceneController->disableAllClicking = true;        // the answer to a question has allowed it
    for (const Handle<CombatController>& fighter : allCombatController) {
        if (!fighter) continue;
        fighter->SetEnabled(false);
        if (fighter->anim->GetBool(ParameterIds::attacking)) fighter->EndAttackAnimation(*fighter);
        fighter->isMoving = false;
    }
    combatCalculator->finished = combatCalculator->endAfterAttacks = true;
    Log::Line("--------------------------------CYCLED TURN!!!!-----------------------------------------");
    BeginAction();
    turnCycleStarted = false;
    turnEndAssesser.Stop();
    assessingTurnEnd = false;
    // The new assesser is only created here. WatchForEnd starts it once the next fighter is known.
    turnEndAssesser = TurnEndAssesser();
}

// Each round of turns deals such damage once, in parts. A delayed turn must not add to it, unless it will never come.
void CombatCycler::DealLastingDamage() {
    // Those who are gone must leave the list first, or a fighter that died while delayed would
    // keep holding the damage back. While somebody is still delayed, the damage falls only when an
    // enemy's turn ends.
    delayTurnList.RemoveIf([](const Handle<CombatController>& fighter) { return !fighter || !fighter->IsPresent(); });
    if (!delayTurnList.IsEmpty() && !enemiesList.Contains(currentEntity)) return;
    // Damage can kill and can end effects, so both the fighters and their effects are walked as
    // copies, and handles that have become empty are passed over.
    const List<Handle<EntityStats>> all = allEntityStats.Copy();
    for (int i = all.Count() - 1; i >= 0; --i) {
        if (!all[i]) continue;
        const List<Handle<StatChange>> effects = all[i]->statChange.Copy();
        for (int k = effects.Count() - 1; k >= 0; --k)
            if (const Handle<StatChange> effect = effects[k]; effect && effect->SB->cycleEveryTurn && effect->SB->ongoingEffect && effect->SB->ongoingDamage) effect->DealDamage();
    }
}

void CombatCycler::ShowIdleBow(CombatController& fighter) {
    // The picture is left alone unless a ranged weapon is held and its idle index lies within the
    // sprite list.
    const WeaponController* weapon = fighter.weaponController.OrNull();
    if (weapon && fighter.weaponIB && fighter.weaponIB->m_WeaponType == ItemBase::WeaponType::Ranged && fighter.weaponIdleSpriteRanged < weapon->thisWeaponSprite.Count())
        fighter.myWeaponSpriteRenderer->sprite = weapon->thisWeaponSprite[fighter.weaponIdleSpriteRanged];
}

void CombatCycler::ForgetTurn() {
    if (currentEntityController) {
        CombatController& fighter = *currentEntityController;
        fighter.usingAutoButton = fighter.onAuto = false;
        if (fighter.trailRenderer) {
            fighter.trailRenderer->SetEnabled(false);
            ShowIdleBow(fighter);
        }
        // Mana owed from the turn is taken only now, from the fighter that spent it. With 12
        // points and 20 owed, the result is 0 and not -8.
        currentEntityStats->manaPoints = Clamp(currentEntityStats->manaPoints - deferredMagicLossTurnEnd, 0.f, 10000.f);
        fighter.SetEnabled(false);
    }
    Shown().UpdateStatSlider();

    combatAbilities->DisableOutliners(true);
    combatAbilities->ResetMods();
    combatAbilities->ResetButton(false);
    combatCalculator->ResetValues();                    // what was promised to the next blow is for nobody else's
    combatAbilities->splashMod = combatAbilities->promisedDamage = 0;
    combatAbilities->promisedFactor = 1;
    combatAbilities->spiralNum = 0;
    combatCalculator->defenders.Clear();
    Wards().UpdateWardPositions();

    // The initializing flag holds until ListActions clears it. Meanwhile CheckForWardInteraction
    // enters the wards it meets as startingWards, which is how those stood in at the start are
    // told from those entered later.
    turnInProgress = initializing = doINeedLineOfSight = true;
    // Assigning an empty TurnState puts each field of that base back to its default, so a per-turn
    // field declared there needs no line of its own here.
    static_cast<TurnState&>(*this) = {};
    for (const List<Handle<Object>>& list : {potentialTargets, failedTargets, highlightedOpponents}) list.Clear();
    Log::Line("Cleared FAILED targets");
    usedAbilities.Clear();
    Get<AutomaticTurns>()->BeginTurn();
    actionList.Clear();
    availableMoves.Clear();
    lastResortPositions.Clear();

    UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (controls.skipTurnImage) controls.skipTurnImage->sprite = controls.skipTurnNormal;
    if (const Handle<Object> list = shown.skillAbilitySpellButtonHolder) list->DestroyChildren();         // what the last one could do is no choice for the next
    HideQuickSlots();
    if (quickSlotButton) {
        quickSlotButton->buttonIsPressed = false;
        quickSlotButton->buttonNum = -1;
    }
    // White leaves a picture's own colours unchanged, so this removes any tint from the buttons.
    for (const Handle<Object>& button : controls.combatQuickButtons) if (const Handle<Image> picture = button->Get<Image>()) picture->color = Color{1, 1, 1, 1};
}

// ---- The turn that begins

void CombatCycler::TakeNext() {
    // This has to come first, as the rest works on the fighter that it makes current.
    HookScripts();
    currentEntityController->downTarget = {};
    currentEntityController->iClicked = waitingToReleasePhase2 = activatingReleasePhase2 = false;
    Regenerate();
    Log::Line("Scripts Hooked for: ", currentEntity->name);
    UsePlayersSpeed();
}

void CombatCycler::Regenerate() {
    CombatController& fighter = *currentEntityController;
    EntityStats& stats = *currentEntityStats;
    if (!fighter.delayed && stats.totalHitPoints > 0) GF::GainLifeAndMana(stats, stats.modHealthRegen, stats.modManaRegen, true, true);
    // Abilities and spells become usable again only at the first action of a turn, when the
    // actions are still complete. With 2 actions, the second finds 1 left, and what has been used
    // stays used.
    if (fighter.numberOfActionsLeft != stats.numberOfActions || !stats.skillsHolder) return;
    for (const Ref<AbilityBase>& ability : stats.skillsHolder->myAbilities) ability->usedThisTurn = false;
    for (const Ref<SpellBase>& spell : stats.skillsHolder->mySpells) spell->usedThisTurn = false;
}

bool CombatCycler::IsSomebodyAfraid(bool mustStop) const {
    bool isAnybody = false;
    for (const Handle<CombatController>& fighter : allCombatController) {
        // A fighter without steps or without a path can flee no farther, so it is not waited for
        // even if it is still marked as afraid.
        if (!fighter || !fighter->runningAfraid || fighter->moveLimit <= 0 || fighter->movementList.IsEmpty()) continue;
        if (currentEntityStats->stunned || currentEntityStats->frozen || currentEntityController->isDead) continue;
        Log::Line(fighter->object.name, "is still afraid");
        isAnybody = !mustStop;
        if (!mustStop) continue;
        Log::Line("Failsafe for fear fleeing");
        fighter->EndAfraid();
    }
    return isAnybody;
}

void CombatCycler::WatchForEnd() {
    endConditionsMet = false;
    Run(turnEndAssesser);
    Log::Line("The turn has been cycled to [-------------------------------", currentEntity->name, "--------------------------]");
}

void CombatCycler::MeetWards() {
    WardMasterController& wards = Wards();
    CombatCycler& battle = *this;
    battle.AddWardTypeToMyAvoidanceTilemaps(*currentEC);
    wards.startingWards.Clear();
    wards.usingWard = false;
    // The flag is read and cleared in one step. A fighter coming back from a delay has met its
    // wards already, so nothing pulses or counts down again. Whatever needs to know of the delay,
    // such as HookScripts and Regenerate, must therefore run before this.
    if (std::exchange(currentEntityController->delayed, false)) return;
    // Its own wards pulse before CheckWardimers counts them down, so a ward still acts in the
    // round in which it runs out.
    for (const Handle<WardController>& ward : pulseEmitters.Copy()) if (ward && ward->caster == currentEntity) wards.Pulse(*ward);
    battle.CheckWardimers();
    battle.CheckForWardInteraction(*currentEC);
}

void CombatCycler::ListActions() {
    RemoveFromDelayList();
    Get<AutomaticTurns>()->SetUpFillingTargets();
    initializing = false;
    if (currentEntityStats->potentialActions) actionList.AddAll(currentEntityStats->potentialActions);
}

void CombatCycler::BuryStragglers() {
    for (const Handle<CombatController>& fighter : allCombatController.Copy()) {
        // The current fighter is left out because CycleTurn deals with its death itself. The list
        // is copied since a death may change it.
        if (!fighter || fighter == currentEntityController || fighter->isDead || fighter->entityStats->totalHitPoints > 0) continue;
        Log::Line("Killing enemy that should be dead");
        combatCalculator->Run(combatCalculator->InitiateDeath(fighter->object));
        UpdateMonsterSlider(*currentEntityStats);
    }
}

// To the next one, as who had the turn has died before it could begin.
void CombatCycler::LoseTurn() {
    turnInProgress = false;
    // A dead fighter with actions left may keep the index where it is. HookScripts then passes
    // over it when the next change begins.
    IncreaseCycleNum();
    Log::Line("cyclTurn at 5");
    StartTurnCycle();
    UpdateMonsterSlider(*currentEntityStats);
}

void CombatCycler::OfferFlight() {
    Show(Shown().InBattle().fleeButton, false);
    if (!enemiesList.Contains(currentEntity)) CheckFleePosition();
}

bool CombatCycler::IsHeldBack() const {
    const bool isHeld = (currentEntityStats->stunned || currentEntityStats->frozen) && !currentEntityController->isDead;
    if (isHeld) Log::Line(currentEntity->name, " IS STUNNED OR FROZEN!!!!!");
    return isHeld;
}

// Once, however many actions it has.
void CombatCycler::RunTurnTraits() {
    // The name of the last fighter served is kept, so a further action finds its own name here and
    // runs nothing. The next fighter's turn replaces it.
    if (eachTurnEffectHappened == currentEntity->name) return;
    currentEntityController->featController->RunTraits("eachTurn");
    eachTurnEffectHappened = currentEntity->name;
}

void CombatCycler::MarkTurn() {
    const CombatController& fighter = *currentEntityController;
    // For a fighter that is not seen the mark is hidden, as it would otherwise give away where it
    // stands.
    if (!fighter.IsSeen()) Show(turnCycleHighlighter, false);
    else {
        PlaceTurnHighlighter(currentEntityController);
        if (fighter.isMonster)
            OutlineFlash{.fighter = currentEntityController, .outline = currentEC->outlinerSpriteRenderer,
                .color = {0, 1, 1, 0.3f}, .seconds = 0.4f}.Start();
    }
    PopulateQuickBarIcons();
}

void CombatCycler::GiveSteps() {
    CombatController& fighter = *currentEntityController;
    const EntityStats& stats = *currentEntityStats;
    Log::Line("Old Move Limit: ", fighter.moveLimit);
    Log::Line("Movement Rate: ", stats.movementRate);
    // Being rooted outweighs being chilled, and a chilled fighter gets one step for each action.
    // Otherwise the full rate is given only with the first action, so later ones go on with the
    // steps that are left. The cast drops fractions: 5.5 gives 5.
    if (stats.rooted) fighter.moveLimit = 0;
    else if (stats.AssessChilled()) fighter.moveLimit = 1;
    else if (fighter.numberOfActionsLeft == stats.numberOfActions) fighter.moveLimit = int(stats.movementRate);
    Log::Line("New Move Rate: ", fighter.moveLimit);
}

void CombatCycler::ShowOptions() {
    CombatController& fighter = *currentEntityController;
    PopulateTurnOrderIcons();
    if (fighter.isDead || enemiesList.Contains(currentEntity)) return;
    AssessAvailablePositions(currentEntityController, 0);
    Log::Line("SECOND");
    if (const Handle<WeaponController> weapon = fighter.weaponController) {
        // The plain range is kept beside the widened one. A weapon range of 1 gives a maxRange of
        // 1.89, which is more than the 1.41 to a diagonal neighbour and less than the 2 to the
        // tile beyond.
        tempMaxRange = weapon->weaponMaxRange;
        maxRange = weapon->weaponMaxRange + 0.89f;
        tempMinRange = minRange = weapon->weaponMinRange;
    }
    combatAbilities->ShowAttackOptions(currentEntity->Position(), currentEntityController, false, false, false, "");
}

void CombatCycler::HandOver() {
    CombatController& fighter = *currentEntityController;
    UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    SceneController& scene = **SceneController::sceneController;
    const bool playsItself = fighter.PlaysItself();
    // An open question or a test keeps the clicks locked, so both calls below can leave the lock
    // in place.
    const auto allowClicking = [&] { if (!Tracker::ST->binaryChoiceController->choiceActive && !testing) scene.disableAllClicking = scene.clickingDeactivated = false; };
    if (!victoryTaunt) {
        Log::Line("Ran Each Turn Condition");
        if (playsItself) {
            Log::Line(currentEntity->name, " I am taking Auto Turn 1");
            Log::Line("Auto Phase 1");
            allowClicking();
            Get<AutomaticTurns>()->AutoTurnPhase1();
        }
    }
    // Until this is cleared AdvancePattern does nothing, so the change after the very first turn
    // does not move a monster's pattern.
    myFirstTurn = false;
    isHandedOver = true;
    // The automatic turn started above may already have ended the round, and then the controls are
    // left as they are.
    if (roundOverPreEmpt) return;
    // The third child is fetched only if there are more than two. Otherwise the handle is empty.
    const Handle<Object> turnsRound = controls.movementDisplay && controls.movementDisplay->ChildCount() > 2 ? controls.movementDisplay->Child(2) : nullptr;
    Show(turnsRound, !playsItself);
    if (playsItself) {
        Log::Line("TURNING OFF QUICK SLOTS");
        HideQuickSlots();
    } else {
        if (!fighter.summoned) Show(quickSlots, true);
        shown.quickSlotStatus = true;
        if (controls.movementNumDisplay) controls.movementNumDisplay->text = NumberText(fighter.moveLimit);
    }
    ToggleButtons(!playsItself);
    allowClicking();
    if (heroesList.Contains(currentEntity) && shown.loreDropdown) shown.loreDropdown->interactable = true;
    // What follows is only for a party member played with buttons: lateCycle is set and the
    // highlighter goes to the last one attacked.
    if (!Tracker::ST->uiJoystickController->IsPlayedByButtons() || !partyController->partyMembers.Contains(currentEntity)) return;
    lateCycle = true;
    Tracker::ST->buttonHighlighter->object.SetActive(true);
    PlaceHighlighterOntoLastAttacked();
}

// ---- The next one

// From the last to the first, as effects end on the way.
template <class T, class Visit> static void EachBackwards(const List<Handle<T>>& all, Visit&& visit) {
    // The copy fixes what will be visited: effects added on the way wait for the next time, and
    // those destroyed by an earlier visit are skipped as empty handles.
    const List<Handle<T>> now = all.Copy();
    for (int i = now.Count() - 1; i >= 0; --i) if (now[i]) visit(*now[i]);
}

void CombatCycler::SetUpScriptConnections() {
    // Both lists are read with the same index, so they must keep the same order and length, and
    // the index must lie within them.
    currentEntity = allEntitiesList[entityCycleNum];
    currentEntityController = allCombatController[entityCycleNum];
    currentEC = currentEntityController->entityController;
    currentEntityStats = currentEntityController->entityStats;
    for (const char* part : {"Entity", "CombatController", "EntityController", "EntityStats"}) Log::Line("Hooking ", part, ": ", currentEntity->name);
    currentEntityController->pos = {HalfEven(Vec2(currentEntity->Position())), -1};
    // Effects on the weapon are counted here and not with those on the fighter. A delayed
    // fighter's are spared, and those that follow their caster's turns are left to
    // CountDownItsSpells.
    if (const Handle<ItemHolder> weapon = currentEntityController->delayed ? nullptr : currentEntityController->weaponHolder)
        EachBackwards(weapon->statChange, [](StatChange& effect) { if (!effect.cycleOnCaster) effect.CycleDown(); });
}

void CombatCycler::HookScripts() {
    SetUpScriptConnections();
    if (enemiesList.IsEmpty()) return;
    // A changed index means a new turn and a full set of actions. The same index means a further
    // action of the same fighter, whose count must stand.
    if (previousCycleNum != entityCycleNum) currentEntityController->numberOfActionsLeft = currentEntityStats->numberOfActions;
    // The number of passes is limited by the number of fighters, so the search ends even if nobody
    // can take a turn.
    for (int passed = 0; passed < allEntitiesList.Count() && MustPassOver(); ++passed) PassOver();
    currentEntityController->featController->RunTraits("turnStart");       // not those of the dead
    if (enemiesList.IsEmpty()) return;                                      // the last of them died of its own nature
    if (currentEntityController->findPaths) currentEntityController->findPaths->closedList.Clear();

    currentEntityController->hasMoved = false;
    currentEntityController->SetEnabled(true);
    currentEntityController->lastMoved = 0;
    // The length of the log book is noted, so that the lines of this turn can be told from earlier
    // ones.
    linesBeforeTurn = messageQueuer->logBook.Count();
    if (currentEntityController->delayed) return;
    CountDownItsSpells();
    CountDownItsEffects();
}

// In a tutorial nobody but the party moves.
bool CombatCycler::MustPassOver() const {
    // The petrified are passed over like the dead, unless only one fighter is left, as there would
    // be nobody to pass the turn to.
    const bool isOut = currentEntityController->isDead || currentEntityController->anim->GetBool(ParameterIds::petrified);
    return (isOut && allEntitiesList.Count() > 1) || (SceneController::sceneController->inTutorial && !partyController->partyMembers.Contains(currentEntity));
}

void CombatCycler::PassOver() {
    Log::Line(currentEntity->name, " is Dead: ", currentEntityController->isDead);
    Log::Line(currentEntity->name, " is Petrified: ", currentEntityController->anim->GetBool(ParameterIds::petrified));
    Log::Line("Entities Left: ", allEntitiesList.Count());
    CheckWardimers();                                   // what it has left on the field still comes to an end
    currentEntityController->delayed = false;
    previousCycleNum = entityCycleNum;
    entityCycleNum = (entityCycleNum + 1) % allEntitiesList.Count();
    SetUpScriptConnections();
    // HookScripts has refilled the actions only for the fighter it met first, so each one reached
    // from here needs its own refill.
    currentEntityController->numberOfActionsLeft = currentEntityStats->numberOfActions;
}

// What it has cast on others, and on their things.
void CombatCycler::CountDownItsSpells() const {
    // These effects run by the turns of the one who cast them, wherever the bearer stands in the
    // order. From the global list only those on items are counted, as those on fighters have had
    // their turn in the loop before.
    const auto isMine = [&](const StatChange& effect) { return effect.cycleOnCaster && effect.caster == currentEntity; };
    for (const Handle<EntityStats>& stats : allEntityStats.Copy())
        if (stats) EachBackwards(stats->statChange, [&](StatChange& effect) { if (isMine(effect) && !effect.cycleOnMoveEnd) effect.CycleDown(); });
    EachBackwards(Variables().globalStatChangesList, [&](StatChange& effect) { if (isMine(effect) && effect.itemHolderStats) effect.CycleDown(); });
}

void CombatCycler::LeaveSpellsToBearers(const Object& caster) const {
    // With the flag off, the countdown at the bearer's own turn takes over. Without this, spells
    // of a caster that gets no more turns would never run out.
    const auto leave = [&](const Handle<StatChange>& effect) { if (effect && effect->caster.OrNull() == &caster) effect->cycleOnCaster = false; };
    for (const Handle<EntityStats>& stats : allEntityStats) if (stats) for (const Handle<StatChange>& effect : stats->statChange) leave(effect);
    for (const Handle<StatChange>& effect : Variables().globalStatChangesList) leave(effect);
}

void CombatCycler::CountDownItsEffects() {
    Handle<Object> feared;
    // The cause of fear is noted before its effect is counted down, so even the last turn of fear
    // makes the fighter run. Flight starts only after the countdowns. With several causes, the one
    // nearest the front of the list wins, as the walk goes backwards.
    EachBackwards(currentEntityStats->statChange, [&](StatChange& effect) {
        if (effect.cycleOnNewTurn) {
            if (effect.SB->teleporting <= 0 && --effect.SB->statTimer <= 0) effect.ReturnStatsToNormal();       // it is carried off when the turn ends
        } else if (!effect.cycleOnCaster) {
            if (effect.SB->afraid > 0) feared = effect.caster;
            if (!effect.cycleOnMoveEnd) effect.CycleDown();
        }
    });
    // These timers belong to nobody in particular and count down whenever an undelayed turn
    // begins, whereas followers count only with their own leader.
    EachBackwards(objectTimers, [](ObjectTimer& timer) { timer.CycleDown(); });
    EachBackwards(currentEntityController->followers, [](FollowerController& follower) { follower.CycleDown(); });
    if (feared) currentEntityController->Afraid(feared);
}
