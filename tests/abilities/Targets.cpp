/*
 * Checks what the player is shown before choosing: the opponents on offer, the ring for the reach,
 * the outlines and the tiles that can be walked to. The fixture places near and ghost exactly 2
 * tiles from Kara and far at 5, then sets the range to 2. The calls leave their results in the
 * cycler's highlighted opponents, in the ring or in the highlight holder, and the tests read them
 * there. Fighters' buffers act as obstacles during a search and have to be off again afterwards.
 */
#include "tests/Battle.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CircleProjector.h"
#include "ui/BattleControls.h"

namespace {

struct Targets : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &near = battle.AddEnemy("near", {2, 0}), &far = battle.AddEnemy("far", {5, 0}), &ghost = battle.AddEnemy("ghost", {0, 2});
    CombatAbilities& abilities = battle.abilities;
    CombatCycler& cycler = battle.cycler;

    Targets() {
        CircleProjector& ring = battle.Add<CircleProjector>("ring");
        // The ring is drawn through a LineRenderer on the same object, whose points are checked
        // later.
        ring.object.Add<LineRenderer>();
        battle.variables.rangeRing = ring;
        FeatController& feats = *Battle::Fighter(ghost).featController;
        feats.m_CreatureType = FeatController::CreatureType::Elemental;
        // Undead is set as the second type only, so that asking for it has to look beyond the
        // first.
        feats.m_CreatureTypeSecondary = FeatController::CreatureTypeSecondary::Undead;
        Battle::Fighter(far).summoned = true;
        cycler.tempMaxRange = 2;
        cycler.doINeedLineOfSight = true;
        battle.BeginTurn(kara);
    }
    std::string Offered() const {
        std::string names;
        for (const Handle<Object>& one : cycler.highlightedOpponents) names += one->name + " ";
        return names;
    }
};

}

TEST_F(Targets, WhoIsOffered) {
    struct Case { const char* when; bool ignoresSight, takesAll; const char* kind; std::string offered; std::function<void(Targets&)> set = [](Targets&) {}; };
    // What a row sets stays for the rows after it. The wall in front of near is still there when
    // sight is ignored, which is what gives that row its meaning. The ghost is hidden last because
    // the rows before it expect to find it.
    for (const Case& c : {
        Case{"in range",                false, false, "",         "near ghost "},
        Case{"behind a wall",           false, false, "",         "ghost ",      [](Targets& t) { t.battle.Block({1, 0}, "Obstructions", {0.5f, 0.5f}); Battle::Fighter(t.kara).entityController->attackMask = Layers::Named({"Obstructions"}); }},
        Case{"walls don't count",       true,  false, "",         "near ghost "},
        Case{"wherever they stand",     true,  true,  "",         "Kara near far ghost "},
        Case{"the undead",              true,  true,  "Undead",   "ghost "},
        Case{"those who were called",   true,  true,  "Summoned", "far "},
        Case{"hidden ones",             true,  false, "",         "near ",       [](Targets& t) { Battle::Fighter(t.ghost).hidden = true; }},
    }) {
        SCOPED_TRACE(c.when);
        c.set(*this);
        abilities.ShowAttackOptions(kara.object.Position(), Battle::Fighter(kara), false, c.ignoresSight, c.takesAll, c.kind);
        EXPECT_EQ(Offered(), c.offered);
    }
    // A range of 9 would reach far as well, so an unchanged list shows that the call did nothing.
    cycler.turnCycleStarted = true;
    cycler.tempMaxRange = 9;
    abilities.ShowAttackOptions(kara.object.Position(), Battle::Fighter(kara), false, true, false, "");
    EXPECT_EQ(Offered(), "near ") << "between two turns nothing changes";
    // The form with a list of targets still acts in this state. The list is empty, so nobody is
    // offered although far was summoned.
    abilities.ShowAttackOptionsWTargets(kara.object.Position(), Battle::Fighter(kara), false, true, true, "Summoned", {});
    EXPECT_EQ(Offered(), "");
}

TEST_F(Targets, TheRingShowsTheReach) {
    const CircleProjector& ring = *battle.variables.rangeRing;
    kara.modRange = 1;
    kara.modSpellRange = 3;
    abilities.ShowAttackOptions({0, 0}, Battle::Fighter(kara), false, true, false, "");
    // The range of 2, a fixed 0.89 and her modifier of 1 make 3.89. While a spell is cast
    // modSpellRange takes the place of modRange: 2 + 0.89 + 3 = 5.89.
    EXPECT_FLOAT_EQ(ring.radius, 2 + 0.89f + 1);
    EXPECT_FLOAT_EQ(ring.Get<LineRenderer>()->points[0].x, ring.radius);
    cycler.castingSpell = true;
    abilities.ShowAttackOptions({0, 0}, Battle::Fighter(kara), false, true, false, "");
    EXPECT_FLOAT_EQ(ring.radius, 2 + 0.89f + 3);
    // Switched off by hand first, since Kara's calls have used the ring and it would otherwise
    // still be on.
    ring.object.SetActive(false);
    battle.BeginTurn(near);
    abilities.ShowAttackOptions({2, 0}, Battle::Fighter(near), false, true, false, "");
    EXPECT_FALSE(ring.object.IsActive()) << "monsters need none";
}

