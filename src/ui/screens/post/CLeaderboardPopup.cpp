/*
 * Shows one leaderboard at a time, with the player's or guild's own row apart. Choosing a tab runs
 * _SetTab, which asks for each board that has grown old, not just the chosen one;
 * _OnLeaderboardLoadComplete stores the answers, QueryCards fetches the cards of those listed, and
 * ShowRows draws. When nothing is old the path goes straight to the cards. The records live in the
 * player's profile and the cards in ZVCardManager, so this class keeps just the tab and what was
 * requested.
 */
#include "ui/screens/post/CLeaderboardPopup.h"

#include "data/CLanguageManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildVCard.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerConfig.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Village.h"
#include "ui/screens/post/LeaderboardRows.h"

#include <boost/json.hpp>

using engine::Json;
using Record = ZLeaderboard::Record;

// What the boards differ in.
struct CLeaderboardPopup::Board {
    enum class Kind { Players, Bosses, Guilds, GuildBosses };
    using enum Kind;

    bool IsOfGuilds() const { return kind == Guilds || kind == GuildBosses; }
    bool IsOfBosses() const { return kind == Bosses || kind == GuildBosses; }

    // Decides the page size, whose id is sent, which cards are fetched and which kind of row is
    // used.
    Kind kind;
    std::string_view score;  // the language key of what counts; "" for what nobody is told
    std::string (*name)();
    // Both castle boards point to the same time, so they grow old together.
    int64_t ZLeaderboard::*updateTime;
    void (ZLeaderboard::*load)(const Json& answer);
    std::shared_ptr<Record> (ZLeaderboard::*own)() const;
    const ZLeaderboard::Records& (ZLeaderboard::*list)() const;
};

using Z = ZLeaderboard;

// The order must be that of ETab and of the tabs bound in OnInit, since the tab's number is the
// index here.
const CLeaderboardPopup::Board CLeaderboardPopup::Boards[] = {
    {Board::Players, "_lb_txtTotalPower", Z::GetLeaderboardTeamPowerID, &Z::TeamPowerUpdateTime,
     &Z::LoadTeamPower, &Z::TeamPower, &Z::ListTeamPower},
    {Board::Players, "_lb_txtLevel", Z::GetLeaderboardAccountLevelID, &Z::AccountLevelUpdateTime,
     &Z::LoadAccountLevel, &Z::AccountLevel, &Z::ListAccountLevel},
    {Board::Players, "", Z::GetLeaderboardAssaultID, &Z::AssaultUpdateTime, &Z::LoadAssault, &Z::Assault,
     &Z::ListAssault},
    {Board::Players, "_lb_txtFame", Z::GetLeaderboardCastleDailyID, &Z::CastleUpdateTime, &Z::LoadCastleDaily,
     &Z::CastleDaily, &Z::ListCastleDaily},
    {Board::Players, "_lb_txtFame", Z::GetLeaderboardCastleTotalID, &Z::CastleUpdateTime, &Z::LoadCastleTotal,
     &Z::CastleTotal, &Z::ListCastleTotal},
    {Board::Bosses, "_lb_txtHighestDamage", Z::GetLeaderboardBossFightID, &Z::BossFightUpdateTime,
     &Z::LoadBossFight, &Z::BossFight, &Z::ListBossFight},
    {Board::GuildBosses, "_lb_txtHighestDamage", Z::GetLeaderboardGuildBossFightID,
     &Z::GuildBossFightUpdateTime, &Z::LoadGuildBossFight, &Z::GuildBossFight, &Z::ListGuildBossFight},
    {Board::Guilds, "_lb_txtGuildPoint", Z::GetLeaderboardGuildID, &Z::GuildUpdateTime, &Z::LoadGuild,
     &Z::Guild, &Z::ListGuild},
    {Board::Guilds, "_lb_txtGWPoint", Z::GetLeaderboardGuildWarID, &Z::GuildWarUpdateTime, &Z::LoadGuildWar,
     &Z::GuildWar, &Z::ListGuildWar},
};

