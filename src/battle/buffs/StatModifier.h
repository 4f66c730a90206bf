#pragma once

#include "battle/entities/EEntityDataFields.h"
#include "netstate/ZSerializeProperties.h"

class CCharacter;

// How a change of a stat is measured: in the stat's own units, or in percent of its base value.
enum class StatUnit { Points, Percent };

// Whether a character's health goes up and down with a change of its maximum, and whether a label tells so.
enum class HealthFollows { No, Silently, WithLabel };

// One change of one stat of a character. Buffs get theirs from BuffEffects::Modify.
class StatModifier {
public:
    // It changes nothing yet, and never will when the character has no such stat.
    StatModifier(CCharacter& character, VORN::EEntityDataFields stat, StatUnit unit, HealthFollows health);

    // Whether it stands on a stat.
    explicit operator bool() const { return mModifier != nullptr; }
    float Amount() const { return mAmount; }
    void Set(float amount);
    // For good; a second time does nothing.
    void Remove();
    // From now on health no longer follows.
    void LeaveHealthAlone() { mHealth = HealthFollows::No; }

private:
    void MoveHealth(float change) const;

    engine::Ref<CCharacter> mCharacter;
    VORN::EEntityDataFields mStat;
    StatUnit mUnit;
    HealthFollows mHealth;
    float mAmount = 0;
    ZNetworkLayer::ZSerializeProperties::Modifier mModifier;
};
