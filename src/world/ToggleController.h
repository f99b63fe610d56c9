#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Clip;
class Sprite;
class SpriteRenderer;
class TriggerController;

// Anything that the party flips: a lever, a pot, a hatch, a plant that is harvested. Whatever hangs on it is flipped along. Scripts and
// watchers work it, too.
class ToggleController : public Component {
    DESCRIBED(ToggleController)
    NEEDED(Ref<class ToggleBase>, toggleBase);                      // what is saved of it

    // How it looks and sounds
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);                // its own, unless another is named
    FIELD(Ref<Sprite>, onSprite);
    FIELD(Ref<Sprite>, offSprite);
    FIELD(Ref<Clip>, toggleOnSound);
    FIELD(Ref<Clip>, toggleOffSound);
    FIELD(float, soundVolume, 1);
    FIELD(Ref<Clip>, alternateSound);                               // besides, either way
    FIELD(float, alternateSoundVolume, 1);
    FIELD(Handle<Object>, highlighter);                             // marks it once it is seen, until it is spent

    // Who may work it
    FIELD(float, rangeToReach, 1.65f);
    FIELD(float, maxTelekinesis, 20);                               // the most that magic adds to that
    FIELD(bool, anyDistance);
    FIELD(bool, needsPickAxe);
    FIELD(Handle<BoxCollider>, mainCollider);                       // takes the presses, until it is spent
    FIELD(List<Handle<BoxCollider>>, colliders, newList);           // areas in which the leader must not stand
    FIELD(bool, allowThroughColliders);                             // or may, for once
    FIELD(bool, allowThroughGateHolding);                           // also from a doorway
    FIELD(Layers, checkMask);
    FIELD(bool, cannotBeClicked);                                   // only scripts and watchers work it
    FIELD(bool, stopMovement, true);                                // of the leader
    FIELD(float, movementStopDelay);

    // Seen by the party
    FIELD(bool, canBeSpotted);
    FIELD(float, spotDifficulty, 25);

    // What it does
    FIELD(float, swapDelay);                                        // seconds until then
    FIELD(List<Handle<Object>>, toggleGroup, newList);              // appear or vanish with each flip
    FIELD(Handle<class SecretController>, secretLink);              // found by turning it on
    FIELD(Handle<TriggerController>, onTriggerController);
    FIELD(Handle<TriggerController>, offTriggerController);
    FIELD(bool, alwaysEnableTrigger);                               // wakes them first
    FIELD(float, reachesOthers);                                    // those beside it, so many tiles away, are flipped next
    FIELD(List<Handle<TriggerController>>, triggers, newList);      // fire either way
    FIELD(bool, triggerIE, true);                                   // once each; else everything happens again for each of them
    FIELD(bool, hasCoins);                                          // and with them, now and then a gem
    FIELD(int, coinMin);
    FIELD(int, coinMax);                                            // one more than there may be
    FIELD(bool, hasGems);
    FIELD(float, gemBoost);                                         // 0: -20
    FIELD(Handle<class DirectionalSpawner>, mySpawner);
    FIELD(bool, releaseCritters);
    FIELD(float, critterChance, 0.25f);
    FIELD(bool, addToCallorPottery);                                // counts for the achievement

    // Harvested with a tool instead of flipped by hand: the first of each list counts
    FIELD(bool, activatesExchange);
    FIELD(List<std::string>, acceptedItems, newList);               // the tool
    FIELD(List<std::string>, harvestItem, newList);                 // "folder/template"
    FIELD(List<Ref<Sprite>>, takeSprites, newList);
    FIELD(Ref<Clip>, harvestSound);

    ToggleController();
    void Created() override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void OnMouseDown() override;
    void OnMouseUp() override;
    void Throw();                                                   // as scripts and watchers do: from within reach, unless it works from afar

    void SawThis();                                                 // the party has noticed it
    Routine PerformSwap();                                          // whatever a flip brings about
    void PerformSwapNoIE();
    Routine MoveCoin(Handle<Object> thisCoin);
    Routine StopMovement();

private:
    bool IsSpent() const;
    bool AreHandsFree() const;
    float Reach() const;
    bool IsReached() const;
    bool IsInTheWay() const;
    bool IsShut() const;                                            // to whoever has no pickaxe
    void OfferHarvest();
    void StopLeader();
    void Flip();
    void FlipGroup() const;
    void BringAbout();
    Routine PassOn() const;
    void PayCoins();
    void ReleaseCritters() const;
    void Spend();
    void CountPot() const;
    Routine swapping_;
};
