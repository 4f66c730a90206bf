#pragma once

#include "engine/Json.h"

#include <limits>

class ZAccountAvatarInfo;
class ZAccountFrameInfo;

// What lists and chats show of another player.
class ZUserVCard {
public:
    explicit ZUserVCard(std::string id) : _ID(std::move(id)) {}
    ZUserVCard(std::string id, const engine::Json& data);
    ZUserVCard(std::string id, std::string name, int level, int avatar, int frame);

    // The card is fresh from now on, whatever can be read.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string GuildRoleName() const;
    std::shared_ptr<ZAccountAvatarInfo> AvatarInfo() const;
    std::shared_ptr<ZAccountFrameInfo> FrameInfo() const;

    // For screens that know better than the card.
    void ManualUpdateAvatar(int id) { mAvatar = id; }
    void ManualUpdateFrame(int id) { mFrame = id; }
    void ManualUpdateLevel(int level) { Level = level; }
    void ManualUpdateGuildRole(std::string guildRole) { GuildRole = std::move(guildRole); }

    std::string _ID;
    std::string Name;
    std::string GuildName;
    std::string GuildRole;  // "admin", "senior" or "junior"
    int64_t LastLogin = 0;
    int VIP = 1;
    int Level = 1;
    int64_t ExpireTime = 0;  // in server milliseconds

private:
    void ReadGameData(const engine::Json& data);
    void ReadGuild(const engine::Json* guild);

    int mAvatar = 0;
    int mFrame = 0;
};

// Whether a player is online, or when he last was. Times are server milliseconds.
class ZUserOnlineVCard {
public:
    // In place of a last active time.
    static constexpr int64_t NoStatus = 0;
    static constexpr int64_t OnlineNow = 1;
    static constexpr int64_t NotPlanned = std::numeric_limits<int64_t>::max();

    ZUserOnlineVCard(std::string id, const engine::Json& data);
    ZUserOnlineVCard(std::string id, int64_t lastActiveTime)
        : _ID(std::move(id)), LastActiveTime(lastActiveTime) {}

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // For guild members whom the computer plays: they come, plan to leave, and have left at that time.
    void Online() { LastActiveTime = OnlineNow; }
    void SetOffline(int64_t afterTime);
    void Offline();

    std::string _ID;
    int64_t LastActiveTime = NoStatus;
    int64_t TargetOfflineTime = NotPlanned;
};
