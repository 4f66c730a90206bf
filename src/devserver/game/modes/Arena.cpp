/*
 * Runs the arena's duels against a player: NextDuel picks the next bout, and once it is fought, it
 * is counted and booked in the history.
 */
#include "devserver/game/modes/Arena.h"

#include "devserver/game/modes/History.h"
#include "devserver/game/player/Player.h"

namespace devserver {

namespace {

constexpr Rhythm Challenges{
    .mode = "pk", .unlock = "Unlock_Arena", .pause = 30 * Minute, .strong = 140, .weak = 70};

std::string AnyMessage(World& world) {
    const std::vector<Data> messages = world.Table("PKMessage").Items();
    // An empty table gives an empty text, so Roll is not asked for a number below 0 rows.
    return messages.empty() ? ""
                            : messages[static_cast<size_t>(world.Roll(std::ssize(messages)))]["ID"].Text();
}

}  // namespace

std::optional<Bout> NextChallenge(Player& target) { return NextDuel(target, Challenges, "Arena"); }

void SettleChallenge(Player& target, const Bout& bout, const BoutResult& result) {
    PastAttack duel = CountDuel(target, Challenges, "Arena", bout, result);
    // Added before BookAttack, which takes the finished record.
    duel.more["pokeID"] = duel.attackerWins ? AnyMessage(target.world) : "";
    BookAttack(duel);
}

}  // namespace devserver
