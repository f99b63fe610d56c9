/*
 * Strengthens the caster or its friends by means of timed stat changes, damage and spell
 * multipliers and extra steps. The stances for the caster alone work out their numbers, adjust the
 * shared multipliers where they need to, and hand a Stance and a list of Changes to Take, which
 * applies, pays for and records the ability and then either ends the turn or frees the buttons.
 * Inspire goes through the heroes and does its own payment and bookkeeping. ManaShield needs a
 * target, so it stops after offering allies, and its second phase works on the chosen Victim.
 */
#include "abilities/AbilityFamily.h"
#include "abilities/StartEffect.h"
#include "combat/GFLevels.h"
#include "core/AbilityBase.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"

// What makes the caster better, or its friends. After most of them the same turn goes on.
class Stances : public AbilityFamily {
    DESCRIBED(Stances, AbilityFamily)
    void Resolve();             // hits harder, and is easier to hurt
    void Audacity();            // the same, only more so
    void Hurry();               // goes farther, and strikes in passing
    void Focus();               // stronger spells
    void Pinpoint();            // aims better
    void Parry();               // turns blows aside until its next turn
    void Inspire();             // a song: everybody goes farther
    void ManaShield();          // on a friend
    void ManaShield_Phase2();

private:
    struct Change { const char *title, *icon, *field; float amount; };
    struct Stance {
        Color flash;
        Cue sound = Cues::spellIsCast;
        bool isAction = false;          // the turn cannot be delayed any more
        float steps = 0;
        bool endsTurn = false;
    };
    void Take(const std::string& name, const Stance& stance, std::initializer_list<Change> changes);
    void FinishUse(AbilityBase& ability);
    void GoFarther(float steps);
};
DESCRIBE(Stances, Resolve, Audacity, Hurry, Focus, Pinpoint, Parry, Inspire, ManaShield, ManaShield_Phase2);

static constexpr Color yellow{1, 1, 0, 1}, white{1, 1, 1, 1}, violet{1, 0, 1, 1}, amber{1, 0.8f, 0, 1}, green{0, 1, 0, 1};

void Stances::FinishUse(AbilityBase& ability) {
    ability.usedThisTurn = true;
    Show(Shown().InBattle().delayTurnButton, false);
}

// The limit grows for whichever side the caster is on, but a caster among the enemies gets nothing
// drawn. For others the move positions and attack options are shown anew, because both depend on
// how far the caster can now go.
void Stances::GoFarther(float steps) {
    CombatController& caster = Caster();
    caster.moveLimit += int(steps);
    if (Battle().enemiesList.Contains(caster.object)) return;
    Battle().showAvailableMoves = true;
    Abilities().Run(caster.ShowMovePositions(0.1f, 0));
    Abilities().DisableOutliners(true);
    Abilities().ShowAttackOptions(caster.object.Position(), caster, false, false, false, "");
}

// Everything here happens within the call, with the later button reset or end of turn started
// last. The list of changes must be used before this returns: its storage lives no longer than the
// call, so it cannot be kept for a routine. An empty list is fine and leaves a stance without stat
// changes, as with Focus.
void Stances::Take(const std::string& name, const Stance& stance, std::initializer_list<Change> changes) {
    CombatAbilities& abilities = Abilities();
    CombatCycler& battle = Battle();
    CombatController& caster = Caster();
    const Ref<AbilityBase> row = Row(name);
    if (stance.isAction) abilities.executingAbilityOrSpell = true;
    for (const Change& change : changes) {
        // The icon's prefix decides how the effect is classed, so a change that harms the caster,
        // such as Resolve's loss of defence, needs an icon starting with debuff_.
        const std::string type = std::string_view(change.icon).starts_with("debuff_") ? "debuff_effect_1-1" : "buff_effect_1-1";
        abilities.CalculateStatChanges(caster.object, {.title = change.title, .icon = change.icon, .field = change.field, .amount = change.amount, .low = -100, .high = 100,
                                                       .type = type, .countsCastersTurns = true}).SB->statTimer = 1;
    }
    Pay(name);
    if (const Handle<QuickSlotButton> slots = Tracker::ST->quickSlotButton) slots->buttonIsPressed = false;
    battle.abilityInProgress = false;
    if (!stance.isAction) battle.activeAbilityName.clear();         // whatever comes next is something else, however soon
    Glow(caster, stance.flash);
    Shown().UpdateStatSlider();
    if (stance.steps > 0) GoFarther(stance.steps);
    battle.PlaceTurnHighlighter(caster);
    Show(Shown().InBattle().skipTurnButton, true);
    Sounds().Play(stance.sound);
    Practise(name);
    battle.usedAbilities.Add(name);
    if (stance.isAction) battle.moved = true;
    FinishUse(*row);
    // One way or the other the turn has to go on: either it ends here or the buttons come back
    // after half a second.
    if (stance.endsTurn) End(1);
    else abilities.Run(abilities.ResetButtonOnDelay(0.5f));
}

