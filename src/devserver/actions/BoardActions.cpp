#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/world/Boards.h"

namespace devserver {

namespace {

constexpr int LongestPage = 999;

// "me" is the asker or the own guild, whatever "meID" says.
void GetLeaderboard(Player& player, Data arguments) {
    const std::string name = arguments["name"].Text();
    const int page = arguments["pageNo"].NumberIn(0, std::numeric_limits<int>::max());
    const int pageSize = arguments["pageSize"].NumberIn(1, LongestPage);
    // Rivals stand there before the player has come that far.
    if (name == AssaultBoard) SettleAssaultBoard(player.world);
    if (name == WarBoard) RivalsEnterWars(player.world);
    engine::JsonObject board = BoardPage(player, name, page, pageSize);
    // One screen reads the plain name.
    if (!arguments["meID"]) player.happenings["Leaderboard"] = board;
    player.happenings["Leaderboard_" + name] = std::move(board);
}

constexpr Action Actions[] = {{"GetLeaderboard", GetLeaderboard}};

}  // namespace

std::span<const Action> BoardActions() { return Actions; }

}  // namespace devserver
