#pragma once

#include "engine/Json.h"

#include <cstdint>
#include <string>

// How clients call a player's account.
std::string AccountId(int64_t player);
// What a player owns on the first day.
engine::Json NewProfile(int64_t player);
