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
    std::vector<Handler>& handlers = found->second;
    const engine::Ref<ZEventEmitter> self(this);  // a handler may end its life
    ++mEmitting;
    const size_t count = handlers.size();
    for (size_t i = 0; i < count; ++i) {
        handlers[i](param);
        if (!self) return;
    }
    if (--mEmitting == 0) std::erase_if(handlers, [](const Handler& handler) { return !handler; });
}

void ZEventEmitter::EmitDelay(int eventName, Value param) {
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
