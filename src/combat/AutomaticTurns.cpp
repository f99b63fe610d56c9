/*
 * Plays a turn for a combatant on automatic: it draws an action, picks a target, checks range and
 * sight, then walks, strikes or uses an ability, and tries again when nothing comes of it.
 * AutoTurnPhase1 starts from scratch, while RunActionSetup goes on with the action already chosen;
 * both run through Try, which turns requests made during an attempt into a loop instead of
 * recursion. Attempt chooses, Act measures and PerformAction carries out. The state of the turn
 * lies in CombatCycler, and actionList shrinks with each draw, so order matters: an action that
 * has begun is put back by name.
 */
#include "combat/AutomaticTurns.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"

DESCRIBE(AutomaticTurns);

// Dereferenced unchecked, so a CombatCycler must be present whenever this component is used.
CombatCycler& AutomaticTurns::Battle() const { return *Get<CombatCycler>(); }

// ---- Attempts

void AutomaticTurns::AutoTurnPhase1() {
    Log::Line("*************************Initiating Auto Turn Phase 1******************************");
    // During an attempt this flag is all that happens, and the caller should return soon after.
    // Otherwise Try starts at once; its first step is empty because a wanted attempt skips it.
    wantsAttempt_ = true;
    if (!isTrying_) Try([] {});
}

void AutomaticTurns::RunActionSetup() {
    // Act goes straight on when called from within an attempt, whose outcome Try is already
    // watching. Otherwise it becomes the first step of a new Try.
    if (isTrying_) Act();
    else Try([this] { Act(); });
}

// Whoever asks for another attempt gets it when the present one is over. One that began nothing has failed, whatever it is waiting for.
template <class Step> void AutomaticTurns::Try(Step&& first) {
    CombatCycler& battle = Battle();
    // Success is not reported by the steps. It is read from the state afterwards: if nothing is
    // under way, the step has failed and another attempt is wanted.
    const auto attempt = [this](auto&& step) {
        World::Guard(*this, "Attempt", step);
        if (!IsUnderWay()) wantsAttempt_ = true;
    };
    battle.StandOnTiles();
    isTrying_ = true;
    // Only a call from RunActionSetup gets in here, with the action and target of before the walk.
    // If that fails, a hero sent by the player is handed back and the loop below does not run.
    if (!wantsAttempt_) {
        attempt(first);
        if (wantsAttempt_ && battle.IsTurnOpen() && MustHandBack()) {
            HandBack();
            wantsAttempt_ = false;
        }
    }
    // The wish is cleared before the attempt runs, so that a new one made during it is seen in the
    // next round.
    while (std::exchange(wantsAttempt_, false) && battle.IsTurnOpen()) {
        // Counted from 0, attempts 1 to 11 run and the twelfth count gives up. attemptNum belongs
        // to the battle, so a second Try in the same turn goes on counting.
        if (++battle.attemptNum > mostAttempts) {
            GiveUpTurn();
            break;
        }
        attempt([this] { Attempt(); });
    }
    isTrying_ = wantsAttempt_ = false;
}

// A walk, a blow, an ability or the end of the turn goes on by itself. So does a player who has the hero back.
bool AutomaticTurns::IsUnderWay() const {
    CombatCycler& battle = Battle();
    // IsTurnOpen comes first, so that the controller is not touched once the turn is closed. A
    // closed or ending turn counts as under way because nothing more is to be started in it.
    if (!battle.IsTurnOpen() || battle.forceEnd || battle.endConditionsMet || !battle.currentEntityController->PlaysItself()) return true;
    return battle.currentEntityController->isMoving || battle.currentEntityController->isAttacking || battle.combatAbilities->IsAtWork();
}

// An ability may leave its caster with the turn.
void AutomaticTurns::RouseIdler() {
    const bool isIdle = Battle().isHandedOver && Battle().IsTurnOpen() && !IsUnderWay();
    // Any frame in which something is under way sets the time back to 0, so only an unbroken pause
    // counts. With frames of 0.125 the fourth one reaches 0.5 and starts a new attempt.
    idleTime_ = isIdle ? idleTime_ + Time::frame : 0;
    if (idleTime_ < 0.5f) return;
    idleTime_ = 0;
    AutoTurnPhase1();
}

