#pragma once

#include "model/profile/ZUserProfile.h"

// Profiles without a server, from documents as it would send them.

// The player's own, as the client knows it.
inline ZUserProfile& Me() { return *ZUserProfile::Instance(); }
// Makes it the player's own.
ZUserProfile& LogInWith(std::string_view document);
// What an answer would change of the player's own.
void Receive(std::string_view document);
// Somebody else's.
std::shared_ptr<ZUserProfile> OpponentWith(std::string_view document);
// Fails the test when the text is no JSON.
engine::SharedJson JsonOf(std::string_view text);
