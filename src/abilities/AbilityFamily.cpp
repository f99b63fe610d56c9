#include "abilities/AbilityFamily.h"
#include "core/AbilityBase.h"
#include "core/Families.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "rules/Leveler.h"

DESCRIBE(AbilityFamily);

bool AbilityFamily::Perform(Object& battle, const std::string& step) {
    Component* family = Families::Find(StaticInfo(), battle, step);
    return family && family->Call(step);
}

CombatAbilities& AbilityFamily::Abilities() const { return *Get<CombatAbilities>(); }

// ---- Whose turn it is

bool AbilityFamily::PlaysItself() const { return Caster().PlaysItself(); }
List<Ref<AbilityBase>> AbilityFamily::CastersAbilities() const { return CasterStats().mySkillsHolder->Get<SkillsHolder>()->myAbilities; }

Ref<AbilityBase> AbilityFamily::Row(const std::string& ability) const {
    const List<Ref<AbilityBase>> all = CastersAbilities();
    return all[Parser::GetAbilityNum(all, ability)];
}

void AbilityFamily::Pay(const std::string& ability) const { Abilities().CalculateMPLoss(CasterStats(), CastersAbilities(), {}, ability); }
void AbilityFamily::Practise(const std::string& ability, float bonus) const { Tracker::ST->leveler->AbilityCheck(Battle().currentEntity, 0, ability, bonus, 1, true); }

// ---- Beginnings

void AbilityFamily::ClearMarks() const {
    Abilities().EmptyHighlightHolder();
    Abilities().EmptySecondaryHighlightHolder();
}

bool AbilityFamily::RefuseRooted() const {
    if (!CasterStats().rooted) return false;
    Abilities().ResetButton(true);
    Abilities().ResetMods();
    Abilities().ShowWord(Caster().object, "Rooted", {1, 0, 0.9f, 1});
    return true;
}

void AbilityFamily::OfferOpponents() const { Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, false, false, ""); }

void AbilityFamily::AnswerByItself() const {
    if (PlaysItself() && Battle().currentTarget) Battle().currentTarget->Get<CombatController>()->BeChosen();
}

// ---- Blows

Handle<CombatController> AbilityFamily::Victim() const {
    const List<Handle<Object>>& defenders = Hits().defenders;
    return !defenders.IsEmpty() && defenders[0] ? defenders[0]->Get<CombatController>() : nullptr;
}

bool AbilityFamily::HasHitLiving() const { return Hits().didAnythingGetHit && Victim() && Victim()->entityStats->hitPoints > 0; }

void AbilityFamily::StrikeWith(const Ref<AbilityBase>& ability, bool endsTurn) const {
    Hits().attackers = {Caster().object};
    Hits().AttemptToHit(ability, true, endsTurn, 0, true);
}
