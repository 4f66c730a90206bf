#include "devserver/Database.h"

#include "engine/Log.h"

#include <sqlite3.h>

namespace devserver {

namespace {

// Somebody may look into the file with a program of his own.
constexpr int PatienceMilliseconds = 5000;

constexpr const char* Tables[] = {
    "create table if not exists player (id integer primary key, kind text not null, name text not null,"
    " salt text not null, password text not null, profile text not null, unique (kind, name)) strict",
    "create table if not exists session (token text primary key, player integer not null references player,"
    " ends integer not null) strict, without rowid",
    // The profile as the client of a session was last told it.
    "create table if not exists seen (token text primary key references session on delete cascade,"
    " profile text not null) strict",
    "create table if not exists match (id text primary key, player integer not null references player,"
    " mode text not null, terms text not null, ends integer not null, result text) strict",
    "create table if not exists mail (id integer primary key autoincrement,"
    " player integer not null references player, letter text not null) strict",
    "create table if not exists replay (id integer primary key, key text not null unique,"
    " player integer not null references player, content text not null) strict",
    "create table if not exists purchase (id text primary key, player integer not null references player) "
    "strict",
    // Of a leaderboard. Its members are players, or guilds.
    "create table if not exists score (board text not null, member integer not null, score integer not null,"
    " primary key (board, member)) strict, without rowid",
    "create index if not exists ranking on score (board, score desc, member)",
    // What belongs to no one player: guilds, the lords of castles, histories.
    "create table if not exists shared (name text primary key, content text not null) strict, without rowid",
    // How many members of a leaderboard stand in each stretch of standings: those that are equal but for
    // their last so many bits. So a rank is a few sums, however many members there are.
    "create table if not exists crowd (board text not null, bits integer not null, stretch integer not null,"
    " members integer not null, primary key (board, bits, stretch)) strict, without rowid",
    "create view if not exists width as select value as bits from json_each('[0, 8, 16, 24, 32, 40, 48, "
    "56]')",
};

// What has changed in older tables, one after the other. The file knows how many of these it has been
// through, so add to the end.
constexpr const char* Changes[] = {
    // What others look up about a player: the profile is read for nobody else.
    "alter table player add column card text",
    "alter table player add column looks text",
    "alter table player add column guild text",
    "create index name on player (looks)",
    "create index member on player (guild)",
    // None when the battle is against nobody.
    "alter table match add column target integer",
    "create index target on match (target, mode)",
    // From then on a letter is no longer there. A gift stays.
    "alter table mail add column ends integer",
    // Who has more is before the others. Of equal scores the lower number comes first.
    "alter table score add column standing integer as ((score << 32) + (1 << 31) - member)",
    "insert into crowd select board, bits, standing >> bits, count(*) from score, width where score > 0"
    " group by 1, 2, 3",
    "create trigger arrival after insert on score when new.score > 0 begin"
    " insert into crowd select new.board, bits, new.standing >> bits, 1 from width where true"
    " on conflict do update set members = members + 1; end",
    "create trigger departure after delete on score when old.score > 0 begin"
    " update crowd set members = members - 1 where board = old.board"
    " and (bits, stretch) in (select bits, old.standing >> bits from width);"
    " delete from crowd where members = 0 and board = old.board"
    " and (bits, stretch) in (select bits, old.standing >> bits from width); end",
    // They are written anew, and with them everybody's power, which was a rougher figure.
    "update player set card = null",
};

void BringUpToDate(Database& database) {
    for (const char* table : Tables) Run(database, table);
    Query version(database, "pragma user_version");
    version.Next();
    const auto known = static_cast<size_t>(version.Integer(0));
    if (known > std::size(Changes)) throw DatabaseError("a newer game has made this file");
    for (size_t change = known; change < std::size(Changes); ++change) Run(database, Changes[change]);
    // This statement takes no values.
    Run(database, ("pragma user_version = " + std::to_string(std::size(Changes))).c_str());
}

}  // namespace

Database::Database(const std::filesystem::path& file) {
    const int opened = sqlite3_open(file.c_str(), &mFile);
    try {
        if (opened != SQLITE_OK) throw DatabaseError(sqlite3_errstr(opened));
        using std::filesystem::perms;
        std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
        sqlite3_busy_timeout(mFile, PatienceMilliseconds);
        Run(*this, "pragma journal_mode = wal");
        Run(*this, "pragma synchronous = full");
        Run(*this, "pragma foreign_keys = on");
        Transaction transaction(*this);
        BringUpToDate(*this);
        transaction.Commit();
    } catch (const std::exception& error) {
        sqlite3_close(mFile);
        throw DatabaseError(file.string() + ": " + error.what());
    }
}

Database::~Database() { sqlite3_close(mFile); }

Query::Query(Database& database, const char* statement, std::initializer_list<Value> values)
    : mFile(database.mFile) {
    bool sound = sqlite3_prepare_v2(mFile, statement, -1, &mStatement, nullptr) == SQLITE_OK;
    int place = 0;
    for (const Value& value : values) {
        ++place;
        int bound = SQLITE_OK;
        if (const auto* text = std::get_if<std::string_view>(&value)) {
            bound = sqlite3_bind_text64(mStatement, place, text->data() ? text->data() : "", text->size(),
                                        SQLITE_TRANSIENT, SQLITE_UTF8);
        } else {
            bound = sqlite3_bind_int64(mStatement, place, std::get<int64_t>(value));
        }
        sound = sound && bound == SQLITE_OK;
    }
    if (sound) return;
    const std::string why = sqlite3_errmsg(mFile);
    sqlite3_finalize(mStatement);
    throw DatabaseError(why);
}

Query::~Query() { sqlite3_finalize(mStatement); }

bool Query::Next() {
    const int result = sqlite3_step(mStatement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) throw DatabaseError(sqlite3_errmsg(mFile));
    return result == SQLITE_ROW;
}

int64_t Query::Integer(int column) const { return sqlite3_column_int64(mStatement, column); }

std::string Query::Text(int column) const {
    const unsigned char* text = sqlite3_column_text(mStatement, column);
    const auto size = static_cast<size_t>(sqlite3_column_bytes(mStatement, column));
    return text ? std::string(reinterpret_cast<const char*>(text), size) : "";
}

Transaction::Transaction(Database& database) : mDatabase(database), mTurn(database.mTurn) {
    Run(database, "begin immediate");
}

Transaction::~Transaction() {
    if (!mOpen) return;
    try {
        Run(mDatabase, "rollback");
    } catch (const DatabaseError& error) {
        // SQLite undoes some transactions by itself when they fail.
        engine::LogWarning(std::string("nothing to roll back: ") + error.what());
    }
}

void Transaction::Commit() {
    Run(mDatabase, "commit");
    mOpen = false;
}

}  // namespace devserver
