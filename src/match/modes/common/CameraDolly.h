#pragma once

#include "engine/scene/Component.h"

// Beside an animator, whose events carry the child "Dolly" to the places below "Shots": "CutTo Close" at
// once, "GlideTo Close 2.5" in so many seconds.
class CameraDolly final : public engine::Component {
public:
    void GlideTo(std::string_view shotAndSeconds);
    void CutTo(std::string_view shot) { Travel(shot, 0); }

    static void Describe(engine::ClassTable<CameraDolly>& table);

private:
    void Travel(std::string_view shot, float seconds);
};
