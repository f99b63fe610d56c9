/*
 * Plays single turns of a cavern battle through the real slots, buttons and field clicks, and
 * checks what a choice does, what it leaves behind and whether the hero is free afterwards. The
 * fixture starts the fight and makes the enemies hard to kill; Prepare then waits for an open hero
 * turn and fills the quick bar, so it has to run before a slot is pressed. From there a test
 * presses a slot, clicks a target if one is awaited, and runs frames until the turn number or a
 * state changes. The waits mostly have a frame limit, so a stuck battle shows up as a failed
 * expectation. Derived fixtures choose other monsters, or place hero and rat side by side.
 */
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "magic/SpellDetails.h"
#include "platform/Collider.h"
#include "platform/Material.h"
#include "platform/Screen.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "rules/Belongings.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/UIController.h"
#include <numeric>

namespace {

// What a player chooses in a battle, gives up again, or chooses too early.
struct Choices : Caverns {
    // Current and maximum values are raised together, so the enemies start at full health. Tests
    // that look for damage rely on this number: anything under 5000 means that something has
    // struck.
    explicit Choices(const List<std::string>& monsters = {"cave_rat_1-1"}) {
        Meet(monsters);
        for (const Handle<CombatController>& one : Fight().enemiesCControllers) {
            EntityStats& stats = *one->entityStats;
            stats.maxHP = stats.hitPoints = stats.totalHitPoints = stats.totalMaxHP = 5000;         // the battle goes on
        }
    }

