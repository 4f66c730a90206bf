/*
 * Paints the backdrop of a camera from the first active landscape in a shared list, or as a plain
 * gradient if none is active. Its active layers are painted in the order of the tree, so later
 * ones cover earlier ones. Each layer finds its height by projecting the ground at its own z
 * straight before the camera, then draws bands of colour or a row of drawings. A row keeps nothing
 * between frames: index and dice give every drawing its place again.
 */
#include "engine/world/Landscape.h"

#include "engine/Numbers.h"
#include "engine/art/Dice.h"
#include "engine/art/Drawing.h"
#include "engine/device/Input.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Palette.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"

namespace engine {

namespace {

constexpr BoxStyle PlainSky{.top = Color::Hex(0x465C72), .bottom = Color::Hex(0x5A7A5C)};
// No drawing is wider than twice this, at size 1.
constexpr float Reach = 330;
// So far below the edge of the picture no foot of a bush is seen.
constexpr float Buried = -30;

std::vector<Landscape*> allLandscapes;

// The point of the ground at that z which lies straight before the camera.
Vector3 Ahead(const Camera& camera, float z) { return camera.ToScreen({camera.Owner()->Position().x, 0, z}); }

// From one height on the canvas to another, in any order.
void PaintBand(Painter& painter, float from, Color first, float to, Color last) {
    // Ends and colours swap together, so the height of the box never turns negative and each
    // colour stays at its own end.
    if (from > to) return PaintBand(painter, to, last, from, first);
    painter.Box({0, from, Input::ScreenSize().x, to - from}, {.top = last, .bottom = first});
}

}  // namespace

Landscape::Landscape() { allLandscapes.push_back(this); }
// The list holds bare pointers, so a landscape has to leave it before its memory goes.
Landscape::~Landscape() { std::erase(allLandscapes, this); }

void Landscape::PaintPresent(Painter& painter, const Camera& camera) {
    const auto present = std::ranges::find_if(allLandscapes, &Landscape::IsActiveNow);
    if (present == allLandscapes.end()) {
        return painter.Box({0, 0, Input::ScreenSize().x, Input::ScreenSize().y}, PlainSky);
    }
    const Inking inking = InkingOf((*present)->inks);
    for (const Scenery* layer : (*present)->Owner()->GetAllBelow<Scenery>()) {
        if (layer->IsActiveNow()) layer->Paint(painter, camera, inking, (*present)->mBegin);
    }
}

void Landscape::BeginAt(float way) {
    // Inactive landscapes get it too and agree once they are switched on; one that is made later
    // starts at 0.
    for (Landscape* landscape : allLandscapes) landscape->mBegin = way;
}

void Landscape::Describe(ClassTable<Landscape>& table) { table.Field("Inks", &Landscape::inks); }

float Scenery::Level(const Camera& camera, float nearer) const {
    const Vector3 place = Owner()->Position();
    return std::round(Ahead(camera, place.z - nearer).y + place.y);
}

void SceneryFill::Paint(Painter& painter, const Camera& camera, const Inking&, float) const {
    const std::vector<std::string_view> names = Split(colors, ' ');
    // A single name is both front and back and gives one flat colour.
    const Color first = Palette::Named(names.front()).value_or(Color());
    const Color last = Palette::Named(names.back()).value_or(Color());
    const float end = Level(camera, depth) + rise;
    PaintBand(painter, Level(camera), first, end, last);
    // With a positive rise the last colour runs up to the top of the canvas, otherwise down to 0.
    // If the fade already ends beyond that edge, the band has no height.
    const float edge = rise > 0 ? std::max(end, Input::ScreenSize().y) : std::min(end, 0.0f);
    if (reachesEdge) PaintBand(painter, end, last, edge, last);
}

void SceneryFill::Describe(ClassTable<SceneryFill>& table) {
    table.Field("Colors", &SceneryFill::colors)
        .Field("Rise", &SceneryFill::rise)
        .Field("Depth", &SceneryFill::depth)
        .Field("ReachesEdge", &SceneryFill::reachesEdge);
}

void SceneryRow::Paint(Painter& painter, const Camera& camera, const Inking& inking, float begin) const {
    if (drawings.empty() || every < 1) return;
    Inking hazy = inking;
    hazy.Haze(inking.Ink('E'), haze);
    const Vector3 place = Owner()->Position();
    const float walked = camera.Owner()->Position().x * camera.PixelsPerUnit(Ahead(camera, place.z).z);
    // Alone or more leaves out where the landscape begins, so such a drawing shifts only with the
    // camera.
    const float passed = (every < Alone ? begin + walked : walked) * pace;
    const float origin = Input::ScreenSize().x / 2 + place.x - passed;
    const float margin = Reach * size + every * stray;
    const int last = Floor((Input::ScreenSize().x + margin - origin) / every);
    // Only places near the canvas are visited. With a width of 1000, an origin of 500, size 1,
    // every 400 and no stray, the margin is 330 and the index runs from -2 to 2.
    for (int index = Ceil((-margin - origin) / every); index <= last; ++index) {
        // Seeded by the index and the row's place among its siblings, so a drawing keeps its looks
        // while the camera moves. The order of the rolls counts: an added one changes those after
        // it.
        Dice dice(index, Owner()->SiblingIndex());
        const std::string& shapes =
            drawings[Floor<size_t>(dice.Between(0, static_cast<float>(drawings.size())))];
        const float along = static_cast<float>(index) + dice.Between(-stray, stray) / 2;
        const float scale = stray > 0 || depth > 0 ? SteppedSize(size * dice.Between(0.85f, 1.15f)) : size;
        const float level = Level(camera, dice.Between(0, depth));
        PaintDrawing(painter, shapes, hazy,
                     {origin + along * every, reachesEdge ? std::min(level, Buried) : level}, scale);
    }
}

void SceneryRow::Describe(ClassTable<SceneryRow>& table) {
    table.Field("Of", &SceneryRow::drawings)
        .Field("Every", &SceneryRow::every)
        .Field("Size", &SceneryRow::size)
        .Field("Pace", &SceneryRow::pace)
        .Field("Haze", &SceneryRow::haze)
        .Field("Stray", &SceneryRow::stray)
        .Field("Depth", &SceneryRow::depth)
        .Field("ReachesEdge", &SceneryRow::reachesEdge);
}

}  // namespace engine
