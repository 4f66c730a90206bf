#pragma once

#include "engine/Event.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace ZClientV2 {
class ZResponse;
}

// The server's clock, by which the game runs. Before the first answer it is the device's.
namespace ZTimeManager {

// Milliseconds since 1970.
int64_t GetServerTimeNow();
// The same moment as a date in UTC.
int64_t GetServerTimeNowAsDateTime();
// The server's count of days; 0 before its first answer.
int GetDayNo();
// Whether midnight has passed since its last answer, or the clock was put back to another day.
bool IsNewDay();

// The last one wins.
void SyncOnlineTime(int64_t utcServerTime);
// From "_time" and "_dayNo" of the data, if it has them.
void SyncOnlineTime(const ZClientV2::ZResponse& response);

// The game is back from the background: asks for the time, and tells the server if somebody is logged in.
void OnResume();
void FlushResumeAction();
// Raised with false when that question got no answer.
engine::Event<bool>& OnSyncTimeComplete();
// Forgets who listens to it.
void Reset();

// A duration by its largest unit, in the player's language: "2 days", "1 h 5 min". `suffix` is the language
// key of a word behind it.
std::string GetStringTime(int64_t milliseconds, std::string_view suffix = "");
// How long that is past: "2 days ago", "just now".
std::string GetStringTimeAgo(int64_t time, std::string_view suffix = "_t_txtAgo");

}  // namespace ZTimeManager
