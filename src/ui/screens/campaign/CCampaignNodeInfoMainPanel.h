#pragma once

#include "core/ZTimer.h"
#include "ui/framework/UxView.h"

#include <vector>

class CCampaignNodeInfoPanel;
class CUxButtonCharacter;
class CUxSampleItem;
class ZNodeInfo;
struct ZCampaignEliteNode;

// The tab of a normal or elite node: its story and stars, the party, what drops or who waits there, and the
// buttons that fight or raid it.
class CCampaignNodeInfoMainPanel : public UxPart {
public:
    CCampaignNodeInfoMainPanel(CCampaignNodeInfoPanel& panel, engine::SceneObject* root);

    void SetActive(bool active);
    bool IsActive() const;
    // Refresh shows it.
    void SetData(int nodeID);
    void Refresh();
    void OnUpdateUx(float seconds);

    void OnClickSetupParty();
    void OnClickFight();
    void OnClickRaid() { Raid(1); }
    void OnClickRaidN() { Raid(LongRaid()); }
    void OnClickReset();

private:
    // The node.
    bool IsElite() const;
    int Stars() const;
    // Of the day; none for any but an open elite.
    std::shared_ptr<ZCampaignEliteNode> Tries() const;
    int TurnsLeft() const;

    // What it shows.
    void BindButtons();
    void _RefreshBasic();
    void RefreshFoes();
    void _SetParty(int index);
    void OnClickPrevParty();
    void OnClickNextParty();
    void _RefreshParty();
    void _SetInfo(bool showsEnemies);
    void OnClickSwitchInfo() { _SetInfo(!mShowsEnemies); }
    void _RefreshEnemy();
    void _RefreshReward();
    void _RefreshRaid();

    // Raids and tries.
    int LongRaid() const;
    bool CanRaid(int quantity) const;
    void Raid(int quantity);
    void _OnClickRaidTicketYes();
    void RefreshAfterAnswer();

    // The player has agreed to the party, and then to a full box of gems; or there was no need to ask.
    void _OnClickYes();
    void _OnClickYes2();

    CCampaignNodeInfoPanel& mParentPanel;
    std::shared_ptr<const ZNodeInfo> mNodeInfo;
    int mCurPartyIndex = 0;
    bool mShowsEnemies = false;  // in place of the drops
    // Boards that wait to be drawn, one a frame.
    bool mIsPartyPending = false, mIsInfoPending = false;
    std::vector<engine::Bound<CUxButtonCharacter>> mListMyCharacter, mListEnemyCharacter;
    std::vector<engine::Bound<CUxSampleItem>> mListItem;
    ZCore::ZTimer mTimerRaid;
};
