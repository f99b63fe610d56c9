/*
 * Plays the default abilities and spells through the interface, in one running fight. EveryAbility
 * prepares the acting hero and a rat, presses the second quick slot, answers what is asked for,
 * presses other things meanwhile, and compares mana, steps and turn with the ability's own entry.
 * TakenBack stops at aiming, does something in between, cancels, and expects the hero to walk on
 * in the same turn. The fight goes on from one ability to the next, so a try first awaits a hero
 * and then puts figures, life and mana back in order.
 */
#include "abilities/CombatAbilities.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "core/MonsterBase.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "lifecycle/Database.h"
#include "platform/Collider.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "magic/SpellDetails.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"

#include <set>

namespace {

// A hero who can do everything, beside a rat that nothing kills.
struct EveryAbility : Caverns {
    // Use empties this just before it presses the slot and expects it to be empty at the end, so
    // errors from the preparations do not count.
    Log::Collector log;
    PadPlayer pad{stage};
    Keyboardist keys{stage};
    EveryAbility() {
        Meet({"cave_rat_1-1", "cave_rat_1-1", "slime_1-1"});
        for (const Handle<CombatController>& one : Fight().allCombatController) Harden(*one->entityStats);
        // Summoning draws on the monsters already known, so both kinds get a page with name, type
        // and level 1.
        for (const auto& [kind, type] : {std::pair("slime_1-1", "Slime"), std::pair("cave_rat_1-1", "Vermin")}) {      // that can be summoned
            const Ref<MonsterBase> page = New<MonsterBase>();
            page->monsterName = kind;
            page->monsterType.Add(type);
            page->monsterLvl = 1;
            Saved()._knownMonsters.Add(page);
        }
    }
    // The current, highest and total figures are set alike, so nobody starts wounded or short of
    // mana. ForAnimals relies on the 500 mana given here.
    static void Harden(EntityStats& stats) {
        stats.magicPointBase = 600;                         // of a hero: what is counted anew stays as high
        stats.maxHP = stats.hitPoints = stats.totalHitPoints = stats.totalMaxHP = 5000;
        stats.maxMP = stats.manaPoints = stats.totalManaPoints = stats.totalMaxMP = 500;
    }
    // So many tiles away, with nothing between.
    static void PutBeside(CombatController& hero, float far = 1) {
        Fight().StandOnTiles();
        CombatController& rat = *Fight().enemiesCControllers[0];
        const Vec3 own = hero.object.Position();
        // The first tile that fits is taken, and if none does the rat stays where it was. With the
        // hero at (0, 0) and far = 2, the offset (1, 0) gives (2, 0).
        for (const Vec3& offset : Fight().surroundingTiles) {
            const Vec3 tile = own + offset * far;
            // Further away only straight lines will do, so diagonal offsets are left out.
            if (far > 1 && offset.x != 0 && offset.y != 0) continue;
            // The tile must be empty, and the whole stretch from the hero to it must be open, not
            // just its end.
            if (Fight().combatAbilities->GetEntityAtLocation(tile) || Physics::IsBlocked(own, tile, Variables().groundedMoveMask)) continue;
            // Both are set, as pos and the object's position are separate. The object keeps its
            // own depth.
            rat.pos = tile;
            return rat.object.SetPosition({Vec2(tile), rat.object.Position().z});
        }
    }
    // Where nothing of the interface lies over what is pressed.
    static void PutInTheMiddle(CombatController& hero) {
        Fight().StandOnTiles();
        for (const Vec2 tile : {Vec2{0, 0}, {-1, 0}, {1, 0}, {0, 1}, {-1, 1}, {1, 1}, {-2, 0}, {2, 0}}) {
            const Handle<CombatController> there = Fight().combatAbilities->GetEntityAtLocation(tile);
            // The hero's own tile counts as free, so a hero who already stands well can stay.
            if (there && there != Handle<CombatController>(hero)) continue;
            // Start and end are the same, so this asks about the tile itself and not about a way
            // to it.
            if (Physics::IsBlocked(tile, tile, Variables().groundedMoveMask)) continue;
            hero.pos = Vec3(tile, -1);
            return hero.object.SetPosition({tile, hero.object.Position().z});
        }
    }
    // Shots take a bow, as long as they are tried.
    struct Bow {
        const Ref<ItemBase> weapon;
        // Must stay below weapon: members are initialised in the order they are declared, and this
        // one reads through weapon.
        const ItemBase::WeaponType usual = weapon->m_WeaponType;
        Bow(const CombatController& hero, const std::string& name) : weapon(hero.weaponIB) {
            // The search comes first because the second lookup is dereferenced. A name that is not
            // among the abilities, such as a spell's, leaves the weapon as it is.
            const auto& known = hero.entityStats->skillsHolder->myAbilities;
            if (Parser::FindAbility(known, name) && !Parser::GetAbilityBase(known, name)->usableWithMelee) weapon->m_WeaponType = ItemBase::WeaponType::Ranged;
        }
        // The type is changed on the hero's own item, so it would stay a bow for later abilities.
        // The destructor also runs when a failed assertion leaves the function early.
        ~Bow() { weapon->m_WeaponType = usual; }
    };
    // As the ability offers it: somebody, a marked tile, or the ground beside.
    void Answer(const CombatController& hero) {
        const CombatCycler& fight = Fight();
        const List<Vec3> tiles = fight.combatAbilities->GetHighlightedPositions2();
        // A highlighted opponent comes first, unless a tile is asked for. Next comes the middle
        // one of the marked tiles, the third of five, and last the rat.
        if (!fight.selectTilePosition && !fight.highlightedOpponents.IsEmpty()) ClickOn(fight.highlightedOpponents[0]->Get<CombatController>()->pos);       // its tile: some are drawn larger
        else if (!tiles.IsEmpty()) ClickOn(tiles[tiles.Count() / 2]);
        else ClickOn(fight.enemiesCControllers[0]->pos);
        // With nothing marked, the press on the rat may not have been what was wanted. The tiles
        // around the hero are then pressed one by one until no answer is awaited any more.
        for (const Vec3& offset : fight.surroundingTiles)
            if (fight.highlightedOpponents.IsEmpty() && tiles.IsEmpty() && fight.waitingForResponse) ClickOn(hero.object.Position() + offset);
    }
    // They ask for a shield, a bow, somebody's back, companions, somebody summoned, fallen, undead, burning or of stone, or give mana.
    const std::set<std::string> refused{"Remnant", "Mitosis", "ShieldBash", "Safeguard", "TripleShot", "Backstab", "Hamstring", "SummonCompanions", "Subjigate", "AbsorbEnergy", "Leech",
                                        "DedivovesBreath", "Decalcify", "Exorcise", "EnduringFlame"};
    // Their mana does not simply fall by the cost, so the exact sum is not checked for them.
    // ManaSiphon is not among the refused and still has to end with less than it began with.
    const std::set<std::string> givesMana{"AbsorbEnergy", "Leech", "ManaSiphon"};
    // What has begun cannot be taken back, and nobody opens the bags in the middle of it.
    void PressAbout(int time) {
        // Noted before the press, since the press may clear the name, and the check below needs to
        // know whether an ability was there to lose.
        const bool isAbility = !Fight().activeAbilityName.empty();
        if (time % 3 == 0) keys.Back();
        else if (time % 3 == 1) pad.Back();
        else Press(*Shown().ui_playerSlots[0]);
        EXPECT_FALSE(isAbility && Acting().isAttacking && Fight().activeAbilityName.empty()) << "its blow falls, and the hero may do something else";
        // Bags may open when nothing has begun. They are closed again, so that the next press does
        // not land in them.
        if (!Shown().inventoryToggle) return;
        EXPECT_FALSE(Fight().combatAbilities->HasBegun()) << "the bags are open";
        keys.Back();
    }
    // Whoever uses it acts again, or the turn has passed.
    void Use(const std::string& name) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(AwaitHero());
        CombatController& hero = Acting();
        // Ending an effect may change the list, so a copy is walked, and handles that have become
        // empty meanwhile are passed over.
        for (const Handle<StatChange>& effect : hero.entityStats->statChange.Copy()) if (effect) effect->ReturnStatsToNormal();
        Wards().RemoveCombatWards();                        // nothing of what was used before counts
        // After the effects have been undone, or their undoing would shift the figures set here.
        Harden(*hero.entityStats);
        const Bow bow(hero, name);
        const bool isForBows = name == "Puncture" || name == "TripleShot";
        const float usual = hero.weaponController->weaponMaxRange;
        if (isForBows) {
            // Six tiles of range go with the rat standing two tiles away below. The usual range is
            // put back after the checks.
            hero.weaponController->weaponMaxRange = 6;
            Fight().combatAbilities->ResetButton(true);
        }
        PutInTheMiddle(hero);
        PutBeside(hero, isForBows || name == "Leap" || name == "Clash" ? 2 : 1);
        const int turn = Fight().turnNumber;
        log.errors.clear();
        const float mana = hero.entityStats->totalManaPoints;
        // Choices count from 0 and slots from 1, so index 1 is Slot_2, pressed below.
        hero.entityStats->myQuickChoices[1] = name;
        hero.entityStats->totalSPI = 90;                    // no spell is too high
        hero.entityStats->toHit = 999;
        // The name, the mana and the place were changed behind the button's back, so it is brought
        // up to date before it is pressed.
        Fight().CheckButtonAvailability();
        const SkillsHolder& known = *hero.entityStats->skillsHolder;
        // An ability goes before a spell of the same name. Whichever is found supplies the flags
        // checked at the end.
        const Ref<AbilityBase> ability = Parser::GetAbilityBase(known.myAbilities, name), spell = Parser::GetSpellBase(known.mySpells, name), row = ability ? ability : spell;
        // Asked for before the use, as the ability may change the very figures it is reckoned
        // from.
        const float cost = ability ? Parser::GetAbilityCost(*hero.entityStats, known.myAbilities, name, false) : Parser::GetSpellCost(*hero.entityStats, known.mySpells, name, false);
        const int steps = hero.moveLimit = 3;
        // Rounded to whole tiles, so a small shift within a tile is not taken for a walk later.
        const Vec2 from = HalfEven(Vec2(hero.object.Position()));
        Press(*Fight().quickSlots->Child("Slot_2"));
        if (const Handle<Object> choices = Tracker::ST->uiController->charSelectMenu; choices->IsActive()) {
            Look(name + "_choice");
            // Child 4 is the fifth, so the menu needs more than four children.
            ASSERT_GT(choices->ChildCount(), 4);
            Press(*choices->Child(4));
        }
        Look(name + "_aim");
        if (Fight().highlightedOpponents.IsEmpty() && !Fight().selectTilePosition && isForBows) Fight().combatAbilities->ResetButton(true);    // nobody in sight
        else if (Fight().waitingForResponse || Fight().attackAbility || Fight().actionInProgress) Answer(hero);
        const double since = Time::game;
        int frames = 0;
        // Over means that the turn has passed, or that nothing is being carried out and the
        // buttons' delay has run down. Checking one of these alone could stop in the gap between
        // two steps.
        const auto isOver = [&] { return Fight().turnNumber != turn || (!Fight().combatAbilities->executingAbilityOrSpell && !Fight().actionInProgress && Fight().buttonDelayer <= 0); };
        // The limit is in game time, so an ability that hangs ends in a failure and not in an
        // endless loop.
        while (!isOver() && Time::game - since < 12) {
            stage.Frames();
            // Falls on frames 3, 15, 27 and so on, which become 0, 1, 2 for PressAbout: the
            // keyboard, the pad, a portrait, then the keyboard again.
            if (frames % 12 == 3) PressAbout(frames / 12);
            if (++frames % 20 == 0 && frames < 200) Look(name + "_" + std::to_string(frames));
        }
        EXPECT_TRUE(isOver());
        if (!refused.contains(name)) EXPECT_LT(hero.entityStats->totalManaPoints, mana) << "it was never used";
        // Less mana is the sign that it was really used. What the entry promises is compared only
        // then, also for the refused ones if they work after all.
        if (hero.entityStats->totalManaPoints < mana) {
            // At a cost of 10, 490 of the 500 must be left, and 480 after VoidBurst, which pays
            // twice.
            if (!givesMana.contains(name)) EXPECT_EQ(mana - hero.entityStats->totalManaPoints, cost * (name == "VoidBurst" ? 2 : 1)) << "its card says otherwise";
            const bool hasWalked = HalfEven(Vec2(hero.object.Position())) != from;              // some abilities lead the hero along
            // Left out when the hero has changed tiles, since steps may then be missing because of
            // the walk itself.
            if (Fight().turnNumber == turn && row->doesNotEndTurn && !hasWalked) EXPECT_EQ(row->endsWalk, hero.moveLimit < steps) << "its card says otherwise";
            stage.Frames(60);                               // a dart's poison works before the turn has passed
            EXPECT_EQ(row->doesNotEndTurn, Fight().turnNumber == turn) << "its card says otherwise";
            EXPECT_TRUE(Fight().turnNumber != turn || !Scene().disableAllClicking) << "nothing can be pressed any more";
            EXPECT_EQ(row->usableOncePerTurn, row->doesNotEndTurn) << "or it could be used without end";
        }
        hero.weaponController->weaponMaxRange = usual;
        EXPECT_THAT(log.errors, testing::IsEmpty());
        // An ability that leaves the turn open would let the same hero go on, so the turn is
        // passed by hand.
        if (Fight().turnNumber == turn) {
            Fight().combatAbilities->ResetButton(true);
            Fight().SkipTurn();
        }
        // The next use should find a new turn. The wait ends after 600 frames at the latest.
        for (int i = 0; i < 600 && Fight().turnNumber == turn; ++i) stage.Frames();
    }
};

