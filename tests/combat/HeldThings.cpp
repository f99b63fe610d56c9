/*
 * Checks what fighters hold and wear: the pictures, place and shadow of weapons and shields, then
 * natural weapons, armour and brutes. The fixture gives Kara the offset tables and idle pictures
 * of the game's hero prefab and a real sprite sheet, so the expected picture numbers depend on
 * that content. Most tests arm her with Arm, let the stance be determined for the weapon in hand,
 * move the body by hand or by its clips, and read the weapon's picture with Shown.
 */
#include "combat/ShieldController.h"
#include "combat/WeaponShadow.h"
#include "core/SpellBase.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "rules/ItemAttributeModifier.h"
#include "tests/Battle.h"

namespace {

// Kara as players know her, with real things in her hands, and a rat.
struct HeldThings : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {-1, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatController &hero = Battle::Fighter(kara), &foe = Battle::Fighter(rat);

    HeldThings() {
        const CombatController& model = *Content::Template("Prefabs/Game/hero")->Get<CombatController>();
        // The list holds pointers to members of one type, which lets a single loop copy the tables
        // from the model.
        for (const auto table : {&CombatController::weaponOffsetOneHanded, &CombatController::weaponOffsetTwoHanded, &CombatController::weaponOffsetRanged,
                                 &CombatController::weaponOffsetTaunt, &CombatController::shieldOffsetOneHanded, &CombatController::shieldOffsetTaunt}) hero.*table = model.*table;
        hero.weaponIdleSpriteOneHanded = model.weaponIdleSpriteOneHanded;
        hero.weaponIdleSpriteTwoHanded = model.weaponIdleSpriteTwoHanded;
        hero.weaponIdleSpriteRanged = model.weaponIdleSpriteRanged;
        hero.weaponMoveOneHandedSprite = model.weaponMoveOneHandedSprite;
        hero.entityController->mySprites = SpritesOf("Characters/Reziri_atlas_1");
        hero.mySpriteRenderer->sprite = hero.entityController->mySprites[120];
        battle.BeginTurn(kara);
    }
    // Gives a copy of an item prefab, so that what a test does to it leaves the template alone. It
    // comes inactive; CreateMyWeapon or GenerateMyShield makes it a thing in the hand.
    Object& Take(const std::string& path) {
        const Handle<Object> thing = Content::Template("Prefabs/Items/" + path)->Copy(Vec3());
        thing->SetActive(false);
        return *thing;
    }
    // The item has to be in _ItemWeapon before CreateMyWeapon looks for it. One frame passes
    // before the controller is handed out, so that it has had its first update.
    WeaponController& Arm(const std::string& weapon) {
        kara._ItemWeapon = Take("Weapon/" + weapon);
        hero.CreateMyWeapon();
        battle.Frames(1);
        return *hero.weaponController;
    }
    int Shown() const { return hero.myWeaponSpriteRenderer->sprite->frame; }
};

}

TEST_F(HeldThings, FollowThePosesOfTheBody) {
    struct Case { const char* weapon; bool bothHands; int type, idle, firstOfBlow, lastOfBlow; };
    for (const Case& c : {
        Case{"long_sword_1-1", false, 2, 0, 1, 8},
        Case{"long_sword_1-1", true, 3, 64, 65, 72},
        Case{"great_axe_1-1", false, 3, 64, 65, 72},
        Case{"short_bow_1-1", false, 4, 64, 1, 8},
    }) {
        SCOPED_TRACE(std::string(c.weapon) + (c.bothHands ? " in both hands" : ""));
        battle.variables.approvedBowImages = {0, 1, 2, 3, 4, 5, 6, 7, 8};
        Arm(c.weapon);
        hero.weaponIB->usingTwoHanded = c.bothHands;
        // Made a second time, because the grip was chosen after Arm had already made the weapon.
        hero.CreateMyWeapon();
        EXPECT_EQ(int(hero.myWeaponSpriteRenderer->sprite->size.x), 64) << "its own sheet";
        hero.DetermineStance();
        hero.ShowIdlePose();
        EXPECT_EQ(Shown(), c.idle);
        hero.positionIteration = 1;
        hero.MoveWeaponPosition();
        EXPECT_EQ(Shown(), c.firstOfBlow);
        // Ten steps in all are more than the blow has. The position must stop at 8 and the weapon
        // must keep its last picture instead of running on into the next row of the sheet.
        for (int i = 0; i < 9; ++i) hero.MoveWeaponPosition();
        EXPECT_EQ(Shown(), c.lastOfBlow);
        EXPECT_EQ(hero.positionIteration, 8);
    }

    // Relies on the bow from the last row still being in her hand.
    battle.variables.approvedBowImages = {0};
    hero.positionIteration = 3;
    hero.MoveWeaponPosition();
    EXPECT_EQ(Shown(), 8) << "this picture does not bend the bow";
}

