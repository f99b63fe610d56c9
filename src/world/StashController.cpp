/*
 * Runs one container of a scene, from its first filling to the press that opens it. Created looks
 * for a saved record under the object's name and scene, and either takes it over or fills a new
 * one; Start then fixes its place and enters it among the scene's containers. What must last is in
 * stashBase, which Created may swap for a saved or listed record, so other methods read it afresh.
 * CheckChestInventory and SetSprite turn that record into pictures, collider and light.
 * OnMouseDown opens what is within reach, and OnMouseUp sends the leader towards it.
 */
#include "world/StashController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "platform/Camera.h"
#include "input/ShowKeyController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Object.h"
#include "platform/Random.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Values.h"
#include "presentation/SoundController.h"
#include "rules/ItemText.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "ui/SystemTimer.h"
#include "ui/UIState.h"
#include "world/DisarmController.h"
#include "world/Nearby.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/SubStashController.h"
#include "world/TrapController.h"
#include <cmath>

DESCRIBE(StashController, RegisterItems, CheckChestInventory, SetVisiblity, TestVisibility);

std::string StashController::Problem(const Object*) const { return ItemText::ProblemIn(genericItems); }

// ---- Coming into the scene

void StashController::Created() {
    if (!boxCollider) boxCollider = Get<BoxCollider>();
    if (!mySpriteRenderer && !dropStash) mySpriteRenderer = Get<SpriteRenderer>();
    if (mySpriteRenderer) filledLayerName = Layers::Name(mySpriteRenderer->object.Layer());
    emptyLayerName = "Default";
    const Handle<SceneController> scene = SceneController::sceneController;
    // Leaving here keeps sceneController unset, and Start does nothing without it.
    if (noAwakeUntilReady || stashBase->noAwakeUntilReady || !scene) return;
    stashBase->myItems.Clear();
    // Copied before the first filling or TakeOver can change genericItems. SetSprite goes back to
    // these texts when chance is to draw anew.
    originalItemNames = genericItems.Copy();
    sceneController = scene;
    stashBase->stashName = object.name + "/" + scene->sceneAbbrev;

    // A carried chest has no place, so it is neither looked up in the scene's records nor added to
    // them.
    const Ref<SceneBase> place = dropStash ? nullptr : scene->thisScene;
    if (const Ref<StashBase> saved = place ? Named::Last(place->sceneStashes, &StashBase::stashName, stashBase->stashName) : nullptr) TakeOver(saved);
    else {
        if (place) place->sceneStashes.Add(stashBase);
        FillForTheFirstTime();
    }
    if (place && stashBase->regenerate) ShareRecord();
    if (stashBase->animated && stashBase->empty) {
        if (anim) anim->SetEnabled(false);
        ShowEmpty();
    }
    // Written only now, because TakeOver and ShareRecord may both have put another record into
    // stashBase.
    stashBase->originalItemNames = originalItemNames;
    stashBase->dropStash = dropStash;
    if (lockDifficulty == 0) lockDifficulty = stashBase->lockDifficulty;
    SetVisiblity();
    if (stashBase->found) CountOre();
}

void StashController::TakeOver(const Ref<StashBase>& saved) {
    foundThisStash = true;
    // The things are made again from the record below, so those already lying in the container
    // would be there twice.
    if (itemContainer) for (const Handle<Object>& thing : itemContainer->Children()) thing->DestroyNow();
    if (stashBase->regenerate && !saved->regenerate) {                      // when the game was saved, it did not grow back yet
        saved->regenerate = true;
        saved->stayOpen = stashBase->stayOpen;
        saved->daysToRegrow = stashBase->daysToRegrow;
    }
    stashBase = saved;
    const bool isPot = object.name.find("Brew") != std::string::npos;       // it holds what was put into it, whatever its texts say
    if (!isPot) {
        // The order matters: surplus items go first, then random texts become what was drawn, then
        // the kinds held are registered. Only after that can CheckForNewItems tell which texts
        // never had anything.
        CheckForOverflowItems();
        if (!saved->randomItems) saved->randomItems = newList;
        BackfillRandomItemsList();
        // Fewer kinds on record than texts, say 3 for 5, means that some may not have been
        // registered yet.
        if (saved->recordedItems.Count() < genericItems.Count() && !saved->regenerate) RegisterItems();
        saved->myItems.AddAll(CheckForNewItems());
    }
    // The items added just above are in the record by now, so GenerateItems makes things for them
    // too. A pot with nothing on record is filled from its texts instead.
    if (isPot && saved->myItems.IsEmpty()) GenerateStringItems();
    else GenerateItems(saved);
    CheckChestInventory();
}

