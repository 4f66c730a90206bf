#include "ui/screens/inventory/CInventoryPanel.h"

#include "battle/skills/CAutoCastCompoment.h"
#include "data/CUserCache.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/inventory/CGetItem.h"
#include "ui/screens/inventory/CInventoryLeftPanel.h"
#include "ui/screens/inventory/CInventoryMainPanel.h"
#include "ui/screens/inventory/CInventoryRightPanel.h"

namespace {

using VORN::EItemType;

// In the order of the boards.
constexpr EItemType ListedTypes[] = {
    EItemType::consumable_item, EItemType::equipable_item, EItemType::soulstone, EItemType::gem,
    EItemType::tablet,          EItemType::recipe_item,    EItemType::gift_box,  EItemType::all,
};

}  // namespace

CInventoryPanel::CInventoryPanel() = default;
CInventoryPanel::~CInventoryPanel() = default;

void CInventoryPanel::OnInit() {
    mLeftPanel = std::make_unique<CInventoryLeftPanel>(Need("LeftBar"), EInventoryBoardType::Equipable);
    mLeftPanel->OnRequestChangeBoard.Add(this, &CInventoryPanel::OnRequestFilter);
    mMainPanel = std::make_unique<CInventoryMainPanel>(*this);
}

void CInventoryPanel::OnEnter() {
    using enum CHUDPanel::Part;
    m_pAutoCastComponent = std::make_shared<CAutoCastCompoment>();
    mLeftPanel->OnEnter();
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond});
}

void CInventoryPanel::OnUpdateUx(float) { m_pAutoCastComponent->LateUpdate(); }

bool CInventoryPanel::OnInvisible() {
    mMainPanel->OnInvisible();
    return true;
}

void CInventoryPanel::OnBack() {
    CGetItem& guide = mMainPanel->InventoryRightPanel().GetItemPanel();
    guide.IsShown() ? guide.OnClickBack() : CUxManager::Instance()->GoBack();
}

void CInventoryPanel::OnRequestFilter(EInventoryBoardType filterType) {
    CUserCache::MemCache_InventoryBoardType = filterType;
    mMainPanel->RefreshGridView(ListedTypes[static_cast<size_t>(filterType)], false);
}