// Whatever is aimed can be taken back, however the player has pressed about meanwhile.
struct TakenBack : EveryAbility {
    // A set, so the four rounds of one ability count once in the total checked at the end.
    std::set<std::string> aimed;
    // Can be fetched here because the base constructor, which begins the fight, has finished
    // before this member is made.
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;

    // This name hides the function Press, which is why calls within this fixture are written
    // Play::Press.
    struct Press { const char* name; std::function<void()> act; };
    const std::vector<Press> betweens{{"a portrait", [this] { Play::Press(*Shown().ui_playerSlots[0]); }}, {"the pad's bags", [this] { pad.OpenBags(); }}, {"the key of the bags", [this] { keys.OpenBags(); }},
                                     {"a window", [this] { LookIntoWindow(); }}};
    // Try pairs the two lists by index, the first interruption with the first way back. It counts
    // by betweens, so backs must have at least as many entries.
    const std::vector<Press> backs{{"Escape", [this] { keys.Back(); }}, {"the pad's back", [this] { pad.Back(); }}, {"the cross", [this] { Play::Press(*cancel); }},
                                   {"a right press", [this] { keys.Tap(KeyCode::Mouse1); }}};
    void LookIntoWindow() {
        Play::Press(*Shown().combatTooltipButton);
        if (Navigation::HasWindow()) Play::Press(*Navigation::WayOut(Navigation::Reach()));
    }

