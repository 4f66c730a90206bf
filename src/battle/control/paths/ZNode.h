#pragma once

#include "core/containers/HeapPriorityQueue.h"
#include "engine/Math.h"

#include <algorithm>
#include <cstdint>
#include <vector>

// One square of the battlefield. Its rank tells how much room there is around it: nobody can stand on 0.
struct ZNode : ZCore::Priority_Queue::PriorityQueueNode {
    // The cost of a node that no search has touched, and the dynamic rank of one that nothing covers.
    static constexpr int MAX_VALUE = 9999;
    // Far from every wall.
    static constexpr int MAX_RANK = 6;

    int ID = 0;
    int X = 0;  // its row, along the world's z
    int Z = 0;  // its column, along the world's x
    engine::Vector3 Position;
    int RankStatic = MAX_VALUE;
    int RankDynamic = MAX_VALUE;
    std::vector<uint16_t> Mask;  // the UDIDs of those whose obstacles cover it
    int Cost = MAX_VALUE;        // steps from the start of the last search

    int Rank() const { return std::min(RankStatic, RankDynamic); }
    int InverseRank() const { return MAX_RANK - Rank(); }
    // How soon a search goes on from a neighbour of this node: sooner near the target, later beside walls.
    int CalculateHeuristicScore(const ZNode& target, const ZNode& candidate) const {
        return std::abs(target.X - candidate.X) + std::abs(target.Z - candidate.Z) + InverseRank();
    }
};
