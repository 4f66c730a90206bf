#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/campaign/Loot.h"

namespace engine {
class Animator;
}
class ZNodeInfo;

// What a won battle of the campaign has brought. It never closes itself: its buttons leave the battle's
// scene.
class CCampaignVictoryPopup final : public CUxBase {
public:
    // 1 to 3; -1 for a side node.
    void SetStars(int stars) { mStars = stars; }

    // To the node that follows, to the same one, or back the way that the player came.
    void OnClickNext();
    void OnClickRetry();
    void OnClickQuit();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnExit() override;
    bool OnInvisible() override;

    void _LoadButtonAvailable();
    void _LoadAnimStar();
    void _LoadInfo();
    void _LoadCharacters();
    void _LoadItems();
    std::string StarState() const;

    void Leave(void (CCampaignVictoryPopup::*onward)() const);
    void _LoadNextNodeInfoPanel() const;
    void _ReloadNodeInfoPanel() const;
    void _MoveToCastle() const;
    void ReturnAlongFlow() const;

    std::shared_ptr<const ZNodeInfo> mNode;  // that was fought, or none
    int mStars = -1;
    engine::Bound<engine::Animator> mStar;
    Loot mLoot;
};
