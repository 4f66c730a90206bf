#pragma once

#include "engine/Component.h"

namespace engine {

class Sprite;

// Changes the colours of what the camera on its object sees. The painter knows only grey: it shows that from
// a blend of one half on, and keeps the look-up texture for who set it.
class ColorGrading : public Component {
public:
    Ref<Sprite> lookUpTexture;
    float blendAmount = 0;

    bool IsGray() const { return IsEnabled() && blendAmount >= 0.5f; }
};

}  // namespace engine
