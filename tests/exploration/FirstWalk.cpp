/*
 * Sends clicks, keys, stick and pointer into the running game, lets frames pass, and then reads
 * the leader's place, the scene's name, the fog or the colours on the screen. ClickOn only sets
 * the leader going, while WalkTo also waits for the arrival. Loading an area replaces its objects,
 * so creatures and exits are looked up again after each change of scene. The frame counts rest on
 * a pace of 0.05 tiles a frame.
 */
#include "tests/Play.h"
#include "combat/CombatCycler.h"
#include "exploration/LoadNewArea.h"
#include "platform/Log.h"
#include "platform/Tilemap.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"

// The game as players open it, played by a script: out of the first picture into the caverns, into the vale and back.
namespace {

constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";
constexpr const char* vale = "outdoor_Zezivarod_Vale";

struct FirstWalk : Play {
    static Vec2 Place() { return Leader().object.Position(); }
    // The list may hold empty handles, which are skipped. A missing name throws, so the caller
    // gets a valid creature or the test ends there.
    static EntityController& Creature(std::string_view name) {
        for (const Handle<EntityController>& it : Scene().allEntities) if (it && it->object.name == name) return *it;
        throw Missing(std::string(name) + " is missing");
    }
    // A tile's index is one less than the place on both axes: (16, -35) asks for tile (15, -36).
    static bool IsFoggy(Vec2 tile) { return Scene().fogBlockerTilemap->HasTile({int(tile.x) - 1, int(tile.y) - 1}); }

    // A press and a release; the leader sets out with the release.
    void ClickOn(Vec2 place) {
        // The place is turned into a screen point with the camera as it stands now, so it should
        // be in view.
        InputEvents::Click(Leader().mainCamera->WorldToScreen(place));
        stage.Frames(2);
    }
    // Waits 1200 frames at most, enough for 60 tiles. The arrival is compared exactly, so the
    // place must be one where the leader can come to a stop.
    void WalkTo(Vec2 place) {
        ClickOn(place);
        for (int i = 0; i < 1200 && Leader().currentlyMoving; ++i) stage.Frames();
        EXPECT_EQ(Place(), place);
    }
    // The mean colour of a piece of the picture that would now be on the screen, as parts of its width and height.
    Picture Look() {
        // The display is opened by the first call and kept for later ones.
        if (!Display::IsOpen()) Display::OpenUnseen(640, 360);
        stage.Frames(2);
        // With PICTURES set, the picture is also written to that folder, named after the scene and
        // the leader's whole x: in the vale at x 16 the name is "outdoor_Zezivarod_Vale16.png". A
        // second picture at the same x replaces the first.
        if (const char* folder = std::getenv("PICTURES")) { Display::CaptureTo(std::string(folder) + "/" + World::SceneName() + std::to_string(int(Place().x)) + ".png"); stage.Frames(); }
        const Picture picture = Display::Capture();
        return picture;
    }
    // Averages 16 by 16 pixels; each of the 256 adds a 256th of its colour. On a picture of 640 by
    // 360, the centre (0.48, 0.62) is pixel (307, 223). The centre must keep 8 pixels from the
    // edges, or pixels outside the picture are asked for.
    static Color Mean(const Picture& picture, Vec2 centre) {
        Color sum{0, 0, 0, 1};
        const int x = int(centre.x * picture.width), y = int(centre.y * picture.height);
        for (int dy = -8; dy < 8; ++dy)
            for (int dx = -8; dx < 8; ++dx) { const Color c = picture.At(x + dx, y + dy); sum.r += c.r / 256; sum.g += c.g / 256; sum.b += c.b / 256; }
        return sum;
    }
};

TEST_F(FirstWalk, BeginsInTheCaverns) {
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
    EXPECT_EQ(World::SceneName(), caverns);
    EXPECT_EQ(Place(), (Vec2{15, -35}));
    const PartyController& party = *Tracker::ST->partyController;
    // Stops the test if the count is wrong, since the lines below index the members.
    ASSERT_EQ(party.partyMembers.Count(), 3);
    EXPECT_FALSE(party.partyMembers[0]->IsActiveInScene()) << "the leader's object stands for the first hero";
    EXPECT_TRUE(party.partyMembers[1]->IsActiveInScene());
    EXPECT_GT(party.allCharacterStats[0]->maxHP, 0);
    EXPECT_EQ(party.inventoryItems[0]->prefabName, "shepherds_crook_1-1");
}

TEST_F(FirstWalk, FollowsEveryHand) {
    ClickOn({15, -32});
    stage.Frames(20);
    // ClickOn has already run 2 frames, so 22 have passed, and 21 of them were steps: -35 + 1.05 =
    // -33.95.
    EXPECT_NEAR(Place().y, -35 + 0.05f * 21, 0.001f) << "three tiles a second";
    stage.Frames(60);
    EXPECT_EQ(Place(), (Vec2{15, -32}));

    InputEvents::Press(KeyCode::D);
    // Twenty frames at 0.05 make one tile, from x 15 to about 16; the tolerance of 0.15 allows for
    // three frames more or less.
    stage.Frames(20);
    InputEvents::Release(KeyCode::D);
    stage.Frames(2);
    const Vec2 byKey = Place();
    EXPECT_NEAR(byKey.x, 16, 0.15f);
    const auto pad = InputEvents::Attach();
    InputEvents::Tilt(pad, PadButton::LeftStick, {-1, 0});
    stage.Frames(21);
    InputEvents::Tilt(pad, PadButton::LeftStick, {0, 0});
    stage.Frames(2);
    EXPECT_NEAR(Place().x, byKey.x - 1, 0.15f);

    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen({22, -32}));       // held: it goes on towards the pointer
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(60);
    EXPECT_GT(Place().x, byKey.x + 1);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(300);
    // Inactive members are passed over: the first hero's own object is off while the leader's
    // stands for it.
    for (const Handle<Object>& member : Tracker::ST->partyController->partyMembers.Copy())
        if (member->IsActiveInScene()) EXPECT_LT(Distance(Vec2(member->Position()), Place()), 2.5f) << member->name << " follows";
}

