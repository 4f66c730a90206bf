/*
 * Lets effects switch conditions on and off on an entity through a small set of virtual
 * operations, with a named wrapper for the calls on each condition. An effect calls an Add method,
 * keeps the number it gets, and hands that number to the matching Remove method when it ends; in
 * between, the rest of the battle asks the Is methods. The base class stores nothing, so an entity
 * that overrides nothing takes on no status and answers false to each question. A derived class
 * brings the storage by overriding the virtual methods, and the wrappers then work on it without
 * change.
 */
#pragma once

#include "battle/entities/BattleTypes.h"

#include <array>
#include <cstdint>

namespace VORN {

// What can be switched off or marked on an entity, in the order of the counters in messages. Effects of one
// kind stack: the status holds until the last of them has taken back what it added.
enum class EStatus : uint8_t {
    // The values start at 0 and have no gaps, because they index StatusCounters: Stun is 3, so its
    // entry is StatusCounters[3]. A status added or moved here needs the same change in that
    // table, and it shifts the place of every later counter in messages.
    SetAnim,
    Confine,
    Aura,
    Stun,
    Sleep,
    Freeze,
    Disarm,
    Tie,
    Silent,
    Cursed,
    Burning,
    Slow,
    Poison,
    Chill,
    Weaken,
    Blind,
    Charm,
    // Holds the ID of a mark instead of a count, so it is set through AddMark and not through a
    // wrapper over AddStatus.
    Mark,
    LockInput,
    LockActiveSkill,
    LockPassiveSkill,
    LockNativeSkill,
    LockMove,
    LockAttack,
    LockHpRegen,
    LockCritical,
    LockEvation,
    ImmuneCC,
    Immortal,
    // These eight must stay together and in this order, since IsIgnoreDamageElement reaches them
    // by adding the element to the first.
    IgnoreDamagePhysic,  // one for each element, in their order
    IgnoreDamageFire,
    IgnoreDamageIce,
    IgnoreDamageLightning,
    IgnoreDamagePoison,
    IgnoreDamageDarkness,
    IgnoreDamageArcane,
    IgnoreDamageLight,
    IgnoreRegenFury,
    Ignore,
    // Holds a level instead of a count; AddHypnotize sets it.
    Hypnotize,
    // Not a status but the number of them, 40 here, which sizes StatusCounters. It has to stay
    // last.
    Count,
};

// None is 0, so the value of no mark is also the value of a zeroed counter. The mark operations
// below take a plain int, so a caller holding one of these has to cast it.
enum class EDebuffMarkID { None, TessaroMark, SpiderWebMark };
// Repeats the enumerators so that their names can be looked up at run time. One that is added
// above but not here still compiles, yet has no name to be found by.
BOOST_DESCRIBE_ENUM(EDebuffMarkID, None, TessaroMark, SpiderWebMark)

struct StatusCounter {
    // A plain pointer that owns nothing: the text has to live as long as the table, as a string
    // literal does.
    const char* property;
    bool isFloat;  // how it travels
};
// By EStatus.
extern const std::array<StatusCounter, static_cast<size_t>(EStatus::Count)> StatusCounters;

}  // namespace VORN

// The status operations of an entity, with the answers of one that has no status at all. A kind that has
// counters overrides the few virtual ones; the others are what effects call.
class CStatusCounters {
public:
    using EStatus = VORN::EStatus;

    // 1, or 0 when the entity is immune: what the effect has to take back when it ends.
    virtual int AddStatus(EStatus) { return 0; }
    // The count is what AddStatus returned to the same effect. It may be 0, and then nothing may
    // change, as the status that is present belongs to other effects.
    virtual void RemoveStatus(EStatus, int /*count*/) {}
    // Takes no count because it is not about the share of one effect. An effect that is still
    // running keeps the number it got earlier and may pass it to RemoveStatus afterwards, so an
    // override has to expect a removal for which nothing is left.
    virtual void CleanStatus(EStatus) {}
    // Immunity ends what is under way, too.
    virtual void SetImmune(EStatus, bool /*immune*/) {}
    // The question behind nearly all Is methods, so an override of this one changes their answers
    // together.
    virtual bool HasStatus(EStatus) const { return false; }

