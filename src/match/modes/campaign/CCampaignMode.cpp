/*
 * Leads a campaign battle through its walks and its ending, and adds the mode to the table of
 * match modes. In the state Moving a walk is made, stepped and dropped, and then the fight on the
 * next piece begins. In the ending, one phase follows another over successive steps: result,
 * analytics, return of the particles, rest. Pausing is blocked during walks and the ending, and
 * the game mode read at construction decides on labels, reports and the panel to return to.
 */
#include "match/modes/campaign/CCampaignMode.h"

#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CItemDropEffectManager.h"
#include "match/modes/campaign/CTestCampaignMode.h"
#include "match/modes/campaign/CampaignEnding.h"
#include "match/modes/campaign/CampaignWalk.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"

using VORN::EGameMode;
using VORN::EMatchEnding;
using VORN::EMatchState;

namespace {

// The table of checks in the fight has ten entries, so one round of it lasts a second.
constexpr float TickSeconds = 0.1f;

// Does nothing when the screens or the button do not exist. The grey look always goes with the
// lock.
void AllowPause(bool isAllowed) {
    const CUxManager* screens = CUxManager::Existing();
    auto* button = screens ? screens->GetUxComponentByName<CUxButtonBasic>("Pause") : nullptr;
    if (!button) return;
    button->SetInteractable(isAllowed);
    button->SetGray(!isAllowed);
}

// A node of chapter 3 gives "Campaign_3"; without node information it is "Campaign_0". The match
// info itself must exist, which isPrepared tests.
std::string ModeName() {
    const std::shared_ptr<ZNodeInfo>& node = CDataManager::Instance()->CampaignMatchInfo->NodeInfo;
    return "Campaign_" + engine::ToText(node ? node->Chapter : 0);
}

// Nobody else would watch a battle of the campaign.
std::optional<std::string> NameOfReplay() {
    if (CUserCache::GetGameMode() == EGameMode::Campaign) return std::nullopt;
    return CDataManager::Instance()->CampaignMatchInfo->MatchID;
}

}  // namespace

// isPrepared guards the other entries: both ModeName() and the constructor read the match info
// without testing it.
void RegisterCampaignMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::Campaign,
         .isPrepared = [] { return CDataManager::Instance()->CampaignMatchInfo != nullptr; },
         .name = ModeName,
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CCampaignMode>(); },
         .hud = HudParts{.pooler = true,
                         .skill = true,
                         .coinDrop = true,
                         .itemDrop = true,
                         .time = true,
                         .piece = true,
                         .pause = true,
                         .autoSkill = true,
                         .speed = true,
                         .stackcount = true,
                         .commandfill = true,
                         .ultimate = true},
         .canPause = true});
}

// NameOfReplay() runs for the base class before mGameMode is set, which is why it asks CUserCache
// itself. The record is held as a shared pointer, so it outlives a replacement in CDataManager.
CCampaignMode::CCampaignMode()
    : PiecesMode(NameOfReplay(), CDataManager::Instance()->GeneralInfo().Campaign.PieceTimeMs, TickSeconds),
      mRecord(CDataManager::Instance()->CampaignMatchInfo),
      mGameMode(CUserCache::GetGameMode()) {}

// Defined here because the header only declares the classes behind the unique pointers, and
// destroying them needs the full types.
CCampaignMode::~CCampaignMode() = default;

CCampaignMode* CCampaignMode::Instance() { return CMatchManager::Mode<CCampaignMode>(); }

bool CCampaignMode::IsCrusade() const { return mGameMode == EGameMode::Crusade; }

// Pieces are fought from index 1, so with four entries the last is 3 and there are three fights.
int CCampaignMode::LastPiece() {
    return static_cast<int>(CDataManager::Instance()->CampaignNodeConfig->Pieces.size()) - 1;
}

std::vector<CCharacter*> CCampaignMode::Defenders() const { return mEnemies->All(); }

// Cleared before every step and set again only by _UpdatePlaying(), so IsPlaying() is false in all
// other states. Effects of received items go on during walks and the ending too, so that they can
// finish.
void CCampaignMode::FixedUpdate(float dt) {
    mIsPlaying = false;
    if (State != EMatchState::Loading && State != EMatchState::Pause) OnUpdateReceivedItemEffect.Raise(dt);
    PiecesMode::FixedUpdate(dt);
}

// The first call of a walk only creates it; later calls step it until it reports its end. Dropping
// it then makes the next Moving state begin a new one. PlayingState is set before State, so the
// fight starts at its beginning.
void CCampaignMode::_UpdateMoving(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    if (!mWalk) return BeginWalk();
    if (!mWalk->Step(dt)) return;
    mWalk.reset();
    AllowPause(true);
    PlayingState = VORN::EMatchPlaying::Beginning;
    State = EMatchState::Playing;
}

