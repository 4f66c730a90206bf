#pragma once

#include <string>

// A castle on the campaign's map: one row of the table "CastleNode".
class ZCastleNodeInfo {
public:
    // In the player's language.
    std::string Name() const;

    std::string LogicID;
};
