#pragma once

#include <memory>
#include <vector>

namespace ZCore {

// Something that can be used again. A derived class may extend both steps; its Recycle may take arguments.
class ZPoolableObject {
public:
    virtual ~ZPoolableObject() = default;
    virtual void Reset() { CanRecycle = true; }
    void Recycle() { CanRecycle = false; }

    bool CanRecycle = true;  // free to be handed out
};

// A fixed number of objects, made at once.
template <class T>
class ZObjectPool {
public:
    explicit ZObjectPool(int size = 100) : m_MaxSize(size) { Init(); }

    void Init() {
        m_ObjectPool.clear();
        for (int i = 0; i < m_MaxSize; ++i) m_ObjectPool.push_back(std::make_unique<T>());
    }
    // The first free object, or none when all are in use.
    template <class... Args>
    T* Create(Args&&... args) {
        for (const auto& object : m_ObjectPool) {
            if (!object->CanRecycle) continue;
            object->Recycle(std::forward<Args>(args)...);
            return object.get();
        }
        return nullptr;
    }
    // Objects from elsewhere are left alone.
    void Destroy(const T* obj) {
        for (const auto& object : m_ObjectPool) {
            if (object.get() == obj) object->Reset();
        }
    }
    void Clear() {
        for (const auto& object : m_ObjectPool) object->Reset();
    }

private:
    int m_MaxSize;
    std::vector<std::unique_ptr<T>> m_ObjectPool;
};

}  // namespace ZCore
