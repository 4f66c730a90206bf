/*
 * Paints shapes as stamps whose key is the text of the shapes followed by the bytes of the inking.
 * The size goes to the painter apart from the key, and so does the turn, which moves the canvas.
 */
#include "engine/art/Drawing.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/art/Sheet.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Painter.h"

namespace engine {

namespace {

// Nobody sees a smaller turn, and an upright image is copied several times faster.
constexpr float SmallestTurn = 1.5f;
constexpr float StepsToDouble = 6;

}  // namespace

void PaintDrawing(Painter& painter, std::string_view shapes, const Inking& inking, Vector2 at, float size,
                  float degrees) {
    if (shapes.empty() || size <= 0) return;
    std::string key(shapes);
    inking.AddToKey(key);
    const auto draw = [&](float scale) {
        Sheet sheet;
        sheet.Add(shapes, inking, {}, scale);
        return sheet.Draw();
    };
    const bool turns = std::abs(degrees) >= SmallestTurn;
    if (turns) painter.PushTurn(at, -degrees, {1, 1});
    painter.Stamp(at, size, key, draw);
    if (turns) painter.PopTurn();
}

float SteppedSize(float size) {
    // Rounds the logarithm to sixths: 100 gives 39.86 steps, rounded to 40, and comes out as
    // 101.6. Zero and less have no logarithm.
    return size > 0 ? std::exp2(std::round(std::log2(size) * StepsToDouble) / StepsToDouble) : 0;
}

Inking InkingOf(std::string_view words) {
    Inking inking;
    try {
        inking.TakeAll(words);
    } catch (const ParseError& error) {
        // What was taken before the unknown word stays in the inking.
        LogError(Format("The inks '{0}': {1}", words, error.text));
    }
    return inking;
}

}  // namespace engine
