#include "ui/screens/inventory/ItemPage.h"

#include "engine/scene/Animator.h"
#include "engine/widgets/Label.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/inventory/Goods.h"

namespace {

constexpr size_t IconCount = 4;

}  // namespace

void ItemPage::ShowPage(std::string_view templateName, std::string_view iconName) {
    mRoot = mScreen.PopupPanel->FindChild(templateName);
    if (!mRoot) mRoot = mScreen.OnCreate(templateName);
    mRoot->MoveToLast();
    mRoot.Show();
    mIconName = iconName;
    for (size_t step = 0; step < IconCount; ++step) {
        OnTap(IconPath(step), [this, step] { OnClickTrackingIcon(step); });
    }
}

void ItemPage::HidePage() {
    for (const engine::Bound<>& button : std::exchange(mNamedButtons, {})) {
        CUxManager::Instance()->RemoveUxComponent(button);
    }
    std::exchange(mRoot, nullptr).Hide();
}

void ItemPage::Play(std::string_view state) const { Need<engine::Animator>("")->Play(state); }

void ItemPage::OnTap(std::string_view path, const std::function<void()>& action) {
    const engine::Bound<> button = mScreen.OnTap(Need<CUxButton>(path), action).Owner();
    CUxManager::Instance()->AddUxComponent(button);
    mNamedButtons.push_back(button);
}

std::string ItemPage::IconPath(size_t step) const {
    return "//ItemTrackingIcon/" + mIconName + engine::ToText(step);
}

void ItemPage::ShowTrail() const {
    const auto info = CDataManager::Instance()->GetItemInfo(ItemID());
    Need<engine::Label>("//ItemName/Text")->SetText(info ? info->Name() : "");
    const size_t shown = std::min(mTrail.size(), IconCount);
    for (size_t step = 0; step < IconCount; ++step) {
        const engine::Bound<> icon = Need(IconPath(step));
        icon.Show(step < shown);
        if (step >= shown) continue;
        Goods::ShowIcon(engine::Need(icon, "Avatar"), mTrail[step]);
        Goods::SetText(icon, "Amount", engine::ToText(Goods::Owned(mTrail[step])));
        engine::Need(icon, "Arrow").Show(step + 1 < shown);
        engine::Need(icon, "Border").Show(step + 1 == mTrail.size());
    }
}
