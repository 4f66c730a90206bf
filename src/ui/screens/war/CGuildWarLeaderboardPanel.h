#pragma once

#include "ui/framework/UxView.h"

// The members by the stars that they have won in all wars.
class CGuildWarLeaderboardPanel final : public UxPart {
public:
    using UxPart::UxPart;

    void SetActive(bool isActive);
    bool IsActive() const { return Owner()->IsActive(); }

private:
    void _OnGuildWarLeaderboardLoadComplete(const Answer& answer);
};
