#pragma once

#include "engine/Json.h"

// What the readers of rows and records have in common. Bad values throw engine::ParseError, which
// engine::ReadRecord catches for the key that it is reading.
namespace Reading {

// A value of any kind that engine::ReadValue knows.
template <class T>
T Value(const engine::Json& value) {
    T read{};
    engine::ReadValue(value, read);
    return read;
}

template <class T = int>
T Number(std::string_view text) {
    const std::optional<T> number = engine::ParseNumber<T>(text);
    if (!number) throw engine::ParseError{"not a number: " + std::string(text)};
    return *number;
}

// The pieces of a text such as "a|b|", empty ones included.
std::vector<std::string> Texts(const engine::Json& value, char separator = '|');
template <class T = int>
std::vector<T> Numbers(const engine::Json& value, char separator = '|') {
    std::vector<T> numbers;
    for (const std::string& piece : Texts(value, separator)) numbers.push_back(Number<T>(piece));
    return numbers;
}
// The text of each item of a list; anything else has none.
std::vector<std::string> TextsOfList(const engine::Json& list);

// A local date. Written without a zone it is local already, or else the server's, which is UTC.
int64_t Date(const engine::Json& value);
int64_t ServerDate(const engine::Json& value);

// For tables of keys: `{"Level", Reading::UnlessNull<&Row::Level>}` leaves the member as it is for a null.
template <auto Member, class Record>
void UnlessNull(const engine::Json& value, Record& record) {
    if (!engine::IsNull(value)) engine::ReadValue(value, record.*Member);
}

// The value itself, which must be an object.
const engine::Json& Object(const engine::Json& value);
// A copy to keep; none for anything but an object.
engine::SharedJson ObjectOrNone(const engine::Json& value);

// Passes on what a nested reader has to say.
inline void Check(const std::optional<engine::ParseError>& error) {
    if (error) throw *error;
}
// Several faults as one, so that the log tells of each; none without any.
std::optional<engine::ParseError> Together(const std::vector<engine::ParseError>& errors);

// A record within a record.
template <class Record, size_t N>
void Nested(const engine::Json& value, Record& record, const engine::JsonField<Record> (&fields)[N]) {
    Check(engine::ReadRecord(Object(value), record, fields));
}

// The boundary for a reader that is no table of keys.
template <class Read>
std::optional<engine::ParseError> Try(Read read) {
    try {
        read();
        return std::nullopt;
    } catch (const engine::ParseError& error) {
        return error;
    }
}

// Hands each row of a list to `read`, and tells of those for which it threw: "row 3: ...".
template <class Read>
std::vector<engine::ParseError> EachRow(const engine::Json& list, Read read) {
    std::vector<engine::ParseError> errors;
    int number = 0;
    for (const engine::Json& row : engine::Items(list)) {
        ++number;
        if (const auto error = Try([&] { read(Object(row)); })) {
            errors.push_back({engine::Format("row {0}: {1}", number, error->text)});
        }
    }
    return errors;
}

// The same for the members of an object, which are told of by their keys.
template <class Read>
std::vector<engine::ParseError> EachMember(const engine::Json& object, Read read) {
    std::vector<engine::ParseError> errors;
    for (const engine::JsonMember& member : engine::Members(object)) {
        if (const auto error = Try([&] { read(member); })) {
            errors.push_back({engine::Format("{0}: {1}", member.key, error->text)});
        }
    }
    return errors;
}

// Replaces `rows` by the good ones of a list, and tells of the others.
template <class Row>
std::vector<engine::ParseError> GoodRows(const engine::Json& list, std::vector<Row>& rows) {
    rows.clear();
    return EachRow(list, [&](const engine::Json& row) { rows.push_back(Value<Row>(row)); });
}
// The same for tables of keys: `{"ListNode", Reading::AsGoodRows<&Run::ListNode>}`.
template <auto Member, class Record>
void AsGoodRows(const engine::Json& list, Record& record) {
    if (!engine::IsList(list)) throw engine::ParseError{"not a list: " + engine::Text(list)};
    Check(Together(GoodRows(list, record.*Member)));
}

// Hands each member of an object to `read`, with the number that names it.
template <class Read>
void EachNumbered(const engine::Json& object, Read read) {
    for (const auto& [name, value] : engine::Members(Object(object))) read(Number(name), value);
}

// Replaces a table by the good rows of a list; of two with one key the later holds.
template <class Row, size_t N>
std::vector<engine::ParseError> KeyedRows(const engine::Json& list, const engine::JsonField<Row> (&fields)[N],
                                          int Row::*key, std::map<int, Row>& table) {
    table.clear();
    return EachRow(list, [&](const engine::Json& json) {
        Row row;
        Nested(json, row, fields);
        table[row.*key] = row;
    });
}

}  // namespace Reading
