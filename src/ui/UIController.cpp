#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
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
void UIController::SetTutorialState(bool) { notBuilt("UIController::SetTutorialState"); }
void UIController::SetButtonLineup(bool) { notBuilt("UIController::SetButtonLineup"); }
void UIController::ToggleJoystick(bool) { notBuilt("UIController::ToggleJoystick"); }
void UIController::ScrollLists(int) { notBuilt("UIController::ScrollLists"); }
void UIController::MoveShopTab() {}
void UIController::TalkToggle() { notBuilt("UIController::TalkToggle"); }
void UIController::AddQuest(const Ref<QuestBase>&, bool, bool) { notBuilt("UIController::AddQuest"); }

void UIController::ToggleButtonLineup() {
    const VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    const bool allowed[] = {true, progress.searchEnabled, progress.campEnabled, progress.handEnabled, progress.talentEnabled, progress.mapEnabled, progress.stealthEnabled};
    for (int i = 0; i < std::min(7, buttonLineUp.Count()); ++i) if (allowed[i] && buttonLineUp[i]) buttonLineUp[i]->SetActive(true);
}

void UIController::FixCJKWrapping(Handle<TextGraphic> textComponent) {
    if (!textComponent || textComponent->text.empty() || !CJKLegacyTextWrapper::IsNeededFor(Locales::Selected().code)) return;
    if (const Handle<LocalizedUIText> localized = textComponent->Get<LocalizedUIText>()) localized->ApplyCJKBestFit();
    CJKLegacyTextWrapper::FixLineStartPunctuation(textComponent, 12);
}
