/*
 * Checks what the world shows and sounds like: rays against colliders, audio, particles, emblems,
 * ground marks, lines and the timed moves that drive them. Drawn things are tested by painting the
 * world into a small bitmap and reading single dots, which needs a screen size and a camera first.
 * Things that run in time are driven by advancing frames, and a time scale of 0 separates those
 * that follow real time from those that stand still. The scene is reset after each test of the
 * fixture, so cameras and objects do not carry over.
 */
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "engine/world/Collider.h"
#include "engine/world/Course.h"
#include "engine/world/Emblem.h"
#include "engine/world/GroundMark.h"
#include "engine/world/LineRenderer.h"
#include "engine/world/ParticleSystem.h"
#include "support/Wav.h"

#include <numbers>

namespace {

using namespace engine;

class EffectsTest : public testing::Test {
protected:
    void TearDown() override { Frame::Reset(); }

    static std::unique_ptr<AudioClip> HalfASecond() { return AudioClip::Decode("Silence", SilentWav(0.5f)); }
};

TEST_F(EffectsTest, RaysMeetTheNearestColliderOfTheirLayers) {
    const auto place = [](std::string name, float z, int layer) {
        SceneObject* object = SceneObject::Create(std::move(name));
        object->SetPosition({0, 0, z});
        object->SetLayer(layer);
        return object->Add<Collider>();
    };
    Collider* ground = place("Ground", 10, 8);
    // Twice the scale puts the near side of the ground at 10 - 1 = 9. The hero's capsule begins
    // half a unit before its centre, at 4.5.
    ground->Owner()->SetLocalScale({2, 2, 2});
    Collider* hero = place("Hero", 5, 9);
    hero->shape = Collider::Shape::Capsule;
    const Ray ray{{0, 0, 0}, Vector3::Forward()};

    // Layers are passed as bits, one for each layer number, so this asks for layers 8 and 9
    // together.
    std::optional<RayHit> hit = CastRay(ray, 9999, 1 << 8 | 1 << 9);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, hero);
    EXPECT_NEAR(hit->point.z, 4.5f, 1e-4f);
    hit = CastRay(ray, 9999, 1 << 8);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 9, 1e-4f) << "it is as large as its object";
    EXPECT_EQ(CastRayThrough(ray, 9999, 1 << 8 | 1 << 9).size(), 2u);
    // The near side is 9 away, out of reach for a ray of length 8. The next ray starts 3 to the
    // side and passes both colliders.
    EXPECT_FALSE(CastRay(ray, 8, 1 << 8));
    EXPECT_FALSE(CastRay({{3, 0, 0}, Vector3::Forward()}, 9999, 1 << 8 | 1 << 9));
    hero->Owner()->SetActive(false);
    EXPECT_FALSE(CastRay(ray, 9999, 1 << 9));
}

