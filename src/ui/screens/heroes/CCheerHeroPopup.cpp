/*
 * Shows what one cheer slot gives a hero, and sells it when its conditions are met. The opener
 * hands over the slot and the board first; entering then fills the two columns of bonuses and
 * either the offer or the reason against it. Buying checks the gold, sends the request and, on
 * completion, closes the popup and lets the board celebrate.
 */
#include "ui/screens/heroes/CCheerHeroPopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/HeroMarks.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/heroes/boards/CHeroInfoCheerBoard.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Label;
using enum CheerSlot::Status;

void CCheerHeroPopup::SetCheerBoard(CHeroInfoCheerBoard* board) { cheerBoard = board; }

void CCheerHeroPopup::OnInit() {
    OnTap("//EquipBtn", &CCheerHeroPopup::OnClickEquipItem);
    CloseWith({"//CancelBtn", "//ConfirmBtn", "//layerImage"});
}

void CCheerHeroPopup::OnEnter() {
    Need<Label>("//Item'sname")->SetText(mSlot.characterInfo->Name());
    Need<engine::Image>("//IconImage")->SetSprite(mSlot.characterInfo->Avatar());
    ShowBonuses();
    ShowOffer();
}

void CCheerHeroPopup::ShowBonuses() {
    constexpr int LastStar = 7, MostNextStars = 6;
    // Without the cheering hero there is no next star to look forward to, so both columns show the
    // same bonus. With one at 3 stars they show 3 and 4. At 7 the next column and its arrow are
    // hidden below.
    const int star = mSlot.Star(), next = mSlot.cheerHero ? star + 1 : star;
    Need<Label>("//AttributeCurrent")->SetText(mSlot.BonusLines(star, "+ "));
    Need<Label>("//AttributeNext")->SetText(mSlot.BonusLines(next, "+ "));
    HeroMarks::ShowStars(Need("//StarCurrent/GridStar"), star);
    HeroMarks::ShowStars(Need("//StarNext/GridStar"), std::min(next, MostNextStars));
    Need("//Next").Show(star < LastStar);
    Need("//imgArrow").Show(star < LastStar);
}

void CCheerHeroPopup::ShowOffer() {
    // EnoughLv is the one status that can be bought. It brings the price with the equip and cancel
    // buttons; the others get a single button that closes the popup.
    const bool isOffered = mSlot.CheerStatus == EnoughLv;
    // The reason depends on whether the cheering hero exists at all. It is written in any case,
    // but stays hidden when the slot is on offer or already equipped.
    const char* obstacle = mSlot.cheerHero ? "_ch_txtCheerNotEnoughLevel" : "_ch_txtCheerNotHaveHero";
    Need<Label>("//Required")->SetText(LoadKey(obstacle, mSlot.cheerSlotInfo->Level));
    Need("//Required").Show(!isOffered && mSlot.CheerStatus != Equiped);
    Need<Label>("//Price/Value")->SetText(engine::ToText(mSlot.cheerSlotInfo->EquipPrice));
    for (const char* path : {"//Price", "//EquipBtn", "//CancelBtn"}) Need(path).Show(isOffered);
    Need("//ConfirmBtn").Show(!isOffered);
}

void CCheerHeroPopup::OnClickEquipItem() {
    // Tested before sending, so that too little gold leads to the message without a request. Gold
    // equal to the price is enough.
    if (Me().Gold() < mSlot.cheerSlotInfo->EquipPrice) {
        return Dialogs::TellNotEnoughMoney();
    }
    Send(EOnlineAction::EquipCheer,
         {{"heroID", mSlot.character->_ID()}, {"itemIndex", mSlot.cheerSlotInfo->Slot}},
         &CCheerHeroPopup::OnProcessComplete);
}

void CCheerHeroPopup::OnProcessComplete() {
    Close();
    // The board is optional and may be gone by the time the answer comes, hence the test.
    if (cheerBoard) cheerBoard->Celebrate(mSlot);
}
