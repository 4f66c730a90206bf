/*
 * Turns the JSON of a granted bundle into a ZReward, sums bundles and counts their items for
 * display. LoadJSON swaps in a fresh record, reads the plain amounts through the Counters table,
 * then hands the other keys to field readers that split packed texts. The list readers only
 * append, which works because each load starts from empty lists. Items are resolved against the
 * data tables during the load, so the lists hold pointers to table rows rather than IDs.
 */
#include "model/rewards/ZReward.h"

#include "core/SaturatedSum.h"
#include "engine/Log.h"
#include "model/Reading.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

// A list holds an entry for each unit, so it must not believe every count.
constexpr ptrdiff_t MostUnits = 100'000;

struct Counter {
    std::string_view key;
    int RewardCounters::*amount;
};
// ReadCounters and Add both walk this table, so a counter missing here would be neither read nor
// summed. The JSON key can differ from the member: "ArenaTicket" fills AssaultTicket and
// "TrainingPoint" fills MTrain.
constexpr Counter Counters[] = {
    {"Exp", &RewardCounters::Exp},
    {"Gold", &RewardCounters::Gold},
    {"AGold", &RewardCounters::AGold},
    {"MGold", &RewardCounters::MGold},
    {"TrainingPoint", &RewardCounters::MTrain},
    {"LotteryPoint", &RewardCounters::LotteryPoint},
    {"Diamond", &RewardCounters::Diamond},
    {"Energy", &RewardCounters::Energy},
    {"GuildPoint", &RewardCounters::GuildPoint},
    {"GuildCoin", &RewardCounters::GuildCoin},
    {"RaidTicket", &RewardCounters::RaidTicket},
    {"LGTicket", &RewardCounters::LGTicket},
    {"LDTicket", &RewardCounters::LDTicket},
    {"ArenaTicket", &RewardCounters::AssaultTicket},
    {"CrusadeTicket", &RewardCounters::CrusadeTicket},
    {"CrusadeSpecialTicket", &RewardCounters::CrusadeSpecialTicket},
    {"PkTicket", &RewardCounters::PkTicket},
    {"BossTicket", &RewardCounters::BossTicket},
    {"CastleTicket", &RewardCounters::CastleTicket},
    {"AssaultHP", &RewardCounters::AssaultHP},
    {"AssaultFP", &RewardCounters::AssaultFP},
    {"AssaultRP", &RewardCounters::AssaultRP},
    {"SkillPoint", &RewardCounters::SkillPoint},
};

// "<level before>_<level after>_<experience>"
void ReadAccountExp(const Json& value, ZReward& reward) {
    // The pieces are counted before three numbers are indexed. "4_5_120" gives level 4 before,
    // level 5 after and 120 experience; any other number of pieces leaves AccountExp as it was.
    if (Reading::Texts(value, '_').size() != 3) return;
    const std::vector<int> numbers = Reading::Numbers(value, '_');
    reward.AccountExp = {numbers[0], numbers[1], numbers[2]};
}

// The same behind each hero's ID.
void ReadCharacterExp(const Json& value, ZReward& reward) {
    for (const std::string& entry : Reading::Texts(value)) {
        const std::vector<std::string_view> parts = engine::Split(entry, '_');
        // "h1_4_5_120" has four pieces. An ID that itself holds an underscore makes more, and its
        // entry is skipped.
        if (parts.size() != 4) continue;
        reward.ListCharacterExp.push_back({std::string(parts[0]), Reading::Number(parts[1]),
                                           Reading::Number(parts[2]), Reading::Number(parts[3])});
    }
}

// "<item>" or "<item>@<count>". Items that the table lacks are left out.
void AddUnits(std::string_view entry, Rows<ZItemInfo>& units) {
    const std::vector<std::string_view> parts = engine::Split(entry, '@');
    const ptrdiff_t count = parts.size() > 1 ? Reading::Number(parts[1]) : 1;
    const std::shared_ptr<ZItemInfo> item = CDataManager::Instance()->GetItemInfo(parts[0]);
    if (!item || count <= 0) return;
    // The cap is on the whole list, not on one entry: with 99,998 units held, "A@5" adds only two.
    // The difference cannot fall below zero, because LoadJSON empties the list before reading. All
    // units of an entry share one ZItemInfo.
    units.insert(units.end(), static_cast<size_t>(std::min(count, MostUnits - std::ssize(units))), item);
}

