/*
 * Lays three lasting curses, turns a victim to stone, moves the caster and marks somebody for
 * heavier blows. Planemire, WanderWall and TimeRipple go through Lay, which casts, writes the
 * named field, recolours the sprite, practises and pays, and returns the numbers for the caller to
 * complete. Petrify and Blink are routines that wait, so they ask their handles again before going
 * on. Finish ends the turn of whoever plays by itself and lets a hero act again; Planemire,
 * Petrify and Blink call End instead.
 */
#include "abilities/Reach.h"
#include "abilities/StartEffect.h"
#include "combat/GFPools.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/AchievementBase.h"
#include "platform/Animator.h"
#include "platform/Meanwhile.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// Curses on whoever moves, stone for whoever doesn't, and ways out.
class Curses : public FieldSpells {
    DESCRIBED(Curses, FieldSpells)
    void Planemire() { OfferEverybody("Planemire"); AnswerByItself(); }         void Planemire_Phase2();        // each step hurts more
    void WanderWall() { OfferEverybody("WanderWall"); AnswerByItself(); }       void WanderWall_Phase2();       // leaves walls behind
    void TimeRipple() { OfferEverybody("TimeRipple"); AnswerByItself(); }       void TimeRipple_Phase2();       // is pulled back here
    void Petrify() { OfferThoseInSight("Petrify"); AnswerByItself(); }          Routine Petrify_Phase2();
    void Blink();                                                               Routine Blink_Phase2();         // somewhere else
    void Analyze();                                                             void Analyze_Phase2();          // every blow hurts it more

private:
    // The caller sets effectName, statTimer and whatever else its curse needs afterwards, but must
    // not practise or pay again. field is a name, so it has to be one that SetNumber can find in
    // StatChangeBase.
    StatChangeBase& Lay(const char* name, const char* title, const char* icon, const char* field, float amount, float brightness, float saturation);
    float Strength(const SpellBase& spell) const;
    void SendBeam(Vec3 goal) const;
    void TurnToStone(CombatController& who) const;
    void Finish(const char* name);
};
DESCRIBE(Curses, Planemire, Planemire_Phase2, WanderWall, WanderWall_Phase2, TimeRipple, TimeRipple_Phase2, Petrify, Petrify_Phase2, Blink, Blink_Phase2, Analyze, Analyze_Phase2);

// ---- Three curses

float Curses::Strength(const SpellBase& spell) const {
    // Skill 9 with 2 bonus levels gives 11, halved 5.5, and with totalSPI 20 a strength of 11. The
    // half is kept between 1 and cappedLevel before spirit multiplies it.
    return HalfEven(Clamp(Down(spell.skill_Lvl + float(spell.bonusLevels)) * 0.5f, 1.f, float(spell.cappedLevel)) * CasterStats().totalSPI / 10);
}

// Its colours tell of it until it ends.
StatChangeBase& Curses::Lay(const char* name, const char* title, const char* icon, const char* field, float amount, float brightness, float saturation) {
    const Ref<SpellBase> spell = Cast(name);
    CombatController& victim = *Victim();
    StatChange& curse = Abilities().CalculateStatChanges(victim.object, {.level = int(Level(*spell)), .title = title, .icon = icon, .field = field, .amount = 1, .low = 1, .high = 10, .isOngoing = true});
    StatChangeBase& numbers = *curse.SB;
    // The change was asked for with 1, within bounds of 1 to 10; the true amount is written over
    // it here and may lie above them.
    SetNumber(numbers, field, amount);
    curse.storedPosition = victim.object.Position();
    Material& look = victim.mySpriteRenderer->OwnMaterial();
    // Finds the colours from before the first curse: those saved by a change with useHSV, or else
    // the material's own. Otherwise a second curse would save the darkened colours of the first as
    // if they were the sprite's.
    const auto own = [&](float StatChangeBase::*part, int name) {           // an older curse has changed them already
        for (const Ref<StatChangeBase>& other : victim.entityStats->statChangeBase) if (other && other->useHSV) return (*other).*part;
        return look.GetFloat(name);
    };
    numbers.H = own(&StatChangeBase::H, ParameterIds::bruteH);
    numbers.S = own(&StatChangeBase::S, ParameterIds::bruteS);
    numbers.V = own(&StatChangeBase::V, ParameterIds::bruteV);
    // Raised after the three reads, for these numbers may already be in the list and would then be
    // taken for an older curse.
    numbers.useHSV = true;
    look.SetFloat(ParameterIds::bruteS, saturation);
    look.SetFloat(ParameterIds::bruteV, brightness);
    const bool isRipple = std::string_view(field) == "teleporting";
    // So mired cycles at the end of a move, teleporting on a new turn, and trailing on both.
    curse.cycleOnMoveEnd = !isRipple;
    curse.cycleOnNewTurn = std::string_view(field) != "mired";
    Practise(name);
    PayForSpell(name);
    return numbers;
}

