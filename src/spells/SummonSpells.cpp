/*
 * Calls creatures to the field or takes hold of those already summoned. The methods without a
 * suffix check limits and set up aiming; their _Phase2 halves work on the chosen tile or creature.
 * Three spells differ only in the Plan they hand to Call, which brings, strengthens and settles
 * the arrivals before it pays. CallOfDecay needs no aim and goes straight to its second half,
 * while Subjigate and Destabilize share AimAtSummoned, TakeSummoned and Claim. Between the halves,
 * the state lives in Battle, Abilities and Hits.
 */
#include "abilities/Reach.h"
#include "abilities/SummonFamily.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

// Spells that call creatures, bind those of others, or tear them apart.
class SummonSpells : public SummonFamily {
    DESCRIBED(SummonSpells, SummonFamily)
    void SummonMonster();       void SummonMonster_Phase2();            // one that the party knows
    void SummonVermin();        void SummonVermin_Phase2();             // several
    void SummonDistraction();   void SummonDistraction_Phase2();        // small animals that draw every eye
    void CallOfDecay();         Routine CallOfDecay_Phase2();           // the dead around the caster
    void Subjigate();           void Subjigate_Phase2();                // somebody's creature changes sides
    void Destabilize();         void Destabilize_Phase2();              // and bursts

private:
    // What sets one calling apart from another. The count is an upper limit, choosesOthers makes
    // Call watch the limit of six, factor multiplies life and mana before bonus is added, and
    // level goes on top of the caster's modSummoningMagic.
    struct Plan { const char* name; int count; bool choosesOthers; float factor, bonus, level; };
    bool CheckForSummonLimit(bool vermin, const char* english) const;
    bool Choose(const char* name, const std::vector<std::string>& allowed, const std::vector<std::string>& restricted);
    void AimAtTile(const char* name) const;
    bool RefuseTile(const char* name, Vec3 tile) const;
    List<Vec3> TilesAround(Vec3 middle, float reach) const;
    Routine Call(Plan plan, Vec3 tile);
    void Strengthen(EntityStats& stats, float factor, float life, float mana) const;
    void AimAtSummoned(const char* name, bool anybodys) const;
    CombatController& TakeSummoned();
    void Claim(CombatController& creature) const;
};
DESCRIBE(SummonSpells, SummonMonster, SummonMonster_Phase2, SummonVermin, SummonVermin_Phase2, SummonDistraction, SummonDistraction_Phase2, CallOfDecay,
         Subjigate, Subjigate_Phase2, Destabilize, Destabilize_Phase2);

// ---- Whom to call, and where

bool SummonSpells::CheckForSummonLimit(bool vermin, const char* english) const {
    // Vermin are refused from the sixth already there, others from the second. True means refused,
    // with the button already reset and, for whoever plays by itself, something else already
    // chosen.
    if (CountSummoned(vermin) <= (vermin ? 5 : 1)) return false;
    if (!CasterStats().isMonster)
        PopUp{.text = LocalizationHelper::GetPopUp(english, "PopUps_Main"), .over = Tracker::ST->camera, .color = {1, 0.92f, 0.016f, 1}, .delay = 0.375f, .isAboveMenus = false, .kind = PopUp::Word}.Show();
    Abilities().ResetButton(true);
    if (PlaysItself()) ChooseElse();
    return true;
}

// Passed twice by a player. The first time summonName is empty, so the window opens and false
// stops the caller before it aims; once a kind has been chosen, the next call hides the window and
// returns true. Whoever plays by itself gets through only if summonName is already filled.
bool SummonSpells::Choose(const char* name, const std::vector<std::string>& allowed, const std::vector<std::string>& restricted) {
    if (!Abilities().summonName.empty()) {
        Show(Shown().charSelectMenu, false);
        return true;
    }
    if (PlaysItself()) {                                    // it cannot say whom it wants
        ChooseElse();
        return false;
    }
    List<std::string> yes(newList), no(newList);
    for (const std::string& kind : allowed) yes.Add(kind);
    for (const std::string& kind : restricted) no.Add(kind);
    Battle().activeAbilityName = name;
    Party().PopulateMonsterChoicesCombat(yes, no);
    // Five children or more mean at least one kind to choose.
    const bool knowsAny = Shown().charSelectMenu->ChildCount() > 4;             // the window's own parts come first
    Show(Shown().charSelectMenu, knowsAny);
    if (!knowsAny) {
        Party().CloseCharacterSelect();                     // it had switched all clicking off
        Refuse("No Targets");
    }
    return false;
}

