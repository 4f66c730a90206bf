/*
 * Shows the result of a won battle and leads the player on from it. OnInit finds the node that was
 * fought, OnEnter fills the popup, and OnVisible binds the buttons once the stars of a main node
 * have finished playing. Each button goes through Leave, which either heads for a newly won castle
 * or follows the button's own route to a node, the map or the panel the player came from. mNode
 * may be null, in which case node-specific parts are skipped and Next and Retry end at the map.
 * mStars must be set before OnEnter, which reads it.
 */
#include "ui/screens/campaign/CCampaignVictoryPopup.h"

#include "core/CGameUtility.Scene.h"
#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "model/campaign/ZCampaign.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/common/BattleResult.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

using engine::Label;
using engine::ToText;
using VORN::ENodeType;

namespace {

using Node = std::shared_ptr<const ZNodeInfo>;

// An unknown chapter counts as not ended, so its nodes don't show the closing text.
bool EndsChapter(const ZNodeInfo& node) {
    const auto chapter = CDataManager::Instance()->GetCampaignChapterInfo(node.Chapter);
    return chapter && node._ID == chapter->EndNodeID;
}

// Whether the road goes on behind a normal node.
bool HasSequel(const ZNodeInfo& node) {
    if (node.NodeUnlockList.empty()) return false;
    // The road ends at the lower of the player's highest chapter and the general limit. With a
    // highest chapter of 4 and a limit of 3, the last node of chapter 2 has a sequel, the last
    // node of chapter 3 has none, and earlier nodes of chapter 3 do.
    const int lastChapter = std::min(CampaignNodes::Progress().HighestChapter,
                                     CDataManager::Instance()->GeneralInfo().Campaign.LimitChapter);
    return node.Chapter < lastChapter || !EndsChapter(node);
}

// The open node that follows one, past the side nodes that are done; none when there is none.
Node NodeAfter(Node node) {
    const ZCampaign& progress = CampaignNodes::Progress();
    // Entry 1 of the side list is taken as the next node, provided its ID is higher; that
    // condition also makes the walk end.
    while (node && node->NodeSideIDList.size() > 1 && node->NodeSideIDList[1] > node->_ID) {
        const auto next = progress.GetNode(node->NodeSideIDList[1]);
        if (!next) break;
        node = next->Info();
        // A node without stars is accepted if it is at or past the highest one reached, for that
        // is the open front and not a finished side node. With a highest ID of 12, a walk from 10
        // passes a starless 11 and returns 12.
        if (next->Star != ZCampaignNode::NoStars || next->_ID >= progress.HighestNodeID) return node;
    }
    return nullptr;
}

// The map, when there is no node to show.
void LeaveFor(const Node& node) {
    // The info panel pushes itself onto the flow whenever it is entered, so its earlier entry is
    // popped before it is opened again.
    CUxManager::Instance()->PopFlow("CampaignNodeInfoPanel");
    if (!node) return CCampaignMapPanel::Open();
    CampaignNodes::SetCurrentNode(*node);
    CampaignNodes::Open(node->_ID);
}

void ShowGrowth(engine::SceneObject* slot, const ZReward::CharacterExpReward& growth) {
    const auto hero = Me().GetCharacter(growth._ID);
    // A hero that the profile doesn't know leaves the slot untouched, since the slot is switched
    // on below this check.
    if (!hero) return;
    slot->SetActive(true);
    const auto portrait = engine::Need<CUxButtonCharacter>(slot, "SampleHeroV2");
    portrait->Init();
    portrait->SetData(hero);
    engine::Need(slot, "//FXAvatarLvUp").Show(growth.NewLevel > growth.PreLevel);
    engine::Need<Label>(slot, "ExpBar/Text")->SetText("EXP +" + ToText(growth.IncExp));

    // A hero without level data gets 0 as the needed amount, so Fraction has to cope with a zero
    // divisor.
    const int needed = hero->LevelInfo() ? hero->LevelInfo()->RequiredExp : 0;
    engine::Need<engine::Slider>(slot, "ExpBar/Progress")->SetValue(Fraction(hero->Exp(), needed));
}

}  // namespace