// Heroes act again.
void Curses::Finish(const char* name) {
    if (PlaysItself()) End(0.5f);
    else GoOn(*Spell(name));
}

void Curses::Planemire_Phase2() {
    const SpellBase& spell = *Spell("Planemire");
    // Worked out before Lay, which practises the spell, so that this cast cannot profit from its
    // own practice.
    const float strength = Strength(spell), school = SchoolBonus(spell);
    StatChangeBase& mire = Lay("Planemire", "PlaneMired", "debuff_planemire", "mired", strength + school, 0.25f, 0);
    mire.effectName = "Mired";
    mire.statTimer = strength + 5;
    // Strength 11, school 2 and willpower 30 make 61: the school weighs ten times here but once in
    // the amount.
    mire.difficultyToBreak = HalfEven(strength + 10 * school + CasterStats().willpower);
    Sounds().Play(Cues::curseBinds);
    Appear("mire", Victim()->object.Position());
    End(0.5f);
}

void Curses::WanderWall_Phase2() {
    const SpellBase& spell = *Spell("WanderWall");
    // Grows more slowly than Strength: a fifth of the level instead of half, no spirit, and it may
    // be 0. Level 15 gives 3, so the trail gets 6 plus the school.
    const float strength = Clamp(Down(spell.skill_Lvl + float(spell.bonusLevels)) / 5, 0.f, float(spell.cappedLevel)), school = SchoolBonus(spell);
    // Two monsters count as friends as well, since neither is in heroesList. A friend gets the
    // fixed 1000 below as difficulty, whatever the caster's strength.
    const bool isFriend = Battle().heroesList.Contains(Victim()->object) == Battle().heroesList.Contains(Caster().object);
    StatChangeBase& trail = Lay("WanderWall", "WanderWall", "debuff_wander_wall", "trailing", strength + 3 + school, 0.25f, 1);
    trail.effectName = "Trailing";
    trail.statTimer = 2;
    trail.difficultyToBreak = isFriend ? 1000 : HalfEven(strength + 10 * school + CasterStats().willpower);
    Sounds().Play(Cues::curseSettles);
    Finish("WanderWall");
}

void Curses::TimeRipple_Phase2() {
    const SpellBase& spell = *Spell("TimeRipple");
    const float strength = Strength(spell) + 3 + SchoolBonus(spell);
    StatChangeBase& ripple = Lay("TimeRipple", "TimeRipple", "debuff_ripple", "teleporting", strength, 0.25f, 1);
    ripple.effectName = "Teleporting";
    ripple.statTimer = 1;
    // strength already holds the 3 and the school: 16 gives 63 as least and most alike, which
    // leaves no spread.
    ripple.minDamagePerTurn = ripple.maxDamagePerTurn = strength + 47;          // if its place is taken by then
    ripple.damageType = "Void";
    Sounds().Play(Cues::lifeIsDrained);
    Appear("time", Victim()->object.Position());
    Finish("TimeRipple");
}

// ---- Petrify