    // In the first places of the quick bar, as good as they come
    CombatController* Prepare(std::initializer_list<const char*> names) {
        // The skills go to whichever hero has the turn. A test that needs a certain hero calls
        // AwaitTurnOf first. If no hero's turn opens in time the result is null, which callers
        // must check before they press anything.
        if (!AwaitHero()) return nullptr;
        EntityStats& stats = *Acting().entityStats;
        const SkillsHolder& all = *Saved().defaultSkillsHolder;
        // Plenty of mana, so that a test may cast several times without running dry. A test about
        // scarce mana lowers these values again after Prepare.
        stats.manaPoints = stats.totalManaPoints = stats.maxMP = stats.totalMaxMP = 100;
        stats.totalSPI = stats.totalMND = 90;
        int slot = 0;
        for (const std::string name : names) {
            const List<Ref<AbilityBase>>& abilities = stats.skillsHolder->myAbilities;
            const List<Ref<SpellBase>>& spells = stats.skillsHolder->mySpells;
            // A name is looked up among abilities and spells alike. The hero gets a deep copy, so
            // that a level or range changed by a test stays out of the shared defaults. What he
            // knows already isn't added twice, which matters where Prepare runs again in a loop.
            if (const Ref<AbilityBase> ability = Parser::GetAbilityBase(all.myAbilities, name); ability && !Parser::FindAbility(abilities, name)) abilities.Add(DeepCopy(ability));
            if (const Ref<SpellBase> spell = Parser::GetSpellBase(all.mySpells, name)) {
                if (!Parser::FindSpell(spells, name)) spells.Add(DeepCopy(spell));
                // Learned state and range are set for a spell he already had, too. With a range of
                // 30, distance is no reason for a refusal.
                Parser::GetSpellBase(spells, name)->isLearned = true;
                Parser::GetSpellBase(spells, name)->maxRange = 30;
            }
            // Choices count from 0 but slots from 1: the first name goes to myQuickChoices[0] and
            // is pressed with PressSlot(1).
            stats.myQuickChoices[slot++] = name;
        }
        // Comes after the loop, so that the icons are built from the choices just written.
        Fight().PopulateQuickBarIcons();
        return &Acting();
    }
    void PressSlot(int number) { Press(*Fight().quickSlots->Child("Slot_" + std::to_string(number))); }
    // Free means three things at once: clicks are taken, no ability waits for its target, and none
    // is being carried out.
    static bool MayWalk() { return !Scene().disableAllClicking && Fight().activeAbilityName.empty() && !Fight().combatAbilities->executingAbilityOrSpell; }
};

// The book is sold long before the party knows any vermin.
TEST_F(Choices, WhoKnowsNoCreatureMayDoSomethingElse) {
    CombatController* hero = Prepare({"SummonVermin", "SummonMonster"});
    ASSERT_TRUE(hero);
    // Both slots are pressed in the same turn, so the second also proves that the first left
    // nothing open.
    for (const int slot : {1, 2}) {
        PressSlot(slot);
        stage.Frames(10);
        EXPECT_FALSE(Shown().charSelectMenu->IsActive());
        EXPECT_TRUE(MayWalk());
    }
    // A real step is the final proof: the click on a free tile has to reach the hero as a walk,
    // not as a target for one of the two spells.
    const Vec2 goal = hero->combatCalculator->GetFreeTiles(hero->object.Position(), {}, Variables().groundedMoveMask, true)[0];
    ClickOn(goal);
    EXPECT_TRUE(hero->isMoving);
}

TEST_F(Choices, MadeTooEarlyCountAllTheSame) {
    for (const char* first : {"Focus", "Mark", "Growl"}) {
        SCOPED_TRACE(first);
        CombatController* hero = Prepare({first, "MagicMissile"});
        ASSERT_TRUE(hero);
        // Remembered so that the end of the pass can wait for the turn to change. Otherwise the
        // next Prepare could find the same hero still acting.
        const int turn = Fight().turnNumber;
        PressSlot(1);
        // Some first choices want a target and others start at once, so the click is made only
        // when one is awaited.
        if (Fight().waitingForResponse) ClickOn(Fight().enemiesCControllers[0]->pos);
        PressSlot(2);
        // Waits for both: the second choice has become the active one, and the work of the first
        // is over. Only then can it be seen whether the end of the first has wiped out the second.
        for (int i = 0; i < 240 && (Fight().activeAbilityName != "MagicMissile" || Fight().combatAbilities->IsAtWork()); ++i) stage.Frames();
        EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
        EXPECT_TRUE(Fight().waitingForResponse && Fight().castingSpell) << "the pose of the first one ended meanwhile";
        ClickOn(Fight().enemiesCControllers[0]->pos);
        EXPECT_FALSE(hero->isMoving) << "nobody walks up to strike";
        // The suffix shows that the click was taken as the spell's target and that the cast has
        // moved on.
        EXPECT_EQ(Fight().activeAbilityName, "MagicMissile_Phase2");
        for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    }
}

// Whoever has just walked somewhere counts as arrived while he stands there.
TEST_F(Choices, TheRingComesWithWhoeverHops) {
    const CombatController* hero = Prepare({"Hop"});
    ASSERT_TRUE(hero);
    // One tile to the right. The comparisons below go through Vec2, so depth plays no part in
    // them.
    const Vec2 goal = hero->object.Position() + Vec3{1, 0};
    PressSlot(1);
    ClickOn(goal);
    stage.Frames(120);
    EXPECT_EQ(Vec2(hero->object.Position()), goal);
    EXPECT_EQ(Vec2(Fight().turnCycleHighlighter->Position()), goal);
}

TEST_F(Choices, GivenUpLeaveNothingBehind) {
    CombatController* hero = Prepare({"Takedown", "Slam"});
    ASSERT_TRUE(hero);
    const CombatCycler& fight = Fight();
    const Handle<Object> automatic = Shown().InBattle().autoTurnButton;
    EXPECT_TRUE(automatic->IsActive());
    // Choosing the skill already sets the advantage, the knockback resistance and the hidden
    // button, before any target is named. Cancelling therefore has to undo all three, or they
    // would colour the next blow.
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

TEST_F(Choices, AreAnswered) {
    ASSERT_TRUE(Prepare({"Clash", "Exorcise", "Heal"}));
    PressSlot(1);
    // The diagonal neighbour is refused, but the skill goes on waiting for a better tile. That is
    // why it must be cancelled before the next slot is pressed, while the second skill, which
    // finds no target at all, ends by itself.
    ClickOn(Acting().object.Position() + Vec3{1, 1});
    EXPECT_TRUE(IsSaid("Not there"));
    EXPECT_TRUE(Fight().waitingForResponse);
    Press(*Tracker::ST->spellDetails->cancelCastingButton);
    PressSlot(2);
    EXPECT_TRUE(IsSaid("No Targets")) << "nobody is undead";
    EXPECT_TRUE(MayWalk());

    // Picks a party member who isn't acting: index 1 if member 0 has the turn, otherwise index 0.
    // This needs allCharacterStats and partyMembers to be in the same order.
    EntityStats& friendly = *Party().allCharacterStats[Party().partyMembers[0] == Fight().currentEntity ? 1 : 0];
    // With a single point left, the smallest healing is visible in the comparison below.
    friendly.hitPoints = friendly.totalHitPoints = 1;
    PressSlot(3);
    Press(*Shown().ui_playerSlots[Party().partyMembers.IndexOf(friendly.object)]);
    stage.Frames(60);
    EXPECT_GT(friendly.totalHitPoints, 1) << "its portrait was pressed";
}

// However much a hero has learned, the field above stays free, and each button can be seen and reached.
TEST_F(Choices, AllSkillsStandInAPanelOverTheBar) {
    CombatController* hero = Prepare({"Hurry"});
    ASSERT_TRUE(hero);
    EntityStats& stats = *hero->entityStats;
    const List<Ref<SpellBase>>& spells = stats.skillsHolder->mySpells;
    const Object& list = *Shown().skillAbilitySpellButtonHolder;
    struct Case { int known, width, height; };
    // The order counts, because spells are only added and never taken away: the case with 4 has to
    // come before those with 60.
    for (const auto& [known, width, height] : {Case{4, 1280, 720}, {60, 1280, 720}, {60, 1920, 1080}, {60, 1024, 768}}) {
        SCOPED_TRACE(std::to_string(known) + " at " + std::to_string(width));
        Screen::width = width;
        Screen::height = height;
        // The display is reopened in the new size only when pictures are wanted; the layout itself
        // follows Screen.
        if (std::getenv("PICTURES")) { Display::Close(); Display::OpenUnseen(width, height); }
        stage.Frames(2);
        for (const Ref<SpellBase>& spell : Saved().defaultSkillsHolder->mySpells)
            if (spells.Count() < known && spell->quickSlottable && !Parser::FindSpell(spells, spell->skillName)) {
                spells.Add(DeepCopy(spell));
                spells.Last()->isLearned = true;
            }
        // The buttons must be there although the hero can afford far less now: 4 mana instead of
        // the 100 from Prepare, and 12 instead of 90 for the other two.
        stats.totalSPI = stats.totalMND = 12;
        stats.totalManaPoints = 4;
        Press(*Shown().object.Child("Battle")->Child("Movement")->Child("Skills"));
        stage.Frames(2);
        Look("all_skills_" + std::to_string(known) + "_" + std::to_string(width));
        // For 4 known spells at least 4 buttons are expected, for 60 at least 20.
        ASSERT_GE(list.ChildCount(), std::min(known, 20));
        // Corner 0 is the lower left, 1 the upper left and 2 the upper right, with y growing
        // upwards. So the panel's lower edge must lie above the upper edge of the cancel button.
        const auto panel = Element::Of(*Shown().object.Child("Battle")->Child("Skills frame"))->WorldCorners();
        const float bar = Element::Of(*Tracker::ST->spellDetails->cancelCastingButton)->WorldCorners()[1].y;
        EXPECT_GT(panel[0].y, bar);
        EXPECT_GT(panel[0].x, 0);
        EXPECT_LT(panel[2].x, float(Screen::width));
        // The upper quarter of the screen stays free: at a height of 720 the panel has to end
        // below 540.
        EXPECT_LT(panel[2].y, float(Screen::height) * 0.75f);
        for (const Handle<Object>& button : list.Children()) {
            const Vec2 place = button->Position();
            EXPECT_TRUE(place.x > panel[0].x && place.x < panel[2].x && place.y > panel[0].y && place.y < panel[2].y) << button->name;
        }
        // Closed before the size changes, so that each case opens the list afresh.
        Keyboardist(stage).Back();
        stage.Frames(2);
        EXPECT_FALSE(IsOn(Shown().object.Child("Battle")->Child("Skills frame")));
    }
    // Screen is shared by the whole program, so later tests need the usual size back.
    Screen::width = 1280;
    Screen::height = 720;
}

// The stance has yet to end when the list of all is open.
TEST_F(Choices, OldOnesLeaveNewOnesAlone) {
    CombatController* hero = Prepare({"Hurry", "Parry"});
    ASSERT_TRUE(hero);
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    const int turn = Fight().turnNumber;
    PressSlot(1);
    // The list is opened while the first skill is still finishing. Its end comes during the 60
    // frames below and must not take away the cancel button, which now belongs to the list.
    Press(*Shown().object.Child("Battle")->Child("Movement")->Child("Skills"));
    ASSERT_GT(Shown().skillAbilitySpellButtonHolder->ChildCount(), 0);
    stage.Frames(60);
    EXPECT_TRUE(IsOn(cancel));
    Keyboardist(stage).Back();
    EXPECT_EQ(Shown().skillAbilitySpellButtonHolder->ChildCount(), 0);
    // The penalty of the first skill lasts for the hero's turn. The second skill ends that turn,
    // and once the number has changed the multiplier must be exactly 1 again for whoever follows.
    EXPECT_LT(Fight().combatCalculator->bonusDamageMult, 1) << "in passing one strikes less hard";
    PressSlot(2);
    for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    stage.Frames(60);
    EXPECT_EQ(Fight().combatCalculator->bonusDamageMult, 1) << "and nobody else";
}

// A press on the ground shows the way there, and changes nothing about what waits.
TEST_F(Choices, KeepTheirReach) {
    CombatController* hero = Prepare({"PointBlank"});
    ASSERT_TRUE(hero);
    // The weapon reaches 6 tiles but the skill less than 2. If the click on the ground worked the
    // range out anew from the weapon, the last expectation would see 6.
    hero->weaponController->weaponMaxRange = 6;
    hero->weaponIB->m_WeaponType = ItemBase::WeaponType::Ranged;
    // Called after the weapon has been changed, so that the buttons are judged by the new range.
    Fight().CheckButtonAvailability();
    PressSlot(1);
    EXPECT_LT(Fight().tempMaxRange, 2);
    ClickOn(hero->combatCalculator->GetFreeTiles(hero->object.Position(), {}, Variables().groundedMoveMask, true)[0]);
    EXPECT_LT(Fight().tempMaxRange, 2);
}

// Whose blow does something besides, does it for long enough: until the victim's own turn.
TEST_F(Choices, WeaponsDoWhatTheirCardsSay) {
    // Each case fills one of the two member pointers and leaves the other null: either a state
    // that must be set, or a value that must fall.
    struct Case { const char *weapon, *name; bool EntityStats::*suffers; float EntityStats::*bleeds; };
    for (const Case& c : {
        Case{"Weapon/rolling_pin_1-1", "Rolling Pin", &EntityStats::stunned,    nullptr},
        Case{"Weapon/baton_1-1",       "Baton",       &EntityStats::diminished, nullptr},
        Case{"Weapon/vermis_1-1",      "Vermis",      nullptr, &EntityStats::totalHitPoints},
        Case{"Weapon/lullaby_1-1",     "Lullaby",     nullptr, &EntityStats::totalManaPoints},
    }) {
        SCOPED_TRACE(c.name);
        // The weapon is put on through the bags, so it has to be the same hero's turn in each
        // pass.
        CombatController* hero = AwaitTurnOf("Reziri");
        ASSERT_TRUE(hero);
        Party().GiveRewards({c.weapon});
        Keyboardist(stage).OpenBags();
        Press(*Shown().Bags().ItemInvSlot[Belongings::Find(c.name)->SiblingIndex()]);
        Press(Shown().Bags().equipButton->object);
        Keyboardist(stage).Back();
        ASSERT_TRUE(AwaitHero());
        CombatController& rat = *Fight().enemiesCControllers[0];
        EntityStats& victim = *rat.entityStats;
        // Gives the rat some mana to lose; the case that watches totalManaPoints needs it.
        victim.manaPoints = victim.totalManaPoints = victim.maxMP = victim.totalMaxMP = 50;
        hero->entityStats->toHit = 999;
        // The inner assignment sets the logical tile first, and the object then follows it. Both
        // have to agree, since the battle reads pos while clicks and pictures go by the object.
        hero->object.SetPosition(hero->pos = {0, 0, -1});
        rat.object.SetPosition(rat.pos = {1, 0, -1});
        stage.Frames(2);
        ClickOn(rat.pos);
        float left = 0;
        // The value is noted before each frame until the rat's turn comes. So the comparison below
        // sees only what is lost as that turn begins, and not the damage of the blow itself.
        for (int i = 0; i < 1200 && Fight().currentEntity != rat.object; ++i) {
            if (c.bleeds) left = victim.*c.bleeds;
            // Other heroes who come in between let their turns pass; the one who struck isn't
            // skipped.
            if (&Acting() != hero && IsHerosTurn() && !Scene().disableAllClicking) Fight().SkipTurn();
            stage.Frames();
        }
        if (c.suffers) EXPECT_TRUE(victim.*c.suffers);
        else EXPECT_LT(victim.*c.bleeds, left);
    }
}

// Side by side, where both can be pressed
struct Neighbours : Choices {
    explicit Neighbours(const List<std::string>& monsters = {"cave_rat_1-1"}) : Choices(monsters) {}
    static CombatController& Rat() { return *Fight().enemiesCControllers[0]; }
    // Hides the Prepare of the base and goes further: it sets the level on the hero's own copy of
    // the skill, makes hits all but certain, and puts hero and rat on (0, 0) and (1, 0). A test
    // that wants other places must move them afterwards.
    CombatController* Prepare(const char* name, float level) {
        CombatController* hero = Choices::Prepare({name});
        if (!hero) return nullptr;
        const SkillsHolder& own = *hero->entityStats->skillsHolder;
        (Parser::FindAbility(own.myAbilities, name) ? Parser::GetAbilityBase(own.myAbilities, name) : Ref<AbilityBase>(Parser::GetSpellBase(own.mySpells, name)))->skill_Lvl = level;
        hero->entityStats->toHit = 999;
        hero->object.SetPosition(hero->pos = {0, 0, -1});
        Rat().object.SetPosition(Rat().pos = {1, 0, -1});
        stage.Frames(2);
        return hero;
    }
    // Uses the same path as a real effect, so the rooted state comes with an entry that runs out
    // after its turns.
    static void Root(CombatController& who) {
        Fight().combatAbilities->CalculateStatChanges(who.object, {.title = "Webbed", .icon = "buff_null", .field = "rooted", .amount = 1, .low = 1, .high = 1, .turns = 2});
    }
    // Gives the first effect with that title, or null if there is none. Empty handles in the list
    // are passed over.
    static Ref<StatChangeBase> Effect(const CombatController& on, std::string_view title) {
        for (const Handle<StatChange>& effect : on.entityStats->statChange) if (effect && effect->SB->statChangeTitle == title) return effect->SB;
        return nullptr;
    }
    // Only waits and ends nothing itself. The number is read at the call, so something must
    // already be about to end the turn, such as a spell that was cast or SkipTurn.
    void PassTurn() {
        const int turn = Fight().turnNumber;
        for (int i = 0; i < 900 && Fight().turnNumber == turn; ++i) stage.Frames();
    }
    // Counts the turns of heroes only. Those of enemies go by inside AwaitHero and aren't
    // subtracted.
    void SkipTurns(int turns) {
        for (; turns > 0 && AwaitHero(); --turns) {
            Fight().SkipTurn();
            PassTurn();
        }
    }
};

TEST_F(Neighbours, TheRootedStayWhateverHurriesThem) {
    for (const char* name : {"Hurry", "Inspire", "Dust"}) {
        SCOPED_TRACE(name);
        CombatController* hero = Prepare(name, 9);
        ASSERT_TRUE(hero);
        Root(*hero);
        // Set by hand after the root, so that a skill which hands out steps would show as a value
        // above 0.
        hero->moveLimit = 0;
        const float mana = hero->entityStats->totalManaPoints;
        PressSlot(1);
        const bool isRefused = name == std::string("Hurry");
        EXPECT_EQ(IsSaid("Rooted"), isRefused);
        if (Fight().waitingForResponse) ClickOn(Rat().pos);
        stage.Frames(60);
        // The refused skill must cost nothing, while the other two are paid for and take effect
        // without giving the rooted hero a step.
        EXPECT_EQ(hero->entityStats->totalManaPoints < mana, !isRefused);
        EXPECT_EQ(hero->moveLimit, 0);
        SkipTurns(1);
    }
}

// Also at the first level: through the victim's next turn.
TEST_F(Neighbours, IceHoldsWhomItHits) {
    for (const char* name : {"IceBlock", "IcyGrip", "GlacialShards"}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(Prepare(name, 1));
        Rat().entityStats->resistIce = -200;                // luck frees it no sooner
        PressSlot(1);
        ClickOn(Rat().pos);
        PassTurn();
        // Ends when the rat has been handed its turn, or earlier if it is found frozen when the
        // turn comes. The frozen state has to be read at that moment, before the turn goes on.
        for (int i = 0; i < 1200 && !(Fight().currentEntity == Rat().object && Fight().isHandedOver); ++i) {
            if (IsHerosTurn() && Fight().isHandedOver) Fight().SkipTurn();
            if (Fight().currentEntity == Rat().object && Rat().entityStats->frozen) break;
            stage.Frames();
        }
        EXPECT_TRUE(Fight().currentEntity == Rat().object);
        // The block freezes outright, while the other two leave the rat a single step.
        if (name == std::string("IceBlock")) EXPECT_TRUE(Rat().entityStats->frozen);
        else EXPECT_EQ(Rat().moveLimit, 1);
        SkipTurns(6);
        EXPECT_FALSE(Effect(Rat(), "Chilled")) << "it melts";
    }
}

// At the rim of the field, too. In a corner there is nowhere to go.
TEST_F(Neighbours, NobodyIsDrivenNearer) {
    for (const char* name : {"Repel", "Growl"})
        for (const auto& [from, isCornered] : {std::pair{Vec2{5, 0}, false}, {Vec2{6, 0}, false}, {Vec2{6, 3}, true}, {Vec2{-7, -3}, true}}) {
            SCOPED_TRACE(Log::Joined(name, " from ", from));
            CombatController* hero = Prepare(name, 9);
            ASSERT_TRUE(hero);
            // Has to follow Prepare, which has just put the rat on (1, 0).
            Rat().object.SetPosition(Rat().pos = {from, -1});
            Rat().entityStats->resistFear = Rat().entityStats->willpower = -999;
            stage.Frames(2);
            PressSlot(1);
            if (Fight().waitingForResponse) ClickOn(from);
            // The first 30 frames run in any case, to give the skill time to start; after that the
            // loop goes on until its work is done.
            for (int i = 0; i < 30 || Fight().combatAbilities->IsAtWork(); ++i) stage.Frames();
            EXPECT_TRUE(MayWalk());
            EXPECT_FALSE(Rat().IsEnabled()) << "it would take the presses that are meant for the hero";
            const Vec2 own = hero->pos, to = Rat().object.Position();
            // From (5, 0) the rat must end up farther from the hero at (0, 0) than 5 tiles. In a
            // corner it has to stay exactly where it is.
            if (isCornered) EXPECT_EQ(to, from);
            else EXPECT_GT(Distance(own, to), Distance(own, from)) << Log::Joined(to);
            // Neither skill ends the turn, as MayWalk has shown, so it is passed on by hand before
            // the next case.
            Fight().SkipTurn();
            PassTurn();
        }
}

TEST_F(Neighbours, WhoeverRalliesHasTheSameStepsAfterwards) {
    for (const bool roundSomebodyElse : {false, true}) {
        SCOPED_TRACE(roundSomebodyElse);
        CombatController* hero = Prepare("Rally", 1);
        ASSERT_TRUE(hero);
        // The comparison serves as an index: if entry 0 is the hero it gives 1, otherwise 0, and
        // so always the other one of the first two.
        CombatController& friendly = *Party().allCharacterCC[Party().allCharacterCC[0].OrNull() == hero];
        friendly.object.SetPosition(friendly.pos = {-3, 0, -1});
        stage.Frames(2);
        const int steps = hero->moveLimit;
        ASSERT_GT(steps, 1);
        PressSlot(1);
        ClickOn(roundSomebodyElse ? friendly.pos : hero->pos);
        for (int i = 0; i < 90 || !MayWalk(); ++i) stage.Frames();
        // Prepare put the hero on (0, 0). He leaves it when he rallies round his friend at (-3,
        // 0), and stays when he rallies round himself. In both cases his steps must be the same as
        // before.
        EXPECT_EQ(Vec2(hero->pos) != Vec2(), roundSomebodyElse);
        EXPECT_EQ(hero->moveLimit, steps);
        SkipTurns(1);
    }
}

TEST_F(Neighbours, KnockbackCrushesWhoCannotGiveWay) {
    // Gives back the damage of one blow. The same hero strikes, the weapon does exactly 10 and
    // critical hits are switched off, so that level and root are what sets the results apart.
    const auto strike = [&](float level, bool isHeld) {
        AwaitTurnOf("Reziri");
        CombatController* hero = Prepare("Knockback", level);
        if (isHeld) Root(Rat());
        hero->weaponController->minDamage = hero->weaponController->maxDamage = 10;
        hero->weaponIB->criticalChance = hero->entityStats->modCriticalRate = 0;
        const float before = Rat().entityStats->totalHitPoints;
        PressSlot(1);
        ClickOn(Rat().pos);
        for (int i = 0; i < 30 || Fight().combatAbilities->IsAtWork(); ++i) stage.Frames();
        // A free rat is pushed from x = 1 to x = 2, a held one stays at 1.
        EXPECT_EQ(Rat().pos.x, isHeld ? 1 : 2);
        PassTurn();
        return before - Rat().entityStats->totalHitPoints;
    };
    const float usual = strike(1, false);
    EXPECT_GT(strike(9, false), usual);
    // If the usual blow took 20, the one against a held rat has to take more than 25.
    EXPECT_GT(strike(1, true), usual * 1.25f);
}

TEST_F(Neighbours, SpellsThatHoldCanBeCastAgain) {
    float turns = 0;
    for (int cast = 1; cast <= 2; ++cast) {
        ASSERT_TRUE(Prepare("BondsOfZakerunda", 5));
        PressSlot(1);
        ClickOn(Rat().pos);
        PassTurn();
        ASSERT_TRUE(Effect(Rat(), "BondsOfZakerunda"));
        const float left = Effect(Rat(), "BondsOfZakerunda")->statTimer;
        // The second cast must start the same time again, neither adding to what is left nor being
        // ignored.
        if (cast == 2) EXPECT_EQ(left, turns);
        turns = left;
        SkipTurns(1);
    }
    for (int cast = 1; cast <= 2; ++cast) {
        ASSERT_TRUE(Prepare("PrismaticHalo", 5));
        PressSlot(1);
        ClickOn(Rat().pos);
        EXPECT_FALSE(IsSaid("Not this one")) << "its motes have struck";
        PassTurn();
        // Fourteen hero turns go by before the second cast, which must then find the rat a valid
        // target again.
        if (cast == 1) SkipTurns(14);
    }
}

TEST_F(Neighbours, WhoeverWandersLeavesWallsInTheWay) {
    ASSERT_TRUE(Prepare("WanderWall", 9));
    PressSlot(1);
    ClickOn(Rat().pos);
    PassTurn();
    // Moved away only after the curse has been cast, so that the rat has a way to walk when its
    // turn comes.
    Rat().object.SetPosition(Rat().pos = {4, 0, -1});
    // Looks the wall up anew at each call and finds active objects only, so the same check serves
    // for its coming and its going.
    const auto wall = [] { return Object::FindActive("wander_wall_1-1"); };
    for (int i = 0; i < 2000 && !wall(); ++i) {
        if (IsHerosTurn() && !Scene().disableAllClicking && !Fight().actionInProgress) Fight().SkipTurn();
        stage.Frames();
    }
    ASSERT_TRUE(wall());
    const Vec2 tile = wall()->Position();
    // Start and end are the same tile, so this asks whether that one tile is blocked for movement.
    EXPECT_TRUE(Physics::IsBlocked(tile, tile, Fight().combatAbilities->blockMask));
    SkipTurns(3);
    EXPECT_FALSE(wall()) << "they go with the curse";
}

struct AgainstSummoners : Neighbours {
    // Replaces whatever the rat could do, so that summoning is the one thing it may choose.
    AgainstSummoners() : Neighbours({"giant_rat_1-1"}) { Rat().entityStats->potentialActions = {"Ability Self Ability SummonCompanions"}; }
};
TEST_F(AgainstSummoners, WhoeverIsBoundKeepsTheStrengthThatItGains) {
    // Up to 40 hero turns are let pass until a second enemy has appeared.
    for (int turn = 0; turn < 40 && Fight().enemiesCControllers.Count() < 2; ++turn) SkipTurns(1);
    ASSERT_GT(Fight().enemiesCControllers.Count(), 1) << "nobody was summoned";
    ASSERT_TRUE(Prepare("Subjigate", 5));
    CombatController& creature = *Fight().enemiesCControllers[1];
    // Prepare has put the first rat, not the creature, beside the hero. It moves 2 tiles past its
    // creature here, since the creature is the target.
    Rat().object.SetPosition(Rat().pos = {creature.pos.x + 2, creature.pos.y, -1});         // not before its own creature
    creature.entityStats->willpower = -999;
    stage.Frames(2);
    // Read before the cast. The creature came after the fixture had set the 5000 points, so its
    // own value is the measure.
    const float life = creature.entityStats->totalHitPoints;
    PressSlot(1);
    ClickOn(creature.pos);
    for (int i = 0; i < 2000 && Fight().currentEntity != creature.object; ++i) {
        if (IsHerosTurn() && !Scene().disableAllClicking && !Fight().actionInProgress) Fight().SkipTurn();
        stage.Frames();
    }
    EXPECT_GT(creature.entityStats->totalHitPoints, life);
}

struct AgainstMany : Choices {
    AgainstMany() : Choices({"cave_rat_1-1", "cave_rat_1-1", "cave_rat_1-1", "cave_rat_1-1", "cave_rat_1-1"}) {}
    // Hands out one tile per enemy in list order, so the list must hold at least as many tiles as
    // there are enemies.
    static void Place(std::initializer_list<Vec2> tiles) {
        const Vec2* tile = tiles.begin();
        for (const Handle<CombatController>& one : Fight().enemiesCControllers) {
            one->pos = {*tile++, -1};
            one->object.SetPosition(one->pos);
        }
    }
    void Put(CombatController& hero, Vec2 tile) {
        hero.pos = {tile, -1};
        hero.object.SetPosition(hero.pos);
    }
    // An ability can be over while somebody is still sliding, so movements are awaited as well.
    void FinishAbility() { for (int i = 0; i < 600 && (Fight().combatAbilities->IsAtWork() || Fight().CheckMovements()); ++i) stage.Frames(); }
};
TEST_F(AgainstMany, NobodyIsThrownOntoAnother) {
    CombatController* hero = Prepare({"BellyFlop"});
    ASSERT_TRUE(hero);
    Put(*hero, {-1, 0});
    // The tile behind the target is taken, and so is the one after it. The rat on (1, 0) has to
    // make room for the hero and find another free place.
    Place({{1, 0}, {2, 0}, {3, 0}, {2, 1}, {3, 2}});
    stage.Frames(2);
    PressSlot(1);
    ClickOn(Vec2{1, 0});
    // Without this, FinishAbility would return at once for an ability that never began.
    ASSERT_TRUE(Fight().combatAbilities->HasBegun());
    FinishAbility();
    EXPECT_EQ(Vec2(hero->object.Position()), (Vec2{1, 0}));
    std::vector<Vec2> tiles;
    // Rounded to whole tiles, so that a tiny offset can't hide two who share one.
    for (const Handle<Object>& one : Fight().allLivingEntitiesList) tiles.push_back(HalfEven(Vec2(one->Position())));
    for (const Vec2 tile : tiles) EXPECT_EQ(std::ranges::count(tiles, tile), 1) << "on " << Log::Joined(tile);
}

// Its caster would act again, but against whom?
TEST_F(AgainstMany, TheTurnEndsWithTheLastEnemy) {
    CombatController* hero = Prepare({"Growl"});
    ASSERT_TRUE(hero);
    // One point of life and no resistance to fear, so that a single use fells all five.
    for (const Handle<CombatController>& one : Fight().enemiesCControllers) one->entityStats->hitPoints = one->entityStats->totalHitPoints = 1, one->entityStats->resistFear = -9999;
    PressSlot(1);
    for (int i = 0; i < 900 && !Fight().roundOverPreEmpt; ++i) stage.Frames();
    EXPECT_TRUE(Fight().enemiesList.IsEmpty());
    EXPECT_TRUE(Fight().roundOverPreEmpt);
}

TEST_F(AgainstMany, WhomNoWayLeadsToLeavesTheHeroFree) {
    CombatController* hero = Prepare({"Takedown"});
    ASSERT_TRUE(hero);
    Put(*hero, {-7, -4});
    // Three rats stand on the tiles above, beside and diagonal to the hero, and the target at (3,
    // 0) is beyond them. The click must neither move him nor leave the skill waiting, and the bar
    // comes back.
    Place({{-7, -3}, {-6, -3}, {-6, -4}, {3, 0}, {4, 1}});
    stage.Frames(2);
    PressSlot(1);
    EXPECT_FALSE(IsOn(Fight().quickSlots));
    ClickOn(Vec2{3, 0});
    stage.Frames(30);
    EXPECT_EQ(Vec2(hero->object.Position()), (Vec2{-7, -4}));
    EXPECT_TRUE(MayWalk());
    EXPECT_TRUE(IsOn(Fight().quickSlots));
}

// Its motes outlive whoever cast it, and the battle.
TEST_F(Choices, AHaloEndsWithTheBattle) {
    ASSERT_TRUE(Prepare({"PrismaticHalo"}));
    PressSlot(1);
    CombatController& rat = *Fight().enemiesCControllers[0];
    ClickOn(rat.pos);
    for (int i = 0; i < 600 && Fight().combatAbilities->IsAtWork(); ++i) stage.Frames();
    const Handle<Object> halo = rat.object.Child("prismatic_halo_1-1");
    ASSERT_TRUE(halo);
    ASSERT_TRUE(AwaitHero());
    // Goes through a copy, because deaths may change heroesList during the loop.
    for (const Handle<Object>& hero : Fight().heroesList.Copy()) Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(hero));
    for (int i = 0; i < 900 && !Fight().roundOverPreEmpt; ++i) stage.Frames();
    ASSERT_TRUE(Fight().roundOverPreEmpt);
    stage.Frames(5);
    ProjectileController& mote = *halo->Child(0)->Get<ProjectileController>();
    // Sets off a mote by hand after the battle has ended, when its caster is dead.
    mote.invokeAbility = true;
    mote.Explode();                                     // an error would fail the test
    stage.Frames(60);
}

// A halo's mote may strike whoever begins its turn only after its deed has begun.
struct Snatched : Choices { Snatched() : Choices({"banshee_1-1", "banshee_1-1"}) {} };
TEST_F(Snatched, ByNobodyWhoHasDiedMeanwhile) {
    for (const Handle<CombatController>& one : Fight().enemiesCControllers) one->entityStats->potentialActions = {"Ability HighMana Ability Snatch"};
    CombatCycler& fight = Fight();
    // Stops in the middle of a monster's deed. Heroes' turns are skipped on the way there.
    for (int i = 0; i < 6000 && !(fight.currentEC->isMonster && fight.combatAbilities->executingAbilityOrSpell); ++i) {
        if (IsHerosTurn() && fight.IsTurnOpen() && fight.buttonDelayer <= 0) fight.SkipTurn();
        stage.Frames();
    }
    ASSERT_TRUE(fight.currentEC->isMonster && fight.combatAbilities->executingAbilityOrSpell);
    std::vector<Vec2> before;
    // Kept in the order of heroesList, as the comparison below goes by index.
    for (const Handle<Object>& hero : fight.heroesList) before.push_back(hero->Position());
    // Held as a handle, because it is compared with the current one after the death.
    const Handle<CombatController> dead = fight.currentEntityController;
    fight.combatCalculator->Run(fight.combatCalculator->InitiateDeath(dead->object));
    // Long enough for the interrupted deed to go on if it were still alive; no hero may have moved
    // by then, and the turn belongs to somebody else.
    stage.Frames(200);
    for (int i = 0; i < fight.heroesList.Count(); ++i) EXPECT_EQ(Vec2(fight.heroesList[i]->Position()), before[std::size_t(i)]);
    EXPECT_NE(fight.currentEntityController, dead);
}

TEST_F(Choices, IceGivesWayBeforeTheColdDoes) {
    ASSERT_TRUE(Prepare({"IceBlock"}));
    const SkillsHolder& known = *Acting().entityStats->skillsHolder;
    Parser::GetSpellBase(known.mySpells, "IceBlock")->skill_Lvl = 15;
    PressSlot(1);
    const EntityStats& rat = *Fight().enemiesCControllers[0]->entityStats;
    // The rat is put on the origin, which is where the click below goes.
    rat.object.SetPosition(rat.entityController->combatController->pos = {0, 0, -1});
    ClickOn({});
    stage.Frames(60);
    ASSERT_GT(rat.frozen, 0);
    // The newest effect is the cold that came with the ice. The handle turns empty if that effect
    // is destroyed, so the last line asks whether it has outlived the freezing.
    const Handle<StatChange> cold = rat.statChange.Last();
    for (int turn = 0; turn < 60 && rat.frozen > 0 && AwaitHero(); ++turn) {
        Fight().SkipTurn();
        stage.Frames(30);
    }
    EXPECT_EQ(rat.frozen, 0);
    EXPECT_TRUE(cold);
}

// And it is as dark as before once the sun has gone out again.
TEST_F(Choices, SunNovaBrightensThePicture) {
    ASSERT_TRUE(Prepare({"SunNova"}));
    // Brightness is measured from real pixels, so a display is needed even when no pictures are
    // asked for.
    if (!Display::IsOpen()) Display::OpenUnseen(640, 360);
    const auto brightness = [&](const char* moment) {
        stage.Frames();
        Look(moment);
        const Picture seen = Display::Capture();
        // The mean of all bytes. The start value 0.0 makes the sum a double; with 0 it would be
        // added up as an int.
        return std::accumulate(seen.bytes.begin(), seen.bytes.end(), 0.0) / double(seen.bytes.size());
    };
    const double before = brightness("nova_1_before");
    PressSlot(1);
    const Material& light = *Tracker::ST->cameraController->lightRenderMaterial;
    const int turn = Fight().turnNumber;
    // Waits for the light to reach its strong phase, so that the picture is taken at the flash and
    // not before it.
    for (int i = 0; i < 120 && light.GetFloat("_Multiplier") < 5; ++i) stage.Frames();
    EXPECT_GT(brightness("nova_2_strikes"), before * 1.3);
    for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    // With 50 before, the flash must give more than 65, and afterwards the value has to lie
    // between 42.5 and 57.5.
    EXPECT_NEAR(brightness("nova_3_after"), before, before * 0.15);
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
    // Each of them must have lost something from its 5000, not just the sum.
    for (const Handle<CombatController>& one : Fight().enemiesCControllers) EXPECT_LT(one->entityStats->totalHitPoints, 5000) << one->object.name;
}

TEST_F(AgainstUndead, HolyGroundBurnsWhoStandsOnIt) {
    ASSERT_TRUE(Prepare({"HolyWard"}));
    const Handle<CombatController> zombie = Fight().enemiesCControllers[0];
    // Keeps the zombie on the tile where the ward is laid, for it has to stand there to be burned.
    zombie->entityStats->movementRate = 0;
    PressSlot(1);
    ClickOn(zombie->pos);
    // Gives the ground up to six hero turns to do its work, and stops at the first point lost.
    for (int turn = 0; turn < 6 && zombie->entityStats->totalHitPoints == 5000 && AwaitHero(); ++turn) {
        Fight().SkipTurn();
        stage.Frames(60);
    }
    EXPECT_LT(zombie->entityStats->totalHitPoints, 5000);
}

}
