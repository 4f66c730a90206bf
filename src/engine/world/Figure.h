#pragma once

#include "engine/world/Crowd.h"
#include "engine/world/Skin.h"

#include <string>

namespace engine {

class Animator;
struct Pose;

// Somebody who is drawn with joints, and posed by the state and the time of the nearest animator at or above
// its object. It stands where its object is, and faces right or left as that does. Below a canvas it is drawn
// large, as a part of the interface.
class Figure : public Skin {
public:
    enum class Side { Ours, Theirs, Nobodys };

    std::string look;  // a name of `Art/Figures`
    int finery = 0;    // how splendid its dress is
    Side side = Side::Nobodys;

    // Shows that it was hit, with these inks.
    void Flinch(std::string_view inks);

    Vector3 ShownPlace() const override;
    void FollowCrowd() override;
    void PaintShadow(Painter& painter, const Camera& camera) const override;
    void Paint(Painter& painter, const Camera& camera) const override;
    void PaintOnCanvas(Painter& painter, Vector2 place) const override;
    static void Describe(ClassTable<Figure>& table);

protected:
    void Enabled() override;
    void LateStep(float seconds) override;
    void Disabled() override { mInCrowd.Leave(); }

private:
    struct Moment {
        std::string move = "Idle";
        float share = 0;
        bool loops = false;
    };
    static constexpr float LongAgo = 1000;

    bool Loops(const std::string& move) const;
    void FollowAnimator();
    void StandInCrowd(float seconds);
    void Turn();
    Pose PresentPose(std::string_view manner) const;
    // Lies on the ground, and is drawn there: the others stand over it.
    bool HasFallen() const { return !mInCrowd.stance.isUpright; }
    void PaintFigure(Painter& painter, const Camera& camera) const;
    // Clear when it has none. Its material's "_OutlineColor" comes before that of its side.
    Color RimColor() const;
    void PaintStanding(Painter& painter, Vector2 feet, float scale) const;
    void PaintBlow(Painter& painter, Vector2 chest, float scale) const;

    Ref<Animator> mAnimator;
    Crowd::Member mInCrowd;
    bool mIsWatched = false;  // since the first picture that showed it
    Moment mNow, mBefore;
    std::string mManner;   // of its look
    bool mDashes = false;  // in one of the two moves
    float mSinceChange = LongAgo;
    float mSinceHit = LongAgo;
    std::string mHitInks;
    float mAge = 0;
    bool mFacesLeft = false;
    float mBreadth = 1;  // as the player sees it: who turns away grows narrow
};

}  // namespace engine
