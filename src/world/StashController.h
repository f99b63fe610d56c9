#pragma once
#include "platform/Component.h"

class Animator;
class BoxCollider;
class Clip;
class ItemBase;
class ItemText;
class Sprite;
class SpriteMask;
class SpriteRenderer;
class StashBase;

// Something whose contents the party can take: a chest, a sack, a plant, an ore vein, remains, a hidden cache, and the chests
// that the party carries along.
class StashController : public Component {
    DESCRIBED(StashController)

    // ---- What one container is: how it looks, what it is filled with, what guards it.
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
    FIELD(bool, changeOnEmpty);
    FIELD(bool, noShadowOnEmpty);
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
    FIELD(List<Handle<Object>>, itemsInContainer, newList);
    FIELD(List<std::string>, originalItemNames, newList);

    // How it looks, full or not
    FIELD(Ref<Sprite>, halfFullSprite);
    FIELD(Ref<Sprite>, threeQuarterSprite);
    FIELD(Ref<Sprite>, fullSprite);
    FIELD(Ref<Sprite>, emptySprite);
    FIELD(Ref<Sprite>, closedSprite);
    FIELD(Ref<Sprite>, openNotEmptySprite);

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
    FIELD(std::string, emptyLayerName);
    FIELD(std::string, filledLayerName);
    FIELD(Handle<class SecretController>, secretLink);
    FIELD(bool, showInteraction, true);

    StashController();

    // ---- StashContents.cpp
    // What lies in a container. `genericItems` tells what it is filled with (rules/ItemText.h). Its record remembers what it held,
    // what chance drew and what was taken: so it is found as it was left, and yet holds what its texts have gained since.
    void GenerateStringItems();                                     // one more item for each text
    void GenerateItems(const Ref<StashBase>& stashToGenerate);      // things for the items of the record; none given: they are new
    List<Ref<ItemBase>> CheckForNewItems();                         // for texts that it has never had anything for
    void GenerateRandomGold();

    // Kinds of items that it has held: "type/template/material", with "/*" behind what was enchanted on purpose
    void RegisterItems();                                           // each kind once
    void RegisterSingleItem(const ItemBase& singleItem);

    // After its texts have changed
    void CheckForOverflowItems();                                   // no more items than texts
    void BackfillRandomItemsList();                                 // texts of random things become those that were drawn

    // So many new texts out of "folder/template/material/chance".
    void PrepNewStash(int numberOfItems, int maxTier, const List<std::string>& itemsToAdd);

    // ---- CarriedChest.cpp
    // A chest among the party's own things. It has a fixed number of places, and its record lies beside it in the inventory.
    void CreateDropStash(bool fillChest);           // as it comes to the party: with things drawn by chance, and perhaps locked and trapped; or bare
    void ReawakenDropStash();                       // as it was saved
    void DetermineLock();
    void DetermineTrap();

    // ---- StashController.cpp
    std::string Problem(const Object* bearer) const override;
    void Created() override;
    void Start() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void OnMouseDown() override;                            // opens it, or shows its lock, if the leader reaches it
    void OnMouseUp() override;                              // or lets the leader walk there

    void Open();                                            // unlocked and within reach
    void CheckChestInventory();                             // looks as it is; after every change of what is in it
    bool TestVisibility() const;                            // whether it is in view, or not far outside
    void SetSprite(bool checkForVisibility);                // how far it has grown back; full again, it is filled again
    void SetVisiblity();
    void CheckForControllerAssist(bool activateSet);        // shows which keys do what here, or hides them
    void CountOre();                                        // a vein that was found

    // Nobody asks for these.
    FIELD(bool, chestStash);
    FIELD(bool, changeOnOpen);
    FIELD(bool, changeOnClose);
    FIELD(int, randomIterator);
    FIELD(Handle<Object>, itemPrefab);
    FIELD(bool, foundThisStash);

private:
    // ---- StashContents.cpp
    Handle<Object> Make(const ItemText& text) const;
    Handle<Object> MakeFrom(const Object& pattern) const;
    void PutIn(const Handle<Object>& thing);
    void FillWith(const List<std::string>& texts);
    void Refill();
    Ref<ItemBase> DrawNew(const ItemText& text) const;
    bool HasHeld(const ItemText& text, const ItemBase& pattern) const;

    // ---- CarriedChest.cpp
    void Clear();

    // ---- StashController.cpp
    void TakeOver(const Ref<StashBase>& saved);
    void FillForTheFirstTime();
    void ShareRecord();
    void MarkSecret() const;
    void ShowBody(const Ref<Sprite>& sprite);
    void ShowEmpty();
    void ShowLight();
    bool HoldsThings() const;
    bool IsUnseen() const;
    bool MayBeOpened() const;
    float Reach() const;
};
