/*
 * Runs a match on a client whose battle is told by a host. Network messages are unpacked into
 * m_CmdBuffer, and FixedUpdate empties it: a few commands steer the match itself, the rest go to
 * mPlayback. The other way, the player's input and a confirmation of each turn are sent to the
 * room. Once EndMatch has arrived, FixedUpdate instead waits for the result in the player's
 * network data and shows it. A lost connection is merely noted in mHasLostRoom and dealt with at
 * the next step.
 */
#include "match/modes/multi/CMultiMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/control/input/CTouchInput.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/ZMultiMatchInfo.h"
#include "match/hud/CPlayPanel.h"
#include "match/replay/RCommand.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/CDialog2ButtonsPopup.h"
#include "ui/screens/common/BattleResult.h"

using VORN::EMatchState;
using ZNetworkLayer::MessageChannel;
using ZNetworkLayer::ZFPSMessageHeader;
using ZNetworkLayer::ZReceivedMessage;

namespace {

const CMultiMatchInfo& Match() { return *CDataManager::Instance()->MultiMatchInfo; }

// Without a room the message is dropped silently.
void Send(ZNetworkLayer::ZMessageBuffer message) {
    if (CClientController* room = CClientController::Existing())
        room->SendMessage(message, MessageChannel::Logic);
}

// Null as long as any link is missing: the room, the player or the result itself. UpdateEnding
// relies on this to ask again.
const engine::Json* FindResult() {
    const CClientController* room = CClientController::Existing();
    const ZNetworkLayer::ZUser player = room ? room->GetCurrentUser() : nullptr;
    return player ? player->GetUserData(VORN::ENetworkUserDataKey::MATCHRESULT) : nullptr;
}

}  // namespace

// The room may outlive the mode and holds callbacks to it, so they have to go with it.
CMultiMode::~CMultiMode() { _UnRegisterNetworkEvent(); }

void CMultiMode::StartMatch() {
    State = EMatchState::Loading;
    CDataManager::Instance()->LoadGameplayConfig(false);
    // The line may have broken while the scene was loading.
    const CClientController* room = CClientController::Existing();
    mHasLostRoom = !room || room->GetStatus() != CClientController::ClientStatus::Connected;
    // The handlers come before the flush, so that messages held back during loading find a
    // listener.
    _RegisterNetworkEvent();
    CClientController::Instance()->FlushPendingLogicMessage();
}

void CMultiMode::_RegisterNetworkEvent() {
    CClientController* room = CClientController::Instance();
    room->OnStatusChange.Add(this, &CMultiMode::Instance_OnStatusChange);
    room->OnLogicMessageRecieve.Add(this, &CMultiMode::Instance_OnLogicMessageRecieve);
}

void CMultiMode::_UnRegisterNetworkEvent() {
    // Existing rather than Instance, so that taking the mode down does not ask for a new room.
    CClientController* room = CClientController::Existing();
    if (!room) return;
    room->OnStatusChange.Remove(this);
    room->OnLogicMessageRecieve.Remove(this);
    room->Reset();
}

// Two kinds of message carry commands. ObjectInfo begins with the number of its turn, which must
// be read before the commands and is confirmed once they are in the buffer; SpawnObject has no
// turn and gets no confirmation.
void CMultiMode::Instance_OnLogicMessageRecieve(ZFPSMessageHeader header, ZReceivedMessage& message) {
    if (header == ZFPSMessageHeader::SpawnObject) ClientAddToBuffer(message);
    if (header != ZFPSMessageHeader::ObjectInfo) return;
    const auto turn = message.Read<uint32_t>();
    ClientAddToBuffer(message);
    ExeturnID = turn;
    _SendTurnConfirm(turn);
}

void CMultiMode::ClientAddToBuffer(ZReceivedMessage& message) {
    CReplayManager::RCommand command;
    // Ends at the announced count or at the first command that cannot be read, whichever comes
    // first.
    for (int left = message.Read<uint16_t>(); left > 0 && command.ReadFromMessage(message); --left) {
        // The first argument is the time, so a command without arguments has none and is passed
        // over. Arguments of 1250, 3 and 7 become the time 1250 with 3 and 7 left, and a time that
        // is no number becomes 0.
        if (command.Args.empty()) continue;
        const float time = engine::ParseNumber<float>(command.Args.front().Text()).value_or(0);
        // Taken out so that parameter 0 is the first real one for those who handle the command.
        command.Args.erase(command.Args.begin());
        // The exchange hands the arguments over and leaves an empty list for the next read into
        // the same object.
        m_CmdBuffer.push_back({time, command.Header, std::exchange(command.Args, {})});
    }
}

