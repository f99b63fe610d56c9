/*
 * Leads party members along the leader's trail and answers when a creature is pressed.
 * ActivateFollow does one frame: it finds the member's place in the party, moves it towards its
 * trail point and then draws its followers after it. A press talks or trades if the leader is near
 * enough; the release sends the leader walking there and may hand the creature to a spell that
 * waits for a target. The rest tracks quests and topics and shows them through the single sign in
 * actionAlert.
 */
#include "world/EntityController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/FollowBobController.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "story/DialogueGraph.h"
#include "story/DialogueNode.h"
#include "story/QuestBase.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/EntityState.h"
#include "world/ExchangeController.h"
#include "world/SceneController.h"

// ---- On the trail

void EntityController::ActivateFollow() {
    if (!followingPlayer) return;
    // Place 2 reads trail[6], so it moves only once the trail has seven points. Whoever is not in
    // the party has no place and stays put, but its followers are still moved.
    const int place = Party().partyMembers.IndexOf(object);
    if (place == 0) object.SetPosition(Tracker::ST->player->Position());
    else if (place > 0 && place * 3 < Leader().followList.Count()) StepAlongTrail(place);
    MoveFollowers();
}

// Whoever stands there would be hidden.
static bool IsTaken(Vec2 spot, const EntityController& by) {
    if (Distance(spot, Vec2(Tracker::ST->player->Position())) < 0.6f) return true;
    // Others are judged by the goal in pos and not by where they stand, so two members still
    // walking don't settle on the same spot.
    for (const Handle<EntityController>& other : Party().allCharacterControllers)
        if (&*other != &by && other->followingPlayer && other->object.IsActiveInScene() && Distance(spot, Vec2(other->pos)) < 0.5f) return true;
    return false;
}

// Each member keeps three points of the trail more behind the leader. At rest everybody looks for a spot a little aside, so that
// the party doesn't stand in a row.
void EntityController::StepAlongTrail(int place) {
    const PlayerController& leader = Leader();
    const List<Vec2>& trail = leader.followList;
    // Place 2 normally keeps to point 6. While closeRanks runs it aims for point 2, which draws
    // the party together as the leader walks.
    const int own = place * 3, now = leader.closeRanks > 0 ? place : own;
    const Vec2 here = object.Position();
    const float behind = Distance(here, trail[own - 2]);
    // Haste grows with the square of the gap: 0.8 behind gives 0.64. At rest the upper limit is
    // lower, so latecomers stroll in.
    const float hurry = leader.currentlyMoving ? Clamp(behind * behind, 0.5f, 1.f) : Clamp(behind * behind, 0.35f, 0.75f);
    anim->SetFloat("MoveX", 1);
    anim->SetFloat("AnimalWalkSpeed", moveDamper * followSpeed * 0.65f);
    anim->speed = 1;
    anim->SetEnabled(true);
    // Measured before pos changes, so a member at rest starts towards a new goal one frame later.
    const float toGoal = Distance(here, Vec2(pos));

    if (leader.currentlyMoving) {
        pos = trail[now];
        // Drops the spot aside, so that the next rest looks for a new one.
        pickedRandomSpot = false;
    } else if (!pickedRandomSpot) {
        // A quarter of the way still to go, turned by up to 60 degrees, is added to the trail
        // point: with 2 units to go the spot lies 0.5 beside it.
        Vec2 aside = trail[own] + GF::rotate(trail[now] - here, float(Random::Whole(-60, 60))) * 0.25f;
        // If that is taken, one second try goes 0.5 to 1.2 units off in any direction.
        if (IsTaken(aside, *this)) aside = trail[own] + GF::rotate(Vec2{Random::Real(0.5f, 1.2f), 0}, float(Random::Whole(0, 360)));
        // The spot counts only if nothing blocks the ground half a unit below it, nothing lies
        // between it and the trail point, and nobody has it. Otherwise the trail point serves for
        // this frame and the search goes on in the next.
        pickedRandomSpot = !Physics::At(aside - Vec2{0, 0.5f}, moveMask) && !Physics::IsBlocked(trail[own], aside, moveMask) && !IsTaken(aside, *this);
        pos = pickedRandomSpot ? aside : trail[own];
    }
    // Trail points are flat, so the depth has to be set again after each choice.
    pos.z = -1;
    chosenFollowSpot = trail[own];

    currentlyMoving = toGoal > 0.01f;
    if (currentlyMoving) {
        ShowWay(*anim, pos - object.Position());
        // With haste 0.64, followSpeed 3 and moveDamper 1 it covers 1.92 units a second. The
        // limits keep it from standing still or darting.
        object.SetPosition(MoveTowards(object.Position(), pos, Time::frame * Clamp(hurry * followSpeed * moveDamper, 0.5f, 5.f)));
        CheckFlip(pos.x, object.Position().x);
        // The ground is felt at the feet, 0.4 below the middle.
        FeelGround(object.Position() - Vec3(0, 0.4f));
    } else {
        anim->SetFloat("MoveX", 0);
        ActivateConstantIdling();
    }
}

