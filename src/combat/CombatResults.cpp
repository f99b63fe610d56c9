/*
 * Winds up a battle in one coroutine, CombatResolution: it closes the controls, stops the fight
 * and its effects, rewards the heroes, tells the news and opens the results. A Gain record carries
 * the training divisor, the experience of each hero and whether anybody rose a level from step to
 * step. The battle's roundOverPreEmpt keeps the routine from running twice. The steps depend on
 * their order: experience is worked out before it is handed out, and the alerts are closed before
 * the results open.
 */
#include "combat/BattleEnd.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/AbilityBase.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraShake.h"
#include "presentation/CircleProjector.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(BattleEnd);

CombatCycler& BattleEnd::Battle() const { return *Get<CombatCycler>(); }

Routine BattleEnd::CombatResolution() {
    CombatCycler& battle = Battle();
    if (battle.roundOverPreEmpt) co_return;
    CloseInterface();
    // Set before the first wait, so a second call in the meantime leaves at once.
    battle.roundOverPreEmpt = true;
    co_await EndOfFrame;

    GameVariables& game = Variables();
    Gain gain;
    // Reads the flag and clears it in one step, so that the next battle is not taken for training.
    // The 4 divides the experience later on.
    if (std::exchange(game.combatTraining, false)) gain.trainingValue = 4;
    StopFight();
    battle.deadEnemiesList.RemoveIf([](const Handle<Object>& fallen) { return fallen && fallen->Get<CombatController>()->heroSummoned; });        // nobody loots its own helpers
    EndEffects();
    EndPoses();
    // Must precede the rewards, which hand this amount to each hero.
    gain.experience = ExperienceOfEach(gain.trainingValue);
    // The messages of the fight are set aside while Reward runs and are put back behind whatever
    // it queued.
    const List<std::string> duringFight = battle.messageQueuer->messageQueue.Copy();
    battle.messageQueuer->messageQueue.Clear();                    // new levels are told first
    for (int i = 0; i < battle.partyController->partyMembers.Count(); ++i) Reward(i, gain);
    CountFlight();
    for (const Handle<CombatController>& fighter : battle.allCombatController) if (fighter) fighter->SetEnabled(false);
    AddNewEnemiesToLore();
    battle.messageQueuer->messageQueue.AddAll(duringFight);
    if (gain.hasNewLevel) {
        Sounds().Play(Cues::greatThingHappens);
        CameraShake::Shake(2, 0.075f);
    }
    // Grows with the length of the fight: a lvlDiffMod of 0.05 over 6 rounds adds 0.3 + 0.1 = 0.4.
    game.myVariables->tiredness += battle.lvlDiffMod * float(battle.roundsPassed) + 0.1f;
    co_await Seconds(1.75f);

    if (gain.hasNewLevel) Sounds().Play(Cues::levelIsGained);
    co_await Seconds(gain.hasNewLevel ? 2 : 0.25f);

    Shown().ResetTurnOutliners();
    for (const std::string& alert : battle.endAlerts) if (OpenEndAlert(alert)) co_await Seconds(0.01f);        // the world stands until it is closed
    FitMessageLog();
    co_await Seconds(0.25f);

    OpenResults(gain.trainingValue);
    co_await EndOfFrame;
    CloseFight(gain.experience);
    // Only a victory has this parade; after a flight or a defeat the routine goes straight on to
    // the torch.
    if (!game.justFled && !game.allDied) {
        const Routine parade = ParadeFallen(gain.experience);
        co_await parade;
    }
    PutOutTorch();
    for (const Handle<CombatController>& hero : battle.partyController->allCharacterCC) if (hero->behindSomethingSR) hero->behindSomethingSR->object.SetActive(false);
    // Cleared for the next battle, at the very end, so the steps before can still read it.
    game.ambushed = false;
}

// ---- The fight stops

