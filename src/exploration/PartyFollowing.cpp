/*
 * Switches the party between following the leader and sitting around it. SpreadParty is the
 * toggle: if partySpread is set it calls GetUp, otherwise it calls SitDown, at once or after the
 * leader has walked to a rest spot. SitDown gives each member a seat and starts SpreadToRest;
 * GetUp calls them back and starts ReformGroup, which ends in PartyFollow. While they follow
 * outside the camp, the leader's object stands for the first member, whose own object is hidden.
 * Clicking is off from SitDown until ReformGroup is done. The last part handles attention signs
 * and gives the leader the looks of the first member.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/SwappedTextures.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// Measured flat, without depth, so that differences in z between figures do not count.
static float FromLeader(const Vec3 place) { return Distance(Vec2(Leader().object.Position()), Vec2(place)); }

// ---- Following

static void StandStill(EntityController& member, Vec3 goal) {
    // Ends any walk in progress. The object itself is not moved: callers place it first, and goal
    // only goes into pos.
    member.movementList.Clear();
    member.walkCounter = -1;
    member.anim->SetFloat("MoveX", 0);
    member.anim->SetBool("IsDead", false);              // the fallen are out of sight now, and sleep by the fire
    member.currentlyMoving = member.pickedRandomSpot = false;
    member.pos = goal;
    member.SetEnabled(true);
    member.followingPlayer = true;
}

// From the nearest monster that is awake. Those farther off do not matter.
static float Safety(Vec2 place) {
    // Four is the cap and also the answer without monsters. One that is 6 away counts as 4, one
    // that is 1.5 away as 1.5.
    float nearest = 4;
    for (const Handle<EntityController>& it : Scene().allEntities) {
        const bool isDanger = it && it->object.IsActive() && it->combatController && it->combatController->isMonster && !it->entityState->sleeping;
        if (isDanger) nearest = std::min(nearest, Distance(Vec2(it->object.Position()), place));
    }
    return nearest;
}

// As if the leader had come from where there is most room, behind it if possible: the others step aside there, so that
// nobody hides anybody, and away from monsters.
static List<Vec2> WayHere(int members) {
    const Vec2 here = Leader().object.Position();
    // Three steps of 0.25 for each follower and one to spare: four members want 9 * 0.25 + 0.25 =
    // 2.5, a single one 0.25.
    const float behind = Leader().mySpriteRenderer->flipX ? 1 : -1, spacing = 0.25f, wanted = float(members - 1) * 3 * spacing + spacing;
    Vec2 way;
    float most = 0, best = 0;
    // The order decides between equals, since a later side has to rank strictly higher. Straight
    // behind the leader wins if nothing beats it.
    for (const Vec2 side : {Vec2{behind, 0}, {behind, -1}, {behind, 1}, {0, -1}, {0, 1}, {-behind, -1}, {-behind, 1}, {-behind, 0}}) {
        const Vec2 step = side / Length(side);
        // The line reaches half a unit beyond what is wanted, because that much distance is kept
        // from a wall. With 2.5 wanted, a wall at 2.8 leaves 2.3 and one at 2 leaves 1.5.
        const auto wall = Physics::Line(here, here + step * (wanted + 0.5f), Leader().joyMask);
        const float room = wall ? Distance(here, wall->point) - 0.5f : wanted;
        // Room and safety weigh the same. A free side without monsters ranks 2.5 + 4 = 6.5; a
        // monster 1 away from its end brings it down to 3.5, less than a quiet side with a room of
        // 1.5.
        const float rank = room + Safety(here + step * room);
        if (room <= 0 || rank <= best) continue;
        best = rank;
        most = room;
        way = step;
    }
    // Starts at the leader and goes backwards in steps of 0.25, so a room of 2.5 gives eleven
    // points. If no side has room, the leader's own place is the only one.
    const List<Vec2> trail{here};
    for (float back = spacing; back <= most; back += spacing) trail.Add(here + way * back);
    return trail;
}

void PartyController::PartyFollow() {
    if (partyMembers.IsEmpty()) return;
    const bool camps = Camps();
    const Vec3 here = Leader().object.Position();
    // In camp the first member sits there itself; on the way the leader's object stands for it.
    const bool standsForFirst = !camps && !Progress().savedInCamp;
    // Otherwise the first member would be seen twice, as itself and as the leader.
    if (standsForFirst) partyMembers[0]->SetActive(false);
    Leader().followList = WayHere(partyMembers.Count());
    // The flag counts as 1, so the loop skips the first member when the leader stands for it.
    for (int i = standsForFirst; i < partyMembers.Count(); ++i) {
        Object& member = *partyMembers[i];
        member.SetActive(true);
        // Members close by keep their place, so that they do not jump; the others are fetched to
        // the leader.
        if (FromLeader(member.Position()) > 1.89f) member.SetPosition(here);
        StandStill(*allCharacterControllers[i], member.Position());
        if (!camps && !allCharacterStats[i]->Stands()) member.SetActive(false);
    }
    // Of all who stand on one place the last to appear is seen: that is the leader.
    if (Leader().mySpriteRenderer->IsEnabled()) {
        Leader().mySpriteRenderer->SetEnabled(false);
        Leader().mySpriteRenderer->SetEnabled(true);
    }
}

// Clears only the flag. Paths and positions stay as they are.
void PartyController::PartyStop() { for (const Handle<EntityController>& member : allCharacterControllers) member->followingPlayer = false; }

// Brings in one member, at the leader or, if an object of the same name waits in the hero
// container, where that one stands. Its pos is the leader's place in both cases.
void PartyController::SingleFollow(Handle<Object> member) {
    const Vec3 here = Leader().object.Position();
    member->SetActive(true);
    member->SetPosition(here);
    const Handle<ContainerDataHandler> containers = Scene().containerDataHandler;
    if (const Handle<Object> waiting = containers ? containers->heroContainerTransform : nullptr)
        for (const Handle<Object>& hero : waiting->Children()) if (hero->name == member->name) member->SetPosition(hero->Position());
    StandStill(*member->Get<EntityController>(), here);
}

// ---- Sitting down

void PartyController::SpreadParty(int direction, const std::string& stance, int xToFace, bool leavePlayerActive) {
    if (partySpread) return GetUp();
    // Sneaking ends before anybody walks or sits.
    if (Leader().myEntityController->entityState->sneaking) Leader().StealthBypass(false);
    const Handle<Object> spot = FindRestSpot();
    if (!spot) { SitDown(direction, stance, leavePlayerActive); return; }
    Leader().clickPointFloat = spot->Position();
    Leader().GoToLocation(true);
    // partySpread is still false while the leader walks there; SitDown sets it on arrival.
    Run(RestOnceInPlace(spot->Position(), direction, stance, xToFace, leavePlayerActive));
}

// "RestSpot/3.5" draws the party from so far away, but not from itself.
Handle<Object> PartyController::FindRestSpot() const {
    const Handle<Object> others = Scene().containerDataHandler ? Scene().containerDataHandler->otherObjectsTransform : nullptr;
    if (!others) return {};
    for (const Handle<Object>& spot : others->Children()) {
        if (spot->name.find("RestSpot") == std::string::npos) continue;
        const std::vector<std::string_view> parts = Parts(spot->name);
        const float distance = FromLeader(spot->Position());
        // Takes the first spot in reach, not the nearest. With 3.5 in its name it draws from 2
        // away but not from 4, and a spot without a number never draws.
        if (parts.size() > 1 && distance != 0 && GF::FixParse(parts[1]) >= distance) return spot;
    }
    return {};
}

// The stance is taken by value because the routine goes on after its caller has returned; a
// reference could be dead by then.
Routine PartyController::RestOnceInPlace(Vec3 restPosition, int direction, std::string stance, int, bool leavePlayerActive) {
    const Held field = Scene().clickingDeactivated.Hold();
    // Where the way ends early, that place has to do.
    while (FromLeader(restPosition) >= 0.00001f && Leader().walkCounter != -2 && !Leader().movementList.IsEmpty()) {
        // Looks again each frame until the leader is there, has no path left, or its walkCounter
        // is -2.
        Log::Line("Mooo");
        co_await EndOfFrame;
    }
    if (!partySpread) SitDown(direction, stance, leavePlayerActive);        // unless a script was quicker
}

// Gives the members, in their order, the first tile around the leader that is still free and can
// be reached, so seat i belongs to member i.
std::vector<Vec3> PartyController::FindSeats() const {
    std::vector<Vec3> free(GF::surroundingTiles.begin(), GF::surroundingTiles.end()), seats;
    const Vec3 here = Leader().object.Position();
    for (int i = 0; i < partyMembers.Count(); ++i) {
        const auto seat = std::ranges::find_if(free, [&](Vec3 offset) {
            // A tile is blocked if something in ignoreMask lies between it and the leader, unless
            // the name of what was hit contains "_OR".
            const auto hit = Physics::Line(here, here + offset, ignoreMask);
            return !hit || hit->Thing().name.find("_OR") != std::string::npos;
        });
        // All or nothing: if one member finds no seat, the list is empty and SitDown gives up.
        if (seat == free.end()) return {};
        seats.push_back(here + *seat);
        // A tile once given away must not be offered to the next member.
        free.erase(seat);
    }
    return seats;
}

static void SendTo(EntityController& member, Vec3 goal) {
    // Sets goal and walking state but does not move the object, so the controller has to be
    // enabled to carry it there.
    member.SetEnabled(true);
    member.pos = goal;
    member.waitCounter = 500000;                    // it does nothing of its own meanwhile
    member.animDelay = 1;
    member.anim->SetFloat("MoveX", 1);
    member.currentlyMoving = true;
    member.CheckFlip(goal.x, member.object.Position().x);
}

bool PartyController::SitDown(int direction, const std::string& stance, bool leavePlayerActive) {
    instantSpread = false;
    const std::vector<Vec3> seats = FindSeats();
    // Nobody has been moved and clicking still works at this point, so a failed attempt leaves the
    // party as it was.
    if (seats.empty()) return false;
    Log::Line("Found seats for the entire party");
    Shown().ToggleButtonLineup();
    // They end at different times: GetUp clears partySpread at once, ReformGroup allows clicking
    // again when all are back.
    partySpread = Scene().clickingDeactivated = true;
    Shown().SetWorldSpeed();
    // The short wait in this routine lets the loop below set every goal before the members are
    // turned towards it.
    Run(SpreadToRest(direction, stance, leavePlayerActive));
    for (int i = 0; i < partyMembers.Count(); ++i) {
        EntityController& member = *allCharacterControllers[i];
        member.followingPlayer = false;
        // The leader's object stays in view for the first member, which therefore needs no seat
        // and is not sent.
        if (leavePlayerActive && i == 0) continue;
        if (allCharacterCC[i]->myWeapon) allCharacterCC[i]->myWeapon->SetActive(false);
        allCharacterCC[i]->SetEnabled(false);
        partyMembers[i]->SetActive(true);
        // Start comes before SendTo, so that the goal and walking state are written last.
        member.Start();
        SendTo(member, seats[std::size_t(i)]);
        member.anim->SetFloat("AnimalWalkSpeed", member.walkAnimSpeed);
        member.animalMoveSpeed = member.walkSpeed;
        member.anim->SetBool("Constantly_Idling", false);
        if (!member.entityShadows) continue;
        member.entityShadows->Start();
        member.entityShadows->mySpriteRenderer->SetEnabled(true);
    }
    return true;
}

// Sends everybody back to the leader's place, which is where they are gathered even if the leader
// is hidden.
void PartyController::GetUp() {
    partySpread = false;
    for (const Handle<EntityController>& member : allCharacterControllers) {
        if (member->entityShadows && member->entityShadows->fakeRimLighting) member->entityShadows->fakeRimLighting->Start();
        member->anim->SetBool("Sitting", false);
        member->anim->SetBool("Sleeping", false);
        SendTo(*member, Leader().object.Position());
    }
    if (Leader().myShadowSpriteRenderer) Leader().myShadowSpriteRenderer->flipX = Leader().mySpriteRenderer->flipX;
    Run(ReformGroup());
}

void PartyController::ShowLeader(bool isShown) {
    // Switches what is drawn, not the leader's object, so its position can still be used while it
    // is hidden.
    PlayerController& leader = Leader();
    leader.mySpriteRenderer->SetEnabled(isShown);
    if (leader.myShadowSpriteRenderer) leader.myShadowSpriteRenderer->SetEnabled(isShown);
    if (leader.mySpriteMask) leader.mySpriteMask->SetEnabled(isShown);
    if (leader.myRimLighting && leader.myRimLighting->object.ChildCount() > 0) leader.myRimLighting->object.Child(0)->SetActive(isShown);
    const ToggleLight& light = *Tracker::ST->toggleLight;           // and what the leader carries
    // The torch returns with the leader only if it was burning. torchStatus itself is not touched,
    // so hiding the leader does not put it out.
    const bool isTorchSeen = isShown && light.torchStatus;
    if (Tracker::ST->torchImage) Tracker::ST->torchImage->SetEnabled(isTorchSeen);
    if (light.torchAnimation) light.torchAnimation->object.SetActive(isTorchSeen);
}

Routine PartyController::SpreadToRest(int direction, std::string stance, bool leavePlayerActive) {
    Meanwhile spreads(*this, &PartyController::spreading);
    // It was hidden while the leader walked and may have stayed behind; it should set out from
    // where the leader is seen.
    partyMembers[0]->SetPosition(Leader().object.Position());
    Leader().followList.Clear();
    co_await Seconds(0.01f);
    for (const Handle<EntityController>& member : allCharacterControllers) {
        member->mySpriteRenderer->SetEnabled(true);
        member->CheckFlip(member->pos.x, member->object.Position().x);
    }
    ShowLeader(leavePlayerActive);
    if (leavePlayerActive) {
        // The loop above switched on every member, so the first is hidden again while the leader
        // stands for it.
        allCharacterControllers[0]->mySpriteRenderer->SetEnabled(false);
        Log::Line("Leaving Player Active");
    }
    // Time to walk to the seats before they turn and take their stance.
    co_await Seconds(0.75f);
    for (const Handle<EntityController>& member : allCharacterControllers) {
        SpriteRenderer& body = *member->mySpriteRenderer;
        // 1 flips the figure, 2 does not, 0 turns it towards the leader, and other values leave it
        // as it walked.
        if (direction == 1 || direction == 2) body.flipX = direction == 1;
        else if (direction == 0) member->CheckFlip(Leader().object.Position().x, member->object.Position().x);
        for (const Handle<SpriteRenderer>& other : {Leader().mySpriteRenderer, Leader().myShadowSpriteRenderer, member->myShadowSpriteRenderer}) if (other) other->flipX = body.flipX;
        // "Blank" means no stance: the member just stands at its seat.
        if (stance != "Blank") member->anim->SetBool(stance, true);
        if (member->entityStats->myBuffer) member->entityStats->myBuffer->SetActive(false);
    }
    instantSpread = false;
    spreads.End();
    Log::Line("SPREADING!: ", spreading);
}

Routine PartyController::ReformGroup() {
    Meanwhile reforms(*this, &PartyController::spreading);
    Log::Line("REFORMING!");
    ShowLeader(true);
    if (Leader().myFakeRimLighterRenedrer) Leader().myFakeRimLighterRenedrer->SetEnabled(true);
    // The leader is visible again, so the first member disappears at once while the others are
    // still walking back.
    allCharacterControllers[0]->SetEnabled(false);
    partyMembers[0]->SetActive(false);
    Leader().combatSafety = 10;                     // nobody is attacked while the party gets up, and not at once afterwards
    // Time for the others to arrive. Whoever is still too far away afterwards is fetched by
    // PartyFollow.
    co_await Seconds(1);
    Shown().ToggleButtonLineup();
    for (const Handle<EntityController>& member : allCharacterControllers) {
        member->mySpriteRenderer->SetEnabled(true);
        // PartyFollow enables those it places again. Done in the other order, the followers would
        // stay switched off.
        member->SetEnabled(false);
    }
    PartyFollow();
    Scene().clickingDeactivated = false;
    reforms.End();
    Log::Line("SPREADING!: ", spreading);
}

// ---- Signs and looks

void PartyController::GenerateInterest() {
    const List<Ref<HeroBase>>& heroes = Saved()._heroBase;
    const Handle<Object> sign = Content::Template("Prefabs/Highlighters/Attention1");
    if (!sign) return;
    // Heroes and members share an index; the shorter list ends the loop.
    for (int i = 0; i < partyMembers.Count() && i < heroes.Count(); ++i) {
        if (!heroes[i]->unmetKeywords || heroes[i]->unmetKeywords.IsEmpty() || !allCharacterStats[i]->Stands()) continue;
        const Handle<Object> marker = sign->Copy(partyMembers[i]->Position());
        marker->SetParent(partyMembers[i]);
        marker->SetLocalScale({0.4f, 0.4f, 0.4f});
        marker->SetLocalPosition({0, 0.75f});
        // DeleteInterest finds a sign by this handle alone, so it has to run before new signs are
        // made, or the old ones remain.
        allCharacterControllers[i]->actionAlert = marker;
    }
}

void PartyController::DeleteInterest() { for (const Handle<EntityController>& member : allCharacterControllers) if (member->actionAlert) member->actionAlert->Destroy(); }

void PartyController::SwapPlayerSprites() {
    PlayerController& leader = Leader();
    EntityController &body = *leader.myEntityController, &first = *allCharacterControllers[0];
    if (leader.tempLight) leader.tempLight->Destroy();
    // Cleared as well, so that a first member without a light leaves the leader with none.
    leader.tempLight = {};
    if (first.enhanceLight) {
        leader.tempLight = first.enhanceLight->object.Copy(leader.object.Position(), leader.object);
        // Centred on the leader; only the depth of the original is kept.
        leader.tempLight->SetLocalPosition({0, 0, first.enhanceLight->object.LocalPosition().z});
    }
    // Leader and body both hold the sheet, so both have to change together.
    leader.mySprites = body.mySprites = first.mySprites;
    if (!first.mySprites.IsEmpty()) leader.mySpriteRenderer->sprite = first.mySprites[0];      // its animation goes on with this sheet
    // Started again after the change of sheet, so that the palette is set up with the new sprites
    // in place.
    if (const Handle<SwappedTextures> palette = leader.Get<SwappedTextures>()) palette->Start();

    const EntityStats& stats = *allCharacterStats[0];
    leader.anim->SetBool("Player64", stats.pixel64);
    // Animator and stats both carry this size flag and must agree with the first member.
    body.entityStats->pixel64 = stats.pixel64;
    if (leader.myRimLighting) {
        leader.myRimLighting->weaponDistanceMult = stats.rimLightMoveSpeed;
        leader.myRimLighting->bigMod.y = stats.pixel64 ? -0.075f : 0;
    }
    Shown().Bags().TriggerLvlTabs();
}

void PartyController::TogglePartyColliders(bool value) { for (const Handle<EntityController>& member : allCharacterControllers) if (member->myCollider) member->myCollider->SetEnabled(value); }
void PartyController::SetSoundBlend(AudioSource& source, int blendNum) { source.spatialBlend = float(blendNum); }
