/*
 * Runs a ladder of ranks in which a winner can take the loser's place, along with the bases,
 * towers and potions that players improve. Search offers an opponent from just above, Start opens
 * a match against a target, and End settles it with potions, history, coins and perhaps a swap of
 * places. Levels, rank and defences lie in the Assault part of the profile, while the notes keep
 * the last offer and whether the player has attacked. The client carries the match id from Start
 * to End.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Dates.h"

namespace devserver {

namespace {

using engine::JsonArray;
using engine::JsonObject;

constexpr int SeasonIsOver = 500, CannotPay = 4090, NobodyThere = 5001;
// Two names for one number: Start, SetDefence and End report different troubles with the same
// code.
constexpr int PotionsInvalid = 4091, NotYours = 4091;
constexpr const char* Badge = "as2h";

void Init(Player& player, Data) { AssaultOf(player); }

// One of the four before him, but not the same twice running.
int PickPlace(Player& player) {
    // At rank 7 the candidates are 3, 4, 5 and 6, less the one offered last; at rank 3 they are 1
    // and 2, so one is left. At rank 2 only place 1 exists, and it is allowed again, or the list
    // would be empty and the roll would have nothing to pick. Search makes sure that the rank is
    // above 1.
    constexpr int Choice = 4;
    const int own = player["Assault"]["Rank"].Number();
    if (IsLearningAssault(player)) return own - 1;
    JsonObject& notes = ObjectAt(player.Notes(), "assault");
    std::vector<int> places;
    for (int place = std::max(own - Choice, 1); place < own; ++place) {
        if (NeighbourAt(player, place) != Data(notes)["lastOffer"].Text() || own == 2)
            places.push_back(place);
    }
    const int picked = places[static_cast<size_t>(player.world.Roll(static_cast<int>(places.size())))];
    notes["lastOffer"] = NeighbourAt(player, picked);
    return picked;
}

void Search(Player& player, Data) {
    Require(IsInSeason(player) && player["Assault"]["Rank"].Number() > 1, "There is nobody to attack.",
            NobodyThere);
    RequireTimeToFight(player);
    // Comes after the checks of season, rank and time, so a search that those refuse costs
    // nothing; learners do not pay at all.
    if (!IsLearningAssault(player)) PayForSearch(player, "Assault", "AssaultV2", CannotPay);
    const Player& found = player.world.Meet(NeighbourAt(player, PickPlace(player)));
    player.happenings["_MatchingAssaultV2"] = {{"data", JsonArray{DefenderProfile(player, found)}}};
}

void Start(Player& player, Data arguments) {
    Require(IsInSeason(player), "The season is over.", SeasonIsOver);
    const Team team = arguments["attackChars"].Pieces('_');
    player.CheckTeam(team, NotYours);
    const std::string targetID = arguments["targetjid"].Text();
    // The client names the target itself, so it must hold a place in this player's ladder and be
    // somebody else.
    Require(PlaceOf(player, targetID) > 0 && targetID != AccountId(player.id), "You cannot attack there.",
            NotYours);
    player.UseTicket("ArenaTicket", CannotPay);
    JsonObject& assault = AssaultOf(player);
    assault["_CostLevel"] = 0;
    const Player& target = player.world.Meet(targetID);
    const OpenedMatch match = OpenMatch(player, Badge, {{"team", engine::Join(team, "_")}}, &target);
    player.happenings["AS2MatchData"] = {{"mid", match.id},
                                         {"seed", match.seed},
                                         {"atkHero", JsonArray(team.begin(), team.end())},
                                         {"me", ProfileOfTeam(player, team)},
                                         {"target", DefenderProfile(player, target)}};
}

// The winner takes the loser's place, if that is a better one.
void End(Player& player, Data arguments) {
    constexpr int CoinsALeague = 20;
    // Parsed out here because settle only refers to it; it has to live until CloseMatch returns.
    // Text that does not parse counts as no potions.
    const std::optional<engine::Json> potions = engine::ParseJson(arguments["potions"].Text());
    const auto settle = [&](Data terms) {
        DrinkPotions(player, potions ? Data(*potions) : Data(), PotionsInvalid);
        const std::string self = AccountId(player.id), targetID = terms["target"].Text();
        const bool isWon = arguments["status"].Text() == "win";
        AddHistory(player, Badge,
                   {{"me", ProfileOfTeam(player, terms["team"].Pieces('_'))},
                    {"target", DefenderProfile(player, player.world.Meet(targetID))},
                    {"status", isWon ? "win" : "lose"},
                    {"time", DateText(player.world.Now())},
                    {"replay", ReplayKey(player, arguments["replayID"].Text())}},
                   Cause::Himself);
        ObjectAt(player.Notes(), "assault")["hasAttacked"] = 1;
        player.Count("assault");
        if (!isWon) return;
        // In league 3 a win brings 20 * 3 = 60.
        const int coins = CoinsALeague * player["Assault"]["League"].Number();
        player.happenings["RewardInfo"] = player.Grant({{{"AGold", coins}}});
        player.Count("assault_win");
        // A smaller number is a better place: from 8, beating 5 swaps the two, while beating 12
        // leaves both where they are.
        if (PlaceOf(player, targetID) < PlaceOf(player, self)) SwapPlaces(player, self, targetID);
    };
    CloseMatch(player, Badge, arguments["matchID"].Text(), settle);
}

void ShowBattles(Player& player, Data) { TellBattles(player); }

// One thing that can be improved: the client's word for it, the profile's field for its level, the
// table with its prices, and the potion that belongs to it.
struct Part {
    std::string_view name;
    const char* level;
    std::string_view table;
    const char* potion;
};
constexpr Part Parts[] = {{"base", "BaseLevel", "AssaultV2Base", ""},
                          {"tower", "TowerLevel", "AssaultV2Tower", ""},
                          {"hp", "HealthPotionLevel", "AssaultV2HP", "AssaultHP"},
                          {"fp", "FuryPotionLevel", "AssaultV2FP", "AssaultFP"},
                          {"rp", "RevivalPotionLevel", "AssaultV2RP", "AssaultRP"}};

// A potion that was locked comes with a full stock.
void Upgrade(Player& player, Data arguments) {
    constexpr int HighestLevel = 4090, NotEnoughMoney = 4093;
    const auto part = std::ranges::find(Parts, arguments["part"].Text(), &Part::name);
    Require(part != std::end(Parts), "There is no such part.");
    World& world = player.world;
    const int level = Data(AssaultOf(player))[part->level].Number();
    Require(level < world.OnlyRow("AssaultV2")["Limit"][part->level].Number(), "This cannot be improved.",
            HighestLevel);
    // The row of the present level holds the price of the next: going from 2 to 3 pays row 2.
    const Data step = world.Find(part->table, "_Level", level);
    Require(player["Level"].Number() >= step["RequiredAccLv"].Number(), "Your level is too low.");
    player.Pay("Gold", step["Gold"].Number(), NotEnoughMoney);
    player.Pay("AGold", step["AGold"].Number(), NotEnoughMoney);
    ObjectAt(player.profile, "Assault")[part->level] = level + 1;
    // Level 0 is a locked part. The stock comes from the row of level 1, the level just reached,
    // and not from the row that was paid.
    if (level == 0)
        player.Receive(part->potion, world.Find(part->table, "_Level", 1)["MaxQuantity"].Number());
}

// Nobody holds two bases.
void SetDefence(Player& player, Data arguments) {
    const Team team = arguments["heroes"].Pieces('_');
    player.CheckTeam(team);
    JsonObject& assault = AssaultOf(player);
    const int base = arguments["baseNo"].Number();
    Require(base >= 1 && base <= Data(assault)["BaseLevel"].Number(), "This base is not built.", NotYours);
    JsonArray& defends = ListAt(assault, "Defends");
    // Counted from 1 like baseNo, while the list starts at 0. The base being set is passed over,
    // so its old team does not stand in the way of the new one.
    for (int other = 1; other <= std::ssize(defends); ++other) {
        for (const Data id : Data(defends[static_cast<size_t>(other) - 1]).Items())
            Require(other == base || std::ranges::count(team, id.Text()) == 0, "They defend another base.");
    }
    defends[static_cast<size_t>(base) - 1] = JsonArray(team.begin(), team.end());
}

constexpr Action Actions[] = {{"AssaultInit", Init},           {"AssaultMatching", Search},
                              {"AssaultStart", Start},         {"AssaultEnd", End},
                              {"AssaultHistory", ShowBattles}, {"AssaultUpgrade", Upgrade},
                              {"AssaultSetDefend", SetDefence}};

}  // namespace

std::span<const Action> AssaultActions() { return Actions; }

}  // namespace devserver
