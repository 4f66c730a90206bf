#pragma once

#include "battle/control/trees/BehaviorComponent.h"

#include <optional>
#include <vector>

namespace ZBehaviorTree::Components::Utility {

struct UtilityVector {
    // What `dot` answers for a vector without a direction: less than any two directions give.
    static constexpr float NoScore = -2;

    std::vector<float> values;

    float magnitude() const;
    // None without values.
    std::optional<UtilityVector> normalize() const;
    // How alike the two directions are, from -1 to 1. The other vector must not be shorter.
    float dot(const UtilityVector& vector) const;
};

// A behaviour, and the situation that it is best for.
struct UtilityPair {
    UtilityVector vector;
    BehaviorComponent::Child behavior;
};

// Asks the behaviour whose situation is most like the present one; of equals the first.
class UtilitySelector final : public BehaviorComponent {
public:
    UtilitySelector(std::function<UtilityVector()> utilityFunction, std::vector<UtilityPair> pairs)
        : mUtilityFunction(std::move(utilityFunction)), mUtilityPairs(std::move(pairs)) {}
    BehaviorReturnCode Behave(float dt) override;

private:
    BehaviorComponent* Pick() const;

    std::function<UtilityVector()> mUtilityFunction;
    std::vector<UtilityPair> mUtilityPairs;
};

}  // namespace ZBehaviorTree::Components::Utility
