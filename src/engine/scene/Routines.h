#pragma once

#include "engine/scene/Routine.h"

#include <string_view>

namespace engine {

class Component;

// All routines that are under way, in the order of their start.
class Routines {
public:
    // Runs it to its first wait.
    static void Start(Component* owner, Routine routine, std::string_view name);
    static void Stop(const Component* owner, std::string_view name);
    static void StopAll(const Component* owner);
    static void Run(float seconds);
    static void Clear();
};

}  // namespace engine
