#include "engine/widgets/Trimming.h"

#include "engine/art/Drawing.h"
#include "engine/drawing/Palette.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

namespace engine {

namespace {

// Canvas units in a unit of the drawings; their outlines are then as thick as those of a large figure.
constexpr float Size = 2;
constexpr float SlimSize = 1.4f;
// How far the middle of a thick beam lies within its card.
constexpr float BeamInset = 6;
constexpr float LowestBoard = 280;
constexpr float PlankHeight = 132;
constexpr float GrainStep = 150;
constexpr float ShortestMark = 70;
// Rows sink into the dark where more of them follow.
constexpr float FadeHeight = 30;
constexpr Color Seam = Color::Hex(0x1C1219, 0.22f);
constexpr Color Edge = Color::Hex(0xFFC888, 0.24f);
constexpr Color Timber = Color::Hex(0xA06A3C);

void Draw(Painter& painter, std::string_view shapes, Vector2 at, float degrees = 0, float size = Size) {
    Inking inking;
    inking.degrees = degrees;
    PaintDrawing(painter, shapes, inking, at, size);
}

// Half a length in whole units of the drawings, so that nearly equal places share an image.
float Half(float length, float size = Size) { return std::round(length / size / 2); }

std::string Beam(float length, float size) {
    const float half = Half(length, size);
    std::string shapes =
        fmt::format("#9A6238 r {0} -6 {1} 12 0; #D09858=1.6 M{0} -3.4 L{2} -3.4", -half, 2 * half, half);
    for (float x = 50 - half; x < half - 90; x += GrainStep) shapes += fmt::format("; @trim.grain {} 0", x);
    return shapes;
}

// Four narrow images, so that the face is not painted over a second time.
void PaintBeams(Painter& painter, const Rect& place, float size) {
    for (float y = place.Top() - PlankHeight; y > place.y + PlankHeight / 3; y -= PlankHeight) {
        painter.Box({place.x, y, place.width, 3}, {Seam, Seam});
    }
    const std::string upright = Beam(place.height, size), level = Beam(place.width, size);
    Draw(painter, upright, {place.x, place.Center().y}, -90, size);
    Draw(painter, upright, {place.Right(), place.Center().y}, 90, size);
    Draw(painter, level, {place.Center().x, place.Top()}, 0, size);
    Draw(painter, level, {place.Center().x, place.y}, 0, size);
}

void PaintCorners(Painter& painter, const Rect& place, std::string_view shapes, float size) {
    Draw(painter, shapes, {place.x, place.Top()}, 0, size);
    Draw(painter, shapes, {place.Right(), place.Top()}, 90, size);
    Draw(painter, shapes, {place.Right(), place.y}, 180, size);
    Draw(painter, shapes, {place.x, place.y}, 270, size);
}

Rect Within(const Rect& place, float margin) {
    return {place.x + margin, place.y + margin, place.width - 2 * margin, place.height - 2 * margin};
}

void PaintRibbon(Painter& painter, const Rect& letters) {
    const float half = Half(std::max(letters.width, Trimming::NarrowestRibbon)) + 26;
    Draw(painter,
         fmt::format("@trim.tail {0} 0; @trim.tail {1} 0 1 flip; #B8383C r {0} -22 {2} 44 3;"
                     "G=1.4 M{3} -17 L{4} -17 M{3} 17 L{4} 17",
                     -half, half, 2 * half, 3 - half, half - 3),
         letters.Center());
}

void PaintSign(Painter& painter, const Rect& letters) {
    const float half = Half(letters.width) + 20;
    Draw(painter,
         fmt::format(
             "#F0D9A4 M{0} -19 Q0 -16 {1} -19 L{1} 19 Q0 16 {0} 19Z; @trim.roll {0} 0; @trim.roll {1} 0",
             -half, half),
         letters.Center());
}

void PaintNote(Painter& painter, const Rect& place) {
    const float x = Half(place.width), y = Half(place.height) - 20;
    Draw(painter,
         fmt::format("#F0D9A4 M{0} {1} Q0 {4} {2} {1} L{2} {3} Q0 {5} {0} {3}Z; @trim.note 0 {1}", -x, -y, x,
                     y, 5 - y, y - 5),
         place.Center() - Vector2{0, 20 * Size});
}

void PaintMedal(Painter& painter, const Rect& place, std::string_view rank) {
    if (rank == "1" || rank == "2" || rank == "3")
        Draw(painter, fmt::format("@trim.medal.{}", rank), place.Center());
}

// Those that are shown, the last one at the end.
std::vector<Ref<SceneObject>> litBoards;

// The panel or popup that it belongs to.
const SceneObject* ScreenOf(const SceneObject* object) {
    while (object->Parent() && !object->Parent()->Get<Canvas>()) object = object->Parent();
    return object;
}

// Only one lantern burns: at the first board of the panel or popup in front.
bool HasLantern(const SceneObject* board) {
    std::erase_if(litBoards, [](const Ref<SceneObject>& lit) { return !lit; });
    if (litBoards.empty()) return true;
    const auto isInFront = [front = ScreenOf(litBoards.back().Get())](const Ref<SceneObject>& lit) {
        return ScreenOf(lit.Get()) == front;
    };
    return *std::ranges::find_if(litBoards, isInFront) == board;
}

}  // namespace

void Trimming::Enabled() {
    if (form == Form::LitFrame) litBoards.emplace_back(Owner());
}

void Trimming::Disabled() { std::erase(litBoards, Owner()); }

void Trimming::PaintFrame(Painter& painter, const Rect& place) const {
    const SceneObject* list = Owner()->Parent() ? Owner()->Parent()->Parent() : nullptr;
    if (list && list->Get<ScrollRect>()) {
        painter.Box({place.x + 14, place.Top() - 8, place.width - 28, 4}, {Edge, Edge, 2});
        painter.Box({place.x + 8, place.y + 4, place.width - 16, 6}, {Seam, Seam, 3});
    } else if (place.height < LowestBoard && form != Form::LitFrame) {
        painter.Box(Within(place, 3), {Timber.WithAlpha(0), Timber.WithAlpha(0), 15, Timber, 5});
        PaintCorners(painter, place, "@trim.stud", Size);
    } else {
        if (form == Form::LitFrame && HasLantern(Owner()))
            Draw(painter, "@trim.lantern", {place.x, place.Top()});
        const bool isSlim = form == Form::SlimFrame;
        const Rect beams = Within(place, isSlim ? 0 : BeamInset);
        PaintBeams(painter, beams, isSlim ? SlimSize : Size);
        PaintCorners(painter, beams, "@trim.corner", isSlim ? SlimSize : Size);
    }
}

void Trimming::Paint(Painter& painter, const Rect& place) {
    if (form == Form::Frame || form == Form::SlimFrame || form == Form::LitFrame)
        return PaintFrame(painter, place);
    if (form == Form::Note) return PaintNote(painter, place);
    const auto* label = Owner()->Get<Label>();
    if (!label || !label->IsEnabled() || label->Text().empty()) return;
    if (form == Form::Ribbon) PaintRibbon(painter, place);
    if (form == Form::Sign) PaintSign(painter, place);
    if (form == Form::Medal) PaintMedal(painter, place, label->Text());
}

void Trimming::PaintOver(Painter& painter, const Rect& place) {
    const auto* list = form == Form::ScrollMark ? Owner()->Get<ScrollRect>() : nullptr;
    if (!list || !list->content) return;
    // It lies in the padding, at the right or at the lower edge.
    const bool upright = list->vertical;
    const float seen = (upright ? place.height : place.width) - 2 * list->padding;
    const Rect content = list->content->AroundPivot();
    const float whole = upright ? content.height : content.width;
    if (seen <= ShortestMark || whole <= seen + 2 * list->padding) return;
    const float length = std::round(std::max(seen * seen / whole, ShortestMark));
    const float share = std::clamp(upright ? list->Vertical() : list->Horizontal(), 0.0f, 1.0f);
    // Rows leave at both ends.
    const Color dark = Seam.WithAlpha(0.9f), clear = Seam.WithAlpha(0);
    if (upright && share > 0.01f) painter.Box({place.x, place.y, place.width, FadeHeight}, {clear, dark, 10});
    if (upright && share < 0.99f) {
        painter.Box({place.x, place.Top() - FadeHeight, place.width, FadeHeight}, {dark, clear, 10});
    }
    const float from = list->padding + (seen - length) * share;
    const Rect mark = upright ? Rect{place.Right() - 15, place.y + from, 14, length}
                              : Rect{place.x + from, place.y + 1, length, 14};
    painter.Box(mark, {Palette::Gold, Color::Hex(0xC8863A), 7, Palette::Pen, 2});
}

}  // namespace engine
