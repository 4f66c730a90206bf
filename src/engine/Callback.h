#pragma once

#include "engine/Handler.h"

namespace engine {

// A completion handed to a request: an owner and an operation or a lambda, or a plain function. It may run
// inside the call that took it, later, or never; when its owner is gone, calling it does nothing.
//
// An owner that is held by shared_ptr (it derives from std::enable_shared_from_this) lives on until the
// callback has run or is dropped. Callbacks compare equal by owner and operation.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class T, class Operation>
    Callback(T* owner, Operation operation) : mHandler(HandlerOf<Args...>::Make(owner, operation)) {
        if constexpr (requires { owner->weak_from_this(); }) mKept = owner->weak_from_this().lock();
    }
    Callback(void (*function)(Args...)) : mHandler(HandlerOf<Args...>::Make(function)) {}

    // The same callback, without keeping its owner alive: for jobs that repeat.
    Callback Weak() const {
        Callback weak = *this;
        weak.mKept = nullptr;
        return weak;
    }

    // Whether calling it would do anything.
    explicit operator bool() const { return mHandler.Ready(); }

    void operator()(Args... args) const {
        if (!mHandler.Ready()) return;
        const Callback running = *this;  // it may drop itself meanwhile
        mKept = nullptr;
        std::tuple<Args&...> arguments(args...);
        running.mHandler.invoke(running.mHandler, &arguments);
    }

    bool operator==(const Callback& other) const { return mHandler == other.mHandler; }

private:
    Handler mHandler;
    mutable std::shared_ptr<const void> mKept;  // the owner, until it has run
};

}  // namespace engine
