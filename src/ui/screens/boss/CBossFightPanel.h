#pragma once

#include "ui/framework/CUxBase.h"

class TicketBlock;
class ZBossPackageInfo;

// In the lair: who waits there and what he can do, how much the player has hurt him at best, and what that
// rank earns. From here the player picks his team.
class CBossFightPanel final : public CUxBase {
public:
    CBossFightPanel();
    ~CBossFightPanel() override;

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnBack() override { OnClickBack(); }

    void _LoadBossInfo();
    void _LoadUserInfo();
    void ShowRewards(int rank);
    void _OnBossGetCurrentRank();
    void _OnBossGetCurrentRankComplete(const Answer& answer);

    // The description of a skill is there while it is pressed.
    void OnPressSkill(engine::SceneObject* cell);
    void OnClickFight();
    void _OnExchangeSuccessful();
    void OnClickBack();

    std::shared_ptr<ZBossPackageInfo> mBossPackageInfo;
    std::unique_ptr<TicketBlock> mBlock;
    engine::Bound<> mCurrentSkill;
};
