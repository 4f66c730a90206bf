#pragma once

#include "ui/screens/common/StormResultPopup.h"

// An assault leaves the attacker with a new rank.
class CAssaultV2ResultPopup final : public StormResultPopup {
private:
    std::string_view Home() const override { return "AssaultV2Panel"; }
    void ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender, bool isWon) override;
};
