#include "engine/world/AudioSource.h"

#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioDevice.h"
#include "engine/world/Camera.h"

#include <algorithm>

namespace engine {

namespace {

// The player listens where the camera looks at the ground: from the camera itself the whole field is far
// away.
Vector3 PlaceOfEars(const Camera& camera) {
    const Vector3 eye = camera.Owner()->Position();
    const Vector3 forward = camera.Owner()->Forward();
    return eye.y > 0 && forward.y < 0 ? eye + forward * (eye.y / -forward.y) : eye;
}

}  // namespace

AudioGroup& AudioGroupNamed(std::string_view name) {
    static std::map<std::string, AudioGroup, std::less<>> groups;
    const auto found = groups.find(name);
    return found != groups.end() ? found->second : groups[std::string(name)];
}

void AudioSource::SetVolume(float volume) { mVolume = std::clamp(volume, 0.0f, 1.0f); }

void AudioSource::Play(float delay) {
    Stop();
    mPlaying = clip && IsActiveNow();
    mDelay = std::max(delay, 0.0f);
    mFrameOfPlay = Frame::Count();
}

void AudioSource::Pause() {
    if (!std::exchange(mPlaying, false)) return;
    mPaused = true;
    AudioDevice::SetPaused(mSound, true);
}

void AudioSource::Resume() {
    if (!std::exchange(mPaused, false)) return;
    mPlaying = true;
    AudioDevice::SetPaused(mSound, false);
}

void AudioSource::Stop() {
    AudioDevice::Stop(std::exchange(mSound, 0));
    mPlaying = mPaused = mHasBegun = false;
    mDelay = 0;
    mTime = 0;
}

void AudioSource::Disabled() { Stop(); }

void AudioSource::FrameStep(float) {
    if (!mPlaying) return;
    if (!clip) return Stop();
    // The seconds of a frame have passed before anything happens in it.
    float passed = Frame::Count() == mFrameOfPlay ? 0 : Frame::RealSeconds();
    if (mDelay > 0) {
        mDelay -= passed;
        if (mDelay > 0) return;
        passed = -std::exchange(mDelay, 0.0f);
    }
    if (!std::exchange(mHasBegun, true)) mSound = AudioDevice::Start(*clip, loop, Loudness());
    if (mSound != 0) AudioDevice::SetVolume(mSound, Loudness());
    mTime += passed;
    if (mTime < clip->Seconds()) return;
    if (loop && clip->Seconds() > 0) {
        mTime = std::fmod(mTime, clip->Seconds());
        return;
    }
    // The loudspeaker lags behind, so it is left to finish.
    if (!loop) mSound = 0;
    Stop();
}

float AudioSource::Loudness() const {
    const AudioGroup& heard = AudioGroupNamed(group);
    if (mute || heard.mute) return 0;
    const float loudness = mVolume * heard.volume;
    const Camera* listener = farDistance > 0 ? Camera::Main() : nullptr;
    if (!listener) return loudness;
    const float beyondNear = Distance(PlaceOfEars(*listener), Owner()->Position()) - nearDistance;
    const float faded = beyondNear / std::max(farDistance - nearDistance, 0.001f);
    return loudness * (1 - std::clamp(faded, 0.0f, 1.0f));
}

}  // namespace engine
