/*
 * Plays effects and voices, flat or at a place in the world, and holds the channels that the music
 * shares. A channel joins clips by name with a list of sources. Calls with a path load the clip
 * first and then play it by name; calls with only a name need it loaded already and give null
 * otherwise. Flat sounds use sources on the manager's own object, while sounds in the world borrow
 * objects from a pool common to effects, voices and 3D music. Each frame moves the music and the
 * fading sounds on.
 */
#include "presentation/audio/CAudioManager.h"

#include "battle/entities/CEntity.h"
#include "battle/entities/ZEntityControllerInterface.h"
#include "data/CDlcUtility.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "match/replay/CReplayManager.h"
#include "presentation/audio/AudioSources.h"
#include "presentation/pools/CPoolerManager.h"

using engine::AudioClip;
using engine::AudioSource;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int SourcesAtStart = 10;
constexpr uint16_t ImportantWeight = 1;
constexpr float FullVolumeDistance = 1;
constexpr float SilentDistance = 750;

bool IsSoundMuted() { return CUserCache::GetMuteSound() == 1; }

}  // namespace

CAudioManager* CAudioManager::Instance() { return engine::OnlyComponent<CAudioManager>("CAudioManager"); }
CAudioManager* CAudioManager::Existing() { return engine::ExistingComponent<CAudioManager>(); }

void CAudioManager::DestroyInstance() {
    if (const CAudioManager* manager = Existing()) manager->Owner()->Destroy();
}

void CAudioManager::Created() {
    // Both go into the music channel's list as well, so that pausing, muting and volume reach the
    // opening and the loop together.
    m_pMusic2DFirstAudioSource = AddSource(mMusic);
    m_pMusic2DLoopAudioSource = AddSource(mMusic);
    for (int count = 0; count < SourcesAtStart; ++count) {
        AddSource(mEffects);
        AddSource(mVoices);
    }
}

void CAudioManager::FrameStep(float) {
    // Sound goes on in real time, also while the game stands still.
    Music2DUpdate(engine::Frame::RealSeconds());
    Voice3DUpdateFadeOut(engine::Frame::RealSeconds());
}

AudioClip* CAudioManager::Channel::Load(std::string_view path, std::string_view name) {
    // Music without an opening or without a loop passes an empty name, which gives no clip and
    // needs no lookup.
    if (name.empty()) return nullptr;
    // The name alone decides: once a clip is loaded, the same name with another path gives that
    // clip again.
    if (AudioClip* loaded = Find(name)) return loaded;
    while (path.ends_with('/')) path.remove_suffix(1);
    // Closing slashes have been cut off the path, so "Sounds/UI//" and "Click" become
    // "Sounds/UI/Click".
    auto* clip = CDlcUtility::GetPrefab<AudioClip>(engine::Format("{0}/{1}", path, name));
    // Stored under the clip's own name. Find meets it again only if the name that callers use is
    // the same.
    if (clip) clips[clip->Name()] = clip;
    return clip;
}

AudioClip* CAudioManager::Channel::Find(std::string_view name) const {
    const auto found = clips.find(name);
    return found == clips.end() ? nullptr : found->second.Get();
}

AudioClip* CAudioManager::LoadSFXClip(std::string_view path, std::string_view soundFile) {
    // With the sound muted, this null is what keeps the effect calls with a path silent. Voices
    // are held back later, in PlayVoice2D and PlayVoice3D, so their clips are loaded even then.
    return IsSoundMuted() ? nullptr : mEffects.Load(path, soundFile);
}

AudioClip* CAudioManager::LoadVoiceClip(std::string_view path, std::string_view soundFile) {
    return mVoices.Load(path, soundFile);
}

AudioSource* CAudioManager::AddSource(Channel& channel) {
    return channel.sources.emplace_back(Owner()->Add<AudioSource>()).Get();
}

AudioSource* CAudioManager::FreeSource(Channel& channel) {
    const auto free = std::ranges::find_if(channel.sources,
                                           [](const auto& source) { return source && source->HasStopped(); });
    // The list grows when all are busy: with ten effects sounding, the eleventh adds a source,
    // which stays for later use until the channel is cleared.
    return free != channel.sources.end() ? free->Get() : AddSource(channel);
}

