/*
 * Registers PartyController's methods under their names, so that they can be called by text as
 * well as directly.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/KioskController.h"
#include "world/StashBase.h"

// CheckBool passes such a text on: "IsThereRoomInParty" sets conversationBool to true with five
// members and to false with six. Spellings such as RefillMIssingItems are part of the name, so a
// method renamed in the class must change here and in every text that calls it.
DESCRIBE(PartyController, CalculateAllEquipmentBonuses, MatchOutlinersToPlayer, GenerateSharedItems, RefillMIssingItems, GenerateParty,
         AssignTrueNames, AddAllHeroesToDatabase, ApplyInputName, PartyFollow, PartyStop, GenerateInterest, DeleteInterest,
         SwapPlayerSprites, TogglePartyColliders, HealStats, CycleDownEffects, AssessMaxDrainStats, AssessDrainStats,
         SetVisibleCharButtons, CheckForPartyDeath, DismissPopUp, DismissCharacter, StayAtInn, ReturnToGroupFromInnRest,
         PopulateCharacterChocies, PopulateSwapChocies, ReplaceCharacter, CloseCharacterSelect, IsThereRoomInParty, PreventUpClick, PopulateSpellChoices,
         ShowAllMonsters, PopulateMonsterChoices, PopulateMonsterChoicesVevura, PreSpawnMonster, AssignCharacterToKiosk);
