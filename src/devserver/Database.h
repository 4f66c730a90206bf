#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace devserver {

// Thrown by everything here; whoever answers the client catches it.
struct DatabaseError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The file that keeps the players. Whatever was committed survives any crash.
class Database {
public:
    explicit Database(const std::filesystem::path& file);
    Database(const Database&) = delete;
    ~Database();

private:
    friend class Query;
    friend class Transaction;
    sqlite3* mFile = nullptr;
    std::recursive_mutex mTurn;
};

// One statement. Its values are bound to it, never written into it.
class Query {
public:
    using Value = std::variant<int64_t, std::string_view>;

    Query(Database& database, const char* statement, std::initializer_list<Value> values = {});
    Query(const Query&) = delete;
    ~Query();

    // Runs until there is a row; false when no further one comes.
    bool Next();
    int64_t Integer(int column) const;
    std::string Text(int column) const;

private:
    sqlite3* const mFile;
    sqlite3_stmt* mStatement = nullptr;
};

inline void Run(Database& database, const char* statement, std::initializer_list<Query::Value> values = {}) {
    Query(database, statement, values).Next();
}

// What happens until Commit counts as a whole, or not at all. Other threads wait for their turn.
class Transaction {
public:
    explicit Transaction(Database& database);
    Transaction(const Transaction&) = delete;
    ~Transaction();

    void Commit();

private:
    Database& mDatabase;
    const std::lock_guard<std::recursive_mutex> mTurn;
    bool mOpen = true;
};

}  // namespace devserver
