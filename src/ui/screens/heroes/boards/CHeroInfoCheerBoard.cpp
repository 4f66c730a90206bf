/*
 * Shows who can cheer for the chosen character and opens the popup that fills a slot. _Refresh
 * derives each slot afresh from the character, so the board keeps no slot state between calls. A
 * tap hands the popup this board and the slot; Celebrate then redraws the board and the right
 * panel and plays the effects for the filled slot.
 */
#include "ui/screens/heroes/boards/CHeroInfoCheerBoard.h"

#include "battle/skills/CAutoCastCompoment.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "presentation/audio/ScreenSounds.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CCheerHeroPopup.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/CHeroInfoRightPanel.h"

using enum CheerSlot::Status;

namespace {

constexpr engine::Color ownerColor = engine::Color::Hex(0xFFF5E6),
                        unownerColor = engine::Color::Hex(0x7A7A7A);
constexpr std::string_view FireWork = "//FXPyrotechnicBasic_02";

std::string PathOf(int number) { return "//HeroCheer/Hero" + engine::ToText(number); }

}  // namespace

void CHeroInfoCheerBoard::OnInit() {
    for (int number = 1; number <= CheerSlot::Count; ++number) {
        // The number is captured by value, since the loop variable is gone by the time of a tap.
        OnTap(PathOf(number), [this, number] { OnButtonClick(number); });
    }
}

void CHeroInfoCheerBoard::OnEnter() {
    Lobby::SaveTutorialCheckPoint("cheer");
    _Refresh();
}

void CHeroInfoCheerBoard::SetActive(bool active) {
    // Hidden on showing as well as on hiding, so that the firework of an earlier celebration
    // doesn't return with the board.
    Need(FireWork).Hide();
    CHeroInfoBaseBoard::SetActive(active);
}

void CHeroInfoCheerBoard::_Refresh() {
    bool canEquip = false;
    for (int number = 1; number <= CheerSlot::Count; ++number) {
        const std::optional<CheerSlot> slot = CheerSlot::Of(GetChosenChar(), number);
        // A number without a slot hides its whole widget, and the loop goes on to the next.
        Need(PathOf(number)).Show(slot.has_value());
        if (slot) ShowSlot(*slot);
        canEquip |= slot && slot->CheerStatus == EnoughLv;
    }
    // One slot in EnoughLv is enough to light the tab's mark; with none it is put out, which also
    // clears it after the last such slot is filled.
    Screen().LeftPanel().SetNotiCheer(canEquip);
}

void CHeroInfoCheerBoard::ShowSlot(const CheerSlot& slot) const {
    const std::string path = PathOf(slot.cheerSlotInfo->Slot);
    const bool isEquipped = slot.CheerStatus == Equiped;
    const auto avatar = Need<engine::Image>(path + "//Avatar");
    avatar->SetSprite(slot.characterInfo->Avatar());
    // Only an equipped slot has its avatar in colour; the bonus text below follows the same rule.
    avatar->material = CUxAssetManager::GrayIf(!isEquipped);
    SetText(path + "//NameHero", slot.characterInfo->Name());
    const auto bonus = Need<engine::Label>(path + "//Attribute");
    bonus->SetText(slot.BonusLines(slot.Star(), slot.cheerHero ? "+ " : ""));
    bonus->SetColor(isEquipped ? ownerColor : unownerColor);
    Need(path + "//EnoughLv").Show(slot.CheerStatus == EnoughLv);
    Need(path + "//NotEnoughLv").Show(slot.CheerStatus == NotEnoughLv);
    Need(path + "//NotAvailable").Show(slot.CheerStatus == NotAvailable);
}

void CHeroInfoCheerBoard::OnButtonClick(int number) {
    const std::optional<CheerSlot> slot = CheerSlot::Of(GetChosenChar(), number);
    // A slot in NotEnoughLv or one already equipped still opens the popup.
    if (!slot || slot->CheerStatus == NotAvailable) return;
    const auto popup = ShowPopup<CCheerHeroPopup>("CheerHeroPopup");
    if (!popup) return;
    popup->SetCheerBoard(this);
    popup->SetCheerHeroSlot(*slot);
}

void CHeroInfoCheerBoard::Celebrate(const CheerSlot& slot) {
    constexpr int TextSize = 4;
    // Comes before both refreshes, so that they draw the character as this check leaves it.
    slot.character->CheckCanEquipCheer();
    Screen().RightPanel()._Refresh(false);
    _Refresh();
    Restart(Need(FireWork));
    PlayUiSound("sfx_equip");
    // Each bonus rises as a text of its own over the model, worked out for the star that the slot
    // has now.
    for (const CheerSlot::Bonus& bonus : slot.BonusesAt(slot.Star())) {
        Screen().m_pAutoCastComponent->AddStatusText(Screen().TextModelPosition(), "Text",
                                                     bonus.label + " " + bonus.value, engine::Color(),
                                                     TextSize, "Text_White", "Text_Blue");
    }
}
