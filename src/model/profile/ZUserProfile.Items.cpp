/*
 * Answers what the profile owns, changes it, and works out crafting. The inventory is spread over
 * three lists, which GetItem searches in an order that depends on the ID's prefix. CraftingPlan
 * walks a recipe tree against the owned quantities without changing them: CheckEnoughItemRecipe
 * wants only its verdict, while GetItemsRecipeID also queues one online action for each crafted
 * unit and hands back the owned units to use up.
 */
#include "model/profile/ZUserProfile.h"

#include "core/ZTextHelper.h"
#include "model/FindByID.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using ZCore::ZTextHelper::Contains;

using Items = ZUserProfile::Items;

namespace {

std::shared_ptr<ZItem> FindIn(std::initializer_list<const Items*> lists, std::string_view itemID) {
    for (const Items* list : lists) {
        if (auto item = FindByID(*list, itemID)) return item;
    }
    return nullptr;
}

bool IsGemOrTablet(std::string_view itemID) {
    return Contains(itemID, "gem") || Contains(itemID, "tab") || Contains(itemID, "rcp");
}

// What crafting an item takes from an inventory, and what has to be crafted on the way. Each owned unit
// serves once, however many recipes want it.
class CraftingPlan {
public:
    // The whole tree is walked here, so the plan is final once it exists. If isEnough is false,
    // used and crafted hold only what was gathered before the failure.
    CraftingPlan(const ZUserProfile& owner, std::string_view itemID, int quantity) : mOwner(owner) {
        Craft(itemID, quantity, 0);
    }

    bool isEnough = true;
    // An ID for each unit. Materials come before what is made of them.
    std::vector<std::string> used, crafted;

private:
    // No sound recipe comes near these; one that needs itself does.
    static constexpr int DeepestRecipe = 16;
    // One budget for the whole plan, drawn on by Craft and Take alike, so used and crafted
    // together never hold more IDs than this. DeepestRecipe limits only the depth, not the
    // breadth.
    static constexpr int64_t MostUnits = 10'000;

    // Crafts the full quantity without looking for owned units of the item itself; for a material,
    // the caller has already tried Take.
    void Craft(std::string_view itemID, int64_t quantity, int depth) {
        const auto row = CDataManager::Instance()->GetItemInfo(itemID);
        if (!row || row->Recipe.empty() || depth > DeepestRecipe || !Allow(quantity)) {
            isEnough = false;
            return;
        }
        for (const auto& [material, count] : row->Recipe) {
            const int64_t needed = count * quantity;
            // With 3 owned, a recipe that wants 2 for each unit and 2 units to craft, needed is 4,
            // Take gives 3, and the missing 1 is crafted one level deeper.
            const int64_t missing = needed - Take(material, needed);
            if (missing > 0) Craft(material, missing, depth + 1);
            if (!isEnough) return;
        }
        crafted.insert(crafted.end(), static_cast<size_t>(quantity), std::string(itemID));
    }

    // As many as are needed and left.
    int64_t Take(const std::string& material, int64_t needed) {
        // Units already in used are spoken for: of 5 owned with 3 in used, 2 are left, so a need
        // of 4 takes 2.
        const int64_t left = mOwner.GetQuantityItem(material) - std::ranges::count(used, material);
        const int64_t taken = std::min(needed, left);
        // When the budget is too small, the 0 makes all of needed count as missing. That is at
        // least the refused amount, so the Craft that follows fails as well and isEnough becomes
        // false.
        if (!Allow(taken)) return 0;
        used.insert(used.end(), static_cast<size_t>(taken), material);
        return taken;
    }

    bool Allow(int64_t units) {
        if (units < 0 || units > mUnitsLeft) return false;
        mUnitsLeft -= units;
        return true;
    }

    const ZUserProfile& mOwner;
    int64_t mUnitsLeft = MostUnits;
};

}  // namespace

// The vector is new but its pointers lead to the profile's own items: a changed quantity shows in
// the profile, an erased element does not.
Items ZUserProfile::ListItem() const {
    Items all = mListItem;
    all.insert(all.end(), mListGem.begin(), mListGem.end());
    all.insert(all.end(), mListRecipe.begin(), mListRecipe.end());
    return all;
}

std::shared_ptr<ZItem> ZUserProfile::GetItem(std::string_view itemID) const {
    if (itemID.empty()) return nullptr;
    if (itemID.starts_with("gem")) return FindIn({&mListGem, &mListItem, &mListRecipe}, itemID);
    if (itemID.starts_with("rcp")) return FindIn({&mListRecipe, &mListItem, &mListGem}, itemID);
    return FindIn({&mListItem, &mListGem, &mListRecipe}, itemID);
}

int ZUserProfile::GetQuantityItem(std::string_view itemID) const {
    const auto item = GetItem(itemID);
    return item ? item->Quantity : 0;
}

void ZUserProfile::FilterItemByType(Items& output, VORN::EItemType type) const {
    if (type == VORN::EItemType::gem) {
        output = mListGem;
    } else if (type == VORN::EItemType::tablet) {
        output = mListRecipe;
    } else if (type == VORN::EItemType::all) {
        output = mListItem;
        output.insert(output.end(), mListGem.begin(), mListGem.end());
    } else {
        output.clear();
        for (const auto& item : mListItem) {
            if (item->Info() && item->Info()->Type == type) output.push_back(item);
        }
    }
}

int64_t ZUserProfile::GetItemExpiredTime(std::string_view id) const {
    const auto found = mExpiredItem.find(id);
    return found == mExpiredItem.end() ? -1 : found->second;
}

void ZUserProfile::AddItem(std::string_view itemID, int quantity) {
    // Matches these letters anywhere in the ID, whereas GetItem looks only at its beginning.
    if (IsGemOrTablet(itemID)) return;
    if (const auto owned = FindByID(mListItem, itemID)) {
        owned->Add(quantity);
    } else {
        mListItem.push_back(std::make_shared<ZItem>(std::string(itemID), quantity));
    }
}

void ZUserProfile::RemoveItem(std::string_view itemID) {
    // Takes off one unit and leaves the entry in its list; RemoveGem and RemoveRecipe erase the
    // entry.
    if (const auto item = GetItem(itemID)) item->Add(-1);
}

void ZUserProfile::RemoveGem(std::string_view gemID) { RemoveByID(mListGem, gemID); }

void ZUserProfile::RemoveRecipe(std::string_view rcpID) { RemoveByID(mListRecipe, rcpID); }

bool ZUserProfile::GetReadyItem(std::string_view itemID) const {
    return GetQuantityItem(itemID) > 0 || CheckEnoughItemRecipe(itemID, 1);
}

bool ZUserProfile::CheckEnoughItemRecipe(std::string_view itemID, int quantity) const {
    return CraftingPlan(*this, itemID, quantity).isEnough;
}

std::vector<std::string> ZUserProfile::GetItemsRecipeID(std::string_view itemID, int quantity) const {
    const CraftingPlan plan(*this, itemID, quantity);
    if (!plan.isEnough) return {};
    // Reached only with a complete plan, so a partly possible craft queues nothing.
    for (const std::string& item : plan.crafted) {
        ZAccount::Instance()->AddOnlineAction(EOnlineAction::CraftItem, {{"itemRecipeID", item}});
    }
    return plan.used;
}
