#include "match/ModeTable.h"

#include "engine/Log.h"

namespace {

// Battles keep pointers to the rows, which a map never moves.
std::map<VORN::EModeRow, ModeRow>& Rows() {
    static std::map<VORN::EModeRow, ModeRow> rows;
    return rows;
}

}  // namespace

void RegisterMatchMode(const ModeRow& row) {
    const auto [place, isNew] = Rows().emplace(row.order, row);
    // Every test registers the game anew, so only another mode in that row is a mistake.
    if (!isNew && place->second.make != row.make) {
        engine::LogError("two modes share row " + std::to_string(static_cast<int>(row.order)));
    }
}

const ModeRow* FindPreparedMode() {
    for (const auto& [order, row] : Rows()) {
        if (row.isPrepared()) return &row;
    }
    return nullptr;
}