    // The mark is one value, not a count: a new one replaces the old.
    virtual int AddMark(int /*markID*/) { return 0; }
    // The ID says whose mark is meant: when a newer mark has replaced the caller's own, an
    // override can tell the two apart and leave the newer one.
    virtual void RemoveMark(int /*markID*/) {}
    // Asks for one particular mark, while the overload without an argument asks for any. A derived
    // class that overrides only this one hides the other for calls through its own type, unless it
    // brings it in with a using declaration. The same goes for the two RemoveMark methods.
    virtual bool IsMark(int /*markID*/) const { return false; }
    // Ends the mark whatever its ID is.
    void RemoveMark() { CleanMark(); }
    // So is the level of a hypnosis: only a stronger one replaces another.
    virtual bool AddHypnotize(int /*value*/) { return false; }
    // Ends the hypnosis whoever caused it, as there is no count to tell the effects apart. An
    // effect whose AddHypnotize was refused must therefore not call this, or it would end the
    // stronger hypnosis of another.
    void RemoveHypnotize() { CleanStatus(EStatus::Hypnotize); }

    // Nothing ever forbids that skills are cast on an entity.
    int AddCannotBeCastedSkillCount() { return 0; }
    // Not virtual, like its two neighbours, so a derived class cannot change the answer for
    // callers that hold this base. Effects can still use the usual pair of calls: they get 0 and
    // give 0 back.
    void RemoveCannotBeCastedSkillCount(int /*count*/) {}
    bool IsCannotBeCastedSkill() const { return false; }

    // Turns an element into its status by offset, which saves a switch over the elements. It
    // relies on the elements being numbered from 0 in the order of the IgnoreDamage statuses.
    bool IsIgnoreDamageElement(VORN::EElemental element) const {
        // Without this check a value outside the elements would land on an unrelated status: an
        // offset of 8 from IgnoreDamagePhysic is IgnoreRegenFury.
        if (element < VORN::EElemental::Physical || element >= VORN::EElemental::Count) return false;
        const int first = static_cast<int>(EStatus::IgnoreDamagePhysic);
        // IgnoreDamagePhysic is 29, so the element with the value 2 gives 31, which is
        // IgnoreDamageIce.
        return HasStatus(static_cast<EStatus>(first + static_cast<int>(element)));
    }

    // All that follows is the five operations at the top under the name of each status.

    int AddStun() { return AddStatus(EStatus::Stun); }
    // Pass what AddStun returned, not a fixed 1. If an immune entity answered 0 and the effect
    // still took back 1, it would cut short a stun that another effect had added.
    void RemoveStun(int count) { RemoveStatus(EStatus::Stun, count); }
    bool IsStun() const { return HasStatus(EStatus::Stun); }
    // Meant for ending the stun as a whole, for example by a cure; an effect that merely runs out
    // uses RemoveStun with its own count.
    void CleanStun() { CleanStatus(EStatus::Stun); }
    // Immunity is passed as a flag and returns no count, unlike the Add methods. A caller gets
    // nothing that would tell its immunity from that of another effect, so how overlapping ones
    // combine is up to the override of SetImmune.
    void ImmuneStun() { SetImmune(EStatus::Stun, true); }
    void RemoveImmuneStun() { SetImmune(EStatus::Stun, false); }

    int AddSleep() { return AddStatus(EStatus::Sleep); }
    void RemoveSleep(int count) { RemoveStatus(EStatus::Sleep, count); }
    // This layer derives no status from another: being asleep does not by itself make IsStun or
    // IsFreeze true. Code that wants to know whether an entity can act has to ask for each status
    // that matters to it.
    bool IsSleep() const { return HasStatus(EStatus::Sleep); }
    void CleanSleep() { CleanStatus(EStatus::Sleep); }
    void ImmuneSleep() { SetImmune(EStatus::Sleep, true); }
    void RemoveImmuneSleep() { SetImmune(EStatus::Sleep, false); }

