#pragma once

#include "match/modes/common/PieceWalk.h"

class CAssaultV2Mode;

// The way from base to base. Everybody has his place at each gate and behind it, and at the gate there is
// time for potions.
class AssaultWalk final : public PieceWalk {
public:
    AssaultWalk(CAssaultV2Mode& mode, const MapPieces& map, bool isFirst, CInputController* hand,
                engine::Callback<> entered);

private:
    void OnEndPiece() override;
    void Reveal() override;
    float MoveToRecallZone() override;
    bool Rest() override;
    void Appear() override;
    CCharacter* MoveToNextPiece() override;
    float StartingPoint() const override;
    void OnIntoPiece() override;

    CAssaultV2Mode& mMode;
    std::vector<CCharacter*> mListAttacker;  // in the order of their places; who cannot walk comes last
};
