/*
 * Plays a locked vault through as a player would, with clicks, button presses and stepped frames,
 * then checks the containers, locks, party stock and time scale that result. The long test is one
 * chain: the first chest yields the key, the key opens the door, and the second chest is tried
 * only after that, so its steps can't be reordered. The other tests choose who picks the lock, and
 * split a mouse press from its release.
 */
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "tests/world/OnFoot.h"
#include "ui/Bag.h"
#include "world/DisarmController.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

namespace {

// The chests and the locked door in the first caverns, by clicks as a player makes them.
struct Vault : OnFoot {};

// Whoever comes back does not walk through it; and nobody runs into a container that is still hidden.
TEST_F(Vault, EmptyChestsStandInTheWay) {
    ClickOn(Find<StashController>("Chest by the fire").object);
    Press("Container/Take All");
    Travel("underground_Bleak_Halls_lvl1", {18, 26});
    EXPECT_FALSE(Find<StashController>("Hat under a seat").object.Child("Wall")->IsActive());
    Travel("underground_Zezivarod_Caverns_lvl1", {15, -35});
    // Looked up anew after the second journey and kept as a plain position, so both clicks aim at
    // the same spot.
    const Vec2 chest = Find<StashController>("Chest by the fire").object.Position();
    ClickOn(chest);
    ClickOn(chest);
    // Both positions are rounded before they are compared, so a small offset from the chest does
    // not count as standing elsewhere.
    EXPECT_NE(HalfEven(Vec2(Leader().object.Position())), HalfEven(chest));
    Look("empty_chest");
}

TEST_F(Vault, IsOpenedWithTheKeyFromTheChest) {
    StashController& chest = Find<StashController>("Chest by the fire");
    ClickOn(chest.object);
    ASSERT_TRUE(Shown().stashIsOpen);
    // Time stands still while the container is open; it must run again once the last item is
    // taken.
    EXPECT_EQ(Time::scale, 0);
    Look("chest");

    // Slot 1 matches itemsInContainer[1], which must be empty after the take.
    InputEvents::Click(Shown().Bags().stashSlots[1]->object.Position());
    stage.Frames(3);
    Look("chosen");
    // Counted before the take, so the check holds whatever the party carries already: the stack
    // must add exactly 3.
    const int bread = Parser::GetItemNumberInGroupInvAndChests("Bread Loaf");
    Press("Container/Take");
    EXPECT_EQ(Parser::GetItemNumberInGroupInvAndChests("Bread Loaf"), bread + 3);
    EXPECT_FALSE(chest.itemsInContainer[1]);
    const int gold = Tracker::ST->partyController->goldCoins;
    Press("Container/Take All");
    EXPECT_FALSE(Shown().stashIsOpen) << "nothing is left";
    EXPECT_EQ(Time::scale, 1);
    EXPECT_EQ(Tracker::ST->partyController->goldCoins, gold + 12);
    EXPECT_TRUE(chest.stashBase->empty && chest.stashBase->myItems.IsEmpty());
    Look("emptied");

    DoorController& door = Find<DoorController>("Vault door");
    ClickOn(door.object);
    ASSERT_TRUE(IsOn(Shown().disarmController));
    EXPECT_FALSE(door.doorBase->open);
    // The baseline for the treasure chest below, whose counter stands at 30 after one failed
    // attempt.
    EXPECT_EQ(door.doorBase->unlockCounter, 0) << "nobody has failed yet";
    Look("locked");
    Press("Lock/Use key");
    EXPECT_TRUE(door.doorBase->open);
    EXPECT_FALSE(door.doorBase->locked);
    // Opening with the key uses it up.
    EXPECT_FALSE(Parser::ReturnItemInGroupInv("Key"));
    EXPECT_FALSE(IsOn(Shown().disarmController));
    Look("door");

    StashController& treasure = Find<StashController>("Chest in the vault");
    // Difficulty 100 makes the first attempt fail and 1 lets the second succeed; both are set by
    // hand so that each outcome is reached in turn.
    treasure.lockDifficulty = 100;
    ClickOn({20, -27});
    ClickOn(treasure.object);
    ASSERT_TRUE(IsOn(Shown().disarmController));
    Look("treasure");
    Press("Lock/Pick");
    stage.Frames(70);
    EXPECT_TRUE(treasure.stashBase->locked);
    EXPECT_EQ(treasure.stashBase->unlockCounter, 30) << "it is harder for a while";
    EXPECT_EQ(Time::scale, 1);
    // Puts the failure far into the past, so that its temporary penalty does not weigh on the
    // second attempt.
    treasure.stashBase->unlockTimeLog = -100;
    treasure.lockDifficulty = 1;
    ClickOn(treasure.object);
    Press("Lock/Pick");
    stage.Frames(70);
    EXPECT_FALSE(treasure.stashBase->locked);
    EXPECT_TRUE(Shown().stashIsOpen);
    Look("opened");
    Press("Container/Close");
    EXPECT_FALSE(Shown().stashIsOpen);
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(Vault, IsPickedByThoseWhoStand) {
    DisarmController& lock = *Shown().disarmController->Get<DisarmController>();
    EntityStats &leader = *Party().allCharacterStats[0], &zezu = *Party().allCharacterStats[1];
    // Presses the second player slot and returns whoever is disarming afterwards, so a refused
    // press shows up as an unchanged character.
    const auto choose = [&] { OnFoot::Press(*Shown().ui_playerSlots[1]); return lock.disarmingCharacter; };
    lock.ShowLockOf(Find<DoorController>("Vault door"));
    EXPECT_EQ(choose(), Handle<EntityStats>(zezu));
    lock.CloseDisarmController();
    zezu.hitPoints = zezu.totalHitPoints = 0;
    // Shown afresh after the hit points drop to 0: the lock must start with the leader, although
    // zezu was chosen last time, and the press on that slot must change nothing.
    lock.ShowLockOf(Find<DoorController>("Vault door"));
    EXPECT_EQ(lock.disarmingCharacter, Handle<EntityStats>(leader));
    EXPECT_EQ(choose(), Handle<EntityStats>(leader));
}

TEST_F(Vault, APressOnItsDoorMayEndElsewhere) {
    DoorController& door = Find<DoorController>("Vault door");
    ClickOn(door.object);
    Press("Lock/Close");
    // Unlocked directly, so that the next press opens the door instead of bringing the lock window
    // back.
    door.doorBase->locked = false;
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(door.object.Position()));
    InputEvents::Press(KeyCode::Mouse0);
    // The button stays down for these frames, so the door is already open and the leader's walk
    // lock still held when the pointer moves away.
    stage.Frames(10);
    EXPECT_TRUE(door.doorBase->open);
    EXPECT_TRUE(Leader().actionWalkLock);
    InputEvents::MovePointer({1000, 100});
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(5);
    EXPECT_FALSE(Leader().actionWalkLock) << "the leader is free again";
}

}
