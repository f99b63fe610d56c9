#pragma once
#include "tests/Play.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "input/BinaryChoiceController.h"
#include "platform/Random.h"
#include "platform/Widgets.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "rules/EntityStats.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// The game as players know it: a monster of the caverns touches the party.
struct Caverns : Play {
    static CombatCycler& Fight() { return *Scene().combatCycler; }

    void Meet(const List<std::string>& roster) {
        Random::Seed(2);                                // the same stones lie about, whoever else lives in the caverns
        for (const Handle<EntityController>& it : Scene().allEntities) {
            if (!it || !it->combatController || !it->combatController->isMonster || !it->object.IsActive()) continue;
            Leader().combatSafety = it->entityState->combatSafety = -1;
            it->entityState->mySpawnables = roster.Copy();
            it->object.SetPosition(Leader().object.Position());
            break;
        }
        for (int i = 0; i < 600 && !(Scene().combatCycler && Fight().roundBegun); ++i) {
            stage.Frames();
            if (i % 20 == 0) Look("entry" + std::to_string(i));
        }
    }
    static CombatController& Acting() { return *Fight().currentEntityController; }
    static bool IsHerosTurn() { return Fight().currentEntityController && Party().partyMembers.Contains(Fight().currentEntity); }
    CombatController* AwaitTurnOf(const std::string& hero);
    CombatController* AwaitCaster(const std::string& hero, const std::string& spell);           // whose spell reaches everybody
    // The player may press now.
    bool AwaitHero() {
        const auto isOpen = [] { return IsHerosTurn() && Fight().IsTurnOpen() && !Scene().disableAllClicking && !Fight().actionInProgress && Fight().buttonDelayer <= 0; };
        for (int i = 0; i < 6000 && !isOpen(); ++i) stage.Frames();
        return isOpen();
    }
    // One hero after the other
    void Flee() {
        while (!Fight().roundOverPreEmpt) {
            ASSERT_TRUE(AwaitHero());
            Shown().InBattle().FleeProxy();
            stage.Frames(60);
        }
        AwaitResults();
    }
    // Along the hill road and through its battle, onto the ledge. Nobody has said a word there yet.
    void FallUnderTheHill() {
        Saved().PlayIntro();
        stage.Frames(60);
        HearOut();
        Leader().object.SetPosition({2, 0, -1});
        HearOut();
        for (int i = 0; i < 600 && !(Scene().combatCycler && Fight().roundBegun); ++i) stage.Frames();
        Press(*Tracker::ST->binaryChoiceController->noButton);          // wants no lessons
        Flee();
        Press(Shown().Bags().combatContinue->object);
    }
    // The line above the field
    static std::string News() {
        const Handle<Object> panel = Shown().object.Child("Battle")->Child("News")->Child("Panel");
        return panel->IsActive() ? panel->Child("Text")->Get<TextGraphic>()->text : "";
    }
    void AwaitResults() { for (int i = 0; i < 1200 && !(Fight().roundOver && !Scene().disableAllClicking); ++i) stage.Frames(); }
};

// Whoever acts before lets its turn pass.
inline CombatController* Caverns::AwaitTurnOf(const std::string& hero) {
    for (int turn = 0; turn < 12 && AwaitHero(); ++turn) {
        if (Acting().object.name == hero) return &Acting();
        Fight().SkipTurn();
        stage.Frames(30);
    }
    return nullptr;
}

inline CombatController* Caverns::AwaitCaster(const std::string& hero, const std::string& spell) {
    CombatController* caster = AwaitTurnOf(hero);
    if (caster) Parser::GetSpellBase(caster->entityStats->skillsHolder->mySpells, spell)->maxRange = 30;
    return caster;
}
