#include "devserver/game/player/Player.h"

#include "devserver/game/player/Offers.h"
#include "devserver/game/world/Dates.h"
#include "devserver/game/world/Events.h"

// A row of "TaskInfo" waits for its "Action", with its "Target" if it names one, to happen "Turn" times. It
// opens once the task that it comes "After" has been claimed, or the offer of that name bought. One with
// "Hours" must be claimed within so many. Those for a purchase open with play money alone.
namespace devserver {

namespace {

using engine::JsonObject;

// Some tasks wait for something that the player has, not for something that he does.
std::optional<int> StateOf(const Player& player, Data task, Data row) {
    const std::string action = row["Action"].Text();
    if (action.empty()) return std::numeric_limits<int>::max();
    if (action == "level") return player["Level"].Number();
    if (action == "heroes") return static_cast<int>(player["ListHero"].Items().size());
    // The battle may have been won before the task opened.
    const bool isWon = player["Campaign"]["ListNode"][row["Target"].Text()].Number() != 0;
    if (action == "campaign_win" && isWon) return std::max(task["Count"].Number(), 1);
    return std::nullopt;
}

void MoveTo(Player& player, JsonObject& task, Data row, int64_t count) {
    const int needed = row["Turn"].Number();
    task["Count"] = std::min<int64_t>(count, needed);
    if (count < needed) return;
    task["Status"] = "done";
    // A task that asks for nothing is done from the start, which is no news.
    if (!row["Action"].Text().empty()) ListAt(player.happenings, "_QuestDone").push_back(task["_ID"]);
}

JsonObject NewTask(const World& world, Data row) {
    JsonObject task{{"_ID", row["_ID"].Text()}, {"Count", 0}, {"Status", "doing"}};
    if (row["Hours"]) task["TTL"] = DateText(world.Now() + Hour * row["Hours"].Number());
    return task;
}

void EndOverdueTasks(Player& player) {
    const std::string now = DateText(player.world.Now());  // such texts sort as their dates do
    for (engine::Json& entry : ListAt(player.profile, "ListTask")) {
        const Data task = entry;
        const std::string status = task["Status"].Text();
        if (!task["TTL"] || status == "reward") continue;
        if (task["TTL"].Text() <= now) {
            entry.as_object()["Status"] = "timeout";
        } else if (status == "timeout") {
            entry.as_object()["Status"] = "doing";  // the clock had run ahead
        }
    }
}

// The status of each task that has opened, by its ID. An offer that was bought counts as a task that was
// claimed.
std::map<std::string, std::string> StatusesOf(const Player& player) {
    std::map<std::string, std::string> statuses;
    for (const auto& [offer, state] : player["Offer"].Members()) {
        if (state["count"].Number() >= 0) statuses[offer] = "reward";
    }
    for (const Data task : player["ListTask"].Items()) statuses[task["_ID"].Text()] = task["Status"].Text();
    return statuses;
}

void OpenDueTasks(Player& player) {
    const std::map<std::string, std::string> statuses = StatusesOf(player);
    for (const Data row : player.world.Table("TaskInfo").Items()) {
        if (statuses.contains(row["_ID"].Text())) continue;
        const std::string after = row["After"].Text();
        const bool isDue = (after.empty() || (statuses.contains(after) && statuses.at(after) == "reward")) &&
                           (player.world.isPlayMoney || row["Action"].Text() != "purchase");
        if (isDue) ListAt(player.profile, "ListTask").push_back(NewTask(player.world, row));
    }
}

template <class Visit>
void ForEachOpenTask(Player& player, Visit visit) {
    for (engine::Json& task : ListAt(player.profile, "ListTask")) {
        if (Data(task)["Status"].Text() != "doing") continue;
        if (const Data row = player.world.Find("TaskInfo", "_ID", Data(task)["_ID"].Text()))
            visit(task.as_object(), row);
    }
}

}  // namespace

void Player::Count(std::string_view action, std::initializer_list<std::string_view> targets, int times) {
    ForEachOpenTask(*this, [&](JsonObject& task, Data row) {
        const std::string target = row["Target"].Text();
        const bool isMeant = target.empty() || std::ranges::count(targets, target) > 0;
        if (row["Action"].Text() != action || !isMeant) return;
        MoveTo(*this, task, row, engine::Get<int64_t>(task, "Count") + times);
    });
    CountForEvents(*this, action, times);
}

void Player::UpdateTasks() {
    UpdateOffers(*this);
    UpdateSubscriptions(*this);
    UpdateEvents(*this);
    EndOverdueTasks(*this);
    OpenDueTasks(*this);
    ForEachOpenTask(*this, [this](JsonObject& task, Data row) {
        if (const std::optional<int> count = StateOf(*this, task, row)) MoveTo(*this, task, row, *count);
    });
}

}  // namespace devserver
