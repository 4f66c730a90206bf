/*
 * Fills the blocks for gold, exp and gems from the amounts handed over by the setters, and hides a
 * block that has nothing to show. The amounts are read once, in OnEnter, so a setter called later
 * changes nothing on the screen.
 */
#include "ui/screens/mine/CMineCollectionPopup.h"

#include "model/mine/CMineConfig.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"
#include "ui/screens/mine/Ore.h"

void CMineCollectionPopup::SetMineGemEarned(int64_t steps, std::vector<std::string> items,
                                            std::vector<std::shared_ptr<ZGem>> gems) {
    mGemItemEarned = steps;
    mGemItems = std::move(items);
    mGems = std::move(gems);
}

void CMineCollectionPopup::OnInit() { CloseWith({"layerImage", "CollectionPanel/ConfirmBtn"}); }

void CMineCollectionPopup::OnEnter() {
    FillGoldEarned();
    FillExpItemEarned();
    FillGemItemEarned();
}

void CMineCollectionPopup::FillGoldEarned() const {
    Need("//CollectGold").Show(mGoldEarned > 0);
    SetText("//CollectGold/Quantity", engine::ToText(mGoldEarned));
}

void CMineCollectionPopup::FillExpItemEarned() const {
    // The items come from the row of the current exp level, and the steps stand beside them as a
    // factor: 5 steps read "x5". Without a row the block is hidden.
    const CMineData* row = ZMine::RowOf(VORN::EMineType::Exp, Me().Mine().ExpLevel);
    const bool isShown = row && mExpItemEarned > 0;
    Need("//CollectExp").Show(isShown);
    if (!isShown) return;
    Ore::Show(Need("//CollectExp/Items"), Ore::GivenBy(*row));
    SetText("//CollectExp/ValueTurn", "x" + engine::ToText(mExpItemEarned));
}

void CMineCollectionPopup::FillGemItemEarned() const {
    // Steps alone are not enough: they may have brought no item.
    Need("//CollectGem").Show(mGemItemEarned > 0 && !mGemItems.empty());
    Ore::Show(Need("//CollectGem/Items"), mGemItems, mGems);
}
