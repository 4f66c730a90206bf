/*
 * Runs a player's assault seasons: a ladder of twenty places, potions that grow back, and attacks
 * by rivals. AssaultOf is the way in; it founds the assault or changes the season when the last
 * one has run out, then grows the potions. The ladder is an ordered list of account IDs in the
 * player's notes, and the "Rank" in the profile and the scores on the shared board are derived
 * from it by OpenSeason and SwapPlaces. NextAssault makes up a rival's bout, and SettleAssault
 * turns its result into places and history.
 */
#include "devserver/game/modes/Assault.h"

#include "devserver/Methods.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Dates.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

constexpr std::string_view Battles = "AS2History";
constexpr int FirstLeague = 1, FirstPlace = 12, PlaceOfPupil = 18, GroupSize = 20;
// A league's group begins so many rivals further up than the last one's.
constexpr int LeagueStep = 8, StrongestOfNone = 12;
constexpr Rhythm Nights{
    .mode = "as2h", .unlock = "Unlock_Assault", .pause = 20 * Minute, .strong = 170, .weak = 100};

// Ties together the names of one kind of potion: its stock and its level in the assault profile,
// the table with a row for each level, and the currency that Pay and Receive take.
struct Potion {
    const char* stock;
    const char* level;
    const char* table;
    const char* currency;
};
constexpr Potion Potions[] = {{"HP", "HealthPotionLevel", "AssaultV2HP", "AssaultHP"},
                              {"FP", "FuryPotionLevel", "AssaultV2FP", "AssaultFP"},
                              {"RP", "RevivalPotionLevel", "AssaultV2RP", "AssaultRP"}};

Data RowOf(const Player& player, const Potion& potion) {
    return player.world.Find(potion.table, "_Level", player["Assault"][potion.level].Number());
}

// Entry 0 is place 1, so a place always needs 1 taken off before it is an index.
JsonArray& GroupOf(Player& player) { return ListAt(ObjectAt(player.Notes(), "assault"), "group"); }

// In league 2, place 1 scores 220 and place 20 scores 201, while the last of league 3 has 301: a
// higher league always stands above a lower one.
int ScoreAt(int league, int place) { return league * 100 + GroupSize + 1 - place; }

void TellBoard(Player& player) {
    const int league = player["Assault"]["League"].Number();
    for (int place = 1; place <= GroupSize; ++place)
        SetScore(player.world, AssaultBoard, PlayerNumber(NeighbourAt(player, place)), ScoreAt(league, place));
}

void OpenSeason(Player& player, int league) {
    JsonArray& group = GroupOf(player);
    group.clear();
    // League 1 takes rivals 20 down to 2, league 2 rivals 28 down to 10: nineteen each, which
    // leaves room for the player.
    const int strongest = league * LeagueStep + StrongestOfNone;
    for (int rival = strongest; std::ssize(group) < GroupSize - 1; --rival)
        group.push_back(Json(AccountId(-rival)));
    const int place = IsLearningAssault(player) ? PlaceOfPupil : FirstPlace;
    // Place 12 is index 11; the rivals from there on move down by one, which fills the twenty
    // places.
    group.insert(group.begin() + place - 1, Json(AccountId(player.id)));
    JsonObject& assault = ObjectAt(player.profile, "Assault");
    assault["League"] = league;
    assault["Rank"] = place;
    assault["LeagueEndTime"] = player.world.Now() + Hour;
    ObjectAt(player.Notes(), "assault")["hasAttacked"] = false;
    // Must come before TellBoard. Settling later would overwrite the group's scores, or be skipped
    // altogether if the group held the rival whose score it checks.
    SettleAssaultBoard(player.world);
    TellBoard(player);
}

void MailPrize(Player& player, int league, int place) {
    const Data prize = PrizeOfRank(player.world.Find("AssaultLeagueReward", "_ID", league), place);
    if (!prize) return;
    Mail(player, {.title = "_mail_assaultTitle",
                  .content = "_mail_assaultWords",
                  .arguments = {{"place", place}},
                  .gift = Reward::Read(prize)});
}

