/*
 * Runs three spells of travel as coroutines: a veil that makes the party faint, a quicker stride,
 * and a sky that hurries on to a certain night. Begin stops the run of an earlier cast before a
 * new one takes its place. Veil and stride exclude each other, so each clears the other away
 * first. Their timers in SpellDetails hold the progress from 0 to 1, and the next cast of the same
 * spell teaches by what the last one had reached.
 */
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/FieldMagic.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/SoundNames.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include <cmath>

// How the party gets about: unseen, faster, or later.
class JourneyMagic : public FieldMagic {
    DESCRIBED(JourneyMagic, FieldMagic)
    void Etherwalk();
    void Longstride();
    void Gravitanos();

private:
    // Without a bonus 11 seconds at the first level, and one more for each level above it.
    float Lasting() const { return SchoolBonus() + Growth() + 11; }         // seconds
    Handle<Object> SpreadVeil() const;
    Routine EtherwalkIE(Handle<Object> veil);
    Routine LongstrideIE();
    Routine GravitanosIE();
};
DESCRIBE(JourneyMagic, Etherwalk, Longstride, Gravitanos);

// ---- How the party looks meanwhile

template <class Act> static void WithAll(const Act& act) {
    act(*Leader().myEntityController);
    for (const Handle<EntityController>& member : Party().allCharacterControllers) act(*member);
}

static void Outline(Color color, float alpha) {
    WithAll([&](EntityController& body) {
        if (!body.outlinerSpriteRenderer || !body.mySpriteRenderer->IsEnabled()) return;         // in camp the leader's figure is away
        GF::SetOutline(*body.outlinerSpriteRenderer, color, 1, alpha);
        body.outlinerSpriteRenderer->flipX = body.mySpriteRenderer->flipX;
        body.outlinerSpriteRenderer->object.SetActive(true);
    });
}

static void Fade(float speed, float from, float to) {
    WithAll([&](EntityController& body) {
        // Shadows take their final value at once; only the figure itself changes gradually.
        if (body.entityShadows) body.entityShadows->shadowFadeAmount = body.entityShadows->stealthMod = to;
        body.fadeIE.Stop();
        // The body's own Fade is given the target before the start, the other way round than here.
        // Figures that aren't active, or a party on its way into battle, get the final value
        // without a fade.
        if (body.object.IsActiveInScene() && !Leader().enteringBattle) body.fadeIE = body.Run(body.Fade(speed, to, from));
        else body.mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", to);
    });
}

static void WalkUpright() { if (Leader().myEntityController->entityState->hidden) Leader().StealthBypass(false); }

// ---- Unseen

void JourneyMagic::Etherwalk() {
    SpellDetails& cast = Cast();
    // Must come before the new run, which sets the timer back to 0: a veil broken off halfway
    // teaches half.
    Teach(cast.etherwalkTimer);
    WalkUpright();
    Leader().ResetLongstride();
    Works(&Cues::strideBegins);
    const Handle<Object> veil = SpreadVeil();
    // Keep removes the old veil and Begin stops the old run right after, so that run doesn't reach
    // its closing lines, which would end the new cast's effects.
    Keep(*veil);
    Begin(cast.etherwalkIE, EtherwalkIE(veil));
}

// Two layers of darkness under the party, through which the road is seen
Handle<Object> JourneyMagic::SpreadVeil() const {
    Object& leader = Leader().object;
    const Handle<Object> veil = Leader().lightSpell->object.Copy(leader.Position(), leader);
    veil->name = "EtherwalkSpell";
    veil->SetLocalPosition({0, 0, -2});
    veil->SetLocalScale({3, 3, 3});
    // The leader's light is only the model for the shape; with its lamp left on, the veil would
    // shine.
    if (const Handle<PointLight> light = veil->Get<PointLight>()) light->Destroy();
    SpriteRenderer& look = *veil->Get<SpriteRenderer>();
    look.sortingLayer = "Furniture";
    look.color = {0, 0, 0, 0};
    look.sprite = Content::Load<Sprite>("Spells/veil");
    veil->SetActive(true);
    // Copied once the look is complete, so both layers share sprite, colour and sorting. As a
    // child of the veil the inner layer is found by GetAll and goes when the veil goes.
    const Handle<Object> inner = veil->Copy(veil);
    inner->SetLocalPosition({});
    inner->SetLocalScale({1, 1, 1});
    return veil;
}

