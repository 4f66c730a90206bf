/*
 * Wraps the game's global managers into one battle that the room can drive. The constructor sets
 * up the match data and the scene; then Load is called until IsLoaded, Begin once, and PlayTurn
 * for each turn. Orders wait in a queue for each team until a turn plays them. TakeNews hands out
 * the part of the recording that hasn't been told yet.
 */
#include "room/HostedBattle.h"

#include "battle/control/input/CInputCommandList.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/ZMultiMatchInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "room/HostMode.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

using RCommand = CReplayManager::RCommand;
using VORN::ETeam;
using ZNetworkLayer::ZMessageBuffer;

HostedBattle::HostedBattle(const engine::Json& match, int nodeID) {
    const auto info = std::make_shared<ZMultiMatchInfo>(match);
    // The host mode's isPrepared looks at this flag, so it has to stand before the match manager
    // is asked for below.
    info->IsServer = true;
    const engine::Json* seed = engine::Find(match, "_s");
    CDataManager* data = CDataManager::Instance();
    // A missing seed, or one that isn't a number, becomes 1.
    data->LoadMultiMatchInfo(info->MatchID,
                             seed ? engine::ParseNumber<int>(engine::Text(*seed)).value_or(1) : 1, nodeID);
    data->MultiMatchInfo->OpponentInfo = info;
    engine::Scene::Load(data->MultiMatchInfo->NodeInfo->SceneID);
    CUxManager::Init("PlayScene01");  // its name for any battle
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    CMatchManager::Instance();
}

HostedBattle::~HostedBattle() { engine::Scene::Clear(); }

HostMode& HostedBattle::Mode() const { return *CMatchManager::Mode<HostMode>(); }

void HostedBattle::Load() {
    Mode().FixedUpdate(StepSeconds);
    engine::Frame::Advance(StepSeconds);
}

bool HostedBattle::IsLoaded() const { return Mode().State != VORN::EMatchState::Loading; }

void HostedBattle::LeaveToItself(ETeam team) {
    for (CCharacter* character : CEntityManager::Instance()->Characters) {
        if (character->GetTeam() == team) character->SetAutoPlaySkill(true);
    }
}

void HostedBattle::Begin() { CMatchManager::Instance()->MultiplayerGoToPlaying(); }

bool HostedBattle::TakeOrders(ETeam team, ZMessageBuffer& message) {
    const CEntity* hand = CEntityManager::Instance()->FindEntityByUDID(message.Read<uint16_t>());
    const size_t begin = message.Position();
    CInputCommandList trial;
    // The list is read in full on a trial, so that one that can't be read or has more than 16
    // commands is refused before it is queued.
    if (!trial.Deserialize(message) || trial.Commands.size() > LongestList) return false;

    constexpr size_t Patience = 20;
    std::deque<ZMessageBuffer>& waiting = mOrders.at(static_cast<size_t>(team));
    // Without the null check, an entity that isn't found would pass as the hand of a team that has
    // none.
    const bool isOwnHand = hand && hand == CEntityManager::Instance()->FindInputEntityByTeam(team);
    // Both cases are dropped without blame. Twenty lists at two a turn are ten turns, or one
    // second, of orders in store.
    if (!isOwnHand || waiting.size() == Patience) return true;
    // Back to the start of the list, behind the ID, where the hand is to begin reading.
    message.SetPosition(begin);
    waiting.push_back(message);
    return true;
}

void HostedBattle::PlayOrders() {
    for (const ETeam team : {ETeam::TeamA, ETeam::TeamB}) {
        std::deque<ZMessageBuffer>& waiting = mOrders.at(static_cast<size_t>(team));
        CInput* hand = CEntityManager::Instance()->FindInputEntityByTeam(team);
        for (size_t list = 0; list < ListsInTurn && !waiting.empty(); ++list) {
            // Without a hand the orders are still taken off, so they don't pile up.
            if (hand) hand->OnMPInputCommand(waiting.front());
            waiting.pop_front();
        }
    }
}

void HostedBattle::PlayTurn() {
    ++mTurn;
    PlayOrders();
    for (int step = 0; step < StepsInTurn; ++step) Advance();
}

// The match manager steps the battle, and one frame everything that goes by frames. No close-up slows it
// down: on the players' devices time goes on.
void HostedBattle::Advance() {
    const float seconds = static_cast<float>(mTurn) * TurnSeconds;
    CMatchManager::Instance()->MultiplayerUpdateTurn(mTurn, seconds);
    CReplayManager::Instance()->UpdateReplayRecorder(StepSeconds);
    engine::Frame::SetTimeScale(1);
    engine::Frame::Advance(StepSeconds);
}

void HostedBattle::GiveUp(ETeam team) { Mode().GiveUp(team); }

std::optional<ETeam> HostedBattle::Winner() const { return Mode().Winner(); }

std::span<const RCommand> HostedBattle::TakeNews() {
    const std::span<const RCommand> recorded = CReplayManager::Instance()->GetReplayData();
    // exchange returns the old mark and sets the new one: with 40 told of 55, the last 15 go out
    // and the mark becomes 55. The span only points at the commands, so use it before more is
    // recorded.
    return recorded.subspan(std::exchange(mTold, recorded.size()));
}
