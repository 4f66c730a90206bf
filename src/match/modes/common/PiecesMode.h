#pragma once

#include "match/modes/common/BattleMode.h"

class MapPieces;

// A battle that is fought piece by piece, each within its time: what the assault and the siege do alike. A
// mode walks onto a piece, and then sets State to Playing; after each tick of the fight it judges:
//
//     void CSiegeMode::UpdateEndPiece() {
//         if (IsTimeUp() || AreAttackersDown()) return Finish(false);
//         if (AreDefendersDown()) WalkOn();  // State becomes Moving
//     }
class PiecesMode : public BattleMode {
public:
    ~PiecesMode() override;

    // Those who hold the present piece, hidden ones included.
    virtual std::vector<CCharacter*> Defenders() const = 0;

protected:
    PiecesMode(std::string replayName, int pieceTimeMs);

    virtual void UpdateEndPiece() = 0;
    void WalkOn();
    void Finish(bool won);

    bool IsTimeUp() const { return static_cast<float>(mPieceTimeMs) < CurrentPieceTime; }
    static bool AreAttackersDown();
    bool AreDefendersDown() const;

    const int mPieceTimeMs;
    std::unique_ptr<MapPieces> mMap;  // made while the mode loads

private:
    void _UpdatePlaying(float dt) final;
    void BeginPiece();
    void Fight(float dt);
    void WaitToMove(float dt);
    void HandReplayOver();
    void EndMatch();

    const std::string mReplayName;
    ZCore::ZTimer mTimerPlaying;  // until the next check, or the walk
    float mCurPieceBeginTime = 0;
};
