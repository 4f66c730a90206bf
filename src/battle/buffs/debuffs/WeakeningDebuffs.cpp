/*
 * Defines the debuffs that wear a character down and enters them in the buff table, each with the
 * status, locks and stat changes that come with it. Where stat changes are all there is, Debuff
 * itself does the work. Damage over time adds a hit that InitBuff works out once and Act deals
 * again at each tick. The poison that casts at its carrier's death builds on that one and only
 * adds a hook on OnKilled.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/debuffs/Debuff.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/SubSkills.h"

using VORN::EDebuff;
using VORN::EStatus;
using Stat = VORN::EEntityDataFields;

namespace {

// Hurts its carrier twice a second, by what the caster's stats were at the start. A tick never misses.
class DamageOverTime : public Debuff {
public:
    using Debuff::Debuff;

protected:
    void InitBuff(ParamReader& in) override {
        Debuff::InitBuff(in);
        CGameUtility::CalculateDamageByCaster(Values(), mTick, 0);
    }

private:
    static constexpr float TickSeconds = 0.5f;

    void Begin() override { mInterval.PutOff(TickSeconds); }

    void Act(float deltaTime) override {
        // Ticks is asked first, so the interval goes on counting while there is no caster. A tick
        // that falls due then deals nothing.
        if (mInterval.Ticks(deltaTime) && Caster()) CGameUtility::ApplyDamage(Caster(), &Character(), mTick);
    }

    VORN::Hit mTick{.type = VORN::EHitType::None};
    Interval mInterval{TickSeconds};
};

// A poison whose carrier casts sub-skills as it dies. They count its own side as allies.
class CDeBuff_Poison_ActiveSkillIfEnemyDie final : public DamageOverTime {
public:
    using DamageOverTime::DamageOverTime;

private:
    // Unlike other lists of sub-skills, this one goes on behind an item that is no ID.
    static SubSkills ReadSubSkills(std::string_view text) {
        // The call of front below needs at least one item from Split, even for an empty text.
        const std::vector<std::string_view> items = engine::Split(text, '|');
        SubSkills list;
        const std::optional<uint32_t> skillID = engine::ParseNumber<uint32_t>(items.front());
        // Without a number in front the list stays empty, even if good numbers follow.
        if (!skillID) return list;
        list.skillID = *skillID;
        for (const std::string_view item : std::span(items).subspan(1)) {
            // From "7|x|9" come the skill 7 and the single sub-skill 9.
            if (const auto id = engine::ParseNumber<uint32_t>(item)) list.subSkillIDs.push_back(*id);
        }
        return list;
    }

    void InitBuff(ParamReader& in) override {
        mSubSkills = ReadSubSkills(in.Text("SubSkillIDs"));
        DamageOverTime::InitBuff(in);
    }

    void InstanceBuff() override {
        mEffects.On(Character().OnKilled, &CDeBuff_Poison_ActiveSkillIfEnemyDie::OnKilled);
        DamageOverTime::InstanceBuff();
    }

    void OnKilled() { mSubSkills.Cast(Character(), &Character()); }

    SubSkills mSubSkills;
};

}  // namespace

void AddWeakeningDebuffs(BuffTable& table) {
    using enum EStatus;
    using enum StatUnit;
    const Affliction burning{
        Burning, EDebuff::Burning, {}, {{Stat::ResistancePower, -20}, {Stat::Resistance_Fire, -20}}};
    // Both poisons below share this affliction, so a change here reaches the plain one and the one
    // that casts at death.
    const Affliction poisoned{Poison, EDebuff::Posion, {LockHpRegen}};
    // Evasion names its unit, Points, while the two speeds take the default one, so -20 and -0.5
    // are not on the same scale.
    const Affliction chilled{
        Chill,
        EDebuff::Chill,
        {},
        {{Stat::MovementSpeed, -20}, {Stat::AttackSpeed, -20}, {Stat::Chance_Evasion, -0.5f, Points}}};
    const Affliction slowed{Slow, EDebuff::Slow, {}, {{Stat::MovementSpeed, -50}, {Stat::AttackSpeed, -50}}};
    const Affliction weakened{Weaken, EDebuff::Weaken, {LockCritical}, {{Stat::Damage, -20}}};
    const Affliction blinded{Blind, EDebuff::Blind, {}, {{Stat::Chance_Accuracy, -0.8f, Points}}};

    table.Add<DamageOverTime>(BuffType::DeBuff_Burning, burning);
    table.Add<DamageOverTime>(BuffType::DeBuff_Poison, poisoned);
    table.Add<CDeBuff_Poison_ActiveSkillIfEnemyDie>(BuffType::DeBuff_Poison_ActiveSkillIfEnemyDie, poisoned);
    table.Add<Debuff>(BuffType::DeBuff_Chill, chilled);
    table.Add<Debuff>(BuffType::DeBuff_Slow, slowed);
    table.Add<Debuff>(BuffType::DeBuff_Weaken, weakened);
    table.Add<Debuff>(BuffType::DeBuff_Blind, blinded);
}
