/*
 * Joins the tabs of the market to its list of wares. A chosen tab comes back as a board number,
 * which is looked up in Stalls for the counters of the lobby bar and the catalogue to list. The
 * table, the tabs and EBoardType share one order, and a change to one must be made in the others.
 * On entry a wish left with Market chooses the board ahead of the one kept from before.
 */
#include "ui/screens/shop/CShopPanel.h"

#include "engine/Text.h"
#include "features/ZEventManager.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/Market.h"
#include "ui/screens/shop/CShopMainPanel.h"

using EBoardType = CShopLeftPanel::EBoardType;
using enum CHUDPanel::Part;

namespace {

struct Stall {
    const char* button;
    std::string_view catalog;
    // What the lobby bar shows while this stall is open.
    CHUDPanel::Parts counters;
};
// In the order of EBoardType.
const Stall Stalls[] = {
    {"Normal", "normal", {Back, Menu, Gold, Diamond}},
    {"Guild", "guild", {Back, Menu, GuildCoin}},
    {"GreenMarket", "greenMarket", {Back, Menu}},
    {"BlackMarket", "blackMarket", {Back, Menu}},
    {"VIP", "vip", {Back, Menu, Diamond}},
    {"Lottery", "lottery", {Back, Menu, LotteryPoint}},
    {"Assault", "assault", {Back, Menu, AGold}},
    {"Challenge", "challenge", {Back, Menu, MGold}},
};

// The enum value is the index, so a stall out of place would open the wrong catalogue.
const Stall& StallOf(EBoardType board) { return Stalls[static_cast<size_t>(board)]; }

// Events write the catalogues in lower case. None for one that has no stall.
std::optional<EBoardType> BoardOf(std::string_view catalog) {
    const auto isWanted = [wanted = engine::ToLower(catalog)](const Stall& stall) {
        return engine::ToLower(stall.catalog) == wanted;
    };
    const Stall* stall = std::ranges::find_if(Stalls, isWanted);
    // The distance from the start of the table is the board: "blackmarket" is found at index 3,
    // which is BlackMarket.
    return stall == std::end(Stalls) ? std::nullopt : std::optional(EBoardType(stall - Stalls));
}

}  // namespace

CShopLeftPanel::CShopLeftPanel(engine::SceneObject* root) : UxPart(root) {
    // The place of a button here is the number that _RequestChangeBoard gets, so it must follow
    // Stalls.
    mTabs.Bind(root,
               {{Stalls[0].button},
                {Stalls[1].button},
                {Stalls[2].button},
                {Stalls[3].button},
                {Stalls[4].button},
                {Stalls[5].button},
                {Stalls[6].button},
                {Stalls[7].button}},
               Own<int>(&CShopLeftPanel::_RequestChangeBoard));
}

void CShopLeftPanel::OnEnter(EBoardType board) {
    mTabs.Select(static_cast<int>(board));
    CheckSale();
}

void CShopLeftPanel::SetDefaultBoard(EBoardType defaultBoard) {
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->SetActiveTopBar(StallOf(defaultBoard).counters);
}

void CShopLeftPanel::_RequestChangeBoard(int board) { OnRequestChangeBoard.Raise(EBoardType(board)); }

void CShopLeftPanel::CheckSale() const {
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    for (const Stall& stall : Stalls) {
        // The lottery is asked about under two names, and either one marks it. Without an event
        // manager no stall is marked.
        const bool isOnSale =
            events && (events->CheckShopSale(stall.catalog) ||
                       (stall.catalog == "lottery" && events->CheckShopSale("lotteryShop")));
        Need(std::string(stall.button) + "/ImgEventSale").Show(isOnSale);
    }
}

// Defined here, where CShopMainPanel is complete: the header only declares it, and unique_ptr
// needs the whole type to delete it.
CShopPanel::CShopPanel() = default;
CShopPanel::~CShopPanel() = default;

void CShopPanel::OnInit() {
    mShopLeftPanel = std::make_unique<CShopLeftPanel>(Need("LeftBar"));
    mShopMainPanel = std::make_unique<CShopMainPanel>(Need("PanelShop"));
    mShopLeftPanel->OnRequestChangeBoard.Add(this, &CShopPanel::mShopLeftPanel_OnRequestChangeBoard);
    mShopMainPanel->OnNewDay.Add(this, &CShopPanel::OnNewDay);
}

void CShopPanel::OnEnter() {
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu}, Own(&CShopPanel::OnBack));
    // This has to come before the tabs are entered with DefaultBoard. A wish for a catalogue
    // without a stall keeps the former board, and a fulfilled one stays the default for later
    // visits.
    if (const auto wish = Market::TakeWish()) SetDefaultTab(BoardOf(*wish).value_or(DefaultBoard));
    mShopLeftPanel->OnEnter(DefaultBoard);
    if (Lobby::IsInTutorial()) Lobby::SaveTutorialCheckPoint("shop", true);
}

bool CShopPanel::OnInvisible() {
    // The list lets go of its pack before the base class has its turn.
    mShopMainPanel->OnInvisible();
    return SearchStop::OnInvisible();
}

void CShopPanel::mShopLeftPanel_OnRequestChangeBoard(EBoardType type) {
    mShopLeftPanel->SetDefaultBoard(type);
    mShopMainPanel->Refresh(std::string(StallOf(type).catalog), true);
}

void CShopPanel::OnNewDay() {
    mShopLeftPanel->CheckSale();
    CUxManager::Instance()->CheckEvents();
}
