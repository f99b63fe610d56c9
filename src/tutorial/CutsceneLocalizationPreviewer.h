#pragma once
#include "platform/Component.h"
#include <map>
#include <vector>

class ScrollController;

// Shows the lines of cutscenes in their scroll, one by one and in every language: Left and Right, Home and End turn the lines, K and L
// the languages.
class CutsceneLocalizationPreviewer : public Component {
    DESCRIBED(CutsceneLocalizationPreviewer)
    FIELD(std::string, tableName, "Cutscenes_Main");
    FIELD(bool, showSpeaker, true);
    FIELD(std::string, previewSpeakerName, "Wanderer");

    void Enabled() override;
    void Disabled() override;
    void Update() override;
    void OnDebugPanel() override;

private:
    void GatherKeys();
    void ChangeEntry(int direction);                // past the end comes the beginning
    void ChangeLanguage(int direction);
    void ShowCurrentEntry() const;
    std::vector<std::string> keys_;
    std::map<std::string, std::string> english_;    // which stands in the talks themselves
    int currentIndex_ = 0, listener_ = 0;
};
