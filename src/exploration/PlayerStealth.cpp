/*
 * Switches the party between sneaking and walking upright, and makes creatures run from the
 * leader. A switch goes through StealthBypass, which ends two spells, changes the looks and speed
 * of leader and members and then flips the hidden flag. Fright begins in CheckForFleeing: a clock
 * and a distance decide, and the creature either leaves for good or gets a random free tile from
 * TilesAhead. The sneaking flag joins both halves, for a sneaking leader frightens just those that
 * have spotted it.
 */
#include "exploration/PlayerController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/EntityShadow.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/Asked.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- Sneaking

void PlayerController::ToggleStealth(bool playSound) {
    // StealthBypass makes neither check, so a call to it switches even while clicks are refused or
    // a question is open.
    if (!Scene().TakesClicks() || WhatIsAsked() != Asked::Nothing) return;
    gameVariables->tutorialObject = Shown().stealthCenter;
    StealthBypass(playSound);
}

void PlayerController::StealthBypass(bool playSound) {
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    ResetLongstride();
    EntityState& state = *myEntityController->entityState;
    // The hidden flag chooses the branch, so it is flipped afterwards. The hide value comes last
    // and is worked out with both flags, hidden and sneaking, in their new state.
    if (state.hidden) WalkUpright(playSound);
    else Sneak(playSound);
    state.hidden = !state.hidden;
    myEntityController->CalulateHideValue(true);
}

void PlayerController::ShowStealth(int picture) {
    const List<Handle<Object>>& buttons = Shown().buttonLineUp;
    if (buttons.Count() <= FieldRow::Stealth || !buttons[FieldRow::Stealth] || picture >= stealthSprites.Count()) return;
    if (const Handle<Image> button = buttons[FieldRow::Stealth]->GetInChildren<Image>()) button->sprite = stealthSprites[picture];
}

static void Darken(const EntityController& creature, float amount, float sneaking) {
    if (!creature.entityShadows) return;
    creature.entityShadows->shadowFadeAmount = amount;
    creature.entityShadows->stealthMod = sneaking;
}

// Whoever lies behind, unseen, looks like the others when somebody helps it up.
static void FadeTo(EntityController& creature, float from, float to) {
    // A fade still running would go on writing the alpha. An inactive creature gets the end value
    // at once. Fade takes the target before the start.
    creature.fadeIE.Stop();
    if (creature.object.IsActiveInScene()) creature.fadeIE = creature.Run(creature.Fade(1, to, from));
    else creature.mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", to);
}

void PlayerController::Sneak(bool playSound) {
    if (playSound) Sounds().Play(Cues::somebodyHides, 0.5f);
    // The old stealthMod is read before Darken overwrites it: after WalkUpright has set 1, the
    // leader's shadow gets 0.5 and stealthMod becomes 0.1.
    Darken(*myEntityController, myEntityController->entityShadows ? myEntityController->entityShadows->stealthMod / 2 : 0, 0.1f);
    FadeTo(*myEntityController, 1, 0.5f);
    myEntityController->entityState->sneaking = true;
    // Speed and animation are halved together, 3.5 to 1.75 and 1 to 0.5, so the steps still fit
    // the pace.
    baseSpeed = 1.75f;
    anim->speed = 0.5f;
    ShowStealth(1);
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) {
        Darken(*member, 0.05f, 0.1f);
        FadeTo(*member, 1, 0.5f);
        member->entityState->sneaking = true;
    }
}

void PlayerController::WalkUpright(bool playSound) {
    Log::Line("Unstealthing");
    if (playSound) Sounds().Play(Cues::somebodyShows, 0.5f);
    Darken(*myEntityController, 1, 1);
    if (!enteringBattle) FadeTo(*myEntityController, 0.5f, 1);
    myEntityController->entityState->sneaking = false;
    baseSpeed = 3.5f;
    anim->speed = 1;
    ShowStealth(0);
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) {
        Darken(*member, 1, 1);
        if (enteringBattle) {
            // Without this stop a running fade would overwrite the full alpha set next.
            member->fadeIE.Stop();
            member->mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", 1);
        } else FadeTo(*member, 0.5f, 1);
        member->entityState->sneaking = false;
    }
}

// ---- The timid

