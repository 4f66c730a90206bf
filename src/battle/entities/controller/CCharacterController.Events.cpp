// What the events of animations do. Each has a text for its arguments, whose parts stand between '-' or '|'.
#include "battle/entities/controller/CCharacterController.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CAnimEventController.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/skills/ProjectileInfo.h"
#include "core/CGameUtility.Battle.h"
#include "core/CGameUtility.Random.h"
#include "core/CJobScheduler.h"
#include "engine/Log.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerProjectile.h"
#include "tables/CDataManager.h"

using VORN::EAnimState;
using VORN::EHitType;

namespace {

// The parts of an event's text. One that is missing or unreadable throws, which ends the event.
class Arguments {
public:
    // The parts are views into the text, so the text must outlive this object. The handlers pass
    // mText, which lives as long as the event.
    Arguments(std::string_view text, char separator) : mParts(engine::Split(text, separator)) {}

    size_t Count() const { return mParts.size(); }
    std::string_view Text(size_t index) const {
        if (index >= Count()) throw engine::ParseError{"too few parts"};
        return mParts[index];
    }
    template <class T = uint16_t>
    T Number(size_t index) const {
        const std::optional<T> number = engine::ParseNumber<T>(Text(index));
        if (!number) throw engine::ParseError{"no number: " + std::string(Text(index))};
        return *number;
    }
    EDummyType Dummy(size_t index) const { return static_cast<EDummyType>(Number(index)); }
    // The first two parts are id and profile: "201-1-Ultimate_Skill" gives 201 and 1. Further
    // parts are left to the caller.
    ParticleRef Particle() const { return {Number(0), Number(1)}; }

private:
    std::vector<std::string_view> mParts;
};

// An unknown name counts as Normal and does not end the event, unlike an unknown animation in
// SpawnParticle. Upper and lower case must match.
EHitType HitTypeNamed(std::string_view name) {
    for (const engine::EnumEntry& entry : engine::EnumEntries<EHitType>()) {
        if (name == entry.name) return static_cast<EHitType>(entry.value);
    }
    return EHitType::Normal;
}

}  // namespace

// One event as it happens to one character.
class AnimationEventHandlers {
public:
    struct Row {
        std::string_view name;
        void (AnimationEventHandlers::*handle)();
        // While isUpdateActionPhase is false, Run skips the rows that have this set. A handler
        // whose row turns it off must check the phase itself where that matters.
        bool isHeldByCutScenes = true;
    };
    static const Row* Find(std::string_view name);

    static void Run(const Row& row, CCharacterController& controller) {
        // The character is checked before the handlers are built, because their constructor binds
        // a reference to it.
        if (!controller.mCharacter || (row.isHeldByCutScenes && !CGameUtility::isUpdateActionPhase)) return;
        // A new object for this one event: the references it holds need to last no longer than the
        // call.
        AnimationEventHandlers event(controller);
        try {
            (event.*row.handle)();
        } catch (const engine::ParseError& error) {
            // What the handler did before the throw stays done, so a handler should read its
            // arguments before it changes anything.
            engine::LogError(engine::Format("[CCharacterController] {0} \"{1}\" of {2}: {3}", row.name,
                                            event.mText, event.mCharacter.Name(), error.text));
        }
    }

private:
    explicit AnimationEventHandlers(CCharacterController& controller)
        : mController(controller), mCharacter(*controller.mCharacter), mText(CJobScheduler::Args) {}

    Arguments Parts(char separator = '-') const { return {mText, separator}; }

    void LockRotate() { mController.isRotate = false; }
    void UnLockRotate() { mController.isRotate = true; }
    void LockBreakAnim() { mController.CanBreakAnim = false; }
    void UnLockBreakAnim() { mController.CanBreakAnim = true; }
    // Goes through SetAnimState, so a locked animation stays as it is.
    void OnAttackAnimationComplete() { mController.SetAnimState(EAnimState::Idle); }
    // The type None is what IsOnCancelUltimateSkill waits for. Without this event the order would
    // stand and the skill state would not see its end.
    void OnSkillAnimationComplete() { mCharacter.SetSkillType(VORN::ESkillSlotType::None); }
    void OnRandomPassiveSkill2() { mController.SetAnimSkillPassive2(CGameUtility::RandomInRange(0, 3)); }
    void OnClearAnimationEvent() {
        if (CAnimEventController* events = mController.AnimEventController()) events->ClearEvents();
    }

