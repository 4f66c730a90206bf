#pragma once

#include "engine/Math.h"
#include "engine/scene/Bound.h"
#include "model/nodes/NodeTypes.h"
#include "ui/framework/buttons/CUxButton.h"

namespace engine {
class Image;
}
class ZNodeInfo;

// A node on the map, on the template "MapNode": a plinth with its enemy, its stars and the crowns of its
// elites. Its object may lack any of these.
class CUxButtonCampaignNode final : public CUxButtonBasic {
public:
    // Draws it as the player's records have it.
    void Init(std::shared_ptr<const ZNodeInfo> node);
    // For a chapter that the player has yet to reach.
    void SetNodeToGrayScale();
    // Gives back what glitters on its crowns.
    void ReturnParticle();

    const std::shared_ptr<const ZNodeInfo>& Info() const { return mNodeInfo; }
    VORN::ENodeState State() const { return mNodeState; }
    // It is the next one, or can be fought again.
    bool CanBeOpened() const;

private:
    bool IsMain() const;
    engine::Bound<engine::Image> Picture(std::string_view path) const;
    engine::Bound<engine::Image> StarAt(int number) const;
    engine::Bound<engine::Image> CrownAt(int number) const;

    void SetState(VORN::ENodeState state);
    void SetStar(int stars);
    void _SetStarActive(bool shown);
    void SetEliteStatus(int eliteIndex, int eliteNodeID);
    void SetEliteStar(int eliteIndex, int stars);
    void ShowMarks(bool isNext, bool isComplete);

    std::shared_ptr<const ZNodeInfo> mNodeInfo;
    VORN::ENodeState mNodeState = VORN::ENodeState::Unavailable;
    // From the pool, once they are needed.
    engine::Bound<> mArrow, mActiveEffect, mCompleteEffect;
    std::vector<engine::Ref<engine::SceneObject>> mEliteParticleList;
};
