/*
 * Takes the player by hand through a real-time match: connect to an address, choose heroes, send
 * them, report ready. The buttons follow the SceneState, while the room's events bring the
 * connection's status, the list of users and the start of the match. On that start the room's data
 * are read, put into the match tables, and the play scene is opened. Listeners are added in
 * OnEnter and removed in OnExit, but the connection itself outlives a visit to another screen and
 * is reset by OnBack or a disconnect.
 */
#include "ui/screens/realtime/CTestMP.h"

#include "core/ZLog.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Log.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "match/MatchRecords.h"
#include "match/ZMultiMatchInfo.h"
#include "match/modes/multi/CMultiMode.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/realtime/CMPPickHeroPopup.h"

#include <boost/json.hpp>

using ClientStatus = CClientController::ClientStatus;
using ZNetworkLayer::ZUser;
namespace Keys = VORN::ENetworkUserDataKey;

namespace {

constexpr int Node = 10001;

struct RoomMatch {
    int turnsAhead, turnsToConfirm, seed;
    std::string id;
    std::shared_ptr<ZMultiMatchInfo> info;
};

// None when the room's data are not complete.
std::optional<RoomMatch> ReadMatch(const ZUser& player) {
    // Without a player the data stay null, and every lookup below then yields nothing.
    const engine::SharedJson data =
        player ? engine::ParseShared(player->GetUserText(Keys::MATCHDATA)) : nullptr;
    const auto number = [&data](std::string_view key) {
        const engine::Json* value = data ? engine::Find(*data, key) : nullptr;
        // Each value goes through its text before it is parsed, so a number that arrives as a
        // string is read as well.
        return value ? engine::ParseNumber<int>(engine::Text(*value)) : std::nullopt;
    };
    const auto turnsAhead = number(Keys::CLIENT_TURN_AHEAD);
    const auto turnsToConfirm = number(Keys::CLIENT_TURN_AHEAD_CONFIRM);
    const auto seed = number(Keys::SEED);
    const engine::Json* id = data ? engine::Find(*data, Keys::MATCH_ID) : nullptr;
    // All four are required. A found ID also proves that data is not null, which the dereference
    // below relies on.
    if (!turnsAhead || !turnsToConfirm || !seed || !id) return std::nullopt;
    return RoomMatch{*turnsAhead, *turnsToConfirm, *seed, engine::Text(*id),
                     std::make_shared<ZMultiMatchInfo>(*data)};
}

std::string Describe(const ZUser& user) {
    std::string lines = "\n    ID: " + user->GetPlayerName() +
                        "\n    STATE: " + user->GetUserText(Keys::GAME_PROGRESSION) +
                        "\n    Team: " + user->GetUserText(Keys::TEAM);
    // The hero choice and the match data are listed only for users who have them.
    if (user->GetUserData(Keys::CLIENT_HERO_CHOICE))
        lines += "\n    Heros: " + user->GetUserText(Keys::CLIENT_HERO_CHOICE);
    if (user->GetUserData(Keys::MATCHDATA)) lines += "\n    M: " + user->GetUserText(Keys::MATCHDATA);
    return engine::Plain(lines) + "\n\n";
}

}  // namespace

void CTestMP::OnInit() {
    mAddress = Need<engine::InputField>("//IP");
    mPort = Need<engine::InputField>("//Port");
    mHeroInfo = Need<engine::InputField>("//HeroInfo");
    mDebugText = Need<engine::Label>("//Debug");
    OnTap("//Connect", &CTestMP::OnClickConnect);
    OnTap("//Matching", &CTestMP::OnChoiceHeroClick);
    OnTap("//Update", &CTestMP::OnClickUpdateHero);
    OnTap("//Go", &CTestMP::OnClickGo);
}

void CTestMP::OnEnter() {
    using enum CHUDPanel::Part;
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond}, Own(&CTestMP::OnBack));
    CClientController* room = CClientController::Instance();
    // Each of these three needs its Remove in OnExit, or the next visit would add a second
    // listener.
    room->OnGameRoomStart.Add(this, &CTestMP::Instance_OnGameRoomStart);
    room->OnUserListChange.Add(this, &CTestMP::Instance_OnUserListChange);
    room->OnStatusChange.Add(this, &CTestMP::Instance_OnStatusChange);

    mDebugText->SetText("");
    const auto& heroes = Lobby::Me().ListHero();
    // The stored choice comes first, then the player's first hero, then an empty text.
    mHeroInfo->SetText(CUserCache::GetCustomData("TestMPHERO", heroes.empty() ? "" : heroes.front()->_ID()));
    // Whoever looks in at another screen keeps his place in the room.
    const bool isInRoom = room->GetStatus() == ClientStatus::Connected;
    // A player who is still connected goes on at the choice of heroes and needs no new connection.
    SetScreenState(isInRoom ? SceneState::Connected : SceneState::Waiting);
    CUxManager::Instance()->PushFlow(this);
    // Comes last because it may connect at once, and the listeners and the starting state must be
    // in place by then.
    TakeAddress();
}

void CTestMP::TakeAddress() {
    if (PanelArgs.empty()) {
        mAddress->SetText(CUserCache::GetCustomData("TestMPIP", "127.0.0.1"));
        mPort->SetText(CUserCache::GetCustomData("TestMPPORT", "7000"));
        return;
    }
    // "host:7000" fills both fields and connects without a tap. Any other number of parts leaves
    // the fields as they are.
    const std::vector<std::string_view> parts = engine::Split(PanelArgs, ':');
    if (parts.size() != 2) return;
    mAddress->SetText(parts[0]);
    mPort->SetText(parts[1]);
    OnClickConnect();
}

