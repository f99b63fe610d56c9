/*
 * Picks a picture for rings, necklaces and chests and hands it to the object's sprite renderer.
 * CheckForPictures chooses by name and type; the functions it calls pass their own list of
 * pictures to Show. The choice is kept as an index in the record.
 */
#include "rules/ItemPictures.h"
#include "core/Tracker.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/NecklaceSprites.h"
#include "rules/RingSprites.h"
#include "rules/StashSprites.h"

static constexpr int notYetDrawn = 9999;

// `tiers` gives the pictures of a tier.
template <class Tiers> static void Show(Handle<Object> thing, ItemBase& item, const Tiers& tiers) {
    if (!item.randomRingImage) return;
    const List<Ref<Sprite>> pictures = tiers(item.ringIndex1);
    // 9999 marks a record without a picture; any other index is kept, so a second call does not
    // draw again.
    if (item.ringIndex2 == notYetDrawn) {
        item.ringIndex2 = Random::Whole(0, pictures.Count());
        item.generateFromScratch = false;
    }
    if (thing) thing->Get<SpriteRenderer>()->sprite = pictures[item.ringIndex2];
}

void GF::CheckForRingThings(Handle<Object> thisItem, ItemBase& thisItemBase) {
    Show(thisItem, thisItemBase, [](int tier) { return Tracker::ST->ringSprites->ringSpritesTiers[tier]->ringSprites; });
}

void GF::CheckForStashThings(Handle<Object> thisItem, ItemBase& thisItemBase) {
    Show(thisItem, thisItemBase, [](int tier) { return Tracker::ST->stashSprites->stashSpritesTiers[tier]->stashSprites; });
}

static float Resonance(ItemBase::MaterialType material) {
    using enum ItemBase::MaterialType;
    switch (material) {
        case Gold: return 5;
        case Silver: case Chitin: case Bone: return 2;
        default: return 1;
    }
}

void GF::CheckForNecklaceThings(Handle<Object> thisItem, ItemBase& thisItemBase) {
    Show(thisItem, thisItemBase, [](int tier) { return Tracker::ST->necklaceSprites->necklaceSpritesTiers[tier]->necklaceSprites; });
    if (thisItemBase.itemAttributeModifiers.IsEmpty()) return;
    // A reference, so the value goes into the record itself. A resonance of 1 or more stays; below
    // that, gold becomes 5 and silver 2.
    float& resonance = thisItemBase.itemAttributeModifiers[0]->modResonance;
    if (resonance < 1) resonance = Resonance(thisItemBase.m_MaterialType);
}

void GF::CheckForPictures(Handle<Object> thisItem, ItemBase& thisItemBase) {
    // Without an object the record's own prefabName decides.
    const std::string& name = thisItem ? thisItem->name : thisItemBase.prefabName;
    if (name.find("ring") != name.npos) CheckForRingThings(thisItem, thisItemBase);
    if (name.find("necklace") != name.npos) CheckForNecklaceThings(thisItem, thisItemBase);
    if (thisItemBase.m_ItemType == ItemBase::ItemType::Chest) CheckForStashThings(thisItem, thisItemBase);
}
