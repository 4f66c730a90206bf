/*
 * Two popups that sell a ware for things instead of currency. The black market checks a fixed list
 * of needs against what the player owns. The green market lets the player gather things until
 * their summed GreenMaterial reaches the price. Both need SetShopInfo before OnEnter, which
 * dereferences the offer. Both send the same buy action, and on success they stamp the ware as
 * sold out on the main panel and close.
 */
#include "ui/screens/shop/TradePopups.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Sales.h"
#include "ui/screens/inventory/CItemFindInfoPopup.h"
#include "ui/screens/shop/CShopMainPanel.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::EItemType;

namespace {

// Caps the needs that are read and also counts the slots, //Item_1 to //Item_4, that OnEnter looks
// up. The two must agree, or a need would have no slot to stand in.
constexpr size_t MostNeeds = 4;

// The thing that a ware shows: "itm_31@2" is itm_31.
std::shared_ptr<ZItemInfo> ItemOf(const ZShopItemInfo& offer) {
    // AvatarID is tried only when DisplayItem names no known item. Without an '@' find gives npos,
    // and substr then takes the whole name.
    for (const std::string& name : {offer.DisplayItem, offer.AvatarID}) {
        if (auto item = CDataManager::Instance()->GetItemInfo(name.substr(0, name.find('@')))) return item;
    }
    // Callers have to expect null: neither name led to an item.
    return nullptr;
}

void TellFailure() { Dialogs::RefuseWithButton("_txtNotification", LoadKey("_txtFailToBuy"), "txtCONFIRM"); }

}  // namespace

// Reads a list such as "itm_7@3|itm_9@1": three of itm_7 and one of itm_9. The owned amounts are
// taken at the moment of the call and do not follow later changes.
std::vector<Trades::Need> Trades::NeedsOf(const ZShopItemInfo& offer) {
    std::vector<Need> needs;
    for (const std::string_view entry : engine::Split(offer.TradeItem, '|')) {
        const std::vector<std::string_view> pieces = engine::Split(entry, '@');
        const auto item = CDataManager::Instance()->GetItemInfo(pieces[0]);
        // A malformed entry or an unknown item is left out; it does not count as an unmet need.
        // Once four needs are gathered, the remaining entries are passed over.
        if (pieces.size() != 2 || !item || needs.size() == MostNeeds) continue;
        // A count that cannot be read as a number becomes 1.
        needs.push_back({item, engine::ParseNumber<int>(pieces[1]).value_or(1), ItemViews::Owned(item->_ID)});
    }
    return needs;
}

void CShopBlackMarketInfoPopup::OnInit() {
    CloseWith({"layerImage", "Board/Exit"});
    OnTap("Board/Confirm", &CShopBlackMarketInfoPopup::OnBuyButtonClick);
}

void CShopBlackMarketInfoPopup::SetShopInfo(CShopMainPanel& panel, std::shared_ptr<ZShopItemInfo> offer) {
    mShopMainPanel = &panel;
    mShopInfo = std::move(offer);
}

void CShopBlackMarketInfoPopup::OnEnter() {
    // For an unknown item the picture and texts are left untouched; the amount and the needs are
    // still drawn.
    if (const auto item = ItemOf(*mShopInfo)) {
        Need<engine::Image>("//ImgItem")->SetSprite(item->Avatar());
        SetText("//ItemName", item->Name());
        SetText("//ItemDescription", ItemViews::Describe(*item));
    }
    SetText("//ImgItem/Amount", ToText(mShopInfo->Quantity));
    const std::vector<Trades::Need> needs = Trades::NeedsOf(*mShopInfo);
    // Every need must be met in full: 3 of 3 and 0 of 1 is not enough. On an empty list all_of
    // gives true.
    isCanBuy = std::ranges::all_of(needs, [](const Trades::Need& need) { return need.owned >= need.count; });
    // Walks all the slots, not just the needs, so that slots filled for an earlier ware are
    // hidden. With two needs, //Item_1 and //Item_2 show and the other two do not.
    for (size_t place = 0; place < MostNeeds; ++place) {
        const engine::Bound<> slot = Need(Format("//Item_{0}", place + 1));
        slot.Show(place < needs.size());
        if (place < needs.size()) ShowNeed(slot, needs[place]);
    }
    // This only changes the look. The refusal, with its message, is in OnBuyButtonClick.
    Need<CUxButton>("Board/Confirm")->SetGray(!isCanBuy);
}

