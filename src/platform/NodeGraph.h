#pragma once
#include "platform/Content.h"

class NodeGraph;

// A node of an authored graph. Nodes are joined from an output port of one to an input port of another; ports have names,
// one output may lead to several nodes, and the order in which they were joined stays.
class GraphNode : public Record {
    DESCRIBED(GraphNode)
    FIELD(std::string, id);                             // unique in the graph; connections name it
    std::string name;                                   // free to change while the game runs
    NodeGraph* graph = nullptr;

    List<Ref<GraphNode>> Connected(std::string_view port) const;        // to this port, input or output, in order
    Ref<GraphNode> First(std::string_view port) const;                  // none if nothing is connected
    bool IsConnected(std::string_view port) const { return bool(First(port)); }
};

class GraphConnection : public Record {
    DESCRIBED(GraphConnection)
    FIELD(std::string, from);                           // "greeting.options 0"
    FIELD(std::string, to);                             // "answer.enter"
};

// A file in content/data: {"class": "DialogueGraph", "nodes": [{"class": "SpeechNode", "id": "greeting", ...}],
// "connections": [{"from": "greeting.exit", "to": "answer.enter"}]}
class NodeGraph : public Asset {
    DESCRIBED(NodeGraph, Asset)
    FIELD(List<Ref<GraphNode>>, nodes, newList);
    FIELD(List<Ref<GraphConnection>>, connections, newList);
    Ref<GraphNode> Node(std::string_view id) const;
    void Filled() override;
};
