/*
 * Tries the game's traits one by one, each in a pair of bouts that differ only in whether the
 * bearer has it. A row of the table names a trait, the number to expect without and with it, and a
 * function that sets the scene and measures. Bout looks the trait up in the game's content, gives
 * it to Kara or to the beast, and offers the steps from which the measures are built. Further
 * tests cover what the table cannot: bearers who have died, several victims, repeated blows, the
 * words of the bestiary and the moments at which traits run.
 */
#include "combat/TraitFamily.h"
#include "combat/TraitHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Classes.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"
#include "world/EntityState.h"

// What is said of each trait is true of whoever has it.

namespace {

// Refers to the template itself, so whoever wants to change a trait has to copy it first.
const TraitHolder& Kinds() { return *Content::Template("Prefabs/Game/traits")->Get<TraitHolder>(); }
const List<Ref<TraitBase>>& OfHeroes() { return Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>()->myTraits; }

List<Ref<TraitBase>> All() {
    // A copy, because the lists added below would otherwise lengthen the heroes' own list in the
    // template.
    const List<Ref<TraitBase>> all = OfHeroes().Copy();
    for (const auto& list : {Kinds().typeTraits, Kinds().bodyTraits, Kinds().speciesTraits}) all.AddAll(list);
    return all;
}

// Kara and a beast face each other; friends stand by. One of the two has a trait of the game's catalogue.
struct Bout {
    Battle battle;
    // The two stand side by side, Kara at 0, 0 and the beast at 1, 0. Measures that place a third
    // fighter or a lamp count on this.
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &beast = battle.AddEnemy("beast", {1, 0});
    EntityStats &pal = battle.AddHero("Pal", {0, 1}), &cub = battle.AddEnemy("cub", {1, 1});
    CombatCalculator& hits = battle.calculator;
    DayNightController& clock = battle.clock;
    // The beast bears the trait unless the constructor finds it among those of the heroes.
    EntityStats* bearer = &beast;

    // Prepares everything that does not depend on the trait first, then gives the trait, and only
    // then arms, sums up and begins the turn. The sums are thus made with the trait in place.
    Bout(const std::string& name, bool hasTrait) {
        for (EntityStats* stats : {&kara, &beast, &pal, &cub}) Battle::Fighter(*stats).featController->combatCycler = battle.cycler;
        // The order gives the dials their numbers: 0 is the sun, 1 Tethrys, 2 Gammon, 3 Miala.
        // RaiseMoons and UnderMoon rely on it.
        for (const char* moon : {"SunDial", "MoonDialTethrys", "MoonDialGammon", "MoonDialMiala"}) {
            RotationController& dial = battle.Add<RotationController>(moon);
            // Switched off, so that a dial moves or rises only when a measure says so.
            dial.SetEnabled(false);
            dial.rotaterImagePos = battle.Add<Element>("mark");
            dial.risen = false;
            clock.rotationControllers.Add(dial);
        }
        // Neither day nor night, so traits that ask for one of them stay quiet until a measure
        // sets it.
        clock.dayTime = clock.nightTime = false;
        const Ref<TraitBase> ofHeroes = Parser::GetTraitBase(OfHeroes(), name);
        // Decided by the name alone, whether or not the trait is given. Both bouts of a pair
        // therefore measure the same fighter.
        if (ofHeroes) bearer = &kara;
        const Ref<TraitBase> trait = ofHeroes ? ofHeroes : Parser::GetTraitBase(All(), name);
        EXPECT_TRUE(trait) << name;
        // Deeply copied, since a trait may change while it runs and the catalogue has to stay as
        // it was for the next bout.
        if (hasTrait && trait) Feats(*bearer).allTraits.Add(DeepCopy(trait));
        for (EntityStats* stats : {&kara, &beast}) battle.Arm(*stats, 100, 100);
        Refresh();
        battle.BeginTurn(*bearer);
    }
    static FeatController& Feats(const EntityStats& stats) { return *Battle::Fighter(stats).featController; }
    // Sums up the equipment first and then writes round numbers over the results: 1000 points of
    // life and no defence. In this order the sums cannot undo them, and a loss can be read as 1000
    // minus what is left.
    void Refresh() {
        for (EntityStats* stats : {&kara, &beast, &pal, &cub}) {
            stats->CalculateEquipmentBonuses();
            stats->hitPoints = stats->totalHitPoints = stats->maxHP = stats->totalMaxHP = 1000;
            stats->defense = 0;
        }
    }
    // Runs the traits of the bearer alone, at the named moments and in the given order. The other
    // fighters' traits are not asked.
    void Run(std::initializer_list<const char*> moments) { for (const char* moment : moments) Feats(*bearer).RunTraits(moment); }
    // Everything that lies between joining and a turn.
    void Live() {
        // Entering the underground is among these moments, which matters to traits that ask where
        // the party is. A trait that runs at several of them must still count once.
        Run({"oneTime", "onItemChange", "moonRiseFall", "dayNightChange", "onEnterUnderground", "preCombatStart", "turnStart", "eachTurn"});
    }
    static ItemBase& Weapon(const EntityStats& stats) { return *Battle::Fighter(stats).weaponIB; }
    // Reads a stat by the name of its field, so that a row of the table can give it as plain text.
    float Number(const char* field) const { return GetNumber(*bearer, field).value(); }

