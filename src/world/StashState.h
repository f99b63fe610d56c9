#pragma once
#include "platform/Component.h"

class Animator;
class BoxCollider;
class Clip;
class Sprite;
class SpriteMask;
class SpriteRenderer;
class StashBase;

// What one container is: how it looks, what it is filled with, what guards it.
class StashState : public Component {
    DESCRIBED(StashState)
    enum class StashType { Item, Ingredient, Ore, Monster, Secret };
    enum class MaterialNeeded { None, Iron, Silver, Corundum };

    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Ref<Sprite>, proxySprite);                            // on the disc of things within reach
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<SpriteMask>, mySpriteMask);
    FIELD(Handle<Object>, highlighter);                         // glows while something is left in a found container
    FIELD(Handle<class SubStashController>, subStashController);
    FIELD(List<int>, helperIndexs, newList);
    FIELD(bool, dropStash);                                     // carried by the party
    FIELD(bool, chestStash);
    FIELD(bool, changeOnEmpty);
    FIELD(bool, changeOnOpen);
    FIELD(bool, changeOnClose);
    FIELD(bool, noShadowOnEmpty);
    FIELD(bool, usingProxy);                                    // the next press comes from afar
    FIELD(bool, refreshRandomness);                             // chance draws anew at every refill
    FIELD(bool, randomGold);
    FIELD(float, rangeToReach, 1.65f);
    FIELD(float, rangeToSee, 10);
    FIELD(float, telekinesisLimit, 20);
    FIELD(StashType, m_StashType, StashType::Item);
    FIELD(MaterialNeeded, m_MaterialNeeded, MaterialNeeded::None);      // of the pickaxe
    FIELD(int, difficulty);                                     // of noticing it
    FIELD(int, maxItems, 10);                                   // it fills up again below so many

    FIELD(Handle<Object>, itemContainer);
    FIELD(List<std::string>, genericItems, newList);            // what it is filled with
    FIELD(List<std::string>, alwaysFilledSlots, newList);       // or else this
    FIELD(int, randomIterator);
    FIELD(List<Handle<Object>>, itemsInContainer, newList);
    FIELD(List<std::string>, originalItemNames, newList);

    // How it looks, full or not
    FIELD(Ref<Sprite>, halfFullSprite);
    FIELD(Ref<Sprite>, threeQuarterSprite);
    FIELD(Ref<Sprite>, fullSprite);
    FIELD(Ref<Sprite>, emptySprite);
    FIELD(Ref<Sprite>, closedSprite);
    FIELD(Ref<Sprite>, openNotEmptySprite);
    FIELD(Handle<Object>, itemPrefab);

    FIELD(Ref<StashBase>, stashBase);                           // what is saved of it
    FIELD(Handle<BoxCollider>, boxCollider);
    FIELD(Vec3, roundedPos);
    FIELD(float, stashRegen);                                   // how far it has grown back, in quarters
    FIELD(List<Ref<Clip>>, openSound, newList);
    FIELD(List<Ref<Clip>>, closeSound, newList);
    FIELD(Handle<Animator>, anim);
    FIELD(Handle<class TrapController>, trapController);
    FIELD(int, lockDifficulty);
    FIELD(Handle<Object>, stashLight);
    FIELD(Handle<class SystemTimer>, myTimer);
    FIELD(bool, noAwakeUntilReady);
    FIELD(bool, foundThisStash);
    FIELD(std::string, emptyLayerName);
    FIELD(std::string, filledLayerName);
    FIELD(Handle<class SecretController>, secretLink);
    FIELD(bool, showInteraction, true);

    StashState();
};