// One whole try. A follow-up ability has precedence and skips the choice of action and target;
// currentTarget then stays as the last action left it.
void AutomaticTurns::Attempt() {
    CombatCycler& battle = Battle();
    CombatController& fighter = *battle.currentEntityController;
    Log::Line("*************************Running Auto Turn Phase 1******************************");
    Log::Line("followUpAbility = ", fighter.followUpAbility);
    battle.ToggleButtons(false);
    battle.needToMove = battle.cannotReachTarget = false;
    if (!fighter.followUpAbility.empty()) {             // the second step of what it did last
        battle.failedToCompleteAnAction = false;
        Log::Line("Following up previous Ability with ", fighter.followUpAbility);
        battle.abilityActionName = std::exchange(fighter.followUpAbility, "");         // once: if it fails, something else is tried
        battle.combatAbilities->callAbilityFunction(battle.abilityActionName, *battle.currentEntityStats);
        AnswerAbility();
        // DropAction and TryNextTarget read this: after a follow-up they ask for a fresh attempt
        // straight away.
        battle.skippedAutoPhase1 = true;
        Log::Line("Skipped Auto Phase 1. If I fail my action, hopefully it boots Autophase1 back up.");
        return;
    }
    battle.skippedAutoPhase1 = false;
    ForgetAbility();
    // IsUnderWay also sees isMoving, so returning here does not count as a failure.
    if (fighter.isMoving) { Log::Line("I am moving. Skipping the rest of Autoturn Phase 1"); return; }
    SetUpFillingTargets();
    // When this returns true it takes the place of both the draw and the choice of target.
    if (!ChooseToHeal()) {
        DetermineAction();
        SelectTarget();
    }
    Act();
}

void AutomaticTurns::ForgetAbility() {
    CombatCycler& battle = Battle();
    battle.abilityActionName.clear();
    battle.needToUseMoveAbility = battle.needToUseAttackAbility = battle.needToUseStationaryAbility = false;
}

void AutomaticTurns::SetUpFillingTargets() {
    CombatCycler& battle = Battle();
    const bool isEnemy = battle.enemiesList.Contains(battle.currentEntity);
    // Kept in a field because UseAbility fills the potential targets again for the same side.
    whoToTarget = isEnemy ? "Heroes" : "Monsters";
    battle.targetList = isEnemy ? battle.heroesList : battle.enemiesList;
    FillPotentialTargets(whoToTarget);
}

// ---- What to do

void AutomaticTurns::DetermineAction() {
    // Each round takes one entry off actionList, so the loop ends after as many rounds as there
    // are entries. If none is possible, currentActionName and strCut2 still hold the last one
    // tried.
    CombatCycler& battle = Battle();
    EntityStats& stats = *battle.currentEntityStats;
    battle.strCut2 = nullptr;
    while (!battle.actionList.IsEmpty()) {
        ForgetAbility();
        // The upper bound has to be exclusive, since the result is used as an index.
        chooseAction = Random::Whole(0, battle.actionList.Count());
        battle.currentActionName = battle.actionList[chooseAction];
        // A pattern replaces the drawn name and is run through in a circle: with three entries the
        // indices are 0, 1, 2, 0. patternIndex belongs to the entity's stats, and it moves on even
        // when the action then proves impossible.
        if (const List<std::string>& pattern = stats.patternActions; pattern && !pattern.IsEmpty()) battle.currentActionName = pattern[stats.patternIndex++ % pattern.Count()];
        battle.actionList.RemoveAt(chooseAction);              // also for a pattern: each turn has so many tries
        battle.strToCut2 = battle.currentActionName;
        battle.strCut2 = newList;
        for (const std::string_view word : Parts(battle.currentActionName, ' ')) battle.strCut2.Add(std::string(word));
        if (ChooseAction()) return;
    }
}

template <class Skill> static std::string NameOf(const std::string& word, const List<Ref<Skill>>& skills) {
    if (word != "Random") return word;
    // With nothing to draw from, the name is empty, which makes ChooseAction refuse a spell.
    return skills.IsEmpty() ? "" : skills[Random::Whole(0, skills.Count())]->skillName;
}

