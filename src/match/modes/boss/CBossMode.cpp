/*
 * Runs a boss fight from its opening to its end. State names the phase, and the intro and the
 * fight each have a smaller state of their own that moves on step by step. Variants hook into
 * BeginIntro, UpdateIntro and UpdateStart; after them Race takes over. It moves the world, checks
 * for the end, and then brings the locks, the clock and the damage up to date. When the fight is
 * over, the score is taken once and BossEnding does the rest.
 */
#include "match/modes/boss/CBossMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/CCharacterController.h"
#include "core/ZMathHelper.h"
#include "data/CUserCache.Account.h"
#include "engine/Numbers.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/boss/BossEnding.h"
#include "match/modes/boss/BossStage.h"
#include "match/modes/boss/CBossMode1.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "tables/CDataManager.h"

using engine::Vector3;
using VORN::EMatchIntro;
using VORN::EMatchPlaying;
using VORN::EMatchState;

namespace {

constexpr int PatternWithOpening = 1;

CDataManager& Data() { return *CDataManager::Instance(); }
std::vector<CCharacter*>& Team() { return CEntityManager::Instance()->OwnerCharacters; }
std::vector<CCharacter*>& Enemies() { return CEntityManager::Instance()->EnemyCharacters; }

// Without a layout this answers false, and the plain mode is named and made.
bool HasOpening() { return Data().BossNodeConfig && Data().BossNodeConfig->Pattern == PatternWithOpening; }

// Only the layout of the node tells which of the two it is.
std::string NameOfMode() {
    if (const auto& node = Data().BossMatchInfo->NodeInfo) Data().LoadLogicNode(node->LogicID);
    return HasOpening() ? "Boss01" : "Boss";
}

// Adds or takes off one lock for each call. SetAttackable(false, false, false) thus gives the boss
// two, one as an enemy and one by himself, and the call with three times true takes two off.
void SetLocked(CCharacter& character, bool isLocked) {
    if (isLocked) {
        character.AddLockAttack();
    } else {
        character.RemoveLockAttack(1);
    }
}

void ShowBar(const CCharacter& character, bool isShown) {
    if (character.FilledChase) character.FilledChase->SetManualVisible(isShown);
}

}  // namespace

void RegisterBossMode() {
    RegisterMatchMode({.order = VORN::EModeRow::Boss,
                       .isPrepared = [] { return Data().BossMatchInfo != nullptr; },
                       .name = NameOfMode,
                       .make = []() -> std::shared_ptr<IMatchMode> {
                           if (HasOpening()) return std::make_shared<CBossMode1>();
                           return std::make_shared<CBossMode>();
                       },
                       .hud = HudParts{.pooler = true,
                                       .skill = true,
                                       .time = true,
                                       .boss = true,
                                       .autoSkill = true,
                                       .speed = true,
                                       .stackcount = true,
                                       .ultimate = true},
                       .hasOwnCamera = true});
}

CBossMode::CBossMode() : mRecord(Data().BossMatchInfo) {}

// Defined here because the header knows BossStage and BossEnding by name alone, and unique_ptr
// needs the whole types to delete them.
CBossMode::~CBossMode() = default;

CBossMode* CBossMode::Instance() { return CMatchManager::Mode<CBossMode>(); }

const CBossNodeConfig& CBossMode::Layout() { return *Data().BossNodeConfig; }

const Places& CBossMode::Waypoint(size_t index) {
    // Static, since a reference to it is returned. An index past the end gives an empty list, so
    // callers loop over nothing.
    static const Places Nowhere;
    const std::vector<Places>& way = Layout().IntroTeamPositions;
    return index < way.size() ? way[index] : Nowhere;
}

// Whole seconds: 90500 ms give 90.
int CBossMode::MatchSeconds() { return Data().GeneralInfo().Boss.MatchTimeMs / 1000; }

// Narrower than the test in OnClickPause, which also lets the player pause while UpdateStart is
// still preparing the field.
bool CBossMode::IsPlaying() const {
    return State == EMatchState::Playing && PlayingState == EMatchPlaying::Playing;
}

void CBossMode::Update(float /*dt*/) {
    const engine::Camera* camera = mStage ? mStage->SceneCamera() : nullptr;
    if (camera && State != EMatchState::Loading) CMatchManager::Cameras()->Follow(*camera);
}

