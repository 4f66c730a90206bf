/*
 * Turns rewards into pictures with amounts. ListRewards flattens a bundle into RewardEntry values,
 * and ShowRewards lays these out in sample cells, building cells as needed. In CUxSampleItem the
 * forms of SetData narrow an ID, an item or an entry down to the one that takes the amount as
 * text, and that one does the drawing. CUxSampleReward works the same way for its smaller cell.
 */
#include "ui/framework/cells/RewardCells.h"

#include "data/CDlcUtility.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "engine/layout/LineGroup.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/rewards/ZReward.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::May;

namespace {

// In the order in which they are shown, by the names of their pictures.
std::vector<std::pair<std::string_view, int>> CurrenciesOf(const ZReward& reward) {
    // The names are keys for OfCurrency and need not match the fields: "ArenaTicket" stands with
    // AssaultTicket, and "TrainingPoint" with MTrain. Zero amounts are listed too, and ListRewards
    // drops them.
    return {
        {"AGold", reward.AGold},
        {"MGold", reward.MGold},
        {"LotteryPoint", reward.LotteryPoint},
        {"Diamond", reward.Diamond},
        {"Gold", reward.Gold},
        {"Energy", reward.Energy},
        {"GuildPoint", reward.GuildPoint},
        {"GuildCoin", reward.GuildCoin},
        {"AccountExp", reward.AccountExp ? reward.AccountExp->IncExp : 0},
        {"RaidTicket", reward.RaidTicket},
        {"ArenaTicket", reward.AssaultTicket},
        {"CrusadeTicket", reward.CrusadeTicket},
        {"CrusadeSpecialTicket", reward.CrusadeSpecialTicket},
        {"TrainingPoint", reward.MTrain},
        {"LGTicket", reward.LGTicket},
        {"LDTicket", reward.LDTicket},
        {"PkTicket", reward.PkTicket},
        {"BossTicket", reward.BossTicket},
        {"AssaultHP", reward.AssaultHP},
        {"AssaultFP", reward.AssaultFP},
        {"AssaultRP", reward.AssaultRP},
        {"SkillPoint", reward.SkillPoint},
    };
}

// The ID of a gem goes on behind that of its kind: "gem_fire?2".
std::string_view KindOfItem(std::string_view itemID) {
    // "gem_fire?2" becomes "gem_fire". Without a '?' find returns npos, and substr then keeps the
    // whole ID.
    return itemID.starts_with("gem") ? itemID.substr(0, itemID.find('?')) : itemID;
}

// A plate is a label, or holds one.
engine::Bound<engine::Label> LabelOn(const engine::Bound<>& plate) {
    return plate->GetBelow<engine::Label>();
}

// An empty plate is hidden.
void Write(const engine::Bound<>& plate, std::string text) {
    plate.Show(!text.empty());
    LabelOn(plate)->SetText(std::move(text));
}

}  // namespace

RewardEntry RewardEntry::Of(const ZItemInfo& item, int amount) {
    return {item.Avatar(), amount, item.ValidTime > 0, item.Type == VORN::EItemType::gem};
}

RewardEntry RewardEntry::OfCurrency(std::string_view name, int amount) {
    // The last two fields keep their default of false, so a currency shows neither the time mark
    // nor the background of a gem.
    return {CDataManager::Instance()->GeneralInfo().Mapping.GetCurrencyImageWithBoard(name), amount};
}

std::vector<RewardEntry> ListRewards(const ZReward& reward) {
    CDataManager* tables = CDataManager::Instance();
    std::vector<RewardEntry> entries;
    for (const auto& [name, amount] : CurrenciesOf(reward)) {
        if (amount != 0) entries.push_back(RewardEntry::OfCurrency(name, amount));
    }
    for (const ZReward::ItemCounts& items :
         {reward.GetItemStatistical(), reward.GetGraduatedItemStatistical()}) {
        for (const auto& [itemID, count] : items) {
            // An ID that the table does not know is left out, so there may be fewer entries than
            // the bundle has items.
            if (const auto item = tables->GetItemInfo(itemID))
                entries.push_back(RewardEntry::Of(*item, count));
        }
    }
    for (const std::string& heroID : reward.ListCharacter) {
        // Only the picture is given and the amount stays 1, so a hero listed twice gives two
        // entries.
        if (const auto hero = tables->GetCharacterInfo(heroID)) entries.push_back({hero->Avatar()});
    }
    return entries;
}

void ShowRewards(engine::SceneObject* holder, std::span<const RewardEntry> entries) {
    if (!holder) return;
    std::vector<CUxSampleItem*> cells = holder->GetAllBelow<CUxSampleItem>();
    // Two cells and five entries build three more; with enough cells nothing is built.
    while (cells.size() < entries.size()) {
        const engine::TemplateAsset* prefab = CDlcUtility::GetPrefab("Prefabs/Ux/SampleItem");
        CUxSampleItem* cell = engine::Need<CUxSampleItem>(prefab ? prefab->Build(holder) : nullptr, "");
        // Without the template, or its component, the call ends before any cell is filled or
        // hidden.
        if (!cell) return;
        cells.push_back(cell);
    }
    for (size_t index = 0; index < cells.size(); ++index) {
        // With five cells and three entries, 0 to 2 are shown and filled and 3 and 4 are hidden.
        // They are kept for a longer list later.
        cells[index]->Owner()->SetActive(index < entries.size());
        if (index < entries.size()) cells[index]->SetData(entries[index]);
    }
}

