#pragma once

#include <cstdint>

// The attachment points of a model. Configurations name them by number.
enum class EDummyType : uint8_t {
    Pelvis,
    ProjectileInput,
    ProjectileOutput,
    AboveParticle,
    BelowParticle,
    HealthBar,
    Hearth,
    StraightBegin,
    StraightEnd,
    Effect_1 = 100,
    Effect_2,
    Effect_3,
    Effect_4,
    Effect_5,
    Effect_6,
    Effect_7,
    Effect_8,
    Effect_9,
    Effect_10,
    Effect_11 = 111,
    Effect_12,
    Effect_13,
    Effect_14,
    Effect_15,
    Effect_16,
    Effect_17,
    Effect_18,
    Effect_19,
    Effect_20,
    Root = 255,
};