void CBossMode::OnClickPause() {
    if (State != EMatchState::Playing) return;
    MatchPause = VORN::EMatchPause::Beginning;
    State = EMatchState::Pause;
}

// Needs the stage, so it must not be called before the loading step that makes it.
void CBossMode::SetCamera(std::string_view anim) { mStage->SetCamera(anim); }

void CBossMode::CountPowerUp() {
    ++mCountPowerUp;
    if (PlayPanel()) PlayPanel()->SetBossPowerUp(mCountPowerUp);
}

// The boss is among the enemies, too, so he counts twice.
void CBossMode::SetAttackable(bool isOwnerEnable, bool isEnemyEnable, bool isBossEnable) {
    if (!mBoss) return;
    if (mInputController) mInputController->SetEnableControl(isOwnerEnable);
    for (CCharacter* character : Team()) SetLocked(*character, !isOwnerEnable);
    for (CCharacter* character : Enemies()) SetLocked(*character, !isEnemyEnable);
    SetLocked(*mBoss, !isBossEnable);
    mHolds.reset();
    // Remembers what the boss is doing while the team is held. When Race finds him doing something
    // else, LetGoOfTeam frees everyone, and that call clears mHolds again, so it happens once for
    // each hold.
    if (!isOwnerEnable) mHolds = mBoss->CharController()->GetAnimState();
    _LookAtAttackTeam();
}

// A stun may break off the very animation that would have let go of the team at its end.
void CBossMode::LetGoOfTeam() {
    if (mHolds && mBoss->CharController()->GetAnimState() != *mHolds) SetAttackable(true, true, true);
}

void CBossMode::SetShowHealthBar(bool isOwnerVisible, bool isEnemyVisible, bool isBossVisible) const {
    for (const CCharacter* character : Team()) ShowBar(*character, isOwnerVisible);
    for (const CCharacter* character : Enemies()) ShowBar(*character, isEnemyVisible);
    if (mBoss) ShowBar(*mBoss, isBossVisible);
}

void CBossMode::SetBossVisible(bool visible) const {
    constexpr float OutOfSight = 99999;
    if (!mBoss) return;
    const Vector3 place = mBoss->SceneObject()->LocalPosition();
    // Height 99999 hides him and 0 brings him back; x and z stay. He remains among the enemies, so
    // hiding him does not end the fight.
    mBoss->SetPosition({place.x, visible ? 0 : OutOfSight, place.z});
    _LookAtAttackTeam();
}

void CBossMode::_LookAtAttackTeam() const {
    mBoss->SceneObject()->SetRotation(engine::Quaternion::FromEuler(Layout().BossRotation));
}

void CBossMode::MoveTeam(std::span<const Vector3> positions, bool isTeleport) {
    for (size_t index = 0; index < std::min(positions.size(), Team().size()); ++index) {
        CCharacter& character = *Team()[index];
        // The order is given for a teleport, too, so that his goal is the place he is set on and
        // not an older one.
        character.Order(VORN::EAction::CHARACTER_MOVE, positions[index], VORN::ETargetType::None);
        if (isTeleport) character.SetPosition(positions[index]);
        character.SetRefreshPath(true);
    }
}

// One arrival is enough, so a fighter who is held up does not stop the others. With no places the
// answer is false.
bool CBossMode::CheckMoveComplete(std::span<const Vector3> positions, float radius) {
    for (size_t index = 0; index < std::min(positions.size(), Team().size()); ++index) {
        if (ZCore::ZMathHelper::Distance(Team()[index]->GetPosition(), positions[index]) <= radius)
            return true;
    }
    return false;
}

void CBossMode::TeamLookAt(Vector3 pos) {
    for (CCharacter* character : Team()) character->SceneObject()->LookAt(pos);
}

