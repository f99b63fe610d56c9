/*
 * Puts a question before the player, sends keys and pad presses at it, and checks that it stays
 * open and that no window comes up over it. The fixture switches on the features these keys belong
 * to and drives a keyboard and a pad on one shared stage. Outcomes are read from the game's own
 * global state, through Shown(), Fight() and the tracker. The later tests cover the other half:
 * windows that are already open must still close.
 */
#include "combat/GFPools.h"
#include "core/VariableBase.h"
#include "economy/RespecController.h"
#include "input/BinaryChoiceController.h"
#include "input/ControlsWindow.h"
#include "magic/SpellDetails.h"
#include "story/TriggerController.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "ui/PickList.h"
#include "world/DisarmController.h"

namespace {

// Keys and pads open things, and only presses answer questions. What is open can always be closed.
struct WhatIsAsked : Caverns {
    Keyboardist keys{stage};
    PadPlayer pad{stage};
    WhatIsAsked() {
        // With these flags off a key could do nothing for want of the feature, and the tests would
        // pass without a question having held it back.
        VariableBase& has = Progress();
        has.mapEnabled = has.handEnabled = has.loreEnabled = has.searchEnabled = has.campEnabled = true;
        Shown().ToggleButtonLineup();
        stage.Frames(120);                              // the party is together
    }
    // The list to show comes as a pointer to a PickList method, so food and spells share one path.
    // It presses the first entry, so the list must have at least one.
    void Take(void (PickList::*list)()) {
        (*Shown().pickList.*list)();
        stage.Frames(2);
        Press(*Shown().skillAbilitySpellButtonHolder->Child(0));
    }
};

TEST_F(WhatIsAsked, WaitsForAPress) {
    EntityStats& leader = *Party().allCharacterStats[0];
    // The wound leaves room for healing. Food or a spell used too early can then show as a change
    // in totalHitPoints.
    GF::CalcualteHPLoss(leader, 8);
    Shown().characterStats = Party().allCharacterStats[1];              // whose sheet would open
    SpellDetails& spells = *Tracker::ST->spellDetails;
    RespecController& mirror = *Tracker::ST->respecMenu;
    DisarmController& lock = *Shown().disarmController->Get<DisarmController>();
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    struct Question { const char* name; std::function<void()> ask; std::function<bool()> isAsked; };
    // The first entry names its type because the bare braces after it give the compiler nothing to
    // deduce one from.
    for (const Question& question : {
        Question{"who eats", [&] { Take(&PickList::ShowItems); }, [&] { return Shown().consuming; }},
        {"who is healed", [&] { Take(&PickList::ShowSpells); }, [&] { return spells.castingSpell; }},
        {"which points", [&] { mirror.SetupRespeccer({}); mirror.ChangeStatAmountMinus("STR"); }, [&] { return Shown().respeccing && mirror.GoldCost() > 0; }},
        {"who picks the lock", [&] {
            ClickOn(Vec2(Object::FindActive("Vault door")->Position()));
            // The leader has to walk to the door first. The limit of 900 frames turns a walk that
            // never arrives into a failed assertion instead of an endless loop.
            for (int i = 0; i < 900 && !IsOn(Shown().disarmController); ++i) stage.Frames();
            lock.ChoosePicker(leader);
         }, [&] { return IsOn(Shown().disarmController) && lock.disarmingCharacter == Handle<EntityStats>(leader); }},
        {"yes or no", [&] { choice.Ask("Really?", "Nothing"); }, [&] { return choice.object.IsActiveInScene(); }},
    }) {
        SCOPED_TRACE(question.name);
        question.ask();
        stage.Frames(2);
        ASSERT_TRUE(question.isAsked());
        // Taken after the question is up, so that whatever asking itself does to the leader is not
        // counted.
        const float life = leader.totalHitPoints;
        // What a key may open goes when it is pressed again.
        for (const KeyCode key : {KeyCode::I, KeyCode::M, KeyCode::E, KeyCode::R, KeyCode::X}) {
            // Two presses also catch a key that acts on the second one, such as a toggle that
            // first closes and then opens.
            for (int presses = 0; presses < 2; ++presses) keys.Tap(key);
            EXPECT_TRUE(question.isAsked()) << int(key);
            EXPECT_FALSE(Shown().screenIsCoveredByMenu || Tracker::ST->mapController->inMap || Tracker::ST->uiJoystickController->dropDownOpen) << int(key);
        }
        pad.OpenBags();
        EXPECT_TRUE(question.isAsked()) << "a pad";
        EXPECT_FALSE(Shown().inventoryToggle);
        EXPECT_EQ(leader.totalHitPoints, life);
        // Withdrawing the question also clears the way for the next round, which asks on the same
        // stage.
        keys.Back();
        EXPECT_FALSE(question.isAsked());
    }
}

// The mana is spent on whom the player chooses.
TEST_F(WhatIsAsked, WaitsInBattlesToo) {
    Meet({"cave_rat_1-1"});
    CombatController& caster = *AwaitTurnOf("Veriviv");
    const float mana = caster.entityStats->totalManaPoints;
    // Choices count from 0 and slot names from 1, so choice 1 is what Slot_2 casts.
    caster.entityStats->myQuickChoices[1] = "Heal";
    Fight().CheckButtonAvailability();
    Press(*Fight().quickSlots->Child("Slot_2"));
    ASSERT_TRUE(Fight().waitingForResponse && Fight().targetAllied);
    keys.OpenBags();
    pad.OpenBags();
    EXPECT_TRUE(Fight().waitingForResponse);
    EXPECT_EQ(caster.entityStats->totalManaPoints, mana);
    keys.Back();
    // The same key that did nothing during the question now opens the bag of the one whose turn it
    // is, so it was the question that held it back and not the battle.
    keys.OpenBags();
    EXPECT_EQ(Shown().characterStats, caster.entityStats);
    EXPECT_TRUE(Shown().inventoryToggle);
    keys.OpenBags();
    EXPECT_FALSE(Shown().inventoryToggle);

    // Among the spoils it is nobody's turn.
    for (const Handle<Object>& rat : Fight().enemiesList.Copy()) Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(rat));
    AwaitResults();
    ASSERT_TRUE(Shown().combatResolutionToggle);
    // The list type is spelled out because the two pointers have different types and meet in their
    // base, Hands.
    for (Hands* const hands : std::initializer_list<Hands*>{&keys, &pad})
        for (const bool isOpen : {true, false}) {
            hands->OpenBags();
            EXPECT_EQ(Shown().inventoryToggle, isOpen);
        }
}