void CUxSampleItem::Created() {
    mTime = May(Owner(), "Time");
    mBG = May<engine::Image>(Owner(), "BG");
    mAvatar = May<engine::Image>(Owner(), "Avatar");
    mAmount = May(Owner(), "Amount");
    mVIP = May(Owner(), "VIP");
    // Kept because SetBackground overwrites the sprite of mBG, after which the image itself could
    // not give it back.
    mUsualBackground = mBG->GetSprite();
}

void CUxSampleItem::SetData(std::string_view itemID, bool isIgnoreAmount, bool isDeactiveIfNull) {
    // The raw pointer is used only during this call; the cell keeps the picture, not the info.
    SetData(CDataManager::Instance()->GetItemInfo(KindOfItem(itemID)).get(), isIgnoreAmount,
            isDeactiveIfNull);
}

void CUxSampleItem::SetData(const ZItemInfo* info, bool isIgnoreAmount, bool isDeactiveIfNull) {
    if (info) return SetData(RewardEntry::Of(*info), isIgnoreAmount);
    // SetData does not activate the cell again, so whoever asks for hiding must show it before the
    // next use.
    if (isDeactiveIfNull) Owner()->SetActive(false);
}

void CUxSampleItem::SetData(const ZItem& item, bool isIgnoreAmount) {
    if (const auto info = item.Info()) SetData(RewardEntry::Of(*info, item.Quantity), isIgnoreAmount);
}

void CUxSampleItem::SetData(const RewardEntry& entry, bool isIgnoreAmount) {
    // An entry carries no VIP level, so that plate is hidden. Its isGem decides whether the
    // background shows.
    SetData(entry.picture, entry.amount, NoVIP, entry.expires, isIgnoreAmount, entry.isGem);
}

void CUxSampleItem::SetData(engine::Sprite* picture, int amount, int vip, bool time, bool isIgnoreAmount,
                            bool isShowBG) {
    SetData(picture, engine::ToText(amount), vip, time, isIgnoreAmount, isShowBG);
}

void CUxSampleItem::SetData(engine::Sprite* picture, std::string amount, int vip, bool time,
                            bool isIgnoreAmount, bool isShowBG) {
    SetBackground(isShowBG ? mUsualBackground.Get() : nullptr);
    mAvatar->SetSprite(picture);
    // An ignored amount becomes an empty text, and Write hides the plate for that.
    Write(mAmount, isIgnoreAmount ? "" : std::move(amount));
    // NoVIP hides the plate, while 0 is a level like others and shows "VIP 0".
    Write(mVIP, vip == NoVIP ? "" : "VIP " + engine::ToText(vip));
    mTime.Show(time);
    // Undoes the grey that an earlier use of the cell may have left.
    SetGray(false);
}

void CUxSampleItem::SetAmount(int amount) { Write(mAmount, engine::ToText(amount)); }

void CUxSampleItem::SetGray(bool isGray) {
    // Amount and picture share one material; the background, time and VIP marks keep their own.
    LabelOn(mAmount)->material = mAvatar->material = CUxAssetManager::GrayIf(isGray);
}

void CUxSampleItem::SetBackground(engine::Sprite* picture) {
    mBG.Show(picture != nullptr);
    mBG->SetSprite(picture);
}

void CUxSampleReward::Init(engine::Vector2 childAlignment) {
    May<engine::LineGroup>(Owner(), "")->SetChildAlignment(childAlignment);
}

void CUxSampleReward::SetData(std::string_view itemID) {
    SetData(CDataManager::Instance()->GetItemInfo(itemID).get());
}

void CUxSampleReward::SetData(const ZItemInfo* info) {
    if (info) SetData(info->Avatar(), 1, info->ValidTime > 0);
}

void CUxSampleReward::SetData(const ZItem& item) {
    if (const auto info = item.Info()) SetData(info->Avatar(), item.Quantity, info->ValidTime > 0);
}

void CUxSampleReward::SetData(engine::Sprite* picture, int amount, bool time) {
    // An amount of 0 or less becomes 1 and shows as "x 1"; 3 shows as "x 3".
    SetData(picture, engine::ToText(std::max(amount, 1)), time);
}

void CUxSampleReward::SetData(engine::Sprite* picture, std::string_view amount, bool time) {
    May<engine::Image>(Owner(), "//Avatar")->SetSprite(picture);
    May(Owner(), "//Avatar/Time").Show(time);
    // Only an empty text is replaced by "1". Any other is shown as given, without the lower limit
    // that the form with a number has.
    May<engine::Label>(Owner(), "Amount")->SetText("x " + std::string(amount.empty() ? "1" : amount));
}