    int AddFreeze() { return AddStatus(EStatus::Freeze); }
    void RemoveFreeze(int count) { RemoveStatus(EStatus::Freeze, count); }
    bool IsFreeze() const { return HasStatus(EStatus::Freeze); }
    void CleanFreeze() { CleanStatus(EStatus::Freeze); }
    void ImmuneFreeze() { SetImmune(EStatus::Freeze, true); }
    void RemoveImmuneFreeze() { SetImmune(EStatus::Freeze, false); }

    int AddDisarm() { return AddStatus(EStatus::Disarm); }
    void RemoveDisarm(int count) { RemoveStatus(EStatus::Disarm, count); }
    // Independent of IsLockAttack, which asks about a different status; lifting one leaves the
    // other in place.
    bool IsDisarm() const { return HasStatus(EStatus::Disarm); }
    void CleanDisarm() { CleanStatus(EStatus::Disarm); }
    void ImmuneDisarm() { SetImmune(EStatus::Disarm, true); }
    void RemoveImmuneDisarm() { SetImmune(EStatus::Disarm, false); }

    int AddTie() { return AddStatus(EStatus::Tie); }
    void RemoveTie(int count) { RemoveStatus(EStatus::Tie, count); }
    bool IsTie() const { return HasStatus(EStatus::Tie); }
    void CleanTie() { CleanStatus(EStatus::Tie); }
    void ImmuneTie() { SetImmune(EStatus::Tie, true); }
    void RemoveImmuneTie() { SetImmune(EStatus::Tie, false); }

    int AddSilent() { return AddStatus(EStatus::Silent); }
    void RemoveSilent(int count) { RemoveStatus(EStatus::Silent, count); }
    // Asks about Silent alone. The locks on active, passive and native skills are statuses of
    // their own and are not looked at here.
    bool IsSilent() const { return HasStatus(EStatus::Silent); }
    void CleanSilent() { CleanStatus(EStatus::Silent); }
    void ImmuneSilent() { SetImmune(EStatus::Silent, true); }
    void RemoveImmuneSilent() { SetImmune(EStatus::Silent, false); }

    int AddCursed() { return AddStatus(EStatus::Cursed); }
    void RemoveCursed(int count) { RemoveStatus(EStatus::Cursed, count); }
    bool IsCursed() const { return HasStatus(EStatus::Cursed); }
    void CleanCursed() { CleanStatus(EStatus::Cursed); }
    void ImmuneCursed() { SetImmune(EStatus::Cursed, true); }
    void RemoveImmuneCursed() { SetImmune(EStatus::Cursed, false); }

    int AddBurning() { return AddStatus(EStatus::Burning); }
    void RemoveBurning(int count) { RemoveStatus(EStatus::Burning, count); }
    bool IsBurning() const { return HasStatus(EStatus::Burning); }
    void CleanBurning() { CleanStatus(EStatus::Burning); }
    // Concerns the Burning status only. Ignoring fire damage is a separate status, which
    // AddIgnoreFireDamageCount adds.
    void ImmuneBurning() { SetImmune(EStatus::Burning, true); }
    void RemoveImmuneBurning() { SetImmune(EStatus::Burning, false); }

    int AddSlow() { return AddStatus(EStatus::Slow); }
    void RemoveSlow(int count) { RemoveStatus(EStatus::Slow, count); }
    bool IsSlow() const { return HasStatus(EStatus::Slow); }
    void CleanSlow() { CleanStatus(EStatus::Slow); }
    void ImmuneSlow() { SetImmune(EStatus::Slow, true); }
    void RemoveImmuneSlow() { SetImmune(EStatus::Slow, false); }