    // True means that the ability waits for a target. One that needs none goes to work at once and
    // gives false, as does one that was refused.
    bool Choose(CombatController& hero, const std::string& name) {
        Harden(*hero.entityStats);
        PutInTheMiddle(hero);
        PutBeside(hero);
        hero.entityStats->myQuickChoices[1] = name;
        hero.entityStats->totalSPI = 90;
        // Enough steps for the walk that ExpectFree makes afterwards.
        hero.moveLimit = 5;
        Fight().CheckButtonAvailability();
        Play::Press(*Fight().quickSlots->Child("Slot_2"));
        if (const Handle<Object> choices = Shown().charSelectMenu; choices->IsActive()) Play::Press(*choices->Child(4));
        return Fight().activeAbilityName == name && !Fight().combatAbilities->IsAtWork();
    }
    // The look of the interface is not enough: a hero may seem free and still be stuck, so a real
    // walk to a free tile is made.
    void ExpectFree(CombatController& hero) {
        EXPECT_FALSE(IsOn(cancel));
        EXPECT_TRUE(IsOn(Fight().quickSlots));
        EXPECT_FALSE(Shown().inventoryToggle);
        EXPECT_EQ(Fight().activeAbilityName, "");
        const List<Vec3> free = hero.combatCalculator->GetFreeTiles(hero.object.Position(), {}, Variables().groundedMoveMask, true);
        // Stops here if there is none, as the first entry is used next.
        ASSERT_FALSE(free.IsEmpty());
        ClickOn(free[0]);
        for (int i = 0; i < 60 && hero.isMoving; ++i) stage.Frames();
        EXPECT_EQ(Vec2(hero.object.Position()), Vec2(free[0])) << "it cannot walk";
        stage.Frames(20);
    }
    void Try(const std::string& name) {
        for (std::size_t i = 0; i < betweens.size(); ++i) {
            ASSERT_TRUE(AwaitHero()) << name;
            CombatController& hero = Acting();
            const int turn = Fight().turnNumber;
            const Bow bow(hero, name);
            // Nothing is being aimed, so there is nothing to take back. The lines after the loop
            // clear up and let work that has begun come to its end.
            if (!Choose(hero, name)) break;
            const Press &between = betweens[i], &back = backs[i];
            SCOPED_TRACE(name + ", " + between.name + ", " + back.name);
            aimed.insert(name);
            EXPECT_TRUE(IsOn(cancel));
            EXPECT_FALSE(IsOn(Fight().quickSlots));
            if (!Fight().targetAllied) between.act();               // or the portrait would be the target
            EXPECT_TRUE(IsOn(cancel)) << "still";
            EXPECT_EQ(Fight().activeAbilityName, name);
            back.act();
            ExpectFree(hero);
            EXPECT_EQ(Fight().turnNumber, turn);
            // After a failure the interface may be in any state, and further rounds would just
            // report the same trouble again.
            if (HasFailure()) break;
        }
        Fight().combatAbilities->ResetButton(true);
        for (int i = 0; i < 300 && Fight().combatAbilities->IsAtWork(); ++i) stage.Frames();
    }
};

