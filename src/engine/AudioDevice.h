#pragma once

namespace engine {

class AudioClip;

// The loudspeaker. Until a window opens it, every call does nothing.
class AudioDevice {
public:
    static void Open();
    static void Close();

    // A channel, or -1 when there is none.
    static int Start(const AudioClip& clip, bool loop, float volume);
    static void SetVolume(int channel, float volume);
    static void SetPaused(int channel, bool paused);
    static void Stop(int channel);
};

}  // namespace engine
