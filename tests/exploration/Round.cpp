/*
 * Plays through the caverns in one go: battles won and lost, a chest, saving, loading and a walk
 * into the next scene. Round adds to Play the steps that the tests share: Meet starts a battle,
 * Win and Lose end it and pass through its results, and ExpectWalk shows that the leader still
 * obeys afterwards. The steps build on each other, as Win and Lose need a running battle and a
 * load needs a save. Waiting is done in frames, 60 to a second, and the waits for a battle have an
 * upper limit.
 */
#include "tests/Play.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/Database.h"
#include "platform/AudioSource.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashController.h"

namespace {

constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";
constexpr const char* vale = "outdoor_Zezivarod_Vale";

// An evening with the game in two minutes: what one part of it leaves behind must not spoil the next.
struct Round : Play {
    static Vec2 Place() { return Leader().object.Position(); }
    static bool IsFighting() { return World::SceneName() == "combat_underground"; }
    // The name must belong to an active object that has such a component, since both are used
    // unasked.
    template <class T> static T& Find(const char* name) { return *Object::FindActive(name)->Get<T>(); }

    // One press, and whatever it starts may take its time.
    void ClickOnce(Vec2 place, int seconds = 8) {
        Play::ClickOn(place);
        stage.Frames(60 * seconds);
    }
    // How bright the ground around the leader is, in the middle of its flickering.
    float Brightness() {
        static constexpr int looks = 10;
        float sum = 0;
        Display::OpenUnseen(1280, 720);
        for (int i = 0; i < looks; ++i) {
            stage.Frames(12);
            const Picture picture = Display::Capture();
            float light = 0;
            for (int y = picture.height / 4; y < picture.height * 3 / 4; ++y)
                for (int x = picture.width / 4; x < picture.width * 3 / 4; ++x) { const Color c = picture.At(x, y); light += c.r + c.g + c.b; }
            // The middle half in width and height is a quarter of the picture: at 1280 by 720 that
            // is 230400 pixels, with three colours each.
            sum += light / float(picture.width * picture.height / 4 * 3);
        }
        Display::Close();                           // what isn't looked at needn't be drawn
        return sum / looks;
    }
    // Brings the first entity whose name begins so to the leader and waits up to 15 seconds for
    // the first round. An ASSERT in a helper like this one leaves the helper and not the test,
    // which goes on with its next line.
    void Meet(const char* monster) {
        for (const Handle<EntityController>& it : Scene().allEntities) {
            if (!it || !it->object.name.starts_with(monster)) continue;
            // Below zero for both, so that neither is still protected from a fight.
            Leader().combatSafety = it->entityState->combatSafety = -1;
            it->object.SetPosition(Leader().object.Position());
            // The entity keeps its place twice, and the two must agree.
            it->pos = it->object.Position();
            break;
        }
        for (int i = 0; i < 900 && !(Scene().combatCycler && Scene().combatCycler->roundBegun); ++i) stage.Frames();
        ASSERT_TRUE(IsFighting()) << monster;
    }
    void LeaveResults() {
        // Half a minute at most, as the battle may still have to play out its end.
        for (int i = 0; i < 1800 && !UIController::IsShown(Shown().combatResolutionUIElements); ++i) stage.Frames();
        ASSERT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
        stage.Frames(120);
        Press(Shown().Bags().combatContinue->object);
        const BinaryChoiceController& question = *Tracker::ST->binaryChoiceController;
        // The question comes up in some cases only, so it is answered if it is there.
        if (question.object.IsActiveInScene()) Press(*question.yesButton);
        stage.Frames(180);
    }
    void Win() {
        Scene().combatCycler->KillAll();            // by the word of a developer: how it is fought is looked at elsewhere
        LeaveResults();
    }
    void Lose() {
        // With one point of life each, the heroes fall at the first hit that harms them.
        for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->hitPoints = hero->totalHitPoints = 1;
        for (int i = 0; i < 400 && !Scene().combatCycler->roundOverPreEmpt; ++i) {
            stage.Frames(30);
            // Looked at twice a second: whenever it is a hero's turn, it is skipped. Between turns
            // there may be nobody whose turn it is, so that is asked first.
            if (Scene().combatCycler->currentEntityController && !Scene().combatCycler->currentEntityController->isMonster) Shown().InBattle().SkipTurnProxy();
        }
        LeaveResults();
    }
    void ExpectWalk(Vec2 way) {
        const Vec2 from = Place();
        Play::ClickOn(from + way);
        // Sixty frames at three tiles a second make 20 a tile, with 3 to spare: 43 for two tiles.
        // The leader must stand on the middle of a tile, as a click leads to one, and the way must
        // be straight and free.
        stage.Frames(int(Length(way) * 20) + 3);
        EXPECT_EQ(Place(), from + way) << "three tiles a second, and to the very place";
    }
};

TEST_F(Round, GoesOnAfterEachBattle) {
    ClickOnce({17, -32});
    Tracker::ST->toggleLight->ToggleTorch(false);
    const float lit = Brightness();
    Meet("cave_rat");
    Win();
    ASSERT_EQ(World::SceneName(), caverns);
    // Back to the very spot of the first measurement, as the two are worth comparing only on the
    // same ground.
    ClickOnce({17, -32}, 3);
    EXPECT_NEAR(Brightness(), lit, lit * 0.1f) << "the torch lights the ground as before";
    Look("after");
    ExpectWalk({2, 0});
    // There and back, so that he ends where he began.
    ExpectWalk({-2, 0});
    EXPECT_TRUE(Scene().musicController->targetSource->IsPlaying());
    stage.Frames(120);
    for (int i = 1; i < 3; ++i) EXPECT_GT(Distance(Vec2(Party().partyMembers[i]->Position()), Place()), 0.5f) << "nobody hides the leader";

    const StashController& chest = Find<StashController>("Chest by the fire");
    ClickOnce(chest.object.Position());
    ASSERT_TRUE(Shown().stashIsOpen);
    Press(*Shown().object.Child("Container")->Child("Take All"));
    EXPECT_FALSE(Shown().stashIsOpen);

    InputEvents::Press(KeyCode::F5);
    stage.Frames(30);
    InputEvents::Release(KeyCode::F5);
    // Noted after the chest has been emptied, so the gold includes what was in it.
    const Vec2 saved = Place();
    const int gold = Party().goldCoins;

    GoTo(caverns, {51, -13});
    ClickOnce({50, -11});
    HearOut();                                          // the lamp by the way out has seen the torch
    ClickOnce(Find<LoadNewArea>("To the vale").object.Position(), 4);
    ASSERT_EQ(World::SceneName(), vale);
    Look("vale_by_exit");
    HearOut();

    // Changed on purpose: if loading forgot the gold, it would stay 0 and be noticed.
    Party().goldCoins = 0;
    InputEvents::Press(KeyCode::F9);
    stage.Frames(120);
    InputEvents::Release(KeyCode::F9);
    ASSERT_EQ(World::SceneName(), caverns);
    EXPECT_EQ(Place(), saved);
    EXPECT_EQ(Party().goldCoins, gold);
    // Moves him off the saved place, so that being there after the lost battle proves that the
    // game was loaded again.
    ExpectWalk({1, 0});

    Meet("horn_beetle");
    Lose();
    stage.Frames(180);
    Look("lost");
    EXPECT_EQ(World::SceneName(), caverns) << "the last saved game goes on";
    EXPECT_EQ(Place(), saved);
    // Lose left them with a single point or none, and nobody may come back dead.
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) EXPECT_GT(hero->totalHitPoints, 0) << hero->displayName;
    EXPECT_TRUE(IsOn(Shown().upperLeftButtons[0]));
    ExpectWalk({1, 0});
}

