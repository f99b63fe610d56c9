#include "exploration/PartyHealing.h"
#include "combat/CombatController.h"
#include "combat/GFStatusIcons.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/SceneBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PartyHealing, HealStats, CycleDownEffects, AssessMaxDrainStats, AssessDrainStats);

// ---- One step of the clock

namespace {

struct Step {
    float rate = 1, cap = 1;            // tired, the party recovers slower, and in the end not at all
    bool camps = false;
    Handle<Object> firstAider;
    bool isAnybodyBetter = false;
};

// Whole points go over into the pool; true if it grew by more than what is always added.
bool Pour(float& pool, float& total, float& remainder, float most, float bonus, float always, float cap) {
    if (remainder < 1) return false;
    const float before = total;
    const int from = int(pool), target = Clamp(from + int(remainder), 0, int(HalfEven(cap * most)));
    const float gained = float(std::max(0, target - from));
    pool = Clamp(pool + gained + always, 0.f, most);
    total = pool + bonus;
    remainder -= gained;
    if (before < total - always) return true;
    remainder = 0;
    return false;
}

}

static void Revive(EntityStats& stats, EntityController& body, CombatController& fighter, int slot, const PartyModel& party) {
    Tracker::ST->gameVariables->myVariables->statTracker->resuscitations += 1;
    fighter.isDead = body.entityState->dead = false;
    if (!body.mySprites.IsEmpty()) body.mySpriteRenderer->sprite = body.mySprites[0];
    stats.hitPoints = stats.totalHitPoints = 1;
    stats.hitPointsRemainder = 0;
    const UIController& shown = *Tracker::ST->uiController;
    if (slot < shown.ui_SlotImages.Count()) shown.ui_SlotImages[slot]->color = party.liveTint;
}

static void HealWounds(PartyHealing& party, int slot, Step& step) {
    EntityStats& stats = *party.allCharacterStats[slot];
    EntityController& body = *party.allCharacterControllers[slot];
    if (stats.totalHitPoints >= stats.totalMaxHP) return;
    const float help = 0.1f * party.firstAidBonus + 0.01f * party.survivalBonus;
    const bool stands = stats.totalHitPoints != 0;
    if (stands) {
        const float gain = help + stats.totalMaxHP * party.healthMult * (0.125f / stats.LVL) * (1 + party.sleepBonus);
        stats.hitPointsRemainder += step.rate * Clamp(gain, stats.hitPointBase / 8, 999999.f);
        if (!SceneController::sceneController->inCombat) {
            if (slot != 0) party.partyMembers[slot]->SetActive(true);
            if (!step.camps) body.followingPlayer = true;
        }
    } else if (stats.hitPoints <= 0) stats.hitPointsRemainder += step.rate * (stats.totalMaxHP * 0.025f / stats.LVL * party.healthMult + help);
    if (stats.hitPointsRemainder < 1) return;
    if (!stands && step.firstAider && Tracker::ST->leveler->SkillCheck(*step.firstAider, stats.LVL, "FirstAid", stats.LVL, false, true))
        Revive(stats, body, *party.allCharacterCC[slot], slot, party);
    step.isAnybodyBetter |= Pour(stats.hitPoints, stats.totalHitPoints, stats.hitPointsRemainder, stats.totalMaxHP, stats.modHitPoints, stats.modHealthRegen, step.cap);
}

static void RestoreMana(PartyHealing& party, EntityStats& stats, Step& step) {
    if (stats.manaPoints >= stats.totalMaxMP) return;
    const float gain = 0.05f * party.firstAidBonus + stats.totalMaxMP * party.manaMult * (0.005f + 0.0075f * party.sleepBonus) + 0.01f * (party.musicPlayerBonus + party.survivalBonus);
    stats.manaPointsRemainder += step.rate * Clamp(gain, stats.magicPointBase / 8, 999999.f) + 1 + stats.modManaRegen;
    // The flat bonus came with the remainder: it only decides whether the party really got better.
    const float before = stats.totalManaPoints;
    Pour(stats.manaPoints, stats.totalManaPoints, stats.manaPointsRemainder, stats.totalMaxMP, stats.modManaPoints, 0, step.cap);
    if (before < stats.totalManaPoints - stats.modManaRegen) step.isAnybodyBetter = true;
    else if (stats.manaPointsRemainder >= 1) stats.manaPointsRemainder = 0;
}

static float RoleBonus(const Handle<Object>& holder, const char* skill) {
    if (!holder) return 0;
    const EntityStats& stats = *holder->Get<EntityStats>();
    return Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, skill);
}

