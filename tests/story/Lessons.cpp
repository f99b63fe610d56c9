/*
 * Sends a TriggerController its messages by name during a battle, and checks which mark it picks
 * and where it makes the fighter click.
 */
#include "story/TriggerController.h"
#include "tests/Battle.h"

namespace {

TEST(Lesson, PressesInThePlayersPlace) {
    struct Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {-2, 0}), &rat = battle.AddEnemy("rat", {3, 0});
    battle.Need(battle.variables.findPaths);
    battle.HandOver(kara);
    CombatController& fighter = battle.Fighter(kara);
    TriggerController& lesson = battle.Add<TriggerController>("lesson");

    // The rat stands at {3, 0}, so the marks are 2, 0 and about 2.24 away, and the nearest is
    // neither first nor last.
    for (const Vec2 place : {Vec2(1, 0), Vec2(3, 0), Vec2(5, 1)}) Object::Make("mark", battle.cycler.highlighterHolder)->SetPosition(place);
    lesson.SendAMessage("GetMovementHighlighterNearEnemy");
    EXPECT_EQ(Vec2(lesson.multipleObjects[0]->Position()), Vec2(3, 0));

    // The flag must come back as it was found; the second pass leaves it true for DisableOverride
    // to clear.
    for (const bool before : {false, true}) {
        fighter.overrideMouse = before;
        lesson.SendAMessage("SelectTileNearEntity");
        EXPECT_EQ(fighter.overrideMouse, before);
        EXPECT_LT(Distance(fighter.clickPointFloat, Vec2(rat.object.Position())), 1.5f);
    }
    lesson.SendAMessage("DisableOverride");
    EXPECT_FALSE(fighter.overrideMouse);
}

} // namespace