void CMultiMode::_SendTurnConfirm(uint32_t turn) {
    ZNetworkLayer::ZMessageBuffer message = CreateMessage(ZFPSMessageHeader::TurnConfirm);
    message.Write(turn);
    Send(std::move(message));
}

// Sends the player's commands to the host, with the UDID of the input ahead of them. An empty list
// sends nothing.
void CMultiMode::OnClientInput(CInput& input) {
    const CInputCommandList& commands = input.GetInputCommand();
    if (commands.Commands.empty()) return;
    engine::LogInfo(
        engine::Format("OnInputCommandChange {0} - {1}", commands.ToString(), commands.Commands.size()));
    ZNetworkLayer::ZMessageBuffer message = CreateMessage(ZFPSMessageHeader::InputInfo);
    message.Write(input.UDID());
    commands.Serialize(message);
    Send(std::move(message));
}

std::string CMultiMode::GetDebugInfo() const {
    const CClientController* room = CClientController::Existing();
    // In order: the ping, or -1 without a room, the current turn, the last turn received and the
    // number of commands waiting.
    return engine::Format("{0} {1} {2} ({3})", room ? room->GetPing() : -1,
                          CMatchManager::Existing()->CurrentlyTurn(), ExeturnID, m_CmdBuffer.size());
}

void CMultiMode::FixedUpdate(float /*dt*/) {
    // The exchange clears the flag, so one loss opens one dialog.
    if (std::exchange(mHasLostRoom, false)) _Disconnect();
    // From the step after EndMatch on, the buffer is no longer emptied.
    if (State == EMatchState::Ending) return UpdateEnding();
    _UpdateClientLoading();
}

// Empties the whole buffer in one step without looking at the commands' times. What follows
// EndMatch in the buffer is therefore still processed in the same call.
void CMultiMode::_UpdateClientLoading() {
    while (!m_CmdBuffer.empty()) {
        // Taken out of the buffer before it is processed, so the command does not depend on what
        // happens to the buffer meanwhile.
        const Command command = std::move(m_CmdBuffer.front());
        m_CmdBuffer.pop_front();
        _ProcessKeyFrame(command);
    }
}

void CMultiMode::_ProcessKeyFrame(const Command& command) {
    switch (command.Header) {
        case EReplayCommandHeader::MatchStart: return ProcessOnMatchStart();
        case EReplayCommandHeader::MatchStart2: return HideLoading();
        case EReplayCommandHeader::EndMatch: State = EMatchState::Ending; return;
        case EReplayCommandHeader::CharacterDie: return ProcessCharacterDie(command);
        case EReplayCommandHeader::UnSpawnParticles_Deprecated:
            // Passed on under the current header with its time and arguments unchanged, so the
            // playback gets one kind of command for both.
            mPlayback.Play({command.Time, EReplayCommandHeader::UnSpawnParticles, command.Args});
            return;
        default: mPlayback.Play(command);
    }
}

// Prepares the field when the host starts the match. LoadingComplete comes last, as it reports
// that the path graph has been asked for and the camera is in place.
void CMultiMode::ProcessOnMatchStart() {
    State = EMatchState::Playing;
    PathFindSystem::GetInstance("NodeGraph_" + Match().NodeInfo->SceneID);
    const auto config = CDataManager::Instance()->GameplayConfig();
    // Without a config the camera is not placed, but it is still adjusted.
    if (config) CMatchManager::Cameras()->Place(config->Only1PieceCameraPosition);
    CMatchManager::Cameras()->Adjust("Arena");
    engine::LogError("Send Loading Complete");
    CClientController::Instance()->LoadingComplete();
}

void CMultiMode::HideLoading() {
    mPlayPanel = CPlayPanel::Current();
    // Without a panel there is no loading theme to hide and nothing to fill in.
    if (!mPlayPanel) return;
    mPlayPanel->HideLoadingTheme();
    mPlayPanel->SetUltimate(true);
    CMatchManager::ShowPlayPanel();
    // The host tells neither the time nor the piece.
    mPlayPanel->SetTime({});
    mPlayPanel->SetPiece({});
}

