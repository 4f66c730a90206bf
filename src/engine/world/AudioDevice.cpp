#include "engine/world/AudioDevice.h"

#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/assets/MediaCheck.h"
#include "engine/world/AudioClip.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fcntl.h>
#include <unistd.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <future>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

namespace engine {

namespace {

constexpr int Stereo = 2;
constexpr int BufferedSamples = 1024;
constexpr int ChannelCount = 48;

bool deviceOpen = false;
// Which sound each channel has played last. Sounds that end leave their channel to others.
std::array<int, ChannelCount> soundOfChannel{};
int lastSound = 0;
// The clips that have begun in one frame.
std::vector<const AudioClip*> justBegun;
int frameOfJustBegun = -1;

// Copies that begin together add up to one that is far too loud.
bool HasJustBegun(const AudioClip& clip) {
    if (std::exchange(frameOfJustBegun, Frame::Count()) != Frame::Count()) justBegun.clear();
    if (std::ranges::find(justBegun, &clip) != justBegun.end()) return true;
    justBegun.push_back(&clip);
    return false;
}

// None when the sound has left its channel.
std::optional<int> ChannelOf(int sound) {
    const auto found = std::find(soundOfChannel.begin(), soundOfChannel.end(), sound);
    if (!deviceOpen || sound == 0 || found == soundOfChannel.end()) return std::nullopt;
    return static_cast<int>(found - soundOfChannel.begin());
}

// Sound libraries write a page of their own when a machine has no loudspeaker.
class HushStandardError {
public:
    HushStandardError() : mKept(dup(STDERR_FILENO)) {
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    HushStandardError(const HushStandardError&) = delete;
    ~HushStandardError() {
        dup2(mKept, STDERR_FILENO);
        close(mKept);
    }

private:
    int mKept;
};

bool PrepareMixer() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
        Mix_OpenAudioDevice(AudioDevice::SampleRate, AUDIO_S16SYS, Stereo, BufferedSamples, nullptr, 0) ==
            0) {
        Mix_AllocateChannels(ChannelCount);
        return true;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// The whole file is there from the beginning.
constexpr ov_callbacks NothingMoreToRead{[](void*, size_t, size_t, void*) -> size_t { return 0; }, nullptr,
                                         nullptr, nullptr};

// None when it is no Vorbis of the loudspeaker's rate.
Mix_Chunk* DecodeVorbis(const std::string& file) {
    OggVorbis_File vorbis;
    if (ov_open_callbacks(nullptr, &vorbis, file.data(), static_cast<long>(file.size()), NothingMoreToRead))
        return nullptr;
    const vorbis_info format = *ov_info(&vorbis, -1);
    std::vector<int16_t> samples;
    if (format.rate == AudioDevice::SampleRate && format.channels <= Stereo) {
        std::array<int16_t, 2048> part;
        int section = 0;
        const auto read = [&] {
            return ov_read(&vorbis, reinterpret_cast<char*>(part.data()), sizeof part,
                           std::endian::native == std::endian::big, sizeof(int16_t), /*sgned=*/1, &section);
        };
        for (long bytes = read(); bytes > 0; bytes = read()) {
            for (const int16_t sample : std::span(part).first(static_cast<size_t>(bytes) / sizeof(int16_t)))
                samples.insert(samples.end(), static_cast<size_t>(Stereo / format.channels), sample);
        }
    }
    ov_clear(&vorbis);
    if (samples.empty()) return nullptr;
    const size_t size = samples.size() * sizeof(int16_t);
    auto* const owned = static_cast<Uint8*>(SDL_malloc(size));
    std::memcpy(owned, samples.data(), size);
    Mix_Chunk* const chunk = Mix_QuickLoad_RAW(owned, static_cast<Uint32>(size));
    chunk->allocated = 1;  // so that it is freed with its samples
    return chunk;
}

// The mixer can decode everything, but is silent meanwhile, which is heard when it is a piece of music. It
// prepares itself for the first sound, so it gets only one at a time.
Mix_Chunk* DecodeSound(const std::string& file) {
    if (Mix_Chunk* const chunk = DecodeVorbis(file)) return chunk;
    static std::mutex oneAtATime;
    const std::lock_guard guard(oneAtATime);
    return Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
}

int MixVolume(float volume) { return Round(volume * MIX_MAX_VOLUME); }

}  // namespace

struct AudioClip::Samples {
    explicit Samples(std::string file)
        : chunk(std::async(std::launch::async, DecodeSound, std::move(file)).share()) {}
    Samples(const Samples&) = delete;
    // Frees the channels that play it first.
    ~Samples() { Mix_FreeChunk(chunk.get()); }

    const std::shared_future<Mix_Chunk*> chunk;
};

void AudioDevice::Open() {
    if (deviceOpen) return;
    {
        const HushStandardError hush;
        deviceOpen = PrepareMixer();
    }
    if (!deviceOpen) LogInfo("there is no loudspeaker, so the game is silent");
}

int AudioDevice::Start(const AudioClip& clip, bool loop, float volume) {
    Mix_Chunk* const chunk = clip.mSamples ? clip.mSamples->chunk.get() : nullptr;
    if (!deviceOpen || !chunk || (!loop && volume > 0 && HasJustBegun(clip))) return 0;
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return 0;
    Mix_Volume(channel, MixVolume(volume));
    Mix_PlayChannel(channel, chunk, loop ? -1 : 0);
    return soundOfChannel[static_cast<size_t>(channel)] = ++lastSound;
}

void AudioDevice::SetVolume(int sound, float volume) {
    if (const std::optional<int> channel = ChannelOf(sound)) Mix_Volume(*channel, MixVolume(volume));
}

void AudioDevice::SetPaused(int sound, bool paused) {
    const std::optional<int> channel = ChannelOf(sound);
    if (!channel) return;
    if (paused) {
        Mix_Pause(*channel);
    } else {
        Mix_Resume(*channel);
    }
}

void AudioDevice::Stop(int sound) {
    if (const std::optional<int> channel = ChannelOf(sound)) Mix_HaltChannel(*channel);
}

std::unique_ptr<AudioClip> AudioClip::Decode(std::string name, std::string data) {
    const std::optional<float> seconds = SecondsOfSound(data);
    if (!seconds) return nullptr;
    std::unique_ptr<Samples> samples;
    if (deviceOpen) samples = std::make_unique<Samples>(std::move(data));
    return std::unique_ptr<AudioClip>(new AudioClip(std::move(name), *seconds, std::move(samples)));
}

AudioClip::AudioClip(std::string name, float seconds, std::unique_ptr<Samples> samples)
    : Asset(std::move(name), Kind), mSeconds(seconds), mSamples(std::move(samples)) {}

AudioClip::~AudioClip() = default;

bool AudioClip::IsDecoded() const {
    return !mSamples || mSamples->chunk.wait_for(std::chrono::seconds::zero()) == std::future_status::ready;
}

}  // namespace engine
