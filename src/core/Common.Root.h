#pragma once

namespace engine {
class SceneObject;
}

namespace ZClientV2::Common {

// The scene object "ZClientV2", below which everything of the server client hangs. Created when there is
// none.
engine::SceneObject* GetRootNode();

}  // namespace ZClientV2::Common
