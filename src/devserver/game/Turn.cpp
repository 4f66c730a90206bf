/*
 * Holds the transaction and the loaded players of one request. Begin registers the turn with the
 * world; Commit saves the players, commits, sends the notices and signs the turn off. StepAside
 * puts such an end and a new beginning around slow work, and Try undoes a refused part.
 */
#include "devserver/game/Turn.h"

namespace devserver {

Turn::Turn(World& world) : mWorld(world) { Begin(); }

Turn::~Turn() {
    // After a Commit the world may belong to another turn, which must not be cleared.
    if (mTransaction) mWorld.mTurn = nullptr;
}

void Turn::Begin() {
    mTransaction.emplace(mWorld.database);
    mWorld.mTurn = this;
}

Player& Turn::Add(std::unique_ptr<Player> player) {
    const int64_t id = player->id;
    return *(mPlayers[id] = std::move(player));
}

void Turn::Commit() {
    for (const auto& [id, player] : mPlayers) {
        player->PutOffNews();
        player->Save();
    }
    mTransaction->Commit();
    // Taking the notices out keeps a later Commit from sending them again.
    for (const Notice& notice : std::exchange(mNotices, {}))
        mWorld.sendNotice(notice.player, *notice.content);
    mWorld.mTurn = nullptr;
    mTransaction.reset();
}

void Turn::StepAside(const std::function<void()>& work) {
    Commit();
    work();
    Begin();
    for (const auto& [id, player] : mPlayers) player->Read();
}

void Turn::Try(const std::function<void()>& part) {
    std::map<int64_t, std::pair<engine::JsonObject, engine::JsonObject>> before;
    for (const auto& [id, player] : mPlayers) before[id] = {player->profile, player->happenings};
    const size_t notices = mNotices.size();
    Run(mWorld.database, "savepoint part");
    try {
        part();
    } catch (const Refusal&) {
        Run(mWorld.database, "rollback to part");
        // Players first met within the part are dropped, so references to them end here.
        std::erase_if(mPlayers, [&](const auto& met) { return !before.contains(met.first); });
        for (auto& [id, state] : before)
            mPlayers.at(id)->Restore(std::move(state.first), std::move(state.second));
        mNotices.resize(notices);
        throw;
    }
    Run(mWorld.database, "release part");
}

}  // namespace devserver
