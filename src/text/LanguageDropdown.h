#pragma once
#include "platform/Component.h"
#include "platform/Locales.h"

class Dropdown;

// Where the player chooses the language, among the preferences.
class LanguageDropdown : public Component {
    DESCRIBED(LanguageDropdown)
    NEEDED(Handle<Dropdown>, languageDropdown);
    std::vector<Locales::Locale> locales;           // in the order of the options

    void PopulateDropdown();
    void ChangeLanguage(int index);                 // and remembers it; an index without a language does nothing
    void OnLocaleChanged();                         // the list is written anew in the next frame
    Routine RefreshDropdownDelayed();
    void RefreshOtherSettings();
    void LoadSavedLanguage();                       // of those in the list
    void CloseDropdown();

    void Start() override;
    void Destroyed() override;

private:
    void RestoreNavigation();
    int listener_ = 0;
    Routine refresh_;
};
