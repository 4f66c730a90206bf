#pragma once

#include "engine/Json.h"

namespace engine {
class Sprite;
}

// Players and guilds show an avatar inside a frame, and tell others only the two indexes.

// What a player needs to choose a picture.
class PictureRequirements {
public:
    int RequiredAccountLevel = 1;
    int RequiredVIP = 1;
    std::vector<std::string> RequiredCharacters;
    std::vector<std::string> RequiredItems;  // the picture expires with the first of them

protected:
    std::optional<engine::ParseError> LoadRequirements(const engine::Json& data);
    bool AreMet() const;
    int64_t FirstExpiry() const;
};

class ZAvatarInfo {
public:
    static constexpr int64_t NeverExpires = -1;

    virtual ~ZAvatarInfo() = default;
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    engine::Sprite* Avatar() const;
    // Whether the player may choose it, and until when in server milliseconds.
    virtual bool CheckAvailable() const { return false; }
    virtual int64_t GetExpiredTime() const { return NeverExpires; }

    int _Index = 0;
    std::string PictureName;
};

class ZFrameInfo {
public:
    virtual ~ZFrameInfo() = default;
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    engine::Sprite* Frame() const;
    virtual bool CheckAvailable() const { return false; }
    virtual int64_t GetExpiredTime() const { return ZAvatarInfo::NeverExpires; }

    int _Index = 0;
    std::string PictureName;
};

// Rows of "AvatarGuildInfo" and "FrameGuildInfo".
class ZGuildAvatarInfo : public ZAvatarInfo {};
class ZGuildFrameInfo : public ZFrameInfo {};

// A row of "AvatarAccountInfo".
class ZAccountAvatarInfo : public ZAvatarInfo, public PictureRequirements {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    bool CheckAvailable() const override { return AreMet(); }
    int64_t GetExpiredTime() const override { return FirstExpiry(); }
};

// A row of "FrameAccountInfo".
class ZAccountFrameInfo : public ZFrameInfo, public PictureRequirements {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    bool CheckAvailable() const override { return AreMet(); }
    int64_t GetExpiredTime() const override { return FirstExpiry(); }

    std::string UnlockInfo;  // how to get it
};
