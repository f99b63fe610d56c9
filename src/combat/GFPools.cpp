/*
 * Takes life and mana away and gives them back, moving each total along with its parts. A loss
 * first eats the points lent by effects and worn things, in UseUpLentPoints, and Lower takes the
 * rest from the body's own. Raise leaves lent points alone. Pool names the fields by member
 * pointers, so life and mana share this code. DamageProcessor only computes and changes no points
 * itself.
 */
#include "combat/GFPools.h"
#include "combat/CombatController.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static bool IsMember(EntityStats& stats) { return Party().allCharacterStats.Contains(stats); }

// ---- Losses

namespace {
// One kind of points, and which bonuses lend them.
struct Pool { float EntityStats::*own, EntityStats::*total; float StatChangeBase::*byEffects; float ItemAttributeModifier::*byBonuses; };
}
static const Pool life{&EntityStats::hitPoints, &EntityStats::totalHitPoints, &StatChangeBase::modHitPoints, &ItemAttributeModifier::modHitPoints};
static const Pool mana{&EntityStats::manaPoints, &EntityStats::totalManaPoints, &StatChangeBase::modManaPoints, &ItemAttributeModifier::modManaPoints};

// Whole points only.
static void UseUp(float& lent, float& total, float& loss) {
    // 3.7 lent against a loss of 5 gives 3, leaving 0.7 lent and 2 to bear. A negative bonus gives
    // nothing, as the lower bound is 0.
    const float used = Clamp(TowardZero(lent), 0.f, loss);
    lent -= used;
    total -= used;
    loss -= used;
}

// Effects at work pay first, then things worn. The bonuses themselves are lowered, so what is
// spent stays spent. A loss of 10 against 4 from an effect and 3 from a ring returns 3, and the
// total has already gone down by 7.
static float UseUpLentPoints(EntityStats& stats, const Pool& pool, float loss) {
    float& total = stats.*pool.total;
    const auto useBonuses = [&](const List<Ref<ItemAttributeModifier>>& all) {
        for (const Ref<ItemAttributeModifier>& bonuses : all) if (bonuses) UseUp((*bonuses).*pool.byBonuses, total, loss);
    };
    const auto useEffect = [&](const Ref<StatChangeBase>& change) {
        if (!change) return;
        UseUp((*change).*pool.byEffects, total, loss);
        useBonuses(change->itemAttributeModifiers);
    };
    for (const Handle<StatChange>& change : stats.statChange) if (change) useEffect(change->SB);
    for (const Handle<Object>& worn : stats.myWornEquipment) {
        const Handle<ItemHolder> holder = worn ? worn->Get<ItemHolder>() : nullptr;
        if (!holder || !holder->itemBase) continue;
        useBonuses(holder->itemBase->itemAttributeModifiers);
        for (const Ref<StatChangeBase>& change : holder->itemBase->statChangeBase) useEffect(change);
    }
    return loss;
}

// own and total fall by the same amount, each held between floor and 9999.
static void Lower(EntityStats& stats, const Pool& pool, float loss, float floor) {
    stats.*pool.own = Clamp(stats.*pool.own - loss, floor, 9999.f);
    stats.*pool.total = Clamp(stats.*pool.total - loss, floor, 9999.f);
}

static void CountDamage(EntityStats& stats, int damage) {
    VariableBase& progress = Progress();
    StatTracker& numbers = *progress.statTracker;
    if (IsMember(stats)) {
        numbers.damageTaken += damage;
        if (const Ref<AchievementBase> endurance = Parser::GetAchievementBase(progress.allAchievements, "ACH_TAKE_50000_DAMAGE")) {
            endurance->tallyRecieved = float(numbers.damageTaken);
            if (numbers.damageTaken >= 50000) endurance->CheckTally();
        }
        return;
    }
    const Handle<CombatController> fighter = stats.entityController ? stats.entityController->combatController : nullptr;
    // Somebody without a fighter counts as well; only those summoned by heroes are left out.
    if (!fighter || !fighter->heroSummoned) numbers.damageDealt += damage;
}

float GF::CalcualteHPLoss(EntityStats& entityStats, int damageDealt) {
    const float loss = UseUpLentPoints(entityStats, life, float(damageDealt));
    // What lent points caught isn't counted, but a blow beyond death is: 10 against 3 of own life
    // counts as 10, and 10 is returned.
    CountDamage(entityStats, int(loss));
    // Nobody dies of a lesson but the pupils.
    const bool isSpared = SceneController::sceneController->inTutorial && !Party().partyMembers.Contains(entityStats.object);
    Lower(entityStats, life, loss, isSpared ? 1 : 0);
    return loss;
}

void GF::CalcualteMPLoss(EntityStats& entityStats, int damageDealt) {
    Lower(entityStats, mana, UseUpLentPoints(entityStats, mana, float(damageDealt)), 0);
}

// ---- Gains

static float Raise(EntityStats& stats, const Pool& pool, float amount, float highest) {
    float& own = stats.*pool.own;
    const float before = own;
    // With 10 as the highest, 8 plus 5 becomes 10 and 2 is returned, while 12 stays 12. Unlike
    // Lower, a negative amount can lead below 0.
    own = std::max(std::min(own + amount, std::max(own, highest)), -9999.f);      // whoever has more than that keeps it
    stats.*pool.total += own - before;
    return own - before;
}

void GF::GainLifeAndMana(EntityStats& entityStats, float amountToHeal, float amountToEnergize, bool fillStatBoxes, bool flash) {
    // Asked before Raise, which changes totalHitPoints.
    if (entityStats.entityController && entityStats.entityController->isHero && entityStats.totalHitPoints <= 0)
        ++Progress().statTracker->resuscitations;
    const float healed = Raise(entityStats, life, amountToHeal, entityStats.totalMaxHP);
    const float energized = Raise(entityStats, mana, amountToEnergize, entityStats.totalMaxMP);
    if (!IsMember(entityStats)) return;

    UIState& ui = Shown();
    // Compares what was really gained: 20 life at full life and 5 mana with room for it count as 0
    // and 5, so the second colour flashes.
    if (flash && healed != energized) {
        const int place = Parser::GetHeroNum(Saved()._heroBase, entityStats.object.name);
        ui.BeginFlashCharacterIcon(ui.ui_playerSlots[place], healed > energized ? Color{0, 1, 1, 1} : Color{0, 0, 1, 1}, 10);
    }
    ui.UpdateStatSlider();
    if (fillStatBoxes) ui.Bags().WriteStatBoxes();
}

// ---- Resistance

float GF::DamageProcessor(const EntityStats& defenderES, float damage, std::string_view damageType, std::string_view secondaryDamageType) {
    float left = damage;
    const auto resist = [&](std::string_view type, const char* which) {
        if (type == "None") return;
        const std::string name = "resist" + std::string(type);
        Log::Line(name);
        // Each share is taken from the full damage, not from what the other left: 40 with 25 and
        // 10 percent resisted loses 10 and 4, leaving 26. Halves go to the even side, so 2.5
        // becomes 2. An unknown name resists nothing, and a negative resistance adds damage.
        left -= HalfEven(GetNumber(defenderES, name).value_or(0) / 100 * damage);
        Log::Line(which, left);
    };
    resist(damageType, "Dealing Primary: ");
    resist(secondaryDamageType == "Generic" ? "Magic" : secondaryDamageType, "Dealing Secondary: ");
    return left;
}
