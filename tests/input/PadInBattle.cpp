/*
 * Plays single turns of a battle with a pad and checks where the selection frame goes. Most tests
 * take one path: Meet starts a fight, an Await call brings a hero's turn, fighters are put on
 * known tiles, and taps of the pad follow. The outcome is read from two places,
 * Fight().controllerPosXY while the frame is on the field and buttonHighlighter->myTarget while it
 * is among the buttons. Where a test gives a hero a new spell or ability, it fills the quick
 * choice first and then has the bar brought up to date, before any slot is pressed.
 */
#include "input/ButtonLists.h"
#include "abilities/CombatAbilities.h"
#include "core/Services.h"
#include "lifecycle/Database.h"
#include "platform/Camera.h"
#include "presentation/CameraController.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"

namespace {

// The pad is built on the stage of the base class, which C++ has ready before this member is made.
struct PadInBattle : Caverns {
    PadPlayer pad{stage};
    bool IsAmongButtons() const { return Tracker::ST->buttonLists->combatState == 1; }
    // A fighter's position is held twice, in the object and in the pos of its controller. Both are
    // set here, as a change to one alone would leave the two at odds. The depth z is kept, since a
    // tile has only two coordinates, and a few frames let the rest of the game follow.
    void Place(const Handle<Object>& fighter, Vec2 tile) {
        fighter->SetPosition({tile, fighter->Position().z});
        fighter->Get<EntityController>()->pos = fighter->Position();
        stage.Frames(5);
    }
};

// A spell from the row of buttons, and its victim on the field.
TEST_F(PadInBattle, ChoosesAndAims) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    CombatController& rat = *Fight().enemiesList[0]->Get<CombatController>();
    rat.object.SetPosition(Acting().object.Position() + Vec3{0, 2});
    rat.entityController->pos = rat.object.Position();
    stage.Frames(5);
    // The highlighter lives in screen coordinates, so the tile has to go through the camera first.
    // Starting away from the rat makes the later check mean something: the frame can only be on
    // the rat if choosing the spell moved it there.
    Tracker::ST->buttonHighlighter->object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen({5, -2}));         // on an empty tile
    stage.Frames(2);
    // Taken before the cast, because the test asks only that life has dropped, not by how much.
    const float life = rat.entityStats->totalHitPoints;
    pad.Tap(PadButton::Select);
    Look("pad_explains");
    pad.Press(*Fight().quickSlots->Child(1));
    Look("pad_aims");
    EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
    EXPECT_FALSE(IsAmongButtons()) << "the frame is back on the field";
    // The rat's position is rounded before it is compared, because controllerPosXY is expected to
    // name a whole tile.
    EXPECT_EQ(Vec2(Fight().controllerPosXY), HalfEven(Vec2(rat.object.Position()))) << "on whom it may be meant for";
    pad.Strike(rat.object.Position());
    stage.Frames(200);
    EXPECT_LT(rat.entityStats->totalHitPoints, life);
}

// Held, the button that leads back takes an aim back; but not if it is the one that aims.
TEST_F(PadInBattle, AimsWithTheButtonThatLedBack) {
    // The order matters. The row is pressed while the old button still confirms, East is given as
    // the new one, and only then is the helper told, so that Close is already pressed with the new
    // binding.
    pad.OpenControls();
    const Object& row = *Shown().mainCanvas->Child("Windows")->Child("Controls")->Child("Buttons")->Child("Rows")->Child("Confirm")->Child("Key");
    pad.Press(row);
    pad.Tap(PadButton::East);
    pad.confirms = PadButton::East;
    pad.Press(*Shown().mainCanvas->Child("Windows")->Child("Controls")->Child("Close"));
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    CombatController& rat = *Fight().enemiesList[0]->Get<CombatController>();
    Place(rat.object, Vec2(Acting().object.Position()) + Vec2{0, 2});
    const float life = rat.entityStats->totalHitPoints;
    pad.Tap(PadButton::Select);
    pad.Press(*Fight().quickSlots->Child(1));
    EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
    // East both chose the spell and strikes here, so the press that chose it must not count as a
    // wish to go back, or there would be no spell left to cast.
    pad.Strike(rat.object.Position());
    stage.Frames(200);
    EXPECT_LT(rat.entityStats->totalHitPoints, life);
}

