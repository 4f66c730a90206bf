/*
 * Shows the investment offers, sells them and lists their missions. SetData fills the tabs and
 * SetTab draws one offer, which stays in mData for the countdown and the purchase; SetData must
 * come first, because MarkTab matches the tabs with mOffers by index. A purchase passes through a
 * question and a request, and ends in OnChanged whether it succeeds or not. A mission reports its
 * answer through OnAnswered, which becomes OnChanged or OnClaimed.
 */
#include "ui/screens/journal/CUxAchievementInvestment.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Tab.h"
#include "features/ZEventManager.Events.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/widgets/WebPicture.h"
#include "ui/screens/journal/Quests.h"

#include <boost/json.hpp>

using engine::Image;
using engine::Label;

namespace {

constexpr engine::Color Affordable = engine::Color::Hex(0xFFF5E6), TooDear = engine::Color::Hex(0xFF1E00);

bool CanBeBought(const ZTaskInvestment& offer) {
    // The limit of one second matches RefreshTime, so an offer whose countdown has just ended is
    // not drawn as buyable again.
    return !offer.IsBought() && offer.IsAvailableTime() && offer.SecondsOnSale() >= 1;
}

bool IsClaimed(const std::string& taskID) {
    const std::shared_ptr<ZTask> quest = Me().GetTask(taskID);
    // A quest that the profile lacks counts as not claimed.
    return quest && quest->IsQuestReward();
}

}  // namespace

void CUxAchievementInvestment::Created() {
    mBoardTab = Need<CUxScrollView>("Tabs");
    mBoardTask = Need<CUxScrollView>("Missions");
    OnTap("Buy/Button", &CUxAchievementInvestment::OnClickBuy);
}

void CUxAchievementInvestment::SetData(const std::vector<Offer>& offers) {
    mOffers = offers;
    // One offer needs no choosing.
    mBoardTab.Show(offers.size() > 1);
    mBoardTab->Fill<CUxButton>(this, offers, [this](CUxButton& tab, const Offer& offer) {
        SetText(*tab.Owner(), "Name", offer->Info() ? offer->Info()->Title() : "");
        // The tab's action keeps its own share of the offer, so it does not depend on the list
        // that was passed in.
        OnTap(&tab, [this, offer] { SetTab(offer); });
    });
}

void CUxAchievementInvestment::SetTab(Offer offer) {
    mData = std::move(offer);
    const bool isShown = mData && HasPage(*mData);
    Owner()->SetActive(isShown);
    // An offer without a page hides this part and leaves it to the listener to say that there is
    // nothing.
    if (!isShown) return OnNothingToShow.Raise();
    SetText("Title", mData->Info()->Title());
    SetText("Description", mData->Info()->Description());
    MarkTab();
    LoadPicture();
    ShowPrice();
    ShowMissions();
}

bool CUxAchievementInvestment::HasPage(const ZTaskInvestment& offer) {
    // A bought offer keeps its page after the sale has ended, until it is completed. One that is
    // not bought has a page just while it can be bought.
    return offer.Info() && !offer.IsCompleted() && (offer.IsBought() || CanBeBought(offer));
}

bool CUxAchievementInvestment::IsOnSale() const { return mData && CanBeBought(*mData); }

void CUxAchievementInvestment::MarkTab() {
    // Compares pointers, so a tab is marked when SetTab was given the very object in the list, not
    // an equal copy.
    for (int index = 0; index < mBoardTab->Count(); ++index)
        engine::Need<engine::Tab>(mBoardTab->GetItem(index), "")
            ->SetCurrent(mOffers[static_cast<size_t>(index)] == mData);
}

void CUxAchievementInvestment::LoadPicture() {
    const auto* events = ZServerManager::Find<ZEventManager>();
    const auto banner = events ? events->GetInvestByID(mData->_ID) : nullptr;
    ShowWebPicture(Need<Image>("RawBG"), banner ? banner->QuestURL : "");
}

void CUxAchievementInvestment::ShowPrice() {
    // A bought offer has neither price nor countdown, and this flag also keeps RefreshTime from
    // running for it.
    mIsShowTime = IsOnSale();
    Need("Buy").Show(mIsShowTime);
    if (!mIsShowTime) return;
    const ZTaskInvestmentInfo& row = *mData->Info();
    const ZGeneralInfo::MappingInfo& currencies = CDataManager::Instance()->GeneralInfo().Mapping;
    // Owning exactly the price is enough. With less, the price turns to the other color and the
    // button cannot be used.
    const bool canPay = currencies.GetValue(row.Currency) >= row.Price;
    Need<Image>("Buy/PriceImage")->SetSprite(currencies.GetCurrencyImageWithoutBoard(row.Currency));
    const auto price = Need<Label>("Buy/PriceValue");
    price->SetText(engine::ToText(row.Price));
    price->SetColor(canPay ? Affordable : TooDear);
    Need<CUxButton>("Buy/Button")->SetUsable(canPay);
}

