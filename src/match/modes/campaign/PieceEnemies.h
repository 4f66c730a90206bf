#pragma once

#include <vector>

class CCharacter;
class CNodeCharacterInfo;
class FightingZone;

// The enemies of one piece, and what their line-up has in store for them: late entrances, calls for help, and
// buffs that wait for a condition. Times are milliseconds into the piece.
class PieceEnemies {
public:
    explicit PieceEnemies(int pieceIndex);
    // It does not stand on its piece from the start.
    static bool ComesLater(const CNodeCharacterInfo& unit);

    const std::vector<CCharacter*>& All() const { return mEnemies; }
    // Shows those who do not come later, without any fury.
    void Appear() const;
    // Gives each buff whose condition holds, once.
    void UpdateBuff(float curPieceTime) const;
    // Brings in those whose moment has come.
    void UpdateAppearance(float curPieceTime) const;
    // Counts the fallen anew, which is what the late ones go by. Who is still hidden is not dead.
    bool AreAllDead();

    // On the overlay: the bar of a boss, and marks towards those outside the zone.
    void UpdateUIBoss() const;
    void UpdateWarning(const FightingZone& zone) const;

private:
    std::vector<CCharacter*> mEnemies;
    int mCountDeadEnemiesInCurPiece = 0;
};
