/*
 * Keeps each player's weekly tasks and the races of the whole world in step with the clock. The
 * calendar is built anew from its template for whichever week is asked for, and its ids link a row
 * to the task in a profile or to a score board. UpdateEvents exchanges a player's lists when the
 * week changes, and CountForEvents and ClaimChore look for tasks in these lists, so it has to run
 * before them in a new week. RunRaces pays the boards of the week that has ended and sets the
 * scores of the rivals, whom UpdateEvents and CountForEvents pass over.
 */
#include "devserver/game/world/Events.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

constexpr int DaysAWeek = 7, FirstMonday = 4;  // of 1970

// The events go by the clock itself, as clients do, and not by the day that has begun.
int DayOf(const World& world) { return static_cast<int>(world.Now() / Day); }
// Day 4 is the Monday of week 0. Day 10, its Sunday, gives 6 / 7 = 0, and day 11 begins week 1.
int WeekOf(const World& world) { return (DayOf(world) - FirstMonday) / DaysAWeek; }
int MondayOf(int week) { return FirstMonday + week * DaysAWeek; }

// The calendar gives one reward for each level of a chest, which is paid on every day of the week.
void RepeatDaily(JsonObject& chest) {
    // "Day" becomes a list of seven copies of "EachDay". A level that is no object makes as_object
    // throw.
    for (Json& level : ListAt(ObjectAt(chest, "logic"), "ChestLevel"))
        level.as_object()["Day"] = JsonArray(DaysAWeek, level.as_object()["EachDay"]);
}

// The placeholders are replaced in the written text, so they work in ids, keys and values alike.
// For week 2830, "{monday}" becomes 4 + 2830 * 7 = 19814. The result is a new JSON each time and
// leaves the setting untouched; without a readable calendar it is null, which Data reads as having
// no events.
Json EventsOf(World& world, int week) {
    const Data calendar = world.Setting("EVENT_CONFIG");
    if (!calendar) return nullptr;
    std::string text = engine::Replace(engine::WriteJson(*calendar.Raw()), "{week}", engine::ToText(week));
    text = engine::Replace(text, "{monday}", engine::ToText(MondayOf(week)));
    Json events = engine::ParseJson(text).value_or(nullptr);
    if (!events.is_object()) return nullptr;
    if (Json* chests = events.get_object().if_contains("EventBankChest")) {
        for (Json& chest : chests->as_array()) RepeatDaily(chest.as_object());
    }
    return events;
}

// The rows point into the JSON behind `events`, so the callers keep that in a variable of their
// own while they use them.
std::vector<Data> RowsOf(Data events, std::string_view rows) {
    std::vector<Data> all;
    for (const Data event : events.Items()) {
        for (const Data row : event["logic"][rows].Items()) all.push_back(row);
    }
    return all;
}

// The id is the text of the calendar's row, by which FindEventTask finds the task again. The
// status of a chore goes from "doing" to "done" when its count reaches the target, and to "reward"
// once it has been claimed as often as its limit allows.
JsonObject NewTask(Data id) {
    return {{"_ID", id.Text()}, {"Count", 0}, {"Status", "doing"}, {"RecivedGift", JsonArray()}};
}

void BeginWeek(Player& player, int week) {
    const Json events = EventsOf(player.world, week);
    const Data calendar = events;
    JsonArray chores, packs, chests;
    for (const Data chore : RowsOf(calendar["EventAchievement"], "tasks"))
        chores.push_back(NewTask(chore["id"]));
    for (const Data pack : RowsOf(calendar["EventPromotionPack"], "packs"))
        packs.push_back(NewTask(pack["id"]));
    for (const Data chest : calendar["EventBankChest"].Items())
        chests.push_back(NewTask(chest["display"]["id"]));
    player.profile["ListEvTask"] = std::move(chores);
    player.profile["ListEvPromo"] = std::move(packs);
    player.profile["ListEvBank"] = std::move(chests);
    player.profile["EvTaskLimit"] = JsonObject();
    player.Notes()["eventWeek"] = week;
    // UpdateEvents subtracts this mark to get the points of this week alone.
    player.Notes()["pointsBeforeWeek"] = player["VIP"]["Exp"].Number();
}

