#pragma once

#include "battle/entities/BattleTypes.h"
#include "core/ZTimer.h"
#include "engine/Math.h"
#include "engine/Object.h"

#include <span>
#include <vector>

class CCharacter;
namespace engine {
class SceneObject;
}

// Tells which characters stand around a scene object, inside the fighting zone.
class CRadaComponent {
public:
    using Characters = std::vector<CCharacter*>;
    using Types = std::span<const VORN::ECharacterType>;

    explicit CRadaComponent(engine::SceneObject* center);

    VORN::EScanMode ScanMode = VORN::EScanMode::AllEnemy;
    // Of those that the scan finds; only the first six modes let anybody through.
    VORN::EScanMode QueryMode = VORN::EScanMode::AllEnemyAlive;
    VORN::ETeam CurrentTeam = VORN::ETeam::TeamA;
    uint16_t DetectedRange = 0;  // 0 switches scanning off
    float ScanInterval = 0.33f;
    // The lower left and the upper right corner of the fighting zone. Without them it has no end.
    std::vector<engine::Ref<engine::SceneObject>> BoundaryList;

    void Update(float dt) { mTimer.Update(dt); }
    void Scan();
    // Scans, and fills `result` in the order of the battle's characters: once for each entry of `types` that
    // fits. Nobody who is confined counts as alive.
    void Query(Characters& result, Types types);
    // The same for a character that asks: here everybody with health left is alive.
    void Query(Characters& result, Types types, const CCharacter* asking);

    bool IsCharInFightingZone() const;
    bool IsInFightingZone(engine::Vector3 position) const;
    // Forgets those of the last scan who stand outside the zone.
    void CheckBehaviourBoundary();

private:
    void Collect(Characters& result, Types types, bool (*isAlive)(const CCharacter&));
    bool PassesQueryMode(const CCharacter& character, bool isAlive) const;

    engine::Ref<engine::SceneObject> mCenter;
    Characters mDetected;
    ZCore::ZTimer mTimer;
};
