/*
 * Steps through the entries of a table and shows each in the scroll as a cutscene would have it.
 * Enabled gathers the keys, then listens for a change of language and shows the first text. Moving
 * to another entry shows it directly, while choosing a language shows it by way of the listener.
 * An empty keys_ means that nothing was begun, so the other callbacks check it before they act.
 */
#include "tutorial/CutsceneLocalizationPreviewer.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/DebugPanel.h"
#include "platform/Input.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(CutsceneLocalizationPreviewer);

static ScrollController& Scroll() { return *Shown().scrollController; }

void CutsceneLocalizationPreviewer::Enabled() {
    GatherKeys();
    if (keys_.empty()) return Log::Warning("No entries found in table: ", tableName);
    listener_ = Locales::OnSelected([this](const Locales::Locale&) { ShowCurrentEntry(); });
    ShowCurrentEntry();
}

void CutsceneLocalizationPreviewer::Disabled() {
    // Without keys Enabled went no further than its warning, so there is no listener to remove and
    // no preview to end.
    if (keys_.empty()) return;
    Locales::RemoveListener(listener_);
    Scroll().EndPreview();
}

void CutsceneLocalizationPreviewer::GatherKeys() {
    using LocalizationHelper::SanitizeKeyPart;
    keys_.clear();
    // The keys come from the first language whose table has entries; later tables are not loaded.
    // The list is emptied beforehand, so enabling again does not double it.
    for (const Locales::Locale& locale : Locales::All())
        if (const Locales::Table* table = keys_.empty() ? Locales::LoadTable(tableName, locale) : nullptr) for (const auto& [key, text] : *table) keys_.push_back(key);
    for (const std::string& path : Content::Paths("talks")) {
        const Ref<DialogueGraph> talk = Content::Load<DialogueGraph>(path);
        for (const Ref<GraphNode>& node : talk->nodes) {
            const DialogueNode& speech = static_cast<DialogueNode&>(*node);
            // The key is made of talk, node and place, counted from 0: the second text of node
            // "Gate" in talk "Arrival" is sought under "Arrival_Gate_1", if the cleaning leaves
            // both names as they are.
            for (int i = 0; i < speech.whatIHaveToSay.Count(); ++i)
                english_[SanitizeKeyPart(talk->name) + "_" + SanitizeKeyPart(speech.nodeName) + "_" + std::to_string(i)] = speech.whatIHaveToSay[i];
        }
    }
}

void CutsceneLocalizationPreviewer::Update() {
    if (keys_.empty()) return;
    if (Input::WasPressed(KeyCode::RightArrow)) ChangeEntry(1);
    if (Input::WasPressed(KeyCode::LeftArrow)) ChangeEntry(-1);
    if (Input::WasPressed(KeyCode::L)) ChangeLanguage(1);
    if (Input::WasPressed(KeyCode::K)) ChangeLanguage(-1);
    if (Input::WasPressed(KeyCode::Home)) ChangeEntry(-currentIndex_);
    // Home and End are steps too: with 40 keys and index 5, End moves by 34 to index 39.
    if (Input::WasPressed(KeyCode::End)) ChangeEntry(int(keys_.size()) - 1 - currentIndex_);
}

// The count is added first because the remainder of a negative number is negative in C++: with 40
// entries, -1 becomes 39 and 40 becomes 0. The count must not be 0, nor the place lie below
// -count.
static int Around(int place, int count) { return (place + count) % count; }

void CutsceneLocalizationPreviewer::ChangeEntry(int direction) {
    currentIndex_ = Around(currentIndex_ + direction, int(keys_.size()));
    ShowCurrentEntry();
}

void CutsceneLocalizationPreviewer::ChangeLanguage(int direction) {
    const std::vector<Locales::Locale>& all = Locales::All();
    const int now = int(std::ranges::find(all, Locales::Selected().code, &Locales::Locale::code) - all.begin());
    // The listener shows the entry anew, so it is not done here.
    Locales::Select(all.at(std::size_t(Around(now + direction, int(all.size())))));
}

void CutsceneLocalizationPreviewer::ShowCurrentEntry() const {
    const std::string& key = keys_.at(std::size_t(currentIndex_)), &code = Locales::Selected().code;
    std::string text = Locales::Entry(tableName, key).value_or("");
    // The text of the talks stands in only while the first listed language is chosen. In any
    // other, an empty entry shows as missing, with its key.
    if (text.empty() && code == Locales::All().front().code && english_.contains(key)) text = english_.at(key);
    if (text.empty()) text = "[MISSING: " + key + "]";
    // Chinese and Japanese get no space after the colon.
    const std::string gap = code.starts_with("zh") || code.starts_with("ja") ? "" : " ";
    Scroll().Preview(showSpeaker ? "<color=#003954>" + previewSpeakerName + ":</color>" + gap + "<color=#323232>" + text + "</color>" : "<color=#002972>" + text + "</color>", showSpeaker);
    Log::Line("[", currentIndex_ + 1, "/", keys_.size(), "] ", code, " - ", key);
}

void CutsceneLocalizationPreviewer::OnDebugPanel() {
    if (keys_.empty()) return;
    DebugPanel::Begin({240, 10}, 600);
    DebugPanel::Say(Log::Joined(currentIndex_ + 1, " / ", keys_.size(), "    ", Locales::Selected().code, "    ", keys_.at(std::size_t(currentIndex_)),
                                "\nLeft/Right Text    K/L Language    Home/End First/Last"));
    DebugPanel::End();
}
