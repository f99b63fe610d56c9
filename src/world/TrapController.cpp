/*
 * Lets a trap strike the party, and shows how to disarm it once it is known. The trap reaches its
 * secret through its trigger, and that secret decides whether a press does anything and how well
 * victims save. ActivateTrap chooses the victims, and Strike then settles save, damage, effects,
 * portrait and death for one after another. Unless the trap stays armed, it ends in DisableTrap,
 * which also marks the secret's record and hides the whole object.
 */
#include "world/TrapController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFLevels.h"
#include "combat/GFPools.h"
#include "combat/GFStatusIcons.h"
#include "combat/GFTrapEffects.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/DisarmController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"

DESCRIBE(TrapEffects);
DESCRIBE(TrapController, DisableTrap, RandomizeTrap);

// Empty if there is no trigger or the trigger has no secret, so callers must test it.
Handle<SecretController> TrapController::Secret() const { return triggerController ? triggerController->secretLink : nullptr; }
// Either is enough to keep it armed: disableAfterUse being off, or a trigger that is never
// disabled.
bool TrapController::StaysArmed() const { return !disableAfterUse || (triggerController && triggerController->neverDisable); }
// A trap without a secret counts as known from the start.
bool TrapController::IsKnown() const { return !disabled && (!Secret() || Secret()->thisSecret->found); }

// Telekinesis counts in full here, with no upper limit.
float TrapController::Reach() const { return clickDistance + Tracker::ST->spellDetails->telekinesisRange; }
bool TrapController::IsReached() const { return Distance(Vec2(Tracker::ST->player->Position()), Vec2(object.Position())) <= Reach(); }

// ---- Pressed

void TrapController::OnMouseDown() {
    const UIState& shown = Shown();
    // A press from too far away is dropped; the release in OnMouseUp then walks the leader up to
    // the trap.
    if (!IsKnown() || !IsReached() || !Scene().TakesClicks() || shown.aMenuIsOpen() || shown.stashIsOpen || !shown.disarmController) return;
    Leader().StopPlayerMovement(false, false);
    shown.disarmController->Get<DisarmController>()->ShowTrap(*this);
}

void TrapController::OnMouseUp() { if (IsKnown()) Leader().WalkUpTo(*this, Reach()); }

// ---- It goes off

static void PlayAny(const List<Ref<Clip>>& sounds) { if (!sounds.IsEmpty()) Sounds().Play(sounds, Random::Whole(0, sounds.Count())); }

void TrapController::GoOff() {
    if (!triggerController) return ActivateTrap(true);
    // Fetched before the message is sent, so that hiding it does not depend on what the message
    // does to triggerController.
    const Handle<Object> trigger = triggerController->object;
    triggerController->SendAMessage("ActivateThisTrap");
    Show(trigger, false);
}

void TrapController::ActivateTrap(bool showTrapText) {
    const Handle<SecretController> secret = Secret();
    // Has to be noted before anything else: Strike reads it for the saves, and DisableTrap sets
    // found to true whether or not the party had seen the trap.
    trapSeen = secret && secret->thisSecret->found;
    if (disabled) return;
    PlayAny(activateSounds);
    if (!StaysArmed()) {
        // Set before anybody is struck, so that a second call during the strikes stops at the test
        // above. The rest of the disabling waits until the end, because it hides the object.
        disabled = true;
        if (secret) secret->thisSecret->disabled = true;
    }
    bool isFirst = true;
    // Only the first victim is struck with isFirst, so that the leader's figure is not reddened
    // again for each of the others.
    for (EntityStats* const victim : ChooseVictims()) Strike(*victim, std::exchange(isFirst, false));
    if (showTrapText) PopUp{.text = LocalizationHelper::GetPopUp("Trap", "PopUps_Main"), .over = Tracker::ST->player, .offset = {0, 1}, .size = 2, .color = {1, 0, 0, 1}}.Show();
    Shown().UpdateStatSlider();                 // whoever leads now may stand in another place: it is shown there, too
    Shown().UpdateStatSlider();
    if (!StaysArmed()) DisableTrap();
}

