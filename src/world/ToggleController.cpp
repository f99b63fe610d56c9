/*
 * Flips a thing in the scene and carries out whatever hangs on it, keeping its state in a
 * ToggleBase that belongs to the scene's record. A press or a script ends up in Throw, which tests
 * whether the flip is allowed. Flip then changes state, picture and sound at once, and the routine
 * PerformSwap follows, after swapDelay, with the group, coins, critters and triggers. PerformSwap
 * counts on Flip having run before it, because BringAbout picks its trigger by the new state. A
 * thing that activates the exchange is not flipped by a press but opens the exchange window.
 */
#include "world/ToggleController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/AchievementController.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemGeneration.h"
#include "story/TriggerController.h"
#include "ui/UIState.h"
#include "world/DirectionalSpawner.h"
#include "world/ExchangeController.h"
#include "world/Nearby.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/ToggleBase.h"

DESCRIBE(ToggleController, SawThis, PerformSwapNoIE);

ToggleController::ToggleController() : toggleBase(New<ToggleBase>()) {}

bool ToggleController::IsSpent() const { return toggleBase->used && toggleBase->oneTime; }

// ---- Coming into the scene

void ToggleController::Created() {
    // Whatever was set for hasGems is overwritten here: gems go with coins.
    hasGems = hasCoins;
    if (gemBoost == 0) gemBoost = -20;
    checkMask = Layers::Named({"Gates", "Holding"});
    if (!mySpriteRenderer) mySpriteRenderer = Get<SpriteRenderer>();
    if (!mainCollider) mainCollider = Get<BoxCollider>();
    toggleBase->toggleName = object.name;
    const Handle<SceneController> scene = SceneController::sceneController;
    if (const Ref<SceneBase> place = scene ? scene->thisScene : nullptr) {
        if (!place->toggleBases) place->toggleBases = newList;
        // Records are found by the object's name, so two toggles of one name in a scene share a
        // single record. Renaming an object cuts it off from what was saved of it.
        if (const Ref<ToggleBase> known = Named::First(place->toggleBases, &ToggleBase::toggleName, object.name)) toggleBase = known;
        else place->toggleBases.Add(toggleBase);
    }
    // The scene loads with the group as it is when off. A toggle saved as on therefore flips it
    // once more, without sound, triggers or coins.
    if (toggleBase->toggleState) {
        FlipGroup();
        if (mySpriteRenderer && onSprite) mySpriteRenderer->sprite = onSprite;
    }
    // Rolled only while the record holds 0, so that a later visit finds the same amount. The upper
    // bound is left out: coinMin 2 and coinMax 5 give 2, 3 or 4.
    if (hasCoins && toggleBase->coins == 0) toggleBase->coins = Random::Whole(coinMin, coinMax);
    if (toggleBase->seen && !toggleBase->used) Show(highlighter, true);
    if (!IsSpent()) return;
    if (mainCollider) mainCollider->SetEnabled(false);
    // CountPot remembers what it has counted, so calling it for a spent pot on each visit adds
    // nothing twice.
    CountPot();
}

static constexpr Nearby<ToggleController> inView{&SceneController::nearbyToggles, &SceneController::nearbyToggleController};

// The component is enabled only while it is in view, and the list of nearby toggles is kept in
// step with that.
void ToggleController::BecameVisible() {
    inView.Enter(*this);
    SetEnabled(true);
}

void ToggleController::BecameInvisible() {
    inView.Leave(*this);
    SetEnabled(false);
}

void ToggleController::SawThis() {
    toggleBase->seen = true;
    if (!IsSpent()) Show(highlighter, true);
    else if (mainCollider) mainCollider->SetEnabled(false);
}

// ---- Pressed

// What only scripts work, they work at any time.
bool ToggleController::AreHandsFree() const { return cannotBeClicked || (!Shown().screenIsCoveredByMenu && !Shown().stashIsOpen && Scene().TakesClicks()); }

// Telekinesis lengthens the reach only up to maxTelekinesis. With the defaults, a range of 30
// counts as 20 and the reach is 21.65.
float ToggleController::Reach() const { return rangeToReach + Clamp(Tracker::ST->spellDetails->telekinesisRange, 0.f, maxTelekinesis); }
bool ToggleController::IsReached() const { return Distance(Vec2(Leader().object.Position()), Vec2(object.Position())) <= Reach(); }

