/*
 * Reads a reward row and answers what screens ask of it: names, pictures, item counts and a
 * leading currency. Each load fills two views at once, the plain members with ListItem, and the
 * summary MetaData, which SummaryOf keeps to one entry a name. Neither list is cleared by a load,
 * so a second load over the same row overwrites amounts but adds items. The getters for currency,
 * picture and quantity work from the summary alone, and its order decides which entry they pick.
 */
#include "model/rewards/ZRewardInfo.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/Reading.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

// Members are initialised in the order of declaration, so key must stay ahead of summaryKey, whose
// default copies it.
struct Amount {
    std::string_view key;
    int ZRewardInfo::*member;
    std::string_view summaryKey = key;  // "" keeps it out of the summary
};
// The order matters: ReadAmounts walks it and new summary entries go to the end, so on a first
// load TrainingPoint comes before Gold, and Gold before Diamond.
constexpr Amount Amounts[] = {
    {"TrainingPoint", &ZRewardInfo::TrainingPoint},
    {"AccountExp", &ZRewardInfo::AccountExp},
    {"HeroExp", &ZRewardInfo::HeroExp, ""},
    {"Gold", &ZRewardInfo::Gold},
    {"SkillPoint", &ZRewardInfo::SkillPoint},
    {"AGold", &ZRewardInfo::AGold},
    {"MGold", &ZRewardInfo::MGold},
    {"LotteryPoint", &ZRewardInfo::LotteryPoint},
    {"Diamond", &ZRewardInfo::Diamond},
    {"Energy", &ZRewardInfo::Energy},
    {"GuildPoint", &ZRewardInfo::GuildPoint},
    {"GuildCoin", &ZRewardInfo::GuildCoin},
    {"RaidTicket", &ZRewardInfo::RaidTicket},
    {"ArenaTicket", &ZRewardInfo::AssaultTicket, "AssaultTicket"},
    {"PkTicket", &ZRewardInfo::PKTicket, "PKTicket"},
    {"RobberyTicket", &ZRewardInfo::RobberyTicket},
    {"CrusadeTicket", &ZRewardInfo::CrusadeTicket},
    {"BossTicket", &ZRewardInfo::BossTicket},
    {"CastleTicket", &ZRewardInfo::CastleTicket},
    {"AssaultHP", &ZRewardInfo::AssaultHP},
    {"AssaultFP", &ZRewardInfo::AssaultFP},
    {"AssaultRP", &ZRewardInfo::AssaultRP},
};

// The currencies that can stand for a whole reward.
constexpr std::string_view LeadingCurrencies[] = {
    "AccountExp", "TrainingPoint", "HeroExp",    "Gold",     "SkillPoint", "AGold",       "MGold",
    "Diamond",    "Energy",        "RaidTicket", "LGTicket", "LDTicket",   "ArenaTicket", "PKTicket"};

}  // namespace

std::optional<engine::ParseError> ZRewardInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZRewardInfo> Fields[] = {
        {"_ID", &ZRewardInfo::_ID},
        {"Name", &ZRewardInfo::NameKey},
        {"Description", &ZRewardInfo::DescriptionKey},
        {"Tag", &ZRewardInfo::Tag},
        {"MaxItem", &ZRewardInfo::MaxItem},
        {"ListItem", [](const Json& value, ZRewardInfo& row) { row.ReadItems<int>(value); }},
        {"SubscriptionID", &ZRewardInfo::SubscriptionID},
        {"ListGraduatedItem", [](const Json& value, ZRewardInfo& row) { row.ReadItems<double>(value); }},
    };
    // Unlike the other fields, the tag is reset, so a tag from an earlier load does not outlive
    // data that has none.
    Tag.clear();
    // Amounts go before the items so that a first load puts currencies at the front of the
    // summary. An error here leaves the items unread.
    if (auto error = ReadAmounts(data)) return error;
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZRewardInfo::ReadAmounts(const Json& data) {
    for (const auto& [key, member, summaryKey] : Amounts) {
        const Json* value = engine::Find(data, key);
        // An amount that the data does not name keeps its value and its summary entry, so a second
        // load may carry only the changes.
        if (!value) continue;
        // Tables leave this one blank.
        const bool isBlank = member == &ZRewardInfo::AccountExp && engine::Text(*value).empty();
        const std::optional<int> amount = isBlank ? 0 : engine::As<int>(*value);
        if (!amount) return engine::ParseError{std::string(key) + ": not a number: " + engine::Text(*value)};
        this->*member = *amount;
        // Assigned, not added: 100 loaded over by 150 gives 150. Zero and negative amounts make no
        // entry.
        if (*amount > 0 && !summaryKey.empty()) SummaryOf(summaryKey) = *amount;
    }
    return std::nullopt;
}

