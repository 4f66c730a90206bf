#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <utility>

namespace engine {

// Tells whether an object still exists. Shared by the object and all handles to it; main thread only.
struct Life {
    uint32_t holders = 0;
    bool alive = true;
};

// A counted reference to a Life.
class LifeRef {
public:
    LifeRef() = default;
    explicit LifeRef(Life* life) : mLife(life) { Hold(); }
    LifeRef(const LifeRef& other) : mLife(other.mLife) { Hold(); }
    LifeRef(LifeRef&& other) noexcept : mLife(std::exchange(other.mLife, nullptr)) {}
    LifeRef& operator=(LifeRef other) noexcept {
        std::swap(mLife, other.mLife);
        return *this;
    }
    ~LifeRef() { Release(); }

    explicit operator bool() const { return mLife != nullptr; }
    bool operator==(const LifeRef&) const = default;
    bool Alive() const { return mLife && mLife->alive; }
    bool Shared() const { return mLife && mLife->holders > 1; }
    void End() {
        if (mLife) mLife->alive = false;
    }

private:
    void Hold() {
        if (mLife) ++mLife->holders;
    }
    void Release() {
        if (mLife && --mLife->holders == 0) delete mLife;
    }

    Life* mLife = nullptr;
};

// Base of whatever listens to events or is referred to by others. Costs one pointer until somebody does.
class Object {
public:
    Object() = default;
    Object(const Object&) {}
    Object& operator=(const Object&) { return *this; }

    // The life that handles and handlers watch.
    LifeRef Watch() const;
    // Whether anybody holds a handle to it.
    bool Watched() const { return mLife.Shared(); }

protected:
    ~Object() { mLife.End(); }

    // From now on the object is gone for everybody who holds a handle, or asks for one.
    void Expire();
    // Existing handles read as none, new ones work: for an object that returns to its pool.
    void DropHandles();

private:
    mutable LifeRef mLife;
};

// A weak handle: reads as none once its object is gone.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : mLife(object ? object->Watch() : LifeRef()), mObject(object) {}
    // For an interface that is no Object itself: `owner` tells how long it exists.
    Ref(T* object, const Object& owner) : mLife(owner.Watch()), mObject(object) {}
    Ref(const std::shared_ptr<T>& object) : Ref(object.get()) {}
    template <std::derived_from<T> U>
    Ref(const Ref<U>& other) : mLife(other.mLife), mObject(other.mObject) {}

    T* Get() const { return mLife.Alive() ? mObject : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Ref;

    LifeRef mLife;
    T* mObject = nullptr;
};

}  // namespace engine
