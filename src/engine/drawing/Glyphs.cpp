#include "engine/drawing/Glyphs.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/art/ArtBook.h"
#include "engine/art/Sheet.h"
#include "engine/drawing/Bitmap.h"

#include <SDL_ttf.h>

namespace engine {

namespace {

constexpr const char* FontFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
// The only size that the font has.
constexpr int FontSize = 109;
// Of a drawing that stands in for a glyph.
constexpr float DrawnSize = 51;

class GlyphFont {
public:
    GlyphFont() {
        TTF_Init();
        mFont = TTF_OpenFont(FontFile, FontSize);
        if (!mFont) LogWarning(std::string("A font is not installed: ") + FontFile);
    }
    GlyphFont(const GlyphFont&) = delete;
    ~GlyphFont() {
        TTF_CloseFont(mFont);
        TTF_Quit();
    }

    Bitmap Draw(const std::string& glyph) const {
        return TakeSurface(mFont ? TTF_RenderUTF8_Blended(mFont, glyph.c_str(), {255, 255, 255, 255})
                                 : nullptr);
    }

private:
    TTF_Font* mFont;
};

}  // namespace

Bitmap DrawGlyph(std::string_view glyph, float pixels) {
    if (const auto shapes = ArtBook::Find(ArtBook::Section::Drawings, "glyph." + std::string(glyph))) {
        Sheet sheet;
        sheet.Add(*shapes, {}, {}, pixels / DrawnSize);
        return pixels < 1 ? Bitmap() : sheet.Draw();
    }
    static const GlyphFont font;
    const Bitmap whole = font.Draw(std::string(glyph));
    if (whole.pixels.empty() || pixels < 1) return {};
    Bitmap fitted = Resize(whole, Round(pixels * whole.width / whole.height), Round(pixels));
    fitted.left = fitted.width / 2;
    fitted.top = fitted.height / 2;
    return Outlined(fitted, std::clamp(pixels / 36, 1.0f, 2.5f));
}

}  // namespace engine