void CUxAchievementInvestment::ShowMissions() {
    mBoardTask->Fill<CUxAchievementInvestmentSub>(
        this, mData->Info()->TaskIDs,
        [this](CUxAchievementInvestmentSub& mission, const std::string& taskID) {
            // The profile may have no such quest. The row from the tables then still supplies the
            // text and the rewards.
            mission.SetData(Me().GetTask(taskID), CDataManager::Instance()->GetTaskByID(taskID));
            mission.OnAnswered.Set(this, &CUxAchievementInvestment::OnMissionAnswered);
        });
}

void CUxAchievementInvestment::RefreshTime() {
    if (!mIsShowTime || !mData) return;
    const int seconds = mData->SecondsOnSale();
    if (seconds < 1) {
        // Cleared before the event, since a rebuild may set it again for another offer; clearing
        // it afterwards would stop that offer's countdown.
        mIsShowTime = false;
        return OnChanged.Raise();
    }
    SetText("Buy/CountDownTime", CGameUtility::ConvertTime(seconds, false));
}

void CUxAchievementInvestment::OnClickBuy() {
    if (!IsOnSale()) return;
    Dialogs::AskYesNo("_txt_titleOnlyOneInvestment",
                      CLanguageManager::LoadKey("_txt_contentOnlyOneInvestment", mData->Info()->Title()),
                      {this, &CUxAchievementInvestment::_OnClickYes});
}

void CUxAchievementInvestment::_OnClickYes() {
    // Asked again, because the sale can end while the question is open.
    if (!IsOnSale()) return;
    const auto answered = [this] { OnChanged.Raise(); };
    const auto bought = [answered] {
        PlayUiSound("sfx_coins");
        answered();
    };
    Send(EOnlineAction::TaskInvestmentBuy, {{"offerID", mData->_ID}}, bought,
         [answered](const Answer& refusal) {
             Dialogs::ShowRefusal(refusal);
             answered();
         });
}

void CUxAchievementInvestment::OnMissionAnswered() {
    // Once the last mission is claimed, the offers are built anew; before that the marks on the
    // tabs are enough. With three missions, the second claim raises OnClaimed and the third
    // OnChanged. A failed claim comes through here as well.
    const bool isThrough = mData && mData->Info() && std::ranges::all_of(mData->Info()->TaskIDs, IsClaimed);
    (isThrough ? OnChanged : OnClaimed).Raise();
}

void CUxAchievementInvestmentSub::Created() { OnTap("Complete", &CUxAchievementInvestmentSub::OnClickClaim); }

void CUxAchievementInvestmentSub::SetData(std::shared_ptr<ZTask> quest, std::shared_ptr<ZTaskInfo> info) {
    mData = std::move(quest);
    // The quest's own row stands in when the tables gave none. With neither, the mission is
    // hidden.
    if (!info && mData) info = mData->Info();
    Owner()->SetActive(info != nullptr);
    if (!info) return;
    SetText("Description", info->Description());
    ShowRewards(Need("Rewards"), Quests::ListPromised(*info));
    _RefreshProgress();
}

void CUxAchievementInvestmentSub::_RefreshProgress() {
    const bool isReceived = mData && mData->IsQuestReward(), isDone = mData && mData->IsQuestDone();
    const engine::Bound<> progress = Need("NotDirectory");
    Need("Received").Show(isReceived);
    Need("Complete").Show(isDone);
    Need<engine::Animator>("")->Play(isDone ? "FXAchievementPanel_Claim01"
                                            : "FXAchievementPanel_ClaimDefault");
    // A mission without a quest shows none of the three states, just its text and rewards.
    progress.Show(mData && !isReceived && !isDone);
    if (mData) Quests::ShowProgress(progress, *mData);
}

void CUxAchievementInvestmentSub::OnClickClaim() {
    if (!mData || !mData->IsQuestDone()) return;
    // Holds the quest itself, as SetData may have put another into mData before the answer comes.
    Quests::Claim(*mData, Await<bool>([this, quest = mData](bool success) {
        success ? void(Quests::ShowClaimed(*quest)) : Quests::ShowClaimFailure();
        // Redrawn before the event, whose listener may rebuild the whole page.
        _RefreshProgress();
        OnAnswered.Raise();
    }));
}
