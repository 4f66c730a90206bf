#pragma once

#include "engine/Enum.h"

#include <cstdint>
#include <string_view>

// What the players of a match and its room say to each other. Every message begins with a byte that tells
// what it is: from 0 to 12 the same in every room, above that by the kind of the server.
namespace ZNetworkLayer {

// A room lets in only games that say this name when they connect.
inline constexpr char ApplicationIdentifier[] = "RUDV2";

enum class CommonMessageHeader : uint8_t {
    None,
    ConnectionAccept,
    Playerinfo,
    SyncTeamInfo,
    SyncInfo,
    Ready,
    Start,
    LoadingComplete,
    GameStart,
    ChooseSide,
    ChatOutgoing,
    ChatInComing,
    Count,
};

// Of a server that passes on what happens in the battle.
enum class ZFPSMessageHeader : uint8_t {
    Begin = 13,
    SpawnObject,
    UnSpawnObject,
    RestoreObject,
    InputInfo,
    ObjectInfo,
    ChatTeam,
    ChatAll,
    TurnConfirm,
    Count,
};

// Of a server that passes on what the players do.
enum class ZLockStepMessageHeader : uint8_t { Action = 13, TurnInfo, TurnConfim, TurnExecute, Count };

// Messages of one channel arrive in the order of sending.
enum class MessageChannel { Room = 0, Chat = 2, Logic = 3 };

enum class GameRoomState : uint8_t { GameRoomWaitingRoom, GameRoomLoading, GameRoomActionPharse };

enum class ChatChannel : uint8_t { Global, Team };

}  // namespace ZNetworkLayer

namespace VORN {

// The keys of what a room knows of each player.
namespace ENetworkUserDataKey {
inline constexpr std::string_view TEAM = "_t";
inline constexpr std::string_view MATCHRESULT = "_mr";
inline constexpr std::string_view MATCHDATA = "_m";
inline constexpr std::string_view CLIENT_HERO_CHOICE = "_h";
inline constexpr std::string_view CLIENT_TURN_AHEAD = "_ta";
inline constexpr std::string_view CLIENT_TURN_AHEAD_CONFIRM = "_tac";
inline constexpr std::string_view VERSION = "_v";
inline constexpr std::string_view GAME_PROGRESSION = "_p";
inline constexpr std::string_view SEED = "_s";
inline constexpr std::string_view MATCH_ID = "_mid";
inline constexpr std::string_view PHASE_TIMER = "_pt";
}  // namespace ENetworkUserDataKey

enum class EPVPGameProgression {
    Connected,
    DisconnectedChoicePhase,
    HeroChoiceSoloPhase,
    HeroChoiceFirstPhase,
    RandomHeroFirstPhase,
    HeroChoiceFirstPhaseComplete,
    HeroChoiceSecondPhase,
    RandomHeroSecondPhase,
    HeroChoiceSecondPhaseComplete,
    Ready,
    Playing,
    EndMatch,
};
BOOST_DESCRIBE_ENUM(EPVPGameProgression, Connected, DisconnectedChoicePhase, HeroChoiceSoloPhase,
                    HeroChoiceFirstPhase, RandomHeroFirstPhase, HeroChoiceFirstPhaseComplete,
                    HeroChoiceSecondPhase, RandomHeroSecondPhase, HeroChoiceSecondPhaseComplete, Ready,
                    Playing, EndMatch)

}  // namespace VORN
