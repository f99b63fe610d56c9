/*
 * Builds a bare battle interface by hand and checks what it shows and allows: the quick bar, the
 * list of skills, the turn order, the outline of a hidden fighter, the pad's highlighter and the
 * skip and delay buttons. The fixture fills in Kara's skills, hands her the turn and then makes
 * the slots that the cycler and the button code work on. Tests change fighter or cycler state,
 * call the method that refreshes a part of the screen, and read back colours, names, positions or
 * active flags.
 */
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "tests/Battle.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"

namespace {

// Kara has an ability and a spell at hand; each costs 3. The other six places of her quick bar are empty.
struct BattleScreen : testing::Test {
    Battle battle;
    CombatCycler& cycler = battle.cycler;
    EntityStats &kara = battle.AddHero("Kara", {-1, 0}), &rat = battle.AddEnemy("rat", {0, 0});
    AbilityBase& slam = battle.Ability(kara, "Slam");
    const Ref<SpellBase> flame = New<SpellBase>();
    QuickSlotButton* presses = nullptr;

    BattleScreen() {
        flame->skillName = "FireBall";
        flame->isLearned = flame->quickSlottable = true;
        slam.skill_Cost = flame->skill_Cost = 3;
        kara.skillsHolder->mySpells = {flame};
        // Names belong to slots by position: Slam to slot 1, FireBall to slot 2, and Blank marks
        // an empty place.
        kara.myQuickChoices = {"Slam", "FireBall", "Blank", "Blank", "Blank", "Blank", "Blank", "Blank"};
        kara.totalManaPoints = 10;
        battle.AddLeader({-8, 0});
        battle.HandOver(kara);
        battle.Need(battle.tracker.buttonLists);
        battle.scene.disableAllClicking = battle.scene.clickingDeactivated = false;

        cycler.quickSlots = battle.Add<Element>("Quick slots", battle.ui.mainCanvas).object;
        for (int i = 1; i <= 9; ++i) AddSlot(i);
        // The component on the first slot handles presses for the other slots too, so this one is
        // given to the tracker and kept for Press.
        presses = cycler.quickSlots->Child(0)->Get<QuickSlotButton>().OrNull();
        battle.tracker.quickSlotButton = *presses;
        presses->Created();
        battle.ui.skillAbilitySpellButtonHolder = battle.Add<Element>("All skills", battle.ui.mainCanvas).object;
        battle.ui.charSelectMenu = battle.Add<Element>("List", battle.ui.mainCanvas).object;
        battle.Add<Element>("Corner", battle.ui.charSelectMenu);
        battle.ui.buttonLineUp = newList;
        for (int i = 0; i < 3; ++i) battle.ui.buttonLineUp.Add(battle.Add<Element>("button", battle.ui.mainCanvas).object);
    }
    // Slots are numbered from 1 but found as children from 0, so they must be added in order and
    // nothing else may be put under the bar before them.
    void AddSlot(int number) {
        Element& place = battle.Add<Element>("Slot_" + std::to_string(number), cycler.quickSlots);
        place.object.Add<Image>();
        place.object.Add<QuickSlotButton>()->thisButton = *place.object.Add<Button>();
        for (const float y : {30.f, -30.f}) battle.Add<Element>("mark", place.object).anchoredPosition.y = y;
    }
    Button& Slot(int number) const { return *cycler.quickSlots->Child(number - 1)->Get<Button>(); }
    Color ColorOf(int number) const { return Slot(number).object.Get<Image>()->color; }
    // invokeAbility takes no argument and learns which slot is meant from the interface's
    // selection, so selecting has to come first.
    void Press(int number) const {
        Interface::Select(Slot(number).object);
        presses->invokeAbility();
    }
};

TEST_F(BattleScreen, OffersWhatTheHeroCanUse) {
    // Both skills cost 3, so 3 mana is enough for either and 2 for neither. With spirit 14 and
    // mind 12 a spell of tier 3 is allowed and one of tier 4 is not. Silence stops the spell but
    // not the ability; a bow does the reverse. The flame's colour tells the reason: pale for mana,
    // red for tier, violet for silence.
    struct Case { const char* when; float mana, spirit; int tier; bool isSilenced, isRanged, isUsed, slams, burns; Color flame; };
    constexpr Color white{1, 1, 1, 1}, pale{1, 1, 1, 0.5f}, red{1, 0, 0, 1}, violet{1, 0, 1, 1};
    for (const Case& c : {
        Case{"just enough mana",          3, 14, 3, false, false, false, true,  true,  white},
        Case{"one point less",            2, 14, 3, false, false, false, false, false, pale},
        Case{"too hard a spell",          9, 14, 4, false, false, false, true,  false, red},
        Case{"silenced",                  9, 14, 3, true,  false, false, true,  false, violet},
        Case{"a bow in her hands",        9, 14, 3, false, true,  false, false, true,  white},
        Case{"once in a turn",            9, 14, 3, false, false, true,  false, true,  white},
    }) {
        SCOPED_TRACE(c.when);
        kara.totalManaPoints = c.mana;
        kara.totalSPI = c.spirit;
        kara.totalMND = 12;
        kara.silenced = c.isSilenced;
        flame->spellTier = c.tier;
        slam.usableWithRanged = false;
        slam.usableOncePerTurn = slam.usedThisTurn = c.isUsed;
        Battle::Fighter(kara).weaponIB->m_WeaponType = c.isRanged ? ItemBase::WeaponType::Ranged : ItemBase::WeaponType::OneHanded;
        cycler.PopulateQuickBarIcons();
        EXPECT_EQ(Slot(1).interactable, c.slams);
        EXPECT_EQ(Slot(2).interactable, c.burns);
        // An empty place can be pressed in all the cases.
        EXPECT_TRUE(Slot(3).interactable);
        EXPECT_EQ(ColorOf(2), c.flame);
        EXPECT_EQ(Slot(1).object.Get<Image>()->sprite->name, "Slam");
    }
}

TEST_F(BattleScreen, StartsAnAbilityAndGivesItUp) {
    Press(1);
    EXPECT_EQ(cycler.activeAbilityName, "Slam");
    EXPECT_TRUE(presses->buttonIsPressed);
    EXPECT_EQ(ColorOf(1), (Color{0.5f, 0.5f, 0.5f, 1}));
    // The second press on the same slot undoes the first: the name is cleared and the grey goes
    // back to white.
    Press(1);
    EXPECT_EQ(cycler.activeAbilityName, "");
    EXPECT_FALSE(presses->buttonIsPressed);
    EXPECT_EQ(ColorOf(1), (Color{1, 1, 1, 1}));

    Press(3);                                           // an empty place leaves her free to act
    EXPECT_FALSE(cycler.abilityInProgress || cycler.selectionActive || presses->buttonIsPressed);
}

TEST_F(BattleScreen, ListsAllSkillsOnce) {
    // Slam is locked by Lunge and must not be listed, which leaves two of Kara's three skills.
    slam.lockedBy = "Lunge";
    battle.Ability(kara, "Lunge").mastery = 0.5f;
    const Object& list = *battle.ui.skillAbilitySpellButtonHolder;
    battle.ui.InBattle().GenerateSpellsAbilitiesCombat();
    ASSERT_EQ(list.ChildCount(), 2);
    EXPECT_EQ(list.Child(0)->name, "0/FireBall_9");
    EXPECT_EQ(list.Child(1)->name, "0/Lunge_9");
    EXPECT_TRUE(battle.scene.disableAllClicking);
    battle.ui.InBattle().GenerateSpellsAbilitiesCombat();          // closes it
    // The entries get a frame to go before they are counted.
    battle.Frames(1);
    EXPECT_EQ(list.ChildCount(), 0);
    EXPECT_FALSE(battle.scene.disableAllClicking || battle.ui.aMenuIsOpen());
}

TEST_F(BattleScreen, ShowsWhoMovesWhen) {
    // The frame is the bar's first child, so the icons begin at place 1.
    Element &bar = battle.Add<Element>("Turn order", battle.ui.mainCanvas), &frame = battle.Add<Element>("Frame", bar.object);
    bar.object.Add<Image>()->sprite = Content::Load<Sprite>("Interface/slot_2");
    frame.object.Add<Image>()->sprite = Content::Load<Sprite>("Interface/slot_0");
    for (const float y : {0.f, 32.f, -32.f}) battle.Add<Element>("part", frame.object).anchoredPosition.y = y;
    frame.object.Child(0)->Add<Image>();
    battle.ui.InBattle().turnOrderHolder = bar.object;
    battle.ui.InBattle().turnOrderFrame = frame.object;
    EntityStats& bat = battle.AddEnemy("bat", {3, 0});
    // Kara is 0, the rat 1 and the bat 2. The dead rat gets no icon, but its number is not passed
    // on, so the icons are named 0 and 2.
    Battle::Fighter(rat).isDead = true;
    cycler.entityCycleNum = 2;
    for (int i = 0; i < 2; ++i) {                       // a second time they take the place of the first ones
        cycler.PopulateTurnOrderIcons();
        battle.Frames(1);
    }
    ASSERT_EQ(bar.object.ChildCount(), 3);
    EXPECT_EQ(bar.object.Child(1)->name, "0");
    EXPECT_EQ(bar.object.Child(2)->name, "2");
    // entityCycleNum is 2, so the bat's icon shows slot_2 and Kara's slot_0.
    EXPECT_EQ(bar.object.Child(1)->Get<Image>()->sprite->name, "slot_0");
    EXPECT_EQ(bar.object.Child(2)->Get<Image>()->sprite->name, "slot_2");
    EXPECT_GT(bar.object.Child(2)->Position().x, bar.object.Child(1)->Position().x);
    EXPECT_FALSE(Battle::Fighter(bat).isDead);
}

// What shines through a bush is where its fighter stands.
TEST_F(BattleScreen, ShowsWhoIsHiddenInPlace) {
    const CombatController& fighter = Battle::Fighter(kara);
    const Handle<Object> shine = battle.abilities.CreateHiddenOutliner(*kara.entityController->combatController);
    shine->SetActive(true);
    battle.Frames(2);
    // Compared as Vec2, so a difference in depth does not matter.
    EXPECT_EQ(Vec2(shine->Position()), Vec2(fighter.object.Position()));
}

// The frame gives away nobody who has dived.
TEST_F(BattleScreen, PointsThePadAtWhomItCanStrike) {
    EntityStats &toma = battle.AddHero("Toma", {-2, 0}), &bat = battle.AddEnemy("bat", {4, 1});
    CombatController& wings = Battle::Fighter(bat);
    // The member pointer picks the flag to raise on the bat, hidden or isDead, and is null where
    // none is needed. who is null when Kara has struck nobody yet.
    struct Case { const char* struckLast; CombatController* who; bool CombatController::*is; bool isFramed; };
    for (const Case& c : {
        Case{"nobody",          nullptr,                nullptr,                   false},
        Case{"the bat",         &wings,                 nullptr,                   true},
        Case{"a friend",        &Battle::Fighter(toma), nullptr,                   false},
        Case{"a bat that dived", &wings,                &CombatController::hidden, false},
        Case{"a bat that fell", &wings,                 &CombatController::isDead, false},
    }) {
        SCOPED_TRACE(c.struckLast);
        if (c.is) wings.*c.is = true;
        Battle::Fighter(kara).lastAttacked = c.who ? Handle<CombatController>(*c.who) : Handle<CombatController>();
        cycler.PlaceHighlighterOntoLastAttacked();
        // The friend comes right after the framed bat, so the position has to return from (4, 1)
        // to (0, 0) and not stay where it was.
        EXPECT_EQ(cycler.controllerPosXY, c.isFramed ? Vec2(4, 1) : Vec2(0, 0));
        // The cases share one bat, so its flag must come down before the next.
        if (c.is) wings.*c.is = false;
    }
}

TEST_F(BattleScreen, LetsOnlyTheFreshWait) {
    battle.ui.InBattle().skipTurnButton = Object::Make("Skip");
    battle.ui.InBattle().delayTurnButton = Object::Make("Delay");
    // Refreshes the buttons before looking, so the answer fits the state set just before the call.
    const auto mayWait = [&] { cycler.ToggleButtons(true); return battle.ui.InBattle().delayTurnButton->IsActive(); };
    EXPECT_TRUE(mayWait());
    // A used ability, a move made and no actions left each rule out waiting. The first two are
    // taken back before the next is tried, so that one reason is at work at a time.
    slam.usedThisTurn = true;
    EXPECT_FALSE(mayWait());
    slam.usedThisTurn = false;
    cycler.moved = true;
    EXPECT_FALSE(mayWait());
    cycler.moved = false;
    Battle::Fighter(kara).numberOfActionsLeft = 0;
    EXPECT_FALSE(mayWait());
    // With no actions left she can still end her turn.
    EXPECT_TRUE(battle.ui.InBattle().skipTurnButton->IsActive());
    battle.BeginTurn(rat);
    cycler.ToggleButtons(true);
    EXPECT_FALSE(battle.ui.InBattle().skipTurnButton->IsActive()) << "monsters need no buttons";
}

} // namespace
