/*
 * Sets out what has to be loaded before a boss fight, as a list of steps, and does those that
 * belong to this mode. The order matters: the layout gives the places of the team and the unit of
 * the boss, and the map holds the objects that the stage looks for. The last step prepares the
 * overlay and hands over to the intro.
 */
#include "match/modes/boss/CBossMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/boss/BossStage.h"
#include "match/modes/common/Fighters.h"
#include "match/replay/BattleRecording.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"

namespace {

constexpr engine::Vector3 Middle;

// The bosses of the table, and the characters that they are.
constexpr std::pair<std::string_view, std::string_view> Characters[] = {
    {"b1", "b011"}, {"b2", "b012"}, {"b3", "b013"}, {"b4", "b014"}, {"b5", "b015"}};

// "b3" becomes "b013"; an ID that is not in the table comes back unchanged.
std::string CharacterOf(const std::string& bossID) {
    for (const auto& [boss, character] : Characters) {
        if (boss == bossID) return std::string(character);
    }
    return bossID;
}

std::shared_ptr<ZUserProfile> Player() { return CDataManager::Instance()->FakeProfileA; }

}  // namespace

std::vector<BattleMode::LoadingStep> CBossMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    // The steps run after this method has returned, so they take copies of what they need from the
    // node.
    const ZNodeInfo node = NodeOf(*mRecord);
    return {
        {Beginning, Once([this] { BeginRecording(); })},
        {Config, [this, layout = node.LogicID] { return mLoader.LoadConfig(layout); }},
        {Map, [scene = node.SceneID] { return BattleLoader::LoadPaths(scene); }},
        {Map, Once([this] { mStage = std::make_unique<BossStage>(); })},
        {CharTeamA, [this] { return LoadMyTeam(); }},
        {CharTeamB, Once([this] { LoadBoss(); })},
        {Skill, [this] { return mLoader.LoadSkill(); }},
        {ExtraSkill,
         [this] { return mLoader.LoadExtraSkill(CEntityManager::Instance()->OwnerHeroes, Player().get()); }},
        {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
        {Particle, BattleLoader::LoadWeather},
        {Ux, [this, music = node.BGMusic] { return mLoader.LoadAppearance(music); }},
        {UserInput, Once([this] { mInputController = BattleLoader::LoadUserInput(); })},
        {Condition, [this] { return SetUp(); }},
        {Ending, Once([this] { StartIntro(); })},
    };
}

void CBossMode::BeginRecording() const {
    // Comes before the other steps, so that what they draw at random starts from the seed of the
    // record.
    CGameUtility::SetRandomSeed(mRecord->RandomSeed);
    std::vector<std::string> team;
    for (const auto& unit : mRecord->SelectedCharacters) team.push_back(unit->Base.ID);
    // Replays know no bosses.
    BattleRecording::LoadReplayManager(EReplayGameType::Crusade,
                                       mRecord->NodeInfo ? mRecord->NodeInfo->_ID : 0, team);
}

// Whom the player does not own leaves his place empty.
bool CBossMode::LoadMyTeam() {
    const LineUp& team = mRecord->SelectedCharacters;
    const Places& places = Waypoint(0);
    // Stops at the shorter list: four chosen fighters and three places give three rounds. The
    // place goes by the index in the line-up, so nobody moves up when one is passed over.
    return mLoader.OneByOne(std::min(team.size(), places.size()), [&](size_t index) {
        const auto owned = Player()->GetCharacter(team[index]->Base.ID);
        if (owned) Fighters::LoadOwned(*owned, index + 1, places[index], {.lookAt = Middle});
    });
}

void CBossMode::LoadBoss() {
    const std::shared_ptr<CNodeCharacterInfo> unit = Layout().Boss;
    if (!unit) return;
    // The unit is shared with the layout, so the ID changes there as well. It is worked out from
    // the record and not from the unit's old ID, so doing this again gives the same character.
    unit->Base.ID = CharacterOf(mRecord->BossID);
    mBoss = Fighters::LoadCharacter(unit, {.team = VORN::ETeam::TeamB, .lookAt = Middle});
    if (!mBoss) return;
    // He is put out of sight, not out of the fight: he still joins the enemies below.
    SetBossVisible(false);
    Fighters::ApplyRank(*mBoss);
    CEntityManager::Instance()->AddEnemyCharacter(mBoss.Get());
    CPoolerManager::Instance()->UseUx_FilledChase(mBoss.Get(), mBoss->ScaleRatio);
}

void CBossMode::StartIntro() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        overlay->HideLoadingTheme();
        overlay->HideAllUI();
        overlay->SetUltimate(false);
        overlay->SetBossPowerUp(-1);
        overlay->SetBossTotalDamage(-1);
        overlay->SetSkip({this, &CBossMode::_OnClickSkip});
    }
    // Update leaves the camera alone while State is Loading, so from here on the picture follows
    // the stage.
    State = VORN::EMatchState::Intro;
}
