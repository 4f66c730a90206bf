#pragma once

#include "engine/Frame.h"
#include "engine/Singleton.h"

// Leaves nothing of a game for the next benchmark.
inline void EndGame() {
    engine::Frame::Reset();
    engine::DropAllSingletons();
}
