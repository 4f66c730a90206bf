/*
 * Registers the inventory panel, the item popups and the SlidingCard component under the names by
 * which they are found. SlidingCard offers its card and Slide to the scene data through Describe;
 * when it is enabled the card returns to the middle, and Slide then moves it sideways.
 */
#include "ui/screens/inventory/InventoryScreens.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/inventory/CGiftBoxPopup.h"
#include "ui/screens/inventory/CInventoryPanel.h"
#include "ui/screens/inventory/CInventoryUseExpPopup.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"
#include "ui/screens/inventory/CItemFindInfoPopup.h"
#include "ui/screens/inventory/SellPopups.h"

namespace {

// Lets the states of a page move its card: "0.2 at 0 Slide -450". It sets out from the middle.
class SlidingCard : public engine::Component {
public:
    static void Describe(engine::ClassTable<SlidingCard>& table) {
        table.Field("Card", &SlidingCard::mCard).Call("Slide", &SlidingCard::Slide);
    }

private:
    static constexpr float Seconds = 0.2f;

    void Enabled() override {
        // A slide still running would carry the card away from the middle again, so it is stopped
        // first.
        engine::Tween::StopAll(*mCard);
        mCard->SetLocalPosition({});
    }
    void Slide(int x) {
        // Runs on real time, so a slowed or halted game clock does not hold it up.
        engine::Tween::Move(*mCard, {static_cast<float>(x), 0, 0}, {.seconds = Seconds, .realTime = true});
    }

    engine::Bound<> mCard;
};

}  // namespace

void RegisterInventoryScreens() {
    engine::RegisterComponent<SlidingCard>("SlidingCard");
    RegisterPanel<CInventoryPanel>("InventoryPanel");
    RegisterPopup<CGiftBoxPopup>("GiftBoxPopup", "PopupGiftBox");
    RegisterPopup<CInventorySellPopup>("InventorySellInfo", "PopupSellInfo");
    RegisterPopup<CInventorySellAmountPopup>("InventorySellAmountInfo", "PopupSellInfoAmount");
    RegisterPopup<CInventoryUseExpPopup>("UseExp", "PopupUseEXP");
    RegisterPopup<CItemEquipPopupV2>("ItemEquipPopupV2", "ItemEquipPopup");
    RegisterPopup<CItemFindInfoPopup>("ItemFindInfoPopup", "PopupItemFindInfo");
}
