#pragma once

#include "engine/assets/Asset.h"

struct Mix_Chunk;

namespace engine {

// A sound, ready to be played.
class AudioClip : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Clip;

    // None when the data is no sound.
    static std::unique_ptr<AudioClip> Decode(std::string name, std::string_view data);
    ~AudioClip() override;

    float Seconds() const { return mSeconds; }

private:
    friend class AudioDevice;
    AudioClip(std::string name, Mix_Chunk* chunk, float seconds);

    Mix_Chunk* const mChunk;  // none without a loudspeaker: nobody would hear it
    const float mSeconds;
};

}  // namespace engine