TEST_F(Targets, OutlinesStayUntilTheyAreHidden) {
    SpriteRenderer& outline = battle.Add<SpriteRenderer>("Outline", near.object);
    near.entityController->outlinerSpriteRenderer = outline;
    outline.object.SetActive(false);
    abilities.ShowAttackOptions({0, 0}, Battle::Fighter(kara), false, true, false, "");
    // The outline has to last over frames without being asked for again. The call with false
    // leaves it on too; true is needed to hide it.
    battle.Frames(3);
    EXPECT_TRUE(outline.object.IsActive());
    abilities.DisableOutliners(false);
    EXPECT_TRUE(outline.object.IsActive());
    abilities.DisableOutliners(true);
    EXPECT_FALSE(outline.object.IsActive());
}

TEST_F(Targets, TilesThatCanBeReached) {
    cycler.pathHighlighter = Content::Template("Prefabs/Highlighters/movement_highlighter");
    battle.Block({0, -2}, "MinorObstructions", {0.5f, 0.5f});
    // Chosen so that each rule removes particular tiles: near stands on (2, 0) with (3, 0) behind
    // it, (0, -3) lies behind the stone, and -3.2 is just beyond a limit of 3.
    const List<Vec3> tiles{{1, 0}, {2, 0}, {3, 0}, {0, -3}, {-3.2f, 0}, {-3, 0}};
    struct Case { const char* when; float limit; bool block, through, straight, ignoresMinor; int count; };
    // Limit 3 drops only (-3.2, 0), as exactly 3 is still allowed. With block the tile of near
    // goes. Straight lines past nobody lose (3, 0) as well: 6 - 2 = 4. The last row gets (3, 0)
    // back but not (2, 0), and loses (0, -3) because the stone counts again.
    for (const Case& c : {
        Case{"anywhere",                       99, false, false, false, false, 6},
        Case{"near",                            3, false, false, false, false, 5},
        Case{"around the others",              99, true,  false, false, false, 5},
        Case{"past nobody",                    99, true,  false, true,  true,  4},
        Case{"past others, but not onto them", 99, false, true,  true,  false, 4},
    }) {
        SCOPED_TRACE(c.when);
        // Highlights pile up in the holder, and the count below would include those of the row
        // before.
        abilities.EmptyHighlightHolder();
        kara.object.SetPosition({0, 0, 0});
        EXPECT_EQ(abilities.ShowAvailablePositions(kara.object, tiles, c.limit, c.block, c.through, c.straight, c.ignoresMinor).Count(), c.count);
        EXPECT_EQ(abilities.GetHighlightedPositions().Count(), c.count);
    }
    // Still the tiles of the last row: past near, but not onto its tile.
    EXPECT_TRUE(abilities.CheckIfHighlightedTile({3, 0}));
    EXPECT_FALSE(abilities.CheckIfHighlightedTile({2, 0}));
    EXPECT_EQ(abilities.ShowAvailablePositions(kara.object, {{0, -2}, {0, -3}}, 99, false, true, true, true).Count(), 1) << "over a stone, but not onto it";
    EXPECT_EQ(battle.ui.InBattle().middleTile, cycler.highlighterHolder->Child(0));
    // The searches above switch buffers on to make fighters block the way. One left on would be an
    // obstacle for later searches.
    for (const Handle<EntityStats>& stats : cycler.allEntityStats) EXPECT_FALSE(stats->myBuffer->IsActive());
}

TEST_F(Targets, BlockersOfTheLiving) {
    Battle::Fighter(far).isDead = Battle::Fighter(ghost).hidden = true;
    // Lists the active buffers and then switches all of them off, so the second call begins from
    // nothing.
    const auto on = [&] {
        std::string names;
        for (const Handle<EntityStats>& stats : cycler.allEntityStats) if (stats->myBuffer->IsActive()) names += stats->object.name + " ";
        abilities.DisableAllEntityBuffers(false);
        return names;
    };
    // With these flags Kara, whose turn it is, and the dead far are left out while the hidden
    // ghost blocks. The opposite flags turn all three round, and near blocks both times.
    abilities.EnableEntityBuffers(true, true, false);
    EXPECT_EQ(on(), "near ghost ");
    abilities.EnableEntityBuffers(false, false, true);
    EXPECT_EQ(on(), "Kara near far ");
}
