#pragma once
#include "platform/Component.h"

// Lets time pass while the party rests: at a speed, for some hours, until something happens in the sky, or for days at an inn. The
// clock stands still in camp; this moves it instead, and its frames count only while the camp has switched it on.
class TimeController : public Component {
    DESCRIBED(TimeController)
    FIELD(Handle<class DayNightController>, dnController);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(List<Handle<Object>>, moonButtons, newList);      // offered to those who know of the zenith

    // How it passes now: one of these
    FIELD(bool, advanceTime);
    FIELD(bool, advanceTime2X);
    FIELD(bool, advanceTimeByHour);
    FIELD(bool, advanceTimeTillNight);
    FIELD(bool, advanceTimeTillMorning);
    FIELD(bool, advanceTimeTillHealed);
    FIELD(bool, advanceTimeTillMoonRise);
    FIELD(bool, advanceTimeTillMoonSet);

    // In days
    FIELD(float, increment, 0.0417f);                       // an hour
    FIELD(float, increment2, 2);                            // seconds that an hour lasts, when hours are counted
    FIELD(float, timerIncrement);                           // passed so far,
    FIELD(float, stopLimit, 1000);                          // and when it is enough
    FIELD(bool, timeAdvancing);
    FIELD(float, timeSpentResting);
    FIELD(List<bool>, moonsStates, newList);                // whether each moon was there already when the rest began
    FIELD(float, timeScaleBeforeMap);

    void Update() override;

    void AdvanceTime();
    void AdvanceTime2X();
    void AdvanceTime1H();
    void AdvanceTime2H();
    void AdvanceTime4H();
    void AdvanceTime8H();
    void AdvanceTime12H();
    void AdvanceTime24H();
    void RestUntilNight();
    void RestUntilMorning();
    void RestUntilMoonRise();
    void RestUntilMoonSet();
    void RestUntilHealed();
    void AdvanceTimeXDays();                                // at the inn, which wants its price once
    Routine PassDays();

    void StopAdvance();                                     // ends the rest, with what it has brought so far
    void ToggleTimeButtons(bool activeValue, int exemption);        // but for one of them; -1: all
    void SetTargetToStopResting();                          // for keys and pads
    void SpeedUpTime(float xSpeed);

    void SleepCharacters();
    void SitCharacters();
    void PlayMusicCharacter(Handle<Object> characterToPlay, bool musicPlayerState);

private:
    struct Plan;
    void Begin(const Plan& plan);
    void Pass(float daysEachSecond);
    bool HasMoonCome(bool north) const;
    bool IsPartyWell() const;
    void NoteMoons(bool north);
    void PlayForTheParty();
    void RestockKeepers();
};
