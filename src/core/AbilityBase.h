#pragma once
#include "core/SkillBase.h"

// What a character can do in battle.
class AbilityBase : public SkillBase {
    DESCRIBED(AbilityBase, SkillBase)
    FIELD(List<std::string>, conditionsForUse, newList);
    FIELD(int, cappedLevel, 99);                // above it the cost grows no more
    FIELD(std::string, soundName);              // of a ward: a clip list of the sound controller and an index, "spellSounds/4"
    FIELD(std::string, monsterTypeAdvantage);   // the kind of monster against which it does better
    FIELD(float, dmgMod);
    FIELD(float, dmgMult);

    // The area shown while aiming
    FIELD(bool, hasAOEHighlight);
    FIELD(float, AOEspread, 3);             // 1.5 and less: the small highlight
    FIELD(float, AOEx, 1);                  // width and height
    FIELD(float, AOEy, 1);
    FIELD(std::string, AOEColor, "1/0/0");  // red, green and blue

    FIELD(bool, canStack);
    FIELD(bool, usableWithRanged, true);
    FIELD(bool, usableWithMelee, true);

    // Flat damage and multiplier of each damage type; also found by name: the type, then "Dmg" or "Mult".
    FIELD(float, magicDmg);    FIELD(float, magicMult);
    FIELD(float, earthDmg);    FIELD(float, earthMult);
    FIELD(float, fireDmg);     FIELD(float, fireMult);
    FIELD(float, iceDmg);      FIELD(float, iceMult);
    FIELD(float, shockDmg);    FIELD(float, shockMult);
    FIELD(float, acidDmg);     FIELD(float, acidMult);
    FIELD(float, poisonDmg);   FIELD(float, poisonMult);
    FIELD(float, holyDmg);     FIELD(float, holyMult);
    FIELD(float, voidDmg);     FIELD(float, voidMult);
    FIELD(float, slashingDmg); FIELD(float, slashingMult);
    FIELD(float, piercingDmg); FIELD(float, piercingMult);
    FIELD(float, bluntDmg);    FIELD(float, bluntMult);

    FIELD(bool, iAmAbility);               // saved, and read by nobody
    FIELD(bool, lineOfSight);       // needs a clear line to the target
    FIELD(bool, doesNotEndTurn);
    FIELD(bool, endsWalk);          // but no steps are left afterwards
    FIELD(bool, usableOncePerTurn);
    FIELD(bool, usedThisTurn);
    FIELD(bool, abilityDamageOnly);
    FIELD(float, breakEffectMod);   // changes the chance to break free of what it binds with
    FIELD(int, timesPerCombat, 9999);
    FIELD(int, usedThisCombat);
    FIELD(int, timesPerDay, 9999);          // saved, and read by nobody
    FIELD(int, usedThisDay);
    FIELD(bool, stun);
    FIELD(bool, freeze);

    // Distance at which monsters and automatic heroes use it; 0: that of the weapon
    FIELD(int, minAbilityRange);
    FIELD(int, maxAbilityRange);

    FIELD(float, mastery);              // grows with use
    FIELD(bool, isMastered);            // once mastery has reached 1
    FIELD(std::string, givesAbility);   // name of another one that comes with it
    FIELD(std::string, lockedBy);       // name of what must be mastered or learned first
};
