/*
 * Plays background music as a list of requests whose front one moves through Idle, FadeIn,
 * Playing, FadeOut and Finish, at most one step per update. PlayMusic2D only queues a piece and
 * sends the current one into its fade-out; the sources are started and stopped by Music2DUpdate.
 * Except in Idle the list has a front piece, because Finish removes it and returns to Idle
 * together. Music in the world skips the list: one pooled object is remembered in mMusic3D and
 * replaced when another piece is asked for.
 */
#include "presentation/audio/CAudioManager.h"

#include "core/ZTimer.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "presentation/audio/AudioSources.h"

using engine::AudioClip;
using engine::AudioSource;

namespace {

constexpr float FadeInSeconds = 2;
constexpr float FadeOutSeconds = 1;
// How long a piece that repeats plays when nobody asks for another.
constexpr float LoopSeconds = 65535;

void StartMusic(AudioSource& source, AudioClip& clip, bool loop, float delay) {
    source.mute = false;
    AudioSources::Start(source, "Music", &clip, loop, delay);
}

// No clip counts as ready. A request with nothing to play thus passes through the steps and makes
// room for the next one, instead of holding up the list.
bool IsReady(const AudioClip* clip) { return !clip || clip->IsDecoded(); }

// Advances the timer, and tells whether it has run out.
bool RunsOut(ZCore::ZTimer& timer, float dt) {
    timer.Update(dt);
    return timer.IsDone();
}

}  // namespace

// A piece of music that plays, or waits for its turn.
struct CAudioManager::MusicRequest {
    MusicRequest(AudioClip* firstClip, AudioClip* loopClip) : pFirstClip(firstClip), pLoopClip(loopClip) {
        // With a loop the piece plays for 65535 seconds, about 18 hours; without one, for the
        // length of its opening. The play timer runs only in Playing, after the fade-in, so a lone
        // clip of 30 seconds reaches FadeOut after about 32 and is not cut short.
        const float once = firstClip ? firstClip->Seconds() : 0;
        Refresh(loopClip ? LoopSeconds : once, FadeInSeconds, FadeOutSeconds);
    }

    void Refresh(float playTime, float fadeInTime, float fadeOutTime) {
        pPlayTimer.SetCountDown(playTime);
        pFadeInTimer.SetCountDown(fadeInTime);
        pFadeOutTimer.SetCountDown(fadeOutTime);
    }

    engine::Ref<AudioClip> pFirstClip, pLoopClip;
    ZCore::ZTimer pPlayTimer, pFadeInTimer, pFadeOutTimer;
};

CAudioManager::CAudioManager() = default;
CAudioManager::~CAudioManager() = default;

AudioClip* CAudioManager::LoadMusicClip(std::string_view path, std::string_view musicFile) {
    return mMusic.Load(path, musicFile);
}

void CAudioManager::ClearAllMusicClip() { mMusic.clips.clear(); }

void CAudioManager::PlayMusic2D(std::string_view pathOfFirstClip, std::string_view nameOfFirstClip,
                                std::string_view pathOfLoopClip, std::string_view nameOfLoopClip) {
    AudioClip* first = LoadMusicClip(pathOfFirstClip, nameOfFirstClip);
    AudioClip* loop = LoadMusicClip(pathOfLoopClip, nameOfLoopClip);
    // Only the last wish counts: pieces that have not begun make room for it.
    const bool hasBegun = m_eStep != EStep::Idle;
    // The flag counts as 0 or 1 here: the front piece is kept if it has left Idle, and everything
    // behind it is dropped.
    m_lsMusicRequest.erase(m_lsMusicRequest.begin() + hasBegun, m_lsMusicRequest.end());
    const bool goesOn = m_eStep == EStep::FadeIn || m_eStep == EStep::Playing;
    // Asking for the piece that is already playing lets it go on without a restart. One that is
    // fading out doesn't count, so it is queued again and begins anew.
    if (goesOn && first && m_pMusic2DFirstAudioSource->clip == first) return;
    if (goesOn && loop && m_pMusic2DLoopAudioSource->clip == loop) return;
    // In Idle the list is empty by now and this does nothing. Otherwise the new piece waits behind
    // the one that fades out.
    StopMusic2D(true);
    m_lsMusicRequest.emplace_back(first, loop);
}

void CAudioManager::StopMusic2D(bool isFadeOut) {
    // A piece that is fading out already goes on from where it is.
    if (m_lsMusicRequest.empty() || (isFadeOut && m_eStep >= EStep::FadeOut)) return;
    // Nothing falls silent at once, even without a fade: the updates that follow still have to
    // pass through FadeOut and Finish. A piece that is still in Idle goes the same way and is
    // removed without having sounded.
    m_lsMusicRequest.front().Refresh(0, 0, isFadeOut ? FadeOutSeconds : 0);
    m_eStep = EStep::FadeOut;
}

