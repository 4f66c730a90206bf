#pragma once

#include "engine/Json.h"

namespace engine {
class Sprite;
}

// A row of "CastleBuff": the advantage of a castle's defenders.
class ZCastleBuffInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Description() const;
    engine::Sprite* Image() const;

    int _ID = 0;

private:
    std::string mDescription, mImage;
};

// A castle on the campaign's map: one row of the table "CastleNode".
class ZCastleNodeInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    std::shared_ptr<ZCastleBuffInfo> BuffInfo() const;

    int _ID = 0;
    int Chapter = 0;
    int Ticket = 0;       // for a siege
    int Value = 0;        // its fame
    std::string LogicID;  // the layout of the siege

private:
    std::string mName;
    int mBuffID = 0;
};
