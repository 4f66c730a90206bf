#pragma once

#include "ui/screens/common/StormResultPopup.h"

// A siege also shows the rounds that each side has won.
class CCastleResultPopup final : public StormResultPopup {
public:
    // `quit` leaves the battle. Without one of the two there is nothing to show, and it runs at once.
    void SetInfo(const Profile& attacker, const Profile& defender, int attackerScore, int defenderScore,
                 engine::Callback<> quit);

private:
    std::string_view Home() const override { return "CampaignMapPanel"; }
    void ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender, bool isWon) override;
    void OnClickQuit() override;

    int mAttackerScore = 0, mDefenderScore = 0;
    engine::Callback<> mActionQuit;
};
