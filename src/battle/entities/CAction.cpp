/*
 * A fixed pool of 1024 order records, handed out and taken back without allocation.
 * FirstFreeAction is where the search starts: Create moves it forward, Return moves it back.
 */
#include "battle/entities/CAction.h"

#include "engine/Log.h"

#include <algorithm>

namespace {

std::array<CAction, 1024> ActionPool;
// No record before this one is free.
size_t FirstFreeAction = 0;

}  // namespace

CAction* CAction::Create(VORN::EAction cmd) {
    while (FirstFreeAction < ActionPool.size() && !ActionPool[FirstFreeAction].mIsFree) ++FirstFreeAction;
    if (FirstFreeAction == ActionPool.size()) {
        engine::LogError("[CAction] Pool Is Empty !");
        return nullptr;
    }
    CAction& action = ActionPool[FirstFreeAction++];
    action.mIsFree = false;
    action.OpCode = cmd;
    action.Offset = 0;
    return &action;
}

// With records 0 to 2 in use the search starts at 3; returning 1 sets it back to 1, and the next
// Create hands out 1. A record from outside the pool is only marked, as it has no index here.
void CAction::Return(CAction* cmd) {
    cmd->mIsFree = true;
    if (cmd < &ActionPool.front() || cmd > &ActionPool.back()) return;
    FirstFreeAction = std::min(FirstFreeAction, static_cast<size_t>(cmd - ActionPool.data()));
}

void CAction::Reset() {
    for (CAction& action : ActionPool) action.mIsFree = true;
    FirstFreeAction = 0;
}
