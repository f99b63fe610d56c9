/*
 * Tests an Animator that drives a small component by parameters, states and clips. The fixture
 * builds a controller by hand with Idle, Walk in three directions and Sleep; the Animator writes
 * the sprite, the mirroring and a tracked value into Walker and calls its methods at marked times.
 * Tests set parameters, let time pass in steps of 0.05 seconds and read back both Walker and the
 * Animator.
 */
#include "tests/Stage.h"
#include "platform/Animator.h"

namespace {

struct Walker : Component {
    DESCRIBED(Walker)
    FIELD(Ref<Sprite>, sprite);
    FIELD(bool, flipX);
    FIELD(float, glow, 0);
    std::string heard;
    void Step() { heard += "step "; }
    // Calls back into the Animator while it is handling the event, so setting a parameter at that
    // moment has to work.
    void Rest() { heard += "rest "; object.Get<Animator>()->SetBool("Walking", false); }
};
// Makes Step and Rest known by name, which is how the animation events refer to them.
DESCRIBE(Walker, Step, Rest);

Ref<AnimationClip> Clip(List<int> frames, bool loops) {
    Ref<AnimationClip> clip = New<AnimationClip>();
    clip->frames = frames;
    clip->loops = loops;
    return clip;
}

// The order of the members matters: the walker is added to the stage, and the animator to the
// walker's object.
struct AnimatorTest : testing::Test {
    Stage stage;
    Ref<SpriteSheet> sheet = New<SpriteSheet>();
    Ref<AnimatorController> controller = New<AnimatorController>();
    Walker& walker = stage.Add<Walker>("rat");
    Animator& animator = *walker.object.Add<Animator>();