Routine Curses::Petrify_Phase2() {
    const Handle<CombatController> victim = Victim();
    const Ref<SpellBase> spell = Cast("Petrify");
    Sounds().Play(Cues::hexFalls);
    co_await Seconds(0.5f);
    Sounds().Play(Cues::manaIsTaken);
    // Asked after each wait, as the victim may be gone by then; PayForSpell is not reached in that
    // case.
    if (!victim) co_return;
    SendBeam(victim->object.Position());
    co_await Seconds(0.1f);
    if (!victim) co_return;
    PayForSpell("Petrify");
    const EntityStats& stats = *victim->entityStats;
    // A victim two levels above the caster has a gap of 5, which adds 100 to the difficulty before
    // the division; one three or more levels below adds nothing.
    const float gap = std::max(float(stats.LVL - CasterStats().LVL) + 3, 0.f);
    const float difficulty = (float(Random::Whole(1, 21)) - SchoolBonus(*spell) + std::max(stats.resistMagic, stats.resistAlteration) + 20 * gap) / Clock().mialaMagicMult;
    if (!stats.isBoss && Overcomes("Petrify", difficulty, 0)) TurnToStone(*victim);
    else SayResisted(*victim);
    Hits().AttemptMagic({spell}, false, "", false, 1, true, false, 0, 1, true);
    End(1);
}

void Curses::SendBeam(Vec3 goal) const {
    constexpr float length = 8;                                             // of its picture, in tiles
    const Vec3 from = Caster().object.Position() + Abilities().CalcualteSpellEmissionPoint(Caster());
    const Vec2 way(goal - from);
    const Handle<Object> beam = Leave("petrify", from);
    if (!beam) return;
    // atan2 gives radians, and 57.29578 degrees make one of them: a beam straight up gets 90. The
    // scale below is 0.5 for a goal four tiles away.
    beam->SetRotation(Turn::Degrees({0, 0, std::atan2(way.y, way.x) * 57.29578f}));
    beam->SetLocalScale({Length(way) / length, 1, 1});
    Abilities().Run(Flicker(beam));
}

// Monsters are slain; friends can be brought back.
void Curses::TurnToStone(CombatController& who) const {
    CombatCycler& battle = Battle();
    who.anim->SetBool("Petrified", true);
    Sounds().Play(Cues::turnsToStone, 2);
    EntityState& state = *who.entityController->entityState;
    state.petrified = true;
    const bool isOcculant = who.object.name.find("beholder_lesser_1-1") != std::string::npos;         // whose own eye does that to others
    if (const Ref<AchievementBase> feat = isOcculant ? Parser::GetAchievementBase(Progress().allAchievements, "ACH_PETRIFY_OCCULANT") : nullptr) feat->CompleteAchievement();
    // An enemy loses its totalHitPoints and goes through InitiateDeath; the return keeps it out of
    // incapacitatedHeroesList.
    if (battle.enemiesList.Contains(who.object)) {
        GF::CalcualteHPLoss(*who.entityStats, int(who.entityStats->totalHitPoints));
        Hits().Run(Hits().InitiateDeath(who.object));
        return;
    }
    battle.LeaveSpellsToBearers(who.object);
    who.entityController->SetDead(true);
    if (!battle.incapacitatedHeroesList.Contains(who.object)) battle.incapacitatedHeroesList.Add(who.object);
}

// ---- Blink