// A gate does not close on whoever stands in it.
bool ToggleController::IsInTheWay() const {
    const Vec2 leader = Leader().object.Position();
    // allowThroughGateHolding lifts only this test of the layers; the areas in colliders have an
    // allowance of their own below.
    if (const auto under = Physics::At(leader, checkMask); under && !allowThroughGateHolding) {
        Log::Line("Hit: ", under->Thing().name);
        return true;
    }
    for (const Handle<BoxCollider>& area : colliders) if (!allowThroughColliders && area && area->IsActiveAndEnabled() && area->Contains(leader)) return true;
    return false;
}

void ToggleController::OnMouseDown() {
    // Noted before any test, so even a press that is refused sets it.
    Variables().tutorialObject = object;
    if (activatesExchange) {
        if (AreHandsFree()) OfferHarvest();
        return;
    }
    // A thing that works from any distance skips the tests for open menus and for reach alike. A
    // press from too far away does nothing here; it is the release, in OnMouseUp, that sends the
    // leader walking.
    if (cannotBeClicked || toggleBase->used || (!anyDistance && !(AreHandsFree() && IsReached()))) return;
    Leader().Run(Leader().StandUntilRelease());
    if (IsShut()) Variables().WarnParty("Only a pickaxe gets through");
    else Throw();
}

bool ToggleController::IsShut() const { return needsPickAxe && !Variables().CheckForPickAxe(); }

// Scripts come straight here, so the tests of OnMouseDown are made again. The used mark is set
// only in Spend, after swapDelay; until then the running routine is what keeps a one-time toggle
// from being flipped twice.
void ToggleController::Throw() {
    if (toggleBase->used || (toggleBase->oneTime && swapping_.IsRunning()) || IsShut()) return;
    if (!anyDistance) {
        if (!AreHandsFree() || !IsReached()) return;
        // Comes before the test for standing in the way, so the leader halts even if the throw is
        // then refused.
        StopLeader();
        if (IsInTheWay()) return;
    }
    StopLeader();
    Flip();
    swapping_ = Run(PerformSwap());
    Leader().upClickDamper = 2;
}

void ToggleController::OnMouseUp() {
    Leader().upClickDamper = 2;
    // The leader is sent with the same reach that IsReached tests, so that a press on arrival is
    // accepted.
    if (!anyDistance && !cannotBeClicked && !toggleBase->used && !toggleBase->buried) Leader().WalkUpTo(*this, Reach());
}

void ToggleController::OfferHarvest() {
    if (!IsReached() || !Shown().exchangeController) return;
    ExchangeController& window = *Shown().exchangeController->Get<ExchangeController>();
    window.Open({});
    window.lastToggle = *this;
    // The lists may be empty: the window then gets an empty name or no picture.
    const auto first = [](const List<std::string>& names) { return names.IsEmpty() ? std::string() : names[0]; };
    window.SetToggleTakes(first(acceptedItems), first(harvestItem), takeSprites.IsEmpty() ? nullptr : takeSprites[0]);
}

void ToggleController::StopLeader() {
    if (!stopMovement) return;
    // The halt runs as a routine of its own, so the flip does not wait for movementStopDelay.
    if (movementStopDelay > 0) Run(StopMovement());
    else Leader().StopPlayerMovement(false, false);
}

Routine ToggleController::StopMovement() {
    co_await Seconds(movementStopDelay);
    Leader().StopPlayerMovement(false, false);
}

// ---- What it does

void ToggleController::Flip() {
    // A reference into the record: turning it over changes what is saved, at once and before
    // swapDelay has passed.
    bool& isOn = toggleBase->toggleState;
    isOn = !isOn;
    SoundController& sounds = Sounds();
    // A missing picture for the new state leaves the old one in place.
    if (const Ref<Sprite> look = isOn ? onSprite : offSprite; look && mySpriteRenderer) mySpriteRenderer->sprite = look;
    if (const Ref<Clip> sound = isOn ? toggleOnSound : toggleOffSound) sounds.Play(sound, soundVolume);
    if (alternateSound) sounds.Play(alternateSound, alternateSoundVolume);
    if (needsPickAxe) sounds.Play(Cues::pickStrikes, 0.5f);
    if (isOn && secretLink && !secretLink->thisSecret->found) secretLink->SecretFound();
}

void ToggleController::FlipGroup() const { for (const Handle<Object>& thing : toggleGroup) if (thing) thing->SetActive(!thing->IsActive()); }