void Stances::Resolve() {
    // At level 3 the caster gets 7 to hit and 7 extra damage; the loss of 10 defence is the same
    // at every level.
    const float strength = Level("Resolve") + 4;
    Abilities().promisedDamage += Abilities().DmgModCalc(*Row("Resolve"));
    Take("Resolve", {.flash = yellow}, {{"ResolveDefense", "debuff_defense", "modDefense", -10}, {"ResolveToHit", "buff_toHit", "modToHit", strength},
                                        {"ResolveDamage", "buff_damage", "dealExtraDamage", strength}});
}

void Stances::Audacity() {
    // Rounded up once, so that gain and losses stay equal: level 2.5 gives 3 more damage for 3
    // less defence and 3 less dodge.
    const float daring = std::ceil(Level("Audacity"));
    Take("Audacity", {.flash = yellow}, {{"AudacityDefense", "debuff_defense", "modDefense", -daring}, {"AudacityDodge", "debuff_dodge", "modDodge", -daring},
                                         {"AudacityDamage", "buff_damage", "dealExtraDamage", daring}});
}

void Stances::Hurry() {
    if (RefuseRooted()) return;
    // Level 6 gives 6 / 3 + 1 = 3 steps, and level 7 still 3, since the fraction is dropped. The
    // number is used twice: as the movement effect, and by Take to raise this turn's moveLimit at
    // once.
    const float steps = TowardZero(Down(Level("Hurry")) / 3 + 1);
    // At level 1 the first term is zero and the multiplier drops by 0.25. With a dmgMult of 0.05
    // the two terms cancel out at level 6.
    Hits().bonusDamageMult += (Level("Hurry") - 1) * Row("Hurry")->dmgMult - 0.25f;
    Take("Hurry", {.flash = white, .sound = Cues::guardRises, .steps = steps}, {{"HurryMovement", "buff_speed", "modMovementRate", steps}});
}

void Stances::Focus() {
    // The whole benefit lies in this multiplier, which is why Take gets no changes. With a dmgMult
    // of 0.2, level 3 adds 0.2 + 0.02 = 0.22.
    Hits().spellBonusMult += Row("Focus")->dmgMult + 0.01f * (Level("Focus") - 1);
    Take("Focus", {.flash = violet, .sound = Cues::cleanses, .isAction = true}, {});
}

void Stances::Pinpoint() {
    const AbilityBase& row = *Row("Pinpoint");
    // The aim is read before Take changes it, so the bonus is a share of the old value. With toHit
    // 50, dmgMult 0.1 and level 3, more is 2: the caster gets 15 + 50 * 0.12 = 21 to hit, and 0.1
    // + 2 * 0.1 = 0.3 critical rate.
    const float more = Level("Pinpoint") - 1, aim = CasterStats().toHit;
    Abilities().promisedFactor = 1 + row.dmgMult;
    Abilities().promisedDamage += Abilities().DmgModCalc(row);
    Take("Pinpoint", {.flash = amber, .sound = Cues::commands, .isAction = true}, {{"Pinpoint ToHit", "buff_toHit", "modToHit", aim * 0.3f + aim * (row.dmgMult + 0.01f * more)},
                                                                      {"Pinpoint Critial", "buff_critical", "modCriticalRate", 0.1f + more * row.dmgMult}});
}

