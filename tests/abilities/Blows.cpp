/*
 * Runs weapon blows, charges and stances and checks their modifiers, their victims, where
 * everybody ends up and what they cost. An attack goes in two steps: its name prepares it, and the
 * name with _Phase2 carries it out. In between, the tests put the player's choice into the
 * calculator's defenders or the cycler's releasedPos. Where chance matters they hand the rolls to
 * Random::Next, and where somebody moves they let frames pass before looking at positions.
 * ResetButton clears the way when one test uses several abilities in turn.
 */
#include "tests/Battle.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

namespace {

// Kara has a sword and a rat before her.
struct Blows : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatAbilities& abilities = battle.abilities;
    CombatCycler& cycler = battle.cycler;
    CombatCalculator& hits = battle.calculator;
    Blows() {
        battle.Arm(kara, 5, 5);
        kara.manaPoints = kara.totalManaPoints = 10;
        rat.hitPoints = rat.totalHitPoints = 100;
        battle.BeginTurn(kara);
        cycler.tempMaxRange = 1;
    }
    void Use(const std::string& step) { abilities.callAbilityFunction(step, kara); }
    // The fixed numbers make results easy to derive: a paid ability takes mana from 10 to 8, and
    // damage starts at 1 and grows by 0.5 a level.
    AbilityBase& Learn(const std::string& name, float level) {
        AbilityBase& ability = battle.Ability(kara, name, level);
        ability.skill_Cost = 2;
        ability.dmgMod = 1;
        ability.dmgMult = 0.5f;
        return ability;
    }
};

}

TEST_F(Blows, OfWeaponsDoSomethingBesides) {
    // The damage column follows from Learn. Hamstring at level 5 has 1 + 4 * 0.5 = 3, and Takedown
    // at 12 has 1 + 11 * 0.5 = 6.5. CrushingBlow and DisorientingStrike come out one higher, 2 at
    // level 1. The strength is read from the field of the effect that the column before it names.
    struct Case { const char* ability; float level, toHit, damage; const char* field; float strength, turns; };
    for (const Case& c : {
        Case{"Takedown",           12, 12, 6.5f, "stunned",           12,  5},
        Case{"StunningBlow",       12, 12, 6.5f, "stunned",           10,  5},
        Case{"CrushingBlow",       10, 10, 6.5f, "modResistPhysical", -52, 4},
        Case{"CrushingBlow",       1,  1,  2,    "modResistSlashing", -25, 2},
        Case{"DisorientingStrike", 1,  1,  2,    "modReflex",         -25, 2},
        Case{"Gouge",              2,  0,  0,    "lastDamageDealt",   18,  99},
        Case{"Hamstring",          5,  5,  3,    "modSPD",            -4,  3},
        Case{"Hamstring",          6,  6,  3.5f, "modSPD",            -5,  4},
    }) {
        SCOPED_TRACE(c.ability);
        Learn(c.ability, c.level);
        Use(c.ability);
        EXPECT_TRUE(cycler.attackAbility && cycler.attackAbilityResponse);
        EXPECT_EQ(abilities.addToHitMod, c.toHit);
        EXPECT_EQ(abilities.addDamageMod, c.damage);

        // The blow itself is not struck here. These three lines pretend that it hit the rat for 7,
        // so that only what the second step adds is tested.
        hits.defenders = {rat.object};
        hits.didAnythingGetHit = true;
        hits.damageDealt = 7;
        kara.manaPoints = kara.totalManaPoints = 10;
        Random::Next({100});
        Use(std::string(c.ability) + "_Phase2");
        ASSERT_FALSE(rat.statChange.IsEmpty());
        const StatChangeBase& effect = *rat.statChange.Last()->SB;
        EXPECT_EQ(GetNumber(effect, c.field), c.strength);
        EXPECT_EQ(effect.statTimer, c.turns);
        EXPECT_EQ(kara.manaPoints, 8);

        // Takes the effect off again. Otherwise the check for a miss below would find the old one,
        // and so would the next row.
        rat.statChange.Last()->ReturnStatsToNormal();
        hits.didAnythingGetHit = false;
        Use(c.ability);
        hits.defenders = {rat.object};
        Use(std::string(c.ability) + "_Phase2");
        EXPECT_TRUE(rat.statChange.IsEmpty()) << "it missed";
        abilities.ResetButton(false);
        battle.Frames(20, 0.1f);
    }
}

