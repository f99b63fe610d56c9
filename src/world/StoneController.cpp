/*
 * Ties a stone in the scene to its record in the scene's summoningStones and shows it asleep or
 * awake by what that record says. Created finds or adds the record, and all later work goes
 * through thisStone. A press leaves the waking to the scene, by name. A key stone is woken by
 * ActivateKeyStone, whose routine marks the record first and brings the shaking, sound and glow
 * afterwards.
 */
#include "world/StoneController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "world/KeystoneController.h"
#include "world/SceneController.h"

DESCRIBE(StoneController, ActivateKeyStone);

static void ShowAll(const List<Handle<SpriteRenderer>>& pictures, bool areShown) { for (const Handle<SpriteRenderer>& picture : pictures) if (picture) picture->SetEnabled(areShown); }

StoneController::StoneController() : thisStone(New<StoneBase>()) {}

void StoneController::Created() {
    thisStone->stoneName = stoneName;
    if (const Ref<SceneBase> scene = Scene().thisScene) {
        const Ref<StoneBase> known = Named::Last(scene->summoningStones, &StoneBase::stoneName, stoneName);
        // The record from the constructor gives way to the known one, so that activated carries
        // over from an earlier visit.
        if (known) thisStone = known;
        else scene->summoningStones.Add(thisStone);
        // A known record takes its place from teleportLoc anew each time; a new one does so only
        // while both its coordinates are 0.
        if (known || (thisStone->stoneX == 0 && thisStone->stoneY == 0)) {
            thisStone->stoneX = teleportLoc.x;
            thisStone->stoneY = teleportLoc.y;
        }
        thisStone->sceneName = Scene().sceneName;
    }
    if (thisStone->activated) {
        Show(runes, true);
        Keystones::Wake(keyIndex);                  // the party may have left before the stone had done so
    } else if (thisStone->keyStone) ShowAll(spriteRenderers, false);
}

void StoneController::OnMouseDown() {
    if (!canTouch || !Scene().AreHandsFree()) return;           // a press during a talk is meant for that
    Log::Line("DOING");
    if (!thisStone->activated) Scene().ActivateStone(stoneName);
    Variables().WarnParty(Progress().bookTeleportOption ? "Its runes are awake. The Codex leads back here." : "Its runes are awake. It waits for a book.");
}

void StoneController::ActivateKeyStone() {
    if (thisStone->activated) return;
    ShowAll(spriteRenderers, true);
    Run(ActivateKeyStoneIE());
}

Routine StoneController::ActivateKeyStoneIE() {
    // Marked before the first wait, so that a second call of ActivateKeyStone returns at once
    // instead of starting the routine again.
    thisStone->activated = true;
    while (Scene().clickingDeactivated) co_await EndOfFrame;
    co_await Seconds(1.5f);
    SoundController& sounds = Sounds();
    CameraShake::Shake(2, 0.1f);
    sounds.Play(Cues::groundOpens);
    co_await Seconds(1);
    Show(runes, true);
    Keystones::Wake(keyIndex);
    sounds.Play(sounds.soundFXBank, Parser::GetSoundNum("Stone_Activation_1"));
    Keystones::Tell();                              // it may stand out of sight
}
