/*
 * Builds the content of the journal's tabs from the player's profile and carries out claims.
 * SetQuest clears the page, remembers the tab in CurrentFilter and fills the main quest, the list
 * or the offers; the quests that it picked stay in mListQuest for the claim of them all. A claim
 * waits for its answer, and a successful one ends in Rebuild. That goes through the journal, which
 * selects the tab again and so comes back to SetQuest.
 */
#include "ui/screens/journal/CAchievementMainPanel.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/shop/PurchaseRows.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/journal/CAchievementMainPanel.QuestItem.h"
#include "ui/screens/journal/CAchievementPanel.h"
#include "ui/screens/journal/CUxAchievementInvestment.h"
#include "ui/screens/journal/Quests.h"

using CLanguageManager::LoadKey;
using QuestItem = CAchievementMainPanel::QuestItem;

namespace {

constexpr std::string_view InvestmentTab = "investment";

// A subscription that the player has, or can buy.
bool IsToBeHad(const ZTaskInfo& row) {
    // A row that names no subscription passes, and so does one with days left. Otherwise the
    // subscription must be known and its pack must be among those available now.
    if (row.SubscriptionID.empty() || row.SubscriptionDayLeft != "0") return true;
    const auto offer = CDataManager::Instance()->GetSubscriptionByID(row.SubscriptionID);
    const auto packs = CDataManager::Instance()->GetListPackInfoAvailable();
    return offer && std::ranges::count(packs, offer->StoreInfoID, &ZPackInfo::StoreInfoID) > 0;
}

// By their IDs.
ZUserProfile::Tasks QuestsOf(std::string_view tab) {
    // A copy, so erasing and sorting leave the profile's own list alone.
    ZUserProfile::Tasks quests = Me().ListTask();
    std::erase_if(quests, [tab](const auto& quest) {
        const ZTaskInfo& row = *quest->Info();
        // Free energy is listed whatever IsDisplayQuest says, since LookOf later decides by the
        // hour whether it gets a row.
        const bool isListed = QuestItem::IsFreeEnergy(*quest) || quest->IsDisplayQuest();
        return engine::ToLower(row.Type) != tab || !row.IsShowed || !isListed || !IsToBeHad(row);
    });
    // Later steps rely on this order: ShowMainQuest takes the first done quest or the last one,
    // and InOrderOfRows keeps the first free energy that has a look.
    std::ranges::stable_sort(quests, [](const auto& first, const auto& second) {
        return ZTask::CompareIDAlphabetTask::Compare(*first, *second) < 0;
    });
    return quests;
}

// Those that are under way come last. Of the hours of free energy only the next has a row.
ZUserProfile::Tasks InOrderOfRows(const ZUserProfile::Tasks& quests) {
    ZUserProfile::Tasks rows;
    bool hasFreeEnergy = false;
    for (const auto& quest : quests) {
        const QuestItem::Look look = QuestItem::LookOf(*quest);
        // Comes before the check for free energy, so that hours which have passed do not use up
        // its single row.
        if (look == QuestItem::Look::None) continue;
        const bool isMeal = QuestItem::IsFreeEnergy(*quest) && quest->Info()->IsTimeConditionTask();
        // The exchange returns the old flag and sets it, so the first one passes and later ones
        // are skipped. Other quests never reach it and leave the flag as it is.
        if (isMeal && std::exchange(hasFreeEnergy, true)) continue;
        // Inserting at the front turns the order of the quests round, while those in progress keep
        // theirs at the end. With A, B and D claimable and C and E in progress, A to E becomes D,
        // B, A, C, E.
        rows.insert(look == QuestItem::Look::InProgress ? rows.end() : rows.begin(), quest);
    }
    return rows;
}

void ReportSubscriptionEnergy(const ZTask& quest) {
    const auto reward = quest.IsSubscriptionQuest ? Quests::PromisedReward(*quest.Info()) : nullptr;
    if (reward && reward->Energy > 0) CAnalyticTrackingMethod::SendEnergyInGetQuestReward(*reward, quest._ID);
}

}  // namespace

CAchievementMainPanel::CAchievementMainPanel(engine::SceneObject* root, CAchievementPanel& journal)
    : UxPart(root),
      mParentScript(journal),
      mMainQuest(Need("AchievementMainQuestPanel")),
      mNoQuest(Need("NoQuest")),
      mBoardNormalQuest(Need<CUxScrollView>("Quests")),
      mClaimAll(OnTap("ClaimAll", &CAchievementMainPanel::OnClaimAllRewardClick)),
      mAchievementInvestment(Need<CUxAchievementInvestment>("InvestmentItem")) {
    // A change of the offers builds the whole page anew, while a claimed mission renews just the
    // marks on the tabs.
    mAchievementInvestment->OnChanged.Set(this, &CAchievementMainPanel::Rebuild);
    mAchievementInvestment->OnClaimed.Set(&journal, &CAchievementPanel::RefreshNotify);
    mAchievementInvestment->OnNothingToShow.Set(this, [this] { mNoQuest.Show(); });
}

void CAchievementMainPanel::OnVisible() { Lobby::TellTutorial(mParentScript, "enter"); }

void CAchievementMainPanel::OnInvisible() {
    Lobby::TellTutorial(mParentScript, "exit");
    _Clear();
}

void CAchievementMainPanel::OnUpdate() {
    // Of the pages here, the offers have a countdown that must move while they are shown.
    if (CurrentFilter == InvestmentTab) mAchievementInvestment->RefreshTime();
}

