#pragma once

#include "engine/assets/Asset.h"

namespace engine {

// A sound. With a loudspeaker it is decoded beside the game, which waits for it only to play it at once.
class AudioClip : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Clip;

    // None when the data is no sound.
    static std::unique_ptr<AudioClip> Decode(std::string name, std::string data);
    ~AudioClip() override;

    float Seconds() const { return mSeconds; }
    // Whether playing it begins at once.
    bool IsDecoded() const;

private:
    friend class AudioDevice;
    struct Samples;
    AudioClip(std::string name, float seconds, std::unique_ptr<Samples> samples);

    const float mSeconds;
    const std::unique_ptr<Samples> mSamples;  // none without a loudspeaker: nobody would hear them
};

}  // namespace engine
