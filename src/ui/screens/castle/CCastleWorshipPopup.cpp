/*
 * Lets the player make offerings at a castle and shows what may come of them. SetData stores the
 * owner, then fills the list of offers and the row of possible finds. Taps on rows and the results
 * of requests lead back to _RefreshItem, which settles mSelected and redraws buttons and rows from
 * it. A request carries the castle, the chosen offer and a number; its answer is summed into one
 * reward popup.
 */
#include "ui/screens/castle/CCastleWorshipPopup.h"

#include "data/CLanguageManager.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Label.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleOwner.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/rewards/ZReward.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"

#include <boost/json.hpp>

namespace {

// The refusal that gets its own words in _OnCastleWorship; other errors go to ShowRefusal.
constexpr int WrongHour = 4093;
// Both the number that the second button sends and the stock it needs to be usable.
constexpr int Many = 5;

// An offer without item data counts as a stock of 0, so it can't be chosen.
int StockOf(const ZCastleWorshipInfo& offer) {
    const auto stock = offer.ItemData();
    return stock ? stock->Quantity : 0;
}

bool IsAvailable(const ZCastleWorshipInfo& offer) { return offer.IsValidTime() && StockOf(offer) > 0; }

}  // namespace

void CCastleWorshipPopup::OnInit() {
    CloseWith({"Dim", "//Exit"});
    OnTap("//Worship", [this] { _OnCastleWorship(1); });
    OnTap("//Worship5", [this] { _OnCastleWorship(Many); });
}

void CCastleWorshipPopup::SetData(std::shared_ptr<const ZCastleOwner> owner) {
    mOwnerData = std::move(owner);
    _RefreshItem();
    _RefreshReward();
}

// What was chosen stays so while it can be offered; else it is the first that can.
void CCastleWorshipPopup::_RefreshItem() {
    const auto& offers = CDataManager::Instance()->ListCastleWorshipInfo();
    if (!mSelected || !IsAvailable(*mSelected)) {
        // The first in the order of the table. With none available mSelected becomes null, the
        // stock counts as 0 and both buttons are unusable.
        const auto first =
            std::ranges::find_if(offers, [](const Offer& offer) { return IsAvailable(*offer); });
        mSelected = first == offers.end() ? nullptr : *first;
    }
    const int stock = mSelected ? StockOf(*mSelected) : 0;
    Need<CUxButton>("//Worship")->SetUsable(stock > 0);
    // With a stock of 3 the single offering can be made, but this one can't; from 5 on both can.
    Need<CUxButton>("//Worship5")->SetUsable(stock >= Many);
    Need<CUxScrollView>("//Items")->Fill<engine::SceneObject>(
        this, std::vector<Offer>(offers.begin(), offers.end()),
        [this](engine::SceneObject& row, const Offer& offer) { ShowOffer(row, offer); });
}

// The choice passes through _RefreshItem, which checks it again: if its time has run out since the
// row was drawn, the first available offer takes its place.
void CCastleWorshipPopup::Choose(const Offer& offer) {
    mSelected = offer;
    _RefreshItem();
}

void CCastleWorshipPopup::ShowOffer(engine::SceneObject& row, const Offer& offer) {
    const auto item = offer->ItemInfo();
    row.SetActive(item != nullptr);
    if (!item) return;
    SetText(row, "Name", item->Name());
    SetText(row, "Time", offer->Description());
    // Gray tells only of the wrong time. An offer in its time but with a stock of 0 keeps its
    // colours, though its row can't be tapped.
    for (const char* words : {"Name", "Time"})
        engine::Need<engine::Label>(&row, words)->material = CUxAssetManager::GrayIf(!offer->IsValidTime());
    engine::Need(&row, "Select").Show(offer == mSelected);
    OnTap(engine::Need<CUxButton>(&row, ""), [this, offer] {
        Choose(offer);
    })->SetEnable(IsAvailable(*offer));
    const auto cell = engine::Need<CUxSampleItem>(&row, "SampleItem");
    cell->SetData(RewardEntry::Of(*item, StockOf(*offer)));
    cell->SetAmount(StockOf(*offer));
    cell->SetGray(!offer->IsValidTime());
}

void CCastleWorshipPopup::_RefreshReward() {
    const auto node = CDataManager::Instance()->GetNodeInfo(mOwnerData->_ID);
    if (!node) return;
    const std::vector<std::string>& finds = node->ListDescriptionItemID;
    // The blank entries are there to get a cell for each find. The loop then fills the cells by
    // place, so there must be at least as many of them as finds.
    ShowRewards(Need("//Rewards"), std::vector<RewardEntry>(finds.size()));
    const std::vector<CUxSampleItem*> cells = Need("//Rewards")->GetAllBelow<CUxSampleItem>();
    for (size_t place = 0; place < finds.size(); ++place)
        cells[place]->SetData(finds[place], /*isIgnoreAmount=*/true, /*isDeactiveIfNull=*/true);
}

void CCastleWorshipPopup::_OnCastleWorship(int number) {
    if (!mOwnerData || !mSelected) return;
    const auto refused = [this](const Answer& answer) {
        // Done before any dialog, since an offer may have run out of time while the request was
        // under way.
        _RefreshItem();
        if (answer.Error != WrongHour) return Dialogs::ShowRefusal(answer);
        Dialogs::Refuse("_cas_titleWorshipInvalidTime",
                        CLanguageManager::LoadKey("_cas_contentWorshipInvalidTime"));
    };
    Send(EOnlineAction::CastleWorship,
         {{"nodeID", mOwnerData->_ID}, {"packID", mSelected->_ID}, {"number", number}},
         &CCastleWorshipPopup::_OnCastleWorshipComplete, refused);
}

void CCastleWorshipPopup::_OnCastleWorshipComplete(const Answer& answer) {
    _RefreshItem();
    const engine::Json* rewards = answer.ProfilePart("ListReward");
    if (!rewards) return;
    // Adds up all parts of the answer, so that one popup shows them together: five offerings don't
    // open five popups.
    const auto sum = std::make_shared<ZReward>();
    for (const engine::Json& data : engine::Items(*rewards)) {
        ZReward reward;
        reward.LoadJSON(data);
        sum->Add(reward);
    }
    if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(sum);
}