// The caster must know the spell, as it is used unasked. The press that follows is read as a place
// instead of a creature because selectTilePosition is on.
void SummonSpells::AimAtTile(const char* name) const {
    ClearMarks();
    CombatCycler& battle = Battle();
    battle.castingSpell = battle.waitingForResponse = battle.selectTilePosition = true;
    const SpellBase& spell = *Spell(name);
    battle.minRange = battle.tempMinRange = spell.minRange;
    battle.maxRange = battle.tempMaxRange = ReachOf(spell, CasterStats());
    // The ring is drawn 0.89 wider than the reach, the same margin that RefuseTile grants: a reach
    // of 5 gives a ring of 5.89.
    Abilities().PlaceRangeRing(Caster().object.Position(), battle.tempMaxRange + 0.89f, {0, 1, 0, 0.149f});
    battle.abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void SummonSpells::SummonMonster() {
    // The limit comes first, so that no window opens for a caster who may not call anybody; aiming
    // starts only once a kind is chosen.
    if (!CheckForSummonLimit(false, "Too Many Summons") && Choose("SummonMonster", {"Any"}, {"Undead", "Vermin"})) AimAtTile("SummonMonster");
}
void SummonSpells::SummonVermin() {
    if (!CheckForSummonLimit(true, "Too Many Summons") && Choose("SummonVermin", {"Vermin"}, {"Undead"})) AimAtTile("SummonVermin");
}
// Has no window, as Call picks the animals itself; therefore it goes from the checks straight to
// the tile.
void SummonSpells::SummonDistraction() { if (!RefuseSummoned() && !CheckForSummonLimit(true, "Too Many Rodents!")) AimAtTile("SummonDistraction"); }

// True means that the tile was refused and the spell waits for another press. Nothing has been
// paid by then, since only Call pays.
bool SummonSpells::RefuseTile(const char* name, Vec3 tile) const {
    const float far = Distance(Vec2(Caster().object.Position()), Vec2(tile));
    // Measured flat, without height. With a reach of 5 and modSpellRange 1, a tile up to 6.89 away
    // will do, if it also seems free and nothing in blockMask lies on it.
    if (far <= Battle().tempMaxRange + 0.89f + CasterStats().modSpellRange && Abilities().SeemsFree(tile) && !Physics::IsBlocked(tile, tile, Abilities().blockMask)) return false;
    TryAgain(name);
    return true;
}

// The tile itself first, then any free ones within two steps that the caster still reaches
List<Vec3> SummonSpells::TilesAround(Vec3 middle, float reach) const {
    // Snapped to whole tiles at height -1, so a press at (2.4, 3.6) means (2, 4, -1).
    const Vec3 tile{HalfEven(Vec2(middle)), -1};
    const List<Vec3> tiles =
        GF::ShuffleVectorList(Abilities().GetTeleportTile(tile, *Battle().currentEC, reach, false, Abilities().blockMask, Battle().surroundingTilesTwoLayers));
    // Taken out wherever the shuffle left it and then put in front, so that it is there once and
    // the first arrival gets it.
    tiles.RemoveIf([&](const Vec3& one) { return Vec2(one) == Vec2(tile); });
    tiles.Insert(0, tile);
    // This can remove the middle tile as well, and even leave the list empty; callers must not
    // count on a certain length.
    tiles.RemoveIf([&](const Vec3& one) { return !Abilities().SeemsFree(one); });
    return tiles;
}

// Present and greatest points get the same treatment, so nobody arrives with more than its maximum
// through this. Rounding comes before the addition: 25 points with factor 0.5 and 3 more become 12
// + 3 = 15.
void SummonSpells::Strengthen(EntityStats& stats, float factor, float life, float mana) const {
    for (const auto points : {&EntityStats::maxHP, &EntityStats::hitPoints, &EntityStats::totalMaxHP, &EntityStats::totalHitPoints}) stats.*points = HalfEven(stats.*points * factor) + life;
    for (const auto points : {&EntityStats::maxMP, &EntityStats::manaPoints, &EntityStats::totalMaxMP, &EntityStats::totalManaPoints}) stats.*points = HalfEven(stats.*points * factor) + mana;
}

// The plan and the tile are taken by value because the routine goes on after its caller has
// returned; references to them would not outlast the first wait.
Routine SummonSpells::Call(Plan plan, Vec3 tile) {
    // Kept for the loop after the wait; the shared name is emptied at the end.
    const std::string chosen = Abilities().summonName;
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    Sounds().Play(Cues::creatureIsCalled);
    CameraShake::Shake(0.5f, 0.1f);
    ClearMarks();
    Caster().InitiateMagicAnimation();
    Practise(plan.name);
    co_await Seconds(0.5f);
    static const std::vector<std::string> vermin{"giant_rat_1-1", "giant_bat_1-1", "slime_drop_1-1", "tunnel_spider_1-1"}, small{"squirrel_1-1", "rabbit_1-1"};
    // Without a chosen kind there is nothing to put first, so such a call brings small animals
    // too.
    const bool isDistraction = chosen.empty() || std::string_view(plan.name) == "SummonDistraction";
    // Small animals must find room within 2 steps plus modSpellRange; other creatures also get the
    // whole reach of the spell.
    const List<Vec3> tiles = TilesAround(tile, (isDistraction ? 0 : Battle().tempMaxRange) + 2 + CasterStats().modSpellRange);
    // Whoever finds no tile does not come: a plan for 3 with 2 free tiles brings 2.
    const int count = std::min(plan.count, tiles.Count());
    const List<Handle<CombatController>> arrivals(newList);
    Abilities().DisableAllEntityBuffers(true);
    for (int i = 0; i < count; ++i) {
        // CheckForSummonLimit lets a caster with five begin, so the number is asked again before
        // each arrival.
        if (plan.choosesOthers && CountSummoned(true) >= 6) break;
        const auto& others = isDistraction ? small : vermin;
        // The chosen kind comes first and once for certain; the rest are drawn at random and may
        // repeat.
        const std::string kind = i == 0 && !isDistraction ? chosen : others[std::size_t(Random::Whole(0, int(others.size())))];
        const Handle<CombatController> arrival = Bring(kind, tiles[i], tiles[i], CasterStats().modSummoningMagic + plan.level);
        if (!arrival) continue;
        EntityStats& stats = *arrival->entityStats;
        // Here the bonus grows with the creature's own levelers and is cut to whole points: a
        // bonus of 3 with a leveler of 1.5 gives 4. The plan's factor plays no part.
        if (isDistraction) Strengthen(stats, 1, TowardZero(plan.bonus * stats.hitPointLeveler), TowardZero(plan.bonus * stats.magicPointLeveler));
        else Strengthen(stats, plan.factor, plan.bonus, plan.bonus);
        Shine(*arrival);
        arrivals.Add(arrival);
    }
    // Counts who really arrived, not how many were planned.
    Progress().statTracker->creaturesSummoned += arrivals.Count();
    const Routine rest = Settle(arrivals);
    co_await rest;
    PayForSpell(plan.name);
    // Emptied so that the next calling asks for a kind again; otherwise Choose would go straight
    // to aiming with the old one.
    Abilities().summonName.clear();
    Abilities().activelySummoning = false;
    End(1);
}

void SummonSpells::SummonMonster_Phase2() {
    const Vec3 tile = Battle().releasedPos;
    if (RefuseTile("SummonMonster", tile)) return;
    const SpellBase& spell = *Spell("SummonMonster");
    // Skill 5 with 2 bonus levels gives Down(7 / 3) = 2 levels more. The creature keeps 0.8 of its
    // points, then gets the rounded school bonus: 50 points and a bonus of 10 make 50.
    Run(Call({"SummonMonster", 1, false, 0.8f, HalfEven(SchoolBonus(spell)), Down((spell.skill_Lvl + spell.bonusLevels) / 3)}, tile));
}

void SummonSpells::SummonVermin_Phase2() {
    const Vec3 tile = Battle().releasedPos;
    if (RefuseTile("SummonVermin", tile)) return;
    const SpellBase& spell = *Spell("SummonVermin");
    const float level = Level(spell), school = SchoolBonus(spell);
    // At level 8 with a school bonus of 20, the number is Down((2 + 8) / 5) + 1 = 3. Each keeps
    // half its points and gets 8 - 1 + 20 = 27 more.
    Run(Call({"SummonVermin", int(Down((school / 10 + level) / 5)) + 1, true, 0.5f, HalfEven(level - 1 + school), Down((spell.skill_Lvl + spell.bonusLevels) / 3)}, tile));
}

void SummonSpells::SummonDistraction_Phase2() {
    const Vec3 tile = Battle().releasedPos;
    if (RefuseTile("SummonDistraction", tile)) return;
    const SpellBase& spell = *Spell("SummonDistraction");
    // One animal at level 1, two from level 5, three from level 9, and never more. The level given
    // is 0, so only modSummoningMagic raises them.
    Run(Call({"SummonDistraction", std::min(int(Down((Level(spell) - 1) * 0.25f)) + 1, 3), true, 1, SchoolBonus(spell), 0}, tile));
}

// ---- The dead rise

void SummonSpells::CallOfDecay() {
    if (RefuseSummoned()) return;
    ClearMarks();
    // No press will come that could set these flags, so they are set here, before the routine
    // starts.
    Battle().castingSpell = Abilities().executingAbilityOrSpell = true;
    Run(CallOfDecay_Phase2());
}

Routine SummonSpells::CallOfDecay_Phase2() {
    const SpellBase& spell = *Spell("CallOfDecay");
    if (Caster().specialSound && !Caster().specialSound.IsEmpty()) Caster().PlaySpecialSound();
    Battle().waitingForResponse = false;
    CameraShake::Shake(0.5f, 0.1f);
    Caster().InitiateMagicAnimation();
    Practise("CallOfDecay");
    // The cast to int comes before the division, which therefore drops the remainder: level 10
    // gives 9 / 3 + 1 = 4. Level 1 still gets 2, and from level 13 on it stays at 5.
    const int most = std::min(Clamp(int(Level(spell) - 1) / 3, 1, 20) + 1, 5);
    co_await Seconds(0.5f);
    const List<Vec3> room = FindRoom();
    const List<Handle<CombatController>> arrivals(newList);
    for (int i = 0; i < std::min(most, room.Count()); ++i) {
        // Only callers on the heroes' side are held to this limit, asked again for each of the
        // dead; the others are bound by room and level alone.
        if (CallsForHeroes() && CountSummoned(false) > 5) break;
        // These get no Strengthen, so the spell's level shows in their number and not in their
        // points.
        if (const Handle<CombatController> zombie = Bring("zombie_1-1", room[i], room[i], CasterStats().modSummoningMagic)) {
            Shine(*zombie);
            arrivals.Add(zombie);
        }
        co_await Seconds(0.1f);
    }
    const Routine rest = Settle(arrivals);
    co_await rest;
    PayForSpell("CallOfDecay");
    End(0.5f);
}

// ---- The creatures of others

void SummonSpells::AimAtSummoned(const char* name, bool anybodys) const {
    ClearMarks();
    const SpellBase& spell = *Spell(name);
    Battle().tempMinRange = spell.minRange;
    Battle().tempMaxRange = Battle().maxRange = spell.maxRange;
    Battle().castingSpell = true;
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, false, anybodys, "Summoned");
    Battle().waitingForResponse = true;
    if (anybodys) Battle().targetAllied = true;
    AnswerByItself();
}

