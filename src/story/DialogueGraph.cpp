/*
 * Moves a talk's position along its node graph and, once the graph is filled, turns the two
 * authored ids into node references.
 */
#include "story/DialogueGraph.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"

DESCRIBE(DialogueGraph);

void DialogueGraph::Continue() {
    // Step replaces current, so this reference keeps hold of the node being left during the call.
    const Ref<DialogueNode> left = current;
    left->Step(DialogueNode::wayOn);
    currentInvoker = As<InvokerNode>(current);
}

void DialogueGraph::PassForks() {
    const PartyController& party = Party();
    while (const Ref<BoolNode> fork = As<BoolNode>(current)) {
        party.object.Call(fork->invokeFunction);
        fork->Step(party.conversationBool ? 1 : 0);
        // Without this return, a fork with no node behind the chosen port could be asked again
        // without end.
        if (current == fork) { Log::Warning(path, ": the fork ", fork->id, " leads nowhere."); return; }
    }
}

void DialogueGraph::Filled() {
    NodeGraph::Filled();
    const auto find = [this](const std::string& id) {
        const Ref<DialogueNode> node = As<DialogueNode>(Node(id));
        if (!node && !id.empty()) Content::Complain(path, "there is no speech " + id + " to begin with");
        return node;
    };
    startingNode = find(start);
    keywordsNode = find(keywords);
}
