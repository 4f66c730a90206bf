/*
 * Shows the guild's members with their war stars. Each showing asks the server for the
 * leaderboard, whose name is built from the guild's ID. The answer is split into ranks and player
 * IDs, the cards of those players are queried, and then the rows are filled.
 */
#include "ui/screens/war/CGuildWarLeaderboardPanel.h"

#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/war/WarRows.h"

#include <boost/json.hpp>

void CGuildWarLeaderboardPanel::SetActive(bool isActive) {
    // Asks for a single page, large enough to hold the guild, so no paging is needed.
    constexpr int WholeGuild = 999;
    Show(isActive);
    if (!isActive) return;
    Send(EOnlineAction::GetLeaderboard,
         {{"name", Me().Guild()._ID + ":gwarstar"}, {"pageNo", 0}, {"pageSize", WholeGuild}},
         &CGuildWarLeaderboardPanel::_OnGuildWarLeaderboardLoadComplete);
}

void CGuildWarLeaderboardPanel::_OnGuildWarLeaderboardLoadComplete(const Answer& answer) {
    struct Rank {
        std::string id;
        int stars;
    };
    const engine::Json* board = answer.ProfilePart("Leaderboard");
    const engine::Json* list = board ? engine::Find(*board, "data") : nullptr;
    // Without data the rows of the last showing stay as they are.
    if (!list) return;
    std::vector<Rank> ranks;
    std::vector<std::string> players;
    for (const engine::Json& record : engine::Items(*list)) {
        ranks.push_back({engine::Get<std::string>(record, "member"), engine::Get<int>(record, "score")});
        // The ranks keep the order of the answer; nothing is sorted here.
        players.push_back(ranks.back().id);
    }
    Need("Nothing").Show(ranks.empty());
    // The ranks move into the callback, because the cards may arrive after this function has
    // ended.
    const auto known = [this, ranks = std::move(ranks)] {
        const auto show = [](CUxGuildWarMiniHistory& row, const Rank& rank) {
            row.SetData(rank.stars, GuildHall::CardOf(rank.id));
        };
        Need<CUxScrollView>("Scroll")->Fill<CUxGuildWarMiniHistory>(this, ranks, show);
    };
    GuildHall::QueryCards(players, Await<const GuildHall::Cards&>(known));
}
