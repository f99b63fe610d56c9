/*
 * Fills one line of text in a battle: either about the fighter the player points at, or the latest
 * entry of the log for a few seconds. AfterUpdate puts it together from the other functions:
 * PointedAt finds the fighter, Describe gives name and life, ChanceAgainst the chance to hit or
 * what prevents it, and StatesOf or HowToAim the rest. LatestDeed must run first, since its age_
 * tells AfterUpdate whether news has just come in. LeadsNearer keeps its last answer, because a
 * search for a way is costly.
 */
#include "ui/BattleNews.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GFStatusIcons.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonNames.h"
#include "input/UIJoystickController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Collider.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(BattleNews);

static Handle<CombatController> PointedAt(const CombatCycler& battle) {
    // Played by buttons, the highlighter's frame takes the place of the pointer. Either way the
    // interface comes first: a framed button, or a pointer over the interface, means that nobody
    // on the field is pointed at.
    const bool byFrame = Tracker::ST->uiJoystickController->IsPlayedByButtons();
    if (const Handle<Object> framed = Tracker::ST->buttonHighlighter->myTarget; byFrame && framed && Element::Of(*framed)) return {};           // a button
    if (!byFrame && Interface::IsPointerOver()) return {};
    const Handle<CombatController> fighter = battle.FighterAt(byFrame ? Tracker::ST->buttonHighlighter->object.Position() : Vec3(Input::Pointer()));
    return fighter && !fighter->isDead ? fighter : nullptr;
}

// How well a monster is, only those can tell who know its kind, or have revealed it.
static std::string Describe(const CombatController& fighter) {
    const EntityStats& stats = *fighter.entityStats;
    const bool isOfParty = Party().partyMembers.Contains(fighter.object);
    const std::string name = isOfParty ? stats.displayName : LocalizationHelper::GetEntityNames(stats.displayName, "EntityNames_Main");
    const Ref<MonsterBase> page = isOfParty ? nullptr : Parser::GetMonsterBase(fighter.featController->myPrefabName);
    // For a monster, knowHP on its page or a visible bar over it is enough. Members of the party
    // skip this test.
    if (!isOfParty && !(page && page->knowHP) && !(fighter.mySlider && fighter.mySlider->object.IsActive()))
        return name + "     " + LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Life_not_known", "(life not known yet)");
    // The maximum is raised to the present life if that is higher: 25 of 20 reads "25 / 25".
    return name + "     " + NumberText(stats.totalHitPoints) + " / " + NumberText(std::max(stats.totalHitPoints, stats.totalMaxHP));
}

// What the small pictures over it stand for, with the rounds that are left. Traits, wounds and what a pack lends stay.
static std::string StatesOf(const CombatController& fighter) {
    std::string all;
    const auto add = [&](const List<Handle<StatChange>>& effects) {
        for (const Handle<StatChange>& effect : effects) {
            const std::string name = effect && !effect->SB->permanent ? GF::NameOfState(*effect) : "";
            // A name that is already in the line is not added again, so two poisons of the same
            // name appear once, with the rounds of the first. Permanent effects were given an
            // empty name above and drop out here as well.
            if (name.empty() || all.find(name) != all.npos) continue;
            constexpr float untilHealed = 99;
            const float turns = std::ceil(effect->SB->statTimer);
            // Rounds are rounded up, so 2.3 reads as 3. The name stands alone at 0 or less, from
            // 99 on, and for an effect that counts its caster's turns when there is no caster.
            const bool passes = turns > 0 && turns < untilHealed && (effect->caster || !effect->cycleOnCaster);
            all += (all.empty() ? "     " : ", ") + (passes ? LocalizationHelper::Say("State_Format", "{0} ({1} {1:turn|turns})", {name, turns}) : name);
        }
    };
    add(fighter.entityStats->statChange);
    if (fighter.weaponHolder) add(fighter.weaponHolder->statChange);
    return all;
}

// From here, or from where its steps lead. Some abilities walk nowhere, others wait for another press afterwards.
const char* BattleNews::WhyNot(const CombatCycler& battle, const CombatController& fighter) {
    // Null means that nothing prevents the attack. Otherwise the English text comes back, and
    // ChanceAgainst uses it to look up the translation, so the wording here has to match the texts
    // under PopUps_Main.
    const CombatController& acting = *battle.currentEntityController;
    const Vec2 target = fighter.Tile();
    bool isNearEnough = false;
    const auto reaches = [&](Vec2 from) {
        const float way = Distance(from, target);
        if (way < battle.minRange || way > battle.maxRange) return false;
        // Noted before the line of sight is tested, so that the end can tell the two failures
        // apart. With a range of 1 to 5, a target 3 away behind a wall gives "Something is in the
        // way", one that is 7 away from every place tried gives "Out of range".
        isNearEnough = true;
        return !Physics::IsBlocked(from, target, acting.entityController->attackMask);
    };
    if (reaches(acting.Tile())) return nullptr;
    if (acting.moveLimit >= 1 && !battle.actionInProgress) {
        // A plain attack from a tile within reach counts as possible and yields no reason. A named
        // ability first has to walk there, and the player is told so.
        for (const Vec2& tile : battle.availableMoves) if (reaches(tile)) return battle.activeAbilityName.empty() ? nullptr : "Walks there first";
        if (LeadsNearer(battle, fighter)) return "Only walks nearer";
    }
    return isNearEnough ? "Something is in the way" : "Out of range";
}

