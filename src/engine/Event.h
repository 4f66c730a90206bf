#pragma once

#include "engine/Handler.h"

namespace engine {

// The one multicast event. A handler is an owner and an operation: `event.Add(this, &CPanel::OnClick)`,
// an owner and a lambda, or a plain function.
//
// Handlers run in the order of adding; added twice, called twice. A raise calls every handler that was
// there at its start, unless its owner has died, and survives whatever the handlers do to the event.
template <class... Args>
class Event {
public:
    template <class T, class Operation>
    void Add(T* owner, Operation operation) {
        mHandlers.Add(HandlerOf<Args...>::Make(owner, operation));
    }
    void Add(void (*function)(Args...)) { mHandlers.Add(HandlerOf<Args...>::Make(function)); }

    // Replaces every handler by this one.
    template <class T, class Operation>
    void Set(T* owner, Operation operation) {
        Handler handler = HandlerOf<Args...>::Make(owner, operation);
        mHandlers.Clear();
        mHandlers.Add(std::move(handler));
    }

    // Takes the last equal handler away.
    template <class T, class Operation>
    void Remove(T* owner, Operation operation) {
        mHandlers.RemoveLast(HandlerOf<Args...>::Make(owner, operation));
    }
    void Remove(void (*function)(Args...)) { mHandlers.RemoveLast(HandlerOf<Args...>::Make(function)); }
    // Takes all handlers of this owner away.
    void Remove(const Object* owner) { mHandlers.RemoveAll(owner->Watch()); }
    void Clear() { mHandlers.Clear(); }

    // Whether a handler with a living owner is left.
    bool Any() const { return mHandlers.Any(); }

    void Raise(Args... args) const {
        std::tuple<Args&...> arguments(args...);
        mHandlers.Raise(&arguments);
    }

private:
    HandlerList mHandlers;
};

}  // namespace engine
