#pragma once

#include <memory>

namespace engine {

// Tears all singletons down, the youngest first. Every test begins with it, and the game ends with it.
void DropAllSingletons();
// For a value that has to be a plain static: `reset` runs when the singletons are next dropped. Call it where
// the value is changed.
void ResetWithSingletons(void (*reset)());

// Base of classes of which the game has one: `class CDataManager : public engine::Singleton<CDataManager>`.
template <class T>
class Singleton {
public:
    // Creates it on first use.
    static T* Instance() {
        if (!Slot()) Set(std::make_unique<T>());
        return Slot();
    }
    // The one there is, or none.
    static T* Existing() { return Slot(); }
    // The next use starts afresh.
    static void Drop();

protected:
    // For those that exist only for a while: somebody else decides when.
    static void Set(std::unique_ptr<T> instance);

private:
    static T*& Slot() {
        static T* instance = nullptr;
        return instance;
    }
};

namespace internal {
void RememberSingleton(void (*drop)());
void ForgetSingleton(void (*drop)());
}  // namespace internal

template <class T>
void Singleton<T>::Set(std::unique_ptr<T> instance) {
    Drop();
    if (!instance) return;
    Slot() = instance.release();
    internal::RememberSingleton(&Singleton::Drop);
}

template <class T>
void Singleton<T>::Drop() {
    if (!Slot()) return;
    internal::ForgetSingleton(&Singleton::Drop);
    const std::unique_ptr<T> instance(Slot());
    Slot() = nullptr;
}

}  // namespace engine
