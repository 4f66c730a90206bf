/*
 * Reads the layout of a base at one defence level, from the level down to its nodes and the links
 * between them. Node links arrive as texts parted by "|", either as plain names or as pairs joined
 * by "_", and the readers here turn the pairs into small records. Links are kept as names, not
 * pointers, so whoever follows one looks the node up through GetDefenseNodeInfo.
 */
#include "model/assault/ZAssaultDefenseInfo.h"

#include "model/FindByID.h"
#include "model/assault/NameLists.h"

using engine::Json;

namespace {

using Node = ZAssaultDefenseInfo::DefenseNodeInfo;

// "north_left" is a node, and something about it.
std::pair<std::string, std::string> PairOf(std::string_view text) {
    const std::vector<std::string_view> pieces = engine::Split(text, '_');
    // A text without "_" is an error rather than a node without details. Pieces after the second
    // are dropped, so a node's name must not contain "_" itself: "north_gate_left" would give
    // "north" and "gate".
    if (pieces.size() < 2) throw engine::ParseError{"not a pair: " + std::string(text)};
    return {std::string(pieces[0]), std::string(pieces[1])};
}

void ReadAssistants(const Json& value, Node& node) {
    // NamesOrNone matters here: an empty text gives no round of the loop, whereas PairOf would
    // throw on it.
    for (const std::string& text : NamesOrNone(value)) {
        const auto [name, direction] = PairOf(text);
        // Entries are added to what the node already holds, so a node is meant to be read once.
        node.AssistByNodes.push_back({name, direction});
    }
}

void ReadExtraFury(const Json& value, Node& node) {
    for (const std::string& text : NamesOrNone(value)) {
        // "north_0.5" gives the node "north" a Fury of 0.5; PairOf leaves the number as text, and
        // it is parsed here.
        const auto [name, fury] = PairOf(text);
        node.ExtraFuryForNodes.push_back({name, Reading::Number<float>(fury)});
    }
}

}  // namespace

std::optional<engine::ParseError> ZAssaultDefenseInfo::AssistanceInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<AssistanceInfo> Fields[] = {
        {"TotalUnit", &AssistanceInfo::TotalUnit},
        {"PercentOrigin", &AssistanceInfo::PercentOrigin},
        {"PercentPerNumCheck", &AssistanceInfo::PercentPerNumCheck},
        {"PercentPerDeadTeammate", &AssistanceInfo::PercentPerDeadTeammate},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> Node::LoadJSON(const Json& data) {
    static const engine::JsonField<Node> Fields[] = {
        {"_Node", &Node::_Node},
        {"NodeID", &Node::NodeID},
        {"BeAttackedByNodes", ReadNames<&Node::BeAttackedByNodes>},
        {"RequiredNodes", ReadNames<&Node::RequiredNodes>},
        {"UnlockNodes", ReadNames<&Node::UnlockNodes>},
        {"AssistByNodes", ReadAssistants},
        {"ExtraFuryForNodes", ReadExtraFury},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultDefenseInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAssaultDefenseInfo> Fields[] = {
        {"_Level", &ZAssaultDefenseInfo::_Level},
        {"CheckingTime", &ZAssaultDefenseInfo::CheckingTime},
        {"ListAssistance", &ZAssaultDefenseInfo::ListAssistanceInfo},
        {"ListAttackNode", Reading::AsPieces<&ZAssaultDefenseInfo::ListAttackNode>},
        {"ListDefenseNode", &ZAssaultDefenseInfo::ListDefenseNodeInfo},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::shared_ptr<Node> ZAssaultDefenseInfo::GetDefenseNodeInfo(std::string_view node) const {
    // Compares the node's name, not its NodeID.
    return FindBy(ListDefenseNodeInfo, &Node::_Node, node);
}
