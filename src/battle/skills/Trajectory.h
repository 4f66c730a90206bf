#pragma once

#include "battle/skills/SkillTypes.h"
#include "engine/Math.h"
#include "engine/Singleton.h"

#include <array>
#include <deque>

// Ways from one point to another that take a given time: for projectiles, and for whoever is thrown.
namespace ZAnimationPath {

struct TrajectoryData {
    engine::Vector3 begin;
    engine::Vector3 end;
    float duration = 0;
    float height = 0;  // above the ground, for Throw and KnockBack
};

// One point on its way. Its user advances it.
class ITrajectoryPath {
public:
    virtual ~ITrajectoryPath() = default;

    virtual void Init(const TrajectoryData& data) = 0;
    // Advances it, and tells where the point is then.
    virtual engine::Vector3 Calculate(float dt) = 0;
    virtual bool IsComplete() const = 0;
    // The clock begins again.
    virtual void Start() = 0;
    // From 0 to 1.
    virtual float GetProgress() const = 0;
    virtual ETrajectoryType Type() const = 0;
};
using Path = std::unique_ptr<ITrajectoryPath>;

// Hands out trajectories by their shape, and keeps those that come back for the next who asks.
class ZTrajectoryPathFactory : public engine::Singleton<ZTrajectoryPathFactory> {
public:
    static void DestroyInstance() { Drop(); }

    // A shape that there is not stands still, as Zero does.
    Path Create(ETrajectoryType type, const TrajectoryData& data);
    // Leaves `path` none.
    void Return(Path& path);

private:
    std::array<std::deque<Path>, static_cast<size_t>(ETrajectoryType::KnockBack) + 1> mPools;  // by shape
};

}  // namespace ZAnimationPath
