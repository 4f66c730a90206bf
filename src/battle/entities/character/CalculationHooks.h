#pragma once

#include "engine/Event.h"

// Where buffs change an amount that is about to land. A hook reads what is known of it and adds its share to
// the amount: `void Amplify(const DamageCalculation& hit, int& amount)`. It does not see the others' shares
// in the calculation.
template <class Calculation>
class CalculationHooks {
public:
    using Hooks = engine::Event<const Calculation&, int&>;

    Hooks PreDamageCalculate;
    Hooks PosDamageCalculate;

    template <class Owner, class Hook>
    void RegisterPreEvents(Owner* owner, Hook hook) {
        PreDamageCalculate.Add(owner, hook);
    }
    template <class Owner, class Hook>
    void UnregisterPreEvents(Owner* owner, Hook hook) {
        PreDamageCalculate.Remove(owner, hook);
    }
    template <class Owner, class Hook>
    void RegisterPosEvents(Owner* owner, Hook hook) {
        PosDamageCalculate.Add(owner, hook);
    }
    template <class Owner, class Hook>
    void UnregisterPosEvents(Owner* owner, Hook hook) {
        PosDamageCalculate.Remove(owner, hook);
    }
};
