/*
 * Pins down what the lookups and rules of Parser return, down to the odd cases: twin names,
 * missing names, letter case, quality words, locked chests and rewards asked for twice. The first
 * tests work on bare records and need little more than a Game. Those on belongings share the
 * Carried fixture, which fills inventory slots and chests, and Quests builds on it with a quest of
 * three steps. Much of this is exact behaviour that callers depend on, so a changed expectation
 * here means a changed rule there.
 */
#include "core/AuraBase.h"
#include "core/MonsterBase.h"
#include "core/ParserInventory.h"
#include "core/ParserLevels.h"
#include "core/ParserQuests.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "lifecycle/AchievementController.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "presentation/FadeToNothing.h"
#include "rules/Belongings.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/Leveler.h"
#include "story/QuestBase.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

namespace {

// ---- Records

template <class T, class Class> List<Ref<T>> Twins(std::string Class::*key) {
    List<Ref<T>> list(newList);
    // With the name at both 1 and 2, the index that comes back tells whether a lookup stops at the
    // first match or keeps the last.
    for (const char* name : {"first", "twin", "twin"}) {
        list.Add(New<T>());
        (*list.Last()).*key = name;
    }
    return list;
}

// Callers index lists with these numbers, so what a missing name gives is a rule too.
TEST(Parser, OfTwoRecordsWithOneNameEachLookupHasItsOwn) {
    Game game;
    const auto skills = Twins<SkillBase>(&SkillBase::skillName);
    const auto abilities = Twins<AbilityBase>(&SkillBase::skillName);
    const auto spells = Twins<SpellBase>(&SkillBase::skillName);
    const auto auras = Twins<AuraBase>(&AuraBase::skillName);
    const auto traits = Twins<TraitBase>(&TraitBase::actualName);
    const auto heroes = Twins<HeroBase>(&HeroBase::originalName);
    const auto scenes = Twins<SceneBase>(&SceneBase::sceneName);
    // The monster lookups take no list and search the pages known to the database, so the records
    // must be put there as well.
    const auto pages = game.database._knownMonsters = Twins<MonsterBase>(&MonsterBase::monsterName);
    game.AddHero("twin");
    game.AddHero("twin");

    // Skills, abilities, spells, auras, scenes and monsters give the last match; traits, heroes
    // and party members give the first.
    EXPECT_TRUE(Parser::GetSkillBase(skills, "twin") == skills[2]);
    EXPECT_TRUE(Parser::GetAbilityBase(abilities, "twin") == abilities[2]);
    EXPECT_TRUE(Parser::GetSpellBase(spells, "twin") == spells[2]);
    EXPECT_TRUE(Parser::GetAuraBase(auras, "twin") == auras[2]);
    EXPECT_TRUE(Parser::GetTraitBase(traits, "twin") == traits[1]);
    EXPECT_TRUE(Parser::GetHeroBase(heroes, "twin") == heroes[1]);
    EXPECT_TRUE(Parser::GetScene(scenes, "twin") == scenes[2]);
    EXPECT_TRUE(Parser::GetMonsterBase("twin") == pages[2]);
    EXPECT_TRUE(Parser::GetHeroGameObject(game.party.partyMembers, "twin") == game.party.partyMembers[0]);

    struct Case { const char* lookup; int (*number)(std::string_view name); int twin, missing; };
    // A lambda can become a plain function pointer only if it captures nothing. Static pointers
    // can be used inside it without a capture.
    static const auto* const all = &skills;
    static const auto* const cast = &spells;
    static const auto* const met = &heroes;
    static const auto* const owned = &traits;
    for (const Case& c : {
        Case{"skill",    [](std::string_view name) { return Parser::GetSkillNum(*all, name); },            2, 0},
        Case{"trait",    [](std::string_view name) { return Parser::GetTraitNum(*owned, name); },          2, 0},
        Case{"spell",    [](std::string_view name) { return Parser::GetSpellNum(*cast, name); },           2, -1},
        Case{"hero",     [](std::string_view name) { return Parser::GetHeroNum(*met, name); },             2, -1},
        Case{"member",   [](std::string_view name) { return Parser::GetHeroIndex(name); },                 0, -1},
        Case{"monster",  [](std::string_view name) { return Parser::GetMonsterNum(name); },                2, 99},
        Case{"monsters", [](std::string_view name) { return Parser::GetMonstersNum({std::string(name)}); }, 2, 999999},
    }) {
        // The number need not point at the record that the lookup by name returns. For traits and
        // heroes the number is 2, while GetTraitBase and GetHeroBase give entry 1.
        EXPECT_EQ(c.number("twin"), c.twin) << c.lookup;
        // A capital letter is enough to make the name missing. For skills and traits the answer is
        // then 0, which is also the index of the first record, so a caller can't tell the two
        // apart by the number.
        EXPECT_EQ(c.number("Twin"), c.missing) << c.lookup;
    }
    EXPECT_EQ(Parser::GetMonstersNum({"twin", "first"}), 2) << "the last page, whatever the order of the names";
    // Some lookups never signal a miss: an unknown scene gives the first scene, an unknown monster
    // gives a record and not null, and an unknown hero name comes back unchanged.
    EXPECT_TRUE(Parser::GetScene(scenes, "nowhere") == scenes[0]);
    EXPECT_EQ(Parser::GetMonsterBase("nobody")->monsterName, "");
    EXPECT_EQ(Parser::GetRenamedName("nobody"), "nobody");
}

// ---- Levels and costs

TEST(Parser, AptitudeDecidesWhatASkillIsWorth) {
    Game game;
    EntityStats& hero = game.AddHero("Kara");
    // This is the record in the hero's own list, so the changes made to it below are what
    // GetSkillLvl reads.
    SkillBase& music = *Parser::GetSkillBase(hero.skillsHolder->mySkills, "Music");
    hero.totalMND = 15;
    hero.totalSPI = 18;
    struct Case { float level, lent; List<std::string> helpers; float worth; };
    for (const Case& c : {
        // Own and lent levels are added, then multiplied by a tenth of the average of the helper
        // stats: (15 + 18) / 2 / 10 = 1.65. In the next two rows 3 x 1.5 = 4.5 becomes 4 and 5 x
        // 1.5 = 7.5 becomes 8. Without helper stats the skill is worth nothing.
        Case{3, 2, {"totalMND", "totalSPI"}, 8},        // 5 x 1.65 = 8.25
        Case{3, 0, {"totalMND"}, 4},                    // halves go to the even number
        Case{5, 0, {"totalMND"}, 8},
        Case{5, 0, List<std::string>(newList), 0},
    }) {
        music.skill_Lvl = c.level;
        music.outsideEnhancement = c.lent;
        music.helperStats = c.helpers;
        EXPECT_EQ(Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, "Music"), c.worth) << c.level;
    }
    EXPECT_EQ(Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, "Knitting"), 0);
}

