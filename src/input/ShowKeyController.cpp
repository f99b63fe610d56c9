/*
 * Hangs a key cap on a button on request and takes it off again through the handle kept from
 * making it.
 */
#include "input/ShowKeyController.h"
#include "core/Tracker.h"
#include "input/ButtonNames.h"
#include "input/UIJoystickController.h"
#include "platform/Content.h"
#include "platform/Element.h"
#include "platform/Label.h"

DESCRIBE(ShowKeyController);

void ShowKeyController::Start() { Tracker::ST->uiJoystickController->showKeys.Add(*this); }

void ShowKeyController::Show(bool isShown) {
    // The old cap goes first, so asking twice does not leave two on the button.
    if (cap_) cap_->Destroy();
    cap_ = {};
    if (isShown && object.IsActiveInScene()) cap_ = MakeCap(object, ButtonNames::Of(command, padAction));
}

Handle<Object> ShowKeyController::MakeCap(Object& button, const std::string& text) {
    if (text.empty()) return {};
    const Handle<Object> cap = Content::Template("Prefabs/Interface/key_cap")->Copy(button);
    TextGraphic& label = *cap->GetInChildren<TextGraphic>();
    label.text = text;
    // A text 30 wide gives 48; one 10 wide would give 28 and is raised to 36, a square.
    cap->Get<Element>()->SetSize({std::max(36.f, label.PreferredWidth() + 18), 36});
    cap->SetActive(true);
    return cap;
}
