/*
 * Tests how heroes become party members, from their templates when a game begins and from their
 * records when a saved party returns. GenerateParty builds the members from the records in
 * _heroBase, and RegisterHero writes a member's state back into its record for the next time. A
 * member shares skills and traits with its record but not with the default templates, so what it
 * learns is kept. The last tests teach spells, abilities and traits by name and arm a hero whose
 * hands are empty.
 */
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "rules/Leveler.h"
#include "tests/Game.h"

namespace {

// The game's own heroes, as a new game finds them.
struct Beginning : Game {
    Beginning() {
        Serve(tracker.leveler);
        Serve(tracker.dayNightController);
        database.defaultSkillsHolder = Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
        database.traitHolder = Content::Template("Prefabs/Game/traits")->Get<TraitHolder>();
        for (const Ref<SkillBase>& skill : database.defaultSkillsHolder->mySkills) database.availableSkills.Add(skill->skillName);
        party.inventoryHolder = Object::Make("Inventory");
        variables.myVariables->inventoryItemCount = 4;
        // The order gives Reziri slot 0, Zezu, the dog, slot 1 and Veriviv, the mage, slot 2. The
        // templates must be in the collection before AddAllHeroesToDatabase makes records of them,
        // and those in _heroBase before GenerateParty reads them.
        for (const char* hero : {"Reziri", "Zezu", "Veriviv"}) party.partyCollection.Add(Content::Template(std::string("Prefabs/Characters/") + hero));
        party.AddAllHeroesToDatabase();
        for (const Ref<HeroBase>& hero : database._heroBaseCollection) database._heroBase.Add(hero);
        party.GenerateParty();
    }
    // GenerateParty destroys the members and makes new ones, so a reference taken here must not be
    // used after the next call.
    EntityStats& Member(int slot) { return *party.allCharacterStats[slot]; }
    static Ref<SkillBase> SkillOf(const EntityStats& stats, const char* name) {
        // Gives null for a name the hero lacks. The tests use the result at once, so they ask only
        // for skills that are there.
        for (const Ref<SkillBase>& skill : stats.skillsHolder->mySkills) if (skill->skillName == name) return skill;
        return nullptr;
    }
};

} // namespace

TEST(PartyGeneration, NewHeroesBeginWithWhatTheirTemplatesGive) {
    Beginning game;
    ASSERT_EQ(game.party.partyMembers.Count(), 3);
    for (int slot = 0; slot < 3; ++slot) {
        const EntityStats& stats = game.Member(slot);
        SCOPED_TRACE(stats.object.name);
        EXPECT_FALSE(stats.object.IsActive());
        EXPECT_GT(stats.hitPoints, 0);
        EXPECT_EQ(stats.hitPoints, stats.maxHP);
        EXPECT_EQ(stats.skillsHolder->mySkills.Count(), 15);
        EXPECT_EQ(stats.skillsHolder->mySkills, stats.heroBase->mySkills) << "what it learns is in its record";
        EXPECT_EQ(stats.skillsHolder->myTraits, stats.heroBase->myTraits);
        EXPECT_NE(stats.skillsHolder->mySkills[0], game.database.defaultSkillsHolder->mySkills[0]);
    }
    const EntityStats &dog = game.Member(1), &mage = game.Member(2);
    EXPECT_FALSE(game.SkillOf(dog, "Barter")->doIHaveThisSkill);
    EXPECT_EQ(game.SkillOf(dog, "Barter")->skill_Lvl, 0);
    EXPECT_TRUE(game.SkillOf(dog, "Stealth")->doIHaveThisSkill);
    EXPECT_EQ(game.SkillOf(dog, "Stealth")->skill_Lvl, 1);
    EXPECT_EQ(mage._ItemWeapon->name, "staff_1-1");
    EXPECT_EQ(mage._ItemHead->name, "blank_item");
    EXPECT_TRUE(mage.skillsHolder->mySpells[0]->isLearned);
    EXPECT_EQ(game.party.inventoryItems.Count(), 4);
}

