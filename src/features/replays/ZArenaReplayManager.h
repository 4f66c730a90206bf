#pragma once

#include "engine/Callback.h"
#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}

// Moves replays between the device and the server's file service.
class ZArenaReplayManager final : public HubManager {
public:
    // Gets none for a failure.
    using Completion = engine::Callback<const ZClientV2::ZResponse*>;

    // `data` is the Base64 text of the file. The data of the answer is the key of the replay.
    void UploadReplay(const std::string& name, const std::string& data, Completion completion);
};
