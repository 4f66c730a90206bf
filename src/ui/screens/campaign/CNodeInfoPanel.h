#pragma once

#include "ui/screens/campaign/NodeBoard.h"
#include "ui/screens/common/SearchStop.h"

class ZCastleOwner;
struct ZCampaignNode;

// A node of the campaign with all that belongs to it on one board: its elites, the parties and a guess at
// their chances, raids, and the lord of its castle. The notice board leads here, as any banner or offer of
// the server can, by the panel's name.
class CNodeInfoPanel final : public SearchStop {
public:
    // A normal node or an elite. Until somebody sets one, it is the node where the player was last.
    void SetNodeInfo(NodeBoard::Node node);
    int NodeID() const;  // 0 for none

    void OnClickBack();

private:
    enum class EDirection { Previous, Next };

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }

    // Tabs and neighbours.
    NodeBoard::Node EliteOf(int tab) const;
    void InitTabStatus();
    void OnClickNormalTab() { SetNodeInfo(mNormalCampaignNodeInfo); }
    void OnClickEliteTab(int tab);
    void OnClickPreviousNodeInfo() { StepTo(EDirection::Previous); }
    void OnClickNextNodeInfo() { StepTo(EDirection::Next); }
    std::shared_ptr<ZCampaignNode> CheckSideNodeInfo(EDirection direction) const;
    void ToggleSideNodeBtnStatus();
    void StepTo(EDirection direction);

    // What it shows.
    void FillNodeInfo();
    void FillNodeStar();
    void OnClickCharPartyLeft() { SetPartyData(-1); }
    void OnClickCharPartyRight() { SetPartyData(+1); }
    void SetPartyData(int step);
    void OnClickCharPartyChange();
    void _LoadTeamParty();
    void _LoadTeamPartyIndicator();
    void _ShowNodeDifficulty();
    float GetRatioB() const;
    void OnClickInfoViewLeftOrRight();
    void ShowInfo(bool showsDrops);  // or else the enemies
    void _FillItems();

    // Battles, raids and tries.
    void OnClickGo();
    void GoCampaign();
    void _OnRequestMatchComplete(int errCode, const ZClientV2::ZResponse* answer);
    // Where a check fails, the player is told what he can do.
    bool CheckEnoughEnergy(int battles) const;
    bool CheckNodeConstraint() const;
    bool AreRaidsOpen() const;
    void CheckRaidStatus();
    int LongRaid() const;
    void Raid(int battles);
    void OnClickRaid() { Raid(1); }
    void OnClickRaid10() { Raid(LongRaid()); }
    void _OnClickRaidTicketYes();
    void SetGoButtonStatus();
    void OnClickReset();

    // The castle and its lord.
    int CastleNodeID() const;
    void ShowCastle(bool isShown);
    void OnClickCastle();
    void OnCastleGetCastleOwner(int nodeID);
    void RefreshCastlePanel();
    void OnClickCastleAttack();

    NodeBoard::Node mNodeInfo, mNormalCampaignNodeInfo;
    bool mLoadedInfo = false;
    int mCurPartyPower = 0;
    std::shared_ptr<ZCastleOwner> mCastleOwner;

    NodeBoard::Portraits mTeamParty, mEnemies;
    std::vector<engine::Bound<>> mItems;
};