// The clock may be wrong for one visit. So the week that the player leaves waits for him, until he leaves
// another one.
void ChangeWeek(Player& player, int week) {
    constexpr const char* Lists[] = {"ListEvTask", "ListEvPromo", "ListEvBank", "EvTaskLimit"};
    constexpr const char* Marks[] = {"eventWeek", "pointsBeforeWeek"};
    JsonObject left;
    for (const char* list : Lists) left[list] = player.profile[list];
    for (const char* mark : Marks) left[mark] = player.Notes()[mark];
    // One place holds the week that was left last. When the clock jumps from week 10 to 50 and
    // back, the first change stores 10 and begins 50; the second stores 50 and takes 10 out again,
    // with its counts and marks. On an ordinary Monday the waiting week is an older one, so a new
    // week begins. The lists have to be copied before this, as BeginWeek overwrites them.
    const JsonObject waiting = std::exchange(ObjectAt(player.Notes(), "weekLeft"), std::move(left));
    // The client asks for the calendar of that week.
    ObjectAt(ObjectAt(player.happenings, "_notice"), "conf")["EVENT_CONFIG"] = 1;
    // With nothing waiting the number reads as -1, which is no week. A waiting week has all the
    // keys, since they are stored together, so at() finds them below.
    if (Data(waiting)["eventWeek"].Number(-1) != week) return BeginWeek(player, week);
    for (const char* list : Lists) player.profile[list] = waiting.at(list);
    for (const char* mark : Marks) player.Notes()[mark] = waiting.at(mark);
}

std::string BoardOf(Data race) { return "event:" + race["id"].Text(); }

// Drawn anew each time, from the same seed, so it never changes afterwards.
int ScoreOfRival(int number, int week, int days) {
    // As long as numbers stay below 1000, each rival has a seed of his own in each week. Rival 35
    // has level 18 and gets 0 to 180 points a day. The first days draw the same numbers whatever
    // `days` is, so the score can grow during the week but not fall, and days on which nobody
    // played are made up for.
    constexpr uint32_t MostRivals = 1000, EnergyALevel = 10;
    std::mt19937 dice(static_cast<uint32_t>(week) * MostRivals + static_cast<uint32_t>(number));
    const uint32_t most = EnergyALevel * static_cast<uint32_t>(LevelOfRival(number));
    uint32_t score = 0;
    for (int day = 0; day < days; ++day) score += dice() % (most + 1);
    return static_cast<int>(score);
}

// "r4-10": both ends are included.
Data PrizeOf(Data race, int rank) {
    for (const auto& [ranks, prize] : race["logic"]["reward"].Members()) {
        // "4-10" gives two ends. "r1" gives a single piece, which is front and back at once and so
        // means rank 1 alone. The key must not be empty, or substr throws.
        const std::vector<std::string_view> ends = engine::Split(std::string_view(ranks).substr(1), '-');
        if (engine::ParseNumber<int>(ends.front()).value_or(0) <= rank &&
            rank <= engine::ParseNumber<int>(ends.back()).value_or(0))
            return prize;
    }
    return {};
}

void PayRanks(World& world, Data race) {
    const std::string board = BoardOf(race);
    std::vector<int64_t> ranks;
    // On equal scores the lower id comes first, so a rival, whose id is negative, stands before a
    // player. The list is read to its end before the letters are written to the same database.
    Query best(world.database,
               "select member from score where board = ? order by score desc, member limit 100", {board});
    while (best.Next()) ranks.push_back(best.Integer(0));
    for (size_t place = 0; place < ranks.size(); ++place) {
        const int rank = static_cast<int>(place) + 1;
        const Data prize = PrizeOf(race, rank);
        // Rivals keep their places but get no letter: in the order -5, 12, -9, 40, player 12 is
        // paid for rank 2 and player 40 for rank 4.
        if (ranks[place] < 0 || !prize) continue;
        Mail(world.Meet(ranks[place]), {.title = "_mail_race",
                                        .content = "_mail_raceWords",
                                        .arguments = {{"place", rank}},
                                        .gift = Reward::Read(prize)});
    }
    // With its scores gone, the board cannot be paid a second time.
    Run(world.database, "delete from score where board = ?", {board});
}

}  // namespace

Json EventsOfTheWeek(World& world) { return EventsOf(world, WeekOf(world)); }

// The pointer leads into the profile and holds until that list is changed or replaced.
JsonObject* FindEventTask(Player& player, std::string_view list, std::string_view id) {
    for (Json& task : ListAt(player.profile, list)) {
        if (Data(task)["_ID"].Text() == id) return &task.as_object();
    }
    return nullptr;
}