void StashController::FillForTheFirstTime() {
    // The fixed slots are a fallback: a single text in genericItems is enough to leave them out.
    if (genericItems.IsEmpty()) genericItems.AddAll(alwaysFilledSlots);
    if (randomGold) GenerateRandomGold();
    GenerateStringItems();
    CheckChestInventory();
    RegisterItems();
}

// What grows back is also in the list of its kind, from which it grows while the party is elsewhere.
void StashController::ShareRecord() {
    SceneBase& place = *sceneController->thisScene;
    // An Item that regrows in real time gets no list here; Start gives it a timer instead. Monster
    // and Secret have no list either.
    const bool isThing = m_StashType == StashType::Item && stashBase->hoursToRegrowRealtime == 0;
    List<Ref<StashBase>>* const list = m_StashType == StashType::Ingredient ? &place.plantStashes : m_StashType == StashType::Ore ? &place.oreStashes : isThing ? &place.itemStashes : nullptr;
    if (!list) return;
    if (!*list) *list = newList;
    // The record already in the list wins over this one, so that the container shows the growth of
    // the very record that the list holds.
    if (const Ref<StashBase> known = Named::First(*list, &StashBase::stashName, stashBase->stashName)) stashBase = known;
    else list->Add(stashBase);
}

void StashController::Start() {
    if (!sceneController) return;
    thePlayer = Tracker::ST->player;
    const Vec3 place = object.Position();
    roundedPos = place;
    // A pivot of 16 adds nothing and a pivot of 4 adds 12 * 0.03125 = 0.375. MayBeOpened measures
    // the distance from this point, not from the object's own position.
    if (const Ref<Sprite> sprite = mySpriteRenderer ? mySpriteRenderer->sprite : nullptr) roundedPos.y += (16 - sprite->pivot.y) * 0.03125f;      // the middle of its tile
    stashBase->myXLoc = place.x;
    stashBase->myYLoc = place.y;
    if (!dropStash) sceneController->allStashControllers.Add(*this);
    if (stashBase->hoursToRegrowRealtime != 0 && !myTimer) myTimer = SystemTimer::Over(*this);
}

// ---- In view or not

static constexpr Nearby<StashController> inView{&SceneController::nearbyStashes, &SceneController::nearbyStashController};

void StashController::BecameVisible() {
    inView.Enter(*this);
    SetEnabled(true);
    SetSprite(true);
}

void StashController::BecameInvisible() {
    inView.Leave(*this);
    SetEnabled(false);
}

// ---- How it looks

bool StashController::HoldsThings() const {
    // Handles in the list can be empty, so its count alone does not tell whether something is
    // left.
    for (const Handle<Object>& thing : itemsInContainer) if (thing) return true;
    return false;
}

// A chest that is carried along keeps its own picture.
void StashController::ShowBody(const Ref<Sprite>& sprite) { if (mySpriteRenderer && !dropStash) mySpriteRenderer->sprite = sprite; }

void StashController::ShowEmpty() {
    ShowBody(emptySprite);
    if (mySpriteMask) mySpriteMask->sprite = emptySprite;
    if (myShadowSpriteRenderer) myShadowSpriteRenderer->sprite = emptySprite;
}

void StashController::ShowLight() {
    const Ref<Sprite> shown = mySpriteRenderer ? mySpriteRenderer->sprite : nullptr;
    // Goes by the picture shown at this moment, so it has to be called after the body's sprite has
    // been set.
    Show(stashLight, shown && (shown == threeQuarterSprite || shown == fullSprite));
}

// Whoever has been in it knows of it. The secret may not have had its first step yet.
void StashController::MarkSecret() const {
    if (!stashBase->hasBeenOpened || !secretLink) return;
    secretLink->Created();
    secretLink->thisSecret->found = true;
}