AudioSource* CAudioManager::Play2D(Channel& channel, std::string_view name, bool loop) {
    AudioClip* clip = channel.Find(name);
    if (!clip) return nullptr;
    AudioSource* source = FreeSource(channel);
    AudioSources::Start(*source, channel.group, clip, loop, 0);
    return source;
}

AudioSource* CAudioManager::Play3D(const Channel& channel, std::string_view name, Vector3 position,
                                   SceneObject* follows, bool loop, float delay) {
    AudioClip* clip = channel.Find(name);
    if (!clip) return nullptr;
    CPoolerManager* pools = CPoolerManager::Instance();
    // An object to follow takes precedence, and the position is then ignored. That is why callers
    // with an object can pass an empty Vector3.
    AudioSource* source = AudioSources::Of(follows ? pools->UseAudio3D(follows, AudioSources::Pool)
                                                   : pools->UseAudio3D(position, AudioSources::Pool));
    if (!source) return nullptr;
    // Set on each use, because the pool's objects serve every channel.
    source->nearDistance = FullVolumeDistance;
    source->farDistance = SilentDistance;
    AudioSources::Start(*source, channel.group, clip, loop, delay);
    return source;
}

AudioSource* CAudioManager::PlaySFX2D(std::string_view path, std::string_view soundFile, bool isLoop) {
    return LoadSFXClip(path, soundFile) ? PlaySFX2D(soundFile, isLoop) : nullptr;
}

AudioSource* CAudioManager::PlaySFX2D(std::string_view name, bool loop) {
    return Play2D(mEffects, name, loop);
}

AudioSource* CAudioManager::PlaySFX3D(std::string_view path, std::string_view soundFile, Vector3 position,
                                      bool isLoop) {
    // The replay is told before the mute setting is looked at, so it learns of the effect even
    // when this player hears nothing.
    CReplayManager::Instance()->OnPlaySFX(position, path, soundFile);
    return LoadSFXClip(path, soundFile) ? PlaySFX3D(soundFile, position, nullptr, isLoop) : nullptr;
}

AudioSource* CAudioManager::PlaySFX3D(std::string_view path, std::string_view soundFile, SceneObject* transf,
                                      bool isLoop) {
    const auto* controller = transf ? transf->Get<ZEntityControllerInterface>() : nullptr;
    if (const CEntity* entity = controller ? controller->GetEntity() : nullptr) {
        // The entity is named by its UDID instead of by its scene object. An effect on an object
        // that belongs to no entity is not reported.
        CReplayManager::Instance()->OnPlaySFXTransform(entity->UDID(), path, soundFile, isLoop);
    }
    return LoadSFXClip(path, soundFile) ? PlaySFX3D(soundFile, Vector3(), transf, isLoop) : nullptr;
}

AudioSource* CAudioManager::PlaySFX3D(std::string_view name, Vector3 position, SceneObject* transf,
                                      bool isLoop) {
    return Play3D(mEffects, name, position, transf, isLoop);
}

AudioSource* CAudioManager::PlayVoice2D(std::string_view path, std::string_view soundFile, bool isLoop) {
    // The result isn't needed, since the next call finds the clip by name and gives null if
    // loading failed.
    LoadVoiceClip(path, soundFile);
    return PlayVoice2D(soundFile, isLoop);
}

AudioSource* CAudioManager::PlayVoice2D(std::string_view name, bool loop) {
    return IsSoundMuted() ? nullptr : Play2D(mVoices, name, loop);
}

AudioSource* CAudioManager::PlayVoice3D(std::string_view path, std::string_view soundFile, Vector3 position,
                                        bool isLoop, uint16_t nWeight) {
    CReplayManager::Instance()->OnPlayVoice(position, path, soundFile);
    const bool isImportant = nWeight == ImportantWeight;
    const AudioSource* speaking = AudioSources::Of(mImportantVoice);
    // While an important voice speaks, one of any other weight is dropped, not queued. The replay
    // has been told of it by then.
    if (!isImportant && speaking && speaking->IsPlaying()) return nullptr;
    // Has to come before the new voice starts. The fade takes all objects in use at this moment,
    // and would otherwise take the new voice too.
    if (isImportant) FadeOutVoice3D();
    LoadVoiceClip(path, soundFile);
    AudioSource* source = PlayVoice3D(soundFile, position, nullptr, isLoop);
    // If the voice could not start, the field becomes empty and holds back no later voice.
    if (isImportant) mImportantVoice = source ? source->Owner() : nullptr;
    return source;
}

