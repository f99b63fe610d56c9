/*
 * Runs the camp's clock, from the choice of a rest to its end. Each way to rest fills a `Plan`,
 * `Begin` turns it into one mode flag, a pace and a limit, and `Update` adds time each frame until
 * the limit or the mode's own condition is met; `StopAdvance` then puts buttons, poses and world
 * speed back. Time is counted in days, so an hour is a fraction. Paid days at an inn go another
 * way: `PassDays` adds them in one leap behind a dark screen and calls `StopAdvance` only to tidy
 * up.
 */
#include "presentation/TimeController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "exploration/RandomEffectController.h"
#include "input/ButtonHighlighter.h"
#include "input/KeyMapperController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Interface.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"
#include "ui/ScreenFade.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnController.h"
#include "world/SpawnEntites.h"
#include <cmath>

DESCRIBE(TimeController, AdvanceTime, AdvanceTime2X, AdvanceTime1H, AdvanceTime2H, AdvanceTime4H, AdvanceTime8H, AdvanceTime12H, AdvanceTime24H, RestUntilNight,
         RestUntilMorning, RestUntilMoonRise, RestUntilMoonSet, RestUntilHealed, AdvanceTimeXDays, StopAdvance, SpeedUpTime);


// Also false while no scene is set, so callers need no test of their own.
static bool IsInn() { return Scene().thisScene && Scene().thisScene->m_CampStatus == SceneBase::CampStatus::Inn; }

// Rows may be shorter than the places asked for. Past the end this gives an empty handle, which
// `Focus` ignores; the place itself must not be negative.
static Handle<Object> Button(const List<Handle<Object>>& row, int place) { return place < row.Count() ? row[place] : Handle<Object>(); }

static void Focus(const Handle<Object>& button) {
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!frame || !button) return;
    // The old target is taken out in the same step as the new one goes in, because its tooltip
    // still has a pending hover to cancel. Focusing the same button again cancels nothing.
    const Handle<Object> before = std::exchange(frame->myTarget, button);
    if (const Handle<TooltipController> note = before && before != button ? before->Get<TooltipController>() : nullptr) note->CancelPressHover();
    frame->AdaptToObjectSize(button, true);
}

static void SetPace(float scale) {
    Scene().campingTimeSpeed = scale;
    Shown().SetWorldSpeed();
}

// ---- Ways to rest

struct TimeController::Plan {
    // Names the flag to raise, as a pointer to member, so that `Begin` can treat every way to rest
    // alike.
    bool TimeController::*mode;
    float scale;                            // of the world's time
    // Together these give pace and limit. Four hours at 4 seconds each run at `increment / 4` days
    // a second up to `4 * increment`, which takes 16 seconds as `Time::frame` counts them. Zero
    // hours means that something else ends the rest.
    float secondsAnHour = 0, hours = 0;     // when hours are counted
    bool sleeps = true, canBeStopped = true;
    // The place of the button that stays as it is while the others are hidden; -1 spares none.
    int buttonLeft = -1;
};

