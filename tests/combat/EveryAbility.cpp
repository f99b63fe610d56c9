#include "abilities/CombatAbilities.h"
#include "combat/WeaponController.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "lifecycle/Database.h"
#include "platform/Collider.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "tests/combat/Caverns.h"

#include <set>

namespace {

// A hero who can do everything, beside a rat that nothing kills.
struct EveryAbility : Caverns {
    Log::Collector log;
    EveryAbility() {
        Meet({"cave_rat_1-1", "cave_rat_1-1", "slime_1-1"});
        for (const Handle<CombatController>& one : Fight().allCombatController) Harden(*one->entityStats);
        for (const auto& [kind, type] : {std::pair("slime_1-1", "Slime"), std::pair("cave_rat_1-1", "Vermin")}) {      // that can be summoned
            const Ref<MonsterBase> page = New<MonsterBase>();
            page->monsterName = kind;
            page->monsterType.Add(type);
            page->monsterLvl = 1;
            Saved()._knownMonsters.Add(page);
        }
    }
    static void Harden(EntityStats& stats) {
        stats.maxHP = stats.hitPoints = stats.totalHitPoints = stats.totalMaxHP = 5000;
        stats.maxMP = stats.manaPoints = stats.totalManaPoints = stats.totalMaxMP = 500;
    }
    // So many tiles away, with nothing between.
    static void PutBeside(CombatController& hero, float far = 1) {
        Fight().StandOnTiles();
        CombatController& rat = *Fight().enemiesCControllers[0];
        const Vec3 own = hero.object.Position();
        for (const Vec3& offset : Fight().surroundingTiles) {
            const Vec3 tile = own + offset * far;
            if (far > 1 && offset.x != 0 && offset.y != 0) continue;
            if (Fight().combatAbilities->GetEntityAtLocation(tile) || Physics::IsBlocked(own, tile, Variables().groundedMoveMask)) continue;
            rat.pos = tile;
            return rat.object.SetPosition({Vec2(tile), rat.object.Position().z});
        }
    }
    // Where nothing of the interface lies over what is pressed.
    static void PutInTheMiddle(CombatController& hero) {
        Fight().StandOnTiles();
        for (const Vec2 tile : {Vec2{0, 0}, {-1, 0}, {1, 0}, {0, 1}, {-1, 1}, {1, 1}, {-2, 0}, {2, 0}}) {
            const Handle<CombatController> there = Fight().combatAbilities->GetEntityAtLocation(tile);
            if (there && there != Handle<CombatController>(hero)) continue;
            if (Physics::IsBlocked(tile, tile, Variables().groundedMoveMask)) continue;
            hero.pos = Vec3(tile, -1);
            return hero.object.SetPosition({tile, hero.object.Position().z});
        }
    }
    // As the ability offers it: somebody, a marked tile, or the ground beside.
    void Answer(const CombatController& hero) {
        const CombatCycler& fight = Fight();
        const List<Vec3> tiles = fight.combatAbilities->GetHighlightedPositions2();
        if (!fight.selectTilePosition && !fight.highlightedOpponents.IsEmpty()) ClickOn(fight.highlightedOpponents[0]->Get<CombatController>()->pos);       // its tile: some are drawn larger
        else if (!tiles.IsEmpty()) ClickOn(tiles[tiles.Count() / 2]);
        else ClickOn(fight.enemiesCControllers[0]->pos);
        for (const Vec3& offset : fight.surroundingTiles)
            if (fight.highlightedOpponents.IsEmpty() && tiles.IsEmpty() && fight.waitingForResponse) ClickOn(hero.object.Position() + offset);
    }
    // They ask for a shield, a bow, somebody's back, companions, somebody summoned, fallen, undead or of stone, or give mana.
    const std::set<std::string> refused{"Remnant", "Mitosis", "ShieldBash", "Safeguard", "TripleShot", "Backstab", "Hamstring", "SummonCompanions", "Subjigate", "AbsorbEnergy", "Leech",
                                        "DedivovesBreath", "Decalcify", "Exorcise"};
    // Whoever uses it acts again, or the turn has passed.
    void Use(const std::string& name) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(AwaitHero());
        CombatController& hero = Acting();
        Harden(*hero.entityStats);
        const bool isForBows = name == "Puncture" || name == "TripleShot";
        const float usual = hero.weaponController->weaponMaxRange;
        if (isForBows) {
            hero.weaponController->weaponMaxRange = 6;
            Fight().combatAbilities->ResetButton(true);
        }
        PutInTheMiddle(hero);
        PutBeside(hero, isForBows || name == "Leap" || name == "Clash" ? 2 : 1);
        const int turn = Fight().turnNumber;
        log.errors.clear();
        const float mana = hero.entityStats->totalManaPoints;
        hero.entityStats->myQuickChoices[1] = name;
        hero.entityStats->totalSPI = 90;                    // no spell is too high
        hero.entityStats->toHit = 999;
        Fight().CheckButtonAvailability();
        Press(*Fight().quickSlots->Child("Slot_2"));
        if (const Handle<Object> choices = Tracker::ST->uiController->charSelectMenu; choices->IsActive()) {
            Look(name + "_choice");
            ASSERT_GT(choices->ChildCount(), 4);
            Press(*choices->Child(4));
        }
        Look(name + "_aim");
        if (Fight().highlightedOpponents.IsEmpty() && !Fight().selectTilePosition && isForBows) Fight().combatAbilities->ResetButton(true);    // nobody in sight
        else if (Fight().waitingForResponse || Fight().attackAbility || Fight().actionInProgress) Answer(hero);
        const double since = Time::game;
        int frames = 0;
        const auto isOver = [&] { return Fight().turnNumber != turn || (!Fight().combatAbilities->executingAbilityOrSpell && !Fight().actionInProgress && Fight().buttonDelayer <= 0); };
        while (!isOver() && Time::game - since < 12) {
            stage.Frames();
            if (++frames % 20 == 0 && frames < 200) Look(name + "_" + std::to_string(frames));
        }
        EXPECT_TRUE(isOver());
        if (!refused.contains(name)) EXPECT_LT(hero.entityStats->totalManaPoints, mana) << "it was never used";
        if (hero.entityStats->totalManaPoints < mana) {
            stage.Frames(60);                               // a dart's poison works before the turn has passed
            const SkillsHolder& known = *hero.entityStats->skillsHolder;
            const Ref<AbilityBase> ability = Parser::GetAbilityBase(known.myAbilities, name), spell = Parser::GetSpellBase(known.mySpells, name), row = ability ? ability : spell;
            EXPECT_EQ(row->doesNotEndTurn, Fight().turnNumber == turn) << "its card says otherwise";
            EXPECT_EQ(row->usableOncePerTurn, row->doesNotEndTurn) << "or it could be used without end";
        }
        hero.weaponController->weaponMaxRange = usual;
        EXPECT_THAT(log.errors, testing::IsEmpty());
        if (Fight().turnNumber == turn) {
            Fight().combatAbilities->ResetButton(true);
            Fight().SkipTurn();
        }
        for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    }
};

