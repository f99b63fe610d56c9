/*
 * Turns a rest into timed bonuses for the heroes. DetermineRandomEffect works out one value from
 * the rest and the skill and starts an AttachEffect routine for each hero. That routine adds a
 * StatChange, has ShareOut write randomly chosen bonuses into it and initiates it; then Fill lets
 * the hero's points follow the raised maxima. As each routine draws for itself, heroes can get
 * different bonuses from the same rest.
 */
#include "exploration/RandomEffectController.h"
#include "combat/CombatController.h"
#include "combat/GFStatusIcons.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/SceneController.h"

DESCRIBE(RandomEffectController);

void RandomEffectController::DetermineRandomEffect(Handle<EntityStats> musician, Ref<SkillBase> skill, List<Handle<Object>> heroes, List<std::string> bonuses,
                                                   float timeSpentResting, const std::string& title, int count, bool) {
    Log::Line("Time Spent Resting: ", timeSpentResting);
    const float talent = musician ? Party().GetSkillBonuses(*musician, "Music") : 1;
    // Without a musician, 8 of rest at skill level 1 with no outside enhancement gives 8 * (1 * 1
    // + 0) = 8.
    const float value = HalfEven(timeSpentResting * (talent * skill->skill_Lvl + skill->outsideEnhancement));
    Log::Line("Skill Value: ", value);
    if (value <= 0) return;
    const bool isInn = SceneController::sceneController->thisScene->m_CampStatus == SceneBase::CampStatus::Inn;
    for (const Handle<Object>& hero : heroes) {
        Run(AttachEffect(hero, hero->Get<CombatController>(), value, bonuses, title, 0, 9999, isInn ? "buff_inn_1-1" : "buff_music_1-1", count, 3));
        PopUp{.text = "+", .over = hero, .color = {0, 1, 0, 1}, .delay = 0.375f, .isAboveMenus = false}.Show();
    }
}

// No bonus twice.
static void ShareOut(StatChangeBase& effect, float value, const List<std::string>& bonuses, int count, float low, float high) {
    // The draw removes what it has chosen, so it works on a copy; all heroes are given the same
    // list.
    const List<std::string> left = bonuses.Copy();
    for (int i = std::min(std::max(count, 1), left.Count()); i > 0; --i) {
        const int chosen = Random::Whole(0, left.Count());
        // An attribute gets 1 to 3, another bonus 1 to what is left of the value. If a first draw
        // takes 8 out of 8, nothing is left, and the next bonus still gets at least 1.
        const int most = HeroAttribute::IsBonus(left[chosen]) ? 3 : std::max(int(value), 1);
        const auto amount = float(Random::Whole(1, most + 1));
        SetNumber(effect, left[chosen], Clamp(amount, low, high));
        left.RemoveAt(chosen);
        value -= amount;
    }
}

// What it adds to the most that a hero can have is there at once, unless the last one's is still there.
static void Fill(float& points, float& total, float most, float before) {
    // When the maximum rises from 50 to 60, a hero at 45 gains 10 and has 55. One who is already
    // at 58 gains only 2.
    const float added = std::min(most - before, std::max(most - points, 0.f));
    points += added;
    total += added;
}

Routine RandomEffectController::AttachEffect(Handle<Object> hero, Handle<CombatController> fighter, float value, List<std::string> bonuses, std::string title,
                                             int lowClamp, int highClamp, std::string icon, int count, int skillMult) {
    co_await Seconds(0.05f);
    if (!hero || !fighter) co_return;
    const Handle<StatChange> effect = hero->Add<StatChange>();
    effect->attachedTo = hero;
    effect->buffController = Tracker::ST->buffController;
    StatChangeBase& payload = *effect->SB;
    payload.statTimer = value * float(skillMult);
    payload.statChangeTitle = title;
    payload.statModType = icon;
    ShareOut(payload, value, bonuses, count, float(lowClamp), float(highClamp));
    effect->icons.Add(GF::GenerateBuffDebuff(icon.substr(0, icon.rfind('_')), fighter));
    if (fighter->myWeapon) effect->myEnhancer = fighter->myWeapon->Get<StatChange>();
    effect->Created();                              // the first hero's own object may be hidden

    EntityStats& stats = *hero->Get<EntityStats>();
    // Read before Initiate, because Fill needs the old maxima to tell how much the effect has
    // added.
    const float life = stats.maxHP, mana = stats.maxMP;
    effect->Initiate();
    Log::Line("Hp Diff: ", life);
    Log::Line("Mp Diff: ", mana);
    Fill(stats.hitPoints, stats.totalHitPoints, stats.maxHP, life);
    Fill(stats.manaPoints, stats.totalManaPoints, stats.maxMP, mana);
}
