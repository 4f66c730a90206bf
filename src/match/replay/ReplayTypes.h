#pragma once

#include <cstdint>

// The numbers of replay files and of real-time messages; none may ever change.

enum class EReplayCommandHeader : int32_t {
    MatchInfo = 0,
    EntityCreate = 1,
    EntityInfo = 2,
    SpawnParticles = 3,
    EntityAnimation = 4,
    UnSpawnParticles = 5,
    SpawnLineRender = 6,
    UnSpawnLineRender = 7,
    SpawnText = 8,
    MatchStart = 9,
    Statistics = 10,
    ApplyDamage = 11,
    ApplyHeal = 12,
    EntityDie = 13,
    CameraChange = 14,
    BattlePiece = 15,
    SkipStart = 16,
    SkipEnd = 17,
    UpdateTimeEnable = 18,
    UpdateTimeDisable = 19,
    StatusIconAdd = 20,
    StatusIconRemove = 21,
    StatusIconAdd_V2 = 22,
    StatusIconRemove_V2 = 23,
    EndMatch = 24,
    CharacterDie = 25,
    PlaySfx = 26,
    PlaySfxTransform = 27,
    PlayVoice = 28,
    PlayerInfo = 29,
    MatchStart2 = 30,
    MappingInfo = 31,
    SpawnText_V2 = 32,
    UnSpawnParticles_Deprecated = 33,
    SpawnParticles_Deprecated = 34,
    ShowStartingContent = 35,
    ShowScore = 36,
    ResetTime = 37,
    Statistics_V2 = 38,
    SpawnProjectile = 39,
    UnSpawnProjectile = 40,
};

enum class EReplayGameType : uint8_t {
    Campaign,
    Crusade,
    AssaultV2,
    GuildWar,
    Multi,
    ArenaV1,
    Robbery,
    Castle
};

// What a group of values in an EntityInfo command tells.
enum class EReplayPropertiesKey : int32_t {
    EActive,
    EPosition,
    E3DPosition,
    ERotation,
    E3DRotation,
    EHP,
    EFurry,
    ECharData,
    ETeam,
    EInputTurnToMove,
    EInputSkillCommandValue,
};

// How a particle went back to its pool.
enum class EParticleReturn : uint8_t { Return = 1, Immediate, ByCount, Instance };
