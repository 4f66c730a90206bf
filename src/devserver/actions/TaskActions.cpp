#include "devserver/actions/Actions.h"
#include "devserver/game/world/Events.h"

// What the journal and the calendar send: claims, the purchase of an offer, a friend's code.
namespace devserver {

namespace {

constexpr int NoSuchCode = 409;

// A window is "<from>|<to>", in milliseconds after midnight; a row without one is always open.
bool IsOpenNow(const World& world, Data row) {
    const std::vector<std::string> window = row["TimeConditon"].Pieces();
    if (window.size() != 2) return true;
    const int64_t time = world.Now() % Day;
    return engine::ParseNumber<int64_t>(window[0]) <= time && time <= engine::ParseNumber<int64_t>(window[1]);
}

// Some days of the calendar pay several times from a VIP level on.
Reward RewardOf(Player& player, Data row) {
    const int fromVIP = row["SignInVIP"].Number();
    const bool isMultiplied = fromVIP > 0 && player.Vip() >= fromVIP;
    Reward reward;
    for (int times = isMultiplied ? row["SignInMultiply"].Number(1) : 1; times > 0; --times)
        reward.Add(Reward::Roll(player.world, row["RewardID"].Number()));
    return reward;
}

// Of what is done already the player hears as of any task that is done.
void OpenWhatFollows(Player& player, const std::string& claimed) {
    player.UpdateTasks();
    for (const Data task : player["ListTask"].Items()) {
        const std::string id = task["_ID"].Text();
        if (task["Status"].Text() == "doing" &&
            player.world.Find("TaskInfo", "_ID", id)["After"].Text() == claimed)
            ListAt(player.happenings, "_QuestNew").push_back(engine::Json(id));
    }
}

void ClaimTask(Player& player, Data arguments) {
    const std::string id = arguments["taskID"].Text();
    const Data row = player.world.Row("TaskInfo", id);
    engine::JsonArray& tasks = ListAt(player.profile, "ListTask");
    const auto task = std::ranges::find(tasks, id, [](Data each) { return each["_ID"].Text(); });
    Require(task != tasks.end() && Data(*task)["Status"].Text() == "done", "There is nothing to claim.");
    Require(IsOpenNow(player.world, row), "This is not the hour for it.");
    task->as_object()["Status"] = "reward";
    if (const std::string offer = row["Tag"].Text(); player["Offer"][offer])
        Increase(ObjectAt(ObjectAt(player.profile, "Offer"), offer), "count", -1);
    player.happenings["RewardInfo"] = player.Grant(RewardOf(player, row));
    if (engine::ToLower(row["Type"].Text()) == "daily") player.Count("complete_daily");
    OpenWhatFollows(player, id);
}

// The days of the calendar are claimed like the chores of an event.
void ClaimTaskOfEvent(Player& player, Data arguments) {
    if (!ClaimChore(player, arguments["taskID"].Text())) ClaimTask(player, arguments);
}

void ClaimSubscription(Player& player, Data arguments) {
    const std::string id = arguments["subsID"].Text();
    const std::vector<Data> days = player["Subs"][id]["items"].Items();
    Require(!days.empty(), "There is nothing to claim.");
    const Reward reward = Reward::Roll(player.world, days.front()["r"].Number());
    ListAt(ObjectAt(ObjectAt(player.profile, "Subs"), id), "items").clear();
    player.happenings["RewardInfo"] = player.Grant(reward);
}

// Its tasks open with the next look at them.
void BuyOffer(Player& player, Data arguments) {
    const std::string id = arguments["offerID"].Text();
    Require(player["Offer"][id]["count"].Number() < 0, "This offer is not on sale.");
    const Data row = player.world.Find("PaymentTask", "ID", id);
    player.Pay(row["Currency"].Text(), row["Price"].Number(-1));
    ObjectAt(ObjectAt(player.profile, "Offer"), id)["count"] = row["Task"].Pieces().size();
}

void EnterFriendsCode(Player& player, Data arguments) {
    Require(player["_refCodeTo"].Text().empty(), "You have entered a code already.");
    const std::string code = engine::ToUpper(engine::Trim(arguments["refCode"].Text()));
    const int64_t owner = OwnerOfCode(code);
    Require(owner > 0 && owner != player.id && player.world.Knows(owner), "Nobody else has this code.",
            NoSuchCode);
    Player& inviter = player.world.Meet(owner);
    Increase(inviter.profile, "_refCodeCount", 1);
    inviter.Count("invite");
    player.profile["_refCodeTo"] = code;
    player.Count("invited");
}

constexpr Action Actions[] = {
    {"TaskComplete", ClaimTask},
    {"EventInvidualTaskComplete", ClaimTaskOfEvent},
    {"ClaimSubscription", ClaimSubscription},
    {"BuyOffer", BuyOffer},
    {"RefCode", EnterFriendsCode},
};

}  // namespace

std::span<const Action> TaskActions() { return Actions; }

}  // namespace devserver
