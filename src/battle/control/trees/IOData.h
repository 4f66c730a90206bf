#pragma once

#include "engine/Enum.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

// A behaviour tree as its author draws it: boxes and arrows.
namespace ZBehaviorTree::CommonData::IOData {

enum class NodeType { Sequence, Selector, Action, Condition, Timer };
BOOST_DESCRIBE_ENUM(NodeType, Sequence, Selector, Action, Condition, Timer)

struct Node {
    using Info = std::map<std::string, std::string, std::less<>>;

    std::string Name;  // of an action or a condition: which one
    int ID = 0;
    NodeType Type = NodeType::Sequence;
    std::vector<const Node*> Connections;  // none for an ID that no box has
    bool IsRoot = false;
    std::optional<Info> InfoData;  // its parameters, as texts
    std::string PosX, PosY;        // where the drawing shows it

    const std::string* FindInfo(std::string_view key) const;
    std::string ToString() const { return engine::EnumName(Type) + ":" + Name; }
};

// Both throw engine::ParseError for what they do not know.
namespace ShapeMap {

// The kind of a box by its look in a drawing: "diamond#FFCC00".
NodeType Map(std::string_view name);
// The same by the kind's name or number, known or not.
NodeType Convert(std::string_view name);

}  // namespace ShapeMap
}  // namespace ZBehaviorTree::CommonData::IOData
