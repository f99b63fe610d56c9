/*
 * Brings a scene up to the present time of the world. GrowPlants ages the stashes in the scene's
 * record, redraws those in view, then trains the hero at each occupied post and moves the slider
 * there. Stashes and posts remember when they were last counted, so a call adds what has passed
 * since. The shop batch stands apart: its lists are emptied and filled first, then a routine works
 * through them over several frames.
 */
#include "platform/Meanwhile.h"
#include "world/SceneController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

static float Now() { return Clock().WorldTime(); }

// ---- What grows back

void SceneController::GrowPlants(float amountToIncrease, bool checkForVisibility) {
    // Without a scene the posts stand still too, though they come from the whole progress and not
    // from this scene.
    if (!thisScene) return;
    SceneBase& record = *thisScene;
    // A record may come without these lists, and the steps below need all three.
    for (List<Ref<StashBase>>* list : {&record.plantStashes, &record.oreStashes, &record.itemStashes}) if (!*list) *list = newList;
    record.plantStashes.RemoveIf([&](const Ref<StashBase>& plant) { return record.oreStashes.Contains(plant); });       // it would grow twice as fast
    for (const List<Ref<StashBase>>& list : {record.plantStashes, record.oreStashes, record.itemStashes}) IncreaseTimersInStashList(list, amountToIncrease);
    GrowInRealTime(checkForVisibility);
    for (const Ref<KioskBase>& post : Progress().allKiosks) {
        if (post->characterAssigned.empty() || post->growthTimerRealtime == 9999) continue;
        Train(*post);
        ShowProgress(*post);
    }
}

// A charm that makes it grow faster is used up by the growth that it brings.
void SceneController::IncreaseTimersInStashList(const List<Ref<StashBase>>& theseStashes, float amountToIncrease) const {
    const float now = Now();
    for (const Ref<StashBase>& stash : theseStashes) {
        // One day since the last count, nothing extra, a multiplier of 2 and 8 days to regrow give
        // 2 days and a growth of 0.25. With no days to regrow the growth is 1, which fills it at
        // once.
        const float days = (now - stash->lastRecordedGlobalTime + amountToIncrease) * stash->timeMultiplier;
        const float growth = stash->daysToRegrow > 0 ? days / stash->daysToRegrow : 1;
        // At that growth a multiplyDecreaser of 1 falls to 0.75. Clamp stops it at exactly 0,
        // which the comparison below relies on. This count has already used the multiplier, so its
        // return to 1 matters from the next one on.
        if (stash->timeMultiplier > 1) stash->multiplyDecreaser = Clamp(stash->multiplyDecreaser - Clamp(growth, 0.f, 1.f), 0.f, 1.f);
        if (stash->multiplyDecreaser == 0) stash->timeMultiplier = 1;
        stash->growthTimer = Clamp(stash->growthTimer + growth, 0.f, 1.f);
        // The extra amount is not part of this time, so a second call that passes it adds it
        // again.
        stash->lastRecordedGlobalTime = now;
    }
}

// Some grow only while the game is played, as their countdown shows.
void SceneController::GrowInRealTime(bool checkForVisibility) const {
    for (const Handle<StashController>& stash : nearbyStashController.Copy()) {
        if (!stash) continue;
        StashBase& record = *stash->stashBase;
        if (record.hoursToRegrowRealtime != 0 && record.countdownTimer > 0) {
            // Reckoned afresh and not added up, so repeated calls do no harm: 5400 seconds are 1.5
            // hours, and with 3 hours to regrow the timer stands at 0.5.
            const double hours = (Clock().playTime - double(record.lastRecordedPlayTime)) / 3600;
            record.growthTimerRealtime = Clamp(float(hours) / record.hoursToRegrowRealtime, 0.f, 1.f);
        }
        stash->SetSprite(checkForVisibility);
    }
}

// ---- Who trains