namespace {

constexpr int64_t LifeOfBoard = 30'000;
constexpr int Players20 = 20, Guilds10 = 10;

// None for one whose card did not come. But most boards know enough of a player to show him without it.
std::optional<BoardEntry> EntryOf(const Record& record, bool isGuild, bool isOfBosses) {
    const ZVCardManager& cards = *ZServerManager::Find<ZVCardManager>();
    if (isGuild) {
        const auto guild = cards.GetExistedGuildVCard(record._ID);
        return guild ? std::optional(BoardEntry::Of(record, guild)) : std::nullopt;
    }
    const auto player = cards.GetExistedUserVCard(record._ID);
    return player || !isOfBosses ? std::optional(BoardEntry::Of(record, player)) : std::nullopt;
}

// Of a player's level the board knows more than an older card, which other screens show too.
void CorrectLevel(const BoardEntry& entry) {
    // Only raises: a card at 41 with 43 on the board becomes 43, one at 44 stays. The score must
    // be a level, so this suits the level board alone.
    if (entry.player && entry.player->Level < entry.score) entry.player->ManualUpdateLevel(entry.score);
}

}  // namespace

void CLeaderboardPopup::OnInit() {
    CloseWith({"Dim", "Panel/Exit"});
    mTabs.Bind(Need("Panel//Tabs"),
               {{"TeamPower"},
                {"AccountLevel"},
                {"Assault"},
                {"CastleDaily"},
                {"CastleTotal"},
                {"BossFight"},
                {"GuildBossFight"},
                {"Guild"},
                {"GuildWar"}},
               Own<int>(&CLeaderboardPopup::_SetTab));
}

void CLeaderboardPopup::OnEnter() {
    Village::SetCovered(true);
    const ZServerConfig* game = ZServerConfig::Instance();
    // The tab stays hidden unless the config, the league and its situation are all there.
    const bool hasLeague = game && game->League() && game->League()->Situation;
    Need("Panel//Tabs/Assault").Show(hasLeague);
    if (hasLeague) SetText("Panel//Tabs/Assault/Text", CLanguageManager::LoadKey(game->League()->TabName));
    // Selecting leads to _SetTab, which starts the first load; a default tab therefore has to be
    // set before this.
    mTabs.Select(static_cast<int>(mTab));
}

void CLeaderboardPopup::OnExit() { Village::SetCovered(false); }

const CLeaderboardPopup::Board& CLeaderboardPopup::Current() const {
    return Boards[static_cast<size_t>(mTab)];
}

void CLeaderboardPopup::_SetTab(int tab) {
    mTab = static_cast<ETab>(tab);
    const int64_t now = ZTimeManager::GetServerTimeNow();
    mRequested.clear();
    for (const Board& board : Boards) {
        // The name is worked out once and kept with the board, so the answer is looked up under
        // the name that was asked for. A board loaded at 100,000 is still fresh at 130,000 and is
        // asked for at 130,001.
        if (now - Me().Leaderboard().*board.updateTime > LifeOfBoard)
            mRequested.emplace_back(&board, board.name());
    }
    // Even without a load the cards are asked for, because another tab lists others.
    mRequested.empty() ? QueryCards() : _OnLeaderboardLoad();
}

// Needs at least one entry in mRequested, as back() is undefined on an empty vector; _SetTab sees
// to that.
void CLeaderboardPopup::_OnLeaderboardLoad() {
    const auto question = [](const Board& board, const std::string& name) {
        return engine::JsonObject{{"name", name},
                                  {"pageNo", 0},
                                  {"pageSize", board.IsOfGuilds() ? Guilds10 : Players20},
                                  {"meID", board.IsOfGuilds() ? Me().Guild()._ID : Me().ID()}};
    };
    // The last one takes the others along.
    const auto& [last, lastName] = mRequested.back();
    // With nine boards due, eight are added here and the ninth goes out with Send.
    for (const auto& [board, name] : mRequested) {
        if (board != last)
            ZAccount::Instance()->AddOnlineAction(EOnlineAction::GetLeaderboard, question(*board, name));
    }
    Send(EOnlineAction::GetLeaderboard, question(*last, lastName),
         &CLeaderboardPopup::_OnLeaderboardLoadComplete);
}

