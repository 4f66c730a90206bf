#pragma once

#include "core/Milliseconds.h"
#include "devserver/Database.h"
#include "devserver/game/world/Data.h"

#include <atomic>
#include <functional>
#include <random>
#include <set>

namespace devserver {

class Player;
class Turn;
struct Bout;
struct BoutResult;

using namespace Milliseconds;

// The receiver of a notice that goes to all players.
constexpr int64_t Everybody = 0;

// All that the players of a server share: its file, the game's content, the clock and the dice. Whoever uses
// it has a turn at it (Turn.h), and so is alone with it.
class World {
public:
    explicit World(const std::filesystem::path& file);

    bool Knows(int64_t player);
    // Any player or rival, brought up to the present: the same object whenever this request asks. All players
    // who were met are stored with the request, and hear their news with their next one.
    Player& Meet(int64_t player);
    // The same by the ID that clients use: "u7", "r12".
    Player& Meet(std::string_view accountID);
    // Gives an account that has none yet its first profile.
    Player& Welcome(int64_t player);
    // What the server keeps for all players under a name, such as "guild:g3": empty at first, the same object
    // whenever this request asks, and stored with it.
    engine::JsonObject& Shared(const std::string& name);
    // Stores the players already now, for a query that looks at all of them.
    void SavePlayers();
    // A notice through the chat, to one player, to Everybody or to a guild's members: "newMessage", or an
    // object with its kind as "t". It leaves once the request is stored.
    void Notify(int64_t player, const engine::Json& content);
    void NotifyGuild(std::string_view guild, const engine::Json& content);
    // Does something that may be refused or fail. That passes on, with everything as it was before.
    void Try(const std::function<void()>& part);
    // Does something slow while others have their turn. What went before it is stored, and all players are
    // read anew after it, so hold no part of a profile over it.
    void StepAside(const std::function<void()>& work);

    // A request was lost by a failure. Its client shows what it did all the same, so the session's next
    // answer must tell everything. These need no turn.
    void NoteFailure(const std::string& session);
    bool TakeFailure(const std::string& session);

    // Milliseconds since 1970. Days begin at midnight UTC.
    int64_t Now() const;
    // Clocks are put right. A day that has begun goes on when one goes back over midnight, so nobody has it
    // twice; after a greater step all days that are noted differ from today, and are over.
    int Today() const;
    // A random number from 0 to sides - 1.
    int Roll(int sides);

    // A table of the game, as the client reads it: "ItemInfo".
    Data Table(std::string_view name);
    // The first row of a table with this value below the key, or nothing.
    Data Find(std::string_view table, std::string_view key, std::string_view value);
    Data Find(std::string_view table, std::string_view key, int value);
    // The row with this "_ID"; refuses when there is none.
    Data Row(std::string_view table, std::string_view id);
    // The row of a table that has only one: "GeneralInfo".
    Data OnlyRow(std::string_view table);
    // What can be bought with real money: the one row of "IAPInfo".
    Data Catalogue();
    // A file of content/Server, which only the server knows: "NewPlayer".
    Data Setting(std::string_view name);

    Database database;
    // Purchases and videos are pretended: without it there are none.
    bool isPlayMoney = false;
    // Who fights the rivals' battles (Bouts.h); none when that fails. Several threads ask at once, outside
    // their turns.
    std::function<std::optional<BoutResult>(const Bout&)> referee;
    // How notices reach the chat.
    std::function<void(int64_t player, const engine::Json& content)> sendNotice = [](int64_t,
                                                                                     const engine::Json&) {};

    // Has a room for a real-time match looked for; its address comes as a notice. False when all are taken.
    std::function<bool(int64_t player)> findRoom = [](int64_t) { return false; };

    // For tests. These take their own turn.
    void MoveClock(int64_t milliseconds) { mAhead += milliseconds; }
    void Change(std::string_view accountID, const std::function<void(Player&)>& change);
    void ReplaceSetting(std::string_view name, std::string_view json);
    std::function<void(Player&)> onNewPlayer;
    // When there is one, whatever is on its way to the chat's devices shares in it until they have read it.
    std::shared_ptr<void> underWay;

private:
    friend class Turn;

    Data Content(const std::string& path);

    const std::filesystem::path mContentFolder;
    std::map<std::string, engine::SharedJson> mContent;  // each file is read when it is first needed
    std::atomic<int64_t> mAhead = 0;
    std::atomic<int> mLatestDay = 0;  // on which something was stored
    std::mt19937 mDice;
    Turn* mTurn = nullptr;  // of the request that is under way
    std::mutex mFailureLock;
    std::set<std::string> mFailedSessions;
};

}  // namespace devserver
