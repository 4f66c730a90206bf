/*
 * Draws a line through points of the world, as a ribbon of triangles or, if a drawing is given, as
 * a stream of drawings between its two ends. Course shifts the points with the crowd and may bend
 * them into a zigzag. For a ribbon, that way is divided as finely as the texture needs, each place
 * becomes a rung across it, and neighbouring rungs are joined by triangles between the threads. A
 * stream takes only the first and last point of the way and spaces its drawings by their width on
 * the canvas.
 */
#include "engine/world/LineRenderer.h"

#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/art/Dice.h"
#include "engine/art/Drawing.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Shade.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"
#include "engine/world/Crowd.h"

namespace engine {

namespace {

constexpr float ZigzagLength = 30;
constexpr float ZigzagsPerSecond = 20;
constexpr float DrawingWidth = 30;
constexpr float StreamGap = 0.6f;
constexpr float LongestStream = 60;
constexpr float Unevenness = 0.2f;

// A line along the ribbon, between -1 at one edge and 1 at the other.
struct Thread {
    float across;
    float opacity = 1;
    float whiteness = 0;
};
constexpr Thread PlainThreads[] = {{-1}, {1}};
// The outermost threads have no opacity, so a ray fades out at its edges, while the middle two
// hold the core between them.
constexpr Thread RayThreads[] = {{-1, 0}, {-0.45f}, {-0.15f, 1, 1}, {0.15f, 1, 1}, {0.45f}, {1, 0}};

// Where the ribbon passes one of its points.
struct Rung {
    Vector2 middle, half;
    Color color;
    bool isSeen;

    PaintVertex At(const Thread& thread) const {
        const Color lit = Lerp(color, Color(), thread.whiteness);
        return {middle + half * thread.across, lit.WithAlpha(color.a * thread.opacity)};
    }
};

// The texture "_MainTex" of a material, as far as a ribbon shows it: its middle row, again and again.
class Stripes {
public:
    explicit Stripes(const Material* material) {
        constexpr int Width = 32;
        const Sprite* texture = material ? material->Texture("_MainTex") : nullptr;
        if (!texture) return;
        mOffset = material->TextureOffset("_MainTex").x;
        mRepeats = std::min(material->TextureScale("_MainTex").x, MostRepeats);
        // Each texture is drawn once and kept by its number. mRow points into the kept picture,
        // which works because a map does not move its elements when others are added.
        static std::map<uint32_t, Bitmap> drawn;
        Bitmap& picture = drawn[texture->Number()];
        if (picture.pixels.empty()) picture = texture->Draw(Width, Width);
        mRow = {picture.Row(Width / 2), Width};
    }

    // How many pieces of the ribbon show them well.
    int Pieces() const { return mRow.empty() ? 1 : Ceil(mRepeats * PiecesOfStripe); }
    Color At(float share) const {
        if (mRow.empty()) return {};
        const float place = share * mRepeats + mOffset;
        // Taking away the floor wraps negative places too: -0.5 becomes 0.5, which is column 16 of
        // 32. A tiny negative place can round to a full 1, and the min below brings that back to
        // the last column.
        const auto column =
            static_cast<size_t>((place - std::floor(place)) * static_cast<float>(mRow.size()));
        const uint32_t pixel = mRow[std::min(column, mRow.size() - 1)];
        return Color::Hex(pixel & 0xFFFFFF, static_cast<float>(pixel >> 24) / 255);
    }

private:
    static constexpr float MostRepeats = 24, PiecesOfStripe = 6;

