#pragma once

#include "devserver/game/player/Player.h"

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

private:
    friend class World;

    struct Notice {
        int64_t player;
        engine::SharedJson content;
    };

    struct Document {
        engine::JsonObject content;
        std::string stored;  // as the file has it; empty when that is not known
    };

    void Begin();
    Player& Add(std::unique_ptr<Player> player);
    engine::JsonObject& Shared(const std::string& name);
    void SetAside(const std::string& name, std::string_view damaged);
    void SavePlayers();
    void Save(const std::string& name, Document& document);
    void Try(const std::function<void()>& part);
    void StepAside(const std::function<void()>& work);

    World& mWorld;
    std::optional<Transaction> mTransaction;
    std::map<int64_t, std::unique_ptr<Player>> mPlayers;
    std::map<std::string, Document> mShared;
    std::vector<Notice> mNotices;
};

}  // namespace devserver