// Chance leaves heroes the spells that they can cast at an opponent without hurting their own. Holy ones harm only the undead.
static List<Ref<SpellBase>> SpellsToDraw(const EntityStats& stats) {
    // A copy, because RemoveIf would otherwise take the spells from the entity itself.
    List<Ref<SpellBase>> spells = stats.skillsHolder->mySpells.Copy();
    // Monsters draw from all their spells. For others, a damage spell at hand with a maxRange of
    // 5, singleTarget and no holyDmg stays in; the same spell with hasAOEHighlight drops out.
    if (!stats.isMonster) spells.RemoveIf([](const Ref<SpellBase>& spell) {
        const bool isAimed = spell->maxRange && !spell->hasAOEHighlight && (spell->singleTarget || spell->lineOfSight);
        return !spell->IsAtHand() || !spell->damageSpell || !isAimed || spell->holyDmg > 0;
    });
    return spells;
}

bool AutomaticTurns::ChooseAction() {
    CombatCycler& battle = Battle();
    const std::string& kind = battle.strCut2[0];
    const bool isAttack = kind == "Attack", isSpell = kind == "Spell";
    if (!isAttack && !isSpell && kind != "Move" && kind != "Ability") return false;
    // The words at index 2 and 3 are read below, so a shorter text is refused here and
    // DetermineAction draws again.
    if (battle.strCut2.Count() < 4) {
        Log::Warning(battle.currentEntity->name, " has an action without four words: \"", battle.currentActionName, "\"");
        return false;
    }
    const SkillsHolder& skills = *battle.currentEntityStats->skillsHolder;
    if (isSpell) {
        const std::string spell = NameOf(battle.strCut2[3], SpellsToDraw(*battle.currentEntityStats));
        return !spell.empty() && ChooseSpell(spell);
    }
    const std::string name = NameOf(battle.strCut2[3], skills.myAbilities);
    return kind == "Ability" ? ChooseAbility(name) : ChooseStep(name, isAttack);
}

static bool AreUsesLeft(const CombatController& fighter, const std::string& name, const Ref<AbilityBase>& skill) {
    // lastSpecialUsed holds one entry per use. With timesPerCombat 2 and the name in it twice, 2 <
    // 2 fails and the ability is spent. A skill that was not found has no uses left.
    int used = 0;
    for (const std::string& special : fighter.lastSpecialUsed) used += special == name;
    const bool isLeft = skill && used < skill->timesPerCombat;
    Log::Line("I can still use this ability: ", isLeft);
    return isLeft;
}

// With the weapon or on foot, unless it is an ability that strikes or walks.
bool AutomaticTurns::ChooseStep(const std::string& name, bool isAttack) {
    CombatCycler& battle = Battle();
    (isAttack ? battle.makeAttack : battle.needToMove) = true;
    if (!isAttack) actionToTake = "Move";
    // The name counts only if the third word is Ability. With any other word this is a plain blow
    // or walk, which is always usable.
    const bool isAbility = battle.strCut2[2] == "Ability";
    const Ref<AbilityBase> ability = isAbility ? Parser::GetAbilityBase(battle.currentEntityStats->skillsHolder->myAbilities, name) : nullptr;
    const bool isLeft = !ability || (!ability->usedThisTurn && AreUsesLeft(*battle.currentEntityController, name, ability));
    const bool isUsable = !isAbility || (isLeft && TestIfAbilityCanBeUsed(name));
    if (isAbility && isUsable) {
        (isAttack ? battle.needToUseAttackAbility : battle.needToUseMoveAbility) = true;
        battle.abilityActionName = name;
    }
    if (isAbility) Log::Line(isUsable ? "Using a " : "Not enough MP to use a ", isAttack ? "Attack" : "Move", " ability action");
    // Done for refused actions too, so the ranges fit the action tried last. Attacks and plain
    // walks need sight; an ability that walks goes by its own lineOfSight.
    ChooseRange(ability, isAttack || !ability || ability->lineOfSight);
    return isUsable;
}

