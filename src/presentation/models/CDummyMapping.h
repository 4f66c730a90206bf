#pragma once

#include "engine/scene/Component.h"
#include "presentation/models/DummyTypes.h"

#include <map>

// The attachment points of a model, found once, when it is added.
class CDummyMapping : public engine::Component {
public:
    // The model itself where it has no such point.
    engine::SceneObject* GetDummy(EDummyType dummyType) const;

protected:
    void Created() override;

private:
    std::map<EDummyType, engine::Ref<engine::SceneObject>> mDummies;
};