void CMultiMode::ProcessCharacterDie(const Command& command) {
    // The first parameter is the character's number. A command without it, or for a character that
    // is not found, is ignored.
    CCharacter* character = command.IsOutOfParams(0) ? nullptr : FindCharacter(command.GetAsUShort(0));
    if (!character) return;
    // His bars are to be empty before they stop listening.
    character->DirtySetHealth(0);
    character->OnHPChangeTrigger();
    character->MPForceDie();
    // The marker belongs to the input of the dead character's team, which need not exist.
    const CInput* hand = CEntityManager::Instance()->FindInputEntityByTeam(character->GetTeam());
    if (hand) hand->GetInputController()->GetTouchInput()->ProcessHideMarkerMP(*character);
}

// The result can arrive later than EndMatch, so each step looks for it again until it has been
// shown once.
void CMultiMode::UpdateEnding() {
    if (mHasShownResult || !FindResult()) return;
    mHasShownResult = true;
    CUxManager::Existing()->HideLoading();
    ShowResult();
}

void CMultiMode::ShowResult() {
    const std::string text = engine::Text(*FindResult());
    engine::LogError(text);
    const engine::SharedJson result = engine::ParseShared(text);
    const engine::Json* winner = result ? engine::Find(*result, "win") : nullptr;
    // Both entries must be present, though canRetry is not read any further. A result that cannot
    // be parsed ends like a lost connection.
    if (!winner || !engine::Find(*result, "canRetry")) return _Disconnect();

    const auto team = engine::ParseNumber<int>(engine::Text(*winner));
    // The winner is given as the number of a team. Anything that is no number counts as lost.
    if (team && VORN::ETeam(*team) == Match().OpponentInfo->MyTeam) {
        ShowEnd("_mp_won", "_mp_wonWords", "_mp_btnRetry", "_main_btnClose");
    } else {
        ShowEnd("_mp_lost", "_mp_lostWords", "_mp_btnRetry", "_main_btnClose");
    }
    CClientController::Instance()->Reset();
}

void CMultiMode::ShowEnd(std::string_view title, std::string_view text, std::string_view first,
                         std::string_view second) {
    using CLanguageManager::LoadKey;
    BattleResult::EndBattle();
    const auto popup = CUxManager::Existing()->ShowPopup<CDialog2ButtonsPopup>("Dialog2ButtonsPopup");
    // With no dialog there would be no button to leave by, so the mode leaves at once.
    if (!popup) return Leave();
    popup->SetContent(LoadKey(title), LoadKey(text), LoadKey(first), LoadKey(second));
    popup->SetAction({this, &CMultiMode::Leave}, {this, &CMultiMode::Leave});
    popup->Rest(CUxBase::SecondsToRead);
}

// Only takes note; FixedUpdate opens the dialog, so that it comes from the match's own step and
// not from within the network's callback.
void CMultiMode::Instance_OnStatusChange(CClientController::ClientStatus status) {
    if (status == CClientController::ClientStatus::Disconnect) mHasLostRoom = true;
}

void CMultiMode::_Disconnect() { ShowEnd("_mp_disconnected", "...", "_main_btnClose", "_mp_btnRetry"); }

// Sounds of the battle are stopped before the next screen is shown, so that they do not carry on
// there.
void CMultiMode::Leave() {
    CAudioManager* audio = CAudioManager::Instance();
    audio->StopAllSFX2D();
    audio->StopAllSFX3D();
    audio->OnActionpharseEnd();
    CUxManager* screens = CUxManager::Existing();
    screens->ShowPanelOfScene(screens->PopFlow("MainMenuPanel"));
}

// The entries are functions, so whether this is a client is asked when needed and not fixed at
// registration, and each make gives a fresh mode.
void RegisterMultiMode() {
    RegisterMatchMode({.order = VORN::EModeRow::Multi,
                       .isPrepared = [] { return CMatchManager::IsMPClient(); },
                       .name = [] { return std::string("Multi"); },
                       .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CMultiMode>(); },
                       .hud = HudParts{.pooler = true,
                                       .skill = true,
                                       .time = true,
                                       .piece = true,
                                       .stackcount = true,
                                       .commandfill = true,
                                       .ultimate = true}});
}
