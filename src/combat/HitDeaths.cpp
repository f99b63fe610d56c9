/*
 * Takes a fallen combatant out of the battle. InitiateDeath is a coroutine that first lets its
 * summoned creatures and wards follow it, then strips its status changes, tells of the fall, lays
 * the body down and moves it from the lists of the living to those of the dead. After a short wait
 * it turns some bodies to ice, tidies up the rest and ends the turn if it was the dead one's.
 * Since others act during the waits, it checks its handle and the turn number again after them.
 * The lists of combatCycler are shared by the steps, so a step that asks about membership must run
 * before the one that removes it.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/EffectController.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/MessageQueuer.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// A reference, so that InitiateDeath can reset the flag through it.
bool& CombatCalculator::UsingWard() { return Wards().usingWard; }

bool CombatCalculator::IsSpared(EntityStats& stats) {
    if (!SceneController::sceneController->inTutorial) return false;
    // More than a test: both values are set to totalHitPoints, raised to at least 1. A total of -3
    // becomes 1, and 12 stays 12.
    stats.hitPoints = stats.totalHitPoints = Clamp(stats.totalHitPoints, 1.f, 9999.f);
    return true;
}

Routine CombatCalculator::InitiateDeath(Handle<Object> entityToKill) {
    const Handle<CombatController> fighter = entityToKill->Get<CombatController>();
    Log::Line(entityToKill->name, " Am I dead?");
    if (IsSpared(*fighter->entityStats)) co_return;

    // Comes after the check for lessons, so a combatant that is spared takes nobody along.
    TakeAlong(*fighter);
    const Meanwhile dies(fighter, &CombatController::inKillProcess);
    fighter->featController->RunTraits("onDeath");
    entitiesToDie.Add(entityToKill);
    // Decided before the status changes go, because their removal needs the answer. The present
    // spell must freeze and the last damage taken must have been ice.
    const bool isFrozen = currentSpell && currentSpell->freeze && !fighter->lastDamageType.IsEmpty() && fighter->lastDamageType.Last() == "Ice";
    if (isFrozen) Log::Line("*** Frozen! ***");
    // Must run before the hero is counted as fallen: it looks into heroesList, and CountFallenHero
    // takes the hero out of it.
    RemoveAllStatChanges(*fighter->entityStats, isFrozen);
    TellOfFall(*fighter);
    LayDown(*fighter);

    // A creature summoned by heroes is no hero here. It takes the enemy's path, which also clears
    // it from heroesList.
    const bool isHero = !combatCycler->allEnemiesList.Contains(entityToKill) && !fighter->heroSummoned;
    if (isHero) CountFallenHero(*fighter);
    else CountFallenEnemy(*fighter);
    co_await Seconds(0.05f);
    // The object may have been destroyed during the wait, and everything below uses it.
    if (!fighter) co_return;

    // Fire does not freeze.
    if (!isHero && isFrozen && fighter->featController->m_BodyType != FeatController::BodyType::Fire) TurnToIce(*fighter);
    if (!isHero && fighter->entityController->waterOverlay) fighter->entityController->waterOverlay->SetEnabled(true);
    ClearAway(*fighter);

    Log::Line("Ward Damage: ", wardDamage);
    // Copied before the wait, since another blow may change the shared wardDamage in the meantime.
    const bool isWardsDoing = wardDamage;
    if (const int turn = combatCycler->turnNumber; combatCycler->currentEntity == entityToKill && combatCycler->IsTurnOpen()) {
        co_await Seconds(1);                // whatever it had begun does not end the turn any more
        // The turn may have passed on during that second. Without comparing the number, the turn
        // of whoever comes next would be cut short.
        const bool isStillOpen = turn == combatCycler->turnNumber && combatCycler->IsTurnOpen();
        if (isStillOpen) isWardsDoing ? combatCycler->SkipTurn() : combatCycler->ForceEndTurn();
    }
    // Reset before the handle is checked, so the flags do not stay set when the fighter vanishes
    // during the second's wait.
    wardDamage = UsingWard() = false;
    if (!fighter) co_return;
    fighter->followers.Clear();
}

// Whom it has summoned dies with it, and its wards strike a last time.
void CombatCalculator::TakeAlong(CombatController& fighter) {
    // Goes through a copy, because each death started here runs at once up to its first wait and
    // may change the lists. Those already dead are passed over, and a summoned creature takes its
    // own followers along in the same way.
    for (const Handle<CombatController>& other : combatCycler->allCombatController.Copy())
        if (other && other->summoner.OrNull() == &fighter && !other->isDead) Run(InitiateDeath(other->object));
    const List<Handle<WardController>> wards = combatCycler->pulseEmitters.Copy();
    for (int i = wards.Count() - 1; i >= 0; --i) {
        if (!wards[i] || wards[i]->caster.OrNull() != &fighter.object) continue;
        // The pulse goes first, while the ward still has its time; then the limit is cut to 1 and
        // counted down.
        Wards().Pulse(*wards[i]);
        wards[i]->timeLimit = 1;
        wards[i]->CycleDown();
    }
}

void CombatCalculator::RemoveAllStatChanges(EntityStats& target, bool isFrozen) {
    EntityState& state = *target.entityController->entityState;
    const bool wasPetrified = state.petrified;
    // A copy, walked from the end, so that changes which leave the target's list while being
    // undone do not upset the loop.
    const List<Handle<StatChange>> changes = target.statChange.Copy();
    for (int i = changes.Count() - 1; i >= 0; --i) if (changes[i] && !changes[i]->SB->permanent) changes[i]->ReturnStatsToNormal();
    if (combatCycler->heroesList.Contains(target.object)) return;
    target.frozen = isFrozen;
    // Undoing the changes may lift the petrification. Whoever is not a hero gets back the state it
    // died in.
    state.petrified = wasPetrified;
}

void CombatCalculator::TellOfFall(CombatController& fighter) {
    messageString = messageQueuer->GetMessage(MessageQueuer::MessageType::FellInBattle, NameFor(*fighter.entityStats), "", "", "");
    for (const Handle<Object>& hero : partyController->partyCollection) {
        // Compares names, not objects. A match puts the message on screen and into the queue; the
        // log book below gets it for every fall.
        if (!hero || hero->name != fighter.object.name) continue;
        GF::AddMessage(messageString);
        messageQueuer->messageQueue.Add(messageString);
        break;
    }
    messageQueuer->logBook.Add(messageString);
}

void CombatCalculator::LayDown(CombatController& fighter) {
    EntityStats& stats = *fighter.entityStats;
    EntityController& body = *fighter.entityController;
    stats.hitPoints = stats.totalHitPoints = stats.hitPointsRemainder = 0;
    Log::Line(fighter.object.name, " I am DEAD");
    const int slider = combatCycler->statSliderCC.IndexOf(fighter);
    // The index is -1 for whoever has no slider, and a slider is touched only if its number is
    // listed in allEntitiesID.
    if (slider >= 0 && Shown().InBattle().allEntitiesID.Contains(slider)) Shown().InBattle().combatStatSliders[slider]->object.SetActive(false);

    combatCycler->LeaveSpellsToBearers(fighter.object);
    // RemoveAllStatChanges has left the permanent changes on the body; here they leave the global
    // list as well.
    for (const Handle<StatChange>& change : stats.statChange) gameVariables->globalStatChangesList.Remove(change);
    combatCycler->allLivingEntitiesList.Remove(fighter.object);

    fighter.anim->speed = 1;
    for (int pose : {ParameterIds::combatStance_OneHanded, ParameterIds::combatStance_TwoHanded, ParameterIds::constantlyIdling}) fighter.anim->SetBool(pose, false);
    for (int pace : {ParameterIds::moveX, ParameterIds::combatMoveX}) fighter.anim->SetFloat(pace, 0);
    body.Run(body.ToggleEnhanceLight(false, 0.5f));
    // Whoever dies unseen is shown again, or its body would stay invisible.
    fighter.hidden = false;
    combatAbilities->ToggleEntityVisibility(fighter, true);
    body.Die();
    // The body no longer bars the way: others may step on its place, and its collider goes off
    // below.
    fighter.youCanMoveOnMe = true;
    fighter.SetMainLayers(CombatController::byPlace);
    constexpr Color ofTheDead{0.5f, 0.5f, 0.55f, 1};                // or nobody could tell it from whoever stands there next
    if (!body.isHero) fighter.mySpriteRenderer->color = ofTheDead;
    if (body.myCollider) body.myCollider->SetEnabled(false);

    fighter.weaponOffsetHolder = fighter.weaponOffsetDeath;
    fighter.shieldOffsetHolder = fighter.shieldOffsetDeath;
    fighter.positionIteration = 1;
}

void CombatCalculator::CountFallenHero(CombatController& fighter) {
    combatCycler->deadHeroesList.Add(fighter.object);
    combatCycler->heroesList.Remove(fighter.object);
    const int place = partyController->partyMembers.IndexOf(fighter.object);             // friends of the party have no portrait
    if (place >= 0 && place < Shown().ui_SlotImages.Count()) Shown().ui_SlotImages[place]->color = partyController->deadTint;
    combatCycler->DropTorch(fighter);
}

void CombatCalculator::CountFallenEnemy(CombatController& fighter) {
    const EntityStats& stats = *fighter.entityStats;
    // Experience is value times level, so 10 at level 3 gives 30. Summoned creatures give none, or
    // summoning could be used to gather it.
    if (!fighter.summoned) combatCycler->experienceAccumulation += stats.experienceValue * stats.LVL;
    Log::Line(combatCycler->allEntitiesList.IndexOf(combatCycler->currentEntity), " is the number of the current entity");
    // Guards against a second entry if the enemy is already among the dead.
    if (!combatCycler->deadEnemiesList.Contains(fighter.object)) combatCycler->deadEnemiesList.Add(fighter.object);
    combatCycler->enemiesList.Remove(fighter.object);
    combatCycler->enemiesCControllers.Remove(fighter);
    combatCycler->LeadFrameOn();
    if (fighter.summoned) combatCycler->heroesList.Remove(fighter.object);
    // Counts differently from experience: a creature summoned by an enemy is still a defeated
    // monster, one summoned by the heroes is not.
    if (!fighter.heroSummoned) ++gameVariables->myVariables->statTracker->totalMonstersDefeated;
}

// Killed by frost, it stands there as a block of ice.
void CombatCalculator::TurnToIce(CombatController& fighter) {
    Log::Line("Attempting to keep frozen");
    constexpr int pose = 239;
    EntityStats& stats = *fighter.entityStats;
    const EntityController& body = *fighter.entityController;
    // Set again after RemoveAllStatChanges, this time together with permanentFreeze.
    stats.frozen = stats.permanentFreeze = true;
    Sounds().Play(Cues::freezes);

    const Handle<Object> ice = Content::Template("Prefabs/Effects/chilled_1-1")->Copy(fighter.object.Position());
    ice->SetParent(fighter.object);
    // Must follow SetParent, since it is measured from the parent: zero puts the ice exactly on
    // the body.
    ice->SetLocalPosition({});
    EffectController& effect = *ice->Get<EffectController>();
    effect.layerPositionMatcher->myHost = fighter.object;
    effect.layerPositionMatcher->myHostSpriteRenderer = fighter.mySpriteRenderer;
    if (const Handle<SpriteRenderer> outline = effect.entityOutlineRenderer) {
        // Bodies with fewer sprites keep the outline the effect came with, instead of reading past
        // the end of the list.
        if (pose < body.mySprites.Count()) outline->sprite = body.mySprites[pose];
        outline->flipX = body.mySpriteRenderer->flipX;
        outline->OwnMaterial().SetColor(ParameterIds::outlineFade_OutlineColor, effect.effectColor);
        outline->OwnMaterial().SetFloat(ParameterIds::outlineFade_OutlineSize, stats.outlineFillAmount);
    }
    effect.SetEffectType("Ice");
    fighter.anim->SetBool(ParameterIds::inCombatStance, false);
    fighter.anim->SetBool(ParameterIds::isDead, false);         // ice does not lie down
    fighter.anim->SetBool(ParameterIds::petrified, true);
}

void CombatCalculator::ClearAway(CombatController& fighter) {
    Log::Line(fighter.object.name, " is about to have it's z moved back!!!!");
    fighter.object.SetPosition(fighter.object.Position() + Vec3{0, 0, 0.1f});
    const int place = combatCycler->allEntitiesList.IndexOf(fighter.object);
    // The shift depends on the place in allEntitiesList: place 4 lowers the order by 3, place 0
    // raises it by 1. Whoever is not in the list keeps its order.
    if (place >= 0) fighter.mySpriteRenderer->sortingOrder -= place - 1;
    // Follows the move above, so that pos agrees with where the body now lies.
    fighter.pos = fighter.object.Position();
    entitiesToDie.Remove(fighter.object);
    // Comes after the lists were changed, so the icons are built without the dead.
    combatCycler->PopulateTurnOrderIcons();
    combatCycler->RemoveAllAurasFromEntity(fighter.object);
}