    // The least that the weapon throws: 101 points, plainly
    float Strike(EntityStats& attacker, EntityStats& defender, double thrown = 101) {
        // The turn is given to the attacker each time, since the bout may have begun with the
        // other one's.
        battle.BeginTurn(attacker);
        hits.attackers = {attacker.object};
        hits.defenders = {defender.object};
        const float before = defender.totalHitPoints;
        defender.defense = 0;
        // The throws are fixed so that the blow lands, and the fourth of the five is the damage.
        // With 101 thrown and no trait at work, the defender loses 101.
        Random::Next({10, 0, 0, thrown, 100});
        hits.AttemptToHit(nullptr, false, true, 0, false);
        // Back to seeded chance once the fixed throws have served the blow.
        Random::Seed(1);
        return before - defender.totalHitPoints;
    }
    // The opponent is always the other one of Kara and the beast. Pal and the cub stand by and are
    // never struck through these two.
    float Deals() { return Strike(*bearer, bearer == &kara ? beast : kara); }
    float Suffers() { return Strike(bearer == &kara ? beast : kara, *bearer); }
    void RaiseMoons(std::initializer_list<int> dials) { for (const int dial : dials) clock.rotationControllers[dial]->risen = true; }
    void Lamp(Vec2 place) {
        PointLight& lamp = battle.Add<PointLight>("lamp");
        lamp.object.SetPosition(place);
        battle.cycler.listOfLights.Add(lamp);
    }
    void StandOn(const char* ground) {          // nothing is painted on the field: it keeps what it stood on last
        bearer->entityController->surfaceType = ground;
    }
    // Puts the state on directly, with a title and an effect and nothing more. That is enough for
    // traits that look for a state by name.
    void Suffer(const std::string& title, const std::string& effect) {
        StatChange& change = *bearer->object.Add<StatChange>();
        change.SB->statChangeTitle = title;
        change.SB->effectName = effect;
    }
};

// The number without the trait comes first. The measure gets a bout of its own for each of the two
// and may change it freely.
struct Case {
    const char* trait;
    float without, with;
    std::function<float(Bout&)> measure;
};

// Builds a measure for the most common kind of row: live through the moments, then read one stat.
// The name of the field is a literal and outlives the function that captures it.
auto After(const char* field) { return [field](Bout& b) { b.Live(); return b.Number(field); }; }
auto AtNight(const char* field) {
    return [field](Bout& b) {
        // The night is set before Live, because the traits that ask for it run within Live. Set
        // afterwards, it would change nothing.
        b.clock.nightTime = true;
        b.clock.dayNightLog = "Night";
        b.Live();
        return b.Number(field);
    };
}
// The moon is raised first for the same reason, so that it is up when moonRiseFall is run.
auto UnderMoon(int dial, const char* field) { return [dial, field](Bout& b) { b.RaiseMoons({dial}); b.Live(); return b.Number(field); }; }
float Deals(Bout& b) { return b.Deals(); }
float SufferSilver(Bout& b) {
    // The silver goes to Kara's weapon, so this measure fits traits that the beast bears.
    b.Weapon(b.kara).m_MaterialType = ItemBase::MaterialType::Silver;
    return b.Suffers();
}

}

