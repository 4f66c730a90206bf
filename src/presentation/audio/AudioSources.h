#pragma once

#include "engine/Object.h"

#include <string_view>
#include <vector>

namespace engine {
class AudioClip;
class AudioSource;
class SceneObject;
}  // namespace engine

// Several sources that are told the same. Those that are gone are passed over.
class AudioSources {
public:
    // The pool of all that sounds from a place of the world.
    static constexpr std::string_view Pool = "AudioSourcePooler";

    explicit AudioSources(std::vector<engine::Ref<engine::AudioSource>> sources);
    // The one on an object, if there is any.
    explicit AudioSources(const engine::Ref<engine::SceneObject>& object);
    // All of that pool, the free ones too.
    static AudioSources InTheWorld();

    // Those of that pool that are handed out.
    static std::vector<engine::Ref<engine::SceneObject>> SoundingObjects();
    static engine::AudioSource* Of(const engine::Ref<engine::SceneObject>& object);

    // Plays a clip on one source at its full volume, after so many seconds.
    static void Start(engine::AudioSource& source, const char* group, engine::AudioClip* clip, bool loop,
                      float delay);

    void Stop() const;
    void Pause() const;
    void Resume() const;
    void Mute(bool mute) const;
    void SetVolume(float volume) const;

private:
    std::vector<engine::Ref<engine::AudioSource>> mSources;
};
