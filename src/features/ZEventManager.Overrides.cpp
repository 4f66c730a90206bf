/*
 * Writes the prices, bonuses and replacement data of open announcements into the rows of shop
 * items and rewards, and takes them out again. An update that may reload a row first restores it,
 * then gathers what the open announcements say, loads the overrides and sets the sale figures
 * last. Two maps of the manager keep overridden rows as they were. Overriding a shop item also
 * updates the rewards it names, so restoring the item restores these too.
 */
#include "features/ZEventManager.Events.h"
#include "model/Reading.Answers.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "tables/CDataManager.h"

using engine::Json;
using engine::SharedJson;
using Announcement = ZEventManager::ZEventAnnouncement;

namespace {

constexpr char LogName[] = "EVENT_CONFIG";

// What announcements have put in place of a row's price and bonus, or the factors of these; -1 for nothing.
template <class Number>
struct Terms {
    // An entry is about the price if it names one, and else about the bonus.
    void Take(const Json& entry) {
        // {"Price": 50} sets the price to 50 and leaves the bonus alone. A price that does not
        // convert keeps the one taken before.
        if (const Json* value = engine::Find(entry, "Price")) {
            price = engine::As<Number>(*value).value_or(price);
        } else if (const auto members = engine::Members(entry); !members.empty()) {
            // Only the first member counts, and its name is not looked at: {"Gold": 20} sets the
            // bonus to 20. A value that does not convert sets 0, not -1.
            bonus = engine::As<Number>(members.front().value).value_or(0);
        }
    }

    Number price = -1, bonus = -1;
};

// The reloads point into the JSON that the announcements hold, so an Effect must not outlive the
// list it came from.
struct Effect {
    Terms<int> values;
    Terms<float> factors;
    std::vector<const Json*> reloads;  // to be loaded over the row, in this order
};

// Under which announcements name a row.
struct RowKeys {
    // Table "ShopItem", ID 12 and tag "gem" make "ShopItem.12" and "ShopItem.#gem".
    RowKeys(const std::string& table, int id, const std::string& tag)
        : byID(table + "." + engine::ToText(id)), byTag(table + ".#" + tag) {}

    std::string byID, byTag;
};

const Json* EntryOf(const SharedJson& entries, std::string_view key) {
    return entries ? engine::Find(*entries, key) : nullptr;
}

// Of all that are open; the later one holds. With `isReload`, an override of the row's own ID is a new row.
Effect EffectOf(const ZEventManager::List<Announcement>& announcements, const RowKeys& keys, bool isReload) {
    Effect effect;
    for (const auto& event : announcements) {
        if (!event->IsAvailable()) continue;
        // Within one announcement the entry for the ID hides the one for the tag, even when it
        // goes to the reloads and sets no price or bonus here.
        const Json* own = EntryOf(event->LogicDataOverride, keys.byID);
        if (own && isReload) {
            effect.reloads.push_back(own);
        } else if (const Json* values = own ? own : EntryOf(event->LogicDataOverride, keys.byTag)) {
            effect.values.Take(*values);
        }
        const Json* factors = EntryOf(event->LogicDataMultiplier, keys.byID);
        if (!factors) factors = EntryOf(event->LogicDataMultiplier, keys.byTag);
        if (factors) effect.factors.Take(*factors);
    }
    return effect;
}

// The rows that the override of a shop item names, and that there are.
ZEventManager::List<ZRewardInfo> RewardsOf(const Json& data) {
    ZEventManager::List<ZRewardInfo> rewards;
    for (const char* key : {"RewardID", "SubRewardID"}) {
        const std::string ids = engine::Get<std::string>(data, key);
        for (const std::string_view text : engine::Split(ids, '|')) {
            // Of "12|x|15" the x is no number and is skipped, as is an ID without a row.
            const std::optional<int> id = engine::ParseNumber<int>(text);
            if (auto reward = id ? CDataManager::Instance()->GetRewardInfo(*id) : nullptr)
                rewards.push_back(reward);
        }
    }
    return rewards;
}

}  // namespace

void ZEventManager::UpdateEventAnnouncementForShopItem(const std::shared_ptr<ZShopItemInfo>& item) {
    if (!item) return;
    // This comes before the tag is read, as an override may have changed it, and lets the new
    // overrides start from the original row.
    Restore(item);
    const Effect effect = EffectOf(mListEventAnnouncement, {"ShopItem", item->_ID, item->Tag}, true);
    for (const Json* data : effect.reloads) Override(item, *data);
    // Written even when nothing applies: -1 then wipes the figures of an announcement that has
    // closed.
    item->SaleOffValue = effect.values.price;
    item->SaleOffMulti = effect.factors.price;
}

void ZEventManager::UpdateEventAnnouncementForReward(const std::shared_ptr<ZRewardInfo>& reward,
                                                     bool isReload) {
    if (!reward) return;
    // Without a reload, an override loaded earlier stays in the row, and only the four figures
    // below are renewed.
    if (isReload) Restore(reward);
    const Effect effect =
        EffectOf(mListEventAnnouncement, {"RewardInfo", reward->_ID, reward->Tag}, isReload);
    for (const Json* data : effect.reloads) Override(reward, *data);
    reward->SaleOffValue = effect.values.price;
    reward->SaleOffMulti = effect.factors.price;
    reward->BonusValue = effect.values.bonus;
    reward->BonusMulti = effect.factors.bonus;
}

void ZEventManager::Override(const std::shared_ptr<ZShopItemInfo>& item, const Json& data) {
    OverriddenItem& overridden = mOverriddenItems[item];
    // Two open announcements may override the same item. Only the first finds no copy, so the copy
    // holds the row from before both.
    if (!overridden.original) overridden.original = std::make_shared<ZShopItemInfo>(*item);
    for (const std::shared_ptr<ZRewardInfo>& reward : RewardsOf(data)) {
        UpdateEventAnnouncementForReward(reward, true);
        overridden.rewards.push_back(reward);
    }
    if (const auto error = item->LoadJSON(data)) Reading::ReportFault(LogName, *error);
}

void ZEventManager::Override(const std::shared_ptr<ZRewardInfo>& reward, const Json& data) {
    // try_emplace leaves a copy that is already there, so a second override does not replace the
    // original.
    mOriginalRewards.try_emplace(reward, std::make_shared<ZRewardInfo>(*reward));
    if (const auto error = reward->LoadJSON(data)) Reading::ReportFault(LogName, *error);
}

void ZEventManager::Restore(const std::shared_ptr<ZShopItemInfo>& item) {
    // extract also removes the entry, so a second restore changes nothing. The content goes back
    // into the same object, which others may hold.
    const auto overridden = mOverriddenItems.extract(item);
    if (!overridden) return;
    *item = *overridden.mapped().original;
    for (const std::shared_ptr<ZRewardInfo>& reward : overridden.mapped().rewards) Restore(reward);
}

void ZEventManager::Restore(const std::shared_ptr<ZRewardInfo>& reward) {
    if (const auto original = mOriginalRewards.extract(reward)) *reward = *original.mapped();
}

bool Announcement::CheckShopSale(std::string_view tag) const {
    const std::string key = "ShopItem.#" + std::string(tag);
    return EntryOf(LogicDataOverride, key) || EntryOf(LogicDataMultiplier, key);
}

bool ZEventManager::CheckShopSale(std::string_view tag) const {
    return std::ranges::any_of(mListEventAnnouncement, [tag](const auto& event) {
        return event->IsAvailable() && event->CheckShopSale(tag);
    });
}
