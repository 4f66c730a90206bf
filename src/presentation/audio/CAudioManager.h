#pragma once

#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

// Plays music, sound effects and voices: in 2D, or from a place of the world. Clips are named by a folder and
// a bare name, and stay loaded until a battle ends. A play answers its source, or none when nothing sounds.
//
// The player's own volumes and mutes (CUserCache) act on the groups "Music", "SFX" and "Voice". What is set
// here comes on top of them: a volume of 1 is as loud as the player likes it, and unmuting gives back what
// the player chose.
class CAudioManager : public engine::Component {
public:
    using AudioClip = engine::AudioClip;
    using AudioSource = engine::AudioSource;
    using StringAudioEvent = engine::Event<std::string_view>;

    CAudioManager();
    ~CAudioManager() override;
    static CAudioManager* Instance();
    static CAudioManager* Existing();
    static void DestroyInstance();

    // Sound effects. Those in the world are recorded for replays, also while the sound is off.
    AudioSource* PlaySFX2D(std::string_view path, std::string_view soundFile, bool isLoop);
    AudioSource* PlaySFX3D(std::string_view path, std::string_view soundFile, engine::Vector3 position,
                           bool isLoop);
    AudioSource* PlaySFX3D(std::string_view path, std::string_view soundFile, engine::SceneObject* transf,
                           bool isLoop);
    // One that is loaded already. Without an object to follow it stays at the position.
    AudioSource* PlaySFX2D(std::string_view name, bool loop);
    AudioSource* PlaySFX3D(std::string_view name, engine::Vector3 position, engine::SceneObject* transf,
                           bool isLoop);

    // Voices. One of weight 1 fades everything else in the world out, and no other speaks until it has ended.
    AudioSource* PlayVoice2D(std::string_view path, std::string_view soundFile, bool isLoop);
    AudioSource* PlayVoice3D(std::string_view path, std::string_view soundFile, engine::Vector3 position,
                             bool isLoop, uint16_t nWeight);
    AudioSource* PlayVoice3D(std::string_view path, std::string_view soundFile, engine::SceneObject* transf,
                             bool isLoop);
    AudioSource* PlayVoice2D(std::string_view name, bool loop);
    AudioSource* PlayVoice3D(std::string_view name, engine::Vector3 position, engine::SceneObject* transf,
                             bool isLoop);
    void FadeOutVoice3D();

    // Music: an introduction that plays once and a clip that repeats behind it; either name may be empty. The
    // piece before it fades out first. Asking for the piece that plays changes nothing, and of several that
    // are asked for meanwhile the last one plays.
    void PlayMusic2D(std::string_view pathOfFirstClip, std::string_view nameOfFirstClip,
                     std::string_view pathOfLoopClip, std::string_view nameOfLoopClip);
    // Ends the piece that plays; the one that waits comes next.
    void StopMusic2D(bool isFadeOut);
    // The two sources themselves, whatever was asked for.
    void PlayMusic2D(AudioClip* firstClip, AudioClip* loopClip);
    void StopMusic2D();
    void PauseMusic2D();
    void ResumeMusic2D();
    void MuteMusic2D(bool value);
    void SetVolumeMusic2D(float value);

    // One loaded piece at a time from a place of the world.
    void PlayMusic3D(std::string_view name, engine::SceneObject* trans, engine::Vector3 position, bool loop);
    void PlayMusic3DDelayed(std::string_view name, engine::SceneObject* trans, engine::Vector3 position,
                            float time, bool loop);
    void StopMusic3D();
    void PauseMusic3D();
    void ResumeMusic3D();
    void MuteMusic3D(bool value);
    void SetVolumeMusic3D(float value);

