/*
 * Carries out attacks and abilities, attacker by attacker and defender by defender. Both kinds of
 * attempt go through Face, which calls Meet to set up the pair, then the strike, then
 * LeaveDefender to log and clear; LeaveAttacker closes each attacker and starts DetectDeath.
 * AttemptToHit throws for a hit, AttemptAbility always lands. The state lies in the calculator's
 * own fields, so the order matters: Meet wipes the modifiers, and whatever is added to them has to
 * come after it. ChanceToHit works out the odds of the same throw without throwing.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"

using Message = MessageQueuer::MessageType;

void CombatCalculator::Created() {
    const Tracker& all = **Tracker::ST;
    uiController = all.uiController;
    messageQueuer = all.messageQueuer;
    gameVariables = all.gameVariables;
    leveler = all.leveler;
    partyController = all.partyController;
    attackMask = attackMaskMinor = Layers::Named({"Obstructions", "Ceiling"});
    // Only the major mask is stopped by minor obstructions as well; the other two are alike.
    attackMaskMajor = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions"});
}

// ---- The two kinds of attempts

void CombatCalculator::AttemptToHit(Ref<AbilityBase> abilityUsed, bool shakeCamera, bool endAfter, float damageOverride, bool updateLevel) {
    Tracker::ST->buttonHighlighter->object.SetActive(false);
    endAfterAttacks = endAfter;
    wardDamage = false;                                             // whatever struck on the way here
    BeginAttempts();
    for (int i = 0; i < attackers.Count(); ++i) {
        Face(attackers[i], [&](Object& defender) {
            Meet(defender, abilityUsed);
            // After Meet, which sets both modifiers afresh; added any earlier, the promise would
            // be lost.
            addDamageMod += combatAbilities->promisedDamage;
            multDamageMod *= combatAbilities->promisedFactor;
            if (ThrowToHit()) {
                // The order counts: vulnerabilities are gathered before the damage, and Land tells
                // of the damage dealt and looks at the hit points that are left.
                GatherWeaponVulnerabilities();
                DealDamage(true, true, damageOverride);
                if (updateLevel) PerformWeaponSkillCheck();
                Land();
            } else Miss();
            // The second phase follows for each defender, hit or missed.
            if (combatCycler->attackAbilityResponse) combatAbilities->callAbilityFunction(combatCycler->activeAbilityName + "_Phase2", *attackerEntityStats);
        });
        LeaveAttacker(abilityUsed, shakeCamera);
    }
    // Cleared after the last attacker, so the promise holds for this whole attempt and not for the
    // next one.
    combatAbilities->promisedDamage = 0;
    combatAbilities->promisedFactor = 1;
}

// There is no throw here: whoever is not protected is reached, and damage is dealt only with
// updateLevel. Unlike AttemptToHit it leaves endAfterAttacks and wardDamage as it finds them.
void CombatCalculator::AttemptAbility(const List<Ref<AbilityBase>>& abilityUsed, bool shakeCamera, bool useStr, float damageOverride, bool updateLevel) {
    BeginAttempts();
    for (int i = 0; i < attackers.Count(); ++i) {
        // Attackers and abilities are paired by place, and the last ability serves for the rest:
        // with 3 attackers and 2 abilities, the third uses the second. An empty list gives null.
        const Ref<AbilityBase> ability = abilityUsed.IsEmpty() ? nullptr : abilityUsed[std::min(i, abilityUsed.Count() - 1)];
        Face(attackers[i], [&](Object& defender) {
            Meet(defender, ability);
            if (updateLevel) DealDamage(false, useStr, damageOverride);
            canBackstab = false;                                    // a growl comes from behind, too, and is no stab to tell of
            Land();
        });
        LeaveAttacker(ability, shakeCamera);
    }
}

void CombatCalculator::BeginAttempts() {
    Log::Line("Initiating Hit Attempt");
    // Once for the whole attempt; what has to be fresh for each defender is set in
    // InitiateAttempt.
    popUpModifier = {};
    madeSkillCheck = false;
}

// Whatever goes wrong between two of them: the others have their turn, and the attack has its end.
void CombatCalculator::Face(Handle<Object> next, const std::function<void(Object&)>& strike) {
    attacker = next;
    messageString.clear();
    OncePerActionSetup();
    attackerController = attacker->Get<CombatController>();
    attackerController->featController->RunTraits("preDefenderCycle");
    // A copy, since a strike may change who is still among the defenders.
    for (const Handle<Object>& defender : defenders.Copy())
        if (!IsProtected(defender))
            World::Guard(*this, "Strike", [&] {
                // Both stand under one guard: a strike that breaks off skips its LeaveDefender,
                // and the next defender begins with the clean numbers of InitiateAttempt.
                strike(*defender);
                LeaveDefender();
            });
}

// An empty handle counts as protected, so Face passes over it.
bool CombatCalculator::IsProtected(const Handle<Object>& defender) const { return !defender || combatAbilities->protectedEntities.Contains(defender); }

void CombatCalculator::TakeDefender(Object& defender) {
    currentDefender = defender;
    defenderController = defender.Get<CombatController>();
    defenderEntityStats = defenderController->entityStats;
    // The newest attacker goes to the front, while the damage type is added at the end.
    defenderController->lastAttackedMe.Insert(0, attacker->name);
    defenderController->lastDamageType.Add("Generic");              // until it is known what strikes
}

// The two face each other: where they stand, and what the party knows of such monsters.
void CombatCalculator::Meet(Object& defender, const Ref<AbilityBase>& ability) {
    // Has to come first: it clears thisAbility and the weapon, which are filled in again below.
    InitiateAttempt();
    thisAbility = ability;
    if (ability) Log::Line("Using Ability: ", ability->skillName);
    TakeDefender(defender);
    SetUpAttacker();
    missed = combatCycler->waitingForResponse = false;
    attackerController->featController->RunTraits("preDamageCalc");
    defenderController->isFlanked = false;
    Log::Line("Current Defender name: ", defender.name);
    CheckForFlanking();
    // Needs the weapon that SetUpAttacker has just fetched.
    CheckForBackstabbing(defender, *defenderController, *attacker, *attackerController, *attackerWeaponIB);
    // Only for a defender on the enemies' side. Against anybody else the modifiers stay as they
    // are, and loreBoost keeps the 0 of InitiateAttempt.
    if (combatCycler->enemiesList.Contains(currentDefender)) {
        attackerController->featController->RunTraits("postPositioning");
        defenderController->featController->RunTraits("preDefense");
        if (combatCycler->heroesList.Contains(attacker)) loreBoost = LoreOf(*defenderController);
    }
    defenderAnimator = defenderController->anim;
}

// ---- The throw

// The blind can neither aim nor dodge; a fight opens their eyes.
static bool OpenEyes(EntityStats& stats) {
    // The answer tells whether they were blind until now. Ending the blindness is part of the
    // call, so it can be asked only once per throw.
    if (!stats.blind) return false;
    const List<Handle<StatChange>> changes = stats.statChange.Copy();
    for (int i = changes.Count() - 1; i >= 0; --i) if (changes[i] && changes[i]->SB->blind > 0) changes[i]->ReturnStatsToNormal();
    return true;
}

float CombatCalculator::LoreOf(const CombatController& monster) const {
    // Names and values lie in two lists, matched by place; a monster that is not listed gives no
    // boost.
    const int known = combatCycler->loreBoostName.IndexOf(monster.featController->myPrefabName);
    return known < 0 ? 0 : combatCycler->loreBoostValue[known];
}

// Gives the ranges for the throw, so that ThrowToHit and ChanceToHit share one set of rules. A
// monster of level 3 with a toHit of 10 that has not moved, with factor 1 and no lore, throws from
// 5 up to 11 + 3 = 14; if it has moved, up to 13. A member of the party does not add the level.
CombatCalculator::Throws CombatCalculator::ThrowsOf(const CombatController& attacking, const EntityStats& dodging, float toHitFactor, float dodgeFactor, float lore) const {
    const EntityStats& striking = *attacking.entityStats;
    const bool isMember = partyController->partyMembers.Contains(attacking.object);
    const float firmness = attacking.hasMoved ? 1 : 1.1f;
    float highest = lore + HalfEven(firmness * toHitFactor * HalfEven(striking.toHit)) + (isMember ? 0 : TowardZero(striking.LVL));
    if (striking.isBoss) highest += 20;
    // A member gets the levels that it lacks: level 4 against level 7 adds 3 to every blow.
    // Against an equal or weaker foe it is 0.
    const float catchUp = isMember ? std::max(dodging.LVL - striking.LVL, 0.f) : 0;
    return {int(striking.toHit * 0.5f), int(highest), int(catchUp), int(HalfEven(dodging.dodge * dodgeFactor))};
}

static constexpr int luck = 21;                     // one throw in so many hits whatever it meets

// The higher throw wins and a tie hits. A blind attacker throws 0 and so hits only a dodge of 0 or
// less, or by luck; a blind defender's dodge is 0.
bool CombatCalculator::ThrowToHit() {
    const Throws throws = ThrowsOf(*attackerController, *defenderEntityStats, dynamicToHitMod, dynamicDodgeMod, loreBoost);
    int blow = Random::Whole(throws.blowFrom, throws.blowTo) + int(addToHitMod) + throws.bonus;
    int dodge = Random::Whole(0, throws.dodgeTo);
    if (OpenEyes(*attackerEntityStats)) blow = 0;
    if (OpenEyes(*defenderEntityStats)) dodge = 0;
    // Whole leaves out its upper end, so the throw is 0 to 20, and only 20 is lucky.
    const bool isLucky = Random::Whole(0, luck) == luck - 1;
    return blow >= dodge || isLucky;
}

int CombatCalculator::ChanceToHit(const CombatController& attacking, const CombatController& defending) {
    const EntityStats& dodging = *defending.entityStats;
    // The traits start from a factor of 1, and exchange puts the 1 back once the result is read. A
    // call between Meet and ThrowToHit would therefore lose the factor that the throw needs.
    dynamicDodgeMod = 1;
    defending.featController->RunTraits("preDefense");          // its ground and the hour
    const Throws throws = ThrowsOf(attacking, dodging, 1, std::exchange(dynamicDodgeMod, 1.f), LoreOf(defending));
    // The range is put in order first, and counts as at least one blow, so that the division below
    // cannot be by zero.
    const auto [low, high] = std::minmax(throws.blowFrom, throws.blowTo);
    const int blows = std::max(high - low, 1), dodges = dodging.blind ? 1 : std::max(throws.dodgeTo, 1);
    float hits = 0;                                 // of all blows
    for (int blow = low; blow < low + blows; ++blow) {
        const int thrown = attacking.entityStats->blind ? 0 : blow + int(combatAbilities->addToHitMod) + throws.bonus;
        // A tie hits, so a blow of 4 beats the dodges 0 to 4, which is 5 of 10. Anything beyond
        // the range counts as all or none.
        hits += float(std::clamp(thrown + 1, 0, dodges)) / float(dodges);
    }
    const float share = hits / float(blows);
    // Luck gets its chance on the misses alone. With blows of 4 and 5 against 10 dodges the share
    // is 0.55; 0.45 / 21 is added, which makes 57.
    return int(HalfEven(100 * (share + (1 - share) / luck)));
}

// ---- What came of it

void CombatCalculator::Tell(Message what, const std::string& subject, const std::string& amount) {
    messageString = messageQueuer->GetMessage(what, NameFor(*attackerEntityStats), subject, NameFor(*defenderEntityStats), amount);
}

void CombatCalculator::Land() {
    // Without this, DetectDeath leaves out the noise, the marks and the pauses.
    didAnythingGetHit = true;
    Log::Line("I dealt Damage");
    if (!wardDamage || !thisAbility) Tell(canBackstab && damageDealt > 0 ? Message::Backstabbed : Message::AttackHit, "", NumberText(damageDealt));
    else if (damageDealt > 0) Tell(Message::CastDamage, Parser::GetDeedName(thisAbility->skillName), NumberText(damageDealt));      // nobody struck: a cloud hangs there
    // What a weapon leaves behind is tried only on those who still live.
    if (defenderEntityStats->totalHitPoints > 0) Run(AttemptToAtttachWeaponEffect());
}

void CombatCalculator::Miss() {
    Log::Line("I Missed");
    Tell(Message::AttackMissed, "", "");
    missed = true;
    ShowWord(*currentDefender, "miss", white, 0.825f);
}

void CombatCalculator::LeaveDefender() {
    // The traits run before the damage is cleared, so they can still read what this blow did.
    attackerController->featController->RunTraits("postAttack");
    defenderController->featController->RunTraits("postDefense");
    GF::CalcualteMPLoss(*attackerEntityStats, int(combatCycler->deferredMagicLossAttack));
    damageDealt = damageReduction = 0;
    if (!messageString.empty()) messageQueuer->logBook.Add(messageString);
    bonusDamageMult = 1;
}

void CombatCalculator::EndAbility() {
    // The flags and modifiers below are cleared only after an attacker who is not an enemy.
    if (combatCycler->enemiesList.Contains(attacker)) return;
    combatCycler->abilityInProgress = combatCycler->attackAbility = false;
    // Not before the last defender: SetUpAttacker reads these modifiers anew for each one.
    combatAbilities->ResetMods();
}

void CombatCalculator::LeaveAttacker(const Ref<AbilityBase>& ability, bool shakeCamera) {
    EndAbility();
    if (combatCycler->performAbCheckInCalc && ability) PerformAbilitySkillCheck(ability->skillName);
    // DetectDeath pauses, and nothing here waits for it, so ResetValues may run while it is still
    // under way. Whatever the aftermath reads must stay out of ResetValues.
    Run(DetectDeath(shakeCamera));
    ResetValues();
}

// ---- Beginning anew

void CombatCalculator::InitiateAttempt() {
    BattleControls& controls = Shown().InBattle();
    // Counts every defender that is met, not every action.
    ++combatCycler->attemptNum;
    for (const Handle<Object>& button : {controls.skipTurnButton, controls.delayTurnButton, controls.autoTurnButton}) if (button) button->SetActive(false);
    finished = canBackstab = didAnythingGetHit = hitFull = hitHalf = nonMagicalDamage = hitByPoison = false;
    // Factors begin at 1 and sums at 0, so that an untouched one changes nothing.
    dynamicToHitMod = multDamageMod = dynamicDefenseMod = dynamicDodgeMod = popUpSize = 1;
    predominateDamageType = 0;
    damageDealt = addDamageMod = spellDamage = abilityDamage = preDamageMod = backstabMod = materialResist = addToHitMod = damageReduction = loreBoost = 0;
    magicDmg = earthDmg = fireDmg = iceDmg = shockDmg = acidDmg = poisonDmg = holyDmg = voidDmg = slashingDmg = piercingDmg = bluntDmg = 0;
    thisAbility = nullptr;
    attackerWeaponIB = nullptr;
}

void CombatCalculator::TakeAttacker() {
    attackerController = attacker->Get<CombatController>();
    attackerEntityStats = attacker->Get<EntityStats>();
}

// What its traits add to the action counts for this defender alone: for the next one they are asked again.
void CombatCalculator::SetUpAttacker() {
    TakeAttacker();
    CombatAbilities& present = *combatAbilities;
    const float factor = present.multDamageMod, backstab = present.backstabMod;
    attackerController->featController->RunTraits("preAttack");
    // If the action's factor is 1.5 and a trait raises it to 3 against this defender, the attempt
    // takes the 3 and the action gets its 1.5 back.
    multDamageMod = std::exchange(present.multDamageMod, factor);
    backstabMod = std::exchange(present.backstabMod, backstab);
    addDamageMod = present.addDamageMod;
    addToHitMod = present.addToHitMod;
    nonMagicalDamage = present.nonMagicalDamage;
    GetWeapon();
}

void CombatCalculator::GetWeapon() {
    Log::Line("Getting Weapons");
    attackerWeapon = combatCycler->currentEntityController->myWeapon;
    Log::Line("Got weapon: ", attackerWeapon->name);
    attackerWeaponController = attackerWeapon->Get<WeaponController>();
    // Another item can lend its numbers for the blow, while the weapon and its controller stay
    // those in the hand.
    attackerWeaponIB = alternateItemBaseObj ? alternateItemBase : attackerWeapon->Get<ItemHolder>()->itemBase;
}

// Face calls this once for each attacker, so the check for a spell's increase is open once for all
// of its defenders together.
void CombatCalculator::OncePerActionSetup() {
    currentSpell = nullptr;
    alreadyCheckForSpellIncrease = false;
}

void CombatCalculator::ResetValues() {
    missed = false;
    attackerTypeAdvantage.clear();
    // 1 is neutral for these two factors, while spellBonusMult begins at 0.
    bonusDamageMult = attackerTypeAdvantageDmgMult = 1;
    spellBonusMult = 0;
}