std::vector<EntityStats*> TrapController::ChooseVictims() const {
    const List<Handle<EntityStats>>& party = Party().allCharacterStats;
    // Held to the size of the party, because the random choice below looks for that many different
    // people and would not end if there were fewer.
    const int number = std::clamp(numberToDamage, 0, party.Count());
    std::vector<EntityStats*> victims;
    // Whoever is on show is struck even if number is 0.
    if (damageCurrentInUI && Shown().characterStats) victims.push_back(Shown().characterStats.OrNull());
    if (damageInOrder) {
        // Whoever is on show comes on top of the number: with 2 to strike and the third member on
        // show, the third, first and second are struck.
        for (int i = 0; i < number; ++i) if (!std::ranges::count(victims, party[i].OrNull())) victims.push_back(party[i].OrNull());
        return victims;
    }
    // Here whoever is on show counts towards the number: with 2 to strike, only one more is drawn.
    // Somebody drawn twice is drawn again.
    while (std::ssize(victims) < number) {
        EntityStats* const victim = party[Random::Whole(0, party.Count())].OrNull();
        if (!std::ranges::count(victims, victim)) victims.push_back(victim);
    }
    return victims;
}

static void Redden(const EntityController& body) {
    OutlineFlash{.fighter = body.combatController, .outline = body.outlinerSpriteRenderer, .color = {1, 0, 0, 0.85f}, .size = 15, .seconds = 1.75f}.Start();
}

// What it has done to somebody: "-12, Poisoned"
static void Tell(const EntityStats& victim, int damage, int formerEffects) {
    std::string text = damage > 0 ? "-" + NumberText(damage) : "";
    // Counts on new effects being added at the end of statChange: everything from formerEffects on
    // has come with this strike.
    for (int i = formerEffects; i < victim.statChange.Count(); ++i)
        if (const std::string name = victim.statChange[i] ? GF::NameOfState(*victim.statChange[i]) : ""; !name.empty()) text += (text.empty() ? "" : ", ") + name;
    // With neither damage nor a named effect to tell of, the victim is said to have resisted.
    SayBesidePortrait(victim, text.empty() ? LocalizationHelper::GetPopUp("Resisted", "PopUps_Main") : text);
}

// Nobody saves well against what nobody has seen coming.
void TrapController::Strike(EntityStats& victim, bool isFirst) const {
    EntityController& body = *victim.entityController;
    if (!victim.Stands()) return;
    const float resistance = m_SaveType == SaveType::Reflex ? victim.reflex : m_SaveType == SaveType::Will ? victim.willpower : victim.resistFear;
    // The roll is 0 to 19, and an unseen trap takes 10 off. Against difficulty 25, a reflex of 12
    // needs 13 or more if the trap was seen, which is 7 rolls in 20; unseen it would need 23 and
    // cannot save.
    const bool saves = resistance + float(Random::Whole(0, 20)) - (trapSeen ? 0 : 10) >= float(difficulty);
    int damage = Random::Whole(dmgMin, dmgMax + 1);
    // A fraction, not a number out of a hundred: 0.25 of 40 life is 10. It replaces the roll
    // above.
    if (dmgPercent > 0) damage = int(HalfEven(victim.totalMaxHP * dmgPercent));
    // Whole numbers are halved downwards, so 7 becomes 3 and 1 becomes 0.
    if (saves) damage = halfDamageOnSave ? damage / 2 : 0;
    const int formerEffects = victim.statChange.Count();
    // halfDamageOnSave decides about the effects, too: with it they take hold even of somebody who
    // saved, without it a save keeps them all off.
    if (!saves || halfDamageOnSave) {
        for (const Ref<TrapEffects>& effect : effectsToApply) Afflict(victim, *effect);
        for (const std::string& effect : specialEffects) GF::AttachEffectOutsideCombat(effect, victim.object, *this);
    }

    const List<Handle<Object>>& portraits = Shown().ui_playerSlots;
    const int place = Party().partyMembers.IndexOf(victim.object);
    // The colour goes by the damage before DamageProcessor has changed it: pale for none, red for
    // some.
    if (place >= 0 && place < portraits.Count()) Shown().BeginFlashCharacterIcon(portraits[place], damage < 1 ? Color{0.8f, 0.8f, 1, 0.5f} : Color{2, 0, 0, 1}, 5);
    if (damage > 0) damage = int(HalfEven(GF::DamageProcessor(victim, float(damage), NameOf(m_DamageType), NameOf(m_SecondaryDamageType))));
    Tell(victim, damage, formerEffects);
    if (damage < 1) return;
    Redden(body);
    if (isFirst) Redden(*Leader().myEntityController);
    // The loss is taken off before hitPoints is tested below; the death depends on that order.
    GF::CalcualteHPLoss(victim, damage);
    if (Shown().inventoryToggle) Shown().Bags().WriteStatBoxes();          // a satchel's needle
    if (victim.hitPoints > 0) return;
    // In a battle, the battle sees to the dead: a satchel may be opened there, too.
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (battle && !battle->roundOverPreEmpt && body.combatController->IsPresent()) battle->combatCalculator->Run(battle->combatCalculator->InitiateDeath(victim.object));
    else body.Die();
}