// Counterpart of AimAtSummoned: ends the waiting, makes the caster the only attacker and turns it
// towards the victim. There must be a victim, as it is used unasked.
CombatController& SummonSpells::TakeSummoned() {
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = Battle().castingSpell = true;
    Hits().attackers = {Caster().object};
    Abilities().CheckFlip(Caster().object.Position().x, Victim()->object.Position().x);
    ClearMarks();
    Caster().InitiateMagicAnimation();
    return *Victim();
}

// For the caster's own side, which the creature joins once.
void SummonSpells::Claim(CombatController& creature) const {
    CombatCycler& battle = Battle();
    const bool isHeros = CallsForHeroes();
    const Handle<Object> body = creature.object;
    creature.summoner = Caster();
    creature.fullAuto = true;
    creature.heroSummoned = isHeros;
    if (isHeros) {
        battle.allEnemiesList.Remove(body);
        battle.allEnemiesCC.Remove(creature);
        battle.enemiesList.Remove(body);
        battle.enemiesCControllers.Remove(creature);
        if (!battle.heroesList.Contains(body)) battle.heroesList.Add(body);
        if (!battle.tempHeroesList.Contains(body)) battle.tempHeroesList.Add(body);
        ++Progress().statTracker->totalMonstersDefeated;
    } else {
        battle.heroesList.Remove(body);
        battle.tempHeroesList.Remove(body);
        if (!battle.allEnemiesList.Contains(body)) battle.allEnemiesList.Add(body);
        if (!battle.allEnemiesCC.Contains(creature)) battle.allEnemiesCC.Add(creature);
        if (!battle.enemiesList.Contains(body)) battle.enemiesList.Add(body);
        if (!battle.enemiesCControllers.Contains(creature)) battle.enemiesCControllers.Add(creature);
    }
}

