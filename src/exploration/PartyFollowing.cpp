#include "exploration/PartyFollowing.h"
#include "combat/CombatController.h"
#include "core/Parts.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PartyFollowing, PartyFollow, PartyStop, GenerateInterest, DeleteInterest, SwapPlayerSprites, TogglePartyColliders);

static PlayerController& Leader() { return *Tracker::ST->playerController; }
static float FromLeader(const Vec3 place) { return Distance(Vec2(Leader().object.Position()), Vec2(place)); }

// ---- Following

static void StandStill(EntityController& member, Vec3 goal) {
    member.movementList.Clear();
    member.walkCounter = -1;
    member.anim->SetFloat("MoveX", 0);
    member.currentlyMoving = false;
    member.pos = goal;
    member.SetEnabled(true);
    member.followingPlayer = true;
}

void PartyFollowing::PartyFollow() {
    if (partyMembers.IsEmpty()) return;
    const bool camps = Tracker::ST->toggleLight->camping;
    const Vec3 here = Leader().object.Position();
    int first = 0;
    if (!camps && !Tracker::ST->gameVariables->myVariables->savedInCamp) {
        partyMembers[0]->SetActive(false);
        first = 1;
    }
    for (int i = first; i < partyMembers.Count(); ++i) {
        Leader().followList.Clear();
        Leader().followList.Add(here);
        Object& member = *partyMembers[i];
        member.SetActive(true);
        if (FromLeader(member.Position()) > 1.89f) member.SetPosition(here);
        StandStill(*allCharacterControllers[i], member.Position());
        const EntityState& state = *allCharacterControllers[i]->entityState;
        if (!camps && (allCharacterCC[i]->isDead || state.dead || state.petrified)) member.SetActive(false);
    }
}

void PartyFollowing::PartyStop() { for (const Handle<EntityController>& member : allCharacterControllers) member->followingPlayer = false; }

void PartyFollowing::SingleFollow(Handle<Object> member) {
    const Vec3 here = Leader().object.Position();
    member->SetActive(true);
    member->SetPosition(here);
    if (const Handle<Object> waiting = SceneController::sceneController->containerDataHandler->heroContainerTransform)
        for (const Handle<Object>& hero : waiting->Children()) if (hero->name == member->name) member->SetPosition(hero->Position());
    StandStill(*member->Get<EntityController>(), here);
}

// ---- Sitting down

// A place made for it, nearby: "RestSpot/3.5" draws the party from so far away.
bool PartyFollowing::WalkToRestSpot(int direction, const std::string& stance, int xToFace, bool leavePlayerActive) {
    const Handle<Object> others = SceneController::sceneController->containerDataHandler->otherObjectsTransform;
    if (!others) return false;
    for (const Handle<Object>& spot : others->Children()) {
        if (spot->name.find("RestSpot") == std::string::npos) continue;
        const std::vector<std::string_view> parts = Parts(spot->name);
        const float distance = FromLeader(spot->Position());
        if (parts.size() < 2 || distance == 0 || GF::FixParse(parts[1]) < distance) continue;
        Leader().clickPointFloat = spot->Position();
        Leader().GoToLocation(true);
        Run(RestOnceInPlace(spot->Position(), direction, stance, xToFace, leavePlayerActive));
        return true;
    }
    return false;
}

std::vector<Vec2> PartyFollowing::FindSeats() const {
    std::vector<Vec2> free{{0, 0}, {-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}}, seats;
    const Vec2 here = Leader().object.Position();
    for (int i = 0; i < partyMembers.Count(); ++i) {
        const auto seat = std::ranges::find_if(free, [&](Vec2 offset) {
            const auto hit = Physics::Line(here, here + offset, ignoreMask);
            return !hit || hit->Thing().name.find("_OR") != std::string::npos;
        });
        if (seat == free.end()) break;
        seats.push_back(*seat);
        free.erase(seat);
    }
    return seats;
}

static void SendTo(EntityController& member, Vec3 goal) {
    member.pos = goal;
    member.waitCounter = 500000;
    member.animDelay = 1;
    member.anim->SetFloat("MoveX", 1);
    member.currentlyMoving = true;
    member.CheckFlip(goal.x, member.object.Position().x);
}

