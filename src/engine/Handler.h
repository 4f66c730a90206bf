#pragma once

#include "engine/Object.h"

#include <cstring>
#include <memory>
#include <tuple>

namespace engine {

// An owner and one of its operations, without their types: what events and callbacks keep.
struct Handler {
    struct Operation {
        unsigned char bytes[16] = {};
        bool operator==(const Operation&) const = default;
    };

    LifeRef life;
    bool free = false;  // a plain function, which has no owner that could be gone
    void* owner = nullptr;
    void (*invoke)(const Handler& self, void* arguments) = nullptr;
    Operation operation;
    std::shared_ptr<void> function;  // a lambda

    bool Ready() const { return invoke && (free || life.Alive()); }
    // The same owner and operation. A lambda equals only its own copies.
    bool operator==(const Handler& other) const {
        return life == other.life && operation == other.operation && function == other.function;
    }
};

// An ordered list of handlers: all of an event that does not depend on its arguments.
class HandlerList {
public:
    HandlerList() = default;
    HandlerList(const HandlerList&) {}
    HandlerList& operator=(const HandlerList&) { return *this; }
    ~HandlerList() { Clear(); }

    void Add(Handler handler);
    void RemoveLast(const Handler& equal);
    void RemoveAll(const LifeRef& owner);
    void Clear();
    bool Any() const;
    void Raise(void* arguments) const;

private:
    struct Block;
    Block& Writable();

    Block* mBlock = nullptr;
};

// Makes handlers that are called with the arguments `Args`.
template <class... Args>
struct HandlerOf {
    using Arguments = std::tuple<Args&...>;

    template <class T, class Operation>
    requires std::is_member_function_pointer_v<Operation>
    static Handler Make(T* owner, Operation operation) {
        static_assert(sizeof operation <= sizeof(Handler::Operation));
        Handler handler{.life = owner->Watch(), .owner = owner};
        std::memcpy(handler.operation.bytes, &operation, sizeof operation);
        handler.invoke = [](const Handler& self, void* arguments) {
            Operation call;
            std::memcpy(&call, self.operation.bytes, sizeof call);
            std::apply([&](Args&... values) { (static_cast<T*>(self.owner)->*call)(values...); },
                       *static_cast<Arguments*>(arguments));
        };
        return handler;
    }

    template <class T, class Function>
    requires std::is_invocable_v<Function&, Args&...>
    static Handler Make(T* owner, Function function) {
        Handler handler{.life = owner->Watch()};
        handler.function = std::make_shared<Function>(std::move(function));
        handler.invoke = [](const Handler& self, void* arguments) {
            std::apply(*static_cast<Function*>(self.function.get()), *static_cast<Arguments*>(arguments));
        };
        return handler;
    }

    static Handler Make(void (*function)(Args...)) {
        Handler handler{.free = true};
        std::memcpy(handler.operation.bytes, &function, sizeof function);
        handler.invoke = [](const Handler& self, void* arguments) {
            void (*call)(Args...);
            std::memcpy(&call, self.operation.bytes, sizeof call);
            std::apply(call, *static_cast<Arguments*>(arguments));
        };
        return handler;
    }
};

}  // namespace engine
