#pragma once

#include <cstddef>
#include <new>

namespace ZNetworkLayer {

// An allocator that keeps what is freed for the next object of its kind, so that what comes and goes in every
// step of a battle costs no allocation. Main thread only.
template <class T>
class FreeList {
public:
    using value_type = T;

    FreeList() = default;
    template <class U>
    FreeList(const FreeList<U>&) {}

    T* allocate(size_t count) {
        if (count != 1 || !sFree) {
            const size_t size = BlockSize * count;
            return static_cast<T*>(::operator new(size));
        }
        Block* const block = sFree;
        sFree = block->next;
        return reinterpret_cast<T*>(block);
    }
    void deallocate(T* object, size_t count) {
        if (count != 1) return ::operator delete(object);
        sFree = new (object) Block{sFree};
    }
    template <class U>
    bool operator==(const FreeList<U>&) const {
        return true;
    }

private:
    struct Block {
        Block* next;
    };
    static constexpr size_t BlockSize = sizeof(T) > sizeof(Block) ? sizeof(T) : sizeof(Block);

    static inline Block* sFree = nullptr;
};

}  // namespace ZNetworkLayer
