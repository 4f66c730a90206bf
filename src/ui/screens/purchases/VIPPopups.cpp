/*
 * Lets the player leaf through the VIP levels and shows what a single bonus gift holds. In the
 * first popup every change of level goes through Turn, which keeps it in range and redraws the
 * page. The second is filled by SetRewardInfo after it has been opened.
 */
#include "ui/screens/purchases/VIPPopups.h"

#include "data/CLanguageManager.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/RewardCells.h"

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

// The count serves as the top level, which holds as long as levels are numbered from 1 without a
// gap.
int HighestLevel() { return static_cast<int>(CDataManager::Instance()->ListVIPInfo().size()); }

}  // namespace

void CVIPInfoPopup::OnInit() {
    CloseWith({"Dim", "BG/Confirm"});
    OnTap("BG/Left", [this] { Turn(-1); });
    OnTap("BG/Right", [this] { Turn(+1); });
}

void CVIPInfoPopup::OnEnter() {
    mCurVipLevelView = Me().VIP()._VIP;
    // A step of 0 draws the first page, and its clamp lifts a player at VIP 0 to page 1.
    Turn(0);
}

void CVIPInfoPopup::Turn(int step) {
    mCurVipLevelView = std::clamp(mCurVipLevelView + step, 1, HighestLevel());
    Need("BG/Left").Show(mCurVipLevelView > 1);
    Need("BG/Right").Show(mCurVipLevelView < HighestLevel());
    SetText("BG/VIP", Format("VIP {0}", mCurVipLevelView));
    SetText("BG//Benefits", LoadKey("_vip_txtBenefitsVIP" + engine::ToText(mCurVipLevelView)));
    SetRequirement();
}

// The level before tells how many points this one takes.
void CVIPInfoPopup::SetRequirement() const {
    const ZVIP& vip = Me().VIP();
    const auto before = CDataManager::Instance()->GetVIPInfo(mCurVipLevelView - 1);
    if (mCurVipLevelView <= vip._VIP || !before) return SetText("BG/Requirement", "");
    // If the level before requires 300 points and the player has 120, 180 are missing.
    const int missing = before->RequiredExp - vip.Exp;
    const bool isPlural = missing >= 2 && CLanguageManager::defaultLanguage == VORN::ELanguage::EN;
    // The inner call appends the level to the translated text, whose own placeholders survive for
    // the outer one. "Earn {0} point{1} for VIP" thus becomes "Earn 180 points for VIP 4".
    SetText("BG/Requirement", Format(Format("{0} {1}", LoadKey("_vip_txtEarnMore"), mCurVipLevelView), missing,
                                     isPlural ? "s" : ""));
}

void CVIPBonusRewardPopup::SetRewardInfo(const std::shared_ptr<ZVIPBonusReward>& gift) const {
    std::vector<RewardEntry> entries;
    for (const ZVIPBonusReward::DisplayItem& item : gift->RewardItemDicList) {
        entries.push_back(
            {CUxAssetManager::LoadAvatar(item.Avatar), engine::ParseNumber<int>(item.Quantity).value_or(0)});
    }
    ShowRewards(Need("//Scroll"), entries);
}
