/*
 * Turns the words of a picture into a sprite, which keeps them as text until a bitmap is asked
 * for. MakeArtSprite picks the class by the first word. To draw, a class works out a Fitting for
 * the wished size, lets a Sheet collect the shapes at that origin and scale, and has the sheet
 * make the bitmap; busts and figures put a Puppet in between. No drawn picture is kept here, so
 * each Draw starts afresh.
 */
#include "engine/art/ArtSprites.h"

#include "engine/art/Sheet.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/figures/Puppet.h"

namespace engine {

namespace {

constexpr Vector2 UsualSize{150, 150};
// Of a portrait's tile, around its middle.
constexpr Rect Tile{-61, -61, 122, 122};
constexpr float TileCorner = 0.1f;
// How much of the picture a glyph takes, on a tile and by itself.
constexpr float GlyphShare = 0.7f;
constexpr float LoneGlyphShare = 0.92f;
// In pixels. Smaller ones are there at once.
constexpr int LargeDrawing = 300 * 300;

enum class Fit { Within, Over };

// Where the origin comes to lie, and how large a unit, when `frame` fills a picture.
struct Fitting {
    // Within takes the smaller ratio, so that the whole frame shows; Over takes the larger, so
    // that the frame leaves no edge bare and what is too much falls outside. The frame's middle
    // comes to lie on the picture's. A frame of -95, -180, 190, 190 in 95 × 95 pixels gives a
    // scale of 0.5 and an origin of 47.5, 90.
    Fitting(const Rect& frame, int width, int height, Fit fit) {
        const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
        // An empty sheet has empty bounds; a side of at least 1 keeps the division from failing.
        const float across = size.x / std::max(frame.width, 1.0f);
        const float down = size.y / std::max(frame.height, 1.0f);
        scale = fit == Fit::Within ? std::min(across, down) : std::max(across, down);
        origin = size * 0.5f - frame.Center() * scale;
    }

    Vector2 origin;
    float scale;
};

class DrawingSprite : public Sprite {
public:
    DrawingSprite(std::string name, std::string_view words) : Sprite(std::move(name)), mShapes(words) {
        // Without a semicolon rfind gives npos, which wraps to 0 here, and the whole text is
        // tested. In `@tile fire; 🔥` last is 11: the glyph goes to mGlyph and `@tile fire;` stays,
        // with an empty shape at its end that the sheet skips.
        const size_t last = words.rfind(';') + 1;
        if (!IsGlyph(Trim(words.substr(last)))) return;
        mGlyph = Trim(words.substr(last));
        mShapes.resize(last);
    }

    Vector2 Size() const override { return UsualSize; }

    Bitmap Draw(int width, int height) const override {
        Bitmap picture = Fitted(width, height).Draw(width, height);
        if (mGlyph.empty()) return picture;
        // The shorter side counts: in 150 × 150 pixels a glyph gets 105 over shapes and 138 alone.
        const float size =
            static_cast<float>(std::min(width, height)) * (mShapes.empty() ? LoneGlyphShare : GlyphShare);
        picture.Add(DrawGlyph(mGlyph, size), width / 2, height / 2);
        return picture;
    }

    std::function<Bitmap()> DrawAside(int width, int height) const override {
        // The function below carries only the sheet and would lose a glyph, so a drawing with one
        // is left to Draw.
        if (!mGlyph.empty() || width * height < LargeDrawing) return nullptr;
        // The sheet is built now and goes into the function, which then needs nothing of the
        // sprite.
        return [sheet = Fitted(width, height), width, height] { return sheet.Draw(width, height); };
    }

private:
    // Adds the shapes twice: first at scale 1 to learn their bounds, outlines included, then where
    // these bounds fit the picture.
    Sheet Fitted(int width, int height) const {
        Sheet measure, sheet;
        measure.Add(mShapes, {}, {}, 1);
        const Fitting fitting(measure.Bounds(), width, height, Fit::Within);
        sheet.Add(mShapes, {}, fitting.origin, fitting.scale);
        return sheet;
    }

    std::string mShapes;
    std::string mGlyph;
};

class SceneSprite : public Sprite {
public:
    SceneSprite(std::string name, std::string_view shapes) : Sprite(std::move(name)), mShapes(shapes) {}

    Vector2 Size() const override { return Input::UsualScreen; }

    Bitmap Draw(int width, int height) const override { return DrawAside(width, height)(); }