void ReadItems(const Json& value, ZReward& reward) {
    for (const std::string& entry : Reading::Texts(value)) AddUnits(entry, reward.ListItemInfo);
}

void ReadGraduatedItems(const Json& value, ZReward& reward) {
    for (const std::string& entry : Reading::Texts(value)) {
        // AddUnits ignores what follows a second '@' and would take "A@2@9" as two units of A;
        // here such an entry is dropped instead.
        if (std::ranges::count(entry, '@') <= 1) AddUnits(entry, reward.ListGraduatedItemInfo);
    }
}

void ReadGems(const Json& list, ZReward& reward) {
    engine::LogInfo("LiteGem");
    for (const Json& gem : engine::Items(list)) {
        const Json* type = engine::Find(Reading::Object(gem), "type");
        const Json* id = engine::Find(gem, "_id");
        // A gem needs both parts: type 3 with ID 17 becomes "3~17".
        if (!type || !id) continue;
        reward.ListGemData.push_back(engine::Text(*type) + "~" + engine::Text(*id));
        engine::LogInfo(engine::ToText(reward.ListGemData.size()));
    }
}

std::optional<engine::ParseError> ReadCounters(const Json& data, RewardCounters& counters) {
    for (const auto& [key, amount] : Counters) {
        // The first counter that fails ends the loop, so those after it in the table stay at the
        // zeros of LoadJSON's reset.
        if (auto error = engine::JsonField<RewardCounters>(key, amount).ReadFrom(data, counters))
            return error;
    }
    return std::nullopt;
}

// The second list comes by value, so its elements can be moved, and a reward added to itself reads
// from a copy instead of the vector that is growing.
template <class T>
void Append(std::vector<T>& list, std::vector<T> more) {
    std::ranges::move(more, std::back_inserter(list));
}

// Units A, B, A give (A, 2), (B, 1). Units must not be null, which AddUnits sees to when it fills
// the lists.
ZReward::ItemCounts Count(const Rows<ZItemInfo>& units) {
    ZReward::ItemCounts counts;
    for (const std::shared_ptr<ZItemInfo>& unit : units) {
        const auto known = std::ranges::find(counts, unit->_ID, &ZReward::ItemCounts::value_type::first);
        if (known != counts.end()) {
            ++known->second;
        } else {
            counts.emplace_back(unit->_ID, 1);
        }
    }
    return counts;
}

}  // namespace

std::optional<engine::ParseError> ZReward::LoadJSON(const Json& data) {
    // Null does not mean an empty bundle: it returns before the reset, and the record keeps all it
    // held.
    if (engine::IsNull(data)) return std::nullopt;
    // Built on each call because the item key depends on the data: when "ListItemID" is present,
    // "ListItem" is not read, so the items do not enter the list twice.
    const engine::JsonField<ZReward> fields[] = {
        {"AccountExp", ReadAccountExp},
        {"ListCharacterExp", ReadCharacterExp},
        {engine::Find(data, "ListItemID") ? "ListItemID" : "ListItem", ReadItems},
        {"GraduatedItem", ReadGraduatedItems},
        {"ListCharacterID", Reading::AsPieces<&ZReward::ListCharacter>},
        {"LiteGem", ReadGems},
        {"TrackingID", &ZReward::TrackingID},
    };
    ZReward fresh;
    fresh.TrackingID = TrackingID;
    // ReadAccountExp skips a malformed text, and the earlier value then survives. Without the key
    // there is none after the load.
    if (engine::Find(data, "AccountExp")) fresh.AccountExp = AccountExp;
    *this = std::move(fresh);
    // When a counter fails, the fields are not read, and the item, hero and gem lists stay empty
    // from the reset.
    if (auto error = ReadCounters(data, *this)) return error;
    return engine::ReadRecord(data, *this, fields);
}

// Account and hero experience, gems and the tracking ID stay this reward's own. MostUnits is not
// applied here, so joined lists can be longer than one load allows.
void ZReward::Add(const ZReward& other) {
    for (const auto& [key, amount] : Counters) {
        this->*amount = SaturatedSum(this->*amount, other.*amount);
    }
    Append(ListItemInfo, other.ListItemInfo);
    Append(ListGraduatedItemInfo, other.ListGraduatedItemInfo);
    Append(ListCharacter, other.ListCharacter);
}

ZReward::ItemCounts ZReward::GetItemStatistical() const { return Count(ListItemInfo); }
ZReward::ItemCounts ZReward::GetGraduatedItemStatistical() const { return Count(ListGraduatedItemInfo); }
