/*
 * Plays through the devices of the game's own scenes: levers, doors, secrets, jars, chests,
 * animals and training posts. Travel brings the party to a scene, clicks and presses work the
 * widgets as a player would, and frames pass until something has come of it. The checks mostly
 * read the records behind the objects, since these outlast a visit while the objects are made
 * anew. Party, progress and clock are shared by the whole game, so a test sets what it depends on
 * before it travels or waits.
 */
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/Belongings.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/Things.h"
#include "story/BookController.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "tests/world/OnFoot.h"
#include "ui/Bag.h"
#include "ui/InfoController.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"

namespace {

constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";
constexpr const char* vale = "outdoor_Zezivarod_Vale";
constexpr const char* shelter = "underground_RenaultsShelter";
constexpr const char* town = "town_Dizaruz_indoors";

struct Devices : OnFoot {
    // Things in satchels count as well as those in the bag, so the number stays the same when
    // something is packed away.
    static int Held(const char* item) { return Parser::GetItemNumberInGroupInvAndChests(item); }
    // The list may hold handles whose creature is gone, and these are passed over. Since a
    // reference is returned, a missing name throws.
    static EntityController& Creature(std::string_view name) {
        for (const Handle<EntityController>& it : Scene().allEntities) if (it && it->object.name == name) return *it;
        throw Missing(std::string(name) + " is missing");
    }
    // From the bag into its satchel
    static void Pack(const char* name) {
        const PartyController& party = Party();
        const Handle<Object> thing = Belongings::Find(name);
        // Taken before the exchange, because afterwards the thing has another parent and another
        // index.
        const int place = thing->SiblingIndex();
        for (int i = 0; i < party.inventoryItems.Count(); ++i) {
            if (!party.inventoryItems[i]->chest) continue;
            // The children of the holder are in the same order as inventoryItems, so the index of
            // the record finds the object.
            StashController& satchel = *party.inventoryHolder->Child(i)->Get<StashController>();
            satchel.stashBase->locked = false;
            // If no place is blank, the first one is used, and what lay there moves into the bag.
            const Handle<Object> blank = Shown().Bags().FindBlankSlotInSharedInv(satchel.itemContainer), free = blank ? blank : satchel.itemContainer->Child(0);       // by chance it is full
            const int inside = free->SiblingIndex();
            Shown().Bags().SendItemToSharedInventory(free, thing, Things::RecordOf(thing));
            party.inventoryItems[place] = Things::RecordOf(free);
            satchel.stashBase->myItems[inside] = Things::RecordOf(thing);
            satchel.itemsInContainer[inside] = thing;
            return;
        }
    }
    // Presses the post beside the leader, unless a choice is open already, and then a picture.
    void Train(const char* post, std::string_view picture) {
        const Object& choice = *Shown().charSelectMenu;
        if (!choice.IsActive()) Play::ClickOn(Vec2(Find<KioskController>(post).object.Position()) + Vec2(0, 1));
        // The pictures start at the fifth child, and their names are those of their own first
        // children.
        for (int i = 4; i < choice.ChildCount(); ++i) if (choice.Child(i)->Child(0)->name == picture) return Press(*choice.Child(i));
        ADD_FAILURE() << picture << " is not offered";
    }
    // Counts only those who stand in the scene's own container. Members of the party are not among
    // them, so a hero who travels along counts as 0.
    static int Bodies(std::string_view hero) {
        int count = 0;
        for (const Handle<Object>& body : Scene().containerDataHandler->heroContainerTransform->Children()) count += body->name == hero;
        return count;
    }
    // Each name is followed by a blank, the last one too, as the expected texts have it.
    static std::string Travellers() {
        std::string names;
        for (const Handle<Object>& member : Party().partyMembers) names += member->name + " ";
        return names;
    }
    // It stays where it is, beside the leader.
    EntityController& Meet(const char* name) {
        EntityController& it = Creature(name);
        it.moves = false;
        it.movementList.Clear();
        it.object.SetPosition(Leader().object.Position() + Vec3(1, 0));
        it.pos = it.object.Position();
        stage.Frames(2);
        Play::ClickOn(Vec2(it.object.Position()));
        return it;
    }
};

TEST_F(Devices, SleepersHuntOnceSomebodyWakesThem) {
    Travel(caverns, {17, -16});
    // Toggled only when it is out, since toggling would otherwise put it out.
    if (!Tracker::ST->toggleLight->torchStatus) Tracker::ST->toggleLight->ToggleTorch(false);
    const EntityState& bat = *Creature("cave_bat_1-1/a").entityState;
    // At x = 15 the bat sleeps on for 200 frames, and one tile nearer it wakes.
    ClickOn({15, -16});
    stage.Frames(200);
    EXPECT_TRUE(bat.sleeping) << "whoever keeps away does not wake it";
    ClickOn({14, -16});
    EXPECT_TRUE(WaitFor(200, [&] { return !bat.sleeping; }));
    EXPECT_TRUE(WaitFor(1800, [&] { return bat.pursuing; }));
    Look("hunted");
    Leader().myEntityController->hideMod = 1000;
    EXPECT_TRUE(WaitFor(900, [&] { return !bat.pursuing; })) << "nobody is to be seen any more";

    // Taken back, so that it cannot bear on what the moth does.
    Leader().myEntityController->hideMod = 0;
    Travel(vale, {40, 17});
    const EntityController& moth = Creature("lamp_moth_1-1/a");
    const auto shines = [&] { return moth.enhanceLight->object.IsActive(); };
    EXPECT_TRUE(WaitFor(300, [&] { return moth.entityState->sleeping && !shines(); })) << "by day";
    Look("moth");
    Clock().currentTimeOfDay = 0.9f;
    EXPECT_TRUE(WaitFor(600, [&] { return !moth.entityState->sleeping && shines(); })) << "at night";
    Look("moth_awake");
}

TEST_F(Devices, ALeverOpensTheMinersStore) {
    Travel(caverns, {48, -12});
    DoorController& gate = Find<DoorController>("Miners' gate");
    ToggleController& lever = Find<ToggleController>("Lever of the miners");
    const int gold = Party().goldCoins;
    Leader().object.SetPosition({52, -16, -1});
    Leader().pos = Leader().object.Position();
    stage.Frames(60);                                           // until the camera is there, too
    Play::ClickOn(Vec2(lever.object.Position()));
    // A click from afar only sends the leader on his way. The lever is worked when he arrives,
    // which is what the wait below is for.
    EXPECT_FALSE(lever.toggleBase->toggleState) << "nobody is there yet";
    WaitFor(600, [&] { return !Leader().WalksToAct(); });
    EXPECT_TRUE(lever.toggleBase->used);
    EXPECT_EQ(Party().goldCoins, gold + 1);
    stage.Frames(10);
    EXPECT_TRUE(gate.doorBase->open);
    EXPECT_FALSE(Leader().actionWalkLock);
    Look("lever");
    // The way goes in short steps, each to a spot that has come into the light by then.
    for (float y : {-18, -22, -24}) ClickOn({50, y});           // nobody walks where it is dark
    EXPECT_EQ(Vec2(Leader().object.Position()), (Vec2{50, -24}));
    Look("store");
    ClickOn(Find<StashController>("Miners' pail").object);
    Press("Container/Take All");
    EXPECT_EQ(Held("Bucket"), 2);

    // The scene is built again, so lever and gate are looked up anew. What they show comes from
    // the records.
    Travel(caverns, {53, -36});
    EXPECT_TRUE(Find<ToggleController>("Lever of the miners").toggleBase->used);
    EXPECT_TRUE(Find<DoorController>("Miners' gate").doorBase->open) << "it stays as it was left";
    ClickOn(Find<ToggleController>("Drip cap 1").object);
    ASSERT_TRUE(IsOn(Shown().exchangeController));
    // The game stands still while the exchange is open and must run again once it is over.
    EXPECT_EQ(Time::scale, 0);
    Look("drip_cap");
    // One of the two buckets is used up and one sap is gained.
    Press("Windows/Exchange/Choices/Harvest");
    EXPECT_EQ(Held("Bucket"), 1);
    EXPECT_EQ(Held("Glow Sap"), 1);
    EXPECT_EQ(Time::scale, 1);
    ClickOn(Find<ToggleController>("Drip cap 1").object);
    EXPECT_FALSE(IsOn(Shown().exchangeController)) << "it is dry";
}

TEST_F(Devices, AWallTurnsOutToBeNone) {
    Travel(caverns, {17, -20});
    SecretController& wall = Find<SecretController>("Wall behind the roost");
    // The wall is made practically impossible to find, so that the leader cannot discover it by
    // himself while the click on the rock is being checked. The real difficulty is kept and put
    // back below.
    const float difficulty = std::exchange(wall.difficulty, 1000);
    Leader().object.SetPosition({12, -15, -1});
    Leader().pos = Leader().object.Position();
    stage.Frames(60);
    Look("roost");
    ClickOn({10, -10});
    EXPECT_LT(Leader().object.Position().y, -12) << "it is rock, for all that anybody knows";
    wall.difficulty = difficulty;
    // Nobody clicks to find it. It is discovered while the leader stands nearby, so the wait is
    // long.
    ASSERT_TRUE(WaitFor(9000, [&] { return wall.thisSecret->found; }));
    stage.Frames(30);
    Look("roost_open");
    ClickOn({10, -10});
    ClickOn(Find<StashController>("Sack behind the roost").object);
    EXPECT_TRUE(Shown().stashIsOpen);
    Look("grotto");
}

// What it sets off waits until the chest is closed. Whatever closes that, the Codex has its say first.
TEST_F(Devices, NobodySavesBeforeTheCodexHasSpoken) {
    Travel(shelter, {8, 21});
    HearOut();
    ClickOn(Find<StashController>("Chest by the desk").object);
    ASSERT_TRUE(Shown().stashIsOpen);
    Press(Shown().Bags().stashSlots[0]->object);
    Press("Container/Take");
    ASSERT_TRUE(Progress().gotCodex);
    const Files::Path saved = Saved().GetLoadPath(Database::quickSave);
    // An earlier quick save would look like a new one, so it is removed first.
    Files::Delete(saved);
    // Pressed twice, so that a save held back at the first press does not get through at the
    // second.
    for (int i = 0; i < 2; ++i) {
        InputEvents::Press(KeyCode::F5);
        stage.Frames(2);
        InputEvents::Release(KeyCode::F5);
        stage.Frames(2);
    }
    // Waits for a save that may still be under way, or the file could appear after the check.
    Saved().FinishSaving();
    EXPECT_FALSE(Files::Exists(saved));
    stage.Frames(30);
    HearOut();
    EXPECT_TRUE(Quests::Held("The Book"));
    // The option is still pending at this moment, and saving must not lose it.
    Saved().SaveSlot(2);
    EXPECT_TRUE(Progress().bookTeleportOption) << "a button still on its way is the party's already";
}

TEST_F(Devices, NobodyLooksThroughAClosedDoor) {
    Travel(shelter, {14, 28});
    const Tilemap& fog = *Scene().fogBlockerTilemap;
    // A cell is seen when the fog has no tile there.
    const auto isSeen = [&](Vec2 place) { return !fog.HasTile(fog.CellAt(place)); };
    DoorController& door = Find<DoorController>("Door of the last room");
    stage.Frames(120);
    Look("door_shut");
    EXPECT_TRUE(isSeen(door.object.Position()));
    // The door itself is seen but nothing behind it, not even the tile next to it.
    for (const Vec2 inside : {Vec2{17, 28}, Vec2{18, 28}, Vec2{18, 29}}) EXPECT_FALSE(isSeen(inside)) << inside.x << " " << inside.y;
    door.OpenCloseDoor();
    stage.Frames(60);
    Look("door_open");
    EXPECT_TRUE(isSeen({17, 28}));
    EXPECT_TRUE(isSeen({18, 28}));
}

TEST_F(Devices, TheOldLampLightsForWhoeverComesWithATorch) {
    Tracker::ST->toggleLight->torchStatus = false;
    Travel(caverns, {51, -14});
    ClickOn({49, -12});
    stage.Frames(200);
    // The key stones may not be there at all yet, so this is asked before looking at the first.
    EXPECT_FALSE(Progress().keyStones && Progress().keyStones[0]);
    Look("lamp_dark");
    // The leader stays where he is. Lighting the torch beside the lamp is enough, without another
    // click.
    Tracker::ST->toggleLight->torchStatus = true;
    stage.Frames(200);
    ASSERT_TRUE(Progress().keyStones);
    EXPECT_TRUE(Progress().keyStones[0]);
    Look("lamp_lit");
}

TEST_F(Devices, TheCowIsMilkedAndTheLambFollows) {
    Travel(vale, {28, 9});
    GF::AddWeakItem("Special/bucket_1-1");
    Pack("Bucket");                                             // what is needed is found wherever it lies
    Meet("cow_1-1/a");
    ASSERT_TRUE(IsOn(Shown().exchangeController));
    Look("cow");
    Press("Windows/Exchange/Choices/Harvest");
    EXPECT_EQ(Held("Bucket"), 0);
    EXPECT_EQ(Held("Bucket of Milk"), 1);
    Press("Windows/Exchange/Close");
    EXPECT_EQ(Time::scale, 1);

    GF::AddWeakItem("Food/apple_1-1");
    // The party may have apples already, so the number is compared and not fixed.
    const int apples = Held("Apple");
    Pack("Apple");
    EntityController& lamb = Meet("lamb_1-1/a");
    Look("lamb");
    // Giving costs one apple, brings one tuft of wool and makes the lamb the pet. The window
    // closes by itself.
    Press("Windows/Exchange/Choices/Give");
    EXPECT_EQ(Held("Apple"), apples - 1);
    EXPECT_EQ(Held("Tuft of Wool"), 1);
    EXPECT_EQ(Progress().petName, "lamb_1-1/a");
    EXPECT_FALSE(IsOn(Shown().exchangeController)) << "it would cover what comes of it";
    Look("lamb_follows");
    // Meet had stopped it, and it could not follow otherwise.
    lamb.moves = true;
    ClickOn({33, 9});
    ClickOn({35, 9});
    EXPECT_TRUE(WaitFor(600, [&] { return lamb.object.Position().x > 32; })) << "it goes where the leader was";

    Pack("Tuft of Wool");
    Meet("lamb_1-1/a");
    // The same button now sends the pet away, and doing so costs the tuft of wool.
    EXPECT_EQ(Shown().exchangeController->Child("Choices")->Child("Give")->Child("Text")->Get<TextGraphic>()->text, "Dismiss");
    Press("Windows/Exchange/Choices/Give");
    EXPECT_EQ(Held("Tuft of Wool"), 0);
    EXPECT_FALSE(Progress().hasPet);
    EXPECT_TRUE(IsSaid("Leaving Lamb"));
}

TEST_F(Devices, ATimidOwlFliesAwayForGood) {
    QuestPhaseBase& daylight = *Quests::Held("Seeking The Light")->phases[0];
    daylight.completed = daylight.finalized = true;             // no stranger to Odvar, who would call
    Travel(vale, {21, 14});
    // A handle and not a reference, because the owl is destroyed on the way. The loop ends as soon
    // as the handle is empty.
    const Handle<EntityController> owl = Creature("little_owl_1-1/a");
    for (int steps = 0; steps < 60 && owl; ++steps) {
        // The leader is put two tiles below the owl again and again, since it keeps moving away
        // from him.
        Leader().object.SetPosition(owl->object.Position() - Vec3{0, 2});
        Leader().pos = Leader().object.Position();
        stage.Frames(30);
    }
    EXPECT_FALSE(owl);
    Travel(caverns, {15, -35});
    Travel(vale, {21, 14});
    EXPECT_FALSE(Object::FindActive("little_owl_1-1/a"));
    // The hare shows that the scene has its animals again and that only the owl stays away.
    EXPECT_TRUE(Object::FindActive("hare_1-1/a"));
}

TEST_F(Devices, SheepAreDrivenIntoTheFold) {
    Quests::Give(Quests::Authored("Counting Sheep"), false, false);
    Travel(vale, {21, 6});
    Look("fold");
    EntityController& sheep = Creature("sheep_1-1/a");
    sheep.object.SetPosition({19.5f, 6, -1});
    sheep.pos = sheep.object.Position();
    const auto away = [&] { return Distance(Vec2(sheep.object.Position()), Vec2(Leader().object.Position())); };
    const float before = away();
    stage.Frames(120);
    EXPECT_GT(away(), before) << "it walks away from whoever comes";
    // Stands a sheep still at the given x. It must neither flee nor walk, or it would leave its
    // place before it is counted.
    const auto put = [&](const char* name, float x) {
        EntityController& one = Creature(name);
        one.canFlee = one.moves = false;
        one.fleeBalance = 0;
        one.movementList.Clear();
        one.object.SetPosition({x, 6, -1});
        one.pos = one.object.Position();
    };
    float x = 13;
    // The four go to x = 13, 14, 15 and 16, inside the fold.
    for (const char* name : {"sheep_1-1/a", "sheep_1-1/b", "sheep_1-1/c", "sheep_1-1/d"}) put(name, x++);
    for (const bool isIn : {false, true}) {
        // At 19.5 the fifth is still outside and the quest stays open, and at 18 it is inside and
        // the quest is completed.
        put("sheep_1-1/e", isIn ? 18.f : 19.5f);
        stage.Frames(90);
        EXPECT_EQ(Quests::Held("Counting Sheep")->completed, isIn) << "who drives them stands before the gate, and the last one goes through";
    }
    Look("counted");
}

TEST_F(Devices, SomebodyStaysWithTheStrawMan) {
    Travel(vale, {28, 4});
    Play::ClickOn({28, 3});
    stage.Frames(2);
    const Handle<Object> choice = Shown().object.Child("Windows")->Child("Choice");
    ASSERT_TRUE(IsOn(choice));
    Look("straw_man");
    // The last entry of the choice is the one that has somebody stay.
    Press(*choice->Child(choice->ChildCount() - 1));
    EXPECT_EQ(Party().partyMembers.Count(), 2);
    // The post is at (28, 3), and the pupil's place is one tile below.
    EXPECT_TRUE(WaitFor(300, [] { const Handle<Object> pupil = Object::FindActive("Veriviv"); return pupil && Vec2(pupil->Position()) == Vec2{28, 2}; })) << "she trains below it";
    ASSERT_EQ(Variables().kioskSliders.Count(), 1);
    EXPECT_TRUE(Variables().kioskSliders[0]->object.IsActiveInScene());
    Look("training");
    stage.Frames(3600);
    EXPECT_EQ(Vec2(Object::FindActive("Veriviv")->Position()), Vec2(28, 2)) << "and stays there";

    // Whoever waits elsewhere comes to take the turn.
    HeroBase& far = *Parser::GetHeroBase(Saved()._heroBaseCollection, "Zudero");
    // He has joined but waits somewhere else, so he has no body in this scene and must be brought
    // here.
    far.waiting = far.hasJoined = true;
    far.maxHP = far.hitPoints = 20;
    ASSERT_FALSE(Object::FindActive("Zudero"));
    Party().currentKiosk->kioskBase->characterAssigned = "Veriviv";
    // Who is meant is told by the name of the object, so a bare one does instead of a picture.
    const Handle<Object> face = Object::Make("Zudero");
    Party().AssignCharacterToKiosk(face);
    EXPECT_TRUE(WaitFor(300, [] { const Handle<Object> pupil = Object::FindActive("Zudero"); return pupil && Vec2(pupil->Position()) == Vec2{28, 2}; }));
    EXPECT_EQ(Party().currentKiosk->kioskBase->characterAssigned, "Zudero");
    stage.Frames(10);
    Play::ClickOn({28, 3});
    stage.Frames(10);
    EXPECT_TRUE(IsOn(choice)) << "the sign over his head hides no post";
}

// Where the leader stood when the game was saved
TEST_F(Devices, APailShutsNobodyIn) {
    Travel(vale, {27, 4});
    // The leader and the pail share a tile. The test is only worth something if that is so, which
    // is why it is asserted.
    ASSERT_EQ(Vec2(Leader().object.Position()), Vec2(Find<StashController>("Pail by the haystack").object.Position()));
    InputEvents::Press(KeyCode::RightArrow);
    stage.Frames(60);
    InputEvents::Release(KeyCode::RightArrow);
    EXPECT_GT(Leader().object.Position().x, 28);
}

// In town these three have no place to wait: whoever makes room goes home. But the party never travels on without Reziri.
TEST_F(Devices, APostHoldsOnePupil) {
    Progress().canTrainWeapons = true;
    Travel(town, {-31, 10});
    Play::Press(*Shown().buttonLineUp[4]);
    EXPECT_TRUE(Tracker::ST->cameraController->cameraIsZoomed);
    const HeroBase& veriviv = *Parser::GetHeroBase(Saved()._heroBaseCollection, "Veriviv");
    const float before = Parser::GetSkillBase(veriviv.mySkills, "RangedWeapons")->skill_Progress;
    struct Turn { const char *pupil, *party; };
    // Veriviv takes the post and leaves the party. Reziri relieves her, and Veriviv goes home.
    // Then Veriviv relieves Reziri, who returns to the party at the end of the line.
    for (const Turn& turn : {Turn{"Veriviv", "Reziri Zezu "}, {"Reziri", "Zezu "}, {"Veriviv", "Zezu Reziri "}}) {
        SCOPED_TRACE(turn.party);
        Train("Shooting post", turn.pupil);
        stage.Frames(60);
        KioskBase& post = *Find<KioskController>("Shooting post").kioskBase;
        EXPECT_EQ(post.characterAssigned, turn.pupil);
        EXPECT_EQ(Travellers(), turn.party);
        // The comparison gives 1 for the pupil and 0 for the other, so nobody stands there twice
        // or lingers after being relieved.
        for (const char* hero : {"Veriviv", "Reziri"}) EXPECT_EQ(Bodies(hero), hero == std::string(turn.pupil)) << hero;
        // Set after each turn and credited when the pupil is relieved. Veriviv has been relieved
        // once by the end, so she gains 3, and the time of her second turn is still open.
        post.growthTimerRealtime = 3;
    }
    EXPECT_FALSE(Tracker::ST->cameraController->cameraIsZoomed) << "he saw so far, and no longer leads";
    EXPECT_FLOAT_EQ(Parser::GetSkillBase(veriviv.mySkills, "RangedWeapons")->skill_Progress, before + 3);
}

// Wherever somebody is called to, it was there alone, and loses nothing.
TEST_F(Devices, NobodyTrainsInTwoPlaces) {
    Progress().canTrainWeapons = true;
    Travel(town, {-31, 10});
    Party().AddNewMemberToParty("Rezuzov", false, "", false);
    Party().RemoveCharacterFromScene("Rezuzov");
    // Dismissing works on whoever is being talked to, so this must be set before.
    Shown().currentTalker = Party().partyMembers.Last();
    Party().DismissCharacter();
    stage.Frames(5);
    EXPECT_EQ(Bodies("Rezuzov"), 1) << "in the Town Hall";
    Travel(vale, {28, 4});
    Train("Straw man", "Rezuzov");
    Travel(town, {-31, 10});
    EXPECT_EQ(Bodies("Rezuzov"), 0);
    const SkillBase& sword = *Parser::GetSkillBase(Parser::GetHeroBase(Saved()._heroBaseCollection, "Rezuzov")->mySkills, "OneHandedWeapons");
    const float before = sword.skill_Progress;
    // The straw man is in another scene, so its record is reached through the progress. The time
    // there, 2, must be credited when she or he is called away to the shooting post.
    Named::Last(Progress().allKiosks, &KioskBase::myKioskName, "Straw man")->growthTimerRealtime = 2;
    Train("Shooting post", "Rezuzov");
    stage.Frames(5);
    EXPECT_EQ(Bodies("Rezuzov"), 1);
    EXPECT_FLOAT_EQ(sword.skill_Progress, before + 2);
    Travel(vale, {28, 4});
    EXPECT_EQ(Bodies("Rezuzov"), 0);
}

// Also to somebody who has to come from another place
TEST_F(Devices, ALecternTeachesSpells) {
    Progress().canTrainSpells = true;
    Travel(vale, {28, 4});
    Train("Straw man", "Veriviv");
    Travel(town, {-10, 16});
    // This only picks the pupil. The choice stays open and shows the spells, which is why the
    // second call does not click the lectern again.
    Train("Lectern", "Veriviv");
    InputEvents::MovePointer(Shown().charSelectMenu->Children().Last()->Position());
    const Handle<TextGraphic> note = Tracker::ST->floatingText2;
    EXPECT_TRUE(WaitFor(90, [&] { return note->object.IsActiveInScene(); }));
    EXPECT_EQ(note->text, "Heal");
    Look("spells");
    Train("Lectern", "Veriviv/Spell/Heal");
    EXPECT_EQ(Party().partyMembers.Count(), 2);
    const SpellBase& spell = *Parser::GetSpellBase(Parser::GetHeroBase(Saved()._heroBaseCollection, "Veriviv")->mySpells, "Heal");
    const float before = spell.skill_Lvl;
    // Looks the lectern up each time, since travelling away and back makes a new one.
    const auto progress = [&] { return Find<KioskController>("Lectern").mySlider->value; };
    Find<KioskController>("Lectern").kioskBase->growthTimerRealtime = 1;
    Travel(vale, {28, 4});
    Travel(town, {-10, 16});
    stage.Frames(5);
    EXPECT_GT(progress(), 0);
    Look("lectern");
    Find<KioskController>("Lectern").kioskBase->growthTimerRealtime = 99;
    // Growing is what credits the time spent. However far the 99 goes beyond what is needed, the
    // spell gains one level.
    Scene().GrowPlants(0, false);
    EXPECT_EQ(spell.skill_Lvl, before + 1);
}

TEST_F(Devices, BeansGrowBackAndSayWhen) {
    Travel(vale, {22, 8});
    StashController& beans = Find<StashController>("Beans 0");
    const int before = Held("Beans");                           // by chance
    ClickOn(beans.object);
    Press("Container/Take All");
    EXPECT_EQ(Held("Beans"), before + 2);
    EXPECT_EQ(beans.mySpriteRenderer->sprite, beans.emptySprite);
    stage.Frames(30);
    Look("beans");
    EXPECT_TRUE(beans.myTimer);
}

// A jar that breaks takes those beside it along.
TEST_F(Devices, TwelveJarsLightALamp) {
    Travel(shelter, {9, 21});
    Look("jars");
    // Only three of the twelve are struck, and the others must break along with them.
    for (const int i : {0, 4, 7}) {
        ToggleController& jar = Find<ToggleController>(("Jar " + std::to_string(i)).c_str());
        // For jars 0 and 4 the leader stands below, for jar 7 to the right of it.
        Leader().object.SetPosition(jar.object.Position() + Vec3(i < 7 ? 0 : 1, i < 7 ? -1 : 0));
        Leader().pos = Leader().object.Position();
        stage.Frames(30);
        Play::ClickOn(Vec2(jar.object.Position()));
        EXPECT_TRUE(jar.toggleBase->used) << i;
        stage.Frames(60);
    }
    for (int i = 0; i < 12; ++i) EXPECT_TRUE(Find<ToggleController>(("Jar " + std::to_string(i)).c_str()).toggleBase->used) << i;
    stage.Frames(200);
    Look("jars_broken");
    ASSERT_TRUE(Progress().keyStones);
    // The jars set the third key stone, while the old lamp sets the first.
    EXPECT_TRUE(Progress().keyStones[2]);
}

TEST_F(Devices, VarurIsLetOut) {
    Travel(shelter, {14, 20});
    Look("shelf");
    // The lever is not there at first. It turns up in place of the shelf once the secret is
    // noticed, which may take a while.
    ASSERT_TRUE(WaitFor(9000, [] { return bool(Object::FindActive("Lever behind the shelf")); }));
    stage.Frames(100);
    EXPECT_FALSE(Object::FindActive("Jar shelf"));
    for (int i = 0; i < 2; ++i) ClickOn(Find<ToggleController>("Lever behind the shelf").object);          // the first press leads there
    stage.Frames(10);
    EXPECT_TRUE(Find<DoorController>("Cell gate").doorBase->open);
    Travel(shelter, {10, 13});
    ClickOn(*Object::FindActive("Varur"));
    stage.Frames(60);
    // The invite button belongs to the conversation, so there is no use in going on without one.
    ASSERT_TRUE(Shown().talking);
    Look("varur");
    Press(*Shown().bookController->inviteButton);
    Press("Windows/Entry/OK");
    EXPECT_EQ(Party().partyMembers.Count(), 4);
    stage.Frames(30);
    Look("varur_joined");
}

TEST_F(Devices, APickaxeBreaksTheSoftWall) {
    Travel(shelter, {18, 9});
    DoorController& wall = Find<DoorController>("Soft wall");
    // Without the tool the click only opens the menu, and the wall stays. With a pickaxe in the
    // bag, the same menu offers to use it.
    ClickOn(wall.object);
    ASSERT_TRUE(IsOn(Shown().disarmController));
    Look("soft_wall");
    Press("Lock/Close");
    GF::AddWeakItem("Weapon/pickaxe_1-1");
    ClickOn(wall.object);
    Press("Lock/Pickaxe");
    EXPECT_TRUE(wall.doorBase->destroyed);
    // The gate is reached through its parent, because a search for active objects would not find
    // one that is switched off.
    EXPECT_FALSE(IsOn(Object::FindActive("Things")->Child("Cell gate"))) << "it hung in the same masonry";
    ClickOn({12, 9});
    EXPECT_EQ(Vec2(Leader().object.Position()), (Vec2{12, 9}));
    Look("soft_wall_broken");
}

TEST_F(Devices, ThePantryIsFrozenShut) {
    Travel("outdoor_Gammon_door1", {16, 8});
    ToggleController& ice = Find<ToggleController>("Ice over the pantry");
    ClickOn(ice.object);
    EXPECT_TRUE(WaitFor(300, [] { return IsSaid("Only a pickaxe gets through"); })) << "as soon as the leader is there";
    EXPECT_FALSE(ice.toggleBase->used) << "bare hands do not get through";
    // The pantry is switched off as long as the ice is whole, and it appears when the ice is
    // broken.
    EXPECT_FALSE(Object::FindActive("Pantry"));
    GF::AddWeakItem("Weapon/pickaxe_1-1");
    ClickOn(ice.object);
    EXPECT_TRUE(WaitFor(60, [] { return bool(Object::FindActive("Pantry")); }));
}

TEST_F(Devices, TheLastRoomOpensToWhoeverSeesItsMark) {
    Travel(shelter, {12, 27});
    // The click aims behind the closed door, and the leader has to stop before it.
    ClickOn({17, 28});
    EXPECT_LT(Leader().object.Position().x, 15);
    Look("last_door");
    // Started directly instead of being cast. While it lasts the leader can make out the mark, and
    // the door goes without being touched.
    Scene().Run(Scene().ActivateCurseTemp(true, true));
    stage.Frames(100);
    Look("arcane_sight");
    ASSERT_TRUE(WaitFor(900, [] { return !Object::FindActive("Door of the last room"); }));
    for (float x : {14, 18}) ClickOn({x, 28});
    EXPECT_GT(Leader().object.Position().x, 16);
    Look("last_room");
}

// From dusk until morning, whoever is there, and at every visit.
TEST_F(Devices, SomebodyLightsTheLanternOfTheCottage) {
    Clock().currentTimeOfDay = 0.5f;
    Travel("indoor_Zezivarod_Cottage", {8, 7});
    // Looked up at each call, since the lantern of the earlier visit is gone after travelling.
    const auto isLit = [] { return Object::FindActive("Lantern on the barrel")->Child("Lit")->IsActive(); };
    stage.Frames(120);
    EXPECT_FALSE(isLit());
    Clock().currentTimeOfDay = 0.85f;
    EXPECT_TRUE(WaitFor(120, isLit));
    // Entered anew in the dark, the cottage must come to a lit lantern again, although the moment
    // of dusk is past.
    Travel("indoor_Zezivarod_Cottage", {8, 7});
    stage.Frames(120);
    EXPECT_TRUE(isLit());
    Clock().currentTimeOfDay = 0.4f;
    EXPECT_TRUE(WaitFor(120, [&] { return !isLit(); }));
}

TEST_F(Devices, ATableInTheSmithyShowsPickaxes) {
    Travel(town, {-2, 16});
    ClickOn({-2, 17});
    const Object& rows = *Shown().infoController->infoHolder;
    ASSERT_EQ(rows.ChildCount(), 3);
    for (const Handle<Object>& row : rows.Children()) EXPECT_TRUE(row->Child("Picture")->Get<Image>()->IsEnabled());
}

TEST_F(Devices, PursuersGiveUpBeforeTheFireOfTheShelter) {
    Travel(shelter, {19, 12});
    HearOut();
    EntityController& spider = Creature("tunnel_spider_1-1/c");
    // Four tiles above the leader, and near enough to take up the hunt by itself.
    spider.object.SetPosition({19, 16, -1});
    spider.pos = spider.object.Position();
    spider.waitCounter = 99;                                    // it does not stroll away
    if (!Tracker::ST->toggleLight->torchStatus) Tracker::ST->toggleLight->ToggleTorch(false);
    ASSERT_TRUE(WaitFor(1800, [&] { return spider.entityState->pursuing; }));
    ClickOn({21, 9});
    EXPECT_TRUE(WaitFor(120, [&] { return !spider.entityState->pursuing; }));
    // Ten more than enough chances to come back: the spider must stay above 11.5 while the party
    // stays below 11.
    stage.Frames(600);
    EXPECT_GT(spider.object.Position().y, 11.5f);
    for (const Handle<Object>& member : Party().partyMembers) EXPECT_LT(member->Position().y, 11) << member->name;
    Press(*Shown().buttonLineUp[2]);
    // Camping shows that no pursuit is left that would keep the party from resting.
    EXPECT_TRUE(WaitFor(600, Camps));
}

}
