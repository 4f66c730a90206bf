/*
 * Fills a popup with the icon, name and finding hint of an item.
 */
#include "ui/screens/inventory/CItemFindInfoPopup.h"

#include "data/CLanguageManager.h"
#include "model/items/ZItemInfo.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/ItemViews.h"

void CItemFindInfoPopup::OnInit() { CloseWith({"layerImage", "//BackBtn"}); }

void CItemFindInfoPopup::SetItemInfo(const ZItemInfo& info) {
    ItemViews::ShowIcon(Need("//ItemAvatar"), info._ID);
    SetText("//ItemName", info.Name());
    // Holds a text key, not the text itself; an empty one is replaced by a general message.
    const std::string_view key = info.ItemFindInfo;
    SetText("//ItemFindInfoText", CLanguageManager::LoadKey(key.empty() ? "_main_txtNoInformation" : key));
}
