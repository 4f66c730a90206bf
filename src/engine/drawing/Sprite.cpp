/*
 * Turns picture files and short descriptions into sprites that draw themselves at whatever size is
 * asked for. RegisterSprites offers two ways in: a file's bytes go through LoadSprite to
 * DecodeSprite, while a bare name goes through NamedSprite to the table from Pictures.json, whose
 * words MakeSprite reads. MakeSprite tries an art sprite first, then a light grading, then a tile.
 * Sprites made from the table stay in DescribedSprites, which owns them and also remembers the
 * names that failed.
 */
#include "engine/drawing/Sprite.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Singleton.h"
#include "engine/Text.h"
#include "engine/art/ArtSprites.h"
#include "engine/assets/AssetLoader.h"
#include "engine/assets/MediaCheck.h"
#include "engine/device/Files.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Grading.h"
#include "engine/drawing/LineImage.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Pixels.h"

#include <SDL_image.h>
#include <boost/json.hpp>

#include <map>

namespace engine {

namespace {

// Counting starts at 1, so 0 is no sprite's number unless the 32 bits wrap.
uint32_t NextSpriteNumber() {
    static uint32_t last = 0;
    return ++last;
}

// Keeps the pixels at their first size and resizes from those in each Draw, so that losses from
// scaling don't add up.
class DrawnSprite : public Sprite {
public:
    DrawnSprite(std::string name, Bitmap bitmap)
        : Sprite(std::move(name)), mBitmap(std::move(bitmap)), mIsPlain(mBitmap.IsPlain()) {}

    Vector2 Size() const override {
        return {static_cast<float>(mBitmap.width), static_cast<float>(mBitmap.height)};
    }
    Bitmap Draw(int width, int height) const override { return Resize(mBitmap, width, height); }
    bool IsPlain() const override { return mIsPlain; }

private:
    // Must stay declared before mIsPlain: members are initialised in this order, and mIsPlain is
    // worked out from this bitmap after the parameter has been moved away.
    const Bitmap mBitmap;
    const bool mIsPlain;
};

// Word has no entry in TileWords, because MakeSprite chooses it when it finds "= ". Tile is what
// remains when nothing else is said.
enum class TileKind { Tile, Portrait, Round, Frame, Word, Bar, Plate };

struct TileWord {
    std::string_view word;
    TileKind kind;
};
constexpr TileWord TileWords[] = {
    {"portrait", TileKind::Portrait}, {"round", TileKind::Round}, {"frame", TileKind::Frame},
    {"bar", TileKind::Bar},           {"plate", TileKind::Plate},
};

// What the words say.
struct TileLook {
    TileKind kind = TileKind::Tile;
    std::string icon;
    std::string word;
    // Stays when no word of the description names a colour.
    Color color = Color::Hex(0x5A6C90);
};

// Holds just the look and paints it anew for each size, so lines, corners and letters are made for
// the pixels they get rather than stretched.
class TileSprite : public Sprite {
public:
    TileSprite(std::string name, TileLook look) : Sprite(std::move(name)), mLook(std::move(look)) {}

    Vector2 Size() const override {
        if (mLook.kind != TileKind::Word) return {150, 150};
        // The width follows the text as measured at a height of 120: letters 300 wide give a
        // sprite of 312 by 120.
        return {TextWidth(mLook.word, WordStyle(120)) + 12, 120};
    }

    Bitmap Draw(int width, int height) const override {
        // Corners, lines and icons are measured by the shorter side, so a picture of 300 by 60
        // gets those of a 60 by 60 one.
        const float size = static_cast<float>(std::min(width, height));
        Bitmap picture(width, height);
        switch (mLook.kind) {
            case TileKind::Word: DrawWord(picture); break;
            case TileKind::Frame: DrawFrame(picture, size); break;
            case TileKind::Bar: DrawBar(picture, size); break;
            case TileKind::Plate: DrawPlate(picture, size); break;
            default: DrawTile(picture, size);
        }
        return picture;
    }

private:
    // Spacing grows with the height, 5.4 at 120, so a text keeps its proportions when DrawWord
    // asks for a smaller style.
    TextStyle WordStyle(float height) const {
        return {.face = Face::Black,
                .size = height,
                .color = Lerp(mLook.color, Color::Hex(0xFFFFFF), 0.76f),
                .shadow = true,
                .spacing = height * 0.045f,
                .bottom = mLook.color};
    }

