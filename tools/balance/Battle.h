#pragma once

#include "Teams.h"

// One fight in the real mode, with automatic skills and no orders: of a node of the campaign, or against a
// neighbour's team, bases or castle, or with the guild's boss.
constexpr int AssaultNode = 10002, BossNode = 30001, OrchardNode = 60001;
constexpr int CastleNodes[] = {22008, 22016, 22024};
inline bool IsCastle(int nodeID) { return std::ranges::count(CastleNodes, nodeID) > 0; }

struct Battle {
    Team team;
    Team neighbours;
    int nodeID = 0;
    int seed = 0;
};

struct Outcome {
    bool isFought = false;  // not when it would not load, or logged an error
    bool isWon = false;
    float seconds = 0;            // of fighting, without the walks; in a siege those of a round
    int score = 0;                // against the guild's boss
    float lastFirstUltimate = 0;  // the second in which the last hero cast its first; 0 when one never did
};

// Shares them out among so many processes. The outcomes are in the order of the battles.
std::vector<Outcome> FightAll(const std::vector<Battle>& battles, int processes);