// ABILITY="Hop Leap" uses only these two.
bool IsNamed(std::string_view names, const std::string& name) { return (" " + std::string(names) + " ").find(" " + name + " ") != std::string::npos; }

TEST_F(EveryAbility, IsUsedAndOver) {
    // Unset, this is null and nothing is left out. Names match whole, as both sides are padded
    // with blanks: Leap is not found in "Hop Leaper".
    const char* only = std::getenv("ABILITY");
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    for (const Ref<AbilityBase>& row : all.myAbilities.Copy()) {
        if (only && !IsNamed(only, row->skillName)) continue;
        ASSERT_TRUE(AwaitHero());
        // Fetched inside the loop, since another hero may be acting by now.
        const List<Ref<AbilityBase>>& own = Acting().entityStats->skillsHolder->myAbilities;
        // A copy, so that what happens to the hero's entry does not reach the default one. An
        // ability already known is not added twice.
        if (!Parser::FindAbility(own, row->skillName)) own.Add(DeepCopy(row));
        Use(row->skillName);
        // A failed assertion inside Use leaves only Use, so the loop has to ask for it and stop by
        // itself.
        if (HasFatalFailure()) return;
    }
}

TEST_F(EveryAbility, AndEverySpell) {
    const char* only = std::getenv("ABILITY");
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    for (const Ref<SpellBase>& row : all.mySpells.Copy()) {
        // Spells without a step of their own have nothing to carry out and are passed over.
        if ((only && !IsNamed(only, row->skillName)) || !CombatAbilities::HasStep(row->skillName)) continue;
        ASSERT_TRUE(AwaitHero());
        const List<Ref<SpellBase>>& own = Acting().entityStats->skillsHolder->mySpells;
        if (!Parser::FindSpell(own, row->skillName)) own.Add(DeepCopy(row));
        SpellBase& spell = *Parser::GetSpellBase(own, row->skillName);
        // Changed on the hero's own entry: the range lets any target nearby be reached, and an
        // unlearned spell could not be chosen.
        spell.maxRange = 20;
        spell.isLearned = true;
        Use(row->skillName);
        if (HasFatalFailure()) return;
    }
}

