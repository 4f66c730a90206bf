#include "session/library/ConnectionFollower.h"

#include "core/ZLog.h"
#include "engine/Enum.h"

namespace ZClientV2 {

using namespace ZCore;

void ConnectionFollower::Created() {
    ZServerConnector::GetInstance()->OnStateChange.Add(this, [this](ConnectorState state) {
        ZLog::Log(ZLog::LOG_FUNCTION, "{0}_OnStateChange {1}", mLogTag, engine::EnumName(state));
        _OnStateChange(state);
    });
}

}  // namespace ZClientV2
