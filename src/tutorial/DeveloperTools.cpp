/*
 * Opens and closes a list of switches, one for each child object. The active state of a child is
 * the only record of whether its tool is on, so the panel reads it and writes it back in every
 * pass.
 */
#include "tutorial/DeveloperTools.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/DebugPanel.h"
#include "platform/Input.h"

DESCRIBE(DeveloperTools);

void DeveloperTools::Update() {
    const Ref<VariableBase>& progress = Variables().myVariables;
    if (!progress || !progress->cheatMode || !Input::WasPressed(KeyCode::F10)) return;
    isOpen_ = !isOpen_;
    // Closing also puts the tools to rest, so opening again starts with all of them off.
    if (!isOpen_) for (const Handle<Object>& tool : object.Children()) tool->SetActive(false);
}

void DeveloperTools::OnDebugPanel() {
    if (!isOpen_) return;
    DebugPanel::Begin({10, 10}, 220);
    for (const Handle<Object>& tool : object.Children()) tool->SetActive(DebugPanel::Switch(tool->name, tool->IsActive()));
    DebugPanel::End();
}
