#pragma once

#include "devserver/game/Player.h"

#include <memory>

namespace devserver {

// One request's turn at the world. Whatever it does to any player is stored together, or not at all; only
// then do its notices leave.
class Turn {
public:
    explicit Turn(World& world);
    Turn(const Turn&) = delete;
    ~Turn();

    void Commit();
    // Does something slow while others have their turn. What went before it is stored, and all players are
    // read anew after it, so hold no part of a profile over it.
    void StepAside(const std::function<void()>& work);

private:
    friend class World;

    struct Notice {
        int64_t player;
        engine::SharedJson content;
    };

    void Begin();
    Player& Add(std::unique_ptr<Player> player);
    void Try(const std::function<void()>& part);

    World& mWorld;
    std::optional<Transaction> mTransaction;
    std::map<int64_t, std::unique_ptr<Player>> mPlayers;
    std::vector<Notice> mNotices;
};

}  // namespace devserver