// Its frame begins on the nearest whom the choice is for, and the line above tells whom it cannot reach.
TEST_F(PadInBattle, AimsAtWhomItReaches) {
    Meet({"cave_rat_1-1", "cave_rat_1-1"});
    // Both heroes act in the same battle, one after the other, so the second round takes over
    // whatever the first has left behind.
    for (const auto& [hero, ability] : {std::pair{"Zezu", "Strike"}, {"Veriviv", "MagicMissile"}}) {
        SCOPED_TRACE(ability);
        ASSERT_TRUE(AwaitTurnOf(hero));
        EntityStats& stats = *Acting().entityStats;
        const Vec2 own = HalfEven(Vec2(Acting().object.Position()));
        // The handles are kept by place in the list: the first rat becomes the near one, the
        // second the far one.
        const Handle<Object> near = Fight().enemiesList[0], far = Fight().enemiesList[1];
        // The near rat stands three tiles above the hero and the far one in the lower right corner
        // of the field. Both are placed anew in each round, because the distance has to be right
        // for whoever acts.
        Place(near, own + Vec2{0, 3});
        Place(far, {6, -3});
        // The names are plain character pointers, so one side is made a string; comparing them
        // directly would compare addresses and not letters.
        if (hero == std::string("Zezu")) {
            // A new object is made from the default ability, so that the hero's list does not
            // share the one in the defaults.
            stats.skillsHolder->myAbilities.Add(New<AbilityBase>(*Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, ability)));
            stats.totalManaPoints = 20;
        }
        // The slot has to be filled before the icons are drawn anew, and both before slot 0 is
        // pressed.
        stats.myQuickChoices[0] = ability;
        Fight().PopulateQuickBarIcons();
        pad.Tap(PadButton::Select);
        pad.Press(*Fight().quickSlots->Child(0));
        stage.Frames(2);
        EXPECT_EQ(Vec2(Fight().controllerPosXY), Vec2(near->Position()));
        EXPECT_EQ(News().find("Out of range"), std::string::npos) << News();
        // While West is held a push jumps between fighters instead of going tile by tile. The
        // pushes alternate, Right on the even ones and Down on the odd, since the far rat lies
        // both to the right and below. Six are the limit, so a frame that never arrives fails the
        // check below and does not hang the test.
        InputEvents::Press(pad.Device(), PadButton::West);
        for (int pushes = 0; pushes < 6 && Vec2(Fight().controllerPosXY) != Vec2(far->Position()); ++pushes) pad.Tap(pushes % 2 ? PadButton::Down : PadButton::Right);
        InputEvents::Release(pad.Device(), PadButton::West);
        stage.Frames(2);
        EXPECT_NE(News().find("Out of range"), std::string::npos) << News();
        Look(ability);
        // Leaves the aim without striking, so neither rat is hurt before the next hero's round.
        pad.Back();
        stage.Frames(30);
    }
}

// Who gathers the party may do so around an enemy, but hardly ever means that.
TEST_F(PadInBattle, BeginsWithFriendsWhereTheyAreHelped) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    EntityStats& hero = *Acting().entityStats;
    // The ability is a deep copy, so what the battle does to it cannot reach the defaults.
    hero.skillsHolder->myAbilities.Add(DeepCopy(Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, "Rally")));
    hero.myQuickChoices[1] = "Rally";
    hero.totalManaPoints = 90;
    Fight().CheckButtonAvailability();
    // The frame is put on the enemy on purpose. If choosing Rally left it there, the check at the
    // end would find a monster under it.
    Tracker::ST->buttonHighlighter->object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(Fight().enemiesList[0]->Position()));
    stage.Frames(2);
    pad.Tap(PadButton::Select);
    pad.Press(*Fight().quickSlots->Child(1));
    ASSERT_EQ(Fight().activeAbilityName, "Rally");
    // Whoever stands under the frame is looked up by tile. The handle is tested before isMonster
    // is read, because the tile may be empty.
    const Handle<CombatController> framed = Fight().combatAbilities->GetEntityAtLocation(Fight().controllerPosXY);
    EXPECT_TRUE(framed && !framed->isMonster);
}

// With all enemies out of reach, a second press would burn whoever throws.
TEST_F(PadInBattle, ThrowsNothingAtItsOwnFeet) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    EntityStats& hero = *Acting().entityStats;
    const Ref<SpellBase> fire = DeepCopy(Parser::GetSpellBase(Saved().defaultSkillsHolder->mySpells, "FireBall"));
    // The copy is changed before it is added: learned, and with a range of 2. The hero is then put
    // at {0, 0} and the rat at {-6, -3}, six columns and three rows away, which is well beyond
    // that range.
    fire->isLearned = true;
    fire->maxRange = 2;
    hero.skillsHolder->mySpells.Add(fire);
    hero.myQuickChoices[1] = "FireBall";
    hero.totalManaPoints = hero.totalSPI = 90;
    Place(Acting().object, {0, 0});
    Place(Fight().enemiesList[0], {-6, -3});
    Fight().CheckButtonAvailability();
    pad.Tap(PadButton::Select);
    pad.Press(*Fight().quickSlots->Child(1));
    ASSERT_EQ(Fight().activeAbilityName, "FireBall");
    // The frame must go to the enemy even though the spell cannot reach that far. On the hero's
    // own tile, a second press would set the fire off there.
    EXPECT_EQ(Vec2(Fight().controllerPosXY), Vec2(Fight().enemiesList[0]->Position()));
}

