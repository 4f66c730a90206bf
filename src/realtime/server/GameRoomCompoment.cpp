/*
 * Keeps the players and teams of a room on the server and takes it from waiting through loading to
 * the action. Connection changes admit or remove players, and their messages alter their data;
 * both only set sync flags. Update then reports who has finished loading, sends what is flagged
 * and checks whether the next state may begin. Those who leave go to an inactive list, from which
 * the same credential can bring their data back. Teams follow from the players' own "team" entries
 * and are rebuilt with each full sync of the users.
 */
#include "realtime/server/GameRoomCompoment.h"

#include "core/ZLog.h"
#include "core/ZSystem.h"
#include "core/ZTextHelper.h"
#include "engine/Numbers.h"
#include "realtime/server/ZBaseGameServer.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

using VORN::ENetworkUserDataKey::MATCHDATA;
using VORN::ENetworkUserDataKey::MATCHRESULT;
using VORN::ENetworkUserDataKey::TEAM;
using ZCore::ZLog::Log;

namespace {

constexpr int LongestName = 12;
// Of all that a player tells of himself, as text: what the room tells of everybody must fit one message.
constexpr size_t LargestPlayerInfo = 4 << 10;

}  // namespace

// Must be called before the connection is admitted: with IsCheckCredential set, an ID without an
// entry here is not let in. A second call for the same ID replaces the credential.
void GameRoomCompoment::AddPlayerCredentialMap(const std::string& connectionID, const std::string& cre) {
    m_CredentialMapping[connectionID] = cre;
}

ZUser GameRoomCompoment::GetUserWithConnectionID(std::string_view udid) const {
    const auto user = std::ranges::find(m_UserLists, udid, &ZUserInfo::ID);
    return user == m_UserLists.end() ? nullptr : *user;
}

ZUser GameRoomCompoment::GetUserWithCredential(std::string_view cre) const {
    const auto user = std::ranges::find(m_UserLists, cre, &ZUserInfo::Cre);
    return user == m_UserLists.end() ? nullptr : *user;
}

// None only when the user names no team. A name that is not known yet makes a new, empty team.
ZTeamInfo* GameRoomCompoment::GetTeam(const ZUserInfo& usr) {
    return usr.GetUserData("team") ? &GetTeamByName(usr.GetUserText("team")) : nullptr;
}

// Teams are held by pointer, so a reference given out here stays good when the list grows.
ZTeamInfo& GameRoomCompoment::GetTeamByName(const std::string& name) {
    const auto team = std::ranges::find(m_TeamData, name, [](const auto& one) { return one->Name(); });
    if (team != m_TeamData.end()) return **team;
    return *m_TeamData.emplace_back(std::make_unique<ZTeamInfo>(name));
}

// Serializing also empties each user's list of changes. An extra call between two syncs would
// therefore take those changes away from the next partial one.
std::string GameRoomCompoment::GetUserInfoJsonData() {
    engine::JsonArray users;
    for (const ZUser& user : m_UserLists) users.emplace_back(user->SerializeToJsonObject(m_NeedFullSync));
    return engine::WriteJson(users);
}

std::string GameRoomCompoment::GeTeamInfoJsonData() {
    engine::JsonArray teams;
    for (const auto& team : m_TeamData)
        teams.emplace_back(team->SerializeToJsonObject(m_NeedFullSyncTeamInfo));
    return engine::WriteJson(teams);
}

std::string GameRoomCompoment::GetScoreBoard() const {
    std::string board;
    for (const ZUser& user : m_UserLists) {
        board += engine::Format(" {0} -[KILL]: {1} -[DEATH]: {2} \n", user->GetUserText("_id"),
                                user->GetUserText("kill"), user->GetUserText("death"));
    }
    return board;
}

