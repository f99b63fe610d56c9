#pragma once
#include "platform/Component.h"

class TextGraphic;

// Shows a text of the LocalizationManager's in the label beside it.
class LocalizedText : public Component {
    DESCRIBED(LocalizedText)
    FIELD(Handle<TextGraphic>, targetText);         // none: the label of this object, which then also gives the source text
    FIELD(std::string, sourceText);                 // as authored; without it the label is left alone
    FIELD(std::string, keyOverride);                // empty: the source text is the key

    const std::string& Key() const { return keyOverride.empty() ? sourceText : keyOverride; }
    void Refresh();
    void CaptureSourceText();                       // takes what the label shows
    void SetSourceText(const std::string& newSourceText);
    void SetKeyOverride(const std::string& newKey);

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    int listener_ = 0;
};
