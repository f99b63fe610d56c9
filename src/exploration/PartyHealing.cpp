/*
 * Gives the party life and mana back, gradually with the clock or at once, and runs the effects
 * that last for a time. HealStats is one step of the clock: it works out the bonuses and limits of
 * the moment, lets HealWounds and RestoreMana treat each member, then counts the effects down.
 * Both collect fractions in a remainder on the hero, which Refill turns into whole points. The
 * bonuses are fields of the controller, so HealStats has to set them before the two methods read
 * them. RegenerateStatChanges attaches a saved effect to its hero or item again.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "combat/GFPools.h"
#include "combat/GFStatusIcons.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserLevels.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Animator.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- One step of the clock

struct PartyController::Step {
    bool camps = false;
    float rate = 1;                                 // the more the player's settings ask of the party, the slower it recovers in camp
    float cap = 1;                                  // rested, it gains nothing more
    Handle<Object> firstAider;
    // Set by any member who gained from the remainder; it then costs the party tiredness once for
    // the step.
    bool isAnybodyBetter = false;
};

static float SkillOf(const Handle<Object>& holder, const char* skill) {
    // Nobody at the task counts as skill 0, so callers need not ask first.
    if (!holder) return 0;
    const EntityStats& stats = *holder->Get<EntityStats>();
    return Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, skill);
}

void PartyController::HealStats() {
    const UIState& shown = Shown();
    VariableBase& progress = Progress();
    const Ref<SceneBase> place = SceneController::sceneController->thisScene;
    Step step;
    step.camps = Camps();
    // An inn leaves rate and cap at 1. Elsewhere a tiredValue of 2 halves the rate in camp, and
    // once tiredness is used up the cap of 0 ends the gain, in camp or on the way.
    if (const float tired = Tracker::ST->settingsController->tiredValue; tired > 0 && !(place && place->m_CampStatus == SceneBase::CampStatus::Inn)) {
        if (step.camps) step.rate = 1 / tired;
        if (progress.tiredness <= 0) step.cap = 0;
    }
    if (step.camps) step.firstAider = shown.firstAider;
    firstAidBonus = SkillOf(step.firstAider, "FirstAid");
    musicPlayerBonus = step.camps ? SkillOf(shown.musicPlayer, "Music") : 0;
    // This fire trades wounds for mana: half the healing, double the mana.
    const bool isFireMagic = progress.campfireState == 1;
    healthMult = isFireMagic ? 0.5f : 1;
    manaMult = isFireMagic ? 2 : 1;

    for (int slot = 0; slot < partyMembers.Count(); ++slot) {
        EntityStats& stats = *allCharacterStats[slot];
        EntityState& state = *allCharacterControllers[slot]->entityState;
        // Stone stops everything for this member, its effects excepted, which are counted down
        // further below.
        if (state.petrified) continue;
        allCharacterControllers[slot]->consecutiveTimeSlept += 1;
        sleepBonus = state.sleeping ? 1 : 0;
        // The fallen recover in camp only.
        if (stats.totalHitPoints == 0 && !step.camps) continue;
        if (stats.totalHitPoints != 0) ShowAlive(slot);
        if (stats.totalHitPoints < stats.totalMaxHP) HealWounds(slot, step);
        if (stats.manaPoints < stats.totalMaxMP) RestoreMana(stats, step);
    }
    // One step takes 0.01, however many members got better.
    if (step.isAnybodyBetter) progress.tiredness -= 0.01f;
    Shown().UpdateStatSlider();
    CycleDownEffects();
}

// Whole points of the remainder become points of the pool, together with those that come anyway. True if it was more than the
// bonus; else the remainder is lost.
static bool Refill(float& points, float& total, float& remainder, float most, float lent, float cap, float anyway, float bonus) {
    const float before = total;
    // With 10 points, a remainder of 2.6 and a maximum of 30, 2 points are gained and 0.6 stays.
    // With a cap of 0 the upper limit is 0, the difference turns negative, and max makes it no
    // gain instead of a loss.
    const int present = int(points), gained = std::max(0, Clamp(present + int(remainder), 0, int(HalfEven(cap * most))) - present);
    points = Clamp(points + float(gained) + anyway, 0.f, most);
    total = points + lent;
    remainder -= float(gained);
    // The steady bonus is taken off before comparing, so regeneration alone does not count as
    // getting better and does not use up tiredness.
    const bool isBetter = before < total - bonus;
    if (!isBetter) remainder = 0;
    return isBetter;
}

void PartyController::HealWounds(int slot, Step& step) {
    EntityStats& stats = *allCharacterStats[slot];
    const float help = 0.01f * survivalBonus + 0.1f * firstAidBonus;
    const bool stands = stats.totalHitPoints != 0;
    if (stands) {
        // At level 2 with a maximum of 40 and no help, this gives 2.5 awake and 5 asleep. Higher
        // levels heal more slowly in proportion, but an eighth of hitPointBase is the least,
        // before the rate is applied.
        const float gain = help + stats.totalMaxHP * healthMult * (0.125f / stats.LVL) * (1 + sleepBonus);
        stats.hitPointsRemainder += step.rate * Clamp(gain, stats.hitPointBase / 8, 999999.f);
        if (!SceneController::sceneController->inCombat) {
            // The first member stays out of this, since the leader's object stands for it on the
            // map.
            if (slot != 0) partyMembers[slot]->SetActive(true);
            if (!step.camps) allCharacterControllers[slot]->followingPlayer = true;
        }
    } else if (stats.hitPoints <= 0) stats.hitPointsRemainder += step.rate * (stats.totalMaxHP * 0.025f / stats.LVL * healthMult + help);
    // Less than a whole point waits for a later step. A fallen hero of level 2 with a maximum of
    // 40 gathers 0.5 a step without help, so it takes two steps to get past this line.
    if (stats.hitPointsRemainder < 1) return;
    // The check uses the fallen hero's level, so the strong are harder to bring back. Revive
    // clears the remainder, and Refill below then adds no whole points on top of the first one.
    if (!stands && step.firstAider && Tracker::ST->leveler->SkillCheck(step.firstAider, stats.LVL, "FirstAid", stats.LVL, false, true)) Revive(slot);
    step.isAnybodyBetter |= Refill(stats.hitPoints, stats.totalHitPoints, stats.hitPointsRemainder, stats.totalMaxHP, stats.modHitPoints, step.cap,
                                   stats.modHealthRegen, stats.modHealthRegen);
}

void PartyController::RestoreMana(EntityStats& stats, Step& step) const {
    const float gain = 0.05f * firstAidBonus + stats.totalMaxMP * manaMult * (0.005f + 0.0075f * sleepBonus) + 0.01f * (musicPlayerBonus + survivalBonus);
    // The 1 and the regeneration stand outside the rate, so they come in full even when camp
    // recovery is slow. Of 100 mana, sleep gives 1.25 a step and waking 0.5, before fire and
    // bonuses.
    stats.manaPointsRemainder += step.rate * Clamp(gain, stats.magicPointBase / 8, 999999.f) + 1 + stats.modManaRegen;
    if (stats.manaPointsRemainder < 1) return;
    // Regeneration is in the remainder already, so nothing is added directly; it is only named as
    // the bonus to be left out of the comparison.
    step.isAnybodyBetter |= Refill(stats.manaPoints, stats.totalManaPoints, stats.manaPointsRemainder, stats.totalMaxMP, stats.modManaPoints, step.cap,
                                   0, stats.modManaRegen);
}

void PartyController::Revive(int slot) {
    EntityStats& stats = *allCharacterStats[slot];
    EntityController& body = *allCharacterControllers[slot];
    Progress().statTracker->resuscitations += 1;
    body.SetDead(false);
    if (!body.mySprites.IsEmpty()) body.mySpriteRenderer->sprite = body.mySprites[0];
    // Both values are set together, because HealStats and HealWounds tell the fallen by
    // totalHitPoints being 0.
    stats.hitPoints = stats.totalHitPoints = 1;
    stats.hitPointsRemainder = 0;
    ShowAlive(slot);
}

void PartyController::ShowAlive(int slot) const {
    const List<Handle<Image>>& portraits = Shown().ui_SlotImages;
    if (slot < portraits.Count()) portraits[slot]->color = liveTint;
}

void PartyController::CycleDownEffects() {
    const List<Handle<StatChange>>& everywhere = Variables().globalStatChangesList;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        const List<Handle<StatChange>> own = stats->statChange.Copy();
        // Effects that are also in the global list wait for the second loop; otherwise they would
        // lose two turns in one step. The copies let an effect end and leave its list while the
        // loop runs.
        for (int i = own.Count() - 1; i >= 0; --i) if (own[i] && !everywhere.Contains(own[i])) own[i]->CycleDown();
    }
    for (const Handle<StatChange>& effect : everywhere.Copy()) if (effect) effect->CycleDown();
    // Handles of effects that have ended are empty by now and are cleared away.
    everywhere.RemoveIf([](const Handle<StatChange>& effect) { return !effect; });
}

// ---- Sums

void PartyController::AssessMaxDrainStats() {
    totalPartyMaxHealth = totalPartyHealth = totalPartyMaxMagic = totalPartyMagic = 0;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        if (stats->IsStone()) continue;                 // nobody waits for a stone to get well
        totalPartyMaxHealth += stats->totalMaxHP;
        // A hero at -3 counts as 0, so it does not take away from the others' sum.
        totalPartyHealth += Clamp(stats->totalHitPoints, 0.f, stats->totalMaxHP);
        totalPartyMaxMagic += stats->totalMaxMP;
        totalPartyMagic += Clamp(stats->totalManaPoints, 0.f, stats->totalMaxMP);
    }
}

void PartyController::AssessDrainStats() {
    // The maxima stay as they were. Unlike above, stone members are counted and nothing is
    // clamped, so the two sums can differ.
    totalPartyHealth = totalPartyMagic = 0;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        totalPartyHealth += stats->hitPoints;
        totalPartyMagic += stats->manaPoints;
    }
}

// ---- At once

static bool IsCurable(const StatChangeBase& effect) {
    if (effect.frozen > 0 || effect.stunned > 0 || effect.afraid > 0 || effect.effectName == "chilled_1-1") return true;
    for (const char* title : {"OnFire", "ManaFire", "Poisoned"}) if (effect.statChangeTitle == title) return true;
    return false;
}

static bool Cure(EntityStats& stats, EntityController& body) {
    // Stone is a flag of the body and not an effect in the list, so it is lifted separately, along
    // with its animation.
    bool isCured = std::exchange(body.entityState->petrified, false);
    if (isCured) body.anim->SetBool("Petrified", false);
    for (const Handle<StatChange>& effect : stats.statChange.Copy()) {
        if (!effect || !IsCurable(*effect->SB)) continue;
        effect->ReturnStatsToNormal();
        isCured = true;
    }
    return isCured;
}

static void Flash(const EntityController& body, const Handle<CombatController>& fighter) {
    OutlineFlash{.fighter = fighter, .outline = body.outlinerSpriteRenderer, .color = {0.5f, 1, 1, 0.5f}, .size = 15,
        .seconds = 1.75f}.Start();
}

void PartyController::SetPartyHealth(float healPercentage, bool magicToo, bool effectsToo, bool flash) {
    UIState& shown = Shown();
    // The percentage is a fraction: 0.25 of 30 is 7.5 and becomes 8, while 0.01 of 20 rounds to 0
    // and is lifted to 1.
    const auto partOf = [&](float most) { return Clamp(HalfEven(most * healPercentage), 1.f, 9999.f); };
    const bool follows = !Camps() && !SceneController::sceneController->inCombat;
    bool isAnybodyBetter = false;
    for (int slot = 0; slot < partyMembers.Count(); ++slot) {
        EntityStats& stats = *allCharacterStats[slot];
        EntityController& body = *allCharacterControllers[slot];
        // Asked before the healing, which would hide the difference. A cure further down counts as
        // well, so a hero with full pools can still flash.
        bool isBetter = stats.totalHitPoints < stats.totalMaxHP || stats.totalManaPoints < stats.totalMaxMP;
        // Read before Cure and SetDead, which both change it.
        const bool wasDown = allCharacterCC[slot]->isDead || body.entityState->petrified;       // and so left behind, unseen
        if (effectsToo) isBetter |= Cure(stats, body);
        GF::GainLifeAndMana(stats, partOf(stats.totalMaxHP), magicToo ? partOf(stats.totalMaxMP) : 0, false, false);
        // Read after Cure: without effectsToo a stone member stays stone, and the next line keeps
        // it marked as dead.
        const bool isStone = body.entityState->petrified;               // no bed changes that
        body.SetDead(isStone);
        if (wasDown && !isStone && slot > 0 && follows) SingleFollow(partyMembers[slot]);
        if (!isStone && !body.mySprites.IsEmpty()) {
            body.mySpriteRenderer->sprite = body.mySprites[0];
            if (effectsToo && slot < shown.ui_SlotImages.Count()) shown.ui_SlotImages[slot]->sprite = body.mySprites[0];
        }
        isAnybodyBetter |= isBetter;
        if (!flash || !isBetter) continue;
        if (slot < shown.ui_playerSlots.Count()) shown.BeginFlashCharacterIcon(shown.ui_playerSlots[slot], {0.5f, 1, 1, 1}, 5);
        Flash(body, allCharacterCC[slot]);
        // The leader's object stands for the first member, so it flashes too.
        if (slot == 0) Flash(*Leader().myEntityController, allCharacterCC[slot]);
    }
    shown.UpdateStatSlider();
    if (flash && isAnybodyBetter) Sounds().Play(Cues::partyIsHealed);
}

// ---- What goes on

void PartyController::BringBackEffects(EntityStats& hero) {
    const List<Ref<StatChangeBase>>& effects = hero.heroBase->statChangeBase;
    if (effects) for (const Ref<StatChangeBase>& effect : effects) RegenerateStatChanges(hero, {}, effect);
}

void PartyController::BringBackEffects(const Handle<Object>& thing) {
    const Handle<ItemHolder> holder = thing->Get<ItemHolder>();
    const List<Ref<StatChangeBase>>& effects = holder->itemBase->statChangeBase;
    // An item that already carries effects is left alone, so a second call doesn't double them.
    if (effects && holder->statChange.IsEmpty()) for (const Ref<StatChangeBase>& effect : effects.Copy()) RegenerateStatChanges({}, holder, effect);
}

void PartyController::RegenerateStatChanges(Handle<EntityStats> stats, Handle<ItemHolder> item, const Ref<StatChangeBase>& SB) {
    GameVariables& game = Variables();
    // Either stats or item must be given; if both are, the effect goes to the hero.
    Object& bearer = stats ? stats->object : item->object;
    const Handle<StatChange> effect = bearer.Add<StatChange>();
    effect->attachedTo = bearer;
    effect->SB = SB;
    if (!stats) {
        effect->itemHolderStats = item;
        item->statChange.Add(effect);
    }
    if (SB->statChangeTitle == "Acuity") SB->modCriticalRate = 0.02f;
    // The effect enters the list before it begins, because its absence afterwards is the sign that
    // it was turned away.
    game.globalStatChangesList.Add(effect);
    effect->Created();
    effect->Initiate();
    if (!game.globalStatChangesList.Contains(effect)) return;       // a stronger one of its kind was there

    // An item has no fighter, and so gets neither outline nor icon.
    const Handle<CombatController> fighter = stats ? stats->entityController->combatController : nullptr;
    if (stats && SB->hasOutliner) effect->outliner = game.CreateEntityOutliner(fighter, {SB->outlinerR, SB->outlinerG, SB->outlinerB, SB->outlinerA}, true);
    if (SB->buffIconName && !SB->buffIconName.IsEmpty()) {
        SB->buffIconName.Resize(1);
        const std::string& name = SB->buffIconName[0];
        // The last four characters come off: "abcd.xyz" gives "abcd". The max keeps the unsigned
        // subtraction from wrapping round for a shorter name, which becomes empty.
        if (fighter) effect->icons.Add(GF::GenerateBuffDebuff(name.substr(0, std::max(name.size(), std::size_t(4)) - 4), fighter));
    }
    effect->Start();
}
