/*
 * Passes two requests on to the mine's own rules: collecting, for a mine type from 0 to MineCount
 * - 1, and upgrading, which ignores its arguments.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Mine.h"

namespace devserver {

namespace {

void Collect(Player& player, Data arguments) {
    CollectMine(player, arguments["MineType"].NumberIn(0, MineCount - 1));
}

void Upgrade(Player& player, Data) { UpgradeMine(player); }

constexpr Action Actions[] = {{"MineCollect", Collect}, {"MineUpgrade", Upgrade}};

}  // namespace

std::span<const Action> MineActions() { return Actions; }

}  // namespace devserver
