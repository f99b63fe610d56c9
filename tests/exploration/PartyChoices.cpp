/*
 * Tests the panel on which the player picks heroes, spells or monsters. The fixture builds it with
 * its button models as the first four children, and the party's Populate calls put the real
 * buttons after them. What a button stands for is written in the name of its first child, and a
 * test presses it by handing that child to AssignCharacterToKiosk or PreSpawnMonster. An open
 * panel stops time and blocks clicks until it is closed, so a test that fills it several times
 * also depends on what the last call left behind.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/MonsterBase.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "input/ButtonHighlighter.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "tests/exploration/Recruits.h"
#include "ui/SpriteCollections.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"

namespace {

// The panel as the interface has it, with buttons one unit high. There is room for four in a row.
struct PartyChoicesTest : RecruitsTest {
    // Children 0 to 3 are the models Hero, Spell, Monster and Words, made in that order by the
    // constructor. The helpers below count from child 4, so one more model would shift them.
    Handle<Object> panel = Object::Make("panel", game.tracker.object);

    PartyChoicesTest() {
        game.Serve(game.tracker.buttonHighlighter);
        game.Serve(game.tracker.spriteCollections);
        panel->SetActive(false);
        panel->Add<Element>();
        for (const char* kind : {"Hero", "Spell"}) Marks(*Model(kind, panel));
        const Handle<Object> monster = Model("Monster", panel), cost = Object::Make("Cost", monster);
        Object::Make("Drop", cost);
        game.Add<Label>("Text", cost);
        Model("Track", monster);
        Marks(*monster);
        Object::Make("About", Object::Make("Words", panel));
        game.ui.charSelectMenu = panel;
        for (int i = 0; i < 3; ++i) game.ui.buttonLineUp.Add(Object::Make("screen", game.tracker.object));
        // The other two screens stay at 0. Buttons at x 0, 1, 2 and 3 lie short of 3.5 and a fifth
        // at 4 would not, hence the rows of four.
        game.ui.buttonLineUp[2]->SetPosition({3.5f, 0});
        party.trainingTextTitle = game.Add<Label>("title", game.tracker.object);
        Enter();
    }
    static Handle<Object> Model(const char* name, Handle<Object> parent) {
        const Handle<Object> model = Object::Make(name, parent);
        model->SetActive(false);
        Element& frame = *model->Add<Element>();
        frame.anchorMin = frame.anchorMax = {0.5f, 1};          // the panel grows and shrinks downwards
        frame.anchoredPosition = {0, -50};
        model->Add<Button>();
        Object::Make("Picture", model)->Add<Image>();
        return model;
    }
    // High lies 1 / 1.05, about 0.952, above Low. The rows expected in ButtonsStandInRows are 1
    // apart, which is 1.05 times that distance.
    static void Marks(Object& model) { for (const char* mark : {"Low", "High"}) Object::Make(mark, model)->SetLocalPosition({0, mark[0] == 'L' ? 0 : 1 / 1.05f}); }

    Ref<HeroBase> Meet(const std::string& name) {
        const Ref<HeroBase> hero = New<HeroBase>();
        hero->originalName = name;
        hero->maxHP = hero->hitPoints = 5;
        hero->waiting = true;
        game.database._heroBaseCollection.Add(hero);
        return hero;
    }
    // Of those that can be pressed
    std::string Offered() const {
        // Names come in the order of the buttons, each followed by a space, so an expected text
        // ends in one. Buttons that are shown but cannot be pressed are left out.
        std::string names;
        for (int i = 4; i < panel->ChildCount(); ++i) if (panel->Child(i)->Get<Button>()->interactable) names += panel->Child(i)->Child(0)->name + " ";
        return names;
    }
    // Finds buttons that cannot be pressed as well, and gives an empty handle if there is none of
    // that name.
    Handle<Object> Picture(const std::string& name) const {
        for (int i = 4; i < panel->ChildCount(); ++i) if (panel->Child(i)->Child(0)->name == name) return panel->Child(i)->Child(0);
        return {};
    }
    // The post made last is the current kiosk, the one a pressed hero is sent to. A record or a
    // list entry that is there after Add is kept, not doubled.
    KioskController& Post(const char* name = "post") {              // its record is found by its name
        KioskController& post = game.Add<KioskController>(name, Scene().object);
        if (!post.kioskBase) post.kioskBase = New<KioskBase>();
        post.skillToAdvance = "Stealth";
        if (!Scene().allKiosks.Contains(post)) Scene().allKiosks.Add(post);
        party.currentKiosk = post;
        return post;
    }
};

TEST_F(PartyChoicesTest, ButtonsStandInRows) {
    for (int i = 0; i < 8; ++i) Meet("Hero " + std::to_string(i));         // beside Kara
    party.PopulateCharacterChocies("");
    ASSERT_EQ(panel->ChildCount(), 4 + 9);
    // The minus binds first and integer division cuts toward zero: button 3 gives -3 / 4 = 0,
    // button 5 gives -5 / 4 = -1 and stands at x 1, y -1.
    for (int i = 0; i < 9; ++i) EXPECT_LT(Distance(Vec2(panel->Child(4 + i)->Position()), Vec2(float(i % 4), float(-i / 4))), 0.001f) << i;
    EXPECT_EQ(Time::scale, 0);
    EXPECT_TRUE(panel->IsActive() && Scene().disableAllClicking && Scene().clickingDeactivated);
    party.CloseCharacterSelect();
    EXPECT_EQ(Time::scale, 1);
    EXPECT_FALSE(panel->IsActive() || Scene().disableAllClicking || Scene().clickingDeactivated);
    EXPECT_EQ(panel->ChildCount(), 4);
}

TEST_F(PartyChoicesTest, OffersThoseWhoCanTrain) {
    Meet("Mage")->mySpells.Add(New<SpellBase>());
    Meet("Thief");
    Meet("Stone")->entityState = New<EntityState>();
    game.database._heroBaseCollection.Last()->entityState->petrified = true;
    Meet("Away")->waiting = false;
    KioskController& post = Post();
    // The argument names who is at the post already. Stone is petrified and Away is not waiting,
    // so of the four met here the mage remains.
    party.PopulateCharacterChocies("Thief");
    EXPECT_EQ(Offered(), "Mage ") << "Kara is the last one who travels, the thief trains here already";
    game.AddHero("Brom");
    party.PopulateCharacterChocies("");
    EXPECT_EQ(Offered(), "Kara Mage Thief Brom ");
    Meet("Zezu");
    post.skillToAdvance = "OneHandedWeapons";
    party.PopulateCharacterChocies("");
    EXPECT_EQ(Offered(), "Kara Mage Thief Brom ") << "a dog holds no sword";
    game.database._heroBaseCollection.RemoveAt(game.database._heroBaseCollection.Count() - 1);
    post.setSpell = true;
    party.PopulateCharacterChocies("");
    EXPECT_EQ(Offered(), "Mage ");
    Scene().inCombat = true;
    // Outside combat a call fills the panel anew even while clicks are blocked, in combat it then
    // changes nothing. Once both flags are cleared, the waiting heroes are offered, and setSpell
    // no longer keeps out the thief, who has no spells.
    party.PopulateCharacterChocies("");
    EXPECT_EQ(Offered(), "Mage ") << "while a choice is open there is no other";
    Scene().disableAllClicking = Scene().clickingDeactivated = false;
    party.PopulateCharacterChocies("");
    EXPECT_EQ(Offered(), "Mage Thief ");
    EXPECT_EQ(party.trainingTextTitle->text, "Select a Character to Swap with");
}

TEST_F(PartyChoicesTest, SomebodyMakesRoom) {
    Join("Reziri");
    Join("Zezu");
    party.PopulateSwapChocies();
    EXPECT_EQ(Offered(), "Kara Zezu ") << "the story is about the first hero";
    const Handle<Object> guest = Scene().spawnEntities->SpawnCharacter("Veriviv", {3, 3});
    Record().AddHero("Veriviv", guest->Get<EntityController>()->entityState, {3, 3});
    game.AddAlert();
    party.tempInvited = guest;
    party.inviteReplace = true;
    // With inviteReplace set, the picture names the one who leaves. Zezu goes and the guest joins
    // in the last slot as a new object, while the one that stood in the scene and its entry in the
    // record disappear.
    party.AssignCharacterToKiosk(Picture("Zezu"));
    game.Frames();
    EXPECT_EQ(party.partyMembers.Count(), 3);
    EXPECT_EQ(party.partyMembers[2]->name, "Veriviv");
    EXPECT_TRUE(IsInOrder());
    EXPECT_FALSE(guest);
    EXPECT_FALSE(Record()._lookup_heroNames.Contains("Veriviv"));
    EXPECT_FALSE(party.inviteReplace || panel->IsActive());
}

TEST_F(PartyChoicesTest, AHeroStaysBehindToTrain) {
    EntityStats& mage = Join("Veriviv");
    KioskController &former = Post("former"), &post = Post();
    former.kioskBase->characterAssigned = "Veriviv";
    post.object.SetPosition({12.7f, -3.4f});
    const Handle<Object> picture = Object::Make("Veriviv");
    party.allCharacterStats[0]->hitPoints = 0;
    party.AssignCharacterToKiosk(picture);
    EXPECT_EQ(post.kioskBase->characterAssigned, "") << "Kara needs her";
    party.allCharacterStats[0]->hitPoints = 5;

    post.setSpell = true;
    // Where a spell is taught, the first press only swaps the heroes on the panel for this hero's
    // spells. The second carries hero and spell in one name, and only then does she leave the
    // party and her former post.
    party.AssignCharacterToKiosk(picture);
    EXPECT_EQ(post.kioskBase->characterAssigned, "");
    EXPECT_EQ(former.kioskBase->characterAssigned, "Veriviv") << "nothing is decided yet";
    const std::string spell = mage.skillsHolder->mySpells[0]->skillName;
    ASSERT_TRUE(Picture("Veriviv/Spell/" + spell));
    party.AssignCharacterToKiosk(Picture("Veriviv/Spell/" + spell));
    EXPECT_EQ(party.partyMembers.Count(), 1);
    EXPECT_EQ(post.kioskBase->characterAssigned, "Veriviv");
    EXPECT_EQ(post.kioskBase->mySkillName, spell);
    EXPECT_GT(post.kioskBase->neededForAdvancement, 0);
    EXPECT_EQ(former.kioskBase->characterAssigned, "");
    const int place = Record()._lookup_heroNames.IndexOf("Veriviv");
    ASSERT_GE(place, 0);
    // The hero is recorded where the post stands, with the fraction cut off toward zero: 12.7
    // becomes 12 and -3.4 becomes -3, not -4.
    EXPECT_EQ(Record()._lookup_heroLocX[place], 12);
    EXPECT_EQ(Record()._lookup_heroLocY[place], -3);
}

// ---- Monsters

TEST_F(PartyChoicesTest, SummonsWhatTheCasterCanCall) {
    struct Kind { const char* name; int level; const char* type; bool isBoss, needsWater; float known; };
    for (const Kind& kind : {
        Kind{"rat_1-1",        6, "Vermin",   false, false, 1},
        Kind{"wolf_1-1",       6, "Animal",   false, false, 1},
        Kind{"bear_1-1",       7, "Animal",   true,  false, 1},
        Kind{"dragon_1-1",    15, "Animal",   false, false, 1},
        Kind{"shark_1-1",      3, "Animal",   false, true,  1},
        Kind{"ghost_1-1",      3, "Undead",   false, false, 1},
        Kind{"owl_1-1",        3, "Animal",   false, false, 0.5f},
        Kind{"slime_drop_1-1", 3, "Slime",    false, false, 1},
    }) {
        const Ref<MonsterBase> monster = New<MonsterBase>();
        monster->monsterName = kind.name;
        monster->monsterLvl = kind.level;
        monster->monsterType.Add(kind.type);
        monster->isBoss = kind.isBoss;
        monster->needsWater = kind.needsWater;
        monster->monsterTraits.Add(New<TraitBase>());
        monster->monsterTraits[0]->amountKnown = kind.known;
        game.database._knownMonsters.Add(monster);
    }
    const Handle<Object> field = Object::Make("battle", Scene().object);
    field->SetActive(false);
    CombatCycler& battle = *field->Add<CombatCycler>();
    battle.combatAbilities = field->Add<CombatAbilities>();
    battle.waterPresence = Object::Make("water");
    battle.waterPresence->SetPosition({0, 30});
    battle.currentEntityStats = *party.allCharacterStats[0];
    Scene().combatCycler = battle;
    EntityStats& caster = *party.allCharacterStats[0];
    caster.totalSPI = 16;                           // tier 4
    caster.totalMND = 12;
    caster.totalManaPoints = 100;

    // The first list says what to call, the second what to leave out. The number before a name is
    // its cost in mana: the wolf takes 6 levels * 8 = 48, the bear as a boss 7 * 32 = 224. With
    // 100 mana the bear is shown but cannot be pressed.
    party.PopulateMonsterChoicesCombat({"Any"}, {"Undead", "Vermin"});
    EXPECT_EQ(panel->ChildCount(), 4 + 3);
    EXPECT_EQ(Offered(), "48/SummonMonster/wolf_1-1/Any ");
    EXPECT_TRUE(Picture("224/SummonMonster/bear_1-1/Any"));
    caster.totalManaPoints = 1000;
    party.PopulateMonsterChoicesCombat({"Any"}, {"Undead", "Vermin"});
    EXPECT_EQ(Offered(), "48/SummonMonster/wolf_1-1/Any 224/SummonMonster/bear_1-1/Any ") << "the dragon is beyond her";
    // Called as Vermin, a monster costs 12 a level instead of 8: 6 * 12 = 72 for the rat, 3 * 12 =
    // 36 for the slime, which counts as vermin although its type is Slime.
    party.PopulateMonsterChoicesCombat({"Vermin"}, {"Undead"});
    EXPECT_EQ(Offered(), "72/SummonMonster/rat_1-1/Vermin 36/SummonMonster/slime_drop_1-1/Vermin ");
    battle.waterPresence->SetPosition({2, 3});
    party.PopulateMonsterChoicesCombat({"Any"}, {"Undead", "Vermin"});
    EXPECT_TRUE(Picture("24/SummonMonster/shark_1-1/Any"));
}

TEST_F(PartyChoicesTest, TheBestiaryShowsEveryKind) {
    // The kinds come from the sprites, and their records are looked up by name: slime_1 finds
    // slime_1-1, while the cave rat has no record and becomes a question mark.
    for (const char* name : {"cave_rat_1", "slime_1"}) game.tracker.spriteCollections->allEnemySprites.Add(SpritesOf(std::string("Characters/") + name + "_atlas_1")[0]);
    const Ref<MonsterBase> slime = New<MonsterBase>();
    slime->monsterName = "slime_1-1";
    slime->kills = 1;
    game.database._knownMonsters.Add(New<MonsterBase>());
    game.database._knownMonsters[0]->monsterName = "wolf_1-1";
    game.database._knownMonsters.Add(slime);
    party.PopulateMonsterChoices();
    EXPECT_TRUE(Picture("temp/Monster/?"));
    EXPECT_EQ(Offered(), "temp/Monster/slime_1-1 ");
    party.PopulateMonsterChoicesVevura();
    EXPECT_EQ(panel->ChildCount(), 5) << "one kind was ever killed";

    game.ui.monsterStatisticsUIElements = {Object::Make("bestiary")};
    Object::Make("page", game.ui.monsterStatisticsUIElements[0]);
    party.PreSpawnMonster(Picture("temp/Monster/slime_1-1"));
    EXPECT_EQ(game.variables.myVariables->monsterLoreIndex, 1);
    EXPECT_FALSE(panel->IsActive());
}

} // namespace
