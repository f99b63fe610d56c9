#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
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

// ---- Attempts

void CombatCycler::AutoTurnPhase1() {
    Log::Line("*************************Initiating Auto Turn Phase 1******************************");
    wantsAttempt_ = true;
    if (!isTrying_) Try([] {});
}

void CombatCycler::RunActionSetup() {
    if (isTrying_) Act();
    else Try([this] { Act(); });
}

// Whoever asks for another attempt gets it when the present one is over. One that began nothing has failed, whatever it is waiting for.
template <class Step> void CombatCycler::Try(Step&& first) {
    const auto attempt = [this](auto&& step) {
        World::Guard(*this, "Attempt", step);
        if (!IsUnderWay()) wantsAttempt_ = true;
    };
    StandOnTiles();
    isTrying_ = true;
    if (!wantsAttempt_) {
        attempt(first);
        if (wantsAttempt_ && IsTurnOpen() && MustHandBack()) {
            HandBack();
            wantsAttempt_ = false;
        }
    }
    while (std::exchange(wantsAttempt_, false) && IsTurnOpen()) {
        if (++attemptNum > mostAttempts) {
            GiveUpTurn();
            break;
        }
        attempt([this] { Attempt(); });
    }
    isTrying_ = wantsAttempt_ = false;
}

// A walk, a blow, an ability or the end of the turn goes on by itself. So does a player who has the hero back.
bool CombatCycler::IsUnderWay() const {
    if (!IsTurnOpen() || forceEnd || endConditionsMet || !currentEntityController->PlaysItself()) return true;
    return currentEntityController->isMoving || currentEntityController->isAttacking || combatAbilities->IsAtWork();
}

// An ability may leave its caster with the turn.
void CombatCycler::RouseIdler() {
    const bool isIdle = isHandedOver_ && IsTurnOpen() && !IsUnderWay();
    idleTime_ = isIdle ? idleTime_ + Time::frame : 0;
    if (idleTime_ < 0.5f) return;
    idleTime_ = 0;
    AutoTurnPhase1();
}

void CombatCycler::Attempt() {
    CombatController& fighter = *currentEntityController;
    Log::Line("*************************Running Auto Turn Phase 1******************************");
    Log::Line("followUpAbility = ", fighter.followUpAbility);
    ToggleButtons(false);
    needToMove = cannotReachTarget = false;
    if (!fighter.followUpAbility.empty()) {             // the second step of what it did last
        failedToCompleteAnAction = false;
        Log::Line("Following up previous Ability with ", fighter.followUpAbility);
        abilityActionName = std::exchange(fighter.followUpAbility, "");         // once: if it fails, something else is tried
        combatAbilities->callAbilityFunction(abilityActionName, *currentEntityStats);
        AnswerAbility();
        skippedAutoPhase1 = true;
        Log::Line("Skipped Auto Phase 1. If I fail my action, hopefully it boots Autophase1 back up.");
        return;
    }
    skippedAutoPhase1 = false;
    ForgetAbility();
    if (fighter.isMoving) { Log::Line("I am moving. Skipping the rest of Autoturn Phase 1"); return; }
    SetUpFillingTargets();
    if (!ChooseToHeal()) {
        DetermineAction();
        SelectTarget();
    }
    Act();
}

void CombatCycler::ForgetAbility() {
    abilityActionName.clear();
    needToUseMoveAbility = needToUseAttackAbility = needToUseStationaryAbility = false;
}

void CombatCycler::SetUpFillingTargets() {
    const bool isEnemy = enemiesList.Contains(currentEntity);
    whoToTarget = isEnemy ? "Heroes" : "Monsters";
    targetList = isEnemy ? heroesList : enemiesList;
    FillPotentialTargets(whoToTarget);
}

// ---- What to do

