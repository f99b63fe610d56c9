#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "world/SceneController.h"
#include "input/KeyMapperController.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/NotBuilt.h"
#include "text/CJKLegacyTextWrapper.h"
#include "text/LocalizedUIText.h"

DESCRIBE(UIController);

UIController& UIControllerState::Whole() { return static_cast<UIController&>(*this); }

void UIController::UpdateStatSlider() { notBuilt("UIController::UpdateStatSlider"); }
void UIController::FillStatBoxes() { notBuilt("UIController::FillStatBoxes"); }
void UIController::ToggleShowStats() { notBuilt("UIController::ToggleShowStats"); }
void UIController::FetchInventoryItemStats() { notBuilt("UIController::FetchInventoryItemStats"); }
Routine UIController::PriceFlash(int, std::string) { notBuilt("UIController::PriceFlash"); return {}; }
void UIController::PopulatePersonalInventory() { notBuilt("UIController::PopulatePersonalInventory"); }
void UIController::TriggerLvlTabs() { notBuilt("UIController::TriggerLvlTabs"); }
void UIController::BeginFlashCharacterIcon(Handle<Object>, Color, float) { notBuilt("UIController::BeginFlashCharacterIcon"); }
void UIController::ReLinkScene() { sceneController = SceneController::sceneController; }

void UIController::MeasureCanvas() { notBuilt("UIController::MeasureCanvas"); }
void UIController::CheckQuestAlerts() { notBuilt("UIController::CheckQuestAlerts"); }
void UIController::SetTutorialState(bool) { notBuilt("UIController::SetTutorialState"); }
void UIController::ToggleQuests() { notBuilt("UIController::ToggleQuests"); }
void UIController::ToggleSettings() { notBuilt("UIController::ToggleSettings"); }
void UIController::ChangeShopInventoryRange(int) { notBuilt("UIController::ChangeShopInventoryRange"); }
void UIController::CloseStash() { notBuilt("UIController::CloseStash"); }
void UIController::SetButtonLineup(bool) { notBuilt("UIController::SetButtonLineup"); }
void UIController::ClearPlayerButtons() { notBuilt("UIController::ClearPlayerButtons"); }
void UIController::ToggleJoystick(bool) { notBuilt("UIController::ToggleJoystick"); }
void UIController::TalkToggle() { notBuilt("UIController::TalkToggle"); }
void UIController::AddQuest(const Ref<QuestBase>&, bool, bool) { notBuilt("UIController::AddQuest"); }

void UIController::ToggleButtonLineup() {
    const VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    const bool allowed[] = {true, progress.searchEnabled, progress.campEnabled, progress.handEnabled, progress.talentEnabled, progress.mapEnabled, progress.stealthEnabled};
    for (int i = 0; i < std::min(7, buttonLineUp.Count()); ++i) if (allowed[i] && buttonLineUp[i]) buttonLineUp[i]->SetActive(true);
}

// ---- The pointer and the sticks

static bool IsPadPressing() {
    const KeyMapperController& pad = *Tracker::ST->keyMapperController;
    return !Input::IsHeld(KeyCode::Mouse0) && (pad.gpadSouth[1] || pad.gpadSouth[2] || pad.gpadWest[1] || pad.gpadWest[2]);
}

bool UIController::IsPointerOverUIObject() const { return !IsPadPressing() && Interface::IsPointerOver(); }

bool UIController::IsPointerOverUIObjectSansThumbstick() const {
    if (!IsPointerOverUIObject()) return false;
    return std::ranges::none_of(Interface::ElementsUnder(Input::Pointer()), [](const Handle<Object>& element) { return element->name.find("Joystick") != std::string::npos; });
}

void UIController::JoystickToggleAlpha(float alpha) {
    if (!joyStick) return;
    if (const Handle<Image> base = joyStick->Get<Image>()) base->color = {1, 1, 1, alpha};
    if (joyStick->ChildCount() > 0) if (const Handle<Image> knob = joyStick->Child(0)->Get<Image>()) knob->color = {1, 1, 1, alpha};
}

void UIController::FixCJKWrapping(Handle<TextGraphic> textComponent) {
    if (!textComponent || textComponent->text.empty() || !CJKLegacyTextWrapper::IsNeededFor(Locales::Selected().code)) return;
    if (const Handle<LocalizedUIText> localized = textComponent->Get<LocalizedUIText>()) localized->ApplyCJKBestFit();
    CJKLegacyTextWrapper::FixLineStartPunctuation(textComponent, 12);
}
