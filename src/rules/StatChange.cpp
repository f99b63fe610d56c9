/*
 * Carries one effect on a character or an item from its beginning to its end; its numbers are in
 * SB. Created enters it on the character's two lists, one of effects and one of their numbers,
 * which have to stay in step. Initiate then lets it merge with an effect of the same title or
 * compete with it. CycleDown counts the time, lets the effect act and perhaps break, and ends it
 * through ReturnStatsToNormal, which leaves the lists before it undoes the looks and destroys the
 * component.
 */
#include "rules/StatChange.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFStatusIcons.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(StatChange, Initiate, CycleDown, ReturnStatsToNormal, DealDamage, DropTrail);

// SB exists from the start, and the methods below read it without a check.
StatChange::StatChange() : SB(New<StatChangeBase>()) {}

// Null as soon as one link is missing; an effect on an item has no fighter.
Handle<CombatController> StatChange::Fighter() const { return entityStats && entityStats->entityController ? entityStats->entityController->combatController : nullptr; }

// ---- Beginning

void StatChange::Created() {
    if (std::exchange(ranAwake, true)) {
        // An effect of a loaded game gets its saved numbers only now: they take the place of the new ones on the bearer's list.
        const int place = entityStats ? entityStats->statChangeBase.IndexOf(listed_) : -1;
        // SB is a different object by now, so the old entry is found through listed_. Without the
        // swap, LeaveLists would look for an SB that is not on the list.
        if (place >= 0) entityStats->statChangeBase[place] = listed_ = SB;
        return;
    }
    entityStats = Get<EntityStats>();
    if (entityStats) {
        entityStats->statChange.Add(*this);
        entityStats->statChangeBase.Add(listed_ = SB);
    }
    combatCycler = SceneController::sceneController->combatCycler;
}

void StatChange::Initiate() {
    if (!buffController) buffController = Tracker::ST->buffController;
    buffController->statList.Add(*this);
    // Characters were entered in Created, items are entered here; the check keeps the same numbers
    // from being added twice.
    if (itemHolderStats && !itemHolderStats->itemBase->statChangeBase.Contains(SB)) {
        itemHolderStats->itemBase->statChangeBase.Add(SB);
        itemHolderStats->statChange.Add(*this);
    }
    // Merging goes first. Only an effect that found nothing to merge with has to compete.
    if (!CheckForStacking()) Compete();
    // This effect can be on the list itself, if it was merged or lost. The copy keeps the walk
    // independent of changes to the list.
    for (const Handle<StatChange>& weaker : toRemove.Copy()) if (weaker) weaker->ReturnStatsToNormal();

    if (!SB->damageType.empty()) SB->SetEffectType(SB->damageType);
    using Type = StatChangeBase::EffectType;
    if (SB->m_EffectType != Type::None && SB->m_EffectType != Type::Generic)
        Sounds().Play(Sounds().elementalHits1, int(SB->m_EffectType), 0.5f);
    if (combatCycler) PopInIcons();
    else if (!object.IsActiveInScene()) Start();            // the leader's figure walks in its place
}

// The others with the same title on the same bearer.
List<Handle<StatChange>> StatChange::Rivals() const {
    List<Handle<StatChange>> rivals(newList);
    if (!entityStats && !itemHolderStats) return rivals;
    // The character's list goes before the item's if both are set.
    for (const Handle<StatChange>& other : entityStats ? entityStats->statChange : itemHolderStats->statChange)
        if (other && other.OrNull() != this && other->SB->statChangeTitle == SB->statChangeTitle) rivals.Add(other);
    return rivals;
}

void StatChange::Compete() {
    if (entityStats && SB->statChangeTitle != "SetBonuses") entityStats->CalculateEquipmentBonuses();
    for (const Handle<StatChange>& rival : Rivals()) {
        // Passed on before the outcome is known, so a rival that stays also follows the newcomer's
        // rule.
        rival->SB->clearAfterEachScene = SB->clearAfterEachScene;
        // Each rival is judged separately: the newcomer can displace one and still lose to
        // another. It is noted for removal only once.
        if (CompareStatChange(*rival, *this)) {
            toRemove.Add(rival);
        } else {
            if (!toRemove.Contains(*this)) toRemove.Add(*this);
            if (entityStats) buffController->statList.Remove(*this);
        }
    }
}

