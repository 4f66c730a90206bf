#pragma once

#include "battle/entities/BattleTypes.h"

#include <array>
#include <cstdint>

namespace VORN {

// What can be switched off or marked on an entity, in the order of the counters in messages. Effects of one
// kind stack: the status holds until the last of them has taken back what it added.
enum class EStatus : uint8_t {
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
    Hypnotize,
    Count,
};

struct StatusCounter {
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
    // 1, or 0 when the entity is immune: what the effect has to take back when it ends.
    virtual int AddStatus(VORN::EStatus) { return 0; }
    virtual void RemoveStatus(VORN::EStatus, int /*count*/) {}
    virtual void CleanStatus(VORN::EStatus) {}
    // Immunity ends what is under way, too.
    virtual void SetImmune(VORN::EStatus, bool /*immune*/) {}
    virtual bool HasStatus(VORN::EStatus) const { return false; }

    // The mark is one value, not a count: a new one replaces the old.
    virtual int AddMark(int /*markID*/) { return 0; }
    virtual void RemoveMark(int /*markID*/) {}
    virtual bool IsMark(int /*markID*/) const { return false; }
    void RemoveMark() { CleanMark(); }
    // So is the level of a hypnosis: only a stronger one replaces another.
    virtual bool AddHypnotize(int /*value*/) { return false; }
    void RemoveHypnotize() { CleanStatus(VORN::EStatus::Hypnotize); }

    // Nothing ever forbids that skills are cast on an entity.
    int AddCannotBeCastedSkillCount() { return 0; }
    void RemoveCannotBeCastedSkillCount(int /*count*/) {}
    bool IsCannotBeCastedSkill() const { return false; }

    bool IsIgnoreDamageElement(VORN::EElemental element) const {
        if (element < VORN::EElemental::Physical || element >= VORN::EElemental::Count) return false;
        const int first = static_cast<int>(VORN::EStatus::IgnoreDamagePhysic);
        return HasStatus(static_cast<VORN::EStatus>(first + static_cast<int>(element)));
    }

#define STATUS_COUNTER(Name, Add, Remove)                \
    int Add() { return AddStatus(VORN::EStatus::Name); } \
    void Remove(int count) { RemoveStatus(VORN::EStatus::Name, count); }
#define STATUS_TEST(Name) \
    bool Is##Name() const { return HasStatus(VORN::EStatus::Name); }
#define STATUS_IMMUNITY(Name)                                     \
    void Clean##Name() { CleanStatus(VORN::EStatus::Name); }      \
    void Immune##Name() { SetImmune(VORN::EStatus::Name, true); } \
    void RemoveImmune##Name() { SetImmune(VORN::EStatus::Name, false); }
// AddStun(), RemoveStun(count), IsStun(), CleanStun(), ImmuneStun() and RemoveImmuneStun().
#define STATUS_CONTROL(Name) \
    STATUS_COUNTER(Name, Add##Name, Remove##Name) STATUS_TEST(Name) STATUS_IMMUNITY(Name)

    STATUS_CONTROL(Stun)
    STATUS_CONTROL(Sleep)
    STATUS_CONTROL(Freeze)
    STATUS_CONTROL(Disarm)
    STATUS_CONTROL(Tie)
    STATUS_CONTROL(Silent)
    STATUS_CONTROL(Cursed)
    STATUS_CONTROL(Burning)
    STATUS_CONTROL(Slow)
    STATUS_CONTROL(Poison)
    STATUS_CONTROL(Chill)
    STATUS_CONTROL(Weaken)
    STATUS_CONTROL(Blind)
    STATUS_CONTROL(Charm)
    STATUS_CONTROL(LockInput)
    STATUS_CONTROL(LockActiveSkill)
    STATUS_CONTROL(LockPassiveSkill)
    STATUS_CONTROL(LockNativeSkill)
    STATUS_CONTROL(LockMove)
    STATUS_CONTROL(LockAttack)
    STATUS_CONTROL(LockHpRegen)
    STATUS_CONTROL(LockCritical)
    STATUS_CONTROL(LockEvation)
    STATUS_TEST(Mark)
    STATUS_IMMUNITY(Mark)
    STATUS_TEST(Hypnotize)
    STATUS_COUNTER(Aura, AddAura, RemoveAura)
    STATUS_TEST(Aura)
    STATUS_COUNTER(SetAnim, AddSetAnimCount, RemoveSetAnimCount)
    STATUS_TEST(SetAnim)
    STATUS_COUNTER(Confine, AddConfineCount, RemoveConfineCount)
    STATUS_TEST(Confine)
    STATUS_COUNTER(ImmuneCC, AddImmuneCCCount, RemoveImmuneCCCount)
    STATUS_TEST(ImmuneCC)
    STATUS_COUNTER(Immortal, AddImmortal, RemoveImmortal)
    STATUS_TEST(Immortal)
    STATUS_COUNTER(IgnoreRegenFury, AddIgnoreRegenFuryCount, RemoveIgnoreRegenFuryCount)
    STATUS_TEST(IgnoreRegenFury)
    STATUS_COUNTER(Ignore, AddIgnore, RemoveIgnore)
    STATUS_TEST(Ignore)
    STATUS_COUNTER(IgnoreDamagePhysic, AddIgnorePhysicDamageCount, RemoveIgnorePhysicDamageCount)
    STATUS_COUNTER(IgnoreDamageFire, AddIgnoreFireDamageCount, RemoveIgnoreFireDamageCount)
    STATUS_COUNTER(IgnoreDamageIce, AddIgnoreIceDamageCount, RemoveIgnoreIceDamageCount)
    STATUS_COUNTER(IgnoreDamageLightning, AddIgnoreLightningDamageCount, RemoveIgnoreLightningDamageCount)
    STATUS_COUNTER(IgnoreDamagePoison, AddIgnorePoisonDamageCount, RemoveIgnorePoisonDamageCount)
    STATUS_COUNTER(IgnoreDamageDarkness, AddIgnoreDarknessDamageCount, RemoveIgnoreDarknessDamageCount)
    STATUS_COUNTER(IgnoreDamageArcane, AddIgnoreArcaneDamageCount, RemoveIgnoreArcaneDamageCount)
    STATUS_COUNTER(IgnoreDamageLight, AddIgnoreLightDamageCount, RemoveIgnoreLightDamageCount)
#undef STATUS_CONTROL
#undef STATUS_IMMUNITY
#undef STATUS_TEST
#undef STATUS_COUNTER

protected:
    ~CStatusCounters() = default;
};
