/*
 * Checks how a fighter without a player decides: whom it means, which action it can afford, how it
 * follows a pattern and how its turn ends. An action is a line of words giving a kind, a rule for
 * the target, and a kind and name to use. DetermineAction takes such lines from the cycler's
 * actionList, SelectTarget turns the rule into currentTarget, and AutoTurnPhase1 plays the whole
 * turn. All of them work on the cycler's fields, so the helpers Choose and Decide first fill these
 * and then read the answer there.
 */
#include "core/AbilityBase.h"
#include "combat/AutomaticTurns.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"

namespace {

// A rat faces three heroes; its turn has begun.
struct OwnTurns : testing::Test {
    Battle battle;
    CombatCycler& cycler = battle.cycler;
    // The distances from the rat at (1, 0) settle many answers: Veri 1, Kara 4, and Zezu about
    // 4.12, since she is 1 across and 4 up.
    EntityStats &kara = battle.AddHero("Kara", {-3, 0}), &veri = battle.AddHero("Veri", {0, 0}), &zezu = battle.AddHero("Zezu", {2, 4});
    EntityStats &rat = battle.AddEnemy("rat", {1, 0}), &bat = battle.AddEnemy("bat", {5, 5});

    OwnTurns() {
        battle.BeginTurn(rat);
        rat.skillsHolder->myAbilities = List<Ref<AbilityBase>>(newList);
        rat.totalManaPoints = 5;
        rat.potentialActions = newList;
        Battle::Fighter(rat).lastSpecialUsed = {""};
        kara.totalHitPoints = 9;
        veri.totalHitPoints = zezu.totalHitPoints = 5;
        kara.totalManaPoints = veri.totalManaPoints = zezu.totalManaPoints = 0;
    }
    // The returned reference stays good while the rat's list holds the ability, so a test that
    // clears the list has to teach it anew.
    AbilityBase& Teach(const std::string& name, float cost) const {
        const Ref<AbilityBase> ability = New<AbilityBase>();
        ability->skillName = name;
        ability->skill_Cost = cost;
        rat.skillsHolder->myAbilities.Add(ability);
        return *ability;
    }
    // Mana of 50 keeps the price from being the reason that an action is refused.
    void BeginTurnOfRat() {
        battle.HandOver(rat);
        rat.totalManaPoints = rat.manaPoints = 50;
        cycler.attemptNum = 1;
    }
    std::string Choose(const std::string& rule) const {
        // The possible targets have to be gathered anew before each choice, because tests move,
        // hide and fell fighters between two calls.
        cycler.Get<AutomaticTurns>()->SetUpFillingTargets();
        cycler.strCut2 = {"Attack", rule};
        cycler.Get<AutomaticTurns>()->SelectTarget();
        return cycler.currentTarget ? cycler.currentTarget->name : "nobody";
    }
    // What it decides on, out of these.
    std::string Decide(const List<std::string>& actions) const {
        // Looking at an action takes it off the list, so a copy is handed over and the caller can
        // use its own again.
        cycler.actionList = actions.Copy();
        cycler.Get<AutomaticTurns>()->DetermineAction();
        return cycler.abilityActionName;
    }
};

TEST_F(OwnTurns, MeanSomebody) {
    struct Case { const char *rule, *target; };
    // Zezu is furthest by a little, 4.12 against Kara's 4. MiddleX takes the middle of -3, 0 and
    // 2, which is Veri. Veri and Zezu tie as weakest with 5, and it goes to Veri.
    for (const Case& c : {Case{"Nearest", "Veri"}, {"Furthest", "Zezu"}, {"MiddleX", "Veri"}, {"Weakest", "Veri"}, {"Self", "rat"}, {"Single", "Veri"}})
        EXPECT_EQ(Choose(c.rule), c.target) << c.rule;
    // Starts without a target, so the answer can come from this rule alone. A single point of mana
    // is then enough to make Zezu the choice.
    cycler.currentTarget = {};
    EXPECT_EQ(Choose("HighMana"), "nobody") << "without mana nobody is worth it";
    zezu.totalManaPoints = 1;
    EXPECT_EQ(Choose("HighMana"), "Zezu");
    // Sets the next draw. Counted from 0, 1 is the bat after the rat, and 2 below is Zezu after
    // Kara and Veri.
    Random::Next({1});
    EXPECT_EQ(Choose("Allied"), "bat");
    Random::Next({2});
    EXPECT_EQ(Choose("Random"), "Zezu");
}

TEST_F(OwnTurns, PassOverWhoCannotBeAttacked) {
    EXPECT_EQ(Choose("Single"), "Veri");
    // Now Kara is beside the rat and Veri 7 tiles away, so a fresh choice by distance would fall
    // on Kara.
    kara.object.SetPosition({1, 1, -1});
    veri.object.SetPosition({-6, 0, -1});
    EXPECT_EQ(Choose("Single"), "Veri") << "it keeps to the same one";
    Battle::Fighter(veri).isDead = true;
    cycler.deadHeroesList.Add(veri.object);
    EXPECT_EQ(Choose("Single"), "Kara") << "until that one falls";
    Battle::Fighter(kara).hidden = true;
    EXPECT_EQ(Choose("Nearest"), "Zezu");
    // With Veri dead, Kara hidden and Zezu already tried, no hero is left. Self does not depend on
    // any of them.
    cycler.failedTargets.Add(zezu.object);
    EXPECT_EQ(Choose("Nearest"), "nobody");
    EXPECT_EQ(Choose("Self"), "rat");
}

TEST_F(OwnTurns, UseWhatTheyCan) {
    struct Case { const char* when; float mana; bool isBoss; const char* last; int uses; bool isWeakened; const char* chosen; };
    // Howl costs 3, so 3 is just enough and 2 is not, while a boss uses it with 0. In the last
    // three rows mana is plentiful, so the refusal has to come from the previous use, the spent
    // uses or the weakening.
    for (const Case& c : {
        Case{"enough mana",               3, false, "",     9, false, "Howl"},
        Case{"too little",                2, false, "",     9, false, ""},
        Case{"a boss does not ask",       0, true,  "",     9, false, "Howl"},
        Case{"never twice in a row",      9, false, "Howl", 9, false, ""},
        Case{"no uses left",              9, false, "",     0, false, ""},
        Case{"no abilities at all",       9, false, "",     9, true,  ""},
    }) {
        SCOPED_TRACE(c.when);
        rat.skillsHolder->myAbilities.Clear();
        Teach("Howl", 3).timesPerCombat = c.uses;
        rat.totalManaPoints = c.mana;
        rat.isBoss = c.isBoss;
        rat.diminished = c.isWeakened;
        Battle::Fighter(rat).lastSpecialUsed = {c.last};
        EXPECT_EQ(Decide({"Ability Self Ability Howl"}), c.chosen);
        // The action is used up whether it was chosen or turned down. Otherwise the same one would
        // be looked at without end.
        EXPECT_TRUE(cycler.actionList.IsEmpty());
    }
}

// Chance never draws what burns everybody on the way.
TEST_F(OwnTurns, SpareTheirFriends) {
    const SkillsHolder& all = *Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
    battle.BeginTurn(kara);
    kara.totalManaPoints = 99;
    for (const auto& [spell, isDrawn] : {std::pair{"FlameLance", false}, {"WaveOfFire", false}, {"PoisonDart", true}, {"MagicMissile", true}}) {
        // A copy, because marking it as learned would otherwise change the shared template.
        const Ref<SpellBase> known = DeepCopy(Parser::GetSpellBase(all.mySpells, spell));
        known->isLearned = true;
        // She knows just this one spell, so a random draw gives either it or nothing.
        kara.skillsHolder->mySpells = {known};
        EXPECT_EQ(Decide({"Spell Nearest Spell Random"}), isDrawn ? spell : "") << spell;
    }
}

// Whatever strikes nobody counts as well.
TEST_F(OwnTurns, UseUpTheirTricks) {
    BeginTurnOfRat();
    AbilityBase& belch = Teach("Belch", 1);
    belch.timesPerCombat = 2;
    // Lets Belch follow itself. Without it the rule against the same action twice in a row would
    // stop the second use before the count of 2 does.
    rat.repeatAbilities = true;
    const std::string action = "Ability Self Ability Belch";
    for (int use = 0; use < 2; ++use) {
        cycler.actionList = {action};
        cycler.Get<AutomaticTurns>()->AutoTurnPhase1();
        EXPECT_TRUE(belch.usedThisTurn);
        EXPECT_EQ(Decide({action}), "") << "once in a turn";
        // One second for the trick to play out before it is tried again.
        battle.Frames(10, 0.1f);
        // Lifts the mark of this turn by hand. After the loop it is down as well, so the last
        // refusal can only come from the two uses spent.
        belch.usedThisTurn = false;
    }
    EXPECT_EQ(Decide({action}), "") << "twice in a battle";
}

// Whom a web holds already is passed over, not the web.
TEST_F(OwnTurns, TryTheSameOnAnother) {
    BeginTurnOfRat();
    const Ref<SpellBase> web = New<SpellBase>();
    web->skillName = "Web";
    // Far enough for Kara, 4 tiles away, who has to be reachable without a step once Veri drops
    // out.
    web->maxRange = 9;
    rat.skillsHolder->mySpells = {web};
    StatChange& bond = *veri.object.Add<StatChange>();
    bond.SB->statChangeTitle = "Webbed";
    // The bond is hung on Veri's object and also entered in her list of changes.
    veri.statChange.Add(bond);
    cycler.actionList = {"Spell Nearest Spell Web"};
    cycler.Get<AutomaticTurns>()->AutoTurnPhase1();
    EXPECT_TRUE(cycler.failedTargets.Contains(veri.object));
    EXPECT_EQ(cycler.activeAbilityName, "Web_Phase2");
    // Veri is nearest but already webbed, so she joins the failed targets. The same spell then
    // goes to the next nearest: Kara at 4, before Zezu at 4.12.
    EXPECT_EQ(cycler.currentTarget, Handle<Object>(kara.object));
}

TEST_F(OwnTurns, FollowTheirPattern) {
    for (const char* name : {"Howl", "Leap"}) Teach(name, 1);
    rat.patternActions = {"Ability Self Ability Howl", "Attack Nearest Ability Leap", "Dance", "Ability Self", "Ability Self Ability Fly"};
    // These are not actions. With a pattern set, just their number matters, as the looks it may
    // take.
    const List<std::string> tries = {"a", "b", "c", "d", "e", "f"};
    EXPECT_EQ(Decide(tries), "Howl");
    EXPECT_EQ(Decide(tries), "Leap");
    Log::Collector log;
    // Goes on where the pattern stopped: Dance and the cut-off line each give a warning, Fly is
    // not known and passes without one, and then it starts over at Howl. That makes four looks,
    // and 6 - 4 = 2 tries remain.
    EXPECT_EQ(Decide(tries), "Howl") << "what makes no sense is passed over";
    EXPECT_EQ(log.warnings.size(), 2u);
    EXPECT_EQ(cycler.actionList.Count(), 2) << "each look costs a try";
}

TEST_F(OwnTurns, ReachAsFarAsTheirAction) {
    struct Case { const char* when; float min, max; Vec2 place; bool isReached; };
    // The rat is at (1, 0). A diagonal neighbour counts as 1 tile although it is about 1.41 away,
    // so a reach of 1 covers corners. The minimum of 2 rules out the tile beside it, yet its own
    // tile passes.
    for (const Case& c : {
        Case{"beside it",             0, 1, {2, 0}, true},
        Case{"across the corner",     0, 1, {2, 1}, true},
        Case{"two tiles away",        0, 1, {3, 0}, false},
        Case{"too near",              2, 5, {2, 0}, false},
        Case{"its own tile",          2, 5, {1, 0}, true},
    }) {
        kara.object.SetPosition(c.place);
        cycler.tempMinRange = c.min;
        cycler.tempMaxRange = c.max;
        EXPECT_EQ(cycler.IsMyTargetInRange(rat.object.Position(), kara.object), c.isReached) << c.when;
    }
}

// Nobody can be reached: the turn must not hang.
TEST_F(OwnTurns, EndWhenNobodyIsLeftToTry) {
    rat.potentialActions = {"Attack Nearest Weapon None", "Attack Random Weapon None"};
    cycler.actionList = rat.potentialActions.Copy();
    // It cannot take a step, and the heroes all stand 7 tiles away, so both of its actions have to
    // fail.
    Battle::Fighter(rat).moveLimit = 0;
    for (const EntityStats* hero : {&kara, &veri, &zezu}) hero->object.SetPosition({-6, 0, -1});
    battle.AddLeader({-8, 0});
    battle.scene.disableAllClicking = false;
    cycler.turnInProgress = true;
    cycler.attemptNum = 1;
    cycler.Get<AutomaticTurns>()->AutoTurnPhase1();
    battle.Frames(3);
    // Gives the check for the end of a turn its chance once the tries have been made.
    cycler.Run(cycler.TurnEndAssesser());
    battle.Frames(3);
    EXPECT_FALSE(cycler.turnInProgress);
    // The tries are counted and have to stop by themselves. This limit fails the test if they go
    // on for longer, even where the turn does end.
    EXPECT_LE(cycler.attemptNum, 14);
}

} // namespace
