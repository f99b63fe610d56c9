#pragma once
#include "platform/World.h"

class ItemBase;
class Label;
class Sprite;
class StashBase;

// The party: up to six heroes, their shared inventory and their gold.
//
// Four lists of equal length and order hold the members; place 0 is the leader, whose own object stays hidden while
// exploring because the leader's object takes its looks.
class PartyModel : public Component {
    DESCRIBED(PartyModel)
    static ClassWide<bool> partyManagerExists;

    FIELD(Handle<class Database>, database);
    FIELD(Handle<class UIController>, uiController);

    FIELD(List<Handle<Object>>, partyMembers, newList);                             // named after the heroes' first names
    FIELD(List<Handle<class EntityStats>>, allCharacterStats, newList);
    FIELD(List<Handle<class EntityController>>, allCharacterControllers, newList);
    FIELD(List<Handle<class CombatController>>, allCharacterCC, newList);
    FIELD(List<Handle<Object>>, partyCollection, newList);                          // templates of all heroes; the first begins the game

    // The member being made or dismissed
    FIELD(Handle<class EntityStats>, characterStats);
    FIELD(Handle<Object>, currentCharacter);
    FIELD(Handle<Object>, itemVar);
    FIELD(int, itemVarInterator);

    FIELD(float, totalPartyMaxHealth);
    FIELD(float, totalPartyHealth);
    FIELD(float, totalPartyMaxMagic);
    FIELD(float, totalPartyMagic);

    // Added to the leader's eye for each kind of find
    FIELD(float, spotItems);
    FIELD(float, spotOre);
    FIELD(float, spotIngredients);
    FIELD(float, spotMonsters);
    FIELD(float, spotSecrets);
    FIELD(float, spotTraps);

    // Recovery over time
    FIELD(float, firstAidBonus);
    FIELD(float, musicPlayerBonus);
    FIELD(float, sleepBonus);
    FIELD(float, survivalBonus);
    FIELD(float, healthMult, 1);
    FIELD(float, manaMult, 1);

    // The shared inventory: as many records, contents of carried containers, and children of the holder. A free place holds "blank_item".
    FIELD(List<Ref<ItemBase>>, inventoryItems, newList);
    FIELD(List<Ref<StashBase>>, inventoryItemsSB, newList);
    FIELD(Handle<Object>, inventoryHolder);
    FIELD(int, goldCoins);

    // The first entries that the panels show
    FIELD(int, itemStartNum);
    FIELD(int, lastDraggedIndex, -1);
    FIELD(int, dupItemStartNum);
    FIELD(int, abilityStartNum);
    FIELD(int, spellStartNum);

    FIELD(List<Vec3>, campPlacement, newList);
    FIELD(Layers, ignoreMask);
    // Of portraits
    FIELD(Color, liveTint);
    FIELD(Color, deadTint, Color{0.5f, 0.2f, 0.2f, 1});
    FIELD(Color, poisonedTint, Color{0.55f, 1, 0.45f, 1});
    FIELD(Color, frostTint, Color{0.5f, 0.8f, 1, 1});
    FIELD(List<Ref<Sprite>>, imagesToDisplay, newList);                             // gifts that the next alert shows

    // Following and rest
    FIELD(bool, partyFollow);
    FIELD(bool, partySpread);
    FIELD(bool, spreading);
    FIELD(bool, instantSpread);

    // Menus of choice
    FIELD(bool, inviteReplace);
    FIELD(Handle<Object>, tempInvited);
    FIELD(bool, usingOptionOnCharacter);
    FIELD(Handle<class KioskController>, currentKiosk);
    FIELD(bool, conversationBool);
    FIELD(int, summoningManaCost);
    FIELD(Handle<Label>, trainingTextTitle);
    FIELD(Handle<Label>, trainingText);

protected:
    class PartyController& Whole();                 // the families of its operations reach each other through it
};
