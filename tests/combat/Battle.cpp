/*
 * Plays battles frame by frame, largely through presses on the field and its buttons, and checks
 * what becomes of fighters, turns, pictures and saved state. The fixtures build on Caverns: Meet
 * starts a fight, AwaitHero or AwaitTurnOf runs it on to a hero's turn, and Fight() gives the
 * cycler whose lists and flags the tests read and sometimes set. What a test changes by hand, such
 * as a fighter's place or life, it sets before the press or turn that depends on it. Effects take
 * frames, so earlier values are copied and compared after a wait.
 */
#include "tests/combat/Caverns.h"
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "presentation/CameraController.h"
#include "presentation/CircleProjector.h"
#include "presentation/ToggleLight.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/Database.h"
#include "exploration/LoadNewArea.h"
#include "platform/Animator.h"
#include "platform/Preferences.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "platform/SpriteRenderer.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "rules/Things.h"
#include "tests/input/Hands.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "world/DisarmController.h"
#include "world/EntityController.h"
#include "world/StashBase.h"
#include "world/EntityState.h"
#include "world/StashController.h"
#include "world/TrapController.h"

namespace {

// With a single rat
struct RatFight : Caverns {
    // The fight has begun before a test's own lines run. A test that must set something beforehand
    // builds on Caverns and calls Meet itself.
    RatFight() { Meet({"cave_rat_1-1"}); }
    // The same key opens and shuts the bags, so two calls lead back to the field. It is held for
    // two frames so that a frame can see it down, and the twenty after it give the bags time to
    // change.
    void ToggleBags() {
        InputEvents::Press(KeyCode::I);
        stage.Frames(2);
        InputEvents::Release(KeyCode::I);
        stage.Frames(20);
    }
};

TEST_F(RatFight, BringsEverybodyOntoTheField) {
    ASSERT_EQ(World::SceneName(), "combat_underground");
    ASSERT_TRUE(Fight().roundBegun);
    EXPECT_EQ(Fight().heroesList.Count(), 3);
    EXPECT_GE(Fight().enemiesList.Count(), 1);
    // The field is divided at x = 0: heroes stand strictly left of it, and an enemy may stand on
    // the line itself.
    for (const Handle<Object>& hero : Fight().heroesList) EXPECT_LT(hero->Position().x, 0) << hero->name;
    for (const Handle<Object>& enemy : Fight().enemiesList) EXPECT_GE(enemy->Position().x, 0) << enemy->name;
    EXPECT_FALSE(Leader().object.IsActive()) << "the heroes stand for themselves";
}

TEST_F(Caverns, HeroesKeepStillIfThePlayerWantsThat) {
    Preferences::SetFloat("IdleAnimations", 0);
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    stage.Frames(60);
    for (const Handle<CombatController>& hero : Party().allCharacterCC) EXPECT_TRUE(hero->anim->StateName().ends_with("Quiet")) << hero->object.name << ": " << hero->anim->StateName();
    for (const Handle<CombatController>& rat : Fight().enemiesCControllers) EXPECT_FALSE(rat->anim->StateName().ends_with("Quiet"));
}

TEST_F(RatFight, HeroesWalkWhereThePlayerPresses) {
    ASSERT_TRUE(AwaitHero());
    CombatController& hero = Acting();
    const Vec2 goal = hero.combatCalculator->GetFreeTiles(hero.object.Position(), {}, Variables().groundedMoveMask, true)[0];
    const int steps = hero.moveLimit;
    ClickOn(goal);
    EXPECT_TRUE(hero.isMoving);
    stage.Frames(5);
    Look("walk");
    stage.Frames(120);
    Look("arrived");
    EXPECT_EQ(Vec2(hero.object.Position()), goal);
    // One tile costs one step and not the turn: a hero with five steps has four after this walk
    // and is still the one to act.
    EXPECT_EQ(hero.moveLimit, steps - 1);
    EXPECT_TRUE(AwaitHero());
    EXPECT_EQ(&Acting(), &hero) << "it may still act";
}

// Who chooses for itself sees to friends first, and walks there if it has to.
TEST_F(RatFight, HeroesHealThoseWhoAreNearlyDead) {
    CombatController* veriviv = AwaitTurnOf("Veriviv");
    ASSERT_TRUE(veriviv);
    EntityStats& zezu = *Party().allCharacterStats[1];
    ASSERT_NE(zezu.object.name, "Veriviv");
    // hitPoints and totalHitPoints are written together so that the two do not disagree about who
    // is nearly dead.
    zezu.hitPoints = zezu.totalHitPoints = 2;
    const float mana = veriviv->entityStats->totalManaPoints;
    Shown().InBattle().AutoProxy();
    for (int i = 0; i < 600 && Fight().currentEntityController == Handle<CombatController>(*veriviv); ++i) stage.Frames();
    EXPECT_GT(zezu.totalHitPoints, 5);
    // Spent mana shows that the life came from a spell.
    EXPECT_LT(veriviv->entityStats->totalManaPoints, mana);
}

// Far away: it goes there by itself.
TEST_F(RatFight, HeroesStrikeWhomThePlayerPresses) {
    ASSERT_TRUE(AwaitHero());
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    hero.moveLimit = 20;
    ClickOn(rat.object.Position());
    // Stops at the first frame of the blow, because the distance below has to be measured where
    // the hero strikes from.
    for (int i = 0; i < 600 && !hero.isAttacking; ++i) stage.Frames();
    EXPECT_TRUE(hero.isAttacking);
    // One tile is allowed beyond the weapon's range: with a range of 1 the hero has to be less
    // than 2 away.
    EXPECT_LT(Distance(Vec2(hero.object.Position()), Vec2(rat.object.Position())), hero.weaponController->weaponMaxRange + 1);
    Look("strike");
    for (int i = 0; i < 600 && Fight().currentEntityController == hero; ++i) stage.Frames();
    EXPECT_NE(Fight().currentEntityController, Handle<CombatController>(hero)) << "the turn ends with the blow";
    EXPECT_FALSE(hero.isAttacking);
}

TEST_F(RatFight, MissilesFlyAtWhomThePlayerPresses) {
    Random::Seed(3);
    CombatController* veriviv = AwaitCaster("Veriviv", "MagicMissile");
    ASSERT_TRUE(veriviv);
    const EntityStats &caster = *veriviv->entityStats, &rat = *Fight().enemiesCControllers[0]->entityStats;
    // Copied now, because caster and rat are references and will show the new numbers after the
    // cast.
    const float mana = caster.totalManaPoints, life = rat.totalHitPoints;
    Press(*Fight().quickSlots->Child("Slot_2"));
    EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
    Look("missile_aim");
    ClickOn(rat.object.Position());
    for (int i = 0; i < 12; ++i) {
        stage.Frames(6);
        Look("missile" + std::to_string(i));
    }
    EXPECT_EQ(caster.totalManaPoints, mana - 3);
    EXPECT_LT(rat.totalHitPoints, life);
    stage.Frames(120);
    EXPECT_NE(Fight().currentEntityController.OrNull(), veriviv) << "the turn ends with the spell";
    EXPECT_FALSE(Fight().combatAbilities->lastProjectile) << "nothing stays in the air";
}

TEST_F(RatFight, FriendsAreHealedByAPress) {
    CombatController* veriviv = AwaitCaster("Veriviv", "Heal");
    ASSERT_TRUE(veriviv);
    // If the healer is first in the list the second hero is taken, otherwise the first, so the
    // friend is never the healer.
    EntityStats& friendly = *Fight().heroesList[Fight().heroesList[0] == Handle<Object>(veriviv->object) ? 1 : 0]->Get<EntityStats>();
    friendly.hitPoints = friendly.totalHitPoints = 2;
    const float mana = veriviv->entityStats->totalManaPoints;
    Press(*Fight().quickSlots->Child("Slot_3"));
    Look("heal_aim");
    ClickOn(friendly.object.Position());
    for (int i = 0; i < 4; ++i) {
        stage.Frames(8);
        Look("heal" + std::to_string(i));
    }
    EXPECT_GT(friendly.totalHitPoints, 10);
    EXPECT_EQ(veriviv->entityStats->totalManaPoints, mana - 4);
    stage.Frames(120);
    EXPECT_NE(Fight().currentEntityController.OrNull(), veriviv);
}

// Whoever is not outlined is not helped either, and the spell still waits.
TEST_F(RatFight, FriendsOutOfReachAreNotHealed) {
    CombatController* veriviv = AwaitTurnOf("Veriviv");
    ASSERT_TRUE(veriviv);
    CombatController& friendly = *Party().partyMembers[1]->Get<CombatController>();
    // Nine tiles to the right is beyond the spell. The object and pos are moved together here and
    // in the other tests, or the picture and the battle's own reckoning could disagree on where
    // the fighter stands.
    friendly.object.SetPosition(veriviv->object.Position() + Vec3(9, 0));
    friendly.pos = friendly.object.Position();
    friendly.entityStats->hitPoints = friendly.entityStats->totalHitPoints = 2;
    Press(*Fight().quickSlots->Child("Slot_3"));
    ClickOn(friendly.object.Position());
    stage.Frames(30);
    EXPECT_EQ(friendly.entityStats->totalHitPoints, 2);
    EXPECT_TRUE(Fight().waitingForResponse);
}

// The same spell burns the undead, whom nobody outlines.
TEST_F(RatFight, UndeadAreHurtByHealing) {
    CombatController* veriviv = AwaitCaster("Veriviv", "Heal");
    ASSERT_TRUE(veriviv);
    CombatController& ghost = *Fight().enemiesCControllers[0];
    ghost.featController->m_CreatureType = FeatController::CreatureType::Undead;
    const float life = ghost.entityStats->totalHitPoints;
    Press(*Fight().quickSlots->Child("Slot_3"));
    ClickOn(ghost.object.Position());
    stage.Frames(30);
    EXPECT_LT(ghost.entityStats->totalHitPoints, life);
}

// Nothing gives it away: no dark tile, no gap in the way, no outline, no word.
TEST_F(RatFight, HeroesWalkOverWhoeverHasDived) {
    ASSERT_TRUE(AwaitHero());
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    const Vec3 tile = hero.combatCalculator->GetFreeTiles(hero.object.Position(), {}, Variables().groundedMoveMask, true)[0];
    rat.object.SetPosition(tile);
    rat.pos = tile;
    Fight().combatAbilities->ToggleEntityVisibility(rat, false);
    // Reckoned again with the hidden rat already on the tile, so that the list tested next is one
    // that could have left the tile out.
    Fight().AssessAvailablePositions(hero, 0);
    EXPECT_TRUE(Fight().availableMoves.Contains(Vec2(tile)));
    ClickOn(tile);
    stage.Frames(120);
    EXPECT_EQ(Vec2(hero.object.Position()), Vec2(tile));
    // Two now share the tile, and the lookup must name the hero and not the hidden rat.
    EXPECT_EQ(Fight().combatAbilities->GetEntityAtLocation(tile), Handle<CombatController>(hero));
    Fight().SkipTurn();
    stage.Frames(30);
    EXPECT_EQ(Vec2(hero.object.Position()), Vec2(tile)) << "and stand there";
}

// Beside the rat: the press is meant for the ground, and what stands near it burns too.
TEST_F(RatFight, FireIsThrownAtATile) {
    Random::Seed(3);
    PartyController& party = *Tracker::ST->partyController;
    CombatController* veriviv = AwaitTurnOf("Veriviv");
    ASSERT_TRUE(veriviv);
    party.AddSpellsToHero(party.partyMembers.IndexOf(veriviv->object), {"FireBall"}, true);
    EntityStats& caster = *veriviv->entityStats;
    Parser::GetSpellBase(caster.skillsHolder->mySpells, "FireBall")->maxRange = 30;
    // The list counts from 0 and the buttons from 1, so index 1 is what Slot_2 casts below.
    caster.myQuickChoices[1] = "FireBall";
    caster.manaPoints = caster.totalManaPoints = 30;
    const EntityStats& rat = *Fight().enemiesCControllers[0]->entityStats;
    const float life = rat.totalHitPoints;
    Fight().enemiesCControllers[0]->pos = {3, 1, -1};       // away from heroes and stones
    rat.object.SetPosition({3, 1, -1});
    Press(*Fight().quickSlots->Child("Slot_2"));
    EXPECT_TRUE(Fight().selectTilePosition);
    Look("fire_aim");
    // The rat stands at (3, 1), so the press lands on (2, 0), its diagonal neighbour. The rat
    // loses life here only if the fire spreads by a tile.
    ClickOn(rat.object.Position() - Vec3(1, 1, 0));
    for (int i = 0; i < 10; ++i) {
        stage.Frames(8);
        Look("fire" + std::to_string(i));
    }
    EXPECT_LT(rat.totalHitPoints, life);
    stage.Frames(150);
    EXPECT_NE(Fight().currentEntityController.OrNull(), veriviv);
}

// Zezu growls: no press is needed, and it may still act.
TEST_F(RatFight, GrowlsDriveMonstersBack) {
    CombatController* zezu = AwaitTurnOf("Zezu");
    ASSERT_TRUE(zezu);
    const float mana = zezu->entityStats->totalManaPoints;
    Press(*Fight().quickSlots->Child("Slot_2"));
    for (int i = 0; i < 6; ++i) {
        stage.Frames(20);
        Look("growl" + std::to_string(i));
    }
    EXPECT_LT(zezu->entityStats->totalManaPoints, mana);
    EXPECT_TRUE(AwaitHero());
    EXPECT_EQ(&Acting(), zezu);
    // The flag must be down again after the growl, although the turn goes on and no change of turn
    // could have cleared it.
    EXPECT_FALSE(Fight().combatAbilities->executingAbilityOrSpell);
}

TEST_F(RatFight, HeroesWhoChooseForThemselvesUseTheirSpells) {
    Random::Seed(3);
    // So much life keeps the rat from falling, and the fight from ending, before the caster has
    // had three turns.
    Fight().enemiesCControllers[0]->entityStats->totalHitPoints = 500;
    // Answers -1 for a hero who is not in the saved records. Then before is -1 as well, the mana
    // does not seem to change, and the last check fails, for -1 is not less than -1.
    const auto mana = [] { return Parser::GetHeroBase(Saved()._heroBase, "Veriviv") ? Party().allCharacterStats[2]->totalManaPoints : -1; };
    const float before = mana();
    // Up to three turns are given, because a hero choosing for itself may do something else first.
    // The loop stops once the mana has changed.
    for (int turn = 0; turn < 3 && mana() == before; ++turn) {
        ASSERT_TRUE(AwaitTurnOf("Veriviv"));
        Shown().InBattle().AutoProxy();
        stage.Frames(240);
    }
    EXPECT_LT(mana(), before);
}

TEST_F(RatFight, HeroesComeAsNearAsTheyCan) {
    ASSERT_TRUE(AwaitHero());
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    const Vec2 from = hero.object.Position();
    // One step cannot bring the hero to a rat eight tiles away, so the press must end in a walk
    // without a blow.
    hero.moveLimit = 1;
    rat.pos = {from.x + 8, from.y, -1};                     // out of everybody's reach
    rat.object.SetPosition(rat.pos);
    ClickOn(rat.object.Position());
    stage.Frames(120);
    EXPECT_NE(Vec2(hero.object.Position()), from);
    EXPECT_TRUE(AwaitHero());
    EXPECT_EQ(&Acting(), &hero);
    EXPECT_FALSE(hero.onAuto) << "the player goes on";
}

// The first press asks, the second one does it.
TEST_F(RatFight, PressingAHeroTwiceSkipsItsTurn) {
    ASSERT_TRUE(AwaitHero());
    CombatController& hero = Acting();
    ClickOn(hero.object.Position());
    EXPECT_TRUE(Fight().preparingToSkip);
    stage.Frames(30);
    EXPECT_EQ(&Acting(), &hero);
    ClickOn(hero.object.Position());
    for (int i = 0; i < 300 && Fight().currentEntityController == hero; ++i) stage.Frames();
    EXPECT_NE(Fight().currentEntityController, Handle<CombatController>(hero));
}

// Won by the word of a developer: how it is fought is not looked at here.
TEST_F(RatFight, ShowsItsResultsAndLetsThePartyGo) {
    const std::string place = "underground_Zezivarod_Caverns_lvl1";
    const float experience = Party().allCharacterStats[0]->experiencePoints;
    const int kills = Fight().enemiesList.Count();
    // 100 shared by three heroes is 33 and a third, and the hero looked at below is credited with
    // the whole 33. The sum is set before KillAll because the results are made up from it.
    Fight().experienceAccumulation = 100;
    Fight().KillAll();
    stage.Frames(600);
    UIState& shown = Shown();
    ASSERT_TRUE(UIController::IsShown(shown.combatResolutionUIElements));
    EXPECT_EQ(shown.InBattle().cascadingEnemiesHolder->ChildCount(), kills);
    EXPECT_GE(shown.Bags().combatItemsHolder->ChildCount(), 12);

    Fight().combatStash->goldCoins = 5;                 // the player is asked whether to leave it
    const BinaryChoiceController& question = *Tracker::ST->binaryChoiceController;
    // The first answer is No, so the results must still be there to press again. After Yes the
    // scene is still the battle's as well, because leaving takes frames, and those are run after
    // the loop.
    for (const Handle<Object>& answer : {question.noButton, question.yesButton}) {
        Press(shown.Bags().combatContinue->object);
        ASSERT_TRUE(question.object.IsActiveInScene());
        Look("question");
        Press(*answer);
        EXPECT_FALSE(question.object.IsActiveInScene());
        EXPECT_EQ(World::SceneName(), "combat_underground");
    }
    stage.Frames(120);
    EXPECT_EQ(World::SceneName(), place);
    EXPECT_TRUE(Leader().object.IsActive());
    EXPECT_EQ(Party().allCharacterStats[0]->experiencePoints, experience + 33) << "a third for each";
}

// As a player fights who only ever presses the enemy: whoever cannot reach it walks there and leaves the rest to the next.
TEST_F(RatFight, IsWonByPresses) {
    Random::Seed(7);
    const float experience = Party().allCharacterStats[0]->experiencePoints;
    for (int i = 0; i < 60 && !Fight().roundOverPreEmpt; ++i) {
        stage.Frames(90);
        if (!Fight().currentEntityController || Fight().currentEntityController->isMonster || Fight().enemiesList.IsEmpty()) continue;
        const Handle<CombatController> hero = Fight().currentEntityController;
        // The first press may be used up by walking, so a second is tried from the new place if
        // the turn has not passed on.
        for (int press = 0; press < 2 && Fight().currentEntityController == hero && !Fight().enemiesList.IsEmpty(); ++press) {
            ClickOn(Fight().enemiesList[0]->Position());
            stage.Frames(120);
        }
        // Still out of reach after two presses: without the skip this hero would go on holding the
        // turn.
        if (Fight().currentEntityController == hero) Shown().InBattle().SkipTurnProxy();
    }
    ASSERT_TRUE(Fight().enemiesList.IsEmpty());
    stage.Frames(600);
    EXPECT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
    EXPECT_GT(Party().allCharacterStats[0]->experiencePoints, experience);
    Shown().InBattle().UnloadCombat(false);
    stage.Frames(120);
    for (const Handle<EntityController>& it : Scene().allEntities) EXPECT_FALSE(it && it->object.name.starts_with("cave_rat_1-1/a") && it->object.IsActive()) << it->object.name;
}

// Nobody waits for a press that never comes, shares a tile, or stays between two, whoever fights and however large it is.
struct AutomaticBattle : Caverns, testing::WithParamInterface<std::vector<const char*>> {};
TEST_P(AutomaticBattle, ComesToAnEnd) {
    const List<std::string> everybody(newList);
    for (const char* one : GetParam()) everybody.Add(one);
    Meet(everybody);
    ASSERT_EQ(Fight().enemiesList.Count(), everybody.Count());
    Log::Collector log;
    // Minus one stands for no turn yet, so the first one is seen as new.
    int turn = -1, turns = 0;
    double since = Time::game;
    for (int i = 0; i < 60 * 300 && !Fight().roundOverPreEmpt; ++i) {
        stage.Frames();
        const CombatCycler& fight = Fight();
        // since is set anew at each newly opened turn, so a turn has to be done in less than nine
        // seconds of game time. This finds a standstill long before the 18,000 frames are used up,
        // and says who was doing what.
        ASSERT_LT(Time::game - since, 9) << Acting().object.name << " with " << fight.abilityActionName << ", " << fight.activeAbilityName;           // some do three things in a turn
        if (IsHerosTurn() && !Acting().onAuto && !fight.actionInProgress && fight.buttonDelayer <= 0) Shown().InBattle().AutoProxy();
        // The rest runs once per turn: for a new number, once the turn is open and setting up is
        // done. Earlier in the change of turns a fighter may still be on its way.
        if (fight.turnNumber == turn || !fight.IsTurnOpen() || fight.initializing) continue;
        turn = fight.turnNumber;
        since = Time::game;
        ++turns;
        Fight().StandOnTiles();
        List<Vec2> taken(newList);
        for (const Handle<CombatController>& one : fight.allCombatController) {
            if (one->isDead || one->hidden) continue;             // one may stand above whoever has dived
            const Vec2 place = one->object.Position();
            // A place unchanged by rounding lies on whole numbers: (3, -1) passes, while (2.4, -1)
            // becomes (2, -1) and fails.
            ASSERT_EQ(place, HalfEven(place)) << one->object.name;
            // taken holds the places seen so far this turn, so the second fighter on a tile is the
            // one reported.
            ASSERT_FALSE(taken.Contains(place)) << one->object.name;
            taken.Add(place);
        }
    }
    EXPECT_TRUE(Fight().roundOverPreEmpt);
    EXPECT_GT(turns, 5);
    EXPECT_THAT(log.errors, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Of, AutomaticBattle, testing::Values(
    std::vector{"cave_rat_1-1/Brute/1", "cave_bat_1-1", "horn_beetle_1-1/Brute/0.5", "slime_1-1", "slime_1-1", "cave_rat_1-1"},
    std::vector{"slime_mother_1-1", "crypt_spider_1-1", "banshee_1-1"}, std::vector{"skeleton_1-1", "crypt_knight_1-1", "zombie_1-1"},
    std::vector{"ghast_1-1", "tunnel_spider_1-1", "bean_beetle_1-1", "lamp_moth_1-1"}, std::vector{"giant_rat_1-1", "giant_bat_1-1", "slime_drop_1-1"},
    std::vector{"cave_feeder_1-1"}));

// Each kind of place has a field of its own, on which everybody finds room; cracks and lamps are known to those who use them.
struct Field { const char* name; int cracks, lamps; };
std::ostream& operator<<(std::ostream& out, const Field& field) { return out << field.name; }
struct FieldOfBattle : Caverns, testing::WithParamInterface<Field> {};
TEST_P(FieldOfBattle, HasRoomForEverybody) {
    // The field is chosen by name before the battle is met; the scene that Meet leads to must then
    // bear that name.
    Scene().combatName = GetParam().name;
    Meet({"snorer_1-1", "crypt_knight_1-1", "skeleton_1-1", "skeleton_1-1"});
    ASSERT_EQ(World::SceneName(), GetParam().name);
    EXPECT_EQ(Fight().enemiesList.Count(), 4);
    EXPECT_EQ(Fight().ventCracks.Count(), GetParam().cracks);
    // The torch is counted on these fields too: the kitchen with no lamp has one light, the hall
    // with one lamp has two.
    EXPECT_EQ(Fight().listOfLights.Count(), 1 + GetParam().lamps) << "and the torch";
    EXPECT_TRUE(AwaitHero());
}
INSTANTIATE_TEST_SUITE_P(Of, FieldOfBattle, testing::Values(
    Field{"combat_hall", 0, 1}, Field{"combat_bedroom", 0, 1}, Field{"combat_kitchen", 2, 0}, Field{"combat_shelter", 0, 1}, Field{"combat_white_hill", 1, 0}));

// Whoever was beaten before the party ran stays beaten, however large.
TEST_F(Caverns, ABeatenBruteIsNotMetAgain) {
    Meet({"cave_rat_1-1", "cave_rat_1-1/Brute/0.5"});
    ASSERT_TRUE(AwaitHero());
    const std::string met = Saved()._enemyToRemove;
    // Walks a copy, since a death takes the fighter out of the list itself.
    for (const Handle<CombatController>& rat : Fight().enemiesCControllers.Copy()) {
        if (rat->brute <= 1) continue;
        rat->entityStats->hitPoints = rat->entityStats->totalHitPoints = 0;
        Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(rat->object));
    }
    Flee();
    Press(Shown().Bags().combatContinue->object);
    stage.Frames(120);
    for (const Handle<EntityController>& it : Scene().allEntities)
        if (it && it->object.name == met) {
            ASSERT_EQ(it->entityState->mySpawnables.Count(), 1);
            EXPECT_EQ(it->entityState->mySpawnables[0], "cave_rat_1-1");
        }
}

// The battle is not won with the mother's death: her drops are there before the next turn begins.
TEST_F(Caverns, ABroodOutlivesItsMother) {
    Meet({"slime_mother_1-1"});
    ASSERT_TRUE(AwaitHero());
    CombatController& mother = *Fight().enemiesCControllers[0];
    Look("mother");
    mother.entityStats->hitPoints = mother.entityStats->totalHitPoints = 0;
    Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(mother.object));
    // The drops have to be there by the time the next hero is to act, so the turn is passed on at
    // once and no frames are run for the death alone.
    Shown().InBattle().SkipTurnProxy();
    EXPECT_TRUE(AwaitHero());
    Look("drops");
    EXPECT_FALSE(Fight().roundOverPreEmpt);
    EXPECT_EQ(Fight().enemiesList.Count(), 3);
    for (const Handle<Object>& drop : Fight().enemiesList) {
        EXPECT_TRUE(drop->name.starts_with("slime_drop_1-1")) << drop->name;
        EXPECT_LT(Distance(Vec2(drop->Position()), Vec2(mother.object.Position())), 6);
    }
}

