/*
 * Plays a list of sample pop-ups, either as a timed sequence or one by one by hand. Created fills
 * examples_, and playlist_ then holds places in it, in the same order, with look-alikes left out
 * while skipIdenticalExamples is on. currentIndex_ is a place in playlist_, not in examples_; the
 * running sequence, the keys and the panel buttons share it. For that reason whatever takes over
 * from the sequence stops it before it shows a pop-up or rebuilds the list.
 */
#include "tutorial/PopupExampleTester.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/DebugPanel.h"
#include "platform/Device.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(PopupExampleTester);

// The label and the target are left out, so calls from different places can be equal. The texts
// are compared as they are stored, before ResolveText, so two "RANDOM" examples match although
// they will show different numbers.
bool PopupExampleTester::Example::operator==(const Example& other) const {
    const auto all = [](const PopUp& p) { return std::tuple(p.text, p.kind, p.size, p.scale, p.delay, p.isAboveMenus, p.isOverInterface); };
    return all(look) == all(other.look) && look.color == other.look.color && look.outline == other.look.outline && look.offset == other.look.offset;
}

std::string PopupExampleTester::ResolveText(const std::string& value) {
    // Drawn afresh at each call, so a replay of the same example can show another number.
    if (value == "RANDOM") return std::to_string(Random::Whole(0, 101));
    if (value == "RANDOM_NEG") return "-" + std::to_string(Random::Whole(0, 101));
    return value.starts_with("KEY:") ? LocalizationHelper::GetPopUp(value.substr(4), "PopUps_Main") : value;
}

std::string PopupExampleTester::SourceLocation(const Example& example) {
    const std::size_t colon = example.label.find(':');
    if (colon == std::string::npos) return example.label;
    // "CombatAbilities:3 Resisted" has its colon at 15 and the next space at 17, so one character
    // is taken and the result is "CombatAbilities.cpp : 3". Without a space the rest of the label
    // is taken.
    return example.label.substr(0, colon) + ".cpp : " + example.label.substr(colon + 1, example.label.find(' ', colon) - colon - 1);
}

// ---- Which of them are played

void PopupExampleTester::Created() {
    examples_ = BuildExamples();
    RebuildPlaylist(false);
}

const PopupExampleTester::Example& PopupExampleTester::Present() const { return examples_.at(std::size_t(playlist_.at(std::size_t(currentIndex_)))); }

// Of those that look alike the first one stands for all.
void PopupExampleTester::RebuildPlaylist(bool preserveSelection) {
    // Must be read before playlist_ is cleared. It is a place in examples_, which stays valid
    // through the rebuild, while currentIndex_ does not.
    const int selected = preserveSelection ? playlist_.at(std::size_t(currentIndex_)) : 0;
    playlist_.clear();
    currentIndex_ = 0;
    for (int i = 0; i < int(examples_.size()); ++i) {
        const auto place = examples_.begin() + i;
        // The search ends at the example itself when no equal one stands before it, so the first
        // of each group is kept.
        if (skipIdenticalExamples && std::find(examples_.begin(), place, *place) != place) continue;
        // The selected example may be dropped as a look-alike; then the one that stands for it is
        // chosen. If places 0 and 1 are alike and 1 was selected, place 0 becomes current.
        if (i == selected || (skipIdenticalExamples && *place == examples_.at(std::size_t(selected)))) currentIndex_ = int(playlist_.size());
        playlist_.push_back(i);
    }
    currentPopupText_.clear();
}

std::string PopupExampleTester::GetDuplicateLocations(const Example& selected) const {
    std::string all;
    // The example itself is told apart by its address, so selected has to be a reference into
    // examples_; a copy would be listed as its own duplicate.
    for (const Example& other : examples_) if (&other != &selected && other == selected) all += (all.empty() ? "" : ", ") + SourceLocation(other);
    return all;
}

// ---- Playing

void PopupExampleTester::ShowSelectedPopup() {
    const Example& example = Present();
    // A copy, so that the resolved text does not overwrite the "KEY:" or "RANDOM" in examples_.
    PopUp popUp = example.look;
    currentPopupText_ = popUp.text = ResolveText(popUp.text);
    popUp.over = popUp.isOverInterface ? Shown().mainCanvas : target ? target : Tracker::ST->player;
    if (!preserveOriginalDelays) popUp.delay = 0;
    Log::Line("POPUP ", currentIndex_ + 1, "/", playlist_.size(), " | ", SourceLocation(example), " | ", example.label, " | Text: ", currentPopupText_);
    popUp.Show();
}

