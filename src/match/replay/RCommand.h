#pragma once

#include "core/Value.h"
#include "match/replay/CReplayManager.h"

#include <vector>

namespace ZNetworkLayer {
class ZMessageBuffer;
}

// One thing that happened in a battle, as replays and the messages of a real-time battle tell it.
class CReplayManager::RCommand {
public:
    int ID = -1;  // its place in the recording
    EReplayCommandHeader Header = EReplayCommandHeader::EntityInfo;
    // Bytes, 16- and 32-bit numbers, floats and texts. Once it is recorded, the first is the time.
    std::vector<Value> Args;

    // Header, count, and each argument behind its type.
    void WriteToMessage(ZNetworkLayer::ZMessageBuffer& message) const;
    // False for a message that ends too early.
    bool ReadFromMessage(ZNetworkLayer::ZMessageBuffer& message);
    // The same without the types.
    void WriteToStream(ZNetworkLayer::ZMessageBuffer& stream) const;
    // {"h":25,"d":[1.5,7]}, in ASCII.
    void WriteToJson(std::string& json) const;

    // The replay file: a compressed list of them. Any thread may write one.
    static bool WriteFile(const std::string& path, std::span<const RCommand> commands);
};
