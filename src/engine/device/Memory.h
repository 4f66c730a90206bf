#pragma once

namespace engine {

// Memory that is new from the system costs a picture more time than its drawing. So the game fetches some
// ahead, in a thread of its own, and keeps what it frees for all threads. To be called before others begin.
void PrepareMemory();

}  // namespace engine