TEST_F(EffectsTest, SoundsEndInRealTimeWithoutALoudspeaker) {
    const std::unique_ptr<AudioClip> clip = HalfASecond();
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Seconds(), 0.5f, 0.01f);
    // Sound has to go on while the game's time stands still.
    Frame::SetTimeScale(0);
    auto* source = SceneObject::Create("Horn")->Add<AudioSource>();
    source->clip = clip.get();
    source->Play(0.2f);
    Frame::Advance(0.1f);
    EXPECT_TRUE(source->IsPlaying()) << "it waits for its start";
    EXPECT_EQ(source->Time(), 0);
    // 0.4 seconds have passed, of which 0.2 were the delay, so the clip is 0.2 in.
    Frame::Advance(0.3f);
    EXPECT_NEAR(source->Time(), 0.2f, 1e-4f);
    source->Pause();
    Frame::Advance(0.3f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_NEAR(source->Time(), 0.2f, 1e-4f);
    source->Resume();
    // 0.2 and 0.33 make 0.53, past the end of the half second, and a source that has ended goes
    // back to time 0.
    Frame::Advance(0.33f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->Time(), 0) << "it has ended";
    source->Play();
    source->Pause();
    source->Resume();
    EXPECT_TRUE(source->IsPlaying()) << "also when it was paused before its first frame";
    source->loop = true;
    source->Play();
    // 0.9 seconds go beyond the clip's length, so only looping can keep the source playing.
    for (int i = 0; i < 3; ++i) Frame::Advance(0.3f);
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(EffectsTest, ParticlesFlyInScaledTimeUntilTheLastHasGone) {
    SceneObject* fire = SceneObject::Create("Fire");
    auto* sparks = SceneObject::Create("Sparks", fire)->Add<ParticleSystem>();
    auto* flames = fire->Add<ParticleSystem>();
    for (ParticleSystem* system : {flames, sparks}) {
        system->loop = false;
        system->duration = 0.1f;
        system->lifetime = 0.2f;
    }
    // Playing the parent's system starts the one below it too; the sparks are not started anywhere
    // else.
    flames->Play();
    Frame::Advance(0.05f);
    flames->Stop();
    EXPECT_TRUE(sparks->IsPlaying());
    Frame::SetTimeScale(0);
    // 0.9 real seconds count for nothing at scale 0, so the particles neither age nor vanish.
    for (int i = 0; i < 3; ++i) Frame::Advance(0.3f);
    EXPECT_TRUE(sparks->IsPlaying());
    Frame::SetTimeScale(1);
    // The last particle can be born at 0.1 and lives 0.2 seconds. With 0.05 already gone, these
    // 0.3 pass that limit of 0.3.
    Frame::Advance(0.3f);
    EXPECT_FALSE(sparks->IsPlaying() || flames->IsPlaying());
}

TEST_F(EffectsTest, ParticlesTurnTheirDrawings) {
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Color;
    SceneObject* object = SceneObject::Create("Bar");
    object->SetPosition({0, 0, 20});
    auto* particles = object->Add<ParticleSystem>();
    particles->drawing = "E! r -10 -2 20 4 0";
    particles->startSize = 10;
    // No speed, no stream and a burst of one leave a single particle resting in the middle of the
    // picture, which can be painted without advancing a frame.
    particles->startSpeed = particles->perSecond = 0;
    particles->burst = 1;
    particles->startRotation = std::numbers::pi_v<float> / 4;
    particles->Play();
    const Bitmap picture = PaintPicture(256, 144, PaintWorld);
    // Row 72 and column 128 are the middle, and rows count downwards. Light to the lower right and
    // none to the upper right means that a positive angle turns clockwise on the screen.
    EXPECT_GT(picture.Row(72 + 8)[128 + 8] & 255, 200u) << "a bar that falls to the right";
    EXPECT_EQ(picture.Row(72 - 8)[128 + 8] & 255, 0u);
}

TEST_F(EffectsTest, HailLeapsOffTheGroundAndRainFallsThroughIt) {
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Color;
    const auto isSeenLater = [](float bounce) {
        SceneObject* cloud = SceneObject::Create("Cloud");
        cloud->SetPosition({0, 3, 20});
        auto* stones = cloud->Add<ParticleSystem>();
        stones->drawing = "E! r -15 -15 30 30 0";
        stones->startSize = 8;
        stones->startSpeed = stones->perSecond = 0;
        stones->burst = 1;
        stones->gravity = 60;
        // Two seconds pass before the picture is taken, so the stone must live longer, or its end
        // would look like a fall through the ground.
        stones->lifetime = 100;
        stones->loop = false;
        stones->bounce = bounce;
        stones->Play();
        // In these two seconds a free fall at 60 would cover 120 units, far out of view. A stone
        // that bounces is still at the middle of the picture.
        for (int frame = 0; frame < 40; ++frame) Frame::Advance(0.05f);
        const Bitmap picture = PaintPicture(256, 144, PaintWorld);
        // Removed at once, so that the next call cannot see this cloud.
        cloud->DestroyNow();
        return (picture.Row(72)[128] & 255) > 200;
    };
    EXPECT_TRUE(isSeenLater(0.4f));
    EXPECT_FALSE(isSeenLater(0));
}

TEST_F(EffectsTest, WhatLiesOnTheGroundHidesNobodyWhicheverCameraShowsIt) {
    constexpr int SpecialLayer = 9;
    Input::FeedScreen({2048, 1152}, 0);
    const auto look = [](float order, Camera::Clear clear, uint32_t layers) {
        SceneObject* eye = SceneObject::Create("Eye");
        eye->SetPosition({0, 20, -20});
        eye->SetRotation(Quaternion::FromEuler({45, 0, 0}));
        auto* camera = eye->Add<Camera>();
        camera->order = order;
        camera->clear = clear;
        camera->layers = layers;
    };
    // The first camera shows everything but the special layer, and the second adds that layer over
    // it after clearing depth alone. The pool is therefore painted by the later camera and must
    // still stay behind the figure.
    look(0, Camera::Clear::Color, ~(1u << SpecialLayer));
    look(1, Camera::Clear::Depth, 1u << SpecialLayer);
    SceneObject::Create("Somebody")->Add<Emblem>()->drawing = "#FF0000! r -2 -4 4 4 0";
    SceneObject* pool = SceneObject::Create("Pool");
    pool->SetLayer(SpecialLayer);
    auto* mark = pool->Add<GroundMark>();
    mark->drawing = "#0000FF! o 0 0 100 100";
    mark->radius = 4;
    const Bitmap picture = PaintPicture(512, 288, PaintWorld);
    // Above the middle the upright figure covers the pool, and below it the ground mark is seen.
    // The mask leaves out the alpha.
    EXPECT_EQ(picture.Row(144 - 8)[256] & 0xFFFFFF, 0xFF0000u);
    EXPECT_EQ(picture.Row(144 + 8)[256] & 0xFFFFFF, 0x0000FFu);
}

TEST_F(EffectsTest, LinesTakeTheColourOfTheirMaterial) {
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Color;
    auto* line = SceneObject::Create("Line")->Add<LineRenderer>();
    line->points = {{-5, 0, 20}, {5, 0, 20}};
    line->startWidth = line->endWidth = 1;
    const Ref<Material> red = Material::Create("Line");
    red->SetColor("_Color", {1, 0, 0, 1});
    // The copy is independent: changing it must leave the first material red. It starts with the
    // red colour, which is why that is set to white before the tint is given.
    const Ref<Material> green = red->Copy();
    green->SetColor("_Color", {1, 1, 1, 1});
    green->SetColor("_TintColor", {0, 1, 0, 1});
    // Paints anew on each call, so a change to the material shows in the next reading.
    const auto middle = [] { return PaintPicture(256, 144, PaintWorld).Row(72)[128] & 0xFFFFFF; };
    line->material = red;
    EXPECT_EQ(middle(), 0xFF0000u);
    line->material = green;
    EXPECT_EQ(middle(), 0x00FF00u);

    const std::unique_ptr<Sprite> stripe =
        MakeSprite("Stripe", "draw #000000! M0 0 L8 0 L8 8 L0 8Z; #FFFFFF! M0 0 L4 0 L4 8 L0 8Z");
    green->SetTexture("_MainTex", stripe.get());
    // The left half of the stripe is white and the right half black. The middle of the line lies
    // at 0.5: an offset of 0.75 gives 1.25, which wraps to 0.25 and takes the tint, while 0.25
    // gives 0.75 and stays black.
    for (const auto& [offset, color] : {std::pair(0.75f, 0x00FF00u), std::pair(0.25f, 0u)}) {
        green->SetTextureOffset("_MainTex", {offset, 0});
        EXPECT_EQ(middle(), color) << offset;
    }
}

TEST_F(EffectsTest, WhatStreamsAlongALineGrowsAndLeavesNoGap) {
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Color;
    auto* line = SceneObject::Create("Line")->Add<LineRenderer>();
    line->points = {{-8, 0, 20}, {8, 0, 20}};
    line->startWidth = 1;
    line->endWidth = 4;
    line->drawing = "E! o 0 0 15 15";
    line->material = Material::Create("Line");
    // The offset shifts the drawings along the line. Several values are tried because a gap might
    // open at one of them and not at another.
    for (const float flow : {0.0f, 0.4f, 0.8f}) {
        line->material->SetTextureOffset("_MainTex", {flow, 0});
        const Bitmap picture = PaintPicture(256, 144, PaintWorld);
        // Counts the lit dots of a column. Nothing else is in view, so this is the height of the
        // line there, and 0 would be a gap.
        const auto heightAt = [&](int x) {
            int lit = 0;
            for (int y = 0; y < picture.height; ++y) lit += (picture.Row(y)[x] & 255) > 128;
            return lit;
        };
        EXPECT_GT(heightAt(165), 2 * heightAt(80)) << flow;
        for (int x = 80; x < 165; ++x) EXPECT_GT(heightAt(x), 0) << x;
    }
}

TEST_F(EffectsTest, AnEmblemOfAStateIsSeenInThatStateAlone) {
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Color;
    SceneObject* smith = SceneObject::Create("Smith");
    auto* animator = smith->Add<Animator>();
    animator->SetStates({{.name = "Idle", .seconds = 1}, {.name = "Cast", .seconds = 1}});
    SceneObject* hammer = SceneObject::Create("Hammer", smith);
    // The emblem is set up while its object is hidden and starts with its state and moves in
    // place.
    hammer->SetActive(false);
    hammer->SetPosition({0, 0, 20});
    auto* emblem = hammer->Add<Emblem>();
    emblem->drawing = "#FFFFFF! r -9 -9 18 18 0";
    emblem->during = "Cast";
    emblem->moves = "0 shown=0; .1 shown=0; .2";
    hammer->SetActive(true);
    // Advances time as well as looking, so the order of the calls matters.
    const auto isSeen = [](float later) {
        Frame::Advance(later);
        return (PaintPicture(256, 144, PaintWorld).Row(72)[128] & 255) > 200;
    };
    EXPECT_FALSE(isSeen(0.3f));
    // The moves count from the start of this state, not from when the hammer appeared: 0.05 is
    // still in the hidden part, though 0.35 seconds have passed in all. At 0.3 the emblem has been
    // fully shown since 0.2.
    animator->Play("Cast");
    EXPECT_FALSE(isSeen(0.05f));
    EXPECT_TRUE(isSeen(0.25f));
    animator->Play("Idle");
    EXPECT_FALSE(isSeen(0.01f));
}

TEST_F(EffectsTest, PartsOfAnEffectFollowTheirMovesAgainAndAgain) {
    const Course course("0 up=100 size=2 again; .2 fast; .4 and shown=0");
    // Half of the fall's time covers a quarter of its way, the square of 0.5: 100 - 25 = 75.
    EXPECT_NEAR(course.At(0.1f).up, 75, 0.1f) << "a fall is slow at first";
    EXPECT_NEAR(course.At(0.3f).shown, 0.5f, 0.01f);
    // A round lasts 0.4, so 0.9 is 0.1 into the third and has to give the same value as 0.1.
    EXPECT_NEAR(course.At(0.9f).up, 75, 0.1f) << "in its third round";
    EXPECT_EQ(Course("0 size=.5; 1 size=3").At(7).size, 3) << "what does not begin again stays";
}

}  // namespace
