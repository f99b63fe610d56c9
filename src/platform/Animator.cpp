/*
 * Moves the enabled animators through the states of their controllers. AdvanceAll walks the roster
 * and calls Advance, which takes at most one transition, chooses the clip, moves the time on,
 * shows the picture and fires the events it passed, in this order. Parameters are copied from the
 * controller and kept as floats under their ids. As the controller may be swapped at any moment,
 * SetFloat, GetFloat, Play and Advance call Prepare first, which compares it with prepared_.
 */
#include "platform/Animator.h"
#include "platform/Names.h"
#include "platform/World.h"

DESCRIBE(Animator, Restart);

static Roster<Animator>& animators = *new Roster<Animator>;

int Animator::Id(std::string_view name) { return NameId(name); }

// ---- Parameters

void Animator::SetFloat(int id, float value) {
    Prepare();
    for (auto& [known, present] : parameters_) if (known == id) present = value;
}

float Animator::GetFloat(int id) const {
    // Reading may be the first thing done after a change of controller, so even a getter has to
    // fill the list.
    const_cast<Animator*>(this)->Prepare();
    for (auto [known, present] : parameters_) if (known == id) return present;
    return 0;
}

// Works only when the controller is another than last time. The state falls back to -1, so that
// the next Advance enters the first one.
void Animator::Prepare() {
    if (prepared_ == controller) return;
    const auto former = std::exchange(parameters_, {});
    prepared_ = controller;
    state_ = -1;
    clip_ = nullptr;
    if (!controller) { parameters_ = former; return; }              // they are there again when it is given back
    controller->ReadTransitions();
    for (Ref<AnimationParameter> p : controller->parameters) {
        float value = p->value;
        // Values set under the former controller win over authored ones: if a parameter was
        // authored as 1 and set to 3, a new controller with the same name starts with 3.
        for (auto [known, present] : former) if (known == Id(p->name)) value = present;
        parameters_.push_back({Id(p->name), value});
    }
}

static bool Holds(const Animator& animator, const AnimationTransition::Condition& condition) {
    using enum AnimationTransition::Sign;
    const float value = animator.GetFloat(condition.parameter), limit = condition.limit;
    switch (condition.sign) {
        case Is: return value == limit;
        case IsNot: return value != limit;
        case Above: return value > limit;
        case Below: return value < limit;
        case AtLeast: return value >= limit;
        case AtMost: return value <= limit;
    }
    return false;
}

// ---- States

void Animator::Play(std::string_view state, float time) { Play(Id(state), time); }

void Animator::Play(int state, float time) {
    Prepare();
    if (!controller) return;
    if (const int number = controller->StateNumber(state); number >= 0) Enter(number, time);
}

void Animator::Restart() {
    // Both are needed: without a prepared controller Prepare runs again, and with an empty list it
    // finds no former values to carry over.
    prepared_ = nullptr;
    parameters_.clear();
    Prepare();
    if (controller && controller->states.Count() > 0) Enter(0, 0);
}

std::string Animator::StateName() const { return state_ >= 0 && controller ? controller->states[state_]->name : ""; }
std::string Animator::StateTag() const { return state_ >= 0 && controller ? controller->states[state_]->tag : ""; }
int Animator::StateId() const { return state_ >= 0 ? Id(StateName()) : 0; }
std::string Animator::ClipName() const { return clip_ ? clip_->name : ""; }

void Animator::Enter(int state, float time) {
    state_ = state;
    time_ = time;
    changed_ = true;
    // Forgotten so that ChooseClip binds the tracks anew even if the new state has the same clip.
    clip_ = nullptr;
    ChooseClip();
    Show();
}

void Animator::ChooseClip() {
    const AnimationState& state = *controller->states[state_];
    Ref<AnimationClip> chosen = state.clip;
    mirrored_ = turns_ = false;
    if (state.directions.Count() > 0) {
        const Vec2 points{GetFloat(state.xParameter), GetFloat(state.yParameter)};
        // Below any cosine, so the first direction is taken even if it points the opposite way.
        float nearest = -2;
        for (Ref<AnimationDirection> d : state.directions) {
            const float length = Length(points) * Length(d->towards);
            const float likeness = length > 0 ? (points.x * d->towards.x + points.y * d->towards.y) / length : 0;
            // Gathered over all directions, not just the chosen one, so that Show also sets the
            // flip back when an unmirrored one follows.
            turns_ = turns_ || d->mirrored;
            // The small lead keeps ties with the earlier direction: (1, 1) is as near to right as
            // to up, and whichever is listed first stays. With both parameters at 0 the first one
            // wins.
            if (likeness > nearest + 1e-4f) { nearest = likeness; chosen = d->clip; mirrored_ = d->mirrored; }
        }
    }
    if (chosen == clip_) return;
    clip_ = chosen;
    tracks_.Bind(object, clip_);
}