void BattleEnd::CloseInterface() const {
    CombatCycler& battle = Battle();
    UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    const Tracker& all = **Tracker::ST;
    battle.combatCycler.Stop();
    shown.Bags().ClearCombatSlots();
    // The button gets its normal picture back only if the battle has one stored.
    if (battle.infoButtonNormal && shown.combatTooltipButton) shown.combatTooltipButton->Get<Image>()->sprite = battle.infoButtonNormal;
    for (const Handle<Object>& thing : {all.floatingToolTip, all.floatingToolTip2, controls.actionPanel, shown.tooltipButton}) Show(thing, false);
    if (all.toolTipItemHighlighter) all.toolTipItemHighlighter->Destroy();
    if (controls.combatSummonButton) controls.combatSummonButton->Get<Button>()->interactable = false;
    if (shown.loreDropdown) shown.loreDropdown->interactable = false;
    // Any scene with "intro" in its name asks for a save, whatever else the name holds.
    if (SceneController::sceneController->sceneName.find("intro") != std::string::npos) battle.database->forceAutoSave = true;
    if (shown.skillAbilitySpellButtonHolder) shown.skillAbilitySpellButtonHolder->DestroyChildren();
    for (const Handle<CircleProjector>& ring : {all.gameVariables->rangeRing, all.gameVariables->rangeRingInner}) if (ring) ring->object.SetActive(false);
}

void BattleEnd::StopFight() {
    CombatCycler& battle = Battle();
    UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (shown.Bags().combatTakeButton) shown.Bags().combatTakeButton->interactable = false;
    battle.buffController->statList.RemoveIf([](const Handle<StatChange>& it) { return !it; });
    battle.combatAbilities->DisableOutliners(true);
    Tracker::ST->testPather->timeOutLimit = 40;
    battle.turnEndAssesser.Stop();
    if (battle.turnCycleHighlighter) battle.turnCycleHighlighter->Destroy();
    // From here on nobody has the turn, so later steps must not reach for a current fighter.
    battle.currentEntityController = {};
    battle.currentEntity = {};
    battle.victoryTaunt = battle.actionInProgress = true;
    shown.quickSlotStatus = false;
    for (const Handle<Object>& button : {controls.gridButton, controls.fleeButton, controls.skipTurnButton, controls.delayTurnButton, controls.autoTurnButton, controls.movementDisplay}) Show(button, false);
    // Goes from the last child down to the second, so that removing one cannot shift those still
    // to come. The first child stays.
    if (const Handle<Object> order = controls.turnOrderHolder) for (int i = order->ChildCount() - 1; i > 0; --i) order->Child(i)->Destroy();

    const GameVariables& game = Variables();
    bool stands = false;
    // One standing hero is enough to keep the usual fanfare. An empty heroesList counts as nobody
    // standing.
    for (const Handle<Object>& hero : battle.heroesList) stands |= hero->Get<EntityStats>()->Stands();
    SoundController& sounds = Sounds();
    // The clip has to be exchanged before PlayFanfare is called. Without a third entry in
    // battleAlerts the present one stays.
    if (!stands && sounds.battleAlerts.Count() > 2) battle.musicController->fanfareClip = sounds.battleAlerts[2];
    // Those who fled hear no fanfare, unless everybody died as well.
    if (!game.justFled || game.allDied) battle.musicController->PlayFanfare();
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    choice.object.SetActive(false);
    choice.choiceActive = false;
}

// Flames, bonds and silence end with the battle; other effects may outlast it.
static void EndWithBattle(StatChange& change) {
    // These four are marked whatever their own setting was; the names must match in full. The test
    // below then also ends other effects that carry the mark.
    for (const char* effect : {"on_fire_1-1", "mana_fire_1-1", "constricted_1-1", "silenced_1-1"}) if (change.SB->effectName == effect) change.clearAtEndOfCombat = true;
    if (change.clearAtEndOfCombat) change.ReturnStatsToNormal();
}

void BattleEnd::EndEffects() const {
    CombatCycler& battle = Battle();
    for (const Handle<CombatController>& fighter : battle.allCombatController)
        if (fighter) for (const Handle<StatChange>& change : fighter->entityStats->statChange) if (change) change->cycleOnCaster = false;

    const List<Handle<StatChange>>& everywhere = Variables().globalStatChangesList;
    // Emptied handles go first; the walk then uses a copy, so an effect that leaves the list while
    // it ends cannot upset the indices.
    everywhere.RemoveIf([](const Handle<StatChange>& it) { return !it; });
    const List<Handle<StatChange>> changes = everywhere.Copy();
    for (int i = changes.Count() - 1; i >= 0; --i) {
        if (!changes[i]) continue;
        // An effect that outlasts the battle must not keep a handle to it.
        changes[i]->combatCycler = {};
        EndWithBattle(*changes[i]);
    }
    // The heroes' own lists are walked as well, which also reaches effects that are not in the
    // global one.
    for (int i = battle.partyController->allCharacterStats.Count() - 1; i >= 0; --i) {
        const List<Handle<StatChange>> own = battle.partyController->allCharacterStats[i]->statChange.Copy();
        for (int k = own.Count() - 1; k >= 0; --k) if (own[k]) EndWithBattle(*own[k]);
    }
}

