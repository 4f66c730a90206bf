/*
 * Shows a page of an item popup from a named template and cleans up after it. ShowPage finds or
 * creates the scene object, and HidePage empties its lists, withdraws its named buttons and lets
 * it go. The trail in mTrail runs from the first item to the present one, and ShowTrail draws it
 * as icons. ItemSubPage adds ways out, which it reports to its owner as events.
 */
#include "ui/screens/inventory/ItemPage.h"

#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "model/items/ZItemInfo.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr size_t IconCount = 4;

}  // namespace

void ItemPage::ShowPage(std::string_view templateName, std::string_view iconName) {
    // A page created earlier is used again if it is still in the popup panel.
    engine::SceneObject* page = mScreen.PopupPanel->FindChild(templateName);
    MoveTo(page ? page : mScreen.OnCreate(templateName));
    mScreen.Hold(*Owner());
    mScreen.Rest();
    Owner()->MoveToLast();
    Show();
    mIconName = iconName;
    for (size_t step = 0; step < IconCount; ++step) {
        OnNamedTap(IconPath(step), [this, step] { OnClickTrackingIcon(step); });
    }
}

void ItemPage::HidePage() {
    if (!IsShown()) return;
    // Lists and buttons are dealt with while Owner is still there; MoveTo(nullptr) gives it up at
    // the end.
    for (const engine::Ref<CUxScrollView>& list : CUxScrollView::FilledBelow(Owner())) {
        if (list) list->RemoveAllItem();
    }
    // The exchange leaves mNamedButtons empty, so the next ShowPage starts with none.
    for (const engine::Bound<>& button : std::exchange(mNamedButtons, {})) {
        CUxManager::Instance()->RemoveUxComponent(button);
    }
    Hide();
    MoveTo(nullptr);
}

void ItemPage::Play(std::string_view state) const { Need<engine::Animator>("")->Play(state); }

void ItemPage::AddNamed(const engine::Bound<>& button) {
    CUxManager::Instance()->AddUxComponent(button);
    mNamedButtons.push_back(button);
}

void ItemPage::Craft(const ZItemInfo& info, const engine::Callback<>& crafted) {
    if (!ItemViews::IsAbleToCraft(info)) return Dialogs::Refuse(LoadKey("_main_txtNotenoughresource"));
    // Takes a copy, since the answer can come after the caller's callback object is gone.
    const auto accepted = [crafted] {
        PlayUiSound("sfx_equip");
        crafted();
    };
    Send(EOnlineAction::CraftItem, {{"itemRecipeID", info._ID}}, accepted,
         [] { Dialogs::Refuse("txtError", LoadKey("_ch_txtCraftingFailed")); });
}

std::string ItemPage::IconPath(size_t step) const {
    return "//ItemTrackingIcon/" + mIconName + engine::ToText(step);
}

void ItemPage::ShowTrail() const {
    const auto info = CDataManager::Instance()->GetItemInfo(ItemID());
    SetText("//ItemName/Text", info ? info->Name() : "");
    const size_t shown = std::min(mTrail.size(), IconCount);
    for (size_t step = 0; step < IconCount; ++step) {
        const engine::Bound<> icon = Need(IconPath(step));
        icon.Show(step < shown);
        if (step >= shown) continue;
        ItemViews::ShowIcon(engine::Need(icon, "Avatar"), mTrail[step]);
        SetText(*icon, "Amount", engine::ToText(ItemViews::Owned(mTrail[step])));
        // With two entries, icon 0 gets the arrow to the next and icon 1 the border of the present
        // item; icons 2 and 3 are hidden.
        engine::Need(icon, "Arrow").Show(step + 1 < shown);
        engine::Need(icon, "Border").Show(step + 1 == mTrail.size());
    }
}

void ItemSubPage::ShowSubPage(std::string_view templateName, std::string_view iconName,
                              std::string_view backButton) {
    // Comes first, because the taps below are looked up in the page it shows.
    ShowPage(templateName, iconName);
    OnNamedTap(backButton, [this] { Leave(OnClickBack); });
    OnNamedTap("layerImage", [this] { Leave(OnClickExit); });
}

void ItemSubPage::Leave(const engine::Event<>& way) {
    // Hides before it reports, as a listener may close the whole popup or open another page.
    HidePage();
    way.Raise();
}

void ItemSubPage::OnClickTrackingIcon(size_t step) {
    if (mTrail[step] == ItemID()) return;
    HidePage();
    OnStepBack.Raise(step);
}