// Pays for the season that is over, and answers the league of the next one.
int CloseSeason(Player& player) {
    const int league = player["Assault"]["League"].Number(), place = player["Assault"]["Rank"].Number();
    // Whoever has not attacked in the season gets no prize, but still rises or falls below.
    if (player["_server"]["assault"]["hasAttacked"].Number()) MailPrize(player, league, place);
    const Data row = player.world.Find("AssaultLeague", "_ID", league);
    if (place <= row["TopEntry"].Number()) {
        // From the highest league there is no way up, so its best stay where they are.
        return player.world.Find("AssaultLeague", "_ID", league + 1) ? league + 1 : league;
    }
    // With a MaxEntries of 20 and a BotEntry of 5, places 16 to 20 fall. The bool is then
    // subtracted as 1 or 0, and the first league is the lowest.
    const bool falls = place > row["MaxEntries"].Number() - row["BotEntry"].Number();
    return std::max(league - falls, FirstLeague);
}

void Found(Player& player) {
    JsonObject& assault = ObjectAt(player.profile, "Assault");
    // The levels go in first, because RowOf reads the potions' levels from this same object
    // further down.
    for (const auto& [part, level] : player.world.OnlyRow("AssaultV2")["Default"].Members())
        assault[part] = level.Number();
    const Team team = BestFive(player);
    // Three bases: the best five defend the first, and the others begin empty.
    assault["Defends"] = JsonArray{JsonArray(team.begin(), team.end()), JsonArray(), JsonArray()};
    assault["_CostLevel"] = 0;
    for (const Potion& potion : Potions)
        assault[potion.stock] = {{"Quantity", RowOf(player, potion)["MaxQuantity"].Number()},
                                 {"BeginTime", player.world.Now()}};
}

// How far somebody of this level has come with a part: each row tells what the next one takes.
int LevelFor(World& world, std::string_view table, int accountLevel) {
    int level = 1;
    for (;; ++level) {
        const int required = world.Find(table, "_Level", level)["RequiredAccLv"].Number();
        // If row 1 asks for 10 and row 2 for 20, an account of level 15 passes the first and stops
        // at 2. A row that asks for nothing, or is not there, ends the search.
        if (required == 0 || required > accountLevel) return level;
    }
}

JsonObject BasesOfRival(const Player& rival) {
    constexpr size_t HeroesInBase = 3, Pets = 2;
    World& world = rival.world;
    const int level = rival["Level"].Number();
    const std::vector<Data> heroes = rival["ListHero"].Items(), pets = rival["ListPet"].Items();
    const int bases = LevelFor(world, "AssaultV2Base", level);
    JsonArray defends;
    for (size_t base = 0; std::cmp_less(base, bases); ++base) {
        std::vector<std::string> team;
        // Base 0 gets heroes 0 to 2, base 1 heroes 3 to 5, and so on. When the heroes run out,
        // later bases are short or empty; pets go to the first base only.
        for (size_t hero = base * HeroesInBase; hero < std::min((base + 1) * HeroesInBase, heroes.size());
             ++hero)
            team.push_back(heroes[hero]["_ID"].Text());
        for (size_t pet = 0; base == 0 && pet < std::min(Pets, pets.size()); ++pet)
            team.push_back(pets[pet]["_ID"].Text());
        LineUp(world, team);
        defends.push_back(JsonArray(team.begin(), team.end()));
    }
    return {
        {"BaseLevel", bases}, {"TowerLevel", LevelFor(world, "AssaultV2Tower", level)}, {"Defends", defends}};
}

// Who fights for a player, as one team.
Team AllDefenders(Data assault) {
    Team team;
    for (const Data base : assault["Defends"].Items()) {
        for (const Data id : base.Items()) team.push_back(id.Text());
    }
    return team;
}

}  // namespace

void SettleAssaultBoard(World& world) {
    // The loop below writes this rival last, so his score shows that the board has been filled.
    if (ScoreOf(world, AssaultBoard, -Rivals) > 0) return;
    for (int rival = 1; rival <= Rivals; ++rival) {
        // Divides rounding up, to find the lowest league whose group reaches this rival. Rival 28
        // gives 23 / 8 = 2 and place 1, rival 21 gives 16 / 8 = 2 and place 8; the weakest would
        // come out as 0 and are raised to league 1.
        const int league = std::max((rival - StrongestOfNone + LeagueStep - 1) / LeagueStep, FirstLeague);
        SetScore(world, AssaultBoard, -rival, ScoreAt(league, league * LeagueStep + StrongestOfNone + 1 - rival));
    }
}

