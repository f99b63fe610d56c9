#pragma once
#include "platform/Sprite.h"

// What an object shows and does over time. Files in content/data, made by hand or by small tools.

// Calls the named operation on every component of the object that has it.
class AnimationEvent : public Record {
    DESCRIBED(AnimationEvent)
    FIELD(float, time, 0);                          // seconds into the clip
    FIELD(std::string, call);
};

// A number that follows a line through points. Between two points it moves evenly, or it jumps.
class AnimationTrack : public Record {
    DESCRIBED(AnimationTrack)
    FIELD(std::string, object, ".");                // the way from the animated object: "Glow/Flame"; "/Player" is found anywhere
    FIELD(std::string, value);                      // "position.y", "scale", "scale.x", "rotation", "active", or a component's field: "SpriteRenderer.color.a"
    FIELD(List<Vec2>, points, newList);             // time and value
    FIELD(bool, jumps, false);
};

class AnimationClip : public Asset {
    DESCRIBED(AnimationClip, Asset)
    FIELD(List<int>, frames, newList);              // of the sheet that the object's sprite comes from; over and over in a longer clip that loops
    FIELD(float, framesPerSecond, 10);
    FIELD(float, length, 0);                        // in seconds; 0: as long as its frames or its last point
    FIELD(bool, loops, true);
    FIELD(List<Ref<AnimationTrack>>, tracks, newList);
    FIELD(List<Ref<AnimationEvent>>, events, newList);
    float Length() const;
    std::string ProblemOn(const Object& player) const;      // an event that nobody there answers; else empty
};

// One of several clips of a state, chosen by where two parameters point.
class AnimationDirection : public Record {
    DESCRIBED(AnimationDirection)
    FIELD(Vec2, towards);
    FIELD(Ref<AnimationClip>, clip);
    FIELD(bool, mirrored, false);                   // turns the sprite round while it plays; without such a direction whoever owns the sprite turns it
};

class AnimationState : public Record {
    DESCRIBED(AnimationState)
    FIELD(std::string, name);
    FIELD(std::string, tag);
    FIELD(Ref<AnimationClip>, clip);
    FIELD(float, speed, 1);
    FIELD(std::string, speedParameter);             // multiplied with the speed, unless it is 0
    FIELD(std::string, xParameter);                 // with directions: the two parameters that point
    FIELD(std::string, yParameter);
    FIELD(List<Ref<AnimationDirection>>, directions, newList);
};

class AnimationTransition : public Record {
    DESCRIBED(AnimationTransition)
    FIELD(std::string, from);                       // empty: from any state; one that is there already stays as it is
    FIELD(std::string, to);
    FIELD(List<std::string>, when, newList);        // all of them: "Walking", "!Walking", "MoveX > 0.1", "WeaponTypeNumber == 2"
    FIELD(float, after, 0);                         // how often the clip must have played: 1 is its end

    // What stands above, found out once.
    enum class Sign { Is, IsNot, Above, Below, AtLeast, AtMost };
    struct Condition { int parameter; Sign sign; float limit; };
    std::vector<Condition> conditions;
    int fromState = -1, toState = -1;
};

class AnimationParameter : public Record {
    DESCRIBED(AnimationParameter)
    FIELD(std::string, name);
    FIELD(float, value, 0);                         // at the beginning; a flag that is set counts as 1
};

class AnimatorController : public Asset {
    DESCRIBED(AnimatorController, Asset)
    FIELD(List<Ref<AnimationParameter>>, parameters, newList);
    FIELD(List<Ref<AnimationState>>, states, newList);              // it begins with the first
    FIELD(List<Ref<AnimationTransition>>, transitions, newList);    // the first that holds is taken
    int StateNumber(int id) const;                  // -1: there is none
    void ReadTransitions();
};

// The tracks of one clip, tied to the objects that they move.
class BoundTracks {
public:
    void Bind(Object& object, const Ref<AnimationClip>& clip);
    void Show(float seconds);

private:
    struct Bound { Ref<AnimationTrack> track; Handle<Object> object; Handle<Component> component; float* number; };
    static void Apply(const Bound& bound, float value);
    std::vector<Bound> bound_;
};
