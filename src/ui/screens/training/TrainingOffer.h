#pragma once

#include <string>

enum class ETrainingMode;

// What so many trainings cost in the mode that the player has chosen. The device remembers the mode.
struct TrainingOffer {
    explicit TrainingOffer(int times = 1);

    // The next mode, or the one before. The last is only for VIPs.
    static void StepMode(bool forward);
    std::string ModeName() const;
    // Whether the player has more than that. He is told when not.
    bool CheckBalances() const;

    ETrainingMode mode;
    int points = 0;
    int price = 0;
    std::string currency;
};
