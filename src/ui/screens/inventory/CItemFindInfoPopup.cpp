#include "ui/screens/inventory/CItemFindInfoPopup.h"

#include "data/CLanguageManager.h"
#include "model/items/ZItemInfo.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/inventory/Goods.h"

void CItemFindInfoPopup::OnInit() {
    OnTap("layerImage", &CItemFindInfoPopup::Close);
    OnTap("//BackBtn", &CItemFindInfoPopup::Close);
}

void CItemFindInfoPopup::SetItemInfo(const ZItemInfo& info) {
    Goods::ShowIcon(Need("//ItemAvatar"), info._ID);
    Goods::SetText(ParentPanel, "//ItemName", info.Name());
    const std::string_view key = info.ItemFindInfo;
    Goods::SetText(ParentPanel, "//ItemFindInfoText",
                   CLanguageManager::LoadKey(key.empty() ? "_main_txtNoInformation" : key));
}