// Has no hours and no goal: it runs on until `StopAdvance` is called.
void TimeController::AdvanceTime() { Begin({&TimeController::advanceTime, 2, 0, 0, false, false, CampRow::Fastest}); }
void TimeController::AdvanceTime2X() { Begin({&TimeController::advanceTime2X, 3, 0, 0, false, false, CampRow::Faster}); }
void TimeController::AdvanceTime1H() { Begin({&TimeController::advanceTimeByHour, 2, 2, 1, false}); }
void TimeController::AdvanceTime2H() { Begin({&TimeController::advanceTimeByHour, 4, 3, 2, false}); }
void TimeController::AdvanceTime4H() { Begin({&TimeController::advanceTimeByHour, 8, 4, 4}); }
void TimeController::AdvanceTime8H() { Begin({&TimeController::advanceTimeByHour, 16, 8, 8}); }
void TimeController::AdvanceTime12H() { Begin({&TimeController::advanceTimeByHour, 24, 12, 12}); }
// `Begin` multiplies the hours by `increment`, so `1 / increment` comes out as a limit of exactly
// one day.
void TimeController::AdvanceTime24H() { Begin({&TimeController::advanceTimeByHour, 36, 24, 1 / increment}); }
void TimeController::RestUntilNight() { Begin({&TimeController::advanceTimeTillNight, 5}); }
void TimeController::RestUntilMorning() { Begin({&TimeController::advanceTimeTillMorning, 5}); }
void TimeController::RestUntilHealed() {
    // `IsPartyWell` has the party assess its totals first, so the comparison below reads fresh
    // numbers. It is also true when tiredness is used up, hence the two different messages.
    if (!IsPartyWell()) return Begin({&TimeController::advanceTimeTillHealed, 5});
    const PartyController& party = Party();
    const bool isWhole = party.totalPartyHealth >= party.totalPartyMaxHealth && party.totalPartyMagic >= party.totalPartyMaxMagic;
    Variables().WarnParty(isWhole ? "Everybody is well" : "Nobody recovers any further");
}
// The moons are noted before time starts to run, since `HasMoonCome` looks for a change against
// this list.
void TimeController::RestUntilMoonRise() { NoteMoons(true); Begin({&TimeController::advanceTimeTillMoonRise, 8}); }
void TimeController::RestUntilMoonSet() { NoteMoons(false); Begin({&TimeController::advanceTimeTillMoonSet, 8}); }

// Each mode has to be listed here. `Begin` raises and lowers flags only through this list and
// `StopAdvance` clears them through it, so a mode left out would never start.
static constexpr bool TimeController::*modes[] = {
    &TimeController::advanceTime, &TimeController::advanceTime2X, &TimeController::advanceTimeByHour, &TimeController::advanceTimeTillNight,
    &TimeController::advanceTimeTillMorning, &TimeController::advanceTimeTillHealed, &TimeController::advanceTimeTillMoonRise, &TimeController::advanceTimeTillMoonSet,
};

void TimeController::Begin(const Plan& plan) {
    if (Leader().enteringBattle) return;            // the rest would end in the middle of it, and sit everybody down
    Shown().ClearPlayerButtons();                   // nobody is chosen for a duty while time flies
    Tracker::ST->toggleLight->GoOnTo(ToggleLight::Rest::TimeFlies);
    ToggleTimeButtons(false, plan.buttonLeft);
    // Exactly one flag is up afterwards, even when one way to rest replaces another under way.
    // `timeSpentResting` is left alone, so the rest had so far still counts.
    for (bool TimeController::*mode : modes) this->*mode = mode == plan.mode;
    if (plan.secondsAnHour > 0) increment2 = plan.secondsAnHour;
    // A limit of 1000 days stands for none: rests without hours end by their own condition or by
    // the Stop button.
    stopLimit = plan.hours > 0 ? plan.hours * increment : 1000;
    timerIncrement = 0;
    SetPace(plan.scale);
    if (plan.sleeps) SleepCharacters();
    if (plan.canBeStopped) SetTargetToStopResting();
}

// ---- Time passes

static SpawnController* Spawner() {
    const Handle<SpawnEntites> creatures = Scene().spawnEntities;
    return creatures && creatures->spawnController ? &*creatures->spawnController : nullptr;
}

// Moves all the clocks by the same amount, so that the time of day, the total time and the
// spawning of monsters stay in step. `timerIncrement` grows only for rests by hours or moons; for
// the others it stays 0 and cannot reach the limit.
void TimeController::Pass(float daysEachSecond) {
    const float days = daysEachSecond * Time::frame;
    Clock().currentTimeOfDay += days;
    Clock().globalTime += double(days);
    if (SpawnController* const monsters = Spawner()) monsters->spawnCounter += double(days);
    timeSpentResting += days;
    if (advanceTimeByHour || advanceTimeTillMoonRise || advanceTimeTillMoonSet) timerIncrement += days;
}

void TimeController::NoteMoons(bool north) {
    moonsStates = newList;
    const List<Handle<RotationController>>& dials = Clock().rotationControllers;
    // The dial at 0 is left out, so the state of dial 1 lands at place 0. `HasMoonCome` undoes
    // this shift with `i - 1`.
    for (int i = 1; i < dials.Count(); ++i) moonsStates.Add(north ? dials[i]->north : dials[i]->south);
}

