/*
 * Loads an assault step by step and then starts it. LoadingPlan lists the steps in the order they
 * run: the random seed and the recording, then the layout and the map, both teams and the tower,
 * and last their skills, the interface and the input. FakeProfileA is the attacker and
 * FakeProfileB the defender throughout. Defenders are loaded by base but filed by map piece, which
 * is how the battle looks them up later. StartBattle hands over to the walking phase by setting
 * State.
 */
#include "match/modes/assault/CAssaultV2Mode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/assault/AssaultMap.h"
#include "match/modes/assault/AssaultWalk.h"
#include "match/modes/common/Fighters.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayManager.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"

namespace {

// The first attacker has number 1, the first defender of base 2 number 21.
constexpr size_t NumbersOfBase = 10;

std::shared_ptr<ZUserProfile> Attacker() { return CDataManager::Instance()->FakeProfileA; }
std::shared_ptr<ZUserProfile> Defender() { return CDataManager::Instance()->FakeProfileB; }

}  // namespace

// A step that returns a bool is called again until it returns true, while Once wraps work that is
// done in a single call. The lambdas copy the fields they need from node, which is a local and
// gone by the time they run.
std::vector<BattleMode::LoadingStep> CAssaultV2Mode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    const ZNodeInfo node = NodeOf(*mRecord);
    return {
        {Beginning, Once([this] { SetUp(); })},
        {Replay, Once([this, nodeID = node._ID] { LoadReplayManager(nodeID); })},
        {Config, [this, layout = node.LogicID] { return mLoader.LoadConfig(layout); }},
        {Map, [scene = node.SceneID] { return BattleLoader::LoadPaths(scene); }},
        {Map, Once([this] { mMap = std::make_unique<MapPieces>(); })},
        {CharTeamA, [this] { return LoadTeamAttack(); }},
        {CharTeamB, [this] { return LoadTeamDefend(); }},
        {SpecialObject, Once(LoadTower)},
        {Skill, [this] { return mLoader.LoadSkill(); }},
        {ExtraSkill,
         [this] {
             return mLoader.LoadExtraSkill(CEntityManager::Instance()->OwnerHeroes, Attacker().get());
         }},
        {ExtraSkill,
         [this] {
             return mLoader.LoadExtraSkill(CEntityManager::Instance()->EnemyHeroes, Defender().get());
         }},
        {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
        {Ux, [this, music = node.BGMusic] { return mLoader.LoadAppearance(music); }},
        {UserInput, Once([this] { mInputController = BattleLoader::LoadUserInput(); })},
        {Ending, Once([this] { StartBattle(); })},
    };
}

void CAssaultV2Mode::SetUp() {
    // The seed comes from the record and is set before the other steps, so that the same record
    // yields the same random sequence.
    CGameUtility::SetRandomSeed(mRecord->RandomSeed);
    m_CDAccountLevel = CAnalyticTrackingMethod::LevelText(Attacker()->Level());
}

void CAssaultV2Mode::LoadReplayManager(int nodeID) const {
    BattleRecording::LoadReplayManager(IsGuildWar() ? EReplayGameType::GuildWar : EReplayGameType::AssaultV2,
                                       nodeID, mRecord->SelectedCharIDs);
    BattleRecording::RecordPlayers();
}

// Whom the profile does not hold leaves his slot empty.
bool CAssaultV2Mode::LoadTeamAttack() {
    const std::vector<std::string>& ids = mRecord->SelectedCharIDs;
    return mLoader.OneByOne(ids.size(), [&](size_t slot) {
        const auto owned = Attacker()->GetCharacter(ids[slot]);
        // The layout is asked by base, and BaseLevel is already the number of the outermost base,
        // so no Opposite is needed here.
        const engine::Vector3 place = AssaultMap::Layout().GetAttackerEntrancePosition(
            Defender()->AssaultV2().BaseLevel, static_cast<int>(slot));
        // Only who was really loaded is kept, so the list has no gaps: when the second of three is
        // missing, the third stands at index 1. The potion popup therefore matches portraits to
        // fighters by ID and not by index.
        if (owned && Fighters::LoadOwned(*owned, slot + 1, place, {})) mListCharacterData.push_back(owned);
    });
}

// Base by base; one without defenders is the last that is looked at.
bool CAssaultV2Mode::LoadTeamDefend() {
    const ZAssaultV2& defence = Defender()->AssaultV2();
    const std::span<const std::string> ids = defence.GetDefenderIDs(mLoadingBase);
    const auto load = [&](size_t slot) { LoadDefender(ids[slot], slot); };
    if (!mLoader.OneByOne(ids.size(), load)) return false;
    // mLoadingBase moves on only when the whole base is loaded. With a BaseLevel of 3 it runs 1,
    // 2, 3, and the step is done when it reaches 4.
    return ids.empty() || ++mLoadingBase > defence.BaseLevel;
}

void CAssaultV2Mode::LoadDefender(const std::string& id, size_t slot) {
    const auto owned = Defender()->GetCharacter(id);
    if (!owned) return;
    // Only the outermost base is visible from the start; the others wait hidden until
    // AssaultWalk::Appear. The numbers stay distinct as long as a base has at most ten defenders:
    // the last slot of base 1 gets 20 and base 2 begins at 21.
    CCharacter* character =
        Fighters::LoadOwned(*owned, static_cast<size_t>(mLoadingBase) * NumbersOfBase + slot + 1,
                            AssaultMap::Layout().GetDefenderPosition(mLoadingBase, static_cast<int>(slot)),
                            {.team = VORN::ETeam::TeamB,
                             .castsByItself = true,
                             .isShown = mLoadingBase == Defender()->AssaultV2().BaseLevel});
    if (!character) return;
    // Filed under the piece and not the base, because Defenders() asks with CurrentPieceIndex.
    CEntityManager::Instance()->SetEnemy(AssaultMap::Opposite(mLoadingBase), character);
    m_CDOpponentChars.push_back(owned);
}

// The tower belongs to the innermost base and so to the last piece. It is visible at once only
// when that base is the sole one; otherwise it appears together with the defenders there. A
// defence without a tower row simply has none.
void CAssaultV2Mode::LoadTower() {
    const auto row = Defender()->AssaultV2().TowerInfo();
    if (!row) return;
    const auto unit = std::make_shared<CNodeCharacterInfo>(row->CharID, row->Level, 1, row->Star, 1);
    unit->Base.Position = AssaultMap::Layout().GetTowerPosition();
    CCharacter* tower = Fighters::LoadCharacter(unit, {.team = VORN::ETeam::TeamB,
                                                       .castsByItself = true,
                                                       .isShown = Defender()->AssaultV2().BaseLevel == 1});
    if (!tower) return;
    CEntityManager::Instance()->SetEnemy(AssaultMap::LastPiece(), tower);
    Fighters::Enlist(*tower);
}

void CAssaultV2Mode::StartBattle() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        overlay->SetPause(nullptr);
        overlay->SetAuto(false);
        overlay->SetSpeed(CUserCache::GetAssaultV2XSpeed());
    }
    CMatchManager::Cameras()->Adjust("Assault");
    // A duration of 0 puts the camera in place at once instead of letting it travel.
    CMatchManager::Cameras()->Move(
        AssaultMap::Layout().GetCameraLinkPosition(Defender()->AssaultV2().BaseLevel), 0);
    CMatchManager::ShowPlayPanel();
    Attacker()->AssaultV2().LoadtemsForMatch();
    CReplayManager::Instance()->OnMatchStart();
    // Set last, since from here on _UpdateMoving runs and needs the map, the teams and the input.
    State = VORN::EMatchState::Moving;
}