bool AutomaticTurns::ChooseAbility(const std::string& name) {
    CombatCycler& battle = Battle();
    const Ref<AbilityBase> ability = Parser::GetAbilityBase(battle.currentEntityStats->skillsHolder->myAbilities, name);
    if (!ability) {
        Log::Warning(battle.currentEntity->name, " does not have the ability \"", name, "\"");
        return false;
    }
    const bool isLeft = CanIStillUseThisAbility(name) && !ability->usedThisTurn;
    // Needs mana, uses left in this battle, no use in this turn, and for monsters no repetition
    // unless repeatAbilities allows it.
    const bool isChosen = TestIfAbilityCanBeUsed(name) && isLeft && MayRepeat(name, battle.currentEntityStats->repeatAbilities);
    ChooseRange(ability, ability->lineOfSight);
    Log::Line(isChosen ? "Using a Stationary ability action" : !MayRepeat(name, false) ? "Used this action last turn" : "Not enough MP to use a Stationary ability action");
    if (isChosen) {
        battle.needToUseStationaryAbility = true;
        battle.abilityActionName = name;
    }
    return isChosen;
}

bool AutomaticTurns::ChooseSpell(const std::string& name) {
    CombatCycler& battle = Battle();
    Log::Line("Spell Chosen: ", name);
    const Ref<SpellBase> spell = Parser::GetSpellBase(battle.currentEntityStats->skillsHolder->mySpells, name);
    if (!spell) {
        Log::Warning(battle.currentEntity->name, " does not have the spell \"", name, "\"");
        return false;
    }
    const bool isLeft = CanIStillUseThisSpell(name) && !spell->usedThisTurn;
    if (!TestIfSpellCanBeUsed(name) || !isLeft || !MayRepeat(name, battle.currentEntityStats->repeatSpells)) {
        Log::Line(!MayRepeat(name, false) ? "Used this action last turn" : "Not enough MP to use a Stationary spell action");
        // A refused spell leaves the ranges of the weapon behind, not those of the spell.
        ChooseRange(nullptr, true);
        return false;
    }
    Log::Line("Using a Stationary spell action");
    battle.needToUseStationaryAbility = true;
    battle.abilityActionName = name;
    // Taken as they are: unlike in ChooseRange, a range of 0 is not replaced by that of the
    // weapon.
    battle.tempMaxRange = float(spell->maxRange);
    battle.tempMinRange = float(spell->minRange);
    battle.doINeedLineOfSight = spell->lineOfSight;
    return true;
}

// Monsters do not do the same trick twice in a row.
bool AutomaticTurns::MayRepeat(const std::string& name, bool doesRepeat) const {
    const List<std::string>& used = Battle().currentEntityController->lastSpecialUsed;
    // The newest entry is at the front. A plain blow puts an empty name there, so a monster may
    // use its trick again after one.
    return doesRepeat || !Battle().currentEntityController->isMonster || used.IsEmpty() || used[0] != name;
}

// An ability without a range of its own has that of the weapon.
void AutomaticTurns::ChooseRange(const Ref<AbilityBase>& ability, bool needsSight) {
    CombatCycler& battle = Battle();
    const Handle<WeaponController> weapon = battle.currentEntityController->weaponController;
    // Each end falls back separately: an ability with maximum 5 and minimum 0, used with a weapon
    // of 2 to 8, reaches from 2 to 5. Without ability range and weapon it is 0 to 1.
    battle.tempMaxRange = ability && ability->maxAbilityRange ? float(ability->maxAbilityRange) : weapon ? weapon->weaponMaxRange : 1;
    battle.tempMinRange = ability && ability->minAbilityRange ? float(ability->minAbilityRange) : weapon ? weapon->weaponMinRange : 0;
    battle.doINeedLineOfSight = needsSight;
}

// ---- What it can do

static bool HasMana(const EntityStats& stats, bool isEnough) {
    // A boss passes whatever the cost, so its mana may be lower than what the action takes.
    Log::Line(isEnough || stats.isBoss ? "I have enough MP!" : "I do NOT have enough MP!");
    return isEnough || stats.isBoss;
}