void BattleEnd::EndPoses() const {
    for (const Handle<CombatController>& hero : Battle().partyController->allCharacterCC) {
        EntityController& body = *hero->entityController;
        // Has to come before InitialTaunt, or it would switch off the pose that the living are
        // given there.
        hero->TurnOffAllAnimations();
        hero->anim->SetBool(ParameterIds::constantlyIdling, false);
        hero->isAttacking = false;
        if (!hero->isDead) hero->InitialTaunt();
        hero->anim->speed = 0.5f;
        body.inCombat = false;
        if (body.myCollider) body.myCollider->SetEnabled(true);
        if (body.myAudioSource) Battle().partyController->SetSoundBlend(*body.myAudioSource, 1);
    }
}

// ---- What it was worth

float BattleEnd::ExperienceOfEach(int trainingValue) const {
    // Shares the sum among the heroes who are not incapacitated: 300 among 4 with 1 of them out
    // gives 100 each, and 25 in training. With nobody left it gives 0 instead of dividing by zero.
    // trainingValue must not be 0; Gain starts it at 1.
    CombatCycler& battle = Battle();
    const int heroes = battle.heroesList.Count() - battle.incapacitatedHeroesList.Count();
    return heroes > 0 ? HalfEven(battle.experienceAccumulation / float(heroes) / float(trainingValue)) : 0;
}

// The index serves partyMembers and allCharacterCC alike, so both lists must keep the same order.
// The fighter is reset for the next battle before its experience is looked at, so one that earns
// nothing is reset too.
void BattleEnd::Reward(int member, Gain& gain) {
    CombatCycler& battle = Battle();
    CombatController& fighter = *battle.partyController->allCharacterCC[member];
    const Handle<Object> hero = battle.partyController->partyMembers[member];
    if (fighter.behindSomethingSR) fighter.behindSomethingSR->object.SetActive(false);
    // Whoever was dead when the battle began gets neither the reset nor experience.
    if (battle.heoroesStartedDead.Contains(hero)) return;
    fighter.checkedIn = false;
    fighter.iveBeenActivatedAlready = true;
    fighter.moveLimit = 100;
    fighter.numberOfActionsLeft = fighter.entityStats->numberOfActions;
    hero->SetParent(battle.partyManager);
    // UpdateLVL is called only for a fighter who is present, and its true means that a level was
    // gained.
    if (!fighter.IsPresent() || !battle.leveler->UpdateLVL(hero, gain.experience, false)) return;
    gain.hasNewLevel = true;
    CelebrateLevel(member);
}

void BattleEnd::CelebrateLevel(int member) {
    const Handle<Object> hero = Battle().partyController->partyMembers[member];
    Content::Template("Prefabs/Effects/lvl_up_1-1")->Copy(Vec3(Vec2(hero->Position()), 10));
    const Handle<CombatController> fighter = Battle().partyController->allCharacterCC[member];
    Run(GF::ActivateOutlineFlash(0, fighter, fighter->entityController->outlinerSpriteRenderer, {1, 1, 1, 1}, 10, 1, 2, true, true, 3, 1, 0));
    Run(PopUp{.text = LocalizationHelper::GetPopUp("Level Up!", "PopUps_Main"), .over = hero, .offset = {0, 0.25f},
        .color = {0, 1, 0, 1}, .outline = {0, 0, 0, 0.99f}, .delay = 1.5f, .isAboveMenus = false, .kind = PopUp::Word}.Rise());
}

