#pragma once

#include "engine/device/Http.h"
#include "support/chance/Dice.h"

// While it lives, the server answers late or not at all now and then, by the clock of the test.
class BadLine : public engine::HttpLine {
public:
    // One transfer in so many goes wrong.
    BadLine(uint32_t seed, int rarity);
    BadLine(const BadLine&) = delete;
    ~BadLine() override;

    std::shared_ptr<engine::HttpRequest> Start(engine::HttpQuery query) override;
    int Mishaps() const { return mMishaps; }

private:
    Dice mDice;
    const int mRarity;
    int mMishaps = 0;
};