void CBossMode::_UpdateIntro(float dt) {
    switch (mMatchIntro) {
        case EMatchIntro::Beginning:
            if (!BeginIntro()) return;
            SetAttackable(false, false, false);
            SetShowHealthBar(false, false, false);
            mMatchIntro = EMatchIntro::Intro;
            return;
        case EMatchIntro::Intro:
            FrozenStep();
            if (UpdateIntro(dt)) mMatchIntro = EMatchIntro::Ending;
            return;
        // _OnClickSkip jumps here from the intro, so the next step ends it, whatever UpdateIntro
        // still had to do.
        case EMatchIntro::Ending:
            FrozenStep();
            if (PlayPanel()) PlayPanel()->SetSkip(nullptr);
            State = EMatchState::Playing;
            return;
    }
}

void CBossMode::_UpdatePlaying(float dt) {
    switch (PlayingState) {
        case EMatchPlaying::Beginning:
            FrozenStep();
            if (UpdateStart(dt)) BeginRace();
            return;
        case EMatchPlaying::Playing: return Race(dt);
        case EMatchPlaying::OnEndMatch:
            KeepReplay();
            State = EMatchState::Ending;
            return;
        default: return;
    }
}

void CBossMode::BeginRace() {
    // Also clears mHolds, which the lock of the opening had set, so the first Race step has
    // nothing to let go.
    SetAttackable(true, true, true);
    // The overlay has a bar for the boss.
    SetShowHealthBar(true, true, false);
    PrepareField(engine::Scene::Find("arena_2"), Enemies());
    if (CPlayPanel* overlay = PlayPanel()) {
        overlay->ShowSpeed();
        overlay->ShowAuto();
        overlay->SetAuto(CUserCache::GetActiveAuto());
    }
    PlayingState = EMatchPlaying::Playing;
}

void CBossMode::Race(float dt) {
    // The world moves first, so a last blow counts in the same step. On the final step the clock
    // and the damage on the overlay are no longer brought up to date.
    CVORN::Instance()->FixedUpdate(dt);
    if (CheckEndGame()) {
        SetSpeed(1);
        // Running out of time is a defeat as well, as the boss still stands; the score does not
        // depend on this.
        mResult = mBoss && mBoss->IsAlive() ? "lose" : "win";
        PlayingState = EMatchPlaying::OnEndMatch;
        return;
    }
    LetGoOfTeam();
    _UpdateTime(dt);
    _UpdateTotalDamage();
}

// none_of is true for an empty list, so if nobody was loaded on one side the fight ends at its
// first step.
bool CBossMode::CheckEndGame() const {
    return mTotalTime >= static_cast<float>(MatchSeconds()) ||
           std::ranges::none_of(Team(), &CCharacter::IsAlive) ||
           std::ranges::none_of(Enemies(), &CCharacter::IsAlive);
}

// With 90 seconds to fight and 12.7 gone, TotalNodeTime is 12700 and the overlay gets (90 - 12) *
// 1000 = 78000.
void CBossMode::_UpdateTime(float dt) {
    mTotalTime += dt;
    TotalNodeTime = mTotalTime * 1000;
    // Whole seconds on both sides: what has begun is gone.
    UpdateUITime((MatchSeconds() - engine::Truncate(mTotalTime)) * 1000, 0);
}

void CBossMode::_UpdateTotalDamage() const {
    if (PlayPanel()) PlayPanel()->SetBossTotalDamage(mBoss->StatisticalComponent()->TotalDamageReceived);
}

// Less than the damage on the overlay if he was healed.
int CBossMode::Score() const {
    if (!mBoss) return 0;
    // Full health of 5000 with 3200 left gives 1800. The fraction is cut off after the
    // subtraction, not before.
    return engine::Truncate(mBoss->GetCharacterData()->GetHP() - static_cast<float>(mBoss->GetHealth()));
}

void CBossMode::_UpdateEnding(float dt) {
    // Made at the first step of the ending, so Score is read once and later changes to his health
    // do not alter what is reported.
    if (!mEnding) {
        if (mBoss) mBoss->CharController()->SetAnimState(VORN::EAnimState::Idle);
        mEnding = std::make_unique<BossEnding>(mRecord->MatchID, Score(),
                                               engine::Callback<>(this, &CBossMode::_OnClickClose));
    }
    mEnding->Update(dt);
}

void CBossMode::_ClickButtonQuit() { LeaveTo("MainMenuPanel", true); }

void CBossMode::_OnClickClose() {
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    LeaveTo("MainMenuPanel", true);
}
