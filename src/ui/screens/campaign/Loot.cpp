/*
 * Gathers rewards and lays them out as pooled cells in a grid. SummaryReward and AddCurrency only
 * collect; Show then draws heroes and items, after them the currencies and last the new gems.
 * Clear drops what was collected and returns the cells. Show adds to the cells already there, so
 * Clear belongs between two showings.
 */
#include "ui/screens/campaign/Loot.h"

#include "core/ZTextHelper.h"
#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/gems/ZGem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/cells/RewardCells.h"

using engine::Image;
using engine::Label;
using engine::Need;
using engine::SceneObject;

void Loot::Add(std::string_view id, int count) {
    // An id that is already known is summed, and a new one goes to the end, which keeps the order
    // of arrival: "itm_11" followed by "itm_11@3" makes one entry of 4.
    auto known = std::ranges::find(mCounts, id, &std::pair<std::string, int>::first);
    if (known == mCounts.end()) known = mCounts.emplace(known, id, 0);
    known->second += count;
}

// Entries are "itm_11", or with their count "itm_11@3".
void Loot::SummaryReward(const engine::Json& reward) {
    for (const std::string_view key : {"ListItemID", "ListCharacterID", "GraduatedItem"}) {
        const std::string list = engine::Get<std::string>(reward, key);
        for (const std::string_view entry : engine::Split(list, '|')) {
            const std::vector<std::string_view> parts = engine::Split(entry, '@');
            // A count that does not parse as uint16_t becomes 0, and the entry is dropped below.
            // "itm_11@3|itm_12|itm_13@x" adds 3 of itm_11, 1 of itm_12 and nothing for itm_13.
            const int count = parts.size() == 2 ? engine::ParseNumber<uint16_t>(parts[1]).value_or(0) : 1;
            if (!entry.empty() && count > 0) Add(parts.front(), count);
        }
    }
}

void Loot::AddCurrency(const engine::Json& reward, std::string_view name) {
    const int amount = engine::Get<int>(reward, name);
    // An amount of zero or less gets no cell.
    if (amount > 0) mCurrencies.emplace_back(name, amount);
}

void Loot::Show(SceneObject* grid, std::string_view sought) {
    mGrid = grid;
    for (const auto& [id, count] : mCounts) AddRewardItem(id, count, id == sought);
    for (const auto& [name, amount] : mCurrencies)
        TakeCell(RewardEntry::OfCurrency(name, amount).picture, amount);
    // The exchange empties the profile's own list, so a new gem is shown once and not again by the
    // next Show.
    for (const std::string& gemID : std::exchange(Me().ListNewGemID(), {})) AddRewardGem(gemID);
}

void Loot::Clear() {
    mCounts.clear();
    mCurrencies.clear();
    for (const auto& cell : std::exchange(mCells, {})) CPoolerManager::Instance()->ReturnUx(cell);
}

void Loot::AddRewardItem(const std::string& id, int count, bool isSought) {
    // Heroes and items share mCounts, so the hero table is asked first; what it does not know goes
    // on as a gem or an item.
    if (const auto hero = CDataManager::Instance()->GetCharacterInfo(id)) {
        const auto portrait = Need<CUxButtonCharacter>(TakeCell("SampleHeroV2"), "");
        portrait->Init();
        return portrait->SetInfo(hero);
    }
    // Each gem is one of a kind, and gets a cell of its own.
    if (ZCore::ZTextHelper::Contains(id, "gem")) return;
    const auto item = CDataManager::Instance()->GetItemInfo(id);
    if (!item) return;

    SceneObject* cell = TakeCell(item->Avatar(), count);
    Need<engine::Animator>(cell, "")->Play(isSought ? "FXVornRewardItemOk_01" : "FXVornRewardItemPunch");
    if (isSought) CUserCache::SetIDItemFind("");
}

void Loot::AddRewardGem(const std::string& gemID) {
    // The cast gives null both for an ID without an item and for an item that is not a gem, and
    // either is skipped.
    const auto gem = std::dynamic_pointer_cast<ZGem>(Me().GetItem(gemID));
    if (!gem || !gem->Info()) return;
    SceneObject* cell = TakeCell("RewardGem");
    Need<Image>(cell, "")->SetSprite(CGemSmall::RarityFrame(*gem));
    Need<Image>(cell, "Gem")->SetSprite(gem->Info()->Avatar());
    Need<Label>(cell, "Value")->SetText("1");
}

SceneObject* Loot::TakeCell(engine::Sprite* picture, int count) {
    SceneObject* cell = TakeCell("RewardItem");
    Need<Image>(cell, "")->SetSprite(picture);
    Need<Label>(cell, "Value")->SetText(engine::ToText(count));
    return cell;
}

SceneObject* Loot::TakeCell(std::string_view name) {
    // Every cell is taken here, items and currencies through the overload above, so that mCells
    // holds all that Clear must return. It relies on Show having set mGrid.
    SceneObject* cell = CPoolerManager::Instance()->UseUx(name);
    if (cell) cell->SetParent(mGrid.Get());
    mCells.emplace_back(cell);
    return cell;
}
