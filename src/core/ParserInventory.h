#pragma once
#include "platform/References.h"

class EntityStats;
class ItemBase;
class Object;

// What the party carries, in its shared inventory, in the containers that lie there, and on the members themselves. Whoever does not
// care where something lies asks rules/Belongings.h.
//
// Names are those of identified items. Those who ask for a "plain" name find the item whatever its quality: "sword" finds a
// "Superior Fine Sword". Letter case counts only where it is said.
namespace Parser {

// ---- The shared inventory, slot by slot
int FindItemIndexInGroupInv(std::string_view itemName);                                                 // 999999 if missing
Handle<Object> ReturnSlotInGroupInv(std::string_view itemName);                                         // the place on the panel; case counts
int FindFirstEquippableItem();                                                                          // adds a weak one if there is none, and gives 999999
int FindFirstConsumableItem();                                                                          // likewise
int FindFirstItemOfType(std::string_view thisType);                                                     // 999999 if missing

// ---- And its containers, after the slots
Handle<Object> FindItemInGroupInv(std::string_view itemName, int numRequirement);                       // plain; a stack of at least so many
Handle<Object> ReturnItemInGroupInv(std::string_view itemName);                                         // case counts
List<Handle<Object>> FindItemObjInGroupInv(std::string_view itemName);
int GetItemNumberInGroupInvAndChests(std::string_view itemName);
void DestroyAllSharedItemsWithName(std::string_view itemToDestroy);                                     // a part of the template's name; case counts

// Only containers that took up the remains of battles. Both stop as soon as there are enough.
int EnoughItemsInGroupAndChestInv(std::string_view itemName, int numRequirement);                       // plain
List<Handle<Object>> FindItemListInGroupAndChestInv(std::string_view itemName, int numRequirement);     // plain; no list if there are too few

// ---- Worn by the members, in their order. Case counts.
Handle<Object> FindItemInAllCharInv(std::string_view itemName);                                         // plain
List<std::string> FindItemAttributesForThisCharInv(const EntityStats& characterStats);                  // class, weapon kind, kind and material of each thing worn

// Nobody asks for these.
int EnoughItemsInGroupInv(std::string_view itemName, int numberToFind);                                 // slots only, until there are enough; case counts
Handle<Object> FindItemInGroupInvAndChests(std::string_view itemName);                                  // and containers
Handle<Object> FindItemInGroupInvAndChestsWNumReq(std::string_view itemName, int numRequirement);
Handle<Object> ReturnItemInCharInv(std::string_view itemName);                                          // worn by a member; case counts
Handle<Object> ReturnWeaponInCharInv(std::string_view itemName);

} // namespace Parser