    void DrawWord(Bitmap& picture) const {
        const auto width = static_cast<float>(picture.width);
        const auto height = static_cast<float>(picture.height);
        // Accents need room above and below the capitals.
        const bool isPlain = std::ssize(mLook.word) == Length16(mLook.word);
        // A text whose byte count differs from its Length16 gets three quarters of the height, 90
        // of 120.
        TextStyle style = WordStyle(isPlain ? height : height * 0.75f);
        // Shrinks a text that is too wide and never enlarges one. In a width of 200, letters 240
        // wide at size 100 may take 192, so the factor is 0.8 and the size 80. The style is built
        // again so that its spacing shrinks too.
        style = WordStyle(style.size * std::min(1.0f, width * 0.96f / TextWidth(mLook.word, style)));
        const Bitmap word =
            DrawLetters(DrawLine(mLook.word, style.face, style.size, style.spacing), style, 1);
        // Centres the text across. Down, it puts the baseline 0.36 of the size below the middle,
        // which centres capitals 0.72 of the size high: at height and size 120 that is row 103.
        picture.Add(word, Truncate((width - TextWidth(mLook.word, style)) / 2),
                    Truncate((height + style.size * 0.72f) / 2));
    }

    void DrawFrame(Bitmap& picture, float size) const {
        // With no opacity in the fill, whatever lies behind the frame shows through its inside.
        const Color clear = Color::Hex(0, 0);
        const BoxStyle border{.top = clear,
                              .bottom = clear,
                              .corner = size * 0.1f,
                              .line = mLook.color,
                              .lineWidth = size * 0.036f};
        picture.Add(DrawBox(picture.width, picture.height, border, 1), 0, 0);
        // A lighter line in its middle, if there is room for one.
        const int inset = std::max(1, Truncate(size * 0.012f));
        if (std::min(picture.width, picture.height) <= 2 * inset) return;
        const BoxStyle light{.top = clear,
                             .bottom = clear,
                             .corner = size * 0.09f,
                             .line = Color::Hex(0xFFFFFF, 0.22f),
                             .lineWidth = size * 0.012f};
        picture.Add(DrawBox(picture.width - 2 * inset, picture.height - 2 * inset, light, 1), inset, inset);
    }

    void DrawBar(Bitmap& picture, float size) const {
        // Corners of half the shorter side turn the ends of a long bar into half circles.
        const BoxStyle bar{.top = Lerp(mLook.color, Color::Hex(0xFFFFFF), 0.25f),
                           .bottom = Lerp(mLook.color, Color::Hex(0), 0.1f),
                           .corner = size / 2};
        picture.Add(DrawBox(picture.width, picture.height, bar, 1), 0, 0);
    }

    // The ground of a row.
    void DrawPlate(Bitmap& picture, float size) const {
        const BoxStyle plate{.top = mLook.color, .bottom = mLook.color, .corner = size * 0.14f};
        picture.Add(DrawBox(picture.width, picture.height, plate, 1), 0, 0);
    }

