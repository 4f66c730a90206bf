#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

// Behaviour trees: asked once a step, they decide what a character does.
//
// A leaf that cannot do its work (a parameter is missing, say) throws engine::ParseError. It does not stop
// the tree: unless a kind says otherwise, it counts as a failure of the child in which it happened.
namespace ZBehaviorTree {

namespace CommonData::IOData {
struct Node;
}

// Running: not done yet, ask again in a later step.
enum class BehaviorReturnCode { Failure, Success, Running };

namespace Components {

class BehaviorComponent {
public:
    using Child = std::unique_ptr<BehaviorComponent>;
    using Node = CommonData::IOData::Node;

    virtual ~BehaviorComponent() = default;

    virtual BehaviorReturnCode Behave(float /*dt*/) { return BehaviorReturnCode::Failure; }
    // Kinds that take no children this way ignore it.
    virtual void Add(Child /*behave*/) {}

    // The box of the diagram that it was built from; none when code has built it.
    const std::shared_ptr<const Node>& GetNodeData() const { return mNodeData; }
    void SetNodeData(std::shared_ptr<const Node> data) { mNodeData = std::move(data); }
    // A parameter of that box. Throws when there is none.
    const std::string& GetMetaData(std::string_view key) const;

    // The last result; leaves and timers do not keep it.
    BehaviorReturnCode ReturnCode = BehaviorReturnCode::Failure;

protected:
    BehaviorReturnCode Answer(BehaviorReturnCode code) { return ReturnCode = code; }

private:
    std::shared_ptr<const Node> mNodeData;
};

// What a child answers, or `onError` when it is missing or cannot do its work.
BehaviorReturnCode Ask(BehaviorComponent* child, float dt,
                       BehaviorReturnCode onError = BehaviorReturnCode::Failure);

}  // namespace Components

// The leaves' work, and the tables by which diagrams name it.
using Action = std::function<BehaviorReturnCode(Components::BehaviorComponent&)>;
using Condition = std::function<bool(Components::BehaviorComponent&)>;
struct ActionMap : std::map<std::string, Action> {};
struct ConditionMap : std::map<std::string, Condition> {};

// A whole tree.
class ZBehavior {
public:
    explicit ZBehavior(Components::BehaviorComponent::Child root) : mRoot(std::move(root)) {}

    BehaviorReturnCode Behave(float dt) { return ReturnCode = Components::Ask(mRoot.get(), dt); }

    BehaviorReturnCode ReturnCode = BehaviorReturnCode::Failure;

private:
    Components::BehaviorComponent::Child mRoot;
};

}  // namespace ZBehaviorTree
