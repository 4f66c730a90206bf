#include "battle/buffs/SoundKeys.h"

#include "engine/Text.h"

namespace {

constexpr const char* Lasting = "130-0";
constexpr const char* Passing = "100-0";

// A value, and the keys that have it.
constexpr std::pair<const char*, const char*> Glossary[] = {
    // Characters
    {"hero", "Caster Target ZoneUDID udid HeroAlpha"},
    {"ally", "ownerudid HeroBeta Fusion"},
    {"foe", "TargetToAttack targetudid target"},
    // Seconds
    {"0.5", "BuffTime Bufftime bufftime animtime durationtime poisonaoetime poisontime"},
    {"0.1",
     "IntervalTime intervaltime intervaltime_1 intervaltime_2 intervaltime_3 CountDown CoolDown Duration"},
    {"0.1", "WaitingTime CutSceneTime RotateTime rotatetime ChannelingDuration SleepingDuration Channeling"},
    {"0.1", "FirstTimeTrigger TimeTrigger duration"},
    // Stats and conditions
    {"36", "DataField datafield CompareDataField DamageByStat HealByStat BonusDamageByStat"},
    {"20", "ModifyValue modifyvalue ModifyPercent modifypercent PercentValue PercentOfStat PercentOfHealth"},
    {"101", "HPPercentTrigger PercentTrigger TriggerPercent"},
    {"4", "TriggerOperator CompareType"},
    {"100", "ComparePercent Chance ChanceActive ChancePercent"},
    {"0", "CompareValue AttackerType apply"},
    {"5000", "HPThreshHold"},
    {"1", "SkillLevel BuffEvent FocusType MarkID isImmuneAll isCleanAll"},
    {"1", "isIgnoreDmgPhysic isIgnoreDmgFire isIgnoreDmgIce isIgnoreDmgLightning isIgnoreDmgPoison"},
    {"1", "isIgnoreDmgDarkness isIgnoreDmgArcane isIgnoreDmgLight"},
    // Damage and heals
    {"0", "UseDamageMode HealMode UseBonusDamageMode"},
    {"5", "Percent Damage BonusPercent BonusDamage LimitDamage Value01 Value02 Value03 MinPercentOfDamage"},
    {"5", "PhysicDamage FireDamage IceDamage LightningDamage PoisonDamage DarknessDamage ArcaneDamage"},
    {"5",
     "LightDamage HealValue HealHP HealPercent Health HealthPercent heal propertyvalue FuryLostPerSecond"},
    {"5", "InputMax InputMin OutputMax OutputMid OutputMin FirstDamageTrigger DamageTrigger"},
    {"0", "isCritical isAccuracy isPierceShield isPierceResistance ShakeIntensity"},
    // Areas
    {"400", "Range ZoneRange RangeToApplyDamage"},
    {"1", "ScanMode NTarget"},
    {"45", "Width Angle AngleOffset AngleRotate"},
    // Skills
    {"1|1", "SubSkill SubSkillID SubSkillIDs SkillToMySelfs SkillToTargets"},
    // What is seen and heard
    {Lasting, "ModifyParticle modifyparticle Particle Particles ParticleSignal propertyparticle"},
    {Lasting, "ParticleLevel_01 ParticleLevel_02 ParticleLevel_03"},
    {Passing, "ParticleHit ParticleHitTroll ParticleHeal ParticleDuel ParticleAOE"},
    {"", "SoundStart Soundstart soundstart SoundHit soundhit Key"},
};

// Where a type means something else by a key.
const std::map<BuffType, Params>& Exceptions() {
    using enum BuffType;
    static const std::map<BuffType, Params> exceptions{
        {SetProperty, {{"datafield", "38"}}},
        {ModifyDataStatPercentTriggerAOE, {{"ParticleAOE", Lasting}}},
        {ModifyDataStatWhenAllianceDie, {{"ModifyParticle", Passing}}},
        {ModifyDataStatWhenEnemyDie, {{"ModifyParticle", Passing}}},
        {ModifyDataStatAllTeamWhenTeammateDie, {{"ModifyParticle", Passing}}},
        {HealForAttacker, {{"Particles", Passing}}},
    };
    return exceptions;
}

}  // namespace

Params SoundKeys(BuffType type) {
    Params params = Exceptions().contains(type) ? Exceptions().at(type) : Params();
    for (const auto& [value, keys] : Glossary) {
        for (const std::string_view key : engine::Split(keys, ' '))
            params.try_emplace(std::string(key), value);
    }
    return params;
}
