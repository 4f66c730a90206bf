#pragma once

// Which parts of the battle's overlay are shown: `HudParts{.time = true, .pause = true}`.
struct HudParts {
    bool pooler = false;  // health bars and floating texts
    bool skill = false;
    bool coinDrop = false;
    bool itemDrop = false;
    bool time = false;
    bool piece = false;
    bool boss = false;
    bool pause = false;
    bool autoSkill = false;
    bool speed = false;
    bool fps = false;
    bool version = false;
    bool stackcount = false;
    bool commandfill = false;
    bool ultimate = false;
    bool skip = false;
    bool score = false;

    bool operator==(const HudParts&) const = default;
};
