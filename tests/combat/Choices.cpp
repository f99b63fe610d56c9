#include "abilities/CombatAbilities.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "magic/SpellDetails.h"
#include "platform/Widgets.h"
#include "tests/combat/Caverns.h"
#include "ui/BattleControls.h"
#include "ui/UIController.h"

namespace {

// What a player chooses in a battle, gives up again, or chooses too early.
struct Choices : Caverns {
    explicit Choices(const List<std::string>& monsters = {"cave_rat_1-1"}) {
        Meet(monsters);
        for (const Handle<CombatController>& one : Fight().enemiesCControllers) {
            EntityStats& stats = *one->entityStats;
            stats.maxHP = stats.hitPoints = stats.totalHitPoints = stats.totalMaxHP = 5000;         // the battle goes on
        }
    }

    // In the first places of the quick bar, as good as they come
    CombatController* Prepare(std::initializer_list<const char*> names) {
        if (!AwaitHero()) return nullptr;
        EntityStats& stats = *Acting().entityStats;
        const SkillsHolder& all = *Saved().defaultSkillsHolder;
        stats.manaPoints = stats.totalManaPoints = stats.maxMP = stats.totalMaxMP = 100;
        stats.totalSPI = stats.totalMND = 90;
        int slot = 0;
        for (const std::string name : names) {
            const List<Ref<AbilityBase>>& abilities = stats.skillsHolder->myAbilities;
            const List<Ref<SpellBase>>& spells = stats.skillsHolder->mySpells;
            if (const Ref<AbilityBase> ability = Parser::GetAbilityBase(all.myAbilities, name); ability && !Parser::FindAbility(abilities, name)) abilities.Add(DeepCopy(ability));
            if (const Ref<SpellBase> spell = Parser::GetSpellBase(all.mySpells, name)) {
                if (!Parser::FindSpell(spells, name)) spells.Add(DeepCopy(spell));
                Parser::GetSpellBase(spells, name)->isLearned = true;
                Parser::GetSpellBase(spells, name)->maxRange = 30;
            }
            stats.myQuickChoices[slot++] = name;
        }
        Fight().PopulateQuickBarIcons();
        return &Acting();
    }
    void PressSlot(int number) { Press(*Fight().quickSlots->Child("Slot_" + std::to_string(number))); }
    static bool MayWalk() { return !Scene().disableAllClicking && Fight().activeAbilityName.empty() && !Fight().combatAbilities->executingAbilityOrSpell; }
};

// The book is sold long before the party knows any vermin.
TEST_F(Choices, WhoKnowsNoCreatureMayDoSomethingElse) {
    CombatController* hero = Prepare({"SummonVermin", "SummonMonster"});
    ASSERT_TRUE(hero);
    for (const int slot : {1, 2}) {
        PressSlot(slot);
        stage.Frames(10);
        EXPECT_FALSE(Shown().charSelectMenu->IsActive());
        EXPECT_TRUE(MayWalk());
    }
    const Vec2 goal = hero->combatCalculator->GetFreeTiles(hero->object.Position(), {}, Variables().groundedMoveMask, true)[0];
    ClickOn(goal);
    EXPECT_TRUE(hero->isMoving);
}

TEST_F(Choices, MadeTooEarlyCountAllTheSame) {
    for (const char* first : {"Focus", "Mark", "Growl"}) {
        SCOPED_TRACE(first);
        CombatController* hero = Prepare({first, "MagicMissile"});
        ASSERT_TRUE(hero);
        const int turn = Fight().turnNumber;
        PressSlot(1);
        if (Fight().waitingForResponse) ClickOn(Fight().enemiesCControllers[0]->pos);
        PressSlot(2);
        for (int i = 0; i < 240 && (Fight().activeAbilityName != "MagicMissile" || Fight().combatAbilities->IsAtWork()); ++i) stage.Frames();
        EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
        EXPECT_TRUE(Fight().waitingForResponse && Fight().castingSpell) << "the pose of the first one ended meanwhile";
        ClickOn(Fight().enemiesCControllers[0]->pos);
        EXPECT_FALSE(hero->isMoving) << "nobody walks up to strike";
        EXPECT_EQ(Fight().activeAbilityName, "MagicMissile_Phase2");
        for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    }
}

TEST_F(Choices, GivenUpLeaveNothingBehind) {
    CombatController* hero = Prepare({"Takedown", "Slam"});
    ASSERT_TRUE(hero);
    const CombatCycler& fight = Fight();
    const Handle<Object> automatic = Shown().InBattle().autoTurnButton;
    EXPECT_TRUE(automatic->IsActive());
    PressSlot(1);
    EXPECT_EQ(fight.combatCalculator->attackerTypeAdvantage, "Animal");
    EXPECT_TRUE(fight.resistKnockbackTemp);
    EXPECT_FALSE(automatic->IsActive());
    Press(*Tracker::ST->spellDetails->cancelCastingButton);
    stage.Frames(5);
    EXPECT_EQ(fight.activeAbilityName, "");
    EXPECT_EQ(fight.combatCalculator->attackerTypeAdvantage, "");
    EXPECT_FALSE(fight.resistKnockbackTemp);
    EXPECT_TRUE(automatic->IsActive()) << "it may still be left to itself";
}

// A press on the ground shows the way there, and changes nothing about what waits.
TEST_F(Choices, KeepTheirReach) {
    CombatController* hero = Prepare({"PointBlank"});
    ASSERT_TRUE(hero);
    hero->weaponController->weaponMaxRange = 6;
    PressSlot(1);
    EXPECT_LT(Fight().tempMaxRange, 2);
    ClickOn(hero->combatCalculator->GetFreeTiles(hero->object.Position(), {}, Variables().groundedMoveMask, true)[0]);
    EXPECT_LT(Fight().tempMaxRange, 2);
}

struct AgainstUndead : Choices {
    AgainstUndead() : Choices({"zombie_1-1", "skeleton_1-1", "crypt_knight_1-1"}) {}
};

TEST_F(AgainstUndead, HeavenlyRainBurnsThemAll) {
    ASSERT_TRUE(Prepare({"HeavenlyRain"}));
    const int turn = Fight().turnNumber;
    PressSlot(1);
    for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    EXPECT_GE(Fight().enemiesCControllers.Count(), 3);
    for (const Handle<CombatController>& one : Fight().enemiesCControllers) EXPECT_LT(one->entityStats->totalHitPoints, 5000) << one->object.name;
}

TEST_F(AgainstUndead, HolyGroundBurnsWhoStandsOnIt) {
    ASSERT_TRUE(Prepare({"HolyWard"}));
    const Handle<CombatController> zombie = Fight().enemiesCControllers[0];
    zombie->entityStats->movementRate = 0;
    PressSlot(1);
    ClickOn(zombie->pos);
    for (int turn = 0; turn < 6 && zombie->entityStats->totalHitPoints == 5000 && AwaitHero(); ++turn) {
        Fight().SkipTurn();
        stage.Frames(60);
    }
    EXPECT_LT(zombie->entityStats->totalHitPoints, 5000);
}

}
