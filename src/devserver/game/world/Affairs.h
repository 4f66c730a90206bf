#pragma once

namespace devserver {

class Player;

// Brings the world up to the present, before each request of a player and while one only looks on: whatever
// goes on by itself, such as the rivals' days, a tournament or prizes that fall due. It takes nothing from
// the asker, who may have spent it already.
void CatchUpWorld(Player& asker);

}  // namespace devserver
