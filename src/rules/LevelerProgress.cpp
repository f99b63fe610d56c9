/*
 * Raises skills, abilities and spells through use and answers the panels' questions about them,
 * all on one curve of progress. The teaching methods point the inherited lists at those of the
 * learner, pick an entry by its index, and leave the sum to LearnSkill or LearnAbility; when a
 * level was gained, ShowLearned lets its picture rise. The _HB versions work on a hero's record,
 * send no messages, and show a picture only if InScene finds a body. Lookups by name through
 * FindAny read the inherited lists, so LookAt has to run first.
 */
#include "rules/Leveler.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/SceneController.h"

using Message = MessageQueuer::MessageType;

// ---- The curve

// Where a level begins.
static int ProgressAt(float level) {
    // Levels 1 to 4 begin at 0, 4, 16 and 36. The square also makes level 0 begin at 4, above
    // level 1, which is why unlearned skills need care below.
    const float root = (level - 1) * 2;
    return int(root * root);
}

// The inverse of ProgressAt: 20 has a root of 4.47, half of it is 2.24, cut to 2, plus 1 is level
// 3. Progress must not be negative.
static float LevelFor(float progress) { return Down(std::sqrt(progress) * 0.5f) + 1; }

// How much of the level is done, from 0 to 1.
static float PartDone(float progress, float level) {
    const int begin = ProgressAt(level);
    // Level 3 with a progress of 22: (22 - 16) / (36 - 16) = 0.3.
    return (progress - float(begin)) / float(ProgressAt(level + 1) - begin);
}

// Even the easiest lesson is worth 1, however low the mind or the opponent.
static float Gain(float amount) { return Clamp(amount, 1.f, 9999.f); }

// ---- The picture of what was learned rises over the hero

static void ShowLearned(const std::string& skillName, Handle<Object> hero, bool onPortrait) {
    GameVariables& game = Variables();
    // Both kinds of pop-up below show a picture, so it is set before either of them starts.
    game.popUpGameObject->object.Child(3)->Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + skillName);
    Sounds().Play(Cues::skillIsLearned);

    // Below 0 for someone outside the party, who has no portrait; the picture then rises over the
    // body.
    const int place = Party().partyMembers.IndexOf(hero);
    if (onPortrait && place >= 0) {
        const Vec3 beside = Vec3(110, -75) * Shown().canvasScale;               // it rises from there
        PopUp{.over = Shown().ui_playerSlots[place], .offset = beside, .isOverInterface = true, .kind = PopUp::Picture}.Show();
    } else {
        // The leader's own object is hidden while exploring.
        const Handle<Object> seen = hero->IsActiveInScene() ? hero : Tracker::ST->player;
        PopUp{.over = seen, .offset = {0, 0.75f, 0}, .delay = 0.5f, .kind = PopUp::Picture}.Show();
    }
}

// A hero who trains here. None if it does so elsewhere.
static Handle<Object> InScene(const HeroBase& hero) {
    Handle<Object> found;
    const Handle<ContainerDataHandler> containers = SceneController::sceneController->containerDataHandler;
    if (!containers) return found;                  // an arena
    for (const Handle<Object>& child : containers->heroContainerTransform->Children())
        if (child->name == hero.originalName) found = child;
    return found;
}

// ---- Skills

// True when it has risen.
static bool LearnSkill(SkillBase& skill, bool succeeded, float monsterLvl, float mind, const std::function<void(Message)>& tell) {
    // A level may have been given without the progress that belongs to it; counting starts no
    // lower than where the level begins. After a failure this floor is not stored.
    float progress = std::max(skill.skill_Progress, float(ProgressAt(skill.skill_Lvl)));
    if (succeeded) {
        // A monster of level 10 and a mind of 15 give 2 * 1.5 = 3.
        progress += Gain(monsterLvl / 5 * (mind / 10));
        skill.skill_Progress = progress;
        tell(Message::IncreasedSkill);
    }
    bool hasRisen = false;
    // One lesson can bring several levels, each with its own message. At level 2, a progress of 14
    // + 3 = 17 passes 16 and makes level 3. This also runs after a failure, so a level that lags
    // behind its stored progress catches up.
    while (progress >= float(ProgressAt(skill.skill_Lvl + 1))) {
        skill.skill_Lvl += 1;
        hasRisen = true;
        tell(Message::GainedSkillLevel);
    }
    return hasRisen;
}

static constexpr float nothingToLearn = 9999;