// A trait may have more than one row, for instance with its moon in the sky and without it, and
// the name is then simply tried twice.
TEST(Traits, AreWhatIsSaidOfThem) {
    using Body = FeatController::CreatureType;
    // Where the number without a trait is not 0, the fighter brings it along, and the trait's
    // share is the difference. A resistFear of 11 that becomes 91 has gained 80, and one that
    // becomes 1 has lost 10.
    const std::vector<Case> cases = {
        // ---- Kinds and bodies
        {"VerminFear", 11, 1, After("resistFear")},
        {"AnimalFire", 0, -10, After("resistFire")},
        {"AnimalPath", 0, 1, [](Bout& b) { b.Live(); return float(b.bearer->entityController->avoidanceTypes.Contains("Fire")); }},
        {"SlimeBlunt", 0, 50, After("resistBlunt")},
        {"SlimeGivesWay", 11, 61, After("resistPhysical")},
        {"SlimeSilence", 0, 1, After("cannotBeSilenced")},
        {"ArthropodShell", 0, 1, [](Bout& b) { b.bearer->LVL = 4; b.bearer->CalculateEquipmentBonuses(); return b.bearer->armorRating; }},
        {"ArthropodLegs", 11, 61, After("resistPhysical")},
        {"ElementalLight", 11, 61, After("resistPhysical")},
        {"HumanWill", 10, 12, After("willpower")},
        {"PetLoyal", 11, 21, After("resistFear")},
        {"UndeadHoly", 100, -50, After("resistHoly")},
        {"UndeadGround", 0, 1, [](Bout& b) { b.Live(); return float(b.bearer->entityController->avoidanceTypes.Contains("Holy")); }},
        {"UndeadPoison", 0, 100, After("resistPoison")},
        {"UndeadFear", 11, 91, After("resistFear")},
        {"UndeadSilver", 101, 202, SufferSilver},
        {"AmorphousBody", 0, 1, After("cannotBeRooted")},
        {"AcidBody", 0, 100, After("resistAcid")},
        {"IncorporealBody", 0, 90, After("resistPhysicalDamage")},
        {"VoidBody", 0, 25, After("resistPhysicalDamage")},
        // ---- Rats
        {"CaveRatPack", 0, 1, [](Bout& b) { b.Live(); return b.cub.modToHit; }},
        {"CaveRatShoulders", 101, 116, [](Bout& b) { Bout::Feats(b.cub).m_CreatureType = Body::Vermin; return b.Deals(); }},
        {"CaveRatCornered", 0, 6, [](Bout& b) { b.bearer->totalHitPoints = 250; b.Live(); return b.bearer->modToHit; }},
        {"CaveRatUnderfoot", 1, 0.6f, [](Bout& b) { b.Live(); return b.kara.myBuffer->LocalScale().x; }},
        {"CaveRatCorners", 1, 5, [](Bout& b) { b.StandOn("stone"); b.Suffers(); return b.hits.dynamicDodgeMod; }},
        // ---- Slimes
        {"SlimePoison", 0, 25, After("resistPoison")},
        {"SlimeMeal", 0, 3, [](Bout& b) {
            // Half of the life is taken away first, as healing could not be seen in somebody
            // unhurt. What is above 500 afterwards came from the trait.
            b.bearer->hitPoints = b.bearer->totalHitPoints = 500;
            b.hits.hitByPoison = true;
            b.Run({"postDefense"});
            return b.bearer->totalHitPoints - 500;
        }},
        {"SlimeThirst", 0, 2, [](Bout& b) {
            b.bearer->hitPoints = b.bearer->totalHitPoints = 500;
            b.bearer->entityController->inWater = true;
            b.Live();
            return b.bearer->totalHitPoints - 500;
        }},
        {"SlimeSteam", 0, 50, [](Bout& b) { b.StandOn("water"); b.Live(); return b.bearer->resistFire; }},
        {"SlimeSlippery", 1, 5, [](Bout& b) { b.StandOn("water"); b.Suffers(); return b.hits.dynamicDodgeMod; }},
        {"SlimeDamp", 0, 1, After("cannotBeEngulfed")},
        {"SlimeGrit", 0, 1, [](Bout& b) {
            // The list of gritty tiles gets one entry, so a bearer who shuns them has exactly one
            // tile to avoid.
            b.battle.variables.gritTileNames.Add("tgrav_0");
            b.Live();
            return float(b.bearer->entityController->avoidanceTiles.Count());
        }},
        // ---- Bats
        {"CaveBatEars", 0, 3, After("modDodge")},
        {"CannotBeFlanked", 1, 0, [](Bout& b) {
            // Pal steps to the far side of the beast, which then has Kara at 0, 0 and Pal at 2, 0
            // around it. His buffer is moved along with him. Without the trait this counts as
            // flanked.
            b.pal.object.SetPosition({2, 0, -1});
            b.pal.myBuffer->SetPosition({2, 0, -1});
            b.Suffers();
            return float(Battle::Fighter(*b.bearer).isFlanked);
        }},
        {"CaveBatThirst", 0, 50, [](Bout& b) {
            b.bearer->hitPoints = b.bearer->totalHitPoints = 500;
            // The blow deals 101, and about half of it comes back as life: 50.
            b.Deals();
            return b.bearer->totalHitPoints - 500;
        }},
        {"CaveBatBlinded", 1, 0.45f, [](Bout& b) {
            b.Lamp({3, 0});
            // The factor is set to 1 beforehand, so what is read afterwards is the trait's own
            // factor. The lamp stands two tiles from the bearer.
            b.hits.dynamicToHitMod = 1;
            b.Run({"preDamageCalc"});
            return b.hits.dynamicToHitMod;
        }},
        {"CaveBatShade", 0, 1, [](Bout& b) { b.Live(); return float(b.bearer->entityController->avoidanceTypes.Contains("Light")); }},
        {"CaveBatSleepy", 1, 0.75f, [](Bout& b) { b.clock.dayTime = true; b.Suffers(); return b.hits.dynamicDodgeMod; }},
        // ---- Beetles
        {"HornBeetlePush", 0, 1, After("resistKnockback")},
        {"HornBeetleHorn", 0, 1, [](Bout& b) {
            b.Live();
            // The trait works by adding a modifier to the weapon. Without it the list is empty,
            // and reading its first entry has to be avoided.
            const auto& bonuses = b.Weapon(*b.bearer).itemAttributeModifiers;
            return bonuses.IsEmpty() ? 0 : bonuses[0]->modKnockback;
        }},
        {"HornBeetleBelly", 101, 152, [](Bout& b) { b.pal.object.SetPosition({2, 0, -1}); return b.Suffers(); }},
        {"HornBeetleFury", 0, 4, [](Bout& b) { Battle::Fighter(*b.bearer).isFlanked = true; b.Live(); return b.bearer->modToHit; }},
        {"HornBeetleShine", 0, 2, After("armorRating")},
        {"HornBeetleJoints", 91, 92, [](Bout& b) { b.bearer->armorRating = 10; return b.Suffers(); }},
        {"HornBeetleWood", 101, 51, [](Bout& b) { b.Weapon(b.kara).m_MaterialType = ItemBase::MaterialType::Wood; return b.Suffers(); }},
        {"HornBeetleSkull", 0, 1, After("cannotBeStunned")},
        {"HornBeetleDrone", 0, 2, [](Bout& b) {
            // Both heroes are equally good at music, so the difference in what they suffer comes
            // from Pal's state and not from his skill.
            Parser::GetSkillBase(b.kara.skillsHolder->mySkills, "Music")->skill_Lvl = 8;
            Parser::GetSkillBase(b.pal.skillsHolder->mySkills, "Music")->skill_Lvl = 8;
            b.pal.entityController->entityState->petrified = true;
            b.pal.entityController->SetDead(true);
            b.Live();
            // Asked in both bouts, with the trait and without. Kara's loss is the measure, Pal's
            // life is a check beside it.
            EXPECT_EQ(b.pal.totalHitPoints, 1000) << "stone hears nothing";
            return 1000 - b.kara.totalHitPoints;
        }},
        // ---- Moths
        {"LampMothDazzled", 101, 152, [](Bout& b) { b.Lamp({3, 0}); return b.Suffers(); }},
        {"LampMothNight", 1000, 1250, AtNight("maxHP")},
        {"LampMothSun", 1000, 750, [](Bout& b) { b.clock.dayTime = true; b.Live(); return b.bearer->maxHP; }},
        {"LampMothOpen", 91, 96, [](Bout& b) { b.clock.dayTime = true; b.bearer->armorRating = 10; return b.Suffers(); }},
        {"LampMothDusk", 0, 4, AtNight("modToHit")},
        {"LampMothMoons", 0, 150, [](Bout& b) {
            // The marks of the dials are moved while none of them has risen, so the trait is tried
            // by the place of the marks alone.
            for (const auto& dial : b.clock.rotationControllers) dial->rotaterImagePos->anchoredPosition = {0, -10};
            b.bearer->hitPoints = b.bearer->totalHitPoints = 500;
            b.Run({"turnStart"});
            return b.bearer->totalHitPoints - 500;
        }},
        {"LampMothBound", 0, 50, [](Bout& b) { b.RaiseMoons({1, 2, 3}); b.Run({"turnStart"}); return 1000 - b.bearer->totalHitPoints; }},
        {"LampMothPlace", 1, 3, [](Bout& b) { b.battle.scene.sceneLevel = 5; b.bearer->LevelExtra(); return b.bearer->LVL; }},
        // ---- The slime mother
        {"SlimeMotherPride", 1, 2, [](Bout& b) { b.Live(); return b.cub.LVL; }},
        {"SlimeMotherBoils", 0, 1, [](Bout& b) {
            // No blow is struck here. The damage is written into the calculator as if one had just
            // landed, and the moment after it is run by hand.
            b.hits.fireDmg = 3;
            b.Run({"postDamage"});
            return float(Battle::Fighter(b.pal).isMoving);
        }},
        {"SlimeMotherShares", 0, 5, [](Bout& b) { b.hits.iceDmg = 10; b.Run({"postDamage"}); return 1000 - b.cub.totalHitPoints; }},
        {"SlimeMotherCalm", 0, 1, After("cannotBeFrozen")},
        {"SlimeMotherCrowd", 0, 4, After("modToHit")},
        {"SlimeMotherHunger", 101, 103, [](Bout& b) {
            // Hunger raises what the weapon throws at least. The thrown number has to follow, 101
            // without the trait and 103 with it, and an empty list of traits tells which bout this
            // is.
            b.Weapon(*b.bearer).m_WeaponClass = ItemBase::WeaponClass::Natural;
            b.Live();
            return b.Strike(*b.bearer, b.kara, Bout::Feats(*b.bearer).allTraits.IsEmpty() ? 101 : 103);
        }},
        {"SlimeMotherSilver", 101, 202, SufferSilver},
        {"SlimeMotherTide", 0, 5, [](Bout& b) {
            b.RaiseMoons({1, 2, 3});
            b.bearer->hitPoints = b.bearer->totalHitPoints = 500;
            b.Live();
            return b.bearer->totalHitPoints - 500;
        }},
        {"SlimeMotherHome", 1, 2, [](Bout& b) {
            // The place has to be set before LevelExtra, which is where the trait is asked. The
            // level goes from 1 to 2.
            b.clock.m_locationState = DayNightController::LocationState::Underground;
            b.bearer->LevelExtra();
            return b.bearer->LVL;
        }},
        {"SlimeDropBursts", 0, 2, [](Bout& b) { b.Run({"onDeath"}); b.battle.Frames(60); return 1000 - b.kara.totalHitPoints; }},
        // ---- Of fire
        {"EmbergitFire", 0, 100, After("resistFire")},
        {"EmbergitIce", 0, -50, After("resistIce")},
        {"GlareFire", 0, 50, After("resistFire")},
        // ---- Heroes
        {"Sturdy", 11, 16, After("resistPhysical")},
        {"StrongGrip", 0, 1, [](Bout& b) {
            // Strength is raised first and the sums are made again, as the grip is decided within
            // them.
            b.bearer->STR = 20;
            b.bearer->CalculateEquipmentBonuses();
            return float(b.bearer->useTwoHandedAsOne);
        }},
        {"KeenNose", 10, 13, After("initiative")},
        {"Ratcatcher", 0, 2, After("modToHit")},
        {"Acuity", 0, 0.02f, After("modCriticalRate")},
        {"IronWill", 0, 3, After("modWillpower")},
        {"QuickReflexes", 0, 3, After("modReflex")},
        {"LightSleeper", 0, 3, After("modInitiative")},
        {"BigBreakfast", 0, 4, After("modMaxHP")},
        {"Daydreamer", 0, 4, After("modMaxMP")},
        {"Hearty", 0, 2, [](Bout& b) { b.bearer->CalculateEquipmentBonuses(); b.Live(); return b.bearer->modMaxHP; }},
        {"DeepBreath", 0, 4, [](Bout& b) { b.bearer->CalculateEquipmentBonuses(); b.Live(); return b.bearer->modMaxHP; }},
        {"Reckless", 0, -4, After("modDodge")},
        {"CaveBorn", 10, 14, After("initiative")},
        {"Swordmate", 0, 3, [](Bout& b) {
            b.Weapon(*b.bearer).m_WeaponClass = ItemBase::WeaponClass::Sword;
            b.Live();
            return b.bearer->modToHit;
        }},
        {"ShieldBearer", 0, 2, [](Bout& b) {
            b.Weapon(*b.bearer).m_ItemType = ItemBase::ItemType::Shield;
            b.Live();
            return b.bearer->modDefense;
        }},
        {"PainfulCraze", 10, 13, [](Bout& b) { b.Suffer("OnFire", "on_fire_1-1"); b.Run({"postAttack"}); return b.bearer->totalSTR; }},
        {"OnceBitten", 0, 4, [](Bout& b) {
            // The last blow is noted by hand as piercing, which is what the trait asks for when
            // postDamage is run.
            Battle::Fighter(*b.bearer).lastDamageType = {"Piercing"};
            b.Run({"postDamage"});
            return b.bearer->modDefense;
        }},
        {"HotHead", 0, 2, [](Bout& b) {
            // The trait looks at the spell being cast, so one is put in place that has nothing but
            // its school.
            b.hits.currentSpell = New<SpellBase>();
            b.hits.currentSpell->m_MagicType = SpellBase::MagicType::Destruction;
            b.Run({"preDamageCalc"});
            return b.hits.addDamageMod;
        }},
        {"HandyBlows", 202, 203, [](Bout& b) {
            // A blow with claws deals 202 even without the trait, 101 twice over. The trait adds 1
            // to that.
            b.Weapon(*b.bearer).m_WeaponClass = ItemBase::WeaponClass::Natural;
            b.Weapon(*b.bearer).m_WeaponType = ItemBase::WeaponType::Claws;
            return b.Deals();
        }},
        {"SlimeCutter", 101, 104, [](Bout& b) { Bout::Feats(b.beast).m_CreatureType = Body::Slime; return b.Deals(); }},
        {"IronHand", 101, 102, [](Bout& b) { b.Weapon(*b.bearer).m_MaterialType = ItemBase::MaterialType::Iron; return b.Deals(); }},
        {"LightFingers", 0, 4, [](Bout& b) { b.Deals(); return b.battle.abilities.backstabMod + b.hits.backstabMod; }},
        {"Banisher", 101, 152, [](Bout& b) { Battle::Fighter(b.beast).summoned = true; return b.Deals(); }},
        {"SideBySide", 101, 111, Deals},
        {"Dreadful", 0, 1, [](Bout& b) {
            // The victim is named by hand, as no blow has been struck that would have done it. The
            // single throw of 90 decides the trait's chance, and the result is the number of
            // states on the beast.
            b.hits.currentDefender = b.beast.object;
            b.hits.defenderEntityStats = b.beast;
            Random::Next({90});
            b.Run({"postAttack"});
            Random::Seed(1);
            return float(b.beast.statChange.Count());
        }},
        {"ColdHands", 0, 1, [](Bout& b) {
            // Set up like the trait above, but this one is seen by a mark on the victim's
            // controller and not by a state.
            b.hits.defenderController = Battle::Fighter(b.beast);
            b.hits.defenderEntityStats = b.beast;
            Random::Next({90});
            b.Run({"postAttack"});
            Random::Seed(1);
            return float(Battle::Fighter(b.beast).chilled);
        }},
        {"GiantSwing", 0, 1, After("extremeKnockback")},
        {"LongArm", 0, 1, After("extremePull")},
        {"WarmBlood", 0, 1, After("cannotBeFrozen")},
        {"Seasoned", 0, 2, [](Bout& b) { b.bearer->LVL = 4; b.Live(); return b.bearer->modWillpower; }},
        {"TethrysName", 0, 4, UnderMoon(1, "modToHit")},
        {"TethrysName", 0, 2, After("modToHit")},
        {"TethrysAnchor", 0, 1, UnderMoon(1, "resistKnockback")},
        {"TethrysShy", 0, 3, After("modDodge")},
        {"TethrysShy", 0, 0, UnderMoon(1, "modDodge")},
        {"MialaDream", 0, 1, UnderMoon(3, "modSPI")},
        {"MialaWake", 0, 3, After("modInitiative")},
        {"GammonFed", 0, 1, UnderMoon(2, "modSTR")},
        {"GammonHungry", 0, 2, After("modToHit")},
        {"NightEyes", 0, 3, [](Bout& b) { b.clock.nightTime = true; b.Run({"dayNightChange"}); return b.bearer->modToHit; }},
        {"NightEyes", 0, 0, AtNight("modToHit")},               // the way leads under the ground
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.trait);
        for (const bool hasTrait : {false, true}) {
            // A new bout each time, so nothing that one measure changes can reach the next.
            Bout bout(c.trait, hasTrait);
            // Some rows hold fractions such as 0.6 and 0.45, which do not compare exactly after a
            // calculation.
            EXPECT_FLOAT_EQ(c.measure(bout), hasTrait ? c.with : c.without) << (hasTrait ? "with it" : "without it");
        }
    }

    // Those that are true by what their bearers are: a battle's rules ask for some by name, others are told of templates.
    std::set<std::string> tried{"CannotBeBackstabbed", "CaveRatBully", "CaveRatCompany", "CaveBatWings", "CaveBatShriek", "HornBeetleWay",
                                "LampMothFixed", "SlimeMotherBrood"};
    for (const Case& c : cases) tried.insert(c.trait);
    // Keeps the table complete: a trait that is new in the catalogue fails here until it has a row
    // or is named in the list above.
    for (const Ref<TraitBase>& trait : All()) EXPECT_TRUE(tried.contains(trait->actualName)) << trait->actualName << " has not been tried";
}

