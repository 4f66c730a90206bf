/*
 * Begins and ends the fights of errands. StartErrand finds the node by pack and level, checks the
 * player's level and the hours, takes the price and opens a match; EndErrand closes it and grants
 * the reward. The node and the team travel between the two in the terms of the match, so EndErrand
 * takes only the match and its outcome from the client.
 */
#include "devserver/game/modes/Crusade.h"

#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Dates.h"

namespace devserver {

namespace {

constexpr char Mode[] = "crusade";
constexpr int Closed = 4090;

Data NodeOf(const Player& player, Data errand, int level) {
    for (const Data row : errand["ListLevel"].Items()) {
        if (row["Level"].Number() == level) return player.world.Row("NodeInfo", row["NodeID"].Text());
    }
    throw Refusal{400, "There is no such errand."};
}

}  // namespace

void StartErrand(Player& player, Data arguments) {
    const Team team = arguments["attackChars"].Pieces('_');
    player.CheckTeam(team);
    const Data errand = player.world.Find("Crusade", "_Pack", arguments["pack"].Number());
    const Data node = NodeOf(player, errand, arguments["level"].Number());
    Require(player["Level"].Number() >= node["RequiredLevel"].Number(), "Your level is too low for that.");
    const Data hours = player.world.Setting("GAME_CONFIG")["Crusade"][errand["_Pack"].Text()];
    Require(IsOpenNow(player.world, hours), "That errand is closed at this hour.", Closed);
    // Comes after the checks of level and hours, so an errand refused by them costs nothing.
    player.Pay("Energy", node["RequiredEnergy"].Number());
    player.UseTicket("CrusadeTicket");
    const OpenedMatch match =
        OpenMatch(player, Mode, {{"node", node["_ID"].Text()}, {"team", engine::Join(team, "_")}});
    player.happenings["CrusadeV2Match"] = {{"mid", match.id},
                                           {"seed", match.seed},
                                           {"atkHero", engine::JsonArray(team.begin(), team.end())},
                                           {"me", ProfileOfTeam(player, team)}};
}

void EndErrand(Player& player, Data arguments) {
    CloseMatch(player, Mode, arguments["matchID"].Text(), [&](Data terms) {
        // A fight that was not won is closed too: CloseMatch stores its result, so it cannot be
        // told again as a win.
        if (arguments["status"].Text() != "win") return;
        const Data node = player.world.Row("NodeInfo", terms["node"].Text());
        // Rolled once: when the end is told again, CloseMatch repeats the stored happenings
        // without coming here.
        const Reward reward = Reward::Roll(player.world, node["RewardID"].Number());
        engine::JsonObject shown = player.Grant(reward, terms["team"].Pieces('_'));
        shown["TrackingID"] = node["TrackingID"].Text();
        player.happenings["RewardInfo"] = std::move(shown);
        player.Count("crusade_win", {node["_ID"].Text()});
    });
}

}  // namespace devserver
