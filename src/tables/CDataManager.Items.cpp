/*
 * Finds item, reward and shop rows by key, and loads the gem, recipe and hero training tables. The
 * rows come from the manager's own tables. The gem, recipe and training data live in singletons of
 * their own types instead: each loader has LoadShared fill one from its table file, and nothing is
 * returned.
 */
#include "tables/CDataManager.h"

#include "model/gems/GemTables.h"
#include "model/items/ZItemInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/training/TrainingTables.h"

namespace {

// None unless the text is the number's own: "7", not "07".
std::optional<int> PlainNumber(std::string_view text) {
    // The number is written back as text and compared with the input. Leading zeros are lost on
    // the way, so such text no longer matches.
    const std::optional<int> number = engine::ParseNumber<int>(text);
    return number && engine::ToText(*number) == text ? number : std::nullopt;
}

template <class SharedTable>
void LoadShared(const TableFile& file) {
    const engine::SharedJson list = file.Fetch();
    // Without data the singleton keeps what it held before.
    if (!list) return;
    if (!engine::IsList(*list)) file.Report("not a list");
    // Loading can yield several errors, and each one gets its own report.
    for (const engine::ParseError& error : SharedTable::Instance()->LoadJSON(*list)) file.Report(error.text);
}

}  // namespace

std::shared_ptr<ZItemInfo> CDataManager::GetItemInfo(std::string_view itemID) {
    return ListItemInfo.Find(&ZItemInfo::_ID, itemID);
}

std::shared_ptr<ZItemStarInfo> CDataManager::GetItemStarInfo(std::string_view itemID) {
    return ListItemStarInfo.Find(&ZItemStarInfo::ItemID, itemID);
}

std::shared_ptr<ZRewardInfo> CDataManager::GetRewardInfo(int rewardID) {
    return ListRewardInfo.Find(&ZRewardInfo::_ID, rewardID);
}

Rows<ZShopItemInfo> CDataManager::GetShopItemByShopCatalog(std::string_view catalog) {
    return ListShopItemInfo.Filter([catalog](const ZShopItemInfo& offer) { return offer.Cat == catalog; });
}

std::shared_ptr<ZShopItemInfo> CDataManager::GetShopItemByID(std::string_view id) {
    // The key arrives as text but is compared as a number. Text that is not a plain number becomes
    // an empty optional, which equals no number, so the lookup finds nothing.
    return ListShopItemInfo.Find(&ZShopItemInfo::_ID, PlainNumber(id));
}

std::shared_ptr<ZShopItemInfo> CDataManager::GetShopItemByRewardID(std::string_view rewardID) {
    return ListShopItemInfo.Find(&ZShopItemInfo::RewardID, PlainNumber(rewardID));
}

std::shared_ptr<ZShopPackInfo> CDataManager::GetShopPackageByID(std::string_view id) {
    return ListShopPack.Find(&ZShopPackInfo::ID, id);
}

// In each of these loaders the type argument picks the singleton to fill, and the first string
// names the table file.
void CDataManager::LoadGemRare() { LoadShared<ZGemRare>({"GemRare", "LoadGemRare"}); }
void CDataManager::LoadGemOffsetRate() { LoadShared<ZGemOffsetRate>({"GemOffsetRate", "LoadGemOffsetRate"}); }
void CDataManager::LoadGemLevelUp() { LoadShared<ZGemLevelUp>({"GemLevelUp", "LoadGemLevelUp"}); }
void CDataManager::LoadRecipeInfo() { LoadShared<ZRecipeInfo>({"RecipeInfo", "LoadRecipeInfo"}); }

void CDataManager::LoadHeroTraining_Level() {
    LoadShared<ZHeroTraining_Level>({"HeroTrainingLevel", "LoadHeroTraining_Level"});
}

void CDataManager::LoadHeroTraining_General() {
    // The file name carries a suffix that the type name lacks, as it does for the attributes
    // below.
    LoadShared<ZHeroTraining_General>({"HeroTrainingGeneral_V3", "LoadHeroTraining_General"});
}

void CDataManager::LoadHeroTraining_Attributes() {
    LoadShared<ZHeroTraining_Attributes>({"HeroTrainingAttributes_V3", "LoadHeroTraining_Attributes"});
}
