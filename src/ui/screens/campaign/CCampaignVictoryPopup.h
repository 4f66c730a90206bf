#pragma once

#include "ui/screens/campaign/Loot.h"
#include "ui/screens/common/CampaignVictory.h"

namespace engine {
class Animator;
}
class ZNodeInfo;

// What a won battle of the campaign has brought. It never closes itself: its buttons leave the battle's
// scene.
class CCampaignVictoryPopup final : public CampaignVictory {
public:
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
    engine::Bound<engine::Animator> mStar;
    Loot mLoot;
};
