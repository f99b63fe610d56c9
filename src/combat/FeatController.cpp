/*
 * Teaches monsters their abilities and spells, and runs a creature's traits at named moments such
 * as "preMove". `RunTraits` guards against counting the stats too early, `RunMoment` finds the
 * traits that wait for the moment and lays their values into fields like `amountX`, and `Perform`
 * hands the operation to `TraitFamily`. Those fields are shared, so an operation must read them
 * before it sets off another moment. `UpdateKnownInfo` sorts the traits into what the party knows.
 */
#include "combat/FeatController.h"
#include "combat/TraitFamily.h"
#include "core/AbilityBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "presentation/DayNightController.h"
#include "rules/StatChange.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(FeatController);

std::string FeatController::Problem(const Object* bearer) const {
    // An empty answer means that nothing is wrong; without a `myPrefabName` there is nothing to
    // look up.
    if (myPrefabName.empty()) return {};
    if (!Content::HasTemplate("Prefabs/Monsters/" + myPrefabName)) return "the bestiary would look for a monster " + myPrefabName;
    const bool isModel = bearer && !bearer->Parent();       // in a place it may have a name of its own
    return isModel && bearer->name != myPrefabName ? "the bestiary would take it for " + myPrefabName + ", by its myPrefabName" : "";
}

List<std::string> FeatController::CreateTypeList() const {
    const List<std::string> names(newList);
    for (const auto& [name, value] : ChoicesOf<BodyType>().names) names.Add(std::string(name));
    for (const auto& [name, value] : ChoicesOf<CreatureType>().names) names.Add(std::string(name));
    return names;
}

// ---- Beginning

// The bestiary shows monsters in its open menu, with all that they can do.
void FeatController::Created() {
    const SceneController& scene = Scene();
    const bool isBattle = scene.IsBattlefield();
    // The cycler is taken over only on a battlefield, so elsewhere it must not be counted on.
    if (isBattle) combatCycler = scene.combatCycler;
    if (isBattle || Shown().aMenuIsOpen()) AssignAbilitiesSpells();
}

// Serves abilities and spells alike. An entry is a name, with a level behind it if wanted: without
// one the skill takes `level`, and one that cannot be read as a number becomes 1. An unknown name
// is logged and the rest are still learned.
template <class Skill>
static void Learn(const List<std::string>& names, const List<Ref<Skill>>& catalogue, const List<Ref<Skill>>& own, float level) {
    if (!names) return;
    for (const std::string& entry : names) {
        const auto parts = Parts(entry);
        const Ref<Skill> known = Named::Last(catalogue, &SkillBase::skillName, parts[0]);
        if (!known) { Log::Error("No monster can learn \"", parts[0], "\": the catalogue has no such thing."); continue; }
        // A copy, because the next line sets its level, and the catalogue serves other monsters
        // too.
        own.Add(DeepCopy(known));
        own.Last()->skill_Lvl = parts.size() > 1 ? float(ReadWhole(parts[1]).value_or(1)) : level;
    }
}

void FeatController::AssignAbilitiesSpells() {
    const Handle<EntityStats> stats = Get<EntityStats>();
    // `Learn` appends without looking at what is there, so a second run on the same monster would
    // list its skills twice.
    if (!stats || !stats->isMonster || !stats->skillsHolder) return;
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    Learn(stats->myStartingAbilities, all.myAbilities, stats->skillsHolder->myAbilities, stats->LVL);
    Learn(stats->myStartingSpells, all.mySpells, stats->skillsHolder->mySpells, stats->LVL);
}

// ---- Moments

// Some traits have the last word on numbers. They had none while another trait changed them: all is counted once more then.
void FeatController::RunTraits(std::string_view timingCondition, std::string_view) {
    const bool afterStatCalc = timingCondition == "afterStatCalc";
    // Only a note is left here. The outermost `RunTraits` acts on it, once, however many counts
    // were put off.
    if (afterStatCalc && runningNonCalcTrait) { mustCountAgain_ = true; return; }
    if (!allTraits) return;
    RunMoment(timingCondition, afterStatCalc);
    // Inner calls do not get past the first test, so the note waits for the outermost one.
    // `std::exchange` lowers it before the count starts, so that a `RunTraits` within the count
    // does not find it still pending.
    if (!runningNonCalcTrait && std::exchange(mustCountAgain_, false)) Get<EntityStats>()->CalculateEquipmentBonuses();
}

