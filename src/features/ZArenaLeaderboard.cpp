/*
 * Asks the server for a leaderboard and turns the answer into a board that callers share but
 * cannot change. Query names the method, BoardOf decodes the answer, and the Parse methods fill
 * the records from their field tables. A failure on the way reaches the completion as null.
 */
#include "features/ZArenaLeaderboard.h"

#include "model/Reading.Answers.h"
#include "session/ZAccount.h"
#include "session/connection/GameService.h"
#include "session/connection/ZResponse.h"

using engine::Json;
using Board = ZArenaLeaderboard::LeaderboardInfo;
using Entry = ZArenaLeaderboard::LeaderboardEntry;

namespace {

constexpr engine::Presence Required = engine::Presence::Required;

// The list is a template argument, so one function serves as the reader for both fields. Entries
// that are not objects are skipped.
template <std::vector<Entry> Board::*List>
void ReadEntries(const Json& list, Board& board) {
    (board.*List).clear();
    for (const Json& entry : engine::Items(list)) {
        if (engine::IsObject(entry)) Reading::Check((board.*List).emplace_back().Parse(entry));
    }
}

std::shared_ptr<const Board> BoardOf(const ZClientV2::ZResponse* answer) {
    // Decoding has to succeed before Data is dereferenced below.
    if (!answer || !answer->DecodeDataAsDic()) return nullptr;
    auto board = std::make_shared<Board>();
    const std::optional<engine::ParseError> error = board->Parse(*answer->Data);
    if (error) Reading::ReportFault("ZArenaLeaderboard", *error);
    return error ? nullptr : board;
}

}  // namespace

std::optional<engine::ParseError> Entry::Parse(const Json& data) {
    // Only id, rank and score are marked as required.
    static const engine::JsonField<Entry> Fields[] = {
        {"member", &Entry::_ID, Required},
        {"rank", &Entry::Rank, Required},
        {"score", &Entry::Score, Required},
        {"member_data", Reading::UnlessNull<&Entry::MemberData>},
        {"avatar", Reading::UnlessNull<&Entry::Avatar>},
        {"frame", Reading::UnlessNull<&Entry::Frame>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> Board::Parse(const Json& data) {
    static const engine::JsonField<Board> Fields[] = {
        {"usrID", &Board::MyID, Required},
        {"top", ReadEntries<&Board::Top>, Required},
        {"around", ReadEntries<&Board::Around>, Required},
    };
    return engine::ReadRecord(data, *this, Fields);
}

const Entry* Board::GetMe() const {
    // Looks for the account's id, not MyID. The pointer leads into Around, so it is valid only
    // while the board lives and that list stays unchanged.
    const auto found = std::ranges::find(Around, ZAccount::Instance()->_ID(), &Entry::_ID);
    return found != Around.end() ? &*found : nullptr;
}

void ZArenaLeaderboard::Query(std::string method, Completion completion) {
    GameService::Ask(
        "/data", {{"method", std::move(method)}},
        {this, [completion](const ZClientV2::ZResponse* answer) { completion(BoardOf(answer)); }});
}
