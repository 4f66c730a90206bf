#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ZBehaviorTree::CommonData::IOData {
struct Node;
}

enum class NodeSkinOption : uint8_t { DEFAULT, BEHAVIORTREE };

// For a view that draws behaviour trees turn by turn: its settings, and what it is told.
namespace CGraphData {

struct Label {
    std::string_view text, tooltip;
};
using Trace = std::vector<std::shared_ptr<const ZBehaviorTree::CommonData::IOData::Node>>;

inline int framePerTurn = 200;
inline float nodeLeftOffset = 195, nodeTopOffset = 125;
inline float nodeWidth = 185, nodeHeight = 100;
inline NodeSkinOption behaviorTreeNodeSkin = NodeSkinOption::DEFAULT;

// Enter a character's name, and its AI keeps the conditions and choices of its last step there.
inline std::map<std::string, Trace> behaviorTreeDataRecorder;

constexpr Label frameField{"Frames Per Turn", "Maximum frames per turn to display"};
constexpr Label columnsField{"Columns Per Turn", "Maximum columns per turn to display"};
constexpr Label nodeSkinField{"Selected Node Skin", "Node skin to display"};

}  // namespace CGraphData