// ABILITY="Hop Leap" uses only these two.
bool IsNamed(std::string_view names, const std::string& name) { return (" " + std::string(names) + " ").find(" " + name + " ") != std::string::npos; }

TEST_F(EveryAbility, IsUsedAndOver) {
    const char* only = std::getenv("ABILITY");
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    for (const Ref<AbilityBase>& row : all.myAbilities.Copy()) {
        if (only && !IsNamed(only, row->skillName)) continue;
        ASSERT_TRUE(AwaitHero());
        const List<Ref<AbilityBase>>& own = Acting().entityStats->skillsHolder->myAbilities;
        if (!Parser::FindAbility(own, row->skillName)) own.Add(DeepCopy(row));
        Use(row->skillName);
        if (HasFatalFailure()) return;
    }
}

TEST_F(EveryAbility, AndEverySpell) {
    const char* only = std::getenv("ABILITY");
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    for (const Ref<SpellBase>& row : all.mySpells.Copy()) {
        if ((only && !IsNamed(only, row->skillName)) || !CombatAbilities::HasStep(row->skillName)) continue;
        ASSERT_TRUE(AwaitHero());
        const List<Ref<SpellBase>>& own = Acting().entityStats->skillsHolder->mySpells;
        if (!Parser::FindSpell(own, row->skillName)) own.Add(DeepCopy(row));
        SpellBase& spell = *Parser::GetSpellBase(own, row->skillName);
        spell.maxRange = 20;
        spell.isLearned = true;
        Use(row->skillName);
        if (HasFatalFailure()) return;
    }
}

}