bool StashController::TestVisibility() const {
    const Vec3 place = Leader().mainCamera->WorldToViewport(object.Position());
    // Until the scene has finished loading, everything counts as in view. After that 1.2 passes
    // and 1.5 does not.
    return !Scene().finishedLoading || (std::abs(place.x) < 1.5f && std::abs(place.y) < 1.5f);
}

void StashController::SetVisiblity() {
    StashBase& record = *stashBase;
    // The picture may sit on another object. That object then gets a component that points back
    // here, and the check of subStashController keeps it to one.
    if (mySpriteRenderer && &mySpriteRenderer->object != &object && !subStashController) {
        subStashController = mySpriteRenderer->object.Add<SubStashController>();
        subStashController->myParentStashC = *this;
    }
    MarkSecret();
    if (mySpriteRenderer && !dropStash) mySpriteRenderer->SetEnabled(!record.hidden);
    if (boxCollider) boxCollider->SetEnabled(!record.hidden && !record.empty);
    if (object.ChildCount() > 2) object.Child(2)->SetActive(!record.hidden && !(record.empty && noShadowOnEmpty));       // its shadow, or its wall
    // Only switches the glow on; CheckChestInventory switches it off when the container runs
    // empty.
    if (record.found && !record.empty) Show(highlighter, true);
}

void StashController::CheckChestInventory() {
    StashBase& record = *stashBase;
    if (record.buried) return;
    const bool isBare = !HoldsThings() && record.goldCoins < 1;
    // Without changeOnEmpty a bare container is not marked empty, so its collider stays as it was
    // and it can still be pressed.
    if (isBare && changeOnEmpty) {
        record.empty = true;
        if (boxCollider) boxCollider->SetEnabled(false);
        Show(highlighter, false);
        if (anim) anim->SetEnabled(false);
    }
    MarkSecret();

    const bool standsOpen = record.open || (record.stayOpen && record.hasBeenOpened);
    // Gold alone counts as content: with 5 coins and no things, an open chest shows
    // openNotEmptySprite. A missing sprite leaves the picture as it is.
    if (record.empty) ShowEmpty();
    else if (const Ref<Sprite> look = !standsOpen ? closedSprite : isBare ? emptySprite : openNotEmptySprite) ShowBody(look);

    // Comes after the choice above, because the stage of growth overrides that picture.
    if (record.regenerate) SetSprite(true);
    if (object.ChildCount() > 2 && (record.hidden || (record.empty && noShadowOnEmpty))) object.Child(2)->SetActive(false);
    ShowLight();
    if (filledLayerName == "NightEffect" && mySpriteRenderer) mySpriteRenderer->object.SetLayer(record.empty ? emptyLayerName : filledLayerName);
}

void StashController::SetSprite(bool) {
    StashBase& record = *stashBase;
    if (!record.regenerate) return;
    // Rounds down to quarters, so 0.6 and 0.74 both give 0.5 and the comparisons below can be
    // exact.
    const auto quarters = [](float grown) { return std::floor(grown * 4) / 4; };
    stashRegen = quarters(record.growthTimer);
    const float inTimePlayed = quarters(record.growthTimerRealtime);
    // Later stages overwrite earlier ones: with growthTimer at 0.1 and growthTimerRealtime at 0.6,
    // the body turns empty here and half full on the next line. A real time of 0 must not count as
    // empty, or it would blank what grows by the other timer.
    if (stashRegen <= 0.25f || inTimePlayed == 0.25f) ShowEmpty();
    if (stashRegen == 0.5f || inTimePlayed == 0.5f) ShowBody(halfFullSprite);
    if (stashRegen == 0.75f || inTimePlayed == 0.75f) ShowBody(threeQuarterSprite);

    const bool isGrown = stashRegen == 1 || inTimePlayed >= 1;
    const bool isLookedInto = Tracker::ST->uiController && Shown().stashIsOpen;
    // Growth in real time, or items still on record, do not bring back the full picture while a
    // stash is open.
    const bool isFull = stashRegen == 1 || ((inTimePlayed >= 1 || !record.myItems.IsEmpty()) && !isLookedInto);
    // Unless regenIfVisible is set, it becomes full only in the scene's first half second, not
    // later while the party is there.
    if (isFull && (record.regenIfVisible || sceneController->withinFirstHalfSecond)) {
        ShowBody(fullSprite);
        // The full picture may be due to leftover items alone, so filling also asks for finished
        // growth. With maxItems at 10, 9 items are topped up and 10 are not.
        if (isGrown && (record.empty || record.myItems.Count() < maxItems)) {
            Refill();
            record.empty = false;
            if (boxCollider) boxCollider->SetEnabled(!record.hidden);
            if (inTimePlayed >= 1 && refreshRandomness) {
                // Follows Refill, so the original texts serve the next filling. The copy keeps
                // later changes to genericItems out of the record.
                genericItems = record.originalItemNames.Copy();
                record.randomItems = newList;
            }
        }
    }
    if (((record.open && !record.empty) || (record.stayOpen && record.hasBeenOpened)) && HoldsThings() && openNotEmptySprite) ShowBody(openNotEmptySprite);
    ShowLight();
}

