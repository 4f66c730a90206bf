#pragma once

#include "engine/assets/Asset.h"
#include "engine/drawing/Painter.h"

#include <map>

namespace engine {

// How letters look, apart from their size and colour. From a file:
// {"face": "Black", "shadow": true, "outline": 3, "spacing": 2, "bottom": "blue", "signs": {"^": "🔥"}}.
class Font : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Font;

    Font(std::string name, const TextStyle& letters) : Asset(std::move(name), Kind), style(letters) {}
    // None, with a reason, when the text describes no font.
    static std::unique_ptr<Font> Parse(const std::string& name, std::string_view text, std::string& why);

    // The text with the font's signs in place of the letters that stand for them.
    std::string Spell(std::string_view text) const;

    const TextStyle style;

private:
    std::map<char, std::string> mSigns;
};

}  // namespace engine
