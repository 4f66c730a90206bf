#pragma once

class Player;
namespace engine {
class SceneObject;
}

// Does whatever the hand of a lesson shows a player, and nothing else.
class Pupil {
public:
    explicit Pupil(Player& player) : mPlayer(player) {}

    // Call it as the battle goes on. He is a slow reader, and takes his time when the fight waits for him.
    void FollowTheHand();

private:
    void Obey();
    void Swipe(const engine::SceneObject& hand);

    Player& mPlayer;
    bool mIsPointedAt = false;
};