    int AddPoison() { return AddStatus(EStatus::Poison); }
    void RemovePoison(int count) { RemoveStatus(EStatus::Poison, count); }
    bool IsPoison() const { return HasStatus(EStatus::Poison); }
    void CleanPoison() { CleanStatus(EStatus::Poison); }
    // As with burning, this is about the Poison status and not about poison damage, for which
    // there is AddIgnorePoisonDamageCount.
    void ImmunePoison() { SetImmune(EStatus::Poison, true); }
    void RemoveImmunePoison() { SetImmune(EStatus::Poison, false); }

    int AddChill() { return AddStatus(EStatus::Chill); }
    void RemoveChill(int count) { RemoveStatus(EStatus::Chill, count); }
    bool IsChill() const { return HasStatus(EStatus::Chill); }
    void CleanChill() { CleanStatus(EStatus::Chill); }
    void ImmuneChill() { SetImmune(EStatus::Chill, true); }
    void RemoveImmuneChill() { SetImmune(EStatus::Chill, false); }

    int AddWeaken() { return AddStatus(EStatus::Weaken); }
    void RemoveWeaken(int count) { RemoveStatus(EStatus::Weaken, count); }
    bool IsWeaken() const { return HasStatus(EStatus::Weaken); }
    void CleanWeaken() { CleanStatus(EStatus::Weaken); }
    void ImmuneWeaken() { SetImmune(EStatus::Weaken, true); }
    void RemoveImmuneWeaken() { SetImmune(EStatus::Weaken, false); }

    int AddBlind() { return AddStatus(EStatus::Blind); }
    void RemoveBlind(int count) { RemoveStatus(EStatus::Blind, count); }
    bool IsBlind() const { return HasStatus(EStatus::Blind); }
    void CleanBlind() { CleanStatus(EStatus::Blind); }
    void ImmuneBlind() { SetImmune(EStatus::Blind, true); }
    void RemoveImmuneBlind() { SetImmune(EStatus::Blind, false); }

    int AddCharm() { return AddStatus(EStatus::Charm); }
    void RemoveCharm(int count) { RemoveStatus(EStatus::Charm, count); }
    bool IsCharm() const { return HasStatus(EStatus::Charm); }
    void CleanCharm() { CleanStatus(EStatus::Charm); }
    void ImmuneCharm() { SetImmune(EStatus::Charm, true); }
    void RemoveImmuneCharm() { SetImmune(EStatus::Charm, false); }

    int AddLockInput() { return AddStatus(EStatus::LockInput); }
    void RemoveLockInput(int count) { RemoveStatus(EStatus::LockInput, count); }
    // Looks only at the lock on input, so a false answer does not mean that moving, attacking or
    // casting is free; those have their own locks.
    bool IsLockInput() const { return HasStatus(EStatus::LockInput); }
    void CleanLockInput() { CleanStatus(EStatus::LockInput); }
    void ImmuneLockInput() { SetImmune(EStatus::LockInput, true); }
    void RemoveImmuneLockInput() { SetImmune(EStatus::LockInput, false); }

    int AddLockActiveSkill() { return AddStatus(EStatus::LockActiveSkill); }
    void RemoveLockActiveSkill(int count) { RemoveStatus(EStatus::LockActiveSkill, count); }
    // The three skill locks are counted apart, so an effect that forbids all skills has to add
    // each of them and keep three numbers to take back.
    bool IsLockActiveSkill() const { return HasStatus(EStatus::LockActiveSkill); }
    void CleanLockActiveSkill() { CleanStatus(EStatus::LockActiveSkill); }
    void ImmuneLockActiveSkill() { SetImmune(EStatus::LockActiveSkill, true); }
    void RemoveImmuneLockActiveSkill() { SetImmune(EStatus::LockActiveSkill, false); }

    int AddLockPassiveSkill() { return AddStatus(EStatus::LockPassiveSkill); }
    void RemoveLockPassiveSkill(int count) { RemoveStatus(EStatus::LockPassiveSkill, count); }
    bool IsLockPassiveSkill() const { return HasStatus(EStatus::LockPassiveSkill); }
    void CleanLockPassiveSkill() { CleanStatus(EStatus::LockPassiveSkill); }
    void ImmuneLockPassiveSkill() { SetImmune(EStatus::LockPassiveSkill, true); }
    void RemoveImmuneLockPassiveSkill() { SetImmune(EStatus::LockPassiveSkill, false); }

