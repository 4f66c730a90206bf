#pragma once

#include "engine/scene/Routine.h"

namespace engine {

class Component;

// All routines that are under way, in the order of their start.
namespace Routines {

// Runs it to its first wait.
void Start(Component* owner, Routine routine);
void StopAll(const Component* owner);
void Run(float seconds);
void Clear();

}  // namespace Routines

}  // namespace engine