TEST_F(Blows, SomeCannotBeStruckSo) {
    // Each row changes one thing that forbids the ability, through a function that gets the
    // fixture itself.
    struct Case { const char* ability; const char* when; std::function<void(Blows&)> set; };
    for (const Case& c : {
        Case{"Takedown",   "rooted",              [](Blows& b) { b.kara.rooted = true; }},
        Case{"Gouge",      "rooted",              [](Blows& b) { b.kara.rooted = true; }},
        Case{"Wallop",     "rooted",              [](Blows& b) { b.kara.rooted = true; }},
        Case{"Strike",     "rooted",              [](Blows& b) { b.kara.rooted = true; }},
        Case{"Clash",      "rooted",              [](Blows& b) { b.kara.rooted = true; }},
        Case{"Backstab",   "with a club",         [](Blows& b) { b.battle.Arm(b.kara, 5, 5, ItemBase::DamageType::Blunt); }},
        Case{"Hamstring",  "with a spear",        [](Blows& b) { b.battle.Arm(b.kara, 5, 5, ItemBase::DamageType::Piercing); }},
        Case{"ShieldBash", "without a shield",    [](Blows&) {}},
    }) {
        SCOPED_TRACE(std::string(c.ability) + " " + c.when);
        // Undoes what the row before did: the sword comes back after the club and the spear, and
        // the roots are gone.
        battle.Arm(kara, 5, 5);
        kara.rooted = false;
        c.set(*this);
        Learn(c.ability, 1);
        Use(c.ability);
        EXPECT_EQ(cycler.activeAbilityName, "");
        EXPECT_FALSE(cycler.attackAbility || cycler.waitingForResponse);
        // A refused ability costs nothing, as it is turned down in the first step.
        EXPECT_EQ(kara.manaPoints, 10);
    }
}

TEST_F(Blows, WallopScattersMonsters) {
    // All three stand beside the rat, which is the one struck. The bat is thrown a tile diagonally
    // away from it, from (2, 1) to (3, 2), and loses 4 of its 20. The wolf resists and loses
    // nothing, and Zezu is a hero and stays where she is.
    EntityStats &bat = battle.AddEnemy("bat", {2, 1}), &wolf = battle.AddEnemy("wolf", {1, -1}), &zezu = battle.AddHero("Zezu", {1, 1});
    wolf.resistKnockback = true;
    for (EntityStats* stats : {&bat, &wolf}) stats->hitPoints = stats->totalHitPoints = 20;
    Learn("Wallop", 4);
    Use("Wallop");
    EXPECT_EQ(abilities.multDamageMod, 2);
    hits.defenders = {rat.object};
    hits.didAnythingGetHit = true;
    Use("Wallop_Phase2");
    battle.Frames(30, 0.1f);
    EXPECT_EQ(Vec2(bat.object.Position()), Vec2(3, 2));
    EXPECT_EQ(bat.hitPoints, 16);
    EXPECT_EQ(wolf.hitPoints, 20);
    EXPECT_EQ(Vec2(zezu.object.Position()), Vec2(1, 1));
}

TEST_F(Blows, SlamIsBluntAndLeavesTheWeaponAsItWas) {
    const WeaponController& sword = *Battle::Fighter(kara).weaponController;
    // A slashing blow would come to nothing against this, so damage can only arrive if Slam
    // changes the kind of damage. That change has to be undone afterwards, as the checks on the
    // sword show.
    rat.resistSlashing = 100;
    rat.defense = 0;
    // Without any bonus from the ability the 6 among the rolls is the whole damage: 100 - 6 = 94.
    Learn("Slam", 3).dmgMod = 0;
    battle.Ability(kara, "Slam", 3).dmgMult = 0;
    Use("Slam");
    EXPECT_TRUE(cycler.highlightedOpponents.Contains(rat.object));
    hits.defenders = {rat.object};
    Random::Next({10, 0, 0, 6, 100});
    Use("Slam_Phase2");
    EXPECT_EQ(rat.hitPoints, 94);
    EXPECT_EQ(sword.maxDamage, 5);
    EXPECT_EQ(Battle::Fighter(kara).weaponIB->m_DamageType, ItemBase::DamageType::Slashing);

    abilities.ResetButton(false);
    Use("Slam");
    // No defender is named this time, so the second step must leave the choice open and not count
    // as being carried out.
    Use("Slam_Phase2");
    EXPECT_EQ(cycler.activeAbilityName, "Slam") << "nobody was pressed: she may choose again";
    EXPECT_TRUE(cycler.waitingForResponse);
    EXPECT_FALSE(abilities.executingAbilityOrSpell);
}

