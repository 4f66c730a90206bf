/*
 * Shows the chosen character's item slots, experience and soul bar, and puts items on.
 * RefreshSlotsItem is the full redraw: Refresh loads pictures and bars, ShowEvolutions the steps,
 * and UpdateSlotStatus the state of each slot. Equipping runs Wear for one slot or for all and
 * then FinishEquipping once, which floats the gains summed in mAttribute and empties it. Wear
 * changes the hero and the inventory at once and adds an action for the server. The item popup
 * learns its slot and item through CUserCache.
 */
#include "ui/screens/heroes/boards/CHeroInfoEquipBoard.h"

#include "battle/entities/EEntityDataFields.h"
#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/CHeroInfoRightPanel.h"
#include "ui/screens/inventory/CInventoryUseExpPopup.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using enum ZCharacter::EItemSlotStatus;

namespace {

constexpr engine::Color NotWorn = engine::Color::Hex(0x606060);

// Takes the item from the inventory, or else its materials; their crafting is queued.
void TakeOrCraft(ZUserProfile& player, const std::string& itemID) {
    // One owned copy is enough. With none, the materials go instead, and the item itself isn't
    // added to the inventory in between.
    const bool isOwned = player.GetQuantityItem(itemID) > 0;
    for (const std::string& used : isOwned ? std::vector{itemID} : player.GetItemsRecipeID(itemID, 1)) {
        player.RemoveItem(used);
    }
}

}  // namespace

void CHeroInfoEquipBoard::OnInit() {
    for (int index = 0; index < ZCharacter::ItemSlotCount; ++index) {
        OnTap(engine::Need<CUxButton>(Slot(index), ""), [this, index] { OnClickItem(index); });
    }
    OnTap("//EquipAll", &CHeroInfoEquipBoard::OnClickEquipAll);
    OnTap("//ExpBar//Add", &CHeroInfoEquipBoard::OnClickAddExp);
    OnTap("//SoulBar//Add", &CHeroInfoEquipBoard::OnClickAddSoul);
    InitEvolutions();
}

void CHeroInfoEquipBoard::OnEnter() {
    // Puts effects that still run for an earlier step to rest before the present character is
    // drawn.
    StopCelebrating();
    // What an answer has changed behind another screen's back is taken into account.
    GetChosenChar()->UpdateItemSlotStatus();
    GetChosenChar()->CheckCanNoti();
    RefreshSlotsItem();
    Lobby::TellTutorial(Screen(), "tabEquip");
    // The player is back from looking for an item.
    if (CUserCache::GetDoShowGetItemFlow() == 1) OpenItemPopup();
}

void CHeroInfoEquipBoard::OnInvisible() {
    StopCelebrating();
    // An effect left visible would come back with the board when it is shown again.
    for (int index = 0; index < ZCharacter::ItemSlotCount; ++index) SlotEffect(index).Hide();
}

engine::Bound<> CHeroInfoEquipBoard::Slot(int index) const {
    return Need("//Items/Item_" + engine::ToText(index));
}

engine::Bound<> CHeroInfoEquipBoard::SlotEffect(int index) const {
    return engine::Need(Slot(index), "FX_UI_HeroInfo_Item");
}

void CHeroInfoEquipBoard::RefreshSlotsItem() {
    const auto character = GetChosenChar();
    if (!character) return;
    Refresh();
    ShowEvolutions(*character);

    // The list is empty for a pet and for a grade without a full set of items; the lock then takes
    // the place of the slots.
    const bool hasSlots = !GetCurrentGradeItemList().empty();
    bool canEquip = false;
    for (int index = 0; hasSlots && index < ZCharacter::ItemSlotCount; ++index) {
        // The |= calls UpdateSlotStatus for each slot, which is needed because that also draws it;
        // a short-circuiting || would leave the slots after the first hit undrawn.
        canEquip |= UpdateSlotStatus(*character, index) == CanEquip;
    }
    Need("//Items").Show(hasSlots);
    Need("//Lock").Show(!hasSlots);
    SetText("//Lock//Text", LoadKey(character->IsPet() ? "_ch_txtPetsWearNothing" : "_ch_txtNoMoreItems"));
    Need("//EquipAll").Show(canEquip);
    // With slots but nothing to put on, the disabled button shows; without slots, neither does.
    Need("//EquipAllDis").Show(hasSlots && !canEquip);
}

