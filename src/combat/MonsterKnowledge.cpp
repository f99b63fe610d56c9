/*
 * Turns the enemies that fell in a battle into knowledge kept in the database. AddNewEnemiesToLore
 * looks for the page of each fallen one by its prefab name, studies that page once per battle or
 * writes a new one, and Describe refreshes the plain facts. StudyPage spreads the learning over
 * traits, types, bodies and single facts, with a new AssessLoreLearning for each, and Remember
 * stores the gain. TallyMonsterKills counts on existing pages only, so a new kind is counted only
 * if its page was written before.
 */
#include "combat/BattleEnd.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/MonsterBase.h"
#include "core/Parts.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "world/EntityController.h"
#include <algorithm>

static FeatController& Feats(const EntityStats& monster) { return *monster.object.Get<FeatController>(); }

float BattleEnd::AssessLoreLearning(EntityStats& entityStats) const {
    CombatCycler& battle = Battle();
    const PartyController& party = *battle.partyController;
    float roll = Random::Real(0, float(10 + party.AssessPartyLevel(false)));
    for (const std::string& bonus : battle.analyzedMonsters) {
        const auto parts = Parts(bonus);
        // Each entry holds a name and a number. Several entries for one monster add up, and an
        // unreadable number adds 0.
        if (parts.size() > 1 && parts[0] == Feats(entityStats).myPrefabName) roll += float(ReadWhole(parts[1]).value_or(0));
    }
    const float shared = party.GetSharedSkill(party.allCharacterStats.Last()->object, "MonsterLore", false, false);
    // The skill counts for more against low levels, and a good roll doubles the gain. A skill of
    // 20 against level 20 gives 0.05, or 0.1 once roll, loreAtStart and skill reach 40 together.
    return shared / entityStats.LVL / (roll + battle.loreAtStart + shared >= 2 * entityStats.LVL ? 10 : 20);
}

// What is known once stays known, and teaches the skill itself that one time.
void BattleEnd::Remember(TraitBase& entry, float amount, const EntityStats& monster) const {
    entry.amountKnown += amount;
    // 1 is enough to know an entry, and 999 marks it as known. From 0.95, a gain of 0.1 makes
    // 1.05, which raises the skill and sets the mark. Later gains end here, so the skill isn't
    // raised again.
    if (entry.amountKnown < 1 || entry.amountKnown >= 999) return;
    Battle().leveler->IncreasePartySkill(Battle().partyController->partyMembers, 0, "MonsterLore", monster.LVL);
    entry.amountKnown = 999;
}

// Of its kind and its body too, though little from one monster.
void BattleEnd::Learn(const List<Ref<TraitBase>>& entries, std::initializer_list<std::string> kinds, EntityStats& monster) const {
    // An eighth of the usual gain. An entry that matches both the first and the second type still
    // learns once.
    for (const Ref<TraitBase>& entry : entries)
        if (std::ranges::find(kinds, entry->assignmentIdentifier) != kinds.end()) Remember(*entry, AssessLoreLearning(monster) * 0.125f, monster);
}

void BattleEnd::StudyPage(MonsterBase& page, EntityStats& monster) const {
    const FeatController& feats = Feats(monster);
    for (const Ref<TraitBase>& trait : page.monsterTraits) {
        const float amount = AssessLoreLearning(monster);
        // The level is the one already on the page, because Describe runs after this. Up to level
        // 5 the gain is doubled.
        Remember(*trait, page.monsterLvl <= 5 ? 2 * amount : amount, monster);
    }
    Learn(Battle().database->_knownMonsterTypes, {NameOf(feats.m_CreatureType), NameOf(feats.m_CreatureTypeSecondary)}, monster);
    Learn(Battle().database->_knownMonsterBodies, {NameOf(feats.m_BodyType)}, monster);
    for (bool MonsterBase::*fact : {&MonsterBase::knowHP, &MonsterBase::knowMP, &MonsterBase::knowInitiative, &MonsterBase::knowWeaponInfo, &MonsterBase::knowRange,
                                    &MonsterBase::knowDefense, &MonsterBase::knowCompanions})
        if (!(page.*fact)) page.*fact = AssessLoreLearning(monster) > 0;
}

static void Describe(MonsterBase& page, const EntityStats& monster) {
    const FeatController& feats = Feats(monster);
    // The types are added to a list, so they are written only once. The values below are simply
    // overwritten each time.
    if (page.monsterType.IsEmpty()) {
        page.monsterType.Add(NameOf(feats.m_CreatureType));
        if (feats.m_CreatureTypeSecondary != FeatController::CreatureTypeSecondary::None) page.monsterType.Add(NameOf(feats.m_CreatureTypeSecondary));
    }
    page.monsterLvl = monster.startingLVL;
    page.iconSize = monster.iconSize;
    page.isBoss = monster.isBoss;
    page.needsWater = monster.entityController->needsWater;
}

void BattleEnd::AddNewEnemiesToLore() {
    CombatCycler& battle = Battle();
    const List<std::string> studied(newList);
    for (const Handle<Object>& fallen : battle.deadEnemiesList) {
        EntityStats& monster = *fallen->Get<EntityStats>();
        FeatController& feats = Feats(monster);
        const std::string& name = feats.myPrefabName;
        bool isKnown = false;
        for (const Ref<MonsterBase>& page : battle.database->_knownMonsters.Copy()) {
            if (page->monsterName != name) continue;
            isKnown = true;
            if (!page->monsterTraits) {
                page->monsterTraits = newList;
                // Deep copies, so that what is learned is counted on the page and not on the
                // monster's own traits.
                for (const Ref<TraitBase>& trait : feats.allTraits) page->monsterTraits.Add(DeepCopy(trait));
            }
            // Further ones of the same kind only refresh the description.
            if (!studied.Contains(name)) {
                studied.Add(name);
                StudyPage(*page, monster);
            }
            Describe(*page, monster);
        }
        // Only now is it certain that no page has the name. If two of a new kind fell, the first
        // one writes the page, and the second finds it and studies it.
        if (isKnown || !monster.isMonster) continue;
        const Ref<MonsterBase> page = New<MonsterBase>();
        page->monsterName = name;
        Describe(*page, monster);
        battle.database->_knownMonsters.Add(page);
        feats.UpdateKnownInfo();
        battle.leveler->IncreasePartySkill(Battle().partyController->partyMembers, 0, "MonsterLore", monster.LVL);
    }
}

void BattleEnd::TallyMonsterKills() const {
    // The comparison adds 1 for each fallen one of that name and 0 for the others.
    for (const Ref<MonsterBase>& page : Battle().database->_knownMonsters)
        for (const Handle<Object>& fallen : Battle().deadEnemiesList) page->kills += fallen->Get<FeatController>()->myPrefabName == page->monsterName;
}
