/*
 * Battle rows live in a shared document for each mode and player, outside the profile, with the
 * newest first. A row caused by others raises the mode's badge, and showing the list clears it
 * again.
 */
#include "devserver/game/History.h"

#include "devserver/game/Player.h"

namespace devserver {

void AddHistory(Player& player, std::string_view mode, engine::JsonObject row, Cause cause) {
    constexpr size_t MostRows = 20;
    if (player.IsRival()) return;
    engine::JsonArray& rows = HistoryOf(player, mode);
    rows.insert(rows.begin(), std::move(row));
    // One row goes in per call, so dropping one is enough to hold the limit.
    if (rows.size() > MostRows) rows.pop_back();
    if (cause == Cause::Others) SetBadge(player, mode, 1);
}

engine::JsonArray& HistoryOf(Player& player, std::string_view mode) {
    return ListAt(player.world.Shared(engine::Format("history:{0}:{1}", mode, AccountId(player.id))), "rows");
}

engine::JsonArray ShowHistory(Player& player, std::string_view mode) {
    SetBadge(player, mode, 0);
    return HistoryOf(player, mode);
}

void SetBadge(Player& player, std::string_view badge, int value) {
    engine::JsonObject& badges = ObjectAt(player.Notes(), "badges");
    // An unchanged badge sends no notice.
    if (engine::Get<int>(badges, badge) == value) return;
    badges[badge] = value;
    ObjectAt(player.happenings, "_notice")[badge] = value;
}

}  // namespace devserver