TEST_F(FirstWalk, LiftsTheFog) {
    EXPECT_FALSE(IsFoggy({16, -35}));
    // The fog must be there before the walk, or its absence afterwards would show nothing.
    EXPECT_TRUE(IsFoggy({26, -33}));
    WalkTo({19, -32});
    WalkTo({25, -33});
    EXPECT_FALSE(IsFoggy({26, -33}));
    EXPECT_TRUE(IsFoggy({50, -13})) << "another room";
}

TEST_F(FirstWalk, LeavesAndFindsEverybodyAgain) {
    GoTo(caverns, {51, -13});
    EntityController& rat = Creature("cave_rat_1-1/a");
    rat.object.SetPosition({33, -25, -1});
    // The controller keeps a position of its own, so it is changed together with the object's.
    rat.pos = rat.object.Position();
    ClickOn(Object::FindActive("To the vale")->Position());
    stage.Frames(120);
    ASSERT_EQ(World::SceneName(), vale);
    EXPECT_EQ(Place(), (Vec2{5, 18}));
    HearOut();
    ClickOn(Object::FindActive("To the caverns")->Position());
    stage.Frames(120);
    ASSERT_EQ(World::SceneName(), caverns);
    // The rat is looked up again, as the earlier reference belongs to the scene that was left.
    EXPECT_EQ(Vec2(Creature("cave_rat_1-1/a").object.Position()), (Vec2{33, -25}));
    EXPECT_FALSE(IsFoggy({51, -13})) << "what was seen stays seen";
}

TEST_F(FirstWalk, FindsTheShelterBehindTheLake) {
    GoTo(vale, {36, 21});
    Look();
    Object::FindActive("Door in the rock")->Get<DoorController>()->OpenCloseDoor();
    ClickOn(Object::FindActive("To the shelter")->Position());
    stage.Frames(120);
    ASSERT_EQ(World::SceneName(), "underground_RenaultsShelter");
    WalkTo({24, 6});
    Look();
    ClickOn(Object::FindActive("To the vale")->Position());
    stage.Frames(240);
    ASSERT_EQ(World::SceneName(), vale);

    EntityController& beetle = Creature("bean_beetle_1-1/b");
    // Puts the beetle right on the leader to bring about a battle. The wait also checks that there
    // is a combatCycler at all, since there may be none until the battle's scene is up.
    beetle.object.SetPosition(Leader().object.Position());
    for (int i = 0; i < 600 && !(Scene().combatCycler && Scene().combatCycler->roundBegun); ++i) stage.Frames();
    EXPECT_EQ(World::SceneName(), "combat_outdoor");
    Look();
}

// Things that go wrong on the way are no reason to stop.
TEST_F(FirstWalk, GoesOnWhateverHappens) {
    // A point off the screen, which must do no harm.
    InputEvents::Click({-50, 4000});
    stage.Frames(30);
    ClickOn({15, -45});                             // solid rock
    stage.Frames(60);
    EXPECT_EQ(World::SceneName(), caverns);

    GoTo(caverns, {51, -13});
    LoadNewArea& exit = *Object::FindActive("To the vale")->Get<LoadNewArea>();
    exit.levelName = "a place that nobody made";
    ClickOn(exit.object.Position());
    stage.Frames(120);
    EXPECT_EQ(World::SceneName(), caverns);
    // Back to the start, so the next click on the exit needs a walk, during which the exit can
    // vanish.
    ClickOn({51, -13});
    stage.Frames(120);
    ClickOn(exit.object.Position());
    exit.object.Destroy();                          // while the leader is on the way to it
    stage.Frames(120);
    EXPECT_EQ(World::SceneName(), caverns);
    // Shows that the leader still obeys after the exit it was heading for is gone.
    WalkTo({51, -11});                              // any lower, a lesson's panel takes the press
}

TEST_F(FirstWalk, LooksAsItShould) {
    // The colours below are read at fixed parts of the picture, so they fit only while the leader,
    // and the camera with it, stands at exactly this place.
    WalkTo({18, -32});
    const Picture cave = Look();
    const Color fire = Mean(cave, {0.48f, 0.62f}), unseen = Mean(cave, {0.95f, 0.2f});
    EXPECT_GT(fire.r, fire.b * 1.3f) << "the campfire's light is warm";
    EXPECT_LT(unseen.r + unseen.g + unseen.b, 0.15f) << "fog hides what nobody has seen";
    GoTo(vale, {16, 14});
    const Picture meadow = Look();
    const Color grass = Mean(meadow, {0.3f, 0.8f});
    EXPECT_GT(grass.g, grass.r);
    EXPECT_GT(grass.g, grass.b);
    GoTo(vale, {28, 14});
    const Color lake = Mean(Look(), {0.8f, 0.15f});
    EXPECT_GT(lake.b, lake.r * 1.5f);
}

} // namespace
