/*
 * Places the drawings of a look as a pose asks, and lays them on the canvas or into a sheet. The
 * constructor works out a joint and an angle for each part; Paint and AddTo then go through that
 * list, whose order decides what covers what.
 */
#include "engine/figures/Puppet.h"

#include "engine/art/Drawing.h"
#include "engine/art/Sheet.h"

namespace engine {

namespace {

// A person's joints, from the hips.
constexpr float HipHeight = 30;
constexpr Vector2 Neck{1, -41};
constexpr Vector2 Nape{-6, -42};
constexpr Vector2 FarShoulder{17, -34};
constexpr Vector2 NearShoulder{-17, -34};
constexpr Vector2 FarHip{9, 0};
constexpr Vector2 NearHip{-9, 0};
// From the shoulder.
constexpr Vector2 Hand{0, 25};
constexpr Vector2 Forearm{2, 22};
// Up to this lean, legs stay on the ground.
constexpr float FallingLean = -30;

// A creature's, from its middle.
constexpr float MiddleHeight = 38;
constexpr Vector2 WingRoot{-4, -14};
constexpr Vector2 Foreleg{20, 14};
constexpr Vector2 HindLeg{-22, 14};
constexpr Vector2 ToFarLeg{9, -1};

}  // namespace

Puppet::Puppet(const FigureLook& look, const Pose& pose) : mLook(look), mFace(pose.face) {
    if (look.isPerson) {
        JoinPerson(pose);
    } else {
        JoinCreature(pose);
    }
}

void Puppet::JoinPerson(const Pose& pose) {
    const Vector2 hips{pose.x, -pose.up - HipHeight};
    const auto on = [&](Vector2 joint) { return hips + Turned(joint, pose.lean); };
    const Vector2 shoulder = on(FarShoulder + Vector2{pose.shoulder, 0});
    // From -30 upwards the legs ignore the lean: -20 gives 0, while -45 turns them by -45 along
    // with the body.
    const float legLean = pose.lean < FallingLean ? pose.lean : 0;
    // Leaning forward turns clockwise, but a hanging arm swings forward the other way, hence the
    // minus: a lean of 10 and an arm of 90 make -80.
    const float arm = pose.lean - pose.arm, off = pose.lean - pose.off;
    // The weapon sits where the arm's angle puts the hand, but its own angle counts from the lean,
    // so moving the arm does not turn it.
    mParts = {{mLook.back, on(Nape), pose.lean + pose.cape},
              {mLook.leg, on(FarHip), legLean - pose.legs},
              {mLook.leg, on(NearHip), legLean + pose.legs},
              {mLook.weapon, shoulder + Turned(Hand, arm), pose.lean + pose.weapon},
              {mLook.arm, shoulder, arm},
              {mLook.body, hips, pose.lean},
              {mLook.head, on(Neck), pose.lean + pose.head, true},
              {mLook.arm, on(NearShoulder), off},
              {mLook.shield, on(NearShoulder) + Turned(Forearm, off), pose.lean}};
}

void Puppet::JoinCreature(const Pose& pose) {
    const Vector2 middle{pose.x, -pose.up - MiddleHeight};
    const auto on = [&](Vector2 joint) { return middle + Turned(joint, pose.lean); };
    // Diagonal legs swing together. The body hangs at its feet, MiddleHeight below the middle; as
    // that point is turned too, the whole body turns about the middle.
    mParts = {{mLook.back, on(WingRoot), pose.lean + pose.cape},
              {mLook.leg, on(Foreleg + ToFarLeg), pose.lean + pose.legs},
              {mLook.leg, on(HindLeg + ToFarLeg), pose.lean - pose.legs},
              {mLook.leg, on(Foreleg), pose.lean - pose.legs},
              {mLook.leg, on(HindLeg), pose.lean + pose.legs},
              {mLook.body, on({0, MiddleHeight}), pose.lean, true}};
}

// Only what has a face changes with it, so the other parts keep their images.
std::string_view Puppet::VariantOf(const Part& part) const {
    return part.hasFace ? mFace : std::string_view(mLook.inking.variant);
}

void Puppet::Paint(Painter& painter, Inking inking, Vector2 feet, float scale) const {
    const float ahead = inking.flipped ? -1 : 1;
    for (const Part& part : mParts) {
        inking.variant = VariantOf(part);
        // The canvas counts y upwards, and flipping mirrors x as well as the angle. With the feet
        // at 100, 50 and a scale of 2, a joint at 17, -34 lands at 66, 118 when flipped.
        const Vector2 joint = feet + Vector2{part.joint.x * ahead, -part.joint.y} * scale;
        PaintDrawing(painter, part.shapes, inking, joint, scale, part.degrees * ahead);
    }
}

void Puppet::AddTo(Sheet& sheet, Vector2 feet, float scale) const {
    Inking inking = mLook.inking;
    for (const Part& part : mParts) {
        inking.variant = VariantOf(part);
        // A sheet counts y downwards like the joints, so no sign changes here, and the angle
        // travels in the inking.
        inking.degrees = part.degrees;
        sheet.Add(part.shapes, inking, feet + part.joint * scale, scale);
    }
}

}  // namespace engine
