/*
 * Loads a battle of the campaign or crusade as a plan of steps, each telling whether it is done,
 * so that long work can be spread over several calls. The order matters: the random seed is set
 * first, enemies are there before the rewards are hidden among them, and the input controller
 * exists before the tutorial script receives it. The last step fills the play panel and sets the
 * state to Moving, from where the walk to the first piece begins.
 */
#include "match/modes/campaign/CCampaignMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntity.h"
#include "battle/entities/CEntityManager.h"
#include "core/CGameUtility.Random.h"
#include "data/CUserCache.Account.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CItemDropEffectManager.h"
#include "match/modes/campaign/CTutorialCampaign.h"
#include "match/modes/campaign/CampaignFighters.h"
#include "match/modes/campaign/CampaignProgress.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayManager.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"

namespace {

// Null when no such profile is held, so callers check it or hand it on as it is.
const ZUserProfile* Attacker() { return CDataManager::Instance()->FakeProfileA.get(); }

// Entry 0 holds the slots of the player's heroes; the enemies are read from entry 1 on.
const auto& Pieces() { return CDataManager::Instance()->CampaignNodeConfig->Pieces; }

}  // namespace

// The steps run after this function has returned, so they capture the node's values by copy and
// never refer to the local node. Steps that finish in one go are wrapped in Once; the others
// return false as long as they have more to load.
std::vector<BattleMode::LoadingStep> CCampaignMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    const ZNodeInfo node = NodeOf(*mRecord);
    const int nodeID = node._ID;
    return {
        {Beginning, Once([this] { SetUp(); })},
        {Replay, Once([this, nodeID] { LoadReplayManager(nodeID); })},
        {Config, [this, layout = node.LogicID] { return mLoader.LoadConfig(layout); }},
        {Map, [scene = node.SceneID] { return BattleLoader::LoadPaths(scene); }},
        {Map, Once([this] { mMap = std::make_unique<MapPieces>(); })},
        {CharTeamA, [this] { return LoadTeamAttack(); }},
        {SpecialObject, [this, nodeID] { return nodeID != FusionLessonNode || LoadTutorialGuests(); }},
        {FusionTeamA, Once(CampaignFighters::LoadFusionTeamAttack)},
        {CharTeamB, [this] { return LoadTeamDefend(); }},
        {Skill, [this] { return mLoader.LoadSkill(); }},
        {ExtraSkill,
         [this] { return mLoader.LoadExtraSkill(CEntityManager::Instance()->OwnerHeroes, Attacker()); }},
        {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
        {ItemDropEffect, Once([this] { LoadItemDropEffect(); })},
        {Ux, [this, music = node.BGMusic] { return mLoader.LoadAppearance(music); }},
        {UserInput, Once([this] { mInputController = BattleLoader::LoadUserInput(); })},
        {Tutorial, Once([this, nodeID] { LoadTutorial(nodeID); })},
        {Ending, Once([this] { StartBattle(); })},
    };
}

// Seeds the random numbers from the record before anything is drawn, such as the carriers of the
// rewards in LoadItemDropEffect(). The account's level is noted now, because the battle may change
// it before the reports are sent; without a profile it counts as 0.
void CCampaignMode::SetUp() {
    CGameUtility::SetRandomSeed(mRecord->RandomSeed);
    mCDAccountLevel = CAnalyticTrackingMethod::LevelText(Attacker() ? Attacker()->Level() : 0);
    MapPieces::_LoadGeneralEnviromentQuality();
    BattleLoader::PlaceInLand(NodeOf(*mRecord));
    CampaignProgress::ReportEnteredNode();
}

// Takes the party from the record and not from the loaded heroes, since this step runs before
// LoadTeamAttack(). Any mode other than Campaign is filed as Crusade.
void CCampaignMode::LoadReplayManager(int nodeID) const {
    std::vector<std::string> party;
    for (const auto& selected : mRecord->SelectedCharacters) party.push_back(selected->Base.ID);
    const bool isCampaign = mGameMode == VORN::EGameMode::Campaign;
    BattleRecording::LoadReplayManager(isCampaign ? EReplayGameType::Campaign : EReplayGameType::Crusade,
                                       nodeID, party);
}