AudioSource* CAudioManager::PlayVoice3D(std::string_view path, std::string_view soundFile,
                                        SceneObject* transf, bool isLoop) {
    LoadVoiceClip(path, soundFile);
    return PlayVoice3D(soundFile, Vector3(), transf, isLoop);
}

AudioSource* CAudioManager::PlayVoice3D(std::string_view name, Vector3 position, SceneObject* transf,
                                        bool isLoop) {
    return IsSoundMuted() ? nullptr : Play3D(mVoices, name, position, transf, isLoop);
}

// Takes everything in use in the pool, effects and 3D music included. The new list replaces the
// old one; sounds from an earlier fade go on fading if they are still in use.
void CAudioManager::FadeOutVoice3D() { mFadingOut = AudioSources::SoundingObjects(); }

void CAudioManager::Voice3DUpdateFadeOut(float dt) {
    // Clears out objects that are gone or silent first, so the loop below can use each source
    // without asking. A volume below zero counts as silent, because the last step can pass it.
    std::erase_if(mFadingOut, [](const auto& object) {
        const AudioSource* source = AudioSources::Of(object);
        return !source || source->Volume() <= 0;
    });
    for (const auto& object : mFadingOut) {
        AudioSource* source = AudioSources::Of(object);
        // The volume falls by 1 per second, so a sound at full volume takes one second and one at
        // 0.5 takes half of that.
        source->SetVolume(source->Volume() - dt);
    }
}

void CAudioManager::StopAllSFX2D() { AudioSources(mEffects.sources).Stop(); }
void CAudioManager::PauseAllSFX2D() { AudioSources(mEffects.sources).Pause(); }
void CAudioManager::ResumeAllSFX2D() { AudioSources(mEffects.sources).Resume(); }
void CAudioManager::MuteAllSFX2D(bool value) { AudioSources(mEffects.sources).Mute(value); }
void CAudioManager::SetVolumeAllSFX2D(float value) { AudioSources(mEffects.sources).SetVolume(value); }

void CAudioManager::StopAllVoice2D() { AudioSources(mVoices.sources).Stop(); }
void CAudioManager::PauseAllVoice2D() { AudioSources(mVoices.sources).Pause(); }
void CAudioManager::ResumeAllVoice2D() { AudioSources(mVoices.sources).Resume(); }
void CAudioManager::MuteAllVoice2D(bool value) { AudioSources(mVoices.sources).Mute(value); }
void CAudioManager::SetVolumeAllVoice2D(float value) { AudioSources(mVoices.sources).SetVolume(value); }

// These five act on the whole pool, the free objects too, and so also reach voices and music in
// the world.
void CAudioManager::StopAllSFX3D() { AudioSources::InTheWorld().Stop(); }
void CAudioManager::PauseAllSFX3D() { AudioSources::InTheWorld().Pause(); }
void CAudioManager::ResumeAllSFX3D() { AudioSources::InTheWorld().Resume(); }
void CAudioManager::MuteAllSFX3D(bool value) { AudioSources::InTheWorld().Mute(value); }
void CAudioManager::SetVolumeAllSFX3D(float value) { AudioSources::InTheWorld().SetVolume(value); }

void CAudioManager::Clear(Channel& channel) {
    channel.clips.clear();
    // The channel has let go of its sources before the first is destroyed. FreeSource adds new
    // ones when the next sound is played.
    for (const auto& source : std::exchange(channel.sources, {})) {
        if (source) source->Destroy();
    }
    // Sounds in the world are not listed by channel, so clearing one channel ends those of the
    // others as well.
    for (const auto& object : AudioSources::SoundingObjects()) object->Destroy();
}

void CAudioManager::OnActionpharseEnd() {
    // Music loses only its clips here. Its two sources have to stay, because Music2DUpdate uses
    // them without asking whether they exist.
    ClearAllMusicClip();
    ClearAllSFXClip();
    ClearAllVoiceClip();
}

void CAudioManager::InvokeAudioEvent(std::string_view name, std::string_view value) {
    // A name without an entry is passed over silently.
    const auto found = m_pDictionaryEvent.find(name);
    if (found != m_pDictionaryEvent.end()) found->second.Raise(value);
}
