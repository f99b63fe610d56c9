/*
 * Keeps a label in step with the LocalizationManager: while enabled it listens for loaded
 * languages and writes the text found under its key, or else the source text.
 */
#include "text/LocalizedText.h"
#include "platform/Label.h"
#include "text/LocalizationManager.h"

DESCRIBE(LocalizedText, Refresh, CaptureSourceText, SetSourceText, SetKeyOverride);

void LocalizedText::Created() {
    // With a target already set, the source text is not taken from the label.
    if (targetText) return;
    targetText = object.Get<TextGraphic>();
    if (sourceText.empty()) CaptureSourceText();
}

void LocalizedText::Enabled() {
    listener_ = LocalizationManager::OnLanguageChanged([this] { Refresh(); });
    // Catches up with a language that was loaded before this was enabled.
    if (LocalizationManager::IsReady()) Refresh();
}

void LocalizedText::Disabled() { LocalizationManager::RemoveListener(listener_); }

void LocalizedText::Refresh() { if (targetText && !sourceText.empty()) targetText->text = LocalizationManager::Get(Key(), sourceText); }

void LocalizedText::CaptureSourceText() { if (targetText) sourceText = targetText->text; }

void LocalizedText::SetSourceText(const std::string& newSourceText) {
    sourceText = newSourceText;
    Refresh();
}

void LocalizedText::SetKeyOverride(const std::string& newKey) {
    keyOverride = newKey;
    Refresh();
}
