#pragma once

#include "match/modes/common/BattleMode.h"

class MapPieces;

// A battle that is fought piece by piece, each within its time. A mode walks onto a piece, and then sets
// State to Playing; after each tick of the fight it judges:
//
//     void CSiegeMode::UpdateEndPiece() {
//         if (_CheckPieceEndTime() || _CheckTeamAttackDie()) return Finish(false);
//         if (_CheckTeamDefendDie()) WalkOn();  // State becomes Moving
//     }
class PiecesMode : public BattleMode {
public:
    ~PiecesMode() override;

    // Those who hold the present piece, hidden ones included.
    virtual std::vector<CCharacter*> Defenders() const = 0;

protected:
    // Without a name nobody else will watch the replay, and it is not uploaded.
    PiecesMode(std::optional<std::string> replayName, int pieceTimeMs, float tickSeconds = 0.2f);

    void _UpdatePlaying(float dt) override;
    virtual void BeginPiece();
    virtual void Tick();
    virtual void UpdateEndPiece() = 0;
    void WalkOn();
    void Finish(bool won);

    bool _CheckPieceEndTime() const { return static_cast<float>(mPieceTimeMs) < CurrentPieceTime; }
    virtual bool _CheckTeamAttackDie();
    virtual bool _CheckTeamDefendDie();

    const int mPieceTimeMs;
    std::unique_ptr<MapPieces> mMap;  // made while the mode loads

private:
    void Fight(float dt);
    void WaitToMove(float dt);
    void HandReplayOver();
    void EndMatch();

    const std::optional<std::string> mReplayName;
    const float mTickSeconds;
    ZCore::ZTimer mTimerPlaying;  // until the next check, or the walk
    float mCurPieceBeginTime = 0;
};