TEST_F(HeldThings, MoveWithTheClipsOfTheBody) {
    hero.anim->controller = Content::Load<AnimatorController>("Animations/creature");
    // The weapon has to be as many pictures into its clip as the body is into its own. In the
    // first row, body picture 98 is 2 past 96, so the weapon should show 1 + 2 = 3.
    struct Case { const char *weapon, *flag; int firstOfBody, firstOfWeapon; };
    for (const Case& c : {
        Case{"mace_1-1", "OneHandedSwing", 96, 1},
        Case{"staff_1-1", "TwoHandedSwing", 144, 65},
        Case{"short_bow_1-1", "RangedAttack", 160, 1},
        Case{"dagger_1-1", "Taunt", 196, 33},
        Case{"dagger_1-1", "CombatMoveX", 16, 80},
    }) {
        SCOPED_TRACE(c.flag);
        battle.variables.approvedBowImages = {0, 1, 2, 3, 4, 5, 6, 7, 8};
        Arm(c.weapon);
        hero.DetermineStance();
        if (std::string_view(c.flag) == "Taunt") hero.InitialTaunt();
        hero.positionIteration = 1;
        // 33 and 80 mark the rows for the taunt and the walk, which are no attacks; a new row of
        // that sort has to be added here.
        hero.anim->SetBool("Attacking", c.firstOfWeapon != 33 && c.firstOfWeapon != 80);
        hero.anim->SetBool(c.flag, true);
        int pictures = 0, strays = 0;
        for (int last = 0; pictures < 40; ++pictures) {
            battle.Frames();
            const int step = hero.mySpriteRenderer->sprite->frame - c.firstOfBody;
            // A step back means that the clip has begun again. The limit of 40 ends the loop for a
            // clip that does not, and a body that is not yet in its clip ends it so early that the
            // check for more than 20 fails.
            if (step < last) break;
            strays += Shown() != c.firstOfWeapon + step;
            last = step;
        }
        EXPECT_GT(pictures, 20);
        EXPECT_LT(strays, 8) << "only where a picture changes may one come a frame before the other";
        // Both flags go down and two frames pass, so that the next row starts from rest.
        for (const char* flag : {"Attacking", c.flag}) hero.anim->SetBool(flag, false);
        battle.Frames(2);
    }
}

TEST_F(HeldThings, LieInTheHandThatHoldsThem) {
    WeaponController& sword = Arm("long_sword_1-1");
    // Places the sword for a given pivot. The mask list is filled with the same frame throughout,
    // so it does not matter which one is picked. The body's frame number is changed on the sprite
    // itself, which others may share, and so it is put back after the update.
    const auto place = [&](Vec2 pivot, bool isMirrored) {
        const Ref<Sprite> frame = New<Sprite>();
        frame->pivot = pivot;
        sword.newMaskSprite = {frame};
        for (int i = 0; i < HeldThing::framesToMask; ++i) sword.newMaskSprite.Add(frame);
        const Ref<Sprite> shown = hero.mySpriteRenderer->sprite;
        const int former = std::exchange(shown->frame, 0);
        hero.mySpriteRenderer->flipX = isMirrored;
        sword.AfterUpdate();
        shown->frame = former;
        return Vec2(sword.object.LocalPosition());
    };
    EXPECT_EQ(place({16, 16}, false), Vec2(0, 0));
    // The place is the pivot less 16, divided by 32: (48 - 16) / 32 = 1 and (8 - 16) / 32 = -0.25.
    // Mirroring turns the sign of x and leaves y.
    EXPECT_EQ(place({48, 8}, false), Vec2(1, -0.25f));
    // A pivot of zero does not follow that sum, which would give -0.5. It is placed like a pivot
    // of (32, 32), the middle of a picture of 64.
    EXPECT_EQ(place({0, 0}, false), Vec2(0.5f, 0.5f));
    EXPECT_EQ(place({48, 8}, true), Vec2(-1, -0.25f));
    EXPECT_TRUE(sword.mySpriteRenderer->flipX);
    EXPECT_EQ(sword.mySpriteMask->object.LocalScale().x, -1);
}