// Whom the profile does not hold leaves his slot empty.
bool CCampaignMode::LoadTeamAttack() {
    // Party and slots are matched by index and the shorter list decides: with five selected and
    // three slots, only the first three are loaded.
    const LineUp& party = mRecord->SelectedCharacters;
    const LineUp& slots = Pieces().front().Heroes;
    const bool isDone = mLoader.OneByOne(std::min(party.size(), slots.size()), [&](size_t slot) {
        const auto owned = Attacker() ? Attacker()->GetCharacter(party[slot]->Base.ID) : nullptr;
        // Only a hero who was really loaded is listed for analytics.
        if (owned && slots[slot] && CampaignFighters::LoadMember(slots[slot], *owned))
            mListCDCharacter.push_back(owned);
    });
    // Waits for the last member, because the order can be settled only once all heroes are in the
    // list.
    if (isDone) CampaignFighters::PutPairLast(CEntityManager::Instance()->OwnerHeroes);
    return isDone;
}

// Only the plan's SpecialObject step for the fusion lesson calls this; for other nodes that step
// is done at once. The guests join OwnerAssistants and not OwnerHeroes, so they are not part of
// the player's own line-up.
bool CCampaignMode::LoadTutorialGuests() {
    constexpr const char* Guests[] = {"h26", "h1"};
    const bool isDone = mLoader.OneByOne(std::size(Guests),
                                         [&](size_t guest) { CampaignFighters::LoadGuest(Guests[guest]); });
    if (isDone) CampaignFighters::PutPairLast(CEntityManager::Instance()->OwnerAssistants);
    return isDone;
}

// Piece by piece; one without enemies is the last that is looked at.
bool CCampaignMode::LoadTeamDefend() {
    // Covers a node that has no piece beyond entry 0, where reading the enemies would run past the
    // list.
    if (mLoadingPiece > LastPiece()) return true;
    const LineUp& units = Pieces()[static_cast<size_t>(mLoadingPiece)].Enemies;
    const auto load = [&](size_t index) { CampaignFighters::LoadEnemy(units[index], mLoadingPiece); };
    if (!mLoader.OneByOne(units.size(), load)) return false;
    // True ends the step. With pieces 0 to 3, finishing piece 1 moves the counter to 2 and returns
    // false, so the step is called again; finishing piece 3 makes it 4, which is beyond the last.
    return units.empty() || ++mLoadingPiece > LastPiece();
}

// The manager subscribes to the mode's events in its constructor, so it must exist before the
// event is raised. The enemies must be loaded too, as it draws the carriers from them.
void CCampaignMode::LoadItemDropEffect() {
    mItemDropEffectManager = std::make_unique<CItemDropEffectManager>(*this);
    OnSetRandomReward.Raise();
}

// Without a profile, or outside the tutorial and the fusion lesson, there is no script and
// mTutorialCampaign stays empty; its users test for that.
void CCampaignMode::LoadTutorial(int nodeID) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player || !(player->IsTutorial() || nodeID == FusionLessonNode)) return;
    mTutorialCampaign =
        CTutorialManager::Instance()->GetTutorialCampaign(nodeID, *this, mInputController.Get());
    // Without the script nobody would come to the help of a fallen team.
    IsTutorialFusion = mTutorialCampaign && nodeID == FusionLessonNode;
}

// The panel is optional, but the rest must happen in any case. The state is set last, so that the
// first walk starts with cameras, panel and replay ready.
void CCampaignMode::StartBattle() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        overlay->HideLoadingTheme();
        overlay->SetPause(CMatchManager::Quit);
        overlay->SetSpeed(IsCrusade() ? CUserCache::GetCrusadeXSpeed() : CUserCache::GetCampaignXSpeed());
        overlay->SetAuto(CUserCache::GetActiveAuto());
    }
    CMatchManager::Cameras()->Adjust("Campaign");
    CMatchManager::ShowPlayPanel();
    CReplayManager::Instance()->OnMatchStart();
    State = VORN::EMatchState::Moving;
}
