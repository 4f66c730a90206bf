/*
 * Reads what is shown of another player and, in a separate class, when a player was last active. A
 * card's data is nested: the login time lies outside, the rest in "GameData", and the guild in an
 * object inside that. Loading stamps the card with an expiry time, which the holder of the card
 * has to check. Avatar and frame are kept as numbers and looked up in the tables on demand.
 */
#include "model/account/ZUserVCard.h"

#include "core/Milliseconds.h"
#include "engine/Log.h"
#include "model/Reading.h"
#include "model/guild/GuildRoles.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

constexpr int64_t FreshMilliseconds = 18 * Milliseconds::Minute;

void LogFault(const std::string& player, const std::optional<engine::ParseError>& error) {
    if (error) engine::LogError("The card of " + player + ": " + error->text);
}

}  // namespace

// A constructor has no result for the error, so it is logged; the card keeps its ID and whatever
// was read.
ZUserVCard::ZUserVCard(std::string id, const Json& data) : _ID(std::move(id)) {
    LogFault(_ID, LoadJSON(data));
}

ZUserVCard::ZUserVCard(std::string id, std::string name, int level, int avatar, int frame)
    : _ID(std::move(id)), Name(std::move(name)), Level(level), mAvatar(avatar), mFrame(frame) {}

std::optional<engine::ParseError> ZUserVCard::LoadJSON(const Json& data) {
    static const engine::JsonField<ZUserVCard> Fields[] = {
        {"m_LastLogin", &ZUserVCard::LastLogin},
        {"GameData", [](const Json& value, ZUserVCard& card) { card.ReadGameData(Reading::Object(value)); }},
    };
    // Set before reading, so a faulty card also counts as fresh for 18 minutes, or 1,080,000 ms.
    ExpireTime = ZTimeManager::GetServerTimeNow() + FreshMilliseconds;
    return engine::ReadRecord(data, *this, Fields);
}

// "Avatar" is read after "AvatarID" and wins: with 7 and 3 the card ends with 7. Without either it
// is 0, not the avatar of an earlier load.
void ZUserVCard::ReadGameData(const Json& data) {
    static const engine::JsonField<ZUserVCard> Fields[] = {
        {"Name", Reading::AsShownName<&ZUserVCard::Name>},
        {"VIP", &ZUserVCard::VIP},
        {"Level", &ZUserVCard::Level},
        {"Avatar", &ZUserVCard::mAvatar},
        {"Frame", &ZUserVCard::mFrame},
    };
    // For a card that has neither key.
    mAvatar = engine::Get<int>(data, "AvatarID");
    mFrame = 0;
    Reading::Nested(data, *this, Fields);
    ReadGuild(engine::Find(data, "Guild"));
}

void ZUserVCard::ReadGuild(const Json* guild) {
    static const engine::JsonField<ZUserVCard> Fields[] = {
        {"Name", &ZUserVCard::GuildName},
        {"Role", &ZUserVCard::GuildRole},
    };
    // No key means no guild, and the former one is cleared; a null keeps the guild and role that
    // the card has.
    if (!guild) {
        GuildName.clear();
        GuildRole = GuildRoles::Junior;
    } else if (!engine::IsNull(*guild)) {
        Reading::Nested(*guild, *this, Fields);
    }
}

std::string ZUserVCard::GuildRoleName() const { return GuildRoles::NameOf(GuildRole); }

std::shared_ptr<ZAccountAvatarInfo> ZUserVCard::AvatarInfo() const {
    return CDataManager::Instance()->GetAccountAvatarInfo(mAvatar);
}

std::shared_ptr<ZAccountFrameInfo> ZUserVCard::FrameInfo() const {
    return CDataManager::Instance()->GetAccountFrameInfo(mFrame);
}

ZUserOnlineVCard::ZUserOnlineVCard(std::string id, const Json& data) : _ID(std::move(id)) {
    LogFault(_ID, LoadJSON(data));
}

std::optional<engine::ParseError> ZUserOnlineVCard::LoadJSON(const Json& data) {
    static const engine::JsonField<ZUserOnlineVCard> Fields[] = {
        {"m_Online", &ZUserOnlineVCard::LastActiveTime}};
    // An answer without "m_Online" must not leave an older time standing.
    LastActiveTime = NoStatus;
    return engine::ReadRecord(data, *this, Fields);
}

void ZUserOnlineVCard::SetOffline(int64_t afterTime) {
    TargetOfflineTime = ZTimeManager::GetServerTimeNow() + afterTime;
}

// SetOffline has to come first, or the time becomes NotPlanned. Planned at 1,000,000 with 60,000,
// the last active time is 1,060,000 whenever this runs, and the plan is cleared.
void ZUserOnlineVCard::Offline() { LastActiveTime = std::exchange(TargetOfflineTime, NotPlanned); }
