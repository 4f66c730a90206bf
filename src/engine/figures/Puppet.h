#pragma once

#include "engine/figures/FigureLook.h"
#include "engine/figures/Pose.h"

#include <vector>

namespace engine {

class Painter;
class Sheet;

// A look in a pose: its drawings from back to front, each turned about its joint. The look must outlive it.
class Puppet {
public:
    Puppet(const FigureLook& look, const Pose& pose);

    // With its feet at a point of the canvas. A flipped inking makes it face left.
    void Paint(Painter& painter, Inking inking, Vector2 feet, float scale) const;
    // Into a picture that does not move.
    void AddTo(Sheet& sheet, Vector2 feet, float scale) const;

private:
    struct Part {
        std::string_view shapes;
        Vector2 joint;  // from the feet, y down
        float degrees;
        bool hasFace = false;
    };

    void JoinPerson(const Pose& pose);
    void JoinCreature(const Pose& pose);
    std::string_view VariantOf(const Part& part) const;

    const FigureLook& mLook;
    std::string_view mFace;
    std::vector<Part> mParts;
};

}  // namespace engine