    void OnAttack() { Attack(Parts()); }
    void OnAttackOrSkillOnSlowTarget();
    void Attack(const Arguments& parts);
    bool Shoot(const CCharacter& target, EHitType hitType, const Arguments& parts);
    void Strike(CCharacter& target, EHitType hitType, VORN::HitFlags flags);

    void OnPlaySkillActive() { mCharacter.ActiveSkillIndex(VORN::UltimateSlot); }
    void OnPlaySkillConbination() { mCharacter.ActiveSkillIndex(VORN::CombinationSlot); }
    void OnPlaySkillPassive() { mCharacter.ActiveSkillIndex(Parts().Number<int>(0)); }
    void OnPlaySubSkill();

    void SpawnParticle();
    void SpawnParticleNormal() { SpawnParticleOn(&mCharacter); }
    void SpawnParticleTarget() { SpawnParticleOn(TargetOf(mCharacter)); }
    void SpawnParticleOn(CCharacter* wearer);
    void UnspawnParticle();
    void SpawnLineRenderer();
    // Takes the whole text as the sound and does not split it, so '-' and '|' have no meaning
    // here.
    void PlaySFX() { CGameUtility::PlaySoundAt(mController.Owner()->Position(), mText); }
    void PlayVoice();

    // In the battle of a guild's boss.
    void PlayCameraUltimate() {
        if (IMatchMode* battle = CMatchManager::BossMode()) battle->SetCamera("Ultimate");
    }
    void CountBossPowerUp() {
        if (IMatchMode* battle = CMatchManager::BossMode()) battle->CountPowerUp();
    }
    void OnLockAttackable() { SetTeamAttackable(false); }
    void OnUnlockAttackable() { SetTeamAttackable(true); }
    static void SetTeamAttackable(bool isAttackable) {
        if (IMatchMode* battle = CMatchManager::BossMode()) battle->SetAttackable(isAttackable, true, true);
    }

    CCharacterController& mController;
    CCharacter& mCharacter;
    const std::string mText;
};

const AnimationEventHandlers::Row* AnimationEventHandlers::Find(std::string_view name) {
    using On = AnimationEventHandlers;
    // A new event needs a method and a row here. The table is static because callbacks keep
    // pointers to its rows long after Find has returned.
    static constexpr Row Rows[] = {
        {"LockRotate", &On::LockRotate},
        {"UnLockRotate", &On::UnLockRotate},
        {"LockBreakAnim", &On::LockBreakAnim},
        {"UnLockBreakAnim", &On::UnLockBreakAnim},
        {"OnAttack", &On::OnAttack},
        {"OnPlaySkillConbination", &On::OnPlaySkillConbination},
        {"OnPlaySkillActive", &On::OnPlaySkillActive},
        {"OnPlaySkillPassive", &On::OnPlaySkillPassive},
        {"OnPlaySubSkill", &On::OnPlaySubSkill},
        {"OnAttackAnimationComplete", &On::OnAttackAnimationComplete},
        {"SpawnParticle", &On::SpawnParticle},
        {"SpawnParticleTarget", &On::SpawnParticleTarget},
        {"UnspawnParticle", &On::UnspawnParticle},
        {"UnspawnParticleImmediate", &On::UnspawnParticle},
        {"OnSkillAnimationComplete", &On::OnSkillAnimationComplete},
        {"SpawnLineRenderer", &On::SpawnLineRenderer},
        {"SpawnParticleNormal", &On::SpawnParticleNormal},
        {"OnClearAnimationEvent", &On::OnClearAnimationEvent},
        {"PlaySFX", &On::PlaySFX},
        {"PlayVoice", &On::PlayVoice},
        {"OnAttackOrSkillOnSlowTarget", &On::OnAttackOrSkillOnSlowTarget, false},
        {"PlayCameraUltimate", &On::PlayCameraUltimate},
        {"CountBossPowerUp", &On::CountBossPowerUp},
        {"OnLockAttackable", &On::OnLockAttackable},
        {"OnUnlockAttackable", &On::OnUnlockAttackable},
        {"OnRandomPassiveSkill2", &On::OnRandomPassiveSkill2, false},
    };
    const Row* found = std::ranges::find(Rows, name, &Row::name);
    return found == std::end(Rows) ? nullptr : found;
}