    std::function<Bitmap()> DrawAside(int width, int height) const override {
        // The frame is the whole screen and not the bounds of the shapes, so what reaches beyond
        // it doesn't shrink the scene. A frame of 2048 × 1152 in 1024 × 1024 pixels takes its
        // scale of 0.89 from the height and loses something at both sides.
        const Fitting fitting({0, 0, Size().x, Size().y}, width, height, Fit::Over);
        Sheet sheet;
        sheet.Add(mShapes, {}, fitting.origin, fitting.scale);
        return [sheet = std::move(sheet), width, height] { return sheet.Draw(width, height); };
    }

private:
    std::string mShapes;
};

class BustSprite : public Sprite {
public:
    // A look; behind a semicolon, shapes that lie over it.
    BustSprite(std::string name, std::string_view words) : Sprite(std::move(name)) {
        const size_t end = words.find(';');
        mLook = words.substr(0, end);
        if (end != std::string_view::npos) mMark = Trim(words.substr(end + 1));
    }

    Vector2 Size() const override { return UsualSize; }

    Bitmap Draw(int width, int height) const override {
        const FigureLook& look = FigureLook::Named(mLook);
        const Fitting tile(Tile, width, height, Fit::Over);
        Sheet sheet;
        sheet.Add("@backcloth", look.inking, tile.origin, tile.scale);
        // The bust has a frame of its own from the look, while backcloth and mark share the
        // tile's. The order matters: each covers the one before.
        const Fitting bust(look.bust, width, height, Fit::Over);
        Puppet(look.Unarmed(), PoseAt("portrait", look.manner, 0)).AddTo(sheet, bust.origin, bust.scale);
        if (!mMark.empty()) sheet.Add(mMark, {}, tile.origin, tile.scale);
        Bitmap picture = sheet.Draw(width, height);
        RoundCorners(picture);
        return picture;
    }

private:
    static void RoundCorners(Bitmap& picture) {
        const BoxStyle rounded{.corner = TileCorner * static_cast<float>(picture.height)};
        std::vector<uint8_t> cover;
        // A box of the same size is painted only for its alpha, the top byte of a pixel, which
        // then cuts the picture.
        for (const uint32_t pixel : DrawBox(picture.width, picture.height, rounded, 1).pixels) {
            cover.push_back(static_cast<uint8_t>(pixel >> 24));
        }
        picture.Cut(cover);
    }

    std::string mLook;
    std::string mMark;
};

class FigureSprite : public Sprite {
public:
    FigureSprite(std::string name, std::string_view look) : Sprite(std::move(name)), mLook(look) {}

    Vector2 Size() const override { return UsualSize; }

    Bitmap Draw(int width, int height) const override {
        // All figures have the same scale, and stand near the lower edge. Only who is too big is drawn
        // smaller.
        constexpr Rect Stage{-95, -180, 190, 190};
        const FigureLook& look = FigureLook::Named(mLook);
        const Puppet puppet(look, PoseAt("rest", look.manner, 0));
        const Fitting fitting(Stage, width, height, Fit::Within);
        Sheet sheet;
        // Shrinking happens around the origin, where the feet are, so a big figure stands on the
        // same spot as the others.
        puppet.AddTo(sheet, fitting.origin, fitting.scale * std::min(1.0f, RoomFor(puppet, Stage)));
        return sheet.Draw(width, height);
    }

private:
    // How much of his size there is room for, around his feet.
    static float RoomFor(const Puppet& puppet, const Rect& stage) {
        Sheet sheet;
        puppet.AddTo(sheet, {}, 1);
        const Rect body = sheet.Bounds();
        const float reach = std::max(-body.x, body.x + body.width);
        // Both heights are negative and their quotient positive. A body that reaches 240 up and
        // 120 to one side gets the smaller of 180 / 240 and 95 / 120, which is 0.75. The limits of
        // 1 keep an empty body from dividing by zero.
        return std::min(stage.y / std::min(body.y, -1.0f), -stage.x / std::max(reach, 1.0f));
    }

    std::string mLook;
};

}  // namespace

std::unique_ptr<Sprite> MakeArtSprite(std::string name, std::string_view words) {
    // Without a blank the kind is the whole text and nothing is left behind it. The kind must
    // match as a whole word.
    const std::string_view kind = words.substr(0, words.find(' '));
    const std::string_view what = Trim(words.substr(kind.size()));
    if (kind == "draw") return std::make_unique<DrawingSprite>(std::move(name), what);
    if (kind == "scene") return std::make_unique<SceneSprite>(std::move(name), what);
    if (kind == "bust") return std::make_unique<BustSprite>(std::move(name), what);
    if (kind == "figure") return std::make_unique<FigureSprite>(std::move(name), what);
    return nullptr;
}

}  // namespace engine