// The light redraw, without slot states and step buttons. OpenItemPopup also leaves it in the
// cache for others to call.
void CHeroInfoEquipBoard::Refresh() {
    const auto character = GetChosenChar();
    if (!character) return;
    _LoadGrade();
    _LoadStar(*character);
    _LoadExp(*character);
}

ZCharacter::EItemSlotStatus CHeroInfoEquipBoard::UpdateSlotStatus(const ZCharacter& hero, int index) {
    // Worn items count from 1, statuses and widgets from 0: index 0 asks for item 1. A worn slot
    // ignores its stored status.
    const bool isWorn = hero.CheckItemEquipped(index + 1);
    const ZCharacter::EItemSlotStatus status = isWorn ? Equiped : hero.GetItemSlotStatus(index);
    const auto picture = engine::Need<engine::Image>(Slot(index), "Picture");
    picture->material = CUxAssetManager::GrayIf(!isWorn);
    picture->color = isWorn ? engine::Color() : NotWorn;
    engine::Need(Slot(index), "OK").Show(status == CanEquip);
    engine::Need(Slot(index), "NeedupLV").Show(status == NeedLevelUp);
    return status;
}

void CHeroInfoEquipBoard::_LoadGrade() {
    int index = 0;
    for (const std::string& itemID : GetCurrentGradeItemList()) {
        // The index moves on even if no icon is found, so the later pictures stay with their own
        // items.
        const auto picture = engine::Need<engine::Image>(Slot(index++), "Picture");
        if (engine::Sprite* icon = CUxAssetManager::LoadItemIcon(itemID)) picture->SetSprite(icon);
    }
}

void CHeroInfoEquipBoard::_LoadExp(const ZCharacter& character) {
    // Without a row for the level the requirement is shown as 0.
    const int required = character.LevelInfo() ? character.LevelInfo()->RequiredExp : 0;
    Need<engine::Slider>("//SliderExpBar")->SetValue(Fraction(character.Exp(), required, 1));
    SetText("//ExpBar//Text", engine::Format("{0} / {1}", character.Exp(), required));
}

void CHeroInfoEquipBoard::OnClickItem(int index) {
    const std::span<const std::string> items = GetCurrentGradeItemList();
    // With no list for this grade, a tap does nothing and the cache keeps its values.
    if (index >= std::ssize(items)) return;
    // OpenItemPopup passes on neither slot nor item, so both must be in the cache before it is
    // called.
    CUserCache::MemCache_HeroSelectionEquipIndex = index;
    CUserCache::MemCache_HeroSelectionEquipItemID = items[static_cast<size_t>(index)];
    OpenItemPopup();
}

void CHeroInfoEquipBoard::OpenItemPopup() {
    // A popup that is still open makes way for the new one; one already closing is left to finish.
    if (mItemEquipPopup && !mItemEquipPopup->IsClosing()) mItemEquipPopup->HidePopup(true);
    const auto popup = ShowPopup<CItemEquipPopupV2>("ItemEquipPopupV2");
    if (!popup) return;
    // The popup gets two ways back: Equip to put the item on, and RefreshSlotsItem to redraw the
    // whole board.
    popup->ItemEquipBoard = {{this, &CHeroInfoEquipBoard::Equip},
                             {this, &CHeroInfoEquipBoard::RefreshSlotsItem}};
    mItemEquipPopup = popup;
    CUserCache::MemCache_RefreshEquipBoard = {this, &CHeroInfoEquipBoard::Refresh};
}

