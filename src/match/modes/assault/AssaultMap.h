#pragma once

class CAssaultV2NodeConfig;

// The bases of a defence lie one behind the other. They count from the innermost, but the pieces of the map
// from where the attackers come.
namespace AssaultMap {

// That of the innermost base.
int LastPiece();
// The piece of a base, or the base of a piece.
int Opposite(int baseOrPiece);
// Who stands where.
const CAssaultV2NodeConfig& Layout();

}  // namespace AssaultMap