// With the button that uses things the frame jumps from fighter to fighter; with the one that leads back a trigger ends the turn.
TEST_F(PadInBattle, HasShortWays) {
    InputEvents::MovePointer({200, 200});               // the mouse was used last: the frame begins at whose turn it is
    stage.Frames(2);
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<Object> hero = Fight().currentEntity, rat = Fight().enemiesList[0];
    rat->SetPosition({2, 0, rat->Position().z});                    // to the right of the frame
    rat->Get<EntityController>()->pos = rat->Position();
    InputEvents::Press(pad.Device(), PadButton::West);
    // Stops as soon as the rat is framed, and after four pushes at the latest.
    for (int pushes = 0; pushes < 4 && Vec2(Fight().controllerPosXY) != HalfEven(Vec2(rat->Position())); ++pushes) pad.Tap(PadButton::Right);
    EXPECT_EQ(Vec2(Fight().controllerPosXY), HalfEven(Vec2(rat->Position())));
    InputEvents::Release(pad.Device(), PadButton::West);
    stage.Frames(3);
    // Holding and releasing West must not have used anything up: it is still the same hero's turn.
    ASSERT_EQ(Fight().currentEntity, hero);

    pad.Tap(PadButton::Select);
    EXPECT_TRUE(IsAmongButtons());
    EXPECT_EQ(Tracker::ST->buttonHighlighter->myTarget, Fight().quickSlots->Child(0));
    pad.Back();
    EXPECT_FALSE(IsAmongButtons());
    // The same holder is filled by the trigger and emptied by going back, so its number of
    // children tells whether the list is open.
    const Object& list = *Shown().skillAbilitySpellButtonHolder;
    pad.Tap(PadButton::RightTrigger);
    EXPECT_GT(list.ChildCount(), 0);
    pad.Back();
    EXPECT_EQ(list.ChildCount(), 0);
    // East is held for two frames before the trigger is tapped, so that the trigger finds it
    // already down. It is released only afterwards; without it the trigger would open the list as
    // above.
    InputEvents::Press(pad.Device(), PadButton::East);
    stage.Frames(2);
    pad.Tap(PadButton::RightTrigger);
    InputEvents::Release(pad.Device(), PadButton::East);
    stage.Frames(60);
    EXPECT_NE(Fight().currentEntity, hero);
}

// The frame stands where most people want to go on.
TEST_F(PadInBattle, TakesAllAndLeaves) {
    for (const bool hasLoot : {false, true}) {
        SCOPED_TRACE(hasLoot ? "some gold" : "nothing");
        Meet({"cave_rat_1-1"});
        ASSERT_TRUE(AwaitHero());
        pad.Tap(PadButton::Right);
        CombatController& rat = *Fight().enemiesCControllers[0];
        rat.dropItems = hasLoot;
        // The gold is set in both rounds, and dropItems alone decides whether any of it is
        // offered.
        rat.entityStats->extraGoldCarried = 10;
        Fight().KillAll();
        AwaitResults();
        stage.Frames(30);
        // Asked anew at each call, because the target changes between the two presses.
        const auto framed = [] { return Tracker::ST->buttonHighlighter->myTarget; };
        // With gold there are two stops, first Take and then the button that goes on. Without any,
        // the frame must stand on the second at once.
        if (hasLoot) {
            EXPECT_EQ(framed()->name, "Take");
            pad.ReadOn();
        }
        EXPECT_EQ(framed(), Handle<Object>(Shown().Bags().combatContinue->object));
        pad.ReadOn();
        stage.Frames(120);
        // The cycler has to be gone before the next round can meet new enemies.
        EXPECT_FALSE(Scene().combatCycler);
    }
}

