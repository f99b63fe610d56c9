/*
 * Disturbs events that happen once, with a battle, a save, a load, a camp or a hasty player, and
 * checks that they still take effect. The tests click and press keys in the running game, wait in
 * loops with a limit of frames, and read the result from the progress, the scene and the party.
 * Several of them call HearOut first, so that an earlier talk does not stand in the way of the
 * step they are about.
 */
#include "core/VariableBase.h"
#include "platform/Files.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "tests/combat/Caverns.h"
#include "ui/Bag.h"

// What the game gives only once is there in the end, whatever comes between a step and its effect.
namespace {

constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";

struct GivenOnce : Caverns {
    // The list may be missing or empty, so both are ruled out before its first entry is read.
    static bool LampBurns() { return Progress().keyStones && Progress().keyStones.Count() > 0 && Progress().keyStones[0]; }
    void ComeWithTorch(Vec2 place) {
        GoTo(caverns, place);
        if (!Tracker::ST->toggleLight->torchStatus) Press(*Shown().buttonLineUp[FieldRow::Torch]);
    }
    void Tap(KeyCode key, int frames = 90) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        // A save begun by the key is finished before more frames pass, so an F9 that follows an F5
        // finds it complete.
        Saved().FinishSaving();
        stage.Frames(frames);
    }
};

// The leader takes some more steps while the battle loads, and comes before the lamp with them.
TEST_F(GivenOnce, ABattleBesideTheLampDoesNotPutItOutForGood) {
    int battles = 0;
    // How far the leader still has to go decides whether the lamp or the battle comes first. Each
    // distance begins with a new game, so a lamp lit in one round does not count in the next.
    for (const float far : {2.2f, 2.25f, 2.3f, 2.4f}) {
        SCOPED_TRACE(far);
        Saved().NewGame();
        stage.Frames(60);
        ComeWithTorch({49, -16});
        const Handle<EntityController> moth = Object::FindActive("lamp_moth_1-1/a")->Get<EntityController>();
        ClickOn({49, -12});
        for (int i = 0; i < 300 && Distance(Vec2(Leader().object.Position()), {49, -11}) > far; ++i) stage.Frames();
        ASSERT_FALSE(LampBurns());
        Leader().combatSafety = moth->entityState->combatSafety = -1;
        moth->entityState->sleeping = false;
        moth->object.SetPosition(Leader().object.Position());
        // Ends with the first round or with the lamp, whichever comes first. The cycler is tested
        // before Fight() is asked, since there may be no battle.
        for (int i = 0; i < 600 && !(Scene().combatCycler && Fight().roundBegun) && !LampBurns(); ++i) stage.Frames();
        if (Scene().combatCycler) {
            ++battles;
            Flee();
            Press(Shown().Bags().combatContinue->object);
        }
        stage.Frames(120);
        // The lamp may still be dark after the battle. What counts is that a few more visits can
        // light it.
        for (int i = 0; i < 5 && !LampBurns(); ++i) { ClickOn({49, -12}); stage.Frames(120); }
        EXPECT_TRUE(LampBurns()) << far;
    }
    // If none of the distances led to a battle, the checks above would prove nothing.
    EXPECT_GT(battles, 0);
}

// It lights up beside the way out, and the leader is on his way there. Nothing happens at once, so the player presses again.
TEST_F(GivenOnce, TheLampIsSeenBeforeThePartyLeaves) {
    ComeWithTorch({51, -15});
    HearOut();
    const auto pressWayOut = [&] { ClickOn(Object::FindActive("To the vale")->Position() + Vec3(0, 0.4f)); };
    pressWayOut();
    // Waits until the hands are no longer free, so that the second press falls into the middle of
    // what is shown.
    for (int i = 0; i < 300 && Scene().AreHandsFree(); ++i) stage.Frames();
    stage.Frames(60);
    pressWayOut();
    EXPECT_EQ(World::SceneName(), caverns);
    for (int i = 0; i < 600 && World::SceneName() == caverns; ++i) stage.Frames();
    EXPECT_NE(World::SceneName(), caverns) << "he goes on by himself";
    EXPECT_TRUE(LampBurns());
    EXPECT_TRUE(IsOn(Shown().upperLeftButtons[CornerRow::Menu]));
}

TEST_F(GivenOnce, NobodySavesOnTheThreshold) {
    GoTo(caverns, {51, -9});
    HearOut();
    // The key goes down before the click and up after it, so the save is asked for at the very
    // moment the party leaves.
    InputEvents::Press(KeyCode::F5);
    ClickOn(Object::FindActive("To the vale")->Position() + Vec3(0, 0.4f));
    InputEvents::Release(KeyCode::F5);
    EXPECT_NE(World::SceneName(), caverns);
    // A save still being written would not show as a file yet, and the check below would pass too
    // early.
    Saved().FinishSaving();
    EXPECT_FALSE(Files::Exists(Saved().GetLoadPath(Database::quickSave))) << "it would go on in the rock";
}

TEST_F(GivenOnce, TheEndWaitsUntilThePartyGetsUp) {
    GoTo("outdoor_White_Hill", {15, 23});
    Object::FindActive("vascatar_1-1/a")->Destroy();
    HearOut();
    const auto isTold = [] { return Scene().dialogueOpen; };
    ClickOn({22, 22});
    // Stops him short of x 22, where he was sent, so the camp is made before he arrives. The end
    // must then wait through 300 frames of camp and come only after the second press.
    for (int i = 0; i < 300 && Leader().object.Position().x < 19.6f; ++i) stage.Frames();
    Press(*Shown().buttonLineUp[FieldRow::Camp]);
    stage.Frames(300);
    ASSERT_TRUE(Camps());
    EXPECT_FALSE(isTold());
    Press(*Shown().buttonLineUp[FieldRow::Camp]);
    for (int i = 0; i < 400 && !isTold(); ++i) stage.Frames();
    EXPECT_TRUE(isTold() && !Camps());
}

// Down the slide before anybody has said a word
TEST_F(GivenOnce, WhoeverHurriesHearsTheLedgeAndFindsFriendsAtTheFire) {
    FallUnderTheHill();
    for (int i = 0; i < 400 && Leader().object.Position().y != -35; ++i) ClickOn({-29, 78});
    // Saves and loads at once, with only five frames after each key. What has not been told by
    // then must still be told after the load.
    for (const KeyCode key : {KeyCode::F5, KeyCode::F9}) Tap(key, 5);
    for (int i = 0; i < 3; ++i) HearOut();
    EXPECT_TRUE(Progress().mapEnabled && Progress().stealthEnabled && Progress().campEnabled);
    EXPECT_EQ(Party().partyMembers.Count(), 3);
}

} // namespace
