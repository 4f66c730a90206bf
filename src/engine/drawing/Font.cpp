#include "engine/drawing/Font.h"

#include "engine/Json.h"
#include "engine/drawing/Look.h"
#include "engine/drawing/Palette.h"

#include <boost/json/value.hpp>

namespace engine {

BOOST_DESCRIBE_ENUM(Face, Regular, Bold, Black, Icons)

namespace {

void ReadBottom(const Json& value, TextStyle& style) {
    const std::optional<Color> color = Palette::Named(Text(value));
    if (!color) throw ParseError{"unknown colour " + Text(value)};
    style.bottom = *color;
}

const JsonField<TextStyle> FontFields[] = {{"face", &TextStyle::face},
                                           {"shadow", &TextStyle::shadow},
                                           {"spacing", &TextStyle::spacing},
                                           {"outline", &TextStyle::outline},
                                           {"bottom", ReadBottom}};

}  // namespace

std::unique_ptr<Font> Font::Parse(const std::string& name, std::string_view text, std::string& why) {
    const std::optional<Json> content = ParseJson(text, &why, JsonComments::Allow);
    if (!content) return nullptr;
    TextStyle style = Look::Text();
    if (const std::optional<ParseError> error = ReadRecord(*content, style, FontFields)) {
        why = error->text;
        return nullptr;
    }
    auto font = std::make_unique<Font>(name, style);
    if (const Json* signs = Find(*content, "signs")) {
        for (const auto& [letter, sign] : Members(*signs)) {
            if (letter.size() == 1) font->mSigns[letter.front()] = Text(sign);
        }
    }
    return font;
}

std::string Font::Spell(std::string_view text) const {
    std::string spelled;
    for (const char letter : text) {
        const auto sign = mSigns.find(letter);
        spelled += sign == mSigns.end() ? std::string(1, letter) : sign->second;
    }
    return spelled;
}

}  // namespace engine
