#include "exploration/PartyProgress.h"
#include "combat/CombatController.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(PartyProgress);

// ---- How good it is

static bool IsStanding(const PartyModel& party, int member) { return !party.allCharacterCC[member]->isDead && !party.allCharacterControllers[member]->entityState->petrified; }
static float Level(const EntityStats& stats, std::string_view skill) { return Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, skill); }

float PartyProgress::GetSharedSkill(Handle<Object> hero, const std::string& skill, bool, bool includeDead) const {
    float own = 0, others = 0;
    int helpers = 0;
    for (int i = 0; i < partyMembers.Count(); ++i) {
        if (!includeDead && !IsStanding(*this, i)) continue;
        const float level = Level(*allCharacterStats[i], skill);
        if (hero && partyMembers[i] == hero) own += level;
        else { others += level; ++helpers; }
    }
    if (helpers >= 1 && partyMembers.Count() >= 2) others /= float(helpers);
    return HalfEven(own + others);
}

float PartyProgress::GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const {
    const List<Ref<SkillBase>>& skills = hero.skillsHolder->mySkills;
    if (skills.IsEmpty()) return 0;
    const List<std::string>& helpers = skills[Parser::GetSkillNum(skills, skillToCheck)]->helperStats;
    if (helpers.IsEmpty()) return 0;
    float sum = 0;
    for (const std::string& stat : helpers) sum += GetNumber(hero, stat).value_or(0) / 10;
    return sum / float(helpers.Count());
}

bool PartyProgress::GetHighestSkill(Handle<Object> hero, const std::string& skill) const {
    float best = 1, own = 0;
    for (int i = 0; i < partyMembers.Count(); ++i) {
        const float level = Level(*allCharacterStats[i], skill);
        best = std::max(best, level);
        if (partyMembers[i] == hero) own = level;
    }
    return own > 1 && own >= best;
}

static float SumOfLevels(const PartyModel& party, bool includeDead, int& counted) {
    float sum = 0;
    counted = 0;
    for (int i = 0; i < party.allCharacterStats.Count(); ++i)
        if (includeDead || IsStanding(party, i)) { sum += party.allCharacterStats[i]->LVL; ++counted; }
    return sum;
}

int PartyProgress::AssessPartyLevel(bool includeDead) const {
    int counted;
    const float sum = SumOfLevels(*this, includeDead, counted);
    return counted == 0 ? 0 : int(HalfEven(sum / float(counted)));
}

int PartyProgress::AssessPartyCombatLevel(bool includeDead) const {
    int counted;
    return int(SumOfLevels(*this, includeDead, counted));
}

int PartyProgress::AssessPartyLevelTotal() const { return AssessPartyCombatLevel(true); }

// ---- What it is given

static void RiseOverLeader(const std::string& text, float scale, Color color, float delay, int kind) {
    GameVariables& game = *Tracker::ST->gameVariables;
    game.Run(game.CreatePopUpText(text, Tracker::ST->player, {}, scale, 1, color, {0, 0, 0, 1}, true, false, delay + 0.375f, false, kind, true, kind == 1));
}

void PartyProgress::EXPTrigger(int exp, float delay) {
    RiseOverLeader(LocalizationHelper::GetPopUpMessage("ExperienceGained", "{0} EXP", {exp}), 2.5f, {1, 0, 0, 1}, delay, 1);
    for (const Handle<Object>& member : partyMembers) Tracker::ST->leveler->UpdateLVL(*member, float(exp), true);
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.treasureSounds, 6);
}

void PartyProgress::SkillPointTrigger(int points, float delay) {
    for (const Handle<EntityStats>& member : allCharacterStats) {
        RiseOverLeader(NumberText(points), 2, {0, 1, 0, 1}, delay, 0);
        member->skillPoints += points;
    }
}

// ---- Rewards

// In a cutscene the one whose picture is shown gives: "Reziri_atlas_1_0" stands for "Reziri-1".
static Handle<EntityStats> Giver(UIController& shown) {
    if (shown.currentTalker) return shown.currentTalker->Get<EntityStats>();
    const Handle<ScrollController> scroll = shown.scrollController;
    if (!scroll || !scroll->object.IsActiveInScene() || !scroll->speakerImage || !scroll->speakerImage->sprite) return {};
    std::string name = scroll->speakerImage->sprite->name;
    if (const std::size_t atlas = name.find("_atlas_1"); atlas != name.npos) name.erase(atlas, 8);
    name.resize(name.size() < 2 ? 0 : name.size() - 2);
    shown.currentTalker = GF::GetEntity(name + "-1");
    return shown.currentTalker ? shown.currentTalker->Get<EntityStats>() : Handle<EntityStats>();
}

// Into the first free place of the shared inventory. A recipe is learned instead of kept.
static void Keep(PartyModel& party, Handle<Object> thing, const Ref<ItemBase>& item) {
    UIController& shown = *Tracker::ST->uiController;
    if (const Handle<SpriteRenderer> picture = thing->Get<SpriteRenderer>()) party.imagesToDisplay.Add(picture->sprite);
    const Handle<Object> free = shown.FindBlankSlotInSharedInv(party.inventoryHolder);
    shown.SendItemToSharedInventory(free, thing, item);
    free->Destroy();
    if (item->m_ItemType != ItemBase::ItemType::Recipe) return;
    Tracker::ST->gameVariables->AddRecipe(*item);
    shown.ReplaceItemWithBlank(thing, party.inventoryHolder, thing->SiblingIndex(), true);
}

static bool HandOver(PartyModel& party, EntityStats& giver, const std::string& name) {
    const Handle<Object> thing = giver.myCarriedHolder ? giver.myCarriedHolder->Child(name) : Handle<Object>();
    if (!thing) return false;
    const int place = thing->SiblingIndex();
    const List<Ref<ItemBase>>& carried = giver.heroBase->myCarriedItems;
    const Ref<ItemBase> item = carried[place];
    thing->SetParent(Tracker::ST->uiController->combatItemsHolder);
    Keep(party, thing, item);
    carried.RemoveAt(place);
    return true;
}

void PartyProgress::GiveRewards(const List<std::string>& itemsForReward) {
    if (!itemsForReward || itemsForReward.IsEmpty()) { Log::Line("There were no rewards to give"); return; }
    for (const std::string& reward : itemsForReward) {
        const std::vector<std::string_view> parts = Parts(reward);
        if (parts.size() < 2) { Log::Warning("The reward \"", reward, "\" names no item."); continue; }
        const Handle<EntityStats> giver = Giver(*Tracker::ST->uiController);
        if (giver && HandOver(*this, *giver, std::string(parts[1]))) continue;

        const Handle<Object> thing = GenerateItem(std::string(parts[1]), "Items/" + std::string(parts[0]));
        thing->SetActive(false);
        thing->SetParent(Tracker::ST->uiController->combatItemsHolder);
        const Ref<ItemBase> item = thing->Get<ItemHolder>()->itemBase;
        if (parts.size() > 2) item->SetMaterialType(parts[2]);
        if (parts.size() > 3) item->numberInStack = ReadWhole(parts[3]).value_or(item->numberInStack);
        Keep(*this, thing, item);
    }
}