void CombatCycler::DetermineAction() {
    EntityStats& stats = *currentEntityStats;
    strCut2 = nullptr;
    while (!actionList.IsEmpty()) {
        ForgetAbility();
        chooseAction = Random::Whole(0, actionList.Count());
        currentActionName = actionList[chooseAction];
        if (const List<std::string>& pattern = stats.patternActions; pattern && !pattern.IsEmpty()) currentActionName = pattern[stats.patternIndex++ % pattern.Count()];
        actionList.RemoveAt(chooseAction);              // also for a pattern: each turn has so many tries
        strToCut2 = currentActionName;
        strCut2 = newList;
        for (const std::string_view word : Parts(currentActionName, ' ')) strCut2.Add(std::string(word));
        if (ChooseAction()) return;
    }
}

template <class Skill> static std::string NameOf(const std::string& word, const List<Ref<Skill>>& skills) {
    if (word != "Random") return word;
    return skills.IsEmpty() ? "" : skills[Random::Whole(0, skills.Count())]->skillName;
}

bool CombatCycler::ChooseAction() {
    const std::string& kind = strCut2[0];
    const bool isAttack = kind == "Attack", isSpell = kind == "Spell";
    if (!isAttack && !isSpell && kind != "Move" && kind != "Ability") return false;
    if (strCut2.Count() < 4) {
        Log::Warning(currentEntity->name, " has an action without four words: \"", currentActionName, "\"");
        return false;
    }
    const SkillsHolder& skills = *currentEntityStats->skillsHolder;
    if (isSpell) return ChooseSpell(NameOf(strCut2[3], skills.mySpells));
    const std::string name = NameOf(strCut2[3], skills.myAbilities);
    return kind == "Ability" ? ChooseAbility(name) : ChooseStep(name, isAttack);
}

static bool AreUsesLeft(const CombatController& fighter, const std::string& name, const Ref<AbilityBase>& skill) {
    int used = 0;
    for (const std::string& special : fighter.lastSpecialUsed) used += special == name;
    const bool isLeft = skill && used < skill->timesPerCombat;
    Log::Line("I can still use this ability: ", isLeft);
    return isLeft;
}

// With the weapon or on foot, unless it is an ability that strikes or walks.
bool CombatCycler::ChooseStep(const std::string& name, bool isAttack) {
    (isAttack ? makeAttack : needToMove) = true;
    if (!isAttack) actionToTake = "Move";
    const bool isAbility = strCut2[2] == "Ability";
    const Ref<AbilityBase> ability = isAbility ? Parser::GetAbilityBase(currentEntityStats->skillsHolder->myAbilities, name) : nullptr;
    const bool isLeft = !ability || (!ability->usedThisTurn && AreUsesLeft(*currentEntityController, name, ability));
    const bool isUsable = !isAbility || (isLeft && TestIfAbilityCanBeUsed(name));
    if (isAbility && isUsable) {
        (isAttack ? needToUseAttackAbility : needToUseMoveAbility) = true;
        abilityActionName = name;
    }
    if (isAbility) Log::Line(isUsable ? "Using a " : "Not enough MP to use a ", isAttack ? "Attack" : "Move", " ability action");
    ChooseRange(ability, isAttack || !ability || ability->lineOfSight);
    return isUsable;
}

bool CombatCycler::ChooseAbility(const std::string& name) {
    const Ref<AbilityBase> ability = Parser::GetAbilityBase(currentEntityStats->skillsHolder->myAbilities, name);
    if (!ability) {
        Log::Warning(currentEntity->name, " does not have the ability \"", name, "\"");
        return false;
    }
    const bool isLeft = CanIStillUseThisAbility(name) && !ability->usedThisTurn;
    const bool isChosen = TestIfAbilityCanBeUsed(name) && isLeft && MayRepeat(name, currentEntityStats->repeatAbilities);
    ChooseRange(ability, ability->lineOfSight);
    Log::Line(isChosen ? "Using a Stationary ability action" : !MayRepeat(name, false) ? "Used this action last turn" : "Not enough MP to use a Stationary ability action");
    if (isChosen) {
        needToUseStationaryAbility = true;
        abilityActionName = name;
    }
    return isChosen;
}

