#pragma once

#include "support/Documents.h"
#include "support/OwnContent.h"
#include "tables/CDataManager.h"

inline CDataManager& Data() { return *CDataManager::Instance(); }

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

private:
    OwnContent mContent;
};
