#pragma once

#include "engine/Math.h"
#include "presentation/models/DummyTypes.h"

#include <string>
#include <vector>

// One way of playing a particle.
struct ParticleProfile {
    uint16_t ID = 0;
    std::string Name;
    EDummyType Dummy = EDummyType::Pelvis;
    bool isFollow = false;  // it stays at its attachment point
    bool isRotate = false;  // it faces where its character does
    bool isLoop = false;    // it plays until it is stopped
    engine::Vector3 OffSetPosition;
    engine::Vector3 OffSetRotation;
    std::string NextParticle;  // "12-1-0,13-2-1": particle, profile and delay of each that follows
};

// A particle that follows another.
struct NextParticleInfo {
    uint16_t ID = 0;
    uint16_t ProfileID = 0;
    bool isDelay = false;  // when the other has ended, not when it is stopped
};

// A row of "Configs/Particles/NewParticlesConfig".
struct ParticleInfo {
    int ID = 0;
    std::string Name;
    std::string Prefab;
    float Duration = 0;  // how long it stays out when it does not loop, or after it was stopped
    std::vector<ParticleProfile> ListProfile;
    std::vector<NextParticleInfo> ListNextParticle;
};
