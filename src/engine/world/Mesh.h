#pragma once

#include "engine/Math.h"

#include <array>
#include <memory>
#include <vector>

namespace engine {

class Sprite;

// The triangles of a skin, and how its bones move them.
struct Mesh {
    struct Vertex {
        Vector3 position;
        Vector2 uv;
        std::array<int, 4> bones{};
        std::array<float, 4> weights{};
    };
    // Where a bone stands in the model while it leaves the mesh as it is.
    struct BindPose {
        Vector3 position;
        Quaternion rotation;
    };

    std::vector<Vertex> vertices;
    std::vector<int> triangles;  // three vertices each
    std::vector<BindPose> bindPoses;
    std::shared_ptr<Sprite> atlas;  // the texture that was put together for it, if any
};

}  // namespace engine
