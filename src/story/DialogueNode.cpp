/*
 * Moves a talk from node to node and carries out what its nodes cause. Step turns a number into a
 * port name, and OnEnter of the node found there makes it the graph's current one. The graph holds
 * the position, so a node that is not current leaves it alone when stepped. Act copies the
 * template invoker, fills it from the node and activates it, while the Problem methods check
 * authored function names beforehand.
 */
#include "story/DialogueNode.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "rules/Belongings.h"
#include "story/ActionFamily.h"
#include "story/DialogueGraph.h"
#include "story/Invoker.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(DialogueOption);
DESCRIBE(DialogueNode);
DESCRIBE(BoolNode);
DESCRIBE(InvokerNode);

// Either condition is enough, while hidden overrules both.
bool DialogueOption::IsOffered() const {
    if (hidden) return false;
    if (Parser::MetPhaseCondition(questPhaseCondition)) return true;
    return !itemCondition.empty() && Belongings::Find(itemCondition);
}

std::string BoolNode::Problem(const Object*) const {
    return PartyController::StaticInfo().FindOperation(invokeFunction) ? "" : id + ": the party has no answer " + invokeFunction;
}

std::string InvokerNode::Problem(const Object*) const {
    const std::string problem = ScriptedActions::ProblemOf(Invoker::StaticInfo(), invokeFunction);
    return problem.empty() ? "" : id + ": " + problem;
}

static bool IsScrollOpen() {
    const Handle<ScrollController> scroll = Shown().scrollController;
    return scroll && scroll->object.IsActiveInScene();
}

static void EndTalkInScroll() {
    if (!IsScrollOpen()) return;
    SceneController::sceneController->runningDialogueChain = false;
    Shown().scrollController->CloseScroll();
}

void DialogueNode::Step(int pathToTake) {
    name = nodeName;
    if (static_cast<DialogueGraph&>(*graph).current.OrNull() != this) return;

    std::string port = "exit";
    if (pathToTake == wayBack) port = "enter";
    else if (pathToTake != wayOn && pathToTake != nextChapter) {
        // The special numbers are dealt with above, so only places in options remain: with three
        // options, 2 gives the port "options 2", and 3 leaves the graph where it is.
        if (pathToTake < 0 || pathToTake >= options.Count()) return;
        port = PortOf(pathToTake);
    }
    if (const Ref<DialogueNode> next = As<DialogueNode>(First(port))) next->OnEnter();
    else EndTalkInScroll();
}

void DialogueNode::OnEnter() {
    name = nodeName;
    static_cast<DialogueGraph&>(*graph).current = Ref<DialogueNode>(this);
}

// A text in quotes is one that players see: the scroll translates it, and leaves the quotes out.
static std::string Translated(const std::string& text) {
    if (text.size() < 2 || !text.starts_with('"')) return text;
    // The closing quote is optional: "Hello" with both quotes has 7 characters and yields 5, and
    // with only the opening one 6 characters yield the same 5.
    const std::string english = text.substr(1, text.size() - 1 - text.ends_with('"'));
    return LocalizationHelper::Say(LocalizationHelper::SanitizeKeyPart(english), english);
}

void InvokerNode::Act(Component& walker, bool inScroll) const {
    if (invokeFunction.empty()) return;
    Invoker& invoker = *Tracker::ST->invoker->object.Copy(Vec3())->Get<Invoker>();
    invoker.functionToInvoke = invokeFunction;
    invoker.otherName = inScroll ? Translated(invokeString) : invokeString;
    invoker.substituteName = substituteName;
    invoker.amount = amount;
    invoker.indexNum = indexNum;
    invoker.genericBool = invokeBool;
    invoker.genericBool2 = invokeBool2;
    // Outside the scroll the copy keeps the template's own genericBool3.
    if (inScroll) invoker.genericBool3 = invokeBool3;
    invoker.listOfThings = listOfThings;
    invoker.invokeDelay = invokeDelay;
    invoker.object.SetActive(true);

    // Checked after activation, because the scroll may be closed by then and the copy goes at
    // once. Otherwise it outlasts its own delay by 1: a delay of 2 gives DestroyMe 3.
    if (inScroll && !IsScrollOpen()) invoker.DestroyMeNow();
    else walker.Run(invoker.DestroyMe(invokeDelay + 1));
}