    // Lays ground, disc and icon over each other, in that order, as each covers what came before.
    void DrawTile(Bitmap& picture, float size) const {
        const bool round = mLook.kind == TileKind::Round;
        const bool portrait = mLook.kind == TileKind::Portrait;
        const Color black = Color::Hex(0x0A0E1A);
        // A round tile is nearly flat and gets a pale rim, while the others darken by almost half
        // towards the bottom.
        BoxStyle tile{.top = Lerp(mLook.color, Color::Hex(0xFFFFFF), round ? 0.1f : 0.2f),
                      .bottom = Lerp(mLook.color, black, round ? 0.15f : 0.48f),
                      .corner = size * (round ? 0.5f : 0.1f)};
        if (round) {
            tile.line = Color::Hex(0xFFF8E8, 0.9f);
            tile.lineWidth = size * 0.05f;
        }
        picture.Add(DrawBox(picture.width, picture.height, tile, 1), 0, 0);
        // A portrait's icon sits a little higher: at a height of 150 its middle is at 66 instead
        // of 75.
        const Vector2 middle{static_cast<float>(picture.width) / 2,
                             static_cast<float>(picture.height) * (portrait ? 0.44f : 0.5f)};
        if (!round) {
            const Color light = Color::Hex(0xFFFFFF, 0.1f);
            // In a picture of 150 by 150 the disc is 120 across and starts at 15, 3. Its middle is
            // above that of the tile.
            const int across = Truncate(size * 0.8f);
            const BoxStyle disc{.top = light, .bottom = light, .corner = size};
            picture.Add(DrawBox(across, across, disc, 1), Truncate(middle.x) - across / 2,
                        Truncate(static_cast<float>(picture.height) * 0.42f) - across / 2);
        }
        const TextStyle style{.face = Face::Icons,
                              .size = size * (round ? 0.7f : 0.62f),
                              .color = Color::Hex(0xFFF8E8),
                              .shadow = !round};
        const std::string_view letter = IconLetter(mLook.icon);
        // Without a letter for the icon the tile stays as it is, ground and disc alone.
        if (letter.empty()) return;
        // IconStart is in parts of the letter size, hence the factor. Its y counts upwards and a
        // picture's rows count downwards, so below it is subtracted.
        const Vector2 start = IconStart(letter) * style.size;
        picture.Add(DrawLetters(DrawLine(letter, style.face, style.size), style, 1),
                    NearestPixel(middle.x + start.x), NearestPixel(middle.y - start.y));
    }

    TileLook mLook;
};

// As a picture it shows what becomes of the plain colours.
class GradingSprite : public Sprite {
public:
    GradingSprite(std::string name, const Grading& grading) : Sprite(std::move(name)), mGrading(grading) {}

    Vector2 Size() const override { return {150, 150}; }
    Bitmap Draw(int width, int height) const override {
        constexpr uint32_t Plain[] = {0xFFFF0000, 0xFFFFFF00, 0xFF00FF00, 0xFF00FFFF, 0xFF0000FF, 0xFFFFFFFF};
        Bitmap picture(width, height);
        // Makes six upright bands. The column is multiplied before it is divided, or whole numbers
        // would give band 0 everywhere: at a width of 150, column 24 gives 144 / 150 = 0 and
        // column 25 gives 1. A width of 0 leaves no pixels, so nothing is divided by it.
        for (size_t i = 0; i < picture.pixels.size(); ++i)
            picture.pixels[i] =
                Plain[i % static_cast<size_t>(width) * std::size(Plain) / static_cast<size_t>(width)];
        mGrading.Apply(picture);
        return picture;
    }
    // Points into this sprite, so it must not be used after the sprite is gone.
    const Grading* ColorTable() const override { return &mGrading; }

private:
    Grading mGrading;
};

// Null here is no error yet: MakeSprite then reads the same words as those of a tile.
std::unique_ptr<Sprite> MakeGrading(const std::string& name, std::string_view words) {
    const std::vector<std::string_view> parts = Split(words, ' ');
    if (parts.size() != 3 || parts[0] != "light") return nullptr;
    const std::optional<Color> light = Palette::Named(parts[1]);
    const std::optional<float> vividness = ParseNumber<float>(parts[2]);
    return light && vividness ? std::make_unique<GradingSprite>(name, Grading::Of(*light, *vividness))
                              : nullptr;
}

// The table, and what was made from it. A missing one is none.
struct DescribedSprites : Singleton<DescribedSprites> {
    DescribedSprites() {
        std::string why = "it is missing";
        // A file that can't be read and an empty one both end as empty text, which is reported as
        // missing. The table then stays an empty object, and look-ups in it find nothing.
        const std::string text = ReadFile(GameFolders().content / "Pictures.json").value_or("");
        std::optional<Json> read = text.empty() ? std::nullopt : ParseJson(text, &why, JsonComments::Allow);
        if (read && read->is_object()) {
            table = std::move(*read);
        } else {
            LogError("Pictures.json: " + why);
        }
    }

