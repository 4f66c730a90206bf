#pragma once

#include "support/Documents.h"

#include <filesystem>

// A row or record that has read a document without a fault.
template <class Record>
Record Loaded(std::string_view text) {
    Record record;
    if (const auto error = record.LoadJSON(*JsonOf(text))) ADD_FAILURE() << error->text;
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
