/*
 * Builds a DialogueGraph in memory from chained calls, so that a test can write a conversation in
 * place. Say and Ask add nodes, Join adds the edges between them by id, and Open names the start,
 * calls Filled and hands out the graph, so it belongs at the end of the chain.
 */
#pragma once
#include "story/DialogueGraph.h"

// A dialogue, written line by line.
class Talk {
public:
    Talk& Say(const std::string& id, List<std::string> lines = newList, std::initializer_list<const char*> options = {}) {
        const Ref<DialogueNode> node = New<DialogueNode>();
        node->id = node->nodeName = id;
        node->whatIHaveToSay = lines;
        for (const char* text : options) {
            node->options.Add(New<DialogueOption>());
            node->options.Last()->text = text;
        }
        graph->nodes.Add(node);
        return *this;
    }
    // A fork with both its ways.
    Talk& Ask(const std::string& id, const std::string& question) {
        const Ref<BoolNode> fork = New<BoolNode>();
        fork->id = id;
        fork->invokeFunction = question;
        fork->options = {New<DialogueOption>(), New<DialogueOption>()};
        graph->nodes.Add(fork);
        return *this;
    }
    Talk& Join(const std::string& port, const std::string& to) {
        const Ref<GraphConnection> connection = New<GraphConnection>();
        connection->from = port;
        // The source is given as a whole port and the target as a bare id: "noon" is stored as
        // "noon.enter".
        connection->to = to + ".enter";
        graph->connections.Add(connection);
        return *this;
    }
    DialogueGraph& Open(const std::string& start, const std::string& keywords = "") {
        graph->start = start;
        graph->keywords = keywords;
        graph->Filled();
        return *graph;
    }
    Ref<DialogueNode> operator[](std::string_view id) const { return As<DialogueNode>(graph->Node(id)); }

    const Ref<DialogueGraph> graph = New<DialogueGraph>();
};