Routine PopupExampleTester::RunTests() {
    // The loop counts with currentIndex_ itself, so the panel follows it and a stopped sequence
    // can go on from there. It breaks before the last increment, which would leave the index past
    // the end.
    for (;; ++currentIndex_) {
        ShowSelectedPopup();
        if (currentIndex_ + 1 == int(playlist_.size())) break;
        // Waits at least 0.2 seconds. With the usual 2 seconds and a kept delay of 0.375 the next
        // one follows after 2.375.
        co_await RealSeconds(std::max(secondsBetweenPopups, 0.2f) + (preserveOriginalDelays ? Present().look.delay : 0));
    }
    Log::Line("PopupExampleTester finished. Tested ", playlist_.size(), " source calls. (", examples_.size(), " total)");
}

void PopupExampleTester::StartTests() {
    RebuildPlaylist(false);
    PlayFromSelected();
}

void PopupExampleTester::StopTests() { sequence_.Stop(); }

void PopupExampleTester::PlayFromSelected() {
    // Two sequences at once would both advance currentIndex_.
    StopTests();
    sequence_ = Run(RunTests());
}

void PopupExampleTester::Step(int direction) {
    // At either end the index stays put, and the same pop-up is shown again.
    currentIndex_ = Clamp(currentIndex_ + direction, 0, int(playlist_.size()) - 1);
    ReplaySelected();
}

void PopupExampleTester::ReplaySelected() {
    StopTests();
    ShowSelectedPopup();
}

void PopupExampleTester::Update() {
    if (Input::WasPressed(KeyCode::F8)) StartTests();
    if (Input::WasPressed(KeyCode::F9)) StopTests();
    if (Input::WasPressed(KeyCode::LeftArrow)) Step(-1);
    if (Input::WasPressed(KeyCode::RightArrow)) Step(1);
    if (Input::WasPressed(KeyCode::R)) ReplaySelected();
}

// ---- The panel

// As it would stand in a source.
static std::string CallOf(const PopUp& p) {
    // Indexed by p.kind, so the order must follow that of PopUp::Kind.
    constexpr const char* kinds[] = {"Number", "Word", "News", "Picture"};
    const auto color = [](Color c) { return Log::Joined("{", c.r, ", ", c.g, ", ", c.b, ", ", c.a, "}"); };
    return Log::Joined("PopUp{.text = \"", p.text, "\", .over = whom, .offset = {", p.offset.x, ", ", p.offset.y, ", ", p.offset.z, "}, .size = ", p.size, ", .scale = ", p.scale,
                       ", .color = ", color(p.color), ", .outline = ", color(p.outline), ", .isOverInterface = ", p.isOverInterface ? "true" : "false", ", .delay = ", p.delay,
                       ", .isAboveMenus = ", p.isAboveMenus ? "true" : "false", ", .kind = PopUp::", kinds[p.kind], "}.Show();");
}

void PopupExampleTester::OnDebugPanel() {
    const Example& example = Present();
    // Worked out before the buttons, which may move the selection: the rest of this frame still
    // shows and copies the example it began with.
    const std::string call = CallOf(example.look), alike = GetDuplicateLocations(example);
    DebugPanel::Begin({240, 10}, 620);
    DebugPanel::Say(Log::Joined("POPUP TESTER  |  ", currentIndex_ + 1, "/", playlist_.size(), " shown  |  ", examples_.size(), " source calls  |  ", sequence_.IsRunning() ? "PLAYING" : "PAUSED"));
    DebugPanel::Say("SOURCE: " + SourceLocation(example) + "\nExample: " + example.label + (currentPopupText_.empty() ? "" : "   |   Displayed: " + currentPopupText_));
    if (DebugPanel::Press("< Previous", 120)) Step(-1);
    if (DebugPanel::Press("Replay (R)", 120)) ReplaySelected();
    if (DebugPanel::Press("Next >", 120)) Step(1);
    if (DebugPanel::Press("Play from here", 120)) PlayFromSelected();
    if (DebugPanel::Press("Stop (F9)", 120)) StopTests();
    if (const bool skips = DebugPanel::Switch("Skip identical settings (OFF = show every source line)", skipIdenticalExamples); skips != skipIdenticalExamples) {
        // The sequence reads playlist_ through currentIndex_, so it is stopped before both change.
        StopTests();
        skipIdenticalExamples = skips;
        RebuildPlaylist(true);
    }
    if (!alike.empty()) DebugPanel::Say("With identical settings: " + alike);
    DebugPanel::Read(call, 90, scroll_);
    if (DebugPanel::Press("Copy call", 120)) Device::Copy(call);
    DebugPanel::Say("F8: restart all    F9: stop    Left / Right: step    R: replay");
    DebugPanel::End();
}
