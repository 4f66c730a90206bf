#pragma once

#include <cstddef>
#include <vector>

namespace ZCore {

// Base of what a ZObjectPool holds. A class that has to clear or fill its own fields brings its own Reset and
// Recycle, which call these.
class ZPoolableObject {
public:
    bool CanRecycle = true;  // free to be handed out

    void Reset() { CanRecycle = true; }
    void Recycle() { CanRecycle = false; }
};

// A fixed number of reusable objects.
template <class T>
class ZObjectPool {
public:
    explicit ZObjectPool(int size = 100) : m_MaxSize(size) { Init(); }

    // Begins anew, with new objects.
    void Init() { m_ObjectPool = std::vector<T>(static_cast<size_t>(m_MaxSize)); }
    // The first free object, recycled with the arguments; none when all are in use.
    template <class... Args>
    T* Create(const Args&... args) {
        for (T& object : m_ObjectPool) {
            if (!object.CanRecycle) continue;
            object.Recycle(args...);
            return &object;
        }
        return nullptr;
    }
    // Ignores objects from elsewhere.
    void Destroy(const T* obj) {
        for (T& object : m_ObjectPool) {
            if (&object == obj) object.Reset();
        }
    }
    void Clear() {
        for (T& object : m_ObjectPool) object.Reset();
    }

private:
    int m_MaxSize;
    std::vector<T> m_ObjectPool;
};

}  // namespace ZCore
