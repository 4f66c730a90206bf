#pragma once

#include "battle/rules/CGameUtility.Targets.h"

class SkillCall;

// The ground that an action covers.
class SkillArea {
public:
    enum class Shape {
        Circle,        // around the target or a stored point, or ahead of it
        FadingCircle,  // around the target
        Sector,        // before the caster
        Band,          // before the caster
        Plus,          // at the target or beside it, along the axes of the world
    };
    // The two differ in a few details.
    enum class Use { Damage, Buff };

    // Reads the shape's keys and places it by the call's caster and target. Where that fails, the call has.
    SkillArea(Shape shape, Use use, SkillCall& call);

    engine::Vector3 Centre() const { return mCentre; }
    uint16_t Range() const { return mRange; }
    CGameUtility::Targets Scan() const;
    // "ParticleAOE" and "SoundAOE".
    void Show() const;

private:
    void PlaceCircle();
    void PlaceBand();
    void PlacePlus();
    engine::Vector3 StoredPointOrTarget() const;

    Shape mShape;
    Use mUse;
    SkillCall& mCall;
    engine::Vector3 mCentre;
    VORN::EScanMode mScanMode{};
    uint16_t mRange = 0;
    uint16_t mAngle = 0;         // of a sector
    uint16_t mWidth = 10;        // of a band or of the arms of a plus
    engine::Vector3 mDirection;  // of a band
};

// The nearest point of the grid where somebody can stand; none without a grid.
std::optional<engine::Vector3> OnGrid(engine::Vector3 point);
