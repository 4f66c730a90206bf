/*
 * Turns the server's answers into boards and picks records out of them. Most boards just go
 * through Board::Load, which replaces the player's own record and the list together. The boss
 * fight also accepts a list of neighbours, kept apart from the board and used to find who stands
 * next above. The event board can grow after its load, as single records are merged in by rank.
 */
#include "model/leaderboards/ZLeaderboard.h"

#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "session/ZAccount.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"

using engine::Json;
using Reading::Below;
using Record = ZLeaderboard::Record;

namespace {

// While the configuration says that the boss has not opened, the previous day's number is used: on
// day 20000, "castle:" gives "castle:19999". Without a configuration it is today's.
std::string IDOfTheDay(std::string_view prefix) {
    const ZServerConfig* configuration = ZServerConfig::Instance();
    const bool isToday = !configuration || configuration->GetCurrentBossPackagePack();
    const int64_t today = ZTimeManager::GetDayNo();
    return std::string(prefix) + engine::ToText(isToday ? today : today - 1);
}

// A null rank becomes Unranked, which Board::Load then looks for to drop the player's own record.
void ReadRank(const Json& value, Record& record) {
    record.Rank = engine::IsNull(value) ? Record::Unranked : Reading::Value<int>(value);
}

}  // namespace

void Record::LoadJSON(const Json& data) {
    static const engine::JsonField<Record> Fields[] = {
        {"member", &Record::_ID},
        {"rank", ReadRank},
        {"score", &Record::Score},
        {"avatar", &Record::Avatar},
        {"member_data", Reading::AsShownName<&Record::Name>},
    };
    Reading::Answer("ZLeaderboard", data, *this, Fields);
}

void ZLeaderboard::Board::Load(const Json& answer) {
    const Json& me = Below(answer, "me");
    own = engine::IsObject(me) ? Reading::NewRecord<Record>(me) : nullptr;
    if (own && own->Rank == Record::Unranked) own = nullptr;
    list = Reading::NewRecords<Record>(Below(answer, "data"));
}

ZLeaderboard::IDs ZLeaderboard::Board::FirstIDs(int quantity) const {
    IDs ids = IDsOf(list);
    // Asking for 3 of 10 cuts the list to 3, and asking for 20 leaves all 10. A negative quantity
    // is raised to 0 before the cast, which would otherwise turn it into a huge size.
    if (quantity < std::ssize(ids)) ids.resize(static_cast<size_t>(std::max(quantity, 0)));
    return ids;
}

int ZLeaderboard::CompareRankSortID(const Record& first, const Record& second) {
    // Comparing instead of subtracting cannot overflow, whatever the ranks.
    if (first.Rank == second.Rank) return 0;
    return first.Rank < second.Rank ? -1 : 1;
}

std::string ZLeaderboard::GetLeaderboardCastleDailyID() { return IDOfTheDay("castle:"); }
std::string ZLeaderboard::GetLeaderboardGuildBossFightID() { return IDOfTheDay("boss:guild_global:"); }
std::string ZLeaderboard::GetLeaderboardBossFightID() { return IDOfTheDay("boss:single_global:"); }

std::string ZLeaderboard::GetLeaderboardGuildWarID() {
    const ZServerConfig* configuration = ZServerConfig::Instance();
    return "gw" + engine::ToText(configuration ? configuration->GuildWarGeneration() : 1);
}

void ZLeaderboard::LoadBossFight(const Json& answerOrList) {
    if (engine::IsObject(answerOrList)) {
        mBossFight.Load(answerOrList);
        // Board::Load drops just -1; here any negative rank means that the player has no place.
        if (mBossFight.own && mBossFight.own->Rank < 0) mBossFight.own = nullptr;
    } else if (engine::IsList(answerOrList)) {
        mListBossFightAround = Reading::NewRecords<Record>(answerOrList);
        // A new day begins without one.
        const auto own = FindByID(mListBossFightAround, ZAccount::Instance()->_ID());
        // A copy, so the player's record and the one in the list can change independently.
        mBossFight.own = own ? std::make_shared<Record>(*own) : nullptr;
    }
}

std::shared_ptr<Record> ZLeaderboard::NextBossFight() const {
    if (!mBossFight.own) return nullptr;
    // Rank 5 looks for rank 4 among the neighbours, not in the board's list. Widening first keeps
    // the subtraction from overflowing at the lowest int.
    return FindBy(mListBossFightAround, &Record::Rank, int64_t{mBossFight.own->Rank} - 1);
}

void ZLeaderboard::LoadEvent(const Json& answer) {
    mEvent.Load(answer);
    // The test is by rank, not by ID: with ranks 1 to 50 listed, a player at 57 is added as the
    // 51st entry. The list then shares the same object with `own`.
    if (mEvent.own && engine::Find(answer, "data") && !GetEvent(mEvent.own->Rank)) {
        mEvent.list.push_back(mEvent.own);
    }
}

void ZLeaderboard::LoadEventByRank(const Json& byRank) {
    for (const auto& [key, value] : engine::Members(byRank)) {
        const std::optional<int> rank = engine::ParseNumber<int>(key);
        if (!rank || !engine::IsObject(value)) continue;
        // The key holds for a record that does not tell its rank.
        auto record = std::make_shared<Record>(Record{.Rank = *rank});
        record->LoadJSON(value);
        // Looks up the rank after loading, since the record's own "rank" may have overridden the
        // key. A match is replaced in its place; otherwise the record goes to the end, so the list
        // need not stay sorted.
        if (const std::shared_ptr<Record> listed = GetEvent(record->Rank)) {
            std::ranges::replace(mEvent.list, listed, record);
        } else {
            mEvent.list.push_back(std::move(record));
        }
    }
}

std::shared_ptr<Record> ZLeaderboard::GetEvent(int rank) const {
    return FindBy(mEvent.list, &Record::Rank, rank);
}
