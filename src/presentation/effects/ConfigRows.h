#pragma once

#include "engine/Json.h"

#include <functional>

struct EntityProjectile;
struct ParticleInfo;

// The rows of the configurations of effects.
namespace ConfigRows {

using RowReader = std::function<std::optional<engine::ParseError>(const engine::Json& row)>;

// One row, as the game's tables read it.
std::optional<engine::ParseError> ReadRow(const engine::Json& row, ParticleInfo& particle);
std::optional<engine::ParseError> ReadRow(const engine::Json& row, EntityProjectile& shooter);

// Reads the list below `key` of a configuration, or without a key the list that it is. What is wrong is
// logged, and costs only its own row. False when the text is missing or empty.
bool ForEach(std::string_view path, std::string_view key, const RowReader& read);

// All good rows; none when the text is missing or empty.
template <class Row, size_t N>
std::optional<std::vector<Row>> Read(std::string_view path, std::string_view key,
                                     const engine::JsonField<Row> (&fields)[N]) {
    std::vector<Row> rows;
    const auto readRow = [&](const engine::Json& json) {
        Row row;
        std::optional<engine::ParseError> error = engine::ReadRecord(json, row, fields);
        if (!error) rows.push_back(std::move(row));
        return error;
    };
    return ForEach(path, key, readRow) ? std::optional(std::move(rows)) : std::nullopt;
}

// The first row whose member has that value, or none.
template <class Row, class Member, class Key>
const Row* Find(const std::vector<Row>& rows, Member Row::*member, const Key& key) {
    const auto found = std::ranges::find_if(rows, [&](const Row& row) { return row.*member == key; });
    return found == rows.end() ? nullptr : &*found;
}

}  // namespace ConfigRows
