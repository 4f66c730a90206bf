/*
 * Keeps a team's members twice: as users for the server to work with, and as a list of their IDs
 * in the JSON that is sent. Changes of membership rebuild that list, while SetTeamInfo also notes
 * its key for the next partial sync.
 */
#include "realtime/network/ZTeamInfo.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

ZTeamInfo::ZTeamInfo(std::string name)
    : m_Name(std::move(name)), m_TeamInfo(std::make_shared<engine::JsonObject>()) {
    SetTeamInfo("_id", engine::Json(m_Name));
    SetTeamInfo("_usrs", engine::JsonArray());
}

void ZTeamInfo::AddUser(const ZUser& user) {
    if (std::ranges::find(m_Data, user) != m_Data.end()) return;
    m_Data.push_back(user);
    ListMembers();
}

void ZTeamInfo::RemoveUser(const ZUser& user) {
    std::erase(m_Data, user);
    ListMembers();
}

void ZTeamInfo::Clear() {
    m_Data.clear();
    ListMembers();
}

// Doesn't note "_usrs" as changed, so a new member list needs a full sync to be sure of going out.
void ZTeamInfo::ListMembers() {
    engine::JsonArray members;
    for (const ZUser& user : m_Data) members.emplace_back(user->ID());
    m_TeamInfo->insert_or_assign("_usrs", std::move(members));
}

void ZTeamInfo::GetTeamConnectionList(std::vector<ZConnection>& connections,
                                      const ZUserInfo* excluded) const {
    for (const ZUser& user : m_Data) {
        if (user.get() != excluded) connections.push_back(user->Connection());
    }
}

const engine::Json* ZTeamInfo::GetTeamInfo(std::string_view key) const {
    return engine::Find(*m_TeamInfo, key);
}

void ZTeamInfo::SetTeamInfo(std::string_view key, const engine::Json& value) {
    m_TeamInfo->insert_or_assign(key, value);
    m_ChangedKeys.emplace_back(key);
}

engine::JsonObject ZTeamInfo::SerializeToJsonObject(bool isFullSync) {
    // Emptied for a full sync as well, since that carries every change. A key noted twice is
    // merely written twice.
    const std::vector<std::string> changed = std::exchange(m_ChangedKeys, {});
    if (isFullSync) return *m_TeamInfo;
    engine::JsonObject part{{"_id", m_Name}};
    for (const std::string& key : changed) part.insert_or_assign(key, m_TeamInfo->at(key));
    return part;
}

void ZTeamInfo::DesierializeJsonObject(const engine::JsonObject& data) {
    // Received values are not noted as changed, and m_Data stays as it was.
    for (const auto& [key, value] : data) m_TeamInfo->insert_or_assign(key, value);
}

}  // namespace ZNetworkLayer