void CCampaignMode::BeginWalk() {
    AllowPause(false);
    // The index is raised here and nowhere else in the walk, so it already names the piece ahead.
    // It equals 1 on the first walk only, when the camera rig's animator is switched on.
    if (++CurrentPieceIndex == 1)
        engine::May<engine::Animator>(CMatchManager::Cameras()->Rig(), "")->SetEnabled(true);
    // The walk decides when to call UpdateUIPiece(), so the display does not change at the moment
    // the index does.
    mWalk = std::make_unique<CampaignWalk>(*mMap, CurrentPieceIndex, mInputController.Get(),
                                           engine::Callback<>(this, &CCampaignMode::UpdateUIPiece));
    CReplayManager::Instance()->OnUpdateTimeDisable();
}

// On the first of three pieces this shows "1/3", and the time display starts again from zero.
void CCampaignMode::UpdateUIPiece() {
    if (CPlayPanel* overlay = PlayPanel())
        overlay->SetPiece(engine::Format("{0}/{1}", CurrentPieceIndex, LastPiece()));
    UpdateUITime(mPieceTimeMs, 0);
}

// Handles one phase per step. ShowResult repeats until the result screen reports its end; Tracking
// and ClearParticle take one step each, so reports are sent once and particles are returned once.
// Ending only keeps the speed at 1.
void CCampaignMode::_UpdateEnding(float dt) {
    switch (mMatchEnding) {
        case EMatchEnding::Beginning: return BeginEnding();
        case EMatchEnding::ShowResult:
            if (mEnding->Update(dt)) mMatchEnding = EMatchEnding::Tracking;
            return;
        case EMatchEnding::Tracking:
            Track();
            mMatchEnding = EMatchEnding::ClearParticle;
            return;
        case EMatchEnding::ClearParticle:
            for (const auto& particle : mItemDropEffectManager->GetUnclearParticleList())
                CPoolerManager::Instance()->ReturnParticleInstance(particle);
            mMatchEnding = EMatchEnding::Ending;
            return;
        default: return SetSpeed(1);
    }
}

void CCampaignMode::BeginEnding() {
    // There is nothing left to pause.
    AllowPause(false);
    // A test battle goes straight to the next test: mEnding stays empty, so the phase must not
    // become ShowResult, which would use it.
    if (mGameMode == EGameMode::TestCampaign) {
        CTestCampaignMode::Instance()->NextTest();
        mMatchEnding = EMatchEnding::Ending;
        return;
    }
    const CampaignEnding::Outcome outcome{.record = mRecord,
                                          .isCrusade = IsCrusade(),
                                          .isWon = IsWon(),
                                          .replayID = mReplayID,
                                          .accountLevel = mCDAccountLevel};
    // The close button of the result leads back to _OnClickClose() of this mode, so the ending
    // must not outlive it.
    mEnding = std::make_unique<CampaignEnding>(outcome, *mMap,
                                               engine::Callback<>(this, &CCampaignMode::_OnClickClose));
    mMatchEnding = EMatchEnding::ShowResult;
}

// Crusades are reported under "Challenge"; every other mode under the name of its enum value.
std::string CCampaignMode::AnalyticsLabel() const {
    return IsCrusade() ? "Challenge" : engine::EnumName(mGameMode);
}

// The report on single characters is for the campaign alone; the one on energy is sent for each
// mode that reaches this phase.
void CCampaignMode::Track() const {
    if (mGameMode == EGameMode::Campaign)
        CAnalyticTrackingMethod::SendCharCampaignAnalyticReport(mResult, mCDAccountLevel, mListCDCharacter);
    CAnalyticTrackingMethod::SendEnergyOutUseAnalyticReport(mResult, mCDAccountLevel, AnalyticsLabel());
}

// Quitting sends a report of its own, with no result in it, instead of those in Track().
void CCampaignMode::_ClickButtonQuit() {
    LeaveTo(IsCrusade() ? "CrusadeNodeInfoPanel" : "CampaignMapPanel");
    CAnalyticTrackingMethod::SendEnergyOutUseQuitAnalyticReport(AnalyticsLabel(), mCDAccountLevel);
}

// Silences flat and spatial effects before leaving, so that no sound of the battle runs on into
// the menu.
void CCampaignMode::_OnClickClose() {
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    LeaveTo(IsCrusade() ? "CrusadePanel" : "CampaignMapPanel", true);
}
