#include "devserver/game/player/Player.h"

#include "devserver/game/modes/Campaign.h"
#include "devserver/game/player/Expiry.h"
#include "devserver/game/player/Shop.h"

// The server has no timers: what time has done to a player is worked out when somebody asks for them.
namespace devserver {

namespace {

// Removes the daily tasks, and those of the calendar once all its days are claimed. The next look at the
// tasks opens them anew.
void RenewTasks(Player& player) {
    engine::JsonArray& tasks = ListAt(player.profile, "ListTask");
    const auto typeOf = [&](Data task) {
        return engine::ToLower(player.world.Find("TaskInfo", "_ID", task["_ID"].Text())["Type"].Text());
    };
    const bool isCalendarFull = std::ranges::none_of(
        tasks, [&](Data task) { return typeOf(task) == "signin" && task["Status"].Text() != "reward"; });
    EraseIf(tasks, [&](Data task) {
        return typeOf(task) == "daily" || (typeOf(task) == "signin" && isCalendarFull);
    });
}

// A device without a battery begins in 1970, until it hears the time. What had opened for some days by then
// opens anew.
void FollowFirstClock(Player& player, int64_t before) {
    constexpr int64_t Earliest = 50 * 365 * Day;  // that a clock may show when it is right
    if (before == 0 || before >= Earliest || player.world.Now() < Earliest) return;
    player.Notes().erase("offered");
    EraseIf(ListAt(player.profile, "ListTask"),
            [](Data task) { return task["TTL"] && task["Status"].Text() != "reward"; });
}

}  // namespace

void Player::CatchUp() {
    FollowClock();
    TakeOffExpired(*this);
    Regenerate("Energy", LevelRow()["MaxEnergy"].Number());
    const Data vip = VipRow();
    Regenerate("SkillPoint", vip["MaxSkillPoint"].Number());
    if ((*this)["_server"]["day"].Number() != world.Today()) BeginDay();
    RefillTickets();
    UpdateTasks();
}

// When the clock has been put back since his last visit, the player waits no longer for that.
void Player::FollowClock() {
    const int64_t now = world.Now(), seen = (*this)["_server"]["lastSeen"].Time(), back = seen - now;
    FollowFirstClock(*this, seen);
    if (back <= 0) return;
    BringForward(profile, {"_CurrencyBlock", "_CurrencyRefill", "Mine", "Assault", "Rob"}, now, back);
    BringForward(Notes(), {"attacks", "boutEnds", "rob", "lastSeen"}, now, back);
}

void Player::Regenerate(std::string_view currency, int most) {
    const int64_t period = Second * world.Find("CurrencyInfo", "_Name", currency)["RegenSecond"].Number();
    const int64_t now = world.Now(), begin = (*this)[currency]["BeginTime"].Time();
    const int missing = most - Balance(currency);
    const bool runs = period > 0 && begin > 0 && begin <= now;
    const int64_t grown = runs ? (now - begin) / period : 0;
    // The clock stands at the present while nothing is missing.
    ObjectAt(profile, currency)["BeginTime"] = runs && grown < missing ? begin + grown * period : now;
    if (missing > 0) Receive(currency, static_cast<int>(std::min<int64_t>(grown, missing)));
}

void Player::RefillTickets() {
    std::vector<std::string> due;
    for (const auto& [ticket, time] : (*this)["_CurrencyRefill"].Members()) {
        if (Balance(ticket) < 1 && time.Time() <= world.Now()) due.push_back(ticket);
    }
    for (const std::string& ticket : due) {
        const int most = world.Find("CurrencyInfo", "_Name", ticket)["ActiveRegenMax"].Number(
            std::numeric_limits<int>::max());
        if (TallyToday("rfill_" + ticket) >= most) continue;
        Receive(ticket, 1);
        Tally("rfill_" + ticket);
    }
}

void Player::BeginDay() {
    Notes()["day"] = world.Today();
    ObjectAt(profile, "_Stat")["_daily"] = engine::JsonObject();
    for (const Data row : world.Table("CurrencyInfo").Items()) {
        const std::string ticket = row["_Name"].Text();
        const int missing = row["DailyNumber"].Number() - Balance(ticket);
        if (missing > 0 && ticket.ends_with("Ticket")) Receive(ticket, missing);
    }
    for (const char* mode : {"Assault", "Rob"}) {
        if ((*this)[mode]) ObjectAt(profile, mode)["_CostLevel"] = 0;
    }
    RenewTasks(*this);
    RenewElites(*this);
    RenewBoards(*this);
}

}  // namespace devserver