void CTestMP::SetScreenState(SceneState state) {
    // Disconnected matches none of the conditions here, so all five elements are hidden and the
    // player can only go back.
    const bool isChoosing = state == SceneState::Connected;
    Need("//Connect").Show(state == SceneState::Waiting);
    Need("//Matching").Show(isChoosing);
    Need("//Update").Show(isChoosing);
    Need("//HeroInfo").Show(isChoosing);
    Need("//Go").Show(state == SceneState::SelectHeroComplete);
}

void CTestMP::OnClickConnect() {
    CClientController* room = CClientController::Instance();
    // A room that is already connected is kept; a second tap starts no other client.
    if (room->GetStatus() == ClientStatus::Connected) return;
    const auto port = engine::ParseNumber<int>(mPort->Text());
    if (mAddress->Text().empty() || !port)
        return Dialogs::Refuse(CLanguageManager::LoadKey("_mp_txtNoAddress"));

    // The loading screen stays until Instance_OnStatusChange reports either a connection or a
    // failure.
    CUxManager::Instance()->ShowLoading();
    room->StartClient(mAddress->Text(), *port, ZAccount::Instance()->_Username());
    // Stored before the outcome is known, so an address that failed is offered again next time
    // too.
    CUserCache::SetCustomData("TestMPIP", mAddress->Text());
    CUserCache::SetCustomData("TestMPPORT", mPort->Text());
}

void CTestMP::Instance_OnStatusChange(ClientStatus status) {
    if (status == ClientStatus::Connected) {
        mDebugText->SetText(mDebugText->Text() + "\nConnected");
        CUxManager::Instance()->HideLoading();
        SetScreenState(SceneState::Connected);
    } else if (status == ClientStatus::Disconnect) {
        CUxManager::Instance()->HideLoading();
        SetScreenState(SceneState::Disconnected);
        Dialogs::TellWithButton("_mp_titleError",
                                CLanguageManager::LoadKey("_mp_cantConnect") + "\n" +
                                    engine::Plain(CClientController::DisconnectReason),
                                "_main_btnClose");
        // The reset follows the dialog, which still reads the reason for the disconnect.
        if (CClientController* room = CClientController::Existing()) room->Reset();
    }
}

void CTestMP::OnChoiceHeroClick() {
    const auto popup = ShowPopup<CMPPickHeroPopup>("MPPickHeroPopup");
    if (!popup) return;
    // The IDs only land in the text field, where they can still be edited. The room learns of them
    // from OnClickUpdateHero.
    popup->OnComplete.Add(this, [this](const std::string& heroes) { mHeroInfo->SetText(heroes); });
}

void CTestMP::OnClickUpdateHero() {
    const auto phase = static_cast<int>(VORN::EPVPGameProgression::HeroChoiceSecondPhase);
    // The heroes, the new phase and the account's ID travel in one update. The screen then moves
    // on to the Go button without waiting for an answer.
    CClientController::Instance()->UpdateUserInfo({{Keys::CLIENT_HERO_CHOICE, mHeroInfo->Text()},
                                                   {Keys::GAME_PROGRESSION, phase},
                                                   {"_zid", ZAccount::Instance()->_ID()}});
    SetScreenState(SceneState::SelectHeroComplete);
}

void CTestMP::OnClickGo() {
    CClientController::Instance()->Ready();
    CUxManager::Instance()->ShowLoading();
}

void CTestMP::OnBack() {
    CUxManager::Instance()->ShowPanelOfScene("MainMenuPanel");
    // Going back gives up the room, whereas OnExit alone merely stops listening to it.
    if (CClientController* room = CClientController::Existing()) room->Reset();
}

void CTestMP::Instance_OnUserListChange(const std::vector<ZUser>& users) {
    // The text is built anew for each change and replaces whatever stood there, the "Connected"
    // line included.
    std::string log = "\nUser Count: " + engine::ToText(users.size());
    for (const ZUser& user : users) log += Describe(user);
    mDebugText->SetText(log);
}

void CTestMP::Instance_OnGameRoomStart() {
    const CClientController* room = CClientController::Instance();
    const std::optional<RoomMatch> match = ReadMatch(room->GetCurrentUser());
    const auto team = engine::ParseNumber<int>(room->GetCurrentTeam().value_or(""));
    // Nothing has been changed up to here, so incomplete data leave the screen and the match
    // tables as they were.
    if (!match || !team) return engine::LogError("The room has started a match without telling which.");

    // The turn limits come from the room and are static, so they are set before the play scene is
    // opened.
    CMultiMode::MAX_TURN_BUFFER = match->turnsAhead;
    CMultiMode::MIN_TURN_CONFIRM = match->turnsToConfirm;
    match->info->MyTeam = VORN::ETeam(*team);
    CDataManager* data = CDataManager::Instance();
    // The match has to be loaded before the opponent's data can be hung on MultiMatchInfo. The
    // same node is used here and for the scene below.
    data->LoadMultiMatchInfo(match->id, match->seed, Node);
    data->MultiMatchInfo->OpponentInfo = match->info;
    CUxManager::Instance()->SwitchPlayScene(data->GetNodeInfo(Node)->SceneID);
    CAudioManager::Instance()->StopMusic2D(true);
}

void CTestMP::OnExit() {
    // Existing may give null, and with no room there is nothing to stop listening to.
    CClientController* room = CClientController::Existing();
    if (!room) return;
    room->OnGameRoomStart.Remove(this);
    room->OnUserListChange.Remove(this);
    room->OnStatusChange.Remove(this);
}
