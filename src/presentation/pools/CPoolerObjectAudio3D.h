#pragma once

#include "presentation/pools/CPoolerObject.h"

namespace engine {
class AudioSource;
}

// A sound in the world. It goes back once its source has stopped; a paused one stays.
class CPoolerObjectAudio3D : public CPoolerObject {
public:
    engine::Ref<engine::SceneObject> TransformFollow;

    void Init() override;
    void UpdatePoolerObject() override;
    void SetPositionFollowAudio3D();

private:
    engine::Ref<engine::AudioSource> AudioSourcePooler;
};
