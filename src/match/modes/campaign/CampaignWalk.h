#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"

#include <vector>

class CCharacter;
class CInputController;
class MapPieces;

// The way of the player's team onto one piece, in fast motion: it gathers where it has won, the next enemies
// appear, and it walks in. The characters walk by themselves; this only tells them where to.
class CampaignWalk {
public:
    // `entered` runs when the leader crosses into the piece. The hand may be none.
    CampaignWalk(const MapPieces& map, int pieceIndex, CInputController* hand, engine::Callback<> entered);

    // One fixed step; true when the fight can begin.
    bool Step(float dt);

private:
    enum class Stage { OnEndPiece, Reveal, Recall, Gather, Appear, SetOut, Approach, Enter, Settle, Done };

    // Each does one step of its stage, and names the stage of the next step.
    Stage Work(float dt);
    Stage OnEndPiece();
    Stage Reveal();
    Stage MoveToRecallZone();
    Stage Gather(float dt);
    Stage Appear();
    Stage MoveToNextPiece();
    Stage Approach(float dt);
    Stage Enter(float dt);
    Stage Settle(float dt);

    bool IsFirst() const { return mPiece == 1; }
    // Whether the leader has come so far.
    bool HasReached(float x) const;

    const MapPieces& mMap;
    const int mPiece;  // the one that is entered
    const engine::Ref<CInputController> mHand;
    const engine::Callback<> mEntered;

    Stage mStage = Stage::OnEndPiece;
    std::vector<CCharacter*> mListAliveCharacter;  // those who walk
    CCharacter* mLeadChar = nullptr;               // the foremost; none when nobody can walk
    ZCore::ZTimer mTimerMoving, mTimerEventLink;
};