void FeatController::CatchUp() {
    // "oneTime" comes first, so traits that it adds are already there for the moments after it.
    for (const char* moment : {"oneTime", "dayNightChange", "onItemChange", "moonRiseFall"}) RunTraits(moment);
    if (Clock().underGround) RunTraits("onEnterUnderground");
}

void FeatController::RunMoment(std::string_view moment, bool afterStatCalc) {
    // A trait has two halves, each with a moment, an operation and values of its own. If both wait
    // for the same moment both run, the first half first.
    const auto firstMoment = ValueOf<TraitBase::ImplimentTime>(moment);
    const auto secondMoment = ValueOf<TraitBase::ImplimentTime2>(moment);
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
            // This half brings two texts only; `tertiaryStringX` keeps its earlier value.
            amountX = trait->altTraitValue;
            effectStringX = trait->altInvokeString;
            secondaryStringX = trait->altSecondaryInvokeString;
            Perform(trait, trait->altInvokeFunction, afterStatCalc);
        }
    }
}

// Also for those who are out of sight.
void FeatController::Perform(const Ref<TraitBase>& trait, const std::string& operation, bool afterStatCalc) {
    if (operation.empty()) return;
    // Set again, since the first half may have run other moments and left another trait here.
    activeTrait = trait;
    clearEachScene = trait->clearEachScene;
    clearAtDayNightChange = trait->clearAtDayNightChange;
    // Operations can run inside one another, so both states are put back as they were and not
    // simply to false.
    const bool wasActive = object.IsActive(), wasRunning = runningNonCalcTrait;
    // Traits of "afterStatCalc" do not raise this, or a count set off by them would be put off as
    // well.
    if (!afterStatCalc) runningNonCalcTrait = true;
    object.SetActive(true);
    if (!TraitFamily::Perform(*this, operation)) Log::Error("There is no trait operation \"", operation, "\" for ", trait->actualName, ".");
    object.SetActive(wasActive);
    runningNonCalcTrait = wasRunning;
}

// ---- What the party may know of it

static void AddOnce(const List<Ref<TraitBase>>& known, const Ref<TraitBase>& trait) {
    // The name alone does not decide: the same trait with another `assignmentIdentifier` is kept
    // as a second entry.
    for (const Ref<TraitBase>& it : known)
        if (it->actualName == trait->actualName && it->assignmentIdentifier == trait->assignmentIdentifier) return;
    known.Add(trait);
}

// Pages go by `myPrefabName`, so monsters of one prefab fill the same page. Each trait is added
// there once, and a page is made only when none bears the name.
static void AddToPages(const List<Ref<MonsterBase>>& pages, const Ref<TraitBase>& trait, const FeatController& monster) {
    bool isKnown = false;
    for (const Ref<MonsterBase>& page : pages) {
        if (page->monsterName != monster.myPrefabName) continue;
        isKnown = true;
        if (!Parser::FindTrait(page->monsterTraits, trait->actualName)) page->monsterTraits.Add(trait);
    }
    if (isKnown) return;
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = monster.myPrefabName;
    page->iconSize = monster.object.Get<EntityStats>()->iconSize;
    page->monsterTraits.Add(trait);
    pages.Add(page);
}

void FeatController::UpdateKnownInfo() {
    const Database& database = Saved();
    Log::Line("All Traits for ", myPrefabName, ": ", allTraits.Count());
    for (const Ref<TraitBase>& trait : allTraits) {
        // The first flag that fits decides, so a trait with several goes into one list. One with
        // none of the three is not recorded.
        if (trait->typeTrait) AddOnce(database._knownMonsterTypes, trait);
        else if (trait->bodyTrait) AddOnce(database._knownMonsterBodies, trait);
        else if (trait->speciesTrait) AddToPages(database._knownMonsters, trait, *this);
    }
}
