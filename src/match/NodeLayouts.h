#pragma once

#include "engine/Math.h"

#include <boost/json/fwd.hpp>

#include <array>
#include <memory>
#include <string>
#include <vector>

// Who stands where on the field of a node, as its file in "Configs/Nodes/" tells; one layout for each kind of
// battle. A reader throws engine::ParseError at the first fault, and what it has read stays; a `marker` then
// tells the step that it had reached.

class CNodeCharacterInfo;
using LineUp = std::vector<std::shared_ptr<CNodeCharacterInfo>>;
using Places = std::vector<engine::Vector3>;

// For the campaign and the crusade. Piece 0 has the slots of the player's team, the others have enemies.
class CCampaignNodeConfig {
public:
    struct PieceInfo {
        int Index = 0;
        int StartingPoint = 0;        // the x at which its fight begins
        engine::Vector3 RecallPoint;  // where the team gathers before it walks on
        float RecallSpacing = 0;
        LineUp Heroes;  // pets follow; none in the slots that the party does not fill
        LineUp Allies;
        LineUp Enemies;
    };

    void LoadJSON(const boost::json::value& data, size_t partySize, std::string& marker);
    // The first enemy with that number in its line-up, or none.
    std::shared_ptr<CNodeCharacterInfo> GetEnemyByIndex(int index) const;

    // By their index; one that the file does not name is empty.
    std::vector<PieceInfo> Pieces;
};

// For the intro.
class CHookNodeConfig {
public:
    void LoadJSON(const boost::json::value& data);

    float MoveAtStarting = 0;  // how far each side walks in
    LineUp MyCharacters, EnemyCharacters;
};

class CBossNodeConfig {
public:
    void LoadJSON(const boost::json::value& data, std::string& marker);

    int Pattern = 0;    // 1 is the second variant
    int HealthBar = 0;  // segments
    int CameraFOV = 0;
    float FadeTime = 0;
    float IntroTeamDelayMoveTime = 0;
    std::vector<Places> IntroTeamPositions;  // the waypoints of the team
    Places BattleTeamPosition;
    engine::Vector3 IntroBossPosition, BossRotation;
    std::shared_ptr<CNodeCharacterInfo> Boss;
};

// For real-time battles.
class CArenaNodeConfig {
public:
    float LimitedTime = 0, MoveDistance = 0;  // no file sets them
    Places ListPosTeamAttack, ListPosTeamDefense;
};

// For the arena and the robbery.
class CArenaV1Config : public CArenaNodeConfig {};

// For the assault and the guild war. Bases count from 1 to 3 and places from 0; what the file lacks is the
// origin.
class CAssaultV2NodeConfig {
public:
    void LoadJSON(const boost::json::value& data);

    engine::Vector3 GetCameraLinkPosition(int base) const;
    engine::Vector3 GetAttackerEntrancePosition(int base, int index) const;
    engine::Vector3 GetAttackerPosition(int base, int index) const;
    engine::Vector3 GetDefenderPosition(int base, int index) const;
    engine::Vector3 GetTowerPosition() const { return mTowerPosition; }

private:
    static constexpr size_t Bases = 3;

    std::array<engine::Vector3, Bases> mCameraLinkPositions;
    std::array<Places, Bases> mAttackerEntrancePositions, mAttackerPositions, mDefenderPositions;
    engine::Vector3 mTowerPosition;
};

// For a siege, round by round. A round has five places for a team, or none.
class CCastleNodeConfig {
public:
    static constexpr size_t Rounds = 3;

    void LoadJSON(const boost::json::value& data);

    Places CameraPositions = Places(Rounds);
    std::array<Places, Rounds> Team1Positions, Team2Positions;
};