void PlayerController::CheckForFleeing(EntityController& creature) {
    const EntityState& state = *creature.entityState;
    if (state.petrified || creature.taunted || creature.object.name == gameVariables->myVariables->petName) return;
    // Fear that a spell or talent has put into it is not measured anew.
    if (creature.isMonster && !creature.entityStats->isBoss && !state.fleeing) creature.SetFleeLevels();
    // fleeBalance is the radius of fright, compared with the distance below; at 0 or less the
    // creature fears nobody.
    if (creature.fleeBalance <= 0 || state.pursuing || (myEntityController->entityState->sneaking && !state.spottedPlayer)) return;
    // The clock runs on while the creature sleeps, so one that wakes may take fright without
    // delay.
    creature.fearTimer -= Time::frame;
    if (creature.fearTimer > 0 || state.sleeping) return;
    const Vec3 away = creature.pos - object.Position();
    fleeDistance = Length(away);
    if (fleeDistance >= creature.fleeBalance) return;
    // From 0, about ten frights of 0.1, at least a quarter of a second apart, bring fearLevel to
    // 1. With destroyOnFlee the next fright is the last.
    if (creature.destroyOnFlee == 1 && creature.fearLevel >= 1) { RunFarAway(creature, away); return; }
    creature.fearTimer = 0.25f;
    creature.fearLevel += 0.1f;
    creature.fleePositions.Clear();
    GenerateFleePositions(creature, creature.object.Position(), {away.x, away.y, -1});
}

// It is never seen again.
void PlayerController::RunFarAway(EntityController& creature, Vec2 away) {
    creature.StopMovement();
    creature.movementList.Clear();
    creature.fleePositions.Clear();
    creature.walkCounter = -1;
    // 25 seconds outlast the 5 until Destroy, so CheckForFleeing stops at the clock and chooses no
    // other goal.
    creature.fearTimer = 25;
    creature.waitCounter = 500;
    creature.pos = object.ToWorld({away * 30, -1});
    creature.CheckFlip(creature.pos.x, creature.object.Position().x);
    creature.animalMoveSpeed = 5;
    if (creature.canFly == 1)
        for (const Handle<SpriteRenderer>& picture : {creature.mySpriteRenderer, creature.myShadowSpriteRenderer}) if (picture) picture->sortingLayer = "Foreground";
    creature.TurnOffAnimations();
    creature.anim->SetBool("Fleeing", true);
    creature.object.Destroy(5);
    creature.entityState->removedAfterCombat = true;        // nor when the party comes back
}

void PlayerController::GenerateFleePositions(EntityController& creature, Vec3 location, Vec3 direction) {
    creature.fleePositions.AddAll(TilesAhead(location, direction));
    // Each pass returns or drops one blocked tile, so the loop ends. If no tile is left, the
    // creature gets no goal and is looked at again when its fearTimer has run out.
    while (!creature.fleePositions.IsEmpty()) {
        const int choice = Random::Whole(0, creature.fleePositions.Count());
        const Vec2 goal = creature.fleePositions[choice];
        if (Physics::At(goal, monsterIgnoreMask)) { creature.fleePositions.RemoveAt(choice); continue; }
        creature.currentlyMoving = true;
        creature.TurnOffAnimations();
        creature.actionOption = 4;
        creature.pickAction = true;
        creature.waitCounter = creature.waitTime;
        creature.chosenFleePosition = goal;
        return;
    }
}

static Box BoundsOf(const Object& thing) {
    const Handle<Collider> body = thing.Get<Collider>();
    return body ? body->Bounds() : Box::Around(thing.Position(), {1, 1});
}

// The scene has a camera that is turned away from the leader, and a field of tiles: the creature may run to those that it sees.
List<Vec2> PlayerController::TilesAhead(Vec3 location, Vec3 direction) const {
    const List<Vec2> tiles(newList);
    const SceneController& scene = **SceneController::sceneController;
    if (!scene.sweeperHolder || !scene.fleeBlocksTester) return tiles;
    const Vec3 here = object.Position(), way{direction.x + 0.5f, direction.y, direction.z};
    // The angle is measured from straight up, 0 to 180, and the creature's side of the leader
    // settles the sense. To the right, direction (2, 0, -1) gives 90 and a turn of 270; to the
    // left, (-2, 0, -1) gives 90 and 450, which is 90. The z of -1 keeps the length above 0, and
    // Clamp keeps rounding from pushing acos out of its range.
    const float angle = std::acos(Clamp(way.y / Length(way), -1.f, 1.f)) * 180 / 3.14159265f;
    const float turn = location.x > here.x ? 360 - angle : location.x < here.x ? angle + 360 : location.y <= here.y ? 180 : 0;
    scene.sweeperHolder->SetRotation(Turn::Degrees(turn));
    scene.sweeperHolder->SetPosition(location);
    scene.fleeBlocksTester->SetPosition({location.x + 0.5f, location.y + 0.5f, location.z});
    const Camera& eye = *scene.sweeperHolder->Child(0)->GetInChildren<Camera>();
    // A block out of sight rules out its tiles without a look at each.
    for (const Handle<Object>& block : scene.fleeBlocksTester->Child(0)->Children())
        if (eye.Sees(BoundsOf(*block)))
            for (const Handle<Object>& tile : block->Children()) if (eye.Sees(BoundsOf(*tile))) tiles.Add(tile->Position());
    return tiles;
}