TEST_F(TakenBack, LeavesTheTurnAsItWas) {
    const char* only = std::getenv("ABILITY");
    const SkillsHolder& all = *Saved().defaultSkillsHolder;
    // Serves both abilities and spells. The second argument is a function, not a list, because the
    // acting hero is known only after the wait inside.
    const auto each = [&](const auto& rows, const auto& own) {
        for (const auto& row : rows.Copy()) {
            // A step named with _Phase2 marks what waits for a target first, so the others are not
            // tried.
            if ((only && !IsNamed(only, row->skillName)) || !CombatAbilities::HasStep(row->skillName + "_Phase2")) continue;
            ASSERT_TRUE(AwaitHero());
            const auto& known = own();
            bool isKnown = false;
            for (const auto& one : known) isKnown |= one->skillName == row->skillName;
            if (!isKnown) known.Add(DeepCopy(row));
            // For an ability this finds no spell, and nothing is done.
            if (const Ref<SpellBase> spell = Parser::GetSpellBase(Acting().entityStats->skillsHolder->mySpells, row->skillName)) spell->isLearned = true;
            Try(row->skillName);
        }
    };
    each(all.myAbilities, []() -> auto& { return Acting().entityStats->skillsHolder->myAbilities; });
    each(all.mySpells, []() -> auto& { return Acting().entityStats->skillsHolder->mySpells; });
    // With a filter set, few are aimed, so the total says nothing.
    if (!only) EXPECT_GT(aimed.size(), 90u) << "few need nobody, or what this hero lacks";
}

