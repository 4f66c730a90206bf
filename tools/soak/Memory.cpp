#include "Memory.h"

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "support/Player.h"

#include <malloc.h>

namespace {

int CountObjects(std::span<engine::SceneObject* const> objects) {
    int count = 0;
    for (const engine::SceneObject* object : objects) count += 1 + CountObjects(object->Children());
    return count;
}

int HeapKilobytes() {
    Player::AwaitOtherThreads();
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<int>((heap.uordblks + heap.hblkhd) / 1024);
}

}  // namespace

Memory::Memory() : kilobytes(HeapKilobytes()), objects(CountObjects(engine::Scene::Roots())) {}
