#pragma once

#include "engine/Math.h"
#include "engine/scene/Bound.h"

namespace engine {
class Animator;
}

// The gem over the lottery's cards. It floats; during a draw it sinks to the middle and trembles; then it
// bursts. The states of its animator say how long each takes.
class LotteryGem : public engine::Component {
public:
    void Rest();
    // In the colours of that general picture: "Gem2".
    void Charge(std::string_view picture);
    bool IsCharged() const;
    // In a shower of light if there are prizes in it.
    void Explode(bool hasPrizes);
    // Far enough for the prizes to come out of it.
    bool HasBurst() const;

protected:
    void Created() override;
    void FrameStep(float seconds) override;

private:
    void Pose(engine::Vector2 place, float size, float tilt);

    engine::Bound<engine::Animator> mAnimator;
    engine::Bound<> mBody, mSparks;
    float mSeconds = 0;  // since it was built
};

// A prize of a draw. It lies face down until it is punched, and then turns over with a jump.
class LotteryPrize : public engine::Component {
public:
    void Punch(float speed);
    bool IsPunched() const;

protected:
    void Created() override;
    void FrameStep(float seconds) override;

private:
    engine::Bound<engine::Animator> mAnimator;
    engine::Bound<> mFace;
};
