#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/GFLookups.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "lifecycle/AchievementController.h"
#include "magic/BattleCast.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

// Beside the portrait, as that stands at the edge of the screen
static void Refuse(EntityStats& hero, const char* english) {
    const int slot = Party().allCharacterStats.IndexOf(hero);
    if (slot < 0) return;
    const std::string text = LocalizationHelper::GetPopUp(english, "PopUps_Main");
    PopUp{.text = text, .over = Shown().ui_playerSlots[slot], .offset = {190, 0}, .size = 1.25f, .color = {1, 0.8f, 0.4f, 1}, .isOverInterface = true,
          .kind = PopUp::Word}.Show();
}

static float Cost(const EntityStats& caster, const SpellBase& spell) {
    return Parser::GetSpellCost(caster, caster.skillsHolder->mySpells, spell.skillName, false);
}

// ---- Aiming

void SpellDetails::SpellOutOfCombat() {
    if (!thisSpell || !casterStats) return;
    EntityStats& caster = *casterStats;
    if (caster.totalHitPoints <= 0) return Refuse(caster, "Too weak to cast!");
    if (caster.totalManaPoints < Cost(caster, *thisSpell)) return Refuse(caster, "Not enough mana!");
    UIController& shown = Shown();
    shown.lastSpellImage = Content::Load<Sprite>("Abilities/" + thisSpell->skillName);
    confirmedCharacters.Clear();
    FieldMagic::Perform(object, thisSpell->skillName + "Conditions");
    if (confirmedCharacters.IsEmpty()) return Refuse(caster, "Nobody needs it!");
    castingSpell = Party().usingOptionOnCharacter = true;
    shown.HighLightAllCharacters(confirmedCharacters);
    Show(cancelCastingButton, !shown.inventoryToggle);
    shown.SetWorldSpeed();
    if (const List<Handle<Object>> portraits = GF::AddValidPlayerButtons(); !portraits.IsEmpty()) Navigation::Offer(portraits, portraits[0]);
}

void SpellDetails::RepeatSpell() {
    if (castingSpell) CancelSpellsCasting();
    else SpellOutOfCombat();
}

void SpellDetails::CancelSpellsCasting() {
    if (SceneController::sceneController->inCombat && SceneController::sceneController->combatCycler) CancelBattleCast();
    else if (castingSpell) EndCast();
}

void SpellDetails::EndCast() {
    UIController& shown = Shown();
    castingSpell = Party().usingOptionOnCharacter = false;
    if (shown.highlightHolder) shown.highlightHolder->DestroyChildren();
    Show(cancelCastingButton, false);
    shown.SetWorldSpeed();
    Leader().upClickDamper = 2;                                     // the same press is no order to walk
}

// ---- Casting

// Whoever needs no help is told so, and the spell goes on waiting.
void SpellDetails::InitateSpellOCharacter(List<Handle<EntityStats>> spellTheseCharacter) {
    if (!castingSpell) return;
    for (const Handle<EntityStats>& hero : spellTheseCharacter) {
        if (confirmedCharacters.Contains(hero)) continue;
        Shown().HighLightAllCharacters(confirmedCharacters);
        return Refuse(*hero, "No need of it!");
    }
    confirmedCharacters = spellTheseCharacter;
    spellConditionsMet = false;
    FieldMagic::Perform(object, thisSpell->skillName);
    if (spellConditionsMet) PayAndLearn();
    EndCast();
}

void SpellDetails::PayAndLearn() {
    EntityStats& caster = *casterStats;
    SpellBase& spell = *thisSpell;
    GF::CalcualteMPLoss(caster, int(Cost(caster, spell)));
    spell.percentLearned += caster.totalMND / 10 * 0.1f;
    if (spell.percentLearned >= 1 && !std::exchange(spell.isLearned, true)) {
        const MessageQueuer& log = *Tracker::ST->messageQueuer;
        const std::string name = LocalizationHelper::GetSkillInfo(thisSpell, LocalizationHelper::SkillTextType::Text, "Skills_Main");
        const std::string line = log.GetMessage(MessageQueuer::MessageType::Memorized, caster.displayName, name, "", "");
        log.messageQueue.Add(line);
        log.logBook.Add(line);
    }
    Tracker::ST->achievementController->TestAchivement("ACH_MEMORIZE_ALL_SPELLBOOK_SPELLS");
    Tracker::ST->leveler->ReassessLocks(caster, caster.skillsHolder->mySpells);
    Shown().UpdateStatSlider();
    Shown().WriteStatBoxes();
}