TEST(Parser, FeatsCostMoreWithTheirLevel) {
    Game game;
    EntityStats& hero = game.AddHero("Kara");
    const Ref<AbilityBase> kick = New<AbilityBase>();
    kick->skill_Cost = 4;
    kick->skill_CostMultiplier = 0.25f;
    struct Case { const char* name; float level, reduction; bool isEnemy; float cost; };
    for (const Case& c : {
        // Each level above the first adds 4 x 0.25 = 1, so level 5 costs 4 + 4 - 2.5 = 5.5. An
        // enemy pays the bare 4 at the same level. Level 120 counts as 99 and gives 4 + 98 = 102,
        // and a level below 1 makes nothing cheaper. The reduction can't push a cost below 1,
        // except for the name Blank, where 4 - 9 = -5 stands.
        Case{"Kick", 5, 2.5f, false, 5.5f},
        Case{"Kick", 5, 0, true, 4},
        Case{"Kick", 1, 0, false, 4},
        Case{"Kick", 0.5f, 0, false, 4},
        Case{"Kick", 120, 0, false, 102},               // no level counts beyond 99
        Case{"Kick", 1, 9, false, 1},
        Case{"Blank", 1, 9, false, -5},
        Case{"Unknown", 1, 0, false, 1},
    }) {
        // The feat takes the name Blank only for that row. For Unknown it stays Kick, so the
        // lookup finds nothing and the cost is 1.
        kick->skillName = std::string(c.name) == "Blank" ? "Blank" : "Kick";
        kick->skill_Lvl = c.level;
        hero.modManaCostReduction = c.reduction;
        EXPECT_EQ(Parser::GetAbilityCost(hero, {kick}, c.name, c.isEnemy), c.cost) << c.name << " at " << c.level;
    }
}

