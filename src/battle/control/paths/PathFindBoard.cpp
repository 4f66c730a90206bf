/*
 * Keeps the list of moving obstacles and copies them into the grid of the PathFindSystem. Changing
 * an item has no effect on the grid until RefreshBoard wipes it and stamps the enabled items anew.
 */
#include "battle/control/paths/PathFindBoard.h"

#include "battle/control/paths/PathFindSystem.h"
#include "engine/Singleton.h"

namespace PathFindBoard {

namespace {

struct Board : engine::Singleton<Board> {
    std::vector<std::shared_ptr<BoardItem>> items;
    int InstanceID = 1;  // of the next item
};

}  // namespace

void BoardItem::SnapToGrid(engine::Vector3 position, int priority, bool forceRefresh) {
    PathFindSystem* paths = PathFindSystem::Instance();
    if (!paths) return;
    // The node is chosen by the ranks of the last refresh, which still contain this item's old
    // stamp. If none is found, Pos stays as it was.
    if (const ZNode* node = paths->GetClosestNode(position, true, priority)) Pos = node->Position;
    if (forceRefresh) RefreshBoard();
}

std::shared_ptr<BoardItem> CreadBoardItem() {
    Board& board = *Board::Instance();
    // The board shares ownership, so an item remains an obstacle until RemoveBoardItem, even if
    // its creator lets go of it.
    return board.items.emplace_back(std::make_shared<BoardItem>(BoardItem{.UDID = board.InstanceID++}));
}

void RemoveBoardItem(const std::shared_ptr<BoardItem>& item) {
    // Items may be removed after Reset, when there may be no board left to take them from.
    if (Board* board = Board::Existing()) std::erase(board->items, item);
}

void RefreshBoard() {
    PathFindSystem* paths = PathFindSystem::Instance();
    if (!paths) return;
    paths->BeginUpdateDynamicObstacle();
    for (const auto& item : Board::Instance()->items) {
        if (!item->Enable) continue;
        paths->UpdateDynamicObstacle(item->Pos, static_cast<float>(item->Size), item->Priority,
                                     item->OwnerObject);
    }
}

void Reset() { Board::Drop(); }

}  // namespace PathFindBoard