// One flight, however many ran.
void BattleEnd::CountFlight() const {
    CombatCycler& battle = Battle();
    bool hasFled = false;
    // The exchange runs for each hero who did not start dead, even after one flight is found,
    // because |= does not stop early. So three who fled have their flags cleared and add one to
    // timesFled.
    for (int i = 0; i < battle.partyController->partyMembers.Count(); ++i)
        if (!battle.heoroesStartedDead.Contains(battle.partyController->partyMembers[i])) hasFled |= std::exchange(battle.partyController->allCharacterCC[i]->fled, false);
    if (!hasFled) return;
    const VariableBase& progress = Progress();
    const int flights = ++progress.statTracker->timesFled;
    // The achievement is given the new total, not one more step, so it follows the statistic.
    if (const Ref<AchievementBase> coward = Parser::GetAchievementBase(progress.allAchievements, "ACH_FLEE_50_TIMES")) coward->tallyRecieved = float(flights);
}

// ---- What was learned

namespace {
// One row for each kind of news. `kind` is matched with the second part of an alert; `ofSpell`
// chooses the list in which the skill is looked up and the colour of its name.
struct News { std::string_view kind; const char* key; const char* english; bool ofSpell; };
constexpr News allNews[] = {
    {"Mastered",  "MasteredAlert",  "{0} Mastered {1}",  false},
    {"Memorized", "MemorizedAlert", "{0} Memorized {1}", true},
    {"Unlocked1", "UnlockedAlert",  "{0} Unlocked {1}",  true},
    {"Unlocked2", "UnlockedAlert",  "{0} Unlocked {1}",  false},
};
}

// An alert has three parts: the hero's shown name, the kind of news and the skill. With fewer
// parts, an unknown hero or a skill the hero does not have, it returns false, and the caller goes
// on without a pause.
bool BattleEnd::OpenEndAlert(const std::string& alert) const {
    CombatCycler& battle = Battle();
    const auto parts = Parts(alert);
    if (parts.size() < 3) return false;
    const std::string name(parts[0]), skillName(parts[2]);
    int place = -1;
    // The index found among the heroes of the database is used for the party's stats too, so both
    // lists must run in the same order. If two share a name, the last one counts.
    for (int i = 0; i < battle.database->_heroBase.Count(); ++i) if (battle.database->_heroBase[i]->ShownName() == name) place = i;
    if (place < 0 || place >= battle.partyController->allCharacterStats.Count()) return false;
    const SkillsHolder& skills = *battle.partyController->allCharacterStats[place]->skillsHolder;

    std::string text;
    const auto news = std::ranges::find_if(allNews, [&](const News& it) { return parts[1] == it.kind; });
    if (news != std::end(allNews)) {
        Ref<SkillBase> skill;
        if (news->ofSpell) skill = Parser::GetSpellBase(skills.mySpells, skillName);
        else skill = Parser::GetAbilityBase(skills.myAbilities, skillName);
        if (!skill) return false;
        const std::string shownSkill = LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main");
        text = LocalizationHelper::GetPopUpMessage(news->key, news->english, {"<color=#000637>" + name + "</color>",
                                                   (news->ofSpell ? "<color=#A22F95>" : "<color=#004DC6>") + shownSkill + "</color>"});
    }
    // The icon is found by the skill's internal name, not by the translated one shown in the text.
    Shown().alertController->OpenAlert(text, 0, false, "", true, false, false, Content::Load<::Sprite>("Abilities/" + skillName), false);
    return true;
}

// As high as its lines, which stay where they are.
void BattleEnd::FitMessageLog() const {
    const Handle<Element> log = Battle().messageQueuer->messageHolder ? Battle().messageQueuer->messageHolder->Get<Element>() : nullptr;
    if (!log || log->object.ChildCount() == 0) return;
    const List<Handle<Object>> lines = log->object.Children();
    std::vector<Vec3> places;
    // Places in the world are noted before the log changes its size, since its children may move
    // along with it.
    for (const Handle<Object>& line : lines) places.push_back(line->Position());
    log->SetSize({log->Width(), 1});
    // The height is the distance from the first line to the last: lines at -10 and -130 make it
    // 120.
    log->SetSize({log->Width(), lines[0]->Get<Element>()->anchoredPosition.y - lines.Last()->Get<Element>()->anchoredPosition.y});
    for (int i = 0; i < lines.Count(); ++i) lines[i]->SetPosition(places[std::size_t(i)]);
}
