#pragma once
#include "platform/Component.h"
#include "platform/Keys.h"

class TextGraphic;

// The player's keys, and the pad as it is in this frame.
class KeyMapperController : public Component {
    DESCRIBED(KeyMapperController)

    // ---- KeyBindings.cpp
    // Which key gives which command. The player may change all of them; they are remembered by the names of these fields.
    FIELD(KeyCode, upKey, KeyCode::W);
    FIELD(KeyCode, leftKey, KeyCode::A);
    FIELD(KeyCode, downKey, KeyCode::S);
    FIELD(KeyCode, rightKey, KeyCode::D);
    FIELD(KeyCode, campKey, KeyCode::C);
    FIELD(KeyCode, torchKey, KeyCode::T);
    FIELD(KeyCode, searchKey, KeyCode::R);
    FIELD(KeyCode, loreKey, KeyCode::X);
    FIELD(KeyCode, actionKey, KeyCode::E);
    FIELD(KeyCode, talentKey, KeyCode::Q);
    FIELD(KeyCode, mapKey, KeyCode::M);
    FIELD(KeyCode, stealthKey, KeyCode::Z);
    FIELD(KeyCode, inventoryKey, KeyCode::I);
    FIELD(KeyCode, questsKey, KeyCode::J);
    FIELD(KeyCode, repeatSpellKey, KeyCode::V);
    FIELD(KeyCode, interact, KeyCode::F);
    FIELD(KeyCode, skip, KeyCode::Space);
    FIELD(KeyCode, delay, KeyCode::Slash);
    FIELD(KeyCode, ability0Key, KeyCode::Alpha1);               // places of the quick bar in battle
    FIELD(KeyCode, ability1Key, KeyCode::Alpha2);
    FIELD(KeyCode, ability2Key, KeyCode::Alpha3);
    FIELD(KeyCode, ability3Key, KeyCode::Alpha4);
    FIELD(KeyCode, ability4Key, KeyCode::Alpha5);
    FIELD(KeyCode, ability5Key, KeyCode::Alpha6);
    FIELD(KeyCode, ability6Key, KeyCode::Alpha7);
    FIELD(KeyCode, ability7Key, KeyCode::Alpha8);
    FIELD(KeyCode, joyB0, KeyCode::Joystick1Button0);           // A, B, X and Y
    FIELD(KeyCode, joyB1, KeyCode::Joystick1Button1);
    FIELD(KeyCode, joyB2, KeyCode::Joystick1Button2);
    FIELD(KeyCode, joyB3, KeyCode::Joystick1Button3);
    FIELD(KeyCode, joyB4, KeyCode::Joystick1Button4);
    FIELD(KeyCode, joyB5, KeyCode::Joystick1Button5);
    FIELD(KeyCode, joyB6, KeyCode::Joystick1Button6);
    FIELD(KeyCode, joyB7, KeyCode::Joystick1Button7);

    FIELD(int, ignoreKeyboardInputThroughFrame, -1);            // a key that was just bound does not act yet
    FIELD(List<Handle<TextGraphic>>, textForKeyboardReassignment, newList);     // each is named like the command whose key it shows

    bool GetKey(KeyCode code) const;                            // held
    bool GetKeyDown(KeyCode code) const;                        // since this frame

    void Created() override;
    void SetPlayerPrefs() const;                                // remembers all of them
    void StartKeyBindings();                                     // what was never changed, or makes no sense, keeps its first key
    void SetKeyboardText() const;

    void SetKeybaordDefaults();

    static std::string GetSpecialKeyLocalizationKey(Key key);   // of the few keys whose names are translated; else empty
    static std::string GetKeyboardDisplayName(KeyCode code);    // as it is printed on the player's keyboard

    // ---- KeyCapture.cpp
    // The next key is for the command that the label shows. Escape, or twenty seconds without one, leave it as it was. Two commands may
    // share a key: then both are marked.
    FIELD(bool, assigningJoyKey);                   // pads have a page of their own: ControllerRebindManager
    FIELD(bool, assigningKeyboardKey);
    FIELD(Handle<Object>, keyPrompt);
    FIELD(Handle<TextGraphic>, newKeyDisplay2);     // its text
    FIELD(float, keyboardRebindTimeout, 20);        // in real time

    void BeginListeningForKeyInput(Handle<TextGraphic> label);
    void StopKeyChecks();
    void Start() override;
    void Update() override;

    // ---- KeyMapperController

    // Buttons: pressed since this frame, held, let go in this frame. South confirms, east goes back, west interacts and north
    // opens the inventory, whatever the player has put there.
    using ButtonState = List<bool>;
    FIELD(ButtonState, gpadSouth, ButtonState{false, false, false});
    FIELD(ButtonState, gpadEast, ButtonState{false, false, false});
    FIELD(ButtonState, gpadWest, ButtonState{false, false, false});
    FIELD(ButtonState, gpadNorth, ButtonState{false, false, false});
    FIELD(ButtonState, gpadLShoulder, ButtonState{false, false, false});
    FIELD(ButtonState, gpadRShoulder, ButtonState{false, false, false});
    FIELD(ButtonState, gpadStart, ButtonState{false, false, false});
    FIELD(ButtonState, gpadSelect, ButtonState{false, false, false});

    FIELD(float, gpadLTriggerValue);                // 0 to 1
    FIELD(float, gpadRTriggerValue);
    FIELD(float, gpadHorizontal);                   // of the left stick, or the walking keys: -1 to 1, right and up are positive
    FIELD(float, gpadVertical);
    FIELD(float, gpadDPadHorizontal);
    FIELD(float, gpadDPadVertical);
    FIELD(float, gpadRJoyHorizontal);
    FIELD(float, gpadRJoyVertical);                 // of the right stick: down is positive

    // Nobody asks for these.
    bool GetKeyUp(KeyCode code) const;

private:
    // ---- KeyBindings.cpp
    bool Hears() const;
    std::vector<KeyCode> firstKeys_;                // as the game is delivered

    // ---- KeyCapture.cpp
    enum class Capture { WaitForInitialRelease, WaitForPress, WaitForFinalRelease };
    Capture state_{};
    std::string keyToWaitFor_;
    Key captured_ = Key::None;
    double until_ = 0;
};