    AnimatorTest() {
        sheet->sprites = newList;
        for (int i = 0; i < 8; ++i) {
            sheet->sprites.Add(New<Sprite>());
            // The number equals the index, so tests can tell from the sprite which picture is
            // shown.
            sheet->sprites[i]->frame = i;
            sheet->sprites[i]->sheet = sheet.OrNull();
        }
        walker.sprite = sheet->sprites[0];
        const auto parameter = [&](const char* name) { auto p = New<AnimationParameter>(); p->name = name; controller->parameters.Add(p); };
        const auto state = [&](const char* name, Ref<AnimationClip> clip) { auto s = New<AnimationState>(); s->name = name; s->tag = std::string(name) + "ing"; s->clip = clip; controller->states.Add(s); return s; };
        const auto transition = [&](const char* from, const char* to, List<std::string> when, float after = 0) {
            auto t = New<AnimationTransition>(); t->from = from; t->to = to; t->when = when; t->after = after; controller->transitions.Add(t);
        };
        for (const char* name : {"Walking", "MoveX", "MoveY"}) parameter(name);
        state("Idle", Clip({0, 1}, true));
        auto walk = state("Walk", nullptr);
        walk->xParameter = "MoveX"; walk->yParameter = "MoveY";
        // Right and left share frames 2 and 3, with left mirrored, while up has 4 and 5. Each clip
        // calls Step at 0.1 seconds.
        for (auto [towards, frame, mirrored] : {std::tuple{Vec2{1, 0}, 2, false}, {Vec2{-1, 0}, 2, true}, {Vec2{0, 1}, 4, false}}) {
            auto d = New<AnimationDirection>(); d->towards = towards; d->mirrored = mirrored; d->clip = Clip({frame, frame + 1}, true);
            auto e = New<AnimationEvent>(); e->time = 0.1f; e->call = "Step"; d->clip->events.Add(e);
            walk->directions.Add(d);
        }
        auto sleep = state("Sleep", Clip({6, 7}, false));
        auto end = New<AnimationEvent>(); end->time = 0.2f; end->call = "Rest"; sleep->clip->events.Add(end);
        // Falls in a straight line from 1 to 0 within 0.2 seconds, so halfway, at 0.1, it is 0.5.
        auto glow = New<AnimationTrack>(); glow->value = "Walker.glow"; glow->points = {{0, 1}, {0.2f, 0}}; sleep->clip->tracks.Add(glow);
        // Both conditions must hold. A MoveX of -1 passes, as it is above -2.
        transition("Idle", "Walk", {"Walking", "MoveX > -2"});
        transition("Walk", "Idle", {"!Walking"});
        // Has no condition and waits for a state time of 2, counted in lengths of the clip: 0.4
        // seconds for this one.
        transition("Sleep", "Idle", newList, 2);
        animator.controller = controller;
    }
    // Rounded instead of cut, because a quotient such as 0.15 / 0.05 may come out just under 3 and
    // lose a frame.
    void Pass(float seconds) { stage.Frames(int(HalfEven(seconds / 0.05f)), 0.05f); }
};

TEST_F(AnimatorTest, ParametersLeadFromStateToState) {
    Pass(0.15f);
    EXPECT_EQ(walker.sprite->frame, 1);
    animator.SetBool("Walking", true);
    animator.SetFloat("MoveX", -1);
    // A parameter the controller lacks is ignored when set, and reads as 0.
    animator.SetFloat("Unheard", 3);
    EXPECT_EQ(animator.GetFloat("Unheard"), 0);
    Pass(0.05f);
    EXPECT_EQ(animator.StateTag(), "Walking");
    EXPECT_TRUE(walker.flipX);
    animator.SetFloat("MoveX", 0); animator.SetFloat("MoveY", 1);
    Pass(0.05f);
    // The change of direction keeps the clip's time: 0.05 and 0.05 seconds reach the second
    // picture, 5, and not 4.
    EXPECT_EQ(walker.sprite->frame, 5);
    Pass(0.4f);
    // Half a second has been walked in rounds of 0.2, which passes the mark at 0.1, 0.3 and 0.5.
    EXPECT_EQ(walker.heard, "step step step ") << "at the marked frame of every round, also when the clip changed on the way";
}

TEST_F(AnimatorTest, AClipThatDoesNotLoopStaysAtItsEndAndItsTimeGoesOn) {
    animator.Play("Sleep");
    // Play shows the first moment at once, before any frame has run.
    EXPECT_EQ(walker.glow, 1);
    Pass(0.1f);
    EXPECT_FLOAT_EQ(walker.glow, 0.5f);
    Pass(0.25f);
    EXPECT_EQ(walker.heard, "rest ");
    EXPECT_EQ(walker.sprite->frame, 7);
    // 0.35 seconds over a length of 0.2 make 1.75, although the picture stopped at the end of the
    // first round.
    EXPECT_NEAR(animator.StateTime(), 1.75f, 1e-3f);
    EXPECT_EQ(animator.StateName(), "Sleep");
    Pass(0.1f);
    EXPECT_EQ(animator.StateName(), "Idle");
}

TEST_F(AnimatorTest, SwitchedOffThePictureStandsStill) {
    animator.SetBool("Walking", true);
    Pass(0.05f);
    animator.SetEnabled(false);
    const int frame = walker.sprite->frame;
    Pass(0.3f);
    EXPECT_EQ(walker.sprite->frame, frame);
    EXPECT_TRUE(animator.GetBool("Walking"));
    // Takes the controller away for a moment; asking for a parameter meanwhile must answer false
    // and not fail.
    const Ref<AnimatorController> taken = std::exchange(animator.controller, nullptr);
    EXPECT_FALSE(animator.GetBool("Working"));
    animator.controller = taken;
    EXPECT_TRUE(animator.GetBool("Walking")) << "given back, the controller finds its parameters again";
    Time::scale = 0;
    animator.SetEnabled(true);
    Pass(0.3f);
    // Time stands still at scale 0, so the state stays at its beginning until unscaledTime lets
    // 0.1 seconds count, half of the clip's 0.2.
    EXPECT_EQ(animator.StateTime(), 0);
    animator.unscaledTime = true;
    Pass(0.1f);
    EXPECT_NEAR(animator.StateTime(), 0.5f, 1e-3f);
}

} // namespace