bool CombatCycler::ChooseSpell(const std::string& name) {
    Log::Line("Spell Chosen: ", name);
    const Ref<SpellBase> spell = Parser::GetSpellBase(currentEntityStats->skillsHolder->mySpells, name);
    if (!spell) {
        Log::Warning(currentEntity->name, " does not have the spell \"", name, "\"");
        return false;
    }
    const bool isLeft = CanIStillUseThisSpell(name) && !spell->usedThisTurn;
    if (!TestIfSpellCanBeUsed(name) || !isLeft || !MayRepeat(name, currentEntityStats->repeatSpells)) {
        Log::Line(!MayRepeat(name, false) ? "Used this action last turn" : "Not enough MP to use a Stationary spell action");
        ChooseRange(nullptr, true);
        return false;
    }
    Log::Line("Using a Stationary spell action");
    needToUseStationaryAbility = true;
    abilityActionName = name;
    tempMaxRange = float(spell->maxRange);
    tempMinRange = float(spell->minRange);
    doINeedLineOfSight = spell->lineOfSight;
    return true;
}

// Monsters do not do the same trick twice in a row.
bool CombatCycler::MayRepeat(const std::string& name, bool doesRepeat) const {
    const List<std::string>& used = currentEntityController->lastSpecialUsed;
    return doesRepeat || !currentEntityController->isMonster || used.IsEmpty() || used[0] != name;
}

// An ability without a range of its own has that of the weapon.
void CombatCycler::ChooseRange(const Ref<AbilityBase>& ability, bool needsSight) {
    const Handle<WeaponController> weapon = currentEntityController->weaponController;
    tempMaxRange = ability && ability->maxAbilityRange ? float(ability->maxAbilityRange) : weapon ? weapon->weaponMaxRange : 1;
    tempMinRange = ability && ability->minAbilityRange ? float(ability->minAbilityRange) : weapon ? weapon->weaponMinRange : 0;
    doINeedLineOfSight = needsSight;
}

// ---- What it can do

static bool HasMana(const EntityStats& stats, bool isEnough) {
    Log::Line(isEnough || stats.isBoss ? "I have enough MP!" : "I do NOT have enough MP!");
    return isEnough || stats.isBoss;
}

bool CombatCycler::TestIfAbilityCanBeUsed(const std::string& actionName) const {
    const EntityStats& stats = *currentEntityStats;
    return HasMana(stats, stats.totalManaPoints >= Parser::GetAbilityCost(stats, stats.skillsHolder->myAbilities, actionName, stats.isMonster));
}

bool CombatCycler::TestIfSpellCanBeUsed(const std::string& actionName) const {
    const EntityStats& stats = *currentEntityStats;
    return HasMana(stats, stats.freeMagic || stats.totalManaPoints >= Parser::GetSpellCost(stats, stats.skillsHolder->mySpells, actionName, stats.isMonster));
}

bool CombatCycler::CanIStillUseThisAbility(const std::string& thisAbilityName) const {
    const EntityStats& stats = *currentEntityStats;
    return !stats.diminished && AreUsesLeft(*currentEntityController, thisAbilityName, Parser::GetAbilityBase(stats.skillsHolder->myAbilities, thisAbilityName));
}

bool CombatCycler::CanIStillUseThisSpell(const std::string& thisSpellName) const {
    const EntityStats& stats = *currentEntityStats;
    return !stats.silenced && AreUsesLeft(*currentEntityController, thisSpellName, Parser::GetSpellBase(stats.skillsHolder->mySpells, thisSpellName));
}

// ---- Doing it

void CombatCycler::Act() {
    Log::Line("*************************Running Action Setup******************************");
    Log::Line("STARTING ASSESSMENT PHASE ", attemptNum);
    const Vec3 here = currentEntity->Position();
    if (currentTarget) {
        isTargetInRange = IsMyTargetInRange(here, currentTarget);
        doIHaveLineOfSight = DoIHaveLineOfSight(currentEntity, here, currentTarget, currentTarget->Position(), false);
    } else Log::Line("I do not have a target");
    needToMove = DetermineMoveNeed();
    PerformAction();
}