// By any keys, for any time: whoever stands has a wall before both of them.
TEST_F(Round, NoWallHoldsWhoeverWalksByKeys) {
    struct Way { KeyCode key; Vec2 step; };
    // Clockwise, so that the next entry is the next to the right, and after the last comes the
    // first again.
    const Way ways[] = {{KeyCode::W, {0, 1}}, {KeyCode::D, {1, 0}}, {KeyCode::S, {0, -1}}, {KeyCode::A, {-1, 0}}};
    for (int walk = 0; walk < 300; ++walk) {
        const int first = Random::Whole(0, 4);
        const Way &one = ways[first], &other = ways[(first + Random::Whole(0, 2)) % 4];            // the same, or the next to the right
        // Renewed for each walk, so that no monster breaks in on the 300 of them.
        Leader().combatSafety = 100;
        const Vec2 from = Place();
        InputEvents::Press(one.key);
        InputEvents::Press(other.key);
        stage.Frames(Random::Whole(10, 70));
        // Free means that nothing stands within 0.6 of a tile ahead of where he is now.
        const auto isFree = [](const Way& way) { return !Physics::IsBlocked(Place(), Place() + way.step * 0.6f, Leader().joyMask); };
        // Standing still is a fault if one of the two keys points to free ground. With W and D
        // held and a wall above, he must still get on to the right.
        EXPECT_FALSE(SamePlace(from, Place()) && (isFree(one) || isFree(other))) << Place().x << ", " << Place().y;
        EXPECT_FALSE(Physics::At(Place(), Leader().joyMask));
        for (const Way* way : {&one, &other}) InputEvents::Release(way->key);
        // Both keys are up for two frames, so that the next walk starts with fresh presses.
        stage.Frames(2);
    }
}

// Nobody has to save before the first fight.
TEST_F(Round, BeginsAgainWhereTheFirstBattleWasLost) {
    Meet("cave_rat");
    Lose();
    stage.Frames(180);
    Look("lost_first");
    EXPECT_EQ(World::SceneName(), caverns);
    // No save was made, so the party is back at the start of the caverns.
    EXPECT_EQ(Place(), (Vec2{15, -35}));
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) EXPECT_GT(hero->totalHitPoints, 0) << hero->displayName;
    ExpectWalk({1, 0});
}

} // namespace
