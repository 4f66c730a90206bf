/*
 * Gives one order to a group of audio sources, and finds those sources in the pool of sounds that
 * have a place in the world. The constructor drops empty references, and the orders rely on that.
 * CAudioManager builds a new group for each order instead of keeping one, so a source that has
 * gone since the last order is left out of the next.
 */
#include "presentation/audio/AudioSources.h"

#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "presentation/pools/CPooler.h"

using engine::AudioSource;
using engine::Ref;
using engine::SceneObject;

namespace {

const CPooler* FindPool() {
    const CPoolerManager* pools = CPoolerManager::Existing();
    return pools ? pools->Pooler(AudioSources::Pool) : nullptr;
}

}  // namespace

AudioSources::AudioSources(std::vector<Ref<AudioSource>> sources) : mSources(std::move(sources)) {
    // Objects without a source arrive here as null. They are removed once, so that the loops below
    // can use each source without asking.
    std::erase(mSources, nullptr);
}

AudioSources::AudioSources(const Ref<SceneObject>& object)
    : AudioSources(std::vector<Ref<AudioSource>>{Of(object)}) {}

AudioSources AudioSources::InTheWorld() {
    std::vector<Ref<AudioSource>> sources;
    if (const CPooler* pool = FindPool()) {
        for (const auto& object : pool->PoolerFree()) sources.emplace_back(Of(object));
        for (const auto& object : pool->PoolerOccupied()) sources.emplace_back(Of(object));
    }
    return AudioSources(std::move(sources));
}

std::vector<Ref<SceneObject>> AudioSources::SoundingObjects() {
    const CPooler* pool = FindPool();
    // The result is a copy, so a caller can destroy the objects or keep the list while the pool
    // changes its own.
    return pool ? pool->PoolerOccupied() : CPooler::Objects();
}

AudioSource* AudioSources::Of(const Ref<SceneObject>& object) {
    return object ? object->Get<AudioSource>() : nullptr;
}

void AudioSources::Start(AudioSource& source, const char* group, engine::AudioClip* clip, bool loop,
                         float delay) {
    // A reused source still carries the settings of its last sound, so these are set again before
    // Play. The mute flag is left as it is; StartMusic clears it for music.
    source.group = group;
    source.clip = clip;
    source.loop = loop;
    source.SetVolume(1);
    source.Play(delay);
}

void AudioSources::Stop() const {
    for (const auto& source : mSources) source->Stop();
}

void AudioSources::Pause() const {
    for (const auto& source : mSources) source->Pause();
}

void AudioSources::Resume() const {
    for (const auto& source : mSources) source->Resume();
}

void AudioSources::Mute(bool mute) const {
    for (const auto& source : mSources) source->mute = mute;
}

void AudioSources::SetVolume(float volume) const {
    for (const auto& source : mSources) source->SetVolume(volume);
}
