/*
 * Decides how a quest looks in its row and draws it there. LookOf sorts the quest by its
 * subscription flag, its hours and its status; Show writes the picture, texts and rewards, then
 * opens the status group that fits the look and gives its button an action. Those actions hold the
 * page, the quest or a subscription's ID, but not this object, so it can be dropped as soon as
 * Show returns.
 */
#include "ui/screens/journal/CAchievementMainPanel.QuestItem.h"

#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "features/ZEventManager.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/PurchaseRows.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/journal/Quests.h"

using CLanguageManager::LoadKey;
using engine::Label;
using ZCore::ZSystem::MillisecondsSinceBeginDayInUTC;
using QuestItem = CAchievementMainPanel::QuestItem;

namespace {

// By the device's time zone.
std::string ClockText(int64_t millisecondsAfterMidnight) {
    // The hours are stored as milliseconds after midnight UTC. 43200000 is 12:00 UTC, which reads
    // 19:00 on a device at UTC+7.
    const engine::Date time =
        engine::ToDate(engine::ToLocal(MillisecondsSinceBeginDayInUTC(millisecondsAfterMidnight)));
    return engine::Format("{0:D2}:{1:D2}", time.hour, time.minute);
}

// A monthly card has its picture per language: English gets its own, and the other languages share
// the VN one. The result may point into the row, so the row must outlive it.
std::string_view PictureOf(const ZTaskInfo& row) {
    if (!ZCore::ZTextHelper::Contains(row.Icon, "MonthlyCard")) return row.Icon;
    return CLanguageManager::defaultLanguage == VORN::ELanguage::EN ? "MonthlyCard_EN" : "MonthlyCard_VN";
}

// What a running event multiplies its reward by; 0 or less without one.
float BonusOf(const ZTaskInfo& row) {
    const std::shared_ptr<ZRewardInfo> reward = row.RewardInfo();
    auto* events = ZServerManager::Find<ZEventManager>();
    if (!reward || !events) return 0;
    // Runs before BonusMulti is read, so that the manager can first bring the reward up to date.
    events->UpdateEventAnnouncementForReward(reward, false);
    return reward->BonusMulti;
}

// What can be claimed shines.
std::string_view ShineOf(const ZTask& quest, QuestItem::Look look) {
    if (look == QuestItem::Look::Claimable) return "FXAchievementPanel_Claim01";
    // A monthly card keeps its own look even when its reward is due, so whether it is done has to
    // be asked separately.
    const bool isDue = look == QuestItem::Look::MonthlyCard && quest.IsQuestDone();
    return isDue ? "FXAchievementPanel_Claim11" : "FXAchievementPanel_ClaimDefault";
}

// The shop of purchases marks its pack.
void OfferSubscription(std::string_view subscriptionID) {
    // With an unknown ID the shop still opens, and the remembered pack stays as it was.
    if (const auto subscription = CDataManager::Instance()->GetSubscriptionByID(subscriptionID))
        CUserCache::MemCache_IAPStoreInfoID = subscription->StoreInfoID;
    ShowPanel("IAPPanel");
}

}  // namespace

bool QuestItem::IsFreeEnergy(const ZTask& quest) { return quest.Info()->Tag == "freeenergy"; }

// The order of the checks matters. A subscription is settled before its hours or status are looked
// at, and a quest without hours depends on being done alone. For one with hours the clock decides:
// free energy from 12:00 to 14:00 is FreeEnergyAhead at 11:00, Claimable at 13:00 and None at
// 15:00, provided that it may be displayed and has not been rewarded yet.
QuestItem::Look QuestItem::LookOf(const ZTask& quest) {
    const ZTaskInfo& row = *quest.Info();
    if (quest.IsSubscriptionQuest) return Look::MonthlyCard;
    if (!row.IsTimeConditionTask()) return quest.IsQuestDone() ? Look::Claimable : Look::InProgress;
    if (!row.IsInTimeConditionDisplay() || quest.Status == ZTask::REWARD_TAG) return Look::None;
    if (row.IsInTimeActiveRange()) return Look::Claimable;
    const bool liesAhead =
        MillisecondsSinceBeginDayInUTC(row.TimeConditionBegin) > ZTimeManager::GetServerTimeNowAsDateTime();
    return IsFreeEnergy(quest) && liesAhead ? Look::FreeEnergyAhead : Look::None;
}