void EntityController::MoveFollowers() {
    const List<Vec2>& trail = Leader().followList;
    // Someone outside the party counts as place 0, so its things follow right behind the leader.
    const int own = 3 * std::max(0, Party().partyMembers.IndexOf(object));
    for (int i = 0; i < followers.Count(); ++i) {
        if (!followers[i]) continue;
        FollowBobController& thing = *followers[i];
        // The parent is moved and not the thing itself, so each follower must hang under one.
        const Handle<Object> carrier = thing.object.Parent();
        const bool hasTrail = !trail.IsEmpty();
        // At place 1 the first thing goes to point 4 and the second to point 5. A short trail
        // gives its last point, an empty one the creature's own position.
        const Vec3 goal = hasTrail ? Vec3(trail[std::min(own + i + 1, trail.Count() - 1)]) : object.Position();
        // Closes a share of the gap each frame, so things slow down as they arrive. Without a
        // trail they gather faster.
        carrier->SetPosition(Blend(carrier->Position(), goal, Time::frame * (hasTrail ? 1.5f : 5.f)));
        if (thing.myTR && thing.myTR->IsEnabled() != hasTrail) thing.myTR->SetEnabled(hasTrail);
        if (thing.mySpriteRenderer) thing.mySpriteRenderer->sortingOrder = mySpriteRenderer->sortingOrder + 1;
    }
}

void EntityController::MakePet() {
    Parser::DestroyAllSharedItemsWithName("_follow");
    // There is one place for a pet, so a new one replaces the former here and in the saved
    // progress.
    Leader().petController = *this;
    Variables().petIdentifier = object;
    VariableBase& progress = Progress();
    progress.hasPet = true;
    progress.petName = object.name;
}

void EntityController::SendMessageMe(const std::string& message) { object.Call(message); }

void EntityController::ClearDeadCampRoles() {
    if (!entityState->dead && !entityState->petrified) return;
    UIController& shown = UI();
    VariableBase& progress = Progress();
    // References, so that one loop can clear the handle on the screen, the index in the progress
    // and the flag of the creature together.
    struct Role { Handle<Object>& holder; int& index; bool& flag; };
    Role roles[] = {{shown.firstAider, progress.firstAidIndex, entityState->tending},
                    {shown.keepWatcher, progress.watchIndex, entityState->watching},
                    {shown.musicPlayer, progress.musicIndex, entityState->playingMusic}};
    for (Role& role : roles) {
        if (role.holder != Handle<Object>(object)) continue;
        role.holder = {};
        role.index = 9999;
        role.flag = false;
        // Stops at the first role it holds; the flags of the others stay untouched.
        return;
    }
}

// ---- Talking

static bool IsMember(const Object& thing) { return Party().partyMembers.Contains(const_cast<Object&>(thing)); }
static float ToLeader(const Object& thing) { return Distance(Vec2(Tracker::ST->player->Position()), Vec2(thing.Position())); }
static constexpr float reach = 1.65f;

bool EntityController::TakesPresses() const {
    if (!SceneController::sceneController->AreHandsFree() || Tracker::ST->timeController->timeAdvancing) return false;
    return interactable && !inCombat && !entityState->dead;
}

bool EntityController::TakesThings() const { return !giveReactors.IsEmpty() || !harvestItem.empty() || harvestMethod == "Bucket"; }

bool EntityController::HasTalk() const {
    return !isWanderer && myDialogue;
}

// Whoever bears a sign on the way has something to say, and tells when.
void EntityController::PutOff() const {
    PopUp{.text = LocalizationHelper::GetPopUp("Let us talk about it by the next fire.", "PopUps_Main"), .over = object, .size = 2, .kind = PopUp::News}.Show();
}

