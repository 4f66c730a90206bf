/*
 * Keeps the state of a player's assault and works out potions, teams and power from it. Loading
 * sets levels, stocks and teams; each level then picks its row from the shared table at the moment
 * of asking, and that row sets how potions grow, how many may be packed and what the tower adds.
 * Without a row, potions count as 0 and the tower has no power. Asking for a quantity changes the
 * stock, whereas packing for a battle takes the stock as it was last counted.
 */
#include "model/assault/ZAssaultV2.h"

#include "engine/Numbers.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/modes/ModeTimes.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using Potion = ZAssaultV2Info::Potion;

namespace {

// Stands for a rank that is null in the data.
constexpr int NoRank = -1;

void ReadRank(const Json& value, ZAssaultV2& assault) {
    assault.LeagueRank = Reading::Value<std::optional<int>>(value).value_or(NoRank);
}

// A team that is null, or holds a null, is empty.
std::vector<std::vector<std::string>> ReadTeams(const Json& list) {
    std::vector<std::vector<std::string>> teams;
    for (const engine::SharedJson& team : Reading::Value<std::vector<engine::SharedJson>>(list)) {
        // The slot is added before the team is looked at, because a team's position is its base
        // number. With a null between two teams, the third still belongs to base 3.
        teams.emplace_back();
        // One null drops the whole team: "a", null gives an empty team and not a team of one.
        if (engine::IsNull(*team) || std::ranges::any_of(engine::Items(*team), engine::IsNull)) continue;
        engine::ReadValue(*team, teams.back());
    }
    return teams;
}

// Null means either that there is no table or that the level has no row; callers treat both alike.
template <class Row>
std::shared_ptr<Row> RowOf(std::shared_ptr<Row> (ZAssaultV2Info::*find)(int) const, int level) {
    const auto info = ZAssaultV2::Info();
    return info ? std::invoke(find, *info, level) : nullptr;
}

}  // namespace

std::optional<engine::ParseError> ZAssaultV2::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAssaultV2> Fields[] = {
        {"League", &ZAssaultV2::LeagueID},
        {"Rank", ReadRank},
        {"LeagueEndTime", &ZAssaultV2::LeagueEndTime},
        {"_CostLevel", &ZAssaultV2::CostLevel},
        {"BaseLevel", &ZAssaultV2::BaseLevel},
        {"TowerLevel", &ZAssaultV2::TowerLevel},
        {"HealthPotionLevel", &ZAssaultV2::HPLevel},
        {"FuryPotionLevel", &ZAssaultV2::FPLevel},
        {"RevivalPotionLevel", &ZAssaultV2::RPLevel},
        {"HP", [](const Json& value, ZAssaultV2& assault) { assault.mHP.Read(value); }},
        {"FP", [](const Json& value, ZAssaultV2& assault) { assault.mFP.Read(value); }},
        {"RP", [](const Json& value, ZAssaultV2& assault) { assault.mRP.Read(value); }},
        {"Defends",
         [](const Json& value, ZAssaultV2& assault) { assault.mListDefenderIDs = ReadTeams(value); }},
    };
    return engine::ReadRecord(data, *this, Fields);
}

void ZAssaultV2::LoadJSONHistory(const Json& list) {
    if (ZUserProfile* player = ZUserProfile::Instance()) player->Notice().AssaultHistory = 0;
    ListHistory = ReadHistory<History>(list, "AS2History");
}

std::shared_ptr<ZAssaultV2Info> ZAssaultV2::Info() { return CDataManager::Instance()->AssaultV2Info(); }

std::shared_ptr<ZAssaultV2Info::BaseInfo> ZAssaultV2::BaseInfo() const {
    return RowOf(&ZAssaultV2Info::GetBase, BaseLevel);
}

std::shared_ptr<ZAssaultV2Info::TowerInfo> ZAssaultV2::TowerInfo() const {
    return RowOf(&ZAssaultV2Info::GetTower, TowerLevel);
}

std::shared_ptr<ZAssaultV2Info::HPInfo> ZAssaultV2::HPInfo() const {
    return RowOf(&ZAssaultV2Info::GetHP, HPLevel);
}

std::shared_ptr<ZAssaultV2Info::FPInfo> ZAssaultV2::FPInfo() const {
    return RowOf(&ZAssaultV2Info::GetFP, FPLevel);
}

std::shared_ptr<ZAssaultV2Info::RPInfo> ZAssaultV2::RPInfo() const {
    return RowOf(&ZAssaultV2Info::GetRP, RPLevel);
}

std::shared_ptr<ZAssaultLeagueInfo> ZAssaultV2::LeagueInfo() const {
    const auto league = CDataManager::Instance()->GetAssaultLeagueInfo(LeagueID);
    return league ? league : CDataManager::Instance()->GetAssaultLeagueInfo(FirstLeague);
}

int ZAssaultV2::MatchingGold() const {
    return CDataManager::Instance()->GeneralInfo().AssaultV2.GetMatchingGold(CostLevel);
}

