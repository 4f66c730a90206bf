#pragma once

#include "battle/entities/BattleTypes.h"

#include <array>
#include <cstdint>

namespace VORN {

// What can be switched off or marked on an entity, each by a counter: effects of one kind stack, and the
// status holds until the last of them has taken back what it added.
enum class EStatus : uint8_t {
    // Locks and crowd control: an entity can be made immune to them.
    LockInput,
    LockActiveSkill,
    LockPassiveSkill,
    LockNativeSkill,
    LockMove,
    LockAttack,
    LockHpRegen,
    LockCritical,
    LockEvation,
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
    Aura,
    SetAnim,
    Confine,
    ImmuneCC,
    Immortal,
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
    Count,
};

struct StatusKind {
    EStatus status;
    const char* property;  // the replicated counter
    bool isFloat;          // how it travels
    bool canBeImmune;
};
extern const std::array<StatusKind, static_cast<size_t>(EStatus::Count)> StatusKinds;

}  // namespace VORN

// The status operations of an entity, with the answers of one that has no status at all. A kind that counts
// overrides the few virtual ones; the named ones are what effects call.
class CStatusCounters {
public:
    // 1, or 0 when the entity is immune: what the effect has to take back when it ends.
    virtual int AddStatus(VORN::EStatus) { return 0; }
    virtual void RemoveStatus(VORN::EStatus, int /*count*/) {}
    virtual void CleanStatus(VORN::EStatus) {}
    // Immunity ends what is under way, too.
    virtual void SetImmune(VORN::EStatus, bool /*immune*/) {}
    virtual bool HasStatus(VORN::EStatus) const { return false; }

    // The one mark that an entity can bear.
    virtual int AddMark(int /*markID*/) { return 0; }
    virtual void RemoveMark(int /*markID*/) {}
    virtual void CleanMark() {}
    virtual void ImmuneMark() {}
    virtual void RemoveImmuneMark() {}
    virtual bool IsMark() const { return false; }
    virtual bool IsMark(int /*markID*/) const { return false; }
    void RemoveMark() { CleanMark(); }

    // A level, not a count: only a stronger hypnosis replaces another.
    virtual bool AddHypnotize(int /*value*/) { return false; }
    virtual void RemoveHypnotize() {}
    virtual bool IsHypnotize() const { return false; }

    bool IsIgnoreDamageElement(VORN::EElemental element) const {
        if (element < VORN::EElemental::Physical || element >= VORN::EElemental::Count) return false;
        return HasStatus(static_cast<VORN::EStatus>(static_cast<int>(VORN::EStatus::IgnoreDamagePhysic) +
                                                    static_cast<int>(element)));
    }

    // AddStun(), RemoveStun(count), CleanStun(), ImmuneStun(), RemoveImmuneStun(), IsStun() and so on.
#define COUNTER(Name, Add, Remove)                       \
    int Add() { return AddStatus(VORN::EStatus::Name); } \
    void Remove(int count) { RemoveStatus(VORN::EStatus::Name, count); }
#define TESTED_COUNTER(Name, Add, Remove) \
    COUNTER(Name, Add, Remove)            \
    bool Is##Name() const { return HasStatus(VORN::EStatus::Name); }
#define CONTROL(Name)                                             \
    TESTED_COUNTER(Name, Add##Name, Remove##Name)                 \
    void Clean##Name() { CleanStatus(VORN::EStatus::Name); }      \
    void Immune##Name() { SetImmune(VORN::EStatus::Name, true); } \
    void RemoveImmune##Name() { SetImmune(VORN::EStatus::Name, false); }

    CONTROL(LockInput)
    CONTROL(LockActiveSkill)
    CONTROL(LockPassiveSkill)
    CONTROL(LockNativeSkill)
    CONTROL(LockMove)
    CONTROL(LockAttack)
    CONTROL(LockHpRegen)
    CONTROL(LockCritical)
    CONTROL(LockEvation)
    CONTROL(Stun)
    CONTROL(Sleep)
    CONTROL(Freeze)
    CONTROL(Disarm)
    CONTROL(Tie)
    CONTROL(Silent)
    CONTROL(Cursed)
    CONTROL(Burning)
    CONTROL(Slow)
    CONTROL(Poison)
    CONTROL(Chill)
    CONTROL(Weaken)
    CONTROL(Blind)
    CONTROL(Charm)
    TESTED_COUNTER(Aura, AddAura, RemoveAura)
    TESTED_COUNTER(SetAnim, AddSetAnimCount, RemoveSetAnimCount)
    TESTED_COUNTER(Confine, AddConfineCount, RemoveConfineCount)
    TESTED_COUNTER(ImmuneCC, AddImmuneCCCount, RemoveImmuneCCCount)
    TESTED_COUNTER(Immortal, AddImmortal, RemoveImmortal)
    TESTED_COUNTER(IgnoreRegenFury, AddIgnoreRegenFuryCount, RemoveIgnoreRegenFuryCount)
    TESTED_COUNTER(Ignore, AddIgnore, RemoveIgnore)
    COUNTER(IgnoreDamagePhysic, AddIgnorePhysicDamageCount, RemoveIgnorePhysicDamageCount)
    COUNTER(IgnoreDamageFire, AddIgnoreFireDamageCount, RemoveIgnoreFireDamageCount)
    COUNTER(IgnoreDamageIce, AddIgnoreIceDamageCount, RemoveIgnoreIceDamageCount)
    COUNTER(IgnoreDamageLightning, AddIgnoreLightningDamageCount, RemoveIgnoreLightningDamageCount)
    COUNTER(IgnoreDamagePoison, AddIgnorePoisonDamageCount, RemoveIgnorePoisonDamageCount)
    COUNTER(IgnoreDamageDarkness, AddIgnoreDarknessDamageCount, RemoveIgnoreDarknessDamageCount)
    COUNTER(IgnoreDamageArcane, AddIgnoreArcaneDamageCount, RemoveIgnoreArcaneDamageCount)
    COUNTER(IgnoreDamageLight, AddIgnoreLightDamageCount, RemoveIgnoreLightDamageCount)
#undef CONTROL
#undef TESTED_COUNTER
#undef COUNTER

protected:
    ~CStatusCounters() = default;
};
