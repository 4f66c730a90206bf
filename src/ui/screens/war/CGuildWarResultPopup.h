#pragma once

#include "ui/screens/common/StormResultPopup.h"

// An attack of the guild war may earn the guild stars.
class CGuildWarResultPopup final : public StormResultPopup {
private:
    std::string_view Home() const override { return "GuildWarPanel"; }
    void ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender, bool isWon) override;
};
