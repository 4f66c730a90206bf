#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

// Work that goes on over several frames: a function that returns Routine and waits with co_await.
//
//     Routine CPanel::FadeIn() {
//         co_await Seconds(0.5f);
//         co_await Finished(mRequest);
//     }
class Routine {
public:
    struct promise_type {
        std::function<bool(float)> wait;  // gets the frame's scaled seconds; true when the waiting is over

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { throw; }
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : mHandle(handle) {}
    Routine(Routine&& other) noexcept : mHandle(std::exchange(other.mHandle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(mHandle, other.mHandle);
        return *this;
    }
    ~Routine() {
        if (mHandle) mHandle.destroy();
    }

    // Goes on if what it waits for has come. True when it has ended.
    bool Resume(float seconds);

private:
    Handle mHandle;
};

struct Wait {
    std::function<bool(float)> over;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle) { handle.promise().wait = std::move(over); }
    void await_resume() const {}
};

// Until the next frame.
inline Wait NextFrame() { return {}; }
// Scaled seconds.
Wait Seconds(float seconds);
// Asked once a frame. The condition may capture `this`, references and numbers only: g++ 12 destroys what a
// temporary inside co_await has captured twice.
template <class Condition>
Wait Until(Condition condition) {
    static_assert(std::is_trivially_destructible_v<Condition>);
    return {[condition](float) { return condition(); }};
}
// Until an asynchronous operation has ended, such as a request for an asset or an address.
template <class Operation>
Wait Finished(const std::shared_ptr<Operation>& operation) {
    return {[operation](float) { return operation->Done(); }};
}
template <class Operation>
Wait Finished(std::shared_ptr<Operation>&& operation) = delete;  // the same fault: name it first

}  // namespace engine
