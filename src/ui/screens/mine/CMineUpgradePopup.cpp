/*
 * Sets what the shafts yield now beside what they yield at the next mine level, and sends the
 * upgrade when the player qualifies. OnEnter fills the title, the three sections and the cost from
 * the player's record and the config tables. A tap goes through OnClickUpgrade to the server, and
 * only success reaches OnProcessUpgradeMineComplete, which reports the gold, closes the popup and
 * tells the panel. Nothing here changes the record itself.
 */
#include "ui/screens/mine/CMineUpgradePopup.h"

#include "data/CLanguageManager.h"
#include "model/mine/CMineConfig.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/MineLevels.h"
#include "ui/screens/mine/CMinePanel.h"
#include "ui/screens/mine/Ore.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::ToText;
using VORN::EMineType;

namespace {

// A row of the mine as a whole holds a separate level for each shaft; the first level of an open
// shaft is 1.
int LevelIn(const CMineLevelData& row, EMineType mine) {
    switch (mine) {
        case EMineType::Gold: return row.GoldLevel;
        case EMineType::Exp: return row.EXPLevel;
        case EMineType::Gem: return row.GemLevel;
    }
    return 0;
}

const CMineData* Now(EMineType mine) { return ZMine::RowOf(mine, Me().Mine().LevelOf(mine)); }

// Null when there is no next mine level, and also when the table has no row for the shaft at that
// level. Callers take both as a closed shaft.
const CMineData* Then(EMineType mine) {
    const CMineLevelData* next = MineLevels::Next();
    return next ? ZMine::RowOf(mine, LevelIn(*next, mine)) : nullptr;
}

// The mine level at which this shaft opens; 0 when it never does.
int OpeningLevel(EMineType mine) {
    const auto config = CDataManager::Instance()->MineConfig();
    const auto& levels = config->MineLevelDataList;
    // The list must rise by level for the first match to be the opening. With shaft levels 0, 0,
    // 1, 1 in the rows for mine levels 1 to 4, the answer is 3.
    const auto first = std::ranges::find_if(levels, [&](const auto& row) { return LevelIn(row, mine) == 1; });
    return first == levels.end() ? 0 : first->Level;
}

// The most gems that wait in the seam.
std::string MostGems(const CMineData* row) {
    const auto reward = row ? CDataManager::Instance()->GetRewardInfo(row->RewardID) : nullptr;
    return reward ? ToText(reward->MaxItem) : "0";
}

void TellFailure() {
    Dialogs::RefuseWithButton("_upmine_txtUpgradeFailedTitle", LoadKey("_upmine_txtUpgradeFailedContent"),
                              "_upmine_txtUpgradeFailedConfirmBtn");
}

}  // namespace

void CMineUpgradePopup::OnInit() {
    CloseWith({"LayerImage", "//Exit"});
    OnTap("//ImgUpgrade", &CMineUpgradePopup::OnClickUpgrade);
    ShowWhileHeld(Need("//StarRequirement"), Need("//TipStar"));
    ShowWhileHeld(Need("//GoldRequirement"), Need("//TipGold"));
}

void CMineUpgradePopup::OnEnter() {
    const int level = Me().Mine().MineLevel + 1;
    SetText("//txtTitle", engine::Format("{0} {1}", LoadKey("_upmine_txtUpgradeTitle"), level));
    // The same test guards OnClickUpgrade, so the button's look and the answer to a tap agree.
    Need<CUxButton>("//ImgUpgrade")->SetGray(!MineLevels::IsAbleToUpgrade());
    ProcessUpgradeGoldMineInfo();
    ProcessUpgradeExpMineInfo();
    ProcessUpgradeGemMineInfo();
    ProcessResourceRequired();
}

void CMineUpgradePopup::ProcessUpgradeGoldMineInfo() const {
    const CMineData *now = Now(EMineType::Gold), *then = Then(EMineType::Gold);
    Need("//GoldSection").Show(then);
    if (!then) return;
    // A shaft without a row now counts as 0, so its opening reads as a rise from nothing.
    SetText("//CapacityValue/CurrentValue", ToText(now ? now->Capacity : 0));
    SetText("//CapacityValue/NextValue", ToText(then->Capacity));
    SetText("//ProductionRateValue/CurrentValue", ToText(now ? now->Amount : 0));
    SetText("//ProductionRateValue/NextValue", ToText(then->Amount));
}

// Shows either the yield or the notice, by the same Then that the callers use afterwards; they may
// dereference it without a test once this returns true.
bool CMineUpgradePopup::ShowSection(std::string_view section, EMineType mine,
                                    std::string_view closedKey) const {
    const auto root = Need(section);
    const bool isOpen = Then(mine) != nullptr;
    engine::Need(root, "//Available").Show(isOpen);
    engine::Need(root, "//txtUpgrade").Show(!isOpen);
    if (!isOpen) SetText(*root, "//txtUpgrade", LoadKey(closedKey, OpeningLevel(mine)));
    return isOpen;
}

void CMineUpgradePopup::ProcessUpgradeExpMineInfo() const {
    if (!ShowSection("//ExpSection", EMineType::Exp, "_upmine_txtExpAvailableAtMineLevel")) return;
    const CMineData* now = Now(EMineType::Exp);
    Ore::Show(Need("//CurrentReward"), now ? Ore::GivenBy(*now) : std::vector<std::string>());
    Ore::Show(Need("//UpgradeReward"), Ore::GivenBy(*Then(EMineType::Exp)));
}

void CMineUpgradePopup::ProcessUpgradeGemMineInfo() const {
    if (!ShowSection("//GemSection", EMineType::Gem, "_upmine_txtGemAvailableAtMineLevel")) return;
    const CMineData* then = Then(EMineType::Gem);
    SetText("//CurrentQuantity", MostGems(Now(EMineType::Gem)));
    SetText("//UpgradeQuantity", MostGems(then));
    SetText("//GemChanceDes", engine::Format(then->MaxGemLevel, LoadKey("_upmine_txtToGetGemLevel")));
}

void CMineUpgradePopup::ProcessResourceRequired() const {
    const CMineLevelData* next = MineLevels::Next();
    if (!next) return;
    const int stars = CDataManager::Instance()->EarnedCampaignStars;
    // With 45 stars earned and 60 needed this reads 45/60.
    SetText("//ValueStar", engine::Format("{0}/{1}", stars, next->RequiredStars));
    SetText("//ValueGold", ToText(next->RequiredGold));
}

void CMineUpgradePopup::OnClickUpgrade() {
    if (!MineLevels::IsAbleToUpgrade()) return TellFailure();
    // The price is taken before the request, because Next() follows the player's level, which may
    // have moved on when the answer is handled.
    const int gold = MineLevels::Next()->RequiredGold;
    // The server can still refuse what passed the test here. The popup closes first, then the same
    // message appears as for a local refusal.
    const auto refused = [this] {
        Close();
        TellFailure();
    };
    Send(
        EOnlineAction::MineUpgrade, {}, [this, gold] { OnProcessUpgradeMineComplete(gold); }, refused);
}

void CMineUpgradePopup::OnProcessUpgradeMineComplete(int gold) {
    CAnalyticTrackingMethod::SendCoinOutUpgradeAnalyticReport(gold);
    Close();
    if (mMinePanel) mMinePanel->OnUpgraded();
}
