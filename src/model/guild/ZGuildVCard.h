#pragma once

#include "engine/Json.h"

class ZGuildAvatarInfo;
class ZGuildFrameInfo;

// What lists show of any guild.
class ZGuildVCard {
public:
    ZGuildVCard(std::string id, const engine::Json& data) : _ID(std::move(id)) { LoadJSON(data); }

    // The card is fresh from now on, whatever can be read.
    void LoadJSON(const engine::Json& data);

    std::shared_ptr<ZGuildAvatarInfo> AvatarInfo() const;
    std::shared_ptr<ZGuildFrameInfo> FrameInfo() const;

    std::string _ID;
    std::string Name;
    int GuildPoint = 0;
    int Member = 0;          // how many it has
    int64_t ExpireTime = 0;  // in server milliseconds

private:
    int mAvatar = 0;
    int mFrame = 0;
};
