#pragma once

#include "match/HudParts.h"
#include "match/MatchTypes.h"

#include <memory>
#include <optional>
#include <string>

class IMatchMode;

// One row of the table of modes: all that the match manager knows of one.
struct ModeRow {
    static constexpr float UsualStartDelay = 1;

    VORN::EModeRow order;
    // Whether its match record is held.
    bool (*isPrepared)() = nullptr;
    // "Hook", "Campaign_2". Asked before the mode is made.
    std::string (*name)() = nullptr;
    std::shared_ptr<IMatchMode> (*make)() = nullptr;

    // What the overlay shows; none leaves it as it sets itself up.
    std::optional<HudParts> hud;
    // Whether CMatchManager::Quit pauses it.
    bool canPause = false;
    // Seconds before its first step.
    float startDelay = UsualStartDelay;
    // Its cameras come from "Camera_" and its name, in place of the usual "Camera".
    bool hasOwnCamera = false;
};

// Every mode has a function that adds its row, and the list in src/app calls them. Two modes in one row are
// an error.
void RegisterMatchMode(const ModeRow& row);
// The first row whose match record is held, or none.
std::optional<ModeRow> FindPreparedMode();
