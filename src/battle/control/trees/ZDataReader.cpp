/*
 * Turns a JSON diagram into nodes, and nodes into behavior trees. Load first reads the boxes into
 * mData and then links them by id, since a connection may name a box further down the list.
 * CreateTree starts at the root and lets Builder make one component per visit to a node, going
 * down depth first. Actions and conditions are looked up by node name in the caller's tables.
 * Errors travel as ParseError: Load answers them with false, CreateTree with a log entry and no
 * tree.
 */
#include "battle/control/trees/ZDataReader.h"

#include "battle/control/trees/Composites.h"
#include "battle/control/trees/Decorators.h"
#include "battle/control/trees/Leaves.h"
#include "core/ZLog.h"

using engine::Json;
using engine::ParseError;

namespace ZBehaviorTree::IO {

using namespace CommonData::IOData;
using namespace Components;

namespace {

constexpr float DefaultWait = 0.1f;
constexpr char UnknownAction[] = "[ZDataReader.CreateTree.CreateComponent] Could not found Action name ";
constexpr char UnknownCondition[] =
    "[ZDataReader.CreateTree.CreateComponent] Could not found Condition name ";

// Anything but an object leaves InfoData unset, while an empty object gives an empty map.
// CreateTimer relies on that difference.
void ReadInfo(const Json& info, Node& node) {
    if (!engine::IsObject(info)) return;
    node.InfoData.emplace();
    for (const auto& [key, value] : engine::Members(info)) node.InfoData->emplace(key, engine::Text(value));
}

void ReadType(const Json& type, Node& node) { node.Type = ShapeMap::Convert(engine::Text(type)); }

// Connections stay empty here; ReadConnections fills them once the nodes exist. PosX and PosY may
// be absent, but a missing Required field is an error, which ReadRecord returns and this function
// throws for Load to catch.
Node ReadNode(const Json& box) {
    using enum engine::Presence;
    static const engine::JsonField<Node> Fields[] = {
        {"ID", &Node::ID, Required},     {"Info", ReadInfo, Required}, {"IsRoot", &Node::IsRoot, Required},
        {"Name", &Node::Name, Required}, {"Type", ReadType, Required}, {"PosX", &Node::PosX},
        {"PosY", &Node::PosY},
    };
    Node node;
    if (const std::optional<ParseError> error = engine::ReadRecord(box, node, Fields)) throw *error;
    return node;
}

template <class Table>
const typename Table::mapped_type& Lookup(const Table& table, const Node& node, const char* complaint) {
    const auto found = table.find(node.Name);
    if (found == table.end()) throw ParseError{complaint + node.Name};
    return found->second;
}

// A "time" of "2.5" waits 2.5, and an Info object without "time" falls back to DefaultWait, 0.1. A
// text that is no number is an error, and so is a node whose Info was no object.
BehaviorComponent::Child CreateTimer(const Node& node) {
    const std::string* written = node.FindInfo("time");
    const std::optional<float> seconds = written ? engine::ParseNumber<float>(*written) : DefaultWait;
    if (!node.InfoData || !seconds)
        throw ParseError{"[ZDataReader.CreateTree] No time for " + node.ToString()};
    auto timer = std::make_unique<Decorators::Timer>();
    timer->SetTime(*seconds);
    return timer;
}

}  // namespace

// Builds one tree, from the root down.
class ZDataReader::Builder {
public:
    Builder(const ZDataReader& reader, const ActionMap& actions, const ConditionMap& conditions)
        : mReader(reader), mActions(actions), mConditions(conditions) {}

