#pragma once

#include <functional>
#include <string>

class Player;

// Logs the game in without any screen, as a guest whose password is "secret", and loads the profile. It makes
// the hub if the scene has none. Chat is left closed, but knows its server.
void LogIn(Player& player, const std::string& name = "guest");

// The game is closed, and so much later opened again.
void StayAway(Player& player, double seconds);

// Frames until `done`, for what takes real time however fast the game runs: chat. It fails the test when that
// takes unreasonably long.
void AwaitNetwork(Player& player, const std::function<bool()>& done);

// Where the chat of the player's server is.
std::string ChatAddress(const Player& player);