    Json table = JsonObject();
    // The transparent comparison lets NamedSprite search by string_view without building a string.
    std::map<std::string, std::unique_ptr<Sprite>, std::less<>> sprites;
};

std::unique_ptr<Sprite> DescribedSprite(std::string_view name) {
    const Json* words = Find(DescribedSprites::Instance()->table, name);
    std::string why = "it is not in Pictures.json";
    // MakeSprite replaces the reason when it meets an unknown word, so the warning tells a missing
    // entry from a badly worded one.
    std::unique_ptr<Sprite> sprite = words ? MakeSprite(std::string(name), Text(*words), &why) : nullptr;
    if (!sprite) LogWarning("No picture " + std::string(name) + ": " + why);
    return sprite;
}

Asset* NamedSprite(std::string_view path) {
    auto& sprites = DescribedSprites::Instance()->sprites;
    // Whatever precedes the last slash is ignored, so "a/shield" and "b/shield" share one sprite.
    // Without a slash, npos + 1 wraps to 0 and the whole path is the name.
    const std::string_view name = path.substr(path.rfind('/') + 1);
    const auto known = sprites.find(name);
    if (known != sprites.end()) return known->second.get();
    // A null is stored too. It keeps a bad name from being made and logged again at each request.
    return sprites.emplace(name, DescribedSprite(name)).first->second.get();
}

std::unique_ptr<Asset> LoadSprite(const std::string& name, std::string file, std::string& why) {
    return DecodeSprite(name, file, &why);
}

}  // namespace

Sprite::Sprite(std::string name) : Asset(std::move(name), Kind), mNumber(NextSpriteNumber()) {}

std::unique_ptr<Sprite> MakeSprite(std::string name, std::string_view words, std::string* why) {
    if (std::unique_ptr<Sprite> art = MakeArtSprite(name, words)) return art;
    if (std::unique_ptr<Sprite> grading = MakeGrading(name, words)) return grading;
    TileLook look;
    // The caption has to be cut off before the words are read, or its own words would be taken for
    // kinds and colours. "#4474B8 = Game over" leaves "#4474B8 " and the word "Game over".
    if (const size_t caption = words.find("= "); caption != words.npos) {
        look.kind = TileKind::Word;
        look.word = Trim(words.substr(caption + 2));
        words = words.substr(0, caption);
    }

    // Later words win over earlier ones: "round bar" is a bar. Empty parts, as from a blank at the
    // end, are passed over, and an "@" with an unknown icon falls through to the later branches.
    for (const std::string_view word : Split(words, ' ')) {
        const auto known = std::ranges::find(TileWords, word, &TileWord::word);
        if (known != std::end(TileWords)) {
            look.kind = known->kind;
        } else if (word.starts_with('@') && HasIcon(word.substr(1))) {
            look.icon = word.substr(1);
        } else if (const std::optional<Color> color = Palette::Named(word)) {
            look.color = *color;
        } else if (!word.empty()) {
            if (why) *why = word;
            return nullptr;
        }
    }
    return std::make_unique<TileSprite>(std::move(name), std::move(look));
}

std::unique_ptr<Sprite> DecodeSprite(std::string name, std::string_view file, std::string* why) {
    // Checked before decoding, so the decoder isn't started on half a file or one of an
    // unreasonable size.
    if (!IsWholePicture(file)) {
        if (why) *why = "it is no whole PNG or JPEG file of a sensible size";
        return nullptr;
    }
    // The stream reads from the caller's bytes without copying them, so they must last until
    // decoding is done. The 1 makes IMG_Load_RW close the stream, even when it fails.
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Bitmap bitmap = TakeSurface(stream ? IMG_Load_RW(stream, 1) : nullptr);
    // A stream that couldn't be opened and a picture that couldn't be decoded both arrive here
    // without pixels.
    if (bitmap.pixels.empty()) {
        if (why) *why = SDL_GetError();
        return nullptr;
    }
    return std::make_unique<DrawnSprite>(std::move(name), std::move(bitmap));
}

void RegisterSprites() {
    for (const char* extension : {".png", ".jpg"}) {
        RegisterAssetLoader(AssetKind::Sprite, extension, LoadSprite);
    }
    // A maker returns a plain pointer, since DescribedSprites keeps the sprite. The loaders above
    // hand theirs over.
    RegisterAssetMaker(AssetKind::Sprite, NamedSprite);
}

}  // namespace engine
