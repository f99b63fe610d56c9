/*
 * Casts a light that follows the leader, and a passing sight of marks and magic in stashes. Light
 * copies the leader's model lamp, starts it dark and leaves it to LightIE, which brightens it,
 * waits, lets it flicker and puts it out. A second run beside it counts the progress that the next
 * cast will teach by.
 */
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "magic/FieldMagic.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "world/SceneController.h"

// Light in the dark, and the dark behind the light.
class LightMagic : public FieldMagic {
    DESCRIBED(LightMagic, FieldMagic)
    void Light();
    void ArcaneSight();

private:
    Routine LightIE(Handle<SpriteRenderer> light);
    static void Set(SpriteRenderer& light, float alpha);
    Routine progress_;
};
DESCRIBE(LightMagic, Light, ArcaneSight);

// ---- A light that hangs over the leader, and goes along into other scenes

void LightMagic::Light() {
    SpellDetails& cast = Cast();
    Teach(cast.lightTimer);
    Works(&Cues::torchBrightens);
    Object& leader = Leader().object;
    const Handle<Object> light = Leader().lightSpell->object.Copy(leader.Position(), leader);
    light->name = "LightSpell";
    light->SetLocalPosition({0, 0, -2});
    const Handle<SpriteRenderer> look = light->Get<SpriteRenderer>();
    Set(*look, 0);
    light->SetActive(true);
    Keep(*light);
    cast.SettleLight();
    // The same seconds as the wait in LightIE, 70 for Growth 2. Brightening and flickering come on
    // top there, so the progress is full shortly before the light goes out.
    Begin(progress_, ProgressSpellLearnTimer(&SpellDetails::lightTimer, Growth() * 30 + 10));
    Begin(cast.lightIE, LightIE(look));
}

// It shines around as brightly as it can be seen.
void LightMagic::Set(SpriteRenderer& light, float alpha) {
    light.color.a = alpha;
    const float full = Clock().lightSpellAlphaAtStart;
    const Handle<PointLight> lamp = light.Get<PointLight>(), model = Leader().lightSpell->Get<PointLight>();
    // Half of the full alpha gives half of the model's intensity. An alpha below 0, which the
    // final fade can produce, counts as dark.
    if (lamp && model && full > 0) lamp->intensity = model->intensity * std::max(alpha, 0.f) / full;
}

Routine LightMagic::LightIE(Handle<SpriteRenderer> light) {
    const float full = Clock().lightSpellAlphaAtStart, seconds = Growth() * 30 + 10;
    while (light && light->color.a < full) {
        // Aims 0.05 above full, because closing in on full itself by shares of the gap would
        // hardly ever get there.
        Set(*light, light->color.a + (full + 0.05f - light->color.a) * Clamp(Time::frame, 0.f, 1.f));
        co_await NextFrame;
    }
    co_await Seconds(seconds);
    Sounds().Play(Cues::lightGrows);
    struct Flicker { float part, seconds; };
    // Each pair is a share of the full brightness and how long it holds, 0.86 seconds in all. The
    // last is full, so the fade begins from there.
    for (const Flicker moment : {Flicker{0.6f, 0.02f}, {1, 0.4f}, {0.3f, 0.02f}, {1, 0.1f}, {0.5f, 0.02f}, {1, 0.3f}}) {
        if (light) Set(*light, full * moment.part);
        co_await Seconds(moment.seconds);
    }
    Sounds().Play(Cues::windPasses);
    while (light && light->color.a > 0) {
        // Aims at -1 for the same reason: the alpha has to pass 0 for the loop to end.
        Set(*light, Blend(light->color.a, -1, 5 * Time::frame));
        co_await NextFrame;
    }
    if (light) light->object.DestroyNow();
    Cast().SettleLight();
}

// ---- What the robbed places look like, for a moment: marks show themselves, and whatever holds magic

void LightMagic::ArcaneSight() {
    SpellDetails& cast = Cast();
    // Begin would merely stop the running sight; this ends it properly before the next one starts.
    if (cast.arcanSightIE.IsRunning()) cast.EndArcaneSight();
    Works();
    Scene().CheckStashesForMagicItems();
    Begin(cast.arcanSightIE, Scene().ActivateCurseTemp(false, true), true);
    Progress().castArcaneSight = true;
}
