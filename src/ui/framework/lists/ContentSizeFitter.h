#pragma once

#include "engine/scene/Component.h"

// Keeps its object as large as the layout group on it would like to be.
class ContentSizeFitter final : public engine::Component {
public:
    // An axis that is not fitted keeps its size.
    bool fitsWidth = false;
    bool fitsHeight = false;

    // Now; by itself it does so in every frame.
    void Fit();

    static void Describe(engine::ClassTable<ContentSizeFitter>& table);

private:
    void FrameStep(float) override { Fit(); }
};
