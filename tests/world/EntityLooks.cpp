/*
 * Checks what a creature lets the player see and hear: steps that suit the ground, the overlay in
 * water, idle rounds, a held picture and the order of drawing. The fixture registers a tilemap
 * with the scene, and Lay puts named tiles on it for the creature to stand on. Tests then pose a
 * rat or let it walk for a counted number of frames, and read its renderers, its animator or what
 * a SoundRecorder caught. A recorder hears what is played after it was made, so it comes before
 * the action.
 */
#include "platform/AudioSource.h"
#include "presentation/EntityShadow.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/world/Creature.h"

namespace {

struct EntityLooksTest : CreatureTest {
    Tilemap& ground = game.Add<Tilemap>("Ground");
    EntityLooksTest() {
        // Shifted by half a tile so that the middles of the cells fall on whole coordinates. Lay
        // relies on this: the place (2, 2) becomes the cell (1, 1), which reaches from 1.5 to 2.5.
        ground.object.SetPosition({0.5f, 0.5f});
        game.scene.avoidanceTilemaps.Add(ground);
        // At full volume the recorded values equal those in the table, without a factor in
        // between.
        game.settings.masterSoundVolume = 1;
    }
    void Lay(Vec2 place, const std::string& tile) { ground.SetTile({int(place.x) - 1, int(place.y) - 1}, Content::Load<Tile>("Tiles/" + tile)); }
    static Ref<Clip> Sound(const char* name) { const Ref<Clip> clip = New<Clip>(); clip->name = name; return clip; }
};

TEST_F(EntityLooksTest, StepsSoundLikeTheGround) {
    // A pointer to a member says which list of the SoundController a row fills, so one loop can
    // test all the grounds.
    struct Case { const char* tile; List<Ref<Clip>> SoundController::*steps; float volume; };
    EntityController& rat = Rat({2, 2});
    for (const Case& c : {
        Case{"tdi_cave_5",   &SoundController::footstepsDirt,   0.04f},
        Case{"tgrav_2",      &SoundController::footstepsGrit,   0.065f},
        Case{"tgras_12",     &SoundController::footstepsGrass,  0.03f},
        Case{"tst_paving_1", &SoundController::footstepsStone,  0.2f},
        Case{"tw_3",         &SoundController::footstepsWood,   0.25f},
        Case{"tc_blue_15",   &SoundController::footstepsCarpet, 0.3f},
    }) {
        SCOPED_TRACE(c.tile);
        game.sounds.*c.steps = {Sound(c.tile), Sound("other")};
        // The clip at index 1 counts as the last one played. Of the two in the list this leaves
        // the one at index 0, which bears the name of the tile.
        rat.lastPlayIndex = 1;
        Lay({2, 2}, c.tile);
        EXPECT_EQ(rat.CheckTileType({2, 1.6f}), c.tile);
        // Comes before PlayFootsteps, which is given no place and plays what was felt here. The
        // feet at 1.6 are still on the tile around (2, 2).
        rat.FeelGround({2, 1.6f});
        SoundRecorder heard;
        rat.PlayFootsteps();
        rat.entityState->sneaking = true;
        // The first step has changed the index, so it is set back. Otherwise the second step would
        // avoid the wanted clip and play the other.
        rat.lastPlayIndex = 1;
        rat.PlayFootsteps();
        rat.entityState->sneaking = false;
        // ASSERT and not EXPECT, because the next lines read two entries that would not exist
        // after a failure.
        ASSERT_EQ(heard.Count(c.tile), 2) << "never the same twice in a row";
        EXPECT_FLOAT_EQ(heard.played[0].volume, c.volume);
        // Sneaking takes a quarter off the volume: on paving 0.2 becomes 0.15.
        EXPECT_FLOAT_EQ(heard.played[1].volume, c.volume * 0.75f);
    }
}

TEST_F(EntityLooksTest, BothStepsOfAStrideAreHeard) {
    // With a single clip the rule against repeats has to give way, or the second step would be
    // silent.
    game.sounds.footstepsGrass = {Sound("step")};
    EntityController& rat = Rat({2, 2});
    SoundRecorder heard;
    rat.GoToLocation({4, 2});                       // 48 frames, a stride lasts 48 too
    game.Frames(48);
    EXPECT_EQ(heard.Count("step"), 2);
}

TEST_F(EntityLooksTest, WadesUpToTheKnees) {
    game.variables.waterAtlas = SpritesOf("Tiles/water");
    Wall({3, 2}, "Water");
    Lay({3, 2}, "water_16");
    EntityController& rat = Rat({2, 2});
    const Handle<StatChange> fire = rat.object.Add<StatChange>();
    fire->SB->statChangeTitle = "OnFire";
    rat.GoToLocation({3, 2});
    // At 2.5 tiles a second one tile takes 24 frames, so the rat has just reached the water. The
    // overlay is chosen by now, but its fading in is checked 30 frames later.
    game.Frames(24);
    EXPECT_TRUE(rat.inWater);
    // The overlay comes from the same atlas as the ground, fifteen numbers further on: 16 becomes
    // 31.
    EXPECT_EQ(rat.waterOverlay->sprite->name, "water_31");
    EXPECT_EQ(rat.waterOverlay->sortingOrder, rat.mySpriteRenderer->sortingOrder + 2);
    EXPECT_FLOAT_EQ(rat.entityShadows->waterMod, 0.075f);
    EXPECT_FALSE(fire) << "water puts it out";
    game.Frames(30);
    EXPECT_EQ(rat.waterOverlay->color.a, 1);
    EXPECT_EQ(rat.waterOverlay->object.LocalPosition().y, 0);
    rat.GoToLocation({2, 2});
    // The way back takes 24 frames again, and the rest is for the overlay to fade out.
    game.Frames(60);
    EXPECT_FALSE(rat.inWater);
    EXPECT_EQ(rat.waterOverlay->color.a, 0);
}

TEST_F(EntityLooksTest, IdlesForItsRoundsAndThenStands) {
    EntityController& rat = Rat({2, 2});
    rat.idleLoops = 2;
    SoundRecorder heard;
    Choose(rat, 1);
    game.Frames();
    EXPECT_FLOAT_EQ(rat.actionCounter, 4 - 1 / 60.f);
    EXPECT_EQ(rat.anim->StateName(), "Idle");
    game.Frames(170);
    EXPECT_EQ(rat.anim->StateName(), "Idle");
    // This makes 231 frames, or 3.85 seconds, while the counter started at 4. The idling therefore
    // ends with its second round and does not wait for the counter.
    game.Frames(60);
    EXPECT_EQ(rat.anim->StateName(), "Stand");
    EXPECT_EQ(rat.idleLoopsTaken, 2);
    EXPECT_EQ(heard.played.size(), 2u) << "each round has its sound";
}

TEST_F(EntityLooksTest, HoldsALastPicture) {
    EntityController& rat = Rat({2, 2});
    rat.holdWorkEndFrame = rat.alwaysWorks = true;              // nothing but the hold itself ends it
    rat.InitiateWorkAction(false);
    game.Frames(100);
    EXPECT_EQ(rat.mySpriteRenderer->sprite->frame, 143);
    // The animator is off during the hold, since a running one would replace the picture. A
    // hundred frames later the hold is over and the rat stands again.
    EXPECT_FALSE(rat.anim->IsEnabled());
    game.Frames(100);
    EXPECT_EQ(rat.anim->StateName(), "Stand");
}

TEST_F(EntityLooksTest, WhoStandsLowerCoversTheOthers) {
    EntityController& rat = Rat({2, 1.125f});
    rat.SetCharacterLayer();
    EXPECT_EQ(rat.mySpriteRenderer->sortingOrder, -52);
    game.party.partyMembers.Add(rat.object);
    rat.SetCharacterLayer();
    // In the same place a member of the party is drawn one step above others, so it is not covered
    // by a creature beside it.
    EXPECT_EQ(rat.mySpriteRenderer->sortingOrder, -51);
}

}