// The kind of hit; for a shot also where it leaves from, and which projectile it is: "Normal-3-500".
void AnimationEventHandlers::Attack(const Arguments& parts) {
    CCharacter* target = TargetOf(mCharacter);
    // Without a target the text is not even read, so a faulty one is logged only when there is
    // somebody to hit.
    if (!target) return;
    const EHitType hitType = HitTypeNamed(parts.Text(0));
    const CCharacterData& stats = *mCharacter.GetCharacterData();
    // Drawn before OnPreAttackTrigger, whereas the damage is rolled after it. What the trigger
    // changes in the attacker can thus count in the damage but no longer in these flags.
    const VORN::HitFlags flags = CGameUtility::DrawFlags(stats);
    if (VORN::IsNormalHit(hitType)) mCharacter.OnPreAttackTrigger(*target, hitType);

    if (stats.GetCharacterAttackType() != VORN::ECharacterAttackType::Range) {
        Strike(*target, hitType, flags);
    } else if (!Shoot(*target, hitType, parts)) {
        // A shot that found no projectile mapping also raises no "HeroAttack" sound event.
        return;
    }
    CAudioManager::Instance()->InvokeAudioEvent("HeroAttack", mCharacter.Name());
}

bool AnimationEventHandlers::Shoot(const CCharacter& target, EHitType hitType, const Arguments& parts) {
    const std::string& id = mCharacter.GetCharacterData()->GetID();
    const EntityProjectile* own = ZParticleUtility::GetEntityProjectile(id);
    // The mapping is required even if the text names a projectile itself.
    if (!own) {
        engine::LogError("[EnittyProjectile] Missing mapping for " + id);
        return false;
    }
    // "Normal-3-500" sends projectile 500 from dummy 3. "Normal-3" sends the character's own
    // projectile from dummy 3, and "Normal" alone sends it from ProjectileOutput.
    const auto projectileID = parts.Count() > 2 ? parts.Number(2) : static_cast<uint16_t>(own->normal);
    const EDummyType source = parts.Count() > 1 ? parts.Dummy(1) : EDummyType::ProjectileOutput;
    VORN::DamageByElement damage;
    for (const VORN::EElemental element : VORN::Elements) {
        // Rolled at the launch, one entry for an element, and handed over as numbers: what happens
        // to the attacker during the flight does not change them.
        damage.emplace_back(element, CGameUtility::LogicalRandomDamage(&mCharacter, element));
    }
    // Without a pool nothing flies, yet the shot counts as made and Attack goes on to the sound
    // event.
    if (CPoolerProjectile* pool = CPoolerProjectile::Instance()) {
        pool->SpawnProjectile(projectileID, mCharacter.UDID(), target.UDID(), damage, hitType, source);
    }
    return true;
}

void AnimationEventHandlers::Strike(CCharacter& target, EHitType hitType, VORN::HitFlags flags) {
    VORN::Hit hit{.type = hitType, .flags = flags};
    for (const VORN::EElemental element : VORN::Elements) {
        // One roll for an element serves the whole hit. In the area branch below, the same hit is
        // passed on for whoever is found there.
        hit.damage[element] = CGameUtility::LogicalRandomDamage(&mCharacter, element);
    }
    if (hitType == EHitType::AoeNormal || hitType == EHitType::AoeCombol || hitType == EHitType::AoeSkill) {
        // The area lies around the target, not the attacker, while its radius comes from the
        // attacker's data.
        CGameUtility::ApplyDamageAOE(&mCharacter, {}, target.GetPosition(), VORN::EScanMode::AllEnemyAlive,
                                     mCharacter.GetCharacterData()->GetAoeRange(), hit);
    } else {
        CGameUtility::ApplyDamage(&mCharacter, &target, hit);
    }
}

// The kind of hit, and the slot that is cast in its place: "Normal-2".
void AnimationEventHandlers::OnAttackOrSkillOnSlowTarget() {
    const CCharacter* target = TargetOf(mCharacter);
    if (target && target->IsSlow()) {
        // With "Normal-2" a slowed target makes the character cast slot 2. This branch also runs
        // while the action phase is halted, since the row of this event is not held.
        mCharacter.ActiveSkillIndex(Parts().Number<int>(1));
    } else if (CGameUtility::isUpdateActionPhase) {
        // Only the kind of hit is passed on. With the whole text "Normal-2", Shoot would take the
        // slot number 2 for the dummy that the projectile leaves from.
        Attack({Parts().Text(0), '-'});
    }
}

