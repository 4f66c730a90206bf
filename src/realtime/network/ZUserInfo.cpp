/*
 * Keeps what is told of a player in one JSON object, with a list of the keys set since it was last
 * serialized. SetUserData notes its key for the next partial sync; received data is stored without
 * a note. The getters read the same object.
 */
#include "realtime/network/ZUserInfo.h"

#include "engine/Numbers.h"
#include "realtime/network/RoomTypes.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

ZUserInfo::ZUserInfo(ZConnection connection, std::string id, std::string_view name)
    : m_ID(std::move(id)),
      m_Connection(std::move(connection)),
      m_PlayerInfo(std::make_shared<engine::JsonObject>()) {
    SetUserData("name", engine::Json(name));
    SetUserData("ready", false);
    SetUserData("_id", engine::Json(m_ID));
    SetUserData("kill", 0);
    SetUserData("death", 0);
}

void ZUserInfo::SetCre(std::string credential) {
    m_creData = std::move(credential);
    SetUserData("cre", engine::Json(m_creData));
}

const engine::Json* ZUserInfo::GetUserData(std::string_view key) const {
    return engine::Find(*m_PlayerInfo, key);
}

std::string ZUserInfo::GetUserText(std::string_view key) const {
    const engine::Json* value = GetUserData(key);
    return value ? engine::Text(*value) : "";
}

void ZUserInfo::SetUserData(std::string_view key, const engine::Json& value) {
    m_PlayerInfo->insert_or_assign(key, value);
    m_ChangedKeys.emplace_back(key);
}

// Shares the other record's object instead of copying it, so a later change through either would
// show in both. The ID, credential and connection held outside it remain this record's own.
void ZUserInfo::RestoreData(const ZUserInfo& other) {
    m_PlayerInfo = other.m_PlayerInfo;
    BeginLoadingTime = other.BeginLoadingTime;
}

// Only a JSON true counts: a missing key, the number 1 or the text "true" all give false.
bool ZUserInfo::IsTrue(std::string_view key) const {
    const engine::Json* value = GetUserData(key);
    return value && value->is_bool() && value->get_bool();
}

std::optional<int> ZUserInfo::GetGameProgression() const {
    return engine::ParseNumber<int>(GetUserText(VORN::ENetworkUserDataKey::GAME_PROGRESSION));
}

engine::JsonObject ZUserInfo::SerializeToJsonObject(bool isFullSync) {
    const std::vector<std::string> changed = std::exchange(m_ChangedKeys, {});
    if (isFullSync) return *m_PlayerInfo;
    engine::JsonObject part;
    // These go into every partial sync, so that the receiver can tell whose changes they are.
    // "cre" is left out until SetCre has been called.
    for (const std::string_view key : {"_id", "cre"}) {
        if (const engine::Json* value = GetUserData(key)) part.insert_or_assign(key, *value);
    }
    for (const std::string& key : changed) part.insert_or_assign(key, m_PlayerInfo->at(key));
    return part;
}

void ZUserInfo::DesierializeJsonObject(const engine::JsonObject& data) {
    for (const auto& [key, value] : data) m_PlayerInfo->insert_or_assign(key, value);
    // Without a readable number the last ping stays.
    if (const std::optional<double> ping = engine::ParseNumber<double>(GetUserText("ping"))) {
        m_Ping = engine::Truncate(*ping);
    }
}

}  // namespace ZNetworkLayer
