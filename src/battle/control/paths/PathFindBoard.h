#pragma once

#include "engine/Math.h"

#include <cstdint>
#include <memory>

// Obstacles that move. They reach the grid, and so the searches, only when the board is refreshed.
namespace PathFindBoard {

struct BoardItem {
    int UDID = 0;              // its running number
    int Priority = 3;          // the rank of the nodes that it covers; 0 makes a wall
    uint16_t OwnerObject = 0;  // the UDID of an entity, or 0
    engine::Vector3 Pos;
    int Size = 0;  // how far it reaches from there
    bool Enable = true;

    // Puts it on the node nearest to a point that has at least that rank.
    void SnapToGrid(engine::Vector3 position, int priority, bool forceRefresh);
};

std::shared_ptr<BoardItem> CreadBoardItem();
void RemoveBoardItem(const std::shared_ptr<BoardItem>& item);
// Stamps the enabled items into the grid, in place of what was there.
void RefreshBoard();
// For the end of a battle.
void Reset();

}  // namespace PathFindBoard
