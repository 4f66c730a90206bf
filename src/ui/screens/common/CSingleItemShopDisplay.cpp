/*
 * Fills a view with one shop offer, described by the item it brings or else by its reward.
 */
#include "ui/screens/common/CSingleItemShopDisplay.h"

#include "model/items/ZItemInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/screens/common/ItemViews.h"

// Only the first item of the reward counts. If it has no row, the reward's own name and
// description serve, and without a reward both stay empty.
void CSingleItemShopDisplay::Show(const ZShopItemInfo& offer) const {
    const auto reward = offer.GetRewardInfo();
    const auto item = reward && !reward->ListItem.empty()
                          ? CDataManager::Instance()->GetItemInfo(reward->ListItem.front().ID)
                          : nullptr;
    SetText("Item'sname", item ? item->Name() : reward ? reward->Name() : "");
    SetText("ItemDescription", item ? ItemViews::Describe(*item) : reward ? reward->Description() : "");
    SetText("ImgItem/Amount", engine::ToText(offer.Quantity));
    ItemViews::ShowWare(Need("ImgItem"), item ? item->Avatar() : CUxAssetManager::LoadAvatar(offer.AvatarID));
}