// Somebody begins to speak behind it, or the party is on its way to the fire.
TEST_F(WhatIsAsked, LeavesWhatIsOpenFreeToClose) {
    GoTo("outdoor_Zezivarod_Vale", {38, 14});
    HearOut();
    // The map must be open before the trigger runs, since the test is about closing it while
    // somebody speaks.
    keys.Tap(KeyCode::M);
    ASSERT_TRUE(Tracker::ST->mapController->inMap);
    Object::FindActive("Obelisk")->Get<TriggerController>()->TriggerInitiate();
    stage.Frames(5);
    keys.Tap(KeyCode::M);
    EXPECT_FALSE(Tracker::ST->mapController->inMap);
    HearOut();

    Press(*Shown().ui_playerSlots[0]);
    // Both flags are set after the portrait has opened the bag, so the key meets an open window in
    // a state where clicks are disabled.
    Party().spreading = Scene().disableAllClicking = true;
    keys.OpenBags();
    EXPECT_FALSE(Shown().inventoryToggle);
}

TEST_F(WhatIsAsked, PagesOfTheMenuGoWithIt) {
    const Handle<Object> preferences = Shown().settingsPreferencesElements[0], controls = Shown().controls->object;
    for (const KeyCode key : {KeyCode::J, KeyCode::I}) {
        Shown().ToggleSettings();
        for (const Handle<Object>& page : {preferences, controls}) page->SetActive(true);
        stage.Frames(2);
        keys.Tap(key);
        EXPECT_TRUE(Shown().questsToggle || Shown().inventoryToggle);
        EXPECT_FALSE(IsOn(preferences) || IsOn(controls));
        keys.Tap(key);
        EXPECT_FALSE(Shown().aMenuIsOpen());
    }
}

}
