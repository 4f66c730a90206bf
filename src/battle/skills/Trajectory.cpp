#include "battle/skills/Trajectory.h"

#include "engine/Text.h"

#include <algorithm>

using engine::Vector3;

namespace ZAnimationPath {

namespace {

// Times and heights count with the seven digits with which they would be written.
float AsWritten(float value) { return engine::ParseNumber<float>(engine::ToText(value)).value_or(0); }

// The clock of all shapes. By itself it stands still at its begin.
class BaseTrajectory : public ITrajectoryPath {
public:
    explicit BaseTrajectory(ETrajectoryType type) : mType(type) {}

    void Init(const TrajectoryData& data) final {
        mBegin = data.begin;
        mEnd = data.end;
        mDuration = AsWritten(data.duration);
        mHeight = AsWritten(data.height);
        mTime = mProgress = 0;
    }
    Vector3 Calculate(float dt) final {
        mTime += dt;
        mProgress = mDuration > 0 ? std::clamp(mTime / mDuration, 0.0f, 1.0f) : 1;
        return PointAt(mProgress);
    }
    bool IsComplete() const final { return mProgress >= 1; }
    void Start() final { mTime = 0; }
    float GetProgress() const final { return mProgress; }
    ETrajectoryType Type() const final { return mType; }

protected:
    virtual Vector3 PointAt(float /*progress*/) const { return mBegin; }
    Vector3 Along(float share) const { return engine::Lerp(mBegin, mEnd, share); }

    Vector3 mBegin;
    Vector3 mEnd;
    float mHeight = 0;

private:
    ETrajectoryType mType;
    float mDuration = 0;
    float mTime = 0;
    float mProgress = 0;
};

class LinearTrajectory final : public BaseTrajectory {
    using BaseTrajectory::BaseTrajectory;
    Vector3 PointAt(float progress) const override { return Along(progress); }
};

// These turn the share of the time that has passed into the share of the way.
float EaseInQuad(float time) { return time * time; }
float EaseOutQuad(float time) { return -time * (time - 2); }
float EaseInOutQuad(float time) {
    const float doubled = time * 2, late = doubled - 1;
    return doubled < 1 ? 0.5f * doubled * doubled : -0.5f * (late * (late - 2) - 1);
}

// These draw back before they leave, or overshoot before they arrive, by a tenth of the way. Their curves are
// cubics with these factors; the one that does both has half the time for each.
constexpr float BackCubic = 2.70158f, BackSquare = 1.70158f;
constexpr float HalfBackCubic = 3.5949094f, HalfBackSquare = 2.5949094f;

float EraseInBack(float time) { return time * time * (BackCubic * time - BackSquare); }

float EraseOutBack(float time) {
    const float left = time - 1;
    return left * left * (BackCubic * left + BackSquare) + 1;
}

float EraseInOutBack(float time) {
    const float doubled = time * 2, left = doubled - 2;
    if (doubled < 1) return 0.5f * doubled * doubled * (HalfBackCubic * doubled - HalfBackSquare);
    return 0.5f * (left * left * (HalfBackCubic * left + HalfBackSquare) + 2);
}

// A straight line at a changing speed.
template <float (*Ease)(float)>
class EasedTrajectory final : public BaseTrajectory {
    using BaseTrajectory::BaseTrajectory;
    Vector3 PointAt(float progress) const override { return progress >= 1 ? mEnd : Along(Ease(progress)); }
};

// Its height is a parabola over the x axis alone, so a throw along z stays up all the way.
class ParabolThrowTrajectory final : public BaseTrajectory {
    using BaseTrajectory::BaseTrajectory;
    Vector3 PointAt(float progress) const override {
        const float middle = (mBegin.x + mEnd.x) * 0.5f;
        const float half = mBegin.x - middle + 0.01f;
        const float ground = progress < 0.5f ? mBegin.y : mEnd.y;
        // A throw of next to no width has no parabola.
        const float bend = std::abs(half) < 0.001f ? 0 : (ground - mHeight) / (half * half);
        const Vector3 point = Along(progress);
        return {point.x, mHeight + bend * (point.x - middle) * (point.x - middle), point.z};
    }
};

// Rises to above its end in half the time, and drops from there.
class KnockBackTrajectory final : public BaseTrajectory {
    using BaseTrajectory::BaseTrajectory;
    Vector3 PointAt(float progress) const override {
        const float doubled = progress * 2;
        const float fromTop = (doubled - 1) * (doubled - 1);
        if (doubled > 1) return engine::Lerp({mEnd.x, mHeight, mEnd.z}, mEnd, fromTop);
        const Vector3 point = Along(doubled);
        return {point.x, mHeight + (mBegin.y - mHeight) * fromTop, point.z};
    }
};

template <class Shape>
Path Make(ETrajectoryType type) {
    return std::make_unique<Shape>(type);
}

// By ETrajectoryType.
constexpr std::array Makers{
    Make<BaseTrajectory>,
    Make<LinearTrajectory>,
    Make<EasedTrajectory<EaseInQuad>>,
    Make<EasedTrajectory<EaseOutQuad>>,
    Make<EasedTrajectory<EaseInOutQuad>>,
    Make<EasedTrajectory<EraseInBack>>,
    Make<EasedTrajectory<EraseOutBack>>,
    Make<EasedTrajectory<EraseInOutBack>>,
    Make<ParabolThrowTrajectory>,
    Make<KnockBackTrajectory>,
};

}  // namespace

Path ZTrajectoryPathFactory::Create(ETrajectoryType type, const TrajectoryData& data) {
    if (static_cast<size_t>(type) >= Makers.size()) type = ETrajectoryType::Zero;
    std::deque<Path>& pool = mPools[static_cast<size_t>(type)];
    if (pool.empty()) pool.push_back(Makers[static_cast<size_t>(type)](type));
    Path path = std::move(pool.front());
    pool.pop_front();
    path->Init(data);
    return path;
}

void ZTrajectoryPathFactory::Return(Path& path) {
    if (path) mPools[static_cast<size_t>(path->Type())].push_back(std::move(path));
}

}  // namespace ZAnimationPath
