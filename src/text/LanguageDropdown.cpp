/*
 * Fills the drop-down with the available languages, applies and stores the player's choice, and
 * renews texts that a change of language leaves outdated. A choice goes through ChangeLanguage to
 * Locales, whose notice comes back through OnLocaleChanged; that starts a routine which rebuilds
 * the list one frame later. The options and locales share their indexes, so the two must be filled
 * together, as PopulateDropdown does.
 */
#include "text/LanguageDropdown.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/Navigation.h"
#include "input/ButtonLists.h"
#include "lifecycle/SettingsController.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Widgets.h"
#include "text/LocalizationHelper.h"

DESCRIBE(LanguageDropdown, ChangeLanguage, CloseDropdown);

void LanguageDropdown::Start() {
    // This listener holds a bare this, so Destroyed has to remove it; otherwise a later change of
    // language would call into a component that is gone.
    listener_ = Locales::OnSelected([this](const Locales::Locale&) { OnLocaleChanged(); });
    LoadSavedLanguage();
    PopulateDropdown();
    // This one holds a handle and tests it, so it does nothing once the component is gone.
    languageDropdown->listeners.push_back([me = Handle<LanguageDropdown>(*this)](int index) { if (me) me->ChangeLanguage(index); });
}

void LanguageDropdown::Destroyed() { Locales::RemoveListener(listener_); }

void LanguageDropdown::LoadSavedLanguage() {
    for (const Locales::Locale& locale : locales) if (locale.code == Preferences::GetText("Language")) return Locales::Select(locale);
}

void LanguageDropdown::PopulateDropdown() {
    languageDropdown->options.Clear();
    locales = Locales::All();
    for (int i = 0; i < int(locales.size()); ++i) {
        const Ref<DropdownOption> option = New<DropdownOption>();
        option->text = LocalizationHelper::Say(locales[i].name);
        languageDropdown->options.Add(option);
        // The code identifies the selected language; its index is what the drop-down needs.
        if (locales[i].code == Locales::Selected().code) languageDropdown->value = i;
    }
    languageDropdown->RefreshShownValue();
}

void LanguageDropdown::ChangeLanguage(int index) {
    if (index < 0 || index >= int(locales.size())) return;
    // A copy, so that what is stored does not depend on the list after Select has told its
    // listeners.
    const std::string code = locales[index].code;
    Locales::Select(locales[index]);
    Preferences::SetText("Language", code);
    Preferences::Flush();
    RestoreNavigation();
}

// The open list had taken the keys and pads over: they get the preferences back, and the drop-down's own place among them.
void LanguageDropdown::RestoreNavigation() {
    constexpr int place = 24;
    const Handle<Tracker> st = Tracker::ST;
    const List<Handle<Object>> buttons = st->buttonLists->preferencesButtons;
    // A list of 24 entries or fewer has no such place; it is offered as it is, without writing
    // past its end.
    const bool hasPlace = buttons.Count() > place;

    Log::Line("Preference Buttons: ", buttons.Count());
    if (hasPlace) {
        Log::Line(buttons.Count());
        if (buttons[place]) Log::Line(buttons[place]->name);
    }
    if (hasPlace) buttons[place] = languageDropdown->object;
    Navigation::Offer(buttons, languageDropdown->object);
}

void LanguageDropdown::OnLocaleChanged() {
    if (!IsActiveAndEnabled()) return;
    // If the language changes again before the next frame, the waiting refresh is dropped and just
    // one runs.
    refresh_.Stop();
    refresh_ = Run(RefreshDropdownDelayed());
}

Routine LanguageDropdown::RefreshDropdownDelayed() {
    co_await NextFrame;
    Log::Line("Refreshing language dropdown");
    PopulateDropdown();
    RefreshOtherSettings();
    Log::Line("Language dropdown refreshed");
}

// Their labels are written in the language that was selected when they were set.
void LanguageDropdown::RefreshOtherSettings() {
    const Handle<SettingsController> settings = Tracker::ST->settingsController;
    // Each setter is given the value its slider already has: the setting stays the same, but its
    // label is written again.
    settings->SetTiredValue(settings->tiredSlider);
    settings->SetDirectDifficultySlider(settings->directDifficultySlider);
    settings->SetSpawnValue(settings->spawnSlider);
    settings->SetWindowDisplays();
    // There may be no party, so its names are renewed only if there is one.
    if (const Handle<PartyController> party = Tracker::ST->partyController) party->AssignTrueNames();
}

void LanguageDropdown::CloseDropdown() { if (languageDropdown) languageDropdown->Hide(); }