JsonObject& AssaultOf(Player& player) {
    if (!player["Assault"]["BaseLevel"]) {
        Found(player);
        OpenSeason(player, FirstLeague);
    } else if (!IsInSeason(player)) {
        // A season is closed only when somebody asks after its end, so a long absence counts as
        // one season. CloseSeason reads league and place before OpenSeason overwrites them.
        OpenSeason(player, CloseSeason(player));
    }
    GrowPotions(player);
    return ObjectAt(player.profile, "Assault");
}

bool IsLearningAssault(const Player& player) {
    constexpr int Taught = 210'000;
    const int step = player["Tutorial"].Number();
    return step > 0 && step < Taught;
}

bool IsInSeason(const Player& player) {
    return player["Assault"]["LeagueEndTime"].Time() > player.world.Now();
}

std::string NeighbourAt(const Player& player, int place) {
    const std::vector<Data> group = player["_server"]["assault"]["group"].Items();
    return place >= 1 && place <= std::ssize(group) ? group[static_cast<size_t>(place) - 1].Text() : "";
}

int PlaceOf(const Player& player, std::string_view accountID) {
    for (int place = 1; place <= GroupSize; ++place) {
        if (NeighbourAt(player, place) == accountID) return place;
    }
    return 0;
}

void SwapPlaces(Player& player, std::string_view one, std::string_view other) {
    const int first = PlaceOf(player, one), second = PlaceOf(player, other);
    // Changes nothing unless both stand in the group.
    if (first == 0 || second == 0) return;
    JsonArray& group = GroupOf(player);
    std::swap(group[static_cast<size_t>(first) - 1], group[static_cast<size_t>(second) - 1]);
    // Looked up anew, since the player may be either of the two or neither.
    ObjectAt(player.profile, "Assault")["Rank"] = PlaceOf(player, AccountId(player.id));
    TellBoard(player);
}

JsonObject DefenderProfile(const Player& player, const Player& neighbour) {
    const JsonObject bases = neighbour.IsRival() ? BasesOfRival(neighbour) : JsonObject();
    JsonObject shown =
        ProfileOfTeam(neighbour, AllDefenders(neighbour.IsRival() ? Data(bases) : neighbour["Assault"]));
    JsonObject& assault = ObjectAt(shown, "Assault");
    for (const auto& [key, value] : bases) assault[key] = value;
    // Both are seen from the player's ladder and replace what the neighbour's own profile says,
    // which belongs to a different group.
    assault["League"] = player["Assault"]["League"].Number();
    assault["Rank"] = PlaceOf(player, AccountId(neighbour.id));
    return shown;
}

void GrowPotions(Player& player) {
    const int64_t now = player.world.Now();
    for (const Potion& potion : Potions) {
        const Data row = RowOf(player, potion);
        const int64_t period = row["RegenTime"].Time();
        const int missing = row["MaxQuantity"].Number() - player.Balance(potion.currency);
        JsonObject& stock = ObjectAt(ObjectAt(player.profile, "Assault"), potion.stock);
        const int64_t begin = Data(stock)["BeginTime"].Time();
        // Counts whole periods only. With a period of 10 minutes, 25 minutes passed and 5 potions
        // missing, 2 grow and the clock moves on by 20, so the remaining 5 minutes still count.
        const int64_t grown = period > 0 && missing > 0 ? (now - begin) / period : 0;
        if (grown > 0) player.Receive(potion.currency, static_cast<int>(std::min<int64_t>(grown, missing)));
        // The clock stands at the present while nothing is missing.
        stock["BeginTime"] = grown < missing ? begin + grown * period : now;
    }
}

