#pragma once
#include "story/DialogueNode.h"

// A conversation, a cutscene's talk or a book, as authored. It remembers where it was left until somebody opens it again.
class DialogueGraph : public NodeGraph {
    DESCRIBED(DialogueGraph, NodeGraph)
    FIELD(std::string, start);                          // the node that a talk begins with, by its id
    FIELD(std::string, keywords);                       // the one whose options are the topics that the speaker can answer
    Ref<DialogueNode> startingNode, keywordsNode;       // the same
    Ref<DialogueNode> current;
    Ref<InvokerNode> currentInvoker;                    // where Continue led to, if something happens there

    void Continue();                                    // by the present node's "exit"
    void PassForks();                                   // on from any fork where it stands, as the party answers
    void Filled() override;
};
