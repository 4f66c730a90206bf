#pragma once

#include <vector>

namespace ZNetworkLayer {

// Base of what a ZObjectPool holds. A class that has to clear or fill its own fields brings its own Reset and
// Recycle, which call these.
class ZPoolableObject {
public:
    // Whether it is free.
    bool CanRecycle = true;

    void Reset() { CanRecycle = true; }
    void Recycle() { CanRecycle = false; }
};

// A fixed number of reusable objects.
template <class T>
class ZObjectPool {
public:
    explicit ZObjectPool(int size = 100) : mObjectPool(static_cast<size_t>(size)) {}

    // The first free object, recycled with the arguments; none when all are in use.
    template <class... Args>
    T* Create(const Args&... args) {
        for (T& object : mObjectPool) {
            if (!object.CanRecycle) continue;
            object.Recycle(args...);
            return &object;
        }
        return nullptr;
    }
    // Ignores objects from elsewhere.
    void Destroy(const T* object) {
        for (T& pooled : mObjectPool) {
            if (&pooled == object) pooled.Reset();
        }
    }
    void Clear() {
        for (T& object : mObjectPool) object.Reset();
    }

private:
    std::vector<T> mObjectPool;
};

}  // namespace ZNetworkLayer
