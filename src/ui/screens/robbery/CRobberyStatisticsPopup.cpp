/*
 * Adds up what the player lost in robberies since a given time and lists it. SetData walks the
 * history held in the player's robbery record, gathers gold and items into Losses, and turns these
 * into reward cells, gold first.
 */
#include "ui/screens/robbery/CRobberyStatisticsPopup.h"

#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "session/ZTimeManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/lists/CUxScrollView.h"

namespace {

struct Losses {
    int gold = 0;
    std::vector<std::shared_ptr<ZItem>> items;  // each once, in the order in which they went

    void Add(const ZReward& taken) {
        gold += taken.Gold;
        // Each entry of the list counts as one piece. A, B, A gives two items, A and B, with A
        // added to twice.
        for (const auto& unit : taken.ListItemInfo) CountOf(unit->_ID).Add(1);
    }

    ZItem& CountOf(const std::string& itemID) {
        const auto known = std::ranges::find(items, itemID, [](const auto& item) { return item->_ID; });
        // The reference points to the ZItem on the heap, not into the vector, so later growth of
        // the vector doesn't invalidate it.
        return known != items.end() ? **known : *items.emplace_back(std::make_shared<ZItem>(itemID));
    }
};

Losses LossesSince(int64_t since) {
    Losses losses;
    for (const auto& battle : Me().Robbery().ListHistory) {
        // The limit itself is included, so the battle whose Time CRobberyHistoryPanel::ShowLosses
        // passes in is counted, too.
        if (battle->IsLoseItem() && battle->Time >= since && battle->RewardData)
            losses.Add(*battle->RewardData);
    }
    return losses;
}

}  // namespace

void CRobberyStatisticsPopup::SetData(int64_t since) {
    // The converted time serves the "time ago" text alone. LossesSince compares the unconverted
    // value with the battle times.
    const int64_t time = ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(since);
    SetText("Panel//Time", CLanguageManager::LoadKey("_rob_txtStatisticalDamageFromTime",
                                                     ZTimeManager::GetStringTimeAgo(time), ""));
    const Losses losses = LossesSince(since);
    std::vector<RewardEntry> entries;
    if (losses.gold > 0) entries.push_back(RewardEntry::OfCurrency("Gold", losses.gold));
    for (const auto& item : losses.items) {
        // An item without info has nothing to draw and is skipped.
        if (const auto info = item->Info()) entries.push_back(RewardEntry::Of(*info, item->Quantity));
    }
    Need<CUxScrollView>("Panel//Items")
        ->Fill<CUxSampleReward>(this, std::move(entries),
                                [](CUxSampleReward& cell, const RewardEntry& entry) {
                                    cell.SetData(entry.picture, entry.amount, entry.expires);
                                });
}
