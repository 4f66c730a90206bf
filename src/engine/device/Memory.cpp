/*
 * Caps the allocator's limits first, then has a detached thread allocate and zero six 16 MiB
 * blocks, 96 MiB held together, before freeing them into the heap.
 */
#include "engine/device/Memory.h"

#include <malloc.h>

#include <thread>
#include <vector>

namespace engine {

void PrepareMemory() {
    constexpr int LargestBlock = 32 << 20;  // more cannot be kept at once
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, LargestBlock);
    mallopt(M_TRIM_THRESHOLD, -1);
    std::thread([] {
        std::vector<std::vector<char>> blocks;
        // Half the threshold keeps each block in the heap; a mapped one would go back to the
        // system when freed.
        for (int count = 6; count > 0; --count) blocks.emplace_back(LargestBlock / 2);
    }).detach();
}

}  // namespace engine
