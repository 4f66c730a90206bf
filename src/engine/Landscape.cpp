/*
 * Paints an outdoor backdrop for the camera's present place and direction: sky, two rows of hills,
 * ground, pools of light and trees. PaintLandscape finds the horizon on the screen first, since
 * sky, hills and ground all meet there, and then paints from back to front, so that later shapes
 * cover earlier ones. The helpers break most shapes into coloured triangles. Nothing is kept from
 * one call to the next.
 */
#include "engine/Landscape.h"

#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Painter.h"
#include "engine/SceneObject.h"

#include <numbers>

namespace engine {

namespace {

// A corner of a row's outline: x from the row's left end, height above the horizon, both in screen
// units.
struct Slope {
    float x, height;
};
// From left to right; each row begins again where it ends.
constexpr Slope FarHills[] = {{0, 60},     {260, 210},  {520, 92}, {740, 170},
                              {1010, 130}, {1420, 215}, {1830, 70}};
constexpr Slope NearHills[] = {{0, 60},    {330, 126},  {700, 52}, {1090, 118},
                               {1440, 50}, {1700, 102}, {2000, 40}};

void Quad(Painter& painter, float left, float right, float bottom, float top, Color bottomColor,
          Color topColor) {
    const PaintVertex lowerLeft{{left, bottom}, bottomColor}, lowerRight{{right, bottom}, bottomColor};
    const PaintVertex upperLeft{{left, top}, topColor}, upperRight{{right, top}, topColor};
    const PaintVertex corners[] = {lowerLeft, lowerRight, upperLeft, upperLeft, lowerRight, upperRight};
    painter.Triangles(corners);
}

// Fills the screen's width with copies of one outline. A copy is 300 wider than its last x, which
// for FarHills makes 1830 + 300 = 2130.
void Hills(Painter& painter, std::span<const Slope> slopes, float shift, float horizon, Color color) {
    const float width = slopes.back().x + 300, right = Input::ScreenSize().x;
    std::vector<PaintVertex> triangles;
    const auto add = [&](Slope a, Slope b, float offset) {
        const Vector2 from{a.x + offset, horizon + a.height}, to{b.x + offset, horizon + b.height};
        // Two triangles fill the space between the horizon and the edge from one corner to the
        // next.
        for (const Vector2 corner :
             {Vector2{from.x, horizon}, Vector2{to.x, horizon}, from, from, Vector2{to.x, horizon}, to}) {
            triangles.push_back({corner, color});
        }
    };
    // The double fmod brings negative shifts into [0, width) too, so the first copy begins at or
    // left of the screen's edge. With a width of 2130 a shift of -100 becomes 2030: copies begin
    // at -2030 and 100.
    for (float offset = -std::fmod(std::fmod(shift, width) + width, width); offset < right; offset += width) {
        for (size_t i = 1; i < slopes.size(); ++i) add(slopes[i - 1], slopes[i], offset);
        // The last 300 lead back to the first height, so that the next copy joins without a step.
        add(slopes.back(), {width, slopes.front().height}, offset);
    }
    painter.Triangles(triangles);
}

void Ellipse(Painter& painter, Vector2 center, float width, float height, Color color) {
    constexpr int Corners = 96;
    std::vector<PaintVertex> triangles;
    const auto corner = [&](int i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
        return PaintVertex{{center.x + std::cos(angle) * width / 2, center.y + std::sin(angle) * height / 2},
                           color};
    };
    // The last corner(i + 1) is corner 96, a whole turn, which closes the ellipse where it began.
    for (int i = 0; i < Corners; ++i) {
        triangles.insert(triangles.end(), {PaintVertex{center, color}, corner(i), corner(i + 1)});
    }
    painter.Triangles(triangles);
}

// All measures are shares of the height, so a tree keeps its shape at every distance.
void Tree(Painter& painter, Vector2 foot, float height) {
    const auto ball = [&](float x, float y, float size) {
        const Color leaves = Color::Hex(0x2C4B3F);
        painter.Box({foot.x + (x - size / 2) * height, foot.y + (y - size / 2) * height, size * height,
                     size * height},
                    {.top = leaves, .bottom = leaves, .corner = size * height / 2});
    };
    // The trunk ends at 0.5, a little above the lowest point of the top ball, 0.76 - 0.275 =
    // 0.485, so no gap shows.
    Quad(painter, foot.x - height * 0.05f, foot.x + height * 0.05f, foot.y, foot.y + height * 0.5f,
         Color::Hex(0x2F4F3F), Color::Hex(0x2F4F3F));
    ball(-0.2f, 0.6f, 0.5f);
    ball(0.22f, 0.62f, 0.46f);
    ball(0, 0.76f, 0.55f);
}

}  // namespace

void PaintLandscape(Painter& painter, const Camera& camera) {
    const Vector2 screen = Input::ScreenSize();
    const Vector3 eye = camera.Owner()->Position(), forward = camera.Owner()->Forward();
    const Vector3 ahead = Normalized({forward.x, 0, forward.z});
    // A point far ahead at the height of the eye lies on the horizon. Clamping leaves only ground
    // or only sky when the camera looks far down or up.
    const float horizon = std::clamp(camera.ToScreen(eye + ahead * 100000).y, 0.0f, screen.y);
    // The yaw in radians times the screen's height: on a screen 1080 high, a turn of 0.1 shifts
    // the hills by 108.
    const float turn = std::atan2(forward.x, forward.z) * screen.y;

    Quad(painter, 0, screen.x, horizon, screen.y, Color::Hex(0x5A7594), Color::Hex(0x1C2B48));
    // Going sideways shifts the far hills half as much as the near ones, which gives depth: 100
    // units make 5 here and 10 there.
    Hills(painter, FarHills, turn + eye.x * 0.05f, horizon, Color::Hex(0x465F7D));
    Hills(painter, NearHills, turn + eye.x * 0.1f, horizon, Color::Hex(0x35505F));
    Quad(painter, 0, screen.x, 0, horizon, Color::Hex(0x23372D), Color::Hex(0x557A5A));

    // Light lies where the camera looks.
    const float down = std::max(-forward.y, 0.05f);
    // The line of sight meets the ground, y = 0, after eye.y / down lengths of `forward`: from a
    // height of 10 with forward.y = -0.5 that is 20. The lower limit of `down` keeps the point
    // within 20 eye heights when the view is level or upward.
    const Vector3 middle =
        camera.ToScreen({eye.x + forward.x * eye.y / down, 0, eye.z + forward.z * eye.y / down});
    // The ellipses share one middle and are faint, so the light grows stronger inwards by steps.
    for (const float size : {2020.0f, 1700.0f, 1150.0f}) {
        Ellipse(painter, {middle.x, middle.y}, size, size * 0.24f, Color::Hex(0xC8BE82, 0.14f));
    }
    // Trees stand along the far edge of the ground.
    constexpr float Distance = 900, Between = 160;
    // Trees are numbered by their place in the world, so each keeps its x while the camera moves.
    // At eye.x = 400 `first` is 2, and the numbers run from -4 to 8.
    const float first = std::floor(eye.x / Between);
    for (int i = -6; i <= 6; ++i) {
        // The sine of the number moves a tree by at most 60, so neighbours stay at least 160 - 120
        // = 40 apart and never change order.
        const float number = first + static_cast<float>(i),
                    x = number * Between + std::sin(number * 12.9f) * 60;
        const Vector3 foot = camera.ToScreen({x, 0, eye.z + Distance + std::cos(number * 7.3f) * 130});
        // 62 is the tree's height in world units, scaled by its depth.
        if (foot.z > 0) Tree(painter, {foot.x, foot.y}, camera.PixelsPerUnit(foot.z) * 62);
    }
}

}  // namespace engine
