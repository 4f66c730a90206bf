#pragma once

#include "ui/framework/CUxBase.h"

class ZUserProfile;
class ZUserVCard;

// Another player's card, from which he can be challenged to a duel.
class CUserProfilePopup final : public CUxBase {
public:
    // Without a card it closes at once.
    void SetData(const std::shared_ptr<const ZUserVCard>& card);

private:
    void OnInit() override;
    void OnBack() override { Close(); }

    void OnClickPK();
    void Fight(const std::shared_ptr<ZUserProfile>& opponent);

    std::string mName;
};
