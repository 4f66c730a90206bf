#pragma once

#include <functional>
#include <string>
#include <vector>

namespace devserver {
class Player;
}

// What a player owns at the first log-in, in a line: `Profile().Level(12).Hero("h3", 5).Item("itm_11", 2)`.
//
// Left alone it is a new player's (level 1, 10,000 gold, 100 diamonds, 60 energy) who has picked h2 and is
// through the tutorial. Later words come after earlier ones.
class Profile {
public:
    using Change = std::function<void(devserver::Player&)>;

    Profile();

    Profile& Level(int level);
    // Exactly so much of a currency, by its name in the profile: "Gold", "Energy", "RaidTicket".
    Profile& Has(std::string currency, int amount);
    Profile& Item(std::string itemID, int count = 1);
    // A hero or pet; for h2 only its level.
    Profile& Hero(std::string characterID, int level = 1);
    // Every node of the main road up to this one is won with three stars, and what follows them is open.
    Profile& Won(int lastNodeID);
    // In the tutorial, with a name of his own; TutorialSteps.h has the steps.
    Profile& Learning(int progress);
    // A key of the profile, as JSON: Set("Exp", "5").
    Profile& Set(std::string key, std::string json);
    // Anything else, with the verbs of devserver/game/player/Player.h.
    Profile& With(Change change);

    void ApplyTo(devserver::Player& player) const;

private:
    std::vector<Change> mChanges;
};
