#include "devserver/game/world/Dates.h"

#include "engine/Clock.h"
#include "engine/Text.h"

namespace devserver {

std::string DateText(int64_t milliseconds) {
    const engine::Date date = engine::ToDate(engine::FromUnixMilliseconds(milliseconds));
    return engine::Format("{0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2}:{5:D2}Z", date.year, date.month, date.day,
                          date.hour, date.minute, date.second);
}

}  // namespace devserver
