#pragma once

#include "battle/buffs/CBuffEffect_Base.h"

// What a debuff of one kind does to its carrier. No parameter changes it.
struct Affliction {
    struct StatChange {
        VORN::EEntityDataFields stat;
        float amount;
        StatUnit unit = StatUnit::Percent;
    };

    VORN::EStatus status;
    VORN::EDebuff icon;
    std::vector<VORN::EStatus> locks = {};
    std::vector<StatChange> changes = {};
};

// Puts a status on its carrier for a time, unless the carrier shrugs it off or is immune. The battle looks at
// the status, not at the debuff: several of a kind add up, and whatever clears the status ends them all.
class Debuff : public CBuffEffect_Base {
public:
    Debuff(const BuffOrder& order, Affliction affliction)
        : CBuffEffect_Base(order), mAffliction(std::move(affliction)) {}

protected:
    // The chance, the time and then the keys of its kind.
    void InitBuff(ParamReader& in) override;
    void InstanceBuff() override;
    void UpdateBuff(float deltaTime) override;

    virtual void ReadOwnKeys(ParamReader& in) { in.Need("Particles", mSigns); }
    // What a kind does beyond its affliction: as it takes hold, and in every update from then on.
    virtual void Begin() {}
    virtual void Act(float /*deltaTime*/) {}

    // The particles that show it.
    ParticleList mSigns;

private:
    const Affliction mAffliction;
    bool mIsActivated = false;
};
