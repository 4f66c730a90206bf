#pragma once

#include "engine/Math.h"
#include "support/GameTime.h"
#include "support/Profile.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
}
namespace devserver {
class DevServer;
}

// Plays the real game without a window, in English, against the real server:
//
//     Player player(Profile().Item("itm_11", 2));
//     player.Tap("Inventory").Tap("Sell").Tap("Confirm");
//     EXPECT_EQ(player.Reads("Coin"), "10,100");
//
// Things are named as Sight::Find takes them: by the name of an object, by a text, or by a path of these.
// Whatever the player does waits until it can be done, and then until the screen has come to rest. What
// cannot be done fails the test, which tells what was on the screen; after that the player does nothing.
//
// In the suites named "…Stories" each player ends with what the server has for him, or the test fails.
//
// With VORN_PICTURES=DIR it leaves a picture of each screen that it passed in DIR/Suite.Test/.
class Player {
public:
    // Starts the game from the beginning, or in one of the interface's scenes. `prepare` runs before that,
    // when the game is registered and the server runs.
    explicit Player(std::string_view scene = "BootScene", const std::function<void()>& prepare = nullptr);
    // Logs in as a guest who owns this, and stands in the lobby. Write `Player player{Profile()}` for a plain
    // one.
    explicit Player(const Profile& profile, const std::function<void()>& prepare = nullptr);
    Player(const Player&) = delete;
    ~Player();

    // From the start-up to the lobby, as this device's guest.
    Player& LogIn();
    // Game and server end and start anew, as on another evening, and the player is in the lobby again.
    Player& Restart();

    // Through the hit test. What lies further along in a list is wheeled into view.
    Player& Tap(std::string_view what) { return Hold(what, 0); }
    Player& Hold(std::string_view what, float seconds);
    // From its middle, by canvas units, y up.
    Player& Drag(std::string_view what, engine::Vector2 way);
    // Upwards, or with negative steps downwards.
    Player& Wheel(std::string_view what, float steps);
    // Taps a text field, and types in place of what it holds.
    Player& Type(std::string_view what, std::string_view text);
    Player& PressBack();

    // By game time.
    Player& Wait(float seconds);
    Player& WaitFor(std::string_view what, float seconds = Patience);
    Player& WaitUntil(const std::function<bool()>& done, float seconds = Patience);
    // Until no screen is coming or going, and no answer is awaited.
    Player& Settle();

    // These look at once.
    bool Sees(std::string_view what) const { return Find(what) != nullptr; }
    // A finger reaches it, and it is no button that is switched off.
    bool CanTap(std::string_view what) const;
    engine::SceneObject* Find(std::string_view what) const;
    // All the text on it; it fails when it is not there.
    std::string Reads(std::string_view what);
    // "MainMenuPanel", or with the popup in front "MainMenuPanel+RewardPopup".
    std::string Screen() const;

    // One more for VORN_PICTURES.
    Player& Picture(std::string_view name);
    // The server, its notices and the worker threads take real time, but no game time.
    void AwaitOtherThreads() const;
    // One frame, of the length of a battle's step or of any other.
    void Step();
    void Step(float seconds);
    devserver::DevServer& Server() const { return *mServer; }

    HandClock clock;
    // After each frame, for whoever looks at the screen.
    std::function<void()> onFrame;

private:
    static constexpr float Patience = 30;

    void Start(std::string_view scene);
    bool Await(const std::function<bool()>& done, float seconds, const std::string& failure);
    engine::SceneObject* FindReachable(std::string_view what) const;
    // The middle of it, once it is there.
    std::optional<engine::Vector2> Locate(std::string_view what);
    std::optional<engine::Vector2> Reach(std::string_view what);
    void Fail(const std::string& why);

    const std::function<void()> mPrepare;
    std::unique_ptr<devserver::DevServer> mServer;
    std::string mPictured;  // the screen of the last picture
    int mPictures = 0;
    bool mFailed = false;
};
