/*
 * Gives a hero the bonuses of a night at an inn and checks how they are chosen, shared out and
 * timed. The level of the service is the value to be shared; count says how many bonuses are
 * wanted from the list. Inn sets up a party of one with the services this needs, and Rest runs a
 * whole night and hands back the first change found on the hero. Where the outcome matters, the
 * random draws are laid down beforehand, in pairs of which bonus and how much.
 */
#include "core/SceneBase.h"
#include "exploration/RandomEffectController.h"
#include "platform/Random.h"
#include "rules/BuffController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"

namespace {

struct Inn : Game {
    EntityStats& kara = AddHero("Kara");
    RandomEffectController& rewards = Serve(tracker.randomEffectController);
    Ref<SkillBase> service = New<SkillBase>();
    Inn() {
        Serve(tracker.buffController);
        kara.entityController->waitCounter = 99;                // she does nothing of her own meanwhile
        scene.thisScene = New<SceneBase>();
        scene.thisScene->m_CampStatus = SceneBase::CampStatus::Inn;
        // A bonus shows an icon on the hero, so her body is given a sprite, a holder and two
        // places for it.
        CombatController& body = *kara.entityController->combatController;
        body.mySpriteRenderer = kara.entityController->mySpriteRenderer;
        body.buffHolder = Object::Make("buffs", kara.object);
        body.buffLocations = {{0, 1}, {1, 1}};
    }
    // Gives what was given, or none.
    Ref<StatChangeBase> Rest(float level, List<std::string> bonuses, int count, std::initializer_list<double> draws = {}) {
        service->skill_Lvl = level;
        rewards.DetermineRandomEffect({}, service, party.partyMembers, bonuses, 1, "InnEnhancement", count, false);
        // The draws are laid down after the call and before the frames, so they steer the rolls
        // that fall within those five frames. Another order would give them to something else.
        Random::Next(draws);
        Frames(5);
        return kara.statChange.IsEmpty() ? nullptr : kara.statChange[0]->SB;
    }
};

} // namespace

TEST(RandomEffectController, SharesTheValueOut) {
    Inn game;
    // The second of the three; 3 of it. Then the first of the rest; 2.
    const Ref<StatChangeBase> given = game.Rest(5, {"modAGI", "modSTR", "modToHit"}, 2, {1, 3, 0, 2});
    ASSERT_TRUE(given);
    EXPECT_EQ(given->modSTR, 3);
    EXPECT_EQ(given->modAGI, 2);
    EXPECT_EQ(given->modToHit, 0);
    // Three for each level, and 3 + 2 has used up the value of 5.
    EXPECT_EQ(given->statTimer, 15);
    EXPECT_EQ(game.kara.totalSTR, 13);
    EXPECT_EQ(game.kara.statChange[0]->icons[0]->object.name, "buff_inn_1-1");
    EXPECT_TRUE(Content::Template("Prefabs/Effects/Buffs/UI_" + given->statModType)) << "the character sheet shows where the bonus comes from";
}

TEST(RandomEffectController, GivesEachBonusOnceAtMost) {
    const List<std::string> all{"modSTR", "modAGI", "modSPI", "modMND", "modRES", "modToHit"};
    struct Case { const char* when; float level; int count, given; float lasts; };
    // Levels are rounded, halves to the even number: 3.5 counts as 4 and lasts 12, 2.5 counts as 2
    // and lasts 6, and 0.5 counts as 0 and gives nothing. The number of bonuses is held between
    // one and the length of the list. Each one chosen gets something, even if six share a value of
    // 2.
    for (const Case& c : {
        Case{"one at least",             3.5f, 0,  1, 12},
        Case{"each of them",             2.5f, 10, 6, 6},
        Case{"poor service is worth nothing", 0.5f, 3, 0, 0},
    }) {
        SCOPED_TRACE(c.when);
        Inn game;
        const Ref<StatChangeBase> given = game.Rest(c.level, all, c.count);
        int bonuses = 0;
        // The bonus is looked up by its name, so the names in the list must be those of number
        // fields of the change.
        if (given) for (const std::string& bonus : all) bonuses += *GetNumber(*given, bonus) > 0;
        EXPECT_EQ(bonuses, c.given);
        EXPECT_EQ(given ? given->statTimer : 0, c.lasts);
    }
}

TEST(RandomEffectController, MoreLifeIsThereAtOnce) {
    Inn game;
    game.kara.CalculateEquipmentBonuses();
    const float before = game.kara.hitPoints;
    game.Rest(5, {"modRES"}, 1, {0, 3});
    EXPECT_EQ(game.kara.maxHP, 23);
    EXPECT_EQ(game.kara.hitPoints, before + 3);
    EXPECT_EQ(game.kara.totalHitPoints, before + 3);
    // From full life the bonus is taken away and given again; life must end at the maximum and not
    // above it.
    game.kara.hitPoints = game.kara.maxHP;
    game.kara.statChange[0]->ReturnStatsToNormal();
    game.Rest(5, {"modRES"}, 1, {0, 3});
    EXPECT_EQ(game.kara.hitPoints, game.kara.maxHP) << "or a hero would live the longer the more often he rests";
}