void CAudioManager::Music2DUpdate(float dt) {
    if (m_lsMusicRequest.empty()) return;
    MusicRequest& piece = m_lsMusicRequest.front();
    switch (m_eStep) {
        case EStep::Idle:
            // Otherwise its loop would begin before the opening has ended.
            if (!IsReady(piece.pFirstClip ? piece.pFirstClip.Get() : piece.pLoopClip.Get())) break;
            PlayMusic2D(piece.pFirstClip.Get(), piece.pLoopClip.Get());
            // Starting a source sets its volume to 1, so without this the piece would be heard at
            // full volume until the next update begins the fade.
            SetVolumeMusic2D(0);
            m_eStep = EStep::FadeIn;
            break;
        case EStep::FadeIn:
            // The volume follows the share of the time that has gone: after 0.5 of the 2 seconds
            // it is 0.25.
            if (RunsOut(piece.pFadeInTimer, dt)) m_eStep = EStep::Playing;
            SetVolumeMusic2D(piece.pFadeInTimer.GetPercent());
            break;
        case EStep::Playing:
            if (RunsOut(piece.pPlayTimer, dt)) m_eStep = EStep::FadeOut;
            break;
        case EStep::FadeOut:
            // A piece stopped at volume 0.25 stays there for the first 0.75 seconds of the
            // fade-out, until the falling value drops below it, and then sinks to 0.
            if (RunsOut(piece.pFadeOutTimer, dt)) m_eStep = EStep::Finish;
            // One that was still fading in doesn't grow louder first.
            SetVolumeMusic2D(
                std::min(m_pMusic2DFirstAudioSource->Volume(), 1 - piece.pFadeOutTimer.GetPercent()));
            break;
        case EStep::Finish:
            StopMusic2D();
            // This destroys the request that piece refers to, so piece must not be used after it.
            m_lsMusicRequest.erase(m_lsMusicRequest.begin());
            m_eStep = EStep::Idle;
            break;
    }
}

void CAudioManager::PlayMusic2D(AudioClip* firstClip, AudioClip* loopClip) {
    // The loop is started now too, but delayed by the length of the opening: after one of 12
    // seconds it sets in at second 12.
    if (firstClip) StartMusic(*m_pMusic2DFirstAudioSource, *firstClip, false, 0);
    if (loopClip)
        StartMusic(*m_pMusic2DLoopAudioSource, *loopClip, true, firstClip ? firstClip->Seconds() : 0);
}

void CAudioManager::StopMusic2D() {
    for (const auto& source : mMusic.sources) {
        source->Stop();
        // PlayMusic2D compares these clips with the ones asked for. If the next piece had no
        // opening, the old one would stay on the first source and be taken for playing.
        source->clip = nullptr;
    }
}

void CAudioManager::PauseMusic2D() { AudioSources(mMusic.sources).Pause(); }
void CAudioManager::ResumeMusic2D() { AudioSources(mMusic.sources).Resume(); }
void CAudioManager::MuteMusic2D(bool value) { AudioSources(mMusic.sources).Mute(value); }
void CAudioManager::SetVolumeMusic2D(float value) { AudioSources(mMusic.sources).SetVolume(value); }

void CAudioManager::PlayMusic3D(std::string_view name, engine::SceneObject* trans, engine::Vector3 position,
                                bool loop) {
    AudioSource* playing = AudioSources::Of(mMusic3D);
    if (!playing || !playing->clip || playing->clip->Name() != name) {
        return PlayMusic3DDelayed(name, trans, position, 0, loop);
    }
    // The same piece goes on from where it is, at the place or object it was started with; the new
    // position and object are not used.
    playing->SetVolume(1);
    playing->mute = false;
    playing->loop = loop;
}

void CAudioManager::PlayMusic3DDelayed(std::string_view name, engine::SceneObject* trans,
                                       engine::Vector3 position, float time, bool loop) {
    // Checked before the stop, so that a name that isn't loaded leaves the current music playing.
    if (!mMusic.Find(name)) return;
    StopMusic3D();
    const AudioSource* source = Play3D(mMusic, name, position, trans, loop, time);
    mMusic3D = source ? source->Owner() : nullptr;
}

// The field is emptied as the object is taken out, so later orders find no music to act on.
void CAudioManager::StopMusic3D() { AudioSources(std::exchange(mMusic3D, nullptr)).Stop(); }
void CAudioManager::PauseMusic3D() { AudioSources(mMusic3D).Pause(); }
void CAudioManager::ResumeMusic3D() { AudioSources(mMusic3D).Resume(); }
void CAudioManager::MuteMusic3D(bool value) { AudioSources(mMusic3D).Mute(value); }
void CAudioManager::SetVolumeMusic3D(float value) { AudioSources(mMusic3D).SetVolume(value); }
