/*
 * Translates the cup into the fields that clients expect and takes the player's teams for it.
 * Refresh, Detail, RefreshMatches and MatchDetail start from CupOf and put their answers into the
 * player's happenings, going from the cup as a whole down to the battles of one match. StateOf and
 * MatchForClient build the parts that several answers share. SetDefend goes the other way and
 * hands the teams sent by the client to ChooseTeamsForCup.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Cup.h"
#include "devserver/game/world/Dates.h"

// What clients are told of the cup. They know it as a tour.
namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

// Clients look up the cards of their own server by its name.
std::string ServerName(World& world) {
    // The first entry of the directory stands for this server; at() throws if the list is empty.
    return world.Setting("Directory")["ServerList"].Items().at(0)["logicname"].Text();
}

JsonObject StateOf(Data cup) {
    return {{"_id", cup["id"].Text()},
            {"m_State", cup["state"].Text()},
            {"m_NextState", cup["state"].Text()},
            {"m_CreateTime", DateText(cup["created"].Time())},
            {"m_NextStateTime", DateText(cup["next"].Time())},
            {"m_Round", cup["round"].Number()}};
}

JsonObject MatchForClient(Data match) {
    int scores[2] = {};
    // The comparison serves as the index: a win of "A" adds to scores[0], anything else to
    // scores[1]. Wins of A, B and A give 2 to 1.
    for (const Data battle : match["battles"].Items()) ++scores[battle["win"].Text() != "A"];
    // Two wins decide a match, so "END" is derived from the scores and not stored in the cup. The
    // IDs of the two sides are places in the cup's list of players, counted from 1.
    return {{"_id", match["id"].Text()},
            {"m_Round", match["round"].Number()},
            {"m_IDA", match["a"].Number()},
            {"m_IDB", match["b"].Number()},
            {"m_State", std::max(scores[0], scores[1]) > 1 ? "END" : "BATTLE"},
            {"m_Data", {{"Info", {{"ScoreA", scores[0]}, {"ScoreB", scores[1]}}}}}};
}

void Refresh(Player& player, Data) {
    const Data cup = CupOf(player);
    // A cup without a state counts as none: the client then gets an empty ID and an empty list,
    // but still the player's teams.
    const bool isOn = !cup["state"].Text().empty();
    JsonArray teams;
    for (const Team& team : TeamsForCup(player)) teams.push_back(Json(engine::Join(team, "|")));
    player.happenings["MyTour"] = isOn ? cup["id"].Text() : "";
    player.happenings["TourList"] = isOn ? JsonArray{StateOf(cup)} : JsonArray();
    player.happenings["MyDefaultDef"] = std::move(teams);
}

void Detail(Player& player, Data arguments) {
    const Data cup = CupOf(player);
    const std::string asked = arguments["tour_id"].Text();
    // It may have been forgotten since the client heard of it.
    Require(!asked.empty() && asked == cup["id"].Text(), "This cup is over.");
    JsonObject tour = StateOf(cup);
    JsonArray players;
    for (const Data id : cup["players"].Items()) {
        // The size is read before the new entry is in, so the first player gets index 1. The sides
        // "a" and "b" of a match use the same numbers.
        players.push_back(
            {{"jid", id.Text()}, {"server", ServerName(player.world)}, {"index", players.size() + 1}});
    }
    // Has to come before the move below, which empties the list whose size is sent here.
    tour["m_Config"] = {{"NumberParticipate", players.size()}, {"BattlePerMatch", TeamsInCup}};
    tour["m_ListParticipate"] = std::move(players);
    player.happenings["TourInfo"] = std::move(tour);
}

void RefreshMatches(Player& player, Data arguments) {
    // Fetched before the loop, so a round without matches is answered with an empty list.
    JsonArray& matches = ListAt(player.happenings, "TourMatchList");
    for (const Data match : Data(CupOf(player))["matches"].Items()) {
        if (match["round"].Text() == arguments["round"].Text()) matches.push_back(MatchForClient(match));
    }
}

void MatchDetail(Player& player, Data arguments) {
    const Data cup = CupOf(player);
    const std::vector<Data> matches = cup["matches"].Items();
    const auto match =
        std::ranges::find(matches, arguments["match_id"].Text(), [](Data one) { return one["id"].Text(); });
    Require(match != matches.end(), "There is no such match.");
    // Turns a side's number into a player: numbers count from 1, so 3 is the entry at 2. A number
    // outside the list makes at() throw.
    const auto side = [&](const char* key) -> const Player& {
        return player.world.Meet(
            cup["players"].Items().at(static_cast<size_t>((*match)[key].Number() - 1)).Text());
    };
    const Player &a = side("a"), &b = side("b");
    JsonArray battles;
    for (const Data battle : (*match)["battles"].Items()) {
        battles.push_back({{"round", battles.size() + 1},
                           {"win", battle["win"].Text()},
                           {"replay", battle["replay"].Text()},
                           {"time", DateText(battle["time"].Time())},
                           {"info",
                            {{"TeamA", ProfileOfTeam(a, battle["teamA"].Pieces())},
                             {"TeamB", ProfileOfTeam(b, battle["teamB"].Pieces())}}}});
    }
    JsonObject info = MatchForClient(*match);
    info["m_jidA"] = AccountId(a.id);
    info["m_jidB"] = AccountId(b.id);
    // The scores from MatchForClient stand in "Info" already, so the battles are added to that
    // object; a new "m_Data" would lose them. This reference points into info and must not be used
    // after the move at the end.
    JsonObject& data = ObjectAt(info, "m_Data");
    ObjectAt(data, "Info")["Result"] = std::move(battles);
    data["A"] = {{"jid", AccountId(a.id)}, {"server", ServerName(player.world)}};
    data["B"] = {{"jid", AccountId(b.id)}, {"server", ServerName(player.world)}};
    player.happenings["TourMatchInfo"] = std::move(info);
}

void SetDefend(Player& player, Data arguments) {
    const Json heroes = engine::ParseJson(arguments["heroes"].Text()).value_or(nullptr);
    std::vector<Team> teams;
    // The list is checked as it grows, so a bad team is refused before anything is stored.
    for (const Data team : Data(heroes).Items()) player.CheckTeam(teams.emplace_back(team.Pieces()));
    Require(teams.size() == TeamsInCup, "The cup takes three teams.");
    ChooseTeamsForCup(player, teams);
}

// The last two names lead to the same function, so a defence set for a cup and the default one are
// not told apart.
constexpr Action Actions[] = {{"TournamentRefresh", Refresh},
                              {"TournamentDetail", Detail},
                              {"TournamentRefreshMatch", RefreshMatches},
                              {"TournamentMatchDetail", MatchDetail},
                              {"TournamentSetDefend", SetDefend},
                              {"TournamentSetDefendDefault", SetDefend}};

}  // namespace

std::span<const Action> TournamentActions() { return Actions; }

}  // namespace devserver