void PartyHealing::HealStats() {
    UIController& shown = *Tracker::ST->uiController;
    VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    Step step;
    step.camps = Tracker::ST->toggleLight->camping;
    const float tired = Tracker::ST->settingsController->tiredValue;
    if (tired > 0 && SceneController::sceneController->thisScene->m_CampStatus != SceneBase::CampStatus::Inn) {
        if (step.camps) step.rate = 1 / tired;
        step.cap = progress.tiredness > 0 ? 1 : 0;
    }
    if (step.camps) step.firstAider = shown.firstAider;
    firstAidBonus = RoleBonus(step.firstAider, "FirstAid");
    musicPlayerBonus = step.camps ? RoleBonus(shown.musicPlayer, "Music") : 0;

    for (int i = 0; i < partyMembers.Count(); ++i) {
        EntityState& state = *allCharacterControllers[i]->entityState;
        EntityStats& stats = *allCharacterStats[i];
        if (state.petrified) continue;
        allCharacterControllers[i]->consecutiveTimeSlept += 1;
        sleepBonus = state.sleeping ? 1 : 0;
        if (stats.totalHitPoints == 0 && !step.camps) continue;
        if (stats.totalHitPoints != 0) {
            if (i < shown.ui_SlotImages.Count()) shown.ui_SlotImages[i]->color = liveTint;
            state.dead = false;
        }
        HealWounds(*this, i, step);
        RestoreMana(*this, stats, step);
    }
    if (step.isAnybodyBetter) progress.tiredness -= 0.01f;
    shown.UpdateStatSlider();
    CycleDownEffects();
}

void PartyHealing::CycleDownEffects() {
    const List<Handle<StatChange>>& everywhere = Tracker::ST->gameVariables->globalStatChangesList;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        const List<Handle<StatChange>> own = stats->statChange.Copy();
        for (int i = own.Count() - 1; i >= 0; --i) if (own[i] && !everywhere.Contains(own[i])) own[i]->CycleDown();
    }
    for (const Handle<StatChange>& effect : everywhere.Copy()) if (effect) effect->CycleDown();
    everywhere.RemoveIf([](const Handle<StatChange>& effect) { return !effect; });
}

// ---- Sums

void PartyHealing::AssessMaxDrainStats() {
    totalPartyMaxHealth = totalPartyHealth = totalPartyMaxMagic = totalPartyMagic = 0;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        totalPartyMaxHealth += stats->totalMaxHP;
        totalPartyHealth += Clamp(stats->totalHitPoints, 0.f, stats->totalMaxHP);
        totalPartyMaxMagic += stats->totalMaxMP;
        totalPartyMagic += Clamp(stats->totalManaPoints, 0.f, stats->totalMaxMP);
    }
}

void PartyHealing::AssessDrainStats() {
    totalPartyHealth = totalPartyMagic = 0;
    for (const Handle<EntityStats>& stats : allCharacterStats) {
        totalPartyHealth += stats->hitPoints;
        totalPartyMagic += stats->manaPoints;
    }
}

void PartyHealing::RegenerateStatChanges(Handle<EntityStats> stats, Handle<ItemHolder> thing, const Ref<StatChangeBase>& saved) {
    Object& bearer = stats ? stats->object : thing->object;
    StatChange& effect = *bearer.Add<StatChange>();
    effect.attachedTo = bearer;
    if (!stats) {
        effect.itemHolderStats = thing;
        thing->statChange.Add(effect);
    }
    effect.SB = saved;
    if (saved->statChangeTitle == "Acuity") saved->modCriticalRate = 0.02f;
    GameVariables& game = *Tracker::ST->gameVariables;
    game.globalStatChangesList.Add(effect);
    effect.Created();
    effect.Initiate();
    const Handle<CombatController> fighter = stats ? stats->entityController->combatController : Handle<CombatController>();
    if (saved->hasOutliner && fighter) effect.outliner = game.CreateEntityOutliner(fighter, {saved->outlinerR, saved->outlinerG, saved->outlinerB, saved->outlinerA}, true);
    if (const List<std::string>& icons = saved->buffIconName; icons && !icons.IsEmpty()) {
        while (icons.Count() > 1) icons.RemoveAt(icons.Count() - 1);
        const std::string icon = icons[0].substr(0, icons[0].size() < 4 ? 0 : icons[0].size() - 4);
        if (fighter) if (const Handle<SpriteRenderer> shown = GF::GenerateBuffDebuff(icon, fighter)) effect.icons.Add(shown);
    }
    effect.Start();
}