void Stances::Parry() {
    const Ref<ItemBase> weapon = CasterStats().myWornEquipmentIB[EntityStats::Place::Weapon];
    // A bow is refused before Take, so nothing is paid and the turn goes on. An empty weapon slot
    // passes. With a weaponSkill of 40, level 3 then parries with 40 + 6 = 46.
    if (weapon && weapon->m_WeaponClass == ItemBase::WeaponClass::Bow) {
        Abilities().ResetButton(true);
        Abilities().ResetMods();
        Abilities().ShowWord(Caster().object, "Cannot use with a Bow", {1, 0, 0.9f, 1});
        return;
    }
    Take("Parry", {.flash = amber, .sound = Cues::parries, .isAction = true, .endsTurn = true}, {{"Parry", "buff_null", "modParry", CasterStats().weaponSkill + 2 * Level("Parry")}});
}

// ---- For friends

// A flute carries the song farther, and so does a good musician.
void Stances::Inspire() {
    CombatAbilities& abilities = Abilities();
    abilities.executingAbilityOrSpell = true;
    const Ref<AbilityBase> row = Row("Inspire");
    const float steps = Down(row->skill_Lvl / 5) + 1;
    const Ref<ItemBase> instrument = CasterStats()._ItemTrinket->Get<ItemHolder>()->itemBase;
    const bool isFlute = instrument && instrument->identifiedName.find("Flute") != std::string::npos;
    const int skill = int(Parser::GetSkillLvl(CasterStats(), CasterStats().skillsHolder->mySkills, "Music"));
    // The flute adds one turn and no steps; those come from the ability alone, 10 / 5 + 1 = 3 at a
    // skill_Lvl of 10.
    const int turns = (isFlute ? 2 : 1) + GF::GetLevelingCurve(1.1f, skill, 1, 9999);
    for (const Handle<CombatController>& fighter : Battle().allCombatController) {
        if (!fighter || !Battle().heroesList.Contains(fighter->object)) continue;
        abilities.CalculateStatChanges(fighter->object, {.title = "InspireMovement", .icon = "buff_speed", .field = "modMovementRate", .amount = steps, .low = -100, .high = 100,
                                                         .type = "buff_effect_1-1", .countsCastersTurns = true, .turns = float(turns)});
        Glow(*fighter, green);
    }
    // The heroes get the movement effect, but the caster is in the middle of its turn, so its
    // current limit is raised by hand as well. A rooted caster gets no such steps.
    if (!CasterStats().rooted) Caster().moveLimit += int(steps);
    Glow(Caster(), white);
    Pay("Inspire");
    Sounds().Play(Cues::flutePlays, 0.5f);
    Practise("Inspire");
    FinishUse(*row);
    abilities.Run(abilities.ResetButtonOnDelay(0.25f));
}

void Stances::ManaShield() {
    ClearMarks();
    Battle().castingSpell = true;
    Abilities().ShowAlliedEntities(Caster().object.Position(), {}, true, true, true);
    // The battle now waits for an ally to be picked. AnswerByItself comes after these flags, so
    // that an answer given at once finds them set.
    Battle().waitingForResponse = Battle().targetAllied = true;
    AnswerByItself();
}

void Stances::ManaShield_Phase2() {
    CombatAbilities& abilities = Abilities();
    CombatController& friendly = *Victim();
    ClearMarks();
    abilities.DisableOutliners(true);
    abilities.executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Caster().InitiateMagicAnimation();
    Sounds().Play(Cues::guardRises);
    End(1.25f);

    const float level = Level("ManaShield");
    constexpr Color shimmer{0.25f, 0, 1, 1};
    // With level 2 and a totalSPI of 30 the shield holds 10 * 2 * 3 = 60, and a
    // modTransmutationMagic of 2 makes it last 5 turns. It is not tied to the end of the battle.
    // The returned effect is needed for the outline that follows.
    StatChange& shield = abilities.CalculateStatChanges(friendly.object, {.level = int(level), .title = "ManaShield", .icon = "buff_null", .field = "modManaShield",
        .amount = std::ceil(10 * level * (CasterStats().totalSPI / 10)), .low = 1, .high = 9999, .type = "buff_effect_1-1", .endsWithBattle = false, .countsCastersTurns = true,
        .turns = CasterStats().modTransmutationMagic + 3});
    GF::OutlineEffect(shield, friendly, shimmer);
    Practise("ManaShield", CasterStats().toHit);
    Pay("ManaShield");
}
