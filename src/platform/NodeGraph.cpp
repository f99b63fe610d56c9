/*
 * Ties authored nodes to their graph and follows connections by comparing texts. Filled has to run
 * before Connected can find anything, since it sets each node's pointer to the graph.
 */
#include "platform/NodeGraph.h"

DESCRIBE(GraphNode);
DESCRIBE(GraphConnection);
DESCRIBE(NodeGraph);

void NodeGraph::Filled() {
    for (Ref<GraphNode> node : nodes) {
        node->graph = this;
        if (node->name.empty()) node->name = node->id;
    }
    // The part before the first dot names the node. A bad connection is only reported; it stays in
    // the list, and Connected passes over it.
    for (Ref<GraphConnection> c : connections)
        for (const std::string& end : {c->from, c->to})
            if (!Node(end.substr(0, end.find('.')))) Content::Complain(path, "a connection names the node " + end + ", which is not there");
}

Ref<GraphNode> NodeGraph::Node(std::string_view id) const {
    for (Ref<GraphNode> node : nodes) if (node->id == id) return node;
    return {};
}

List<Ref<GraphNode>> GraphNode::Connected(std::string_view port) const {
    List<Ref<GraphNode>> connected(newList);
    if (!graph) return connected;
    const std::string here = id + "." + std::string(port);
    for (Ref<GraphConnection> c : graph->connections) {
        // The port may stand at either end of the connection, and the node wanted is at the other.
        const std::string* other = c->from == here ? &c->to : c->to == here ? &c->from : nullptr;
        if (!other) continue;
        if (Ref<GraphNode> node = graph->Node(std::string_view(*other).substr(0, other->find('.')))) connected.Add(node);
    }
    return connected;
}

Ref<GraphNode> GraphNode::First(std::string_view port) const {
    const List<Ref<GraphNode>> connected = Connected(port);
    return connected.Count() > 0 ? connected[0] : nullptr;
}
