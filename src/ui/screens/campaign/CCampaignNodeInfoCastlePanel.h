#pragma once

#include "core/ZTimer.h"
#include "ui/framework/UxView.h"

class CCampaignNodeInfoPanel;
class TicketBlock;
class ZCastleNodeInfo;
class ZCastleOwner;

// The tab of a node's castle: its lord and as much of his teams as can be seen, and the ways to besiege him,
// to worship him, or to man the player's own castle.
class CCampaignNodeInfoCastlePanel final : public UxPart {
public:
    CCampaignNodeInfoCastlePanel(const CCampaignNodeInfoPanel& screen, engine::SceneObject* root);
    ~CCampaignNodeInfoCastlePanel() override;

    // Before it is shown.
    void SetData(int castleNodeID);
    void SetActive(bool active);
    // The player sees it.
    bool IsActive() const { return Owner() && Owner()->IsActiveInHierarchy(); }
    const std::shared_ptr<const ZCastleNodeInfo>& Info() const { return mNodeInfo; }

    // Asks the server first when it is unclear who the lord is, unless told not to.
    void Refresh(bool ignoreQuery);
    void OnUpdateUx(float seconds);

    void OnClickWorship();
    void OnClickDefense();
    void OnClickAttack();

private:
    void OnLordChange(int nodeID);
    bool IsStale() const;
    void _OnCastleGetOwner();
    void _OnCastleGetOwnerComplete(int nodeID, const Answer& answer);

    void ShowBuff();
    void ShowLord();
    void ShowButtons();
    void _RefreshTeams();
    void _RefreshTime();
    void ShowTimeToReveal(int team);
    void _RefreshNoti();
    void _OnExchangeTicketSuccessful();

    const CCampaignNodeInfoPanel& mParentPanel;
    std::unique_ptr<TicketBlock> mBlock;
    std::shared_ptr<const ZCastleNodeInfo> mNodeInfo;
    std::shared_ptr<ZCastleOwner> mOwnerData;  // none, or without a profile, while nobody is known to hold it
    bool mIsMyCastle = false;
    bool mIsAsking = false;
    int mShownTeams = 0;  // that the player can see
    ZCore::ZTimer mTimerDefenseTime;
};
