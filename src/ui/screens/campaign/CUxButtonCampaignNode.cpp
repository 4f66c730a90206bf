/*
 * Draws one node of the map from its table row and the player's campaign progress. Init settles
 * the state first, because the colour, the marks and CanBeOpened depend on it, then the stars, and
 * for a main node the elites, whose stars are painted over the ordinary ones. Arrow and effects
 * are taken from the pool once and then only shown or hidden, while the particles on the crowns
 * are given back and taken anew with each Init.
 */
#include "ui/screens/campaign/CUxButtonCampaignNode.h"

#include "engine/drawing/Material.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "match/CGameplayConfig.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/screens/campaign/NodeBoard.h"
#include "ui/screens/common/CampaignNodes.h"

using engine::Bound;
using engine::Image;
using enum VORN::ENodeState;

namespace {

constexpr uint16_t NewEliteParticle = 352;
constexpr int NoElite = -1;

// It is taken from the pool when it is first shown, and then stays with its node.
void ShowPooled(Bound<>& part, std::string_view name, engine::SceneObject* parent, bool shown) {
    // A part that has never been shown is not asked of the pool. Name and parent count only at the
    // moment of taking; later calls with other values just switch its visibility.
    if (shown && !part) {
        part = CPoolerManager::Instance()->UseUx(name);
        if (part) part->SetParent(parent);
    }
    part.Show(shown);
}

}  // namespace

void CUxButtonCampaignNode::Init(std::shared_ptr<const ZNodeInfo> node) {
    mNodeInfo = std::move(node);
    if (!mNodeInfo) return;
    const auto record = CampaignNodes::Progress().GetNode(mNodeInfo->_ID);
    // No record means locked, a record with 0 stars is open but not yet won, and 1 star or more is
    // completed.
    SetState(!record ? Unavailable : record->Star == 0 ? Available : Completed);
    SetStar(record ? record->Star : 0);
    ShowMarks(mNodeState == Available, mNodeState == Completed);
    Picture("")->color = CanBeOpened() ? mNodeInfo->NodeColor : engine::Color();
    // Its arrow must not lie under a neighbour.
    if (mNodeState == Available) Owner()->MoveToLast();

    // The old particles go back before SetEliteStatus adds new ones, or a second Init would stack
    // them on the same crown. It stands before the return below so that a node that is not main
    // gives them up too.
    ReturnParticle();
    if (!IsMain()) return;
    const std::vector<int>& elites = mNodeInfo->EliteNodeIDList;
    // Goes by tabs, not by elites, so that crowns beyond the list are dealt with as well: with 3
    // tabs and the elites {501, 502}, the third call gets crown 3 and NoElite.
    for (int tab = 0; tab < NodeBoard::NumOfEliteTabs(); ++tab)
        SetEliteStatus(tab + 1, tab < std::ssize(elites) ? elites[static_cast<size_t>(tab)] : NoElite);
}

void CUxButtonCampaignNode::SetNodeToGrayScale() {
    if (!mNodeInfo) return;
    // Only the look changes here. mNodeState stays as Init left it, and CanBeOpened goes on
    // answering from it.
    Picture("")->material = CUxAssetManager::Get2DGray();
    Picture("")->color = engine::Color();
    _SetStarActive(false);
    for (int number = 1; number <= NodeBoard::NumOfEliteTabs(); ++number) CrownAt(number).Hide();
    ShowMarks(false, false);
    ReturnParticle();
}

void CUxButtonCampaignNode::ReturnParticle() {
    // The list is emptied before the loop, so calling this twice, as Init after SetNodeToGrayScale
    // does, gives no particle back a second time.
    for (const auto& particle : std::exchange(mEliteParticleList, {}))
        CPoolerManager::Instance()->ReturnParticleInstance(particle);
}

bool CUxButtonCampaignNode::CanBeOpened() const {
    // Of the completed nodes only the main ones open again; a completed node of any other type
    // stays shut.
    return mNodeState == Available || (mNodeState == Completed && IsMain());
}

bool CUxButtonCampaignNode::IsMain() const { return mNodeInfo->Type == VORN::ENodeType::Campaign_Main; }