void Curses::Blink() {
    if (RefuseRooted()) return;
    ClearMarks();
    CombatCycler& battle = Battle();
    battle.moveAbility = battle.selectTilePosition = battle.waitingForResponse = true;
    const float reach = ReachOf(*Spell("Blink"), CasterStats());
    const List<Vec3> ground = Abilities().GetFreeTilesInRange(Caster().object, Caster(), 1, int(reach), battle.currentEC->moveMask);
    // Without a free tile to show, the button is reset and neither ring nor prompt appears.
    if (Abilities().ShowAvailablePositions(Caster().object, Abilities().ReduceOccupiedPositions(ground), reach, false, true, true, true).IsEmpty()) return Abilities().ResetButton(true);
    Abilities().PlaceRangeRing(Caster().object.Position(), reach + 0.89f, {0, 1, 0, 0.149f});
    battle.abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

Routine Curses::Blink_Phase2() {
    // Rounded to a whole tile, 3.4 and 6.8 to 3 and 7. The -1 is part of the comparison, so the
    // highlighted positions must carry the same z.
    const Vec3 goal{HalfEven(Vec2(Battle().releasedPos)), -1};
    if (!Abilities().GetHighlightedPositions().Contains(goal) || !Abilities().SeemsFree(goal)) {
        TryAgain("Blink");
        co_return;
    }
    const Handle<CombatController> caster = Caster();
    const Vec3 from = caster->object.Position();
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("Blink");
    PayForSpell("Blink");
    Sounds().Play(Cues::blinks);
    Meanwhile morphs(caster, &CombatController::morphing);
    Appear("blink", from);
    // Gathered around the old tile, so this and Strike have to come before the jump.
    Hits().defenders = Abilities().GetNearbyEntities(*caster, false, from, 9, true, true, false, false, Battle().surroundingTiles).Copy();
    if (!Hits().defenders.IsEmpty()) Strike(spell);
    Abilities().Run(GF::ChangeSizeOverTime(caster->object, 15, 0, 0.25f, true));
    // As long as the 0.25f given to ChangeSizeOverTime, so the caster is moved once that time has
    // run.
    co_await Seconds(0.25f);
    if (!caster) co_return;
    // pos and the object's position have to change together; the object keeps its old z rather
    // than the -1 of the goal.
    caster->pos = goal;
    caster->object.SetPosition({Vec2(goal), from.z});
    Appear("blink", goal);
    co_await Seconds(0.5f);
    Sounds().Play(Cues::webSticks, 2);
    const float level = Level(*spell);
    // Level 4 with a school bonus of 3 gives modDodge 3 + 20 + 100 = 123.
    StatChange& blessing = Abilities().CalculateStatChanges(caster->object, {.level = int(level), .title = "Blink", .icon = "buff_null", .field = "modDodge",
                                                                             .amount = HalfEven(SchoolBonus(*spell) + 5 * level + 100), .low = 1, .high = 9999, .type = "buff_effect_1-1",
                                                                             .endsWithBattle = false, .countsCastersTurns = true});
    blessing.SB->statTimer = Clamp(blessing.SB->statTimer, 0.f, 6.f) + CasterStats().modTransmutationMagic;
    blessing.SB->modArmorRating = 2 * level;
    GF::OutlineEffect(blessing, *caster, {1, 0, 1, 1});
    morphs.End();
    End(0.5f);
}

// ---- Analyze: what is learned of one helps against it, and afterwards against all of its kind

void Curses::Analyze() {
    const Ref<SpellBase> spell = Spell("Analyze");
    AimAt(*spell);
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, true, false, "");
    Await(false);
    AnswerByItself();
}

void Curses::Analyze_Phase2() {
    CombatController& victim = *Victim();
    const Ref<SpellBase> spell = Cast("Analyze");
    const float level = Level(*spell), spirit = CasterStats().totalSPI / 10;
    Sounds().Play(Cues::heals);
    Appear("analysis", victim.object.Position());
    // With magicDmg 4, magicMult 6, level 3 and spirit 2 the part inside Down is 4 + 12 = 16; a
    // school bonus of 2 counts double and makes 20.
    StatChange& mark = Abilities().CalculateStatChanges(victim.object, {.level = int(level), .title = "Analyze", .icon = "debuff_mark", .field = "extraDamage",
                                                                        .amount = HalfEven(2 * SchoolBonus(*spell) + Down(spell->magicDmg + level * spell->magicMult / 3 * spirit)), .low = 1, .high = 9999,
                                                                        .type = "buff_effect_1-1", .countsCastersTurns = true});
    // The same numbers with a modifier of 1 make 1 + 4 + 1 = 6; the spell's level plays no part
    // here.
    mark.SB->statTimer = CasterStats().modTransmutationMagic + Down(spell->magicMult / 3 * spirit) + 1;
    mark.SB->showHealthBar = true;
    victim.ToggleMyHealthBar(true);
    Practise("Analyze", CasterStats().toHit);
    PayForSpell("Analyze");
    const std::string& kind = victim.featController->myPrefabName;
    bool isStudied = false;
    // Records read name, slash, level. The slash belongs to the test, or wolf would also be found
    // in the record of wolf_elder.
    for (const std::string& record : Battle().analyzedMonsters) isStudied |= record.starts_with(kind + "/");
    // The first record stays: wolf/3 is not changed by a later cast at level 5.
    if (!isStudied) Battle().analyzedMonsters.Add(kind + "/" + NumberText(int(level)));
    Finish("Analyze");
}