void CombatCycler::PerformAction() {
    attemptedAnAction = true;
    if (needToMove && !needToUseMoveAbility) {
        Log::Line("Attempting to actually MOVE");
        PrepareToMoveToTarget();
        MoveToOpenTile();
    } else if (needToUseMoveAbility || needToUseStationaryAbility) {
        Log::Line("Using a Move Ability");
        if (currentTarget) return UseAbility();
        Log::Line("Tried to Use a Move Ability, but had no target");
        AutoTurnPhase1();
    } else StrikeTarget();
}

void CombatCycler::StrikeTarget() {
    const bool isPossible = makeAttack && currentTarget && !failedTargets.Contains(currentTarget) && !potentialTargets.IsEmpty() && (doIHaveLineOfSight || !doINeedLineOfSight);
    if (!isPossible) return TryAnotherTarget();
    if (needToUseAttackAbility) {
        Log::Line("Using Attack Ability");
        return UseAbility();
    }
    Log::Line("Making attack in Perform Action");
    Log::Line("Not an Ability");
    const Handle<CombatController> attacker = currentEntityController;
    currentTarget->Get<CombatController>()->MakeAnAttack();
    if (!attacker) return;
    attacker->SubForMouseButtonUp();
    if (attacker->isAttacking) attacker->lastSpecialUsed.Insert(0, "");              // after a plain blow the same trick may follow again
}

void CombatCycler::TryAnotherTarget() {
    Log::Line("I thought I could initiate an attack but I cannot");
    Log::Line("makeAttack: ", makeAttack);
    Log::Line("needTomove: ", needToMove);
    Log::Line("potentialTargets Count: ", potentialTargets.Count());
    Log::Line("doIHaveLineOfSight: ", doIHaveLineOfSight);
    Log::Line("doINeedLineOfSight: ", doINeedLineOfSight);
    AddFailedTarget(currentTarget);
    tryAttackingAnotherTarget = true;
    for (const Handle<Object>& target : failedTargets) if (target) Log::Line("Failed Targets: ", target->name);
    for (const Handle<Object>& target : potentialTargets) if (target) Log::Line("Potential Targets: ", target->name);
    if (failedTargets.Count() >= potentialTargets.Count()) {
        Log::Line("Setting MET END CONDITIONS to true A");
        GiveUpTurn();
    } else AutoTurnPhase1();
}

void CombatCycler::UseAbility() {
    tookTurnEndingAction = true;
    if (!actionList.Contains(currentActionName)) {
        actionList.Add(currentActionName);
        Log::Line("Added ", currentActionName, " back ]]]]]]]]]]]]]]]]]]]]]]]]]]");
    }
    if (!needToUseAttackAbility) {                      // the name of the running one would switch it off
        Log::Line("Resetting Active Ability Name");
        Log::Line("Active: ", activeAbilityName);
        Log::Line("Ability: ", abilityActionName);
        if (activeAbilityName == abilityActionName) activeAbilityName.clear();
    }
    const int failed = failedTargets.Count();
    const Handle<CombatController> fighter = currentEntityController;
    const std::string name = abilityActionName;
    combatAbilities->callAbilityFunction(name, *currentEntityStats);
    AnswerAbility();
    if (IsUnderWay() && !wantsAttempt_) {
        if (fighter) fighter->lastSpecialUsed.Insert(0, name);
        return;
    }
    Log::Line("Nothing came of ", name);
    // It may do for somebody else. When nobody is left for it, they all are again for another action.
    const bool wasForAnother = failedTargets.Count() > failed && targetList.Contains(failedTargets.Last());
    if (!wasForAnother || FillPotentialTargets(whoToTarget).IsEmpty()) {
        actionList.Remove(currentActionName);
        if (wasForAnother) failedTargets.Clear();
    }
    combatAbilities->ResetMods();
    combatAbilities->ResetButton(false);
}

// Many abilities aim at `currentTarget` by themselves. What still waits gets the press that a player would give it.
void CombatCycler::AnswerAbility() {
    if (!IsUnderWay() && !wantsAttempt_ && currentTarget && combatAbilities->WaitsForAnswer()) currentTarget->Get<CombatController>()->BeChosen();
}