void StashController::CountOre() {
    // The exchange sets the flag and returns its old value, so a vein is counted once per record,
    // though both Created and Open come here. For other types the flag is not touched.
    if (m_StashType != StashType::Ore || std::exchange(stashBase->oreRegistered, true)) return;
    ++Progress().statTracker->oreFound;
    Tracker::ST->achievementController->TestAchivement("ACH_FIND_ALL_ORES");
}

void StashController::CheckForControllerAssist(bool activateSet) {
    // Showing needs a controller in use; hiding goes through regardless, so no key stays lit after
    // a change of input.
    if (helperIndexs.IsEmpty() || (activateSet && !Saved().usingController)) return;
    const List<Handle<ShowKeyController>>& keys = Tracker::ST->uiJoystickController->showKeys;
    for (const int index : helperIndexs) if (index >= 0 && index < keys.Count() && keys[index]) keys[index]->Show(activateSet);
}

// ---- Pressed

bool StashController::IsUnseen() const { return stashBase->buried || stashBase->hidden; }

// With the default fields, a telekinesisRange of 3 gives 4.65 and one of 50 is cut to 20, giving
// 21.65. A negative range takes nothing away.
float StashController::Reach() const { return rangeToReach + Clamp(Tracker::ST->spellDetails->telekinesisRange, 0.f, telekinesisLimit); }

bool StashController::MayBeOpened() const {
    const UIState& shown = Shown();
    // A carried chest skips the tests of distance, spell and open stash.
    if (dropStash) return true;
    if (!Scene().TakesClicks() || Tracker::ST->spellDetails->castingSpell || shown.stashIsOpen) return false;
    return Distance(Vec2(Tracker::ST->player->Position()), Vec2(roundedPos)) <= Reach();
}

void StashController::OnMouseDown() {
    UIState& shown = Shown();
    if (Tracker::ST->uiJoystickController->dropDownOpen || Tracker::ST->mapController->inMap || IsOn(shown.inputScroll) || IsUnseen()) return;
    if (!dropStash && SceneController::sceneController->withinFirstHalfSecond) return;
    PlayerController& leader = Leader();
    // From here to CheckFlip everything happens before the test of reach, so even a press from too
    // far away turns the leader.
    if (Tracker::ST->spellDetails->etherwalkTimer < 1) Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    leader.ResetLongstride();
    leader.CheckFlip(object.Position().x, leader.object.Position().x, false);
    if (!MayBeOpened()) return;
    if (!stashBase->locked) Open();
    else if (!shown.stashIsOpen && shown.disarmController) shown.disarmController->Get<DisarmController>()->ShowLockOf(*this);
}

void StashController::Open() {
    UIState& shown = Shown();
    shown.Bags().OpenStash(stashBase, object, itemsInContainer);
    Variables().tutorialObject = object;
    // Has to precede CheckChestInventory: its MarkSecret sets found once hasBeenOpened is true,
    // and SecretFound would then be skipped.
    if (secretLink && !secretLink->thisSecret->found) secretLink->SecretFound();
    if (!openSound.IsEmpty()) Sounds().Play(openSound, Random::Whole(0, openSound.Count()), 0.5f);
    stashBase->found = true;
    CountOre();
    CheckChestInventory();
}

void StashController::OnMouseUp() {
    // Uses the same Reach as MayBeOpened, so the walk aims for a distance from which a press can
    // open it.
    if (!IsUnseen() && !stashBase->empty && (!stashBase->open || stashBase->stayOpen)) Leader().WalkUpTo(*this, Reach());
}