void SummonSpells::Subjigate() { AimAtSummoned("Subjigate", false); }

void SummonSpells::Subjigate_Phase2() {
    CombatController& creature = TakeSummoned();
    const SpellBase& spell = *Spell("Subjigate");
    EntityStats& stats = *creature.entityStats;
    const float level = Level(spell) - 1;
    // The creature resists with its level plus willpower, the caster answers with
    // modSummoningMagic and 3 for each spell level above the first: at level 4 that is 9 more.
    if (Overcomes("Subjigate", stats.LVL + stats.willpower, CasterStats().modSummoningMagic + 3 * level, true)) {
        // With a school bonus of 10 at level 4, this is (10 + 5) * 3 = 45 points of life and mana;
        // at level 1 it is 0.
        const float more = (SchoolBonus(spell) + 5) * level;
        Strengthen(stats, 1, more, more);
        Abilities().CreateEntityOutliner(creature, {1, 0, 1, 1});
        Claim(creature);
        Sounds().Play(Cues::creatureArrives);
    } else Sounds().Play(Cues::windPasses);
    // Outside the branches, so a creature that resisted costs as much as one that gave in.
    PayForSpell("Subjigate");
    End(0.5f);
}

void SummonSpells::Destabilize() { AimAtSummoned("Destabilize", true); }