TEST(PartyGeneration, ASavedPartyComesBackAsItWas) {
    Beginning game;
    EntityStats& mage = game.Member(2);
    mage.LVL = 3;
    mage.STR = 40;
    mage.hitPoints = 7.8f;
    mage.experiencePoints = 250;
    mage.heroBase->renamedName = "Wise Veriviv";
    game.SkillOf(mage, "Identify")->skill_Progress = 17;
    game.SkillOf(mage, "Identify")->skill_Lvl = 3;
    mage.myWornEquipmentIB[EntityStats::Place::Weapon]->SetMaterialType("Silver");
    const Ref<ItemBase> staff = mage.myWornEquipmentIB[EntityStats::Place::Weapon];
    const Handle<Object> former = mage.object;
    // Stats such as STR and LVL are changed on the member and would be lost with it, so they have
    // to be registered before the party is built again. Hit points come back without their
    // fraction, 7.8 as 7. The skills still number 15, so loading does not add the default ones a
    // second time.
    for (int slot = 0; slot < 3; ++slot) game.database.RegisterHero(game.database._heroBase[slot], game.Member(slot));

    game.party.GenerateParty();
    EXPECT_FALSE(former);
    ASSERT_EQ(game.party.allCharacterStats.Count(), 3);
    const EntityStats& back = game.Member(2);
    EXPECT_EQ(back.LVL, 3);
    EXPECT_EQ(back.STR, 40);
    EXPECT_EQ(back.hitPoints, 7);
    EXPECT_EQ(back.experiencePoints, 250);
    EXPECT_EQ(back.displayName, "Wise Veriviv");
    EXPECT_EQ(back.skillsHolder->mySkills.Count(), 15);
    EXPECT_EQ(back.skillsHolder->mySpells.Count(), back.heroBase->mySpells.Count());
    EXPECT_EQ(game.SkillOf(back, "Identify")->skill_Lvl, 3);
    EXPECT_EQ(back._ItemWeapon->Get<ItemHolder>()->itemBase, staff);
    EXPECT_EQ(staff->m_MaterialType, ItemBase::MaterialType::Silver);
}

TEST(PartyGeneration, LeavesBehindWhomNobodyKnows) {
    Beginning game;
    Log::Collector log;
    // No character has this name, so the hero is dropped from the members and from _heroBase, with
    // one warning. Veriviv moves up from slot 2 to slot 1.
    game.database._heroBase[1]->originalName = "../../scenes/menu_start";
    game.party.GenerateParty();
    EXPECT_EQ(log.warnings.size(), 1u);
    ASSERT_EQ(game.party.partyMembers.Count(), 2);
    EXPECT_EQ(game.database._heroBase.Count(), 2);
    EXPECT_EQ(game.Member(1).displayName, "Veriviv");
}

TEST(PartyGeneration, TeachesEverythingOnce) {
    Beginning game;
    const EntityStats& mage = game.Member(2);
    const List<Ref<SpellBase>>& spells = mage.skillsHolder->mySpells;
    const int known = spells.Count();
    spells[0]->skill_Lvl = 5;
    // A name may carry a level after a slash. A spell already known keeps its level, here 5 and
    // not 2, and an unknown name is passed over. The result tells whether anything was added, so
    // one new spell among known ones is enough for true.
    EXPECT_FALSE(game.party.AddSpellsToHero(2, {spells[0]->skillName + "/2", "NoSuchSpell"}, false));
    EXPECT_EQ(spells[0]->skill_Lvl, 5);
    EXPECT_TRUE(game.party.AddSpellsToHero(2, {spells[0]->skillName, "FireBall/3"}, false));
    ASSERT_EQ(spells.Count(), known + 1);
    EXPECT_EQ(spells.Last()->skill_Lvl, 3);
    EXPECT_FALSE(spells.Last()->isLearned);

    game.party.AddAbilitiesToHero(2, {"Parry/3"});
    EXPECT_EQ(mage.skillsHolder->myAbilities.Last()->skillName, "Parry");
    EXPECT_EQ(mage.skillsHolder->myAbilities.Last()->skill_Lvl, 3);

    const int traits = game.Member(1).skillsHolder->myTraits.Count();
    game.party.AddTraitsToHero(1, {"KeenNose", "NoSuchTrait"});
    EXPECT_EQ(game.Member(1).skillsHolder->myTraits.Count(), traits);
}

TEST(PartyGeneration, EmptyHandsAreWeaponsToo) {
    Beginning game;
    EXPECT_FALSE(game.party.SetEmptyWeapon(game.Member(0))) << "it holds a dagger";
    EntityStats& dog = game.Member(1);
    // The body has to be set first, because the natural weapon takes its material from it: a dog
    // of stone gets teeth of stone. They replace the blank thing at child 3, the weapon's place,
    // so the count stays at 12. After that the hands are no longer empty, and a second call
    // returns false.
    dog.entityController->combatController->featController->m_BodyType = FeatController::BodyType::Stone;
    EXPECT_TRUE(game.party.SetEmptyWeapon(dog));
    EXPECT_EQ(dog.equipmentHolder->ChildCount(), 12);
    EXPECT_EQ(dog.equipmentHolder->Child(3), dog._ItemWeapon);
    EXPECT_EQ(dog._ItemWeapon->name, "teeth_1-1");
    EXPECT_EQ(dog.myWornEquipmentIB[3]->m_MaterialType, ItemBase::MaterialType::Stone);
    EXPECT_TRUE(dog.myWornEquipmentIB[3]->charNaturalWeapon);
    EXPECT_EQ(dog.entityController->combatController->myWeapon, dog._ItemWeapon);
    EXPECT_FALSE(game.party.SetEmptyWeapon(dog));
}