// "<percent>%<item>" or "<percent>%<item>@<amount>", between bars. Only the summary knows of the amount.
template <class Percent>
void ZRewardInfo::ReadItems(const Json& entries) {
    // With double as Percent, "25.5%A@3" adds one entry of A at 25 percent to ListItem and 3 to
    // A's summary. Without an '@' the amount is 1. Both item keys of the row end up in the same
    // ListItem.
    for (const std::string& entry : Reading::Texts(entries)) {
        const std::vector<std::string_view> chance = engine::Split(entry, '%');
        // Without exactly one '%' the chance and the item cannot be told apart, so the entry is
        // skipped.
        if (chance.size() != 2) continue;
        const std::vector<std::string_view> item = engine::Split(chance[1], '@');
        const int percent = engine::Truncate(Reading::Number<Percent>(chance[0]));
        const int64_t amount = item.size() > 1 ? Reading::Number(item[1]) : 1;
        ListItem.push_back({percent, std::string(item[0])});
        int& total = SummaryOf(item[0]);
        // The sum is made in 64 bits and then brought back to int: 2,000,000,000 + 1,000,000,000
        // would overflow an int, and is held at 2,147,483,647.
        total = engine::Saturate<int>(total + amount);
    }
}

// The reference points into MetaData and must be used before the next call, since a new entry can
// move the whole vector.
int& ZRewardInfo::SummaryOf(std::string_view key) {
    for (auto& [name, amount] : MetaData) {
        if (name == key) return amount;
    }
    return MetaData.emplace_back(key, 0).second;
}

// Only the key is stored; the text is looked up on each call.
std::string ZRewardInfo::Name() const { return CLanguageManager::LoadKey(NameKey); }
std::string ZRewardInfo::Description() const { return CLanguageManager::LoadKey(DescriptionKey); }

// A snapshot: later loads of the row do not change a document already handed out.
engine::SharedJson ZRewardInfo::MetaDataAsJson() const {
    engine::JsonObject summary;
    for (const auto& [name, amount] : MetaData) summary[name] = amount;
    return std::make_shared<const Json>(std::move(summary));
}

// Counts entries, not amounts: "10%A@3" and "5%A" give 2 here, while the summary holds 4.
int ZRewardInfo::CountByItemNumber(std::string_view itemID) const {
    return static_cast<int>(std::ranges::count(ListItem, itemID, &Item::ID));
}

std::string ZRewardInfo::GetAvatarItemReward(std::string_view itemID) const {
    const std::shared_ptr<ZItemInfo> item = CDataManager::Instance()->GetItemInfo(itemID);
    return item ? item->AvatarID : "";
}

std::string ZRewardInfo::GetFirstAvatarItemReward() const {
    // The check comes first because front() on an empty vector is undefined.
    return ListItem.empty() ? "" : GetAvatarItemReward(ListItem.front().ID);
}

// The order of the summary decides, not that of LeadingCurrencies: with LotteryPoint 5 before
// Diamond 10, LotteryPoint is not a leading currency and the Diamond entry is returned. The
// pointer leads into MetaData, so use it before the row is loaded again.
const std::pair<std::string, int>* ZRewardInfo::FirstCurrency() const {
    for (const auto& entry : MetaData) {
        const auto isNamed = [&](std::string_view name) {
            return ZCore::ZTextHelper::Contains(entry.first, name);
        };
        if (entry.second > 0 && std::ranges::any_of(LeadingCurrencies, isNamed)) return &entry;
    }
    return nullptr;
}

std::string ZRewardInfo::GetFirstAvatarReward() const {
    const auto* currency = FirstCurrency();
    if (!currency) return "";
    const auto& pictures = CDataManager::Instance()->GeneralInfo().Mapping.Avatar;
    const auto picture = pictures.find(currency->first);
    // A currency without a picture in the mapping gives the same "" as a row without a currency.
    return picture != pictures.end() ? picture->second : "";
}

// Picks its entry as GetFirstAvatarReward does, so the quantity and the picture belong together.
int ZRewardInfo::GetFirstQuantityReward() const {
    const auto* currency = FirstCurrency();
    return currency ? currency->second : 0;
}
