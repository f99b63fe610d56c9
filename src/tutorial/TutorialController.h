#pragma once
#include "platform/Component.h"

class CombatCycler;
class TriggerController;
class TutorialBase;
class TutorialObject;

// Teaches the player something, step by step and beside the game: nobody has to follow. Lessons about the world stand among the
// scene's tutorials, which remembers how far the player has come; those about panels and battles under Tracker::GMTutorialHolder.
// One is taught at a time. Its clocks run in real time, but stand still while something else has the player's eyes.
class TutorialController : public Component {
    DESCRIBED(TutorialController)
    static constexpr int callOrder = 10;            // after battles, where a press takes the line away
    FIELD(std::string, thisTutorialName);
    FIELD(Ref<TutorialBase>, tutorialBase);
    NEEDED(List<Handle<TutorialObject>>, tutorialObject, newList);      // its steps
    FIELD(int, currentIndex);
    FIELD(float, countDown);                        // seconds until the line is said
    FIELD(float, removeTextCountdown);              // and until it goes
    FIELD(float, timeBeforeRemoveText, 10);
    FIELD(bool, running);                           // the line is up
    FIELD(Handle<TriggerController>, myTrigger);    // begins it; off for good when it is over

    void Activate();                                // from where the player left off; a lesson that is over begins anew
    void ActivateAnew();                            // from its first step
    void CycleTutorial();                           // on to the next step
    void Hold();                                    // another goes first; then the line is said again
    void End();

    void Update() override;
    void Disabled() override;

private:
    std::string language_;                          // in which the line was said
    bool IsOver() const;
    TutorialObject& Step() const;
    Handle<CombatCycler> Battlefield();             // only for the lesson about battles
    void FindRecord();
    void BeginAt(int step);
    bool IsWanted();
    bool MustWait() const;
    bool HasBeenSaid();
    void Say();
    void TakeDown();
    void CloseField();
    static void OpenField(CombatCycler& battle);
    Routine AnimateText(std::string strComplete, std::string textType);
    Routine PrepareForPlayerInteraction();
};
