/*
 * Fills one row of a collection, either from an owned hero or from the bare info of one who is not
 * owned. SetData only stores the two pointers, and Refresh then does the drawing: it sets the
 * parts that depend on ownership and goes on to ShowOwned or ShowSoulStones. Both forms of SetData
 * write both pointers, so a null mCharacterData is what marks a hero as not owned. Refresh gets
 * the portrait through Init when there is none, and ReturnObject gives it up.
 */
#include "ui/framework/cells/CUxCharacterItem.h"

#include "core/Fraction.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItem.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

namespace {

constexpr uint16_t SummonParticle = 311;

}  // namespace

void CUxCharacterItem::Init() {
    mIcon = CUxButtonCharacter::FindOrTake(Need("Icon"));
    mIcon->Init();
}

void CUxCharacterItem::SetData(std::shared_ptr<ZCharacter> hero) {
    // Read before the next line moves `hero` away and leaves it null.
    mCharacterInfo = hero ? hero->Info() : nullptr;
    mCharacterData = std::move(hero);
}

void CUxCharacterItem::SetData(std::shared_ptr<const ZCharacterInfo> info) {
    mCharacterData = nullptr;
    mCharacterInfo = std::move(info);
}

void CUxCharacterItem::Refresh() {
    // ReturnObject leaves the row without a portrait, so a row that is used again gets one here.
    if (!mIcon) Init();
    const bool isOwned = mCharacterData != nullptr;
    const bool isPet = isOwned && mCharacterData->IsPet();
    mIcon->SetEnable(false);
    mIcon->SetGray(!isOwned);
    SetText("Name/Text", mCharacterInfo ? mCharacterInfo->Name() : "");
    Need("Noti").Show(isOwned && mCharacterData->IsNoti());
    Need("Items").Show(isOwned && !isPet);
    Need("Power").Show(isOwned && !isPet);
    Need("PetPower").Show(isPet);
    Need("SoulStone").Show(!isOwned && mCharacterInfo);
    // Only ShowSoulStones shows it again, so an owned hero or an empty row does not keep the
    // border of whoever was here before.
    Need("FX_MaskBorder").Hide();
    if (isOwned) return ShowOwned();
    mIcon->SetInfo(mCharacterInfo);
    if (mCharacterInfo) ShowSoulStones();
}

void CUxCharacterItem::ShowOwned() {
    // Comes before the portrait is filled and the power is read for the text.
    mCharacterData->UpdatePower();
    mIcon->SetData(mCharacterData);
    SetText(mCharacterData->IsPet() ? "PetPower/Text" : "Power/Text",
            engine::ToText(mCharacterData->Power()));
    if (!mCharacterData->IsPet()) ShowEquipment();
}

void CUxCharacterItem::ShowEquipment() {
    using enum ZCharacter::EItemSlotStatus;
    for (int index = 0; index < ZCharacter::ItemSlotCount; ++index) {
        const engine::Bound<> slot = Need("Items/" + engine::ToText(index));
        const ZCharacter::EItemSlotStatus status = mCharacterData->GetItemSlotStatus(index);
        // The status picks at most one of the three marks, and any other status hides them all.
        engine::May(slot, "//Done").Show(status == Equiped);
        engine::May(slot, "//OK").Show(status == CanEquip);
        engine::May(slot, "//NeedupLV").Show(status == NeedLevelUp);
    }
}

void CUxCharacterItem::ShowSoulStones() {
    const auto stones = mCharacterInfo->SoulStone();
    const auto star = mCharacterInfo->DefaultStarInfo();
    // Missing stones or a missing star row count as 0. With 10 owned and 30 needed the text is
    // "10/30".
    const int owned = stones ? stones->Quantity : 0;
    const int needed = star ? star->SummonSoul : 0;
    const float share = Fraction(owned, needed);
    SetText("SoulStone/Text", engine::Format("{0}/{1}", owned, needed));
    Need<engine::Slider>("SoulStone/Bar")->SetValue(share);
    Need("FX_MaskBorder").Show(share >= 1);
}

void CUxCharacterItem::ShowFXSummon() {
    engine::SceneObject* place = Owner()->FindChild("FXSummon");
    if (place) CPoolerManager::Instance()->UseParticle(place, SummonParticle, 0, nullptr);
}

void CUxCharacterItem::ReturnObject() {
    // The exchange empties mIcon first, so the row no longer refers to a portrait that the pool
    // may hand to another.
    CPoolerManager::Instance()->Return(std::exchange(mIcon, nullptr).Owner());
}

engine::Bound<CUxButton> CUxCharacterItem::Button() const { return Need<CUxButton>(""); }
