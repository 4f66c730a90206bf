#pragma once

#include "engine/world/WorldShape.h"

#include <memory>
#include <vector>

namespace engine {

class Material;
struct Mesh;

// What is seen of a model. Figures draw themselves; a skin that has only a mesh keeps it and shows nothing.
class Skin : public WorldShape {
public:
    Ref<Material> material;
    bool castsShadow = true;
    bool receivesShadow = true;

    std::shared_ptr<const Mesh> mesh;
    std::vector<Ref<SceneObject>> bones;  // in the order in which the mesh counts them
    Ref<SceneObject> rootBone;

    // The first one at or below the model whose object is switched on; none without one.
    static Skin* Of(const SceneObject& model);

    void Paint(Painter&, const Camera&) const override {}
};

}  // namespace engine
