#pragma once

#include "engine/scene/Component.h"

#include <map>
#include <string>

// Watches all that the player owns of each currency, and adds up what comes in and what he pays.
class Purses : public engine::Component {
public:
    struct Purse {
        int holds = 0, earned = 0, spent = 0;
    };

    // It stays until the game ends.
    static Purses& Watch();
    const std::map<std::string, Purse>& All() const { return mPurses; }

private:
    void LateStep(float seconds) override;

    std::map<std::string, Purse> mPurses;
};
