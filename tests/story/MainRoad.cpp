/*
 * Plays one long game from the title screen to the end of the chapter, and then visits the last
 * place three more times. WalkUntil carries most of it: before each click it lets Answer deal with
 * talks, messages and battles, then it clicks towards the goal until the caller's test holds.
 * Leave builds on it to change scenes, and saves and loads after each arrival, so later legs run
 * on a loaded game. The legs depend on each other, hence the many returns after a fatal failure.
 */
#include "tests/story/Talks.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/FindPathing.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "platform/Files.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "story/MagicWordGenerator.h"
#include "ui/BattleControls.h"
#include "world/EntityController.h"

namespace {

// A player who knows the way, and saves and loads wherever it leads to another place. Small monsters are met elsewhere.
struct MainRoad : Talker {
    // The list may be unset or still too short early in the game, so both are asked before the
    // lamp is looked up.
    static bool Burns(int lamp) { return Progress().keyStones && Progress().keyStones.Count() > lamp && Progress().keyStones[lamp]; }
    static bool IsFighting() { return Scene().inCombat && Scene().combatCycler; }

    // Decides how WalkUntil sets the leader's combatSafety: -1 when true, a million when false.
    // The test raises it only around the two walks that are meant to end in a battle.
    bool meetsMonsters = false;
    // Counts over the whole game, not for one battle: the fifth defeat fails the test.
    int battlesLost = 0;

    // Whatever comes up on the way is answered at once: talks, messages, battles.
    void Answer() {
        // The controller can be empty while scenes change, and the calls below need it. The wait
        // gives up after 600 frames.
        for (int i = 0; i < 600 && !(SceneController::sceneController && *SceneController::sceneController); ++i) stage.Frames();
        ScrollController& scroll = Scroll();
        // A battle goes first, as Fight answers its own questions: it says no to lessons, while
        // questions met on the road get a yes.
        if (IsFighting()) return Fight();
        if (scroll.object.IsActive()) {
            // Where there is a choice the first answer is taken; otherwise a click moves the text
            // on. One call does one step, so a long talk takes several rounds of WalkUntil.
            const Object& answers = *scroll.tempButtonHolder;
            if (scroll.selectingOptions && answers.ChildCount() > 0) Press(*answers.Child(0));
            else InputEvents::Click({640, 300});
            return stage.Frames(12);
        }
        if (IsOn(Shown().alertScroll)) CloseAlert();
        if (const BinaryChoiceController& question = *Tracker::ST->binaryChoiceController; question.object.IsActiveInScene()) return Press(*question.yesButton);
        // Time that runs means nothing holds the game up, and Escape is then not needed.
        if (Time::scale != 0) return;
        Key(KeyCode::Escape);                               // a click on the way has opened something
    }
    // The key stays down for two frames so that the game sees it pressed before it is let go.
    void Key(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(10);
    }
    void Fight() {
        CombatCycler& fight = *Scene().combatCycler;
        for (int i = 0; i < 60 * 400 && !fight.roundOverPreEmpt; ++i) {
            stage.Frames();
            if (const BinaryChoiceController& lesson = *Tracker::ST->binaryChoiceController; lesson.object.IsActiveInScene()) Press(*lesson.noButton);
            // The hero's turn must have begun, with no action running and no delay left on the
            // buttons. Whoever is already on automatic is not sent there again.
            const bool isHeros = fight.roundBegun && fight.currentEntityController && Party().partyMembers.Contains(fight.currentEntity);
            if (isHeros && !fight.currentEntityController->onAuto && !fight.actionInProgress && fight.buttonDelayer <= 0) Shown().InBattle().AutoProxy();
        }
        // Waits until clicks are taken again, or the buttons below would be pressed too early.
        for (int i = 0; i < 1200 && !(fight.roundOver && !Scene().disableAllClicking); ++i) stage.Frames();
        const Object& spoils = *Shown().combatResolutionUIElements[0];
        // On automatic the dice may be against the party. The last saved game follows, and a player tries again, but not for ever.
        if (Variables().allDied) ASSERT_LE(++battlesLost, 4) << "who could win this?";
        else Press(*spoils.Child("Take"));
        Press(*spoils.Child("Leave"));
        for (int i = 0; i < 600 && IsFighting(); ++i) stage.Frames();
        ASSERT_FALSE(IsFighting()) << "the battle is over";
        stage.Frames(60);
    }

