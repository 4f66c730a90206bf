/*
 * Keeps a list of handlers for each event number and calls them at once through Emit, or later
 * when FlushEmitDelay passes the waiting events to Emit. A handler may itself register,
 * unregister, emit or end the emitter, so mEmitting counts the emissions under way; while it is
 * above zero, a removed handler is only blanked.
 */
#include "core/ZEventEmitter.h"

#include <algorithm>

namespace ZCore {

void ZEventEmitter::Register(int eventName, const Handler& callback) {
    m_EventDB[eventName].push_back(callback.Weak());
}

void ZEventEmitter::UnRegister(int eventName, const Handler& callback) {
    const auto found = m_EventDB.find(eventName);
    if (found == m_EventDB.end()) return;
    std::vector<Handler>& handlers = found->second;
    const auto equal = std::find(handlers.begin(), handlers.end(), callback);
    if (equal == handlers.end()) return;
    // An emission walks the list by position: it must not move now.
    if (mEmitting > 0) {
        *equal = nullptr;
    } else {
        handlers.erase(equal);
    }
}

void ZEventEmitter::Emit(int eventName, const Value& param) {
    const auto found = m_EventDB.find(eventName);
    if (found == m_EventDB.end()) return;
    // A handler may end the emitter's life, or throw.
    struct Emission {
        engine::Ref<ZEventEmitter> emitter;
        // Stays valid when a handler registers for another event, as a std::map does not move its
        // elements.
        std::vector<Handler>& handlers;

        ~Emission() {
            // Once the emitter is gone, so is the list, and neither may be touched. An inner
            // emission leaves the blanks alone because an outer one may still be walking the list.
            if (!emitter || --emitter->mEmitting > 0) return;
            std::erase_if(handlers, [](const Handler& handler) { return !handler; });
        }
    } emission{this, found->second};
    ++mEmitting;
    const size_t count = emission.handlers.size();
    for (size_t i = 0; i < count && emission.emitter; ++i) emission.handlers[i](param);
}

void ZEventEmitter::EmitDelay(int eventName, Value param) {
    // A waiting event keeps its place and takes the new argument: events 1, 2, 1 are delivered as
    // 1, 2.
    for (auto& [waiting, latest] : m_DelayEventList) {
        if (waiting != eventName) continue;
        latest = std::move(param);
        return;
    }
    m_DelayEventList.emplace_back(eventName, std::move(param));
}

void ZEventEmitter::FlushEmitDelay() {
    const engine::Ref<ZEventEmitter> self(this);
    // What is delayed meanwhile waits for the next time.
    for (const auto& [eventName, param] : std::exchange(m_DelayEventList, {})) {
        Emit(eventName, param);
        if (!self) return;
    }
}

}  // namespace ZCore