void CShopBlackMarketInfoPopup::ShowNeed(engine::SceneObject* slot, const Trades::Need& need) {
    engine::Need<engine::Image>(slot, "ImgItem")->SetSprite(need.item->Avatar());
    SetText(*slot, "progress", Format("{0}/{1}", need.owned, need.count));
    engine::Need<engine::Slider>(slot, "Fill")->SetValue(Fraction(need.owned, need.count, 1));
    // The handler keeps its own shared pointer to the item, because the list of needs is local to
    // OnEnter and is gone by the time of a tap.
    OnTap(engine::Need<CUxButton>(slot, "Button"), [item = need.item] {
        const auto popup = ShowPopupOnTop<CItemFindInfoPopup>("ItemFindInfoPopup");
        if (popup) popup->SetItemInfo(*item);
    });
}

void CShopBlackMarketInfoPopup::OnBuyButtonClick() {
    // Relies on the result that OnEnter worked out; the needs are not counted again here.
    if (!isCanBuy) return Dialogs::Refuse(LoadKey("_txtNotEnoughMoney"));
    Send(EOnlineAction::UserBuyItemInShopPack,
         {{"shopID", mShopInfo->_ID}, {"shopPack", mShopMainPanel->Catalog()}},
         &CShopBlackMarketInfoPopup::OnBuyItemComplete, TellFailure);
}

void CShopBlackMarketInfoPopup::OnBuyItemComplete() {
    // The answer comes some time after the request, so the panel is tested before it is used.
    if (mShopMainPanel) mShopMainPanel->StampSoldOut(*mShopInfo);
    Close();
}

// Constructor and destructor stand here because the header only forward-declares CItemSmall, while
// the catalogue member holds cells of that type and needs the full class to destroy them.
CShopGreenMarketInfoPopup::CShopGreenMarketInfoPopup() = default;
CShopGreenMarketInfoPopup::~CShopGreenMarketInfoPopup() = default;

void CShopGreenMarketInfoPopup::SetShopInfo(CShopMainPanel& panel, std::shared_ptr<ZShopItemInfo> offer) {
    m_pShopMainPanel = &panel;
    m_pShopInfo = std::move(offer);
}

void CShopGreenMarketInfoPopup::OnInit() {
    CloseWith({"Dim", "//Back"});
    OnTap("//btnBuy", &CShopGreenMarketInfoPopup::OnBuyButtonClick);
    OnTap("//Next", [this] { Step(+1); });
    OnTap("//Previous", [this] { Step(-1); });
    OnTap("//SellInfo//Exit", &CShopGreenMarketInfoPopup::CloseSellInfo);
    // A tap and a hold run the same step, so holding the button obeys the same limits as tapping
    // it.
    OnTap("//SellInfo//In", &CShopGreenMarketInfoPopup::OnIncreaseClick)
        ->onHold.Set(this, [this](const engine::PointerEvent*) { OnIncreaseClick(); });
    OnTap("//SellInfo//De", &CShopGreenMarketInfoPopup::OnDecreaseClick)
        ->onHold.Set(this, [this](const engine::PointerEvent*) { OnDecreaseClick(); });
    mBoard = Need<CUxScrollView>("//Scroll");
    // The tabs are numbered in this order, which must match EBoardType and the Types array in
    // RefreshGridView.
    mTabs.Bind(Need("//LeftBar"), {{"Equip"}, {"RecipeItem"}, {"Use"}, {"Stone"}, {"Gift"}},
               Own<int>(&CShopGreenMarketInfoPopup::RefreshGridView));
}

void CShopGreenMarketInfoPopup::OnEnter() {
    mTabs.Select(static_cast<int>(EBoardType::Equipable));
    RefreshRewardInfo();
}

// Only the cells are dropped here. The chosen amounts stay until RefreshRewardInfo clears them on
// the next entry.
void CShopGreenMarketInfoPopup::OnExit() { m_pItemCollection.Clear(); }