bool TimeController::HasMoonCome(bool north) const {
    const List<Handle<RotationController>>& dials = Clock().rotationControllers;
    // A moon counts only if it was not there when the rest began; otherwise a moon already up
    // would end the rest at once. The second bound keeps `i - 1` inside the noted list if there
    // are more dials than notes.
    for (int i = 1; i < dials.Count() && i <= moonsStates.Count(); ++i) if ((north ? dials[i]->north : dials[i]->south) && !moonsStates[i - 1]) return true;
    return false;
}

bool TimeController::IsPartyWell() const {
    PartyController& party = Party();
    party.AssessMaxDrainStats();
    // Without tiredness left to sleep off, the rest is over even if health or magic is not full.
    return (party.totalPartyHealth >= party.totalPartyMaxHealth && party.totalPartyMagic >= party.totalPartyMaxMagic) || Progress().tiredness <= 0;
}

void TimeController::Update() {
    // The goal is tested before time is added, so the frame that finds it reached still passes its
    // share of time.
    bool isEnough = false;
    float pace = increment / 3;
    // An hour takes `increment2` seconds here, 3 in the modes that keep the first value and 4 when
    // waiting for a moon.
    if (advanceTimeByHour) pace = increment / increment2;
    else if (advanceTimeTillNight) isEnough = Clock().nightTime;
    else if (advanceTimeTillMorning) isEnough = Clock().dayTime;
    else if (advanceTimeTillHealed) isEnough = IsPartyWell();
    else if (advanceTimeTillMoonRise || advanceTimeTillMoonSet) {
        // Only the two moon modes get here, so a false flag for the rise means waiting for the
        // set.
        isEnough = HasMoonCome(advanceTimeTillMoonRise);
        pace = increment / 4;
    } else if (!advanceTime && !advanceTime2X) return;
    Pass(pace);
    Tracker::ST->toggleLight->ShowRecovery();
    if (!isEnough && timerIncrement < stopLimit) return;
    StopAdvance();
    Focus(Button(Shown().campingButtonLineUp, CampRow::UntilHealed));
}

// Changes only the speed of the world. Pace and limit stay, so a rest by hours still ends after
// the same amount of game time.
void TimeController::SpeedUpTime(float xSpeed) { SetPace(xSpeed); }

// ---- The end of a rest

void TimeController::StopAdvance() {
    UIState& shown = Shown();
    const Handle<KeyMapperController> keys = Tracker::ST->keyMapperController;
    // Has to come before `ToggleTimeButtons`, which hides the Stop button: the focus must not stay
    // on a button that is gone.
    if (const Handle<Object> selected = Interface::Selected(); selected && (selected->name == "StopResting" || (keys && keys->gpadEast[0]))) Focus(Button(shown.campingButtonLineUp, CampRow::UntilHealed));
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    for (bool TimeController::*mode : modes) this->*mode = false;
    stopLimit = 1000;
    ToggleTimeButtons(true, -1);
    timerIncrement = 0;
    SetPace(1);
    SitCharacters();
    // Moves on only from flying time, so a camp in another state is not pushed into resting.
    if (ToggleLight& camp = *Tracker::ST->toggleLight; camp.rest == ToggleLight::Rest::TimeFlies) camp.GoOnTo(ToggleLight::Rest::Resting);
    // More than a day of rest counts as one day. The music below takes this value as its strength,
    // so it is reset to 0 only afterwards.
    timeSpentResting = Clamp(timeSpentResting, 0.f, 1.f);
    PlayForTheParty();
    // `ToggleTimeButtons` has just hidden the inn's group, the action list and the map button
    // whatever its argument, so the ones that apply are brought back here.
    if (IsInn()) Show(Button(Tracker::ST->toggleLight->campGroups, ToggleLight::Inn), true);
    if (shown.actionDropdown) shown.actionDropdown->object.SetActive(Progress().handEnabled);
    Show(Button(shown.buttonLineUp, FieldRow::Map), Progress().mapEnabled);
    timeSpentResting = 0;
    Party().CalculateAllEquipmentBonuses();
    shown.UpdateStatSlider();
}

