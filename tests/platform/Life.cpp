/*
 * Plays short scenes frame by frame and compares the words they leave behind with the words
 * expected. What happens to an actor, from its creation to a routine's steps, goes as a word into
 * one string shared by the whole file, and reading the string empties it, so each comparison
 * covers just what came since the last. The fixture puts one actor on a stage and drops the words
 * of its start; its Run writes a bar before each frame, which shows the frame a word fell into.
 * Tests must clear words they don't compare, or these turn up in the next check.
 */
#include "tests/Stage.h"

// What the game relies on in the life of objects, components and routines. Actors write down what happens to them.
namespace {

std::string trace;
void Note(const std::string& word) { trace += (trace.empty() ? "" : " ") + word; }
std::string Noted() { return std::exchange(trace, {}); }

struct Actor : Component {
    DESCRIBED(Actor)
    FIELD(int, health, 5);
    FIELD(Handle<Actor>, friendly);
    FIELD(Handle<Object>, thing);
    FIELD(List<int>, wounds);
    // A routine that stops itself does so through this handle, so a test has to store the routine
    // here before it runs it.
    Routine self;

    void Created() override { Note(object.name + ":created"); }
    void Enabled() override { Note(object.name + ":enabled"); }
    void Start() override { Note(object.name + ":start"); }
    void Disabled() override { Note(object.name + ":disabled"); }
    void Destroyed() override { Note(object.name + ":destroyed"); }

    void Shout() { Note("shout"); }
    void Heal(int by) { health += by; }
    void Greet(std::string words) { Note(words); }
    // No test gives this list eight entries, so the write to entry 7 is an error raised inside an
    // operation called by name.
    void Fail() { wounds[7] = 1; }
    void Later() { Note("first"); CallLater("Shout", 0); Note("second"); }

