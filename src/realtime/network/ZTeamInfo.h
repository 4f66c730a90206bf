#pragma once

#include "realtime/network/ZUserInfo.h"

namespace ZNetworkLayer {

// The players of a room who have named the same team.
class ZTeamInfo {
public:
    explicit ZTeamInfo(std::string name);

    const std::string& Name() const { return m_Name; }
    // In the order of their joining.
    const std::vector<ZUser>& Users() const { return m_Data; }
    void AddUser(const ZUser& user);
    void RemoveUser(const ZUser& user);
    void Clear();
    // Adds the connections of all but one, or of all.
    void GetTeamConnectionList(std::vector<ZConnection>& connections,
                               const ZUserInfo* excluded = nullptr) const;

    const engine::Json* GetTeamInfo(std::string_view key) const;
    void SetTeamInfo(std::string_view key, const engine::Json& value);

    engine::JsonObject SerializeToJsonObject(bool isFullSync);
    void DesierializeJsonObject(const engine::JsonObject& data);

private:
    void ListMembers();

    std::string m_Name;
    std::vector<ZUser> m_Data;
    std::shared_ptr<engine::JsonObject> m_TeamInfo;
    std::vector<std::string> m_ChangedKeys;
};

}  // namespace ZNetworkLayer
