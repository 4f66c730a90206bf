#include "engine/world/Landscape.h"

#include "engine/SceneObject.h"
#include "engine/device/Input.h"
#include "engine/drawing/Painter.h"
#include "engine/world/Camera.h"

#include <algorithm>

namespace engine {

namespace {

struct Fade {
    Color top, bottom;
};
struct Scenery {
    Fade upperSky, lowerSky, farHills, nearHills, ground;
    Color leaves, trunk;
    Color light;  // on the ground
};
constexpr Scenery SceneryOfDay{{Color::Hex(0x1A2845), Color::Hex(0x465C72)},
                               {Color::Hex(0x465C72), Color::Hex(0x71909F)},
                               {Color::Hex(0x466080), Color::Hex(0x4D6A80)},
                               {Color::Hex(0x334D5E), Color::Hex(0x3D5A60)},
                               {Color::Hex(0x5A7A5C), Color::Hex(0x22372D)},
                               Color::Hex(0x2B4A3B),
                               Color::Hex(0x284538),
                               Color::Hex(0xE6C48C, 0.1f)};
constexpr Scenery SceneryOfDusk{{Color::Hex(0x14183A), Color::Hex(0x6E4A74)},
                                {Color::Hex(0x6E4A74), Color::Hex(0xF2A071)},
                                {Color::Hex(0x54446F), Color::Hex(0x80597A)},
                                {Color::Hex(0x332D54), Color::Hex(0x47395C)},
                                {Color::Hex(0x46504F), Color::Hex(0x151E26)},
                                Color::Hex(0x22263C),
                                Color::Hex(0x1F2236),
                                Color::Hex(0xF0A468, 0.07f)};

// The outline of a row of hills, which begins again where it ends.
constexpr Vector2 FarHills[] = {{0, 118},    {261, 210},  {520, 91},   {832, 232}, {1139, 102},
                                {1437, 213}, {1730, 101}, {2048, 200}, {2300, 118}};
constexpr Vector2 NearHills[] = {{0, 61},     {330, 125}, {699, 51},  {1080, 115}, {1499, 51},
                                 {1850, 120}, {2050, 70}, {2250, 96}, {2500, 61}};

// They stand along the far edge of the ground, some of them nearer.
struct Tree {
    float x, nearer, size;
};
constexpr Tree Trees[] = {{-433, 43, 1},    {-379, 16, 0.74f}, {-185, 9, 0.56f},
                          {140, 10, 0.56f}, {358, 15, 0.7f},   {410, 43, 1}};
constexpr float TreesRepeat = 1100;

// The rest of a division, never negative.
float Rest(float value, float divisor) { return value - std::floor(value / divisor) * divisor; }

// Across the whole screen.
void PaintFade(Painter& painter, float from, float to, Fade fade) {
    painter.Box({0, from, Input::ScreenSize().x, to - from}, {.top = fade.top, .bottom = fade.bottom});
}

void PaintRound(Painter& painter, Vector2 center, float width, float height, Color color) {
    painter.Shape(EllipseIn({center.x - width / 2, center.y - height / 2, width, height}), color, color);
}

void PaintHills(Painter& painter, std::span<const Vector2> tops, float shift, float horizon, Fade fade) {
    const float width = tops.back().x;
    for (float start = -Rest(shift, width); start < Input::ScreenSize().x; start += width) {
        // Its foot is hidden by the ground.
        std::vector<Vector2> outline{{start, horizon - 4}};
        for (const Vector2 top : tops) outline.push_back({start + top.x, horizon + top.y});
        // A little over the next one, so that no gap shows between them.
        outline.push_back({start + width + 2, horizon + tops.back().y});
        outline.push_back({start + width + 2, horizon - 4});
        painter.Shape(outline, fade.top, fade.bottom);
    }
}

void PaintTree(Painter& painter, Vector2 foot, float size, const Scenery& scenery) {
    painter.Box({foot.x - 6 * size, foot.y, 12 * size, 45 * size},
                {.top = scenery.trunk, .bottom = scenery.trunk});
    const auto round = [&](float x, float y, float width) {
        PaintRound(painter, {foot.x + x * size, foot.y + y * size}, width * size, width * size,
                   scenery.leaves);
    };
    round(-16, 54, 51);
    round(-10, 82, 51);
    round(14, 64, 67);
}

}  // namespace

void PaintLandscape(Painter& painter, const Camera& camera) {
    const Scenery& scenery = camera.light == Camera::Light::Dusk ? SceneryOfDusk : SceneryOfDay;
    const Vector2 screen = Input::ScreenSize();
    const Vector3 eye = camera.Owner()->Position(), forward = camera.Owner()->Forward();
    const Vector3 aim = forward.y < 0 ? forward + camera.Owner()->Up() : forward;
    const Vector3 ahead = Normalized({aim.x, 0, aim.z}), right = Cross(Vector3::Up(), ahead);

    // The ground ends some way behind what the camera looks at, and there the hills rise.
    const float height = std::max(eye.y, 1.0f);
    const float looksAt = height / std::max(-forward.y, 0.1f) * Length({forward.x, 0, forward.z});
    const float reach = looksAt + height * 0.53f;
    const Vector3 edge{eye.x + ahead.x * reach, 0, eye.z + ahead.z * reach};
    const float horizon = std::round(std::clamp(camera.ToScreen(edge).y, 0.0f, screen.y));

    const float middle = std::round((horizon + screen.y) / 2);
    PaintFade(painter, middle, screen.y, scenery.upperSky);
    PaintFade(painter, horizon, middle, scenery.lowerSky);
    const float turn = std::atan2(ahead.x, ahead.z) * screen.y, aside = Dot(eye, right);
    PaintHills(painter, FarHills, turn + aside * 0.2f, horizon, scenery.farHills);
    PaintHills(painter, NearHills, turn + aside * 0.4f, horizon, scenery.nearHills);
    PaintFade(painter, 0, horizon, scenery.ground);
    // Light lies where the camera looks.
    for (const float width : {2020.0f, 1700.0f, 1320.0f}) {
        PaintRound(painter, {screen.x / 2, horizon * 0.64f}, width, width * 0.24f, scenery.light);
    }
    for (float shift = -Rest(aside, TreesRepeat) - TreesRepeat; shift <= TreesRepeat; shift += TreesRepeat) {
        for (const Tree& tree : Trees) {
            const Vector3 foot = camera.ToScreen(edge + right * (tree.x + shift) - ahead * tree.nearer);
            if (foot.z > 0) PaintTree(painter, {foot.x, foot.y}, tree.size, scenery);
        }
    }
}

}  // namespace engine