Bound<Image> CUxButtonCampaignNode::Picture(std::string_view path) const {
    return engine::May<Image>(Owner(), path);
}

Bound<Image> CUxButtonCampaignNode::StarAt(int number) const {
    return Picture("star_" + engine::ToText(number));
}

Bound<Image> CUxButtonCampaignNode::CrownAt(int number) const {
    return Picture("Elite_" + engine::ToText(number));
}

void CUxButtonCampaignNode::SetState(VORN::ENodeState state) {
    mNodeState = state;
    Picture("")->SetSprite(CUxAssetManager::LoadNodeStatus(mNodeInfo->Type, state));
    Picture("")->material = state == Unavailable
                                ? CUxAssetManager::Get2DGray()
                                : CUxAssetManager::LoadMaterialNodeStatus(mNodeInfo->Type, state);
    Picture("Foe")->material = CUxAssetManager::GrayIf(!CanBeOpened());
    Picture("Lock").Show(state == Unavailable);
    _SetStarActive(state == Completed && IsMain());
}

void CUxButtonCampaignNode::SetStar(int stars) {
    // Each star gets a sprite, lit or not, which also wipes elite stars left by an earlier Init.
    // With 2 stars, numbers 1 and 2 are lit and those above are not.
    for (int number = 1; number <= ZCampaignNode::MostStars; ++number)
        StarAt(number)->SetSprite(CUxAssetManager::LoadWorldMapStarStatus(number <= stars));
}

void CUxButtonCampaignNode::_SetStarActive(bool shown) {
    for (int number = 1; number <= ZCampaignNode::MostStars; ++number) StarAt(number).Show(shown);
}

void CUxButtonCampaignNode::SetEliteStatus(int eliteIndex, int eliteNodeID) {
    const ZCampaign& progress = CampaignNodes::Progress();
    const auto record = progress.GetNode(eliteNodeID);
    // Needs SetStar to have run, and relies on Init going through the elites in rising order: if
    // the first has 3 stars and the second 1, star 1 ends with the look of the second, stars 2 and
    // 3 with that of the first. The stars are drawn even when the crown is then hidden.
    if (record) SetEliteStar(eliteIndex, record->Star);

    const Bound<Image> crown = CrownAt(eliteIndex);
    const bool hasTries = progress.GetEliteNode(eliteNodeID) != nullptr;
    crown.Show(hasTries);
    // The crown may be missing from the object. With tries but no record it stays visible and
    // keeps the sprite it has.
    if (!crown || !hasTries || !record) return;
    crown->SetSprite(CUxAssetManager::LoadAtlas_General("eliteOn_Available"));
    // Only an elite without a star glitters. The particle is kept in the list so that
    // ReturnParticle can hand it back.
    if (record->Star > 0) return;
    mEliteParticleList.emplace_back(
        CPoolerManager::Instance()->UseParticle(crown->Owner(), NewEliteParticle, 0, nullptr));
}

// Over those that it shows already.
void CUxButtonCampaignNode::SetEliteStar(int eliteIndex, int stars) {
    for (int number = 1; number <= std::min(stars, ZCampaignNode::MostStars); ++number)
        StarAt(number)->SetSprite(CUxAssetManager::LoadWorldMapEliteStarStatus(eliteIndex));
}

void CUxButtonCampaignNode::ShowMarks(bool isNext, bool isComplete) {
    engine::SceneObject* effects = Owner()->FindChild("DummyEffect");
    if (!effects) effects = Owner();
    // Over whoever waits there, and some are tall.
    engine::SceneObject* foe = Owner()->FindChild("Foe");
    ShowPooled(mArrow, "CampaignArrow", foe ? foe : Owner(), isNext);
    ShowPooled(mActiveEffect, IsMain() ? "FX_Node_Active" : "FX_ExtraNode_Active", effects, isNext);
    ShowPooled(mCompleteEffect, "FX_Node_Complete", effects, isComplete && IsMain());
    // Who is fought only once stands beside a lantern of his own.
    engine::May(effects, "Lantern").Show(isComplete && !IsMain());
}
