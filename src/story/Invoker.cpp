/*
 * Lets inventory slots glow, each time with a sound. The three signals differ in sound, colour and
 * conditions, and share GlowOn, which copies a light into the slot, fades it and removes it. They
 * are routines that wait for their glow, so the codex has finished before the new book starts.
 */
#include "story/Invoker.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Object.h"
#include "platform/Timeline.h"
#include "platform/Values.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "story/DialogueGraph.h"

DESCRIBE(Invoker, Act, ResetValues, ActiavteFunctionOnEntity, ActivateTriggers, InitiateTriggerIfActive, TriggerToggle, Blank);

static constexpr float glowTime = 1.25f;

static Routine GlowOn(Handle<Object> slot, Color color) {
    const Handle<Object> light = Content::Template("Prefabs/Spells/item_signal_1-1")->Copy(slot);
    light->SetLocalScale({70, 70, 70});
    light->SetActive(true);
    Image& picture = *light->Get<Image>();
    // Counts real time and fades in a straight line: with 0.5 of 1.25 seconds left, the light has
    // 0.4 of the colour's alpha. It ends early if the light is gone or hidden, and `light` is
    // tested before `picture` is touched again.
    for (float left = glowTime; left > 0 && light && light->IsActiveInScene(); left -= Time::realFrame) {
        picture.color = {color.r, color.g, color.b, color.a * left / glowTime};
        co_await EndOfFrame;
    }
    if (light) light->Destroy();
}

static void PlayEffect(const Cue& sound) { Sounds().Play(sound, 0.5f); }

// What lies on another page is passed over.
Routine Invoker::InitializeItemSignal(Ref<ItemBase> itemBase, Handle<Object> slotObject) {
    Log::Line("Activating Item Signal");
    if (const Handle<Object> codex = Parser::ReturnSlotInGroupInv("Codex")) {
        PlayEffect(Cues::isIdentified);
        Routine glow = GlowOn(codex, {1, 1, 1, 1});
        co_await glow;
    }
    // Asked after the wait for the codex, because the slot may have been closed or emptied during
    // that glow.
    if (!slotObject || !slotObject->IsActiveInScene() || !Parser::ReturnSlotInGroupInv(itemBase->identifiedName)) co_return;
    PlayEffect(Cues::bookGlows);
    Routine glow = GlowOn(slotObject, {1, 1, 1, 1});
    co_await glow;
}

Routine Invoker::InitializeSingleItemSignal(Ref<ItemBase>, Handle<Object> slotObject) {
    if (!slotObject) co_return;
    PlayEffect(Cues::isIdentified);
    Routine glow = GlowOn(slotObject, {1, 1, 1, 1});
    co_await glow;
}

// Differs from InitializeSingleItemSignal in its sound and in letting the caller choose the
// colour.
Routine Invoker::InitializeSingleItemSignal2(Ref<ItemBase>, Handle<Object> slotObject, Color newColor) {
    if (!slotObject) co_return;
    Sounds().Play(Cues::isNotEnough, 0.5f);
    Routine glow = GlowOn(slotObject, newColor);
    co_await glow;
}