void PartyFollowing::SpreadParty(int direction, std::string stance, int xToFace, bool leavePlayerActive) {
    const Vec3 here = Leader().object.Position();
    if (partySpread) {
        partySpread = false;
        for (const Handle<EntityController>& member : allCharacterControllers) {
            member->SetEnabled(true);
            member->anim->SetBool("Sitting", false);
            member->anim->SetBool("Sleeping", false);
            SendTo(*member, here);
        }
        if (Leader().myShadowSpriteRenderer) Leader().myShadowSpriteRenderer->flipX = Leader().mySpriteRenderer->flipX;
        Run(ReformGroup());
        return;
    }
    if (Leader().myEntityController->entityState->sneaking) Leader().StealthBypass(false);
    if (WalkToRestSpot(direction, stance, xToFace, leavePlayerActive)) return;

    instantSpread = false;
    const std::vector<Vec2> seats = FindSeats();
    if (int(seats.size()) != partyMembers.Count()) return;          // nobody has moved, and nothing is locked
    Log::Line("Found seats for the entire party");
    Tracker::ST->uiController->ToggleButtonLineup();
    partySpread = true;
    SceneController::sceneController->clickingDeactivated = true;
    Time::scale = 1;
    Run(SpreadToRest(direction, stance, leavePlayerActive));
    for (int i = 0; i < partyMembers.Count(); ++i) {
        EntityController& member = *allCharacterControllers[i];
        member.followingPlayer = false;
        if (leavePlayerActive && i == 0) continue;
        if (allCharacterCC[i]->myWeapon) allCharacterCC[i]->myWeapon->SetActive(false);
        allCharacterCC[i]->SetEnabled(false);
        partyMembers[i]->SetActive(true);
        member.SetEnabled(true);
        member.Start();
        SendTo(member, here + Vec3(seats[std::size_t(i)]));
        member.anim->SetFloat("AnimalWalkSpeed", member.walkAnimSpeed);
        member.animalMoveSpeed = member.walkSpeed;
        member.anim->SetBool("Constantly_Idling", false);
    }
}

Routine PartyFollowing::RestOnceInPlace(Vec3 restPosition, int direction, std::string stance, int xToFace, bool leavePlayerActive) {
    SceneController::sceneController->clickingDeactivated = true;
    while (Distance(Vec2(Leader().object.Position()), Vec2(restPosition)) >= 0.00001f) {
        // Somebody or something stopped the leader on the way: the party may go on.
        if (Leader().movementList.IsEmpty() || Leader().walkCounter == -2) {
            SceneController::sceneController->clickingDeactivated = false;
            co_return;
        }
        co_await EndOfFrame;
    }
    SpreadParty(direction, stance, xToFace, leavePlayerActive);
}

static void ShowLeader(bool isShown) {
    PlayerController& leader = Leader();
    leader.mySpriteRenderer->SetEnabled(isShown);
    if (leader.myShadowSpriteRenderer) leader.myShadowSpriteRenderer->SetEnabled(isShown);
    if (leader.mySpriteMask) leader.mySpriteMask->SetEnabled(isShown);
    if (leader.myRimLighting && leader.myRimLighting->object.ChildCount() > 0) leader.myRimLighting->object.Child(0)->SetActive(isShown);
}

Routine PartyFollowing::SpreadToRest(int direction, std::string stance, bool leavePlayerActive) {
    spreading = true;
    partyMembers[0]->SetPosition(Leader().object.Position());
    Leader().followList.Clear();
    co_await Seconds(0.01f);
    for (const Handle<EntityController>& member : allCharacterControllers) {
        member->mySpriteRenderer->SetEnabled(true);
        member->CheckFlip(member->pos.x, member->object.Position().x);
    }
    ShowLeader(leavePlayerActive);
    if (leavePlayerActive) {
        allCharacterControllers[0]->mySpriteRenderer->SetEnabled(false);
        Log::Line("Leaving Player Active");
    }
    co_await Seconds(0.75f);
    for (const Handle<EntityController>& member : allCharacterControllers) {
        SpriteRenderer& body = *member->mySpriteRenderer;
        if (direction == 1 || direction == 2) body.flipX = direction == 1;
        else if (direction == 0) member->CheckFlip(Leader().object.Position().x, member->object.Position().x);
        for (const Handle<SpriteRenderer>& other : {Leader().mySpriteRenderer, Leader().myShadowSpriteRenderer, member->myShadowSpriteRenderer}) if (other) other->flipX = body.flipX;
        if (stance != "Blank") member->anim->SetBool(stance, true);
        if (member->entityStats->myBuffer) member->entityStats->myBuffer->SetActive(false);
    }
    spreading = instantSpread = false;
    Log::Line("SPREADING!: ", spreading);
}