void CLeaderboardPopup::_OnLeaderboardLoadComplete(const Answer& answer) {
    ZLeaderboard& boards = Me().Leaderboard();
    for (const auto& [board, name] : mRequested) {
        const Json* data = answer.ProfilePart("Leaderboard_" + name);
        // A board missing from the answer keeps its old records and time, so the next choice of a
        // tab asks for it again.
        if (!data) continue;
        (boards.*board->load)(*data);
        boards.*board->updateTime = ZTimeManager::GetServerTimeNow();
    }
    QueryCards();
}

// Asks only for those on the chosen board. ShowRows takes no argument: it reads the cards back
// from the manager, one by one.
void CLeaderboardPopup::QueryCards() {
    std::vector<std::string> ids;
    for (const auto& record : (Me().Leaderboard().*Current().list)()) ids.push_back(record->_ID);
    ZVCardManager& cards = *ZServerManager::Find<ZVCardManager>();
    if (Current().IsOfGuilds()) {
        cards.QueryGuildVCards(ids,
                               Await<const ZVCardManager::Found<ZGuildVCard>&>(&CLeaderboardPopup::ShowRows));
    } else {
        cards.QueryUserVCards(ids,
                              Await<const ZVCardManager::Found<ZUserVCard>&>(&CLeaderboardPopup::ShowRows));
    }
}

void CLeaderboardPopup::ShowRows() {
    const Board& board = Current();
    std::vector<BoardEntry> entries;
    int highest = 0;
    for (const auto& record : (Me().Leaderboard().*board.list)()) {
        // Taken before the card is looked up, so a leader who is left out still counts: with 500
        // left out and 300 shown, highest is 500.
        highest = std::max(highest, record->Score);
        if (auto entry = EntryOf(*record, board.IsOfGuilds(), board.IsOfBosses()))
            entries.push_back(std::move(*entry));
    }
    const auto own = (Me().Leaderboard().*board.own)();
    // The own row is hidden both without a rank and when nobody is listed. This must be settled
    // before entries is moved into the scroll view.
    const bool isRanked = own && !entries.empty();
    const bool isOfBosses = board.IsOfBosses();
    Need("Panel//Nobody").Show(entries.empty());
    Need("Panel//Scroll").Show(!isOfBosses);
    Need("Panel//Scroll_2").Show(isOfBosses);
    Need("Panel//MyRank").Show(isRanked && !isOfBosses);
    Need("Panel//MyRank_2").Show(isRanked && isOfBosses);

    // The board is a static entry and highest is copied below, so both functions stay valid if the
    // scroll view calls them after this method has returned.
    const auto show = [&board](CUxLeaderboardItem& row, const BoardEntry& entry) {
        row.Show(entry, board.score);
        // The member pointer tells the level board apart, where the score is a level.
        if (board.own == &Z::AccountLevel) CorrectLevel(entry);
    };
    const auto showBoss = [highest](CUxLeaderboardItem2& row, const BoardEntry& entry) {
        row.Show(entry, highest);
    };
    if (isRanked) {
        const BoardEntry me = board.IsOfGuilds() ? BoardEntry::OfMyGuild(*own) : BoardEntry::OfMe(*own);
        isOfBosses ? showBoss(*Need<CUxLeaderboardItem2>("Panel//MyRank_2"), me)
                   : show(*Need<CUxLeaderboardItem>("Panel//MyRank"), me);
    }
    if (isOfBosses) {
        Need<CUxScrollView>("Panel//Scroll_2")->Fill<CUxLeaderboardItem2>(this, std::move(entries), showBoss);
    } else {
        Need<CUxScrollView>("Panel//Scroll")->Fill<CUxLeaderboardItem>(this, std::move(entries), show);
    }
}
