#pragma once

#include "ui/framework/CUxBase.h"

class ZUserProfile;

// Somebody's bases or castle were stormed: who fought whom, and who has won. The assault, the guild war and
// the siege add what that changes:
//
//     class CGuildWarResultPopup final : public StormResultPopup {
//         std::string_view Home() const override { return "GuildWarPanel"; }
//         void ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender, bool isWon) override;
//     };
class StormResultPopup : public CUxBase {
public:
    using Profile = std::shared_ptr<const ZUserProfile>;

    // The result is "win" or not. Without one of the two there is nothing to show, and the player leaves.
    void SetInfo(const Profile& attacker, const Profile& defender, std::string_view result);

protected:
    // The panel to which the player returns.
    virtual std::string_view Home() const = 0;
    virtual void ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender, bool isWon) = 0;
    virtual void OnClickQuit();

private:
    void OnInit() override;
    void OnExit() override;
};
