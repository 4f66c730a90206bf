#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

// Plays sounds of the interface whenever its object is shown.
class CAudioPlayAudioOnEnable : public engine::Component {
public:
    static void Describe(engine::ClassTable<CAudioPlayAudioOnEnable>& table);

protected:
    void Enabled() override { mIsNew = true; }
    void FrameStep(float seconds) override;

private:
    std::vector<std::string> SFX2D;
    bool Overlaps = true;  // also heard while the same sound still rings
    bool mIsNew = false;   // shown, but not heard yet
};
