#include "session/ZServerManager.h"

#include "core/ZLog.h"
#include "core/ZTextHelper.h"
#include "engine/Numbers.h"
#include "model/account/AccountRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/arena/ZArena.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using ZCore::ZTextHelper::Contains;

namespace {

// What a filter looks at; -1 for anything but the level and the VIP level.
int PlayerValue(std::string_view subject) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return -1;
    const std::string words = engine::ToLower(subject);
    if (Contains(words, "level")) return player->Level();
    if (Contains(words, "vip")) return player->VIP()._VIP;
    return -1;
}

bool Compare(int value, std::string_view comparison, int number) {
    if (comparison == "=") return value == number;
    if (comparison == ">") return value > number;
    if (comparison == "<") return value < number;
    if (comparison == ">=") return value >= number;
    if (comparison == "<=") return value <= number;
    return false;
}

}  // namespace

void ZServerManager::UpdateEnergy() {
    ZUserProfile* player = ZUserProfile::Instance();
    if (!player || !player->LevelInfo() || !player->Energy().Info()) return;
    ZEnergy& energy = player->Energy();
    const int64_t now = ZTimeManager::GetServerTimeNow();
    const int64_t missing = int64_t{player->LevelInfo()->MaxEnergy} - energy.Quantity();
    if (missing <= 0 || energy.BeginTime() < 0 || energy.BeginTime() > now) return energy.SetBeginTime(now);

    const int64_t period = int64_t{energy.Info()->RegenSecond} * 1000;
    const int64_t passed = now - energy.BeginTime();
    if (period <= 0 || passed < period) return;
    const int gained = engine::Saturate<int>(std::min(passed / period, missing));
    energy.SetBeginTime(now - passed % period);
    player->AddEnergy(gained);
    CAnalyticTrackingMethod::SendEnergyInRechargeNormallyAnalyticReport(gained);
}

void ZServerManager::UpdateAllCharacter() {
    ZUserProfile* player = ZUserProfile::Instance();
    if (player) player->SetTotalPower(TeamPower(player->ListHero()));
}

void ZServerManager::UpdateNewDay() {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerConfig]UpdateNewDay");
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    player->Arena().SetTurns(CDataManager::Instance()->GeneralInfo().Arena.TurnsPerDay);
    player->Arena().SetNextTime(0);
}

std::optional<ZServerManager::Filter> ZServerManager::ParseFilter(std::string_view text) {
    const std::string filter = engine::Replace(text, " ", "");
    for (const char sign : {'<', '>', '='}) {
        const size_t place = filter.find(sign);
        if (place == filter.npos) continue;
        if (place == 0) break;
        const size_t length = sign != '=' && filter[place + 1] == '=' ? 2 : 1;
        return Filter{filter.substr(0, place), filter.substr(place, length), filter.substr(place + length)};
    }
    return std::nullopt;
}

bool ZServerManager::CheckValidFilter(std::optional<Filter>& filter) {
    if (!filter) return true;
    const int value = PlayerValue(filter->subject);
    const int number = engine::ParseNumber<int>(filter->number).value_or(-1);
    if (value < 0 || number < 0 || !Compare(value, filter->comparison, number)) return false;
    filter.reset();
    return true;
}
