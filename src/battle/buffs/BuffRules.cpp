/*
 * Gives buffs a few shared helpers: a scan around a character, an in-place shuffle, two checks of
 * a character's state and a comparison of two floats that is chosen by an enum.
 */
#include "battle/buffs/BuffRules.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "core/CGameUtility.Random.h"

std::vector<CCharacter*> ScanAround(const CCharacter& character, VORN::EScanMode mode, uint16_t range) {
    CGameUtility::Targets found;
    CGameUtility::FindTargetAOE(&character, character.GetPosition(), mode, found, {}, range);
    return found;
}

// Each swap makes two draws, so three targets take six numbers from the generator and a list of
// one still takes two. An empty list takes none, and the modulo never meets a size of 0.
void ShuffleNTarget(std::vector<CCharacter*>& targets) {
    const auto drawPlace = [&] {
        return static_cast<size_t>(CGameUtility::LogicalRandomInRange(0, 100)) % targets.size();
    };
    for (size_t swaps = 0; swaps < targets.size(); ++swaps) {
        const size_t first = drawPlace();
        const size_t second = drawPlace();
        std::swap(targets[first], targets[second]);
    }
}

bool IsHelpless(const CCharacter& character) {
    return character.IsStun() || character.IsFreeze() || character.IsSleep();
}

bool IsWalking(const CCharacter& character) { return IsInState(character, "Move"); }

bool Holds(float value, ECompareOperator comparison, float threshold) {
    switch (comparison) {
        // An exact match, without any tolerance.
        case ECompareOperator::Equals: return value == threshold;
        case ECompareOperator::Less: return value < threshold;
        case ECompareOperator::Greater: return value > threshold;
        case ECompareOperator::LessEqual: return value <= threshold;
        case ECompareOperator::GreaterEqual: return value >= threshold;
        default: return false;
    }
}
