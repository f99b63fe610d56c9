#pragma once
#include "platform/Component.h"

// The talents of the leader.
class AbilityDetails : public Component {
    DESCRIBED(AbilityDetails)
    FIELD(float, oreBoostTimer);                    // while it runs, ore is easier to see

    void ChooseTalent();                            // the leader's own, once in ten seconds
    void ResetTalents();                            // another hero leads now

    // An arrow toward the thing, as wide as `spellWidth`; it senses no farther than `senseCap`.
    void GenerateDirectionalPointer(const List<Vec3>& exitPositions, Handle<Object> exit, Vec3 spellWidth, float senseCap);
    FIELD(float, zoomLightRangeBonus, 2);           // lights are seen from so much farther away
    void TalentVarur();
    void TalentReziri();                            // looks from farther away, and back again

private:
    void SpreadMist(float humidity) const;
};
