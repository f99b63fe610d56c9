/*
 * Follows one hero through a whole battle: dismissed, called in to take another's place, turned to
 * stone and killed, and found again afterwards as she was left. The order matters. The party is
 * noted down after the dismissal and before the fight, the spells are cast before the exchange,
 * and the helper is harmed before the battle ends, since each later check compares with what was
 * set up then.
 */
#include "abilities/CombatAbilities.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/World.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "story/BookController.h"
#include "tests/combat/Caverns.h"
#include "ui/BattleControls.h"
#include "world/ContainerDataHandler.h"

// Somebody who waits elsewhere takes a hero's place in battle, and goes again afterwards.
TEST_F(Caverns, AReserveHeroComesAndGoes) {
    Party().AddTraitsToHero(2, {"CaveBorn"});
    // DismissCharacter is not told whom to send away; the hero has to be named here first.
    Shown().currentTalker = Party().partyMembers[2];
    Party().DismissCharacter();
    stage.Frames(5);
    const std::vector<std::string> before{Party().partyMembers[0]->name, Party().partyMembers[1]->name};
    Progress().combatTeleportation = true;
    // Duties are kept as places in the party, so an exchange of members could easily leave them
    // with the wrong hero. Both are checked after the battle.
    Progress().watchIndex = 0;
    Progress().musicIndex = 1;
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());

    // What whoever makes room has cast comes to its end all the same.
    const EntityStats& rat = *Fight().enemiesCControllers[0]->entityStats;
    const Handle<StatChange> curse = Fight().combatAbilities->CalculateStatChanges(rat.object, {.title = "Distract", .icon = "buff_null", .field = "modDefense", .amount = -1, .low = -9, .high = 9,
                                                                                               .countsCastersTurns = true, .turns = 2});
    const Handle<WardController> cloud = Wards().CreateWard(Wards().wardHolder, "Poison", 1, 1, {-7, 4}, true, {}, {}, {});
    // Cast by the one whose turn it is and who then makes room, so the cloud must run out without
    // its caster in the fight.
    cloud->caster = Fight().currentEntity;
    cloud->timeLimit = 2;

    ASSERT_TRUE(IsOn(Shown().InBattle().combatSummonButton));
    Press(*Shown().InBattle().combatSummonButton);
    Look("reserve");
    ASSERT_TRUE(IsOn(Shown().charSelectMenu));
    // More than four, so that child 4, which is pressed next, exists.
    ASSERT_GT(Shown().charSelectMenu->ChildCount(), 4) << "somebody waits";
    Press(*Shown().charSelectMenu->Child(4));
    for (int i = 0; i < 600 && !Fight().swappedCharacter; ++i) stage.Frames();
    ASSERT_TRUE(Fight().swappedCharacter);
    EXPECT_EQ(Fight().swappedCharacter->name, "Veriviv");
    EXPECT_GT(Fight().swappedCharacter->Get<EntityStats>()->modInitiative, 3) << "her trait knows that they are under the ground";
    ASSERT_TRUE(AwaitHero());
    Look("reserve_fights");
    // Both spells last two turns, so nine skipped ones are plenty. Once the spells have ended,
    // their handles are empty.
    for (int turn = 0; turn < 9 && AwaitHero(); ++turn) {
        Fight().SkipTurn();
        stage.Frames(30);
    }
    EXPECT_FALSE(curse);
    EXPECT_FALSE(cloud);
    EntityController& helper = *Fight().swappedCharacter->Get<EntityController>();
    helper.entityState->petrified = true;
    helper.SetDead(true);
    // The enemies may need more than one blow, so it is repeated, but at most twenty times.
    for (int i = 0; i < 20 && Scene().combatCycler && !Fight().roundOver; ++i) {
        Fight().KillAll();
        stage.Frames(60);
    }
    AwaitResults();
    Shown().InBattle().UnloadCombat(false);
    stage.Frames(120);
    ASSERT_FALSE(Scene().inCombat);
    // The helper does not stay: the party has its two members again, in the old order, and the
    // saved heroes must match it place by place.
    ASSERT_EQ(Party().partyMembers.Count(), 2);
    EXPECT_TRUE(Progress().watchIndex == 0 && Progress().musicIndex == 1) << "everybody has the old duty in camp";
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Party().partyMembers[i]->name, before[std::size_t(i)]);
        EXPECT_EQ(Saved()._heroBase[i]->originalName, before[std::size_t(i)]);
    }
    // The scene is entered anew, so her state has to come from what was stored and not from the
    // battle.
    GoTo(Scene().sceneName, {25, -31});
    const Object& veriviv = *Scene().containerDataHandler->heroContainerTransform->Child("Veriviv");
    ClickOn(veriviv.Position());
    Look("reserve_stone");
    EXPECT_TRUE(IsSaid("Stone from hat to heel. Nobody answers."));
    veriviv.Get<EntityController>()->entityState->petrified = false;
    ClickOn(veriviv.Position());
    EXPECT_TRUE(IsOn(Shown().bookController->object)) << "freed, she talks";
}