    int AddLockNativeSkill() { return AddStatus(EStatus::LockNativeSkill); }
    void RemoveLockNativeSkill(int count) { RemoveStatus(EStatus::LockNativeSkill, count); }
    bool IsLockNativeSkill() const { return HasStatus(EStatus::LockNativeSkill); }
    void CleanLockNativeSkill() { CleanStatus(EStatus::LockNativeSkill); }
    void ImmuneLockNativeSkill() { SetImmune(EStatus::LockNativeSkill, true); }
    void RemoveImmuneLockNativeSkill() { SetImmune(EStatus::LockNativeSkill, false); }

    int AddLockMove() { return AddStatus(EStatus::LockMove); }
    void RemoveLockMove(int count) { RemoveStatus(EStatus::LockMove, count); }
    bool IsLockMove() const { return HasStatus(EStatus::LockMove); }
    void CleanLockMove() { CleanStatus(EStatus::LockMove); }
    void ImmuneLockMove() { SetImmune(EStatus::LockMove, true); }
    void RemoveImmuneLockMove() { SetImmune(EStatus::LockMove, false); }

    int AddLockAttack() { return AddStatus(EStatus::LockAttack); }
    void RemoveLockAttack(int count) { RemoveStatus(EStatus::LockAttack, count); }
    bool IsLockAttack() const { return HasStatus(EStatus::LockAttack); }
    void CleanLockAttack() { CleanStatus(EStatus::LockAttack); }
    void ImmuneLockAttack() { SetImmune(EStatus::LockAttack, true); }
    void RemoveImmuneLockAttack() { SetImmune(EStatus::LockAttack, false); }

    int AddLockHpRegen() { return AddStatus(EStatus::LockHpRegen); }
    void RemoveLockHpRegen(int count) { RemoveStatus(EStatus::LockHpRegen, count); }
    bool IsLockHpRegen() const { return HasStatus(EStatus::LockHpRegen); }
    void CleanLockHpRegen() { CleanStatus(EStatus::LockHpRegen); }
    void ImmuneLockHpRegen() { SetImmune(EStatus::LockHpRegen, true); }
    void RemoveImmuneLockHpRegen() { SetImmune(EStatus::LockHpRegen, false); }

    int AddLockCritical() { return AddStatus(EStatus::LockCritical); }
    void RemoveLockCritical(int count) { RemoveStatus(EStatus::LockCritical, count); }
    bool IsLockCritical() const { return HasStatus(EStatus::LockCritical); }
    void CleanLockCritical() { CleanStatus(EStatus::LockCritical); }
    void ImmuneLockCritical() { SetImmune(EStatus::LockCritical, true); }
    void RemoveImmuneLockCritical() { SetImmune(EStatus::LockCritical, false); }

    int AddLockEvation() { return AddStatus(EStatus::LockEvation); }
    void RemoveLockEvation(int count) { RemoveStatus(EStatus::LockEvation, count); }
    bool IsLockEvation() const { return HasStatus(EStatus::LockEvation); }
    void CleanLockEvation() { CleanStatus(EStatus::LockEvation); }
    void ImmuneLockEvation() { SetImmune(EStatus::LockEvation, true); }
    void RemoveImmuneLockEvation() { SetImmune(EStatus::LockEvation, false); }

    // True for a mark of any ID, as far as the override of HasStatus reports one.
    bool IsMark() const { return HasStatus(EStatus::Mark); }
    // The overload of RemoveMark without an argument ends up here.
    void CleanMark() { CleanStatus(EStatus::Mark); }
    void ImmuneMark() { SetImmune(EStatus::Mark, true); }
    void RemoveImmuneMark() { SetImmune(EStatus::Mark, false); }
    // Tells whether there is a hypnosis but not how strong it is.
    bool IsHypnotize() const { return HasStatus(EStatus::Hypnotize); }

