#pragma once

#include "Teams.h"

// One fight of a node in the real campaign mode, with automatic skills and no orders.
struct Battle {
    Team team;
    int nodeID = 0;
    int seed = 0;
};

struct Outcome {
    bool isFought = false;  // not when it would not load, or logged an error
    bool isWon = false;
    float seconds = 0;            // of fighting, without the walks
    float lastFirstUltimate = 0;  // the second in which the last hero cast its first; 0 when one never did
};

// Shares them out among so many processes. The outcomes are in the order of the battles.
std::vector<Outcome> FightAll(const std::vector<Battle>& battles, int processes);
