#pragma once

#include "engine/Json.h"

// How the client library reads what its servers send.
namespace ZClientV2::Documents {

// None for a text that is no JSON object.
engine::SharedJson ParseObject(std::string_view text);

// The value if it is of exactly that kind: bool, int64_t, double, std::string, or for an object SharedJson.
template <class T>
std::optional<T> Exactly(const engine::Json& value);

// The same below a key of a document that may be none.
template <class T>
std::optional<T> Exactly(const engine::SharedJson& document, std::string_view key) {
    const engine::Json* value = document ? engine::Find(*document, key) : nullptr;
    return value ? Exactly<T>(*value) : std::nullopt;
}

// For tables of keys: the text of anything but null; an object, or none for anything else.
template <auto Member, class Record>
void ReadText(const engine::Json& value, Record& record) {
    if (engine::IsNull(value)) throw engine::ParseError{"it is null"};
    record.*Member = engine::Text(value);
}
template <auto Member, class Record>
void ReadObject(const engine::Json& value, Record& record) {
    record.*Member = Exactly<engine::SharedJson>(value).value_or(nullptr);
}

// Lists of records that have an `ID`.

template <class Record>
std::shared_ptr<Record> WithID(const std::vector<std::shared_ptr<Record>>& store, std::string_view id) {
    const auto found = std::ranges::find(store, id, &Record::ID);
    return found == store.end() ? nullptr : *found;
}

// The IDs that a merge has brought and taken.
struct Changes {
    std::vector<std::string> added, removed;
};

// Makes a store hold what the elements tell: known records are updated in place, new ones go to the end, and
// those that are not told any more leave. A bad element is skipped.
template <class Record, size_t N>
Changes Merge(std::vector<std::shared_ptr<Record>>& store,
              const std::vector<std::reference_wrapper<const engine::Json>>& elements,
              const engine::JsonField<Record> (&fields)[N]) {
    Changes changes;
    for (const std::shared_ptr<Record>& record : store) changes.removed.push_back(record->ID);
    for (const engine::Json& element : elements) {
        Record told;
        if (engine::ReadRecord(element, told, fields)) continue;
        std::erase(changes.removed, told.ID);
        if (const std::shared_ptr<Record> known = WithID(store, told.ID)) {
            *known = std::move(told);
        } else {
            changes.added.push_back(told.ID);
            store.push_back(std::make_shared<Record>(std::move(told)));
        }
    }
    for (const std::string& id : changes.removed) std::erase(store, WithID(store, id));
    return changes;
}

}  // namespace ZClientV2::Documents