TEST_F(Blows, ShieldsStrikeWithTheirBearersStrength) {
    const Ref<ItemBase> shield = battle.Item("shield");
    shield->m_DamageType = ItemBase::DamageType::Blunt;
    kara._ItemShield = battle.Thing(shield);
    kara.totalSTR = 50;
    // As with Slam, the sword's slashing would do nothing to this rat, while the shield is blunt.
    rat.defense = 0;
    rat.resistSlashing = 100;
    Learn("ShieldBash", 1).dmgMod = 0;
    Use("ShieldBash");
    hits.defenders = {rat.object};
    Random::Next({10, 0, 0, 6, 100});
    Use("ShieldBash_Phase2");
    // More than 4 points have to be lost. The checks after it make sure that the shield was only
    // borrowed for the blow: the sword keeps its damage and no alternate item is left in the
    // calculator.
    EXPECT_LT(rat.hitPoints, 96);
    EXPECT_EQ(Battle::Fighter(kara).weaponController->maxDamage, 5);
    EXPECT_FALSE(hits.alternateItemBaseObj);
    // The push has only begun here. The rat reaches (2, 0) in the frames that follow.
    EXPECT_TRUE(Battle::Fighter(rat).isMoving);
    battle.Frames(8, 0.1f);
    EXPECT_EQ(Vec2(rat.object.Position()), Vec2(2, 0));
}

TEST_F(Blows, BatterDrivesAWholeLineBack) {
    // With the rat on (1, 0) they form an unbroken row. The last one cannot be moved, so the third
    // has to give way sideways to x = 4, on either side, which is why only the size of its y is
    // checked. Then the second can take (3, 0) and the rat (2, 0).
    EntityStats &second = battle.AddEnemy("second", {2, 0}), &third = battle.AddEnemy("third", {3, 0}), &firm = battle.AddEnemy("firm", {4, 0});
    firm.resistKnockback = true;
    Learn("Batter", 1);
    Use("Batter");
    hits.defenders = {rat.object};
    Use("Batter_Phase2");
    battle.Frames(30, 0.1f);
    EXPECT_EQ(Vec2(firm.object.Position()), Vec2(4, 0));
    EXPECT_EQ(third.object.Position().x, 4) << "beside the one who stands firm";
    EXPECT_EQ(std::abs(third.object.Position().y), 1);
    EXPECT_EQ(Vec2(second.object.Position()), Vec2(3, 0));
    EXPECT_EQ(Vec2(rat.object.Position()), Vec2(2, 0));
    // Only the rat was named as a defender. The second step has to add the other three, even the
    // one that did not move.
    EXPECT_EQ(hits.defenders.Count(), 4) << "all of them are struck";
}

TEST_F(Blows, ChargesReachFartherThanSteps) {
    cycler.doINeedLineOfSight = false;
    cycler.pathHighlighter = Content::Template("Prefabs/Highlighters/movement_highlighter");
    struct Case { float steps, level; float reach; int tiles; };
    // Three levels add one tile of reach to 3 steps, a single level adds none to 3.5. The counts
    // are those of four straight lines: 4 * 3 = 12 and 4 * 4 = 16, so half a step still gives a
    // whole tile.
    for (const Case& c : {Case{3, 0, 3, 12}, Case{3, 3, 4, 16}, Case{3.5f, 1, 3.5f, 16}}) {
        kara.movementRate = c.steps;
        // Out of the way, so that it takes no tile from the lines that are counted.
        rat.object.SetPosition({9, 9, -1});
        Learn("Strike", c.level);
        Learn("Clash", c.level);
        Use("Strike");
        EXPECT_EQ(cycler.tempMaxRange, c.reach);
        Use("Clash");
        EXPECT_EQ(abilities.GetHighlightedPositions().Count(), c.tiles);
        abilities.ResetButton(false);
    }
}

