#pragma once
#include "platform/Describe.h"

class ItemAttributeModifier;
class StatChangeBase;

// An item, wherever it lies: worn, carried, for sale, in a chest. Lists of items have no gaps: a free place holds an item
// named "blank_item".
class ItemBase : public Record {
    DESCRIBED(ItemBase)
    enum class ItemType {
        Blank, Weapon, Ingredient, Book, Note, Special, SpellBook, Shield, WeaponShield, Currency, Key, Armor, Necklace, Ring,
        Food, Potion, Clothing, LoreBook, Instrument, FollowIcon, Orb, Quiver, Charm, Chest, Gem, Recipe, Arrow
    };
    enum class WeaponType { None, HandToHand, OneHanded, TwoHanded, Ranged, Claws, Teeth, Slime, Suck };
    enum class WeaponClass { None, Staff, Sword, Axe, Bow, Natural, Club, Hammer, Reach };
    enum class MaterialType {
        Cloth, Paper, Flesh, Wood, Iron, Silver, Coins, Stone, Bone, Blank, Book, Leather, Chitin, Dirt, Plant, Mineral, Gem,
        Food, Corundum, Potion, Gold, Metal
    };
    enum class MagicType { Mundane, Holy, Magic };
    enum class DamageType { None, Slashing, Piercing, Blunt, Acid };
    enum class OtherDamageType { None, Slashing, Piercing, Blunt, Acid };
    enum class SecondaryDamageType { None, Magic, Earth, Fire, Ice, Shock, Poison, Holy, Generic, Acid };
    enum class BodyPlacement { None, Back, Head, Neck, Weapon, Chest, Shield, Book, Waist, Hands, Finger, Feet, Trinket, Any };

    // Names
    FIELD(std::string, prefabName);         // of its template; some rules look for a part of it, such as "pickaxe"
    FIELD(std::string, namePrefix);
    FIELD(std::string, unidentifiedName);   // shown until it is identified
    FIELD(std::string, identifiedName);     // inventories, quests and stacks find it by this one
    FIELD(std::string, modifiedName);       // on the card of a modified item
    FIELD(std::string, engravedName);       // given by the player; shown before all others

    // How it may be made, and was
    FIELD(bool, hasBeenModified);           // it has bonuses that its template lacks
    FIELD(bool, canBeGenerated, true);      // chance may draw it
    FIELD(bool, shopOnly);                  // chance may draw it for a shop even so
    FIELD(bool, randomlyGenerated);
    FIELD(bool, forcedEnchant);             // the enchantment was asked for
    FIELD(bool, canBeSpecial, true);
    FIELD(bool, canBeSuperior, true);
    FIELD(bool, canBeEnchanted, true);
    FIELD(bool, materialUpgradable, true);  // by the forge

    FIELD(int, armorRating);
    FIELD(int, armorBoost);             // by material and forge
    FIELD(float, chanceToRoot);             // saved, and read by nobody
    FIELD(float, chanceToBurn);
    FIELD(float, chanceToChill);
    FIELD(float, chanceToJolt);             // saved, and read by nobody
    FIELD(float, chanceToPoison);
    FIELD(float, chanceToBless);            // saved, and read by nobody
    FIELD(float, chanceToOngoingMagic);
    FIELD(bool, canGiveOngoingMagicDmg);    // saved, and read by nobody
    FIELD(int, enchantDifficulty, 89);  // a roll of 0 to 99 must reach it for a special bonus or an enchantment
    FIELD(bool, generateFromScratch);   // nothing was added to it yet: a chest may make it anew

    // Handling
    FIELD(bool, usingTwoHanded);
    FIELD(bool, canBeUsedTwoHanded, true);  // saved, and read by nobody
    FIELD(float, strReq);
    FIELD(float, strReqTwoHanded);
    FIELD(float, strReqMod);    // added by material and forge
    FIELD(float, weightGain);               // saved, and read by nobody
    FIELD(float, agiReq);
    FIELD(float, stunChance);
    FIELD(float, rootChance);
    FIELD(float, diminishChance);
    FIELD(bool, versatile);     // trains all melee skills
    FIELD(bool, unableToUse);   // its wearer is too weak: nothing of it counts

    FIELD(bool, consumable);
    FIELD(bool, consumeStack);          // what it does may add up
    FIELD(bool, needsPickAxe);          // to be taken
    FIELD(bool, needsIdentification);   // until then its bonuses neither show nor count
    FIELD(int, identifyDifficulty);
    FIELD(bool, identified);
    FIELD(bool, seenInInv);
    FIELD(bool, blinkUntilEquipped);
    FIELD(bool, destroyOnTake);             // saved, and read by nobody
    FIELD(bool, overrideShieldUse);     // in the shield's place, yet both hands stay free
    FIELD(float, identifyCounter);      // seconds left of trying
    FIELD(float, identifyTimeLog);      // play time when it began
    FIELD(bool, used);                  // a book or note: what it does once is done; what is worn: the party has worked on its magic

    // A chest that can be carried
    FIELD(bool, chest);
    FIELD(bool, locked);
    FIELD(int, holdAmount, 1);  // places in it

    FIELD(int, numberInStack, 1);
    FIELD(int, stackMax, 99);

