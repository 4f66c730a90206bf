/*
 * Runs three mines that fill with time. CollectMine empties one of them, UpgradeMine all three
 * before it raises their levels. Both go through Empty, which finds the shaft's row by its level,
 * lets TakeStock work out from the clock what is finished and begin the next run, and then hands
 * out gold, gems or rolled rewards. Gems take a longer way: they are rolled ahead into the
 * player's record, given out from there, and topped up at once.
 */
#include "devserver/game/modes/Mine.h"

#include "devserver/game/modes/Campaign.h"
#include "devserver/game/player/Gems.h"

namespace devserver {

namespace {

using engine::JsonObject;

struct Shaft {
    std::string_view type;                 // in the table "Mine"
    std::string_view level, levelOfWhole;  // in the profile, and in the table "MineLevel"
    std::string_view beginTime, passTime;
};

// The order is the mine number that CollectMine takes. The second shaft needs two level names,
// because the profile spells it ExpLevel and the table EXPLevel.
constexpr Shaft Shafts[MineCount] = {{"Gold", "GoldLevel", "GoldLevel", "BeginGoldTime", "PassGoldTime"},
                                     {"EXP_Potion", "ExpLevel", "EXPLevel", "BeginExpTime", "PassExpTime"},
                                     {"Gem", "GemLevel", "GemLevel", "BeginGemTime", "PassGemTime"}};
// Empty and TakeStock tell shafts apart by address, so they need an element of Shafts itself and
// not a copy.
constexpr const Shaft &Gold = Shafts[0], &Seam = Shafts[2];

JsonObject& Record(Player& player) { return ObjectAt(player.profile, "Mine"); }

// A closed mine has no row.
Data RowOf(const Player& player, const Shaft& shaft) {
    const int level = player["Mine"][shaft.level].Number();
    for (const Data row : player.world.Table("Mine").Items()) {
        if (row["Type"].Text() == shaft.type && row["Level"].Number() == level) return row;
    }
    return {};
}

// Takes out what is finished, in gold or in steps. What was begun counts for the next run, unless the mine
// stood full.
int TakeStock(Player& player, const Shaft& shaft, Data row) {
    // A client whose clock is late must not see a run that begins in its future.
    constexpr int64_t Slack = Second;
    JsonObject& record = Record(player);
    const int64_t now = player.world.Now(), countdown = row["Countdown"].Number();
    const int64_t running = now - Data(record)[shaft.beginTime].Time() + Data(record)[shaft.passTime].Time();
    const int64_t eachStep = &shaft == &Gold ? row["Amount"].Number() : 1;
    // With a Countdown of 60, an Amount of 10 and 150 run, 150 / 60 gives 2 steps and so 20 gold;
    // the other 30 go to passTime for the next run.
    const int64_t finished = running / countdown * eachStep, capacity = row["Capacity"].Number();
    // Nothing is written before a step is finished. Each write sets the begin back by Slack, which
    // would add up over early requests.
    if (finished <= 0) return 0;
    record[shaft.beginTime] = now - Slack;
    record[shaft.passTime] = finished < capacity ? running % countdown : 0;
    return static_cast<int>(std::min(finished, capacity));
}

JsonObject& WaitingGems(Player& player) {
    engine::JsonArray& waiting = ListAt(Record(player), "GemReward");
    if (waiting.empty()) waiting.push_back(JsonObject());
    return waiting.front().as_object();
}

// Fills the seam with gems, each of a level up to the seam's own.
void RollGems(Player& player) {
    const Data row = RowOf(player, Seam);
    if (!row) return;
    JsonObject& waiting = WaitingGems(player);
    std::vector<std::string> gems = Data(waiting)["ListItemID"].Pieces(),
                             levels = Data(waiting)["levels"].Pieces();
    const auto kinds = player.world.Setting("Gems")["Gems"].Members();
    // Only what is missing is rolled: with a Capacity of 5 and 2 waiting, 3 are added at the end.
    // A gem and its level go in together, because GrantGems pairs the two lists by position.
    while (std::ssize(gems) < row["Capacity"].Number()) {
        gems.push_back(kinds[static_cast<size_t>(player.world.Roll(static_cast<int>(kinds.size())))].first);
        levels.push_back(engine::ToText(1 + player.world.Roll(row["Level"].Number())));
    }
    waiting = {{"ListItemID", engine::Join(gems, "|")}, {"levels", engine::Join(levels, "|")}};
}

void GrantGems(Player& player, int count) {
    JsonObject& waiting = WaitingGems(player);
    std::vector<std::string> gems = Data(waiting)["ListItemID"].Pieces(),
                             levels = Data(waiting)["levels"].Pieces();
    const auto found = std::min(std::ssize(gems), std::ptrdiff_t{count});
    for (std::ptrdiff_t gem = 0; gem < found; ++gem) {
        const auto place = static_cast<size_t>(gem);
        player.AddGem(gems[place], engine::ParseNumber<int>(levels[place]).value_or(1));
    }
    // Gems leave at the front and come in at the end, so those that waited longest go first. They
    // must be gone before RollGems counts what is missing.
    gems.erase(gems.begin(), gems.begin() + found);
    levels.erase(levels.begin(), levels.begin() + found);
    waiting = {{"ListItemID", engine::Join(gems, "|")}, {"levels", engine::Join(levels, "|")}};
    RollGems(player);
}

// Gives the player what the mine holds, and answers how much it was.
int Empty(Player& player, const Shaft& shaft) {
    const Data row = RowOf(player, shaft);
    if (!row) return 0;
    const int stock = TakeStock(player, shaft, row);
    if (&shaft == &Gold) {
        player.Receive("Gold", stock);
    } else if (&shaft == &Seam) {
        GrantGems(player, stock);
    } else {
        // Each step rolls anew, so 3 steps can bring three different rewards.
        for (int step = 0; step < stock; ++step)
            player.Grant(Reward::Roll(player.world, row["Reward"].Number()));
    }
    return stock;
}

}  // namespace

void CollectMine(Player& player, int mine) {
    // The number must lie from 0 to MineCount - 1, because it is used as the index.
    const Shaft& shaft = Shafts[mine];
    Require(&shaft != &Seam || HasRoomFor(player, "Gem"), "There is no room for it in your gem box.");
    Require(Empty(player, shaft) > 0, "There is nothing in the mine yet.");
    player.Count("collect_mine");
}

void UpgradeMine(Player& player) {
    const Data next = player.world.Find("MineLevel", "Level", player["Mine"]["MineLevel"].Number() + 1);
    Require(bool(next), "The mine goes no deeper.");
    Require(EarnedStars(player) >= next["RequiredStars"].Number(), "You have too few stars for that.");
    // This comes before the new levels are set, because RowOf goes by the old ones for rate and
    // capacity. It also comes before the price is paid, so the gold from the mine can help to pay
    // it.
    for (const Shaft& shaft : Shafts) Empty(player, shaft);
    player.Pay("Gold", next["RequiredGold"].Number());
    JsonObject& record = Record(player);
    record["MineLevel"] = next["Level"].Number();
    for (const Shaft& shaft : Shafts) record[shaft.level] = next[shaft.levelOfWhole].Number();
    // The new row may hold more gems, so the seam is filled up to it now. Those already waiting
    // keep their levels.
    RollGems(player);
}

}  // namespace devserver