// Both on the diagonal. The one behind is at the very end of the spear's reach.
TEST_F(Blows, PunctureGoesThroughToWhomItIsAimedAt) {
    EntityStats& far = battle.AddEnemy("far", {2, 2});
    rat.object.SetPosition({1, 1, -1});
    // The fixture began the turn before the second enemy was there, so it is begun again with both
    // on the field.
    battle.BeginTurn(kara);
    // High enough that a miss does not spoil the comparison of the two.
    kara.toHit = 1000;
    for (EntityStats* stats : {&rat, &far}) stats->hitPoints = stats->totalHitPoints = 100;
    Learn("Puncture", 1);
    cycler.tempMaxRange = 2;
    Use("Puncture");
    // The tile (2, 2) is about 2.8 away in a straight line, but the reach is 2, so a diagonal step
    // has to count as one.
    ASSERT_TRUE(cycler.highlightedOpponents.Contains(far.object));
    hits.defenders = {far.object};
    Use("Puncture_Phase2");
    EXPECT_LT(rat.hitPoints, 100);
    EXPECT_LT(far.hitPoints, 100);
}

TEST_F(Blows, StrikeHitsEverybodyOnTheWay) {
    EntityStats &far = battle.AddEnemy("far", {3, 0}), &aside = battle.AddEnemy("aside", {2, 2});
    battle.BeginTurn(kara);
    for (EntityStats* stats : {&rat, &far, &aside}) stats->hitPoints = stats->totalHitPoints = 100;
    Battle::Fighter(kara).pos = {0, 0, -1};
    kara.movementRate = 4;
    kara.toHit = 100;
    Learn("Strike", 1);
    Use("Strike");
    EXPECT_TRUE(cycler.highlightedOpponents.Contains(far.object));

    // An empty tile is no target for Strike. The choice stays open, and the same ability can go on
    // with another tile without a new first step.
    cycler.releasedPos = {2, 1};
    Use("Strike_Phase2");
    EXPECT_EQ(cycler.activeAbilityName, "Strike") << "nobody stands there";
    EXPECT_TRUE(cycler.waitingForResponse);

    cycler.releasedPos = {3, 0};
    Use("Strike_Phase2");
    EXPECT_LT(rat.hitPoints, 100);
    EXPECT_LT(far.hitPoints, 100);
    // It stands at (2, 2), off the straight way from (0, 0) to (3, 0).
    EXPECT_EQ(aside.hitPoints, 100);
    EXPECT_EQ(kara.manaPoints, 8);
    battle.Frames(20, 0.1f);
    // Next to the target, corners included: a diagonal neighbour is about 1.41 away.
    EXPECT_EQ(Distance(Vec2(kara.object.Position()), Vec2(far.object.Position())) < 1.5f, true);
}

TEST_F(Blows, ClashComesBack) {
    cycler.pathHighlighter = Content::Template("Prefabs/Highlighters/movement_highlighter");
    Battle::Fighter(kara).pos = {0, 0, -1};
    kara.movementRate = 4;
    kara.toHit = 100;
    Learn("Clash", 1);
    Use("Clash");
    // Unlike Strike, Clash needs a free tile to run to, so the rat's own tile is refused.
    cycler.releasedPos = {1, 0};
    Use("Clash_Phase2");
    EXPECT_EQ(cycler.activeAbilityName, "Clash") << "the rat stands there";
    EXPECT_FALSE(abilities.executingAbilityOrSpell);

    cycler.releasedPos = {3, 0};
    Use("Clash_Phase2");
    // Stops in the middle, after the way out and before the way back. The rat has been hit once by
    // then, and the mana is taken only when the charge is over.
    battle.Frames(7, 0.1f);
    const float once = rat.hitPoints;
    EXPECT_LT(once, 100);
    EXPECT_EQ(kara.manaPoints, 10);
    battle.Frames(20, 0.1f);
    EXPECT_LT(rat.hitPoints, once);
    EXPECT_EQ(kara.manaPoints, 8);
    EXPECT_EQ(Vec2(kara.object.Position()), Vec2(0, 0));
    // The object of this name must not outlive the charge.
    EXPECT_FALSE(Object::FindActive("TempBlocker"));
}

