#pragma once

namespace engine {

// From now on this process is told to end (SIGTERM) when the one that started it does. False when that has
// ended already.
bool EndWithParent(int parent);

}  // namespace engine
