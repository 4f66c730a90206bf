/*
 * Keeps a list of past battles for each player and mode, and the badges that point to news there.
 * BookAttack writes a battle into both players' lists through AddHistory, which lights the badge
 * of the one who did not cause it, and ShowHistory puts it out. The lists lie in the world's
 * shared state, the badges in the player's notes.
 */
#include "devserver/game/modes/History.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/world/Dates.h"

namespace devserver {

void AddHistory(Player& player, std::string_view mode, engine::JsonObject row, Cause cause) {
    constexpr size_t MostRows = 20;
    if (player.IsRival()) return;
    engine::JsonArray& rows = HistoryOf(player, mode);
    rows.insert(rows.begin(), std::move(row));
    // One row comes in at a time, so dropping one is enough.
    if (rows.size() > MostRows) rows.pop_back();
    if (cause == Cause::Others) SetBadge(player, mode, 1);
}

engine::JsonArray& HistoryOf(Player& player, std::string_view mode) {
    return ListAt(player.world.Shared(engine::Format("history:{0}:{1}", mode, AccountId(player.id))), "rows");
}

engine::JsonArray ShowHistory(Player& player, std::string_view mode) {
    SetBadge(player, mode, 0);
    return HistoryOf(player, mode);
}

void BookAttack(const PastAttack& attack) {
    // The mode's own fields go in first, so those set below prevail where the names are the same.
    engine::JsonObject row = attack.more;
    row["mejid"] = AccountId(attack.attacker.id);
    row["targetjid"] = AccountId(attack.defender.id);
    row["me"] = ProfileOfTeam(attack.attacker, attack.attackers);
    row["target"] = ProfileOfTeam(attack.defender, attack.defenders);
    row["time"] = DateText(attack.time);
    row["replay"] = attack.replay;
    // Each reads how it has ended for himself; the notice tells it of the attacker.
    row["status"] = attack.attackerWins ? "win" : "lose";
    AddHistory(attack.attacker, attack.mode, row, Cause::Himself);
    // Turns the row to the defender's side and keeps the attacker's outcome for the notice. After
    // a won attack the defender's row says "lose" and the notice "win".
    const engine::Json outcome = std::exchange(row["status"], attack.attackerWins ? "lose" : "win");
    AddHistory(attack.defender, attack.mode, row, Cause::Others);
    if (attack.defender.IsRival()) return;
    attack.defender.world.Notify(attack.defender.id, {{"t", std::string(attack.mode) + "_end"},
                                                      {"attacker", AccountId(attack.attacker.id)},
                                                      {"status", outcome}});
}

void SetBadge(Player& player, std::string_view badge, int value) {
    engine::JsonObject& badges = ObjectAt(player.Notes(), "badges");
    // An unchanged badge is not told again.
    if (engine::Get<int>(badges, badge) == value) return;
    badges[badge] = value;
    ObjectAt(player.happenings, "_notice")[badge] = value;
}

}  // namespace devserver
