/*
 * Poses a jointed figure by its animator, finds its place in the crowd and paints it in two
 * passes. LateStep advances the clocks first, then reads the animator, then steps the crowd and
 * turns the figure, and each of these relies on the one before. The paint methods change nothing:
 * they work out the pose anew from the current move, the one before it and the times since the
 * last change and the last hit. Whoever has fallen is painted with the shadows, the others in the
 * main pass.
 */
#include "engine/world/Figure.h"

#include "engine/art/Drawing.h"
#include "engine/art/Outline.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Quality.h"
#include "engine/figures/Puppet.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"

namespace engine {

namespace {

constexpr Color OurColor = Color::Hex(0x2A9AFF);
constexpr Color TheirColor = Color::Hex(0xF0302A);
constexpr float ScaleOnCanvas = 3;
// From one move to the next.
constexpr float BlendSeconds = 0.1f;
constexpr float FlinchSeconds = 0.26f;
constexpr float FlashSeconds = 0.1f;
// Until the fallen begin to fade, and what is left of them.
constexpr float SecondsOfRest = 1, SecondsOfFading = 0.6f, OpacityOfFallen = 0.45f;
constexpr float IdleSeconds = 1.2f;
// Who looks this little to either side keeps facing as before.
constexpr float SidewaysEnough = 0.25f;
// Of its breadth. A figure at rest is not squeezed.
constexpr float NearlyWhole = 0.95f;
// Whoever is put so high up is not there, and leaves no ring on the ground.
constexpr float OutOfSight = 10'000;
// The room that it wants to each side, in the units of its drawings.
constexpr float Elbows = 82;

// Drawings that come and go with the pose.
void PaintFaint(Painter& painter, float opacity, std::string_view shapes, const Inking& inking, Vector2 at,
                float scale) {
    // Below this the drawing would hardly be seen, so its painting is saved.
    if (opacity < 0.05f) return;
    painter.PushOpacity(opacity);
    PaintDrawing(painter, shapes, inking, at, scale);
    painter.PopOpacity();
}

void PaintCircling(Painter& painter, std::string_view shapes, Vector2 middle, float scale, float seconds) {
    constexpr float Radius = 34, Flatness = 0.3f, DegreesPerSecond = 300;
    // Three copies go round a third of a circle apart, in 1.2 seconds at 300 degrees a second.
    // Flattening y makes the circle look as if it lay level.
    for (const float start : {0.0f, 120.0f, 240.0f}) {
        const Vector2 around = Turned({Radius * scale, 0}, start + seconds * DegreesPerSecond);
        PaintDrawing(painter, shapes, {}, middle + Vector2{around.x, around.y * Flatness}, scale);
    }
}

}  // namespace

void Figure::Flinch(std::string_view inks) {
    // A hit during a flinch is dropped, inks and all, so quick blows cannot hold the figure at the
    // start of its flinch.
    if (mSinceHit < FlinchSeconds) return;
    mSinceHit = 0;
    mHitInks = inks;
}

void Figure::Enabled() {
    mAnimator = nullptr;
    for (const SceneObject* object = Owner(); object && !mAnimator; object = object->Parent()) {
        // Animators on objects with a rect are passed over, and the search goes on above them.
        if (!object->Rect()) mAnimator = object->Get<Animator>();
    }
    // FollowAnimator looks this up only when the state changes. If the animator is already in this
    // move no change will be seen, so it has to be set here.
    mNow.loops = mAnimator && Loops(mNow.move);
    mSinceChange = mSinceHit = LongAgo;
}

void Figure::LateStep(float seconds) {
    mAge += seconds;
    mSinceChange += seconds;
    mSinceHit += seconds;
    if (mAnimator) {
        FollowAnimator();
    } else {
        // Without an animator the move repeats every 1.2 seconds: at age 3 the share is .5.
        mNow.share = std::fmod(mAge / IdleSeconds, 1.0f);
    }
    if (side != Side::Nobodys) {
        // Room is made for the eye only. Most battles of a server or a test are never painted.
        if (!mIsWatched) return;
        StandInCrowd(seconds);
    }
    Turn();
}

void Figure::FollowCrowd() {
    if (std::exchange(mIsWatched, true) || side == Side::Nobodys) return;
    // A step of no time joins the crowd and looks for a foe without shifting anybody, so the
    // figure already faces its foe in its first picture. After that LateStep does the stepping.
    StandInCrowd(0);
    Turn();
}

void Figure::StandInCrowd(float seconds) {
    Crowd::Stance& stance = mInCrowd.stance;
    stance.place = Owner()->Position();
    stance.facing = Owner()->Forward();
    stance.isOurs = side == Side::Ours;
    // Looking these up in every frame would cost more than all the rest.
    if (mSinceChange == 0 || stance.radius == 0) {
        // The clock is exactly zero only in the step in which FollowAnimator saw a new move, and
        // the radius is zero before the first look-up. A changed look or scale therefore reaches
        // the stance with the next move.
        const FigureLook& drawn = FigureLook::Named(look, finery);
        const float scale = drawn.size * Owner()->WorldScale().x * WorldUnitsPerDrawingUnit;
        stance.radius = Elbows * scale;
        stance.height = (drawn.height + PoseAt("rest", drawn.manner, 0).up) * scale;
        // Judged by the end of the move: a figure gives up its room, and counts as fallen, as soon
        // as it begins a move that ends without a ring.
        stance.isUpright = PoseAt(mNow.move, drawn.manner, 1).ring > 0;
        mManner = drawn.manner;
        // The move before counts too, because the pose is still blended from it for a moment.
        mDashes = Dashes(mNow.move, mManner) || Dashes(mBefore.move, mManner);
    }
    mInCrowd.Step(seconds);
    // This must follow the step, which measures the gap and resets the shown shift. A dash of .5
    // across a gap of 40 brings it 20 nearer.
    if (mDashes && mInCrowd.WayToFoe()) mInCrowd.Leap(PresentPose(mManner).dash);
}

// Towards its opponent, wherever the crowd has put him.
void Figure::Turn() {
    const Vector3 facing = side == Side::Nobodys ? Owner()->Forward() : mInCrowd.stance.facing;
    const float sideways = mInCrowd.WayToFoe().value_or(facing).x;
    // Within the limit both side and breadth stay, so a figure that looks almost straight ahead or
    // back does not flicker. A direction of (-.6, 0, .8) faces left with a breadth of .6.
    if (std::abs(sideways) > SidewaysEnough) {
        mFacesLeft = sideways < 0;
        mBreadth = std::abs(sideways);
    }
}

Vector3 Figure::ShownPlace() const { return Owner()->Position() + mInCrowd.Shift(); }

bool Figure::Loops(const std::string& move) const {
    // Needs an animator. A name that it does not know counts as a move that does not loop.
    const auto state = std::ranges::find(mAnimator->States(), move, &AnimatorState::name);
    return state != mAnimator->States().end() && state->loops;
}

void Figure::FollowAnimator() {
    if (mAnimator->State() != mNow.move) {
        // The old move keeps the share at which it was left, and the blend starts from that pose.
        // Entering a state of the same name again is no change here.
        mBefore = std::exchange(mNow, {.move = mAnimator->State(), .loops = Loops(mAnimator->State())});
        mSinceChange = 0;
    }
    const float passed = mAnimator->NormalizedTime();
    // A looping move at 2.25 is shown at .25.
    mNow.share = mNow.loops ? std::fmod(passed, 1.0f) : passed;
}

Pose Figure::PresentPose(std::string_view manner) const {
    Pose pose = PoseAt(mNow.move, manner, mNow.share);
    if (mSinceChange < BlendSeconds) {
        // After .04 of the .1 seconds the pose is four tenths the new one.
        pose = Lerp(PoseAt(mBefore.move, manner, mBefore.share), pose, mSinceChange / BlendSeconds);
    }
    // A hit is no state: it lies over whatever the figure does, as long as it stands.
    if (mSinceHit < FlinchSeconds && pose.ring > 0) {
        // Offsets are added to the pose below, while the face replaces its own.
        const Pose hit = PoseAt("flinch", manner, mSinceHit / FlinchSeconds);
        pose.x += hit.x;
        pose.lean += hit.lean;
        pose.head += hit.head;
        pose.face = hit.face;
    }
    return pose;
}

Color Figure::RimColor() const {
    const Color marked = material ? material->GetColor("_OutlineColor") : Color::Hex(0, 0);
    // A visible colour of the material wins on either side. Without one, foes get their red and
    // the others stay clear, which leaves out the rim.
    return marked.a <= 0 && side == Side::Theirs ? TheirColor : marked;
}

void Figure::PaintShadow(Painter& painter, const Camera& camera) const {
    const Vector3 place = ShownPlace();
    if (place.y > OutOfSight) return;
    // One in the air keeps its shadow and ring on the ground, while one below the ground takes
    // them down with it.
    const std::optional<Spot> ground = SpotOf(camera, {place.x, std::min(place.y, 0.0f), place.z});
    if (!ground) return;
    const FigureLook& drawn = FigureLook::Named(look, finery);
    const float scale = ground->scale * SteppedSize(drawn.size * Owner()->WorldScale().x);
    const Pose pose = PresentPose(drawn.manner);
    if (castsShadow && Quality::Instance()->castsShadows) {
        PaintDrawing(painter, "@shadow", {}, ground->at, scale);
    }
    if (side != Side::Nobodys) {
        Inking colors;
        colors.Ink('E') = side == Side::Ours ? OurColor : TheirColor;
        PaintFaint(painter, pose.ring, "@ring", colors, ground->at, scale);
    }
    PaintFaint(painter, pose.aura, "@aura.ground", drawn.inking, ground->at, scale);
    if (!HasFallen()) return;
    // Counted from the start of the fall: after 1.3 seconds it is half faded, at an opacity of
    // .725.
    const float faded = std::clamp((mSinceChange - SecondsOfRest) / SecondsOfFading, 0.0f, 1.0f);
    painter.PushOpacity(Lerp(1, OpacityOfFallen, faded));
    PaintFigure(painter, camera);
    painter.PopOpacity();
}

void Figure::Paint(Painter& painter, const Camera& camera) const {
    // The same test as in PaintShadow, the other way round, so that a figure is painted in one of
    // the two passes and not in both.
    if (!HasFallen()) PaintFigure(painter, camera);
}

void Figure::PaintFigure(Painter& painter, const Camera& camera) const {
    const std::optional<Spot> feet = SpotOf(camera, ShownPlace());
    if (!feet) return;
    const float size = FigureLook::Named(look, finery).size * Owner()->WorldScale().x;
    PaintStanding(painter, feet->at, feet->scale * SteppedSize(size));
}

void Figure::PaintOnCanvas(Painter& painter, Vector2 place) const {
    const float scale = ScaleOnCanvas * FigureLook::Named(look, finery).size;
    PaintDrawing(painter, "@shadow", {}, place, scale);
    const bool isTurned = mBreadth < NearlyWhole;
    // The shadow is painted before this and keeps its full width.
    if (isTurned) painter.PushTurn(place, 0, {mBreadth, 1});
    PaintStanding(painter, place, scale);
    if (isTurned) painter.PopTurn();
}

void Figure::PaintStanding(Painter& painter, Vector2 feet, float scale) const {
    const FigureLook& drawn = FigureLook::Named(look, finery);
    const Pose pose = PresentPose(drawn.manner);
    const Puppet puppet(drawn, pose);
    Inking inking = drawn.inking;
    inking.flipped = mFacesLeft;
    const Vector2 raised = feet + Vector2{0, pose.up * scale};
    PaintFaint(painter, pose.aura, "@aura", inking, raised, scale);
    Inking rimmed = inking;
    rimmed.rim = RimColor();
    // The rimmed puppet lies beneath, and the one painted over it below carries the white flash.
    if (rimmed.rim.a > 0 && pose.ring > 0) puppet.Paint(painter, rimmed, feet, scale);
    Inking flashing = inking;
    if (mSinceHit < FlashSeconds) flashing.wash = Color::Hex(0xFFFFFF, 0.45f);
    puppet.Paint(painter, flashing, feet, scale);

    PaintFaint(painter, pose.trail, "@trail." + drawn.manner, inking, raised, scale);
    PaintDrawing(painter, pose.over, {}, feet, scale);
    PaintCircling(painter, pose.circling, raised + Vector2{0, drawn.height * scale}, scale, mAge);
    if (mSinceHit < FlinchSeconds) PaintBlow(painter, raised + Vector2{0, drawn.height / 2 * scale}, scale);
}

// A star that opens and fades, on the side that the figure faces.
void Figure::PaintBlow(Painter& painter, Vector2 chest, float scale) const {
    constexpr float Ahead = 20;
    const float passed = mSinceHit / FlinchSeconds;
    const Vector2 at = chest + Vector2{mFacesLeft ? -Ahead : Ahead, 0} * scale;
    // Full until six tenths of the flinch have passed, then fading: at .8 the opacity is .5.
    // Through the root, a figure four times as large gets a star just twice as large.
    PaintFaint(painter, std::min(1.0f, 2.5f * (1 - passed)), "@blow", InkingOf(mHitInks), at,
               SteppedSize(std::sqrt(scale) * (0.6f + 0.45f * passed)));
}

void Figure::Describe(ClassTable<Figure>& table) {
    table.Field("Look", &Figure::look).Field("Finery", &Figure::finery);
}

}  // namespace engine
