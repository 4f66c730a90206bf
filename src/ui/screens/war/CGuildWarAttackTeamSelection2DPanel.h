#pragma once

#include "ui/screens/assault/StormTeamSelection.h"

// The team that storms the bases of an enemy guild's member.
class CGuildWarAttackTeamSelection2DPanel final : public StormTeamSelection {
public:
    CGuildWarAttackTeamSelection2DPanel();

private:
    void _OnClickYes() override;
    void Refuse(const Answer& answer) override;
};
