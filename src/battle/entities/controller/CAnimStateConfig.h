#pragma once

#include <string>
#include <vector>

// What happens during one animation of a character.
struct CAnimStateConfig {
    struct Event {
        std::string Function;
        float NormalizedTime = 0;  // 0 is the start of the clip, 1 its end
        std::string Args;
    };

    std::string StateName;  // that of a VORN::EAnimState
    std::string ClipName;
    float Length = 0;  // of the clip, in seconds; the first controller that uses it looks it up
    std::vector<Event> Events;
};