static std::string NameOfSkill(const Ref<SkillBase>& skill) { return LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main"); }

void Leveler::UpdateSkillLVL(Handle<Object> entity, const std::string&, bool succeeded, float monsterLvl, int skillNum, bool party) {
    // Leaves before anything is touched, the inherited list included.
    if (monsterLvl == nothingToLearn) return;
    EntityStats& stats = *entity->Get<EntityStats>();
    skillBase = stats.skillsHolder->mySkills;
    // The index alone chooses the skill; the name that is passed goes unused.
    const Ref<SkillBase> skill = skillBase[skillNum];
    const auto tell = [&](Message what) { Tell(stats, what, NameOfSkill(skill)); };
    if (!LearnSkill(*skill, succeeded, monsterLvl, stats.totalMND, tell)) return;
    const Handle<CombatCycler> battle = Shown().combatCycler;
    // In the party's own use, for Identify and during the victory taunt the picture belongs beside
    // the portrait, not over the body.
    ShowLearned(skill->skillName, entity, party || skill->skillName == "Identify" || (battle && battle->victoryTaunt));
}

void Leveler::UpdateSkillLVL_HB(HeroBase& hero, const std::string&, bool succeeded, float monsterLvl, int skillNum, bool party) {
    if (monsterLvl == nothingToLearn) return;
    skillBase = hero.mySkills;
    const Ref<SkillBase> skill = skillBase[skillNum];
    // Same sum as for an entity, but with the mind from the hero's record and with messages that
    // go nowhere.
    if (!LearnSkill(*skill, succeeded, monsterLvl, hero.totalMND, [](Message) {})) return;
    if (const Handle<Object> body = InScene(hero)) ShowLearned(skill->skillName, body, party || skill->skillName == "Identify");
}

void Leveler::SetSkillLvl(Handle<EntityStats> stats, Handle<Object> entity, SkillBase& skill) {
    const float oldLevel = skill.skill_Lvl;
    const List<Ref<SkillBase>> own = stats->skillsHolder->mySkills;
    const Ref<SkillBase> given(&skill), namesake = Named::First(own, &SkillBase::skillName, skill.skillName);
    // The skill passed in may be a copy from elsewhere. If the character's own list does not hold
    // that very object, its namesake there is changed instead; without a namesake, the one passed
    // in.
    SkillBase& mine = own.Contains(given) || !namesake ? skill : *namesake;

    const bool isLocked = stats->lockedSkills && stats->lockedSkills.Contains(mine.skillName);
    mine.doIHaveThisSkill = !isLocked;
    // LevelFor gives at least 1, so without this check a skill never learned would come out at
    // level 1.
    if (isLocked || int(oldLevel) == 0) {
        mine.skill_Lvl = mine.skill_Progress = 0;
        return;
    }
    // Follows the progress in both directions, so the level can also fall; only a rise is shown.
    mine.skill_Lvl = LevelFor(mine.skill_Progress);
    if (mine.skill_Lvl > oldLevel) ShowLearned(mine.skillName, entity, true);
}

void Leveler::UpdatePartySkills(Handle<EntityStats>, SkillBase& skill, int) {
    // Level 0 would count as beginning at 4, and the loop below would lift the skill straight to
    // level 2.
    if (skill.skill_Lvl < 1) return;                // it cannot learn this
    const float progress = std::max(skill.skill_Progress, float(ProgressAt(skill.skill_Lvl)));
    while (progress >= float(ProgressAt(skill.skill_Lvl + 1))) skill.skill_Lvl += 1;
}

// ---- Abilities and spells

// True when it has risen. At its ceiling it keeps nothing of what it learns, though one great lesson may still lift it.
static bool LearnAbility(AbilityBase& ability, float gain, float ceiling) {
    // Unlike in LearnSkill, this floor is stored, even at the ceiling.
    ability.skill_Progress = std::max(ability.skill_Progress, float(ProgressAt(ability.skill_Lvl)));
    const float progress = ability.skill_Progress + Gain(gain);
    // The level is compared before it rises. At level 4 with a ceiling of 4 and 60 stored, a gain
    // of 3 is forgotten each time, while a gain of 5 makes 65, passes 64 and brings level 5. The
    // stored 60 then becomes 64 with the next lesson.
    if (ability.skill_Lvl < ceiling) ability.skill_Progress = progress;
    bool hasRisen = false;
    while (progress >= float(ProgressAt(ability.skill_Lvl + 1))) {
        // A cap equal to the level moves up with it; a cap set lower stays where it is.
        if (ability.skill_Lvl == float(ability.cappedLevel)) ++ability.cappedLevel;      // who held it back goes on doing so
        ability.skill_Lvl += 1;
        hasRisen = true;
    }
    return hasRisen;
}

// The two overloads let LearnAbility treat both kinds alike: for a spell, its bonus levels raise
// the ceiling too.
template <class Who> static float Ceiling(const AbilityBase& ability, const Who& who) { return who.modMaxAbilityLvl + float(ability.max_Level); }
template <class Who> static float Ceiling(const SpellBase& spell, const Who& who) { return who.modMaxSpellLvl + float(spell.max_Level + spell.bonusLevels); }

void Leveler::UpdateAbilityLVL(Handle<Object> entity, const std::string&, bool, float monsterLvl, int abilityNum, bool isSpell) {
    EntityStats& stats = *entity->Get<EntityStats>();
    // A mind of 20 against level 6 gives 12. There is no division by 5 as there is for skills, so
    // the same opponent teaches five times as much.
    const float gain = stats.totalMND / 10 * monsterLvl;
    const auto learn = [&](const auto& ability) {
        const bool hasRisen = LearnAbility(*ability, gain, Ceiling(*ability, stats));
        Tell(stats, Message::IncreasedSkill, NameOfSkill(ability));
        if (isSpell && Party().allCharacterStats.Contains(stats)) ReassessLocks(stats, spellBase);
        if (hasRisen) ShowLearned(ability->skillName, entity, false);
    };
    if (isSpell) {
        spellBase = stats.skillsHolder->mySpells;
        // A holder without spells falls back on the hero's record, which must exist in that case.
        if (spellBase.IsEmpty()) spellBase = stats.heroBase->mySpells;
        learn(spellBase[abilityNum]);
        // Comes after the lesson, so that the new level and progress are the ones copied.
        if (spellBase[abilityNum]->skillName == "MagicMissile") SyncSeekingMissile(spellBase);
    } else {
        abilityBase = stats.skillsHolder->myAbilities;
        learn(abilityBase[abilityNum]);
    }
}

void Leveler::UpdateAbilityLVL_HB(HeroBase& hero, const std::string&, bool, float monsterLvl, int abilityNum, bool isSpell) {
    const float gain = hero.totalMND / 10 * monsterLvl;
    const auto learn = [&](const auto& ability) {
        // Without a new level there is nothing to show, but the progress has been kept already.
        if (!LearnAbility(*ability, gain, Ceiling(*ability, hero))) return;
        if (const Handle<Object> body = InScene(hero)) ShowLearned(ability->skillName, body, false);
    };
    if (isSpell) {
        spellBase = hero.mySpells;
        learn(spellBase[abilityNum]);
        if (spellBase[abilityNum]->skillName == "MagicMissile") SyncSeekingMissile(spellBase);
    } else {
        abilityBase = hero.myAbilities;
        learn(abilityBase[abilityNum]);
    }
}

void Leveler::ReassessLocks(Handle<EntityStats> stats, const List<Ref<SpellBase>>& spells) const {
    const auto isLent = [&](const std::string& spell) {
        for (const Ref<ItemBase>& item : stats->myWornEquipmentIB) {
            if (!item) continue;
            for (const Ref<ItemAttributeModifier>& bonuses : item->itemAttributeModifiers)
                if (bonuses && bonuses->modExtraSpell == spell) return true;
        }
        return false;
    };
    for (const Ref<SpellBase>& spell : spells) {
        // No lock, or a worn item that lends the spell, frees it at once. Otherwise it stays
        // locked while the locking spell is neither learned nor at 0.5. If that spell is not in
        // the list, the lock stays as it was.
        if (spell->lockedBy.empty() || isLent(spell->skillName)) spell->isLocked = false;
        else if (const Ref<SpellBase> lock = Parser::GetSpellBase(spells, spell->lockedBy)) spell->isLocked = !lock->isLearned && lock->percentLearned < 0.5f;
    }
}

void Leveler::SyncSeekingMissile(const List<Ref<SpellBase>>& spells) const {
    if (!spells) return;
    const Ref<SpellBase> plain = Parser::GetSpellBase(spells, "MagicMissile"), seeking = Parser::GetSpellBase(spells, "SeekingMissile");
    // Copying goes one way, from plain to seeking, and needs both in the list.
    if (!plain || !seeking) return;
    seeking->skill_Lvl = plain->skill_Lvl;
    seeking->skill_Progress = plain->skill_Progress;
}

// ---- For the panels

int Leveler::ReassessNextSkillLevels(bool isSpell, bool isAbility, bool isSkill, Handle<EntityStats> stats, const Ref<HeroBase>& hero, int index) {
    const auto next = [&](const auto& list) { return ProgressAt(list[index]->skill_Lvl + 1); };
    // Stats without a holder count as no stats: the hero's record answers, so it has to be given
    // then.
    const Handle<SkillsHolder> holder = stats ? stats->skillsHolder : nullptr;
    skillBase = holder ? holder->mySkills : hero->mySkills;
    if (isSpell) {
        if (!holder) return next(hero->mySpells);
        return next(holder->mySpells.IsEmpty() ? stats->heroBase->mySpells : holder->mySpells);
    }
    if (isAbility) return next(holder ? holder->myAbilities : hero->myAbilities);
    // Spell goes before ability and ability before skill if several flags are set; with none the
    // answer is 0.
    return isSkill ? next(skillBase) : 0;
}

int Leveler::PointsToNextLevel(Handle<EntityStats>, const SkillBase& skill, int level) const {
    // The fraction of the progress is cut before subtracting: at level 2 with 10.6 it is 16 - 10 =
    // 6.
    return ProgressAt(float(level + 1)) - int(skill.skill_Progress);
}

float Leveler::AmountToNextSkillLVL(Handle<EntityStats>, const SkillBase& skill, int level) const {
    return PartDone(skill.skill_Progress, float(level));
}

// Level and progress of what cannot be found are 0.
static const SkillBase& OrNothing(const Ref<SkillBase>& skill) {
    static const SkillBase nothing;
    return skill ? *skill : nothing;
}

float Leveler::AmountToNextSkillLVL2(const Ref<HeroBase>& hero, Handle<EntityStats> stats, const std::string& name, bool isAbility, bool isSpell) const {
    const auto find = [&](const auto& whose) -> Ref<SkillBase> {
        if (isSpell) return Parser::GetSpellBase(whose.mySpells, name);
        if (isAbility) return Parser::GetAbilityBase(whose.myAbilities, name);
        return Parser::GetSkillBase(whose.mySkills, name);
    };
    // Stats go before the hero's record. What is found has to stay in this local, because
    // OrNothing returns a reference into it. If nothing is found, level 0 and progress 0 leave 0
    // to be made.
    const Ref<SkillBase> found = stats ? find(*stats->skillsHolder) : hero ? find(*hero) : nullptr;
    const SkillBase& skill = OrNothing(found);
    return float(ProgressAt(skill.skill_Lvl + 1)) - skill.skill_Progress;
}

static Ref<SkillBase> FindAny(const Leveler& lists, const std::string& name) {
    // If one name is in several lists, the ability wins over the spell and the spell over the
    // skill.
    if (const Ref<AbilityBase> ability = Parser::GetAbilityBase(lists.abilityBase, name)) return ability;
    if (const Ref<SpellBase> spell = Parser::GetSpellBase(lists.spellBase, name)) return spell;
    return Parser::GetSkillBase(lists.skillBase, name);
}

template <class Who> static void LookAt(Leveler& lists, const Who& who) {
    // Holders and hero records name their lists alike, so one template serves both. Later index
    // lookups see these lists until another call replaces them.
    lists.skillBase = who.mySkills;
    lists.abilityBase = who.myAbilities;
    lists.spellBase = who.mySpells;
}

float Leveler::AmountToNexAbilitytLVL(Handle<Object> entity, const std::string& name) {
    LookAt(*this, *entity->Get<EntityStats>()->skillsHolder);
    const Ref<SkillBase> found = FindAny(*this, name);
    const SkillBase& skill = OrNothing(found);
    return PartDone(skill.skill_Progress, skill.skill_Lvl);
}

List<float> Leveler::AmountToNexAbilitytLVL_HB(HeroBase& hero, const std::string& name) {
    LookAt(*this, hero);
    const Ref<SkillBase> found = FindAny(*this, name);
    const SkillBase& skill = OrNothing(found);
    const float begin = float(ProgressAt(skill.skill_Lvl)), next = float(ProgressAt(skill.skill_Lvl + 1));
    const float done = PartDone(skill.skill_Progress, skill.skill_Lvl);
    Log::Line(hero.originalName, " ", begin, " ", next, " ", done);
    // Level 2 with a progress of 7 gives 4, 16, 9, 0.25 and 7.
    return {begin, next, next - skill.skill_Progress, done, skill.skill_Progress};
}
