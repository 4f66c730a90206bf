#pragma once

#include "engine/Json.h"

class CCharacter;
class CEntity;

namespace VORN {

enum class ENpcSelectorType {
    None,
    CurrentSelector,
    LowestStatSelector,
    HighestStatSelector,
    LowestHPSelector,
    HighestHPSelector,
    LowestHPPercentSelector,
    HighestHPPercentSelector,
    NearestSelector,
    FarthestSelector,
    AtCrowdedSelector,
    RandomSelector,
    LowestFurySelector,
    HighestFurySelector,
    LowestDamageSelector,
    HighestDamageSelector,
    GetFromLibrarySelector,
};
BOOST_DESCRIBE_ENUM(ENpcSelectorType, None, CurrentSelector, LowestStatSelector, HighestStatSelector,
                    LowestHPSelector, HighestHPSelector, LowestHPPercentSelector, HighestHPPercentSelector,
                    NearestSelector, FarthestSelector, AtCrowdedSelector, RandomSelector, LowestFurySelector,
                    HighestFurySelector, LowestDamageSelector, HighestDamageSelector, GetFromLibrarySelector)

// Picks the target of a skill.
class INpcSelector {
public:
    virtual ~INpcSelector() = default;

    // Takes over what a description sets. Scan modes and stats that it leaves out stay as they were.
    virtual void Init(const engine::Json& extraData) = 0;
    // For whoever casts; none when nobody fits.
    virtual CCharacter* SelectUnit(CEntity* owner) = 0;
};

// There is one selector of each kind, which all skills share.
namespace CSelectCharacterFactory {

// For an entry of a skill's "Target_Selector", such as {"type": "NearestSelector", "mode": 1}: ready to be
// used at once. None when the entry names no kind.
INpcSelector* Create(const engine::Json& description);
// For the end of a battle: what the selectors remember would change the next one.
void Reset();

}  // namespace CSelectCharacterFactory
}  // namespace VORN