    static Vec2 PlaceOf(Vec2 place) { return place; }
    // A person is looked up anew at each call, so WalkUntil follows whoever moves. Nobody found
    // gives a point a million tiles away, which no test of nearness accepts.
    static Vec2 PlaceOf(const char* person) {
        const Handle<Object> body = Object::FindActive(person);
        return body ? Vec2(body->Position()) : Vec2(-1e6f, 0);          // a battle has begun
    }
    // Click by click, each as far as one can see; whoever walks about is followed.
    template <class Goal, class Test> void WalkUntil(const Goal& to, const Test& isThere) {
        // The test is asked again after Answer, because an answer may have changed the scene or
        // begun a battle. After 150 clicks the walk gives up.
        for (int clicks = 0; clicks < 150 && !isThere(); ++clicks) {
            Answer();
            // A failed ASSERT inside Fight leaves only Fight, so the walk has to stop itself.
            if (HasFatalFailure()) return;
            if (IsFighting() || isThere()) continue;
            const Vec2 goal = PlaceOf(to);
            Leader().combatSafety = meetsMonsters ? -1 : 1e6f;
            // Whoever does not fight gets no monster out of the way: it would take the press.
            for (const Handle<EntityController>& it : Scene().nearbyEntityController.Copy())
                if (!meetsMonsters && it && it->isMonster && Distance(Vec2(it->object.Position()), goal) < 1) it->object.SetActive(false);
            PlayerController& leader = Leader();
            const Vec2 from = leader.object.Position();
            leader.findPaths->FindPath(false, leader.myEntityController->entityStats, leader.object.Position(), goal, {}, {}, true);
            Vec2 next = goal;
            // The last tile listed within 8 across and 4 up or down is clicked. On a straight path
            // listed outward from {0, 0} to {12, 0} that is {7, 0}, and the next round starts from
            // there.
            for (const Vec2 tile : leader.findPaths->closedList) if (std::abs(tile.x - from.x) < 8 && std::abs(tile.y - from.y) < 4) next = tile;
            const bool isNear = std::abs(goal.x - from.x) < 8 && std::abs(goal.y - from.y) < 4;
            ClickOn(isNear ? goal : next);
            // Stops waiting as soon as the test holds, even when the leader is still on the move.
            for (int i = 0; i < 400 && leader.currentlyMoving && !isThere(); ++i) stage.Frames();
            stage.Frames(5);
        }
        EXPECT_TRUE(isThere()) << "at " << PlaceOf(to).x << ", " << PlaceOf(to).y << " in " << Scene().sceneName << "; the leader at " << Leader().object.Position().x << ", " << Leader().object.Position().y;
    }
    void WalkTo(Vec2 place) { WalkUntil(place, [&] { return Distance(Vec2(Leader().object.Position()), place) < 0.6f; }); }
    // Standing there is not enough: the lamp gets up to 400 frames more to light.
    void Light(int lamp, Vec2 place) {
        WalkTo(place);
        for (int i = 0; i < 400 && !Burns(lamp); ++i) stage.Frames();
        EXPECT_TRUE(Burns(lamp)) << "lamp " << lamp;
    }
    void Leave(const char* exit, const std::string& to) {
        const Handle<Object> way = Object::FindActive(exit);
        ASSERT_TRUE(way) << exit;
        // The goal is fixed before the first click and the test asks only for the scene's name, so
        // nothing needs the exit once the scene has changed.
        WalkUntil(way->Position(), [&] { return Scene().sceneName == to; });
        ASSERT_EQ(Scene().sceneName, to);
        // What arriving brings up gets 90 frames to appear and is answered before the game is
        // saved.
        PassBy(90);
        Answer();
        Look(to + "_from_" + exit);
        SaveAndLoad();
    }
    // Time, and all monsters
    void PassBy(int frames) {
        for (int i = 0; i < frames; ++i) {
            Leader().combatSafety = 1e6f;
            stage.Frames();
        }
    }
    void SaveAndLoad() {
        const std::string place = Scene().sceneName;
        const Vec2 where = Leader().object.Position();
        // F5 is pressed before F9, and saving is finished in between, before the load begins.
        for (const KeyCode key : {KeyCode::F5, KeyCode::F9}) {
            Key(key);
            Saved().FinishSaving();
            PassBy(120);
        }
        EXPECT_TRUE(Files::Exists(Saved().NewSavePath(Database::quickSave)));
        EXPECT_EQ(Scene().sceneName, place);
        // The leader may have moved a little while 120 frames passed after each key, so near is
        // good enough.
        EXPECT_LE(Distance(Vec2(Leader().object.Position()), where), 1.5f) << place;
    }
    // What a player would have become on the way so far, well rested.
    void Grow(int level) {
        for (const Handle<Object>& hero : Party().partyMembers.Copy())
            for (int i = 0; i < 60 && hero->Get<EntityStats>()->LVL < level; ++i) Tracker::ST->leveler->UpdateLVL(hero, 20, true);
        // The bonuses are worked out first, since the points are then filled to the new maximum.
        for (const Handle<EntityStats>& one : Party().allCharacterStats) {
            one->CalculateEquipmentBonuses();
            one->hitPoints = one->totalHitPoints = one->totalMaxHP;
            one->manaPoints = one->totalManaPoints = one->totalMaxMP;
        }
    }
    void AwaitMoon(int dial) {
        DayNightController& sky = Clock();
        // One full turn is 2 pi divided by the speed, and forty of them bring the dial back to
        // where it began. With a speed of 0.5 a turn takes about 12.57 and the clock is set to
        // about 502.7.
        sky.globalTime = 6.2831853 / double(sky.rotationControllers[dial]->rotateSpeed) * 40;
        stage.Frames(120);
    }
    void Approach(const char* who) {
        WalkUntil(who, [&] { return Distance(PlaceOf(who), Vec2(Leader().object.Position())) < 3; });
    }
    void Invite(const char* who) {
        Approach(who);
        TalkTo(who);
        Press(*Book().inviteButton);
        stage.Frames(60);
        // Closing one message may bring up another or leave the book open, so up to three rounds
        // clear them away.
        for (int i = 0; i < 3 && (IsOn(Shown().alertScroll) || Book().object.IsActive()); ++i) {
            if (IsOn(Shown().alertScroll)) CloseAlert();
            if (Book().object.IsActive()) CloseBook();
            stage.Frames(10);
        }
    }
    void Ask(const char* who, std::initializer_list<const char*> words) {
        Approach(who);
        TalkTo(who);
        // A word can bring a message, which has to be closed before the next word and before the
        // book.
        const auto readNews = [&] { if (IsOn(Shown().alertScroll)) CloseAlert(); };
        for (const char* word : words) {
            readNews();
            AskAbout(word);
        }
        readNews();
        CloseBook();
    }
};

constexpr const char *caverns = "underground_Zezivarod_Caverns_lvl1", *vale = "outdoor_Zezivarod_Vale", *shelter = "underground_RenaultsShelter", *town = "town_Dizaruz_indoors";

// The lamps are met in the order 0, 4, 2, 8, 7, 1, 3, 6, 5. A lamp's number is its place in
// keyStones and says nothing about when it is reached.
TEST_F(MainRoad, LeadsFromTheTitleToTheEnd) {
    Press(*Object::FindActive("title_screen")->Child("Menu")->Child("New Game"));
    Press(*Tracker::ST->binaryChoiceController->yesButton);         // wants lessons, and never listens
    Object& sheet = *Shown().characterCreationUI;
    for (const char* choice : {"Distribute", "Traits/BigBreakfast", "Abilities/Parry", "Abilities/Focus", "Accept"}) {
        const std::string way = choice;
        // A slash parts a group from its child: "Traits/BigBreakfast" presses BigBreakfast within
        // Traits, while "Accept" is pressed directly.
        const std::size_t at = way.find('/');
        Press(at == way.npos ? *sheet.Child(way) : *sheet.Child(way.substr(0, at))->Child(way.substr(at + 1)));
    }
    stage.Frames(90);
    ASSERT_EQ(Scene().sceneName, "outdoor_Hill_Road");
    EXPECT_FALSE(Progress().searchEnabled);
    // This walk crosses from one scene into another. The change alone does not end it;
    // stealthEnabled must be set as well.
    WalkUntil(Vec2{6, 0}, [] { return Scene().sceneName == caverns && Progress().stealthEnabled; });
    if (HasFatalFailure()) return;
    stage.Frames(90);
    SaveAndLoad();                                          // somebody waits at the fire, whatever happens on the ledge
    EXPECT_EQ(Saved()._heroBaseCollection[1]->renamedName, "Dog");
    WalkUntil(Object::FindActive("The slide")->Position(), [] { return Party().partyMembers.Count() == 3 && !Scroll().object.IsActive(); });
    if (HasFatalFailure()) return;
    EXPECT_EQ(Party().allCharacterStats[1]->displayName, "Zezu");
    EXPECT_TRUE(Progress().campEnabled && Progress().handEnabled && Progress().talentEnabled && Progress().mapEnabled);
    EXPECT_EQ(Shown().statSliders.Count(), 3) << "everybody's life is seen";
    // Pressed only when the torch is out, so one that burns already is left alone.
    if (!Tracker::ST->toggleLight->torchStatus) Press(*Shown().buttonLineUp[0]);
    Light(0, {49, -12});
    Leave("To the vale", vale);
    if (HasFatalFailure()) return;
    Ask("farmer_1-1", {"fog"});

    AwaitMoon(1);
    Leave("To Tethrys", "indoor_Tethrys_door1");
    if (HasFatalFailure()) return;
    Ask("filer_1-1", {"job", "ledger", "claim"});
    SaveAndLoad();
    Light(4, {17, 14});
    Leave("Back to the lake", vale);
    AwaitMoon(3);

    Saved().Get<MagicWordGenerator>()->AddNewMagicWord(0);       // the note with the spare beds tells it
    WalkTo({36, 22});
    // Asked before the whisper, to show that the way is not there until the word is spoken.
    EXPECT_FALSE(Object::FindActive("To the shelter"));
    Whisper(Progress().magicWords[0]);
    Leave("To the shelter", shelter);
    if (HasFatalFailure()) return;
    // Tries the jars by number, passes over those that are not there and stops once lamp 2 burns.
    for (int jar = 0; jar < 16 && !Burns(2); ++jar)
        if (const Handle<Object> glass = Object::FindActive("Jar " + std::to_string(jar))) {
            const Vec2 place = glass->Position();
            // Ends beside the jar. WalkTo would ask for 0.6 and so for standing on it.
            WalkUntil(place, [&] { return Distance(Vec2(Leader().object.Position()), place) < 1.6f; });
            ClickOn(place);
            stage.Frames(60);
        }
    for (int i = 0; i < 400 && !Burns(2); ++i) stage.Frames();
    EXPECT_TRUE(Burns(2)) << "the twelfth jar";
    WalkTo({13, 27});
    Scene().Run(Scene().ActivateCurseTemp(true, true));     // Arcane Sight: its mark opens the last room
    for (int i = 0; i < 900 && Object::FindActive("Door of the last room"); ++i) stage.Frames();
    Leave("Into the bed", "underground_Miala_door1");
    if (HasFatalFailure()) return;
    Ask("sleeper_1-1", {"fog"});
    // No walk to this lamp: the talk just held must have lit it.
    EXPECT_TRUE(Burns(8));
    Light(7, {7, 6});
    Leave("Back to your bed", shelter);
    Leave("To the vale", vale);
    if (HasFatalFailure()) return;

    Clock().currentTimeOfDay = 0.9f;
    stage.Frames(30);
    Light(1, {28, 4});
    Invite("Vevura");
    Leave("To Dizaruz", town);
    if (HasFatalFailure()) return;
    Light(3, {-14, 9});
    AwaitMoon(2);
    WalkTo({-8, 2});
    ClickOn({-8, 3});                                       // nobody is a guest without a ladle
    Press(*Shown().object.Child("Container")->Child("Take All"));
    Leave("Through the oven", "outdoor_Gammon_door1");
    if (HasFatalFailure()) return;
    Ask("aunt_suet_1-1", {"job", "supper"});
    SaveAndLoad();
    Light(6, {13, 13});
    Leave("Back through the oven", town);

    Leave("Down the trapdoor", "underground_Bleak_Halls_lvl1");
    if (HasFatalFailure()) return;
    Invite("Zudero");
    Grow(11);                                               // whatever the dice say: they fight by themselves, with bare backs
    SaveAndLoad();
    meetsMonsters = true;
    // The monster being gone is not enough. Without the first two conditions the walk could end
    // while a battle is starting or still running.
    WalkUntil(Vec2{37, 19}, [] { return !IsFighting() && !Leader().enteringBattle && !Object::FindActive("beholder_lesser_1-1/a"); });
    meetsMonsters = false;
    if (HasFatalFailure()) return;
    SaveAndLoad();
    Light(5, {26, 27});
    Leave("Up the trapdoor", town);
    Leave("To the vale", vale);
    Leave("To the White Hill", "outdoor_White_Hill");
    if (HasFatalFailure()) return;

    // Heroes already at level 11 gain no more here; what counts is that everybody's points are
    // full again after the first battle.
    Grow(11);
    SaveAndLoad();
    meetsMonsters = true;
    WalkUntil(Vec2{16, 23}, [] { return !IsFighting() && !Leader().enteringBattle && !Object::FindActive("vascatar_1-1/a"); });
    meetsMonsters = false;
    if (HasFatalFailure()) return;
    WalkUntil(Vec2{22, 22}, [] { return Progress().completedChapter1; });
    stage.Frames(120);
    Answer();
    Saved().FinishSaving();
    EXPECT_TRUE(Files::Exists(Saved().NewSavePath(12))) << "and another one may begin again";
    for (const char* quest : {"Seeking The Light", "Nine Lamps"}) EXPECT_TRUE(Quests::Held(quest) && Quests::Held(quest)->completed) << quest;

    // The day after
    if (Shown().creditsToggle) UI().ToggleCredits();
    EXPECT_FALSE(Progress().newGamePlus);
    // The place is visited three ways: straight on, after saving and loading, and after leaving by
    // the exit and coming back. None of them may start the end again.
    for (int visit = 0; visit < 3; ++visit) {
        SCOPED_TRACE(visit);
        if (visit == 1) SaveAndLoad();
        if (visit == 2) {
            Leave("Back to the vale", vale);
            Leave("To the White Hill", "outdoor_White_Hill");
        }
        // First away from the spot, so that each visit steps onto it anew.
        WalkTo({16, 23});
        WalkTo({22, 22});
        stage.Frames(120);
        EXPECT_FALSE(Scroll().object.IsActive()) << "the end is told once";
        EXPECT_FALSE(Object::FindActive("The great lamp")->Child("Flame")->IsActive());
        EXPECT_FALSE(Object::FindActive("Too much light"));
    }
    // The end wrote number 12. A second telling must not have added another after it.
    EXPECT_FALSE(Files::Exists(Saved().NewSavePath(13)));
    // The last Leave made a quick save after number 12 was written, so the latest game is the one
    // still being played.
    Saved().LoadLatest();
    EXPECT_FALSE(Progress().newGamePlus) << "it goes on as what it was";
}

} // namespace
