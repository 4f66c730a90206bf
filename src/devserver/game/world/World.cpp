/*
 * Serves the state that a request works on. Players, shared objects and notices are handed to the
 * Turn in mTurn, which is used without a check, so a turn must be under way for them. Tables and
 * settings come from files instead, through Content, which keeps each one in mContent after the
 * first look. Time is the device's clock plus mAhead, and Today weighs it against the latest day
 * stored.
 */
#include "devserver/game/world/World.h"

#include "devserver/game/world/Cards.h"
#include "devserver/game/world/Rivals.h"
#include "devserver/game/world/Turn.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/device/Files.h"

namespace devserver {

namespace {

std::string SettingPath(std::string_view name) { return "Server/" + std::string(name) + ".json"; }

}  // namespace

World::World(const std::filesystem::path& file)
    : database(file),
      mContentFolder(engine::GameFolders().content),
      mDice(static_cast<uint32_t>(engine::Random(0, std::numeric_limits<int>::max()))) {
    // Shared goes through mTurn, so the turn must come before everything else here; without the
    // Commit at the end nothing of it would be stored.
    Turn turn(*this);
    mLatestDay = engine::Get<int>(Shared("clock"), "day");
    WriteMissingCards(*this);
    SettleRivals(*this);
    turn.Commit();
}

bool World::Knows(int64_t player) {
    return Query(database, "select 1 from player where id = ?", {player}).Next();
}

Player& World::Meet(int64_t player) {
    const auto met = mTurn->mPlayers.find(player);
    return met != mTurn->mPlayers.end() ? *met->second : mTurn->Add(Player::Load(*this, player));
}

Player& World::Meet(std::string_view accountID) { return Meet(PlayerNumber(accountID)); }

// Does not look among the players already met, as Meet does, so the caller must know that there is
// none yet.
Player& World::Welcome(int64_t player) { return mTurn->Add(Player::New(*this, player)); }

engine::JsonObject& World::Shared(const std::string& name) { return mTurn->Shared(name); }

void World::SavePlayers() { mTurn->SavePlayers(); }

void World::Notify(int64_t player, const engine::Json& content) {
    mTurn->mNotices.push_back({player, engine::Share(content)});
}

void World::NotifyGuild(std::string_view guild, const engine::Json& content) {
    // The query reads the guild as stored, so without this someone who joined in this turn would
    // be missed. Ids above 0 also leave out Everybody.
    SavePlayers();
    Query members(database, "select id from player where guild = ? and id > 0", {guild});
    while (members.Next()) Notify(members.Integer(0), content);
}

void World::Try(const std::function<void()>& part) { mTurn->Try(part); }

void World::StepAside(const std::function<void()>& work) { mTurn->StepAside(work); }

void World::NoteFailure(const std::string& session) {
    const std::lock_guard guard(mFailureLock);
    mFailedSessions.insert(session);
}

bool World::TakeFailure(const std::string& session) {
    const std::lock_guard guard(mFailureLock);
    // Erasing makes the answer true once, however often the session failed before.
    return mFailedSessions.erase(session) > 0;
}

int64_t World::Now() const { return engine::ToUnixMilliseconds(engine::UtcNow()) + mAhead; }

int World::Today() const {
    // A device without a battery begins on the first day of 1970, but 0 stands for no day.
    const int day = std::max(static_cast<int>(Now() / Day), 1);
    // With day 20000 stored, a clock put back to day 19999 still gives 20000, but one put back to
    // 19998 gives 19998.
    return mLatestDay == day + 1 ? day + 1 : day;
}

// Roll(6) gives 0 to 5; with 0 or fewer sides it gives 0, since the range must not be empty.
int World::Roll(int sides) { return std::uniform_int_distribution(0, std::max(sides, 1) - 1)(mDice); }

Data World::Content(const std::string& path) {
    const auto [place, isNew] = mContent.try_emplace(path);
    // A file that cannot be read leaves an empty entry, so it is logged once and not tried again.
    if (isNew) {
        std::string why = "it is missing";
        const std::optional<std::string> text = engine::ReadFile(mContentFolder / path);
        if (text) place->second = engine::ParseShared(*text, &why, engine::JsonComments::Allow);
        if (!place->second) engine::LogError("the server cannot read " + path + ": " + why);
    }
    return place->second.get();
}

Data World::Table(std::string_view name) { return Content("Configs/Database/" + std::string(name) + ".txt"); }

Data World::OnlyRow(std::string_view table) {
    const std::vector<Data> rows = Table(table).Items();
    return rows.empty() ? Data() : rows.front();
}

Data World::Catalogue() { return OnlyRow("IAPInfo"); }

Data World::Setting(std::string_view name) { return Content(SettingPath(name)); }

Data World::Find(std::string_view table, std::string_view key, std::string_view value) {
    for (const Data row : Table(table).Items()) {
        if (row[key] && row[key].Text() == value) return row;
    }
    return {};
}

Data World::Find(std::string_view table, std::string_view key, int value) {
    return Find(table, key, engine::ToText(value));
}

Data World::Row(std::string_view table, std::string_view id) {
    const Data row = Find(table, "_ID", id);
    Require(static_cast<bool>(row), "There is no such thing in this game.");
    return row;
}

void World::Change(std::string_view accountID, const std::function<void(Player&)>& change) {
    Turn turn(*this);
    change(Meet(accountID));
    turn.Commit();
}

void World::ReplaceSetting(std::string_view name, std::string_view json) {
    const Transaction turn(database);
    // Takes the place under the path that Setting looks up, so Content finds it there and leaves
    // the file unread.
    mContent[SettingPath(name)] = engine::ParseShared(json, nullptr, engine::JsonComments::Allow);
}

}  // namespace devserver
