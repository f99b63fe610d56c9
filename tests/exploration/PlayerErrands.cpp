/*
 * Plays errands in the game's own scenes: a click sends the leader towards a thing, he walks there
 * over many frames and uses it on arrival. Tests place the party with Travel(), act mostly through
 * the pointer, and wait with a limit until the world answers. The single cases probe what may come
 * between click and arrival; Usable runs one course over a table of things.
 */
#include "core/Services.h"
#include "platform/InputEvents.h"
#include "story/AlertController.h"
#include "tests/world/OnFoot.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"

namespace {

constexpr const char* vale = "outdoor_Zezivarod_Vale";
constexpr const char* shelter = "underground_RenaultsShelter";
constexpr const char* town = "town_Dizaruz_indoors";

struct Errands : OnFoot {
    // Things answer in different ways, so any one sign is enough; the used flag counts just for
    // those with a ToggleController.
    static bool HasAnswered(const Object& thing) {
        const Handle<ToggleController> toggle = thing.Get<ToggleController>();
        return Shown().alertController->plaqueOpen || Shown().respeccing || Shown().talking || IsOn(Shown().dialogueScroll) || (toggle && toggle->toggleBase->used);
    }
};

TEST_F(Errands, ThePressThatClosesAWindowEndsWithIt) {
    Travel(vale, {14, 12});
    const Vec2 post = Object::FindActive("Signpost")->Position();
    Shown().alertController->OpenAlert("Hello", 0, false, "", false, true, false, nullptr, true);
    stage.Frames(30);
    InputEvents::MovePointer(Shown().ui_playerSlots[0]->Position());
    // The button goes down on the window, stays down while the window closes, and comes up over
    // the signpost. That release must not send the leader there; a whole click on the same spot
    // does.
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(2);
    Shown().alertController->ClickCycle();
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(post));
    stage.Frames(2);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(5);
    EXPECT_FALSE(Leader().WalksToAct());
    Play::ClickOn(post);
    EXPECT_TRUE(Leader().WalksToAct());
}

// Or the lock would open behind the bags, and neither could be closed.
TEST_F(Errands, WaitForTheBags) {
    Travel("underground_Bleak_Halls_lvl1", {20, 5});
    Play::ClickOn(Vec2(Object::FindActive("Cloakroom")->Position()));
    // The bags must open in the short time between the leader's arrival at this point and his act,
    // so the errand has to be still pending.
    ASSERT_TRUE(WaitFor(600, [] { return SamePlace(Vec2(Leader().object.Position()), Leader().movementList[0]); }));
    ASSERT_TRUE(Leader().WalksToAct());
    Shown().Bags().ToggleInventory();
    stage.Frames(10);
    EXPECT_FALSE(IsOn(Shown().disarmController));
    Shown().Bags().ToggleInventory();
    EXPECT_FALSE(Shown().inventoryToggle);
}

TEST_F(Errands, AFlagOnAWayOutLeadsThroughIt) {
    Travel(vale, {44, 9});
    MapController& map = *Tracker::ST->mapController;
    map.ToggleMap();
    map.wayPoint = map.wayPointMarker->Copy(Object::FindActive("To Dizaruz")->Position(), Scene().object);
    map.WalkToWaypoint();
    EXPECT_TRUE(WaitFor(900, [] { return World::SceneName() == town; }));
}

// The place that is left still stands in this moment, and a monster of it touches the party.
TEST_F(Errands, WhoeverGoesOutHasGotAway) {
    Travel("underground_Zezivarod_Caverns_lvl1", {51, -9});
    EntityController* monster = nullptr;
    // Without a break the last active monster is taken; which one does not matter here.
    for (const Handle<EntityController>& it : Scene().allEntities) if (it->isMonster && it->object.IsActive()) monster = &*it;
    ASSERT_TRUE(monster);
    monster->object.SetPosition(Leader().object.Position() + Vec3(-1, 0));
    stage.Frames(5);
    monster->object.SetPosition(Party().partyMembers[1]->Position());
    // Lowered just before the click: earlier the monster could have attacked during the five
    // frames, and from zero up the safety itself would prevent the battle, which would prove
    // nothing.
    Leader().combatSafety = monster->entityState->combatSafety = -1;
    InputEvents::Click(Leader().mainCamera->WorldToScreen(Object::FindActive("To the vale")->Position()));
    stage.Frames(120);
    EXPECT_EQ(World::SceneName(), vale);
    EXPECT_FALSE(Leader().enteringBattle);
}

struct Thing { const char* scene; const char* name; Vec2 from; };
struct Usable : Errands, testing::WithParamInterface<Thing> {};

TEST_P(Usable, IsWalkedUpToAndUsed) {
    const auto& [scene, name, from] = GetParam();
    Travel(scene, from);
    const Handle<Object> thing = Object::FindActive(name);
    ASSERT_TRUE(thing);
    Play::ClickOn(Vec2(thing->Position()));
    // Rules out that the sign was there before, so a later yes comes from the arrival.
    EXPECT_FALSE(HasAnswered(*thing)) << "nobody is there yet";
    EXPECT_TRUE(WaitFor(600, [&] { return HasAnswered(*thing); })) << Leader().object.Position().x << " " << Leader().object.Position().y;
    Look(name);
}

INSTANTIATE_TEST_SUITE_P(Things, Usable, testing::Values(
    Thing{vale,    "Signpost",            {14, 12}},
    Thing{vale,    "Note on the nail",    {26, 2}},
    Thing{vale,    "Shut chest",          {26, 2}},
    Thing{vale,    "Lamp of your window", {26, 2}},
    Thing{vale,    "Plaque by the lake",  {25, 12}},
    Thing{vale,    "Obelisk",             {38, 12}},
    Thing{shelter, "Jar 8",               {10, 19}},
    Thing{town,    "Mirror",              {0, 0}}));

} // namespace
