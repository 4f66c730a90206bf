/*
 * Lets players besiege castles held by others, set the defence of their own and worship where
 * another is lord. Start checks everything, marks the castle as besieged and opens a match whose
 * terms hold the node and the three teams; End reads them back and either crowns the attacker or
 * relieves the castle. Teams for defence and attack both pass through ReadTeams, which keeps a
 * character from standing in two places.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/world/Dates.h"

namespace devserver {

namespace {

using engine::JsonArray;
using engine::JsonObject;

constexpr char Mode[] = "castle_notice";
constexpr int NotTheLord = 4090, TeamConflict = 4091, WrongHour = 4093, Busy = 4094, NoTicket = 4095;

Castle CastleIn(Player& player, Data arguments) { return {player.world, arguments["nodeID"].Text()}; }

void ShowLord(Player& player, Data arguments) {
    player.happenings["CastleTargetDefendInfo"] = CastleIn(player, arguments).LordProfile();
}

// For the list of castles, which shows no teams. Whoever goes there asks for them.
void ShowLords(Player& player, Data arguments) {
    JsonObject lords;
    for (const std::string& node : arguments["nodeIDs"].Pieces()) {
        if (lords.contains(node)) continue;
        JsonObject lord = Castle(player.world, node).LordProfile();
        for (const char* list : {"ListHero", "ListPet"}) lord.erase(list);
        lords[node] = std::move(lord);
    }
    player.happenings["CastleLayout"] = std::move(lords);
}

void ShowSiege(Player& player, Data arguments) {
    player.happenings["CastleStatus"] = {
        {arguments["nodeID"].Text(), CastleIn(player, arguments).BusyUntil(player)}};
}

// Three lists of characters, of whom none stands twice or defends another castle.
std::vector<Team> ReadTeams(const Player& player, Data text, const std::string& besides = "") {
    // Text that does not parse becomes an empty list, which the count of three then refuses.
    const std::optional<engine::Json> lists = engine::ParseJson(text.Text());
    const std::vector<Data> chosen = lists ? Data(*lists).Items() : std::vector<Data>();
    Require(chosen.size() == TeamsOfSiege, "A castle takes three teams.", TeamConflict);
    std::vector<Team> teams;
    for (const Data list : chosen) {
        Team& team = teams.emplace_back();
        for (const Data id : list.Items()) team.push_back(id.Text());
        player.CheckTeam(team, TeamConflict);
    }
    // Collects the new teams and the defenders of other castles, then sorts: equal names end up
    // side by side, so one look at neighbours finds a character that stands twice, within the new
    // teams or across castles.
    Team busy = AllOf(teams);
    for (const auto& [node, castle] : player["Castle"].Members()) {
        // The old teams of the castle being set are about to be replaced, so they do not count.
        // Start names no castle, so a character on guard at any of the player's castles cannot
        // attack.
        if (node == besides) continue;
        for (const Data list : castle["Defends"].Items()) {
            for (const Data id : list.Items()) busy.push_back(id.Text());
        }
    }
    std::ranges::sort(busy);
    Require(std::ranges::adjacent_find(busy) == busy.end(), "Somebody would have to be in two places.",
            TeamConflict);
    return teams;
}

void SetDefence(Player& player, Data arguments) {
    const std::string node = arguments["nodeID"].Text();
    // Comes before ReadTeams, so that a player who has lost the castle hears that and not a
    // conflict of teams.
    Require(CastleIn(player, arguments).IsHeldBy(player), "This castle is not yours.", NotTheLord);
    JsonArray defends;
    for (const Team& team : ReadTeams(player, arguments["defends"], node))
        defends.push_back(JsonArray(team.begin(), team.end()));
    ObjectAt(ObjectAt(player.profile, "Castle"), node)["Defends"] = std::move(defends);
}

void Start(Player& player, Data arguments) {
    const std::string node = arguments["nodeID"].Text();
    Castle castle = CastleIn(player, arguments);
    // May be null: a castle without a lord cannot be besieged.
    Player* lord = castle.Lord();
    Require(lord && !castle.IsHeldBy(player), "There is nobody to besiege.");
    Require(StarsOf(player, player.world.Row("NodeInfo", node)) > 0, "The way there is not open yet.");
    const std::vector<Team> teams = ReadTeams(player, arguments["attackChars"]);
    // Zero means that the castle is free; any other value goes out as the refusal's text.
    const int64_t busyUntil = castle.BusyUntil(player);
    // The screen counts down to it.
    Require(busyUntil == 0, engine::ToText(busyUntil), Busy);
    player.UseTicket("CastleTicket", NoTicket);
    // Comes after the last check and the ticket, so a refused attack does not mark the castle. End
    // calls Relieve when the castle does not change hands.
    castle.Besiege(player);

    JsonArray lists;
    for (const Team& team : teams) lists.push_back(JsonArray(team.begin(), team.end()));
    const JsonObject me = ProfileAt(player, node, teams);
    // The defenders are stored as they stand now. The attackers go in twice: joined in one text as
    // team, and as three lists in teams, which End hands to Crown.
    const OpenedMatch match = OpenMatch(player, Mode,
                                        {{"node", node},
                                         {"team", engine::Join(AllOf(teams), "_")},
                                         {"teams", std::move(lists)},
                                         {"defenders", engine::Join(AllOf(castle.Defenders()), "_")}},
                                        lord);
    player.happenings["CastleMatchData"] = {{"mid", match.id},
                                            {"seed", match.seed},
                                            {"buffID", castle.Row()["BuffID"].Number()},
                                            {"me", me},
                                            {"target", castle.LordProfile()}};
}

void End(Player& player, Data arguments) {
    CloseMatch(player, Mode, arguments["mid"].Text(), [&](Data terms) {
        Castle castle(player.world, terms["node"].Text());
        PastAttack siege = AttackOf(player, Mode, terms, arguments);
        siege.more["nodeID"] = castle.Row()["_NodeID"].Number();
        BookAttack(siege);
        player.Count("castle");
        // Two cases leave the lord in place: the attacker lost, or the castle no longer belongs to
        // the one he fought. Without the second test, a win over a former lord would depose the
        // present one.
        if (!siege.attackerWins || !castle.IsHeldBy(siege.defender)) return castle.Relieve();
        std::vector<Team> teams;
        for (const Data list : terms["teams"].Items()) {
            Team& team = teams.emplace_back();
            for (const Data id : list.Items()) team.push_back(id.Text());
        }
        castle.Crown(player, teams, player.world.Now());
        player.Count("castle_win");
    });
}

void ShowBattles(Player& player, Data) {
    player.happenings["CastleHistoryIndividual"] = ShowHistory(player, Mode);
}

void ShowFormerLords(Player& player, Data arguments) {
    player.happenings["CastleHistory"] = {{arguments["nodeID"].Text(), CastleIn(player, arguments).Lords()}};
}

// Some gold, and perhaps one of the things that are found at the castle's node.
Reward Blessing(World& world, Data gift, const std::string& node) {
    const std::vector<std::string> finds =
        world.Find("NodeInfo", "_ID", node)["ListDescriptionItemID"].Pieces();
    Reward blessing{.amounts = {{"Gold", gift["Gold"].Number()}}};
    // With ItemOnceIn at 4 the roll gives 0 to 3, so one bow in four finds something. A gift
    // without that field counts as 1, whose roll is 0 each time. A node without finds skips the
    // roll, as there would be nothing to pick from.
    if (!finds.empty() && world.Roll(gift["ItemOnceIn"].Number(1)) == 0)
        blessing.items.push_back(finds[static_cast<size_t>(world.Roll(static_cast<int>(finds.size())))]);
    return blessing;
}

void Worship(Player& player, Data arguments) {
    constexpr int MostADay = 10, MostAtOnce = 5;
    World& world = player.world;
    const Castle castle = CastleIn(player, arguments);
    Require(castle.Lord() && !castle.IsHeldBy(player), "Nobody bows to himself.");
    const int offerID = arguments["packID"].Number();
    const Data offer = world.Find("CastleWorship", "_ID", offerID);
    // The remainder is the time within the present day, which is what the offer's hours are
    // compared with.
    Require(IsWithin(offer["ValidDailyTime"], world.Now() % Day), "The shrine is closed at this hour.",
            WrongHour);
    const int times = arguments["number"].NumberIn(1, MostAtOnce);
    // Counts the new bows too: after 8 today, 2 more pass and 3 are refused.
    Require(player.TallyToday("worship") + times <= MostADay, "That is enough bowing for one day.");
    // The items are taken before the tally and the gifts, so a player who lacks them gets neither.
    player.TakeItem(offer["ItemID"].Text(), times);
    player.Tally("worship", times);
    const Data gift = world.Setting("Castles")["Worship"][engine::ToText(offerID)];
    JsonArray rewards;
    // Each bow rolls and is granted by itself, so 3 bows give a list of three rewards.
    for (int time = 0; time < times; ++time)
        rewards.push_back(player.Grant(Blessing(world, gift, arguments["nodeID"].Text())));
    player.happenings["ListReward"] = std::move(rewards);
}

constexpr Action Actions[] = {{"CastleGetDefend", ShowLord},
                              {"CastleGetDefendLayout", ShowLords},
                              {"CastleCheckStatus", ShowSiege},
                              {"CastleSetDefend", SetDefence},
                              {"CastleStart", Start},
                              {"CastleEnd", End},
                              {"CastleWorship", Worship},
                              {"CastleHistoryIndividual", ShowBattles},
                              {"CastleHistory", ShowFormerLords}};

}  // namespace

std::span<const Action> CastleActions() { return Actions; }

}  // namespace devserver