void GameRoomCompoment::AddConnection(const ZUser& usrInfo) {
    if (IsCheckCredential) return AddConnectionWithCredential(usrInfo);
    if (GetUserWithConnectionID(usrInfo->ID())) return;
    // Without a credential check the ID serves as the credential. It must be set before Admit,
    // which takes the player's name from it.
    usrInfo->SetCre(usrInfo->ID());
    Admit(usrInfo);
    m_WaitingLoading.push_back({usrInfo, ""});
    OnConnectionCountChange.Raise();
}

void GameRoomCompoment::AddConnectionWithCredential(const ZUser& usrInfo) {
    const auto known = m_CredentialMapping.find(usrInfo->ID());
    // An ID without a credential, or a credential whose player is already in the room, is passed
    // over without an answer.
    if (known == m_CredentialMapping.end() || GetUserWithCredential(known->second)) return;
    usrInfo->SetCre(known->second);
    if (!_CheckRestoreSession(usrInfo)) {
        // The credential has been copied into the user by now, so the entry can go.
        m_CredentialMapping.erase(known);
        Log(ZCore::ZLog::LOG_WARNING, "AddConnection Cre " + usrInfo->Cre());
        Admit(usrInfo);
        m_WaitingLoading.push_back({usrInfo, ""});
    }
    // Raised as soon as he is admitted, whereas OnUserConnect and OnUserReconnect wait until he
    // has loaded.
    NotifyUserConnect.Raise(usrInfo);
    OnConnectionCountChange.Raise();
}

// Looks among those who left for the same credential. The old data must be taken over before
// Admit, which then writes the name into it and keeps a loading time that was already running.
bool GameRoomCompoment::_CheckRestoreSession(const ZUser& usrInfo) {
    if (!AllowReconnect) return false;
    const auto previous = std::ranges::find(m_InActiveUserLists, usrInfo->Cre(), &ZUserInfo::Cre);
    if (previous == m_InActiveUserLists.end()) return false;
    // Copied because the old record is dropped below, while OnUserReconnect needs its ID later.
    const std::string lastSessionID = (*previous)->ID();
    usrInfo->RestoreData(**previous);
    m_InActiveUserLists.erase(previous);
    Admit(usrInfo);
    m_WaitingLoadingReconnect.push_back({usrInfo, lastSessionID});
    return true;
}

void GameRoomCompoment::Admit(const ZUser& usrInfo) {
    // He may come while the others are loading.
    if (usrInfo->BeginLoadingTime == 0) usrInfo->BeginLoadingTime = ZCore::ZSystem::GetUnixLocalTime();
    m_UserLists.push_back(usrInfo);
    _SendConnectionAccept(usrInfo);
    _TurnOnSyncInfoFlag(true);
}

void GameRoomCompoment::_SendConnectionAccept(const ZUser& usrInfo) {
    // The name inside the credential replaces the one that the record was made with.
    std::string kind, name;
    ZCore::ZTextHelper::SplitCredential(usrInfo->Cre(), kind, name);
    usrInfo->SetUserData("name", engine::Json(ZCore::ZTextHelper::FormatMaxLength(name, LongestName)));

    const int index = m_GameServer->GetConnectionIndex(*usrInfo);
    Log(ZCore::ZLog::LOG_FUNCTION, "AcceptConnectionIndex {0}", index);
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::ConnectionAccept);
    // The order of these writes is the message's layout: ID, state, mode, index. State and index
    // take one byte each, so an index keeps its value only from 0 to 255.
    message.Write(usrInfo->ID());
    message.Write(static_cast<uint8_t>(m_InternalState));
    message.Write(m_GameMode);
    message.Write(static_cast<uint8_t>(index));
    m_GameServer->SendMessageToConnection(usrInfo->Connection(), message, MessageChannel::Room);
}

void GameRoomCompoment::RemoveConnection(const std::string& udid) {
    const ZUser user = GetUserWithConnectionID(udid);
    if (!user) return;
    // Raised while he is still in the list, so that listeners can look him up.
    OnUserDisconnect.Raise(user);
    std::erase(m_UserLists, user);
    m_InActiveUserLists.push_back(user);
    _TurnOnSyncInfoFlag(true);
    OnConnectionCountChange.Raise();
}

