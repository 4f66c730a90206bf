/*
 * Checks where sprites come from: names in the table, words that describe a shape, and the bytes
 * of an image file. ResolveAsset looks names up once the sprites are registered, MakeSprite builds
 * from words, and DecodeSprite returns nothing for content it does not accept. The sprites are
 * then drawn straight into bitmaps, or through an Image widget and a painter.
 */
#include "app/Registration.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Image.h"

#include <boost/json.hpp>

namespace engine {

namespace {

// Lies outside the test because the log sink captures nothing and still has to count.
int logged = 0;

TEST(Sprite, ComesFromTheTable) {
    RegisterSprites();
    Sprite* hero = ResolveAsset<Sprite>("ava_h12");
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->Name(), "ava_h12");
    // The folder before the name makes no difference, and both lookups give the very same object.
    EXPECT_EQ(hero, ResolveAsset<Sprite>("Icons/ava_h12"));
    // A word is as wide as it needs.
    EXPECT_GT(ResolveAsset<Sprite>("Result_victory")->Size().x, 400);

    logged = 0;
    SetLogSink([](LogLevel, std::string_view) { ++logged; });
    EXPECT_FALSE(ResolveAsset<Sprite>("ava_nobody"));
    EXPECT_FALSE(ResolveAsset<Sprite>("ava_nobody"));
    SetLogSink(nullptr);
    // Two failed lookups make one message, so a missing picture that is asked for in every frame
    // does not flood the log.
    EXPECT_EQ(logged, 1);
}

// A faulty shape is logged when it is drawn.
TEST(Sprite, OfTheTableCanBeDrawn) {
    RegisterGame();
    const std::string text = ReadFile(GameFolders().content / "Pictures.json").value();
    const std::optional<Json> table = ParseJson(text, nullptr, JsonComments::Allow);
    for (const auto& [name, words] : table->as_object()) {
        // Only these entries describe shapes to be drawn; the others are left to other tests.
        if (!Text(words).starts_with("draw ")) continue;
        EXPECT_EQ(MakeSprite(name, Text(words))->Draw(24, 24).width, 24) << name;
    }
}

TEST(Sprite, RefusesUnknownWords) {
    std::string why;
    EXPECT_FALSE(MakeSprite("", "portrait @no-such-icon #4474B8", &why));
    EXPECT_EQ(why, "@no-such-icon");
    EXPECT_FALSE(MakeSprite("", "gold framed", &why));
    // The reason names the first word that is not understood: gold is known, and so is frame, but
    // framed is not.
    EXPECT_EQ(why, "framed");
}

TEST(Sprite, ComesFromTheContentOfAFile) {
    Bitmap picture(3, 2);
    // Red, green and blue differ, so channels swapped on the way through the PNG would show in the
    // comparison below.
    std::fill(picture.pixels.begin(), picture.pixels.end(), 0xFF336699);
    const std::unique_ptr<Sprite> sprite = DecodeSprite("web", EncodePng(picture));
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->Size(), (Vector2{3, 2}));
    EXPECT_EQ(sprite->Draw(3, 2).pixels, picture.pixels);
    EXPECT_FALSE(DecodeSprite("web", "<html>"));
}

TEST(Sprite, ComesOnlyFromWholeFilesOfASensibleSize) {
    const std::string png = EncodePng(Bitmap(16, 16));
    // The loop stops one byte short of the whole file, so every beginning of it is tried, the
    // empty one included.
    for (size_t length = 0; length < png.size(); ++length) {
        EXPECT_FALSE(DecodeSprite("cut", png.substr(0, length))) << length;
    }
    // It has only 16,000 pixels, so it is the length of a side that is refused here and not the
    // area.
    EXPECT_FALSE(DecodeSprite("wide", EncodePng(Bitmap(16000, 1))));
    // This is a complete PPM image of one pixel: a readable picture, but of a format that is not
    // taken.
    EXPECT_FALSE(DecodeSprite("other format", "P6 1 1 255 abc"));
}

TEST(Sprite, MayBeTiny) {
    // As at the first moment of a popup that grows.
    for (const char* words : {"gold", "frame gold", "round @shield", "portrait @shield", "= Victory"}) {
        const std::unique_ptr<Sprite> sprite = MakeSprite("", words);
        for (const auto& [width, height] : {std::pair(1, 1), {1, 3}, {3, 1}, {2, 2}}) {
            // Borders and margins can exceed such a size, yet the bitmap must have exactly the
            // pixels asked for.
            EXPECT_EQ(sprite->Draw(width, height).pixels.size(), static_cast<size_t>(width * height))
                << words;
        }
    }
}

TEST(Sprite, IsFilledFromTheLeft) {
    const std::unique_ptr<Sprite> tile = MakeSprite("", "#FF0000");
    Image image;
    // The image gets a bare pointer, so the tile has to live longer; it is declared first and thus
    // destroyed last.
    image.SetSprite(tile.get());
    image.SetFillAmount(0.4f);
    // At this size a pixel is one unit. The image fills rows 0 to 199, and 0.4 of its width ends
    // at column 80, between the two columns tested.
    const Bitmap picture = PaintPicture(2048, 1152, [&](Painter& painter) {
        image.Paint(painter, {0, 952, 200, 200});
    });
    const auto red = [&picture](int column) { return picture.Row(100)[column] >> 16 & 255; };
    EXPECT_GT(red(20), 100u);
    EXPECT_EQ(red(180), 0u);
}

}  // namespace

}  // namespace engine