// A skill and its sub-skills: "10200|10210|10211".
void AnimationEventHandlers::OnPlaySubSkill() {
    const Arguments parts = Parts('|');
    // Starts at 1 because part 0 is the skill itself: "10200|10210|10211" casts 10210 and 10211
    // under 10200. A text with the skill alone casts nothing.
    for (size_t sub = 1; sub < parts.Count(); ++sub) {
        mCharacter.ActiveSubSkill(parts.Number<uint32_t>(0), parts.Number<uint32_t>(sub), 0);
    }
}

// Particle, profile, and the animation with which it ends: "201-1-Ultimate_Skill".
void AnimationEventHandlers::SpawnParticle() {
    const Arguments parts = Parts();
    const auto state = engine::ParseEnum<EAnimState>(parts.Text(2), engine::Case::Ignore);
    // The animation is checked before the particle appears. Thrown later, the error would leave a
    // particle on the character that ExitState knows nothing of.
    if (!state) throw engine::ParseError{"no such animation"};
    SpawnParticleOn(&mCharacter);
    // ExitState looks under this key and removes what it finds, so the name in the text must be
    // that of the animation whose end takes the particle off.
    mController.dicParticleOfState[*state].push_back(parts.Particle());
}

void AnimationEventHandlers::SpawnParticleOn(CCharacter* wearer) {
    // SpawnParticleTarget passes null when there is no target; then nothing is spawned and the
    // text is not read.
    if (!wearer) return;
    const ParticleRef particle = Parts().Particle();
    // The acting character goes along as the last argument even when its target is the wearer.
    wearer->ActionSpawnParticle(particle.id, particle.profile, &mCharacter);
}

void AnimationEventHandlers::UnspawnParticle() {
    const ParticleRef particle = Parts().Particle();
    // Looks on the acting character, not on its target, and needs the same id and profile as at
    // the spawning.
    mCharacter.ActionRemoveParticle(particle.id, particle.profile);
}

// The line, its seconds, and where it starts: "LaserRed-0.3-2".
void AnimationEventHandlers::SpawnLineRenderer() {
    const CCharacter* target = TargetOf(mCharacter);
    if (!target || !target->CharController()) return;
    const Arguments parts = Parts();
    // The text chooses just the start; the line ends at the ProjectileInput of the target.
    // "LaserRed-0.3-2" runs from dummy 2 for 0.3 seconds.
    const EDummyType start = parts.Dummy(2), end = EDummyType::ProjectileInput;
    const auto seconds = parts.Number<float>(1);

    const engine::SceneObject* line = CPoolerManager::Instance()->UseLineRenderer(
        CGameUtility::FindDummy(&mCharacter, start), CGameUtility::FindDummy(target, end), parts.Text(0),
        seconds);
    // The record gets the same two ends and the same seconds as the line above, so a change to one
    // call belongs in the other too.
    CGameUtility::RecordLine(line, {mCharacter, start}, {*target, end}, seconds);
}

// Its weight and its file: "1|h2_cry".
void AnimationEventHandlers::PlayVoice() {
    const Arguments parts = Parts('|');
    // Parsed here and not through Number, so that an unreadable weight ends the event quietly,
    // without a line in the log.
    const std::optional<uint16_t> weight = engine::ParseNumber<uint16_t>(parts.Text(0));
    if (parts.Count() != 2 || !weight) return;
    CAudioManager::Instance()->PlayVoice3D(CDataManager::SFX_CHARACTER_BASE_PATH, parts.Text(1),
                                           mController.Owner()->Position(), false, *weight);
}

bool CCharacterController::IsAnimationEvent(std::string_view name) {
    return AnimationEventHandlers::Find(name) != nullptr;
}

engine::Callback<> CCharacterController::GetAnimationCallback(std::string_view name) {
    const AnimationEventHandlers::Row* row = AnimationEventHandlers::Find(name);
    if (!row) return nullptr;
    // The name is looked up now, but the arguments are read when the callback runs:
    // CJobScheduler::Args must hold this event's text at that moment.
    return {this, [this, row] { AnimationEventHandlers::Run(*row, *this); }};
}
