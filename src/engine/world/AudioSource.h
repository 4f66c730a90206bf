#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <string_view>

namespace engine {

class AudioClip;

// The loudness of everything that plays in a group such as "Music", "SFX" or "Voice".
struct AudioGroup {
    float volume = 1;  // 0 to 1
    bool mute = false;
};
AudioGroup& AudioGroupNamed(std::string_view name);

// Plays one clip at a time at its object's place, in real time; without a sound device it only lets time
// pass.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    std::string group = "SFX";
    bool loop = false;
    bool mute = false;
    // Full volume up to the first distance from the listener, silence from the second; 0 and 0 is heard
    // everywhere.
    float nearDistance = 0;
    float farDistance = 0;

    float Volume() const { return mVolume; }
    void SetVolume(float volume);

    // From the beginning, after some seconds.
    void Play(float delay = 0);
    // Keeps the time that it has reached.
    void Pause();
    void Resume();
    void Stop();
    // Also while it waits for a delayed start.
    bool IsPlaying() const { return mPlaying; }
    // Neither playing nor paused.
    bool HasStopped() const { return !mPlaying && !mPaused; }
    // 0 when it has stopped or ended.
    float Time() const { return mTime; }

protected:
    void FrameStep(float seconds) override;
    void Disabled() override;

private:
    float Loudness() const;

    float mVolume = 1;
    bool mPlaying = false;
    bool mPaused = false;
    bool mHasBegun = false;  // its delay is over
    int mFrameOfPlay = 0;
    float mDelay = 0;
    float mTime = 0;
    int mSound = 0;  // its number at the sound device, or none
};

}  // namespace engine
