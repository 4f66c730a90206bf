#pragma once

#include "support/Agreement.h"
#include "support/Player.h"

// What the stories about heroes, items, draws and quests do alike.

// Looks at the player's account on the server, or changes it behind the client's back.
void OnServer(Player& player, const Profile::Change& change);

// Battles of rivals, which nobody sees, are fought on the server and can be watched.
void EmployReferee(Player& player);
// Until the recorded battle begins that he wants to see.
Player& WaitForReplay(Player& player);

// Sets one figure of a hero's record: "Star", "Grade".
Profile::Change Grown(std::string id, std::string key, int value);

// The middle of it, once a tap there counts.
engine::Vector2 PlaceOf(Player& player, std::string_view what);
// Taps at once, whether it counts or not.
Player& Poke(Player& player, engine::Vector2 place);
// Twice, as quickly as the screen can tell two taps apart, or with a pause.
Player& DoubleTap(Player& player, std::string_view what, float pause = 0);
// In which the server answers the first tap.
constexpr float PauseForAnswer = 0.3f;
// Puts a finger on it and leaves it there.
Player& Press(Player& player, std::string_view what);
Player& PressReturn(Player& player);

// From the lobby, or from any screen under its bar.
Player& OpenCollection(Player& player);
Player& OpenHero(Player& player, std::string_view name = "Dorrowin");
// Greets every hero who steps forward from a draw, until all prizes lie open.
Player& WatchReveal(Player& player);
