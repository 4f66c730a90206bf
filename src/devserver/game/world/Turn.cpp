/*
 * Holds what one turn has loaded, players and shared documents, and stores it in a single
 * transaction. Changes are made in memory and written by Commit, which leaves rivals out and skips
 * documents whose text is the same. StepAside commits halfway and begins again, and Try undoes a
 * part that fails, both in memory and in the database.
 */
#include "devserver/game/world/Turn.h"

#include "engine/Log.h"

namespace devserver {

Turn::Turn(World& world) : mWorld(world) { Begin(); }

Turn::~Turn() {
    // Commit resets the transaction, so a turn that has been committed leaves the world's pointer
    // alone.
    if (mTransaction) mWorld.mTurn = nullptr;
}

void Turn::Begin() {
    mTransaction.emplace(mWorld.database);
    mWorld.mTurn = this;
}

Player& Turn::Add(std::unique_ptr<Player> player) {
    const int64_t id = player->id;
    // The player lives behind a pointer, so the reference holds while others are added. Adding the
    // same id again destroys the earlier one.
    return *(mPlayers[id] = std::move(player));
}

engine::JsonObject& Turn::Shared(const std::string& name) {
    const auto [place, isNew] = mShared.try_emplace(name);
    Document& document = place->second;
    if (!isNew) return document.content;
    if (Query stored(mWorld.database, "select content from shared where name = ?", {name}); stored.Next()) {
        // Save compares with this text. Damaged text is kept here too, so the new document differs
        // from it and replaces it.
        document.stored = stored.Text(0);
        std::optional<engine::Json> read = engine::ParseJson(document.stored);
        if (read && read->is_object()) {
            document.content = std::move(read->get_object());
        } else {
            SetAside(name, document.stored);
        }
    }
    return document.content;
}

// The document begins anew, for everybody needs it. Somebody may still mend what was there.
void Turn::SetAside(const std::string& name, std::string_view damaged) {
    const std::string aside = "damaged:" + name;
    engine::LogError(name + " cannot be read and begins anew; its text is kept as " + aside);
    Run(mWorld.database, "insert or replace into shared (name, content) values (?, ?)", {aside, damaged});
}

void Turn::Save(const std::string& name, Document& document) {
    std::string text = boost::json::serialize(document.content);
    if (text == document.stored) return;
    Run(mWorld.database, "insert or replace into shared (name, content) values (?, ?)", {name, text});
    document.stored = std::move(text);
}

void Turn::SavePlayers() {
    for (const auto& [id, player] : mPlayers) {
        if (!player->IsRival()) player->Save();
    }
}

void Turn::Commit() {
    // This may load the clock's document, so it has to come before the documents are saved.
    Shared("clock")["day"] = mWorld.mLatestDay = mWorld.Today();
    for (const auto& [id, player] : mPlayers) player->PutOffNews();
    SavePlayers();
    for (auto& [name, document] : mShared) Save(name, document);
    mTransaction->Commit();
    // Notices go out after the commit, so nobody hears of something that was not stored.
    for (const Notice& notice : std::exchange(mNotices, {}))
        mWorld.sendNotice(notice.player, *notice.content);
    mWorld.mTurn = nullptr;
    mTransaction.reset();
}

void Turn::StepAside(const std::function<void()>& work) {
    Commit();
    work();
    Begin();
    // The work may have changed the database. References from Shared end here, while the players
    // are read again in place and references to them hold.
    mShared.clear();
    for (const auto& [id, player] : mPlayers) player->Read();
}

void Turn::Try(const std::function<void()>& part) {
    std::map<int64_t, std::pair<engine::JsonObject, engine::JsonObject>> players;
    for (const auto& [id, player] : mPlayers) players[id] = {player->profile, player->happenings};
    // Copies of everything loaded, since the savepoint covers the database alone.
    const std::map<std::string, Document> shared = mShared;
    const size_t notices = mNotices.size();
    Run(mWorld.database, "savepoint part");
    try {
        part();
    } catch (const DatabaseError&) {
        throw;  // nothing of this turn can be stored
    } catch (...) {
        Run(mWorld.database, "rollback to part");
        // Players met during the part are dropped. The others are restored in place, so references
        // to them stay valid; the documents below are treated likewise.
        std::erase_if(mPlayers, [&](const auto& met) { return !players.contains(met.first); });
        for (auto& [id, state] : players)
            mPlayers.at(id)->Restore(std::move(state.first), std::move(state.second));
        std::erase_if(mShared, [&](const auto& read) { return !shared.contains(read.first); });
        for (const auto& [name, document] : shared) mShared.at(name) = document;
        mNotices.resize(notices);
        throw;
    }
    Run(mWorld.database, "release part");
}

}  // namespace devserver
