#pragma once

#include "battle/rules/Params.h"
#include "battle/skills/SkillTypes.h"
#include "engine/Math.h"

// One kind of projectile.
struct ProjectileInfo {
    int id = 0;
    std::string particle;        // its body, such as "12-1"
    std::string targetparticle;  // marks where it is aimed while it flies
    VORN::EProjectileFlyType type = VORN::EProjectileFlyType::Follow;
    int speed = 0;  // units a second, when it follows
    ZAnimationPath::ETrajectoryType tranjectoryType = ZAnimationPath::ETrajectoryType::Zero;
    float trajectoryHeight = 0;
    float trajectoryDuration = 0;
    std::string soundFX;  // when one that follows arrives
    Params extra;

    // The seconds of its trajectory. With the extra "DurationFlex" they depend on the distance: "2_10_0.5_2"
    // takes 2 s from 10 units on, and 0.5 s up to 2 units.
    float GetDuration(engine::Vector3 from, engine::Vector3 to) const;
};

// The projectiles of one character, by their IDs.
struct EntityProjectile {
    std::string id;
    std::string name;
    int normal = 0;
    int skill1 = 0;
    int skill2 = 0;
    int ultimate = 0;
};
