#pragma once

#include "engine/Json.h"

// An opponent of the older assault.
class ZAssaultEnemyInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
};
