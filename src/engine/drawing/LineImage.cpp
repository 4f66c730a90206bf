#include "engine/drawing/LineImage.h"

#include "engine/Log.h"
#include "engine/Utf8.h"
#include "engine/drawing/Pixels.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <map>
#include <unordered_map>

namespace engine {

namespace {

constexpr const char* FontFiles[] = {
    "/usr/share/fonts/truetype/lato/Lato-Regular.ttf",
    "/usr/share/fonts/truetype/lato/Lato-Bold.ttf",
    "/usr/share/fonts/truetype/lato/Lato-Black.ttf",
    "/usr/share/fonts/truetype/materialdesignicons-webfont/materialdesignicons-webfont.ttf",
    // For the characters that the faces lack, in this order.
    "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
    "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf",
};
constexpr int FontCount = std::ssize(FontFiles);
constexpr int FaceCount = 4;
constexpr int FirstFallback = FaceCount;
constexpr char32_t AsciiEnd = 0x80;

// The content of a file, which stays mapped until the game ends; empty when there is none.
std::string_view MapFile(const char* path) {
    const int file = open(path, O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    struct stat facts {};
    fstat(file, &facts);
    const auto size = static_cast<size_t>(facts.st_size);
    void* content = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    return content == MAP_FAILED ? std::string_view() : std::string_view(static_cast<char*>(content), size);
}

struct CloseFont {
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using FontHandle = std::unique_ptr<TTF_Font, CloseFont>;

// A font file, and whether a bold face borrows from it.
struct FontKind {
    int file = 0;
    bool thick = false;

    auto operator<=>(const FontKind&) const = default;
};

// Only Latin letters have kerning; they come before this one.
constexpr char32_t LatinEnd = 0x250;

// Widths are measured once at this size and without hinting, so that they scale.
constexpr int MeasurePixels = 1000;

struct Letter {
    FontKind font;
    float advance = 0;   // of a line that is 1 high
    float overLeft = 0;  // how far its ink reaches out of its own width
    float overRight = 0;
};

class Fonts {
public:
    ~Fonts() {
        mMeasuring.clear();
        mDrawing.clear();
        if (mReady) TTF_Quit();
    }

    // None when the font is not installed.
    TTF_Font* Measuring(FontKind kind) {
        const auto [place, isNew] = mMeasuring.try_emplace(kind);
        if (isNew) place->second = Open(kind, MeasurePixels * DotsPerPixel, TTF_HINTING_NONE);
        return place->second.get();
    }

    TTF_Font* Drawing(FontKind kind, float pixels) {
        const int size = std::max(NearestPixel(pixels * DotsPerPixel), DotsPerPixel);
        const auto [place, isNew] = mDrawing.try_emplace(kind);
        auto& [font, fontSize] = place->second;
        if (isNew) font = Open(kind, size, TTF_HINTING_LIGHT_SUBPIXEL);
        // A second font would have to study all its letters again, which takes longer than drawing some anew.
        if (font && !isNew && fontSize != size)
            TTF_SetFontSizeDPI(font.get(), size, DotsPerInch, DotsPerInch);
        fontSize = size;
        return font.get();
    }

    const Letter& Measure(Face face, char32_t letter) {
        if (letter < AsciiEnd && mKnown[static_cast<int>(face)][letter])
            return *mKnown[static_cast<int>(face)][letter];
        const auto [place, isNew] = mLetters.try_emplace(Key(face, letter));
        if (isNew) place->second = MeasureNew(face, letter);
        if (letter < AsciiEnd) mKnown[static_cast<int>(face)][letter] = &place->second;
        return place->second;
    }

    // What two neighbours move together; ligatures count as well.
    float Kerning(Face face, char32_t left, char32_t right) {
        if (left >= LatinEnd || right >= LatinEnd) return 0;
        std::vector<float>& pairs = mKerning[static_cast<int>(face)][left];
        if (pairs.empty()) pairs.assign(LatinEnd, NAN);
        if (std::isnan(pairs[right])) pairs[right] = MeasureKerning(face, left, right);
        return pairs[right];
    }

private:
    // The library wants whole sizes: with 4 dots per inch, one pixel is 18 of them.
    static constexpr int DotsPerInch = 4, DotsPerPixel = 18;

    FontHandle Open(FontKind kind, int size, int hinting) {
        if (!mReady) mReady = TTF_Init() == 0;
        const char* file = FontFiles[kind.file];
        std::string_view& content = mFiles[kind.file];
        if (content.empty()) content = MapFile(file);
        SDL_RWops* stream = SDL_RWFromConstMem(content.data(), static_cast<int>(content.size()));
        FontHandle font(TTF_OpenFontDPIRW(stream, 1, size, DotsPerInch, DotsPerInch));
        if (!font) {
            if (mMissing.insert(kind.file).second) LogError("A font is missing: " + std::string(file));
            return nullptr;
        }
        TTF_SetFontHinting(font.get(), hinting);
        return font;
    }

    static uint64_t Key(Face face, char32_t letter) { return static_cast<uint64_t>(face) << 21 | letter; }

    Letter MeasureNew(Face face, char32_t letter) {
        Letter measured{.font = {.file = static_cast<int>(face)}};
        TTF_Font* font = Measuring(measured.font);
        for (int file = FirstFallback; file < FontCount && !(font && TTF_GlyphIsProvided32(font, letter));
             ++file) {
            const FontKind other{.file = file, .thick = face != Face::Regular};
            TTF_Font* fallback = Measuring(other);
            if (!fallback || !TTF_GlyphIsProvided32(fallback, letter)) continue;
            measured.font = other;
            font = fallback;
        }
        int left = 0, right = 0, advance = 0;
        if (font) TTF_GlyphMetrics32(font, letter, &left, &right, nullptr, nullptr, &advance);
        measured.advance = static_cast<float>(advance) / MeasurePixels;
        measured.overLeft = static_cast<float>(std::max(0, -left)) / MeasurePixels;
        measured.overRight = static_cast<float>(std::max(0, right - advance)) / MeasurePixels;
        return measured;
    }

    float MeasureKerning(Face face, char32_t left, char32_t right) {
        const Letter a = Measure(face, left);
        const Letter b = Measure(face, right);
        if (a.font != b.font || a.font.file >= FirstFallback || left == ' ' || right == ' ') return 0;
        const Uint16 pair[] = {static_cast<Uint16>(left), static_cast<Uint16>(right), 0};
        int width = 0;
        if (TTF_SizeUNICODE(Measuring(a.font), pair, &width, nullptr) != 0) return 0;
        return static_cast<float>(width) / MeasurePixels - a.overLeft - b.overRight - a.advance - b.advance;
    }

    bool mReady = false;
    std::string_view mFiles[FontCount];  // all sizes of a font take their letters from there
    std::set<int> mMissing;
    std::map<FontKind, FontHandle> mMeasuring;
    std::map<FontKind, std::pair<FontHandle, int>> mDrawing;  // each with its present size
    std::unordered_map<uint64_t, Letter> mLetters;
    const Letter* mKnown[FaceCount][AsciiEnd] = {};  // most letters, found without hashing
    std::vector<float> mKerning[FaceCount][LatinEnd];
};

Fonts& AllFonts() {
    static Fonts fonts;
    return fonts;
}

// A tab is a blank: the fonts have a box for it.
char32_t TakeLetter(std::string_view& text) {
    const Utf8Character character = FirstCharacter(text);
    text.remove_prefix(character.bytes);
    return character.code == '\t' ? ' ' : character.code;
}

// What one font draws in one go.
struct FontRun {
    FontKind font;
    std::string text;
    float start = 0;   // of a line that is 1 high
    float spaces = 0;  // how many spacings stand before it
    float overLeft = 0;
    std::u32string letters;
};

std::vector<FontRun> FontRuns(std::string_view text, Face face, bool spaced) {
    std::vector<FontRun> runs;
    float place = 0;
    float count = 0;
    char32_t last = 0;
    while (!text.empty()) {
        const char32_t code = TakeLetter(text);
        const Letter& letter = AllFonts().Measure(face, code);
        if (last) place += AllFonts().Kerning(face, last, code);
        if (runs.empty() || runs.back().font != letter.font || spaced) {
            runs.push_back({letter.font, "", place, count, letter.overLeft, U""});
        }
        runs.back().text += ToUtf8(code);
        runs.back().letters += code;
        place += letter.advance;
        count += 1;
        last = code;
    }
    return runs;
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

// A run's pixels, and where they lie on the line.
struct RunImage {
    std::unique_ptr<SDL_Surface, FreeSurface> surface;
    int left = 0;
    int above = 0;
    bool thick = false;
};

// Makes the edges of borrowed letters stronger, so that they go with bold ones.
uint8_t Thickened(int cover) { return static_cast<uint8_t>(cover + cover * (255 - cover) / 255 * 4 / 5); }

RunImage DrawRun(const FontRun& run, float pixels, float spacing) {
    TTF_Font* font = AllFonts().Drawing(run.font, pixels);
    if (!font) return {};
    RunImage image{.thick = run.font.thick};
    image.surface.reset(TTF_RenderUTF8_Blended(font, run.text.c_str(), {255, 255, 255, 255}));
    image.left = NearestPixel((run.start - run.overLeft) * pixels + run.spaces * spacing);
    // Letters with two accents stand out above the font.
    image.above = TTF_FontAscent(font);
    for (const char32_t letter : run.letters) {
        int top = 0;
        if (TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, &top, nullptr) == 0) {
            image.above = std::max(image.above, top);
        }
    }
    return image;
}

}  // namespace

LineImage DrawLine(std::string_view text, Face face, float pixels, float spacing) {
    std::vector<RunImage> runs;
    int left = 0, right = 0, above = 0, below = 0;
    for (const FontRun& run : FontRuns(text, face, spacing != 0)) {
        RunImage image = DrawRun(run, pixels, spacing);
        if (!image.surface) continue;
        left = std::min(left, image.left);
        right = std::max(right, image.left + image.surface->w);
        above = std::max(above, image.above);
        below = std::max(below, image.surface->h - image.above);
        runs.push_back(std::move(image));
    }
    LineImage line{.width = right - left, .height = above + below, .left = left, .baseline = above};
    line.cover.resize(static_cast<size_t>(line.width) * line.height);
    for (const RunImage& run : runs) {
        for (int y = 0; y < run.surface->h; ++y) {
            const auto* from =
                reinterpret_cast<const uint32_t*>(static_cast<const char*>(run.surface->pixels) +
                                                  static_cast<ptrdiff_t>(y) * run.surface->pitch);
            uint8_t* to =
                &line.cover[static_cast<size_t>(above - run.above + y) * line.width + run.left - left];
            for (int x = 0; x < run.surface->w; ++x) {
                const auto cover = static_cast<uint8_t>(from[x] >> 24);
                to[x] = std::max(to[x], run.thick ? Thickened(cover) : cover);
            }
        }
    }
    return line;
}

float TextWidth(std::string_view text, const TextStyle& style) {
    float width = 0;
    float count = 0;
    char32_t last = 0;
    Fonts& fonts = AllFonts();
    while (!text.empty()) {
        const char32_t letter = TakeLetter(text);
        if (last) width += fonts.Kerning(style.face, last, letter);
        width += fonts.Measure(style.face, letter).advance;
        last = letter;
        ++count;
    }
    return width * style.size + std::max(count - 1, 0.0f) * style.spacing;
}

// Lato's measures, which its faces share.
float TextAscent(const TextStyle& style) { return style.size * 0.987f; }
float TextDescent(const TextStyle& style) { return style.size * 0.213f; }

}  // namespace engine