// Goes through a copy of each hero's effects, so that ending one may change the list itself. The
// test for an empty handle covers effects that are gone by the time their turn comes.
static void EndMusic() {
    for (const Handle<EntityStats>& hero : Party().allCharacterStats)
        for (const Handle<StatChange>& effect : hero->statChange.Copy()) if (effect && effect->SB->statChangeTitle == "CampMusicEnhancement") effect->ReturnStatsToNormal();
}

// After a good rest the camp's musician may lift everybody's spirits.
void TimeController::PlayForTheParty() {
    const Handle<Object> musician = Shown().musicPlayer;
    const Handle<RandomEffectController> effects = Tracker::ST->randomEffectController;
    // 0.35 of a day is 8.4 hours: a rest of eight hours, 0.333, is too short, and one of twelve is
    // enough.
    if (!musician || !effects || timeSpentResting < 0.35f) return;
    PartyController& party = Party();
    const Handle<EntityStats> stats = musician->Get<EntityStats>();
    const Ref<SkillBase> music = Named::Last(stats->skillsHolder->mySkills, &SkillBase::skillName, "Music");
    const auto level = float(party.AssessPartyLevel(false));
    // The old music ends only after the check has succeeded, so a failed attempt leaves the
    // earlier effect in place. Ending it before the new one starts keeps the two from adding up.
    if (!music || !Tracker::ST->leveler->SkillCheck(musician, level, "Music", level, false, true)) return;
    EndMusic();
    // A third of the skill level is the strength, but at least 1: level 6 gives 2, and level 1
    // rounds to 0 and is raised to 1.
    effects->DetermineRandomEffect(stats, music, party.Standing(), effects->campingEffects, timeSpentResting, "CampMusicEnhancement", Clamp(int(HalfEven(music->skill_Lvl / 3)), 1, 999), false);
}

// ---- Buttons

void TimeController::ToggleTimeButtons(bool activeValue, int exemption) {
    UIState& shown = Shown();
    const List<Handle<Object>>& row = shown.campingButtonLineUp;
    Show(shown.aidGroup, activeValue);
    Show(shown.watchGroup, activeValue);
    if (!activeValue && shown.loreDropdown && IsOn(Button(shown.campingUIElements, 0))) shown.loreDropdown->interactable = false;
    const std::string stays = exemption >= 0 && exemption < row.Count() ? row[exemption]->name : "";
    for (const Handle<Object>& button : row) if (button && (stays.empty() || button->name != stays)) button->SetActive(activeValue);
    for (const Handle<Object>& button : moonButtons) Show(button, activeValue && Saved()._knownTopicWords.Contains("zenith"));
    Show(Button(row, CampRow::Stop), !activeValue);
    // Nobody waits for the night at night or for the morning by day, so the button for the present
    // time is hidden again.
    Show(Button(row, Clock().nightTime ? CampRow::UntilNight : CampRow::UntilMorning), false);
    const ToggleLight& camp = *Tracker::ST->toggleLight;
    for (const Handle<Object>& fire : camp.fireToggles) Show(fire, activeValue && Progress().dozedevudiFire);
    Show(Button(camp.campGroups, ToggleLight::Inn), false);
    Show(Button(shown.buttonLineUp, FieldRow::Map), false);
    if (shown.actionDropdown) shown.actionDropdown->object.SetActive(false);
}

// Does nothing while the button is hidden, so it has to follow `ToggleTimeButtons(false, ...)`.
void TimeController::SetTargetToStopResting() { if (const Handle<Object> stop = Button(Shown().campingButtonLineUp, CampRow::Stop); IsOn(stop)) Focus(stop); }

// ---- Days at an inn

static void RefuseStay(const std::string& english) {
    static constexpr Color yellow{1, 0.92157f, 0.015686f, 1};
    PopUp{.text = LocalizationHelper::GetPopUp(english, "PopUps_Main"), .over = Tracker::ST->player, .size = 2, .scale = 0.75f, .color = yellow, .kind = PopUp::News}.Show();
}

