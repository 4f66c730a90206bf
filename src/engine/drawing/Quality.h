#pragma once

#include "engine/Singleton.h"

#include <algorithm>

namespace engine {

// How finely the game wants to be drawn.
class Quality : public Singleton<Quality> {
public:
    static constexpr int Levels = 6;

    // From 0, the plainest. The painter draws all levels alike; it is the game that shows more or less.
    int Level() const { return mLevel; }
    void SetLevel(int level) { mLevel = std::clamp(level, 0, Levels - 1); }

    // How often pictures from files may be halved to save memory. The painter keeps them whole.
    int textureLimit = 0;
    // Whether figures cast shadows of their own.
    bool castsShadows = true;

private:
    int mLevel = 0;
};

}  // namespace engine
