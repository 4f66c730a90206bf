#pragma once

#include "core/ZTimer.h"
#include "engine/scene/Bound.h"

#include <map>
#include <string>

// Marks at the edges of the screen, which tell of enemies beyond them.
class WarningSpots {
public:
    // The children of this object are the spots.
    explicit WarningSpots(engine::SceneObject* group) : mWarningGroup(group) {}

    // Moves the one mark that is not a spot's own.
    void SetWarning(std::string_view spot, float seconds) { Show(mSingle, spot, seconds); }
    // A mark that runs already is not prolonged.
    void SetWarningV2(std::string_view spot, float seconds);
    void Update(float seconds);

private:
    struct Mark {
        void Update(float seconds);

        engine::Bound<> effect;  // built when it is first shown
        ZCore::ZTimer timer;
    };

    void Show(Mark& mark, std::string_view spot, float seconds);

    engine::Bound<> mWarningGroup;
    Mark mSingle;
    std::map<std::string, Mark> mBySpot;
};
