#pragma once

namespace engine {

class AudioClip;

// The loudspeaker. Until a window opens it, every call does nothing, and sounds that are loaded stay silent.
class AudioDevice {
public:
    // Music is written at this rate: whatever has to be converted loses its last hundredths, and a loop would
    // stumble.
    static constexpr int SampleRate = 32000;

    static void Open();

    // The number of this sound, or 0 when none can start. Once the sound has ended, its number means nothing.
    static int Start(const AudioClip& clip, bool loop, float volume);
    static void SetVolume(int sound, float volume);
    static void SetPaused(int sound, bool paused);
    static void Stop(int sound);
};

}  // namespace engine
