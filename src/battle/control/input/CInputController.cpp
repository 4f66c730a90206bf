/*
 * Sets the controller up and drives it through the battle. SetEntity must come before Init, which
 * reads the gauge figures, builds the helper parts and loads the overlay. After that FrameStep
 * advances gestures, radar, gauge and cinematics, while ManualFixupdate has the waiting commands
 * carried out. The lesson data kept here is one record that the setters replace and the predicates
 * interpret.
 */
#include "battle/control/input/CInputController.h"

#include "battle/control/input/CTouchInput.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "battle/skills/CCommandSkillCompoment.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

namespace {

// In multiplayer these stand in for the starting value and the regeneration of the gameplay
// config; the first milestone comes from the config in both cases.
constexpr float RealTimeInitialization = 16000, RealTimeRegeneration = 80;

}  // namespace

CInputController::CInputController() = default;
CInputController::~CInputController() = default;

// An entity that is not a CInput leaves the reference null. FrameStep and the queries here then do
// nothing or give a neutral answer.
void CInputController::SetEntity(CEntity* entity) { Input = dynamic_cast<CInput*>(entity); }

CEntity* CInputController::GetEntity() const { return Input.Get(); }

VORN::ETeam CInputController::GetTeam() const { return Input ? Input->GetTeam() : VORN::ETeam::Neutral; }

// The order matters: the gauge figures must be set before LoadCharacterUI, because BindGauge
// computes the first fill from them.
void CInputController::Init() {
    if (const auto config = CDataManager::Instance()->GameplayConfig()) {
        MILESTONE_01 = config->F1_MILESTONE;
        const bool isRealTime = CMatchManager::IsMPMode();
        INITIALIZATION = isRealTime ? RealTimeInitialization : config->F_INITIALIZATION;
        REGEN = isRealTime ? RealTimeRegeneration : config->F_REGEN;
        const ZUserProfile* player = ZUserProfile::Instance();
        // The bound is exclusive: with a limit of 5, a player at level 4 gets the hint and one at
        // level 5 does not. Without a profile the hint stays at Given and is not shown.
        if (player && player->Level() < config->InactiveMoveIndicatorAtAccLevel) mHint = Hint::Due;
    }
    CDataManager::Instance()->Input = Input;
    mTouchInput = std::make_unique<CTouchInput>(*this);
    LoadCharacterUI();
    // Has to follow LoadCharacterUI, which is where the tooltip is found.
    mTooltip.Hide();
    CMatchManager::AddController(this);

    mRadarComponent = std::make_unique<CRadaComponent>(Owner());
    mRadarComponent->CurrentTeam = GetTeam();
    // The largest value of the type, 65535, so that in practice distance does not limit the scan.
    mRadarComponent->DetectedRange = std::numeric_limits<uint16_t>::max();
    mRadarComponent->ScanMode = mRadarComponent->QueryMode = VORN::EScanMode::AllEnemyAlive;
    mCommandSkillComponent = std::make_unique<CCommandSkillCompoment>(*this);
    mCinematic = std::make_unique<CSpecialCharEffectCompoment>();
}

bool CInputController::IsActive() const { return Owner()->IsActiveInHierarchy(); }

bool CInputController::IsControlActive() const { return Input && Input->IsControlActive(); }

void CInputController::ManualFixupdate() {
    // Outside the action phase the commands are left in their list and wait for the next step that
    // runs.
    if (CGameUtility::isUpdateActionPhase) OnInputCommandChange();
}

// Gestures advance by one step's length in every frame, however long that was.
void CInputController::FrameStep(float seconds) {
    if (!Input) return;
    const float step = engine::Frame::FixedSeconds();
    // Control may become active later than Init, so this is asked in each frame until it has
    // succeeded once.
    if (!mIsActivate && IsControlActive()) ActivateHeroes();
    UpdateCombinationButton();
    if (mIsEnableControl) mTouchInput->Update(step);
    mRadarComponent->Update(step);
    if (CMatchManager::IsPlaying()) {
        // The charge follows the real length of the frame, unlike the gestures. At 80 a second, a
        // frame of 0.05 seconds raises 4.
        OnUpdateCommandSkillValue.Raise(REGEN * seconds);
        UpdateTooltip(seconds);
    }
    mCinematic->UpdateData(seconds);
}

void CInputController::SetTutorialMoveCondition(bool isTutorial, uint16_t udid, engine::Vector3 pos,
                                                float offSet) {
    // The whole record is replaced, and fields not named here fall back to zero. The predicates
    // rely on this: a target left over from an attack lesson would make a move lesson look like an
    // attack.
    mTutorialData = {.isTutorial = isTutorial, .characterUDID = udid, .pos = pos, .offSet = offSet};
}

void CInputController::SetTutorialAttackCondition(bool isTutorial, uint16_t udid, uint16_t targetUdid) {
    mTutorialData = {.isTutorial = isTutorial, .characterUDID = udid, .targetUDID = targetUdid};
}

void CInputController::SetTutorialCastSkillCondition(bool isTutorial, uint16_t udidCastSkill) {
    mTutorialData = {.isTutorial = isTutorial, .udidCastSkill = udidCastSkill};
}

bool CInputController::IsTutorialMove() const {
    // The zero target is what marks a move: character 7 with target 0 is a move lesson, character
    // 7 with target 12 an attack lesson.
    return IsTutorialOnProgress() && mTutorialData.characterUDID != 0 && mTutorialData.targetUDID == 0;
}

bool CInputController::IsTutorialAttack() const {
    return IsTutorialOnProgress() && mTutorialData.characterUDID != 0 && mTutorialData.targetUDID != 0;
}

bool CInputController::IsTutorialCastSkill() const {
    return IsTutorialOnProgress() && mTutorialData.udidCastSkill != 0;
}

bool CInputController::MayDrag(const CCharacter& hero) const {
    // A cast lesson leaves characterUDID at 0, so it lets no hero with a nonzero UDID be dragged.
    return !IsTutorialOnProgress() || hero.UDID() == mTutorialData.characterUDID;
}

bool CInputController::IsTutorialMoveCorrect(uint16_t charID, engine::Vector3 targetPos) const {
    // The edge counts as correct: with an offSet of 50, a point exactly 50 away is accepted.
    return IsTutorialMove() && charID == mTutorialData.characterUDID &&
           Distance(targetPos, mTutorialData.pos) <= mTutorialData.offSet;
}

bool CInputController::IsTutorialAttackCorrect(uint16_t charID, uint16_t targetID) const {
    return IsTutorialAttack() && charID == mTutorialData.characterUDID &&
           targetID == mTutorialData.targetUDID;
}

bool CInputController::IsTutorialCastSkillCorrect(uint16_t udidCastSkill) const {
    // Compares the number alone. PlaySkillUltimate asks IsTutorialCastSkill first, so that a
    // finished lesson does not count.
    return udidCastSkill == mTutorialData.udidCastSkill;
}

void CInputController::AddMoveCommandStack() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    // Adds one first milestone to what is already there instead of setting a fixed value, so
    // charge collected so far is kept.
    if (Input && config) Input->SetCommandSkillValue(Input->GetCommandSkillValue() + config->F1_MILESTONE);
}