static void Announce(const HeroBase& hero, const KioskBase& post) {
    const std::string skill = LocalizationHelper::GetSkillName(post.mySkillName, post.mySkillDisplayName);
    Variables().ShowAlertText(LocalizationHelper::GetPopUpMessage("KioskSkillLeveled", "{0} leveled {1}", {hero.ShownName(), skill}), {0, 1, 1, 1}, 3);
}

// One level at a time; the rest of the time counts for the next.
void SceneController::Train(KioskBase& post) const {
    const float now = Now(), needed = post.neededForAdvancement;
    // Reads the old time and stores the new one together, so no stretch counts twice. Time gathers
    // even if no hero is found below.
    post.growthTimerRealtime += now - std::exchange(post.lastRecordedGlobalTime, now);
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, post.characterAssigned);
    if (!hero || needed <= 0 || post.growthTimerRealtime < needed) return;
    // A timer of 12 with 5 needed keeps 7, and the next level waits for another call.
    post.growthTimerRealtime -= needed;
    Announce(*hero, post);

    Leveler& leveler = *Tracker::ST->leveler;
    // A totalMND of 20 gives 2; the floor of 1 keeps the divisor above zero. With 4 needed, a
    // skill gets 4 * 5 / 2 = 10.
    const float mind = std::max(hero->totalMND, 1.f) / 10;
    const int skill = Named::LastIndex(hero->mySkills, &SkillBase::skillName, post.mySkillName), spell = Named::LastIndex(hero->mySpells, &SpellBase::skillName, post.mySkillName);
    if (skill >= 0) leveler.UpdateSkillLVL_HB(*hero, post.mySkillName, true, needed * 5 / mind, skill, false);
    else if (spell >= 0) {
        leveler.UpdateAbilityLVL_HB(*hero, post.mySkillName, true, needed / mind * 2, spell, true);
        SpellBase& learned = *hero->mySpells[spell];
        learned.percentLearned += needed * 3 * mind / 100;
        if (learned.percentLearned >= 1) learned.isLearned = true;
    }
    partyController->AdvanceNeededForSkill(hero, post, skill >= 0);
}

void SceneController::ShowProgress(const KioskBase& post) const {
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, post.characterAssigned);
    for (const Handle<KioskController>& here : allKiosks) {
        if (!hero || !here || &*here->kioskBase != &post || !here->mySlider) continue;
        const List<float> level = Tracker::ST->leveler->AmountToNexAbilitytLVL_HB(*hero, here->skillToAdvance);
        const float begins = level[0], ends = level[1], progress = level[4];
        // From 100 to 200, with progress at 130 and 20 on the timer, the slider stands at 0.5. The
        // test before it keeps the divisor above zero.
        if (ends > begins) here->mySlider->SetValue((progress - begins + post.growthTimerRealtime) / (ends - begins));
    }
}

// ---- Shops

void SceneController::ForgetShopBatch() {
    shopCToGenerateFrom.Clear();
    statsToGenerateFrom.Clear();
    shopsToGenerateFrom.Clear();
    itemsToGenerate.Clear();
}

void SceneController::StartBatchShopGeneration() { Run(BatchShopGenerateIE()); }

Routine SceneController::BatchShopGenerateIE() {
    const Meanwhile generates(*this, &SceneController::generatingItems);
    // The routine lasts over many frames, so it works on copies that a new batch cannot empty
    // under it. Both lists go by the same index: items[i] is for shops[i].
    const List<Handle<ShopController>> shops = shopCToGenerateFrom.Copy();
    const List<std::string> items = itemsToGenerate.Copy();
    for (int i = 0; i < shops.Count(); ++i) {
        // A shop stands here once for each of its items; IndexOf finds the first place, so it is
        // tidied once, before anything new is made.
        if (!shops[i] || shops.IndexOf(shops[i]) != i) continue;
        shops[i]->CheckForExtraUniques();
        shops[i]->CheckToRemoveOldItems();
    }
    for (int i = 0; i < shops.Count(); ++i) {
        // Tested again, as a shop may vanish between frames.
        if (!shops[i] || shops[i]->isGenerating) continue;
        if (shops[i]->MakeItem(items[i])) co_await EndOfFrame;
    }
}
