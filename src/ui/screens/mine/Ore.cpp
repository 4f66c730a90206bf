/*
 * Gathers item ids from a mine's reward, or the player's new gems, and draws ids as reward cells
 * under a scene object. Show leaves out ids without item info, and NewGems leaves out what is not
 * a gem, so what comes out can be shorter than what went in.
 */
#include "ui/screens/mine/Ore.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "model/gems/ZGem.h"
#include "model/items/ZItemInfo.h"
#include "model/mine/CMineConfig.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/cells/RewardCells.h"

std::vector<std::string> Ore::GivenBy(const CMineData& row) {
    std::vector<std::string> items;
    // A row without a reward gives an empty list.
    if (const auto reward = CDataManager::Instance()->GetRewardInfo(row.RewardID)) {
        for (const ZRewardInfo::Item& item : reward->ListItem) items.push_back(item.ID);
    }
    return items;
}

std::vector<std::shared_ptr<ZGem>> Ore::NewGems() {
    std::vector<std::shared_ptr<ZGem>> gems;
    for (const std::string& id : Me().ListNewGemID()) {
        // An item of another kind, or a null one, casts to null and is left out.
        if (auto gem = std::dynamic_pointer_cast<ZGem>(Me().GetItem(id))) gems.push_back(std::move(gem));
    }
    return gems;
}

void Ore::Show(engine::SceneObject* holder, std::span<const std::string> items) {
    std::vector<RewardEntry> entries;
    for (const std::string& item : items) {
        if (const auto info = CDataManager::Instance()->GetItemInfo(item))
            entries.push_back(RewardEntry::Of(*info));
    }
    ShowRewards(holder, entries);
    // A label beside the cells tells how many there are.
    const auto cells = holder->GetAllBelow<CUxSampleItem>();
    // Stops at the shorter list, so cells beyond the last entry stay as ShowRewards left them.
    for (size_t place = 0; place < std::min(cells.size(), entries.size()); ++place)
        cells[place]->SetData(entries[place], /*isIgnoreAmount=*/true);
}

void Ore::Show(engine::SceneObject* holder, std::span<const std::string> items,
               std::span<const std::shared_ptr<ZGem>> gems) {
    Show(holder, items);
    const auto cells = holder->Children();
    // Gems and cells are paired by place, up to the shortest list: 5 cells, 4 items and 2 gems
    // give 2 frames.
    for (size_t place = 0; place < std::min({cells.size(), items.size(), gems.size()}); ++place)
        engine::Need<CUxSampleItem>(cells[place], "")->SetBackground(CGemSmall::RarityFrame(*gems[place]));
}
