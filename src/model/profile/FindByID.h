#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

// For lists of records that have an `_ID`: heroes, items, tasks.

// The first with that ID, or none.
template <class Record>
std::shared_ptr<Record> FindByID(const std::vector<std::shared_ptr<Record>>& records, std::string_view id) {
    for (const std::shared_ptr<Record>& record : records) {
        if (std::invoke(&Record::_ID, *record) == id) return record;
    }
    return nullptr;
}

// Takes it out of the list; false when there was none.
template <class Record>
bool RemoveByID(std::vector<std::shared_ptr<Record>>& records, std::string_view id) {
    return std::erase(records, FindByID(records, id)) > 0;
}