    // Whole channels. Effects and voices in the world share their sources, so either reaches both.
    void StopAllSFX2D();
    void PauseAllSFX2D();
    void ResumeAllSFX2D();
    void MuteAllSFX2D(bool value);
    void SetVolumeAllSFX2D(float value);
    void StopAllVoice2D();
    void PauseAllVoice2D();
    void ResumeAllVoice2D();
    void MuteAllVoice2D(bool value);
    void SetVolumeAllVoice2D(float value);
    void StopAllSFX3D();
    void PauseAllSFX3D();
    void ResumeAllSFX3D();
    void MuteAllSFX3D(bool value);
    void SetVolumeAllSFX3D(float value);
    void StopAllVoice3D() { StopAllSFX3D(); }
    void PauseAllVoice3D() { PauseAllSFX3D(); }
    void ResumeAllVoice3D() { ResumeAllSFX3D(); }
    void MuteAllVoice3D(bool value) { MuteAllSFX3D(value); }
    void SetVolumeAllVoice3D(float value) { SetVolumeAllSFX3D(value); }

    // Effects are not loaded while the sound is off.
    AudioClip* LoadSFXClip(std::string_view path, std::string_view soundFile);
    AudioClip* LoadVoiceClip(std::string_view path, std::string_view soundFile);
    AudioClip* LoadMusicClip(std::string_view path, std::string_view musicFile);
    AudioClip* FindSfxObjectByName(std::string_view name) const { return mEffects.Find(name); }
    AudioClip* FindVoiceObjectByName(std::string_view name) const { return mVoices.Find(name); }
    AudioClip* FindMusicObjectByName(std::string_view name) const { return mMusic.Find(name); }
    // Forget their clips; the last two also silence their channel and all that sounds in the world.
    void ClearAllMusicClip();
    void ClearAllSFXClip() { Clear(mEffects); }
    void ClearAllVoiceClip() { Clear(mVoices); }
    // All three, when a battle is left.
    void OnActionpharseEnd();

    // Events by name, such as "SfxClick" with the name of a button's sound.
    template <class T, class Operation>
    void AddAudioEvent(const std::string& name, T* owner, Operation action) {
        m_pDictionaryEvent[name].Add(owner, action);
    }
    template <class T, class Operation>
    void RemoveAudioEvent(const std::string& name, T* owner, Operation action) {
        m_pDictionaryEvent[name].Remove(owner, action);
    }
    void InvokeAudioEvent(std::string_view name, std::string_view value);

protected:
    void Created() override;
    void FrameStep(float seconds) override;

private:
    struct MusicRequest;
    enum class EStep : uint8_t { Idle, FadeIn, Playing, FadeOut, Finish };

    // A kind of sound: its group, the clips that are loaded, and the sources that play them in 2D.
    struct Channel {
        AudioClip* Load(std::string_view path, std::string_view name);
        AudioClip* Find(std::string_view name) const;

        const char* group;
        std::map<std::string, engine::Ref<AudioClip>, std::less<>> clips;
        std::vector<engine::Ref<AudioSource>> sources;
    };

    AudioSource* AddSource(Channel& channel);
    AudioSource* FreeSource(Channel& channel);
    AudioSource* Play2D(Channel& channel, std::string_view name, bool loop);
    AudioSource* Play3D(const Channel& channel, std::string_view name, engine::Vector3 position,
                        engine::SceneObject* follows, bool loop, float delay = 0);
    void Clear(Channel& channel);
    void Music2DUpdate(float dt);
    void Voice3DUpdateFadeOut(float dt);

    Channel mMusic{"Music"};
    Channel mEffects{"SFX"};
    Channel mVoices{"Voice"};
    engine::Ref<AudioSource> m_pMusic2DFirstAudioSource, m_pMusic2DLoopAudioSource;
    std::vector<MusicRequest> m_lsMusicRequest;
    EStep m_eStep = EStep::Idle;  // of the first request
    std::map<std::string, StringAudioEvent, std::less<>> m_pDictionaryEvent;

    // Pooled sounds. These handles end with their sound, so they never reach the next one of that source.
    engine::Ref<engine::SceneObject> mMusic3D;
    engine::Ref<engine::SceneObject> mImportantVoice;
    std::vector<engine::Ref<engine::SceneObject>> mFadingOut;
};
