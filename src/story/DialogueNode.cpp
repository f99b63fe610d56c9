#include "story/DialogueNode.h"
#include "core/Tracker.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(DialogueOption);
DESCRIBE(DialogueNode);
DESCRIBE(BoolNode);
DESCRIBE(InvokerNode);

static void EndTalkInScroll() {
    const Handle<ScrollController> scroll = Tracker::ST->uiController->scrollController;
    if (!scroll || !scroll->object.IsActiveInScene()) return;
    SceneController::sceneController->runningDialogueChain = false;
    scroll->CloseScroll();
}

void DialogueNode::Step(int pathToTake) {
    name = nodeName;
    if (static_cast<DialogueGraph&>(*graph).current.OrNull() != this) return;

    std::string port = "exit";
    if (pathToTake == wayBack) port = "enter";
    else if (pathToTake != wayOn && pathToTake != nextChapter) {
        if (pathToTake < 0 || pathToTake >= options.Count()) return;
        port = "options " + std::to_string(pathToTake);
    }
    if (const Ref<DialogueNode> next = As<DialogueNode>(First(port))) next->OnEnter();
    else EndTalkInScroll();
}

void DialogueNode::OnEnter() {
    name = nodeName;
    static_cast<DialogueGraph&>(*graph).current = Ref<DialogueNode>(this);
}
