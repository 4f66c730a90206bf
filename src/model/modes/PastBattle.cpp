/*
 * Reads the part that battle histories share: first the plain fields, then a profile for each
 * side. Reading::Try turns a ParseError thrown on the way into the returned one, and what was read
 * before it stays.
 */
#include "model/modes/PastBattle.h"

#include "core/ZLog.h"
#include "model/profile/ZUserProfile.h"

using engine::Json;
namespace ZLog = ZCore::ZLog;

std::optional<engine::ParseError> PastBattle::LoadBattle(const Json& data, std::shared_ptr<ZUserProfile>& me,
                                                         std::shared_ptr<ZUserProfile>& target) {
    static const engine::JsonField<PastBattle> Fields[] = {
        {"replay", Reading::UnlessNull<&PastBattle::ReplayID>},
        {"status", &PastBattle::Status},
        {"time", Reading::AsServerDate<&PastBattle::Time>},
    };
    return Reading::Try([&] {
        Reading::Nested(data, *this, Fields);
        // A side that is missing leaves its pointer as it was, so it may still be null afterwards.
        if (const Json* document = engine::Find(data, "me")) ReadProfile(*document, me);
        if (const Json* document = engine::Find(data, "target")) ReadProfile(*document, target);
    });
}

void ReadProfile(const Json& document, std::shared_ptr<ZUserProfile>& profile) {
    if (!profile) profile = std::make_shared<ZUserProfile>();
    profile->UpdateProfile(Reading::Object(document));
}

void ReportBadEntries(std::string_view listName, const std::vector<engine::ParseError>& errors) {
    for (const engine::ParseError& error : errors)
        ZLog::Log(ZLog::LOG_EXCEPTION, "{0}, {1}", listName, error.text);
}