void CHeroInfoEquipBoard::OnClickAddExp() {
    const auto popup = ShowPopup<CInventoryUseExpPopup>("UseExp");
    if (!popup) return;
    popup->mAutoCastComponent = Screen().m_pAutoCastComponent;
    // Board and figure are redrawn when the popup closes, not with each use of an item inside it.
    popup->OnPopupClose.Add(this, [this] {
        RefreshMarksAndSlots();
        Screen().RightPanel()._Refresh(false);
    });
}

void CHeroInfoEquipBoard::RefreshMarksAndSlots() {
    // The notices are renewed before drawing, because ShowEvolutions reads them from the
    // character.
    Me().ForeUpdateHeroNotification();
    RefreshSlotsItem();
}

void CHeroInfoEquipBoard::OnClickAddSoul() {
    const auto stones = GetChosenChar()->SoulStone();
    // Missing stones, a missing definition and an empty list of drop locations all get the same
    // refusal.
    if (!stones || !stones->Info() || stones->Info()->ListDropLocation.empty()) {
        return Dialogs::Refuse("_main_txtFindSoulStone", LoadKey("_main_txtNoSoulStoneInfo"));
    }
    CUserCache::MemCache_HeroSelectionEquipItemID = stones->_ID;
    OpenItemPopup();
}

void CHeroInfoEquipBoard::OnClickEquipAll() {
    Dialogs::AskYesNo("_ch_titleEquipAll", LoadKey("_ch_contentConfirmEquipAll"),
                      {this, &CHeroInfoEquipBoard::OnClickYesEquipAll});
}

void CHeroInfoEquipBoard::OnClickYesEquipAll() {
    // Wear skips the slots that can't be filled, so all indexes may be passed. Sound, floating
    // gains and redraw follow once for the whole set.
    for (int index = 0; index < ZCharacter::ItemSlotCount; ++index) Wear(index);
    FinishEquipping();
}

void CHeroInfoEquipBoard::Equip(int index) {
    Wear(index);
    FinishEquipping();
}

void CHeroInfoEquipBoard::Wear(int index) {
    const std::span<const std::string> items = GetCurrentGradeItemList();
    // Equip hands on the index it is called with unchecked, so both ends are tested here.
    if (index < 0 || index >= std::ssize(items)) return;
    ZCharacter& hero = *GetChosenChar();
    // Earlier slots may have used up what this one needs.
    hero.UpdateItemSlotStatus();
    if (hero.GetItemSlotStatus(index) != CanEquip) return;

    const auto item = CDataManager::Instance()->GetItemInfo(items[static_cast<size_t>(index)]);
    if (item->Attributes()) _UpdateAttribute(hero, *item->Attributes());
    hero.EquipItem(index + 1);
    // Taken away at once, so that the next slot is judged by what is left. If two slots want the
    // same item and one copy is owned, the first takes it and the second must do with the
    // remaining materials.
    TakeOrCraft(Me(), item->_ID);
    // The server gets the index counted from 1, the same number as EquipItem.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::CharacterEquipItem,
                                          {{"heroID", hero._ID()}, {"itemIndex", index + 1}});
    Restart(SlotEffect(index));
}

void CHeroInfoEquipBoard::_UpdateAttribute(ZCharacter& hero, const StatBonus& attributes) {
    for (const auto& [name, amount] : attributes) {
        const auto field = engine::ParseEnum<VORN::EEntityDataFields>(name);
        // A name that is no known field, or an amount of 0, changes neither the hero nor the sums.
        if (!field || amount == 0) continue;
        hero.AdditionalData().UpdateAttribute(*field, amount);
        // Adds up over several slots: items with 10 and 15 of the same stat float as one gain of
        // 25.
        mAttribute[name] += amount;
    }
}

void CHeroInfoEquipBoard::FinishEquipping() {
    // Without any gain there is no sound, as when no slot could be filled.
    if (!mAttribute.empty()) PlayUiSound("sfx_equip");
    // The exchange empties the sums, or the next item would float these gains again.
    Screen().FloatGains(std::exchange(mAttribute, {}));
    RefreshMarksAndSlots();
}
