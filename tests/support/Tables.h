#pragma once

#include "engine/Json.h"

#include <filesystem>

// A document of a test; it must be JSON.
const engine::Json& Doc(std::string_view text);

// A row or record that has read a document without a fault.
template <class Record>
Record Loaded(std::string_view text) {
    Record record;
    if (const auto error = record.LoadJSON(Doc(text))) ADD_FAILURE() << error->text;
    return record;
}

// While it lives, the game has no content but these tables: their names, and their texts.
class OwnTables {
public:
    OwnTables(std::initializer_list<std::pair<std::string, std::string>> tables = {});
    OwnTables(const OwnTables&) = delete;
    ~OwnTables();

private:
    std::filesystem::path mShippedContent;
};