    // The text is taken by value because it must live in the coroutine: a reference to the
    // caller's temporary would dangle after the first wait.
    Routine Plain(std::string n) { Note(n + "1"); co_await NextFrame; Note(n + "2"); co_await Seconds(0); Note(n + "3"); }
    Routine Sing() { Note("la"); co_await NextFrame; Note("li"); }
    // Stop takes effect at the next wait, so "c" is still written in the same step, and the second
    // Stop must change nothing.
    Routine StopsItself() { Note("a"); co_await NextFrame; Note("b"); self.Stop(); self.Stop(); Note("c"); co_await NextFrame; Note("d"); }
    Routine Throws() { Note("a"); co_await NextFrame; wounds[3] = 1; Note("never"); }
    Routine SwitchesItselfOff() { Note("a"); co_await NextFrame; object.SetActive(false); Note("b" + std::to_string(health)); co_await NextFrame; Note("never"); }
    // health is read after the object has been destroyed, so the component's memory has to last at
    // least until this step is over.
    Routine EndsItself() { co_await NextFrame; object.DestroyNow(); Note("b" + std::to_string(health)); co_await NextFrame; Note("never"); }
    Routine WaitsForOther(std::string n) { Note("w"); Routine other = Plain(n); co_await other; Note("done"); }
    // The condition is asked once a frame. The third question makes n 3, so "n3" comes in the
    // third frame.
    Routine Asks() { int n = 0; co_await Until([&] { return ++n == 3; }); Note("n" + std::to_string(n)); }
    // The handle is empty, so the error arises while the condition is being asked and not in the
    // routine's own lines.
    Routine AsksBadly() { Handle<Actor> nobody; co_await Until([&] { return nobody->health == 3; }); Note("never"); }
    Routine EndFrames() { Note("s"); co_await EndOfFrame; Note("e"); co_await EndOfFrame; Note("e"); }
    Routine UsesMe(int frames) { for (int i = 0; i < frames; ++i) co_await NextFrame; Note("health" + std::to_string(health)); }
    Routine Wait(float s) { co_await Seconds(s); Note("game"); }
    Routine RealWait(float s) { co_await RealSeconds(s); Note("real"); }
    // This has no end of its own: whoever runs it must stop it, or its dots get into later traces.
    Routine Polls() { for (;;) { co_await Seconds(0.001f); Note("."); } }
};
// Call and CallLater find operations by the names given here; one that is not described makes Call
// return false.
DESCRIBE(Actor, Shout, Heal, Greet, Fail, Later, Sing);

// The order of -5 puts this before Second, which sets none, even where Second was added first.
struct First : Actor { DESCRIBED(First, Actor) static constexpr int callOrder = -5; void Update() override { Note("First"); } };
struct Second : Actor { DESCRIBED(Second, Actor) void Update() override { Note("Second"); } void AfterUpdate() override { Note("after"); } };
DESCRIBE(First);
DESCRIBE(Second);

// A second one ends itself and all that hangs on it.
struct Only : Component {
    DESCRIBED(Only)
    static constexpr int callOrder = -9;
    static inline ClassWide<bool> exists;
    // The flag is shared by all instances: the first Created sets it, the next finds it true. With
    // the order of -9 this runs before a neighbouring Actor is created, so that one writes nothing
    // at all.
    void Created() override { if (exists) object.Destroy(); else exists = true; }
};
DESCRIBE(Only);

struct Life : testing::Test {
    Stage stage;
    // Built with the stage, so it has to be declared after it.
    Actor& actor = stage.Add<Actor>("A");
    // One frame lets A get through its start; the words of that are thrown away so that tests
    // begin with an empty trace.
    Life() { stage.Frames(); Noted(); }
    // The trace outlives the fixture, so it is emptied last, after the world has begun anew;
    // leftovers would spoil the next test.
    ~Life() override { World::Begin(); Noted(); }
    void Run(int frames, float seconds = 1.f / 60) { for (int i = 0; i < frames; ++i) { Note("|"); stage.Frames(1, seconds); } }
};

TEST_F(Life, RoutinesKeepTheirPromises) {
    Routine r = actor.Plain("p");
    EXPECT_EQ(Noted(), "") << "made without starting";
    actor.Run(r);
    EXPECT_EQ(Noted(), "p1") << "the first stretch runs inside Run";
    // p2 follows NextFrame in the first frame, p3 the wait of 0 in the second, and the last two
    // frames find nothing to do.
    Run(4);
    EXPECT_EQ(Noted(), "| p2 | p3 | |") << "one step a frame, and a wait of 0 is one";
    // Four calls that must do nothing: two stops of an ended routine, one of an empty handle, and
    // a new run of the ended one.
    r.Stop(); r.Stop(); Routine().Stop(); actor.Run(r);
    EXPECT_EQ(Noted(), "") << "ended, stopped twice, run again: nothing";

    actor.self = actor.StopsItself(); actor.Run(actor.self); Run(3);
    EXPECT_EQ(Noted(), "a | b c | |") << "it may stop itself: the step goes on, then silence";
    // A stopped routine keeps its place. It stood at the wait behind "c", so "d" comes inside Run,
    // before the bar.
    actor.Run(actor.self); Run(1);
    EXPECT_EQ(Noted(), "d |") << "run again it goes on where it stood";

    // The waiting routine goes on one frame after the other has ended, hence "done" behind the bar
    // that follows o3.
    actor.Run(actor.WaitsForOther("o")); Run(5);
    EXPECT_EQ(Noted(), "w o1 | o2 | o3 | done | |");
    actor.Run(actor.Asks()); Run(4);
    EXPECT_EQ(Noted(), "| | | n3 |");
    actor.Run(actor.EndFrames()); Run(3);
    EXPECT_EQ(Noted(), "s | e | e |") << "the end of the same frame";
    actor.self = actor.Polls(); actor.Run(actor.self); Run(3); actor.self.Stop();
    EXPECT_EQ(Noted(), "| . | . | .") << "short waits never catch up";
    // StopAll reaches the routines that run at that moment; z is started afterwards and goes
    // through all its steps.
    actor.Run(actor.Plain("x")); actor.Run(actor.Plain("y")); actor.StopAll(); actor.Run(actor.Plain("z")); Run(2);
    EXPECT_EQ(Noted(), "x1 y1 z1 | z2 | z3");
}

TEST_F(Life, GameTimeStandsStillWhileThePausedWorldGoesOn) {
    Time::scale = 0;
    // Without game time even a wait of 0 does not end. The real wait of 0.01 s is over after one
    // frame of 1/60 s, and the delayed call comes too.
    actor.Run(actor.Wait(0)); actor.Run(actor.RealWait(0.01f)); actor.CallLater("Shout", 0); Run(2);
    EXPECT_EQ(Noted(), "| real shout |");
    Time::scale = 1; Run(1);
    EXPECT_EQ(Noted(), "| game");
    for (float step : {0.1f, 0.05f, 1.f / 3, 1.f / 60}) {
        actor.Run(actor.Wait(1));
        int frames = 0;
        // Counts frames until the routine has written "game"; the limit of 100 keeps a wait that
        // never ends from hanging the test. Steps of 0.1, 0.05, 1/3 and 1/60 must take 10, 20, 3
        // and 60 frames, although float sums need not hit 1 exactly.
        for (; trace.empty() && frames < 100; ++frames) stage.Frames(1, step);
        EXPECT_EQ(frames, int(HalfEven(1 / step))) << "a second has as many frames as fit, whatever they sum up to: " << step;
        // The loop above runs while the trace is empty, so without this the next step would count
        // 0 frames.
        Noted();
    }
}

TEST_F(Life, AnErrorEndsOnlyTheStepThatMadeIt) {
    actor.Run(actor.Throws()); actor.Run(actor.AsksBadly()); actor.Run(actor.Plain("p")); Run(2);
    EXPECT_EQ(Noted(), "a p1 | p2 | p3");
    // True says that the operation was found, not that it came to its end.
    EXPECT_TRUE(actor.Call("Fail"));
    EXPECT_FALSE(actor.Call("NoSuchOperation"));
}

TEST_F(Life, RoutinesEndWithTheObjectNotWithTheComponent) {
    actor.SetEnabled(false); actor.Run(actor.Plain("p")); Run(2);
    EXPECT_EQ(Noted(), "A:disabled p1 | p2 | p3");
    actor.SetEnabled(true); Noted();
    Routine r = actor.Plain("p"); actor.Run(r);
    // Switching the object off ends r for good, and a routine run while it is off does not even do
    // its first stretch: there is no q1.
    actor.object.SetActive(false); actor.Run(actor.Plain("q")); actor.object.SetActive(true); Run(2);
    EXPECT_EQ(Noted(), "p1 A:disabled A:enabled | |");
    actor.Run(actor.SwitchesItselfOff()); Run(3);
    EXPECT_EQ(Noted(), "a | A:disabled b5 | |") << "the step goes on, then it ends for good";
    Actor& other = stage.Add<Actor>("B"); Noted();
    other.Run(other.EndsItself()); Run(3);
    EXPECT_EQ(Noted(), "| B:start B:disabled B:destroyed b5 | |");
}

TEST_F(Life, AGuestRoutineOutlivesTheComponentWhoseCodeItRuns) {
    Actor& guest = stage.Add<Actor>("B");
    // The runner's object decides how long a routine lives, not the one whose code it is: A runs
    // it, so B may go.
    actor.Run(guest.UsesMe(3));
    Handle<Actor> gone = guest;
    guest.object.Destroy();
    EXPECT_TRUE(gone) << "until the frame ends";
    Noted(); Run(3);
    EXPECT_FALSE(gone);
    // B is destroyed at the end of the first frame, yet two frames later the routine still reads
    // its health of 5.
    EXPECT_EQ(Noted(), "| B:start B:disabled B:destroyed | | health5");
    EXPECT_THROW(gone->health = 1, Missing);
}

TEST_F(Life, StepsComeInTheirOrder) {
    Handle<Object> house = Object::Make("house");
    house->SetActive(false);
    // Second is added before First on purpose, so that the order seen below can't come from the
    // order of adding.
    stage.Add<Second>("S", house); stage.Add<First>("F", house);
    EXPECT_EQ(Noted(), "") << "nothing runs on an inactive object";
    house->SetActive(true);
    EXPECT_EQ(Noted(), "F:created S:created F:enabled S:enabled") << "inside the call, by call order, all created before any enabled";
    Run(2);
    EXPECT_EQ(Noted(), "| F:start S:start First Second after | First Second after");
    house->SetActive(false); house->SetActive(false); house->SetActive(true); Run(1);
    EXPECT_EQ(Noted(), "S:disabled F:disabled F:enabled S:enabled | First Second after") << "created and started only once";
}

TEST_F(Life, ASecondOnlyOneTakesItsNeighboursAlong) {
    Handle<Object> objects[2];
    // Both components are added while the object sleeps, so they wake together and the call order
    // decides which is created first.
    for (auto& o : objects) { o = Object::Make("only"); o->SetActive(false); o->Add<Actor>(); o->Add<Only>(); o->SetActive(true); }
    EXPECT_EQ(Noted(), "only:created only:enabled");
    stage.Frames();
    EXPECT_TRUE(objects[0]);
    EXPECT_FALSE(objects[1]);
}

TEST_F(Life, DestructionWaitsForTheEndOfTheFrameUnlessAskedAtOnce) {
    Handle<Object> holder = Object::Make("holder");
    for (const char* n : {"a", "b", "c"}) Object::Make(n, holder);
    holder->Child(0)->Destroy();
    EXPECT_EQ(holder->ChildCount(), 3);
    holder->Child(1)->DestroyNow();
    // DestroyNow takes b out at once, while a still counts until the frame ends; then c is left
    // and moves to index 0.
    EXPECT_EQ(holder->ChildCount(), 2);
    stage.Frames();
    EXPECT_EQ(holder->ChildCount(), 1);
    EXPECT_EQ(holder->Child(0)->name, "c");
    Handle<Object> last = holder->Child(0);
    last->Destroy(0.5f);
    // Half a second has to end between the 29th and the 31st frame; the 30th itself is left open.
    stage.Frames(29); EXPECT_TRUE(last);
    stage.Frames(2); EXPECT_FALSE(last);
    actor.Destroy();
    stage.Frames();
    EXPECT_FALSE(Object::FindActive("A")->Get<Actor>()) << "one component goes, its object stays";
}

TEST_F(Life, ACopyStandsOnItsOwn) {
    Handle<Object> house = Object::Make("house");
    house->SetPosition({2, 3});
    Actor& inner = stage.Add<Actor>("inner", house);
    Actor& outer = stage.Add<Actor>("outer", house);
    // 9 differs from the default of 5, so a copy that merely took the defaults would be noticed.
    inner.health = 9; inner.wounds.Add(4);
    inner.friendly = outer; inner.thing = actor.object;
    outer.friendly = inner; outer.wounds = inner.wounds;
    outer.object.SetActive(false);
    Noted();
    Handle<Object> copy = house->Copy();
    EXPECT_EQ(Noted(), "inner:created inner:enabled") << "inside the call; an inactive child stays asleep";
    Actor& twin = *copy->Child(0)->Get<Actor>();
    Actor& other = *copy->Child(1)->Get<Actor>();
    EXPECT_EQ(twin.health, 9);
    EXPECT_EQ(twin.friendly, Handle<Actor>(other)) << "references inside the tree point into the copy";
    EXPECT_EQ(twin.thing, Handle<Object>(actor.object)) << "those to others stay";
    EXPECT_TRUE(twin.wounds == other.wounds) << "a list that two fields share is still shared";
    // Both lists hold just a 4, yet they must differ: the comparison asks whether it is the same
    // list, not whether the contents are equal.
    EXPECT_FALSE(twin.wounds == inner.wounds);
    twin.wounds.Add(5);
    EXPECT_EQ(inner.wounds.Count(), 1);
    EXPECT_EQ(copy->name, "house");
    EXPECT_EQ(copy->Position(), Vec3(2, 3));
}

TEST_F(Life, CallsByNameTakeOneConstantAtTheMost) {
    // The constant is a double and Heal takes an int: 3.0 becomes 3, and 5 + 3 gives 8.
    EXPECT_TRUE(actor.Call("Heal", 3.0));
    EXPECT_EQ(actor.health, 8);
    EXPECT_TRUE(actor.Call("Greet", std::string("hello")));
    EXPECT_TRUE(actor.Call("Heal")) << "a missing argument ends the call, with a line in the log";
    EXPECT_EQ(actor.health, 8);
    actor.Call("Sing"); Run(1);
    EXPECT_EQ(Noted(), "hello la | li") << "a timed operation starts as a routine";
    actor.Later();
    EXPECT_EQ(Noted(), "first second");
    actor.object.SetActive(false); Run(1);
    EXPECT_EQ(Noted(), "A:disabled | shout") << "delayed calls outlive the deactivation of their object";
    // The words of the destruction are dropped first, so the lone bar proves that the pending call
    // went with the object.
    actor.CallLater("Shout", 0); actor.object.DestroyNow(); Noted(); Run(1);
    EXPECT_EQ(Noted(), "|");
}

TEST_F(Life, PlacesHoldUnderTurnedAndMirroredParents) {
    Handle<Object> a = Object::Make("a"), b = Object::Make("b", a), c = Object::Make("c");
    // For b this gives (1, 0) × -2 = (-2, 0), turned by 90 degrees (0, -2), moved by (10, 0) to
    // (10, -2).
    a->SetPosition({10, 0}); a->SetLocalScale({-2, 2, 1}); a->SetRotation(Turn::Degrees(90));
    b->SetLocalPosition({1, 0});
    EXPECT_NEAR(b->Position().x, 10, 1e-5f);
    EXPECT_NEAR(b->Position().y, -2, 1e-5f);
    c->SetPosition({3, 4, -1});
    c->SetParent(a);
    EXPECT_TRUE(SamePlace(c->Position(), {3, 4, -1}));
    EXPECT_NEAR(c->Scale().x, 1, 1e-5f);
    EXPECT_TRUE(SamePlace(a->ToLocal(a->ToWorld({5, 6, 7})), {5, 6, 7}));
    // With false the local values stay and the place in the world changes; above, without it, c
    // kept its place in the world.
    b->SetParent(c, false);
    EXPECT_EQ(b->LocalPosition(), Vec3(1, 0));
    // b hangs on c and c on a, so this would close a ring.
    EXPECT_THROW(a->SetParent(b), Missing) << "nothing hangs below itself";
}

TEST_F(Life, ANewSceneReplacesAllThatIsNotKept) {
    Actor& kept = stage.Add<Actor>("kept");
    kept.object.KeepAcrossScenes();
    kept.Run(kept.Plain("k"));
    Noted();
    World::ReplaceScene("cave", [] {
        Handle<Object> a = Object::Make("a"), b = Object::Make("b");
        a->Add<Second>(); b->Add<First>();
        return std::vector{a, b};
    });
    EXPECT_EQ(Noted(), "") << "only asked for: the old scene finishes its frame";
    Run(1);
    // The new scene is built after the old one is gone. b is created before a because First has
    // the lower call order, and both start in the next frame.
    EXPECT_EQ(Noted(), "| kept:start k2 A:disabled A:destroyed b:created a:created b:enabled a:enabled");
    EXPECT_EQ(kept.object.SceneName(), "DontDestroyOnLoad");
    EXPECT_EQ(Object::FindActive("a")->SceneName(), "cave");
    Run(1);
    EXPECT_EQ(Noted(), "| b:start a:start First Second k3 after");
}

} // namespace
