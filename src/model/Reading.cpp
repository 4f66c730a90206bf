#include "model/Reading.h"

namespace Reading {

std::vector<std::string> Texts(const engine::Json& value, char separator) {
    const std::string text = Value<std::string>(value);
    const std::vector<std::string_view> pieces = engine::Split(text, separator);
    return {pieces.begin(), pieces.end()};
}

std::vector<std::string> TextsOfList(const engine::Json& list) {
    std::vector<std::string> texts;
    for (const engine::Json& item : engine::Items(list)) texts.push_back(engine::Text(item));
    return texts;
}

const engine::Json& Object(const engine::Json& value) {
    if (!engine::IsObject(value)) throw engine::ParseError{"not an object: " + engine::Text(value)};
    return value;
}

engine::SharedJson ObjectOrNone(const engine::Json& value) {
    return engine::IsObject(value) ? engine::Share(value) : nullptr;
}

}  // namespace Reading
