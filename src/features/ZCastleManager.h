#pragma once

#include "engine/Singleton.h"

#include <cstdint>

// Who holds each castle, and who held it before. Times are server milliseconds.
class ZCastleManager : public engine::Singleton<ZCastleManager> {
public:
    // These change only the records that are there.
    void SetCastleOwnerEndTime(int nodeID, int64_t endTime);
    void SetCastleOwnerUpdateTime(int nodeID, int64_t updateTime);
    void SetCastleNodeHistoryUpdateTime(int nodeID, int64_t updateTime);
};
