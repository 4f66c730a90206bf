/*
 * Lists the campaign nodes that drop an item and takes the player to the one he taps. OnEnter
 * extends the trail, shows the page and fills the scroll view with what PlacesOf finds; ShowPlace
 * draws a row and binds its tap to OnClickPlace. On the way out the page raises OnLeaveForNode, so
 * its owner can close, and leaves notes in CUserCache for what follows.
 */
#include "ui/screens/inventory/CItemFindV2.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/Label.h"
#include "model/campaign/ZCampaign.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/ItemViews.h"

using CLanguageManager::LoadKey;
using engine::SceneObject;
using VORN::ENodeType;

namespace {

constexpr int FirstElite = 21001, FirstSecondElite = 22001, LastElite = 23000;

// Elite nodes get their colour by ID: 22000 still has the first, 22001 to 23000 the second, and
// 23001 the default colour.
engine::Color TitleColorOf(const ZNodeInfo& node) {
    constexpr engine::Color Normal{1, 0.9f, 0.45f}, EliteOne{0.35f, 1, 1}, EliteTwo{0.9f, 0.43f, 1};
    if (node.Type == ENodeType::Campaign_Main) return Normal;
    if (node._ID < FirstSecondElite) return EliteOne;
    return node._ID <= LastElite ? EliteTwo : engine::Color();
}

bool IsOnTheRoad(const ZNodeInfo& node) {
    return node.Type == ENodeType::Campaign_Main ||
           (node.Type == ENodeType::Campaign_Elite && node._ID >= FirstElite);
}

bool IsOpen(const ZNodeInfo& node) {
    // A node without a record, or with a negative star count, is closed; one with 0 stars is
    // already open.
    const auto reached = Me().Campaign().GetNode(node._ID);
    return reached && reached->Star >= 0;
}

void TellNotReached() {
    Dialogs::RefuseWithButton("txt_ChapterNodeNotFound", LoadKey("txt_UnavailableChapterNode"),
                              "_main_txtConfirm");
}

std::vector<std::shared_ptr<ZNodeInfo>> PlacesOf(std::string_view itemID) {
    std::vector<std::shared_ptr<ZNodeInfo>> places;
    const auto info = CDataManager::Instance()->GetItemInfo(itemID);
    if (!info) return places;
    // Keeps the order of the drop list and passes over unknown nodes and those IsOnTheRoad
    // rejects, such as an elite node with ID 21000.
    for (const int nodeID : info->ListDropLocation) {
        const auto node = CDataManager::Instance()->GetNodeInfo(nodeID);
        if (node && IsOnTheRoad(*node)) places.push_back(node);
    }
    return places;
}

}  // namespace

void CItemFindV2::OnEnter(const std::string& itemFindID, Trail trail) {
    mTrail = std::move(trail);
    // From the trail A, B a search for C makes A, B, C, and a search for B leaves it as it is.
    if (mTrail.empty() || ItemID() != itemFindID) mTrail.push_back(itemFindID);
    ShowSubPage("ItemFind", "ItemRecipeTrackingIcon_", "//ItemFindConfirm/BackBtn");
    ShowTrail();

    auto places = PlacesOf(itemFindID);
    Need("ItemFindInfo/NoItem").Show(places.empty());
    mBoard = Need<CUxScrollView>("ItemFindInfo/Scroll");
    mBoard->Fill<SceneObject>(this, std::move(places),
                              [this](SceneObject& row, const auto& node) { ShowPlace(row, *node); });
}

void CItemFindV2::ShowPlace(SceneObject& row, const ZNodeInfo& node) {
    // Counts on the row being in the list already: the first one finds Count at 1 and becomes
    // Place_0.
    row.SetName("Place_" + engine::ToText(mBoard->Count() - 1));
    const auto title = engine::Need<engine::Label>(&row, "Text");
    title->SetText(node.Name());
    title->SetColor(TitleColorOf(node));
    const bool isElite = node.Type == ENodeType::Campaign_Elite;
    SetText(row, "Where", LoadKey(isElite ? "_find_elite" : "_find_chapter", node.Chapter));
    engine::Need(&row, "Locked").Show(!IsOpen(node));
    engine::Need(&row, "Open").Show(IsOpen(node));
    // The tap keeps a reference, not a share, so the node must outlive the button.
    OnTap(engine::Need<CUxButton>(&row, ""), [this, &node] { OnClickPlace(node); });
}

void CItemFindV2::OnClickPlace(const ZNodeInfo& node) {
    if (!IsOpen(node)) return TellNotReached();
    Leave(OnLeaveForNode);
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    // HidePage does not clear the trail, so the item is still known after Leave.
    CUserCache::SetIDItemFind(ItemID());
    CampaignNodes::SetCurrentNode(node);
    CampaignNodes::Open(node._ID);
    CUserCache::SetDoShowGetItemFlow(1);
}