// Whoever dies on the way that others make it walk takes nobody's turn along.
TEST_F(TakenBack, NotByADeathOnTheWay) {
    ASSERT_TRUE(AwaitHero());
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    const List<Ref<AbilityBase>>& own = hero.entityStats->skillsHolder->myAbilities;
    own.Add(DeepCopy(Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, "Attract")));
    ASSERT_TRUE(Choose(hero, "Attract"));
    // Choose has put the rat right beside the hero. It is moved off again, so that Attract has a
    // way to pull it along.
    PutBeside(hero, 3);
    // This effect works when a move ends, so the harm comes from the pull and not from a blow.
    Fight().combatAbilities->CalculateStatChanges(rat.object, {.title = "PlaneMired", .icon = "debuff_planemire", .field = "mired", .amount = 50, .low = 1, .high = 99, .isOngoing = true, .turns = 9}).cycleOnMoveEnd = true;
    // One point is left of the 5000, so the slightest harm on the way kills.
    rat.entityStats->hitPoints = rat.entityStats->totalHitPoints = 1;
    const int turn = Fight().turnNumber;
    ClickOn(rat.pos);
    stage.Frames(400);
    EXPECT_TRUE(rat.isDead);
    EXPECT_EQ(Fight().turnNumber, turn);
    EXPECT_TRUE(AwaitHero());
    EXPECT_EQ(&Acting(), &hero);
}

