/*
 * Runs two spells that change the world for a time and then undo it. Telekinesis extends the
 * leader's reach at once, and TelekinesisIE fades its ring in and out and resets the reach in
 * between. Dehumidify starts a progress timer beside DehumidifyIE, which thins the mist, waits,
 * and brings it back, using ThinOut both ways.
 */
#include "core/SceneBase.h"
#include "core/Services.h"
#include "magic/FieldMagic.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CircleProjector.h"
#include "presentation/SoundNames.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// Longer arms, and drier air
class WorldMagic : public FieldMagic {
    DESCRIBED(WorldMagic, FieldMagic)
    void Telekinesis();
    void Dehumidify();

private:
    Routine TelekinesisIE(Handle<CircleProjector> ring);
    Routine DehumidifyIE();
    Routine ThinOut(float humidity);
    Routine progress_;
};
DESCRIBE(WorldMagic, Telekinesis, Dehumidify);

// ---- Reach

void WorldMagic::Telekinesis() {
    SpellDetails& cast = Cast();
    Works(&Cues::forcePushes);
    cast.telekinesisRange = Growth() * 0.25f + 2;
    // Growth 4 gives a range of 3 and a radius of 4.75. At Growth 8 the range is 4, but the radius
    // of 5.75 is cut to 5.31; the limit holds for the ring, not for the reach. Alpha starts at 0
    // for the fade.
    const Handle<Object> ring = cast.CreateRing(Clamp(cast.telekinesisRange + 1.75f, 0.f, 5.31f), {0, 1, 0.75f, 0});
    ring->name = "Telekinesis";
    Keep(*ring);
    Begin(cast.telekinesisIE, TelekinesisIE(ring->Get<CircleProjector>()));
}

Routine WorldMagic::TelekinesisIE(Handle<CircleProjector> ring) {
    const auto fade = [ring](float by) {
        ring->thisColor.a += by;
        ring->DoRenderer();
    };
    // A quarter of alpha at a quarter per second takes about one second. The ring is checked each
    // time because it can be destroyed meanwhile; the reach is reset below even then.
    while (ring && ring->thisColor.a < 0.25f) {
        fade(Time::frame * 0.25f);
        co_await NextFrame;
    }
    co_await Seconds(5);
    Cast().telekinesisRange = 0;
    Sounds().Play(Cues::windPasses);
    while (ring && ring->thisColor.a > 0) {
        fade(-Time::frame * 0.25f);
        co_await NextFrame;
    }
    if (ring) ring->object.Destroy();
}

// ---- Air

static constexpr float dry = 0.001f;                                // by this very number things know that it is

void WorldMagic::Dehumidify() {
    if (Scene().humidtyLevel <= 0) return;                          // the white fog of the hill road is no damp
    SpellDetails& cast = Cast();
    Teach(cast.humidityTimer);
    Works(&Cues::mistLifts);
    Scene().humidityIE.Stop();
    cast.humidityRunning = true;
    // The same formula stands in DehumidifyIE, and the two must change together: Growth 2 gives 50
    // seconds in both. There the thinning comes on top.
    Begin(progress_, ProgressSpellLearnTimer(&SpellDetails::humidityTimer, Growth() * 20 + 10), true);
    Begin(cast.humidityIE, DehumidifyIE(), true);
}

Routine WorldMagic::DehumidifyIE() {
    const float seconds = Growth() * 20 + 10;
    const Routine dries = ThinOut(dry);
    co_await dries;
    co_await Seconds(seconds);
    // ThinOut writes tempHumidity and leaves humidtyLevel alone, so the scene's level can still be
    // read here as the way back.
    const Routine returns = ThinOut(Scene().humidtyLevel);
    co_await returns;
    Cast().humidityRunning = false;
}

// One unit in a second
Routine WorldMagic::ThinOut(float humidity) {
    // Held from the start, so the routine keeps writing to the scene in which it began.
    const Ref<SceneBase> here = Scene().thisScene;
    const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer;
    List<Handle<SpriteRenderer>> layers(newList);
    if (mist) {
        layers.Add(mist);
        for (const Handle<Object>& part : mist->object.Children()) if (const Handle<SpriteRenderer> layer = part->Get<SpriteRenderer>()) layers.Add(layer);
    }
    float now = mist ? mist->color.a : Scene().humidtyLevel;
    while (now != humidity) {
        // Real time, so game speed does not matter, but a pause gives a step of 0 and the loop
        // waits. The exact comparison above can end because MoveTowards lands on its target
        // without overshooting.
        now = MoveTowards(now, humidity, Time::scale > 0 ? Time::realFrame : 0);
        here->tempHumidity = now;
        for (const Handle<SpriteRenderer>& layer : layers) if (layer) layer->color.a = now;
        co_await NextFrame;
    }
}