// Only sets flags; Update does the sending. The last request before it decides, so a partial one
// after a full one makes the sync partial.
void GameRoomCompoment::SendUserInfo(bool isFullSync) {
    m_NeedSendSyncInfo = true;
    m_NeedFullSync = isFullSync;
}

void GameRoomCompoment::_TurnOnSyncTeamInfo(bool fullSync) {
    m_NeedSyncTeamInfo = true;
    m_NeedFullSyncTeamInfo = fullSync;
}

void GameRoomCompoment::_TurnOnSyncInfoFlag(bool isFullSync) {
    SendUserInfo(isFullSync);
    // Listeners get a copy, so they may change the room's list. They run before the teams are
    // rebuilt, so a team that they give a user here already counts.
    OnUserListChange.Raise(std::vector(m_UserLists));
    // A listener may have asked for less.
    if (m_NeedFullSync) _UpdateTeamList();
}

void GameRoomCompoment::_UpdateTeamList() {
    // Empties the teams but keeps them and their own data. A team that nobody names any more is
    // still sent, with no members.
    for (const auto& team : m_TeamData) team->Clear();
    for (const ZUser& user : m_UserLists) {
        ZTeamInfo* const team = GetTeam(*user);
        if (!team) continue;
        team->AddUser(user);
        Log(ZCore::ZLog::LOG_WARNING, "[User <-> Team] {0} - {1}", user->ID(), team->Name());
    }
    _TurnOnSyncTeamInfo(true);
}

void GameRoomCompoment::Update(float) {
    // Comes before the sending, so that what the listeners change and flag goes out in this same
    // call. The state comes last, so a start message is sent after the data flagged before it.
    TellOfLoaded(m_WaitingLoading);
    TellOfLoaded(m_WaitingLoadingReconnect);
    if (m_NeedSendSyncInfo) _SendRoomInfo();
    if (m_NeedSyncTeamInfo) _SendTeamInfo();
    UpdateStateLogic();
}

void GameRoomCompoment::TellOfLoaded(std::vector<ZUserReconnectInfo>& waiting) {
    // A removal moves the next entry into place i, so i only advances past those still loading.
    // With A loading and B and C done, B is reported from place 1, and then C from the same place.
    for (size_t i = 0; i < waiting.size();) {
        if (!waiting[i].UserInfo->IsLoadingComplete()) {
            ++i;
            continue;
        }
        // Copied and removed before the event, so a listener may change the list and nobody is
        // reported twice.
        const ZUserReconnectInfo loaded = waiting[i];
        waiting.erase(waiting.begin() + static_cast<ptrdiff_t>(i));
        // An empty last session marks a newcomer; _CheckRestoreSession fills it in for one who has
        // come back.
        if (loaded.lastSessionID.empty()) {
            OnUserConnect.Raise(loaded.UserInfo);
        } else {
            OnUserReconnect.Raise(loaded.UserInfo, loaded.lastSessionID);
        }
    }
}

void GameRoomCompoment::_SendRoomInfo() {
    const std::string users = GetUserInfoJsonData();
    Log(ZCore::ZLog::LOG_FUNCTION, users);
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::SyncInfo);
    message.Write(users);
    m_GameServer->SendMessageToAll(message, MessageChannel::Room);
    // Cleared only after the data is built, because that step reads m_NeedFullSync.
    m_NeedSendSyncInfo = m_NeedFullSync = false;
}

void GameRoomCompoment::_SendTeamInfo() {
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::SyncTeamInfo);
    message.Write(GeTeamInfoJsonData());
    m_GameServer->SendMessageToAll(message, MessageChannel::Room);
    m_NeedSyncTeamInfo = m_NeedFullSyncTeamInfo = false;
}