TEST(Traits, HealNobodyWhoHasDied) {
    struct Healer { const char *operation, *word; };
    for (const Healer& healer : {Healer{"HealedBySomething", "Poison"}, {"DeepRoots", ""}, {"DrainsLife", ""}, {"MoonStruck", ""}, {"MoonCrave", "Health"}}) {
        SCOPED_TRACE(healer.operation);
        // With one point of life the bearer has to gain some, which proves that the healer works
        // under these conditions. With none the same trait must do nothing.
        for (const float life : {1.f, 0.f}) {
            // The name only satisfies the constructor. The trait is not given, and since it is no
            // hero's trait, the beast remains the bearer.
            Bout bout("VerminFear", false);
            const Ref<TraitBase> trait = New<TraitBase>();
            trait->m_ImplimentTime = TraitBase::ImplimentTime::postDefense;
            trait->invokeFunction = healer.operation;
            trait->invokeString = healer.word;
            trait->traitValue = 2;
            Bout::Feats(bout.beast).allTraits.Add(trait);
            // Poison, water, damage dealt and risen moons are all set up at once, so that
            // whichever of them a healer asks for is there.
            bout.hits.hitByPoison = bout.beast.entityController->inWater = true;
            bout.hits.damageDealt = 5;
            for (const auto& dial : bout.clock.rotationControllers) dial->rotaterImagePos->anchoredPosition = {0, -10};
            bout.RaiseMoons({1, 2, 3});
            bout.beast.hitPoints = bout.beast.totalHitPoints = life;
            bout.Run({"postDefense"});
            EXPECT_EQ(bout.beast.totalHitPoints > life, life > 0);
        }
    }
}

