/*
 * Looks up a box's parameters and tells its kind, either from its look in a drawing or from a name
 * or number; unknown looks and texts throw.
 */
#include "battle/control/trees/IOData.h"

#include "engine/Json.h"

namespace ZBehaviorTree::CommonData::IOData {

const std::string* Node::FindInfo(std::string_view key) const {
    // No parameters at all and a missing key both give null.
    if (!InfoData) return nullptr;
    const auto found = InfoData->find(key);
    return found == InfoData->end() ? nullptr : &found->second;
}

NodeType ShapeMap::Map(std::string_view name) {
    constexpr std::pair<std::string_view, NodeType> Shapes[] = {
        {"octagon#FFCC00", NodeType::Sequence}, {"rectangle#FFCC00", NodeType::Selector},
        {"ellipse#FFCC00", NodeType::Action},   {"diamond#FFCC00", NodeType::Condition},
        {"hexagon#FFCC00", NodeType::Timer},
    };
    for (const auto& [shape, type] : Shapes) {
        if (shape == name) return type;
    }
    throw engine::ParseError{" GeometryMap does not contain " + std::string(name)};
}

NodeType ShapeMap::Convert(std::string_view name) {
    // A name is tried first, then a number: "Condition" and "3" give the same kind, and "7" is
    // passed on as it is.
    if (const auto type = engine::ParseEnum<NodeType>(name)) return *type;
    // Whoever builds a box complains of a number without a meaning.
    if (const auto number = engine::ParseNumber<int>(name)) return NodeType{*number};
    throw engine::ParseError{"no kind of node: " + std::string(name)};
}

}  // namespace ZBehaviorTree::CommonData::IOData
