#pragma once
#include "platform/Actions.h"
#include "platform/World.h"

class TextGraphic;

// Puts another button of the pad behind an action. Two actions may share one: then both are marked. What was changed is remembered.
class ControllerRebindManager : public Component {
    DESCRIBED(ControllerRebindManager)
    static inline ClassWide<bool> isRebinding{false};       // the next button is for an action

    NEEDED(Handle<Object>, waitingOverlay);
    NEEDED(Handle<TextGraphic>, waitingText);
    FIELD(float, timeoutSeconds, 20);               // in real time

    struct Row { std::string action; Handle<TextGraphic> text; Handle<Object> reset; };       // the last shows while it is not as delivered
    std::vector<Row> rows;

    void BeginRebind(int row);
    void CancelRebind();
    void ResetBinding(int row);
    void RevertAll();
    void RefreshLabels() const;
    void Update() override;
    void Disabled() override { CancelRebind(); }

private:
    enum class Capture { Idle, WaitForInitialRelease, WaitForPress, WaitForFinalRelease };
    ActionBinding* BindingOf(const Row& row) const;
    void Say(const char* key, const char* english) const;
    void Keep() const;
    Capture state_ = Capture::Idle;
    int row_ = -1;
    double until_ = 0;
    PadButton button_{};
    std::vector<Action*> resting_;                  // so that the button does nothing else
};