void StatChange::PopInIcons() {
    const Handle<CombatController> fighter = Fighter();
    // A fighter implies entityStats, on which SayWhatBinds relies.
    const bool isSeen = fighter && !fighter->isDead && object.IsActiveInScene();
    for (const Handle<SpriteRenderer>& icon : icons) {
        if (!icon) continue;
        icon->object.SetLocalScale({1, 1, 1});
        if (isSeen) combatCycler->combatAbilities->Run(combatCycler->combatAbilities->PopInIcon(icon->object, 5, {0.25f, 0.25f, 1}));
    }
    if (isSeen && Binds() && !HasEnded()) SayWhatBinds();
}

// Whoever will not do what the player expects has a reason. Several at once stand over each other.
bool StatChange::Binds() const { return SB->afraid > 0 || SB->stunned > 0 || SB->frozen > 0 || SB->rooted > 0 || SB->silenced > 0 || SB->blind > 0; }

void StatChange::SayWhatBinds() const {
    float height = 0.5f;
    // Each other effect that binds lifts the word by 0.4: with two of them it stands at 1.3.
    for (const Handle<StatChange>& other : entityStats->statChange) if (other && other.OrNull() != this && other->Binds()) height += 0.4f;
    PopUp{.text = GF::NameOfState(*this), .over = object, .offset = {0, height}, .delay = 0.375f, .isAboveMenus = false, .kind = PopUp::Word}.Show();
}

// ---- Strength

bool StatChange::CheckForStacking() {
    if (!canStack || !entityStats) return false;
    for (const Handle<StatChange>& other : Rivals()) {
        // A permanent effect takes nothing in. If all rivals are permanent, the answer is false
        // and Compete follows.
        if (other->SB->permanent) continue;
        // The longer time counts, not the sum: 3 and 5 leave 5.
        other->SB->statTimer = std::max(other->SB->statTimer, SB->statTimer);
        AddStatChange(*other, *this);
        toRemove.Add(*this);
        buffController->statList.Remove(*this);
        return true;
    }
    return false;
}

void StatChange::AddStatChange(StatChange& oldChange, const StatChange& newChange) const { oldChange.SB->Take(*newChange.SB); }

// Signed values count: a stronger curse does not displace a weaker one.
bool StatChange::CompareStatChange(const StatChange& oldChange, const StatChange& newChange) const {
    const StatChangeBase &old = *oldChange.SB, &fresh = *newChange.SB;
    const auto harm = [](const StatChangeBase& change) { return change.maxDamagePerTurn * change.damageMultiplier * change.statTimer; };
    // Damage over time is compared by its whole harm, and a tie goes to the newcomer: 4 a turn for
    // 3 turns gives way to 6 for 2. For other effects a tie keeps the old one.
    if (SB->ongoingEffect) return harm(old) <= harm(fresh);
    return old.Strength() * old.statTimer < fresh.statTimer * fresh.Strength();
}

// ---- Passing

void StatChange::CycleDown() {
    if (SB->permanent) return;
    // Counted before acting, so an effect with 1 left still acts once and then ends. Break can set
    // the timer to 0, which the check below notices in the same call.
    SB->statTimer -= 1;
    if (SB->ongoingEffect) Act();
    if (SB->statTimer <= 0 && SB->effectName != "Trailing") ReturnStatsToNormal();
}

void StatChange::Act() {
    const Handle<CombatController> fighter = Fighter();
    const bool hasMoved = fighter && fighter->lastMoved > 0;
    // In a battle, damage in parts comes with everybody's turns.
    if (SB->ongoingDamage && !(SB->cycleEveryTurn && Shown().combatCycler)) DealDamage();
    if (SB->mired > 0 && hasMoved) DealDamage();
    if (SB->trailing > 0 && hasMoved) DropTrail();
    if (Breaks()) Break();
}

bool StatChange::Breaks() const {
    // The roll runs from -99 to 99. With a vulnerability of 50, a difficulty of 40 and nothing
    // unquenchable, 10 plus the roll must reach 1, so any roll from -9 up succeeds. Rain adds 25
    // for fire.
    float chance = HalfEven(SB->vulnerabilityToDmg + float(Random::Whole(-99, 100)) - SB->difficultyToBreak) - float(SB->unquenchable);
    if (SB->statChangeTitle == "OnFire" && Clock().isRaining) chance += 25;
    if (chance < 1) return false;
    // Nobody shakes off a mire before walking through it.
    const bool holdsTheFeet = SB->mired > 0 || SB->trailing > 0;
    // Without a fighter there are no steps to count, and what holds the feet does not break.
    return !holdsTheFeet || (Fighter() && Fighter()->moveLimit < 1);
}

