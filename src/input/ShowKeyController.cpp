#include "input/ShowKeyController.h"
#include "core/Tracker.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Element.h"
#include "platform/Label.h"

DESCRIBE(ShowKeyController);

void ShowKeyController::Start() { Tracker::ST->uiJoystickController->showKeys.Add(*this); }

std::string ShowKeyController::Text() const {
    if (!Tracker::ST->database->usingController) {
        const KeyCode* key = FieldOf<KeyCode>(*Tracker::ST->keyMapperController, command);
        return KeyMapperController::GetKeyboardDisplayName(key ? *key : CodeNamed(command));
    }
    const ActionMap* actions = Tracker::ST->uiJoystickController->Actions();
    const Action* action = actions && !padAction.empty() ? const_cast<ActionMap*>(actions)->Find(padAction) : nullptr;
    return action ? action->bindings.front().Label() : "";
}

void ShowKeyController::Show(bool isShown) {
    if (cap_) cap_->Destroy();
    cap_ = {};
    const std::string text = isShown && object.IsActiveInScene() ? Text() : "";
    if (text.empty()) return;
    cap_ = Content::Template("Prefabs/Interface/key_cap")->Copy(object);
    TextGraphic& label = *cap_->GetInChildren<TextGraphic>();
    label.text = text;
    cap_->Get<Element>()->SetSize({std::max(36.f, label.PreferredWidth() + 18), 36});
    cap_->SetActive(true);
}
