#pragma once

#include "model/arena/ZArenaV1HistoryInfo.h"
#include "ui/framework/CUxBase.h"

class CUxScrollView;

// The player's last bouts. Those that are new since he last looked are marked.
class CPKHistoryPopup final : public CUxBase {
public:
    using Bout = std::shared_ptr<const ZArenaV1HistoryInfo>;

    void SetExit(engine::Callback<> exit) { mActionExit = std::move(exit); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Close(); }
    void GetReplayData(const Answer& answer);
    void SetReplayData();
    void ShowBout(engine::SceneObject& row, const Bout& bout, bool isNew);

    engine::Bound<CUxScrollView> mBoard;
    std::vector<Bout> mArenaV1ReplayInfoList;
    engine::Callback<> mActionExit;
};

// One bout: both teams, the winner's word, the replay, and the way to revenge.
class CPKHistoryDetailPopup final : public CUxBase {
public:
    // Before it is entered.
    void SetPKMatchInfo(CPKHistoryPopup::Bout bout) { mArenaV1HistoryInfo = std::move(bout); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void ShowSide(std::string_view path, const ZArenaV1HistoryInfo::PlayerInfo& side, bool isWinner) const;
    void ShowMessage() const;
    void OnClickRevenge();

    CPKHistoryPopup::Bout mArenaV1HistoryInfo;
    std::string mRevengeEnemyID;  // whom the player lost to, by his name
};