// Also to the row where monsters stand and heroes flee.
TEST_F(PadInBattle, ComesToEveryTile) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    // The corners checked below are {-7, 4} and {6, -3}, which makes 14 columns and 8 rows. From
    // any tile at most 13 pushes lead to an edge, so 14 always get there, and the surplus ones
    // must leave the frame at the edge. If it came round on the other side, the corners would be
    // missed.
    const auto push = [&](PadButton way) { for (int i = 0; i < 14; ++i) pad.Tap(way); };
    push(PadButton::Up);
    push(PadButton::Left);
    EXPECT_EQ(Vec2(Fight().controllerPosXY), Vec2(-7, 4));
    Look("upper_corner");
    push(PadButton::Down);
    push(PadButton::Right);
    EXPECT_EQ(Vec2(Fight().controllerPosXY), Vec2(6, -3));
}

// With nobody in sight a press would lead to the tile where somebody dived.
TEST_F(PadInBattle, LeavesWhoeverHasDived) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    pad.Tap(PadButton::Right);
    // The rat is the only enemy, so once it is hidden there is nobody left to frame, and the next
    // turn has to begin on the hero's own tile.
    Fight().enemiesCControllers[0]->hidden = true;
    Fight().SkipTurn();
    stage.Frames(30);
    ASSERT_TRUE(AwaitHero());
    stage.Frames(10);
    EXPECT_EQ(Vec2(Fight().controllerPosXY), HalfEven(Vec2(Acting().object.Position())));
    Look("dived");
}

// Where an enemy has fallen, or was driven away, a press would only walk: in the next turn, and in the same one if that goes on.
struct Felling : PadInBattle {
    // The parameter growls chooses between the ability in slot 1, always used by pad, and an
    // ordinary strike by the given hands. The value of life decides the outcome that is expected:
    // exactly 1 means the enemy falls, anything else that it survives.
    void Fell(Pushing& hands, bool growls, float life = 1) {
        Meet({"cave_rat_1-1", "cave_rat_1-1"});
        ASSERT_TRUE(AwaitTurnOf("Zezu"));
        // The handles are taken before the blow, as the list gets shorter when somebody falls and
        // its indexes then name others.
        const Handle<Object> hero = Fight().currentEntity, near = Fight().enemiesList[0], far = Fight().enemiesList[1];
        const Vec2 tile = HalfEven(Vec2(hero->Position())) + Vec2{0, 1};
        Place(near, tile);
        Place(far, {6, -3});
        EntityStats& prey = *near->Get<EntityStats>();
        prey.totalHitPoints = prey.hitPoints = life;
        // No dodge against 900 to hit and 900 willpower leaves next to nothing to luck.
        prey.dodge = 0;
        hero->Get<EntityStats>()->toHit = hero->Get<EntityStats>()->willpower = 900;
        if (growls) {
            Tracker::ST->buttonHighlighter->object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(tile));
            stage.Frames(2);
            pad.Tap(PadButton::Select);
            pad.Press(*Fight().quickSlots->Child(1));
        } else hands.Strike(tile);
        stage.Frames(200);
        const bool hasFallen = !Fight().enemiesList.Contains(near);
        // This assertion leaves only Fell, but nothing follows the call in the tests that use it.
        ASSERT_EQ(hasFallen, life == 1);
        ASSERT_TRUE(AwaitHero());
        stage.Frames(5);
        // After the growl the same hero is still to act; after a strike it is somebody else's
        // turn.
        EXPECT_EQ(Fight().currentEntity == hero, growls);
        // The position is read after the action, so an enemy who was driven off is looked for
        // where he stands now, not on the tile where he was hit.
        EXPECT_EQ(Vec2(Fight().controllerPosXY), HalfEven(Vec2((hasFallen ? far : near)->Position())));
        Look("fallen");
    }
};
TEST_F(Felling, ByPad) { Fell(pad, false); }
TEST_F(Felling, ByPadInTheSameTurn) { Fell(pad, true); }
TEST_F(Felling, OnlyDrivesAway) { Fell(pad, true, 500); }
TEST_F(Felling, ByKeys) {
    Keyboardist keys{stage};
    Fell(keys, false);
}

