#pragma once
#include "platform/References.h"
#include <optional>

class ItemAttributeModifier;
class ItemBase;
class Object;

// How items come into play: as copies of their templates, asked for by name or drawn by chance. New item objects are inactive.
namespace GF {

// One object for each text, in order; texts that yield none are left out. Parts of a text, joined by "/":
//
//     Weapon/long_sword_1-1                that one
//     Weapon/long_sword_1-1/Random/*       if it is of iron, it may turn out to be of silver; enchanted
//     3/Random/Default/5                   any of tier 5 or less out of the fourth group of folders
//     Ring/Random/Default/5/*              any ring; enchanted
//
// What is unique comes only once in a game.
List<Handle<Object>> GenerateStringItems(const List<std::string>& itemsToGenerate);

// Chance gives folders with many templates more often, and now and then adds bonuses. None if nothing fits.
// `restriction` is the name of the weapon type it must have, or empty; `restrictedAttr` holds folders, templates, materials,
// weapon classes, weapon types and item types that it must not have, or "unique". Neither its metal nor its value is worked out yet.
Handle<Object> GenerateItem(int tier, int directoryInt, const std::string& restriction, const List<std::string>& restrictedAttr, bool fromShop);
Ref<ItemBase> GenerateItemBase(int tier, int directoryInt);         // only the record, finished; a free place if nothing fits

int GetRandomMetal();                                               // 0 iron, 1 silver
std::optional<int> GroupOf(const std::string& name);                // of folders: by its number, or by the only folder in it
int GetDirectoryNumFromName(std::string_view nameToLookFor);        // the first group that begins with this folder, or 0
Ref<ItemAttributeModifier> FindEnchantedAttributeModifier(const ItemBase& thisItem);       // a new one if it has none
// A spell that an item may lend, none of those named in `others`. Empty: there is none.
std::string GetSpellWithinRange(int spellLevel, const List<std::string>& others = newList);

// ---- Into the shared inventory
void AddWeakItem(const std::string& newItemString);                 // "folder/template"
void CheckForGemChange(int boostAmount);                            // whoever works on a rock may find a gem in it

} // namespace GF
