#pragma once

#include "engine/Json.h"

// What clients are told of a profile. Nothing else writes these forms.
namespace devserver {

class Player;

// The whole profile, for its owner at a log-in.
engine::JsonObject WholeProfile(const Player& player);
// What its owner's client has to learn when it knows `seen`, with the happenings of this answer.
engine::JsonObject PartialProfile(const Player& player, const engine::JsonObject& seen);
// For a client that may have run ahead of an action that was then refused: all that it can have changed.
engine::JsonObject CorrectingProfile(const Player& player, const engine::JsonObject& seen);
// What anybody else may know.
engine::JsonObject PublicProfile(const Player& player);

}  // namespace devserver
