#include "session/ZServerManager.h"

using engine::Json;
using engine::JsonField;
using LogicGameServer = ZServerManager::LogicGameServer;

namespace {

// From this fullness on a server takes nobody in.
constexpr int Crammed = 100;

const LogicGameServer* FirstOf(const std::vector<LogicGameServer>& servers, const auto& fits) {
    const auto found = std::ranges::find_if(servers, fits);
    return found == servers.end() ? nullptr : &*found;
}

}  // namespace

bool LogicGameServer::LoadData(const Json& data) {
    using enum engine::Presence;
    static const JsonField<LogicGameServer> Fields[] = {
        {"logicname", &LogicGameServer::LogicName, Required},
        {"displayname", &LogicGameServer::DisplayName, Required},
        {"group", &LogicGameServer::Group},
        {"default", &LogicGameServer::IsDefault},
        {"full", &LogicGameServer::Full},
    };
    const bool isSound = !engine::ReadRecord(data, *this, Fields);
    IsAllowLogin = Full < Crammed;
    return isSound;
}

int LogicGameServer::GetServerStatus() const {
    // The least fullness of each icon but the last.
    static constexpr int Thresholds[] = {10, 5, 0};
    return static_cast<int>(std::ranges::count_if(Thresholds, [this](int least) { return Full < least; }));
}

bool ZServerManager::GameServerStatus::Parse(const Json& data) {
    static const JsonField<GameServerStatus> Fields[] = {
        {"IsLock", &GameServerStatus::IsMaintenance},
        {"LockMsg", &GameServerStatus::MaintenanceMsg},
        {"IsNeedUpdate", &GameServerStatus::IsNeedToUpdate},
        {"ForceUpdateURL", &GameServerStatus::ForceUpdateURL},
    };
    IsMaintenance = IsNeedToUpdate = false;
    MaintenanceMsg.clear();
    return !engine::ReadRecord(data, *this, Fields);
}

bool ZServerManager::ParseLogicGameServer(const Json& rawJsonData) {
    mGameLogicServerList.clear();
    const Json* list = engine::Find(rawJsonData, "ServerList");
    if (!list || !engine::IsList(*list)) return false;
    for (const Json& item : engine::Items(*list)) {
        LogicGameServer server;
        if (!server.LoadData(item)) return false;
        mGameLogicServerList.push_back(std::move(server));
    }
    return ServerStatus.Parse(rawJsonData);
}

const LogicGameServer* ZServerManager::GetDefaultLogicGameServer() const {
    return FirstOf(mGameLogicServerList, &LogicGameServer::IsDefault);
}

const LogicGameServer* ZServerManager::GetLogicGameServerByLogicName(std::string_view name) const {
    return FirstOf(mGameLogicServerList,
                   [name](const LogicGameServer& server) { return server.LogicName == name; });
}

std::vector<std::string> ZServerManager::GetAllGroupServer() const {
    std::vector<std::string> groups;
    for (const LogicGameServer& server : mGameLogicServerList) {
        if (std::ranges::count(groups, server.Group) == 0) groups.push_back(server.Group);
    }
    return groups;
}
