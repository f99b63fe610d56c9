/*
 * Runs the leader's talents on a live stage, mostly by calling abilityDetails directly and once
 * through the button, and checks their effect and their end. Longer talents work over many frames,
 * so the tests let time pass and then look at flags such as searching and clickingDeactivated, at
 * the leader's abilityTicker or at objects in the scene. The last test belongs to the Talks
 * fixture and follows the travelling book from its chest to a journey, including the situations in
 * which travel is refused.
 */
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Material.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "rules/EntityStats.h"
#include "tests/story/Talks.h"
#include "tests/world/OnFoot.h"
#include "ui/MapController.h"
#include "ui/PickList.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashBase.h"
#include "world/StashController.h"

namespace {

constexpr const char* vale = "outdoor_Zezivarod_Vale";

struct Talents : OnFoot {
    // Bound once the OnFoot base is built, like the references of other fixtures of this kind.
    AbilityDetails& talents = *Tracker::ST->abilityDetails;
    void Wait(float seconds) { stage.Frames(int(seconds * 60)); }
};

TEST_F(Talents, ZezuDigsUpWhatIsBuried) {
    Travel(vale, {14, 18});
    StashController& buried = *Object::FindActive("Buried by the road")->Get<StashController>();
    Look("buried");
    // Clicking before the dig must do nothing; the same click after it opens the stash.
    ClickOn(buried.object.Position());
    EXPECT_FALSE(Shown().stashIsOpen);
    talents.TalentZezu();
    Wait(1);
    Look("digging");
    // Waits for the dig to finish, for at most 900 frames or fifteen seconds, so a search that
    // never ends fails below instead of hanging.
    for (int i = 0; i < 900 && Scene().searching; ++i) stage.Frames();
    // Both must be down: a stash still buried, or clicks still switched off, would make the next
    // click useless.
    EXPECT_FALSE(buried.stashBase->buried || Scene().clickingDeactivated);
    Look("dug up");
    ClickOn(buried.object.Position());
    EXPECT_TRUE(Shown().stashIsOpen);
    Look("treasure");
}

TEST_F(Talents, EndWithThePlaceThatTheyBeganIn) {
    Travel(vale, {14, 18});
    talents.TalentZezu();
    // Long enough for the talent to have begun, but short enough to leave in the middle of it.
    Wait(0.7f);
    Travel(vale, {20, 18});
    // Taken after arrival. If the old dig went on, it would move the leader away from here during
    // the next five seconds.
    const Vec3 here = Leader().object.Position();
    Wait(5);
    EXPECT_EQ(Leader().object.Position(), here) << "nobody digs there";
    EXPECT_FALSE(Scene().searching || Scene().clickingDeactivated);
}

TEST_F(Talents, WorkAtTheirButton) {
    PlayerController& leader = Leader();
    const Object& button = *Shown().buttonLineUp[4];
    // The first press widens the view and the second takes it back. The third comes too early and
    // has to be refused.
    Press(button);
    EXPECT_TRUE(Tracker::ST->cameraController->cameraIsZoomed);
    Wait(1);
    Look("wide");
    Press(button);
    EXPECT_FALSE(Tracker::ST->cameraController->cameraIsZoomed);
    Wait(1);
    Press(button);
    EXPECT_FALSE(Tracker::ST->cameraController->cameraIsZoomed) << "once in ten seconds";
    // The ticker counts up towards readiness, so a low value means that the talent has been used
    // recently.
    EXPECT_LT(leader.abilityTicker, 2);
}

TEST_F(Talents, ShowTheWay) {
    talents.TalentVeriviv();
    Wait(0.5f);
    Look("ways out");
    talents.TalentVoduraze();
    stage.Frames(2);
    Look("dark eyes");
    EXPECT_GT(Tracker::ST->cameraController->lightRenderMaterial->GetFloat("_AmIInCombat"), 1);
    talents.TalentVoduraze();

    // With no known monster there is nothing to choose from, so no menu may open.
    talents.TalentVevura();
    stage.Frames(3);
    EXPECT_FALSE(Shown().screenIsCoveredByMenu) << "nobody is known yet";
    const Ref<MonsterBase> rat = New<MonsterBase>();
    rat->monsterName = "cave_rat_1-1";
    rat->kills = 1;
    Saved()._knownMonsters.Add(rat);
    Leader().abilityTicker = 0;                     // as the talent's button leaves it
    talents.TalentVevura();
    stage.Frames(3);
    Look("whom to track");
    // Looks for a visible entry whose first child carries the monster's name, and returns an empty
    // handle if there is none. It searches again at each call, since the menu is opened more than
    // once.
    const auto find = [] {
        Handle<Object> choice;
        for (const Handle<Object>& button : Shown().charSelectMenu->Children()) if (button->IsActiveInScene() && button->ChildCount() > 0 && button->Child(0)->name.find("cave_rat_1-1") != std::string::npos) choice = button;
        return choice;
    };
    ASSERT_TRUE(find());
    // Positions grow upwards to Screen::height, so an entry above that would exist without being
    // visible.
    EXPECT_LT(find()->Position().y, float(Screen::height)) << "it is seen, also the first time";
    Party().CloseCharacterSelect();
    // The ticker was set to 0 above. Closing the menu without a choice has to give the full ten
    // back, whereas a choice, further down, leaves it spent.
    EXPECT_GE(Leader().abilityTicker, 10) << "nothing was chosen, and nothing is used up";
    talents.TalentVevura();
    stage.Frames(3);
    Press(*find());
    EXPECT_LT(Leader().abilityTicker, 1);
    Wait(2);
    Look("tracks");
    EXPECT_GT(Tracker::ST->mapController->trackingList.Count(), 3);
}

TEST_F(Talents, PointToRunes) {
    Travel(vale, {24, 13});
    talents.TalentDivaza();
    Wait(0.2f);
    Look("pointers");
    int arrows = 0;
    // A comparison adds 1 or 0, so this counts the root objects with "scanner" in their names.
    for (const Handle<Object>& thing : World::Roots()) arrows += thing->name.find("scanner") != std::string::npos;
    EXPECT_EQ(arrows, 1);
    const SpriteRenderer& symbol = *Object::FindActive("Sign of Tethrys")->Child("Symbol")->Get<SpriteRenderer>();
    EXPECT_GT(symbol.color.a, 0.8f) << "and the rune shows itself, whatever the hour";
    // After the talent has run out, the symbol must be wholly hidden again.
    Wait(5);
    EXPECT_EQ(symbol.color.a, 0);
}

TEST_F(Talents, MoveCreatures) {
    Travel("underground_Zezivarod_Caverns_lvl1", {33, -25});
    // A fixed seed makes the creature's movements the same in each run.
    Random::Seed(3);
    EntityController* rat = nullptr;
    for (const Handle<EntityController>& it : Scene().allEntities) if (it->object.name == "cave_rat_1-1/a") rat = &*it;
    ASSERT_TRUE(rat);
    // Two units from the spot the leader travelled to, so exceeding 3.5 later means that the rat
    // really fled.
    rat->object.SetPosition({33, -27, -1});
    // The controller keeps a position of its own, which has to agree with the object that was just
    // moved.
    rat->pos = rat->object.Position();
    stage.Frames(2);
    const auto distance = [&] { return Distance(Vec2(rat->object.Position()), Vec2(Leader().object.Position())); };
    talents.TalentDuvivizir();
    Wait(2);
    EXPECT_GT(distance(), 3.5f);
    Look("fear");
    Wait(3);
    talents.TalentRezuzov();
    Wait(0.2f);
    EXPECT_TRUE(rat->taunted);
    Look("taunted");
}

TEST_F(Talents, JumpsLandExactly) {
    const Handle<Object> stone = Object::Make("stone");
    // Frame lengths that need not fit the jump evenly: 1.2 seconds make 85, 60 and 69 frames.
    // However the last step falls, the stone must stand exactly on its target, with its z of -1
    // kept.
    for (const float seconds : {0.014f, 0.02f, 0.0173f}) {
        stone->SetPosition({15, -35, -1});
        talents.TriggerJump(stone, "", 0, 5, true, false, {18, -33}, false, nullptr);
        stage.Frames(int(1.2f / seconds), seconds);
        EXPECT_EQ(stone->Position(), (Vec3{18, -33, -1}));
    }
}

// A chest in the Shelter holds the book that carries from stone to stone.
TEST_F(Talks, TheCodexCarriesFromStoneToStone) {
    UI().ShowTeleportOptions();
    EXPECT_FALSE(IsOn(Shown().locationSelectMenu)) << "nobody has the book";
    GoTo({10, 20}, "underground_RenaultsShelter");
    // Removes everybody from a copy of the list, so that nobody interferes on the way to the
    // chest.
    for (const Handle<EntityController>& it : Scene().allEntities.Copy()) it->object.Destroy();
    ClickOn(Object::FindActive("Chest by the desk")->Position());
    ASSERT_TRUE(Shown().stashIsOpen);
    Press(*Shown().object.Child("Container")->Child("Take All"));
    // Clicks through the speech line by line until the book's option is unlocked, for at most
    // twenty lines.
    for (int line = 0; line < 20 && !Progress().bookTeleportOption; ++line) {
        WaitForSpeech();
        InputEvents::Click({640, 200});
        stage.Frames(30);
    }
    stage.Frames(200);
    Object& lore = *Shown().object.Child("Corner")->Child("Lore");
    ASSERT_TRUE(lore.IsActiveInScene());
    Look("lore");
    // Presses the parent of the first label whose text equals the caption, and reports a failure
    // if no label does.
    const auto choose = [&](const Object& list, std::string_view caption) {
        for (const Handle<TextGraphic>& label : list.GetAll<TextGraphic>(true)) if (label->text == caption) return Press(*label->object.Parent());
        ADD_FAILURE() << "no " << caption;
    };
    CloseAlert();                                           // there is a new quest
    for (const bool isDogDigging : {true, false}) {         // nobody leaves it behind
        // Wounds the leader first, and then leaves a spell waiting for its target, so that
        // travelling has an unfinished cast to deal with.
        GF::CalcualteHPLoss(*Party().allCharacterStats[0], 5);
        Shown().pickList->ShowSpells();
        Press(*Shown().skillAbilitySpellButtonHolder->Child(0));
        ASSERT_TRUE(Tracker::ST->spellDetails->castingSpell);       // given up by whoever travels
        Press(lore);
        choose(lore, "Travel");
        ASSERT_TRUE(IsOn(Shown().locationSelectMenu));
        Look("places");
        // Sets the flag directly instead of starting a dig. While it is up, the choice must not
        // lead anywhere; in the second round it does.
        Scene().searching = isDogDigging;
        choose(*Shown().locationSelectMenu, "Journey's Beginning");
        // Three frames are enough to see a refusal, while a real journey gets 120 to arrive.
        stage.Frames(isDogDigging ? 3 : 120);
        EXPECT_EQ(World::SceneName(), isDogDigging ? "underground_RenaultsShelter" : "underground_Zezivarod_Caverns_lvl1");
        EXPECT_TRUE(!IsOn(Shown().locationSelectMenu) && Scene().AreHandsFree());
        // Holds for the refused journey as well: neither the menu nor the abandoned spell may
        // leave time standing still.
        EXPECT_EQ(Time::scale, 1);
    }
    Look("arrived");

    ClickOn(Object::FindActive("Vault door")->Position());
    // The leader has to reach the door before the lock opens, so this waits up to 900 frames for
    // it.
    for (int i = 0; i < 900 && !IsOn(Shown().disarmController); ++i) stage.Frames();
    ASSERT_TRUE(IsOn(Shown().disarmController));
    Press(lore);
    choose(lore, "Travel");
    EXPECT_FALSE(IsOn(Shown().locationSelectMenu)) << "a lock comes first";
}

}
