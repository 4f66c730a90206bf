/*
 * Server time is the device's clock plus an offset, which each answer with a readable "_time" sets
 * anew; in between, the device's clock carries it on. Offset, last heard time, day number and
 * listeners live in one ServerClock that the functions here share. GameService hands its parsed
 * answers to SyncOnlineTime before it calls the asker, who thus sees the corrected clock.
 * Durations are split by division and put into words through language keys.
 */
#include "session/ZTimeManager.h"

#include "core/Milliseconds.h"
#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/connection/GameService.h"
#include "session/connection/ZResponse.h"

using CLanguageManager::LoadKey;
using Milliseconds::Day, Milliseconds::Hour, Milliseconds::Minute, Milliseconds::Second;
using ZClientV2::ZResponse;
using namespace ZCore::ZSystem;

namespace ZTimeManager {

namespace {

struct ServerClock : engine::Singleton<ServerClock> {
    int64_t ahead = 0;  // of the device's, in milliseconds
    int64_t heard = 0;  // the time of the last answer
    int dayNo = 0;
    engine::Event<bool> onSyncTimeComplete;
};

// An answer, even a refusal, raises nothing here.
void _OnSyncTimeComplete(const ZResponse* response) {
    if (!response) OnSyncTimeComplete().Raise(false);
}

// Chinese stands without blanks.
std::string Blank() { return CLanguageManager::defaultLanguage == VORN::ELanguage::CN ? "" : " "; }

std::string Count(int64_t number, std::string_view unit) {
    return engine::ToText(number) + Blank() + LoadKey(unit);
}

// Each unit is taken from the remainder of the larger one: 3900000 gives 0 days, 1 hour and 5
// minutes. Only hours bring a second unit along, so 25 hours are just one day.
std::string Duration(int64_t milliseconds) {
    const int64_t days = milliseconds / Day, hours = milliseconds % Day / Hour;
    const int64_t minutes = milliseconds % Hour / Minute, seconds = milliseconds % Minute / Second;
    if (days >= 1) return Count(days, days == 1 ? "_t_txtDay" : "_t_txtDays");
    if (hours >= 1 && minutes >= 1)
        return Count(hours, "_t_txtShortHour") + Blank() + Count(minutes, "_t_txtShortMinute");
    if (hours >= 1) return Count(hours, "_t_txtShortHour");
    if (minutes >= 1) return Count(minutes, minutes == 1 ? "_t_txtMinute" : "_t_txtMinutes");
    if (seconds < 0) return "";
    return Count(seconds, seconds <= 1 ? "_t_txtSecond" : "_t_txtSeconds");
}

}  // namespace

int64_t GetServerTimeNow() { return GetUnixLocalTime() + ServerClock::Instance()->ahead; }
int64_t GetServerTimeNowAsDateTime() { return FromMillisecondsSinceUnixEpoch(GetServerTimeNow()); }
int GetDayNo() { return ServerClock::Instance()->dayNo; }

bool IsNewDay() {
    const int64_t heard = ServerClock::Instance()->heard;
    // Whole days since 1970 are compared, so the day changes at midnight UTC: 86399999 lies in day
    // 0 and 86400000 in day 1. Once true, it stays so until another answer moves `heard` or the
    // clock returns to that day.
    return heard > 0 && GetServerTimeNow() / Day != heard / Day;
}

void SyncOnlineTime(int64_t utcServerTime) {
    // Within the calendar, where no sum of times overflows.
    const int64_t now = engine::ToUnixMilliseconds(engine::FromUnixMilliseconds(utcServerTime));
    // With the server at 10000 and the device at 9000 the offset is 1000, so when the device shows
    // 9500 the server's time is 10500.
    ServerClock::Instance()->ahead = now - GetUnixLocalTime();
    ServerClock::Instance()->heard = now;
}

void SyncOnlineTime(const ZResponse& response) {
    const engine::Json* time = response.Data ? engine::Find(*response.Data, "_time") : nullptr;
    // Without "_time" the day number is left alone too.
    if (!time) return;
    ServerClock::Instance()->dayNo = engine::Get<int>(*response.Data, "_dayNo", GetDayNo());
    if (const auto milliseconds = engine::As<int64_t>(*time)) SyncOnlineTime(*milliseconds);
}

void OnResume() {
    // The clock itself is set in GameService; the completion only reports a failure. The action
    // below does not wait for this answer.
    GameService::Ask("/data", {{"method", "syncTime"}}, _OnSyncTimeComplete);
    if (ZAccount::IsLoggedIn()) FlushResumeAction();
}

void FlushResumeAction() {
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::GameResume);
    ZAccount::Instance()->FlushAction(nullptr);
}

engine::Event<bool>& OnSyncTimeComplete() { return ServerClock::Instance()->onSyncTimeComplete; }
// The offset and the day number stay.
void Reset() { OnSyncTimeComplete().Clear(); }

std::string GetStringTime(int64_t milliseconds, std::string_view suffix) {
    const std::string duration = Duration(milliseconds);
    return duration.empty() || suffix.empty() ? duration : duration + Blank() + LoadKey(suffix);
}

std::string GetStringTimeAgo(int64_t time, std::string_view suffix) {
    const int64_t passed = GetServerTimeNow() - time;
    // A time that lies ahead gives a negative difference and so also reads as "just now".
    return passed < Second ? LoadKey("_t_txtJustNow") : GetStringTime(passed, suffix);
}

}  // namespace ZTimeManager
