#pragma once

#include "engine/scene/SceneObject.h"

// For components of which the game has one, on an object of its own that survives scene loads:
//
//     CAudioManager* CAudioManager::GetInstance() {
//         return engine::OnlyComponent<CAudioManager>("CAudioManager");
//     }
//     CAudioManager* CAudioManager::Existing() { return engine::ExistingComponent<CAudioManager>(); }
namespace engine {

namespace internal {
template <class T>
Ref<T>& OnlyComponentSlot() {
    static Ref<T> slot;
    return slot;
}
}  // namespace internal

// The one there is, or none.
template <class T>
T* ExistingComponent() {
    return internal::OnlyComponentSlot<T>().Get();
}

// Creates it when there is none. What is created may be a derived class.
template <class T, class Made = T>
T* OnlyComponent(std::string_view object, SceneObject* parent = nullptr) {
    Ref<T>& slot = internal::OnlyComponentSlot<T>();
    if (T* existing = slot.Get()) return existing;
    SceneObject* carrier = SceneObject::Create(std::string(object), parent);
    carrier->SurviveSceneLoads();
    // Known before its created step runs, which may ask for it.
    auto made = std::make_unique<Made>();
    T* const component = made.get();
    slot = component;
    carrier->Attach(std::move(made));
    return component;
}

}  // namespace engine