// "Once Bitten" asks what struck last, whoever missed before. Its outline goes with it.
TEST(Traits, RememberTheirOwnBlow) {
    // This is a hero's trait, so Kara bears it and the beast does the biting.
    Bout bout("OnceBitten", true);
    const auto outlines = [&] { return bout.kara.entityController->extraOutliners.Count(); };
    bout.kara.entityController->outlinerSpriteRenderer = bout.battle.Add<SpriteRenderer>("outline", bout.kara.object);
    Bout::Weapon(bout.beast).m_DamageType = ItemBase::DamageType::Piercing;
    // With such a dodge the first piercing blow takes nothing from her, and a blow that did not
    // land must not give the bonus.
    bout.kara.dodge = 1000;
    bout.battle.BeginTurn(bout.beast);
    bout.hits.attackers = {bout.beast.object};
    bout.hits.defenders = {bout.kara.object};
    Random::Next({10, 999, 0});
    bout.hits.AttemptToHit(nullptr, false, true, 0, false);
    EXPECT_TRUE(bout.hits.missed || bout.kara.totalHitPoints == 1000);
    EXPECT_EQ(bout.kara.modDefense, 0);
    // From here on the blows land. The second bite must not add to the first: the bonus stays 4
    // and does not become 8, and there is still one outline.
    bout.kara.dodge = 0;
    for (int bite = 1; bite <= 2; ++bite) {
        bout.Strike(bout.beast, bout.kara);
        EXPECT_EQ(bout.kara.modDefense, 4);
        EXPECT_EQ(outlines(), 1);
    }
}

