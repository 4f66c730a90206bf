#pragma once

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

// Holds its object in one place, whatever moves it.
class CDontMove final : public engine::Component {
public:
    static void Describe(engine::ClassTable<CDontMove>& table) {
        table.Field("Position", &CDontMove::position).Field("Rotation", &CDontMove::rotate);
    }

    engine::Vector3 position;
    engine::Vector3 rotate;  // about the three axes, in degrees

protected:
    void FrameStep(float /*seconds*/) override {
        Owner()->SetPosition(position);
        Owner()->SetRotation(engine::Quaternion::FromEuler(rotate));
    }
};
