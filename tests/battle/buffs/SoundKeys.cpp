/*
 * Builds one set of values that serves all buff types at once, on the understanding that a type
 * reads the keys it knows and leaves the rest. Glossary is written the other way round, a value
 * followed by its keys with spaces between them, because many keys share a value. SoundKeys begins
 * with what Exceptions holds for the type and fills up from Glossary, so the exception wins.
 * Characters appear by name, and whoever gives the values to a buff has to turn the names into
 * UDIDs first.
 */
#include "battle/buffs/SoundKeys.h"

#include "engine/Text.h"

namespace {

// A particle is written as two numbers with a dash between them; the test that gives a buff 130-0
// looks for it with IsParticleExists(130, 0). Which of these two a key gets matters, because a
// particle that still burns after its buff counts as a trace.
constexpr const char* Lasting = "130-0";
constexpr const char* Passing = "100-0";

// A value, and the keys that have it.
constexpr std::pair<const char*, const char*> Glossary[] = {
    // Characters
    {"hero", "Caster Target ZoneUDID udid HeroAlpha"},
    {"ally", "ownerudid HeroBeta"},
    {"", "Fusion"},
    {"foe", "TargetToAttack TriggerTarget targetudid target"},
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
    {"5", "LightDamage HealValue HealHP HealPercent Health heal propertyvalue FuryLostPerSecond"},
    {"5", "InputMax InputMin OutputMax OutputMid OutputMin FirstDamageTrigger DamageTrigger"},
    {"0", "isCritical isAccuracy isPierceShield isPierceResistance ShakeIntensity"},
    {"0.3", "HealthPercent"},
    {"5|10", "ListDamageTrigger"},
    {"0|1", "ListTimeTrigger"},
    {"1", "IsTriggerDamageAracene IsTriggerDamageDarkness IsTriggerDamageFire IsTriggerDamageIce"},
    {"1", "IsTriggerDamageLight IsTriggerDamageLightning IsTriggerDamagePhysic IsTriggerDamagePoison"},
    // Areas and projectiles
    {"400", "Range ZoneRange RangeToApplyDamage"},
    {"1", "ScanMode ProjectileCount"},
    {"2", "NTarget"},
    {"0", "AOEType"},
    {"45", "Width Angle AngleOffset AngleRotate"},
    {"305", "ProjectileID"},
    // Skills and swings
    {"1|1", "SubSkill SubSkillID SubSkillIDs SkillToMySelfs SkillToTargets"},
    {"1", "skillid NextSkillID FieldCount field_count_1 field_count_2 field_count_3"},
    {"0", "skillindex SkillIndex SkillSlot"},
    {"0|2", "Low"},
    {"11", "AnimState Animstate animstate"},
    {"Skill", "AutoCastType autocasttype_1 autocasttype_2 autocasttype_3"},
    {"NumberOfPosNormalAttack", "StaticalField staticalfield_1 staticalfield_2 staticalfield_3"},
    {"stored", "Key KeyOfStackDamage"},
    // What is seen and heard
    {Lasting, "ModifyParticle modifyparticle Particle Particles ParticleSignal propertyparticle"},
    {Lasting, "ParticleLevel_01 ParticleLevel_02 ParticleLevel_03 ParticleAOEs ParticleChanneling"},
    {Lasting, "ParticleDynamic ParticleStatic ParticleSleeping ParticleActive animparticle rotateparticle"},
    {Lasting, "buffparticle poisonparticle poisonaoeparticle"},
    {Passing, "particle particle_1 particle_2 particle_3 ParticleHit ParticleHitTroll ParticleHeal"},
    {Passing, "ParticleDuel ParticleAOE ParticleBoom ParticleRevival poisonparticlehit poisonaoeparticlehit"},
    {"", "SoundStart Soundstart soundstart SoundHit soundhit"},
    {"1.5", "Scale"},
    {"Steam", "CutSceneID"},
    {"Forge", "SkyBoxID"},
};

// Where a type means something else by a key.
const std::map<BuffType, Params>& Exceptions() {
    using enum BuffType;
    // Built at the first call and shared by all later ones. An entry replaces only the key with
    // exactly its spelling: SetProperty gets 38 for "datafield", while "DataField" keeps the 36
    // from Glossary.
    static const std::map<BuffType, Params> exceptions{
        {SetProperty, {{"datafield", "38"}}},
        {ModifyDataStatPercentTriggerAOE, {{"ParticleAOE", Lasting}}},
        {ModifyDataStatWhenAllianceDie, {{"ModifyParticle", Passing}}},
        {ModifyDataStatWhenEnemyDie, {{"ModifyParticle", Passing}}},
        {ModifyDataStatAllTeamWhenTeammateDie, {{"ModifyParticle", Passing}}},
        {ActiveSkill, {{"ModifyParticle", Passing}}},
        {ApplyDamageAOEWithProjectile, {{"SubSkill", "1-1"}}},
        {DurationActiveSkillRandomWithNTarget, {{"SubSkill", "1-1"}}},
        {ResetAutoCastWhenTargetDie, {{"Particle", Passing}}},
        {ModifyDataStatTriggerMark, {{"ModifyParticle", Passing}}},
        {HealForAttacker, {{"Particles", Passing}}},
    };
    return exceptions;
}

}  // namespace

Params SoundKeys(BuffType type) {
    // A copy, so that filling it up leaves the shared exceptions as they are. A type without an
    // entry starts empty.
    Params params = Exceptions().contains(type) ? Exceptions().at(type) : Params();
    for (const auto& [value, keys] : Glossary) {
        // A key that is already there keeps its value. For ActiveSkill, ModifyParticle is 100-0
        // from the start, and the 130-0 offered here is passed over. For the same reason a key
        // that stood in two rows would get the value of the upper one.
        for (const std::string_view key : engine::Split(keys, ' '))
            params.try_emplace(std::string(key), value);
    }
    // Holds far more keys than one type needs, so a test that wants to leave out a needed key has
    // to find out first which those are.
    return params;
}