// Both counters of a potion start equal, and the stock itself is not reduced here. Potions that
// have grown since the last count are packed only if HPQuantity() and its siblings were called
// first.
void ZAssaultV2::LoadtemsForMatch() {
    HPQuantityUseInMatch = HPQuantityInMatch = mHP.ForMatch(HPInfo().get());
    FPQuantityUseInMatch = FPQuantityInMatch = mFP.ForMatch(FPInfo().get());
    RPQuantityUseInMatch = RPQuantityInMatch = mRP.ForMatch(RPInfo().get());
}

// The span points into the stored team, so it must not be kept across SetDefenseTeam() or another
// load.
std::span<const std::string> ZAssaultV2::GetDefenderIDs(int base) const {
    if (!HasTeam(base)) return {};
    return mListDefenderIDs[static_cast<size_t>(base) - 1];
}

void ZAssaultV2::SetDefenseTeam(int base, std::vector<std::string> ids) {
    if (HasTeam(base)) mListDefenderIDs[static_cast<size_t>(base) - 1] = std::move(ids);
}

// All teams are pooled into one list, and the tower is added once.
int ZAssaultV2::GetPower() const {
    std::vector<std::string> everyone;
    for (const auto& team : mListDefenderIDs) everyone.insert(everyone.end(), team.begin(), team.end());
    return PowerOf(everyone, TowerInfo().get());
}

// With a BaseLevel of 2, base 3 gives 0 even if a team is set for it. A base below 1 has no team
// and no tower, so it has no members to count.
int ZAssaultV2::GetPower(int base) const {
    if (base > BaseLevel) return 0;
    return PowerOf(GetDefenderIDs(base), base == BaseWithTower ? TowerInfo().get() : nullptr);
}

// Adds in 64 bits and then clamps, so a huge total ends at the limit of int and does not wrap
// around.
int ZAssaultV2::PowerOf(std::span<const std::string> ids, const ZAssaultV2Info::TowerInfo* tower) const {
    const int64_t team = TeamPower(mUserProfile ? mUserProfile : ZUserProfile::Instance(), ids);
    return engine::Saturate<int>(team + (tower ? tower->GetPower() : 0));
}

// Takes two forms: an object, which must have both fields, or a bare quantity, which leaves
// beginTime as it was.
void ZAssaultV2::Stock::Read(const Json& value) {
    static const engine::JsonField<Stock> Fields[] = {
        {"Quantity", &Stock::quantity, engine::Presence::Required},
        {"BeginTime", &Stock::beginTime, engine::Presence::Required},
    };
    if (engine::IsObject(value)) return Reading::Nested(value, *this, Fields);
    engine::ReadValue(value, quantity);
}

// The test of RegenTime also guards the divisions below, so make it before dividing.
bool ZAssaultV2::Stock::IsGrowing(const Potion& row) const {
    return quantity < row.MaxQuantity && row.RegenTime > 0;
}

// Adds the potions due and moves beginTime so that progress towards the next is not lost. With 2
// of 5 potions, a RegenTime of 60000 and 150000 ms elapsed, 2 have grown: the quantity becomes 4
// and beginTime lies 30000 ms back. A quantity already at or above the maximum is left alone.
// Without a row the answer is 0, but the stored quantity stays.
int ZAssaultV2::Stock::Regenerate(const Potion* row) {
    if (!row) return 0;
    const int64_t elapsed = MillisecondsSince(beginTime);
    if (!IsGrowing(*row) || elapsed < row->RegenTime) return quantity;
    const int64_t grown = elapsed / row->RegenTime;
    quantity = static_cast<int>(std::min<int64_t>(quantity + grown, row->MaxQuantity));
    beginTime = ZTimeManager::GetServerTimeNow() - elapsed % row->RegenTime;
    return quantity;
}

// The remainder makes this right even if the stock was not brought up to date: 150000 ms into a
// RegenTime of 60000 leaves 30 seconds. Parts of a second are dropped, so it shows 0 during the
// last one.
int ZAssaultV2::Stock::SecondsToNext(const Potion* row) const {
    if (!row || !IsGrowing(*row)) return 0;
    return static_cast<int>((row->RegenTime - MillisecondsSince(beginTime) % row->RegenTime) / 1000);
}

// A stock of 7 with a limit of 3 packs 3.
int ZAssaultV2::Stock::ForMatch(const Potion* row) const {
    return row ? std::min(quantity, row->MaxUsePerMatch) : 0;
}

std::optional<engine::ParseError> ZAssaultV2::History::LoadJSON(const Json& data) {
    return LoadBattle(data, Me, Enemy);
}

// A larger number is a worse rank: rank 12 against rank 5 makes this player the attacker. If
// either profile is absent the answer is false.
bool ZAssaultV2::History::IsAttacker() const {
    return Me && Enemy && Me->AssaultV2().LeagueRank > Enemy->AssaultV2().LeagueRank;
}

// The ID and the profile come from the same document; without an "_id" the former ID stays.
std::optional<engine::ParseError> ZAssaultV2Enemy::LoadJSON(const Json& data) {
    _ID = engine::Get(data, "_id", _ID);
    return Reading::Try([&] { ReadProfile(data, Profile); });
}

std::optional<engine::ParseError> ZAssaultV2History::LoadJSON(const Json& data) {
    return LoadBattle(data, Attacker, Defender);
}