void UpdateEvents(Player& player) {
    if (player.IsRival()) return;
    const int week = WeekOf(player.world);
    if (player["_server"]["eventWeek"].Number(-1) != week) ChangeWeek(player, week);
    // The count is worked out anew, not added to, so repeated calls do no harm: 500 points at the
    // start of the week and 620 now give 120.
    const int points = player["VIP"]["Exp"].Number() - player["_server"]["pointsBeforeWeek"].Number();
    for (Json& chest : ListAt(player.profile, "ListEvBank")) {
        if (chest.is_object()) chest.get_object()["Count"] = points;
    }
}

void CountForEvents(Player& player, std::string_view action, int times) {
    if (player.IsRival()) return;
    const Json events = EventsOfTheWeek(player.world);
    for (const Data chore : RowsOf(Data(events)["EventAchievement"], "tasks")) {
        if (chore["action"].Text() != action) continue;
        JsonObject* task = FindEventTask(player, "ListEvTask", chore["id"].Text());
        // A chore that is "done" goes on counting, which ClaimChore carries over. One at "reward"
        // is finished for the week.
        if (!task || Data(*task)["Status"].Text() == "reward") continue;
        Increase(*task, "Count", times);
        if (engine::Get<int>(*task, "Count") >= chore["turn"].Number()) (*task)["Status"] = "done";
    }
    for (const Data race : Data(events)["EventLeaderboard"].Items()) {
        if (race["logic"]["action"].Text() != action) continue;
        const std::string board = BoardOf(race);
        SetScore(player.world, board, player.id, ScoreOf(player.world, board, player.id) + times);
    }
}

// What was done beyond the target counts for the next time.
bool ClaimChore(Player& player, std::string_view id) {
    const Json events = EventsOfTheWeek(player.world);
    const std::vector<Data> chores = RowsOf(Data(events)["EventAchievement"], "tasks");
    const auto chore = std::ranges::find(chores, id, [](Data row) { return row["id"].Text(); });
    if (chore == chores.end()) return false;
    JsonObject* task = FindEventTask(player, "ListEvTask", id);
    Require(task && Data(*task)["Status"].Text() == "done", "There is nothing to claim.");
    JsonObject& claims = ObjectAt(player.profile, "EvTaskLimit");
    Increase(claims, id, 1);
    const int target = (*chore)["turn"].Number();
    // With a target of 5, a limit of 3 and a count of 12, the first claim leaves 7 and the chore
    // stays "done"; the second leaves 2 and it is "doing" again; the third reaches the limit and
    // ends it. A limit of 0 still allows one claim.
    if (engine::Get<int>(claims, id) >= (*chore)["limit"].Number()) {
        (*task)["Status"] = "reward";
    } else {
        Increase(*task, "Count", -target);
        (*task)["Status"] = engine::Get<int>(*task, "Count") >= target ? "done" : "doing";
    }
    player.happenings["RewardInfo"] = player.Grant(Reward::Read((*chore)["reward"]));
    return true;
}

void RunRaces(Player& asker) {
    World& world = asker.world;
    JsonObject& state = world.Shared("races");
    // A world without a stored week takes the present one, so its first run pays nobody.
    const int day = DayOf(world), week = WeekOf(world), lastWeek = engine::Get<int>(state, "week", week);
    if (engine::Get<int>(state, "day") == day) return;
    // When the clock goes back, no race has ended.
    if (lastWeek < week) {
        // The boards carry the ids of their own week, so the calendar of that week is needed to
        // find them and their prizes.
        const Json events = EventsOf(world, lastWeek);
        for (const Data race : Data(events)["EventLeaderboard"].Items()) PayRanks(world, race);
    }
    state["week"] = week;
    state["day"] = day;
    const Json events = EventsOf(world, week);
    // 1 on Monday and 7 on Sunday: day 19816 in week 2830 gives 1 + 19816 - 19814 = 3.
    const int days = 1 + day - MondayOf(week);
    for (const Data race : Data(events)["EventLeaderboard"].Items()) {
        for (int number = 1; number <= Rivals; ++number)
            SetScore(world, BoardOf(race), -number, ScoreOfRival(number, week, days));
    }
}

}  // namespace devserver
