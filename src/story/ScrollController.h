#pragma once
#include "platform/Component.h"

class DialogueGraph;
class DialogueNode;
class Element;
class EntityController;
class Image;
class TextGraphic;
class TimelinePlayer;

// The speech of a cutscene. A scroll unrolls along the screen and writes what is said, line by line; clicks lead on, answers
// are pressed, and it rolls itself up at the end. Meanwhile the world goes on, but takes no clicks.
class ScrollController : public Component {
    DESCRIBED(ScrollController)

    // ---- ScrollController.cpp
    NEEDED(Handle<Image>, leftParchment);           // both are filled as far as the scroll is open
    NEEDED(Handle<Image>, rightParchment);
    NEEDED(Handle<Element>, leftTube);              // they run apart with it
    NEEDED(Handle<Element>, rightTube);
    FIELD(float, fillTime, 1);                      // the larger, the slower it opens
    NEEDED(Handle<TextGraphic>, displayTextSpeaker);        // beside the portrait
    NEEDED(Handle<TextGraphic>, displayTextNoSpeaker);      // as wide as the scroll
    FIELD(Handle<TextGraphic>, displayText);                // the one in use
    NEEDED(Handle<Object>, speakerBackground);
    NEEDED(Handle<Image>, speakerImage);
    NEEDED(Handle<Object>, answerButton);           // to be copied; stands where the first answer stands
    NEEDED(Handle<Object>, tempButtonHolder);

    FIELD(Ref<DialogueGraph>, currentDialogue);
    FIELD(int, currentDialogueNum);                 // the line of the present speech
    FIELD(Handle<TimelinePlayer>, director);        // the cutscene that waits for it
    FIELD(float, clickWaitTime);                    // seconds until it takes clicks again
    FIELD(Handle<Object>, speakerPointer);          // a line from the speech to who says it
    FIELD(bool, doNotShowScroll);                   // all goes on unseen
    FIELD(bool, pickingCharacterToSwap);            // it waits until a member has made room
    FIELD(bool, allowSettings);                     // also while somebody speaks

    // How it stands
    FIELD(bool, unfurling);
    FIELD(bool, closeScroll);
    FIELD(bool, tempCloseScroll);                   // rolled up for a while: the talk goes on
    FIELD(bool, finished);                          // it was closed at one stroke
    FIELD(bool, selectingOptions);                  // it waits for an answer
    FIELD(bool, incrementingTime);                  // the cutscene runs on a little
    FIELD(bool, delaySkip);
    FIELD(bool, interruptTyping);                   // the whole line at once
    FIELD(bool, animatingText);
    FIELD(bool, alreadyRunning);
    FIELD(int, optionNum);                          // answers on show
    FIELD(int, charInt);                            // who speaks, as the speech says
    FIELD(int, dialogueCharInt);

    void OpenScroll(const Ref<DialogueGraph>& dialogue, Handle<TimelinePlayer> currentDirector);
    void CloseScroll();                             // the talk is over, unless its chain still runs
    void InstantClose();                            // a battle begins
    void RestoreScroll();                           // after a pause
    void ClickCycle();                              // on, as by a click
    void CycleText();
    void DisplayText();                             // the present speech, or what happens in its place
    void InitiateDialogueProgression();
    void StopDelayRoutine();
    void ShutOut();                                 // whoever listens can do nothing else
    bool GoesOn() const;                            // by a press, or by itself

    // Answers. Each button has as its name how many stand before it, and leads that way.
    void CheckForOptions();
    void ProgressDownOptionPath();
    void OnOption() { clickWaitTime = 10000; }
    void OffOption() { clickWaitTime = 1; }
    void ClearOptions();
    void GoOnBy(int option);                        // an action has chosen it

    // For translators: it stands open with a text, and nothing else happens.
    void Preview(const std::string& text, bool hasSpeaker);
    void EndPreview();

    void Enabled() override { clickWaitTime = 0; }
    void Update() override;

    // ---- ScrollSpeech.cpp
    // Who speaks, and how the words appear.
    FIELD(Handle<Object>, speakerObj);
    FIELD(Handle<EntityController>, thisEC);
    void SetUpSpeaker();
    void CheckSpeakerBoxSize();
    Handle<Object> GetSpeaker();
    Routine AnimateText();
    void FixCJKWrapping();

private:
    // ---- ScrollController.cpp
    DialogueNode& Speech() const;
    bool IsRollingUp() const { return closeScroll || tempCloseScroll; }
    bool IsPassedOver(const DialogueNode& speech) const;
    void Measure();
    void Unroll();
    void RollUp();
    void Fill(float amount) const;
    void ShowParchment(bool isShown) const;
    void ShowSpeaker(bool isShown) const;
    void GiveBackSticks() const;
    bool TakesClicks() const;
    void ShowNext();
    void Pause(float seconds);
    void RunOn();
    void AddAnswer(const class DialogueOption& option);
    Routine AutoClose();
    Routine IncrementTime();
    Routine DelayAndReturn(float amountToDelay);
    Routine delay_, autoClose_;
    float width_ = 0, leftStart_ = 0, rightStart_ = 0;

    // ---- ScrollSpeech.cpp
    Ref<class Sprite> Portrait() const;
    std::string SpeakerName() const;
    std::string WithNames(std::string line) const;
    void PlayVoice(int sound, float volume) const;
};
