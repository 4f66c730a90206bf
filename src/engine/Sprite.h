#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/Asset.h"
#include "engine/Math.h"

namespace engine {

struct Bitmap;

// A picture: one that somebody drew, or one made of an icon, a frame or a word.
class Sprite : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Sprite;
    explicit Sprite(std::string name);

    // In canvas units, when nobody wants it larger or smaller.
    virtual Vector2 Size() const = 0;
    // Its pixels at exactly that size.
    virtual Bitmap Draw(int width, int height) const = 0;
    // No other sprite ever has it.
    uint32_t Number() const { return mNumber; }

private:
    uint32_t mNumber;
};

// From the bytes of a PNG or JPEG file; none when they are damaged.
std::unique_ptr<Sprite> ReadSprite(std::string name, std::string_view file);
// What `content/Pictures.json` says about a name. A name that it lacks answers none and is logged once.
std::unique_ptr<Sprite> DescribedSprite(std::string_view name);
// From the words of that table: "portrait @shield #4474B8". None when a word is unknown, which `why` then names.
std::unique_ptr<Sprite> MakeSprite(std::string name, std::string_view words, std::string* why = nullptr);

}  // namespace engine
