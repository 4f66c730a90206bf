#pragma once

#include "core/Value.h"
#include "engine/Callback.h"

#include <map>
#include <utility>
#include <vector>

namespace ZCore {

// Events that are known by number. Handlers run in the order of registration; one that was taken away is no
// longer called, one that was added is called by the next emission. A copy starts without handlers.
class ZEventEmitter : public engine::Object {
public:
    using Handler = engine::Callback<const Value&>;

    ZEventEmitter() = default;
    ZEventEmitter(const ZEventEmitter& other) : Object(other) {}
    ZEventEmitter& operator=(const ZEventEmitter&) { return *this; }

    // Registered twice, called twice.
    void Register(int eventName, const Handler& callback);
    // Takes the first equal handler away.
    void UnRegister(int eventName, const Handler& callback);
    void Emit(int eventName, const Value& param);

    // Waits for FlushEmitDelay, which delivers only the last argument of each event.
    void EmitDelay(int eventName, Value param);
    void FlushEmitDelay();

private:
    std::map<int, std::vector<Handler>> m_EventDB;
    std::vector<std::pair<int, Value>> m_DelayEventList;
    int mEmitting = 0;
};

}  // namespace ZCore
