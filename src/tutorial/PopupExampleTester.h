#pragma once
#include "core/Signs.h"
#include "platform/Component.h"
#include <vector>

// Shows the texts and pictures that rise over heads, each as one call in the game raises it. F8 plays them all, F9 stops; Left and Right
// choose, R shows the chosen one again.
class PopupExampleTester : public Component {
    DESCRIBED(PopupExampleTester)
    FIELD(Handle<Object>, target);                  // over whom; none: the leader
    FIELD(bool, skipIdenticalExamples);
    FIELD(float, secondsBetweenPopups, 2);          // real ones
    FIELD(bool, preserveOriginalDelays);

    struct Example {
        std::string label;                          // "CombatAbilities:3 Resisted": which call of whom, and what it shows
        PopUp look;                                 // its text: "KEY:" and the English words, "RANDOM", "RANDOM_NEG", or as it stands
        bool operator==(const Example& other) const;        // they look alike
    };
    static std::vector<Example> BuildExamples();    // in PopupExamples.cpp
    static std::string ResolveText(const std::string& value);
    static std::string SourceLocation(const Example& example);

    static inline ClassWide<bool> isOpen{false};    // then its keys mean nothing else

    void Created() override;
    void Enabled() override { isOpen = true; }
    void Disabled() override { isOpen = false; }
    void Update() override;
    void OnDebugPanel() override;

    void StartTests();
    void StopTests();
    void PlayFromSelected();
    void Step(int direction);
    void ReplaySelected();
    void RebuildPlaylist(bool preserveSelection);
    const std::vector<int>& Playlist() const { return playlist_; }
    int Selected() const { return currentIndex_; }

private:
    Routine RunTests();
    void ShowSelectedPopup();
    const Example& Present() const;
    std::string GetDuplicateLocations(const Example& selected) const;
    std::vector<Example> examples_;
    std::vector<int> playlist_;                     // places among them
    int currentIndex_ = 0;
    std::string currentPopupText_;                  // as it was shown
    Routine sequence_;
    float scroll_ = 0;
};
