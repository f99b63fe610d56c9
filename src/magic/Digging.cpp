/*
 * Lets the leader find and dig up buried containers and levers. CheckForBuriedStash and
 * CheckForBuriedToggle look only under the leader's feet, while TalentZezu starts a search: two
 * steps aside with digging, then a walk to the nearest buried thing and a last dig that turns it
 * up. If nothing is near, luck may create a new container. During the search a Digger holds clicks
 * off and restores the leader when it goes out of scope, so each early end of the routine cleans
 * up too.
 */
#include "core/GFLookups.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/AbilityDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"

// Something under the ground that is in view: a container or a lever.
struct AbilityDetails::Buried {
    // At most one of the two handles is set; with neither, Thing() is null and nothing was found.
    Handle<StashController> stash;
    Handle<ToggleController> toggle;
    // Doubles as the bound for the search: FindBuried takes only what is nearer than this, then
    // lowers it to the distance found.
    float distance = 8;                             // nothing farther away is found
    Handle<Object> Thing() const { return stash ? Handle<Object>(stash->object) : toggle ? Handle<Object>(toggle->object) : nullptr; }
};

static float FromLeader(const Object& thing) { return Distance(Vec2(thing.Position()), Vec2(Leader().object.Position())); }

// ---- Under the leader's feet

static void Open(StashController& stash) {
    // No longer buried, so the searches here pass it over from now on. The flags are set before
    // visibility and contents are brought up to date.
    stash.stashBase->buried = false;
    stash.stashBase->open = true;
    stash.SetVisiblity();
    stash.CheckChestInventory();
}

static void Throw(ToggleController& toggle) {
    // Cleared first, so that the lever is already above ground when it is thrown.
    toggle.toggleBase->buried = false;
    toggle.Throw();
}

static void SoundFound() {
    Sounds().Play(Cues::treasureIsFound, 0.5f);
}

bool AbilityDetails::CheckForBuriedStash() {
    for (const Handle<StashController>& stash : Scene().nearbyStashController) {
        // Only what is less than 1 away counts as underfoot. The first match is dug up and ends
        // the search, even if another lies nearer.
        if (!stash || !stash->stashBase->buried || FromLeader(stash->object) >= 1) continue;
        Open(*stash);
        SoundFound();
        return true;
    }
    return false;
}

bool AbilityDetails::CheckForBuriedToggle() {
    for (const Handle<ToggleController>& toggle : Scene().nearbyToggleController) {
        if (!toggle || !toggle->toggleBase->buried || FromLeader(toggle->object) >= 1) continue;
        Throw(*toggle);
        SoundFound();
        return true;
    }
    return false;
}

Routine AbilityDetails::CheckForStashDelayed() {
    // Waiting for the end of the frame lets a container made in this frame take its place among
    // those nearby.
    co_await EndOfFrame;
    CheckForBuriedStash();
}

// ---- What nobody has buried

Handle<StashController> AbilityDetails::CreateBuriedStash(Vec3 createHere, const std::string& stashName) {
    const Handle<Object> made = Content::Template("Prefabs/Items/buried_stash_1")->Copy(createHere, Scene().stashContainer);
    made->name = stashName;
    const Handle<StashController> stash = made->Get<StashController>();
    // The settings and contents are put in before Created() is called, so the container is
    // complete by then.
    stash->stashBase->noAwakeUntilReady = false;
    stash->PrepNewStash(1, Scene().sceneLevel, Variables().stashBuriedPotentials);
    stash->Created();
    return stash;
}

std::string AbilityDetails::GenerateBuriedStashName() const {
    for (;;) {
        const std::string name = GF::GenerateDynamicName("DynamicBuriedStash_");
        bool isTaken = false;
        // Only the first part of a stored name is compared, as more may follow it there. New names
        // are drawn until one is free in this scene.
        for (const Ref<StashBase>& known : Scene().thisScene->sceneStashes) isTaken |= Parts(known->stashName)[0] == name;
        if (!isTaken) return name;
    }
}

// ---- The dog

void AbilityDetails::TalentZezu() {
    const Layers walls = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "Gates", "Holding", "TransparentFX", "HeroBlocker"});
    // Digging is refused while the leader's tile, rounded to the grid, touches one of these
    // layers.
    if (Physics::At(HalfEven(Vec2(Leader().object.Position())), walls)) {
        Sounds().Play(Cues::manSpeaks);
        return;
    }
    // The leader is halted first, as the search steers the walking itself.
    Leader().StopPlayerMovement(true, false);
    Run(TalentZezuCycle());
}

// Clicks are off until the search is over, however it ends.
struct Digger {
    // Scene and leader are kept as handles, so the destructor can tell whether they still exist
    // before it writes to them.
    Handle<SceneController> scene = Scene();
    Handle<PlayerController> leader = Leader();
    // Clicks stay deactivated as long as this member lives.
    Held field = Scene().clickingDeactivated.Hold();
    Digger() { scene->searching = true; }
    ~Digger() {
        if (scene) scene->searching = false;
        if (!leader) return;
        // StepAside and Dig change both speeds; these are the usual values.
        leader->moveSpeed = 3.5f;
        leader->anim->speed = 1;
    }
    bool IsGone() const { return !scene || !leader; }               // to another place, or into another game
};