TEST_F(HeldThings, AreThingsAgainWhenPutAway) {
    Arm("long_sword_1-1");
    Object& sword = *hero.myWeapon;
    const Ref<Sprite> icon = Content::Load<Sprite>("Items/long_sword_1");
    EXPECT_NE(sword.Get<SpriteRenderer>()->sprite, icon);
    // Switching the object off has to be enough to bring the icon back, and CreateMyWeapon must
    // then be able to take up the same sword again.
    sword.SetActive(false);
    EXPECT_EQ(sword.Get<SpriteRenderer>()->sprite, icon);
    sword.SetActive(true);
    hero.CreateMyWeapon();
    EXPECT_NE(sword.Get<SpriteRenderer>()->sprite, icon);
}

TEST_F(HeldThings, HaveShieldsThatGiveWayToTheBlow) {
    kara._ItemShield = Take("Shield/steel_shield_1-1");
    Arm("long_sword_1-1");
    hero.GenerateMyShield();
    battle.Frames(1);
    ASSERT_TRUE(hero.shieldController);
    const SpriteRenderer& shield = *hero.shieldController->mySpriteRenderer;
    hero.DetermineStance();
    hero.ResetShieldImage();
    EXPECT_EQ(shield.sprite->frame, 0);
    // The number before the dash is one more than the picture: "4-20" gives picture 3 and "5"
    // gives 4, while position 0 shows the resting picture 0 whatever its entry says. The number
    // after the dash is added to the usual order, which is 100 - 8 = 92, and makes it 112. The
    // third entry has none, so the order must fall back to 92.
    hero.shieldOffsetHolder = {"3", "4-20", "5"};
    hero.myLayerOrder = 100;
    for (const auto& [position, picture, order] : {std::tuple(0, 0, 92), {1, 3, 112}, {2, 4, 92}}) {       // a picture behind the arm
        hero.SetShieldNames(position, hero.shieldController->thisWeaponSprite[hero.positionCut], shield.sprite);
        hero.SetShieldLayers();
        EXPECT_EQ(shield.sprite->frame, picture);
        EXPECT_EQ(shield.sortingOrder, order);
    }
}

TEST_F(HeldThings, ThrowTheirShadowOnThatOfTheBody) {
    WeaponController& sword = Arm("long_sword_1-1");
    WeaponShadow& shadow = *sword.weaponShadow;
    EntityShadow& body = battle.Add<EntityShadow>("Shadow", kara.object);
    hero.entityController->entityShadows = body;
    body.myHorizontalSkew = 0.5f;
    // The shadow is moved sideways by half the skew.
    EXPECT_EQ(Vec2(shadow.GetModPosition()) - Vec2(kara.object.Position()), Vec2(0.25f, 0));

    DayNightController& clock = battle.clock;
    ToggleLight& torch = *battle.tracker.toggleLight;
    ShadowController& sun = battle.Need(battle.tracker.shadowController);
    sun.shadowDayAlpha = 0.3f;
    sun.shadowNightAlpha = 0.8f;
    body.waterMod = 0.5f;
    shadow.makeShadow = true;
    struct Case { const char* when; bool underGround, night, day, hasTorch; float alpha; bool follows; };
    // Where a shadow shows, its alpha is a quarter of the light's strength: of 1 for a torch in a
    // cave, of 0.8 at night and of 0.3 by day. Being underground outweighs the day, and in the
    // dark without a torch there is no shadow. By day a burning torch changes nothing.
    for (const Case& c : {
        Case{"a torch in a cave", true, false, true, true, 0.25f, true},
        Case{"the dark of a cave", true, false, true, false, 0, true},
        Case{"a torch at night", false, true, false, true, 0.2f, true},
        Case{"night", false, true, false, false, 0, true},
        Case{"day", false, false, true, true, 0.075f, false},
    }) {
        SCOPED_TRACE(c.when);
        clock.underGround = c.underGround;
        clock.nightTime = c.night;
        clock.dayTime = c.day;
        torch.torchStatus = c.hasTorch;
        // Body and shadow start out facing different ways, so the shadow's side afterwards tells
        // whether it followed the body.
        hero.mySpriteRenderer->flipX = true;
        shadow.mySpriteRenderer->flipX = false;
        shadow.BeforeDrawing();
        EXPECT_FLOAT_EQ(shadow.mySpriteRenderer->color.a, c.alpha);
        EXPECT_EQ(shadow.mySpriteRenderer->flipX, c.follows);
    }
}

// ---- What a combatant brings along

