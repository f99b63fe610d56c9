/*
 * Checks the game's own content against the rules that use it. Bodies are copied from their
 * prefabs and run for some frames, the names of starting abilities are looked up in the skills
 * catalogue, and three heroes are taken into the party. The fixture puts the skills and traits
 * catalogues into the database before a body is made. Two tests end by demanding that
 * Content::Complaints has nothing to report.
 */
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"

// The catalogues and everybody who stands in the game's own content.

struct Bodies : Game {
    Bodies() {
        // Takes and drops what earlier work left behind, so that the comparisons with an empty
        // list at the end of a test concern that test alone.
        Content::Complaints();
        Serve(tracker.dayNightController);
        Serve(tracker.toggleLight);
        database.defaultSkillsHolder = Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
        database.traitHolder = Content::Template("Prefabs/Game/traits")->Get<TraitHolder>();
    }
};

TEST(Bodies, StandInTheWorld) {
    Bodies game;
    for (const char* folder : {"Prefabs/Characters", "Prefabs/Monsters", "Prefabs/Townsfolk"}) {
        const List<Handle<Object>> templates = Content::Templates(folder);
        EXPECT_FALSE(templates.IsEmpty());
        for (const Handle<Object>& origin : templates) {
            SCOPED_TRACE(origin->name);
            const Handle<Object> body = origin->Copy(Vec3());
            body->name = origin->name;
            EntityStats& stats = *body->Get<EntityStats>();
            stats.AssignTraits();
            game.Frames();
            EXPECT_GT(stats.maxHP, 0);
            EXPECT_EQ(stats.heroBase->totalMND, stats.totalMND);
            EXPECT_NE(stats.heroBase, origin->Get<EntityStats>()->heroBase) << "everybody has a record of his own";
            EXPECT_EQ(stats.entityController->combatController->featController->Get<EntityStats>(), Handle<EntityStats>(stats));
            const Ref<Sprite> picture = body->Get<SpriteRenderer>()->sprite;
            ASSERT_TRUE(picture);
            if (stats.isMonster) {
                // The body stands at the origin, so the bar's world height can be compared with
                // the height of the picture. If pixelsPerUnit were 16, a visible top 32 pixels
                // over the pivot would put the head at 2, and the bar would have to lie between
                // 1.95 and 2.4.
                const float head = (picture->VisiblePart().high.y - picture->pivot.y) / pixelsPerUnit, bar = stats.entityController->combatController->healthBarLoc->Position().y;
                EXPECT_GT(bar, head - 0.05f);
                EXPECT_LT(bar, head + 0.4f) << "its life seems to be a neighbour's";
            }
            body->DestroyNow();
        }
    }
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
}

TEST(Bodies, FindTheirAbilitiesInTheCatalogue) {
    Bodies game;
    const SkillsHolder& all = *game.database.defaultSkillsHolder;
    // Takes the name field as a pointer to member, so one check serves abilities, spells, traits
    // and skills. A hero may have no list at all, hence the test before the loop.
    const auto expectEach = [](const List<std::string>& names, const auto& records, auto name) {
        if (names) for (const std::string& wanted : names) {
            bool isThere = false;
            for (const auto& record : records) isThere |= (*record).*name == wanted;
            EXPECT_TRUE(isThere) << wanted;
        }
    };
    for (const Handle<Object>& hero : Content::Templates("Prefabs/Characters")) {
        SCOPED_TRACE(hero->name);
        const EntityStats& stats = *hero->Get<EntityStats>();
        expectEach(stats.myStartingAbilities, all.myAbilities, &AbilityBase::skillName);
        expectEach(stats.myStartingSpells, all.mySpells, &SpellBase::skillName);
        expectEach(stats.myStartingTraits, all.myTraits, &TraitBase::actualName);
        expectEach(stats.lockedSkills, all.mySkills, &SkillBase::skillName);
    }
    // helperStats holds field names as text, so only a lookup like this shows that a float field
    // of EntityStats answers to each.
    for (const Ref<SkillBase>& skill : all.mySkills)
        for (const std::string& stat : skill->helperStats) EXPECT_TRUE(FieldOf<float>(*Content::Template("Prefabs/Game/hero")->Get<EntityStats>(), stat)) << stat;
}

TEST(Bodies, JoinThePartyWithAllTheyHave) {
    Bodies game;
    for (const Ref<SkillBase>& skill : game.database.defaultSkillsHolder->mySkills) game.database.availableSkills.Add(skill->skillName);
    // An empty hand still holds a thing, blank_item. The last number is the fewest spells
    // expected, not the exact count.
    for (const auto& [name, weapon, spells] : {std::tuple("Reziri", "dagger_1-1", 0), std::tuple("Zezu", "blank_item", 0), std::tuple("Veriviv", "staff_1-1", 2)}) {
        SCOPED_TRACE(name);
        const Handle<Object> met = Content::Template(std::string("Prefabs/Characters/") + name)->Copy(Vec3());
        met->name = name;
        game.party.AddHeroToDatabase(*met);
        const Ref<HeroBase> record = met->Get<EntityStats>()->heroBase;
        game.database._heroBase.Add(record);
        const EntityStats& stats = *game.party.GeneratePlayer(record);
        EXPECT_EQ(stats.equipmentHolder->ChildCount(), EntityStats::Place::count);
        EXPECT_EQ(stats._ItemWeapon->name, weapon);
        EXPECT_EQ(stats.skillsHolder->mySkills.Count(), 15);
        EXPECT_FALSE(stats.skillsHolder->myAbilities.IsEmpty());
        EXPECT_GE(stats.skillsHolder->mySpells.Count(), spells);
        EXPECT_GT(stats.totalMaxHP, 0);
    }
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
}