TEST(Parser, ItemsLendSpells) {
    const Ref<SpellBase> spell = New<SpellBase>();
    spell->skillName = "Fire Ball";
    const Ref<ItemBase> plain = Game::Item("Ring"), named = Game::Item("Ring"), enchanted = Game::Item("Ring");
    // An item can lend a spell in two ways, by naming it in its attribute list or through a
    // modifier's modExtraSpell.
    named->attributeList.Add("Fire Ball");
    enchanted->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    enchanted->itemAttributeModifiers[0]->modExtraSpell = "Fire Ball";
    for (const Ref<ItemBase>& lender : {named, enchanted}) {
        // The lender comes first and the plain ring last, so an item that lends nothing must not
        // undo what an earlier one has lent.
        Parser::ToggleBookSpell(*spell, {lender, plain});
        EXPECT_TRUE(spell->inSpellBook);
        // The same call also takes the spell back once none of the items given lends it.
        Parser::ToggleBookSpell(*spell, {plain});
        EXPECT_FALSE(spell->inSpellBook);
    }
}

// ---- What the party carries

struct Carried : testing::Test {
    Game game;
    PartyController& party = game.party;
    Carried() { party.inventoryHolder = Object::Make("Inventory"); }

    // Keeps three rows in step: the item, its stash record and the child object of the holder
    // share one index. Anything that adds to one row only would break the lookups by index.
    Handle<Object> Put(const char* name, int stack = 1) {
        const Ref<ItemBase> item = game.Item(name);
        item->numberInStack = stack;
        party.inventoryItems.Add(item);
        party.inventoryItemsSB.Add(New<StashBase>());
        return game.Thing(item, party.inventoryHolder);
    }
    // Into a new chest in the inventory.
    Handle<Object> Pack(const char* name, int stack, bool isDropped) {
        const Handle<Object> chest = Put("Chest"), container = Object::Make("ItemContainer", chest);
        const Ref<ItemBase> item = game.Item(name);
        item->numberInStack = stack;
        // The last stash belongs to the chest that Put has just added, so the chest must be put
        // down before it is filled.
        party.inventoryItemsSB.Last()->myItems.Add(item);
        party.inventoryItemsSB.Last()->dropStash = isDropped;
        return game.Thing(item, container);
    }
};

TEST_F(Carried, QualityIsPartOfSomeNames) {
    const Handle<Object> sword = Put("Superior Fine Sword"), axe = Put("Axe", 3);
    // This lookup ignores letter case and compares the name without its quality words, which is
    // why the full name in the next check finds nothing.
    EXPECT_TRUE(Parser::FindItemInGroupInv("SWORD", 0) == sword);
    EXPECT_FALSE(Parser::FindItemInGroupInv("Superior Fine Sword", 0));
    EXPECT_FALSE(Parser::FindItemInGroupInv("Axe", 4)) << "too small a stack";
    // Here it is the other way round: the full name with its quality counts, and letter case still
    // doesn't matter.
    EXPECT_TRUE(Parser::FindItemInGroupInvAndChests("superior fine sword") == sword);
    EXPECT_FALSE(Parser::FindItemInGroupInvAndChests("Sword"));
    EXPECT_EQ(Parser::FindItemIndexInGroupInv("axe"), 1);
    // A miss gives 999999 and not -1, so callers must compare with that number before they use the
    // index.
    EXPECT_EQ(Parser::FindItemIndexInGroupInv("spoon"), 999999);
    EXPECT_TRUE(Parser::ReturnItemInGroupInv("Axe") == axe);
    // This one compares letter case too, as does the search through what the characters wear.
    EXPECT_FALSE(Parser::ReturnItemInGroupInv("axe"));

    const EntityStats& kara = game.AddHero("Kara");
    const Handle<Object> worn = game.Thing(game.Item("Superior Fine Ring"), kara.equipmentHolder);
    EXPECT_TRUE(Parser::FindItemInAllCharInv("Ring") == worn);
    EXPECT_FALSE(Parser::FindItemInAllCharInv("ring"));
}

