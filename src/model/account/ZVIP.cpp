/*
 * Holds the player's VIP level, the table rows that say what a level allows, and the gifts along
 * the way. ZVIP stores only numbers; Info looks up the matching row at each call, so a changed
 * level takes effect at once. A ZVIPInfo row is read in two steps, first the plain columns and
 * then the refresh costs, which have a column for each shop.
 */
#include "model/account/ZVIP.h"

#include "model/Reading.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

// These names serve twice: behind "Shop_RC_" as the column to read, and as the key for
// GetShopResetData. The costs of a shop that is not listed here are not read.
constexpr const char* RefreshedShops[] = {"normal", "guild",   "greenMarket", "blackMarket",
                                          "vip",    "lottery", "assault",     "challenge"};

void ReadDisplay(const Json& entries, ZVIPBonusReward& reward) {
    using Item = ZVIPBonusReward::DisplayItem;
    static const engine::JsonField<Item> Fields[] = {{"Avatar", &Item::Avatar},
                                                     {"Quantity", &Item::Quantity}};
    // A second load would otherwise append to the first.
    reward.RewardItemDicList.clear();
    // Only the entries count; their keys are not kept.
    for (const auto& [key, entry] : engine::Members(entries)) {
        Reading::Nested(entry, reward.RewardItemDicList.emplace_back(), Fields);
    }
}

}  // namespace

std::optional<engine::ParseError> ZVIP::LoadJSON(const Json& data) {
    static const engine::JsonField<ZVIP> Fields[] = {
        {"_VIP", &ZVIP::_VIP},
        {"Exp", &ZVIP::Exp},
    };
    return engine::ReadRecord(data, *this, Fields);
}

Json ZVIP::SaveJSON() const { return {{"_VIP", _VIP}, {"Exp", Exp}}; }

std::shared_ptr<ZVIPInfo> ZVIP::Info() const { return CDataManager::Instance()->GetVIPInfo(_VIP); }

std::shared_ptr<ZVIPInfo> ZVIP::InfoOfPlayer() {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player ? player->VIP().Info() : nullptr;
}

std::optional<engine::ParseError> ZVIPInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZVIPInfo> Fields[] = {
        {"_VIP", &ZVIPInfo::_VIP},
        {"RequiredExp", &ZVIPInfo::RequiredExp},
        {"MaxSkillPoint", &ZVIPInfo::MaxSkillPoint},
        {"Shop_exchangeGold", &ZVIPInfo::ExchangeGoldMax},
        {"Shop_exchangeSkillPoint", &ZVIPInfo::ExchangeSkillPointMax},
        {"Shop_exchangeEnergy", &ZVIPInfo::ExchangeEnergyMax},
        {"Shop_exchangeAssault", &ZVIPInfo::ExchangeAssaultMax},
        {"Shop_exchangeCastle", &ZVIPInfo::ExchangeCastleMax},
        {"Shop_exchangeCrusade", &ZVIPInfo::ExchangeCrusadeMax},
        {"Shop_exchangeBoss", &ZVIPInfo::ExchangeBossMax},
        {"Shop_exchangeRobbery", &ZVIPInfo::ExchangeRobberyMax},
        {"Shop_exchangePK", &ZVIPInfo::ExchangePKMax},
        {"GuildWish", &ZVIPInfo::GuildWishLevel},
        {"GuildReply", &ZVIPInfo::GuildReplyLevel},
        {"GuildCoinBonus", &ZVIPInfo::GuildCoinBonus},
        {"MaxGem", &ZVIPInfo::MaxGem},
        {"MaxRecipe", &ZVIPInfo::MaxRecipe},
        {"TrainningBonusVip", &ZVIPInfo::TrainningBonusVip},
        {"Elite_ResetTimes", &ZVIPInfo::EliteResetTime},
        {"Elite_ResetCost", Reading::AsNumberPieces<&ZVIPInfo::EliteResetCosts>},
    };
    // On an error here the shop costs of an earlier load stay.
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    mShopResetCostData.clear();
    for (const std::string shop : RefreshedShops) {
        const std::string key = "Shop_RC_" + shop;
        const Json* costs = engine::Find(data, key);
        // Without the column the shop gets no entry, and GetShopResetData then answers null.
        if (!costs) continue;
        // Numbers reports a bad value by throwing, and Try turns that into a result, to which the
        // column's name is added. The right side of the assignment is evaluated first, so the
        // failing shop gets no empty entry; shops earlier in the list keep theirs.
        const auto error = Reading::Try([&] { mShopResetCostData[shop] = Reading::Numbers(*costs); });
        if (error) return engine::ParseError{key + ": " + error->text};
    }
    return std::nullopt;
}

// The pointer leads into the row's own map. It is valid until the row is loaded again or
// destroyed, so use it at once rather than keep it.
const std::vector<int>* ZVIPInfo::GetShopResetData(std::string_view type) const {
    const auto found = mShopResetCostData.find(type);
    return found != mShopResetCostData.end() ? &found->second : nullptr;
}

std::optional<engine::ParseError> ZVIPBonusReward::LoadJSON(const Json& data) {
    static const engine::JsonField<ZVIPBonusReward> Fields[] = {
        {"VIPLevel", &ZVIPBonusReward::VIPLevel},
        {"VIPPoint", &ZVIPBonusReward::VIPPoint},
        {"Reward", &ZVIPBonusReward::RewardID},
        {"Display", ReadDisplay},
    };
    return engine::ReadRecord(data, *this, Fields);
}
