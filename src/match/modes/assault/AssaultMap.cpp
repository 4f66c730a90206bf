/*
 * Translates between bases and map pieces and hands out the layout of places.
 */
#include "match/modes/assault/AssaultMap.h"

#include "match/NodeLayouts.h"
#include "model/constants/ZGeneralInfo.h"
#include "tables/CDataManager.h"

namespace AssaultMap {

int LastPiece() { return CDataManager::Instance()->GeneralInfo().AssaultV2.MaxBaseLevel; }

// It is its own inverse: with 5 pieces, base 5 is piece 1 and piece 1 is base 5.
int Opposite(int baseOrPiece) { return LastPiece() - baseOrPiece + 1; }

const CAssaultV2NodeConfig& Layout() {
    static const CAssaultV2NodeConfig Missing;
    const auto config = CDataManager::Instance()->AssaultV2NodeConfig;
    return config ? *config : Missing;
}

}  // namespace AssaultMap
