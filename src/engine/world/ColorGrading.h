#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

// Changes the colours of what the camera on its object sees. Of all look-up textures the painter knows only
// the grey one, whose name ends with "_gray", and shows it wholly or not at all.
class ColorGrading : public Component {
public:
    Ref<Sprite> lookUpTexture;
    float blendAmount = 0;  // at 0 the texture applies fully, at 1 not at all

    bool IsGray() const {
        return IsEnabled() && blendAmount < 0.5f && lookUpTexture && lookUpTexture->Name().ends_with("_gray");
    }
};

}  // namespace engine
