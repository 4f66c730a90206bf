#pragma once

#include "model/Reading.h"

// For records that the server's answers fill, and whose `void LoadJSON(const engine::Json&)` never fails.
namespace Reading {

void ReportFault(std::string_view what, const engine::ParseError& error);

// A bad value costs only its own key, and is logged under `what`. A null is no fault: where the key's reader
// has no use for it, the field stays as it was.
template <class Record, size_t N>
void Answer(std::string_view what, const engine::Json& data, Record& record,
            const engine::JsonField<Record> (&fields)[N]) {
    for (const engine::JsonField<Record>& field : fields) {
        const std::optional<engine::ParseError> error = field.ReadFrom(data, record);
        const engine::Json* value = error ? engine::Find(data, field.key) : nullptr;
        if (error && !(value && engine::IsNull(*value))) ReportFault(what, *error);
    }
}

// What stands below a key; a null when there is nothing, so that it can be read on.
const engine::Json& Below(const engine::Json& data, std::string_view key);

// None when something else than an object stands there.
const engine::Json* ObjectAt(const engine::Json& data, std::string_view key);

// Of objects by language ("en", "vi", "cn") that of the player's, else "def"; or none.
const engine::Json* InOwnLanguage(const engine::Json& byLanguage);

template <class Record>
std::shared_ptr<Record> NewRecord(const engine::Json& data) {
    auto record = std::make_shared<Record>();
    record->LoadJSON(data);
    return record;
}

// What becomes of an item of a list that is no object.
enum class Others { Skipped, Empty };

template <class Record>
std::vector<std::shared_ptr<Record>> NewRecords(const engine::Json& list, Others others = Others::Skipped) {
    std::vector<std::shared_ptr<Record>> records;
    for (const engine::Json& item : engine::Items(list)) {
        if (engine::IsObject(item)) {
            records.push_back(NewRecord<Record>(item));
        } else if (others == Others::Empty) {
            records.push_back(std::make_shared<Record>());
        }
    }
    return records;
}

// Readers for tables of keys: `{"m_Config", Reading::AsRecord<&Tour::Config>}`.

// A new record; anything but an object leaves the old one.
template <auto Member, class Owner>
void AsRecord(const engine::Json& value, Owner& owner) {
    using Record = typename std::remove_reference_t<decltype(owner.*Member)>::element_type;
    if (engine::IsObject(value)) owner.*Member = NewRecord<Record>(value);
}

// These replace their list, by an empty one when the value is no list.
template <auto Member, Others others = Others::Skipped, class Owner>
void AsRecords(const engine::Json& list, Owner& owner) {
    using Record = typename std::remove_reference_t<decltype(owner.*Member)>::value_type::element_type;
    owner.*Member = NewRecords<Record>(list, others);
}
template <auto Member, class Owner>
void AsTexts(const engine::Json& list, Owner& owner) {
    owner.*Member = TextsOfList(list);
}
template <auto Member, class Owner>
void AsNumbers(const engine::Json& list, Owner& owner) {
    owner.*Member = engine::IsList(list) ? Value<std::vector<int>>(list) : std::vector<int>();
}

}  // namespace Reading
