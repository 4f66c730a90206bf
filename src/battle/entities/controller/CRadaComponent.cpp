/*
 * Finds the characters around a centre object and filters them for whoever asks. Both Query
 * overloads go through Collect, which calls Scan first and then applies QueryMode and the wanted
 * types. They differ only in the test for being alive that they hand over. ScanMode narrows the
 * search itself, QueryMode what is let through of its result.
 */
#include "battle/entities/controller/CRadaComponent.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "engine/scene/SceneObject.h"

CRadaComponent::CRadaComponent(engine::SceneObject* center) : mCenter(center) {
    mTimer.SetCountDown(ScanInterval);
}

void CRadaComponent::Scan() {
    if (DetectedRange == 0 || !mCenter) return;
    CGameUtility::FindTargetAOE(CurrentTeam, mCenter->Position(), ScanMode, mDetected, {}, DetectedRange);
    CheckBehaviourBoundary();
}

void CRadaComponent::Query(Characters& result, Types types) {
    Collect(result, types, [](const CCharacter& found) { return found.IsAlive() && !found.IsConfine(); });
}

void CRadaComponent::Query(Characters& result, Types types, const CCharacter* /*asking*/) {
    Collect(result, types, [](const CCharacter& found) { return !found.IsDead(); });
}

void CRadaComponent::Collect(Characters& result, Types types, bool (*isAlive)(const CCharacter&)) {
    result.clear();
    Scan();
    for (CCharacter* character : mDetected) {
        const CCharacterData* data = character->GetCharacterData();
        // Without data there is no type to compare, so such a character is left out.
        if (!data || !PassesQueryMode(*character, isAlive(*character))) continue;
        for (const VORN::ECharacterType type : types) {
            if (type == data->GetCharacterType()) result.push_back(character);
        }
    }
}

bool CRadaComponent::PassesQueryMode(const CCharacter& character, bool isAlive) const {
    using enum VORN::EScanMode;
    const bool isAlly = character.GetTeam() == CurrentTeam;
    switch (QueryMode) {
        case AllEnemy: return !isAlly;
        case AllEnemyAlive: return !isAlly && isAlive;
        case AllAlliance: return isAlly;
        case AllAllianceAlive: return isAlly && isAlive;
        case All: return true;
        case AllAlive: return isAlive;
        default: return false;
    }
}

bool CRadaComponent::IsCharInFightingZone() const { return mCenter && IsInFightingZone(mCenter->Position()); }

// Each corner sees the position in its own axes, so the zone may be turned in the world. With
// unturned, unscaled corners at x 0, z 0 and x 10, z 6, a position at x 4, z 3 gives 4, 3 and -6,
// -3 and is inside; x 11 gives 1 from the upper right and is outside. The edges belong to the
// zone.
bool CRadaComponent::IsInFightingZone(engine::Vector3 position) const {
    if (BoundaryList.size() < 2 || !BoundaryList[0] || !BoundaryList[1]) return true;
    const engine::Vector3 fromLowerLeft = BoundaryList[0]->ToLocal(position);
    const engine::Vector3 fromUpperRight = BoundaryList[1]->ToLocal(position);
    return fromLowerLeft.x >= 0 && fromLowerLeft.z >= 0 && fromUpperRight.x <= 0 && fromUpperRight.z <= 0;
}

void CRadaComponent::CheckBehaviourBoundary() {
    // Whoever has no scene object has no position to test and goes too, even where the zone has no
    // end.
    std::erase_if(mDetected, [this](const CCharacter* character) {
        return !character->SceneObject() || !IsInFightingZone(character->SceneObject()->Position());
    });
}
