#include "ui/BattleNews.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(BattleNews);

static Handle<CombatController> PointedAt(const CombatCycler& battle) {
    const bool byFrame = Tracker::ST->uiJoystickController->IsPlayedByButtons();
    if (byFrame && Tracker::ST->buttonHighlighter->myTarget) return {};             // it is on a button
    if (!byFrame && Interface::IsPointerOver()) return {};
    const Vec2 tile = byFrame ? battle.controllerPosXY : battle.mousePosXY;
    for (const Handle<CombatController>& fighter : battle.allCombatController)
        if (fighter && !fighter->isDead && !fighter->fled && !fighter->hidden && HalfEven(Vec2(fighter->object.Position())) == tile) return fighter;
    return {};
}

// How well a monster is, only those can tell who know its kind, or have revealed it.
static std::string Describe(const CombatController& fighter) {
    const EntityStats& stats = *fighter.entityStats;
    const bool isOfParty = Party().partyMembers.Contains(fighter.object);
    const std::string name = isOfParty ? stats.displayName : LocalizationHelper::GetEntityNames(stats.displayName, "EntityNames_Main");
    const Ref<MonsterBase> page = isOfParty ? nullptr : Parser::GetMonsterBase(fighter.featController->myPrefabName);
    if (!isOfParty && !(page && page->knowHP) && !(fighter.mySlider && fighter.mySlider->object.IsActive())) return name;
    return name + "     " + NumberText(stats.totalHitPoints) + " / " + NumberText(std::max(stats.totalHitPoints, stats.totalMaxHP));
}

void BattleNews::AfterUpdate() {
    if (!SceneController::sceneController || !Tracker::ST->messageQueuer) return;
    const std::string deed = LatestDeed();          // also between battles: what is old then is no news in the next
    const Handle<CombatCycler> battle = Scene().combatCycler;
    const bool isQuiet = battle && battle->roundBegun && !battle->roundOverPreEmpt && !Shown().screenIsCoveredByMenu && !IsOn(Shown().actionPanel) &&
                         Preferences::GetFloat("CombatText", 1) != 0;
    const Handle<CombatController> fighter = isQuiet ? PointedAt(*battle) : nullptr;
    if (isQuiet) text->text = fighter ? Describe(*fighter) : deed;
    panel->SetActive(isQuiet && !text->text.empty());
}

std::string BattleNews::LatestDeed() {
    constexpr float seconds = 4;
    const List<std::string>& log = Tracker::ST->messageQueuer->logBook;
    age_ = std::exchange(told_, log.Count()) == log.Count() ? age_ + Time::frame : 0;
    return log.IsEmpty() || age_ > seconds ? "" : log.Last();
}