// In camp the party may talk among itself, elsewhere only with others.
void EntityController::OnMouseDown() {
    UIController& shown = UI();
    // Somebody outside the party is always addressed, a member only in camp.
    const bool isAddressed = Camps() || !IsMember(object);
    if (!TakesPresses() || !mySpriteRenderer->IsEnabled()) return;
    if (!isAddressed) {
        if (actionAlert) PutOff();
        return;
    }
    // Checked before the warnings below, so that none pops up over an open window or during a
    // spell.
    if (SceneController::sceneController->disableCharClicking || Tracker::ST->spellDetails->castingSpell || shown.stashIsOpen || shown.aMenuIsOpen()) return;
    if (entityState->petrified) return Variables().WarnParty("Stone from hat to heel. Nobody answers.");
    if (Camps() && !IsMember(object) && HasTalk()) return Variables().WarnParty("Get up first");
    // Set before the distance is known, so it names the last one pressed even if no talk follows.
    shown.currentTalker = object;
    if (HasTalk()) {
        const auto isOpen = [](const auto& window) { return window && window->object.IsActiveInScene(); };
        if ((shown.charSelectMenu && shown.charSelectMenu->ChildCount() > 4) || isOpen(shown.scrollController)) return;
        const Handle<InteractionJoystick>& disc = shown.interactionJoystick;
        const bool byDisc = disc && (disc->interactionJoystickInUse || disc->failedAndStillPressed);
        // The disc allows 0.1 more: at 1.7 units it starts a talk, while a plain press needs 1.65
        // or less.
        if (ToLeader(object) - (byDisc ? 0.1f : 0) <= reach) {
            Variables().tutorialObject = object;
            shown.TalkToggle();
            return;
        }
    }
    // Whoever has talk and is this near has already returned above, so trade opens here only for
    // those without talk.
    if (TakesThings() && ToLeader(object) <= reach) OpenExchange();
}

void EntityController::OpenExchange() {
    if (const Handle<Object>& window = Shown().exchangeController) window->Get<ExchangeController>()->Open(*this);
}

void EntityController::OnMouseUp() {
    // Members answer only in camp, and others only outside it.
    if (IsMember(object) != Camps()) return;
    PlayerController& leader = Leader();
    SpellDetails& spells = *Tracker::ST->spellDetails;
    if (TakesPresses()) {
        if (Shown().aMenuIsOpen()) return;
        if (HasTalk() || TakesThings()) leader.WalkUpTo(*this, reach);
        activateInteractionTimer = false;
        interactionTimer = 0;
        leader.doNotMove = false;
    }
    // Reached even by those who take no presses, such as a creature in combat, so spells can still
    // be aimed at them.
    if (!spells.interactableEntities.Contains(*this)) return;
    spells.InitateSpellOCharacter({entityStats});
    leader.upClickDamper = 2;
    Saved().ResetHighlightButtons();
}

// ---- Quests and topics

bool EntityController::CheckForTakenQuests() const {
    if (!myDialogue) return false;
    // Matches the giver by name, so creatures of the same name share the answer.
    for (const Ref<QuestBase>& quest : Variables().myQuests) if (!quest->completed && quest->questGiver == object.name) return true;
    return false;
}

int EntityController::GetQuestNum() const {
    // Three quest words, one of them naming a quest the party already has, leave 2. Finished
    // quests in myQuests count as taken too.
    int open = questWords.Count();
    if (open > 0)
        for (const Ref<QuestBase>& quest : Variables().myQuests)
            for (const std::string& word : questWords) if (word.empty() || word == quest->questName) --open;
    return open;
}

void EntityController::ShowQuestMarker() {
    // The old sign goes first in any case, so calling this after the last quest was taken removes
    // the marker.
    if (actionAlert) actionAlert->Destroy();
    actionAlert = {};
    if (!inCombat && !IsMember(object) && GetQuestNum() > 0) AddInterestMarker("QuestMarker");
}

void EntityController::GenerateInterest() {
    const PartyController& party = Party();
    // Whoever shares a name with somebody in partyCollection gets no sign.
    for (const Handle<Object>& hero : party.partyCollection) if (hero && hero->name == object.name) return;
    if (!entityStats || !entityStats->heroBase || IsMember(object)) return;
    if (!Saved()._heroBaseCollection.Contains(entityStats->heroBase)) return;
    const HeroBase& hero = *entityStats->heroBase;
    if (!hero.beenAskedTheseWords || !hero.unmetKeywords) return;
    // Shortens the list of the HeroBase itself, so topics already asked stay gone after this call.
    hero.unmetKeywords.RemoveIf([&](const std::string& word) { return hero.beenAskedTheseWords.Contains(word); });
    if (hero.unmetKeywords.IsEmpty()) return;
    if (actionAlert) actionAlert->Destroy();
    const Handle<Object> marker = Content::Template("Prefabs/Highlighters/Attention1");
    if (!marker) return;
    actionAlert = marker->Copy(object.Position());
    // The parent comes first, because the scale and position below are relative to it.
    actionAlert->SetParent(object);
    actionAlert->SetLocalScale({0.4f, 0.4f, 0.4f});
    actionAlert->SetLocalPosition({0, 0.75f, 0});
}

void EntityController::CheckForNewWords() {
    if (!myDialogue || !entityStats || !entityStats->heroBase) return;
    // A reference, so a list created on the next line is kept by the HeroBase.
    List<std::string>& known = entityStats->heroBase->iKnowTheseWords;
    if (!known) known = newList;
    if (!myDialogue->keywordsNode) return;
    // Adds only what is missing, so repeated calls leave no duplicates.
    for (const Ref<DialogueOption>& option : myDialogue->keywordsNode->options) if (!known.Contains(option->text)) known.Add(option->text);
}
