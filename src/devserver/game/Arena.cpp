#include "devserver/game/Arena.h"

#include "devserver/game/Dates.h"
#include "devserver/game/History.h"
#include "devserver/game/Player.h"

namespace devserver {

namespace {

constexpr char History[] = "pk";
constexpr Rhythm Challenges{History, "Unlock_Arena", 30 * 60 * Second, 120, 80};

Team TeamOf(Data profile) { return profile["Arena"]["ListDefenseCharacterID"].Pieces('_'); }

std::string AnyMessage(World& world) {
    const std::vector<Data> messages = world.Table("PKMessage").Items();
    return messages.empty() ? "" : messages[static_cast<size_t>(world.Roll(std::ssize(messages)))]["ID"].Text();
}

}  // namespace

Team ArenaDefence(const Player& player) {
    Team team = TeamOf(player.profile);
    std::erase_if(team, [&](const std::string& id) { return !player.Owns(id); });
    return team.empty() ? BestFive(player) : team;
}

void BookDuel(const Duel& duel) {
    engine::JsonObject row{{"mejid", AccountId(duel.attacker.id)},
                           {"targetjid", AccountId(duel.defender.id)},
                           {"me", ProfileOfTeam(duel.attacker, duel.attackers)},
                           {"target", ProfileOfTeam(duel.defender, duel.defenders)},
                           {"time", DateText(duel.time)},
                           {"replay", duel.replay},
                           {"pokeID", duel.message}};
    // Each reads how it has ended for himself; the notice tells it of the attacker.
    row["status"] = duel.attackerWins ? "win" : "lose";
    AddHistory(duel.attacker, History, row, Cause::Himself);
    const engine::Json outcome = std::exchange(row["status"], duel.attackerWins ? "lose" : "win");
    AddHistory(duel.defender, History, row, Cause::Others);
    if (duel.defender.IsRival()) return;
    duel.defender.world.Notify(duel.defender.id, {{"t", "pk_end"},
                                                  {"attacker", AccountId(duel.attacker.id)},
                                                  {"status", outcome}});
}

std::optional<Bout> NextChallenge(Player& target) {
    const Player* rival = DueAttacker(target, Challenges);
    if (!rival) return std::nullopt;
    return Bout{.mode = History,
                .seed = target.world.Roll(std::numeric_limits<int>::max()),
                .attacker = ProfileOfTeam(*rival, ArenaDefence(*rival)),
                .defender = ProfileOfTeam(target, ArenaDefence(target))};
}

void SettleChallenge(Player& target, const Bout& bout, const BoutResult& result) {
    const Data attacker(bout.attacker), defender(bout.defender);
    BookDuel({.attacker = target.world.Meet(attacker["_id"].Text()),
              .defender = target,
              .attackers = TeamOf(attacker),
              .defenders = TeamOf(defender),
              .attackerWins = result.attackerWins,
              .replay = result.replay,
              .message = result.attackerWins ? AnyMessage(target.world) : "",
              .time = CountAttack(target, Challenges)});
}

}  // namespace devserver
