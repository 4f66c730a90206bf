#pragma once

#include <string_view>

// Plays the voice that reads a lesson or a line of the intro aloud. Few have one, so a missing clip is no
// fault.
void Narrate(std::string_view name);
