#pragma once

#include "engine/Json.h"
#include "realtime/network/ZReceivedMessage.h"

namespace ZNetworkLayer {

// One player of a room. What the room tells everybody of him is his user data; the server remembers which of
// it has changed.
class ZUserInfo {
public:
    // A client's record has no connection.
    ZUserInfo(ZConnection connection, std::string id, std::string_view name);

    const std::string& ID() const { return m_ID; }
    const ZConnection& Connection() const { return m_Connection; }
    const std::string& Cre() const { return m_creData; }
    void SetCre(std::string credential);

    // None when there is no such key.
    const engine::Json* GetUserData(std::string_view key) const;
    // The same as text; "" without such a key.
    std::string GetUserText(std::string_view key) const;
    void SetUserData(std::string_view key, const engine::Json& value);
    const engine::JsonObject& PlayerInfo() const { return *m_PlayerInfo; }
    // Takes over the data of a player who has come back.
    void RestoreData(const ZUserInfo& other);

    bool IsWaitingRoomReady() const { return IsTrue("ready"); }
    bool IsLoadingComplete() const { return IsTrue("loadingComplete"); }
    std::string GetPlayerName() const { return GetUserText("name"); }
    // The number of an EPVPGameProgression, if there is any.
    std::optional<int> GetGameProgression() const;

    // All of the data, or who he is and what has changed since the last time.
    engine::JsonObject SerializeToJsonObject(bool isFullSync);
    // What the data lacks stays as it was.
    void DesierializeJsonObject(const engine::JsonObject& data);

    int m_Ping = 0;  // in milliseconds
    // When he began to load, in Unix milliseconds. It stays on the server.
    int64_t BeginLoadingTime = 0;

private:
    bool IsTrue(std::string_view key) const;

    std::string m_ID;
    std::string m_creData;
    ZConnection m_Connection;
    std::shared_ptr<engine::JsonObject> m_PlayerInfo;
    std::vector<std::string> m_ChangedKeys;
};

using ZUser = std::shared_ptr<ZUserInfo>;

}  // namespace ZNetworkLayer