void DrinkPotions(Player& player, Data drunk, int error) {
    // Has to come before paying: it adds what has grown and sets the clock of a full stock to the
    // present. Otherwise the time for which the stock was full would count as growth.
    GrowPotions(player);
    for (const Potion& potion : Potions) {
        const int count = drunk[potion.stock].Number();
        Require(count >= 0 && count <= RowOf(player, potion)["MaxUsePerMatch"].Number(),
                "These are too many potions.", error);
        player.Pay(potion.currency, count, error);
    }
}

std::optional<Bout> NextAssault(Player& target) {
    constexpr int64_t Quiet = 5 * Minute;
    const Player* rival = DueAttacker(target, Nights);
    const int64_t left = target["Assault"]["LeagueEndTime"].Time() - target.world.Now();
    // With a season of an hour, attacks rest during its first five minutes and after its end. The
    // last place is spared below, as there is nowhere to fall to.
    const bool isQuiet = left <= 0 || left > Hour - Quiet;
    if (!rival || isQuiet || target["Assault"]["Rank"].Number() >= GroupSize) return std::nullopt;
    return Bout{.mode = "as2h",
                .seed = target.world.Roll(std::numeric_limits<int>::max()),
                .attacker = ProfileOfTeam(*rival, BestFive(*rival)),
                .defender = DefenderProfile(target, target)};
}

void TellBattles(Player& player) { player.happenings[Battles] = ShowHistory(player, "as2h"); }

void SettleAssault(Player& target, const Bout& bout, const BoutResult& result) {
    constexpr int Behind = 3;
    CountAttack(target, Nights);
    const std::string self = AccountId(target.id), rival = Data(bout.attacker)["_id"].Text();
    // The rival is put three places behind the player: behind place 12 at 15, behind place 19 at
    // 20. As NextAssault spares the last place, this is not the player's own.
    const int own = PlaceOf(target, self), place = std::min(own + Behind, GroupSize);
    if (PlaceOf(target, rival) > 0) {
        SwapPlaces(target, rival, NeighbourAt(target, place));
    } else {
        // A rival from outside takes the place of whoever stands there, who leaves the group, so
        // that it stays at twenty.
        GroupOf(target)[static_cast<size_t>(place) - 1] = Json(rival);
    }
    JsonObject attacker = bout.attacker;
    ObjectAt(attacker, "Assault")["Rank"] = place;
    AddHistory(target, "as2h",
               {{"me", bout.defender},
                {"target", attacker},
                {"status", result.attackerWins ? "lose" : "win"},
                {"time", DateText(target.world.Now())},
                {"replay", result.replay}},
               Cause::Others);
    // Comes after the history, which thus shows both at their places before the outcome. The
    // player at 12 who loses to the rival at 15 goes to 15.
    if (result.attackerWins) SwapPlaces(target, self, rival);
    // Rivals attack last in a request, so this answer may hold the history from before.
    if (target.happenings.contains(Battles)) TellBattles(target);
}

namespace {

// The ladder: the best five of the group, and those around the player.
Json ShowGroup(Call& call) {
    constexpr int Best = 5, Around = 3;
    Player& player = call.world.Meet(call.player);
    const std::string self = AccountId(player.id);
    const int own = PlaceOf(player, self);
    const auto entries = [&](int first, int last) {
        JsonArray list;
        // Cuts the range to the ladder: around place 2 it shows places 1 to 5, around place 19
        // places 16 to 20.
        for (int place = std::max(first, 1); place <= std::min(last, GroupSize); ++place) {
            const std::string id = NeighbourAt(player, place);
            const Player& neighbour = call.world.Meet(id);
            list.push_back({{"member", id},
                            {"rank", place},
                            {"score", 0},
                            {"member_data", neighbour["Name"].Text()},
                            {"avatar", neighbour["Avatar"].Number()},
                            {"frame", neighbour["Frame"].Number()}});
        }
        return list;
    };
    // A player who is in no group yet has place 0 and gets two empty lists.
    return {{"usrID", self},
            {"top", own > 0 ? entries(1, Best) : JsonArray()},
            {"around", own > 0 ? entries(own - Around, own + Around) : JsonArray()}};
}

constexpr Method Methods[] = {{GameService, "/data", "get_assault_lb", Asker::Player, ShowGroup}};

}  // namespace

std::span<const Method> AssaultMethods() { return Methods; }

}  // namespace devserver