    // What happens to whoever takes, wears or reads it
    FIELD(List<std::string>, activateTriggersOnEquip);  // only the first time
    FIELD(List<std::string>, activateTriggersOnTake);
    FIELD(List<std::string>, boolsOnTake);              // flags of the progress record that become true
    FIELD(bool, activateTriggerOnRead);
    FIELD(std::string, questOnTake);
    FIELD(bool, hasBeenEquipped);
    FIELD(bool, hasSecondaryImage);         // saved, and read by nobody
    FIELD(int, invokeChild);                            // 0: none
    FIELD(std::string, invokeString);                   // a script action
    FIELD(std::string, invokeOnGenerate);

    FIELD(std::string, specialInfo);                        // more text for its card
    FIELD(std::string, setName);                            // of the set it belongs to
    FIELD(std::string, auraName);                           // what its wearer spreads in battle
    FIELD(bool, unique);                                    // never made again once the party has had it
    FIELD(bool, isOre);
    FIELD(bool, isMoldyBook);
    FIELD(List<std::string>, attributeList, newList);       // spells in a book, the recipe on a sheet, or the kinds of items in a chest
    FIELD(List<std::string>, charactersWhoUsed, newList);   // heroes who have read it

    FIELD(float, minRange);     // in tiles
    FIELD(float, maxRange);
    FIELD(bool, useSTR, true);  // strength adds to its damage
    FIELD(bool, noMinRange);
    FIELD(bool, canBeEquipped);
    FIELD(bool, usableOnlyByHumanoids, true);
    FIELD(bool, usableOnlyByAnimals);
    FIELD(bool, usableOnlyByFae);
    FIELD(bool, canBeNoteRead);
    FIELD(bool, canBeBookRead);
    FIELD(bool, bookOrNote);

    // Trade
    FIELD(bool, canBeSold, true);
    FIELD(bool, markedForSale);
    FIELD(bool, sellLock);              // the player keeps it
    FIELD(bool, canBeDiscarded, true);
    FIELD(int, value);                  // worked out from all the rest
    FIELD(int, uniqueValue);            // added to it
    FIELD(int, currentBarterPrice);     // after bartering: what the keeper on show asks or gives, since it was last looked at
    FIELD(int, lastExchangedFor);       // when it last changed hands, and its price ever since; 0: it never did

    FIELD(bool, torch);
    FIELD(bool, hasCordedExtension);        // saved, and read by nobody
    FIELD(bool, tempWeapon);            // gone after the battle
    FIELD(bool, charNaturalWeapon);     // fists, claws or teeth
    FIELD(float, criticalChance, 0.01f);
    FIELD(float, criticalMultiplier, 2);
    FIELD(float, growthTime);
    FIELD(float, materialDmgBonus);
    FIELD(bool, madeAdjustments);       // the material has had its effect

    FIELD(ItemType, m_ItemType);
    FIELD(WeaponType, m_WeaponType);
    FIELD(WeaponClass, m_WeaponClass);
    FIELD(MaterialType, m_MaterialType);
    FIELD(MagicType, m_MagicType);
    FIELD(DamageType, m_DamageType);
    FIELD(OtherDamageType, m_OtherDamageType);
    FIELD(SecondaryDamageType, m_SecondaryDamageType);
    FIELD(BodyPlacement, m_BodyPlacement);

    FIELD(std::string, itemNotes);
    FIELD(std::string, onConsume);                                              // the consumable action
    FIELD(std::string, itemToReplace);                                          // "folder/template" of what is left of it
    FIELD(int, consumeSoundIndex);
    FIELD(std::string, keyword);                                                // topics learned by reading it, joined by "/"
    FIELD(bool, allCharacters);                                                 // works on the whole party
    FIELD(List<Ref<ItemAttributeModifier>>, itemAttributeModifiers, newList);   // the first is the item's own, the others came later
    FIELD(List<Ref<StatChangeBase>>, statChangeBase, newList);                  // what works on this weapon for a time

    FIELD(float, imageScale, 1);
    FIELD(int, itemTier, 1);
    FIELD(int, reassessedItemTier, 1);      // saved, and read by nobody
    FIELD(float, gatherGlobalTime);     // when the party first had it
    FIELD(float, timeCreated, -1);      // -1: a shop never throws it away
    FIELD(float, daysUntilRemoval, -1);
    FIELD(bool, lastsForever);          // likewise
    FIELD(bool, randomRingImage);       // its picture is drawn from a tier of pictures
    FIELD(int, ringIndex1);             // the tier
    FIELD(int, ringIndex2, 9999);       // the picture; 9999: not yet drawn

    // As its card shows them
    FIELD(float, totalMinDmg);
    FIELD(float, totalMaxDmg);
    FIELD(float, totalMinRange);
    FIELD(float, totalMaxRange);
    FIELD(float, totalCritChance);
    FIELD(float, totalCritMult);
    FIELD(float, totalArmorRating);         // saved, and read by nobody
    FIELD(bool, noDamage);

    std::string Problem(const Object* bearer) const override;

    // By the names of their members. A name that is none changes nothing.
    void SetMaterialType(std::string_view materialName);
    void SetBodyType(std::string_view placementName);

    // What its metal makes of it. Once only: the numbers are added to. While the forge works, only for the forge's metal.
    void MakeMaterialAdjustments();
    void CalculateValue();              // and the price; after every change that makes it better or worse

    // Nobody asks for these.
    void SetDamageType(std::string_view damageName);
};
