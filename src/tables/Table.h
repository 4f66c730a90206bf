#pragma once

#include "engine/Json.h"

#include <algorithm>
#include <functional>

// The rows of a table, in the order of its file. Whoever keeps a row keeps it through a reload.
template <class Row>
using Rows = std::vector<std::shared_ptr<Row>>;

// A file below "Configs/Database/", and the name under which the log speaks of its loading.
class TableFile {
public:
    // Without a loader it is a part of another file, and there is nothing to fetch.
    constexpr TableFile(const char* name, const char* loader) : mName(name), mLoader(loader) {}

    // None when it is missing, an empty list when it is no JSON; both are logged.
    engine::SharedJson Fetch() const;
    // Hands each row to `read`, and logs those that it refuses.
    using RowReader = std::function<std::optional<engine::ParseError>(const engine::Json& row)>;
    void ReadRows(const engine::Json& list, const RowReader& read) const;
    // The same for a file that holds one record: the first of its list.
    void ReadFirstRow(const engine::Json& list, const RowReader& read) const;
    // Logs what is wrong with the table.
    void Report(std::string_view fault) const;

private:
    const char* mName;
    const char* mLoader;
};

// A static table that is read on first use. A row is any class with
// `std::optional<engine::ParseError> LoadJSON(const engine::Json&)`; a bad one is logged and left out. While
// the file is missing there are no rows, and every use tries again.
//
// Only a source that uses the table needs the header of its rows.
template <class Row>
class Table {
public:
    Table(const char* file, const char* loader = nullptr) : mFile(file, loader) {}

    // All rows: `for (const auto& item : data->ListItemInfo())`.
    const Rows<Row>& operator()() {
        Load(false);
        return Kept();
    }

    // The first row that passes the test, or none.
    template <class Test>
    std::shared_ptr<Row> FindIf(Test test) {
        for (const std::shared_ptr<Row>& row : (*this)()) {
            if (test(*row)) return row;
        }
        return nullptr;
    }
    // The first row whose member has that value: `Find(&ZItemInfo::_ID, id)`.
    template <class Member, class Key>
    std::shared_ptr<Row> Find(Member member, const Key& key) {
        return FindIf([&](const Row& row) { return std::invoke(member, row) == key; });
    }
    // The last such row, for tables in which a later row replaces an earlier one.
    template <class Member, class Key>
    std::shared_ptr<Row> FindLast(Member member, const Key& key) {
        const Rows<Row>& rows = (*this)();
        const auto found = std::ranges::find(rows.rbegin(), rows.rend(), key, member);
        return found != rows.rend() ? *found : nullptr;
    }
    // The first one in a table whose rows are numbered from 1; none for a number beyond their count.
    template <class Member>
    std::shared_ptr<Row> Numbered(Member member, int number) {
        const Rows<Row>& rows = (*this)();
        if (number < 1 || number > std::ssize(rows)) return nullptr;
        const std::shared_ptr<Row>& guess = rows[static_cast<size_t>(number) - 1];
        return std::invoke(member, *guess) == number ? guess : Find(member, number);
    }
    // All rows that pass the test.
    template <class Test>
    Rows<Row> Filter(Test test) {
        Rows<Row> found;
        for (const std::shared_ptr<Row>& row : (*this)()) {
            if (test(*row)) found.push_back(row);
        }
        return found;
    }

    bool IsLoaded() const { return mIsLoaded; }
    // Reads the file, a second time only when forced. A missing file leaves the rows as they are.
    void Load(bool isForce) {
        if (mIsLoaded && !isForce) return;
        if (const engine::SharedJson list = mFile.Fetch()) Fill(*list);
    }
    // Replaces the rows by those of a list that comes from elsewhere.
    void Fill(const engine::Json& list) {
        Kept().clear();
        mIsLoaded = true;
        mFile.ReadRows(list, [this](const engine::Json& json) {
            auto row = std::make_shared<Row>();
            std::optional<engine::ParseError> error = row->LoadJSON(json);
            if (!error) Kept().push_back(std::move(row));
            return error;
        });
    }

private:
    Rows<Row>& Kept() {
        if (!mRows) mRows = std::make_shared<Rows<Row>>();
        return *static_cast<Rows<Row>*>(mRows.get());
    }

    TableFile mFile;
    // Its type is left out, or every source that sees the store would compile a list for each of its tables.
    std::shared_ptr<void> mRows;
    bool mIsLoaded = false;
};

// A table of one record, the first of its file's list. It keeps what was read before a bad value.
template <class Record>
class SingleTable {
public:
    SingleTable(const char* file, const char* loader) : mFile(file, loader) {}

    // None while the file is missing.
    const std::shared_ptr<Record>& operator()() {
        Load(false);
        return mRecord;
    }

    void Load(bool isForce) {
        if (mRecord && !isForce) return;
        if (const engine::SharedJson list = mFile.Fetch()) Fill(*list);
    }
    void Fill(const engine::Json& list) {
        mRecord = std::make_shared<Record>();
        mFile.ReadFirstRow(list, [this](const engine::Json& json) { return mRecord->LoadJSON(json); });
    }

private:
    TableFile mFile;
    std::shared_ptr<Record> mRecord;
};
