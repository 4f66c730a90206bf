/*
 * Reads the packages on sale and works out whether, and for how long, one can be bought. Each
 * offer holds only the player's side: a count of rewards and an optional window of sale, which all
 * the time queries share. The row with title and price is looked up by _ID, which comes from the
 * constructor and not from the JSON.
 */
#include "model/tasks/ZTaskInvestment.h"

#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/Reading.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;

std::optional<engine::ParseError> ZTaskInvestmentInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZTaskInvestmentInfo> Fields[] = {
        {"ID", &ZTaskInvestmentInfo::_ID},
        {"Tag", &ZTaskInvestmentInfo::Tag},
        {"Title", &ZTaskInvestmentInfo::mTitle},
        {"Description", &ZTaskInvestmentInfo::mDescription},
        {"Currency", &ZTaskInvestmentInfo::Currency},
        {"Price", &ZTaskInvestmentInfo::Price},
        {"Task", Reading::AsPieces<&ZTaskInvestmentInfo::TaskIDs>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZTaskInvestmentInfo::Title() const { return CLanguageManager::LoadKey(mTitle); }
std::string ZTaskInvestmentInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }

std::optional<engine::ParseError> ZTaskInvestment::LoadJSON(const Json& data) {
    static const engine::JsonField<ZTaskInvestment> Fields[] = {
        {"tag", &ZTaskInvestment::Tag},
        {"count", &ZTaskInvestment::CountExistedReward},
    };
    static const engine::JsonField<Window> WindowFields[] = {{"beginTime", &Window::begin},
                                                             {"endTime", &Window::end}};
    // Reset before anything can fail, so an offer read again without a window, or with an error,
    // does not keep its old one.
    mTimeToBuy.reset();
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    // One bound alone is no window: the package then counts as never on sale, and this is no
    // error.
    if (!engine::Find(data, "beginTime") || !engine::Find(data, "endTime")) return std::nullopt;
    mTimeToBuy = Window();
    return engine::ReadRecord(data, *mTimeToBuy, WindowFields);
}

std::shared_ptr<ZTaskInvestmentInfo> ZTaskInvestment::Info() const {
    return CDataManager::Instance()->GetTaskInvestmentByID(_ID);
}

bool ZTaskInvestment::IsAvailableTime() const {
    const int64_t now = ZTimeManager::GetServerTimeNow();
    // With a window from 1000 to 2000, both 1000 and 2000 are still on sale and 2001 is not.
    return mTimeToBuy && mTimeToBuy->begin <= now && now <= mTimeToBuy->end;
}

int64_t ZTaskInvestment::EndAvailableTime() const {
    return mTimeToBuy ? ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(mTimeToBuy->end) : 0;
}

int ZTaskInvestment::SecondsOnSale() const {
    // Both sides are dates in ticks. Without a window the end is 0, the difference is negative,
    // and the clamp below makes it 0. The division rounds down, so 1.9 seconds left count as 1.
    const int64_t left = EndAvailableTime() - ZTimeManager::GetServerTimeNowAsDateTime();
    return engine::Saturate<int>(std::max<int64_t>(left, 0) / engine::TicksPerSecond);
}
