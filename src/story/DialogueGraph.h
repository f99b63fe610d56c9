#pragma once
#include "platform/NodeGraph.h"

// A conversation, a cutscene's talk or a book, as authored.
class DialogueGraph : public NodeGraph {
    DESCRIBED(DialogueGraph, NodeGraph)
};