TEST_F(Carried, StacksAreCountedUntilThereAreEnough) {
    const Handle<Object> apples = Put("Apple", 3);
    const Handle<Object> inChest = Pack("Fine Apple", 4, true);
    Pack("Apple", 100, false);
    const Handle<Object> more = Put("Apple", 5);

    // Counting stops as soon as the need is met: the first stack of 3 is enough, and the later
    // stack of 5 isn't added.
    EXPECT_EQ(Parser::EnoughItemsInGroupInv("Apple", 3), 3);
    // The slots give 3 + 5 = 8, which is short of 9, so the dropped chest adds its 4. The 100
    // apples in the other chest don't count, even when 50 are asked for.
    EXPECT_EQ(Parser::EnoughItemsInGroupAndChestInv("apple", 9), 12) << "slots first, then what a battle left";
    EXPECT_EQ(Parser::EnoughItemsInGroupAndChestInv("apple", 50), 12);
    // This count compares the full name and takes every chest: 3 + 5 + 100 = 108, without the 4
    // Fine Apples.
    EXPECT_EQ(Parser::GetItemNumberInGroupInvAndChests("apple"), 108) << "of that very name, wherever it lies";

    const List<Handle<Object>> enough = Parser::FindItemListInGroupAndChestInv("apple", 12);
    ASSERT_EQ(enough.Count(), 3);
    // The slot filled last still comes before the chest, though the chest was packed earlier.
    EXPECT_TRUE(enough[0] == apples && enough[1] == more && enough[2] == inChest);
    // Asking for none still gives the first stack, because a stack is taken before the sum is
    // compared.
    EXPECT_EQ(Parser::FindItemListInGroupAndChestInv("apple", 0).Count(), 1);
    // Too few gives a null list and not a short one, so callers must test for null before they
    // count.
    EXPECT_TRUE(Parser::FindItemListInGroupAndChestInv("apple", 13) == nullptr);

    const Handle<Object> pear = Pack("Fine Pear", 1, true);
    // Despite its name, this lookup also reaches into a dropped chest.
    EXPECT_TRUE(Parser::FindItemInGroupInv("pear", 1) == pear);
    EXPECT_TRUE(Belongings::Find("pear") == pear && Belongings::Find("fine pear") == pear);
    party.inventoryItemsSB.Last()->locked = true;
    EXPECT_FALSE(Belongings::Find("pear")) << "nobody has yet what lies behind a lock";
}

TEST_F(Carried, AllThingsOfANameAreTakenAway) {
    game.ui.Bags().blankItem = game.Thing(game.Item("", "blank_item"));
    for (const char* name : {"letter_1-1", "Apple", "old_letter_1-1", "letter_1-1"}) Put(name);
    // The word may stand anywhere in the prefab name, so old_letter_1-1 goes too.
    Parser::DestroyAllSharedItemsWithName("letter");
    game.Frames();
    std::string left;
    for (int i = 0; i < 4; ++i) {
        // Slots are blanked and not removed, so the later ones keep their index, and the objects
        // in the holder must still match the items one to one.
        EXPECT_EQ(party.inventoryHolder->Child(i)->name, party.inventoryItems[i]->prefabName);
        left += party.inventoryItems[i]->prefabName + " ";
    }
    EXPECT_EQ(left, "blank_item Apple blank_item blank_item ");
}

// ---- Quests