    // From here on the statuses have no Clean or Immune names. Code that needs those calls
    // CleanStatus or SetImmune with the status itself.
    int AddAura() { return AddStatus(EStatus::Aura); }
    void RemoveAura(int count) { RemoveStatus(EStatus::Aura, count); }
    bool IsAura() const { return HasStatus(EStatus::Aura); }

    int AddSetAnimCount() { return AddStatus(EStatus::SetAnim); }
    void RemoveSetAnimCount(int count) { RemoveStatus(EStatus::SetAnim, count); }
    bool IsSetAnim() const { return HasStatus(EStatus::SetAnim); }

    int AddConfineCount() { return AddStatus(EStatus::Confine); }
    void RemoveConfineCount(int count) { RemoveStatus(EStatus::Confine, count); }
    bool IsConfine() const { return HasStatus(EStatus::Confine); }

    // A counted status like the others, not a shorthand for SetImmune: it has to be taken back by
    // count, and no wrapper here, such as AddStun, looks at it before adding.
    int AddImmuneCCCount() { return AddStatus(EStatus::ImmuneCC); }
    void RemoveImmuneCCCount(int count) { RemoveStatus(EStatus::ImmuneCC, count); }
    bool IsImmuneCC() const { return HasStatus(EStatus::ImmuneCC); }

    int AddImmortal() { return AddStatus(EStatus::Immortal); }
    void RemoveImmortal(int count) { RemoveStatus(EStatus::Immortal, count); }
    bool IsImmortal() const { return HasStatus(EStatus::Immortal); }

    int AddIgnoreRegenFuryCount() { return AddStatus(EStatus::IgnoreRegenFury); }
    void RemoveIgnoreRegenFuryCount(int count) { RemoveStatus(EStatus::IgnoreRegenFury, count); }
    bool IsIgnoreRegenFury() const { return HasStatus(EStatus::IgnoreRegenFury); }

    int AddIgnore() { return AddStatus(EStatus::Ignore); }
    void RemoveIgnore(int count) { RemoveStatus(EStatus::Ignore, count); }
    bool IsIgnore() const { return HasStatus(EStatus::Ignore); }

    // The eight kinds of ignored damage have only Add and Remove names, because the question is
    // asked by element through IsIgnoreDamageElement.
    int AddIgnorePhysicDamageCount() { return AddStatus(EStatus::IgnoreDamagePhysic); }
    void RemoveIgnorePhysicDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamagePhysic, count); }
    int AddIgnoreFireDamageCount() { return AddStatus(EStatus::IgnoreDamageFire); }
    void RemoveIgnoreFireDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageFire, count); }
    int AddIgnoreIceDamageCount() { return AddStatus(EStatus::IgnoreDamageIce); }
    void RemoveIgnoreIceDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageIce, count); }
    int AddIgnoreLightningDamageCount() { return AddStatus(EStatus::IgnoreDamageLightning); }
    void RemoveIgnoreLightningDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageLightning, count); }
    int AddIgnorePoisonDamageCount() { return AddStatus(EStatus::IgnoreDamagePoison); }
    void RemoveIgnorePoisonDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamagePoison, count); }
    int AddIgnoreDarknessDamageCount() { return AddStatus(EStatus::IgnoreDamageDarkness); }
    void RemoveIgnoreDarknessDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageDarkness, count); }
    int AddIgnoreArcaneDamageCount() { return AddStatus(EStatus::IgnoreDamageArcane); }
    void RemoveIgnoreArcaneDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageArcane, count); }
    int AddIgnoreLightDamageCount() { return AddStatus(EStatus::IgnoreDamageLight); }
    void RemoveIgnoreLightDamageCount(int count) { RemoveStatus(EStatus::IgnoreDamageLight, count); }

protected:
    // Protected and not virtual: an entity cannot be deleted through a pointer to this class, so
    // the lack of a virtual destructor does no harm.
    ~CStatusCounters() = default;
};
