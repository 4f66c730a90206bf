#pragma once

#include "engine/scene/Bound.h"

#include <optional>
#include <vector>

class CUxButtonCampaignNode;
struct ZCampaignChapterInfo;

// One chapter of the map, with a child "Node_0", "Node_1" and so on for each of its nodes.
class CUxCampaignChapter final : public engine::Component {
public:
    // Draws its nodes as the player's records have them. Nothing without a row.
    void Init(const ZCampaignChapterInfo* chapter);
    void SetChapterToGrayScale();
    void ReturnNodeParticle();
    // None beyond the last.
    CUxButtonCampaignNode* GetButtonNode(int index) const;

    // Between these two a tap opens a node.
    void AddNodeEvent();
    void RemoveNodeEvent();
    // While `isTutorial` is set, only that node.
    void SetTutorialSelectNodeCondition(bool isTutorial, int nodeID);

private:
    void OnClickNode(const CUxButtonCampaignNode& node) const;

    std::vector<engine::Bound<CUxButtonCampaignNode>> mNodes;
    std::optional<int> mTutorialNodeID;
};