    std::span<const uint32_t> mRow;
    float mRepeats = 1, mOffset = 0;
};

// The same way, with so many more places on it.
std::vector<Vector3> Divided(const std::vector<Vector3>& course, int pieces) {
    // The course needs at least two points, or this divides by zero; Paint sees to that. Every
    // part gets the same number of steps, however long it is: 144 pieces over three parts give 48
    // each.
    const int perPart = std::max(pieces / static_cast<int>(course.size() - 1), 1);
    std::vector<Vector3> places;
    for (size_t i = 1; i < course.size(); ++i) {
        for (int step = 0; step < perPart; ++step) {
            places.push_back(
                Lerp(course[i - 1], course[i], static_cast<float>(step) / static_cast<float>(perPart)));
        }
    }
    places.push_back(course.back());
    return places;
}

void AddTriangles(std::vector<PaintVertex>& triangles, const Rung& from, const Rung& to,
                  std::span<const Thread> threads) {
    for (size_t i = 1; i < threads.size(); ++i) {
        const Thread &left = threads[i - 1], &right = threads[i];
        triangles.insert(triangles.end(), {from.At(left), from.At(right), to.At(left), to.At(left),
                                           from.At(right), to.At(right)});
    }
}

}  // namespace

// A stream hides whoever stands behind it, and is hidden by who stands before it.
Vector3 LineRenderer::ShownPlace() const {
    if (drawing.empty() || points.empty()) return WorldShape::ShownPlace();
    return Crowd::Shown(Lerp(points.front(), points.back(), 0.5f));
}

std::vector<Vector3> LineRenderer::Course() const {
    std::vector<Vector3> shown = points;
    for (Vector3& point : shown) point = Crowd::Shown(point);
    if (zigzag <= 0 || shown.size() < 2) return shown;
    // The seed changes twenty times a second, so the bends hold still for that long and then jump,
    // however often the course is asked for.
    Dice dice(Floor(Frame::Time() * ZigzagsPerSecond), 0);
    std::vector<Vector3> course{shown.front()};
    // A zigzag runs straight from the first point to the last and leaves out those between. A
    // distance of 100 gives four parts and so three bends; up to 30 there is none.
    const float bends = std::ceil(Distance(shown.front(), shown.back()) / ZigzagLength);
    for (float bend = 1; bend < bends; ++bend) {
        const Vector3 aside{0, dice.Between(-zigzag, zigzag), 0};
        course.push_back(Lerp(shown.front(), shown.back(), bend / bends) + aside);
    }
    course.push_back(shown.back());
    return course;
}

void LineRenderer::Paint(Painter& painter, const Camera& camera) const {
    const Shade shade(painter, material.Get());
    std::vector<Vector3> course = Course();
    // One point has no direction, and the shares further down divide by the number of points less
    // one.
    if (course.size() < 2) return;
    if (!drawing.empty()) {
        for (const std::string_view shapes : Split(drawing, '|')) {
            PaintStream(painter, camera, shapes, course.front(), course.back());
        }
        return;
    }
    const Stripes stripes(material.Get());
    course = Divided(course, stripes.Pieces());
    std::vector<Rung> rungs;
    for (size_t i = 0; i < course.size(); ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(course.size() - 1);
        const Vector3 at = ToUprightPicture(camera, course[i]);
        // The direction at a place comes from its neighbours on both sides, so that two parts meet
        // in one shared rung without a gap. At either end the place itself stands in for the
        // neighbour it lacks.
        const Vector3 before = camera.ToScreen(course[i ? i - 1 : 0]);
        const Vector3 after = camera.ToScreen(course[std::min(i + 1, course.size() - 1)]);
        const Vector3 along = Normalized({after.x - before.x, after.y - before.y, 0});
        const float half = camera.PixelsPerUnit(at.z) * Lerp(startWidth, endWidth, share) / 2;
        rungs.push_back({{at.x, at.y},
                         Vector2{-along.y, along.x} * half,
                         Lerp(startColor, endColor, share) * shade.tint * stripes.At(share),
                         at.z > 0});
    }
    const auto threads = isRay ? std::span<const Thread>(RayThreads) : PlainThreads;
    std::vector<PaintVertex> triangles;
    for (size_t i = 1; i < rungs.size(); ++i) {
        // A part with even one end behind the camera is left out whole, since the projection of
        // that end cannot be used.
        if (rungs[i - 1].isSeen && rungs[i].isSeen) AddTriangles(triangles, rungs[i - 1], rungs[i], threads);
    }
    painter.Triangles(triangles);
}

// Each is as far from the next as suits its size, from wherever the line is seen.
void LineRenderer::PaintStream(Painter& painter, const Camera& camera, std::string_view shapes, Vector3 from,
                               Vector3 to) const {
    const float usualWidth = (startWidth + endWidth) / 2;
    const Vector3 begin = ToUprightPicture(camera, from), end = ToUprightPicture(camera, to);
    const float length = Distance({begin.x, begin.y, 0}, {end.x, end.y, 0});
    const float gap = camera.PixelsPerUnit((begin.z + end.z) / 2) * usualWidth * StreamGap;
    // A length of 300 with a mean width of 10 at 2 pixels per unit has gaps of 12 and so a count
    // of 25. At the limit the drawings spread out, but still cover the whole line.
    const float count = std::min(length / gap, LongestStream);
    const float flow = material ? material->TextureOffset("_MainTex").x : 0;
    // A stream takes only the opacity of its start colour; the end colour plays no part.
    painter.PushOpacity(startColor.a);
    // Place plus flow is a whole number that stays with a drawing as it moves. At a flow of 2.3
    // the first is number 3 at place 0.7; at 2.5 it has moved to 0.5, nearer the start.
    for (float place = std::ceil(flow) - flow; place < count; ++place) {
        const float width = Lerp(startWidth, endWidth, place / count);
        // Thin drawings stand closer together than wide ones. From width 2 to 6, the one halfway
        // by count is 4 wide and lies at 0.5 * 3 / 4 = 0.375 of the way; the last place still
        // comes out at 1.
        const float share = place / count * (startWidth + width) / 2 / usualWidth;
        const Vector3 at = ToUprightPicture(camera, Lerp(from, to, share));
        // No two neighbours are alike, and each stays as it is while it flows.
        const float own = 1 + Unevenness * std::sin((place + flow) * 2.4f);
        const float size = SteppedSize(camera.PixelsPerUnit(at.z) * width * own);
        if (at.z > 0) PaintDrawing(painter, shapes, {}, {at.x, at.y}, size / DrawingWidth, 0);
    }
    painter.PopOpacity();
}

void LineRenderer::Describe(ClassTable<LineRenderer>& table) {
    table.Field("StartWidth", &LineRenderer::startWidth)
        .Field("EndWidth", &LineRenderer::endWidth)
        .Field("IsRay", &LineRenderer::isRay)
        .Field("Zigzag", &LineRenderer::zigzag)
        .Field("Drawing", &LineRenderer::drawing)
        .Field("Material", &LineRenderer::material);
}

}  // namespace engine