void QuestItem::Show() const {
    const ZTaskInfo& row = *mTask->Info();
    engine::Need<engine::Image>(Root, "Icon")->SetSprite(CUxAssetManager::LoadAvatar(PictureOf(row)));
    engine::Need<Label>(Root, "Mission'sname")->SetText(row.Title());
    engine::Need<Label>(Root, "Des")->SetText(row.Description());
    _LoadReward();

    const Look look = LookOf(*mTask);
    // Each of the four groups is set either way, because the main quest's page is drawn into again
    // for later quests and would otherwise keep the group of an earlier one.
    engine::Need(Root, "Status/NotDirectory").Show(look == Look::InProgress && row.Tag != "assaultrank");
    engine::Need(Root, "Status/Complete").Show(look == Look::Claimable);
    engine::Need(Root, "Status/FreeEnergy").Show(look == Look::FreeEnergyAhead);
    engine::Need(Root, "Status/Subscription").Show(look == Look::MonthlyCard);
    engine::Need<engine::Animator>(Root, "Status")->Play(ShineOf(*mTask, look));
    switch (look) {
        // Also runs for "assaultrank", whose group stays hidden.
        case Look::InProgress: return Quests::ShowProgress(engine::Need(Root, "Status/NotDirectory"), *mTask);
        case Look::Claimable: return ClaimWith(*engine::Need<CUxButton>(Root, "Status/Complete"));
        case Look::FreeEnergyAhead: return _LoadQuestDailyFreeEnergy();
        case Look::MonthlyCard: return _LoadSubscriptionQuest();
        case Look::None: return;
    }
}

void QuestItem::ClaimWith(CUxButton& button) const {
    // The action shares ownership of the quest, which therefore lives until the tap even if the
    // page's list has been emptied.
    Parent.OnTap(&button, [page = &Parent, task = mTask] { page->OnClaimRewardClick(task); });
}

void QuestItem::_LoadQuestDailyFreeEnergy() const {
    const ZTaskInfo& row = *mTask->Info();
    engine::Need<Label>(Root, "Status/FreeEnergy/Hours")
        ->SetText(ClockText(row.TimeConditionBegin) + "-" + ClockText(row.TimeConditionEnd));
}

void QuestItem::_LoadSubscriptionQuest() const {
    const ZTaskInfo& row = *mTask->Info();
    const bool isDone = mTask->IsQuestDone();
    // A done quest counts as bought even when its days read "0", so the player can claim its
    // reward instead of being offered the pack.
    const bool isBought = isDone || row.SubscriptionDayLeft != "0";
    const engine::Bound<> group = engine::Need(Root, "Status/Subscription");
    engine::Need<Label>(group, "SubText")
        ->SetText(isBought ? LoadKey("_main_txtDayleft", row.SubscriptionDayLeft)
                           : LoadKey("_main_txtNotbuy"));
    engine::Need<Label>(group, "Button/Text")
        ->SetText(LoadKey(isBought ? "_main_btnClaim" : "_quest_btnBuy"));
    const auto button = engine::Need<CUxButton>(group, "Button");
    button->SetGray(isBought && !isDone);
    // There are three cases: done claims, bought but not done is gray without an action, and not
    // bought leads to the shop. The gray case binds nothing, so an action left by an earlier quest
    // has to go first.
    button->onClick.Clear();
    if (isDone) ClaimWith(*button);
    if (isBought) return;
    Parent.OnTap(button, [id = row.SubscriptionID] { OfferSubscription(id); });
}

void QuestItem::_LoadReward() const {
    constexpr int DecimalsOfBonus = 2;
    const float bonus = IsFreeEnergy(*mTask) ? BonusOf(*mTask->Info()) : 0;
    std::vector<RewardEntry> rewards = Quests::ListPromised(*mTask->Info());
    const auto promotion = engine::May<Label>(Root, "Promotion");
    promotion.Show(bonus > 0);
    // The multiplier goes into the last reward alone. With a bonus of 1.5, a last entry of 60
    // becomes 90 and the label reads "X1.5". At 0 or less the amounts stay as promised and the
    // label is hidden.
    if (bonus > 0 && !rewards.empty()) {
        promotion->SetText("X" + engine::ToText(CGameUtility::Round(bonus, DecimalsOfBonus)));
        rewards.back().amount = engine::Round(static_cast<float>(rewards.back().amount) * bonus);
    }
    ShowRewards(engine::Need(Root, "ScrollReward"), rewards);
}
