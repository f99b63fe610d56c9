/*
 * Checks effects that change a sprite over time: fading out and in, flickering, growing, bursting,
 * and vanishing on a timer. Each test puts a component on one shared sprite object, or on objects
 * of its own, runs the game in frames of a hundredth of a second and reads alpha, scale or
 * existence at chosen moments. Most checks sit just before and just after the moment when
 * something should happen, so changing a speed or delay means working out the neighbouring waits
 * again. The time scale and the scripted random numbers outlive a test, so they are put back.
 */
#include "core/SceneBase.h"
#include "platform/Graphic.h"
#include "platform/Random.h"
#include "presentation/DestroyOnTimer.h"
#include "presentation/FadeInShader.h"
#include "presentation/FadeToNothing.h"
#include "presentation/Flicker.h"
#include "presentation/LevelUpEffect.h"
#include "presentation/NearFadeController.h"
#include "presentation/ScaleObject.h"
#include "tests/Game.h"
#include "world/EntityState.h"

namespace {

struct Fades : testing::Test {
    Game game;
    const Handle<Object> thing = Object::Make("thing");
    SpriteRenderer& sprite = *thing->Add<SpriteRenderer>();
    // Time::scale is static and would slow down or stop the tests that follow.
    ~Fades() override { Time::scale = 1; }