// Whoever comes near the wearer feels it.
TEST_F(Caverns, WornThingsSpreadTheirAuras) {
    Log::Collector log;
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<CombatController> rat = Fight().enemiesCControllers[0];
    const Vec3 own = Acting().object.Position();
    rat->pos = own + Vec3{1, 0};
    rat->object.SetPosition(rat->pos);
    // The locket's record goes straight into the slot, past the bags. Putting it on through them
    // is not the matter here, so the check for auras is asked for by hand afterwards.
    Acting().entityStats->myWornEquipmentIB[EntityStats::Place::Neck] = Content::Template("Prefabs/Items/Necklace/humming_locket_1-1")->Get<ItemHolder>()->itemBase;
    Fight().CheckForAuras(Acting(), false, {});
    bool isTouched = false;
    for (int i = 0; i < 900 && !isTouched; ++i) {
        stage.Frames();
        // A hero's turn is skipped on frames 0, 60, 120 and so on, which keeps turns coming in
        // case the aura acts at one of them.
        if (i % 60 == 0 && IsHerosTurn()) Fight().SkipTurn();
        // Once true it stays true, even if the change wears off the rat later. Empty entries in
        // the list are passed over.
        for (const Handle<StatChange>& change : rat->entityStats->statChange) isTouched |= change && change->SB->statChangeTitle == "Dreadhum";
    }
    Look("aura");
    EXPECT_TRUE(isTouched);
    EXPECT_THAT(log.errors, testing::IsEmpty());
}

