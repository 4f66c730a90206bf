#pragma once

#include <cstdint>

// The states of a battle, and the steps inside each. Every mode walks those that it needs in its own order.
namespace VORN {

enum class EMatchState : uint8_t { Loading, Intro, Moving, Playing, Pause, Event, Ending };

enum class EMatchLoading : uint8_t {
    Beginning,
    Config,
    Map,
    Audio,
    CharTeamA,
    FusionTeamA,
    AsisstTeamA,
    CharTeamB,
    FusionTeamB,
    AsisstTeamB,
    ItemDropEffect,
    SpecialObject,
    LoadSkillConfig,
    Skill,
    ExtraSkill,
    EnemyExtraSkill,
    NativeSkill,
    MapSkill,
    FateSkill,
    Ux,
    Projectile,
    Particle,
    Text,
    LineRenderer,
    UserInput,
    FSM,
    Tutorial,
    BubbleTalk,
    Storyline,
    Replay,
    ReplayRecord,
    Condition,
    Ending,
    MPWaiting,
};

enum class EMatchPlaying : uint8_t {
    Beginning,
    Entering,
    Playing,
    Tutorial,
    WaitToUploadReplay,
    UploadReplay,
    WaitToMove,
    StopRecording,
    Storyline,
    OnEndMatch,
    WaitToSendMatch,
    WaitToReceiveResult,
    WaitToEnding,
    WaitingToUploadReplay,
    Done,
};

enum class EMatchMoving : uint8_t {
    Beginning,
    Recall,
    UsingItem,
    Appearance,
    OnEndPiece,
    Moving,
    OnNewPiece,
    Ending
};
enum class EMatchPause : uint8_t { Beginning, Pause };
enum class EMatchIntro : uint8_t { Beginning, Intro, Ending };
enum class EMatchEnding : uint8_t {
    Beginning,
    ShowResult,
    Crusade,
    Campaign,
    Win,
    Lose,
    Error,
    ClearParticle,
    Tracking,
    Ending
};
enum class EMatchEvent : uint8_t { Beginning, Rune, Sentry, Portal, Ending };
enum class EMatchResult : uint8_t { Win, Lose, Error };

// The rows of the mode table. Of those whose match record is held, the first is fought.
enum class EModeRow : uint8_t {
    Skirmish,
    MultiHost,
    Multi,
    AssaultV2,
    Castle,
    Campaign,
    Hook,
    Robbery,
    Boss,
    ArenaV1,
    ReplayViewer
};

}  // namespace VORN
