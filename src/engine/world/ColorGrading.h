#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Sprite;

// Changes the colours of what the camera on its object sees.
class ColorGrading : public Component {
public:
    Ref<Sprite> lookUpTexture;
    float blendAmount = 0;  // at 0 the texture applies fully, at 1 not at all
    // What applies in its place as it fades away.
    Ref<Sprite> textureBelow;
};

}  // namespace engine
