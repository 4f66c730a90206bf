#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

namespace ZClientV2 {
class ZResponse;
}

// One request for an online configuration, such as "GAME_CONFIG". The device keeps the last copy of each with
// its hash, and the server sends it again only when it has changed. The hub owns these and reuses free ones.
class ZOnlineParam : public engine::Object {
public:
    // "d" of the data is the configuration as a JSON text; "" when there is none. A failure calls nobody.
    using Completion = engine::Callback<const ZClientV2::ZResponse&>;

    // The key that it serves; "" while it is free.
    const std::string& ID() const { return mID; }
    // All who ask for a key before its answer get that answer. Only the Flush of a ZOnlineParam brings it.
    void GetOnlineConfig(std::string id, Completion callback, bool isFlushNow);
    void Flush();
    void Clear();

    // The hashes of the three configurations that come with the profile.
    static void FillLocalConfigHash(engine::JsonObject& configHash);
    // Hands those three to the managers that read them.
    static void DeliverAtLoad(const engine::Json& onlineConfig);

private:
    void _OnServerRequestComplete(bool isAccepted);
    static void Deliver(std::string_view key, const ZClientV2::ZResponse& response);

    std::string mID;
    std::vector<Completion> mCompletions;
};