void GameRoomCompoment::UpdateStateLogic() {
    // While a check is pending no other is begun; otherwise each Update would ask again.
    if (m_bWaitingDelegationProcess) return;
    if (m_InternalState == InternalState::GameRoomWaitingRoom && CanServerStartLoading()) {
        _ChangeState(DelegationGoToLoadingCheck, &GameRoomCompoment::StartLoading,
                     InternalState::GameRoomLoading);
    } else if (m_InternalState == InternalState::GameRoomLoading && CanServerGoToActionPharse()) {
        _ChangeState(DelegationGoToAPCheck, &GameRoomCompoment::StartActionPharse,
                     InternalState::GameRoomActionPharse);
    }
}

// Moves to the new state at once, or when the check calls back. If the check never does, the room
// stays in its state.
void GameRoomCompoment::_ChangeState(const DelegationCheck& check, void (GameRoomCompoment::*begin)(),
                                     InternalState newState) {
    // The callback may come after the room is gone, so it holds a reference that it can test. The
    // start message goes out before the state changes.
    const auto goOn = [room = engine::Ref(this), begin, newState] {
        if (!room) return;
        (*room.*begin)();
        room->m_bWaitingDelegationProcess = false;
        room->m_InternalState = newState;
    };
    if (!check) return goOn();
    // Must be set before the check is called. A check may call back at once, which clears the
    // flag; set afterwards, it would stay on and the room would never advance again.
    m_bWaitingDelegationProcess = true;
    check(goOn);
}

bool GameRoomCompoment::CanServerStartLoading() const {
    // all_of is true for an empty list, so without the first test an empty room would start
    // loading.
    return !m_UserLists.empty() &&
           std::ranges::all_of(m_UserLists, [](const ZUser& user) { return user->IsWaitingRoomReady(); });
}

bool GameRoomCompoment::CanServerGoToActionPharse() {
    // Looks only at the first player still loading. One further down the list is timed out only
    // when those before him have loaded or left.
    const auto loading =
        std::ranges::find_if(m_UserLists, [](const ZUser& user) { return !user->IsLoadingComplete(); });
    if (loading == m_UserLists.end()) return !m_UserLists.empty();
    // Holds the user himself, because disconnecting may take him out of the list.
    const ZUser user = *loading;
    if (ZCore::ZSystem::GetUnixLocalTime() - user->BeginLoadingTime > MaxLoadingTimeAllowedMS) {
        Log(ZCore::ZLog::LOG_EXCEPTION, "[GameRoomCompoment] Max Loading Time Exceted " + user->ID());
        user->Connection()->Disconnect("LoadingTimeOut");
    }
    // False even after a disconnect: a later Update decides again, once he has been removed.
    return false;
}

void GameRoomCompoment::StartLoading() {
    const int64_t now = ZCore::ZSystem::GetUnixLocalTime();
    for (const ZUser& user : m_UserLists) {
        // A flag left from before would count as loaded at once. The time restarts too, so that
        // waiting in the room doesn't use up the loading time.
        user->SetUserData("loadingComplete", false);
        user->BeginLoadingTime = now;
    }
    SendToAll(CommonMessageHeader::Start);
}

void GameRoomCompoment::StartActionPharse() { SendToAll(CommonMessageHeader::GameStart); }

void GameRoomCompoment::SendToAll(CommonMessageHeader header) {
    ZMessageBuffer message = CreateMessage(header);
    m_GameServer->SendMessageToAll(message, MessageChannel::Room);
}

void GameRoomCompoment::HandleConnectionStatusChange(ZReceivedMessage& message) {
    const ZConnection& connection = message.SenderConnection();
    const std::string connectionID = ZBaseGameServer::_GetConnectionID(connection);
    if (message.Notice.status == engine::UdpStatus::Disconnected) RemoveConnection(connectionID);
    if (message.Notice.status != engine::UdpStatus::Connected) return;
    // Once the waiting room is over, newcomers and returning players alike get in only with
    // AllowQuickJoin.
    if (AllowQuickJoin || m_InternalState == InternalState::GameRoomWaitingRoom) {
        AddConnection(std::make_shared<ZUserInfo>(connection, connectionID, "Unknow"));
    }
    ZBaseGameServer::CacheConnectionID(message, connectionID);
}

