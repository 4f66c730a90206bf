/*
 * Lists attendance rewards as rows, each an int paired with its RewardInfo, loads them on every
 * entry, asks for one by its checkpoint, and closes by the Dim area, the exit or the back key.
 */
#pragma once

#include "model/guild/ZGuildInfo.h"
#include "ui/framework/CUxBase.h"

class CUxGuildAttendanceReward;

// The more members come on a day, the more everybody may take.
class CGuildAttendanceRewardPopup final : public CUxBase {
    using Row = std::pair<int, ZGuildInfo::AttendanceInfo::RewardInfo>;

    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnEnter() override { _LoadRewards(); }
    bool OnVisible() override;
    void OnBack() override { Close(); }

    void _LoadRewards();
    void ShowReward(CUxGuildAttendanceReward& row, const Row& reward);
    void OnClickReceive(int checkpoint);
    void OnReceived(const Answer& answer);
    void OnRefused(const Answer& answer);
};
