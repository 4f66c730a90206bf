#pragma once

#include "engine/scene/Component.h"

// For inspection: marks the scene object of an entity.
class CEntityInspector final : public engine::Component {
public:
    engine::SceneObject* GetSceneObject() const { return Owner(); }
};
