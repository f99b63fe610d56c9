#include "magic/AbilityDetails.h"
#include "platform/NotBuilt.h"

DESCRIBE(AbilityDetails);

void AbilityDetails::ResetTalents() { notBuilt("AbilityDetails::ResetTalents"); }
void AbilityDetails::GenerateDirectionalPointer(const List<Vec3>&, Handle<Object>, Vec3, float) { notBuilt("AbilityDetails::GenerateDirectionalPointer"); }

void AbilityDetails::TalentReziri() { notBuilt("AbilityDetails::TalentReziri"); }
