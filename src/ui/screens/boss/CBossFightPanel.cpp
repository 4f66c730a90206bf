/*
 * Presents the guild's boss: his background and skills, the player's score, rank and rewards, and
 * the way into the fight. OnEnter looks up the package that is open now and goes back if there is
 * none. OnVisible draws from the data at hand, then asks the server for the current rank; the
 * answer updates the profile and redraws the player's part. The fight needs a ticket, and without
 * one the currency exchange opens instead.
 */
#include "ui/screens/boss/CBossFightPanel.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "features/ZGuildManager.h"
#include "model/boss/BossRows.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "session/ZServerConfig.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/screens/boss/BossLair.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/TicketBlock.h"
#include "ui/screens/guild/GuildHall.h"

using engine::Image;
using engine::SceneObject;
using engine::ToText;

namespace {

constexpr char Skills[] = "Background/BossInfo/Skills/Grid";
constexpr char Rewards[] = "Background/UserInfo/Rewards/Horizontal";

// Null when there is no server configuration, when no package is open at this time, or when the
// tables do not know the open one.
std::shared_ptr<ZBossPackageInfo> OpenPackage() {
    const ZServerConfig* hours = ZServerConfig::Instance();
    const ZServerConfig::PackageTime* open = hours ? hours->GetCurrentBossPackagePack() : nullptr;
    return open ? CDataManager::Instance()->GetBossPackageInfo(open->Pack) : nullptr;
}

std::shared_ptr<ZLeaderboard::Record> OwnRecord() {
    const auto own = Me().Leaderboard().BossFight();
    // A record under another account's _ID is treated as no record, so its score and rank are not
    // shown as the player's.
    return own && own->_ID == ZAccount::Instance()->_ID() ? own : nullptr;
}

}  // namespace

CBossFightPanel::CBossFightPanel() = default;
// Destroying a unique_ptr needs the complete type, and TicketBlock.h is included here.
CBossFightPanel::~CBossFightPanel() = default;

void CBossFightPanel::OnInit() {
    mBlock = std::make_unique<TicketBlock>(
        Need("Background"),
        TicketBlock::Ticket{"BossTicket", "_g_titleBossWaitingTime", "_g_contentBossWaitingTime", "Boss"},
        "Box/Time", "Fight/Ticket");
    for (SceneObject* cell : Need(Skills)->Children()) {
        const auto button = engine::Need<CUxButton>(cell, "");
        button->OnButtonPress().Set(this, [this, cell](const engine::PointerEvent*) { OnPressSkill(cell); });
        // The release hides the description opened last, whichever cell sends the event.
        button->OnButtonRelease().Set(this, [this](const engine::PointerEvent*) { mCurrentSkill.Hide(); });
    }
    OnTap("Background/Fight", &CBossFightPanel::OnClickFight);
}

void CBossFightPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Diamond, BossTicket}, Own(&CBossFightPanel::OnClickBack));
    mBossPackageInfo = OpenPackage();
    // mBossPackageInfo stays null in this case, which is why _LoadBossInfo tests it again.
    if (!mBossPackageInfo) return OnClickBack();
    BossLair::ShowBackground(*Need<Image>("Background/BossBG"), *mBossPackageInfo);
}

bool CBossFightPanel::OnVisible() {
    _LoadBossInfo();
    _LoadUserInfo();
    _OnBossGetCurrentRank();
    return true;
}

void CBossFightPanel::_LoadBossInfo() {
    if (!mBossPackageInfo) return;
    SetText("Background/BossInfo/Name/Text", mBossPackageInfo->Name());
    SetText("Background/BossInfo/Description/Text", mBossPackageInfo->Description());
    const auto boss = mBossPackageInfo->CurrentBoss();
    if (!boss) return;
    size_t shown = 0;
    for (SceneObject* cell : Need(Skills)->Children()) {
        engine::Need(cell, "Info").Hide();
        // Cells beyond the skills are turned off: with 5 cells and 3 skills the last two go.
        // Skills beyond the cells are not shown.
        cell->SetActive(shown < boss->ListSkill.size());
        if (!cell->IsActive()) continue;
        const ZBossInfo::SkillInfo& skill = boss->ListSkill[shown++];
        engine::Need<Image>(cell, "")->SetSprite(CUxAssetManager::LoadAvatar(skill.Avatar));
        SetText(*cell, "//Name", CLanguageManager::LoadKey(skill.Name));
        SetText(*cell, "//Description", CLanguageManager::LoadKey(skill.Description));
    }
}

