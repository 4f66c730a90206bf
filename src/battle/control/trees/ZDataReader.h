#pragma once

#include "battle/control/trees/BehaviorComponent.h"
#include "battle/control/trees/IOData.h"
#include "engine/Json.h"

namespace ZBehaviorTree::IO {

// Reads a diagram, a JSON list of boxes, and builds trees from it.
class ZDataReader {
public:
    using Node = CommonData::IOData::Node;

    // False when something could not be read; what came before it stays.
    bool Load(std::string_view json);
    // A fresh tree whose leaves do what the tables say. None, and an error in the log, when the diagram
    // has no root, runs in a circle, or names what does not exist.
    std::unique_ptr<ZBehavior> CreateTree(const ActionMap& actions, const ConditionMap& conditions) const;

    const std::vector<Node>& GetData() const { return *mData; }
    const Node* GetRoot() const;

private:
    class Builder;

    void ReadConnections(const engine::Json& box);
    Node* FindNode(int id);

    // The components of the trees share it.
    std::shared_ptr<std::vector<Node>> mData = std::make_shared<std::vector<Node>>();
};

}  // namespace ZBehaviorTree::IO
