#pragma once
#include "platform/Describe.h"

class AbilityBase;
class CommentBase;
class EntityState;
class ItemBase;
class ShopBase;
class SkillBase;
class SpellBase;
class StatChangeBase;
class TraitBase;

// A hero the party has met, whether it joined or not: what stays of it between scenes and in a saved game. While it walks
// about, its stat block holds the living values.
class HeroBase : public Record {
    DESCRIBED(HeroBase)
    FIELD(std::string, originalName);   // of its object; everything finds the hero by it
    FIELD(std::string, renamedName);    // the player's own, or an English one: ShownName tells what is seen

    // Attributes, each with what elixirs and level-ups have added for good
    FIELD(int, LVL);
    FIELD(int, STR); FIELD(int, enhancedSTR);
    FIELD(int, AGI); FIELD(int, enhancedAGI);
    FIELD(int, SPI); FIELD(int, enhancedSPI);
    FIELD(int, MND); FIELD(int, enhancedMND);
    FIELD(float, totalMND);
    FIELD(int, RES); FIELD(int, enhancedRES);
    FIELD(int, SPD); FIELD(int, enhancedSPD);
    FIELD(float, modMaxAbilityLvl);
    FIELD(float, modMaxSpellLvl);
    FIELD(int, myTextureIndex, 1);

    FIELD(List<std::string>, personalItemNames, newList); // saved, and read by nobody
    FIELD(List<Ref<ItemBase>>, myStandardItems, newList);           // worn, one for each slot in the order of the slots
    FIELD(List<std::string>, itemsMadeSoFar, newList);              // starting items already handed out
    FIELD(List<std::string>, myOnceCarriedItems, newList); // saved, and read by nobody
    FIELD(List<Ref<ItemBase>>, myCarriedItems, newList);            // kept apart from the party's inventory
    FIELD(List<std::string>, myRevisedStartingAbilities, newList);  // chosen by the player; unless empty, they replace the authored ones

    FIELD(int, maxHP);
    FIELD(int, hitPoints);          // 0 and less: dead
    FIELD(int, maxMP);
    FIELD(int, manaPoints);
    FIELD(int, experiencePoints);
    FIELD(int, skillPoints);        // points not yet spent
    FIELD(int, abilityPoints);
    FIELD(int, traitPoints);
    FIELD(bool, sawSkillPoints);    // the player has looked at the new points
    FIELD(bool, sawAbilityPoints);
    FIELD(bool, sawTraitPoints);
    FIELD(float, iconSize, 1);

    FIELD(bool, canJoinParty);
    FIELD(bool, canBeDismissed);
    FIELD(bool, waiting);                       // somewhere in a scene, without the party
    FIELD(bool, atKiosk);                       // training
    FIELD(bool, flipX);                         // faces left
    FIELD(bool, hasJoined);                     // now or before
    FIELD(List<Ref<CommentBase>>, myComments);  // none until its remarks are known
    FIELD(int, formationIndex);
    FIELD(List<std::string>, myQuickChoices);   // the combat quick bar
    FIELD(List<std::string>, arcaneLeaksFound, newList);
    FIELD(Ref<ShopBase>, shopBase);             // what it has to sell; a new hero has an empty one

    FIELD(List<Ref<SkillBase>>, mySkills, newList);
    FIELD(List<Ref<AbilityBase>>, myAbilities, newList);
    FIELD(List<Ref<SpellBase>>, mySpells, newList);

    // Topics of talk
    FIELD(List<std::string>, unmetKeywords, newList);
    FIELD(List<std::string>, iKnowTheseWords, newList);
    FIELD(List<std::string>, beenAskedTheseWords, newList);
    FIELD(List<std::string>, whoHasBeenGreeted, newList);
    FIELD(List<std::string>, additionalQuestWords, newList);

    FIELD(List<Ref<StatChangeBase>>, statChangeBase, newList);  // what still works on the hero
    FIELD(List<Ref<TraitBase>>, myTraits, newList);
    FIELD(Ref<EntityState>, entityState);                       // none before it has stood in a scene

    HeroBase();
    std::string ShownName() const;                              // in the player's language, unless the player has given it
};
