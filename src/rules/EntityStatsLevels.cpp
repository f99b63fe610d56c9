/*
 * Brings monsters and recruits to their level and hands out traits. LevelMonster works in a fixed
 * order: the level is settled first, life, mana and attributes grow from it, difficulty scales the
 * result, and the current pools are filled last. LevelCharacter leaves the levelling to the
 * leveler and spends skill points between two steps of it. AssignTraits copies entries of the
 * catalogue into the lists of the creature, matching them by name.
 */
#include "rules/EntityStats.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "rules/Attributes.h"
#include "rules/Leveler.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- Monsters

void EntityStats::LevelMonster() {
    // In combat the level may be raised first, because Grow and AddSpot both read LVL. The pools
    // are filled only after difficulty has changed the maxima. Outside combat a monster keeps its
    // level and gets no spotting skills.
    const Handle<SceneController> scene = SceneController::sceneController;
    if (scene->inCombat && scene->combatCycler->combatAbilities->activelySummoning) return;       // the summoner sees to it
    if (scene->inCombat) RaiseToScene();
    Grow();
    if (MeetsDifficulty()) ApplyDifficulty();
    hitPoints = maxHP;
    manaPoints = maxMP;
    if (scene->inCombat) AddSpot();
}

static bool IsCalled(const Object& creature, const char* part) { return creature.name.find(part) != std::string::npos; }

// What a hero summons, drops of slime and vascatars stay as weak as they are.
void EntityStats::RaiseToScene() {
    const float least = float(SceneController::sceneController->minimumMonsterLVL);
    if (least == 0 || LVL >= least || Combatant()->heroSummoned || IsCalled(object, "slime_drop") || IsCalled(object, "vascatar")) return;
    LVL = least;
}

// A part of a level counts as a whole one.
static float GainOf(float levels, float perLevel, float start = 0) {
    // With 2.5 levels, 4 per level and a start of 10, the loop runs three times and gives 22. Zero
    // or fewer levels return the start.
    for (float gained = 0; gained < levels; ++gained) start += perLevel;
    return start;
}

void EntityStats::Grow() {
    maxHP = GainOf(LVL - 1, hitPointLeveler, hitPointBase);
    maxMP = GainOf(LVL - 1, magicPointLeveler, magicPointBase);
    // At level 1 the base stands as it is, without the modifier.
    if (LVL != 1) maxHP = HalfEven(maxHP * hitPointModifier);
    if (IsCalled(object, "vascatar")) return;
    // At level 8 this adds 1 to STR, 1 to AGI and 8 to maxHP. Vascatars have left before it.
    STR += Down(LVL * 0.125f);
    AGI += Down(LVL * 0.125f);
    maxHP += Down(LVL * LVL * 0.125f);
}

// Not those that were summoned, nor those who come in while a hero has the turn. The bestiary shows monsters as they will be met.
bool EntityStats::MeetsDifficulty() const {
    if (!Combatant() || Combatant()->summoned) return false;
    // The bestiary is asked before the battle, since it may be open without one. With no battle at
    // all the answer is no.
    if (isMonster && Shown().monsterStatisticsToggle) return true;
    const Handle<CombatCycler> battle = SceneController::sceneController->combatCycler;
    return battle && !(battle->currentEntity && Party().partyMembers.Contains(battle->currentEntity));
}

void EntityStats::ApplyDifficulty() {
    usedDifficulty = true;
    const float difficulty = Tracker::ST->settingsController->directDifficultyScale;
    // Both pools and the attributes are scaled in place, so this must follow Grow, which would
    // overwrite the pools.
    for (float* value : {&maxHP, &maxMP}) *value = HalfEven(*value * difficulty);
    for (const HeroAttribute& a : heroAttributes) this->*a.own = HalfEven(this->*a.own * difficulty);
}

void EntityStats::AddSpot() {
    const List<Ref<SkillBase>>& skills = skillsHolder->mySkills;
    const List<Ref<SkillBase>>& catalogue = Saved().defaultSkillsHolder->mySkills;
    // Deep copies, so that the levels set below do not reach the shared catalogue.
    for (const char* skill : {"Awareness", "Stealth", "Evasion"})
        if (!Parser::HasSkill(skills, skill)) skills.Add(DeepCopy(catalogue[Parser::GetSkillNum(catalogue, skill)]));
    // Goes by position: the list must begin with Awareness, Stealth and Evasion, as the loop above
    // leaves it when it was empty.
    skills[0]->skill_Lvl = LVL;
    // Stealth runs ahead of the level: at level 10 it is 10 + 100 / 20 = 15.
    skills[1]->skill_Lvl = LVL + Down(LVL * LVL / 20);
    skills[2]->skill_Lvl = LVL;
}