void TimeController::AdvanceTimeXDays() {
    UIState& shown = Shown();
    PartyController& party = Party();
    // Both refusals come before anything is changed or paid. Gold equal to the price is enough,
    // and a free stay makes no sound of coins.
    if (Tracker::ST->toggleLight->daysToCamp == 0) return RefuseStay("For how many days?");
    const int price = Scene().innCost;
    if (party.goldCoins < price) return RefuseStay("Not enough gold!");
    if (price > 0) {
        Sounds().Play(Cues::coinsFall);
        party.goldCoins -= price;
    }
    Tracker::ST->toggleLight->GoOnTo(ToggleLight::Rest::TimeFlies);
    ToggleTimeButtons(false, -1);
    SetTargetToStopResting();
    // Stop was shown again by `ToggleTimeButtons` just above. It is hidden here because these days
    // pass in one leap and there is nothing to break off.
    for (const int place : {CampRow::Stop, CampRow::Stay}) Show(Button(shown.campingButtonLineUp, place), false);
    Show(Button(shown.buttonLineUp, FieldRow::Camp), false);
    SetPace(1);
    SleepCharacters();
    for (const Handle<Object>& panel : shown.campingUIElements) Show(panel, false);         // nobody chooses anything in the dark
    Tracker::ST->screenFade->Begin({0, 0, 0, 0}, 1, 0.6f, 0);
    Run(PassDays());
}

void TimeController::RestockKeepers() {
    SceneController& scene = Scene();
    // While goods are still being made, a new round is skipped altogether and not queued.
    if (scene.generatingItems) return;
    scene.ForgetShopBatch();
    for (int i = scene.allTownsfolk.Count() - 1; i >= 0; --i) {
        const Handle<ShopController> shop = scene.allTownsfolk[i] ? scene.allTownsfolk[i]->Get<ShopController>() : nullptr;
        if (!shop) continue;
        // Old goods leave first, so that the places they free can be filled in the same round. The
        // batch starts only after all keepers have been asked.
        shop->CheckToRemoveOldItems();
        shop->GenerateMissing(true);
    }
    scene.StartBatchShopGeneration();
}

// Whoever comes by day goes at the same hour; by night nobody would be up, so those guests sleep on until morning.
static float SleepOn() {
    static constexpr float morning = 8 / 24.f;
    DayNightController& clock = Clock();
    if (!clock.nightTime) return 0;
    // The added 1 keeps the result positive late in the evening, and the remainder takes it off
    // again after midnight. At 22:00 it is 0.333 - 0.917 + 1 = 0.417, ten hours; at 2:00 it is
    // 1.25, cut to 0.25, six hours.
    const float longer = std::fmod(morning - clock.currentTimeOfDay + 1, 1.f);
    clock.currentTimeOfDay = morning;
    return longer;
}

Routine TimeController::PassDays() {
    const Held hands = Scene().disableAllClicking.Hold();       // the gold is paid, and the days have not passed
    co_await Seconds(2);
    const int days = Tracker::ST->toggleLight->daysToCamp;
    PartyController& party = Party();
    // `SleepOn` also sets the time of day to morning, so it must be called just once. Whole days
    // leave the time of day as it is and count only in the totals below.
    const double passed = days + double(SleepOn());
    Clock().globalTime += passed;
    if (SpawnController* const monsters = Spawner()) monsters->spawnCounter += passed;
    RestockKeepers();
    party.SetPartyHealth(1, true, false, true);
    party.CalculateAllEquipmentBonuses();
    Shown().UpdateStatSlider();
    Tracker::ST->screenFade->moveGoal = 0;
    co_await Seconds(1.1f);

    for (const Handle<Object>& panel : Shown().campingUIElements) Show(panel, true);
    // Wakes everybody and restores the buttons. The days did not go through `Pass`, so they add
    // nothing to `timeSpentResting`.
    StopAdvance();
    if (const Handle<Object> stay = Button(Shown().campingButtonLineUp, CampRow::Stay)) Focus(stay->Parent()->Child("Leave"));          // nobody pays twice by mistake
    // Catches up on the weather in small steps, since the leap skipped it. Two days make 78 rounds
    // and take 1794 from `rainTime`; each `SetRain` sees what the round before has left.
    for (int i = 0; i < 39 * days; ++i) {
        Clock().SetRain();
        Progress().rainTime -= 23;
    }
    Show(Button(Shown().buttonLineUp, FieldRow::Camp), true);
    const Ref<SkillBase> comfort = Scene().innSkill;
    if (const Handle<RandomEffectController> effects = Tracker::ST->randomEffectController)
        effects->DetermineRandomEffect({}, comfort, party.Standing(), effects->campingEffects, 1, "InnEnhancement", int(comfort->skill_Lvl), true);
    co_await Seconds(0.1f);                                     // until the effects are there
    party.CalculateAllEquipmentBonuses();
    party.SetPartyHealth(1, true, false, false);                // a good bed lends more life: that is full, too
    Shown().UpdateStatSlider();
}