// Roots let go and ice melts first; the rest of the effect needs another try.
void StatChange::Break() {
    const auto is = [&](std::string_view kind) { return SB->effectName.find(kind) != std::string::npos; };
    // Once the roots are gone this branch no longer applies, so the next success reaches the ice
    // or the timer.
    if (SB->rooted > 0 && (is("rooted") || is("grasp"))) SB->rooted = 0;
    else if (SB->frozen > 0 && is("chilled")) Thaw();
    else SB->statTimer = 0;
    if (entityStats) entityStats->CalculateEquipmentBonuses();
}

void StatChange::Thaw() {
    SB->frozen = 0;
    // The ice shell is the third child, so there must be more than two. Its wall goes at once,
    // while the picture fades.
    if (effect && effect->ChildCount() > 2) {
        const Handle<Object> iceShell = effect->Child(2);
        if (const Handle<PolygonCollider> wall = iceShell->Get<PolygonCollider>()) wall->SetEnabled(false);
        if (const Handle<FadeToNothing> fading = iceShell->Get<FadeToNothing>()) fading->SetEnabled(true);
    }
    if (const Handle<CombatController> fighter = Fighter()) fighter->anim->speed = 1;
    Sounds().Play(Cues::iceBreaks);
}

// ---- End

void StatChange::ReturnStatsToNormal() {
    // Has to come first: FreeBearer searches the character's list for other effects with the same
    // title and would otherwise find this one.
    LeaveLists();
    Tracker::ST->toggleLight->torchLightRangeAdd = 1;
    RemoveLooks();
    if (const Handle<CombatController> fighter = Fighter()) FreeBearer(*fighter);
    Shown().UpdateStatSlider();
    for (int i = toDestroy.Count() - 1; i >= 0; --i) if (toDestroy[i]) toDestroy[i]->Destroy();
    Destroy();
}

bool StatChange::HasEnded() const {
    // LeaveLists has taken an ended effect off its bearer's list. An effect that lost in Initiate
    // still reaches PopInIcons, and this keeps it from announcing itself.
    const auto isOn = [&](const List<Handle<StatChange>>& all) { return all.Contains(*const_cast<StatChange*>(this)); };
    return entityStats ? !isOn(entityStats->statChange) : itemHolderStats && !isOn(itemHolderStats->statChange);
}

void StatChange::LeaveLists() {
    Variables().globalStatChangesList.Remove(*this);
    if (buffController) buffController->statList.Remove(*this);
    if (entityStats) {
        entityStats->statChange.Remove(*this);
        entityStats->statChangeBase.Remove(SB);
        // Only after both removals, so that the new totals no longer contain this effect.
        entityStats->CalculateEquipmentBonuses();
    } else if (itemHolderStats) {
        itemHolderStats->statChange.Remove(*this);
        itemHolderStats->itemBase->statChangeBase.Remove(SB);
    }
}

// Poison, cold and curses leave their mark on the bearer until the last of them ends.
void StatChange::FreeBearer(CombatController& fighter) {
    const auto stillIs = [&](std::string_view title) {
        for (const Ref<StatChangeBase>& other : entityStats->statChangeBase) if (other && other->statChangeTitle == title) return true;
        return false;
    };
    fighter.poisoned = stillIs("Poisoned");
    fighter.chilled = stillIs("Chilled");
    // While the bearer is still frozen, its pace is left alone.
    if (SB->statChangeTitle == "Chilled" && !entityStats->frozen) {
        fighter.speedModifier = 1;
        fighter.anim->speed = fighter.animSpeed;
    }
    HideWhatWasRevealed(fighter);
    bool isStillCursed = false;
    for (const Ref<StatChangeBase>& other : entityStats->statChangeBase) isStillCursed |= other && other->useHSV;
    // Of two curses that tint the skin, the first to end changes nothing; the last puts back the
    // colours kept in its own SB.
    if (SB->useHSV && !isStillCursed) {
        Material& skin = fighter.mySpriteRenderer->OwnMaterial();
        skin.SetFloat("_HueShift", SB->H);
        skin.SetFloat("_Saturation", SB->S);
        skin.SetFloat("_Brightness", SB->V);
    }
}