void SummonSpells::Destabilize_Phase2() {
    CombatController& creature = TakeSummoned();
    const Ref<SpellBase> spell = Spell("Destabilize");
    const EntityStats& stats = *creature.entityStats;
    // Remembered now, because the second attempt is centred here after the first has already
    // struck the creature.
    const Vec3 place = creature.object.Position();
    // A creature the caster called itself resists half as much. This must be read before Claim,
    // which makes the caster the summoner in any case.
    const float own = creature.summoner == Caster() ? 0.5f : 1.f;
    const float difficulty = HalfEven((stats.totalMaxHP > 100 ? stats.totalHitPoints / stats.totalMaxHP : stats.totalHitPoints) * own);
    Sounds().Play(Cues::swarmIsCalled);
    if (Overcomes("Destabilize", difficulty, CasterStats().modSummoningMagic + 3 * (Level(*spell) - 1), true)) {
        Claim(creature);
        // Without the template there is no effect to see, but the rest goes on; the copy removes
        // itself after 1.5 seconds.
        if (const Handle<Object> look = Content::Template("Prefabs/Spells/destabilize_1-1")) look->Copy(place)->Destroy(1.5f);
        Sounds().Play(Cues::thunderRolls, 0.5f);
    } else Sounds().Play(Cues::windPasses);
    PayForSpell("Destabilize");

    // Raised once, ahead of both attempts.
    Abilities().addDamageMod += SchoolBonus(*spell);
    Hits().defenders = {creature.object};
    CameraShake::Shake(0.25f, 0.45f);
    Hits().AttemptMagic({spell}, false, "", true, 1, false, true, 999999, 0, true);
    // A new list for the second attempt, so that the creature is not carried over from the first.
    // It passes 0.5 where the first passed 1.
    Hits().defenders = List<Handle<Object>>(newList);
    Abilities().GetNearbyEntities(Caster(), true, place, 8, false, true, true, true, Battle().surroundingTiles);
    Hits().AttemptMagic({spell}, false, "", true, 0.5f, false, false, 0, 1, false);
    End(1.5f);
}
