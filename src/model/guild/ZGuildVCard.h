#pragma once

#include "engine/Json.h"

// What lists show of any guild.
class ZGuildVCard {
public:
    ZGuildVCard(std::string id, const engine::Json& data) : _ID(std::move(id)) { LoadJSON(data); }

    void LoadJSON(const engine::Json& data);

    std::string _ID;
    int64_t ExpireTime = 0;  // in server milliseconds
};
