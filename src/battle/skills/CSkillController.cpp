/*
 * Runs a cast as a state machine beside the skill's graph. Begin gathers caster, target, figures
 * and graph; Activate and Exit queue their events; Update moves the skill and looks for crossings;
 * Destroy waits until the graph has finished, and End returns the entity to its pool. Events reach
 * the graph through one queue in the cast, figures through its macros. Whatever belongs to a
 * single cast lives in mCast, so replacing that object forgets it.
 */
#include "battle/skills/CSkillController.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/Ground.h"
#include "battle/rules/ParamReader.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/CProjectileController.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillFSM.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "presentation/pools/CPoolerSkill.h"
#include "tables/CDataManager.h"

using VORN::EProjectileState;
using VORN::ESkillEntry;
using State = VORN::ESkillControllerState;

namespace {

struct SkillConfig {
    std::string graph;
    SkillValues values;
};

std::optional<SkillConfig> GetSkillConfig(uint32_t skillID, uint16_t level, int quality) {
    const engine::SharedJson skill = CDataManager::Instance()->GetSkillConfig(skillID);
    const engine::Json* entry = skill ? CDataManager::ChoiceBaseSkillLevel(*skill, level) : nullptr;
    if (!entry) {
        engine::LogError("[SkillController] GetSkillConfig(). Step 1 -> Something wrong here! SkillID: " +
                         engine::ToText(skillID));
        return std::nullopt;
    }
    return SkillConfig{engine::Get<std::string>(*skill, "Skill_FSM"),
                       CDataManager::SkillLevelup(*skill, *entry, level, quality)};
}

// Names are given bare and stored in braces, so "damage" is kept as "{damage}".
std::string MacroKey(std::string_view name) { return "{" + std::string(name) + "}"; }

bool IsTrigger(ESkillEntry entry) { return entry != ESkillEntry::OnActivate && entry != ESkillEntry::OnExit; }

}  // namespace

CSkillController::CSkillController() : mSkillFSM(std::make_unique<CSkillFSM>(*this)) {}

CSkillController::~CSkillController() = default;

void CSkillController::SetEntity(CEntity* entity) { mSkill = dynamic_cast<CSkill*>(entity); }

CEntity* CSkillController::GetEntity() const { return mSkill.Get(); }

void CSkillController::Init() {
    SetActive(false);
    CMatchManager::AddController(this);
}

bool CSkillController::IsActive() const { return IsActiveNow(); }

void CSkillController::SetActive(bool active) { Owner()->SetActive(active); }

void CSkillController::ManualFixupdate() {
    if (!CGameUtility::isUpdateActionPhase || !mSkill) return;
    const float dt = engine::Frame::FixedSeconds();
    // The order lets an event queued by the life cycle start in the same update if the graph is
    // ready. Timers run last, so a wait that the graph sets during its update already counts this
    // step.
    UpdateLifeCycleSkill(dt);
    mSkillFSM->Update(dt);
    UpdatePerform();
    UpdateTimer(dt);
}

void CSkillController::UpdateLifeCycleSkill(float dt) {
    switch (mState) {
        case State::Begin:
            // The old cast has to go before RefreshData fills the new one. mTargetPosition is not
            // part of mCast, so the point set by the spawn survives this reset.
            ResetSkill();
            mState = RefreshData() ? State::Activate : State::End;
            // They were for this cast, even if it could not begin.
            mSkill->ClearStartParameter();
            break;
        case State::Activate:
            AddSkillTrigger(ESkillEntry::OnActivate);
            mState = State::Update;
            break;
        case State::Update:
            UpdateTransform();
            UpdateTrigger(dt);
            break;
        case State::Exit:
            AddSkillTrigger(ESkillEntry::OnExit);
            mState = State::Destroy;
            break;
        case State::Destroy:
            // The exit event was queued one update earlier. Resetting before it has been taken and
            // the graph is ready again would cut it off.
            if (!mSkillFSM->IsReady() || !mCast.triggerQueue.empty()) break;
            ResetSkill();
            mState = State::End;
            break;
        case State::End:
            if (CPoolerSkill* pool = CPoolerSkill::Instance()) pool->Return(mSkill.Get());
            SetActive(false);
            break;
    }
}

// One event runs at a time. Activation and exit wait for their turn; triggers behind the one that starts are
// lost.
void CSkillController::UpdatePerform() {
    std::deque<QueueTriggerItem>& queue = mCast.triggerQueue;
    if (queue.empty() || !mSkillFSM->IsReady()) return;
    // If activation, an enter of 5 and an enter of 7 are queued and activation starts, both enters
    // are used up behind it. If an enter of 5 stands before an exit, the loop stops at the exit,
    // which stays queued until the graph is ready. A trigger that leaves the graph ready lets the
    // next one try, with its own triggerUDID.
    do {
        const QueueTriggerItem item = queue.front();
        queue.pop_front();
        // The event that has started keeps its character.
        if (IsTrigger(item.entry) && mSkillFSM->IsReady())
            UpdateMacro("triggerUDID", engine::ToText(item.udid));
        mSkillFSM->PerformScript(item.entry);
    } while (!queue.empty() && IsTrigger(queue.front().entry));
}

void CSkillController::UpdateTimer(float dt) {
    if (mCast.waitTimer) mCast.waitTimer->Update(dt);
    // The wait set aside is a copy and runs beside the event's own. If a wait of 2 seconds is
    // interrupted after 0.5 by an event lasting 1 second, 0.5 seconds are left when it resumes.
    if (mCast.interruptedWait) mCast.interruptedWait->Update(dt);
}

