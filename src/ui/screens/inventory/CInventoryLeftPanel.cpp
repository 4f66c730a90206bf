#include "ui/screens/inventory/CInventoryLeftPanel.h"

#include "data/CUserCache.Account.h"
#include "engine/templates/Template.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/ItemViews.h"

CInventoryLeftPanel::CInventoryLeftPanel(engine::SceneObject* bar, EBoardType defaultBoard)
    : DefaultBoard(defaultBoard),
      mGemTabNotification(engine::Need(bar, "Gem/Notification")),
      mGiftTabNotification(engine::Need(bar, "Gift/Notification")) {
    // In the order of the boards.
    mTabs.Bind(bar, {{"Use"}, {"Equip"}, {"Stone"}, {"Gem"}, {"Recipe"}, {"RecipeItem"}, {"Gift"}},
               {this, &CInventoryLeftPanel::_RequestChangeBoard});
    engine::Need<CUxButton>(bar, "Gift")->onClick.Add(this, [this](const engine::PointerEvent*) {
        OnGiftClick();
    });
}

void CInventoryLeftPanel::OnEnter() {
    const bool isBackFromSearch = CUserCache::GetDoShowGetItemFlow() == 1;
    mTabs.Select(static_cast<int>(isBackFromSearch ? CUserCache::MemCache_InventoryBoardType : DefaultBoard));
    RefreshTabStatus();
}

void CInventoryLeftPanel::OnGiftClick() {
    CUserCache::SetDoShowGiftBoxNotification(0);
    RefreshTabStatus();
}

void CInventoryLeftPanel::RefreshTabStatus() {
    ItemViews::NoteNewGiftBoxes();
    mGiftTabNotification.Show(CUserCache::GetDoShowGiftBoxNotification() == 1);
    mGemTabNotification.Show(CUserCache::CheckHasNewGem());
}