// ---- How everybody rests

static void FaceTheLeader(EntityController& member) { member.CheckFlip(Tracker::ST->player->Position().x, member.object.Position().x); }

// Members, controllers and stats are read by the same index, so the three lists must keep one
// order. Heroes with a duty are passed over and keep their pose; one who cannot stand is turned
// but not put to sleep.
void TimeController::SleepCharacters() {
    const UIState& shown = Shown();
    const PartyController& party = Party();
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        const Handle<Object> hero = party.partyMembers[i];
        if (hero == shown.firstAider || hero == shown.keepWatcher || hero == shown.musicPlayer) continue;
        EntityController& member = *party.allCharacterControllers[i];
        if (party.allCharacterStats[i]->Stands()) {
            // Exactly one of the three poses is left on. The comparison is by text, not by the
            // address of the string.
            for (const char* pose : {"Sitting", "Sleeping", "PlayingMusic"}) member.anim->SetBool(pose, pose == std::string_view("Sleeping"));
            member.entityState->sleeping = true;
        }
        FaceTheLeader(member);
        // Comes after `FaceTheLeader`, because it reverses the direction chosen there.
        if (IsInn()) member.mySpriteRenderer->flipX = !member.mySpriteRenderer->flipX;     // beds stand the other way round
    }
}

// Undoes `SleepCharacters` for the whole party, those with a duty included. The musician goes on
// playing instead of sitting down.
void TimeController::SitCharacters() {
    const PartyController& party = Party();
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        EntityController& member = *party.allCharacterControllers[i];
        EntityState& state = *member.entityState;
        state.sleeping = false;
        if (!party.allCharacterStats[i]->Stands()) {
            // The fallen stay lying, in the same pose as sleepers; a petrified hero's pose is not
            // touched.
            if (!state.petrified) member.anim->SetBool("Sleeping", true);
        } else {
            if (state.playingMusic) PlayMusicCharacter(member.object, true);
            else member.anim->SetBool("Sitting", true);
            member.anim->SetBool("Sleeping", false);
            member.consecutiveTimeSlept = 0;
        }
        FaceTheLeader(member);
    }
}

void TimeController::PlayMusicCharacter(Handle<Object> characterToPlay, bool musicPlayerState) {
    if (!characterToPlay) return;
    EntityController& musician = *characterToPlay->Get<EntityController>();
    // A hero who cannot stand never plays, whatever was asked, and is not made to sit either.
    const bool canPlay = musician.entityStats->Stands(), plays = canPlay && musicPlayerState;
    if (canPlay) musician.anim->SetBool("Sitting", !musicPlayerState);
    musician.anim->SetBool("Sleeping", false);
    musician.anim->SetBool("PlayingMusic", plays);
    musician.entityState->playingMusic = plays;
    const Handle<Object> notes = Shown().musicParticles, player = Shown().musicPlayer;
    // The notes are shared by the party, so only the chosen musician, or anybody while none is
    // chosen, may move or switch them.
    if (!notes || (player && player != characterToPlay)) return;        // another hero's duty does not silence the music
    notes->SetActive(plays);
    notes->SetPosition(characterToPlay->Position() + Vec3(0, 0.25f));
    notes->SetLocalScale(characterToPlay->LocalScale() / 3);
    const Handle<ParticleSystem> particles = notes->Get<ParticleSystem>();
    if (!plays || !particles) return;
    // Notes left from an earlier place are wiped before new ones rise.
    particles->Clear();
    particles->Play();
}
