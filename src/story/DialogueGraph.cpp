#include "story/DialogueGraph.h"

DESCRIBE(DialogueGraph);

void DialogueGraph::Continue() {
    const Ref<DialogueNode> left = current;
    left->Step(DialogueNode::wayOn);
    currentInvoker = As<InvokerNode>(current);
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