// Delay, spells and gems belong to this routine alone; PerformSwapNoIE goes straight to BringAbout
// and the triggers.
Routine ToggleController::PerformSwap() {
    if (swapDelay > 0) co_await Seconds(swapDelay);
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    Leader().ResetLongstride();
    if (hasGems) GF::CheckForGemChange(int(gemBoost));
    BringAbout();
    // A copy is walked, so that a trigger which changes the list cannot upset the loop.
    for (const Handle<TriggerController>& trigger : triggers.Copy()) {
        if (!trigger) continue;
        // PerformSwapNoIE itself starts every trigger in the list and is called once for each of
        // them: with two triggers, each is started twice.
        if (!triggerIE) { PerformSwapNoIE(); continue; }
        trigger->InitiateTriggerIfActive();
        if (trigger->disableAfterUseTrigger) trigger->object.SetActive(false);
    }
    if (reachesOthers > 0) Run(PassOn());
}

// Glass that breaks makes the glass beside it ring until it breaks too.
Routine ToggleController::PassOn() const {
    // The pause makes the breaking travel. If each pane reaches the next and has no swapDelay, the
    // second goes about 0.2 seconds after the first and the third about 0.4.
    co_await Seconds(0.2f);
    for (const Handle<Object>& beside : object.Parent()->Children()) {
        const Handle<ToggleController> other = beside->Get<ToggleController>();
        // The parent's children include this toggle itself. If it is a one-time toggle, Spend has
        // marked it used by now, and it is passed over like any neighbour that is already broken.
        if (!other || other->toggleBase->used || Distance(Vec2(beside->Position()), Vec2(object.Position())) > reachesOthers) continue;
        // Flip and PerformSwap are called directly, past the tests in Throw, since neither reach
        // nor a free hand matters to a neighbour.
        other->Flip();
        other->swapping_ = other->Run(other->PerformSwap());
    }
}

void ToggleController::PerformSwapNoIE() {
    BringAbout();
    for (const Handle<TriggerController>& trigger : triggers.Copy()) if (trigger) trigger->TriggerInitiate();
}

// The order matters: PayCoins needs a toggle that is not yet used, so Spend has to come after it.
void ToggleController::BringAbout() {
    FlipGroup();
    if (hasCoins && !toggleBase->used && toggleBase->coins > 0) PayCoins();
    // The default chance of 0.25 lets them out about one time in four.
    if (mySpawner && releaseCritters && Random::Real(0, 1) <= critterChance) ReleaseCritters();
    if (toggleBase->oneTime) Spend();
    const Handle<TriggerController> trigger = toggleBase->toggleState ? onTriggerController : offTriggerController;
    if (!trigger) return;
    if (alwaysEnableTrigger) trigger->object.SetActive(true);
    trigger->InitiateTriggerIfActive();
}

void ToggleController::PayCoins() {
    const int coins = toggleBase->coins;
    // The coin is only for show. The party is paid below even if the template cannot be found.
    if (const Handle<Object> coin = Content::Template("Prefabs/Effects/coin_pop_1-1")) Run(MoveCoin(coin->Copy(object.Position())));
    Sounds().Play(Cues::pickStrikes);
    PopUp{.text = std::to_string(coins), .over = object, .offset = {0.5f, 0.5f}, .color = {1, 235 / 255.f, 4 / 255.f, 1}}.Show();
    Party().goldCoins += coins;
}

// It rises until it is gone.
Routine ToggleController::MoveCoin(Handle<Object> thisCoin) {
    const Vec3 goal = object.Position() + Vec3(0, 2);
    // At 3 units a second it climbs the 2 units in about two thirds of a second, then stays at the
    // goal. The loop ends only when the coin object is gone, which empties the handle.
    while (thisCoin) {
        thisCoin->SetPosition(MoveTowards(thisCoin->Position(), goal, 3 * Time::frame));
        co_await NextFrame;
    }
}

void ToggleController::ReleaseCritters() const {
    mySpawner->asSpell = false;
    mySpawner->effectName.clear();
    mySpawner->player = object;
    mySpawner->spawnInterval = 0;
}

// Nothing here takes the used mark back, so a spent toggle stays spent on later visits, when
// Created turns its collider off again.
void ToggleController::Spend() {
    toggleBase->used = true;
    CountPot();
    Show(highlighter, false);
    if (mainCollider) mainCollider->SetEnabled(false);
}

void ToggleController::CountPot() const {
    // The exchange tests and sets the mark in one step. Both Created and Spend may call this, yet
    // each record counts once.
    if (!addToCallorPottery || std::exchange(toggleBase->addedToCallorPottery, true)) return;
    if (const Handle<AchievementController> achievements = Tracker::ST->achievementController) achievements->TestAchivement("ACH_BREAK_CALLORS_POTTERY");
}