void CAchievementMainPanel::_Clear() {
    mListQuest.clear();
    mBoardNormalQuest->RemoveAllItem();
    mBoardNormalQuest.Hide();
    mClaimAll.Hide();
    mMainQuest.Hide();
    mAchievementInvestment.Hide();
    mNoQuest.Hide();
}

void CAchievementMainPanel::SetQuest(std::string_view tab, std::string_view subTab) {
    // Everything is hidden first, so the branches below need to show just their own parts.
    _Clear();
    CurrentFilter = tab;
    if (tab == InvestmentTab) return ShowOffers(subTab);
    mListQuest = QuestsOf(tab);
    tab == "main" ? ShowMainQuest() : ShowList();
}

// Forced, because the tab is already the current one and SetTab would otherwise return at once.
// The sub-tab is empty, so the offers start again at the first.
void CAchievementMainPanel::Rebuild() { mParentScript.SetTab(CurrentFilter, "", true); }

void CAchievementMainPanel::ShowOffers(std::string_view offerID) {
    ZUserProfile::Offers offers = Me().ListTaskInvestment();
    // Filtering first makes front() an offer with a page. One that is asked for by its ID is not
    // filtered, so SetTab checks it again and raises OnNothingToShow if it has none.
    std::erase_if(offers, [](const auto& offer) { return !CUxAchievementInvestment::HasPage(*offer); });
    if (offers.empty()) return mNoQuest.Show();
    const std::shared_ptr<ZTaskInvestment> wanted = Me().GetTaskInvestment(offerID);
    mAchievementInvestment->SetData(offers);
    mAchievementInvestment->SetTab(wanted ? wanted : offers.front());
}

// The first that is done, else the last.
void CAchievementMainPanel::ShowMainQuest() {
    if (mListQuest.empty()) return mNoQuest.Show();
    const auto done = std::ranges::find(mListQuest, ZTask::DONE_TAG, &ZTask::Status);
    mMainQuest.Show();
    QuestItem(*this, mMainQuest, done != mListQuest.end() ? *done : mListQuest.back()).Show();
}

void CAchievementMainPanel::ShowList() {
    const ZUserProfile::Tasks rows = InOrderOfRows(mListQuest);
    mNoQuest.Show(rows.empty());
    mClaimAll.Show();
    // Looks at the whole list and not at the rows, as OnClaimAllRewardClick does, so a done quest
    // without a row counts too.
    mClaimAll->SetUsable(std::ranges::any_of(mListQuest, &ZTask::IsQuestDone));
    mBoardNormalQuest.Show();
    mBoardNormalQuest->Fill<engine::SceneObject>(
        this, rows,
        [this](engine::SceneObject& row, const Task& quest) { QuestItem(*this, &row, quest).Show(); });
}

void CAchievementMainPanel::OnClaimRewardClick(const Task& task) {
    if (!task->IsSubscriptionQuest) Lobby::SaveTutorialCheckPoint("receiveFirstAchivement_" + task->_ID);
    // The callback keeps its own share of the quest, because the list may have been cleared or
    // refilled before the answer comes.
    Quests::Claim(*task, Await<bool>([this, task](bool success) { OnClaimRewardComplete(*task, success); }));
}

void CAchievementMainPanel::OnClaimRewardComplete(const ZTask& task, bool success) {
    Lobby::TellTutorial(mParentScript, "claim");
    // A failed claim leaves the page as it is, without a rebuild.
    if (!success) return Quests::ShowClaimFailure();
    // Without a reward there is nothing to report, but the page is still rebuilt.
    if (const std::shared_ptr<ZReward> reward = Quests::ShowClaimed(task)) {
        const std::string_view label = CurrentFilter == "daily" ? "DailyQuest" : "Achievement";
        if (reward->Energy > 0) CAnalyticTrackingMethod::SendEnergyInGetQuestReward(*reward, task._ID);
        if (reward->Gold > 0)
            CAnalyticTrackingMethod::SendCoinInGetRewardAnalyticReport(*reward, task._ID, label);
    }
    Rebuild();
}

void CAchievementMainPanel::OnClaimAllRewardClick() {
    // The done quests are queued one by one, and the flush then brings a single answer for them
    // together.
    for (const Task& quest : mListQuest) {
        if (quest->IsQuestDone()) Quests::QueueClaim(*quest);
    }
    Lobby::SaveTutorialCheckPoint("receiveFirstAchivement");
    Quests::Flush(Await<bool>(&CAchievementMainPanel::OnClaimAllRewardComplete));
}

void CAchievementMainPanel::OnClaimAllRewardComplete(bool success) {
    Lobby::SaveTutorialCheckPoint("receivePetSouls");
    Lobby::TellTutorial(mParentScript, "claim");
    if (success) {
        Dialogs::Celebrate("_main_txtClaimAll", LoadKey("_main_txtClaimAllSuccessful"),
                           {this, [this] { Lobby::TellTutorial(mParentScript, "claimComplete"); }});
        // Must come before Rebuild, which empties mListQuest and fills it again.
        for (const Task& quest : mListQuest) ReportSubscriptionEnergy(*quest);
    } else {
        Dialogs::Refuse("_main_txtClaimAll", LoadKey("_main_txtClaimAllSuccessfulError"));
    }
    // Unlike a single claim, this rebuilds after a failure as well.
    Rebuild();
}
