#pragma once

#include "engine/Object.h"

#include <array>

class CCharacter;
class CInputController;

// Keeps the command gauge of a player's side. Time and the fury of its characters fill it up to three
// milestones; each that is reached is a stack, and a stack pays for one move.
class CCommandSkillCompoment : public engine::Object {
public:
    // A character's: turns the fury that it gains into charge. The character must have its events already.
    explicit CCommandSkillCompoment(CCharacter& character);
    // An input controller's: takes its regeneration, and spends.
    explicit CCommandSkillCompoment(CInputController& controller);

    void UpdateCommandSkillValue(float furyCharge);
    void UpdateCommandSkillValueForController(float furyCharge);
    // Spends one stack. The one that is being filled stays as full as it is.
    void CalculateCommandSkillValue();
    // Tells the input entity and the interface how many stacks there are, and how full the next one is.
    void CalculateStackCount(CInputController& controller) const;

private:
    static constexpr size_t MaxStacks = 3;

    void ReadMilestones();
    void Charge(CInputController* controller, float furyCharge) const;
    size_t Stacks(float value) const;
    // From so many stacks to the next.
    float Width(size_t stacks) const { return mMilestones[stacks + 1] - mMilestones[stacks]; }

    engine::Ref<CCharacter> mCharacter;
    engine::Ref<CInputController> mInputController;
    std::array<float, MaxStacks + 1> mMilestones{};  // the value at which there are so many stacks
};
