/*
 * Works out how long clips last, turns the written conditions of transitions into values that can
 * be compared, and moves objects along the tracks of a clip. BoundTracks works in two steps: Bind
 * looks up the targets by name, then Show writes the value of each track for a given time. Bind
 * again when the clip changes. ReadTransitions needs the states and transitions filled in
 * beforehand, and has to run again when they change.
 */
#include "platform/Animation.h"
#include "platform/Names.h"
#include "platform/NumberText.h"

DESCRIBE(AnimationEvent);
DESCRIBE(AnimationTrack);
DESCRIBE(AnimationClip);
DESCRIBE(AnimationDirection);
DESCRIBE(AnimationState);
DESCRIBE(AnimationTransition);
DESCRIBE(AnimationParameter);
DESCRIBE(AnimatorController);

// A set length wins; otherwise the longer of frames and tracks counts. 8 frames at 10 per second
// with a last point at 1.2 give 1.2. The result is always above 0: a clip with neither lasts 1
// second.
float AnimationClip::Length() const {
    if (length > 0) return length;
    float longest = framesPerSecond > 0 ? float(frames.Count()) / framesPerSecond : 0;
    // Only the last point is looked at, so points have to be in order of time.
    for (Ref<AnimationTrack> track : tracks) if (track->points.Count() > 0) longest = std::max(longest, track->points.Last().x);
    return longest > 0 ? longest : 1;
}

// Reports only the first event without an answer; one component that has the operation is enough.
std::string AnimationClip::ProblemOn(const Object& player) const {
    for (const Ref<AnimationEvent>& event : events) {
        bool isHeard = false;
        for (int i = 0; i < player.ComponentCount(); ++i) isHeard |= player.ComponentAt(i).Info().FindOperation(event->call) != nullptr;
        if (!isHeard) return "no component has the operation " + event->call + " that " + path + " calls";
    }
    return {};
}

// ---- Transitions

static AnimationTransition::Condition ReadCondition(std::string_view text) {
    using enum AnimationTransition::Sign;
    // "!Walking" means equal to 0, and "Walking" alone means not 0. "MoveX > 0.1" is cut at its
    // spaces into name, sign and limit.
    if (text.starts_with('!')) return {NameId(text.substr(1)), Is, 0};
    const std::size_t cut = text.find(' ');
    if (cut == text.npos) return {NameId(text), IsNot, 0};
    const std::size_t second = std::min(text.find(' ', cut + 1), text.size());
    const std::string_view sign = text.substr(cut + 1, second - cut - 1);
    // Any other sign, "==" among them, means Is.
    const auto means = sign == ">" ? Above : sign == "<" ? Below : sign == ">=" ? AtLeast : sign == "<=" ? AtMost : sign == "!=" ? IsNot : Is;
    // A limit that can't be read counts as 0.
    return {NameId(text.substr(0, cut)), means, ReadFloat(text.substr(second)).value_or(0)};
}

int AnimatorController::StateNumber(int id) const {
    for (int i = 0; i < states.Count(); ++i) if (NameId(states[i]->name) == id) return i;
    return -1;
}

void AnimatorController::ReadTransitions() {
    for (const Ref<AnimationTransition>& t : transitions) {
        // An empty from gives -1, which stands for any state.
        t->fromState = t->from.empty() ? -1 : StateNumber(NameId(t->from));
        t->toState = StateNumber(NameId(t->to));
        // Without this a second call would add every condition again.
        t->conditions.clear();
        for (const std::string& condition : t->when) t->conditions.push_back(ReadCondition(condition));
    }
}

// ---- Tracks

static Handle<Object> Find(Object& from, std::string_view way) {
    // A leading slash searches by name from anywhere. Otherwise each step goes down to a child:
    // "Glow/Flame" takes Glow, then Flame. A missing child ends the walk with an empty handle.
    if (way.starts_with('/')) return Object::FindActive(way.substr(1));
    Handle<Object> at = from;
    while (!way.empty() && at) {
        const std::string_view step = way.substr(0, way.find('/'));
        // The last step has no slash after it, so its size plus 1 would go past the end.
        way.remove_prefix(std::min(way.size(), step.size() + 1));
        if (step != ".") at = at->Child(step);
    }
    return at;
}

// Finds once what the tracks write to, not in every frame.
void BoundTracks::Bind(Object& object, const Ref<AnimationClip>& clip) {
    bound_.clear();
    if (!clip) return;
    for (Ref<AnimationTrack> track : clip->tracks) {
        Bound bound{track, Find(object, track->object), {}, nullptr};
        if (!bound.object) continue;
        const std::size_t dot = track->value.find('.');
        // Only a known class before the dot makes this a component's field. Others, like "scale",
        // keep a null number and are told apart by name in Apply.
        if (const ClassInfo* info = ClassInfo::Named(track->value.substr(0, dot)); info && dot != track->value.npos) {
            const std::size_t part = track->value.find('.', dot + 1);
            const std::string field = track->value.substr(dot + 1, part - dot - 1);
            for (int i = 0; i < bound.object->ComponentCount(); ++i) {
                Component& c = bound.object->ComponentAt(i);
                if (!c.Info().Is(*info)) continue;
                bound.component = c;
                if (part == track->value.npos) bound.number = FieldOf<float>(c, field);
                else if (Color* color = FieldOf<Color>(c, field)) {
                    const std::size_t channel = std::string_view("rgba").find(track->value[part + 1]);
                    // Counts on r, g, b and a lying one after another: for
                    // "SpriteRenderer.color.a" the channel is 3, three floats past r.
                    if (channel < 4) bound.number = &color->r + channel;
                }
                // Only the first component of the class is tried, even if it lacks the field.
                break;
            }
            // A field that wasn't found drops the track.
            if (!bound.number) continue;
        }
        bound_.push_back(bound);
    }
}

// Holds the first value before the first point and the last one after the end. Between (0, 0) and
// (1, 10), time 0.25 gives 2.5.
static float ValueAt(const AnimationTrack& track, float time) {
    const List<Vec2>& points = track.points;
    if (points.Count() == 0) return 0;
    int next = 0;
    while (next < points.Count() && points[next].x <= time) ++next;
    if (next == 0) return points[0].y;
    if (next == points.Count() || track.jumps) return points[next - 1].y;
    const Vec2 a = points[next - 1], b = points[next];
    // The search leaves a.x <= time < b.x, so the divisor is above 0 even where points share a
    // time.
    return Blend(a.y, b.y, (time - a.x) / (b.x - a.x));
}

void BoundTracks::Apply(const Bound& bound, float value) {
    // The number lies inside the component, so the handle is asked first whether that still
    // exists.
    if (bound.number) { if (bound.component) *bound.number = value; return; }
    if (!bound.object) return;
    Object& o = *bound.object;
    const std::string& what = bound.track->value;
    if (what == "active") o.SetActive(value > 0);
    else if (what == "rotation") o.SetLocalRotation(Turn::Degrees(value));
    else if (what == "scale") o.SetLocalScale({value, value, 1});
    else if (what == "scale.x" || what == "scale.y") { Vec3 s = o.LocalScale(); (what.back() == 'x' ? s.x : s.y) = value; o.SetLocalScale(s); }
    else if (what == "position.x" || what == "position.y") { Vec3 p = o.LocalPosition(); (what.back() == 'x' ? p.x : p.y) = value; o.SetLocalPosition(p); }
}

void BoundTracks::Show(float seconds) {
    // Runs in the order of the tracks: where two write the same value, the later one stays.
    for (std::size_t i = 0; i < bound_.size(); ++i) Apply(bound_[i], ValueAt(*bound_[i].track, seconds));
}
