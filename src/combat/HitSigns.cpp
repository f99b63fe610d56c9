/*
 * Turns what happens in a fight into names, pop-ups and icons. The two pop-up methods differ
 * mainly in their text and place: numbers go where the caller says, words are translated and use
 * the shared popUpModifier. Attach builds a StatChange on the fighter and hands it back
 * unfinished.
 */
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFStatusIcons.h"
#include "core/GameVariables.h"
#include "exploration/PartyController.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"

std::string CombatCalculator::NameFor(const EntityStats& stats) const {
    // Heroes are told by address, not by name, so another combatant with a hero's name is still
    // translated.
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) if (hero.OrNull() == &stats) return stats.displayName;
    return LocalizationHelper::GetEntityNames(stats.displayName, "EntityNames_Main");
}

void CombatCalculator::ShowNumber(Object& over, float amount, Color color, float delay, Vec3 offset, float size) {
    gameVariables->TriggerPopUp(NumberText(amount), over, offset, size, 1, color, black, true, false, delay, true, 0, false);
}

void CombatCalculator::ShowWord(Object& over, const std::string& english, Color color, float delay) {
    gameVariables->TriggerPopUp(LocalizationHelper::GetPopUp(english, "PopUps_Main"), over, popUpModifier, 1, 1, color, black, true, false, delay, true, 1, true);
}

StatChange& CombatCalculator::Attach(CombatController& fighter, const std::string& icon, const std::string& title, float turns) {
    // Made on the fighter's own object; the caller gets a reference to finish, not a copy.
    StatChange& change = *fighter.object.Add<StatChange>();
    change.attachedTo = fighter.object;
    change.buffController = combatCycler->buffController;
    change.icons.Add(GF::GenerateBuffDebuff(icon, fighter));
    change.SB->statChangeTitle = title;
    change.SB->statTimer = turns;
    return change;
}