Routine PartyFollowing::ReformGroup() {
    spreading = true;
    Log::Line("REFORMING!");
    ShowLeader(true);
    if (Leader().myFakeRimLighterRenedrer) Leader().myFakeRimLighterRenedrer->SetEnabled(true);
    allCharacterControllers[0]->SetEnabled(false);
    partyMembers[0]->SetActive(false);
    Leader().combatSafety = 10;                     // nobody is attacked while the party gets up
    co_await Seconds(1);
    Tracker::ST->uiController->ToggleButtonLineup();
    for (const Handle<EntityController>& member : allCharacterControllers) {
        member->mySpriteRenderer->SetEnabled(true);
        member->SetEnabled(false);
    }
    PartyFollow();
    SceneController::sceneController->clickingDeactivated = false;
    spreading = false;
    Leader().combatSafety = 0;
    Log::Line("SPREADING!: ", spreading);
}

// ---- Signs and looks

void PartyFollowing::GenerateInterest() {
    const List<Ref<HeroBase>>& heroes = Tracker::ST->database->_heroBase;
    const Handle<Object> sign = Content::Template("Prefabs/Highlighters/Attention1");
    if (!sign) return;
    for (int i = 0; i < partyMembers.Count() && i < heroes.Count(); ++i) {
        if (!heroes[i]->unmetKeywords || heroes[i]->unmetKeywords.IsEmpty()) continue;
        const Handle<Object> marker = sign->Copy(partyMembers[i]->Position());
        marker->SetParent(partyMembers[i]);
        marker->SetLocalScale({0.4f, 0.4f, 0.4f});
        marker->SetLocalPosition({0, 0.75f});
        allCharacterControllers[i]->actionAlert = marker;
    }
}

void PartyFollowing::DeleteInterest() { for (const Handle<EntityController>& member : allCharacterControllers) if (member->actionAlert) member->actionAlert->Destroy(); }

void PartyFollowing::SwapPlayerSprites() {
    PlayerController& leader = Leader();
    EntityController& first = *allCharacterControllers[0];
    if (leader.tempLight) leader.tempLight->Destroy();
    leader.tempLight = {};
    if (first.enhanceLight) {
        leader.tempLight = first.enhanceLight->object.Copy(Vec3(), leader.object);
        leader.tempLight->SetLocalPosition({0, 0, first.enhanceLight->object.LocalPosition().z});
    }
    leader.mySprites = leader.myEntityController->mySprites = first.mySprites;
    const EntityStats& stats = *allCharacterStats[0];
    if (leader.myRimLighting) leader.myRimLighting->weaponDistanceMult = stats.rimLightMoveSpeed;
    Tracker::ST->uiController->TriggerLvlTabs();

    const bool isLarge = stats.pixel64;
    leader.anim->SetBool("Player64", isLarge);
    leader.anim->controller = first.anim->controller;               // its own sheet with its own sizes
    if (leader.myEntityController->entityStats) leader.myEntityController->entityStats->pixel64 = isLarge;
    if (leader.myEntityController->entityShadows) leader.myEntityController->entityShadows->bigFactor = isLarge ? 32 : 16;
    if (leader.myRimLighting) {
        leader.myRimLighting->bigFactor = isLarge ? 32 : 16;
        leader.myRimLighting->bigMod.y = isLarge ? -0.075f : 0;
    }
}

void PartyFollowing::TogglePartyColliders(bool value) { for (const Handle<EntityController>& member : allCharacterControllers) if (member->myCollider) member->myCollider->SetEnabled(value); }
void PartyFollowing::SetSoundBlend(AudioSource& source, int blendNum) { source.spatialBlend = float(blendNum); }
