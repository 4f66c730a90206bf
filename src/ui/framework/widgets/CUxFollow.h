#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

// Keeps its object over another one of the interface, or over one of the world, while that is shown.
class CUxFollow : public engine::Component {
public:
    enum class TypeFollow { TypeUI, Type3D };

    TypeFollow Type = TypeFollow::TypeUI;
    engine::Ref<engine::SceneObject> ObjectUI, Oject3D;
    engine::Ref<engine::Camera> MainCamera, UICamera;  // for one of the world

protected:
    void FrameStep(float seconds) override;

private:
    void FollowInWorld();

    engine::Vector3 lastTargetPos, lastUICameraPos;
};