void GameRoomCompoment::HandleConnectionLatencyUpdated(ZReceivedMessage& message) {
    const ZUser user = GetUserWithConnectionID(ZBaseGameServer::_GetConnectionID(message.SenderConnection()));
    // A notice of 0.25 seconds gives 250. The ping is kept outside the user data, so it asks for
    // no sync.
    if (user) user->m_Ping = engine::Truncate(static_cast<double>(message.Notice.seconds) * 1000);
}

bool GameRoomCompoment::_IsMessageValidAtState(CommonMessageHeader header) const {
    if (header == CommonMessageHeader::Playerinfo || header == CommonMessageHeader::SyncTeamInfo) return true;
    // Ready counts only in the waiting room and LoadingComplete only after it; at other times they
    // are ignored.
    return header == (m_InternalState == InternalState::GameRoomWaitingRoom
                          ? CommonMessageHeader::Ready
                          : CommonMessageHeader::LoadingComplete);
}

void GameRoomCompoment::HandleApplicationDataMessage(int header, ZReceivedMessage& message,
                                                     const std::string& connectionID) {
    const auto kind = static_cast<CommonMessageHeader>(header);
    const ZUser user = GetUserWithConnectionID(connectionID);
    if (!user || !_IsMessageValidAtState(kind)) return;
    if (kind == CommonMessageHeader::Playerinfo) HandlePlayerInfoMessage(user, message);
    if (kind == CommonMessageHeader::Ready) RaiseFlag(user, "ready");
    if (kind == CommonMessageHeader::LoadingComplete) RaiseFlag(user, "loadingComplete");
}

void GameRoomCompoment::RaiseFlag(const ZUser& usr, std::string_view key) {
    usr->SetUserData(key, true);
    _TurnOnSyncInfoFlag(true);
}

void GameRoomCompoment::HandlePlayerInfoMessage(const ZUser& usr, ZReceivedMessage& message) {
    const auto text = message.Read<std::string>();
    const std::optional<engine::Json> data = engine::ParseJson(text);
    if (!data) {
        return Log(ZCore::ZLog::LOG_FUNCTION,
                   "[LockStepManager] HandlePlayerInfoMessage Wrong Json Format {0}", text);
    }
    if (!data->is_object()) return;
    // Builds what the player's own data would be after the change: the present values first, then
    // the new ones over them. The size limit thus applies to the total and not to one message.
    // With 4000 bytes stored, an addition of 200 passes 4096 and the whole message is refused,
    // leaving the old data as it was.
    engine::JsonObject own;
    for (const engine::JsonObject* from : {&usr->PlayerInfo(), &data->get_object()}) {
        for (const auto& [key, value] : *from) {
            if (MayPlayerSet(key)) own.insert_or_assign(key, value);
        }
    }
    if (engine::WriteJson(own).size() > LargestPlayerInfo) return;
    // Keys that he may not set are skipped without a word, and the others still count.
    for (const auto& [key, value] : data->get_object()) {
        if (MayPlayerSet(key)) usr->SetUserData(key, value);
    }
    _TurnOnSyncInfoFlag(true);
    OnPlayerInfoChange.Raise(usr);
}

bool GameRoomCompoment::MayPlayerSet(std::string_view key) const {
    // A list in PlayerKeys replaces the rule below entirely: only its keys may be set, even if
    // they are among the server's. Without one, everything but the server's keys is allowed.
    if (!PlayerKeys.empty()) return std::ranges::find(PlayerKeys, key) != PlayerKeys.end();
    // Who he is, and what the battle says of him.
    static constexpr std::string_view OfTheServer[] = {"_id", "cre", TEAM, MATCHDATA, MATCHRESULT};
    return std::ranges::find(OfTheServer, key) == std::end(OfTheServer);
}

}  // namespace ZNetworkLayer
