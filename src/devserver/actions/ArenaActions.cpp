/*
 * Runs duels between players, from the defence team to the history. Start stores both teams in an
 * open match and gives the client its id, its seed and both profiles. The client comes back to End
 * with that id, and the stored terms go to AttackOf together with the client's arguments. End then
 * books the attack, tells the guild if asked to, and counts a win.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"

namespace devserver {

namespace {

// The same name must open, close and list a match, or End and the history would look in the wrong
// place.
constexpr char Mode[] = "pk";
constexpr int NoTicket = 409;

void SetDefence(Player& player, Data arguments) {
    const Team team = arguments["heroes"].Pieces('_');
    player.CheckTeam(team);
    ObjectAt(player.profile, "Arena")["ListDefenseCharacterID"] = engine::Join(team, "_");
}

void Start(Player& player, Data arguments) {
    const Team team = arguments["attackChars"].Pieces('|');
    player.CheckTeam(team);
    const Player& target = player.world.Meet(arguments["targetjid"].Text());
    Require(target.id != player.id, "You cannot fight yourself.");
    // Comes after the checks of team and target, so a duel that cannot start costs no ticket.
    player.UseTicket("PkTicket", NoTicket);
    // Read once and stored in the match, so the terms keep the defence as it stood at the start.
    const Team defenders = DefenceIn("Arena", target);
    const OpenedMatch match =
        OpenMatch(player, Mode,
                  {{"team", engine::Join(team, "_")}, {"defenders", engine::Join(defenders, "_")}}, &target);
    player.happenings["AMatchData"] = {{"mid", match.id},
                                       {"seed", match.seed},
                                       {"me", ProfileOfTeam(player, team)},
                                       {"target", ProfileOfTeam(target, defenders)}};
}

// A bout between two of its members is news on the board of their hall.
void TellGuild(const PastAttack& duel) {
    const std::string guild = OwnGuild(duel.attacker);
    // Two players without a guild would compare as equal, so the empty name is ruled out first.
    if (guild.empty() || guild != OwnGuild(duel.defender)) return;
    Guild(duel.attacker.world, guild)
        .Tell("MEMBER_PK", {{"mid", MemberId(duel.attacker)},
                            {"targetid", MemberId(duel.defender)},
                            {"status", duel.attackerWins ? "win" : "lose"},
                            {"pokeid", Data(duel.more)["pokeID"].Text()},
                            {"replay", duel.replay}});
}

void End(Player& player, Data arguments) {
    CloseMatch(player, Mode, arguments["matchID"].Text(), [&](Data terms) {
        PastAttack duel = AttackOf(player, Mode, terms, arguments);
        const std::string message = arguments["pokeID"].Text();
        const Data known = player.world.Find("PKMessage", "ID", message);
        // Only a winner may leave a message, and only one that the PKMessage table knows;
        // otherwise the text is empty.
        duel.more["pokeID"] = duel.attackerWins && known ? message : "";
        BookAttack(duel);
        if (arguments["isGuildPost"].Number() == 1) TellGuild(duel);
        if (duel.attackerWins) player.Count("pk_win");
    });
}

void History(Player& player, Data) { player.happenings["A1History"] = ShowHistory(player, Mode); }

constexpr Action Actions[] = {
    {"ArenaSetDefend", SetDefence}, {"ArenaStart", Start}, {"ArenaEnd", End}, {"ArenaHistory", History}};

}  // namespace

std::span<const Action> ArenaActions() { return Actions; }

}  // namespace devserver
