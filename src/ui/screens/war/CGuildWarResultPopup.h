#pragma once

#include "ui/framework/CUxBase.h"

class ZUserProfile;

// How an attack of the guild war has ended: who fought whom, and the guild's stars.
class CGuildWarResultPopup final : public CUxBase {
public:
    // The result is "win" or not. Without one of the two there is nothing to show, and the player leaves.
    void SetInfo(const std::shared_ptr<ZUserProfile>& attacker, const std::shared_ptr<ZUserProfile>& defender,
                 std::string_view result);

private:
    void OnInit() override;
    void OnExit() override;
    void OnClickQuit();
};
