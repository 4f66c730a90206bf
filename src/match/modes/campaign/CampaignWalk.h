#pragma once

#include "match/modes/common/PieceWalk.h"

// The walk between the pieces of a node: in fast motion, and in formation.
class CampaignWalk final : public PieceWalk {
public:
    CampaignWalk(const MapPieces& map, int pieceIndex, CInputController* hand, engine::Callback<> entered);

private:
    void Reveal() override;
    float MoveToRecallZone() override;
    void Appear() override;
    CCharacter* MoveToNextPiece() override;
    void OnCrossing() override;
    float StartingPoint() const override;
};
