#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The first record of a list whose member has that value, or none: `FindBy(rows, &Row::_Level, 3)`.
template <class Record, class Member, class Key>
std::shared_ptr<Record> FindBy(const std::vector<std::shared_ptr<Record>>& records, Member member,
                               const Key& key) {
    for (const std::shared_ptr<Record>& record : records) {
        if (std::invoke(member, *record) == key) return record;
    }
    return nullptr;
}

// For lists of records that have an `_ID`: heroes, items, tasks.

// The first with that ID, or none.
template <class Record>
std::shared_ptr<Record> FindByID(const std::vector<std::shared_ptr<Record>>& records, std::string_view id) {
    return FindBy(records, &Record::_ID, id);
}

// Their IDs, in their order.
template <class Record>
std::vector<std::string> IDsOf(const std::vector<std::shared_ptr<Record>>& records) {
    std::vector<std::string> ids;
    for (const std::shared_ptr<Record>& record : records)
        ids.emplace_back(std::invoke(&Record::_ID, *record));
    return ids;
}

// Takes it out of the list; false when there was none.
template <class Record>
bool RemoveByID(std::vector<std::shared_ptr<Record>>& records, std::string_view id) {
    return std::erase(records, FindByID(records, id)) > 0;
}
