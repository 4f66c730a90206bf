#pragma once

#include "engine/scene/Component.h"

namespace engine {

namespace internal {
// An object that is gone already, with that component on it. It lasts until the frame ends.
SceneObject* MakeStandIn(std::unique_ptr<Component> component);
void SetShown(SceneObject* object, bool shown);
}  // namespace internal

// A handle to a widget, or its object, that can be used without a test. While the widget is missing or
// destroyed, `->` leads to a stand-in that nobody sees and that remembers nothing.
template <class T = SceneObject>
class Bound : public Ref<T> {
public:
    using Ref<T>::Ref;

    T* operator->() const { return this->Get() ? this->Get() : StandIn(); }
    T& operator*() const { return *operator->(); }
    // None while it is missing.
    operator T*() const { return this->Get(); }
    template <class Other>
    friend bool operator==(const Bound& bound, Other* other) {
        return bound.Get() == other;
    }

    // The object that it is, or stands on.
    Bound<> Owner() const {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return *this;
        } else {
            return this->Get() ? this->Get()->Owner() : nullptr;
        }
    }
    // Shows or hides that object.
    void Show(bool shown = true) const { internal::SetShown(Owner(), shown); }
    void Hide() const { Show(false); }

private:
    static T* StandIn() {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return internal::MakeStandIn(nullptr);
        } else {
            auto made = std::make_unique<T>();
            T* const standIn = made.get();
            internal::MakeStandIn(std::move(made));
            return standIn;
        }
    }
};

}  // namespace engine