void CCampaignVictoryPopup::OnInit() {
    mNode = BattleResult::FoughtNode();
    mStar = Need<engine::Animator>("FX_Stars");
    BattleResult::HideBattleOverlay();
}

void CCampaignVictoryPopup::OnEnter() {
    Need<engine::Image>("DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/true));
    _LoadButtonAvailable();
    _LoadAnimStar();
    _LoadInfo();
    _LoadCharacters();
    _LoadItems();
}

bool CCampaignVictoryPopup::OnVisible() {
    // The wait applies to main nodes alone; elites play their stars too, but their buttons are
    // bound straight away. StarState() needs at least one star, which this condition ensures
    // before it is called.
    const bool countsStars = mNode && mNode->Type == ENodeType::Campaign_Main && mStars > 0;
    if (countsStars && !CGameUtility::CheckAnimationDone(mStar, StarState())) return false;

    // Less experience than the battle gave can only be what a level-up has left of it.
    const bool hasGrown = mNode && Me().Exp() < mNode->RequiredEnergy;
    if (CUserCache::GetUserLevelUp() || hasGrown) {
        // The level-up popup takes the place of the tutorial's "enter" note, which is not told in
        // that case.
        ShowPopupOnTop("UpAccPopup");
    } else {
        Lobby::TellTutorial(*this, "enter");
    }
    // Bound after the wait above, so taps during the star animation have no effect.
    OnTap("Next", &CCampaignVictoryPopup::OnClickNext);
    OnTap("Retry", &CCampaignVictoryPopup::OnClickRetry);
    OnTap("Quit", &CCampaignVictoryPopup::OnClickQuit);
    return true;
}

void CCampaignVictoryPopup::OnExit() { Lobby::TellTutorial(*this, "exit"); }

bool CCampaignVictoryPopup::OnInvisible() {
    // Empties the loot so that it doesn't add up with that of a later battle.
    mLoot.Clear();
    return true;
}

void CCampaignVictoryPopup::_LoadButtonAvailable() {
    if (!mNode) return;
    // All but elites are settled here. Retry is for main nodes, so a side node doesn't offer it.
    if (mNode->Type != ENodeType::Campaign_Elite) {
        Need("Retry").Show(mNode->Type == ENodeType::Campaign_Main);
        Need("Next").Show(HasSequel(*mNode));
        Need("TheEnd").Show(EndsChapter(*mNode));
        SetText("TheEnd", CLanguageManager::LoadKey("_result_chapter" + ToText(mNode->Chapter)));
        return;
    }
    const auto tries = CampaignNodes::Progress().GetEliteNode(mNode->_ID);
    const auto normal = CampaignNodes::Progress().GetNormalNodeOfEliteNode(mNode->_ID);
    // An elite with no record of tries keeps its Retry button; one with a record needs a turn
    // left.
    Need("Retry").Show(!tries || tries->Turn > 0);
    // An elite has no road of its own, so whether Next is offered depends on the normal node it
    // belongs to.
    Need("Next").Show(normal && normal->Info() && HasSequel(*normal->Info()));
}

void CCampaignVictoryPopup::_LoadAnimStar() {
    mStar.Show(mNode && mStars > 0);
    if (!mNode || mStars < 1) return;
    Need("Fallen").Show(mStars < ZCampaignNode::MostStars);
    // The type is part of the loop's condition, so other nodes skip the loop and keep the
    // template's star sprites. For elites the sprite depends on which of the elite tabs the node
    // belongs to.
    for (int index = 0; mNode->Type == ENodeType::Campaign_Elite && index < ZCampaignNode::MostStars;
         ++index) {
        Need<engine::Image>(engine::Format("//FX_Star_{0}_01", index))
            ->SetSprite(CUxAssetManager::LoadWorldMapEliteStarStatus(CampaignNodes::TabOf(mNode->_ID)));
    }
    mStar->Play(StarState());
}

// The states count from 0: three stars play "FXStar2". Both callers make sure that mStars is at
// least 1.
std::string CCampaignVictoryPopup::StarState() const { return "FXStar" + ToText(mStars - 1); }

void CCampaignVictoryPopup::_LoadInfo() {
    const ZUserProfile& player = Me();
    const ZReward& reward = player.CurReward();
    Need<Label>("Info/AccountLevel")->SetText(ToText(player.Level()));
    // The reward's own experience is used just when the node is unknown.
    Need<Label>("Info/AccountExp")->SetText("+" + ToText(mNode ? mNode->RequiredEnergy : reward.Exp));
    Need<Label>("Gold")->SetText("+" + ToText(reward.Gold));
}

void CCampaignVictoryPopup::_LoadCharacters() {
    const auto& grown = Me().CurReward().ListCharacterExp;
    const auto slots = Need("Characters")->Children();
    // Stops at the shorter list: with five heroes and four slots the fifth isn't shown, and with
    // fewer heroes the remaining slots are left as they are.
    for (size_t index = 0; index < std::min(grown.size(), slots.size()); ++index)
        ShowGrowth(slots[index], grown[index]);
}

void CCampaignVictoryPopup::_LoadItems() {
    const std::vector<engine::SharedJson>& rewards = Me().ListRewardJson();
    // Just the first entry is read, and it may be null. Without one, Show below still runs, on
    // whatever the loot holds.
    if (!rewards.empty() && rewards.front()) {
        mLoot.SummaryReward(*rewards.front());
        // Tickets and diamonds are added one by one, on top of what the summary takes from the
        // same entry.
        for (const char* currency : {"RaidTicket", "Diamond"}) mLoot.AddCurrency(*rewards.front(), currency);
    }
    mLoot.Show(Need("Items"), CUserCache::GetIDItemFind());
}

// The three buttons differ only in the route they pass to Leave, which does the shared clean-up
// first.
void CCampaignVictoryPopup::OnClickNext() { Leave(&CCampaignVictoryPopup::_LoadNextNodeInfoPanel); }
void CCampaignVictoryPopup::OnClickRetry() { Leave(&CCampaignVictoryPopup::_ReloadNodeInfoPanel); }
void CCampaignVictoryPopup::OnClickQuit() { Leave(&CCampaignVictoryPopup::ReturnAlongFlow); }

// A castle that has just been won must get its defenders first.
void CCampaignVictoryPopup::Leave(void (CCampaignVictoryPopup::*onward)() const) {
    Lobby::HideTutorial();
    CAudioManager::Instance()->OnActionpharseEnd();
    // A won castle overrides whichever button was tapped, so the chosen route is not taken at all.
    CUserCache::FirstOwnerOfCastleNodeID > 0 ? _MoveToCastle() : (this->*onward)();
    CUxManager::Instance()->ShowLoading();
}

void CCampaignVictoryPopup::_LoadNextNodeInfoPanel() const { LeaveFor(NodeAfter(mNode)); }

void CCampaignVictoryPopup::_ReloadNodeInfoPanel() const { LeaveFor(mNode); }

void CCampaignVictoryPopup::_MoveToCastle() const {
    CUxManager::Instance()->PopFlow("CampaignNodeInfoPanel");
    // The current node is set before the castle opens; without a known node the former one stays.
    if (mNode) CampaignNodes::SetCurrentNode(*mNode);
    CampaignNodes::OpenCastle(CUserCache::FirstOwnerOfCastleNodeID);
}

// The way back is followed only if its panel belongs to a scene of the Lobby kind. For any other
// kind, or a panel without a scene, the campaign map opens instead.
void CCampaignVictoryPopup::ReturnAlongFlow() const {
    CUxManager* manager = CUxManager::Instance();
    const std::string panel = CampaignNodes::PopWayBack();
    const CUxScene* scene = manager->GetSceneOfPanel(panel);
    const bool leadsOut = scene && scene->kind == CUxScene::Kind::Lobby;
    leadsOut ? manager->ShowPanelOfScene(panel) : CCampaignMapPanel::Open();
}