    // Children are added in the order of Connections, each with its whole subtree already built.
    BehaviorComponent::Child Build(const Node* node) {
        // Null comes either from GetRoot, when no node is marked as root, or from a connection
        // whose id FindNode did not know.
        if (!node) throw ParseError{"[ZDataReader.CreateTree] The root or a connected node is missing"};
        // mAncestors holds just the path from the root to here. With 1 to 2 to 1 the second visit
        // to 1 throws, as the recursion would not end. A node reached over two separate branches
        // is no circle and gets a component in each.
        if (std::ranges::count(mAncestors, node) > 0) {
            throw ParseError{"[ZDataReader.CreateTree] The connections lead back to " + node->ToString()};
        }
        BehaviorComponent::Child component = CreateComponent(*node);
        // The component receives the shared list along with the bare node pointer, because the
        // node lives inside that list.
        component->SetNodeData({mReader.mData, node});
        mAncestors.push_back(node);
        for (const Node* connected : node->Connections) component->Add(Build(connected));
        mAncestors.pop_back();
        return component;
    }

private:
    BehaviorComponent::Child CreateComponent(const Node& node) const {
        switch (node.Type) {
            case NodeType::Sequence: return std::make_unique<Composites::Sequence>();
            case NodeType::Selector: return std::make_unique<Composites::Selector>();
            case NodeType::Action:
                return std::make_unique<Actions::BehaviorAction>(Lookup(mActions, node, UnknownAction));
            case NodeType::Condition:
                return std::make_unique<Conditionals::Conditional>(
                    Lookup(mConditions, node, UnknownCondition));
            case NodeType::Timer: return CreateTimer(node);
        }
        // Reached by a type without a case above.
        throw ParseError{"[ZDataReader.CreateTree.CreateComponent] Type not support " +
                         engine::EnumName(node.Type)};
    }

    const ZDataReader& mReader;
    const ActionMap& mActions;
    const ConditionMap& mConditions;
    std::vector<const Node*> mAncestors;
};

// Text that is no JSON list is refused before mData is touched, so the earlier diagram remains.
bool ZDataReader::Load(std::string_view json) {
    const engine::SharedJson diagram = engine::ParseShared(json, nullptr, engine::JsonComments::Allow);
    if (!diagram || !engine::IsList(*diagram)) return false;
    // A new list instead of a cleared one: trees built earlier still point into the old one.
    mData = std::make_shared<std::vector<Node>>();
    try {
        for (const Json& box : engine::Items(*diagram)) mData->push_back(ReadNode(box));
        // Must wait until the first loop is done. Connections are pointers into the vector, and a
        // later push_back could move the nodes.
        for (const Json& box : engine::Items(*diagram)) ReadConnections(box);
    } catch (const ParseError&) {
        return false;
    }
    return true;
}

// "Con" has to be there even for a leaf, as an empty list.
void ZDataReader::ReadConnections(const Json& box) {
    const Json* connections = engine::Find(box, "Con");
    if (!connections || !engine::IsList(*connections)) throw ParseError{"Con is no list"};
    Node* node = FindNode(engine::Get<int>(box, "ID"));
    for (const Json& connection : engine::Items(*connections)) {
        int id = 0;
        engine::ReadValue(connection, id);
        // An unknown id is stored as null and does not fail Load; Build complains when it reaches
        // it.
        node->Connections.push_back(FindNode(id));
    }
}

// The first node with this id, or null. The pointer holds only as long as the list does not grow.
Node* ZDataReader::FindNode(int id) {
    const auto found = std::ranges::find(*mData, id, &Node::ID);
    return found == mData->end() ? nullptr : &*found;
}

// Of several, the last.
const Node* ZDataReader::GetRoot() const {
    const auto found = std::ranges::find(mData->rbegin(), mData->rend(), true, &Node::IsRoot);
    return found == mData->rend() ? nullptr : &*found;
}

std::unique_ptr<ZBehavior> ZDataReader::CreateTree(const ActionMap& actions,
                                                   const ConditionMap& conditions) const {
    try {
        return std::make_unique<ZBehavior>(Builder(*this, actions, conditions).Build(GetRoot()));
    } catch (const ParseError& error) {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, error.text);
        return nullptr;
    }
}

}  // namespace ZBehaviorTree::IO