// The way is sought once, not in every frame in which somebody points there.
bool BattleNews::LeadsNearer(const CombatCycler& battle, const CombatController& fighter) {
    // The answer holds for one turn, the two tiles and the range. If one of these differs from the
    // last time, the way is sought again.
    const Way way{battle.turnNumber, battle.currentEntityController->Tile(), fighter.Tile(), battle.maxRange};
    if (!(way == way_)) {
        way_ = way;
        leadsNearer_ = battle.Get<AutomaticTurns>()->FindOpenTile(fighter.object) != CombatCalculator::noTile;
    }
    return leadsNearer_;
}

// Only weapons can miss.
std::string BattleNews::ChanceAgainst(const CombatCycler& battle, const CombatController& fighter) {
    const Handle<CombatController> acting = battle.currentEntityController;
    if (!acting || acting->onAuto || !battle.heroesList.Contains(acting->object)) return "";
    const bool usesWeapon = battle.activeAbilityName.empty() || battle.attackAbility;
    // A weapon concerns enemies only. Other skills may be aimed at anybody, but there is something
    // to say only while they wait for a target.
    if (usesWeapon ? !battle.enemiesList.Contains(fighter.object) : !battle.combatAbilities->WaitsForAnswer()) return "";
    // A reason takes the place of the chance, so the two do not appear together.
    if (const char* why = usesWeapon ? WhyNot(battle, fighter) : battle.combatAbilities->WhyNotOffered(fighter.object)) return "     " + LocalizationHelper::GetPopUp(why, "PopUps_Main");
    if (!usesWeapon) return "";
    const std::string title = LocalizationHelper::Say("Chance_To_Hit", "To Hit");
    return "     " + title + " " + NumberText(battle.combatCalculator->ChanceToHit(*acting, fighter)) + "%";
}

// A quick press throws it among one's own people. Whoever holds it sees them, and may think better of it.
static std::string HowToAim(const CombatCycler& battle, const CombatController& fighter) {
    const Ref<AbilityBase> chosen = battle.currentEntityController && battle.combatAbilities->WaitsForAnswer() ? battle.combatAbilities->ChosenSkill() : nullptr;
    if (!chosen || !chosen->hasAOEHighlight) return "";
    const auto say = [](const char* english) { return "     " + ButtonNames::FillIn(LocalizationHelper::GetPopUp(english, "PopUps_Main")); };
    const SpellBase* spell = dynamic_cast<const SpellBase*>(chosen.OrNull());
    const bool mustFly = spell && spell->maxRange > 0 && spell->lineOfSight;             // the others reach every place
    // With a maxRange of 6 and a modSpellRange of 2, a target 8 away can still be reached and one
    // at 8.5 is out of range.
    if (mustFly && Distance(battle.currentEntityController->Tile(), fighter.Tile()) > battle.maxRange + battle.currentEntityStats->modSpellRange) return say("Out of range");
    return say(battle.waitingToReleasePhase2 ? "Let go to do it, {back} takes it back" : "Hold to see whom it reaches");
}

void BattleNews::AfterUpdate() {
    if (!SceneController::sceneController || !Tracker::ST->messageQueuer) return;
    const std::string deed = LatestDeed();          // also between battles: what is old then is no news in the next
    const Handle<CombatCycler> battle = Scene().combatCycler;
    const bool isOpen = battle && battle->roundBegun && !battle->roundOverPreEmpt && !Shown().screenIsCoveredByMenu && SettingsController::IsOn("CombatText");
    const Handle<CombatController> fighter = isOpen ? PointedAt(*battle) : nullptr;
    // An age of 0 marks the frame in which news came in, and whoever is pointed at then is taken
    // as the one it is about. While the pointer rests there, the news stays readable. Once it
    // moves off, struck_ is emptied, and pointing there again describes the fighter at once, even
    // within the four seconds.
    if (age_ == 0) struck_ = fighter;
    else if (!(fighter == struck_)) struck_ = {};
    if (fighter && (deed.empty() || !(fighter == struck_))) {
        const std::string action = !battle->accurateAbilityName.empty() && !battle->activeAbilityName.empty() ? "<color=#FFE017>" + battle->accurateAbilityName + ":     </color>" : "";
        const std::string area = HowToAim(*battle, *fighter);       // there is no room for both
        text->text = action + Describe(*fighter) + ChanceAgainst(*battle, *fighter) + (area.empty() ? StatesOf(*fighter) : area);
        Show(Shown().InBattle().actionPanel, false);           // it asks for a target, and here is one
    } else text->text = deed;
    // The two panels do not show together. Where a fighter was described, actionPanel has just
    // been hidden, so this one can appear in the same frame.
    panel->SetActive(isOpen && !IsOn(Shown().InBattle().actionPanel) && !text->text.empty());
}

std::string BattleNews::LatestDeed() {
    constexpr float seconds = 4;
    const List<std::string>& log = Tracker::ST->messageQueuer->logBook;
    // Added before the reset below, so that fresh news leaves here with an age of exactly 0, which
    // AfterUpdate looks for.
    age_ += Time::frame;
    // The new count is stored in any case and the old one compared. With told_ at 5 and 7 entries
    // in the log, only the seventh is told. If the log has become shorter, told_ follows it down
    // and nothing counts as news.
    if (std::exchange(told_, log.Count()) < log.Count()) {
        deed_ = log.Last();
        age_ = 0;
    }
    return age_ > seconds ? "" : deed_;
}