// A drop that dies between two turns bursts a moment later, and may take the last hero along.
TEST_F(Caverns, NoBattleIsWonAndLostAtOnce) {
    Meet({"slime_drop_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<CombatController> drop = Fight().enemiesCControllers[0], last = Acting();
    // The drop stands first and the others are taken from the end, so it is the one left. The 90
    // frames let a death leave the list before the next is chosen.
    while (Fight().enemiesCControllers.Count() > 1) {
        EntityStats& other = *Fight().enemiesCControllers.Last()->entityStats;
        other.hitPoints = other.totalHitPoints = 0;
        drop->combatCalculator->Run(drop->combatCalculator->InitiateDeath(other.object));
        stage.Frames(90);
    }
    for (const Handle<Object>& hero : Fight().heroesList.Copy()) {
        if (hero == Handle<Object>(last->object)) continue;
        hero->Get<EntityStats>()->hitPoints = hero->Get<EntityStats>()->totalHitPoints = 0;
        last->combatCalculator->Run(last->combatCalculator->InitiateDeath(hero));
        stage.Frames(90);
    }
    Fight().SkipTurn();
    // The drop has to have the turn, and the turn has to be open, or ending it by force would end
    // somebody else's.
    for (int i = 0; i < 900 && !(Fight().currentEntityController == drop && Fight().IsTurnOpen()); ++i) stage.Frames();
    // With one point of life and the drop on the next tile, the least harm from the burst is
    // enough to kill.
    last->entityStats->hitPoints = last->entityStats->totalHitPoints = 1;
    drop->pos = last->object.Position() + Vec3{1, 0};
    drop->object.SetPosition(drop->pos);
    // The life is taken without InitiateDeath, so the battle itself has to find the drop dead when
    // the turn ends.
    drop->entityStats->hitPoints = drop->entityStats->totalHitPoints = 0;
    Fight().ForceEndTurn();
    for (int i = 0; i < 900 && !Fight().roundOverPreEmpt; ++i) stage.Frames();
    EXPECT_TRUE(Fight().roundOverPreEmpt && last->isDead);
    EXPECT_TRUE(Variables().allDied);
}

// The last saved game may begin beside the same monster.
TEST_F(RatFight, OnceLostLeadsToOlderGamesToo) {
    Progress().firstIntro = false;
    ASSERT_TRUE(AwaitHero());
    for (const Handle<Object>& hero : Fight().heroesList.Copy()) Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(hero));
    AwaitResults();
    stage.Frames(120);
    const auto areResultsSeen = [] { return IsOn(Shown().combatResolutionUIElements[0]); };
    EXPECT_TRUE(areResultsSeen());
    Look("lost");
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_TRUE(Shown().AreSettingsOpen());
    EXPECT_FALSE(areResultsSeen()) << "they would cover the menu";
    Look("lost_menu");
    EXPECT_TRUE(Variables().savingDisabled) << "nobody saves a party of the dead over a good game";
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_TRUE(areResultsSeen());
}

// Afterwards everything is there, and works.
TEST_F(Caverns, AQuickLoadLeavesABattle) {
    InputEvents::Press(KeyCode::F5);
    stage.Frames(30);
    InputEvents::Release(KeyCode::F5);
    for (const bool hasEnded : {false, true}) {
        SCOPED_TRACE(hasEnded ? "on its results" : "in a turn");
        const Vec2 place = Leader().object.Position();
        Meet({"cave_rat_1-1", "slime_1-1"});
        ASSERT_TRUE(AwaitHero());
        if (hasEnded) {
            Fight().KillAll();
            AwaitResults();
        }
        // Raised by hand so that the load has something to clear; if it were false already, the
        // check below would prove little.
        Variables().combatTraining = true;
        InputEvents::Press(KeyCode::F9);
        stage.Frames(120);
        InputEvents::Release(KeyCode::F9);
        Look(hasEnded ? "from_results" : "from_turn");
        ASSERT_EQ(World::SceneName(), "underground_Zezivarod_Caverns_lvl1");
        EXPECT_LT(Distance(Vec2(Leader().object.Position()), place), 0.5f);
        EXPECT_FALSE(UIController::IsShown(Shown().combatResolutionUIElements));
        EXPECT_FALSE(Variables().rangeRing->object.IsActive());
        EXPECT_FALSE(Variables().combatTraining) << "the next battle is no practice";
        for (const bool isOpen : {true, false}) {
            Press(*Shown().upperLeftButtons[0]);
            EXPECT_EQ(Shown().AreSettingsOpen(), isOpen);
        }
    }
}

// Whom the party ran from is still there, however often the player presses.
TEST_F(RatFight, IsLeftOnce) {
    const std::string met = Saved()._enemyToRemove;
    Flee();
    // The second click comes a single frame after the first, while the battle is still being left.
    // It must not start the leaving again.
    for (int press = 0; press < 2; ++press) {
        InputEvents::Click(Shown().Bags().combatContinue->object.Position());
        stage.Frames();
    }
    stage.Frames(120);
    EXPECT_FALSE(Scene().combatCycler);
    bool isThere = false;
    for (const Handle<EntityController>& it : Scene().allEntities) {
        // Empty handles, other monsters and those put out of sight do not count. If none passes,
        // isThere stays false and the test fails with the name.
        if (!it || it->object.name != met || !it->object.IsActive()) continue;
        isThere = true;
        // A diagonal neighbour is about 1.414 away and passes, while one straight beside the
        // leader is 1 away and does not.
        EXPECT_GT(Distance(Vec2(it->object.Position()), Vec2(Leader().object.Position())), 1.4f) << "nobody comes back onto its back";
    }
    EXPECT_TRUE(isThere) << met;
}

TEST_F(RatFight, ArmsWhoeverCarriesWeapons) {
    int armed = 0;
    stage.Frames(60);
    Look("field");
    for (const Handle<CombatController>& fighter : Fight().allCombatController) {
        SCOPED_TRACE(fighter->object.name);
        const SpriteRenderer &body = *fighter->mySpriteRenderer, &weapon = *fighter->myWeaponSpriteRenderer;
        EXPECT_EQ(weapon.object.Parent(), Handle<Object>(fighter->object));
        // A natural weapon is drawn with the body, so its own sheet holds a single picture, and
        // the rules for the hand below do not apply to it.
        if (fighter->weaponIB->charNaturalWeapon) { EXPECT_EQ(weapon.sprite->sheet->sprites.Count(), 1) << "it is in the picture of the body"; continue; }
        ++armed;
        EXPECT_TRUE(weapon.IsVisible());
        EXPECT_EQ(weapon.sprite->size, Vec2(64, 64)) << "a picture that fits the hand";
        EXPECT_GT(weapon.sortingOrder, body.sortingOrder);
        const SpriteMask& arm = *fighter->myWeaponMaskRenderer;
        // The mask is on the body's own sheet, a fixed number of frames further on: for body frame
        // 4 it is frame 4 + framesToMask. It has to follow the body's frame, or the arm would be
        // cut out at the wrong place.
        EXPECT_EQ(arm.sprite, body.sprite->Sibling(body.sprite->frame + HeldThing::framesToMask));
        // A mask works on the sorting orders between its back and its front, so the weapon's has
        // to lie within them for the arm to show before it.
        EXPECT_TRUE(arm.backOrder <= weapon.sortingOrder && weapon.sortingOrder <= arm.frontOrder);
    }
    EXPECT_GE(armed, 2);

    CombatController& hero = *Fight().heroesList[0]->Get<CombatController>();
    hero.TurnTo(-20);
    Look("turned");
    stage.Frames();
    EXPECT_TRUE(hero.myWeaponSpriteRenderer->flipX);
    // The weapon is mirrored by a flag and its mask by a scale of -1, so one could be turned
    // without the other.
    EXPECT_EQ(hero.myWeaponMaskRenderer->object.LocalScale().x, -1) << "the arm is on the other side, too";
}

// What is drawn in the hand is drawn on the sheet as it looked in the bag.
TEST_F(RatFight, AWeaponTakenUpKeepsItsPictureInTheBags) {
    Party().GiveRewards({"Weapon/umbrella_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Reziri"));
    ToggleBags();
    Bag& bags = Shown().Bags();
    const Handle<Object> umbrella = Belongings::Find("Lost Umbrella");
    InputEvents::Click(bags.ItemInvSlot[umbrella->SiblingIndex()]->Position());
    stage.Frames(3);
    const Ref<Sprite> inBag = Things::PictureOf(*umbrella);
    bags.EquipItem();
    // The bags are shut for a while so that the umbrella gets drawn in the hand, which is what
    // could change its picture, and then opened again.
    ToggleBags();
    stage.Frames(30);
    ToggleBags();
    Look("umbrella");
    EntityStats& hero = *Shown().characterStats;
    ASSERT_EQ(hero.Worn(EntityStats::Place::Weapon), umbrella);
    EXPECT_EQ(bags.bodySlots[EntityStats::Place::Weapon]->sprite, inBag);
}

// As it is seen when a monster comes up from the ground
TEST_F(RatFight, ABarOfLifeIsThereAgainAfterTheBags) {
    ASSERT_TRUE(AwaitHero());
    CombatController& rat = *Fight().enemiesCControllers[0];
    for (const bool isSeen : {false, true}) {
        rat.ToggleMyHealthBar(isSeen);
        ToggleBags();
        EXPECT_FALSE(rat.mySlider->object.IsActive());
        ToggleBags();
        EXPECT_EQ(rat.mySlider->object.IsActive(), isSeen);
    }
}

TEST_F(RatFight, IsLitByATorchInAHand) {
    CombatController& hero = *Fight().heroesList[0]->Get<CombatController>();
    const Handle<Object> torch = Content::Template("Prefabs/Items/Weapon/torch_1-1")->Copy(Vec3());
    torch->SetActive(false);
    hero.myWeapon->SetActive(false);
    hero.entityStats->_ItemWeapon = torch;
    hero.CreateMyWeapon();
    hero.SetMainLayers(CombatController::byPlace);
    stage.Frames(60);
    Look("torch");
    EXPECT_TRUE(Fight().torchIsBeingHeld);
    EXPECT_EQ(Fight().combatTorchImage->Parent(), torch);
    EXPECT_EQ(Vec2(hero.weaponController->torchFlame->Position()), Vec2(hero.object.Position()));
    EXPECT_FALSE(hero.weaponController->TorchCheck()) << "it burns already";
}

// Whatever becomes of its bearer, the others still see. A camp's fire stays where it is.
struct ByLight : Caverns, testing::WithParamInterface<bool> {
    // The exchange lies between the two calls of PutItemsBackIntoPlace, first with false and then
    // with true. The old weapon, if there is one, is moved out to the fight's object before the
    // new one takes its number among the siblings, so that the two do not share the holder.
    static void Wear(const CombatController& hero, Object& weapon) {       // in the bags
        EntityStats& stats = *hero.entityStats;
        Fight().PutItemsBackIntoPlace(false);
        if (stats._ItemWeapon) stats._ItemWeapon->SetParent(Fight().object);
        weapon.SetParent(stats.equipmentHolder);
        weapon.SetSiblingIndex(EntityStats::Place::Weapon);
        stats._ItemWeapon = weapon;
        Fight().PutItemsBackIntoPlace(true);
    }
    static bool LiesWith(const CombatController& hero) {
        const Object& torch = Fight().Torch();
        // Lying means that it hangs on nobody, can be seen, and is less than 0.3 away from the
        // hero who had it.
        return !torch.Parent() && torch.IsActiveInScene() && torch.Get<SpriteRenderer>()->IsEnabled() && Distance(Vec2(torch.Position()), Vec2(hero.object.Position())) < 0.3f;
    }
};
TEST_P(ByLight, ATorchOutlastsItsBearer) {
    // Camping has to be set before Meet, since the field is laid out then, with a fire or without.
    Tracker::ST->toggleLight->camping = GetParam();
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    // The fire is asked for its place in a camp alone. Otherwise fire is a zero that the last
    // check does not look at.
    const Vec3 fire = GetParam() ? Fight().campFire->Position() : Vec3();
    const Handle<Object> torch = Content::Template("Prefabs/Items/Weapon/torch_1-1")->Copy(Vec3()), usual = Acting().entityStats->_ItemWeapon;
    torch->SetActive(false);
    CombatController& first = Acting();
    Wear(first, *torch);
    EXPECT_EQ(Fight().Torch().Parent(), torch);
    Wear(first, *usual);
    EXPECT_TRUE(LiesWith(first)) << "taken off";
    Wear(first, *torch);
    EXPECT_EQ(Fight().Torch().Parent(), torch);
    Look("torch_in_hand");
    Fight().Flee();
    EXPECT_TRUE(LiesWith(first)) << "fled";
    ASSERT_TRUE(AwaitHero());
    CombatController& next = Acting();
    Wear(next, *torch);
    EXPECT_EQ(Fight().Torch().Parent(), torch);
    next.combatCalculator->Run(next.combatCalculator->InitiateDeath(next.object));
    EXPECT_TRUE(LiesWith(next)) << "fallen";
    Look("torch_on_the_ground");
    if (GetParam()) EXPECT_EQ(Fight().campFire->Position(), fire);
}
INSTANTIATE_TEST_SUITE_P(Of, ByLight, testing::Bool());

// All look at once: whoever is of stone has all its life, and is out. When nobody is left, the battle is lost.
TEST_F(Caverns, NobodyStandsWhenAllAreStone) {
    Meet({"understudy_1-1", "understudy_1-1", "understudy_1-1", "understudy_1-1", "understudy_1-1", "understudy_1-1"});
    const auto isStone = [](int slot) { return Party().allCharacterControllers[slot]->entityState->petrified; };
    // With 9999 life nobody is likely to fall of wounds, which leaves stone as the thing that puts
    // a hero out.
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->totalHitPoints = hero->hitPoints = 9999;
    // AwaitHero stands last because it runs the battle on, which is of no use once the battle is
    // over.
    for (int turn = 0; turn < 40 && !Fight().roundOverPreEmpt && AwaitHero(); ++turn) {
        // Compared as two truths, so a picture of stone on a hero of flesh fails as well as a
        // missing one.
        for (int slot = 0; slot < 3; ++slot) EXPECT_EQ(Shown().ui_SlotImages[slot]->sprite->name.ends_with("_239"), isStone(slot));
        Fight().SkipTurn();
        stage.Frames(30);
    }
    Look("all_stone");
    EXPECT_TRUE(isStone(0) && isStone(1) && isStone(2));
    EXPECT_TRUE(Variables().allDied);
}

TEST_F(Caverns, WhoeverIsSurprisedInCampWakesAroundTheFire) {
    Tracker::ST->toggleLight->camping = true;
    const Handle<EntityController> rat = GF::GetEntity("cave_rat_1-1/a")->Get<EntityController>();
    rat->entityState->mySpawnables = {"cave_rat_1-1"};
    Leader().TriggerCombatFromOtherSource(*rat, newList);
    // Set after the trigger and before the next frame, so that the battle finds it while it is
    // being set up.
    Variables().ambushed = true;
    // Whether there is a cycler is asked first, for Fight() has nothing to give until the scene of
    // the battle is there.
    for (int i = 0; i < 900 && !(Scene().combatCycler && Fight().roundBegun); ++i) stage.Frames();
    ASSERT_TRUE(AwaitHero());
    Look("surprised");
    // The start of the fight counts, not where the hero has gone since. 1.5 lets in the eight
    // tiles around the fire, the diagonal ones being about 1.41 away.
    for (const Handle<CombatController>& hero : Party().allCharacterCC) EXPECT_LT(Distance(Vec2(hero->combatStartPosition), Vec2(Fight().campFire->Position())), 1.5f) << hero->object.name;
}

// Nobody waits for who is gone, and nothing reaches it any more.
TEST_F(RatFight, GoesOnWithoutThoseWhoFled) {
    ASSERT_TRUE(AwaitHero());
    CombatController& gone = Acting();
    Fight().Flee();
    ASSERT_TRUE(AwaitHero());
    CombatController& waits = Acting();
    // After the last fighter comes the first again: with four in the list and own at 3, next is (3
    // + 1) % 4 = 0.
    const int own = Fight().allCombatController.IndexOf(waits), next = (own + 1) % Fight().allCombatController.Count(), other = Fight().allCombatController.IndexOf(gone);
    // Puts the one who fled right behind the one who waits, where the turn would go next. The
    // three lists go by one index, so the same exchange has to be made in each.
    const auto exchange = [&](const auto& list) { std::swap(list[next], list[other]); };
    exchange(Fight().allCombatController);
    exchange(Fight().allEntitiesList);
    exchange(Fight().allEntityStats);
    Fight().DelayTurn(1);
    for (int i = 0; i < 600 && !Fight().isHandedOver; ++i) stage.Frames();
    EXPECT_NE(&Acting(), &waits) << "somebody else moves first";
    EXPECT_NE(&Acting(), &gone);

    gone.Afraid(Fight().enemiesList[0]);
    EXPECT_FALSE(gone.runningAfraid);
    // Two heroes are left, so eight of their turns take the order round more than once.
    for (int turn = 0; turn < 8 && AwaitHero(); ++turn) {
        Fight().SkipTurn();
        stage.Frames(30);
    }
    // The message is built by the queuer itself, so the search follows its wording. If the turn
    // had been skipped instead of left out, this very line would be in the log.
    const std::string skipped = Fight().messageQueuer->GetMessage(MessageQueuer::MessageType::SkippedTurn, gone.entityStats->displayName, "", "", "");
    EXPECT_FALSE(Fight().messageQueuer->logBook.Contains(skipped));
}

// A needle in a clasp ends the turn of whoever dies of it, and the battle with the last of the party.
TEST_F(RatFight, GoesOnAfterTheNeedleOfASatchel) {
    for (const bool killsAll : {false, true}) {
        SCOPED_TRACE(killsAll ? "everybody" : "whoever opens it");
        ASSERT_TRUE(AwaitHero());
        StashController& satchel = *Belongings::Find("Satchel")->Get<StashController>();
        StashBase& record = *satchel.stashBase;
        record.locked = record.trapped = true;
        record.lockDifficulty = satchel.trapController->difficulty = 999;
        satchel.trapController->disabled = false;
        // With 0 the needle kills the opener alone, with 6 the whole party.
        satchel.trapController->numberToDamage = killsAll ? 6 : 0;
        // One point each, so the least harm is deadly. Whoever has fallen in the first pass is
        // left out, and must not get life again.
        for (const Handle<EntityStats>& hero : Party().allCharacterStats) if (hero->Stands()) hero->hitPoints = hero->totalHitPoints = 1;
        CombatController& opener = Acting();
        Press(*Shown().ui_playerSlots[Party().partyMembers.IndexOf(opener.object)]);
        Press(*Shown().Bags().ItemInvSlot[satchel.object.SiblingIndex()]);
        Press(Shown().disarmController->Get<DisarmController>()->uiPickLockButton->object);
        EXPECT_TRUE(opener.isDead);
        EXPECT_TRUE(Fight().deadHeroesList.Contains(opener.object));
        Keyboardist(stage).Back();
        if (killsAll) break;
        EXPECT_FALSE(Fight().IsTurnOpen()) << "the dead do nothing more";
        for (int i = 0; i < 600 && &Acting() == &opener; ++i) stage.Frames();
        EXPECT_NE(&Acting(), &opener);
    }
    for (int i = 0; i < 1200 && !Fight().roundOverPreEmpt; ++i) stage.Frames();
    EXPECT_TRUE(Variables().allDied);
}

TEST_F(Caverns, CloudsHurtAndOutliveNobodyForLong) {
    Meet({"ghast_1-1", "cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    CombatController& ghast = *Fight().enemiesCControllers[0];
    ASSERT_TRUE(ghast.object.name.starts_with("ghast"));
    const EntityStats& hero = *Acting().entityStats;
    // A cloud laid by hand on the hero's own tile, so the test need not wait until the ghast
    // chooses to make one.
    const Handle<WardController> cloud = Wards().CreateWard(Wards().wardHolder, "Poison", 9, 3, hero.object.Position(), true, {},
                                                            Parser::GetAbilityBase(ghast.entityStats->skillsHolder->myAbilities, "ToxicFumesX"), {});
    // The cloud belongs to the ghast, which dies below, and it has to run out without its maker.
    cloud->caster = ghast.object;
    cloud->timeLimit = 1;
    const float life = hero.totalHitPoints;
    Fight().CheckForWardInteraction(*hero.entityController);
    stage.Frames(30);
    EXPECT_LT(hero.totalHitPoints, life);
    EXPECT_GE(hero.totalHitPoints, life - 5);
    Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(ghast.object));
    // cloud is a handle and turns false when the ward is gone, which ends the wait early. Skipped
    // turns on the way keep the ward's time running.
    for (int i = 0; i < 3000 && cloud; ++i) {
        if (i % 60 == 0 && IsHerosTurn() && Fight().isHandedOver) Fight().SkipTurn();
        stage.Frames();
    }
    EXPECT_FALSE(cloud) << "as its turn would have come";
}

// Whoever touches the party anywhere finds a place to fight.
struct FarPlaces : Caverns, testing::WithParamInterface<std::pair<const char*, Vec2>> {};
TEST_P(FarPlaces, HaveTheirArenas) {
    const auto& [place, where] = GetParam();
    GoTo(place, where, 60);
    // Read on the map and kept, to be compared with the scene once the battle has replaced it.
    const std::string arena = Scene().combatName;
    Meet({"lost_glove_1-1", "embergit_1-1"});
    ASSERT_TRUE(Scene().inCombat);
    EXPECT_EQ(World::SceneName(), arena);
    EXPECT_TRUE(AwaitHero());
}
INSTANTIATE_TEST_SUITE_P(All, FarPlaces, testing::Values(
    std::pair("indoor_Tethrys_door1", Vec2{16, 7}), std::pair("underground_Miala_door1", Vec2{14, 6}), std::pair("outdoor_White_Hill", Vec2{15, 5})));

} // namespace
