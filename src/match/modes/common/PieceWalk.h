#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"
#include "engine/Math.h"

#include <vector>

class CCharacter;
class CInputController;
class MapPieces;

// The way of the player's team onto one piece of a map: it gathers where it has won, the next enemies appear,
// and it walks in. The characters walk by themselves; this only tells them where to. Each kind of battle says
// how its team stands and walks.
class PieceWalk {
public:
    virtual ~PieceWalk();

    // One fixed step; true when the fight can begin.
    bool Step(float dt);

protected:
    // How long the camera takes to the way ahead.
    static constexpr float LookAheadSeconds = 1.5f;

    // What the kinds of battle measure apart.
    struct Measures {
        int pieceWidth = 0;
        float middlePiece = 0;                     // over which the camera rests at the origin
        float gatherSeconds = 0, linkSeconds = 0;  // for each unit of the longest way to the gathering
    };

    // `entered` runs when the leader crosses into the piece. The hand may be none.
    PieceWalk(const MapPieces& map, int pieceIndex, bool isFirst, CInputController* hand, Measures measures,
              engine::Callback<> entered);

    // These come in this order. The first walk begins without a gathering.
    virtual void OnEndPiece();
    virtual void Reveal();
    // Sends everybody to his place, and answers the longest of their ways.
    virtual float MoveToRecallZone() = 0;
    // Once a step until it answers true.
    virtual bool Rest() { return true; }
    virtual void Appear() = 0;
    // Sends everybody onto the piece, and answers who leads; none when nobody can walk.
    virtual CCharacter* MoveToNextPiece() = 0;
    virtual void OnCrossing() {}
    // The x at which the leader ends the walk.
    virtual float StartingPoint() const = 0;
    virtual void OnIntoPiece();

    // Those who can walk, in the order of their list.
    static std::vector<CCharacter*> Walkers();

    const MapPieces& mMap;
    const int mPiece;     // the one that is entered
    const bool mIsFirst;  // of the battle
    std::vector<CCharacter*> mWalkers;

private:
    enum class Stage { EndPiece, Reveal, Recall, Gather, Rest, SetOut, Approach, Enter, Settle, Done };

    // Each does one step of its stage, and names the stage of the next step.
    Stage Work(float dt);
    Stage Recall();
    Stage Gather(float dt);
    Stage SetOut();
    Stage Approach(float dt);
    Stage Enter(float dt);
    Stage Settle(float dt);

    // Whether the leader has come so far.
    bool HasReached(float x) const;
    engine::Vector3 CameraOver(int piece) const;

    const engine::Ref<CInputController> mHand;
    const Measures mMeasures;
    const engine::Callback<> mEntered;

    Stage mStage = Stage::EndPiece;
    CCharacter* mLeadChar = nullptr;
    ZCore::ZTimer mTimerMoving, mTimerEventLink;
};