// Runs on entry and whenever Step moves to another ware, so the choices made for one ware are not
// carried over to the next.
void CShopGreenMarketInfoPopup::RefreshRewardInfo() {
    const auto item = ItemOf(*m_pShopInfo);
    Need("//ItemAvatar").Show(item != nullptr);
    if (item) Need<engine::Image>("//ItemAvatar")->SetSprite(item->Avatar());
    SetText("//ItemName", item ? item->Name() : "");
    SetText("//ItemDescriptionLarge", item ? ItemViews::Describe(*item) : "");
    SetText("//ItemAmount", ToText(m_pShopInfo->Quantity));
    // Has to come before the two calls below: CloseSellInfo redraws the ticks from this list, and
    // RefreshMain sums it.
    mHandedIn.clear();
    CloseSellInfo();
    RefreshMain();
}

void CShopGreenMarketInfoPopup::RefreshGridView(int board) {
    // Indexed by the tab number: board 3 gives soulstone. A new tab needs an entry here, in
    // EBoardType and in OnInit, at the same place in each.
    constexpr EItemType Types[] = {EItemType::equipable_item, EItemType::recipe_item,
                                   EItemType::consumable_item, EItemType::soulstone, EItemType::gift_box};
    // Only the cells are replaced. mHandedIn is left alone, so things chosen on other tabs still
    // count, and RefreshItemState at the end restores their ticks.
    m_pItemCollection.Clear();
    mBoard->RemoveAllItem();
    ZUserProfile::Items items;
    Me().FilterItemByType(items, Types[board]);
    for (const std::shared_ptr<ZItem>& item : items) {
        // Only what the traders value.
        if (!item->Info() || item->Quantity < 1 || item->Info()->GreenMaterial < 1) continue;
        auto cell = std::make_unique<CItemSmall>(CPoolerManager::Instance()->UseUx("ItemSmall"), item);
        cell->AddListener();
        cell->OnSelectItem.Add(this, &CShopGreenMarketInfoPopup::ActionSelectItem);
        // The root is taken before the cell moves into the collection, since the local pointer is
        // null afterwards.
        mBoard->AddItem(cell->Root());
        m_pItemCollection.Add(std::move(cell));
    }
    mBoard->Reposition();
    mBoard->MoveToStartInstance();
    Need("//Nothing").Show(m_pItemCollection.Count() == 0);
    RefreshItemState();
}

// Combines two independent facts for each cell: whether it is the selected one, compared by
// pointer, and whether some of it is handed in, looked up by ID. That gives four button states.
void CShopGreenMarketInfoPopup::RefreshItemState() const {
    using enum CItemSmall::EButtonState;
    for (const auto& cell : m_pItemCollection) {
        const bool isChosen = Chosen(*cell->Item()) > 0;
        if (cell->Item() == m_pSelectedItem) {
            cell->SetState(isChosen ? EnableSelectedTick : Selected);
        } else {
            cell->SetState(isChosen ? SelectedTick : Enable);
        }
    }
}

// Gives 0 both for a thing never chosen and for one whose count was stepped back to 0.
int CShopGreenMarketInfoPopup::Chosen(const ZItem& item) const {
    const auto entry = std::ranges::find(mHandedIn, item._ID, &std::pair<std::string, int>::first);
    return entry == mHandedIn.end() ? 0 : entry->second;
}

void CShopGreenMarketInfoPopup::ActionSelectItem(std::shared_ptr<ZItem> item) {
    if (!item || !item->Info()) return;
    // The selection is set first because RefreshSellInfo, and the cell states it redraws, depend
    // on it.
    m_pSelectedItem = std::move(item);
    const auto info = m_pSelectedItem->Info();
    Need<engine::Image>("//SubItemAvatar")->SetSprite(info->Avatar());
    SetText("//SubItemName", info->Name());
    SetText("//SubItemAmount", ToText(m_pSelectedItem->Quantity));
    SetText("//GreenMaterialAmount", ToText(info->GreenMaterial));
    RefreshSellInfo();
    Need("//SellInfo").Show();
    Need("//Hint").Hide();
}

void CShopGreenMarketInfoPopup::RefreshSellInfo() const {
    // Stands before the early return so that the ticks are redrawn even when nothing is selected.
    RefreshItemState();
    if (!m_pSelectedItem) return;
    const int chosen = Chosen(*m_pSelectedItem), owned = m_pSelectedItem->Quantity;
    SetText("//SellInfo//Quantity", Format("{0}/{1}", chosen, owned));
    Need<engine::Slider>("//SubFill")->SetValue(Fraction(chosen, owned, 0));
}