// A tile that is refused would give away who has dived there.
struct OverADiver : PadInBattle {
    // Set by Cast and read by StandsThere, so Cast has to run first.
    Vec2 tile;
    void Cast(const char* spell) {
        Meet({"cave_rat_1-1"});
        ASSERT_TRUE(AwaitTurnOf("Veriviv"));
        EntityStats& stats = *Acting().entityStats;
        const Ref<SpellBase> own = DeepCopy(Parser::GetSpellBase(Saved().defaultSkillsHolder->mySpells, spell));
        own->isLearned = true;
        stats.skillsHolder->mySpells.Add(own);
        stats.myQuickChoices[1] = spell;
        stats.totalManaPoints = stats.totalSPI = 90;
        tile = HalfEven(Vec2(Acting().object.Position())) + Vec2{0, 2};
        Place(Fight().enemiesList[0], tile);
        // The rat is hidden only once it is on the tile, and before the spell is chosen. The tile
        // is therefore taken, though nothing may show it.
        Fight().enemiesCControllers[0]->hidden = true;
        Fight().CheckButtonAvailability();
        pad.Tap(PadButton::Select);
        pad.Press(*Fight().quickSlots->Child(1));
        ASSERT_EQ(Fight().activeAbilityName, spell);
        Look(spell);
        pad.Strike(tile);
        stage.Frames(60);
        Look("cast");
    }
    bool StandsThere(const Handle<Object>& one) const { return HalfEven(Vec2(one->Position())) == tile; }
};
TEST_F(OverADiver, HeroesBlink) {
    Cast("Blink");
    // Depends on the order of the party: index 2 has to be the one who blinked.
    EXPECT_TRUE(StandsThere(Party().partyMembers[2]));
}
TEST_F(OverADiver, HelpersAreCalled) {
    Cast("SummonDistraction");
    // Relies on a helper being added at the end of the list of heroes.
    EXPECT_TRUE(StandsThere(Fight().heroesList.Last()));
}

// From the buttons, and from any window, the frame comes back to the tile where it stood.
TEST_F(PadInBattle, RemembersTheTile) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    pad.Tap(PadButton::Right);
    pad.Tap(PadButton::Up);
    const Vec2 tile = Fight().controllerPosXY;
    pad.Tap(PadButton::Select);
    // A push among the buttons must not move the place that is remembered on the field.
    pad.Tap(PadButton::Right);
    pad.Back();
    EXPECT_EQ(Vec2(Fight().controllerPosXY), tile);
    pad.Tap(PadButton::Select);
    pad.OpenBags();
    ASSERT_TRUE(Shown().inventoryToggle);
    pad.Tap(PadButton::Right);
    pad.Back();
    // The window has to be gone first, as only then does the frame stand on the field again.
    ASSERT_FALSE(Navigation::Place());
    EXPECT_EQ(Vec2(Fight().controllerPosXY), tile);
}

// Too early a press leads nowhere, not to the buttons that are always there.
TEST_F(PadInBattle, WaitsForTheButtonsOfTheTurn) {
    Meet({"cave_rat_1-1"});
    // True in the short time when a hero's turn has come but has not yet been handed over to the
    // player.
    const auto isAboutToBegin = [] { return IsHerosTurn() && !Fight().isHandedOver; };
    for (const int early : {0, 2, 4}) {
        SCOPED_TRACE(early);
        ASSERT_TRUE(AwaitHero());
        Fight().SkipTurn();
        // Goes one frame at a time, so as to stop at the very first frame of that gap. The tap
        // then follows 0, 2 or 4 frames later.
        for (int i = 0; i < 6000 && !isAboutToBegin(); ++i) stage.Frames();
        stage.Frames(early);
        pad.Tap(PadButton::Select);
        ASSERT_TRUE(AwaitHero());
        EXPECT_FALSE(IsAmongButtons());
        // The same button, pressed once the turn is handed over, does lead to the buttons; this
        // shows that only the moment was wrong before.
        pad.Tap(PadButton::Select);
        EXPECT_EQ(Tracker::ST->buttonHighlighter->myTarget, Fight().quickSlots->Child(0));
        pad.Back();
    }
}

// Whoever takes up the pad after the mouse sees first where a press would fall.
TEST_F(PadInBattle, ShowsTheTileBeforeItIsPressed) {
    InputEvents::MovePointer({200, 200});               // the mouse was used last: the frame begins at whose turn it is
    stage.Frames(2);
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const CombatController& hero = Acting();
    // A copy of the place before anything moves, while hero is a reference and tells the current
    // place whenever it is asked.
    const Vec2 own = hero.object.Position();
    pad.Tap(PadButton::Right);
    pad.Tap(PadButton::Up);
    const Vec2 tile = Fight().controllerPosXY;
    ASSERT_NE(tile, own);
    const Object& frame = Tracker::ST->buttonHighlighter->object;
    InputEvents::MovePointer({300, 300});
    stage.Frames(3);
    ASSERT_FALSE(frame.IsActive());
    // The pointer has hidden the frame, so the first press may only bring it back. The hero must
    // still stand on the old tile, and walks with the second press.
    pad.Tap(PadButton::South);
    stage.Frames(60);
    EXPECT_TRUE(frame.IsActive());
    EXPECT_EQ(Vec2(hero.object.Position()), own);
    pad.Tap(PadButton::South);
    stage.Frames(60);
    EXPECT_EQ(Vec2(hero.object.Position()), tile);
}

} // namespace