struct Quests : Carried {
    Ref<QuestBase> quest = New<QuestBase>();
    Log::Collector log;

    Quests() {
        game.ui.Bags().blankItem = game.Thing(game.Item("", "blank_item"));
        game.ui.Bags().combatItemsHolder = Object::Make("on the way");
        game.AddAlert();
        game.Serve(game.tracker.dayNightController);
        game.Serve(game.tracker.leveler);
        game.Serve(game.tracker.achievementController);
        game.tracker.overTopText = game.Add<Label>("next step");
        game.tracker.overTopText->object.Add<FadeToNothing>();
        // Blank slots in the inventory, where Have() later looks for the rewards.
        for (int i = 0; i < 8; ++i) Put("blank_item");
        quest->questName = "The Old Mill";
        quest->orderDependant = true;
        // Rewards are written with their folder, while the prefab name that Have() compares is
        // only the last part.
        quest->itemRewards = {"Gem/diamond_1-1"};
        quest->expReward = 5;
        for (const char* name : {"A", "B", "C"}) {
            const Ref<QuestPhaseBase> phase = New<QuestPhaseBase>();
            phase->phaseName = name;
            phase->itemRewards = {"Gem/ruby_1-1"};
            quest->phases.Add(phase);
        }
        // MetPhaseCondition is given just the name of a step, so the quest must be known to the
        // database.
        game.database._myQuests.Add(quest);
    }
    int Have(std::string_view name) const {
        int count = 0;
        // Stack sizes are added up, so it makes no difference whether equal rewards share a slot.
        for (const Ref<ItemBase>& item : party.inventoryItems) if (item->prefabName == name) count += item->numberInStack;
        return count;
    }
};

TEST_F(Quests, EveryStepIsRewardedOnceAndSoIsTheWhole) {
    EntityStats& kara = game.AddHero("Kara");
    const List<Ref<QuestPhaseBase>>& steps = quest->phases;
    // Steps A and C are done from the start and B is open, so the first call rewards two steps but
    // not the quest.
    steps[0]->completed = steps[2]->completed = true;
    struct Case { const char* when; bool isDone; int alerts, rubies, diamonds; float exp; };
    for (const Case& c : {
        // The numbers are running totals. Two finished steps give two alerts and two rubies; then
        // B adds one of each, and the quest adds an alert, the diamond and 5 experience. A further
        // call changes nothing.
        Case{"B is open",   false, 2, 2, 0, 0},
        Case{"B is done",   true,  4, 3, 1, 5},
        Case{"once more",   false, 4, 3, 1, 5},
    }) {
        SCOPED_TRACE(c.when);
        EXPECT_EQ(Parser::CheckQuestCompletion(*quest), c.isDone);
        EXPECT_EQ(std::ranges::count_if(log.lines, [](const std::string& line) { return line.starts_with("Opening Alert from Parser Quest"); }), c.alerts);
        EXPECT_EQ(Have("ruby_1-1"), c.rubies);
        EXPECT_EQ(Have("diamond_1-1"), c.diamonds);
        EXPECT_EQ(kara.experiencePoints, c.exp);
        EXPECT_TRUE(steps[1]->known && !steps[1]->hidden) << "one step unlocks the next";
        // Finishes B only after the checks, so that the next round is the first to see it done.
        steps[1]->completed = true;
    }
}

TEST_F(Quests, StepsAreFoundByName) {
    EXPECT_TRUE(Parser::GetQuestPhase(quest->phases, "C") == quest->phases[2]);
    // An unknown step gives the first step and not null, while an unknown quest gives -1.
    EXPECT_TRUE(Parser::GetQuestPhase(quest->phases, "D") == quest->phases[0]);
    EXPECT_EQ(Parser::GetQuestNum({quest}, "The New Mill"), -1);
    EXPECT_TRUE(Parser::MetPhaseCondition(""));
    EXPECT_FALSE(Parser::MetPhaseCondition("B"));
    quest->phases[1]->completed = true;
    EXPECT_TRUE(Parser::MetPhaseCondition("B"));
}

} // namespace
