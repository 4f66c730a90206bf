#pragma once

#include "engine/Math.h"

// The texts that float over a fighter whose status changes.
namespace CUxConfigs {

constexpr float STATUS_TEXT_DELAY_SECONDS = 1;
constexpr engine::Color STATUS_TEXT_COLOR_INCREASE{1, 0.92156863f, 0.015686275f, 1};
constexpr engine::Color STATUS_TEXT_DELAY_REDUCE{1, 0.6862745f, 0, 1};

}  // namespace CUxConfigs
