/*
 * Checks what events in an animation clip do: start and stop effects, draw weapon trails, and be
 * read from JSON. Effects and trails are addressed by their index in the lists of the component,
 * and string arguments carry several values parted by a bar. Objects are built by hand, without a
 * fight.
 */
#include "battle/entities/controller/CAnimationClipEventUtility.h"
#include "battle/entities/controller/CAnimationEvent.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/ParticleSystem.h"
#include "support/TestLog.h"

namespace {

using engine::SceneObject;

TEST(ClipEvents, SwitchAnEffectWithAllItsParts) {
    auto& events = *SceneObject::Create("Model")->Add<CAnimationEvent>();
    SceneObject* glow = SceneObject::Create("Glow");
    const auto& sparks = *SceneObject::Create("Sparks", glow)->Add<engine::ParticleSystem>();
    sparks.Owner()->SetActive(false);
    glow->SetActive(false);
    events.particleList = {glow};

    // The index lies behind the only entry; the next call has a good index but names a panel that
    // does not exist. Both must do nothing.
    events.PlayParticle(1);
    events.PlayParticleInsideScene("0|HeroPanel");
    EXPECT_FALSE(glow->IsActive()) << "no such effect, and no such panel";
    events.PlayParticle(0);
    // The child was switched off itself, so activating the parent alone would not show it.
    EXPECT_TRUE(sparks.IsActiveNow() && sparks.IsPlaying() && sparks.emits);
    events.StopParticle(0);
    // Stopping only ends the emission. The object stays active, so sparks already in the air can
    // burn out.
    EXPECT_TRUE(sparks.IsActiveNow() && !sparks.emits);
}

TEST(ClipEvents, ATrailFollowsItsWeaponUntilItHasFaded) {
    auto& events = *SceneObject::Create("Model")->Add<CAnimationEvent>();
    WeaponTrail* trail = SceneObject::Create("Tip")->Add<WeaponTrail>();
    events.WeaponTrailList = {trail};
    const auto pointsAfter = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) engine::Frame::Advance(0.1f);
        return trail->points.size();
    };

    EXPECT_EQ(pointsAfter(3), 0u);
    events.ActiveWeaponTrail(0);
    EXPECT_EQ(pointsAfter(3), 3u);
    // Trail 0 fades within 0.45 s. At 0.1 s a frame, points are left after four frames and gone
    // after the fifth.
    events.DeactiveSmoothlyWeaponTrail("0|0.45");
    EXPECT_GT(pointsAfter(4), 0u);
    EXPECT_EQ(pointsAfter(1), 0u);
}

TEST(ClipEvents, AFileKeepsTheClipsBeforeItsFault) {
    ExpectError("Exception when parsing: ");
    CAnimationClipEventUtility::Parse(R"({"AnimationEvents": [
        {"AnimationClip": "bow", "Events": [{"Function": "PlayParticle", "Time": "0.25", "Int": 2}]},
        {"AnimationClip": "wave", "Events": [{"Function": "PlayParticle", "Time": "soon"}]}]})");
    const AnimationClipEvent* bow = CAnimationClipEventUtility::GetAnimationClipEvent("bow");
    ASSERT_TRUE(bow && bow->Events.size() == 1);
    // Time may be written as a string that holds a number. "soon" is none, so reading ends there
    // and "wave" is not entered.
    EXPECT_EQ(bow->Events[0].Time, 0.25f);
    EXPECT_EQ(bow->Events[0].Int, 2);
    EXPECT_EQ(CAnimationClipEventUtility::GetAnimationClipEvent("wave"), nullptr);
}

}  // namespace
