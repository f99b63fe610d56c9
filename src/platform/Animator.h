#pragma once
#include "platform/Animation.h"
#include "platform/Roster.h"

// Moves an object through the states of its controller, with a window or without. Parameters that the controller does
// not have are ignored and read as 0; they keep their values while the object is inactive. Disabled, the picture stands
// still; enabled again, the present state begins anew.
class Animator : public Component {
    DESCRIBED(Animator)
    FIELD(Ref<AnimatorController>, controller);     // may be taken away and given back
    FIELD(float, speed, 1);
    FIELD(bool, unscaledTime, false);               // goes on while the world is paused

    static int Id(std::string_view name);           // of a parameter or state; quicker than the name

    void SetBool(std::string_view name, bool value) { SetFloat(Id(name), value ? 1.f : 0.f); }
    void SetBool(int id, bool value) { SetFloat(id, value ? 1.f : 0.f); }
    void SetFloat(std::string_view name, float value) { SetFloat(Id(name), value); }
    void SetFloat(int id, float value);
    void SetInteger(std::string_view name, int value) { SetFloat(Id(name), float(value)); }
    bool GetBool(std::string_view name) const { return GetFloat(Id(name)) != 0; }
    bool GetBool(int id) const { return GetFloat(id) != 0; }
    float GetFloat(std::string_view name) const { return GetFloat(Id(name)); }
    float GetFloat(int id) const;

    void Play(std::string_view state, float time = 0);              // time counted in whole clips; an unknown state changes nothing
    void Play(int state, float time = 0);
    void Restart();                                                 // the first state, the parameters as authored

    float StateTime() const { return time_; }                       // in whole clips: above 1 once it has played, and growing on
    std::string StateName() const;
    std::string StateTag() const;
    int StateId() const;
    std::string ClipName() const;
    bool IsInTransition() const { return changed_; }                // it changed its state in this frame

    std::string Problem(const Object* bearer) const override;
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    Roster<Animator>::Member onRoster;

private:
    friend class World;
    static void AdvanceAll();
    void Advance(float seconds);
    void Prepare();                     // when the controller is new to it
    void TakeTransition();
    void Enter(int state, float time);
    void ChooseClip();
    void Show();
    void FireEvents(float from, float to);

    Ref<AnimatorController> prepared_;
    std::vector<std::pair<int, float>> parameters_;
    int state_ = -1;
    Ref<AnimationClip> clip_;
    bool mirrored_ = false, turns_ = false, changed_ = false;       // turns_: some ways of this state are mirrored ones
    float time_ = 0;
    BoundTracks tracks_;
};
