#pragma once

#include "engine/Math.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/SearchStop.h"

#include <array>

class CCampaignNodeInfoCastlePanel;
class CCampaignNodeInfoMainPanel;
class CUxCampaignNodeInfoTab;
class ZCastleNodeInfo;
class ZNodeInfo;

// One node of the campaign, with a tab each for itself, its elites and its castle. Arrows lead to its
// neighbours on the road.
class CCampaignNodeInfoPanel final : public SearchStop, public CampaignNodes::Screen {
public:
    // Also the thousands digit of the node that the tab shows.
    enum class ETab { CampNormal, CampElite_1, CampElite_2, Castle };

    CCampaignNodeInfoPanel();
    ~CCampaignNodeInfoPanel() override;

    // For the callback of whoever opens it. The first leaves the drawing to Refresh.
    void SetCampaignNormalNode(int normalNodeID, ETab tab);
    void SetCampaignNode(int nodeID) override;
    void SetCastleNode(int castleNodeID, bool refreshNow) override;
    void Refresh();

    const std::shared_ptr<const ZNodeInfo>& NormalNodeInfo() const { return mNormalNodeInfo; }
    // None until the template is built.
    CCampaignNodeInfoMainPanel* Main() const { return mMainPanel.get(); }
    CCampaignNodeInfoCastlePanel* Castle() const { return mCastlePanel.get(); }
    // Of the current tab's caption.
    engine::Color TabColor() const;

    void OnClickBack();
    void OnClickPrev() { StepTo(mPreNormalNode); }
    void OnClickNext() { StepTo(mNextNormalNode); }
    void OnClickTab(ETab tab);

private:
    static constexpr size_t TabCount = 4;

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }

    void StepTo(int normalNodeID);
    // What the tab shows; 0 while it is locked.
    int NodeOf(ETab tab) const;
    // What opens it, in a few words.
    std::string ConditionOf(ETab tab) const;
    void _RefreshMovement();
    void _RefreshTab();
    void _SetTab(ETab tab);
    void TellTutorial();

    std::shared_ptr<const ZNodeInfo> mNormalNodeInfo;
    std::shared_ptr<const ZCastleNodeInfo> mCastleNodeInfo;
    int mPreNormalNode = 0, mNextNormalNode = 0;  // 0 for none
    ETab mCurTab = ETab::CampNormal;

    std::unique_ptr<CCampaignNodeInfoMainPanel> mMainPanel;
    std::unique_ptr<CCampaignNodeInfoCastlePanel> mCastlePanel;
    std::array<engine::Bound<CUxCampaignNodeInfoTab>, TabCount> mTabs;
    engine::Bound<CUxButton> mPrev, mNext;
};
