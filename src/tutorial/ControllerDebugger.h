#pragma once
#include "platform/Component.h"
#include "platform/Input.h"

// Tells which pads are plugged in, what is pressed on them, and what the game makes of it. Presses are also written to the log. A pad
// can be switched off here, when one device comes in twice, and so can all of one make, until the panel closes.
class ControllerDebugger : public Component {
    DESCRIBED(ControllerDebugger)
    FIELD(bool, logButtonDown, true);
    FIELD(bool, logButtonUp, true);

    void Enabled() override { LogDevices(); }
    void Disabled() override { for (const std::shared_ptr<Pad>& pad : Input::Pads()) pad->Enable(true); }
    void Update() override { CheckNewInput(); }
    void OnDebugPanel() override;
    void LogDevices() const;

private:
    void SwitchMakes() const;
    void CheckNewInput() const;
    void CheckNewButton(const Pad& pad, PadButton button) const;
    void CheckLegacyInput() const;
    void CheckGameMappings() const;
};
