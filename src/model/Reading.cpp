/*
 * Converts JSON values into texts, dates and objects for the readers of rows. Date and Object
 * throw on a bad value, while TextsOfList and ObjectOrNone give an empty result instead.
 */
#include "model/Reading.h"

#include "engine/DateText.h"

namespace Reading {

std::vector<std::string> Texts(const engine::Json& value, char separator) {
    // Kept in a local, since the pieces are views into it until they are copied.
    const std::string text = Value<std::string>(value);
    const std::vector<std::string_view> pieces = engine::Split(text, separator);
    return {pieces.begin(), pieces.end()};
}

std::vector<std::string> TextsOfList(const engine::Json& list) {
    std::vector<std::string> texts;
    for (const engine::Json& item : engine::Items(list)) texts.push_back(engine::Text(item));
    return texts;
}

int64_t Date(const engine::Json& value) {
    const std::optional<int64_t> date = engine::ParseLocalDate(engine::Text(value));
    if (!date) throw engine::ParseError{"not a date: " + engine::Text(value)};
    return *date;
}

int64_t ServerDate(const engine::Json& value) {
    // The added Z makes a zoneless text UTC. If it can't be parsed that way, Date tries the text
    // unchanged, and throws if that fails too.
    const std::optional<int64_t> zoneless = engine::ParseLocalDate(engine::Text(value) + "Z");
    return zoneless ? *zoneless : Date(value);
}

const engine::Json& Object(const engine::Json& value) {
    if (!engine::IsObject(value)) throw engine::ParseError{"not an object: " + engine::Text(value)};
    return value;
}

engine::SharedJson ObjectOrNone(const engine::Json& value) {
    return engine::IsObject(value) ? engine::Share(value) : nullptr;
}

std::optional<engine::ParseError> Together(const std::vector<engine::ParseError>& errors) {
    if (errors.empty()) return std::nullopt;
    std::vector<std::string> texts;
    for (const engine::ParseError& error : errors) texts.push_back(error.text);
    // Errors "a" and "b" become one, "a; b".
    return engine::ParseError{engine::Join(texts, "; ")};
}

}  // namespace Reading