// Of three who are struck at once, each suffers as much as one alone.
TEST(Traits, HelpTheirBearerOnceForEachVictim) {
    Bout bout("SideBySide", true);
    EntityStats& third = bout.battle.AddEnemy("third", {0, -1});
    // Refresh knows the four fighters of the bout but not the third enemy, who gets the same life
    // and defence by hand.
    bout.Refresh();
    third.hitPoints = third.totalHitPoints = third.maxHP = third.totalMaxHP = 1000;
    third.defense = 0;
    bout.battle.BeginTurn(bout.kara);
    bout.hits.attackers = {bout.kara.object};
    bout.hits.defenders = {bout.beast.object, bout.cub.object, third.object};
    // The same five throws three times over, one set for each victim, so that differences can only
    // come from the trait.
    Random::Next({10, 0, 0, 101, 100, 10, 0, 0, 101, 100, 10, 0, 0, 101, 100});
    bout.hits.AttemptToHit(nullptr, false, true, 0, false);
    Random::Seed(1);
    // 101 thrown and 10 from the trait make 111. If the bonus piled up from one victim to the
    // next, the second would lose 121.
    for (const EntityStats* victim : {&bout.beast, &bout.cub, &third}) EXPECT_EQ(victim->totalHitPoints, 1000 - 111) << victim->object.name;
}

