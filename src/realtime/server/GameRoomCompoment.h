#pragma once

#include "engine/Event.h"
#include "realtime/network/BaseCompoment.h"
#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZTeamInfo.h"

#include <functional>
#include <map>

namespace ZNetworkLayer {

class ZBaseGameServer;

// The room of one match. It lets players in, tells each of them who is there, and leads them from the waiting
// room through loading to the battle.
class GameRoomCompoment : public BaseCompoment {
public:
    using InternalState = GameRoomState;
    // Takes a step to the next state, and runs it when the host sees fit.
    using DelegationCheck = std::function<void(std::function<void()> goOn)>;

    explicit GameRoomCompoment(int maxLoadingTimeAllowedMs)
        : MaxLoadingTimeAllowedMS(maxLoadingTimeAllowedMs) {}
    GameRoomCompoment(bool allowQuickJoin, int maxLoadingTimeAllowedMs)
        : AllowQuickJoin(allowQuickJoin), MaxLoadingTimeAllowedMS(maxLoadingTimeAllowedMs) {}

    void SetGameServer(ZBaseGameServer* server) { m_GameServer = server; }
    void SetGameMode(uint8_t gameMode) { m_GameMode = gameMode; }
    // What somebody has proved to be who connects with this ID.
    void AddPlayerCredentialMap(const std::string& connectionID, const std::string& cre);

    InternalState GetGameRoomState() const { return m_InternalState; }
    // In the order of their coming. Those who left are not among them.
    const std::vector<ZUser>& Users() const { return m_UserLists; }
    ZUser GetUserWithConnectionID(std::string_view udid) const;
    ZUser GetUserWithCredential(std::string_view cre) const;
    // None for a player who has named no team.
    ZTeamInfo* GetTeam(const ZUserInfo& usr);
    ZTeamInfo& GetTeamByName(const std::string& name);
    static bool IsMessageHeaderValid(int header) {
        return header < static_cast<int>(CommonMessageHeader::Count);
    }
    // What SyncInfo and SyncTeamInfo say; whatever has changed counts as sent then.
    std::string GetUserInfoJsonData();
    std::string GeTeamInfoJsonData();
    std::string GetScoreBoard() const;

    void AddConnection(const ZUser& usrInfo);
    void RemoveConnection(const std::string& udid);
    // The next step tells everybody of the players, or of the teams.
    void SendUserInfo(bool isFullSync);
    void SendTeamInfo() { _TurnOnSyncTeamInfo(false); }

    bool CanServerStartLoading() const;
    // Also drops a player who has taken too long.
    bool CanServerGoToActionPharse();
    void StartLoading();
    void StartActionPharse();

    void Update(float dt) override;
    void HandleApplicationDataMessage(int header, ZReceivedMessage& message,
                                      const std::string& connectionID) override;
    void HandleConnectionStatusChange(ZReceivedMessage& message) override;
    void HandleConnectionLatencyUpdated(ZReceivedMessage& message) override;

    engine::Event<const std::vector<ZUser>&> OnUserListChange;
    engine::Event<const ZUser&> NotifyUserConnect;  // let in by his credential
    engine::Event<const ZUser&> OnUserConnect;      // he has loaded
    engine::Event<const ZUser&> OnUserDisconnect;
    engine::Event<const ZUser&, const std::string&> OnUserReconnect;  // with his connection's last ID
    engine::Event<> OnConnectionCountChange;
    engine::Event<const ZUser&> OnPlayerInfoChange;

    DelegationCheck DelegationGoToLoadingCheck;
    DelegationCheck DelegationGoToAPCheck;
    bool AllowQuickJoin = false;  // also while loading and fighting
    bool AllowReconnect = false;
    bool IsCheckCredential = false;
    int MaxLoadingTimeAllowedMS;
    // The only user data that a player may set himself. When it is empty, he may set all that the room and
    // its battle do not.
    std::vector<std::string> PlayerKeys;

private:
    struct ZUserReconnectInfo {
        ZUser UserInfo;
        std::string lastSessionID;  // "" for a newcomer
    };

    void AddConnectionWithCredential(const ZUser& usrInfo);
    bool _CheckRestoreSession(const ZUser& usrInfo);
    // He is among the users, and everybody hears of it.
    void Admit(const ZUser& usrInfo);
    void _SendConnectionAccept(const ZUser& usrInfo);
    void _TurnOnSyncInfoFlag(bool isFullSync);
    void _TurnOnSyncTeamInfo(bool fullSync);
    void _UpdateTeamList();
    void TellOfLoaded(std::vector<ZUserReconnectInfo>& waiting);
    void _SendRoomInfo();
    void _SendTeamInfo();
    void SendToAll(CommonMessageHeader header);
    void UpdateStateLogic();
    void _ChangeState(const DelegationCheck& check, void (GameRoomCompoment::*begin)(),
                      InternalState newState);
    bool _IsMessageValidAtState(CommonMessageHeader header) const;
    void HandlePlayerInfoMessage(const ZUser& usr, ZReceivedMessage& message);
    bool MayPlayerSet(std::string_view key) const;
    void RaiseFlag(const ZUser& usr, std::string_view key);

    InternalState m_InternalState = InternalState::GameRoomWaitingRoom;
    ZBaseGameServer* m_GameServer = nullptr;
    std::vector<ZUser> m_UserLists;
    std::vector<ZUser> m_InActiveUserLists;
    std::vector<ZUserReconnectInfo> m_WaitingLoading;
    std::vector<ZUserReconnectInfo> m_WaitingLoadingReconnect;
    std::vector<std::unique_ptr<ZTeamInfo>> m_TeamData;
    std::map<std::string, std::string, std::less<>> m_CredentialMapping;
    bool m_NeedSendSyncInfo = false, m_NeedFullSync = false;
    bool m_NeedSyncTeamInfo = false, m_NeedFullSyncTeamInfo = false;
    uint8_t m_GameMode = 0;
    bool m_bWaitingDelegationProcess = false;
};

}  // namespace ZNetworkLayer
