/*
 * Checks how a target is aimed: what the area marker looks like, which tile counts on letting go,
 * and what the other button cancels. Hold starts the cycler's routine with the step to begin at;
 * the tests then move the pointer or press a button, let frames pass so the routine can notice,
 * and read the result from the cycler.
 */
#include "tests/Battle.h"
#include "platform/InputEvents.h"
#include "presentation/CameraController.h"
#include "core/SpellBase.h"
#include "presentation/FadeToNothing.h"

namespace {

// The camera stands over the middle of the field.
struct Aim : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {2, 0});
    CombatCycler& cycler = battle.cycler;
    Aim() {
        battle.BeginTurn(kara);
        battle.Need(battle.tracker.keyMapperController);
        cycler.areaOfEffectHighlighter1 = Content::Template("Prefabs/Highlighters/area_highlighter");
        cycler.areaOfEffectHighlighter2 = Content::Template("Prefabs/Highlighters/area_highlighter");
    }
    void Hold(const std::string& message) { cycler.releaseIE = Battle::Fighter(kara).Run(cycler.SpellAbilityHoldPattern(message)); }
    void PointAt(Vec2 tile) { InputEvents::MovePointer(battle.tracker.cameraController->thisCamera->WorldToScreen(tile)); }
};

}

TEST_F(Aim, TheAreaShowsWhatWillBeReached) {
    // Colours come as text with slashes between the parts and a decimal comma: "1/0,5/0" is red 1,
    // green 0.5, blue 0.
    struct Case { float spread, x, y; const char* color; Vec3 size; Color seen; };
    for (const Case& c : {
        Case{5,      1,  1, "1/0/0",   {1, 1, 1},       {1, 0, 0, 1}},
        Case{999999, 10, 5, "1/0,5/0", {2, 1, 1},       {1, 0.5f, 0, 1}},
        Case{0,      0,  0, "",        {0.3f, 0.3f, 1}, {0, 0.5f, 1, 0.5f}},
    }) {
        AbilityBase& quake = battle.Ability(kara, "Quake");
        // A spread of 0 means no area at all, so the last row expects the small, half transparent
        // marker.
        quake.hasAOEHighlight = c.spread > 0;
        quake.AOEspread = c.spread;
        quake.AOEx = c.x;
        quake.AOEy = c.y;
        quake.AOEColor = c.color;
        cycler.activeAbilityName = "Quake";
        Hold("SubForMouseButtonDown");
        EXPECT_EQ(cycler.areaOfEffectHighlighter->LocalScale(), c.size);
        EXPECT_EQ(cycler.areaOfEffectHighlighter->Get<SpriteRenderer>()->color, c.seen);
        // The next Hold overwrites releaseIE, and with it the way to stop this routine.
        cycler.releaseIE.Stop();
    }
}

TEST_F(Aim, ActsWhereThePlayerLetsGo) {
    PointAt({1, 0});
    battle.Frames(2);
    Hold("OnMouseDown");
    PointAt({3, 1});
    battle.Frames(3);
    EXPECT_EQ(Vec2(cycler.areaOfEffectHighlighter->Position()), Vec2(3, 1));
    // Set by hand in place of a real release of the button. The rat stands on (2, 0), so (3, 1) is
    // empty.
    cycler.mouseGoingUp = true;
    battle.Frames(2);
    EXPECT_FALSE(cycler.waitingToReleasePhase2 || cycler.activatingReleasePhase2) << "nobody is there";
    EXPECT_EQ(cycler.releasedPos, Vec3());

    PointAt({2, 0});
    battle.Frames(2);
    Hold("OnMouseDown");
    cycler.mouseGoingUp = true;
    battle.Frames(2);
    EXPECT_EQ(cycler.releasedPos, Vec3(2, 0));
    battle.Frames(60);
    EXPECT_FALSE(cycler.areaOfEffectHighlighter) << "it has faded";
}

TEST_F(Aim, TheOtherButtonTakesItBack) {
    cycler.activeAbilityName = "Quake";
    cycler.waitingForResponse = true;
    Hold("SubForMouseButtonDown");
    EXPECT_TRUE(cycler.waitingToReleasePhase2);
    InputEvents::Press(KeyCode::Mouse1);
    battle.Frames(2);
    EXPECT_FALSE(cycler.waitingToReleasePhase2);
    EXPECT_TRUE(cycler.releaseIE.HasEnded());
    // Only the aiming ends. The ability still waits for a target.
    EXPECT_TRUE(cycler.waitingForResponse);
}
