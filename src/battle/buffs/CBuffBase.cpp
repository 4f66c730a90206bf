/*
 * Moves a buff through its life, one state with each call of Step. RunStep does the work of the
 * present state through the virtual methods, and After names the next one unless that work has
 * called Stop. The timer and the death handler end a buff just by setting the Stop state, so the
 * clean-up happens in one place, in a later step. The icon methods keep a count for each kind of
 * status, so that overlapping requests share one icon.
 */
#include "battle/buffs/CBuffBase.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/drawing/Sprite.h"
#include "match/replay/CReplayManager.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "presentation/pools/ZTextAP.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

namespace {

// It counts on from battle to battle.
struct BuffCounter : engine::Singleton<BuffCounter> {
    uint16_t last = 0;
};

// No state leads to Stop from here; once it is set, Destroy and Idle follow. Update follows
// itself, so a buff stays there until somebody stops it.
EBuffState After(EBuffState state) {
    using enum EBuffState;
    switch (state) {
        case Init: return Instance;
        case Instance: return Upgrade;
        case Upgrade:
        case Update: return Update;
        case Stop: return Destroy;
        default: return Idle;
    }
}

}  // namespace

CBuffBase::CBuffBase(const BuffOrder& order)
    : mCharacter(order.carrier),
      mValues(order.values ? order.values : std::make_shared<Params>()),
      mBuffType(order.type),
      mIsBack(order.isBack) {
    ParamReader(*mValues).May("particle", mParticles).May("Caster", mCaster);
}

CBuffBase::~CBuffBase() = default;

// The first buff gets 1; after 65535 the count goes on at 0.
uint16_t CBuffBase::NextID() { return ++BuffCounter::Instance()->last; }

void CBuffBase::Step(float deltaTime) {
    const EBuffState state = mBuffState;
    RunStep(deltaTime);
    // A Stop() during the step has changed the state already, and moving on from the old one would
    // lose it: a buff stopped in InstanceBuff goes to Stop, not to Upgrade.
    if (mBuffState == state) mBuffState = After(state);
}

void CBuffBase::RunStep(float deltaTime) {
    switch (mBuffState) {
        case EBuffState::Init: {
            ParamReader in(*mValues);
            InitBuff(in);
            mBadKey = in.FirstBadKey();
            break;
        }
        case EBuffState::Instance:
            mHasBegun = true;
            InstanceBuff();
            break;
        case EBuffState::Upgrade: UpgradeBuff(); break;
        case EBuffState::Update: UpdateBuff(deltaTime); break;
        case EBuffState::Stop:
            // A Stop() that comes when the buff is already in Destroy sends it through this case
            // again; the flag keeps StopBuff from running twice.
            if (!std::exchange(mHasStopped, true)) StopBuff();
            for (BuffEffects* effects : mAllEffects) effects->Undo();
            break;
        case EBuffState::Destroy: DestroyBuff(); break;
        case EBuffState::Idle: break;
    }
}

void CBuffBase::Last(float seconds, MinusOne minusOne) {
    mBuffTimer.emplace().SetCountDown(seconds);
    mMinusOne = minusOne;
}

bool CBuffBase::CountDown(float deltaTime) {
    const bool isOver = mBuffTimer && RunsOut(*mBuffTimer, deltaTime, mMinusOne);
    if (isOver) Stop();
    return isOver;
}

void CBuffBase::StopOnDeath(CCharacter& character) {
    mEffects.On(character.OnKilled, &CBuffBase::OnStopBuff);
    // Between the skill and its buff there is time enough to fall.
    if (&character != &mCharacter && character.IsDead()) Stop();
}

void CBuffBase::StopParticle() {
    if (!mHasBegun) return;
    for (const ParticleRef particle : mParticles)
        mCharacter.ActionRemoveParticle(particle.id, particle.profile);
}

void CBuffBase::FlashParticles(const ParticleList& particles) const {
    CGameUtility::SpawnParticles(mCharacter, particles, Caster());
}

bool CBuffBase::CheckRead(const ParamReader& in, std::string_view className) {
    if (!in)
        engine::LogError(
            engine::Format("[{2}] InitBuff(). Please check: {0}. {1}.", in.Key(), in.Failure(), className));
    return bool(in);
}

void CBuffBase::AddIconStatus(CCharacter& target, VORN::EDebuff kind) {
    const auto style = CDataManager::Instance()->GetTextAPByName("_ap_txt" + engine::EnumName(kind));
    // No entry is made in this case, so the matching removal finds none and does nothing either.
    if (!style || style->Icon.empty()) return;
    const auto [entry, isNew] = mIconStatus.try_emplace(kind);
    StatusIcon& icon = entry->second;
    if (!isNew) {
        ++icon.Count;
        return;
    }
    CReplayManager::Instance()->OnStatusIconAdd_V2(target.UDID(), static_cast<uint8_t>(kind), style->Icon);
    icon.Sprite = CUxAssetManager::LoadIconStatus(style->Icon);
    if (target.FilledChase) target.FilledChase->AddStatusIcon(icon.Sprite.Get(), static_cast<uint8_t>(kind));
}

void CBuffBase::RemoveIconStatus(CCharacter& target, VORN::EDebuff kind) {
    const auto entry = mIconStatus.find(kind);
    // With two requests for a kind Count is 2: the first removal lowers it to 1 and leaves the
    // icon, the second reaches 0 and takes it away.
    if (entry == mIconStatus.end() || --entry->second.Count > 0) return;
    CReplayManager::Instance()->OnStatusRemove(target.UDID(), static_cast<uint8_t>(kind));
    if (target.FilledChase) target.FilledChase->RemoveStatusIcon(entry->second.Sprite.Get());
    mIconStatus.erase(entry);
}
