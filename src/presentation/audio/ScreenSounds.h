#pragma once

#include <string_view>

// One of the interface's sounds, once: "sfx_star".
void PlayUiSound(std::string_view sound);
bool IsUiSoundPlaying(std::string_view sound);