// Whoever a player can meet has them all, and the bestiary has words for each.
TEST(Traits, AreMetAndTold) {
    Content::Open(contentFolder);
    // Gathers two things: names of creatures and of their kinds in met, and names of operations
    // that some trait uses in done.
    std::set<std::string> met, done{"AssessMagicType", "TestReflex"};          // these two are there for new traits
    for (const char* folder : {"Prefabs/Characters", "Prefabs/Monsters"})
        for (const Handle<Object>& creature : Content::Templates(folder)) {
            const FeatController& feats = *creature->Get<FeatController>();
            // Cuts the ending off, so that cave_rat_1-1 becomes cave_rat. A name without "_1-" is
            // taken whole.
            met.insert(creature->name.substr(0, creature->name.rfind("_1-")));
            met.insert({NameOf(feats.m_CreatureType), NameOf(feats.m_CreatureTypeSecondary), NameOf(feats.m_BodyType)});
        }
    std::set<std::string> told;
    // The code of the language is put before each key, so a text that exists in one language does
    // not count for another.
    for (const Locales::Locale& locale : Locales::All())
        for (const auto& [key, text] : *Locales::LoadTable("Skills_Main", locale)) told.insert(locale.code + key);
    for (const Ref<TraitBase>& trait : All()) {
        for (const Locales::Locale& locale : Locales::All())
            for (const char* text : {"_DisplayName", "_Info"})
                EXPECT_TRUE(told.contains(locale.code + "Skills_Trait_" + trait->actualName + text)) << trait->actualName << text;
        // A trait that belongs to a kind nobody has met does not count as used. Individual traits
        // need no such kind.
        if (!trait->individualTrait && !met.contains(trait->assignmentIdentifier)) continue;
        // A trait can name up to three operations, and each of them counts as used. An empty name
        // does no harm here, as the set is only asked for real ones.
        done.insert({trait->invokeFunction, trait->altInvokeFunction, trait->secondInvokeString});
    }
    // The other direction: each operation of the game's own families has to be somebody's trait,
    // so one that no trait uses any longer is noticed.
    for (const ClassInfo* family : ClassesOf(TraitFamily::StaticInfo()))
        if (family->name.starts_with("Trait"))              // those of the game
            for (const Operation& operation : family->operations)
                EXPECT_TRUE(done.contains(std::string(operation.name))) << operation.name << " is nobody's trait";
}

