#pragma once

#include <string>

namespace Replays {

// What a replay button does: fetches the recording of a battle behind the spinner, and plays it. The player is
// told when the server no longer has it.
void Play(const std::string& key);

}  // namespace Replays
