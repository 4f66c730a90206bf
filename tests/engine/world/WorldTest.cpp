/*
 * Checks the camera's conversions between world, viewport and screen points, and that painted
 * figures hide one another by distance. Setup makes one camera on a 2048 by 1152 screen for each
 * test, and teardown resets the frame. The painting test renders the world into a bitmap and reads
 * the pixel on which a chosen world point lands.
 */
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "engine/world/Figure.h"
#include "support/OwnContent.h"

namespace {

using namespace engine;

class WorldTest : public testing::Test {
protected:
    void SetUp() override {
        Input::FeedScreen({2048, 1152}, 0);
        Frame::Advance(0.01f);
        mCamera = SceneObject::Create("Eye")->Add<Camera>();
        mCamera->Owner()->SetPosition({0, 20, 0});
        mCamera->clear = Camera::Clear::Color;
    }
    void TearDown() override { Frame::Reset(); }

    static Figure* Place(Vector3 position, const char* look) {
        auto* figure = SceneObject::Create("Somebody")->Add<Figure>();
        figure->Owner()->SetPosition(position);
        figure->look = look;
        figure->castsShadow = false;
        return figure;
    }
    // Screen y grows upwards while bitmap rows grow downwards, so y 1000 reads row 152. The point
    // must lie inside the picture with y of at least 1, as y 0 would ask for row 1152, one past
    // the last.
    static unsigned ColorAt(Vector3 screen) {
        const Bitmap picture = PaintPicture(2048, 1152, PaintWorld);
        return picture.Row(1152 - static_cast<int>(screen.y))[static_cast<int>(screen.x)];
    }

    Camera* mCamera = nullptr;
};

TEST_F(WorldTest, PointsReturnFromTheScreen) {
    mCamera->Owner()->SetRotation(Quaternion::FromEuler({30, 50, 0}));
    const Vector3 point{40, 3, 90};
    const Vector3 screen = mCamera->ToScreen(point);
    EXPECT_LT(Distance(mCamera->FromScreen(screen), point), 0.01f);
    EXPECT_LT(Distance(mCamera->FromViewport(mCamera->ToViewport(point)), point), 0.01f);
    const Ray ray = mCamera->RayThrough({screen.x, screen.y});
    // The cross product of parallel vectors is zero, so this holds when the point lies on the
    // ray's line, at whatever distance.
    EXPECT_LT(Length(Cross(ray.direction, point - ray.origin)), 0.01f);
    EXPECT_LT(mCamera->ToScreen(-point).z, 0);
}

TEST_F(WorldTest, NearFiguresCoverFarOnes) {
    const auto isBlue = [&](const Figure* figure) {
        const unsigned color = ColorAt(mCamera->ToScreen(figure->Owner()->Position() + Vector3{0, 20, 0}));
        return (color & 255) > (color >> 16 & 255);
    };
    const OwnContent content;
    content.Ship("Art/Drawings.txt", "rooted.ball: A! o 0 -38 38 38");
    content.Ship("Art/Figures.txt", "blue: ball A#0000FF\nred: ball A#FF0000");
    const Figure* ours = Place({0, 0, 200}, "blue");
    EXPECT_TRUE(isBlue(ours));
    Figure* theirs = Place({0, 0, 199}, "red");
    EXPECT_FALSE(isBlue(ours));
    theirs->Owner()->SetPosition({0, 0, 201});
    EXPECT_TRUE(isBlue(ours));
    // Neither figure is painted for layer 3, so only the clear color is left. The mask drops the
    // alpha bits before the comparison.
    mCamera->layers = 1 << 3;
    EXPECT_EQ(ColorAt(mCamera->ToScreen({0, 20, 200})) & 0xFFFFFF, 0u);
}

}  // namespace
