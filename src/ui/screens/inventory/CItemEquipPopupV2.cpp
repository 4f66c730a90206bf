/*
 * Shows the item that CUserCache names for the chosen hero's slot and offers what fits its state:
 * equip it, look for it, or just close. OnEnter fills the view through SetItemInfo, which hands
 * stock and worn state to CheckItemCondition to pick the buttons. Equipping is left to the board's
 * callback, and finding to GetItemPanel, which works beside this popup after StepAside. The tap
 * handlers share the mItemInfo that SetItemInfo loads, so they must cope with it being null.
 */
#include "ui/screens/inventory/CItemEquipPopupV2.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/scene/Animator.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;

namespace {

// Played by OnExit and waited for by OnInvisible, so both must name the same state.
constexpr std::string_view SlideOut = "ItemPopupPanelSlideOut";

// From 0; the hero counts his slots from 1.
int GetItemEquipIndex() { return CUserCache::MemCache_HeroSelectionEquipIndex; }

// In the tutorial the checkpoint is saved at each call, but the report goes out only while the
// player's current step is this one.
void TellTutorialOfFirstItem() {
    constexpr std::string_view Step = "02005_EquipFirstItem";
    if (!Me().IsTutorial()) return;
    Lobby::SaveTutorialCheckPoint("equipFirstItem");
    if (Me().Tutorial() == CTutorialManager::GetTutorialCode(Step))
        CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport(Step);
}

}  // namespace

const std::string& CItemEquipPopupV2::GetItemEquipID() {
    return CUserCache::MemCache_HeroSelectionEquipItemID;
}

void CItemEquipPopupV2::OnInit() {
    const auto close = [this] { HidePopup(false); };
    OnTap("layerImage", close);
    ItemCancelEquipBtn = OnTap("//ItemEquipConfirm/CancelBtn", close);
    ItemConfirmBtn = OnTap("//ItemEquipConfirm/ConfirmBtn", close);
    ItemEquipBtn = OnTap("//ItemEquipConfirm/EquipBtn", &CItemEquipPopupV2::OnClickEquipItem);
    ItemFindBtn = OnTap("//ItemEquipConfirm/FindBtn", &CItemEquipPopupV2::OnClickFindItem);
    GetItemPanel.SetItemEquipPopup(this);
}

void CItemEquipPopupV2::OnEnter() {
    SetItemInfo();
    SetInFront(true);
    Rest();
    Play("ItemPopupPanelSlideIn");
    const bool canBeFound = mItemInfo && ItemViews::IsItemFindingInfoAvailable(*mItemInfo);
    ItemFindBtn->SetGray(!canBeFound);
    if (!canBeFound) return CUserCache::SetDoShowGetItemFlow(0);
    // CItemFindV2 sets the flag to 1 when it leads to a node, so on the next entry the guide opens
    // by itself.
    if (CUserCache::GetDoShowGetItemFlow() == 1) OnClickFindItem();
    Lobby::TellTutorial(*this, "visible");
}

void CItemEquipPopupV2::OnExit() {
    Lobby::TellTutorial(*this, "invisible");
    GetItemPanel.HideGetItemPanel();
    Play(SlideOut);
}

// Without animation the popup may vanish at once; otherwise it waits for the slide started in
// OnExit.
bool CItemEquipPopupV2::OnInvisible() { return !isAnim || engine::IsAnimationDone(ParentPanel, SlideOut); }

void CItemEquipPopupV2::OnBack() { GetItemPanel.IsShown() ? GetItemPanel.OnClickBack() : HidePopup(false); }

void CItemEquipPopupV2::HidePopup(bool withAnimation) {
    // Set before Close, since OnInvisible reads it to decide whether to wait.
    isAnim = withAnimation;
    Close();
}