    // Rounds before the cast, because a product such as 0.95f * 100 may land just under 95 and a
    // bare cast would drop a frame.
    void Seconds(float seconds) { game.Frames(int(HalfEven(seconds * 100)), 0.01f); }
    // The component is already on the object when fill runs, but no frame has passed yet, so its
    // first update sees the filled values.
    template <class T> T& Add(const std::function<void(T&)>& fill) {
        T& made = *thing->Add<T>();
        fill(made);
        return made;
    }
};

// Half an alpha per second after a delay of 2 s: still opaque at 1.9 s, 1 - 1 * 0.5 = 0.5 at 3 s,
// and 0 at 4.1 s, where the component switches itself off. The alphas of 0.2 and 0.25 set
// beforehand must not show.
TEST_F(Fades, AnOpaqueSpriteGoesAfterItsDelay) {
    sprite.color = {1, 0.5f, 0, 0.2f};
    FadeToNothing& fade = Add<FadeToNothing>([](auto& f) { f.delay = 2; f.fadeSpeed = 0.5f; f.objectAlpha.a = 0.25f; });
    Seconds(1.9f);
    EXPECT_EQ(sprite.color, (Color{1, 0.5f, 0, 1})) << "whatever it was before";
    Seconds(1.1f);
    EXPECT_NEAR(sprite.color.a, 0.5, 0.02);
    Seconds(1.1f);
    EXPECT_EQ(sprite.color.a, 0);
    EXPECT_FALSE(fade.IsEnabled());
}

TEST_F(Fades, EndInTheWayThatIsAskedFor) {
    const auto fading = [&](const std::function<void(FadeToNothing&)>& fill) {
        const Handle<Object> made = Object::Make("fading", Object::Make("parent"));
        made->Add<SpriteRenderer>();
        FadeToNothing& fade = *made->Add<FadeToNothing>();
        fade.fadeSpeed = 1;
        fill(fade);
        return made;
    };
    // The parent's handle is taken now, since it can't be asked of the child once that is
    // destroyed.
    const Handle<Object> gone = fading([](auto& f) { f.destroyOnFade = f.destroyParent = true; }), parent = gone->Parent();
    // With a speed of 1 and a floor of 0.5 the fade is over after 0.5 s, between the checks at 0.3
    // s and 0.6 s.
    const Handle<Object> off = fading([](auto& f) { f.turnOffOnFade = true; f.minimumFade = 0.5f; });
    const Handle<Object> atOnce = fading([](auto& f) { f.destroyOnTrue = true; f.delay = 0.25f; });
    Seconds(0.2f);
    EXPECT_TRUE(atOnce);
    Seconds(0.1f);
    EXPECT_FALSE(atOnce);
    EXPECT_TRUE(off->IsActive());
    Seconds(0.3f);
    EXPECT_FALSE(off->IsActive());
    EXPECT_TRUE(gone);
    Seconds(0.5f);
    EXPECT_FALSE(gone);
    EXPECT_FALSE(parent);
}

// The rise follows scaled time until realTime is set. At half speed 0.4 s count as 0.2 s, so alpha
// goes from 0.25 to 0.45. With the scale at 0 and realTime on, 0.2 s add the full 0.2 to 0.5.
TEST_F(Fades, InReverseRiseNoHigherThanTheyBegan) {
    Time::scale = 0.5f;
    FadeToNothing& fade = Add<FadeToNothing>([](auto& f) { f.reverseFade = true; f.fadeSpeed = 1; f.startingFade = 0.25f; });
    Seconds(1);
    EXPECT_EQ(sprite.color.a, 0.25f);
    fade.startingFade = 1;
    fade.maximumFade = 0.5f;
    Seconds(0.4f);
    EXPECT_NEAR(sprite.color.a, 0.45, 0.01);
    Seconds(1);
    EXPECT_NEAR(sprite.color.a, 0.5, 0.01);
    Time::scale = 0;
    fade.maximumFade = 1;
    fade.realTime = true;
    Seconds(0.2f);
    EXPECT_NEAR(sprite.color.a, 0.7, 0.02) << "real time goes on";
    EXPECT_TRUE(fade.IsEnabled());
}

TEST_F(Fades, OfMaterialsAndBubblesStopAtTheirTarget) {
    Add<FadeInShader>([&](auto& f) { f.startingFade = 1; f.amountToFadeIn = 0.4f; f.fadeSpeed = 2; f.mySpriteRenderer = sprite; });
    SpriteRenderer& bubble = game.Add<SpriteRenderer>("bubble");
    // Switched off while the controller is added, so that mySR is set before the object becomes
    // active. Its alpha must be 0 right then, before any frame.
    bubble.object.SetActive(false);
    NearFadeController& near = *bubble.object.Add<NearFadeController>();
    near.mySR = bubble;
    bubble.object.SetActive(true);
    EXPECT_EQ(bubble.color.a, 0);
    near.alphaTarget = 1;
    Seconds(0.2f);
    // Falls from 1 at 2 per second: 1 - 2 * 0.2 = 0.6. A second later it must rest at exactly 0.4
    // and not overshoot.
    EXPECT_NEAR(sprite.OwnMaterial().GetFloat("_ShaderAlpha"), 0.6, 0.01);
    EXPECT_NEAR(bubble.color.a, 0.2, 0.01);
    Seconds(1);
    EXPECT_EQ(sprite.OwnMaterial().GetFloat("_ShaderAlpha"), 0.4f);
    EXPECT_EQ(bubble.color.a, 1);
}

TEST_F(Fades, FlickerComesAndGoes) {
    // The order counts: 0.3 and 0.7 must come out as the alphas read below, a tenth of a second
    // apart.
    Random::Next({1, 0.05, /* it begins */ 2, 0.1, /* looks different */ 0.1, 0.3, 0.1, 0.7});
    Flicker& flicker = Add<Flicker>([&](auto& f) { f.mySpriteRenderer = sprite; f.isCharacter = false; });
    Seconds(0.95f);
    EXPECT_EQ(sprite.color.a, 1);
    Seconds(0.2f);
    EXPECT_TRUE(flicker.active);
    EXPECT_EQ(sprite.color.a, 0.3f);
    Seconds(0.1f);
    EXPECT_EQ(sprite.color.a, 0.7f);
    flicker.ResetState();
    EXPECT_EQ(sprite.color.a, 1);
    flicker.DestroyMe();
    game.Frames(2);
    EXPECT_FALSE(thing->Get<Flicker>());
    EXPECT_TRUE(thing);
    // Leaves a seeded generator to the tests that follow.
    Random::Seed(1);
}

TEST_F(Fades, GrowingThingsChangeTheirColourButStayAsOpaque) {
    sprite.color = {1, 1, 1, 0.6f};
    FadeToNothing& fade = Add<FadeToNothing>([](auto& f) { f.noFading = true; f.SetEnabled(false); });
    // Width grows from 1 to 2 at 1 per second, while green decays as exp(-t) and red stays. The
    // fade component must wake between the checks at 0.4 s and 0.6 s, on either side of
    // startFadeAt.
    Add<ScaleObject>([&](auto& s) { s.objectToScale = thing; s.thisSR = sprite; s.startingScale = {1, 1, 1}; s.endingScale = {2, 1, 1}; s.startFadeAt = 0.5f; s.fadeToNothing = fade; });
    Seconds(0.4f);
    EXPECT_NEAR(thing->LocalScale().x, 1.4, 0.02);
    EXPECT_NEAR(sprite.color.g, std::exp(-0.4), 0.01);
    EXPECT_EQ(sprite.color.r, 1);
    EXPECT_EQ(sprite.color.a, 0.6f);
    EXPECT_FALSE(fade.IsEnabled());
    Seconds(0.2f);
    EXPECT_TRUE(fade.IsEnabled());
}

TEST_F(Fades, TheBurstOfANewLevelGrowsFasterAndFaster) {
    thing->SetLocalScale({0.5f, 0.5f, 1});
    Add<LevelUpEffect>([](auto& e) { e.endScale = 2; });
    game.Frames(10, 0.01f);
    const float early = thing->LocalScale().x;
    EXPECT_NEAR(thing->LocalRotation().Angles().z, 10, 0.01) << "a degree each frame";
    // The curve of a growth rate of 5 times the size squared, begun at 0.5, after nine frames of
    // 0.01 s: 0.5 / 0.775, about 0.645. It passes endScale before the last 40 frames are over, and
    // the object is gone by then.
    EXPECT_NEAR(early, 0.5 / (1 - 0.5 * 5 * 0.09), 0.02);
    game.Frames(15, 0.01f);
    EXPECT_GT(thing->LocalScale().x - early, 2 * (early - 0.5f));
    game.Frames(40, 0.01f);
    EXPECT_FALSE(thing);
}

TEST_F(Fades, AFledCreatureIsForgottenByItsScene) {
    SceneBase& record = *(game.scene.thisScene = New<SceneBase>());
    // Names and entities are parallel lists, so an entry has to leave both at the same index.
    for (const char* name : {"rat/1", "thing", "rat/2"}) {
        record._lookup_entityNames.Add(name);
        record._lookup_entities.Add(New<EntityState>());
        record._lookup_entities.Last()->_lookup_entityName = name;
    }
    thing->Add<DestroyOnTimer>()->destroyTime = 0.5f;
    // Is in neither list, so its end must not remove somebody else's entry.
    const Handle<Object> stranger = Object::Make("stranger");
    stranger->Add<DestroyOnTimer>()->destroyTime = 0.5f;
    Seconds(0.4f);
    EXPECT_TRUE(thing);
    Seconds(0.2f);
    EXPECT_FALSE(thing);
    EXPECT_FALSE(stranger);
    // An assertion that stops the test, because index 1 is read below.
    ASSERT_EQ(record._lookup_entities.Count(), 2);
    EXPECT_EQ(record._lookup_entityNames.Count(), 2);
    EXPECT_EQ(record._lookup_entities[1]->_lookup_entityName, "rat/2");
}

} // namespace