bool AutomaticTurns::TestIfAbilityCanBeUsed(const std::string& actionName) const {
    const EntityStats& stats = *Battle().currentEntityStats;
    return HasMana(stats, stats.totalManaPoints >= Parser::GetAbilityCost(stats, stats.skillsHolder->myAbilities, actionName, stats.isMonster));
}

bool AutomaticTurns::TestIfSpellCanBeUsed(const std::string& actionName) const {
    const EntityStats& stats = *Battle().currentEntityStats;
    // freeMagic waives the cost for spells only; abilities are still checked against the mana.
    return HasMana(stats, stats.freeMagic || stats.totalManaPoints >= Parser::GetSpellCost(stats, stats.skillsHolder->mySpells, actionName, stats.isMonster));
}

bool AutomaticTurns::CanIStillUseThisAbility(const std::string& thisAbilityName) const {
    const EntityStats& stats = *Battle().currentEntityStats;
    // Being diminished bars abilities but not spells; being silenced does the reverse. Use within
    // the same turn is checked by the callers.
    return !stats.diminished && AreUsesLeft(*Battle().currentEntityController, thisAbilityName, Parser::GetAbilityBase(stats.skillsHolder->myAbilities, thisAbilityName));
}

bool AutomaticTurns::CanIStillUseThisSpell(const std::string& thisSpellName) const {
    const EntityStats& stats = *Battle().currentEntityStats;
    return !stats.silenced && AreUsesLeft(*Battle().currentEntityController, thisSpellName, Parser::GetSpellBase(stats.skillsHolder->mySpells, thisSpellName));
}

// ---- Doing it

void AutomaticTurns::Act() {
    // Measures from the present position, since a walk may have come between the choice and this
    // call. Range and sight must be known before DetermineMoveNeed reads them.
    CombatCycler& battle = Battle();
    Log::Line("*************************Running Action Setup******************************");
    Log::Line("STARTING ASSESSMENT PHASE ", battle.attemptNum);
    const Vec3 here = battle.currentEntity->Position();
    if (battle.currentTarget) {
        battle.isTargetInRange = battle.IsMyTargetInRange(here, battle.currentTarget);
        battle.doIHaveLineOfSight = battle.DoIHaveLineOfSight(battle.currentEntity, here, battle.currentTarget, battle.currentTarget->Position(), false);
    } else Log::Line("I do not have a target");
    battle.needToMove = DetermineMoveNeed();
    PerformAction();
}

void AutomaticTurns::PerformAction() {
    CombatCycler& battle = Battle();
    battle.attemptedAnAction = true;
    // Walking comes before an attack or stationary ability. MoveToOpenTile leaves the needToUse
    // flags alone, so the second pass through Act after the walk can use the ability. An ability
    // that itself moves needs no walk first.
    if (battle.needToMove && !battle.needToUseMoveAbility) {
        Log::Line("Attempting to actually MOVE");
        PrepareToMoveToTarget();
        MoveToOpenTile();
    } else if (battle.needToUseMoveAbility || battle.needToUseStationaryAbility) {
        Log::Line("Using a Move Ability");
        if (battle.currentTarget) return UseAbility();
        Log::Line("Tried to Use a Move Ability, but had no target");
        AutoTurnPhase1();
    } else StrikeTarget();
}

void AutomaticTurns::StrikeTarget() {
    CombatCycler& battle = Battle();
    // A target that has already failed is refused even if it is still set, because the rules of
    // choice may leave an old target in place.
    const bool isPossible = battle.makeAttack && battle.currentTarget && !battle.failedTargets.Contains(battle.currentTarget) && !battle.potentialTargets.IsEmpty() && (battle.doIHaveLineOfSight || !battle.doINeedLineOfSight);
    if (!isPossible) return TryAnotherTarget();
    if (battle.needToUseAttackAbility) {
        Log::Line("Using Attack Ability");
        return UseAbility();
    }
    Log::Line("Making attack in Perform Action");
    Log::Line("Not an Ability");
    // The handle is copied because the blow may change whose turn it is or remove the attacker;
    // what follows concerns the one who struck.
    const Handle<CombatController> attacker = battle.currentEntityController;
    battle.currentTarget->Get<CombatController>()->MakeAnAttack();
    if (!attacker) return;
    attacker->SubForMouseButtonUp();
    if (attacker->isAttacking) attacker->lastSpecialUsed.Insert(0, "");              // after a plain blow the same trick may follow again
}

