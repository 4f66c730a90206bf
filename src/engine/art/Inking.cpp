/*
 * Reads words into an Inking and colours out of it. TakeAll hands on word after word to Take,
 * which goes back into TakeAll for a named inking; the order counts, since a later word sees and
 * overrides what earlier ones set. Errors leave as ParseError.
 */
#include "engine/art/Inking.h"

#include "engine/HexColor.h"
#include "engine/Json.h"
#include "engine/art/ArtBook.h"

namespace engine {

namespace {

constexpr Color Lighter = Color::Hex(0xFFFFFF);
constexpr Color Darker = Color::Hex(0x2A1C4E);
constexpr size_t HexLength = 7;

size_t PlaceOf(char letter) {
    const size_t place = Inking::Letters.find(letter);
    if (place == std::string_view::npos) throw ParseError{"there is no ink " + std::string(1, letter)};
    return place;
}

template <class Value>
void AddBytes(std::string& key, const Value& value) {
    key.append(reinterpret_cast<const char*>(&value), sizeof value);
}

}  // namespace

Color& Inking::Ink(char letter) { return inks[PlaceOf(letter)]; }
Color Inking::Ink(char letter) const { return inks[PlaceOf(letter)]; }

bool Inking::Take(std::string_view word) {
    if (word.size() > 2 && (word[1] == '#' || word[1] == '=')) {
        // `A#3F7FDC` keeps its '#' for ReadInk, `B=A` loses its '='. B gets the colour that A has
        // now and doesn't follow it later.
        Ink(word[0]) = ReadInk(word.substr(word[1] == '#' ? 1 : 2), *this);
    } else if (const auto words = ArtBook::Find(ArtBook::Section::Inks, word)) {
        TakeAll(*words);
        // Set after the words are taken, so that this name wins over one that they contain.
        variant = word;
    } else if (word == "flip") {
        flipped = !flipped;
    } else if (word.starts_with("turn")) {
        // Turns add up: `turn30 turn15` makes 45.
        degrees += ArtBook::Number(word.substr(4));
    } else {
        return false;
    }
    return true;
}

void Inking::TakeAll(std::string_view words) {
    for (const std::string_view word : ArtBook::Words(words)) {
        if (!Take(word)) throw ParseError{Format("unknown word '{0}'", word)};
    }
}

void Inking::Haze(Color color, float amount) {
    wash = color.WithAlpha(amount);
    // Washed spares the outline's ink, so it is faded here.
    Ink('K') = Lerp(Ink('K'), color, amount);
}

void Inking::AddToKey(std::string& key) const {
    AddBytes(key, inks);
    AddBytes(key, std::array{wash, rim});
    // The flip is stored as the sign of squash, which therefore must not be negative itself.
    AddBytes(key, std::array{degrees, flipped ? -squash : squash});
    key += variant;
}

Color ReadInk(std::string_view word, const Inking& inking) {
    if (word.empty()) throw ParseError{"an ink is missing"};
    const bool isHex = word.front() == '#';
    const std::optional<Color> named =
        isHex ? ParseHexColor(word.substr(1, HexLength - 1)) : inking.Ink(word[0]);
    if (!named) throw ParseError{Format("'{0}' is no colour", word)};
    Color color = *named;
    // `A+/.5` is A, a little lighter, then half clear. '/' takes all the rest as its number, so it
    // has to come last.
    for (size_t at = isHex ? HexLength : 1; at < word.size(); ++at) {
        switch (word[at]) {
            case '+': color = Lerp(color, Lighter, 0.35f); break;
            case '-': color = Lerp(color, Darker, 0.28f); break;
            case '/': return color.WithAlpha(ArtBook::Number(word.substr(at + 1)));
            default: throw ParseError{Format("'{0}' is no ink", word)};
        }
    }
    return color;
}

}  // namespace engine
