#pragma once

#include "ui/framework/CUxBase.h"

class ZUserProfile;

// Who holds a base. The guard of the tower stands in the first one.
class AssaultBasePopup : public CUxBase {
protected:
    void OnInit() override;
    void OnBack() override { Close(); }

    void ShowBase(const ZUserProfile& owner, int base);
};

// A base of another player.
class CAssaultV2EnemyBasePopup final : public AssaultBasePopup {
public:
    void SetData(const std::shared_ptr<const ZUserProfile>& profile, int base);
};

// A base of the player's own, which he can man anew.
class CAssaultV2MyBasePopup final : public AssaultBasePopup {
public:
    void SetData(int base);
};
