#pragma once

#include "ui/framework/UxView.h"
#include "ui/screens/common/Parties.h"

#include <memory>
#include <optional>
#include <vector>

class CUxButtonCharacter;
class ZNodeInfo;
struct ZCampaignEliteNode;

// What both boards of a node do alike: the tab of CCampaignNodeInfoPanel, and CNodeInfoPanel.
namespace NodeBoard {

using Node = std::shared_ptr<const ZNodeInfo>;
using Portraits = std::vector<engine::Bound<CUxButtonCharacter>>;

// Battles of the long raid.
constexpr int LongMainRaid = 10, LongEliteRaid = 3;

// Of every normal node.
int NumOfEliteTabs();
bool IsElite(const ZNodeInfo& node);
// Of the day; none for any but an open elite.
std::shared_ptr<ZCampaignEliteNode> TriesOf(const ZNodeInfo& node);
// False for an elite that was fought as often as a day allows.
bool HasTries(const ZNodeInfo& node);
// "Tries today (2/3)"
std::string TurnsText(const ZNodeInfo& node);
// The diamonds for new tries, more each time; none when a day has no resets.
std::optional<int> GetEliteResetCost(const ZNodeInfo& node);

// A cell of a grid that comes from the pool, and stays.
engine::Bound<> TakeCell(std::string_view name, engine::SceneObject* grid);
// Shows so many of them, and takes those that it lacks.
template <class Cell>
void ShowCells(std::vector<engine::Bound<Cell>>& cells, size_t count, std::string_view name,
               engine::SceneObject* grid) {
    while (cells.size() < count) cells.push_back(engine::Need<Cell>(TakeCell(name, grid), ""));
    for (size_t index = 0; index < cells.size(); ++index) cells[index].Show(index < count);
}
// Lights as many of "Star_0" to "Star_2" as were won. A negative number hides them.
void ShowStars(engine::SceneObject* holder, const ZNodeInfo& node, int stars);
void ShowParty(Portraits& cells, const Parties::Members& party, engine::SceneObject* grid);
void ShowEnemies(Portraits& cells, const ZNodeInfo& node, engine::SceneObject* grid, size_t most = SIZE_MAX);

// As many of each kind as there are places, or as the player has.
bool CheckTeamFull(const Parties::Members& party);
bool HasEnergyFor(const ZNodeInfo& node, int battles);
// These tell the player what he lacks, or sell him energy.
bool CheckNodeUnlocked(const ZNodeInfo& node);
bool CheckEnergy(const ZNodeInfo& node, int battles);
// Why an elite is closed.
void TellConstraint(const ZNodeInfo& elite, std::string_view titleKey, std::string_view closeKey);

// These send what the player has agreed to, and tell him how it went. `redraw` runs in any case.
void OnCampaignRaid(const Node& node, int battles, const engine::Callback<>& redraw);
void OnEliteCampaignReset(const Node& elite, int cost, const engine::Callback<>& redraw);

}  // namespace NodeBoard