void CBossFightPanel::_LoadUserInfo() {
    mBlock->Refresh();
    const auto own = OwnRecord();
    SetText("Background/UserInfo/HighestDamage/Text", own ? ToText(own->Score) : "");
    SetText("Background/UserInfo/Rank/Text", own ? ToText(own->Rank) : "");
    Need("Background/UserInfo/Rewards").Show(own != nullptr);
    // Unranked is passed on so that ShowRewards still runs and clears cells filled earlier.
    ShowRewards(own ? own->Rank : ZLeaderboard::Record::Unranked);
}

// A rank that earns nothing leaves all cells hidden.
void CBossFightPanel::ShowRewards(int rank) {
    const auto cells = Need(Rewards)->Children();
    // Must come before the lookup, as the return for a missing reward relies on the cells being
    // hidden already.
    for (SceneObject* cell : cells) cell->SetActive(false);
    const auto& table = CDataManager::Instance()->BossRewardInfo();
    const BossRankReward* reward = table ? table->GetReward(rank) : nullptr;
    if (!reward || !reward->RewardData) return;
    const ZGeneralInfo& constants = CDataManager::Instance()->GeneralInfo();
    size_t shown = 0;
    for (const auto& [currency, amount] : engine::Members(*reward->RewardData)) {
        // With more currencies than cells, the rest are left out.
        if (shown == cells.size()) return;
        const auto cell = engine::Need<CUxSampleReward>(cells[shown++], "");
        cell.Show();
        // An amount that cannot be read as an int shows as 0.
        cell->SetData(constants.Mapping.GetCurrencyImageWithoutBoard(currency),
                      engine::As<int>(amount).value_or(0));
    }
}

void CBossFightPanel::_OnBossGetCurrentRank() {
    GuildHall::Requests().GuildBossCurrentRank(UxWork::Sort(
        UxWait::Quietly(), Own<const Answer&>(&CBossFightPanel::_OnBossGetCurrentRankComplete), nullptr));
}

void CBossFightPanel::_OnBossGetCurrentRankComplete(const Answer& answer) {
    const engine::Json* boards = answer.ProfilePart("bosslb");
    const engine::Json* around = boards ? engine::Find(*boards, "singlelb") : nullptr;
    if (!around) return;
    Me().Leaderboard().LoadBossFight(*around);
    // The answer can arrive after the panel has been left; the record is stored either way, but
    // drawn only while the parent panel is active.
    if (ParentPanel && ParentPanel->IsActive()) _LoadUserInfo();
}

void CBossFightPanel::OnPressSkill(SceneObject* cell) {
    // Hides the previous description first, because mCurrentSkill is about to lose track of it.
    mCurrentSkill.Hide();
    mCurrentSkill = engine::Need(cell, "Info");
    mCurrentSkill.Show();
}

void CBossFightPanel::OnClickFight() {
    if (!mBlock->Admit()) return;
    // One ticket is enough. Without one the exchange opens, and the player has to press Fight
    // again after it, as _OnExchangeSuccessful just closes the popups and refreshes the block.
    if (Me().BossTicket() >= 1) return ShowPanel("BossAttackTeamSelection2DPanel");
    CShopChangeCurrencyPopup::Open("exchangeBossTicket", Own(&CBossFightPanel::_OnExchangeSuccessful));
}

void CBossFightPanel::_OnExchangeSuccessful() {
    CUxManager::Instance()->HideAllPopup();
    mBlock->Refresh();
}

void CBossFightPanel::OnClickBack() { CUxManager::Instance()->GoBack(); }
