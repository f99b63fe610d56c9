#include "combat/FeatController.h"
#include "combat/CombatCycler.h"
#include "core/TraitBase.h"
#include "rules/StatChange.h"

DESCRIBE(FeatController);

List<std::string> FeatController::CreateTypeList() const {
    const List<std::string> names(newList);
    for (const auto& [name, value] : ChoicesOf<BodyType>().names) names.Add(std::string(name));
    for (const auto& [name, value] : ChoicesOf<CreatureType>().names) names.Add(std::string(name));
    return names;
}

void FeatController::RunTraits(std::string_view timingCondition, std::string_view) {
    const bool afterStatCalc = timingCondition == "afterStatCalc";
    if (!allTraits || (afterStatCalc && runningNonCalcTrait)) return;
    const auto firstMoment = ValueOf<TraitBase::ImplimentTime>(timingCondition);
    const auto secondMoment = ValueOf<TraitBase::ImplimentTime2>(timingCondition);
    for (int i = 0; i < allTraits.Count(); ++i) {           // traits may add and remove traits
        const Ref<TraitBase> trait = activeTrait = allTraits[i];
        if (firstMoment == trait->m_ImplimentTime) {
            amountX = trait->traitValue;
            effectStringX = trait->invokeString;
            secondaryStringX = trait->secondInvokeString;
            tertiaryStringX = trait->tertiaryInvokeString;
            Perform(trait, trait->invokeFunction, afterStatCalc);
        }
        if (secondMoment == trait->m_ImplimentTime2) {
            amountX = trait->altTraitValue;
            effectStringX = trait->altInvokeString;
            secondaryStringX = trait->altSecondaryInvokeString;
            Perform(trait, trait->altInvokeFunction, afterStatCalc);
        }
    }
}

// Also for those who are out of sight.
void FeatController::Perform(const Ref<TraitBase>& trait, const std::string& operation, bool afterStatCalc) {
    activeTrait = trait;
    clearEachScene = trait->clearEachScene;
    clearAtDayNightChange = trait->clearAtDayNightChange;
    const bool wasActive = object.IsActive();
    if (!afterStatCalc) runningNonCalcTrait = true;
    object.SetActive(true);
    object.Call(operation);
    object.SetActive(wasActive);
    runningNonCalcTrait = false;
}
