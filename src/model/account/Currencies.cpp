/*
 * Reads the rules of currencies and works out what time has brought the player. CurrencyTimes
 * keeps a server time in milliseconds for each name, from which the remaining wait follows;
 * ZCurrencyRefill also adds one unit when that wait is over. ZSkillPoint counts its own refill
 * from a begin time and a quantity, both of which Regenerate moves forward.
 */
#include "model/account/Currencies.h"

#include "core/Milliseconds.h"
#include "core/ZSystem.h"
#include "engine/Numbers.h"
#include "model/Reading.h"
#include "model/account/ZStats.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

constexpr int Unlimited = std::numeric_limits<int>::max();

// A number, or the text "null".
template <int ZCurrencyInfo::*Member, int ForNull>
void ReadFigure(const Json& value, ZCurrencyInfo& currency) {
    // For null each figure names its own substitute: unlocking costs 0, while periods and limits
    // become the largest int.
    currency.*Member = engine::Text(value) == "null" ? ForNull : Reading::Value<int>(value);
}

// Shows until the server's next document tells the real balance.
void RefillIfEmpty(std::string_view name) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const std::shared_ptr<ZCurrencyInfo> currency = CDataManager::Instance()->GetCurrencyInfo(name);
    if (!player || !currency || ZUserProfile::GetCurrencyValueByString(name) >= 1) return;
    // The day's refills are capped too, so an empty balance alone isn't enough.
    if (player->Stats().Daily.GetDailyRefill(name) >= currency->ActiveRegenMax) return;
    ZUserProfile::AddCurrencyValueByString(name, 1);
}

}  // namespace

std::optional<engine::ParseError> ZCurrencyInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCurrencyInfo> Fields[] = {
        {"_Name", &ZCurrencyInfo::_Name},
        {"DiamondUnlock", ReadFigure<&ZCurrencyInfo::DiamondUnlock, 0>},
        {"RegenSecond", ReadFigure<&ZCurrencyInfo::RegenSecond, Unlimited>},
        {"DailyNumber", ReadFigure<&ZCurrencyInfo::DailyNumber, Unlimited>},
        {"ActiveRegenMax", ReadFigure<&ZCurrencyInfo::ActiveRegenMax, Unlimited>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> CurrencyTimes::LoadJSON(const Json& data) {
    for (const auto& [name, value] : engine::Members(data)) {
        // Values that are no whole number are passed over, and names that this document lacks keep
        // their earlier time.
        if (const std::optional<int64_t> time = engine::As<int64_t>(value)) mTimes[std::string(name)] = *time;
    }
    return std::nullopt;
}

std::optional<int64_t> CurrencyTimes::TimeOf(std::string_view name) const {
    const auto found = mTimes.find(name);
    return found != mTimes.end() ? std::optional(found->second) : std::nullopt;
}

int64_t CurrencyTimes::DateOf(std::string_view name) const {
    const std::optional<int64_t> time = TimeOf(name);
    return time ? ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(*time) : 0;
}

int64_t CurrencyTimes::Remaining(std::string_view name) const {
    const int64_t now = ZTimeManager::GetServerTimeNow();
    // An unknown or past time counts as now and gives 0. With now at 2000, a time of 5000 gives
    // 3000.
    return std::max(TimeOf(name).value_or(now), now) - now;
}

int64_t ZCurrencyRefill::GetRemainingTimeMs(std::string_view name) const {
    const int64_t remaining = Remaining(name);
    // Zero also comes back for a name without a time, so TimeOf is asked again before anything is
    // added. Though const, this call can change the player's balance.
    if (remaining == 0 && TimeOf(name)) RefillIfEmpty(name);
    return remaining;
}

std::optional<engine::ParseError> ZSkillPoint::LoadJSON(const Json& data) {
    static const engine::JsonField<ZSkillPoint> Fields[] = {
        {"BeginTime", &ZSkillPoint::BeginTime},
        {"Quantity", &ZSkillPoint::Quantity},
    };
    return engine::ReadRecord(data, *this, Fields);
}

Json ZSkillPoint::SaveJSON() const { return {{"BeginTime", BeginTime}, {"Quantity", Quantity}}; }

std::shared_ptr<ZCurrencyInfo> ZSkillPoint::Info() const {
    return CDataManager::Instance()->GetCurrencyInfo("SkillPoint");
}

// Adds the points earned since BeginTime, up to `most`, and returns the seconds until the next.
// With a period of 300, 2 points and 700 seconds elapsed, 2 are gained, BeginTime moves to 100
// seconds ago and 200 is returned.
int ZSkillPoint::Regenerate(int most) {
    const int64_t now = ZTimeManager::GetServerTimeNow();
    // The clock stands at the present while nothing is missing.
    if (Quantity >= most) BeginTime = now;
    const int64_t period = Info() ? Info()->RegenSecond : 0;
    // Without a row or a positive period nothing regenerates, and the divisions below would fail
    // on zero.
    if (period <= 0) return 0;
    const int64_t elapsed = (now - BeginTime) / Milliseconds::Second;
    const int64_t gained = elapsed / period, rest = elapsed % period;
    if (gained > 0) {
        // Summed and capped in 64 bits, so a long absence can't overflow the int. A quantity
        // already above `most` isn't cut, because its clock was just reset and nothing is gained.
        Quantity = static_cast<int>(std::min<int64_t>(Quantity + gained, most));
        // The begun period is carried over; setting the clock to now would lose it at every call
        // that gains a point.
        BeginTime = now - rest * Milliseconds::Second;
    }
    return engine::Saturate<int>(period - rest);
}