// Each effect becomes a StatChange of its own on the victim, who also stands as its caster.
// Created and Initiate are called by hand at the end, once title, duration and amounts are filled
// in.
void TrapController::Afflict(EntityStats& victim, const TrapEffects& effect) const {
    StatChange& change = *victim.object.Add<StatChange>();
    change.attachedTo = change.caster = victim.object;
    change.buffController = Tracker::ST->buffController;
    change.cycleOnCaster = effect.cycleOnCaster;
    change.clearAtEndOfCombat = effect.combatOnly;
    if (const Handle<SpriteRenderer> icon = GF::GenerateBuffDebuff(effect.debuff_name, victim.entityController->combatController)) change.icons.Add(icon);

    StatChangeBase& numbers = *change.SB;
    numbers.statChangeTitle = effect.debuffName;
    numbers.statModType = effect.statModType;
    numbers.statTimer = float(GF::GetLevelingCurve(1.25f, effect.abilityLvl, 1, 9999));
    for (int i = 0; i < effect.debuffType.Count(); ++i) {
        // Without an override, modAmount needs an entry for each debuffType. An amount of -8 with
        // clamps of -5 and 0 becomes -5, whereas an override of -3 is used as it is, unclamped.
        const float amount = effect.overrideValue != 0 ? effect.overrideValue : Clamp(effect.modAmount[i], effect.lowClamp, effect.highClamp);
        // An unknown field name is only logged, and the other changes still take hold.
        if (!SetNumber(numbers, effect.debuffType[i], amount)) Log::Warning(object.name, " changes ", effect.debuffType[i], ", which nobody has.");
    }
    numbers.ongoingEffect = effect.ongoingEffect;
    // An ongoing effect goes by the first field alone, even if several are changed.
    if (effect.ongoingEffect && !effect.debuffType.IsEmpty()) numbers.ongoingEffectName = effect.debuffType[0];
    Variables().globalStatChangesList.Add(change);
    change.Created();
    change.Initiate();
}

// ---- It is no more

void TrapController::DisableTrap() {
    disabled = true;
    if (const Handle<SecretController> secret = Secret()) {
        SecretBase& record = *secret->thisSecret;
        // found is set as well, so a trap that went off unseen no longer counts as undiscovered.
        record.disabled = record.found = record.destroyed = true;
        Show(secret->highlighter, false);
    }
    if (triggerController) triggerController->object.SetActive(false);
    PlayAny(disarmSounds);
    Show(object.Parent(), false);
}

// ---- By chance

void TrapController::RandomizeTrap() {
    const int level = Scene().sceneLevel;
    // At level 3 this gives 1 to 4 victims and 3 to 15 damage. The limit of 6 first matters at
    // level 6, where a 7 can be rolled. The difficulty is not rolled and stays as it was.
    numberToDamage = std::min(Random::Whole(1, level + 2), 6);
    halfDamageOnSave = Random::Whole(0, 2) == 1;
    dmgMin = level;
    dmgMax = 5 * level;
    m_SaveType = SaveType::Reflex;
    // Half of the traps are purely magical. One in ten of the others has both kinds, so overall
    // about 50% have only a secondary type, 5% have both and 45% only a plain one.
    const bool isMagic = Random::Whole(0, 2) == 1, isBoth = Random::Whole(0, 10) == 9 && !isMagic;
    // The numbers are cast to the enums and rely on their order: 1 to 4 here and 1 to 9 below
    // cover everything but None. A type added to either enum needs a wider range to be rolled.
    m_DamageType = isMagic ? DamageType::None : DamageType(Random::Whole(1, 5));
    m_SecondaryDamageType = isMagic || isBoth ? SecondaryDamageType(Random::Whole(1, 10)) : SecondaryDamageType::None;
}
