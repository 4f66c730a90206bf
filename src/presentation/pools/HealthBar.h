#pragma once

#include "battle/entities/BattleTypes.h"
#include "core/ZTimer.h"
#include "presentation/pools/CPoolerObjectUx.h"

// What both kinds of health bar do: they serve one character until it dies, and show what it has just lost in
// a second fill, which waits a moment and then chases the first.
class HealthBar : public CPoolerObjectUx {
public:
    // None while the bar is in its pool.
    engine::Ref<CCharacter> Character;

    void Init() override;
    void Release() override;

    virtual void SetTeam(VORN::ETeam team) = 0;
    virtual void OnCharacterHPChange() = 0;
    void OnCharacterKilled(CCharacter* /*killer*/) { ReturnToPool(); }

protected:
    // Whether the point above the character is there, and shown.
    bool HasTarget() const;
    // One step of the delayed fill towards the current one. Answers its new value.
    float Chase(float delayed, float current, float seconds);
    // The team of the first of the player's heroes; the neutral one without any.
    static VORN::ETeam TeamOfOwnHeroes();

    engine::Ref<engine::SceneObject> Target;

private:
    ZCore::ZTimer timer;
    bool isTrigger = false;  // the wait has begun
    bool isAnim = false;     // the wait is over
};
