#pragma once

#include "engine/Math.h"
#include "model/Reading.h"

// The values of node files and of the gameplay configuration. Each reader throws engine::ParseError for one
// that it cannot read.
namespace NodeValues {

const engine::Json& Required(const engine::Json& object, std::string_view key);
// The items of what has to be a list.
std::vector<std::reference_wrapper<const engine::Json>> List(const engine::Json& value);
// "1.5 0 -2", and several of them joined by '|'.
engine::Vector3 Place(const engine::Json& value);
std::vector<engine::Vector3> Places(const engine::Json& value);

// For tables of fields: `{"Pos", ReadPlace<&Unit::Position>}`.
template <auto Member, class Record>
void ReadPlace(const engine::Json& value, Record& record) {
    record.*Member = Place(value);
}
template <auto Member, class Record>
void ReadPlaces(const engine::Json& value, Record& record) {
    record.*Member = Places(value);
}

// A field, and the marker by which the log tells that the reading stopped there.
template <class Record>
struct MarkedField {
    std::string_view marker;
    engine::JsonField<Record> field;
};

template <class Record, size_t Count>
void ReadMarked(const engine::Json& from, Record& record, const MarkedField<Record> (&fields)[Count],
                std::string& marker) {
    for (const MarkedField<Record>& step : fields) {
        marker = step.marker;
        if (const std::optional<engine::ParseError> error = step.field.ReadFrom(from, record)) throw *error;
    }
}

}  // namespace NodeValues
