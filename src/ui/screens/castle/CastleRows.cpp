/*
 * Fills two kinds of rows: a castle with its lord, and a range of ranks with its rewards. The
 * castle row keeps its owner record, from which the time held can be refreshed alone and the two
 * buttons take the castle's id. The reward row keeps nothing and turns the members of a JSON
 * object into reward entries.
 */
#include "ui/screens/castle/CastleRows.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/campaign/ZCampaign.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/guild/ZGuild.h"
#include "model/items/ZItemInfo.h"
#include "model/modes/ModeTimes.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/castle/CCastleNodeHistoryPopup.h"
#include "ui/screens/castle/Lords.h"
#include "ui/screens/common/CampaignNodes.h"

#include <boost/json.hpp>

using engine::ToText;

namespace {

constexpr engine::Color EvenRow = engine::Color::Hex(0x5D748C), OddRow = engine::Color::Hex(0x4D5F70);

// "sou_almighty@8|itm_11@1"
void AddItems(std::vector<RewardEntry>& entries, std::string_view list) {
    // Bars part the items and @ parts id from amount, so the example gives two entries, of 8 and
    // of 1. A piece without @ or with an unknown id is left out; an amount that can't be read
    // counts as 1.
    for (const std::string_view item : engine::Split(list, '|')) {
        const size_t sign = item.find('@');
        const auto info = CDataManager::Instance()->GetItemInfo(std::string(item.substr(0, sign)));
        if (!info || sign == std::string_view::npos) continue;
        entries.push_back(
            RewardEntry::Of(*info, engine::ParseNumber<int>(item.substr(sign + 1)).value_or(1)));
    }
}

}  // namespace

void CUxCastleItem::SetData(std::shared_ptr<const ZCastleOwner> owner) {
    mData = std::move(owner);
    const auto castle = mData->NodeInfo();
    SetText("//CastleName", castle ? castle->Name() : "");
    SetText("//CastleFame/Text", castle ? ToText(castle->Value) : "");
    SetText("//CastleFameDisable/Text", castle ? ToText(castle->Value) : "");
    // A castle without a lord has no Profile: these parts hide and those of the next loop show
    // instead. ShowLord reads the Profile without a check, so it runs only when there is one.
    for (const char* part : {"Lord", "//DefenseTime", "//CastleFame"})
        Need(part).Show(mData->Profile != nullptr);
    for (const char* part : {"txtEmpty", "//CastleFameDisable"}) Need(part).Show(!mData->Profile);
    if (mData->Profile) ShowLord();
    const auto node = Me().Campaign().GetNode(mData->_ID);
    // Gray, but still open to taps: OnClickGo reads this state to choose between the castle and an
    // explanation. No node record counts like one without a star.
    OnTap("//Go", &CUxCastleItem::OnClickGo)->SetGray(!node || node->Star < 1);
    OnTap("//History", &CUxCastleItem::OnClickHistory);
    RefreshTime();
}

void CUxCastleItem::ShowLord() {
    const std::shared_ptr<const ZUserProfile> lord = mData->Profile;
    ShowPortrait(Need("Lord/LordAvatar"), lord, lord->ID());
    SetText("Lord//LordName", engine::Plain(lord->Name()));
    SetText("Lord//LordGuild", engine::Plain(lord->Guild().Name()));
    SetText("Lord//LordFame/Text", ToText(lord->Castle().Fame));
}

// May run before SetData; then, as for a castle without node data, the text is empty.
void CUxCastleItem::RefreshTime() {
    const auto held = mData ? mData->NodeData() : nullptr;
    // Whole seconds, the rest cut off: 90,500 ms gives 90.
    const int seconds = held ? static_cast<int>(MillisecondsSince(held->BeginTime) / 1000) : 0;
    SetText("//DefenseTime/Text", held ? CGameUtility::ConvertTime(seconds, false) : "");
}

void CUxCastleItem::OnClickGo() {
    if (!Need<CUxButton>("//Go")->IsGray()) return CampaignNodes::OpenCastle(mData->_ID);
    Dialogs::Refuse("_nodeinfo_nodeConstraintTitle",
                    CLanguageManager::LoadKey("_nodeinfo_unavailableCastleTab"));
}

void CUxCastleItem::OnClickHistory() {
    const auto popup = ShowPopup<CCastleNodeHistoryPopup>("CastleNodeHistoryPopup");
    if (popup) popup->SetNode(mData->_ID);
}

void CUxCastleRewardItem::SetData(const CastleRankReward& reward) {
    // Colours alternate by the row's place among its siblings, from 0: the first is EvenRow, the
    // second OddRow.
    Need<engine::Image>("ImgBG")->color = Owner()->SiblingIndex() % 2 == 0 ? EvenRow : OddRow;
    // From 4 to 10 reads "4-10"; from 1 to 1 reads "1".
    SetText("Rank", reward.From == reward.To ? ToText(reward.From)
                                             : engine::Format("{0}-{1}", reward.From, reward.To));
    std::vector<RewardEntry> entries;
    for (const auto& [name, amount] : engine::Members(*reward.Reward)) {
        // Such a member holds a text of items, which may add several entries. The name of any
        // other member is itself the currency and its value the amount.
        if (name.starts_with("ListItem")) {
            AddItems(entries, engine::Text(amount));
        } else {
            // A value that isn't a whole number still gives an entry, with the amount 0.
            entries.push_back(RewardEntry::OfCurrency(name, engine::As<int>(amount).value_or(0)));
        }
    }
    ShowRewards(Need("Rewards"), entries);
}