// Whoever is hurled away can still be reached, and walk back.
TEST_F(TakenBack, ByNobodyOffTheField) {
    ASSERT_TRUE(AwaitHero());
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    const List<Ref<SpellBase>>& own = hero.entityStats->skillsHolder->mySpells;
    if (!Parser::FindSpell(own, "WallOfForce")) own.Add(DeepCopy(Parser::GetSpellBase(Saved().defaultSkillsHolder->mySpells, "WallOfForce")));
    Parser::GetSpellBase(own, "WallOfForce")->isLearned = true;
    ASSERT_TRUE(Choose(hero, "WallOfForce"));
    hero.entityStats->toHit = 999;
    // Choose may have put the rat on any side. From above the hero it is hurled upwards, to the
    // edge checked below, where 4 is the last row allowed.
    rat.object.SetPosition(rat.pos = hero.pos + Vec3{0, 1});
    ClickOn(rat.pos);
    stage.Frames(200);
    EXPECT_GT(rat.pos.y, hero.pos.y + 1) << "it was never hurled";
    EXPECT_LE(rat.pos.y, 4);
    EXPECT_GT(Fight().combatAbilities->FindAccessable(*rat.entityStats, rat.entityController->moveMask, 1, Vec2(rat.pos)).Count(), 1);
}

// Only whom an ability offers can be its target. Whoever presses their own figure chooses again.
TEST_F(TakenBack, ByTheWrongTarget) {
    for (const char* name : {"Dust", "Intimidate", "VoidBurst", "Press", "Swap", "LetsDance", "Distract", "Attract", "Repel", "Mark"}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(AwaitHero());
        CombatController& hero = Acting();
        const List<Ref<AbilityBase>>& own = hero.entityStats->skillsHolder->myAbilities;
        if (!Parser::FindAbility(own, name)) own.Add(DeepCopy(Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, name)));
        ASSERT_TRUE(Choose(hero, name));
        // Noted after Choose, which fills both up again.
        const float life = hero.entityStats->totalHitPoints, mana = hero.entityStats->totalManaPoints;
        ClickOn(hero.pos);
        stage.Frames(30);
        EXPECT_TRUE(IsSaid("Not this one"));
        EXPECT_EQ(Fight().activeAbilityName, name);
        EXPECT_TRUE(IsOn(cancel));
        EXPECT_EQ(hero.entityStats->totalHitPoints, life);
        EXPECT_EQ(hero.entityStats->totalManaPoints, mana);
        // Ends the aiming that was expected to go on, so the next name starts afresh.
        keys.Back();
        stage.Frames(120);
    }
}

// A press on a friend does nothing, and says so.
TEST_F(TakenBack, ByAFriendWhomABlowIsNotMeantFor) {
    ASSERT_TRUE(AwaitHero());
    CombatController& hero = Acting();
    hero.entityStats->skillsHolder->myAbilities.Add(DeepCopy(Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, "Takedown")));
    ASSERT_TRUE(Choose(hero, "Takedown"));
    // Takes the first of the party who is not acting. If there were none, nothing would be pressed
    // and the message below would be missing.
    for (const Handle<CombatController>& friendly : Party().allCharacterCC) if (!(friendly == Handle<CombatController>(hero))) {
        ClickOn(friendly->pos);
        break;
    }
    EXPECT_TRUE(IsSaid("Not this one"));
    EXPECT_EQ(Fight().activeAbilityName, "Takedown");
}

// What the dog can learn takes nothing that only people hold.
struct ForAnimals : TakenBack {};
TEST_F(ForAnimals, EveryAbilityIsOfUse) {
    for (const std::string& name : Variables().upgradeAbilities) {
        const Ref<AbilityBase> row = Parser::GetAbilityBase(Saved().defaultSkillsHolder->myAbilities, name);
        if (row->pickableOnlyByHumanoids) continue;
        SCOPED_TRACE(name);
        CombatController* dog = AwaitTurnOf("Zezu");
        ASSERT_TRUE(dog);
        const List<Ref<AbilityBase>>& own = dog->entityStats->skillsHolder->myAbilities;
        if (!Parser::FindAbility(own, name)) own.Add(DeepCopy(row));
        // Some abilities wait for a target and others work at once. The latter show by their mana,
        // which Choose has set to 500, so either sign proves that the dog can use it.
        const bool isAimed = Choose(*dog, name);
        for (int i = 0; i < 300 && Fight().combatAbilities->IsAtWork(); ++i) stage.Frames();
        EXPECT_TRUE(isAimed || dog->entityStats->totalManaPoints < 500) << "it is refused";
        Fight().combatAbilities->ResetButton(true);
    }
}

}