void EntityStats::LevelExtra() {
    // Runs first, so that traits can still set alternateLVLMod. The gain is then added to the
    // present maxima instead of rebuilding them: 2 levels at 6 life with a modifier of 1.5 add 18.
    RunTraits("preLevel");
    LVL += alternateLVLMod;
    maxMP += GainOf(alternateLVLMod, magicPointLeveler);
    maxHP += HalfEven(GainOf(alternateLVLMod, hitPointLeveler) * hitPointModifier);
    hitPoints = maxHP;
    manaPoints = maxMP;
}

// ---- Recruits

void EntityStats::LevelCharacter(int levelToStopSkillsAt) {
    EntityStats& stats = static_cast<EntityStats&>(*this);
    Tracker::ST->leveler->SetCharacterLvl(stats, object, levelToStopSkillsAt);
    // Sits between the two steps because it empties skillPoints: whatever the second step grants
    // stays unspent.
    GF::DistributeSkillPoints(stats, skillPoints);
    if (levelToStopSkillsAt < startingLVL) Tracker::ST->leveler->SetCharacterLvl(stats, object, startingLVL);
}

// "Stealth_30"
static int PercentOf(const std::string& share) { return ReadWhole(Parts(share, '_').back()).value_or(0); }

void GF::DistributeSkillPoints(EntityStats& thisES, int skillPoints) {
    Log::Line("Attempting to distribute skill points");
    // Sorting a copy leaves the entity's own list in its order.
    const List<std::string> shares = thisES.myStartingSkillValues.Copy();
    shares.Sort([](const std::string& a, const std::string& b) { return PercentOf(a) > PercentOf(b); });
    for (const std::string& share : shares) Log::Line(share);
    Log::Line("Reorder count: ", shares.Count());
    for (const std::string& share : shares) {
        Log::Line(share);
        const int percent = PercentOf(share);
        for (const Ref<SkillBase>& skill : thisES.skillsHolder->mySkills) {
            if (skill->skillName != Parts(share, '_')[0]) continue;
            Log::Line("Found skill: ", skill->skillName);
            Log::Line("Value: ", percent);
            // A share of 30 with 20 points to give adds 6.
            skill->skill_Progress += HalfEven(float(percent) * 0.01f * float(skillPoints));
        }
    }
    // Emptied even if the shares come to less than 100 percent; the rest is not kept.
    thisES.skillPoints = 0;
}

void EntityStats::AssignWearableItems() {
    // The order of the children has to agree with the numbering of Place.
    for (int place = 0; place < Place::count; ++place) Worn(place) = equipmentHolder->Child(place);
}

// ---- Traits

void EntityStats::AssignTraits() {
    // Needs a combatant with a featController; neither is tested here.
    FeatController& feats = *Combatant()->featController;
    const TraitHolder& catalogue = *Saved().traitHolder;
    const std::string kind = NameOf(feats.m_CreatureType), secondKind = NameOf(feats.m_CreatureTypeSecondary), body = NameOf(feats.m_BodyType);
    for (const Ref<TraitBase>& trait : catalogue.typeTraits)
        if (trait->assignmentIdentifier == kind || trait->assignmentIdentifier == secondKind) AssignTrait(trait, feats);
    for (const Ref<TraitBase>& trait : catalogue.bodyTraits)
        if (trait->assignmentIdentifier == body) AssignTrait(trait, feats);
    for (const Ref<TraitBase>& trait : catalogue.speciesTraits)
        if (IsCalled(object, (trait->assignmentIdentifier + "_1").c_str())) AssignTrait(trait, feats);

    Database& database = Saved();
    for (const Ref<TraitBase>& trait : heroBase->myTraits.Copy()) {
        if (Parser::FindTrait(feats.allTraits, trait->actualName)) continue;
        // A new object is added and then filled, so the list never holds the hero's own trait
        // object.
        feats.allTraits.Add(New<TraitBase>());
        database.MatchTrait(feats.allTraits.Last(), trait);
    }
    // Traits from an older save follow the catalogue of today.
    if (entityController->isHero)
        for (const Ref<TraitBase>& trait : skillsHolder->myTraits) database.MatchTrait(trait, Parser::GetAllTraits(trait->actualName));
}

// Monsters run it at once; heroes have it among what they know.
void EntityStats::AssignTrait(const Ref<TraitBase>& trait, FeatController& feats) const {
    const List<Ref<TraitBase>>& target = isMonster ? feats.allTraits : skillsHolder->myTraits;
    // Both lists are searched, so a hero does not learn what already runs as a feat.
    if (Parser::FindTrait(feats.allTraits, trait->actualName) || Parser::FindTrait(target, trait->actualName)) return;
    target.Add(New<TraitBase>());
    Saved().MatchTrait(target.Last(), trait);
}