void CItemEquipPopupV2::SetItemInfo() {
    mItemInfo = CDataManager::Instance()->GetItemInfo(GetItemEquipID());
    const std::shared_ptr<ZCharacter> character = GetChosenChar();
    if (!mItemInfo || !character) return;
    const int slot = GetItemEquipIndex() + 1;
    const bool isSoulStone = mItemInfo->Type == VORN::EItemType::soulstone;
    // A negative star counts as 0, and for a soul stone the slot is not asked.
    const int star = isSoulStone ? 0 : std::max(character->GetStarOfItem(slot), 0);
    const int level = mItemInfo->RequiredLevel;

    ItemViews::ShowIcon(Need("//IconImage"), mItemInfo->_ID);
    SetText("//Item'sname", mItemInfo->Name());
    SetText("//ItemDescription", ItemViews::Describe(*mItemInfo, star));
    SetText("//Required", character->Level() < level ? LoadKey("_main_txtRequiredHeroLv", level) : "");
    CheckItemCondition(ItemViews::Owned(mItemInfo->_ID), isSoulStone,
                       !isSoulStone && character->CheckItemEquipped(slot));
}

// A worn item leaves just the confirm button. Otherwise cancel stands beside find or equip: with 2
// in stock it is equip, with 0 find, and a soul stone gets find whatever the stock.
void CItemEquipPopupV2::CheckItemCondition(int quantity, bool isSoulStone, bool isWorn) {
    const bool isWanted = isSoulStone || quantity < 1;
    ItemConfirmBtn.Show(isWorn);
    ItemCancelEquipBtn.Show(!isWorn);
    ItemFindBtn.Show(!isWorn && isWanted);
    ItemEquipBtn.Show(!isWorn && !isWanted);
    Need("//Worn").Show(isWorn);
    Need("//Stock").Show(!isWorn);
    SetText("//Stock/Amount", engine::ToText(quantity));
}

void CItemEquipPopupV2::OnItemsChange() {
    SetItemInfo();
    // The slot states are brought up to date before the board redraws its slots.
    if (const auto character = GetChosenChar()) character->UpdateItemSlotStatus();
    ItemEquipBoard.RefreshSlotsItem();
}

void CItemEquipPopupV2::StepAside() {
    SetInFront(false);
    Play("ItemPopupPanel_slide_left");
}

void CItemEquipPopupV2::ComeBack() {
    SetInFront(true);
    Rest();
    Play("ItemPopupPanel_slide_left_to_center");
}

// The page in front brings a dim layer of its own.
void CItemEquipPopupV2::SetInFront(bool isInFront) {
    Need("layerImage").Show(isInFront);
    for (const auto& button : {ItemEquipBtn, ItemCancelEquipBtn, ItemConfirmBtn, ItemFindBtn}) {
        button->SetInteractable(isInFront);
    }
}

void CItemEquipPopupV2::Play(std::string_view state) const { Need<engine::Animator>("")->Play(state); }

void CItemEquipPopupV2::OnClickEquipItem() {
    // Closes first, so the popup goes away even when the hero's level is refused below.
    HidePopup(false);
    const std::shared_ptr<ZCharacter> character = GetChosenChar();
    if (!mItemInfo || !character) return;
    if (character->Level() < mItemInfo->RequiredLevel) {
        return Dialogs::Refuse("_main_titleActionNotEnoughLevel",
                               LoadKey("_main_contentActionNotEnoughLevel", mItemInfo->RequiredLevel));
    }
    // Asked before Equip, which could change the answer. The tutorial hears just of an owned item
    // going into a slot where it is not yet worn.
    const bool isWorn = character->CheckItemEquipped(GetItemEquipIndex() + 1);
    if (!isWorn && ItemViews::Owned(mItemInfo->_ID) > 0) TellTutorialOfFirstItem();
    ItemEquipBoard.Equip(GetItemEquipIndex());
}

void CItemEquipPopupV2::OnClickFindItem() {
    // OnEnter merely greys the find button, so the check is made again here and a tap gets a
    // message instead of the guide.
    if (!mItemInfo || !ItemViews::IsItemFindingInfoAvailable(*mItemInfo))
        return ItemViews::TellNoInformation();
    StepAside();
    GetItemPanel.OnEnter(mItemInfo->_ID);
}