// Deselects, but keeps the chosen amounts. The selection is cleared before RefreshItemState, or
// the old cell would still be drawn as selected.
void CShopGreenMarketInfoPopup::CloseSellInfo() {
    m_pSelectedItem = nullptr;
    Need("//SellInfo").Hide();
    Need("//Hint").Show();
    RefreshItemState();
}

void CShopGreenMarketInfoPopup::OnIncreaseClick() {
    // Adding stops once the price is reached, though the last step may overshoot: at 90 of 100 a
    // thing worth 30 is still accepted and makes 120, and the next tap does nothing.
    if (m_nTotalGreenMaterial < mRequireMoney) ChangeCount(+1);
}

void CShopGreenMarketInfoPopup::ChangeCount(int step) {
    if (!m_pSelectedItem) return;
    const int count = Chosen(*m_pSelectedItem) + step;
    // Keeps each count between 0 and the quantity owned; a step beyond either end changes nothing.
    if (count < 0 || count > m_pSelectedItem->Quantity) return;
    const auto entry =
        std::ranges::find(mHandedIn, m_pSelectedItem->_ID, &std::pair<std::string, int>::first);
    if (entry == mHandedIn.end()) {
        mHandedIn.emplace_back(m_pSelectedItem->_ID, count);
    } else {
        // A count that falls to 0 keeps its entry, so the order of first choosing is preserved.
        entry->second = count;
    }
    RefreshSellInfo();
    RefreshMain();
}

// Sums from the start each time instead of adjusting the old total: three things worth 20 and one
// worth 50 make 110. OnIncreaseClick relies on both numbers set here.
void CShopGreenMarketInfoPopup::RefreshMain() {
    m_nTotalGreenMaterial = 0;
    for (const auto& [itemID, count] : mHandedIn) {
        const auto item = CDataManager::Instance()->GetItemInfo(itemID);
        m_nTotalGreenMaterial += count * item->GreenMaterial;
    }
    // The sale price applies if there is one, otherwise the listed price.
    mRequireMoney = Sales::PriceOf(*m_pShopInfo, m_pShopInfo->Price).value_or(m_pShopInfo->Price);
    SetText("//propress", Format("{0}/{1}", m_nTotalGreenMaterial, mRequireMoney));
    Need<engine::Slider>("//Fill")->SetValue(Fraction(m_nTotalGreenMaterial, mRequireMoney, 1));
    Need<CUxButton>("//btnBuy")->SetUsable(m_nTotalGreenMaterial >= mRequireMoney);
}

void CShopGreenMarketInfoPopup::Step(int direction) {
    const auto pack = m_pShopMainPanel ? m_pShopMainPanel->ShopPackItem() : nullptr;
    if (!pack || pack->ListItems.empty()) return;
    const auto count = static_cast<int>(pack->ListItems.size());
    const auto found = std::ranges::find(pack->ListItems, m_pShopInfo);
    // The current ware is found by pointer. If the pack no longer holds it, the search starts from
    // place 0.
    int place = found == pack->ListItems.end() ? 0 : static_cast<int>(found - pack->ListItems.begin());
    for (int tries = 0; tries < count; ++tries) {
        // Adding count keeps the remainder from going negative: of five wares, a step back from 0
        // gives (0 - 1 + 5) % 5 = 4. At most count tries are made, so the walk ends after one full
        // round even if no ware fits, and then nothing changes.
        place = (place + direction + count) % count;
        const auto& offer = pack->ListItems[static_cast<size_t>(place)];
        if (!pack->CanBuyItemAtIndex(place) || offer->Tag != "greenMarket") continue;
        m_pShopInfo = offer;
        return RefreshRewardInfo();
    }
}

void CShopGreenMarketInfoPopup::OnBuyButtonClick() {
    // The chosen things travel as one JSON text of IDs and counts, such as {"itm_7":2,"itm_9":1}.
    Send(EOnlineAction::UserBuyItemInShopPack,
         {{"shopID", m_pShopInfo->_ID},
          {"shopPack", m_pShopMainPanel->Catalog()},
          {"items", engine::WriteJson(engine::JsonObject(mHandedIn.begin(), mHandedIn.end()))}},
         &CShopGreenMarketInfoPopup::OnBuyItemComplete, TellFailure);
}

void CShopGreenMarketInfoPopup::OnBuyItemComplete() {
    if (m_pShopMainPanel) m_pShopMainPanel->StampSoldOut(*m_pShopInfo);
    Close();
}
