#pragma once

#include "engine/assets/Asset.h"
#include "engine/drawing/Painter.h"

namespace engine {

// How letters look, apart from their size and colour. From a file:
// {"face": "Black", "shadow": true, "spacing": 2, "bottom": "blue"}.
class Font : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Font;

    Font(std::string name, const TextStyle& letters) : Asset(std::move(name), Kind), style(letters) {}
    // None, with a reason, when the text describes no font.
    static std::unique_ptr<Font> Parse(const std::string& name, std::string_view text, std::string& why);

    const TextStyle style;
};

}  // namespace engine