TEST_F(HeldThings, GrowOnThoseWhoBringNone) {
    rat._ItemWeapon = {};
    rat.naturalWeapon = "teeth_1-1";
    rat.minDamage = 7;
    rat.naturalRange = 2;
    // No prefab has this name, so the choice comes to nothing and the natural weapon steps in. It
    // takes its damage and range from the rat's own stats and is worn like any weapon, yet
    // hasWeapon stays false.
    rat.weaponSelection = {"Weapon/no_such_thing"};
    foe.CreateMyWeapon();
    EXPECT_FALSE(foe.hasWeapon);
    EXPECT_EQ(rat._ItemWeapon->name, "teeth_1-1");
    EXPECT_EQ(rat.myWornEquipmentIB[EntityStats::Place::Weapon], foe.weaponIB);
    EXPECT_EQ(foe.weaponController->minDamage, 7);
    EXPECT_EQ(foe.weaponController->weaponMaxRange, 2);

    // What follows the item's name in the path sets it up, such as Silver for its material.
    rat.weaponSelection = {"Weapon/long_sword_1-1/Silver/1/*"};
    foe.CreateMyWeapon();
    EXPECT_TRUE(foe.hasWeapon);
    EXPECT_EQ(foe.weaponIB->m_MaterialType, ItemBase::MaterialType::Silver);
    EXPECT_TRUE(foe.weaponIB->forcedEnchant);
    // The rat's own 7 must no longer be written onto a real weapon.
    EXPECT_EQ(foe.weaponController->minDamage, 4);
}

TEST_F(HeldThings, AreWornWhereTheyBelong) {
    // With a single entry the random choice is certain.
    rat.armorSelection = {"Armor/helmet_1-1"};
    foe.MakeRandomArmor();
    rat.CalculateEquipmentBonuses();
    EXPECT_EQ(rat.myWornEquipment[EntityStats::Place::Head]->name, "helmet_1-1");
    EXPECT_GT(rat.armorRating, 0);
    EXPECT_EQ(rat.myWornEquipmentIB[EntityStats::Place::Head]->prefabName, "helmet_1-1");
}

// What is too long for its picture goes on beside it, on the side to which its holder looks, and only in a thrust.
TEST_F(HeldThings, ReachFartherThanTheirPictures) {
    WeaponController& spear = Arm("spear_1-1");
    hero.DetermineStance();
    for (const bool left : {false, true}) {
        SCOPED_TRACE(left);
        hero.mySpriteRenderer->flipX = left;
        hero.positionIteration = 4;
        hero.MoveWeaponPosition();
        battle.Frames(2);
        // Position 4 in the two-handed row is picture 64 + 4, and the piece that goes on beside it
        // lies 88 further in the sheet. It stands 2 units away, the width of a picture of 64 at 32
        // to the unit.
        EXPECT_EQ(spear.extensionPiece1Renderer->sprite->frame, 68 + 88);
        EXPECT_EQ(spear.extensionPiece1->LocalPosition().x, left ? -2 : 2);
        hero.positionIteration = 0;
        hero.CycleWeaponImage();
        EXPECT_EQ(spear.extensionPiece1Renderer->sprite->frame, 9);
    }
}

TEST_F(HeldThings, AreStrongerInTheHandsOfBrutes) {
    // Makes a new enemy with known values at each call, so that nothing grows twice. The stats
    // have to be set before DetermineBrute, which raises them in place. A preset of 1.5 holds if
    // the enemy can be a brute and falls back to 1 if not; a preset of 1 leaves it to chance.
    const auto grow = [&](float preset, bool canBe) {
        EntityStats& one = battle.AddEnemy("brute", {2, 2});
        CombatController& fighter = Battle::Fighter(one);
        const Ref<SpellBase> spell = New<SpellBase>();
        spell->skill_Lvl = 3;
        spell->cappedLevel = 3;
        one.skillsHolder->mySpells = {spell};
        one.canBeBrute = canBe;
        one.STR = 10;
        one.LVL = 1;
        one.hitPoints = one.hitPointBase = 7;
        fighter.brute = preset;
        fighter.DetermineBrute();
        return std::tuple(fighter.brute, one.STR, one.hitPoints, spell->skill_Lvl, spell->cappedLevel, one.isBig);
    };
    EXPECT_EQ(grow(1.5f, true), std::tuple(1.5f, 12.f, 14.f, 5.f, 5, true)) << "as many points more as it has at least";
    EXPECT_EQ(grow(1.5f, false), std::tuple(1.f, 10.f, 7.f, 3.f, 3, false));
    int brutes = 0;
    // About 20 are to be expected, 300 / 15. The limits lie far enough from that to make a failure
    // by bad luck very unlikely.
    for (int i = 0; i < 300; ++i) brutes += std::get<0>(grow(1, true)) > 1;
    EXPECT_GT(brutes, 5);
    EXPECT_LT(brutes, 45) << "one in fifteen";
}