// Here and there, then where something smells of having been buried. Where nothing does, luck may help.
Routine AbilityDetails::TalentZezuCycle() {
    // It has to live for the whole routine: its destructor is what ends the search.
    const Digger digger;
    for (int steps = 0; steps < 2; ++steps) {
        StepAside();
        Leader().currentlyMoving = true;
        co_await Seconds(0.5f);
        // The scene or the leader may have gone during a wait, so this is asked after each one
        // before either is touched.
        if (digger.IsGone()) co_return;
        const Routine digs = Dig(0.9f);
        co_await digs;
        if (digger.IsGone()) co_return;
    }
    Buried found = FindBuried();
    if (!found.Thing() && !digger.scene->inCombat) {
        // The hero is already on the way to this tile when luck is tried, so a new container lies
        // where he is going.
        const Vec3 place = StepAside();
        const int slot = Parser::GetHeroIndex("Zezu");
        // The roll runs from 1 to 100, as the upper bound is left out. With a dig chance of 0 it
        // takes 91 or more, 10 in 100; with 20 it takes 71 or more, 30 in 100. A slot below zero
        // means that he was not found among the heroes.
        if (slot >= 0 && Party().allCharacterStats[slot]->modDigChance + float(Random::Whole(1, 101)) > 90) found.stash = CreateBuriedStash(place, GenerateBuriedStashName());
    }
    if (const Handle<Object> thing = found.Thing()) {
        const Vec3 place = thing->Position(), here = Leader().object.Position();
        EntityController& body = *Leader().myEntityController;
        // The way is tried from both ends, and one success is enough.
        if (GF::TestRun(false, here, place, body, 99) || GF::TestRun(false, place, here, body, 99)) {
            const Routine walks = WalkTo(place);
            co_await walks;
            // WalkTo also ends when the way is blocked or a fight begins, so arrival is checked
            // before digging.
            if (!digger.IsGone() && !digger.scene->inCombat && Distance(Vec2(Leader().object.Position()), Vec2(place)) < 0.1f) {
                const Routine digs = Dig(1);
                co_await digs;
                // A fight may break out during this last second as well; then the thing stays
                // buried.
                if (!digger.IsGone() && !digger.scene->inCombat) TurnUp(found);
            }
        }
    }
}

// A lever has to be nearer than a container.
AbilityDetails::Buried AbilityDetails::FindBuried() const {
    // Containers are compared first and levers against the best of them. With both 3 away the
    // container is kept; a lever at 2.9 would replace it.
    Buried nearest;
    for (const Handle<StashController>& stash : Scene().nearbyStashController)
        if (stash && stash->stashBase->buried && FromLeader(stash->object) < nearest.distance) nearest = {stash, {}, FromLeader(stash->object)};
    for (const Handle<ToggleController>& toggle : Scene().nearbyToggleController)
        if (toggle && toggle->toggleBase->buried && FromLeader(toggle->object) < nearest.distance) nearest = {{}, toggle, FromLeader(toggle->object)};
    return nearest;
}

void AbilityDetails::TurnUp(Buried found) {
    // The thing may have vanished while the leader walked and dug.
    if (!found.Thing()) return;
    Variables().tutorialObject = found.Thing();
    if (found.stash) Open(*found.stash);
    else Throw(*found.toggle);
    SoundFound();
}

Routine AbilityDetails::Dig(float seconds) {
    PlayerController& leader = Leader();
    // StepAside slows the leader down, so the walking speed is put back here.
    leader.moveSpeed = 3.5f;
    leader.anim->speed = 1.1666666f;
    leader.anim->SetFloat("MoveX", 0);
    leader.anim->SetBool("Working", true);
    Sounds().Play(Cues::digs);
    co_await Seconds(seconds);
    leader.anim->SetBool("Working", false);
}

// Until he is there, or cannot come nearer
Routine AbilityDetails::WalkTo(Vec3 place) {
    PlayerController& leader = Leader();
    // The goal has to be set before GoToLocation is called, and old actions are dropped so that
    // they do not run on arrival.
    leader.clickPointFloat = place;
    leader.ForgetActions();
    leader.GoToLocation(true);
    // One frame passes before currentlyMoving is looked at, so that the walk can begin.
    co_await NextFrame;
    while (leader.currentlyMoving && !Scene().inCombat) co_await NextFrame;
}

// On one of the free tiles around, but never on what lies about. Without one he stays.
Vec3 AbilityDetails::StepAside() {
    PlayerController& leader = Leader();
    const Vec2 here = HalfEven(Vec2(leader.object.Position()));
    const Layers walls = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "Gates", "TransparentFX", "HeroBlocker"});
    const List<Vec2> free(newList);
    for (const Vec2 tile : GF::GetSpiralNum(1, here.x, here.y, 0, true, false)) {
        bool isFree = !Physics::IsBlocked(here, tile, walls);
        // A tile counts as taken if a container lies within 0.01 of it, buried or not.
        for (const Handle<Object>& stash : Scene().stashContainer->Children()) isFree &= Distance(Vec2(stash->Position()), tile) > 0.01f;
        if (isFree) free.Add(tile);
    }
    List<Vec2> step(newList);
    // With no free tile the list stays empty and the wandering gets no step.
    if (!free.IsEmpty()) step.Add(free[Random::Whole(0, free.Count())]);
    leader.moveSpeed = 2.5f;
    leader.anim->speed = 0.8333333f;
    const Vec3 goal = GF::ActivateWandering(leader.movementList, step, leader.walkCounter, leader.anim, leader.pos);
    // The counter matches the path handed over: 1 with a step, 0 without.
    leader.walkCounter = step.Count();
    return goal;
}
