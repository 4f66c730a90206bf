/*
 * Prepares a rival's challenge to a player in the arena and books how it ended. NextChallenge only
 * describes the bout; SettleChallenge counts it and writes it into the history once there is a
 * result.
 */
#include "devserver/game/Arena.h"

#include "devserver/game/History.h"
#include "devserver/game/Player.h"

namespace devserver {

namespace {

constexpr char History[] = "pk";
constexpr Rhythm Challenges{History, "Unlock_Arena", 30 * 60 * Second, 120, 80};

// Empty when the table has no messages, which also keeps Roll from being asked for a number out of
// none.
std::string AnyMessage(World& world) {
    const std::vector<Data> messages = world.Table("PKMessage").Items();
    return messages.empty() ? ""
                            : messages[static_cast<size_t>(world.Roll(std::ssize(messages)))]["ID"].Text();
}

}  // namespace

std::optional<Bout> NextChallenge(Player& target) {
    // None is due at most times, and then there is no bout.
    const Player* rival = DueAttacker(target, Challenges);
    if (!rival) return std::nullopt;
    return Bout{.mode = History,
                .seed = target.world.Roll(std::numeric_limits<int>::max()),
                .attacker = ProfileOfTeam(*rival, DefenceIn("Arena", *rival)),
                .defender = ProfileOfTeam(target, DefenceIn("Arena", target))};
}

void SettleChallenge(Player& target, const Bout& bout, const BoutResult& result) {
    // The teams come from the profiles in the bout, so the history shows those that fought, even
    // if a player has changed theirs since.
    const Data attacker(bout.attacker), defender(bout.defender);
    BookAttack({.mode = History,
                .attacker = target.world.Meet(attacker["_id"].Text()),
                .defender = target,
                .attackers = TeamIn("Arena", attacker),
                .defenders = TeamIn("Arena", defender),
                .attackerWins = result.attackerWins,
                .replay = result.replay,
                .time = CountAttack(target, Challenges),
                .more = {{"pokeID", result.attackerWins ? AnyMessage(target.world) : ""}}});
}

}  // namespace devserver
