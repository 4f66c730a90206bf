#pragma once

#include "realtime/network/BaseCompoment.h"

#include <cstdint>
#include <map>

namespace ZNetworkLayer {

// Counts what is sent, by the header of the messages. All profilers share their tables, and a new one empties
// them.
class NetworkProfilerCompoment final : public BaseCompoment {
public:
    struct NetworkStatisticalData {
        uint8_t MessageHeader = 0;
        int64_t Count = 0;
        int64_t TotalSize = 0;  // in bytes, as the others
        int64_t MaxSize = 0;
        int64_t MinSize = 9999;
    };

    explicit NetworkProfilerCompoment(bool enable);

    void HandleSendMessage(ZMessageBuffer& message) override;

    bool Enable;
    static inline std::map<uint8_t, NetworkStatisticalData> m_SendDataBase;

private:
    static void _ProcessSend(uint8_t header, int64_t size);
};

}  // namespace ZNetworkLayer
