/*
 * Casts spells in the field on a running stage and checks what they do, how long it lasts and what
 * remains afterwards. Cast teaches the leader a spell, hands it to spellDetails together with the
 * caster and runs it; the tests then let frames pass, travel, click or press buttons, and read the
 * outcome from Tracker, Scene() and the objects themselves. A spell that needs a target keeps
 * castingSpell set until a fitting target is chosen or the cast is given up, so those tests work
 * in two steps.
 */
#include "combat/CombatController.h"
#include "combat/GFPools.h"
#include "combat/Gear.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "input/ControlsWindow.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Material.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MoonCycleController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "tests/input/Hands.h"
#include "tests/world/OnFoot.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashBase.h"
#include "world/StashController.h"

namespace {

constexpr const char* vale = "outdoor_Zezivarod_Vale";

// The leader has read every book about the road, and has the mind for it.
struct FieldSpells : OnFoot {
    // Both references are bound while the fixture is built. That works because the base class
    // OnFoot is constructed before the members declared here.
    SpellDetails& magic = *Tracker::ST->spellDetails;
    EntityStats& caster = *Party().allCharacterStats[0];

    // percentLearned as it was just before the latest Cast. Each Cast overwrites it, so a
    // difference taken from it measures that one cast alone.
    float before = 0;
    SpellBase& Cast(const std::string& spell) {
        // The spell must be among the leader's own before it is looked up in mySpells, because the
        // result is dereferenced straight away.
        Party().AddSpellsToHero(0, {spell}, true);
        // Mana is filled up on each call, so that a test can cast several times in a row without
        // running dry.
        GF::GainLifeAndMana(caster, 0, 9999, true, false);
        magic.casterStats = caster;
        magic.thisSpell = Parser::GetSpellBase(caster.skillsHolder->mySpells, spell);
        magic.thisSpell->spellTier = 1;
        // Has to be read before SpellOutOfCombat, since the cast itself already teaches.
        before = magic.thisSpell->percentLearned;
        magic.SpellOutOfCombat();
        stage.Frames();
        return *magic.thisSpell;
    }
    // Counts sixty frames to a second and cuts off any fraction: 0.5 seconds make 30 frames.
    void Wait(float seconds) { stage.Frames(int(seconds * 60)); }
};

TEST_F(FieldSpells, LightGoesAlongAndTeachesOnceItIsOver) {
    const SpellBase& spell = Cast("Light");
    // The unit in which learning is measured here. With a totalMND of 200 a lesson is 2, so the
    // first cast has to add 4 and the hasty second one less than 2.6.
    const float lesson = caster.totalMND / 100;
    EXPECT_FLOAT_EQ(spell.percentLearned - before, 2 * lesson);
    Wait(2);
    Look("light");
    EXPECT_TRUE(Tracker::ST->toggleLight->alternateLightStatus);
    Cast("Light");                                                  // too soon to learn much from it
    EXPECT_LT(spell.percentLearned - before, 1.3f * lesson);
    // The second cast must not leave a second light beside the first.
    EXPECT_EQ(magic.objectSpells.Count(), 1);
    Travel(vale, {16, 14});
    EXPECT_TRUE(magic.IsThere("LightSpell"));
    // The journey has not ended the light, but its time does. Either the object or the light
    // status staying on would fail the check below.
    Wait(14);
    EXPECT_FALSE(magic.IsThere("LightSpell") || Tracker::ST->toggleLight->alternateLightStatus);
}

TEST_F(FieldSpells, LightIsWhatTheGlassesInTheLeftBoxWaitFor) {
    const char* halls = "underground_Bleak_Halls_lvl1";
    const auto isFound = [] { return bool(Object::FindActive("Left in the left box")); };
    Travel(halls, {7, 19});
    // The torch is set first to show that it is not enough: the find must stay away for the whole
    // wait, and appear only after the spell.
    Tracker::ST->toggleLight->SetTorch(true, false);
    EXPECT_FALSE(WaitFor(120, isFound));
    Cast("Light");
    EXPECT_TRUE(WaitFor(120, isFound));
    Travel(halls, {7, 19});
    EXPECT_TRUE(isFound()) << "and it stays";
}

TEST_F(FieldSpells, JourneysEndAsTheyBegan) {
    // Held from the start, so that the check after NewGame reads the same material that Etherwalk
    // changed.
    const Ref<Material> sight = Tracker::ST->cameraController->lightRenderMaterial;
    Cast("Etherwalk");
    Wait(2);
    Look("etherwalk");
    EXPECT_EQ(sight->GetFloat("_Etherwalk"), 1);
    Cast("Longstride");                                             // one walks or runs
    EXPECT_EQ(sight->GetFloat("_Etherwalk"), 0);
    EXPECT_FALSE(magic.IsThere("Etherwalk"));
    // A modTravellingMagic of 2, for instance, gives 0.575 + 0.15 = 0.725.
    EXPECT_FLOAT_EQ(magic.longstrideSpeed, 0.575f + caster.modTravellingMagic * 0.075f);
    Play::ClickOn({15, -32});
    const float from = Leader().object.Position().y;
    stage.Frames(20);
    // Twenty frames at 0.05 make 1.0, and 0.1 is added on top: the leader has to climb by more
    // than 1.1 to count as striding.
    EXPECT_GT(Leader().object.Position().y - from, 0.05f * 20 + 0.1f);
    Wait(13);
    EXPECT_EQ(magic.longstrideSpeed, 0);
    EXPECT_FALSE(Tracker::ST->toggleLight->alternateLightStatus);
    Look("over");
    Cast("Etherwalk");
    Wait(1);
    // The new game starts while Etherwalk is still running, so both the view and the leader's own
    // transparency must be put back by something other than the spell's normal end.
    Saved().NewGame();
    stage.Frames(90);
    EXPECT_EQ(sight->GetFloat("_Etherwalk"), 0);
    EXPECT_EQ(Leader().mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 1);
}

TEST_F(FieldSpells, BoundRunesStay) {
    Travel(vale, {28, 14});
    MoonCycleController& rune = Find<MoonCycleController>("Sign of Tethrys");
    ClickOn(Vec2(rune.object.Position()) + Vec2{0, -1});
    Clock().globalTime = 0;
    // Moves the clock on in steps of 0.1, with four frames each for the rune to react, until it
    // begins to show. The limit of 400 steps, 40 on the clock, keeps a rune that never shows from
    // hanging the test.
    for (int i = 0; i < 400 && rune.mySpriteRenderer->color.a <= 0; ++i) {
        Clock().globalTime += 0.1;
        stage.Frames(4);
    }
    Cast("BindRune");
    ASSERT_TRUE(magic.castingSpell);
    // Gives up the first cast. The loop's opening assertions check that this worked, and in the
    // second round that East did the same.
    Keyboardist(stage).Back();
    PadPlayer pad(stage);
    // East declines and South accepts, so the rune may be bound only after the second round.
    for (const PadButton answer : {PadButton::East, PadButton::South}) {
        ASSERT_FALSE(magic.castingSpell);
        ASSERT_FALSE(rune.bindObject);
        pad.Tap(PadButton::RightTrigger);
        pad.Press(*Shown().skillAbilitySpellButtonHolder->Child("0/BindRune"));
        ASSERT_TRUE(magic.castingSpell);
        EXPECT_TRUE(Tracker::ST->buttonHighlighter->object.IsActive());
        Look("rune");
        // Opening the controls and leaving them again must not cancel the waiting cast, nor lose
        // the highlight on the rune.
        pad.OpenControls();
        pad.Back();
        EXPECT_TRUE(Tracker::ST->buttonHighlighter->object.IsActive()) << "back at the rune";
        Look("rune_again");
        pad.Tap(answer);
    }
    EXPECT_FALSE(magic.castingSpell);
    EXPECT_TRUE(rune.bindObject);
    Look("bound");
    Travel("underground_Zezivarod_Caverns_lvl1", {15, -35});
    Travel(vale, {28, 14});
    // Searched for anew, because the reference above was taken before the two journeys.
    EXPECT_TRUE(Find<MoonCycleController>("Sign of Tethrys").bindObject);
}

// It never fades quite to nothing.
TEST_F(FieldSpells, SignsAreBoundWhileTheyAreSeen) {
    Travel("town_Dizaruz_indoors", {-9, 2});
    const MoonCycleController& sign = Find<MoonCycleController>("Sign of Gammon");
    // Turns the clock until conditionsMet has the wanted value, for at most 600 steps, and then
    // lets 300 frames pass for the colour to settle.
    const auto await = [&](bool isUp) {
        for (int i = 0; i < 600 && sign.conditionsMet != isUp; ++i) {
            Clock().globalTime += 0.1;
            stage.Frames(2);
        }
        stage.Frames(300);
    };
    for (const bool isUp : {true, false}) {
        await(isUp);
        ASSERT_EQ(sign.conditionsMet, isUp);
        // Holds in both rounds, so visible colour cannot tell whether a sign may be bound. Only
        // conditionsMet decides, as the cast below shows.
        EXPECT_GT(sign.mySpriteRenderer->color.a, 0);
        Cast("BindRune");
        EXPECT_EQ(magic.castingSpell, isUp);
        Keyboardist(stage).Back();
    }
}

TEST_F(FieldSpells, WaitForTheirTarget) {
    const Object& chest = *Object::FindActive("Chest by the fire");
    // Brings the leader next to the chest beforehand, so that distance cannot be the reason why
    // the later click does not open it.
    ClickOn(Vec2(chest.Position()) + Vec2{1, 0});
    GF::CalcualteHPLoss(caster, 5);
    Cast("Heal");
    ClickOn(chest.Position());
    EXPECT_FALSE(Shown().stashIsOpen);
    // Time stands still while the spell waits for its target, and cancelling has to set it going
    // again.
    EXPECT_EQ(Time::scale, 0);
    Press(*magic.cancelCastingButton);
    EXPECT_EQ(Time::scale, 1);
    ClickOn(chest.Position());
    EXPECT_TRUE(Shown().stashIsOpen);
}

// Whatever colour the leader was last outlined in
TEST_F(FieldSpells, TheGlowOfAHealPasses) {
    const Object& glow = Leader().myEntityController->outlinerSpriteRenderer->object;
    // The same heal is tried without and with a preceding SetPartyHealth.
    for (const bool wasHealed : {false, true}) {
        GF::CalcualteHPLoss(caster, 5);
        if (wasHealed) Party().SetPartyHealth(0.01f, false, false, true);
        // Lets any earlier outline go out, so that the one seen after the press belongs to this
        // heal.
        Wait(2);
        Cast("Heal");
        Press(*Shown().ui_playerSlots[0]);
        EXPECT_TRUE(glow.IsActive());
        Wait(2);
        EXPECT_FALSE(glow.IsActive());
    }
    Press(*Shown().buttonLineUp[FieldRow::Camp]);                   // there, everybody sits for himself
    Wait(3);
    GF::CalcualteHPLoss(caster, 5);
    Cast("Heal");
    Press(*Shown().ui_playerSlots[0]);
    // In the camp the outline must appear on the caster's own entity, and not on the walking
    // leader's, to which glow still refers.
    EXPECT_TRUE(caster.entityController->outlinerSpriteRenderer->object.IsActive());
    EXPECT_FALSE(glow.IsActive());
}

TEST_F(FieldSpells, StonesComeToLife) {
    Travel("underground_Bleak_Halls_lvl1", {18, 26});
    EntityController* divaza = nullptr;
    // Stays null if nobody has that name, which the assertion catches before anything is
    // dereferenced.
    for (const Handle<EntityController>& it : Scene().nearbyEntityController) if (it->object.name == "Divaza") divaza = &*it;
    ASSERT_TRUE(divaza && divaza->entityState->petrified);
    Press(*Shown().ui_playerSlots[0]);
    stage.Frames(20);
    ASSERT_TRUE(Shown().inventoryToggle);
    Cast("Decalcify");
    ASSERT_TRUE(magic.castingSpell);
    EXPECT_FALSE(Shown().inventoryToggle) << "they stand behind it";
    Look("stone");
    const Vec3 here = Leader().object.Position();
    // Read after Cast, while the spell is still waiting. The drop checked further down therefore
    // shows that mana is paid when the target is hit.
    const float mana = caster.totalManaPoints;
    ClickOn({20, 26});                                              // no way to go while a spell waits
    EXPECT_EQ(Leader().object.Position(), here);
    ClickOn(divaza->object.Position());
    EXPECT_FALSE(IsSaid("Stone from hat to heel. Nobody answers.")) << "nobody was spoken to";
    Look("cast");
    EXPECT_FALSE(divaza->entityState->petrified);
    EXPECT_FALSE(magic.castingSpell);
    EXPECT_LT(caster.totalManaPoints, mana);
    Wait(1);
    Look("freed");

    // The musicians are no townsfolk, but have as much to say, whatever they are spoken to with.
    EntityController* musician = nullptr;
    for (const Handle<EntityController>& it : Scene().nearbyEntityController) if (it->object.name.starts_with("musician")) musician = &*it;
    ASSERT_TRUE(musician);
    ClickOn(Vec2(musician->object.Position()) + Vec2{0, -1});
    Cast("Decalcify");
    ClickOn(musician->object.Position());
    ASSERT_FALSE(musician->entityState->petrified);
    PadPlayer pad(stage);
    // The leader was sent one unit below the musician, so walking up turns him towards the one to
    // be spoken to.
    pad.Walk({0, 1}, 1);
    pad.Use();
    EXPECT_TRUE(Shown().talking);
    Look("spoken_to");
}

// It strikes with the weapon, as long as that is under the spell.
TEST_F(FieldSpells, BlessedWeaponsHurtMore) {
    // Adds up modHolyDamage over the weapon's bonuses afresh at each call, so it can be compared
    // before and after the blessing.
    const auto holy = [&] { return Gear::Sum(Gear::Bonuses(*caster._ItemWeapon->Get<ItemHolder>()->itemBase), &ItemAttributeModifier::modHolyDamage); };
    // Hides the fixture's field of the same name, which Cast overwrites.
    const float before = holy();
    Cast("BlessWeapon");
    ASSERT_TRUE(magic.castingSpell);
    Press(*Shown().ui_playerSlots[0]);
    EXPECT_GT(holy(), before);
    Look("blessed");
}

TEST_F(FieldSpells, TelekinesisReachesTheChestInTheLake) {
    Travel(vale, {33, 21});
    StashController& chest = Find<StashController>("Chest in the lake");
    // The same click is made without and with the spell. The first shows that the chest is out of
    // reach from here.
    ClickOn(chest.object.Position());
    EXPECT_FALSE(Shown().stashIsOpen);
    Look("lake");
    Cast("Telekinesis");
    Wait(1);
    Look("telekinesis");
    ClickOn(chest.object.Position());
    EXPECT_TRUE(Shown().stashIsOpen);
}

TEST_F(FieldSpells, ArcaneSightShowsTheMark) {
    Travel("underground_Zezivarod_Caverns_lvl1", {28, -12});
    EXPECT_FALSE(Object::FindActive("Keeper's chest"));
    Cast("ArcaneSight");
    Wait(2);
    Look("sight");
    ClickOn(Find<SpriteRenderer>("Mark above the pond").object.Position());
    Wait(5);
    Look("mark");
    EXPECT_TRUE(Object::FindActive("Keeper's chest"));
}

TEST_F(FieldSpells, DryAirOpensTheWardrobe) {
    const auto dream = [&] {
        Travel("underground_Miala_door1", {12, 15});
        // Runs over a copy, since destroying entities may change allEntities during the loop.
        for (const Handle<EntityController>& it : Scene().allEntities.Copy()) it->object.Destroy();       // owls do not wait
    };
    dream();
    Look("mist");
    EXPECT_FALSE(Object::FindActive("Chest in the wardrobe"));
    Cast("Dehumidify");
    Wait(2);
    EXPECT_EQ(Scene().thisScene->tempHumidity, 0.001f);
    EXPECT_TRUE(Object::FindActive("Chest in the wardrobe"));
    Look("dry");
    // Once the spell is over, the humidity must be back at the level of the scene.
    Wait(11);
    EXPECT_EQ(Scene().thisScene->tempHumidity, Scene().humidtyLevel);
    EXPECT_FALSE(magic.humidityRunning);
    // Leaves and comes back without casting again: the chest, once revealed, has to remain.
    Travel("underground_Zezivarod_Caverns_lvl1", {15, -35});
    dream();
    ClickOn(Find<StashController>("Chest in the wardrobe").object.Position());
    EXPECT_TRUE(Shown().stashIsOpen);
}

TEST_F(FieldSpells, SeekingLightsFindSomebody) {
    Cast("SeekingLights");
    Wait(1);
    Look("seeking");
    Wait(11);
    EXPECT_TRUE(Object::FindActive("seekingLightsMapMarker"));
}

// Neither in another place nor in another game
TEST_F(FieldSpells, LeaveNothingBehind) {
    Database& saved = Saved();
    // Asks for the leader at each call, as a journey or a loaded game may bring another object.
    const auto isOutlined = [] { return Leader().myEntityController->outlinerSpriteRenderer->object.IsActive(); };
    // Saved before any spell is cast, so whatever is still active after loading has leaked from
    // the abandoned game.
    saved.SaveSlot(3);
    Cast("Longstride");
    Wait(1);
    EXPECT_TRUE(isOutlined());
    Travel(vale, {16, 14});
    EXPECT_FALSE(isOutlined());
    Cast("ArcaneSight");
    Wait(0.1f);
    Tracker::ST->abilityDetails->TalentZezu();
    // Makes sure that effects really are under way at the moment of loading; otherwise the checks
    // below would prove nothing.
    EXPECT_TRUE(Variables().curseMode && Scene().searching);
    saved.LoadSlot(3);
    stage.Frames(90);
    EXPECT_FALSE(Variables().curseMode);
    const Vec3 here = Leader().object.Position();
    Wait(4);
    EXPECT_EQ(Leader().object.Position(), here) << "nobody goes on digging";
}

}
