#pragma once

#include "match/modes/common/TeamDuelMode.h"

namespace ZClientV2 {
class ZResponse;
}
class CRobberyMatchInfo;
class ZReward;

// The player's team climbs into a neighbour's orchard by night, and has to send all who guard it to sleep
// before the time is up. The server hears of it first, because its answer tells what was carried off.
class CRobberyMode final : public TeamDuelMode {
public:
    CRobberyMode();
    ~CRobberyMode() override;

private:
    std::vector<std::string> TeamOf(const ZUserProfile& player) const override;
    const CArenaNodeConfig& Layout() const override;
    std::optional<bool> Judge() const override;
    void BeginFight() override;
    // Only for a battle that could not be loaded.
    void _ClickButtonQuit() override;

    void _UpdateEnding(float dt) override;
    void _OnRobberySendResult();
    void _OnRobberySendResultComplete(const ZClientV2::ZResponse* answer);
    void ShowResult();

    enum class EndingStep { Report, AwaitAnswer, ShowResult, Done };

    const std::shared_ptr<const CRobberyMatchInfo> mRecord;
    EndingStep mEndingStep = EndingStep::Report;
    float mEndingSeconds = 0;  // since the server was told
    std::shared_ptr<const ZReward> mReward;
};

// Adds its row to the table of modes.
void RegisterRobberyMode();
