/*
 * Measures the heap with mallinfo2 and counts the objects of the scene, so that two moments can be
 * compared. A Memory holds what is in use once other threads are done and unused assets are
 * released, while MegabytesTaken counts whole arenas.
 */
#include "Memory.h"

#include "engine/assets/Asset.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "support/Player.h"

#include <malloc.h>

namespace {

// Counts the children's children too: a root with two childless children makes 3.
int CountObjects(std::span<engine::SceneObject* const> objects) {
    int count = 0;
    for (const engine::SceneObject* object : objects) count += 1 + CountObjects(object->Children());
    return count;
}

// Without what the next change of scene lets go, like the music of the last battle.
int HeapKilobytes(const Player& player) {
    player.AwaitOtherThreads();
    engine::AssetStore::BuiltIn().ReleaseUnused();
    // Large blocks are mapped outside the arenas, so hblkhd has to be added to the bytes in use.
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<int>((heap.uordblks + heap.hblkhd) / 1024);
}

}  // namespace

int MegabytesTaken() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<int>((heap.arena + heap.hblkhd) >> 20);
}

Memory::Memory(const Player& player)
    : kilobytes(HeapKilobytes(player)), objects(CountObjects(engine::Scene::Roots())) {}