TEST(Traits, AreRunAtTheirMoments) {
    Battle battle;
    EntityStats& kara = battle.AddHero("Kara", {0, 0});
    FeatController& feats = *Battle::Fighter(kara).featController;
    const auto add = [&](const char* operation, const char* field, float value) {
        const Ref<TraitBase> trait = New<TraitBase>();
        // Operation and field together make the name, which keeps the traits apart and shows up in
        // the message that is expected below.
        trait->actualName = std::string(operation) + field;
        trait->invokeFunction = operation;
        trait->invokeString = field;
        trait->traitValue = value;
        feats.allTraits.Add(trait);
        return trait;
    };
    add("NaturalArmor", "", 4)->m_ImplimentTime = TraitBase::ImplimentTime::afterStatCalc;
    // One trait with two operations at the same moment. The second has its own field and value,
    // and both have to take effect.
    const Ref<TraitBase> both = add("TraitStatChange", "modToHit", 2);
    both->m_ImplimentTime = TraitBase::ImplimentTime::turnStart;
    both->m_ImplimentTime2 = TraitBase::ImplimentTime2::turnStart;
    both->altInvokeFunction = "ResistSomething";
    both->altInvokeString = "Fire";
    both->altTraitValue = 7;
    feats.RunTraits("turnStart");
    // The moment comes round with every turn, so a second run must not raise the bonus from 2 to
    // 4.
    feats.RunTraits("turnStart");
    EXPECT_EQ(kara.modToHit, 2) << "once, however often it runs";
    EXPECT_EQ(kara.resistFire, 7);
    // Nobody here asks for afterStatCalc, yet its trait has done its work. The run at turnStart
    // has to bring it along, or the armour would stay at 0.
    EXPECT_EQ(kara.armorRating, 4) << "the others still have the last word";

    Log::Collector log;
    // There is no operation of this name. Problem tells so beforehand, and running the trait ends
    // in one logged error and lets the test go on.
    add("TraitStatChnage", "modToHit", 2)->m_ImplimentTime = TraitBase::ImplimentTime::onDeath;
    EXPECT_EQ(feats.allTraits.Last()->Problem(nullptr), "TraitStatChnagemodToHit: there is no trait operation TraitStatChnage");
    feats.RunTraits("onDeath");
    EXPECT_EQ(log.errors.size(), 1u);
}