Routine JourneyMagic::EtherwalkIE(Handle<Object> veil) {
    SpellDetails& cast = Cast();
    const float seconds = Lasting();
    cast.etherwalkTimer = 0;
    cast.SettleLight();
    Tracker::ST->cameraController->lightRenderMaterial->SetFloat("_Etherwalk", 1);
    Outline({1, 1, 1, 1}, 0.85f);
    Fade(1, 1, 0.1f);
    // Destroying the veil from elsewhere is enough to end the spell early: the loop stops and the
    // party is made visible again below.
    for (float passed = 0; passed < seconds && veil; passed += Time::frame) {
        cast.etherwalkTimer = passed / seconds;
        for (const Handle<SpriteRenderer>& layer : veil->GetAll<SpriteRenderer>(true)) layer->color.a = Blend(layer->color.a, 1, Time::frame);
        co_await NextFrame;
    }
    if (veil) veil->DestroyNow();
    cast.EndEtherwalk();
    Fade(5, 0.5f, 1);
}

// ---- Faster

void JourneyMagic::Longstride() {
    SpellDetails& cast = Cast();
    WalkUpright();
    cast.ClearSpell("Etherwalk");
    Teach(cast.longstrideTimer);
    Works(&Cues::strideBegins);
    Begin(cast.longstrideIE, LongstrideIE());
}

// Whoever stops it sets the progress to 1: nothing is heard then, unless it was nearly over.
Routine JourneyMagic::LongstrideIE() {
    SpellDetails& cast = Cast();
    const float seconds = Lasting();
    cast.longstrideTimer = 0;
    // Without a bonus 0.575 at the first level; with Growth 4 it is 5 * 0.075 + 0.5 = 0.875.
    cast.longstrideSpeed = (SchoolBonus() + Growth() + 1) * 0.075f + 0.5f;
    cast.SettleLight();
    Outline({0, 1, 0, 1}, 0.5f);
    for (float left = seconds; left > 0 && cast.longstrideTimer != 1; left -= Time::frame) {
        cast.longstrideTimer = 1 - left / seconds;
        co_await NextFrame;
        // Stopped with more than a second left, the run leaves speed and outlines to whoever
        // stopped it. Within the last second it goes on to the loop's own test, which fails on the
        // 1, and so to the ordinary ending.
        if (cast.longstrideTimer != 1 || left <= 1) continue;
        cast.SettleLight();
        co_return;
    }
    Sounds().Play(Cues::spellIsReady);
    cast.longstrideTimer = 1;
    cast.longstrideSpeed = 0;
    WithAll([](EntityController& body) { if (body.outlinerSpriteRenderer) body.outlinerSpriteRenderer->object.SetActive(false); });
    cast.SettleLight();
}

// ---- Later

static constexpr float together = 40.052177f;                       // days from one night on which all three moons stand highest to the next

void JourneyMagic::Gravitanos() {
    // Full teaching at once, as this spell keeps no timer that a later cast could pay out.
    Teach(1);
    Works(&Cues::moonsAreCalled);
    Begin(Cast().gravitanosIE, GravitanosIE(), true);
}

// Only the sky moves on: for all that grows, sells or comes back, no time passes.
Routine JourneyMagic::GravitanosIE() {
    DayNightController& clock = Clock();
    VariableBase& progress = Progress();
    // The next multiple of the period after now: from day 50 it is 50 - 9.947823 + 40.052177 =
    // 80.104354. Cast exactly on such a night, it goes on by a whole period.
    const float start = float(clock.globalTime), goal = start - std::fmod(start, together) + together;
    while (!Scene().inCombat && clock.globalTime < double(goal)) {
        // A paused game holds the sky still. Otherwise the step is per frame, not per second, so a
        // whole period takes about 121 frames.
        if (Time::scale != 0) {
            const float now = float(clock.globalTime), next = MoveTowards(now, goal, 0.3336f);
            // The skipped days are summed up as well, so that they can be told from days that
            // really went by.
            progress._acceleratedTime += next - now;
            clock.globalTime = progress._globalTime = next;
        }
        co_await EndOfFrame;
    }
}
