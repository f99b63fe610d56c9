/*
 * Keeps the leader's sprite and all that is drawn with it in step. MatchFrame must come before
 * PlaceTorch, which relies on the animationNumber it stores. GrowBrutes and ShrinkBrutes form a
 * pair around the drawing, and wasOffsetThisFrame tells the second which creatures the first has
 * changed.
 */
#include "exploration/PlayerController.h"
#include "combat/CombatController.h"
#include "core/ScreenHelpers.h"
#include "exploration/PartyController.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ToggleLight.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

void PlayerController::SetCharacterLayer() {
    // Whoever stands lower is drawn in front: y = 1 gives -39, y = 2 gives -139. The overlays at
    // order + 1 lie over the body and still within the range of the rim mask, which ends at order
    // + 2.
    const int order = int(HalfEven(object.Position().y * -100)) + 61;
    mySpriteRenderer->sortingOrder = order;
    if (const Handle<SpriteMask> rim = myRimLighting ? myRimLighting->rimMaskRenderer : Handle<SpriteMask>()) {
        rim->frontOrder = order + 2;
        rim->backOrder = order;
    }
    for (const Handle<SpriteRenderer>& above : {myEntityController->waterOverlay, toggleLight->torchRenderer, toggleLight->torchGlow, toggleLight->torchAnimation})
        if (above) above->sortingOrder = order + 1;
}

// As the first member's, for which the leader stands on the road. Its colour is its own: whoever lights it up knows by that when to put it out.
void PlayerController::MatchOutline() {
    const List<Handle<EntityController>>& members = partyController->allCharacterControllers;
    const Handle<SpriteRenderer> outline = myEntityController->outlinerSpriteRenderer;
    if (!outline || members.IsEmpty() || !members[0]->outlinerSpriteRenderer) return;
    // Only being on or off is taken over, and a hidden leader shows no outline.
    outline->SetEnabled(mySpriteRenderer->IsEnabled() && members[0]->outlinerSpriteRenderer->IsEnabled());
}

void PlayerController::MatchFrame() {
    animationNumber = mySpriteRenderer->sprite ? mySpriteRenderer->sprite->frame : 0;
    // For a frame beyond the list the mask keeps its last sprite.
    if (mySpriteMask && animationNumber < mySprites.Count()) mySpriteMask->sprite = mySprites[animationNumber];
    EntityController& body = *myEntityController;
    body.currentAnimationNum = animationNumber;
    body.rippleTimer -= Time::frame;
    if (body.inWater && currentlyMoving) body.MakeRipples();
}

void PlayerController::PlaceTorch() {
    if (!torchImage || !mySpriteRenderer->sprite || animationNumber >= mySprites.Count()) return;
    const Vec3 hand = GF::CalculateSpritePosition(*myEntityController->entityStats, *mySpriteRenderer, mySprites);
    torchImage->SetLocalPosition(hand);
    if (mySpriteMask) mySpriteMask->object.SetLocalPosition(hand);
}

// With forcedBrute at 0.5, growing gives size 1.5 and a lift of 0.25, and shrinking gives size 1
// and -0.25. The position is moved, not restored, so forcedBrute must not change between the two,
// or the creature stays displaced.
static void Resize(EntityController& brute, float size, float lift) {
    brute.object.SetLocalScale({size, size, 1});
    brute.object.SetPosition(brute.object.Position() + Vec3(0, lift));
    if (brute.waterOverlay) brute.waterOverlay->object.SetLocalScale({1, size, 1});
    brute.combatController->wasOffsetThisFrame = size != 1;
}

void PlayerController::GrowBrutes() {
    for (const Handle<EntityController>& it : SceneController::sceneController->allEntities)
        if (it && it->combatController && it->entityState->forcedBrute > 0 && !it->combatController->wasOffsetThisFrame)
            Resize(*it, it->entityState->forcedBrute + 1, it->entityState->forcedBrute * 0.5f);
}

// Goes by the flag, not by forcedBrute; a creature that was not enlarged is not moved.
void PlayerController::ShrinkBrutes() {
    for (const Handle<EntityController>& it : SceneController::sceneController->allEntities)
        if (it && it->combatController && it->combatController->wasOffsetThisFrame) Resize(*it, 1, it->entityState->forcedBrute * -0.5f);
}
