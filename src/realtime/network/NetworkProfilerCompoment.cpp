/*
 * Sums up the number and sizes of sent messages in a static table, taking the first byte of each
 * as its header.
 */
#include "realtime/network/NetworkProfilerCompoment.h"

#include "netstate/ZMessageBuffer.h"

#include <algorithm>

namespace ZNetworkLayer {

NetworkProfilerCompoment::NetworkProfilerCompoment(bool enable) : Enable(enable) { m_SendDataBase.clear(); }

void NetworkProfilerCompoment::HandleSendMessage(ZMessageBuffer& message) {
    if (!Enable || message.Bytes().empty()) return;
    _ProcessSend(message.Bytes().front(), static_cast<int64_t>(message.Bytes().size()));
}

void NetworkProfilerCompoment::_ProcessSend(uint8_t header, int64_t size) {
    // The first message of a header creates its entry. Sizes 10 and then 4 give Count 2, TotalSize
    // 14, MinSize 4 and MaxSize 10.
    NetworkStatisticalData& data = m_SendDataBase.try_emplace(header, header).first->second;
    ++data.Count;
    data.TotalSize += size;
    data.MinSize = std::min(data.MinSize, size);
    data.MaxSize = std::max(data.MaxSize, size);
}

}  // namespace ZNetworkLayer
