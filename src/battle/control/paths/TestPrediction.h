#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <array>

// For trying a grid out in a scene: tells how far one could walk from its object in eight directions.
class TestPrediction final : public engine::Component {
public:
    static void Describe(engine::ClassTable<TestPrediction>& table);

    float distance = 50;
    int loopPerFrame = 1;  // how often it asks in each step, to see what that costs
    std::array<engine::Vector3, 8> vSatellite;

private:
    void FixedStep(float seconds) override;
};