void CSkillController::ResetSkill() {
    mCast = Cast();
    mSkillFSM->Clear();
}

bool CSkillController::RefreshData() {
    const auto fail = [this](std::string_view why) {
        engine::LogError(
            engine::Format("[CSkillController] RefreshData(). Something wrong here! SkillID: {0}{1}",
                           mSkill->GetSkillID(), why));
        return false;
    };
    // The caster is required, since the macros, the team and the starting position come from it. A
    // missing target does not stop the cast.
    CCharacter* owner = FindCharacter(mSkill->GetOwnerUDID());
    if (!owner) return fail(". Nobody casts it.");
    mCast.owner = owner;
    mCast.target = FindCharacter(mSkill->GetTargetUDID());

    const int quality = owner->NodeCharacterInfo ? owner->NodeCharacterInfo->Base.Quality : 1;
    const std::optional<SkillConfig> config =
        GetSkillConfig(mSkill->GetSkillID(), mSkill->GetSkillLevel(), quality);
    if (!config) return fail("");
    UpdateMacroData(config->values, config->graph);
    // The size is read from the macros, so they must be filled first, and a size among the start
    // parameters replaces the one from the tables.
    if (!ParamReader(mCast.macros).Need("{size}", mCast.size)) return fail(". It needs a whole \"size\".");

    mSkill->SetTeam(owner->GetTeam());
    mSkill->SetPosition(OnGround(owner->GetPosition()));
    if (owner->SceneObject()) Owner()->SetRotation(owner->SceneObject()->Rotation());
    SetTriggerInterval(DEFAULT_TRIGGER_INTERVAL);
    mSkillFSM->LoadData(config->graph);
    // Without a graph nothing would ever end the cast.
    return mSkillFSM->HasGraph();
}

void CSkillController::UpdateMacroData(const SkillValues& values, const std::string& graph) {
    // Later writes win. If the tables give a damage of 50 and the caster hands over 80, "{damage}"
    // is 80. The graph's name is written last, so no figure can replace it.
    UpdateMacro("mc", engine::ToText(mCast.owner->UDID()));
    UpdateMacro("targetudid", engine::ToText(UDIDOf(Target())));
    for (const auto& [key, value] : values) UpdateMacro(key, value);
    // What the caster hands over counts as figures of this cast.
    for (const auto& [key, value] : mSkill->GetStartParameter()) UpdateMacro(key, value.Text());
    UpdateMacro("skillFSM", graph);
}

// The pointer leads into the macros of this cast and must not be kept beyond ResetSkill.
const std::string* CSkillController::GetMacro(std::string_view name) const {
    const auto macro = mCast.macros.find(MacroKey(name));
    return macro == mCast.macros.end() ? nullptr : &macro->second;
}

void CSkillController::UpdateMacro(std::string_view name, std::string value) {
    mCast.macros[MacroKey(name)] = std::move(value);
}

double CSkillController::EvaluateVariable(std::string_view name) const {
    const std::string* text = GetMacro(name);
    return text ? engine::ParseNumber<double>(*text).value_or(0) : 0;
}

void CSkillController::Wait(float seconds) {
    if (!mCast.waitTimer) mCast.waitTimer.emplace().SetCountDown(seconds);
    // The flag holds what the latest call found. RestartWait does not clear it; the next Wait does
    // the looking again.
    mCast.isWaitTimeComplete = mCast.waitTimer->IsDone();
}

void CSkillController::UpdateTransform() {
    if (mCast.follows == EUpdateTransform::CharacterUpdate && mCast.owner) {
        mSkill->SetPosition(OnGround(mCast.owner->GetPosition()));
    } else if (mCast.follows == EUpdateTransform::ProjectileUpdate) {
        const CProjectile* projectile = OwnProjectile();
        // A projectile that is no longer ours counts as arrived, so a cast riding on it exits
        // instead of waiting forever. While the projectile is still in Start, the skill stays
        // where it is.
        const EProjectileState state =
            projectile ? projectile->GetProjectileLifeCircle() : EProjectileState::End;
        if (state == EProjectileState::Flying) mSkill->SetPosition(OnGround(projectile->GetPosition()));
        if (state == EProjectileState::End) mState = State::Exit;
    }
}

void CSkillController::TakeProjectile(CProjectile& projectile, bool rides) {
    mCast.projectile = &projectile;
    // The projectile object is pooled and reused, so the pointer alone does not tell whose flight
    // it is on. If it was taken on flight 4 and now reports 5, OwnProjectile gives none.
    mCast.flight = projectile.FlightNumber();
    if (rides) Follow(EUpdateTransform::ProjectileUpdate);
}

void CSkillController::UnspawnProjectile() {
    // Following stops first, so the end of the projectile does not send the cast to Exit as well.
    // The projectile then goes through its usual end on its own update, damage included.
    Follow(EUpdateTransform::NoneUpdate);
    const CProjectile* projectile = OwnProjectile();
    if (projectile && projectile->Controller()) projectile->Controller()->SetState(EProjectileState::End);
}

// None once it is back in its pool, where it may serve somebody else.
CProjectile* CSkillController::OwnProjectile() const {
    return mCast.projectile && mCast.projectile->FlightNumber() == mCast.flight ? mCast.projectile.Get()
                                                                                : nullptr;
}