TEST_F(Blows, StancesLastOneTurn) {
    // Only the last change is compared with field and strength. Focus makes none, so its row
    // leaves both blank. When goesOn is false, the ability is still the active one after the
    // frames, as with Parry.
    struct Case { const char* ability; float level; int changes; const char* field; float strength; bool goesOn; };
    for (const Case& c : {
        Case{"Resolve",  1,    3, "dealExtraDamage", 5,  true},
        Case{"Audacity", 2.3f, 3, "dealExtraDamage", 3,  true},
        Case{"Hurry",    6,    1, "modMovementRate", 3,  true},
        Case{"Pinpoint", 1,    2, "modCriticalRate", 0.1f, true},
        Case{"Parry",    2,    1, "modParry",        4,  false},
        Case{"Focus",    1,    0, "",                0,  true},
    }) {
        SCOPED_TRACE(c.ability);
        kara.weaponSkill = 0;
        Learn(c.ability, c.level);
        // Remembered beforehand, because Hurry has to raise the limit at once, by the same 3 as
        // its effect.
        const int steps = Battle::Fighter(kara).moveLimit;
        Use(c.ability);
        ASSERT_EQ(kara.statChange.Count(), c.changes);
        if (c.changes) {
            EXPECT_EQ(GetNumber(*kara.statChange.Last()->SB, c.field), c.strength);
            EXPECT_EQ(kara.statChange.Last()->SB->statTimer, 1);
        }
        EXPECT_EQ(Battle::Fighter(kara).moveLimit - steps, std::string_view(c.ability) == "Hurry" ? 3 : 0);
        EXPECT_TRUE(battle.Ability(kara, c.ability, 1).usedThisTurn);
        battle.Frames(7, 0.1f);
        EXPECT_EQ(cycler.activeAbilityName.empty(), c.goesOn);
        // Runs over a copy, since undoing a change takes it off the list.
        for (const Handle<StatChange>& change : kara.statChange.Copy()) change->ReturnStatsToNormal();
        abilities.StopAll();
        abilities.ResetButton(false);
    }
}

TEST_F(Blows, FriendsAreInspiredAndShielded) {
    EntityStats& zezu = battle.AddHero("Zezu", {0, 1});
    Learn("Inspire", 5);
    Use("Inspire");
    EXPECT_EQ(zezu.statChange.Last()->SB->modMovementRate, 2);
    EXPECT_EQ(zezu.statChange.Last()->SB->statTimer, 2);
    // She inspires herself as well, while the rat gets nothing.
    EXPECT_EQ(kara.statChange.Count(), 1);
    EXPECT_TRUE(rat.statChange.IsEmpty());
    battle.Frames(5, 0.1f);

    Learn("ManaShield", 2);
    kara.totalSPI = 15;
    kara.modTransmutationMagic = 1;
    zezu.entityController->outlinerSpriteRenderer = battle.Add<SpriteRenderer>("outline", zezu.object);
    // CycleDown at the end of the first round leaves a shield that has already lost a turn.
    // Casting again must set it back to 4 turns and not lay a second one beside it.
    for (const char* when : {"the first time", "renewed a turn later"}) {
        SCOPED_TRACE(when);
        Use("ManaShield");
        EXPECT_TRUE(cycler.highlightedOpponents.Contains(zezu.object));
        hits.defenders = {zezu.object};
        Use("ManaShield_Phase2");
        EXPECT_EQ(zezu.statChange.Last()->SB->modManaShield, 30);
        EXPECT_EQ(zezu.statChange.Last()->SB->statTimer, 4);
        EXPECT_EQ(zezu.statChange.Count(), 2) << "with the inspiration";
        battle.Frames(20, 0.1f);
        // Outlines that are gone leave empty handles behind. They are dropped from a copy, so that
        // only living ones count and the controller's own list keeps its entries.
        const List<Handle<SpriteRenderer>> outlines = zezu.entityController->extraOutliners.Copy();
        outlines.RemoveIf([](const Handle<SpriteRenderer>& outline) { return !outline; });
        EXPECT_EQ(outlines.Count(), 1);
        zezu.statChange.Last()->CycleDown();
    }
}
