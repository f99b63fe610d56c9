#pragma once
#include "core/AbilityBase.h"

// Numbers that the card of a spell shows. The card finds them by name: a damage type, then "DmgDisplay" or "MultDisplay";
// or a kind of help, then "Amount" or "Mult".
class ExtraDetails : public Record {
    DESCRIBED(ExtraDetails)
    FIELD(float, magicDmgDisplay);    FIELD(float, magicMultDisplay);
    FIELD(float, earthDmgDisplay);    FIELD(float, earthMultDisplay);
    FIELD(float, fireDmgDisplay);     FIELD(float, fireMultDisplay);
    FIELD(float, iceDmgDisplay);      FIELD(float, iceMultDisplay);
    FIELD(float, shockDmgDisplay);    FIELD(float, shockMultDisplay);
    FIELD(float, acidDmgDisplay);     FIELD(float, acidMultDisplay);
    FIELD(float, poisonDmgDisplay);   FIELD(float, poisonMultDisplay);
    FIELD(float, holyDmgDisplay);     FIELD(float, holyMultDisplay);
    FIELD(float, slashingDmgDisplay); FIELD(float, slashingMultDisplay);
    FIELD(float, piercingDmgDisplay); FIELD(float, piercingMultDisplay);
    FIELD(float, bluntDmgDisplay);    FIELD(float, bluntMultDisplay);

    FIELD(float, healAmount);          FIELD(float, healMult);
    FIELD(float, earthShieldAmount);   FIELD(float, earthShieldMult);
    FIELD(float, fireShieldAmount);    FIELD(float, fireShieldMult);
    FIELD(float, iceShieldAmount);     FIELD(float, iceShieldMult);
    FIELD(float, shockShieldAmount);   FIELD(float, shockShieldMult);
    FIELD(float, acidShieldAmount);    FIELD(float, acidShieldMult);
    FIELD(float, poisonShieldAmount);  FIELD(float, poisonShieldMult);
    FIELD(float, genericShieldAmount); FIELD(float, genericShieldMult);
    FIELD(float, armorAmount);         FIELD(float, armorMult);
};

class SpellBase : public AbilityBase {
    DESCRIBED(SpellBase, AbilityBase)
    enum class MagicType { Destruction = 1, Binding, Protection, Summoning, Travelling, Transmutation, Transference };

    FIELD(bool, damageSpell);           // its card shows damage
    FIELD(int, minRange);
    FIELD(int, maxRange);
    FIELD(bool, onGoingEffect);         // leaves something behind
    FIELD(bool, onGoingDamage);
    FIELD(bool, initialDamage, true);   // hurts when it lands

    FIELD(float, percentLearned);                   // 0 to 1
    FIELD(float, learnMultiplier, 1);               // how fast casting teaches it
    FIELD(bool, inSpellBook);                       // lent by something the caster carries
    FIELD(bool, isLearned);
    FIELD(bool, isLocked);                          // until what lockedBy names is learned, or half learned
    FIELD(bool, iAmSpell);                  // saved, and read by nobody
    FIELD(bool, notInSpellbook);                    // does not count among the spells learned
    FIELD(int, spellTier);
    FIELD(bool, canBeRandom, true);                 // may be drawn where chance picks a spell
    FIELD(int, bonusLevels);                        // lent by worn equipment
    FIELD(MagicType, m_MagicType);                  // no school at all until the catalogue gives one
    FIELD(List<Ref<ExtraDetails>>, extraDetails);   // only the first is shown

    bool IsAtHand() const { return isLearned || (inSpellBook && !isLocked); }       // its owner can cast it
    float CountingLevel() const { return Clamp(skill_Lvl + float(bonusLevels), 1.f, float(cappedLevel)); }      // with what is lent
};