void Animator::TakeTransition() {
    for (const Ref<AnimationTransition>& t : controller->transitions) {
        // No origin at all means from any state. An origin that has a name but no number matches
        // none.
        if ((t->fromState >= 0 || !t->from.empty()) && t->fromState != state_) continue;
        if (time_ < t->after || !std::ranges::all_of(t->conditions, [this](const auto& c) { return Holds(*this, c); })) continue;
        // A transition from any state does not restart the state it leads to, but it still ends
        // the search. One that names its origin may lead back to it and begin anew.
        if (t->toState >= 0 && (t->toState != state_ || t->fromState >= 0)) Enter(t->toState, 0);
        return;
    }
}

// ---- What is seen

void Animator::Show() {
    if (!clip_) return;
    // A looping clip at 2.25 shows its 0.25, one that does not loop stays at its end.
    const float length = clip_->Length(), passed = clip_->loops ? time_ - Down(time_) : std::min(time_, 1.f);
    const float seconds = passed * length;
    if (const int count = clip_->frames.Count(); count > 0) {
        // The small addition keeps a product such as 2.9999 from showing the frame before.
        const int step = int(seconds * clip_->framesPerSecond + 1e-3f);
        const int frame = clip_->frames[clip_->loops ? step % count : std::min(step, count - 1)];
        for (int i = 0; i < object.ComponentCount(); ++i) {
            Component& c = object.ComponentAt(i);
            Ref<Sprite>* sprite = FieldOf<Ref<Sprite>>(c, "sprite");
            if (!sprite || !*sprite) continue;
            if (const Ref<Sprite> next = (*sprite)->Sibling(frame)) *sprite = next;
            if (turns_) if (bool* flip = FieldOf<bool>(c, "flipX")) *flip = mirrored_;
            break;
        }
    }
    tracks_.Show(seconds);
}

// Those in (from, to], counted in whole clips; at the very beginning also those at 0.
void Animator::FireEvents(float from, float to) {
    if (!clip_ || clip_->events.Count() == 0) return;
    // Held here, as a call below may replace clip_ while the loop still reads its events.
    const Ref<AnimationClip> clip = clip_;
    const float length = clip->Length();
    // From 0.9 to 2.1 goes through the rounds 0, 1 and 2; an event in the middle of the clip is
    // then due once, at 1.5.
    for (float round = Down(std::max(from, 0.f)); round <= to; ++round) {
        if (!clip->loops && round > 0) return;
        for (int i = 0; i < clip->events.Count(); ++i) {
            const float at = round + std::min(clip->events[i]->time / length, 1.f);
            const bool isNew = at > from || (from <= 0 && at == 0);
            if (!isNew || at > to) continue;
            object.Call(clip->events[i]->call);
            if (clip_ != clip || !IsActiveAndEnabled()) return;     // the call led elsewhere
        }
    }
}

std::string Animator::Problem(const Object* bearer) const {
    if (!controller || !bearer) return {};
    std::string problem;
    const auto look = [&](const Ref<AnimationClip>& clip) { if (clip && problem.empty()) problem = clip->ProblemOn(*bearer); };
    for (const Ref<AnimationState>& state : controller->states) {
        look(state->clip);
        for (const Ref<AnimationDirection>& direction : state->directions) look(direction->clip);
    }
    return problem;
}

// ---- Time

void Animator::Created() { Prepare(); }

void Animator::Enabled() {
    animators.Enter(*this);
    time_ = 0;
    // Makes the next Advance bind the clip again; the state itself is kept.
    clip_ = nullptr;
}

void Animator::Disabled() { animators.Leave(*this); }

void Animator::Advance(float seconds) {
    Prepare();
    changed_ = false;
    if (!controller || controller->states.Count() == 0) return;
    if (state_ < 0) Enter(0, 0);
    TakeTransition();
    ChooseClip();
    const AnimationState& state = *controller->states[state_];
    float pace = speed * state.speed;
    // A factor of 0 leaves the pace as it is and does not stop the clip.
    if (!state.speedParameter.empty()) if (const float factor = GetFloat(state.speedParameter); factor != 0) pace *= factor;
    const float before = time_;
    // A tenth of a second in a clip of half a second adds 0.2. Without a clip the time counts
    // seconds.
    time_ += seconds * pace / (clip_ ? clip_->Length() : 1);
    Show();
    FireEvents(before, time_);
}

void Animator::AdvanceAll() {
    animators.Each([](Animator& a) {
        World::Guard(a, "animation", [&a] { a.Advance(a.unscaledTime ? Time::realFrame : Time::frame); });
    });
}