void AutomaticTurns::TryAnotherTarget() {
    CombatCycler& battle = Battle();
    Log::Line("I thought I could initiate an attack but I cannot");
    Log::Line("makeAttack: ", battle.makeAttack);
    Log::Line("needTomove: ", battle.needToMove);
    Log::Line("potentialTargets Count: ", battle.potentialTargets.Count());
    Log::Line("doIHaveLineOfSight: ", battle.doIHaveLineOfSight);
    Log::Line("doINeedLineOfSight: ", battle.doINeedLineOfSight);
    AddFailedTarget(battle.currentTarget);
    battle.tryAttackingAnotherTarget = true;
    for (const Handle<Object>& target : battle.failedTargets) if (target) Log::Line("Failed Targets: ", target->name);
    for (const Handle<Object>& target : battle.potentialTargets) if (target) Log::Line("Potential Targets: ", target->name);
    // The target was noted as failed above, so it is part of this count. With three potential
    // targets, three failures end the turn and two lead to another attempt. Without potential
    // targets it ends at once, as 0 >= 0.
    if (battle.failedTargets.Count() >= battle.potentialTargets.Count()) {
        Log::Line("Setting MET END CONDITIONS to true A");
        GiveUpTurn();
    } else AutoTurnPhase1();
}

void AutomaticTurns::UseAbility() {
    CombatCycler& battle = Battle();
    battle.tookTurnEndingAction = true;
    // DetermineAction removed the action when drawing it. It goes back in case it works, and is
    // taken out again below if nothing comes of it.
    if (!battle.actionList.Contains(battle.currentActionName)) {
        battle.actionList.Add(battle.currentActionName);
        Log::Line("Added ", battle.currentActionName, " back ]]]]]]]]]]]]]]]]]]]]]]]]]]");
    }
    if (!battle.needToUseAttackAbility) {                      // the name of the running one would switch it off
        Log::Line("Resetting Active Ability Name");
        Log::Line("Active: ", battle.activeAbilityName);
        Log::Line("Ability: ", battle.abilityActionName);
        if (battle.activeAbilityName == battle.abilityActionName) battle.activeAbilityName.clear();
    }
    // Count, fighter and name are saved because the ability may change all three in the battle
    // while it runs.
    const int failed = battle.failedTargets.Count();
    const Handle<CombatController> fighter = battle.currentEntityController;
    const std::string name = battle.abilityActionName;
    battle.combatAbilities->callAbilityFunction(name, *battle.currentEntityStats);
    AnswerAbility();
    // Only an ability that really began is entered, at the front, where AreUsesLeft counts it and
    // MayRepeat looks for the latest.
    if (IsUnderWay() && !wantsAttempt_) {
        if (fighter) fighter->lastSpecialUsed.Insert(0, name);
        return;
    }
    Log::Line("Nothing came of ", name);
    // It may do for somebody else. When nobody is left for it, they all are again for another action.
    const bool wasForAnother = battle.failedTargets.Count() > failed && battle.targetList.Contains(battle.failedTargets.Last());
    // If failedTargets grew from 1 to 2 and the new one is an opponent, the action stays for
    // somebody else. FillPotentialTargets runs only in that case, and an empty result drops the
    // action after all.
    if (!wasForAnother || FillPotentialTargets(whoToTarget).IsEmpty()) {
        battle.actionList.Remove(battle.currentActionName);
        if (wasForAnother) battle.failedTargets.Clear();
    }
    // Clears what the failed ability may have left set before Try starts the next attempt.
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(false);
}

// Many abilities aim at `currentTarget` by themselves. What still waits gets the press that a player would give it.
void AutomaticTurns::AnswerAbility() {
    CombatCycler& battle = Battle();
    // The first two checks keep the press from reaching an ability that has already begun or has
    // asked for another attempt.
    if (!IsUnderWay() && !wantsAttempt_ && battle.currentTarget && battle.combatAbilities->WaitsForAnswer()) battle.currentTarget->Get<CombatController>()->BeChosen();
}
