/*
 * Checks that what a hero has outlives a save and a load: mana, traits, ring pictures, running
 * effects, followers and spell levels. The tests change a hero, note a number, go through
 * SaveAndLoad and compare. Heroes are fetched from the party again after a load, since objects
 * from before it cannot be counted on. The last test instead follows bonuses that depend on place
 * and hour through a change of scene.
 */
#include "abilities/StartEffect.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "rules/Things.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "world/EntityController.h"

// What a hero has when the game is saved it has after loading.
namespace {

struct LoadedHeroes : Play {
    static EntityStats& Zezu() { return *Party().allCharacterStats[1]; }
    // The charm takes the exact position of whatever fills the trinket place, so the sibling index
    // is read before the old object is destroyed. AssignWearableItems comes last, when the holder
    // has its final children.
    static void WearMoon(EntityStats& hero) {
        const Handle<Object> place = hero.Worn(EntityStats::Place::Trinket);
        const Handle<Object> charm = Party().GenerateItem("moon_on_a_string_1-1", "Items/Charm");
        charm->SetActive(false);
        charm->SetParent(hero.equipmentHolder);
        charm->SetSiblingIndex(place->SiblingIndex());
        place->DestroyNow();
        Party().AssignWearableItems(hero);
    }
    // FinishSaving stands between the two so that the slot is complete before it is read; the
    // sixty frames then let the loaded scene settle.
    void SaveAndLoad() {
        Saved().SaveSlot(3);
        Saved().FinishSaving();
        ASSERT_TRUE(Saved().LoadSlot(3));
        stage.Frames(60);
    }
};

TEST_F(LoadedHeroes, KeepTheirManaWhateverMakesRoomForIt) {
    struct Case { const char* what; std::function<void()> give; };
    // The cases build on each other, as the hero is not reset between them: the old maximum is
    // read anew in each round, so the elixir must add room on top of blessing and necklace.
    for (const Case& c : {
        Case{"a blessing", [] {
            const Ref<StatChangeBase> blessing = New<StatChangeBase>();
            blessing->statChangeTitle = "Well rested";
            blessing->permanent = true;
            blessing->modMND = 8;
            Party().RegenerateStatChanges(Zezu(), {}, blessing);
        }},
        Case{"a thing it wears", [] {
            Ref<ItemBase>& worn = Zezu().Worn(EntityStats::Place::Neck)->Get<ItemHolder>()->itemBase;
            // A deep copy, so that the 30 below does not reach the template's own record.
            worn = DeepCopy(Things::RecordOf(Content::Template("Prefabs/Items/Necklace/necklace_1-1")));
            worn->itemAttributeModifiers[0]->modMaxMP = 30;
        }},
        Case{"an elixir", [] { Zezu().enhancedMND = 6; }},
    }) {
        SCOPED_TRACE(c.what);
        const float before = Zezu().totalMaxMP;
        c.give();
        Zezu().CalculateEquipmentBonuses();
        EXPECT_GT(Zezu().totalMaxMP, before);
        // Filled up and calculated once more, so that the value noted is what the rules let stand.
        // Mana cut to a smaller maximum while loading, before a bonus is back, would fail the
        // first comparison below.
        Zezu().manaPoints = Zezu().totalMaxMP;
        Zezu().CalculateEquipmentBonuses();
        const float full = Zezu().manaPoints;
        SaveAndLoad();
        EXPECT_EQ(Zezu().manaPoints, full);
        EXPECT_EQ(Zezu().totalMaxMP, full);
    }
}

// And up again by a new level, they walk with the others.
TEST_F(LoadedHeroes, KeepTheirTraitsThoughTheyLieFallen) {
    Party().AddTraitsToHero(1, {"BigBreakfast"});
    SaveAndLoad();
    const float more = Zezu().modMaxHP;
    EXPECT_GT(more, 0);
    Zezu().hitPoints = Zezu().totalHitPoints = 0;
    Zezu().entityController->Die();
    Shown().UpdateStatSlider();
    SaveAndLoad();
    EXPECT_FALSE(Zezu().object.IsActive());
    EXPECT_EQ(Zezu().modMaxHP, more);
    Party().EXPTrigger(100, 0);
    stage.Frames(30);
    EXPECT_TRUE(Zezu().Stands());
    EXPECT_TRUE(Zezu().object.IsActive());
    EXPECT_EQ(Zezu().modMaxHP, more);
}

// Whoever has saved beside a monster is not led into its arms.
TEST_F(LoadedHeroes, StepAsideWhereNoMonsterIs) {
    SaveAndLoad();
    // The first load shows the usual spot of the last follower. The monsters are heaped on it, and
    // the second load must choose one more than 2 away.
    const Vec2 usual = Leader().followList.Last();
    Leader().combatSafety = 99;
    for (const Handle<EntityController>& it : Scene().allEntities) if (it->combatController && it->combatController->isMonster) it->object.SetPosition(Vec3(usual, -1));
    SaveAndLoad();
    EXPECT_GT(Distance(Leader().followList.Last(), usual), 2);
}

TEST_F(LoadedHeroes, SeeTheSameRing) {
    for (int i = 0; i < 4; ++i) {
        // Each round engraves the rings already there, so that four rounds give four separate
        // rings and not one pile.
        Party().GiveRewards({"Ring/ring_1-1"});
        for (const Ref<ItemBase>& item : Party().inventoryItems) if (item->prefabName == "ring_1-1") item->engravedName = "Kara";       // the next one lies apart
    }
    const auto pictures = [] {
        std::vector<std::string> names;
        for (const Handle<Object>& thing : Party().inventoryHolder->Children()) if (thing->name == "ring_1-1") names.push_back(thing->Get<SpriteRenderer>()->sprite->name);
        return names;
    };
    const std::vector<std::string> before = pictures();
    EXPECT_EQ(before.size(), 4);
    for (int i = 0; i < 3; ++i) {
        SaveAndLoad();
        EXPECT_EQ(pictures(), before);
    }
}

// A blessing goes on with the time that was left, and ends when that is up: in the bag, in somebody's hand, and on those who come back.
TEST_F(LoadedHeroes, BringAlongWhatWorksOnThemAndTheirThings) {
    const auto bless = [](Object& bearer) {
        GF::StartEffect(bearer, {.title = "Blessing", .icon = "buff_null", .field = "modToHit", .amount = 3, .override = 3, .type = "buff_effect_1-1", .endsWithBattle = false}, {}, 4);
    };
    Party().GiveRewards({"Weapon/dagger_1-1"});
    EntityStats& mage = *Party().allCharacterStats[2];
    const std::string name = mage.object.name;
    mage.heroBase->canBeDismissed = true;
    for (const Handle<Object>& bearer : {Belongings::Find("Dagger"), mage._ItemWeapon, Handle<Object>(mage.object)}) bless(*bearer);
    // Fetches dagger, weapon and hero at each call, as loading and dismissal may replace them. An
    // empty handle adds nothing.
    const auto blessings = [&] {
        const EntityStats& hero = *Party().allCharacterStats[2];
        int count = 0;
        for (const List<Handle<StatChange>>& effects : {Belongings::Find("Dagger")->Get<ItemHolder>()->statChange, hero._ItemWeapon->Get<ItemHolder>()->statChange, hero.statChange})
            for (const Handle<StatChange>& effect : effects) count += effect && effect->SB->statChangeTitle == "Blessing" && effect->SB->modToHit == 3;
        return count;
    };
    EXPECT_EQ(blessings(), 3);
    SaveAndLoad();
    EXPECT_EQ(blessings(), 3);
    Party().allCharacterStats[2]->manaPoints = 3;
    // DismissCharacter takes no argument: the talker set here says who leaves. The 3 mana must
    // still be there on return.
    Shown().currentTalker = Party().partyMembers[2];
    Party().DismissCharacter();
    stage.Frames(3);
    Party().AddNewMemberToParty(name, false, "", false);
    EXPECT_EQ(blessings(), 3);
    EXPECT_EQ(Party().allCharacterStats[2]->manaPoints, 3);
    for (int i = 0; i < 5; ++i) Party().CycleDownEffects();
    EXPECT_EQ(blessings(), 0);
    EXPECT_TRUE(Things::RecordOf(Belongings::Find("Dagger"))->statChangeBase.IsEmpty());
}

// The little moon floats along again.
TEST_F(LoadedHeroes, AreFollowedByTheirCharms) {
    WearMoon(Zezu());
    SaveAndLoad();
    EXPECT_EQ(Zezu().entityController->followers.Count(), 1);
}

// The charm lends every spell a level, and only one, however often its wearer waits somewhere.
TEST_F(LoadedHeroes, HoldTheirSpellsBackAsBefore) {
    const auto mage = [] { return Party().allCharacterStats[2]; };
    const auto held = [&] { return mage()->skillsHolder->mySpells[0]->cappedLevel; };
    const std::string name = mage()->object.name;
    mage()->heroBase->canBeDismissed = true;
    // With a cap of 3 the charm makes 4. A return that applied it twice would give 5, one that
    // lost it 3.
    mage()->skillsHolder->mySpells[0]->cappedLevel = 3;
    WearMoon(*mage());
    mage()->CalculateEquipmentBonuses();
    ASSERT_EQ(held(), 4);
    // The hero is away during a change of scene in the first round and during a save and load in
    // the second.
    for (const bool isLoaded : {false, true}) {
        Shown().currentTalker = mage()->object;
        Party().DismissCharacter();
        stage.Frames(3);
        if (isLoaded) SaveAndLoad();
        else GoTo("outdoor_Zezivarod_Vale", {26, 6});
        Party().AddNewMemberToParty(name, false, "", false);
        EXPECT_EQ(held(), 4);
    }
}

// Whoever learns something under the ground has it there.
TEST_F(LoadedHeroes, KnowWhereTheyAre) {
    for (const char* trait : {"DeepBreath", "CaveBorn"}) {
        const float life = Zezu().totalMaxHP, initiative = Zezu().modInitiative;
        Party().AddTraitsToHero(1, {trait});
        Zezu().Get<FeatController>()->CatchUp();
        // One sum serves both traits, whichever number a trait raises.
        EXPECT_GT(Zezu().totalMaxHP + Zezu().modInitiative, life + initiative) << trait;
    }
    const float toHit = Zezu().modToHit;
    Party().AddTraitsToHero(1, {"NightEyes"});
    Clock().currentTimeOfDay = 0.9f;
    stage.Frames(10);
    // Night must have fallen, or the equality below would prove nothing. The bonus may show only
    // after the change to the outdoor scene.
    ASSERT_TRUE(Clock().nightTime);
    EXPECT_EQ(Zezu().modToHit, toHit) << "there is no night under the ground";
    GoTo("outdoor_Zezivarod_Vale", {26, 6});
    EXPECT_GT(Zezu().modToHit, toHit);
}

} // namespace
