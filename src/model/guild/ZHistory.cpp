/*
 * Reads one chronicle entry in two passes over the same object: the outer keys first, then those
 * under "meta". Each pass is driven by a static table that pairs a key with the member or
 * converter that takes it.
 */
#include "model/guild/ZHistory.h"

#include "model/Reading.Answers.h"
#include "model/guild/GuildRoles.h"

void ZHistory::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZHistory> Fields[] = {
        {"message", &ZHistory::Message},
        {"timestamp", Reading::AsServerDate<&ZHistory::Time>},
    };
    // Of two keys for one member the later holds.
    static const engine::JsonField<ZHistory> Meta[] = {
        {"from", &ZHistory::ID},           {"mid", &ZHistory::ID},          {"to", &ZHistory::TargetID},
        {"targetid", &ZHistory::TargetID}, {"prerole", &ZHistory::OldRole}, {"role", &ZHistory::NewRole},
        {"level", &ZHistory::Level},       {"star", &ZHistory::Star},       {"total", &ZHistory::TotalStar},
    };
    Reading::Answer("ZHistory", data, *this, Fields);
    Reading::Answer("ZHistory", Reading::Below(data, "meta"), *this, Meta);
}

// The entry keeps the role as the server wrote it, and the name is looked up at each call.
std::string ZHistory::GetNewRoleName() const { return GuildRoles::NameOf(NewRole); }
