#pragma once

#include "engine/Json.h"

// The events of one clip, in seconds, as an animator would raise them.
struct AnimationClipEvent {
    struct Event {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        std::string Function;
        float Time = 0;
        float Float = 0;
        int Int = 0;
        std::string String;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string AnimationClipName;
    std::vector<Event> Events;
};

// Collects the clips of all files that it is given.
namespace CAnimationClipEventUtility {

// A file of "Configs/AnimationEvents/".
void Load(std::string_view fileName);
// A fault is logged; the clips before it stay.
void Parse(std::string_view text);
// The first of that name, or none.
const AnimationClipEvent* GetAnimationClipEvent(std::string_view clipName);

}  // namespace CAnimationClipEventUtility
