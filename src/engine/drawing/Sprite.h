#pragma once

#include "engine/Math.h"
#include "engine/assets/Asset.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

namespace engine {

struct Bitmap;
struct Grading;

// A picture: one that somebody drew, or one made of an icon, a frame or a word.
class Sprite : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Sprite;
    explicit Sprite(std::string name);

    // In canvas units, when nobody wants it larger or smaller.
    virtual Vector2 Size() const = 0;
    // Its pixels at exactly that size.
    virtual Bitmap Draw(int width, int height) const = 0;
    // The same as work for another thread, which needs the sprite no more. None where it takes no time worth
    // that.
    virtual std::function<Bitmap()> DrawAside(int, int) const { return nullptr; }
    // Whether it is one colour all over, which takes no time in any size.
    virtual bool IsPlain() const { return false; }
    // What it makes of colours, when it is a look-up texture.
    virtual const Grading* ColorTable() const { return nullptr; }
    // No other sprite ever has it.
    uint32_t Number() const { return mNumber; }

private:
    uint32_t mNumber;
};

// Lets ResolveAsset<Sprite> answer: with a picture file, or with what `content/Pictures.json` says about a
// name. One name gives one sprite; a name that neither has answers none and is logged once.
void RegisterSprites();
// From a PNG or JPEG file's content, such as a picture from the web. None, with a reason, when it is neither.
std::unique_ptr<Sprite> DecodeSprite(std::string name, std::string_view file, std::string* why = nullptr);
// From the words of that table: "portrait @shield #4474B8". None when a word is unknown, which `why` then
// names. "light #8090D0 0.7" is a look-up texture: in such light, and with so much of their vividness.
std::unique_ptr<Sprite> MakeSprite(std::string name, std::string_view words, std::string* why = nullptr);

}  // namespace engine
