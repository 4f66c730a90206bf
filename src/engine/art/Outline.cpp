/*
 * Turns the words of a shape into the text of an SVG path. Ellipse, box and path all send their
 * points through AddPoint, which places them, widens both extents and writes them down. Bounds
 * comes from the placed points, Oval from those before placing.
 */
#include "engine/art/Outline.h"

#include "engine/Json.h"
#include "engine/art/ArtBook.h"

#include <fmt/format.h>

#include <numbers>

namespace engine {

namespace {

// How far the handles of a curve reach that follows a quarter of a circle.
constexpr float RoundHandle = 0.5523f;

std::vector<float> Numbers(std::span<const std::string_view> words, size_t count) {
    if (words.size() != count) throw ParseError{Format("{0} numbers in place of {1}", words.size(), count)};
    std::vector<float> numbers;
    for (const std::string_view word : words) numbers.push_back(ArtBook::Number(word));
    return numbers;
}

}  // namespace

Vector2 Turned(Vector2 point, float degrees) {
    const float radians = degrees / 180 * std::numbers::pi_v<float>;
    const float sine = std::sin(radians), cosine = std::cos(radians);
    return {point.x * cosine - point.y * sine, point.x * sine + point.y * cosine};
}

// Turns each axis first, then stretches it along the outer axes, so a squash flattens what is
// turned as it then lies. With 90 degrees and a stretch of {1, .5}, the inner across becomes half
// the outer down. Only `at` goes through the origin, as axes are mere directions.
Placement Placement::Inner(Vector2 at, float degrees, Vector2 stretch) const {
    const auto axis = [&](Vector2 unit) {
        const Vector2 turned = Turned(unit, degrees);
        return across * (turned.x * stretch.x) + down * (turned.y * stretch.y);
    };
    return {(*this)(at), axis({1, 0}), axis({0, 1})};
}

// The root of how much areas grow: a stretch of 2 by 0.5 gives 1. A flip makes the difference
// negative, hence the abs.
float Placement::Scale() const { return std::sqrt(std::abs(across.x * down.y - across.y * down.x)); }

void Extent::Add(Vector2 point) {
    least = {std::min(least.x, point.x), std::min(least.y, point.y)};
    most = {std::max(most.x, point.x), std::max(most.y, point.y)};
}

Outline::Outline(std::span<const std::string_view> words, const Placement& placement)
    : mPlacement(placement) {
    if (words.empty()) throw ParseError{"an ink without a shape"};
    if (words.front() == "o") {
        const std::vector<float> numbers = Numbers(words.subspan(1), 4);
        AddEllipse({numbers[0], numbers[1]}, {numbers[2], numbers[3]});
    } else if (words.front() == "r") {
        const std::vector<float> numbers = Numbers(words.subspan(1), 5);
        AddBox({numbers[0], numbers[1], numbers[2], numbers[3]}, numbers[4]);
    } else {
        AddPath(words);
    }
}

// Measures before placing, since a box around the turned points would have lost the turn. Half its
// sides become the radii.
Placement Outline::Oval() const {
    const Rect box = mOwnExtent.Box();
    return mPlacement.Inner(box.Center(), 0, {box.width / 2, box.height / 2});
}

void Outline::AddEllipse(Vector2 center, Vector2 radii) {
    const auto at = [&](Vector2 unit) { return center + Vector2{unit.x * radii.x, unit.y * radii.y}; };
    Vector2 from{1, 0};
    Add('M', {at(from)});
    for (int quarter = 0; quarter < 4; ++quarter) {
        // A quarter turn on: {1, 0}, {0, 1}, {-1, 0}, {0, -1}. Adding a share of the other end
        // gives a handle along the tangent, so the quarters join smoothly.
        const Vector2 to{-from.y, from.x};
        Add('C', {at(from + to * RoundHandle), at(to + from * RoundHandle), at(to)});
        from = to;
    }
    Add('Z', {});
}

void Outline::AddBox(const Rect& box, float corner) {
    const float left = box.x, right = box.x + box.width, upper = box.y, lower = box.y + box.height;
    Add('M', {{left, upper + corner}});
    Add('Q', {{left, upper}, {left + corner, upper}});
    Add('L', {{right - corner, upper}});
    Add('Q', {{right, upper}, {right, upper + corner}});
    Add('L', {{right, lower - corner}});
    Add('Q', {{right, lower}, {right - corner, lower}});
    Add('L', {{left + corner, lower}});
    Add('Q', {{left, lower}, {left, lower - corner}});
    Add('Z', {});
}

// A command stands before its first number, Z behind the last: "M0 0 L4 0 4 4Z".
void Outline::AddPath(std::span<const std::string_view> words) {
    if (words.size() % 2 != 0) throw ParseError{"a point without its second number"};
    // `M0 0 L4 0 4 4Z` makes three pairs. The last has no command and goes on with L, as SVG
    // allows.
    for (size_t i = 0; i < words.size(); i += 2) {
        std::string_view x = words[i], y = words[i + 1];
        if (std::string_view("MLQC").find(x.front()) != x.npos) {
            Add(x.front(), {});
            x.remove_prefix(1);
        }
        const bool closes = y.ends_with('Z');
        // Takes off one letter or none, as closes counts as 1 or 0.
        y.remove_suffix(closes);
        AddPoint({ArtBook::Number(x), ArtBook::Number(y)});
        if (closes) Add('Z', {});
    }
}

void Outline::Add(char command, std::initializer_list<Vector2> points) {
    mPath += command;
    for (const Vector2 point : points) AddPoint(point);
}

void Outline::AddPoint(Vector2 point) {
    const Vector2 placed = mPlacement(point);
    // Handles count as well. A curve stays within the hull of its points, so the extent may be too
    // large for it but not too small.
    mExtent.Add(placed);
    mOwnExtent.Add(point);
    mPath += fmt::format("{:.2f} {:.2f} ", placed.x, placed.y);
}

}  // namespace engine
