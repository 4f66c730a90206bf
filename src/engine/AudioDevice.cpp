/*
 * Plays and decodes sounds through SDL_mixer. Playing needs deviceOpen, which Open sets and Close
 * clears; decoding needs just a mixer, so MixerReady opens one on SDL's dummy driver when no
 * loudspeaker is open. That choice is made once, at the first clip, so Open must come before it.
 */
#include "engine/AudioDevice.h"

#include "engine/AudioClip.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace engine {

namespace {

// Rate, two channels, two bytes a sample: this must match Mix_OpenAudio below, or the clips'
// lengths come out wrong.
constexpr int BytesPerSecond = 44100 * 2 * 2;
constexpr int ChannelCount = 48;

bool deviceOpen = false;

// Sounds are decoded to the same form with and without a loudspeaker.
bool PrepareMixer(const char* driver) {
    if (driver) SDL_SetHint(SDL_HINT_AUDIODRIVER, driver);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0) {
        Mix_AllocateChannels(ChannelCount);
        return true;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

bool MixerReady() {
    static const bool ready = deviceOpen || PrepareMixer("dummy");
    return ready;
}

int MixVolume(float volume) { return Round(volume * MIX_MAX_VOLUME); }

}  // namespace

void AudioDevice::Open() {
    if (deviceOpen) return;
    deviceOpen = PrepareMixer(nullptr);
    if (!deviceOpen) LogInfo("there is no loudspeaker, so the game is silent");
}

void AudioDevice::Close() {
    // Halts all channels, but the mixer itself stays open, so clips can still be decoded and
    // freed.
    if (std::exchange(deviceOpen, false)) Mix_HaltChannel(-1);
}

int AudioDevice::Start(const AudioClip& clip, bool loop, float volume) {
    if (!deviceOpen) return -1;
    // The mixer picks a free channel, and gives -1 when all 48 are busy, which SetVolume passes
    // over.
    const int channel = Mix_PlayChannel(-1, static_cast<Mix_Chunk*>(clip.mChunk), loop ? -1 : 0);
    SetVolume(channel, volume);
    return channel;
}

void AudioDevice::SetVolume(int channel, float volume) {
    if (deviceOpen && channel >= 0) Mix_Volume(channel, MixVolume(volume));
}

void AudioDevice::SetPaused(int channel, bool paused) {
    if (!deviceOpen || channel < 0) return;
    paused ? Mix_Pause(channel) : Mix_Resume(channel);
}

void AudioDevice::Stop(int channel) {
    if (deviceOpen && channel >= 0) Mix_HaltChannel(channel);
}

std::unique_ptr<AudioClip> AudioClip::Decode(std::string name, std::string_view data) {
    if (!MixerReady()) return nullptr;
    SDL_RWops* file = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
    // The 1 has the mixer close the file, even when decoding fails.
    Mix_Chunk* chunk = Mix_LoadWAV_RW(file, 1);
    if (!chunk) return nullptr;
    // The length counts decoded bytes: 88200 of them last half a second.
    const float seconds = static_cast<float>(chunk->alen) / BytesPerSecond;
    return std::unique_ptr<AudioClip>(new AudioClip(std::move(name), chunk, seconds));
}

AudioClip::AudioClip(std::string name, void* chunk, float seconds)
    : Asset(std::move(name), Kind), mChunk(chunk), mSeconds(seconds) {}

// Frees the channels that play it first.
AudioClip::~AudioClip() { Mix_FreeChunk(static_cast<Mix_Chunk*>(mChunk)); }

}  // namespace engine
