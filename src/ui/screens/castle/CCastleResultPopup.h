#pragma once

#include "ui/framework/CUxBase.h"

class ZUserProfile;

// How a siege has ended: who fought whom, and the rounds of each.
class CCastleResultPopup final : public CUxBase {
public:
    using Profile = std::shared_ptr<const ZUserProfile>;

    // `quit` leaves the battle. Without one of the two there is nothing to show, and it runs at once.
    void SetInfo(const Profile& attacker, const Profile& defender, int attackerScore, int defenderScore,
                 engine::Callback<> quit);

private:
    void OnInit() override;
    void OnExit() override;
    void OnBack() override { OnClickQuit(); }
    void OnClickQuit();

    engine::Callback<> mActionQuit;
};
