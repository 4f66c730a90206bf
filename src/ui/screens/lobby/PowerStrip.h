#pragma once

#include "engine/scene/Bound.h"

#include <set>
#include <string>

// The main menu's row of the players with the strongest teams.
class PowerStrip : public engine::Object {
public:
    // Each child is a place, empty at first.
    void Bind(engine::SceneObject* ranks);
    // Shows the cards that are at hand, and asks once for those that are not.
    void Update();

private:
    engine::Bound<> mRanks;
    std::set<std::string> mAsked;  // the server may never have a card for some
};
