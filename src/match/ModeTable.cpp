#include "match/ModeTable.h"

#include "engine/Log.h"
#include "engine/Singleton.h"

namespace {

struct ModeTable : engine::Singleton<ModeTable> {
    std::map<VORN::EModeRow, ModeRow> rows;
};

}  // namespace

void RegisterMatchMode(const ModeRow& row) {
    ModeRow& place = ModeTable::Instance()->rows[row.order];
    // The game may be registered anew, so only another mode in that row is a mistake.
    if (place.make && place.make != row.make) {
        engine::LogError("two modes share row " + std::to_string(static_cast<int>(row.order)));
    }
    place = row;
}

std::optional<ModeRow> FindPreparedMode() {
    for (const auto& [order, row] : ModeTable::Instance()->rows) {
        if (row.isPrepared()) return row;
    }
    return std::nullopt;
}
